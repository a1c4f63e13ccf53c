/*
 * Shows and edits the line-up for one expedition level: hero camps, an elite army and, except in
 * the defence trial, barracks. Open has to come first, as it sets the root, the level and the
 * barred troop kinds that the rest reads. Update then rebuilds each slot's state from the city,
 * removes choices that the level forbids straight from gExpeditionData.formData, and adds up the
 * power. Tick moves the countdowns and returns true when a construction has ended and another
 * Update is due. Taps are answered from the slots as the last Update left them.
 */
#include "game/expedition/windows/troop_board.h"

#include <algorithm>
#include <utility>

#include "game/building/buildable.h"
#include "game/building/data_building.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/elite_army/windows/window_511_assembly_area_army_list.h"
#include "game/elite_army/windows/window_520_elite_army_list.h"
#include "game/expedition/data_expedition.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/hero_stats.h"
#include "game/heroes/windows/window_430_hero_garrison_list.h"
#include "game/icons/hero_parts.h"
#include "game/items/windows/window_301_item_speedup.h"
#include "game/panels/formation_units.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/ui/window.h"

namespace {

constexpr std::int64_t kCamp = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_MarshalCenter,
                       kEliteCamp = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ELITE_ARMY,
                       kBarrack = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy;
constexpr Size kFullBar{70, 10};
// A speed-up button's tag is one of these plus the slot number, so 103 is the third camp and 202
// the second barrack; the elite army's code stands alone. GotoSpeedUp decodes them, so the ranges
// must not overlap.
constexpr int kCampCodes = 100, kBarrackCodes = 200, kEliteCode = 301;  // of the speed-up buttons

}  // namespace

// A limit other than 0 or 5, such as 3, gives an empty text, which clears the label instead of
// leaving an older text there.
std::string DescribeHeroLimit(std::int64_t limit) {
  constexpr std::int64_t kAll = 5;
  return limit == 0 ? tr("loc_expedition_limt_ban_hero") : limit == kAll ? tr("loc_expedition_limt_nothing_hero") : "";
}

void TroopBoard::Open(const Ref<Node>& root, const ExpeditionLevelParam& level) {
  root_ = root;
  for (const char* type : {"hero", "army"}) NumberButtons(root, type);
  level_ = level;
  // The loop only appends, so without this a second Open would keep barring the troop kinds of the
  // level before.
  armyLimitList_.clear();
  for (const double kind : level_.chapterCfg->Parsed("soldier_limit", SplitNumberArray)) {
    armyLimitList_.push_back(static_cast<std::int64_t>(kind));
  }
}

bool TroopBoard::IsDefence() const { return level_.expeditionType == ExpeditionType::defend; }

// The reference leads into the shared form, not to a copy. What the Show and Update methods erase
// or fill in through it is what the next start of a battle sends.
TeamRecord& TroopBoard::GetTeam() const {
  ExpeditionFormRecord& form = gExpeditionData.formData;
  return IsDefence() ? form.defend : form.soldier;
}

void TroopBoard::Update() {
  const std::int64_t now = ServerMilliseconds();
  // The city may report the end of a construction before the countdown does.
  hasEnded_ = hasEnded_ || std::ranges::any_of(constructions_, [=](const auto& work) { return work.finish <= now; });
  // ShowConstruction fills this list again during the calls below. Clear it only after the check
  // above, which needs the old entries.
  constructions_.clear();
  // C++ doesn't fix the order in which these three calls run, so none of them may rely on what
  // another has done. For the defence trial barracks_ isn't refreshed.
  const std::int64_t power = UpdateCampHero() + UpdateEliteArmy() + (IsDefence() ? 0 : UpdateBarrackArmy());
  gExpeditionData.ownHeroAttackFight = power;
  const auto pass = GetExpeditiontPassDataByType(level_.expeditionType);
  PartAt(root_, "own_fight_label")->setString(tr("loc_commander_battle_my_ce", {power}));
  PartAt(root_, "enemy_fight_label")
      ->setString(tr("loc_commander_battle_op_ce", {FindRecord(pass->power, level_.chapterCfg->intValue("id"))}));
}

// ---- Hero camps ----

std::int64_t TroopBoard::UpdateCampHero() {
  const std::int64_t limit = level_.chapterCfg->intValue("hero_limit");
  PartAt(root_, "hero_desc_label")->setString(DescribeHeroLimit(limit));
  const auto camps = FetchCamps();
  const int owned = DataBuilding.GetBuildingNum(kCamp);
  std::int64_t power = 0;
  for (int i = 0; i < kLineUpCamps; ++i) {
    const auto index = static_cast<std::size_t>(i);
    Slot& slot = camps_[index];
    // A first guess by count alone: a slot can be kBuilt here and still have no building, if
    // FetchCamps returned fewer camps than the city counts. GotoCampView checks the id for that
    // reason.
    slot = {i < owned ? kBuilt : IsBuildingUnlocked(kCamp, i + 1) ? kUnbuilt : kLocked, {}};
    if (index < camps.size()) {
      slot.building = camps[index];
      const bool isInBuild = GetBuildingState(slot.building) == BUILDING_STATE::kBuildingState_Build;
      // The limit is compared with the index from 0: a limit of 3 leaves the first three camps
      // open and bars the fourth. Being barred outranks being built, so such a camp shows no
      // countdown and no speed-up button.
      slot.state = i >= limit ? kBarred : isInBuild ? kInBuild : kBuilt;
    }
    power += ShowCamp(i + 1, slot);
  }
  return power;
}

// Draws one camp and returns the power of its hero, or 0 without one. It also cleans the line-up
// and raises the slot to kManned, which is why the slot isn't const.
std::int64_t TroopBoard::ShowCamp(int number, Slot& slot) {
  // Indexed by the slot's state, so the order must follow that enumeration. A barred camp shares
  // the look of a locked one.
  static constexpr const char* kLooks[] = {"unlocked", "build", "under_build", "activation", "ordinary", "unlocked"};
  const Ref<Node> button = ButtonAt(root_, "hero", number), node = GetUnitCard(button);
  const std::int64_t campId = slot.building.id.value_or(0);
  auto& heroes = GetTeam().hero;
  // This must stay ahead of the find below, or the iterator held could point to an erased entry.
  if (slot.state == kBarred) heroes.erase(campId);
  Ref<HeroRecord> hero;
  const auto held = heroes.find(campId);
  // A camp in any other state, for instance during an upgrade, keeps its entry in the line-up but
  // is drawn without a hero and adds no power.
  const bool isReady = slot.state == kBuilt && GetBuildingState(slot.building) == BUILDING_STATE::kBuildingState_Normal;
  if (isReady && held != heroes.end() && held->second > 0) {
    hero = GetHeroDataByHeroId(held->second);
    if (!hero) heroes.erase(held);  // the player no longer has him
  }
  if (hero) slot.state = kManned;
  node->setSkin(kLooks[slot.state]);
  button->setTag(number);
  // Runs before the return for an empty camp, because the time panel and the speed-up button must
  // be hidden or shown there as well.
  ShowConstruction(node, slot, kCamp, kCampCodes + number);
  if (!hero) return 0;
  ShowHeroAtHome(node->At("hero_icon"), hero);
  const Ref<Node> bar = node->At("hp_hero");
  UpdateHeroHpBar(bar, hero->modelId, hero);
  bar->At("hero_head/lv_label")->setString("Lv." + ToText(hero->level));  // as beside the troops
  UpdateHeroStars(bar, 1, hero->star);                                    // with empty places for missing stars
  return GetHeroFight(hero);
}

// ---- The elite army ----

std::int64_t TroopBoard::UpdateEliteArmy() {
  static constexpr const char* kLooks[] = {"unlocked", "build", "under_build", "activation", "ordinary"};
  const std::int64_t limit = level_.chapterCfg->intValue("elite_limit");
  std::int64_t& eliteId = GetTeam().eliteId;
  // Through the reference this clears the choice in the form itself, so a forbidden elite army
  // isn't sent.
  if (limit == 0) eliteId = 0;
  const auto buildings = GetBuildingsOfModel(kEliteCamp);
  // The slot starts as locked and leaves that state only if the level allows an elite army and
  // eliteLock_ is empty.
  elite_ = {kLocked, buildings.empty() ? TRBBuilding() : buildings.front()};
  eliteLock_ = DescribeEliteLock();
  if (limit == 1 && eliteLock_.empty()) {
    if (buildings.empty()) {
      elite_.state = kUnbuilt;
    } else if (GetBuildingState(elite_.building) == BUILDING_STATE::kBuildingState_Build) {
      elite_.state = kInBuild;
    } else if (GetBuildingState(elite_.building) == BUILDING_STATE::kBuildingState_Normal) {
      elite_.state = eliteId > 0 ? kManned : kBuilt;
    } else {
      // The state stays kLocked, but the text now names the reason, and GotoEliteArmy shows it on
      // a tap.
      eliteLock_ = tr("loc_troops_setting_in_levelup_tips", {DataBuilding.GetBuildingName(kEliteCamp)});
    }
  }
  const Ref<Node> node = GetUnitCard(ButtonAt(root_, "elite")), head = node->At("hp_elite");
  node->setSkin(kLooks[elite_.state]);
  ShowConstruction(node, elite_, kEliteCamp, kEliteCode);
  if (elite_.state != kManned) return 0;
  refreshEliteArmyAnim(node->At("elite_icon"), eliteId);
  refreshEliteArmyHead(head, eliteId);
  head->setSkin("green");
  head->At("hpbar_hero_hud")->setContentSize({58, 10});
  return FindRecord(gExpeditionData.formData.elitePower, eliteId);
}

// ---- The barracks ----

std::int64_t TroopBoard::UpdateBarrackArmy() {
  std::string names;
  for (const std::int64_t kind : armyLimitList_) names += (names.empty() ? "" : ",") + GetArmyName(kind);
  PartAt(root_, "army_desc_label")
      ->setString(armyLimitList_.empty() ? tr("loc_expedition_limt_nothing_soldier")
                                         : tr("loc_expedition_limt_ban_soldier", {names}));
  const auto barracks = GetBuildingsOfModel(kBarrack);
  std::int64_t power = 0;
  for (int i = 0; i < kLineUpBarracks; ++i) {
    const auto index = static_cast<std::size_t>(i);
    Slot& slot = barracks_[index];
    // Unlike the camps, no separate count is used: a slot beyond the end of the list is either
    // unbuilt or locked.
    slot = {IsBuildingUnlocked(kBarrack, i + 1) ? kUnbuilt : kLocked, {}};
    if (index < barracks.size()) {
      slot.building = barracks[index];
      slot.state = GetBuildingState(slot.building) == BUILDING_STATE::kBuildingState_Build ? kInBuild : kBuilt;
    }
    power += ShowBarrack(i + 1, slot);
  }
  return power;
}

std::int64_t TroopBoard::ShowBarrack(int number, Slot& slot) {
  // There is no look for kManned: a barrack with troops is told by its entry in the form, and its
  // slot stays kBuilt.
  static constexpr const char* kLooks[] = {"unlocked", "build", "under_build", "activation"};
  const Ref<Node> button = ButtonAt(root_, "army", number), node = GetUnitCard(button);
  const std::int64_t barrackId = slot.building.id.value_or(0);
  auto& soldiers = GetTeam().soldier;
  // Without a building there is no lookup, so an entry under id 0 can't be taken for this slot's
  // troops.
  auto army = slot.building.id ? soldiers.find(barrackId) : soldiers.end();
  if (army != soldiers.end() && Holds(armyLimitList_, army->second.modelId)) {
    soldiers.erase(army);
    // The erase has made the iterator invalid, and the checks below still read it.
    army = soldiers.end();
  }
  const bool isManned = army != soldiers.end() && army->second.modelId > 0;
  node->setSkin(isManned ? "ordinary" : kLooks[slot.state]);
  button->setTag(number);
  ShowConstruction(node, slot, kBarrack, kBarrackCodes + number);
  if (!isManned) return 0;
  const std::int64_t kind = army->second.modelId, room = GetBarrackRoom(slot.building, kind);
  army->second.bid = barrackId;
  // Troops always fill the whole barrack, whatever count was stored. With room for 120 and a unit
  // power of 3, the label ends in (120/120) and the barrack adds 360.
  army->second.count = room;
  ShowSoldierModel(node->At("army_icon"), kind);
  node->At("name_label")->setString(GetArmyName(kind));
  node->At("lv_label")
      ->setString("Lv:" + ToText(DataArmyTechnology.getTechnologyLevelByGroupID(kind)) + " (" + ToText(room) + "/" +
                  ToText(room) + ")");
  return FindRecord(gExpeditionData.formData.armyPower, kind) * room;
}

// ---- What is being built ----

void TroopBoard::ShowConstruction(const Ref<Node>& node, const Slot& slot, std::int64_t modelId, int speedUpCode) {
  const bool isInBuild = slot.state == kInBuild;
  const Ref<Node> panel = node->At("time_panel"), label = panel->At("time_label"), bar = panel->At("progress_bar");
  const Ref<Node> speedUp = ButtonAt(node, "jiasu");
  speedUp->setTag(speedUpCode);
  ShowButton(speedUp, isInBuild);
  panel->setVisible(isInBuild);
  if (!isInBuild) return;
  node->At("state_label")->setString(tr("loc_troops_setting_in_build"));
  const auto model = GetEntityDataModel(modelId, DataPlayer.GetNationType());
  // The table holds seconds and the countdown works in milliseconds. Without a model the total is
  // 0.
  const std::int64_t total = model ? model->intValue("levelup_time") * 1000 : 0;
  const std::int64_t finish = slot.building.completeTime.value_or(0);
  const Construction construction{label, bar, total, finish};
  construction.Show();
  // Work that should be ready waits for the server.
  if (finish > ServerMilliseconds()) constructions_.push_back(construction);
}

// Time left is held at 0 or above, so a late tick shows no negative countdown. With 600000 ms in
// total and 150000 left, 450000 counts as done; a share of 0.75 makes the bar 52.5 wide.
void TroopBoard::Construction::Show() const {
  const std::int64_t left = std::max<std::int64_t>(MillisecondsUntil(finish), 0);
  label->setString(Local::FormatRestTime(left / 1000));
  const double share = GetShare(static_cast<double>(total - left), static_cast<double>(total), 1);
  bar->setContentSize({kFullBar.width * share, kFullBar.height});
}

// Returns true when the board needs an Update, either because a countdown has run out or because
// Update itself found one that had. Several endings between two ticks give a single true.
bool TroopBoard::Tick() {
  if (constructions_.empty() && !hasEnded_) return false;
  const std::int64_t now = ServerMilliseconds();
  const auto ended = std::erase_if(constructions_, [=](const auto& work) { return work.finish <= now; });
  // The exchange must come first: behind the ||, it would be skipped whenever ended is above 0,
  // and the flag left standing would ask for a second Update.
  if (std::exchange(hasEnded_, false) || ended > 0) return true;
  for (const Construction& construction : constructions_) construction.Show();
  return false;
}

// ---- Taps ----

void TroopBoard::OnButton(const Node& button) {
  const std::string& type = button.buttonType();
  const int number = button.getTag();
  // Tags count from 1 and the slots are arrays from 0, so these bounds protect the indexing in the
  // methods called.
  if (type == "hero" && number >= 1 && number <= kLineUpCamps) GotoCampView(number);
  if (type == "elite") GotoEliteArmy();
  if (type == "army" && number >= 1 && number <= kLineUpBarracks) GotoArmyView(number);
  if (type == "jiasu") GotoSpeedUp(number);
}

void TroopBoard::GotoCampView(int number) {
  const Slot& slot = camps_[number - 1];
  switch (slot.state) {
    case kLocked: return Warn(DescribeUnlock(kCamp, number));
    case kUnbuilt: return GotoBuildNew(kCamp);
    case kInBuild: return WarnKey("loc_troops_setting_in_build_tips", {tr("loc_herobase")});
    case kBarred: return WarnKey("该关卡不能上阵英雄");
    case kBuilt:
    case kManned: break;
  }
  // The slot was built by count only, without a building to assign a hero to.
  if (!slot.building.id) return;
  // The list only has camps that are ready, and would assign this choice to another one.
  if (GetBuildingState(slot.building) != BUILDING_STATE::kBuildingState_Normal) {
    return WarnKey("loc_troops_setting_in_levelup_tips", {DataBuilding.GetBuildingName(kCamp)});
  }
  OpenWindow(HeroGarrisonListParam{
      .buildId = *slot.building.id, .selectTabIndex = IsDefence() ? 2 : 1, .emBattleType = HERO_FORMATION::EXPEDITION});
}

void TroopBoard::GotoEliteArmy() {
  switch (elite_.state) {
    // Two cases share this state: the level forbids elite armies, or it allows them and eliteLock_
    // says what is in the way.
    case kLocked: return Warn(level_.chapterCfg->intValue("elite_limit") == 1 ? eliteLock_ : "该关卡无法使用精锐部队");
    case kUnbuilt: return GotoBuildNew(kEliteCamp);
    case kInBuild: return WarnKey("loc_troops_setting_in_build_tips", {tr("loc_herobase")});
    default: break;
  }
  OpenWindow(EliteArmyListParam{.buildId = elite_.building.id.value_or(0), .expeditionType = level_.expeditionType});
}

void TroopBoard::GotoArmyView(int number) {
  const Slot& slot = barracks_[number - 1];
  switch (slot.state) {
    case kLocked: return Warn(DescribeUnlock(kBarrack, number));
    case kUnbuilt: return GotoBuildNew(kBarrack);
    case kInBuild: return WarnKey("loc_troops_setting_in_build_tips", {tr("loc_staging_area")});
    default: break;
  }
  const std::int64_t barrackId = slot.building.id.value_or(0);
  AssemblyAreaParam param{
      .buildId = barrackId,
      .buildGroupID = slot.building.modelId.value_or(kBarrack),
      .buildLevel = slot.building.level.value_or(1),
      .isResetArmy = true,
      .armyLimitList = armyLimitList_};
  const auto& soldiers = GetTeam().soldier;
  // armyData is set only if troops were chosen before; otherwise it keeps its default.
  if (const auto army = soldiers.find(barrackId); army != soldiers.end()) param.armyData = army->second;
  OpenWindow(kArmyListWindow, std::move(param));
}

void TroopBoard::GotoSpeedUp(int code) {
  const Slot* slot = nullptr;
  if (code == kEliteCode) {
    slot = &elite_;
  } else if (code > kCampCodes && code <= kCampCodes + kLineUpCamps) {
    slot = &camps_[code - kCampCodes - 1];
  } else if (code > kBarrackCodes && code <= kBarrackCodes + kLineUpBarracks) {
    slot = &barracks_[code - kBarrackCodes - 1];
  }
  // An unknown code leaves the pointer null. The state is checked again because an Update may have
  // found the work finished since the button was shown.
  if (slot && slot->state == kInBuild) OpenWindow(SpeedupWindowParam{.id = slot->building.id.value_or(0)});
}
