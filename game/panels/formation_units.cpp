/*
 * Gives the formation windows their shared pieces: models and heads of units, texts that explain a
 * lock, the look of a barracks, and the way to a building that is still to be built. The model
 * functions derive an outfit from the player's nation, find the animation set and pass it to
 * ShowUnitModel. A barracks is first turned into a state by GetBarrackLook, and
 * DescribeBarrackRefusal then turns that state into a reason. The way to a new building depends on
 * the current scene, and outside the city the request travels as a cached event with the change of
 * scene.
 */
#include "game/panels/formation_units.h"

#include "game/building/buildable.h"
#include "game/building/data_building.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/elite_army/data_elite_army.h"
#include "game/guide/focus.h"
#include "game/guide/scenes.h"
#include "game/guide/windows/window_970_switch_scene_cloud.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_skins.h"
#include "game/heroes/windows/window_899_embattle.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/models.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/net/records.h"
#include "host/platform.h"
#include "host/scene.h"

namespace {

// What the city's HUD is told on arrival.
event_cache_script GuideInCity(std::int64_t modelId) {
  event_cache_script cached;
  cached.m_Event = EVENT_TYPE::e_event_type_show_embattle_window;
  cached.tableAddress = GetAddressFromTable(EmbattleWindowParam{.newBuilidModelId = modelId});
  return cached;
}

}  // namespace

// Climbs from the button's face as long as the part has no file of its own and holds exactly one
// hero, elite or army button. The first part that also holds "jiasu" is the card. A parent with
// two cards counts 2 and ends the climb, so a neighbour's button is never taken for this one's;
// the result is then the face itself.
Ref<Node> GetUnitCard(const Ref<Node>& button) {
  const auto countCards = [](const Ref<Node>& part) {
    return FindButtons(part, "hero").size() + FindButtons(part, "elite").size() + FindButtons(part, "army").size();
  };
  const Ref<Node> face = GetButtonFace(button);
  for (Ref<Node> part = face; part->getFile().empty() && countCards(part) == 1; part = part->getParent()) {
    if (FindButton(part, "jiasu")) return part;
  }
  return face;
}

// Without a look, the node keeps what it shows. The file is changed before the body is looked up,
// because the body and its animations come from the new file.
void ShowUnitModel(const Ref<Node>& node, const Ref<AnimationSet>& look, const std::string& aimSkin) {
  if (!look) return;
  node->changeFile(look->fileBaseName + ".ani");
  const Ref<Node> body = node->At("body");
  // A unit that can aim takes the direction from aimSkin. The others ignore it and stand idle in
  // "F8", or in "F4" if the body has no such skin.
  if (body->hasAnimation("aim")) {
    body->playAnimation("aim");
    body->setSkin(aimSkin);
    return;
  }
  node->playLoop("idle");
  body->setSkin(body->hasSkin("F8") ? "F8" : "F4");
  if (const auto turret = node->Find("turret")) turret->setSkin("F8");
}

void refreshEliteArmyAnim(const Ref<Node>& node, std::int64_t eliteId, const std::string& skin) {
  const std::string outfit = GetEliteArmyOutfit(eliteId, DataPlayer.GetNationType());
  ShowUnitModel(node, GetAnimationSet(GetEntityShowModel(eliteId), outfit), skin);
}

void refreshEliteArmyHead(const Ref<Node>& node, std::int64_t eliteId) {
  const int nation = DataPlayer.GetNationType(), level = GetEliteArmyLevel(eliteId);
  node->playAnimation("elite_hud");
  // Without a row for this level, the icon stays as it was, while name and level are still
  // updated.
  if (const auto row = GetEntityDataModel(eliteId, nation, level)) {
    node->At("elite_head/icon")->changeTextureName(row->strValue("icon") + ".png");
  }
  node->At("name_label")->setString(GetArmyName(eliteId));
  node->At("elite_head/lv_label")->setString(tr("loc_hero_level", {level}));
}

void ShowHeroAtHome(const Ref<Node>& node, const Ref<HeroRecord>& hero) {
  node->changeFile(GetHeroSkinAni(hero));
  const Ref<Node> body = node->At("body");
  // The order is the reverse of ShowUnitModel: the idle loop for the city comes first, and aiming
  // is the substitute for heroes who lack it.
  if (!node->hasAnimation("zhuchengidle")) {
    node->playAnimation("aim");
    body->setSkin("F4");
    return;
  }
  node->playLoop("zhuchengidle");
  body->setSkin("F8");
  if (const auto turret = node->Find("turret")) turret->setSkin("F8");
}

void ShowSoldierModel(const Ref<Node>& node, std::int64_t armyId) {
  ShowUnitModel(node, GetAnimationSet(GetEntityShowModel(armyId), GetArmyOutfit(armyId, DataPlayer.GetNationType())));
}

std::string DescribeUnlock(std::int64_t modelId, int number) {
  const auto& levels = GetUnlockLevels(modelId);
  // Numbers count from 1 and the list from 0. With levels 3, 5 and 8, number 2 gives 5, and number
  // 4 gives an empty text.
  if (number < 1 || number > std::ssize(levels)) return "";
  return tr("loc_instance_warlord_mission_unlock", {levels[number - 1]});
}

std::string DescribeEliteLock() {
  constexpr std::int64_t kEliteCamp = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ELITE_ARMY;
  constexpr int kByDay = 2;
  const auto row = GetEntityDataModel(kEliteCamp, DataPlayer.GetNationType());
  if (!row) return "";
  // The level is tested before the day, so a camp that fails both names the level.
  if (!IsBuildingUnlocked(kEliteCamp, 1)) return DescribeUnlock(kEliteCamp, 1);
  // Days still to wait: with a parameter of 10 on day 7 the text says 3, and from day 10 on there
  // is no lock. A camp that already stands isn't locked by the day either.
  const std::int64_t days = row->intValue("unlock_para") - gPlayerData.zoneDay;
  const bool isEarly =
      row->intValue("unlock") == kByDay && days > 0 && !DataBuilding.IsHaveBuildingByTypeID(kEliteCamp);
  return isEarly ? tr("loc_elite_unlock", {days}) : "";
}

// The three states in the switch settle the look at once. No barracks, or one in another state,
// goes on to the tests below.
BarrackLook GetBarrackLook(const TRBBuilding* barrack, int number) {
  constexpr std::int64_t kBarrack = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy;
  if (barrack) {
    switch (GetBuildingState(*barrack)) {
      case BUILDING_STATE::kBuildingState_Build:
        return {kBarrackInBuild, "under_build", tr("loc_troops_setting_in_build")};
      case BUILDING_STATE::kBuildingState_Levelup:
        return {kBarrackInLevelup, "under_build", tr("loc_troops_setting_in_levelup")};
      case BUILDING_STATE::kBuildingState_Normal: return {kBarrackIdle, "activation", ""};
    }
  }
  const bool isUnlocked = IsBuildingUnlocked(kBarrack, number);
  const bool isBusy = barrack && barrack->state == BUILDING_STATE::kBuildingState_Build_Busy;
  // Busy takes precedence over the lock in the state, but the skin follows the lock alone. The
  // skin called "unlocked" is the one for a number that isn't allowed yet.
  return {isBusy ? kBarrackBusy : isUnlocked ? kBarrackUnbuilt : kBarrackLocked, isUnlocked ? "build" : "unlocked", ""};
}

// An empty optional means no refusal. A locked barracks always gives a value, even if its text is
// empty because no level allows that number.
std::optional<std::string> DescribeBarrackRefusal(BarrackState state, int number) {
  switch (state) {
    case kBarrackLocked: return DescribeUnlock(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy, number);
    case kBarrackInBuild: return tr("loc_troops_setting_in_build_tips", {tr("loc_staging_area")});
    case kBarrackInLevelup: return tr("loc_troops_setting_in_levelup_tips", {tr("loc_staging_area")});
    case kBarrackUnbuilt:
    case kBarrackBusy:
    case kBarrackIdle: break;
  }
  return {};
}

void PointAtBuildingList(std::int64_t modelId) {
  WindowManager.GetCurrentWindowManager().ResetWindow();  // first, because the arrow is in a window, too
  GuideToNewBuilding(modelId);
}

// There are three ways: in the city the arrow can be shown at once, from a running game the scene
// is replaced directly, and otherwise the cloud window opens first and its callback replaces the
// scene.
void GotoBuildNew(std::int64_t modelId) {
  if (GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY) return PointAtBuildingList(modelId);
  if (GetCurGame()) return EnterCityToBuild(modelId);
  OpenWindow(SwitchSceneCloudParam{
      .anim = "enter", .callBack = [modelId] {
        SceneManager.ReplaceSceneNotLoading(SCENE_TYPE::SCENE_MAIN_CITY, GuideInCity(modelId));
        PostEvent(EVENT_TYPE::e_event_up_history_num);
      }});
}

void EnterCityToBuild(std::int64_t modelId) {
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_MAIN_CITY, GuideInCity(modelId));
}

void UseNationSprites() {
  for (const char* sheet : {"ui_", "infoui_"}) {
    YXAnimManager.useSpriteframesFromPath(sheet + GetNationName(DataPlayer.GetNationType()));
  }
}
