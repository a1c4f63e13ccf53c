// A front of the alliance's resource war, as it was when the player tapped it.
#include "game/activity/config/config_activity_model.h"
#include "game/activity/data_activity.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/corps/data_corps.h"
#include "game/panels/reward_strip.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/map_tips.h"
#include "game/slg/slg_config.h"
#include "game/slg/windows/tips/map_tip.h"
#include "game/slg/windows/troops/window_622_slg_team_list.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// Draws a front from the data handed over at opening and doesn't follow later changes by itself.
// OnOpenWindow gathers the building's row, the front, the levels and the event into members first,
// and UpdateView then picks the view and skin from the event's state, adding the enemy count
// during a fight. The buttons work on those same members, and GoBack tells the guide that the tip
// has closed.
class WindowSLGActivityBuildTips : public MapTip {
 public:
  void InitUI() override {
    constexpr double kTouchShare = 0.8;
    InitTip("corps_imperialism_popup_building_state_details.ani", kTouchShare);
    root->At("reward_label")->setString(tr("loc_activity_slg_res_war_occupy_reward"));
    SetButtonText(ButtonAt(root, "jijie"), tr("loc_guild_gather"));
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "jijie") Gather();
      if (type == "info") ShowFortreesInfo();
      // The event decides which main view to return to, just as UpdateView did on opening.
      if (type == "fanhui") Play(IsFighting() ? "fortrees1" : "fortrees", true);
      if (type == "fenxiang") {
        OpenShareViewByUnit(data_.unit);
        GoBack();
      }
    });
  }

  // A touch outside the tip closes it without reaching the map.
  bool OnTouchBegan(const Touch& touch) override { return WindowBase::OnTouchBegan(touch); }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    data_ = ReadParam<SLGMapTipParam>(param)->data;
    building_ = GetSLGBuildingCfgById(data_.cfgId);
    // Never null after this: an empty front stands in, so the rest of the code tests only its
    // actInfo.
    front_ = data_.unit && data_.unit->alliFront ? data_.unit->alliFront : MakeRef<SLGFront>();
    // Both are filled only for a front with actInfo, so without clearing them a front lacking it
    // would show the previous one's levels and event.
    levels_.clear();
    event_ = {};
    root->At("state_label")->setString("");
    if (front_->actInfo) {
      levels_ = GetActivityCommonCfg("ct_activity_res_war", front_->actInfo->actId, "level");
      const auto activity = GetActivityByActId(front_->actInfo->actId);
      // An activity that isn't found leaves the event null, and IsFighting is then false.
      event_ = activity ? activity->mapResWar : nullptr;
    }
    UpdateView();
    if (building_) {
      root->At("fortrees_anim")->changeFile(building_->strValue("res_ui"));
      ShowRewardStrip(
          root->At("slider_reward"), {.rewards = GetRewardListByCfg2(building_->strValue("reward")), .width = 42});
    }
    PlaceBoard(data_.worldPos, false);
    PostEvent(EVENT_TYPE::e_event_trigger_event_enter_slg_alli_front_ui);
  }

  // The buttons and the callback in Gather all close through here, so the closing event matches
  // the one posted at the end of OnOpenWindow.
  void GoBack() override {
    MapTip::GoBack();
    PostEvent(EVENT_TYPE::e_event_trigger_event_close_slg_alli_front_ui);
  }

 private:
  bool IsFighting() const { return event_ && event_->state == "FIGHTING"; }
  Ref<ConfigRow> GetLevel(int difficulty) const {
    // Difficulties count from 1 and rows from 0: with three levels, 3 gives the last row, while 0
    // and 4 give null.
    return difficulty >= 1 && difficulty <= std::ssize(levels_) ? levels_[difficulty - 1] : nullptr;
  }

  void UpdateView() {
    root->At("name_label")->setString(building_ ? tr(building_->strValue("name")) : "");
    root->At("coordinate_label")->setString(tr("loc_slg_map_coordinate", {data_.tilePos.x, data_.tilePos.y}));
    root->At("area_label1")->setString(building_ ? tr("loc_slg_building_info_" + ToText(data_.cfgId)) : "");
    const auto level = GetLevel(front_->difficulty);
    // An unknown level reads as "+0%".
    root->At("area_label2")->setString("+" + (level ? ToText(level->doubleValue("res_speed")) : "0") + "%");

    Play(IsFighting() ? "fortrees1" : "fortrees", false);
    if (IsFighting()) {
      root->setSkin("fight");
      ShowEnemies();
    } else if (!front_->actInfo || (event_ && event_->state == "NOT_OPEN")) {
      // A front without actInfo looks the same as one whose event hasn't opened yet.
      root->setSkin("unlocked");
      root->At("state_label")->setString(tr("loc_activity_slg_building_2"));
    } else if (event_ && event_->state == "FINISHED") {
      root->setSkin("end");
      root->At("state_label")->setString(tr("loc_activity_slg_building_3"));
    }
  }

  void ShowEnemies() {
    constexpr Size kFull{190, 13};
    // The total comes from the event's difficulty, whereas the speed in UpdateView goes by the
    // front's own.
    const auto level = GetLevel(event_->setting.difficulty);
    const std::int64_t all = level ? level->intValue("enemy_num") : 0;
    // Needs no check, because a fight requires event_, and that is set only where actInfo exists.
    const int left = front_->actInfo->npcNum;
    root->At("enemy_label")->setString(ToText(left) + "/" + ToText(all));
    const double share = GetShare(left, static_cast<double>(all));
    // The bar shows the enemies that are left and shrinks as they fall: 50 of 200 is a share of
    // 0.25, or 47.5 of the 190.
    root->At("enemy_bar")->setContentSize({kFull.width * share, kFull.height});
  }

  void ShowFortreesInfo() {
    root->playAnimation("fortrees_info");
    ShowBuildingText(root->At("fortrees_info"), "slg_popup_npc_state_info_word.ani", data_.cfgId);
  }

  void Gather() {
    // A player without a corps gets the warning and the tip stays open.
    if (!IsHasCorps()) {
      return WarnKey("loc_server_guild_manage_msg_20000");
    }
    // The tip isn't closed here; closing is handed over as the callback, so it remains until that
    // is called.
    OpenSLGBattleCoverTip({data_.unit, std::string(SLGAtkType::rally)}, WhileOpen([this] { GoBack(); }));
  }

  SLGMapTipData data_;
  Ref<ConfigRow> building_;
  Ref<SLGFront> front_;
  ConfigRows levels_;             // of the event
  Ref<ResourceWarRecord> event_;  // empty unless it is open
};

const RegisterWindow<WindowSLGActivityBuildTips> kTip(kFrontTipWindow);

}  // namespace
