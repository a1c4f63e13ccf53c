// Creates a rally on a plant.
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/corps/data_corps.h"
#include "game/gve/data_gve.h"
#include "game/gve/windows/rally_views.h"
#include "game/gve/windows/window_732_corps_gve_team_info.h"
#include "game/gve/windows/window_736_corps_gve_send_invite.h"
#include "game/panels/reward_strip.h"
#include "host/config_table.h"
#include "host/net/records.h"

namespace {

// Opening looks up the point and shows its plant; the main button then asks for an invitation text
// in a second window, sends the request and moves on to the team's window. Without a point the
// button does nothing and the timer stands still.
class Window_Corps_GVE_Invite : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_muster_start_gve_corps.ani", Size{332, 292});
    ClickBoundBox.x -= 13;
    root->At("reward_label")->setString(tr("loc_gve_rewards"));
    root->At("confirm_btn/btn_label")->setString(tr("loc_gve_assemble"));
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "queren" && point_) Create();
    });
    callbackOnUpdate = [this](double) { ShowTime(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    // A point whose rallyId is -1 hasn't been looked at yet. Only such a point is reported, so
    // opening the window again needn't send the request again.
    constexpr std::int64_t kNeverSeen = -1;
    WindowBase::OnOpenWindow(param);
    // The key is the id of the point on the map, not of a rally, as there is none yet.
    point_ = GetRallyPointDataByPointId(ReadParam<RallyTeamParam>(param)->key);
    if (!point_) return;
    const auto plant = TD.getTable("ct_corps_h3o").row(point_->cfgId.value_or(0));
    root->At("name_label")->setString(GetPlantName(plant.get()));
    ShowPlantGains(root, plant.get());
    // Passes true because whoever creates the rally leads it and gets the leader's rewards.
    if (plant) ShowRewardStrip(root->At("slider_prop"), {.rewards = GetRallyRewards(*plant, true)});
    root->playAnimation("Push");
    if (point_->rallyId == kNeverSeen) RequestLookedRallyPoint(point_->pointId.value_or(0));
    ShowTime();
  }

 private:
  void ShowTime() {
    if (!point_) return;
    const std::int64_t left = SecondsUntil(point_->endAt.value_or(0));
    // Zero is still shown; the window closes once the end has passed. A missing endAt counts as 0.
    if (left < 0) return GoBack();
    root->At("time_label")->setString(timeutils::FormatTimePeriod(left).text);
  }

  void Create() {
    const std::int64_t point = point_->pointId.value_or(0);
    // The text window calls back later, so the point's id is captured by value and not read from
    // point_, which may have changed. Closing is wrapped in WhileOpen, so it is skipped if this
    // window is gone by then.
    OpenWindow(RallyInviteTextParam{[point, close = WhileOpen([this] { GoBack(); })](const std::string& text) {
      RequestSendRallyInvite(point, text, WhileInCorps([point, close] {
                               // Only the key is given, since the new rally's id isn't at hand
                               // here. The team's window finds the rally through the point.
                               OpenWindow(RallyTeamParam{.key = point});
                               close();
                             }));
    }});
  }

  Ref<TRBGvePoint> point_;
};

const RegisterWindow<Window_Corps_GVE_Invite> kInvite(kRallyCreateWindow);

}  // namespace
