/*
 * Lists the elite armies and lets the player put one into a siege team, look at it or upgrade it.
 * UpdateUI fetches the IDs and refreshes the list, which draws its cards through ShowElite and
 * hands their taps to OnButton. The chosen army is kept in param_.eliteId, which marks its card. A
 * choice leaves the window open, so events have to keep the mark and the levels up to date.
 */
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/elite_army/data_elite_army.h"
#include "game/elite_army/windows/window_521_elite_army_info.h"
#include "game/panels/formation_units.h"
#include "game/player/config_models.h"
#include "game/top_pvp/data_top_pvp.h"
#include "game/top_pvp/windows/siege/window_1235_siege_pickers.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/enums.h"

namespace {

constexpr Size kBox{522, 322};

class WindowTopPvpCityEliteArmyList : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_assembly_area_ordinary.ani", kBox);
    // The list reads elites_ through these callbacks whenever it draws, so elites_ must be filled
    // before a refresh, and a card's index is its place in there.
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(elites_); },
         .file = "popup_assembly_area_elite_item_btn.ani",
         .heights = {167},
         .show = [this](int i, const Ref<Node>& card) { ShowElite(At(i), card); },
         .click = [this](int i, const Ref<Node>& button) { OnButton(At(i), button->buttonType()); },
         .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
    list_->setScrollEnabled(false);
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi" || button->buttonType() == "fanhui") GoBack();
    });
    root->OnAnimationEnd("Animation", [] { PostEvent(EVENT_TYPE::e_event_trigger_event_enter_elite_list_ui); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<SiegeElitePickerParam>(param);
    UseNationSprites();
    root->playAnimation("Animation");
    UpdateUI(false);
  }

  bool OnDoEvent(const Event& event) override {
    // Healing and upgrades happen while this list is open. The cards are drawn again with their
    // new levels, and the list keeps its position.
    if (event.GetEvent() == EVENT_TYPE::e_event_type_elite_army_upgrade_success ||
        event.GetEvent() == EVENT_TYPE::e_event_type_elite_army_heal_success) {
      UpdateUI(true);
    }
    // A refused choice doesn't stay marked.
    if (event.GetEvent() == EVENT_TYPE::e_event_type_top_arena_update_view) {
      // The formation has already put the old team back when this event arrives, so the record
      // holds the valid choice. Without a record the mark stays as it is.
      if (const auto topArena = GetTopArena(param_.actId)) {
        param_.eliteId = FindRecord(topArena->form, param_.team).eliteId;
      }
      UpdateUI(true);
    }
    return true;
  }

 private:
  std::int64_t At(int index) const { return elites_[index]; }

  void UpdateUI(bool isKeepPosition) {
    root->At("title")->setSkin("big_res");
    root->At("title/title_label")
        ->setString(DataBuilding.GetBuildingName(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ELITE_ARMY));
    elites_ = GetEliteArmyIds();
    list_->refresh(!isKeepPosition);
  }

  // A locked army shows its flag, picture, name and the army and level that unlock it, and ends
  // there. The level in the name and the buttons are for unlocked ones.
  void ShowElite(std::int64_t eliteId, const Ref<Node>& card) const {
    const int nation = DataPlayer.GetNationType(), level = GetEliteArmyLevel(eliteId);
    card->At("flag")->setSkin(GetNationName(nation));
    if (const auto country = DataArmy.GetArmyCountryData(eliteId, nation)) {
      card->At("icon")->changeTextureName(country->strValue("model_icon") + ".png");
    }
    const EliteUnlock unlock = GetEliteArmyIsUnlock(eliteId);
    card->setSkin(unlock.isUnlock ? "caise" : "huise");
    card->At("name")->setString((unlock.isUnlock ? tr("loc_hero_level", {level}) + " " : "") + GetArmyName(eliteId));
    if (!unlock.isUnlock) {
      card->At("unlocked_label")
          ->setString(
              tr("loc_elite_unlock_tips", {GetArmyName(unlock.frontId.value_or(0)), unlock.frontLevel.value_or(0)}));
      return;
    }
    for (const char* part : {"healing", "btn1"}) card->At(part)->setVisible(false);
    const Ref<Node> choose = card->At("btn2"), upgrade = card->At("btn3"), mark = choose->At("arraying_anim");
    SetButtonText(
        choose, tr(param_.emBattleType == kSiegeAttack ? "loc_elite_area_set_atk" : "loc_elite_area_set_def"));
    if (eliteId == param_.eliteId) {
      mark->playLoop("Push");
    } else {
      mark->playAnimation("Push");
    }
    // The top level is the one with no model after it: at level 10 the army is at its highest if
    // there is no entry for 11. The button then gives way to a label.
    const bool isHighest = !GetEntityDataModel(eliteId, nation, level + 1);
    upgrade->playAnimation(isHighest ? "max" : "upgrade");
    (isHighest ? upgrade->At("max_label") : GetButtonLabel(upgrade))
        ->setString(tr(isHighest ? "loc_level_up_to_roof" : "loc_hero_level_up"));
  }

  // Details and upgrades open for locked armies too, and those windows are told about the lock.
  // Putting an army into the team requires that it is unlocked.
  void OnButton(std::int64_t eliteId, const std::string& type) {
    const bool isUnlock = GetEliteArmyIsUnlock(eliteId).isUnlock;
    if (type == "info") OpenWindow(kEliteArmyInfoWindow, EliteArmyWindowParam{eliteId, isUnlock});
    if (type == "shengji") OpenWindow(kEliteArmyUpgradeWindow, EliteArmyWindowParam{eliteId, isUnlock});
    if (type != "shangzhen" || !isUnlock) return;
    // The mark is set before the callback runs, so that a refusal, which resets it from the
    // record, has the last word.
    param_.eliteId = eliteId;
    UpdateUI(true);
    if (param_.callback) param_.callback(eliteId);
  }

  SiegeElitePickerParam param_;
  std::vector<std::int64_t> elites_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowTopPvpCityEliteArmyList> kEliteList(SiegeElitePickerParam::kWindow);

}  // namespace
