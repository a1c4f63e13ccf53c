// The entrance of the expedition: its three trials, their leaderboards and the shop.
#include <algorithm>
#include <functional>
#include <string>
#include <utility>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/safe_area.h"
#include "game/common/warnings.h"
#include "game/expedition/data_expedition.h"
#include "game/expedition/windows/window_481_expedition_chapter.h"
#include "game/rank/data_rank.h"
#include "game/shop/data_shop.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// Installing the buttons, the red dot of the rankings and the drawing of the lands all loop over
// this list. A type added here also needs a node "land" plus its number in the layout, with a
// "goto_btn" inside.
constexpr int kTrials[] = {ExpeditionType::hero, ExpeditionType::soldier, ExpeditionType::defend};

// Both the buttons of the lands and the chapter event come through here, so the opening days are
// checked at the moment of the tap, not when the land was last drawn. A type without a row in the
// table is ignored without a warning.
void OpenTrial(int type) {
  if (!TD.getTable("ct_expedition").row(type)) return;
  const ExpeditionOpenDays open = ExpeditionTypeIsOpen(type);
  // Tested before the opening days, so the defence trial is refused even on a day that counts as
  // open. ShowTrial draws it by the same rule.
  if (type == ExpeditionType::defend) {
    WarnKey("loc_unavailable");
  } else if (!open.isOpen) {
    WarnKey("loc_expedition_open", {open.days});
  } else {
    OpenWindow(kExpeditionTrialWindow, ExpeditionTrialParam{type});
  }
}

class WindowExpeditionMain : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("expedition_land_inlet_ui.ani");
    root->At("mask")->setContentSize(GetScreenSize());
    PlaceInSafeArea(root->At("left_top"), {0, 1});
    PlaceInSafeArea(root->At("right_top"), {1, 1});
    InstallButton("back_btn", "loc_expedition", [this] { GoBack(); });
    InstallButton("rank_btn", "loc_expedition_rank", [] { OpenRank(GetExpeditionRankId(ExpeditionType::hero)); });
    InstallButton("shop_btn", "loc_expedition_shop", [] { OpenSingleShopByType(ShopType::ExpeditionShop); });
    // UpdateUI doesn't touch this dot, so it stays hidden from here on.
    PartAt(root, "shop_btn/reddot")->setVisible(false);
    for (const int type : kTrials) {
      GetLand(type)->At("goto_btn")->OnClick([type](const Ref<Node>&) { OpenTrial(type); });
    }
    // Registered once, but "Push" is played with each opening, so the event is posted when the
    // entry animation has run to its end and not when the window is created.
    root->OnAnimationEnd("Push", [] { PostEvent(EVENT_TYPE::e_event_trigger_event_enter_expedition_main_ui); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    UpdateUI();
    root->playAnimation("Push");
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_span_day_time_stamp:
      case EVENT_TYPE::e_event_type_expedition_wipe_success:
      case EVENT_TYPE::e_event_type_rank_reward_red_point: UpdateUI(); break;
      case EVENT_TYPE::e_event_type_expedition_chapter_window:
        // WindowExpeditionChapter stores its type there when it opens, so this leads back to the
        // trial seen last. Zero or less opens nothing.
        if (gExpeditionData.curExpeditionType > 0) OpenTrial(gExpeditionData.curExpeditionType);
        break;
      default: break;
    }
    return true;
  }

 private:
  void InstallButton(const std::string& name, const char* text, std::function<void()> tapped) {
    PartAt(root, name + "/btn_label")->setString(tr(text));
    PartAt(root, name)->OnClick([tapped = std::move(tapped)](const Ref<Node>&) { tapped(); });
  }

  // The type's number is part of the node's name, as it is of the skin in ShowTrial: a type
  // numbered 2 has the node "land2" and the skins "land2_open" and "land2_unopened".
  Ref<Node> GetLand(int type) const { return root->At("land" + ToText(type)); }

  void UpdateUI() {
    PartAt(root, "rank_btn/reddot")->setVisible(std::ranges::any_of(kTrials, [](int type) {
      return HasRankRed(GetExpeditionRankId(type));
    }));
    for (const int type : kTrials) {
      if (const auto trial = TD.getTable("ct_expedition").row(type)) ShowTrial(type, *trial);
    }
  }

  void ShowTrial(int type, const ConfigRow& trial) {
    const ExpeditionOpenDays open = ExpeditionTypeIsOpen(type);
    // A closed trial only looks disabled. Its button still takes taps, and OpenTrial answers them
    // with the reason.
    const bool isDefence = type == ExpeditionType::defend, isOpen = open.isOpen && !isDefence;
    const Ref<Node> land = GetLand(type);
    land->setSkin("land" + ToText(type) + (isOpen ? "_open" : "_unopened"));
    land->At("name_label")->setString(tr(trial.strValue("name")));
    land->At("process_label")
        ->setString(tr("loc_expedition_process", {GetExpeditiontPassNumByType(type), trial.intValue("max")}));
    land->At("open_label")->setString(isDefence ? tr("loc_unavailable") : tr("loc_expedition_open", {open.days}));
    const Ref<Node> button = land->At("goto_btn");
    button->setSkin(isOpen ? "blue_xc1" : "grey_xc1");
    button->At("btn_label")->setString(tr("loc_task_button_goto"));
    button->At("reddot")->setVisible(IsShowExpeditionRedPointByType(type));
  }
};

const RegisterWindow<WindowExpeditionMain> kExpeditionMain(kExpeditionWindow);

}  // namespace
