/*
 * Presents one alliance and lets the player apply to it, look at it or close the window. All three
 * ways out pass through the overridden GoBack, which also posts an event to tell the rest of the
 * game that the window has gone.
 */
#include "game/corps/windows/window_717_corps_recommend.h"

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps/data_corps.h"
#include "game/corps/windows/window_703_corps_join.h"
#include "game/icons/player_head.h"
#include "game/panels/corps_panel.h"
#include "game/player/player_icons.h"

namespace {

// It stays in front of the city until the player has chosen one of its buttons.
class WindowCorpsRecommendView : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("popup_recommend_corps.ani");
    root->OnClick([this](const Ref<Node>& button) {
      // These are the numbers of the two "btn" buttons that OnOpenWindow labels.
      enum Choice { kJoin = 1, kInformation };
      if (button->buttonType() == "close") GoBack();
      if (button->buttonType() != "btn") return;
      if (GetButtonNumber(*button) == kJoin) Join();
      if (GetButtonNumber(*button) == kInformation) Look();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    alliance_ = ReadParam<CorpsRecommendParam>(param)->alliance;
    root->At("desc_label")->setString(tr("loc_corps_recommend_greeting"));
    SetButtonText(ButtonAt(root, "btn", "1"), tr("loc_guild_join_button"));
    SetButtonText(ButtonAt(root, "btn", "2"), tr("loc_guild_join_info_button"));
    UpdateAllianceIconAndName(root->At("badge_anim"), root->At("corps_name_label"), alliance_);
    // Without an alliance the window still opens with its greeting and buttons, but the owner and
    // the flag can't be filled in.
    if (!alliance_) return;
    ShowCorpsCountry(root->At("icon_flag/icon"), alliance_->countryId);
    UpdatePlayerHead(root->At("player_anim"), {alliance_->headIcon, alliance_->headFrame, alliance_->ownerLevel});
    root->At("player_name_label")->setString(alliance_->ownerName);
  }

  void GoBack() override {
    WindowBase::GoBack();
    PostEvent(EVENT_TYPE::e_event_type_lua_view_goback);
  }

 private:
  void Join() {
    // A reference of its own keeps the record alive, whatever closing does to the member.
    const Ref<AllianceRecord> alliance = alliance_;
    GoBack();
    if (!alliance) return;
    // The callback captures nothing of this window, which has closed before the application is
    // sent.
    RequestApplyCorps(alliance->id, [] { WindowManager.GetCurrentWindowManager().CloseWindow(kCorpsJoinWindow); });
  }

  void Look() {
    const Ref<AllianceRecord> alliance = alliance_;
    // Closes first, so that the information opens after the event has been posted.
    GoBack();
    OpenCorpsInfo(alliance);
  }

  Ref<AllianceRecord> alliance_;
};

const RegisterWindow<WindowCorpsRecommendView> kRecommend(CorpsRecommendParam::kWindow);

}  // namespace
