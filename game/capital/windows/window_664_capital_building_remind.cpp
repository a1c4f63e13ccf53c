/*
 * Reminds the player of a capital building and offers the way to the strongholds, with a tick
 * against further reminders today. Each opening fills the window from the building's config row
 * and starts unticked. Both the close button and the way to the strongholds end in GoBack, which
 * stores the tick.
 */
#include "game/capital/windows/window_664_capital_building_remind.h"

#include "game/activity/data_activity.h"
#include "game/capital/data_capital.h"
#include "game/capital/windows/window_1011_capital_war_hold.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/icons/map_building.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

class WindowSLGCapitalBuildingRemind : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_corps_capital_war_faceimage.ani", Size{320, 190});
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "queren") ShowStrongholds();
      if (type == "skip") Tick(!isTicked_);
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto building = ReadParam<CapitalReminderParam>(param)->buildingCfg;
    if (!building) return GoBack();
    ShowMapBuilding(root->At("building_anim"), building, "ui_build_ui2");
    root->At("name_label")->setString(tr("loc_kvk2_advertisement_city_lv", {building->intValue("building_level")}));
    root->At("tips_label")->setString(tr("loc_kvk2_advertisement_desc"));
    SetButtonText(ButtonAt(root, "queren"), tr("loc_kvk_2_goto"));
    SetButtonText(ButtonAt(root, "skip"), tr("loc_kvk2_no_reminder"));
    Tick(false);
  }

  void GoBack() override {
    WindowBase::GoBack();
    // Written only when ticked, so closing without the tick leaves a stored choice as it was.
    if (isTicked_) PreferencesStore.setBoolForKey(GetNoReminderTodayKey(), true);
  }

 private:
  void Tick(bool isTicked) {
    isTicked_ = isTicked;
    const Ref<Node> tick = GetButtonFace(ButtonAt(root, "skip"));
    tick->setSkin(isTicked ? "activation" : "not_activation");
    // The loop belongs to the ticked skin, so it starts after the skin is set.
    if (isTicked) tick->playLoop("Push");
  }

  void ShowStrongholds() {
    OpenActivityMainView(ActivityType::capitalWar);
    // The reply opens the next window after this one has been told to close, so its callback
    // captures nothing of this window.
    RequestGetCapitalBuildList([](const CapitalBuildListReply& reply) {
      OpenWindow(
          CapitalWarHoldParam{reply.points1, reply.points2, reply.markBuilding, CapitalWarHoldParam::kToBeTaken});
    });
    // Goes through the override above, so a tick is stored on this way out as well.
    GoBack();
  }

  bool isTicked_ = false;  // the player wants no more of it today
};

const RegisterWindow<WindowSLGCapitalBuildingRemind> kRemind(kCapitalBuildingWindow);

}  // namespace
