/*
 * Shows the attacking heroes, the elite army and the troops in one row of slots, in that order.
 * Opening places the strip, starts its animation and fills the slots. After that UpdateSlots runs
 * with each update of the window, but redraws only if the total has changed or isDirty_ is set.
 * Events that may change the content without changing the total just set this flag, and the next
 * update does the work.
 */
#include "game/gve/windows/window_211_battle_army.h"

#include "game/common/enums.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/safe_area.h"
#include "game/common/texture_pool.h"
#include "game/elite_army/data_elite_army.h"
#include "game/guide/scenes.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_camp.h"
#include "game/icons/hero_icons.h"
#include "game/panels/army_cards.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/platform.h"

namespace {

// The layout's nodes "unit1" to "unit10". Entries beyond the tenth are counted in the total but
// not drawn.
constexpr int kSlots = 10;

class WindowBattleHeroArmy : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    LoadLayout("enter_war_army_specifics_hud.ani");
    SetAcceptBackKey(false);  // the player didn't open this window
    PartAt(root, "army_info")->setString(tr("loc_spy_info2"));
    PartAt(root, "army_label")->setString(tr("loc_spy_no_army"));
    callbackOnUpdate = [this](double) { UpdateSlots(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    if (param) {
      const auto place = ReadParam<BattleArmyParam>(param);
      const Ref<Node> strip = root->At("node");
      // The strip is put back to the corner before the offset is added; otherwise the offset would
      // add up each time the window is opened.
      PlaceInSafeArea(strip, {0, 0});
      strip->setPosition(strip->getPosition().x + place->offsetPos.x, strip->getPosition().y + place->offsetPos.y);
      const std::string& animation = place->animationName;
      // "enter" and "out" are played once, any other name runs as a loop, and an empty name starts
      // nothing.
      if (animation == "enter" || animation == "out") {
        root->playAnimation(animation);
      } else if (!animation.empty()) {
        root->playLoop(animation);
      }
    }
    // Without the flag, a window opened again with the same total would keep its old slots.
    isDirty_ = true;
    UpdateSlots();
    const bool isForceNotFlipX = !IsInCityOrOnMap() || GetCurSceneType() == SCENE_TYPE::SCENE_SLG_CAPITAL;
    NodeFlipXAdaptation(root, isForceNotFlipX);
    for (int i = 1; i <= kSlots; ++i) NodeFlipXAdaptation(PartAt(root, "unit" + ToText(i)));
  }

  bool OnDoEvent(const Event& event) override {
    // Several such events between two updates cost only one redraw.
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_full_playani:
      case EVENT_TYPE::e_event_type_sync_elite_data_to_c:
      case EVENT_TYPE::e_event_ctype_garrison_herodata_to_player: isDirty_ = true; break;
      default: break;
    }
    return true;
  }

 private:
  void UpdateSlots() {
    const auto heroes = GetAttackHeroList();
    const std::int64_t elite = gEliteArmyData.eliteGarrison.atkEliteId;
    const auto troops = DataBuilding.GetBuildingArmyCount();
    // Slots below first hold heroes and perhaps the elite army, the rest troops. With 3 heroes, an
    // elite army and 4 troops, first is 4 and total 8: slots 0 to 2 are heroes, 3 is the elite
    // army, 4 to 7 are troops, and 8 and 9 are hidden.
    const std::size_t first = heroes.size() + (elite > 0 ? 1 : 0), total = first + troops.size();
    PartAt(root, "army_label")->setVisible(total == 0);
    if (DataBuilding.checkTrainFinishAtWorldMap()) isDirty_ = true;
    // The total alone would miss one hero being swapped for another, which is why the flag is
    // checked too. The label for an empty army is set above this return and so is always current.
    if (!isDirty_ && total == shown_) return;
    isDirty_ = false;
    shown_ = total;
    for (std::size_t i = 0; i < kSlots; ++i) {
      // The nodes count from 1, the entries from 0.
      const Ref<Node> slot = PartAt(root, "unit" + ToText(i + 1));
      slot->setVisible(i < total);
      if (i < heroes.size()) {
        ShowHero(slot, heroes[i]);
      } else if (i < first) {
        ShowElite(slot, elite);
      } else if (i < total) {
        ShowTroop(slot, troops[i - first]);
      }
    }
  }

  static void ShowHero(const Ref<Node>& slot, const CampEntry& camp) {
    const CampHeroRecord& hero = camp.attackHeroData;
    if (hero.heroId == 0) return;
    const auto row = TD.getTable("ct_hero").row(hero.heroDataId);
    slot->setSkin("hero");
    // A hero without a config row gets the frame of quality 0.
    slot->At("quality_frame_anim")
        ->setSkin(GetHeroCardFrameSkinName(row ? row->int32Value("quality") : 0, hero.heroStar, hero.isAwake));
    slot->At("hero_icon")->changeTextureName("hero_head_icon_square/" + ToText(hero.heroDataId) + ".png");
    slot->At("number_label")->setString(tr("loc_hero_level", {hero.heroLv}));
  }

  static void ShowElite(const Ref<Node>& slot, std::int64_t eliteId) {
    slot->setSkin("elite");
    ShowArmyIcon(slot->At("elite_icon"), eliteId, DataPlayer.GetNationType());
    slot->At("emblem_anim")->setSkin(GetNationName(DataPlayer.GetNationType()));
    slot->At("number_label")->setString(ToText(GetEliteArmyCount(eliteId)));
  }

  // The picture follows the troop's id and the player's nation, but the number is that of its
  // building. Without a row for the nation the icon stays as it is, and the number is still
  // written.
  static void ShowTroop(const Ref<Node>& slot, const HostDataBuilding::Army& troop) {
    slot->setSkin("army");
    if (const auto row = DataArmy.GetArmyCountryData(troop.id, DataPlayer.GetNationType())) {
      DataLibrary.changeModelSkin(slot->At("army_icon"), row->strValue("icon"), DataPlayer.getModelSkin(troop.id));
    }
    slot->At("number_label")->setString(ToText(GetArmyNumByAttackBarracksId(troop.m_nBuildingID)));
  }

  // The total at the last redraw, not the number of visible slots: it can exceed ten.
  std::size_t shown_ = 0;
  bool isDirty_ = false;
};

const RegisterWindow<WindowBattleHeroArmy> kBattleArmy(BattleArmyParam::kWindow);

}  // namespace
