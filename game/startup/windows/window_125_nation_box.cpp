// Asks whether the player really wants that nation, and what it costs.
#include <algorithm>

#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/spine_figure.h"
#include "game/common/stringutils.h"
#include "game/player/config_models.h"
#include "game/startup/windows/window_70_select_nation.h"
#include "host/commands.h"
#include "host/data/player.h"
#include "host/enums.h"

namespace {

namespace BattleConfigRow {
constexpr int kBaseCost = 106, kCostStep = 107, kLastRise = 108, kAdvisers = 298;
}

// After a certain number of changes the cost stops rising.
int LimitCount(int changeCount) {
  const auto last = ToNumber(GetBattelCfgValueById(BattleConfigRow::kLastRise));
  // A setting that isn't a number means no limit. With a limit of 5, 3 changes stay 3 and 8
  // changes count as 5.
  return last ? std::min(changeCount, static_cast<int>(*last)) : changeCount;
}

class WindowNationBox : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    LoadLayout("ui_npc.ani");
    root->playAnimation("chuxian");
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "yes") {
        OnYes();
      } else if (button->buttonType() == "no") {
        GoBack();
      }
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    confirmed_ = ReadParam<event_select_nation_box>(param)->m_pOkEvent;
    // Without an event from the opener an own one takes its place, since the rest of the window
    // reads and fills confirmed_ without asking whether it is there.
    if (!confirmed_) confirmed_ = MakeRef<event_nation_message_back>();
    DrawAdviser();

    const int count = LimitCount(DataPlayer.GetChangeNationNum());
    // The cost is kept in the event itself, so the amount shown, the amount checked in OnYes and
    // the amount sent on are the same. The count is limited again inside, which changes nothing.
    confirmed_->costDiamond = GetChangeNationCost(count);
    root->At("noBtnAnim/btn_label")->setString(tr("loc_button_think"));
    root->At("yesBtnAnim/btn_label")->setString(tr(count > 0 ? "loc_countrychange_info5" : "loc_button_join"));
    root->At("confirmTxt")
        ->setString(count > 0 ? tr("loc_countrychange_info4", {confirmed_->costDiamond})
                              : tr("loc_country_confirm_" + GetNationName(confirmed_->nationId)));
  }

 private:
  void DrawAdviser() {
    const Ref<Node> person = root->At("personNode");
    RemoveSpineFigure(person);
    const auto paths = split(GetBattelCfgValueById(BattleConfigRow::kAdvisers), "|");
    // Nations count from 1 and the paths from 0, so nation 3 takes paths[2]. A number outside the
    // list or an empty path leaves the place bare, as the old figure is already gone.
    const int index = confirmed_->nationId - 1;
    if (index < 0 || index >= std::ssize(paths) || paths[index].empty()) return;
    ShowSpineFigure(person, paths[index], "npc")->setAnchorPoint({0.5, 0});
  }

  void OnYes() {
    // With too few diamonds no event is posted, so nothing is chosen. The window closes either
    // way.
    if (DataPlayer.IsEnoughtDiamond(confirmed_->costDiamond)) {
      PostEvent(confirmed_->Make());
    } else {
      DataPlayer.askPlayerWhetherBuyDiamond();
    }
    GoBack();
  }

  Ref<event_nation_message_back> confirmed_;
};

const RegisterWindow<WindowNationBox> kNationBox(WINDOW_TYPE::WINDOW_NATION_BOX_UI);

}  // namespace

double GetChangeNationCost(int changeCount) {
  const int count = LimitCount(changeCount);
  // No change so far means the choice is free. After that the base cost holds for a count of 1 and
  // each further one adds a step: with a base of 100 and a step of 50, a count of 3 costs 100 + 50
  // * 2 = 200.
  if (count <= 0) return 0;
  return GetBattelCfgNumberById(BattleConfigRow::kBaseCost) +
         GetBattelCfgNumberById(BattleConfigRow::kCostStep) * (count - 1);
}
