/*
 * Holds the state of the player's alliance in `gCorpsData`, answers questions about it, and
 * applies changes to it. Its ID and record, the members and the player's own title are stored
 * separately, so the setters keep them in step. The Open functions build on one another: base
 * level, then the state of the headquarters, then membership, then a fresh alliance record before
 * the window opens. Leaving goes through ClearCorpsInfo, which also empties what other features
 * keep about the alliance.
 */
#include "game/corps/data_corps.h"

#include <algorithm>

#include "game/building/data_attribute_buff.h"
#include "game/building/data_building.h"
#include "game/capital/data_capital.h"
#include "game/chat/data_chat.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/level_bound.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/corps/enums.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/corps_card/data_corps_card.h"
#include "game/guide/scenes.h"
#include "game/gve/data_gve.h"
#include "game/maze/data_maze.h"
#include "game/player/data_player.h"
#include "game/player/services.h"
#include "game/slg/data_slg.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/scene.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

CorpsData gCorpsData;

namespace {

Ref<ConfigRow> GetConstRow(int constKey) { return TD.getTable("ct_corps_config").row(constKey); }

// Returns an iterator into `memberList`, or its end when the member isn't there, so compare before
// use. Erasing from the list or replacing it makes the iterator invalid.
auto FindMember(std::int64_t memberId) {
  return std::ranges::find_if(gCorpsData.memberList, [=](const auto& member) { return member->memberId == memberId; });
}

}  // namespace

// ---- The store ----

void ClearCorpsData() {
  gCorpsData = CorpsData();
  // The assignment above wiped these three as well, so they are read from the table again. A
  // missing value becomes 0.
  gCorpsData.corpsPushTime1 = GetCorpsConstValue(64).value_or(0);
  gCorpsData.corpsPushTime2 = GetCorpsConstValue(65).value_or(0);
  gCorpsData.corpsPushTime3 = GetCorpsConstValue(66).value_or(0);
}

void ClearCorpsInfo() {
  ClearCorpsData();
  DataPlayer.SetAllianceId(0);
  // What other features keep of it, and what the player has only as a member.
  ClearChatMsgByType(CHAT_TYPE::alliance);
  gChatData.typedCorpsText.clear();
  gPlayerData.contributionNum = 0;
  gAttributeBuff.alncBenefits.clear();
  // The new value is built completely before it is assigned, so it can still read the old one. All
  // fields not named here return to their defaults; the maze data below are reset in the same way.
  gCapitalData.capitalInfo = {.centerAlliance = gCapitalData.capitalInfo.centerAlliance};  // that one holds for all
  UpdateRallyList({});
  UpdateMyJoinRallyId({});
  ClearNotReadRallyIdList();
  gGVEData.rallyDetailCache.clear();  // or he would be told that he was kicked, should he come back
  ForgetSLGCorps();
  gDataMaze = MazeData{.mineData = gDataMaze.mineData};  // his energies are his own
  ClearCorpsBattleData();
  ClearCorpsBattle4Data();
  ClearCorpsCardData();
  // The events come after all the clearing, so that their listeners don't read remains of the old
  // alliance.
  PostEvent(EVENT_TYPE::e_event_type_corps_update_red_point);
  PostEvent(EVENT_TYPE::e_event_type_is_has_corps_change);
  CorpsPushTime();
}

// ---- Questions ----

bool IsHasCorps() { return gCorpsData.corpsId > 0; }

// The first test matters for a player without an alliance: an ID of 0 would otherwise match his
// own 0.
bool IsOwnAlliance(std::int64_t allianceId) { return allianceId > 0 && allianceId == gCorpsData.corpsId; }

// Rights come from the row of the player's title, so `selfTitle` must follow each change of it. A
// title without a row has no rights.
bool GetAuthorityByType(std::string_view authorityType) {
  const Ref<ConfigRow> rights = TD.getTable("ct_corps_authority").row(gCorpsData.selfTitle);
  return rights && rights->intValue(authorityType) == 1;
}

std::optional<double> GetCorpsConstValue(int constKey) {
  const Ref<ConfigRow> row = GetConstRow(constKey);
  return row ? ToNumber(row->strValue("value")) : std::nullopt;
}

// A missing row gives 0 here, where GetCorpsConstValue returns an empty optional. Callers that
// compare with the limit must be able to live with 0.
int GetCorpsLimit(int constKey) {
  const Ref<ConfigRow> row = GetConstRow(constKey);
  return row ? ReadLevel(row->strValue("value")) : 0;
}

std::string GetCupNeedNumByIdx(int index) {
  const Ref<ConfigRow> row = GetConstRow(CORPS_CONST_KEY::join_cup_need);
  const std::vector<std::string> tiers = row ? split(row->strValue("value"), ",") : std::vector<std::string>();
  // The index counts from 1. With "0,500,1000", index 2 gives "500", while 0 or 4 gives "0".
  return index >= 1 && index <= std::ssize(tiers) ? tiers[index - 1] : "0";
}

// The record's index counts from 0 and the lookup's from 1, hence the added one.
std::string GetCupNeed(const AllianceRecord& alliance) { return GetCupNeedNumByIdx(alliance.medalLimitIndex + 1); }

Ref<ConfigRow> GetCorpsCountryConfigByIp(const std::string& countryCode) {
  std::string code = countryCode;
  for (char& letter : code) {
    // Only ASCII letters are changed, so the result doesn't depend on the locale: "us" becomes
    // "US".
    if (letter >= 'a' && letter <= 'z') letter = static_cast<char>(letter - 'a' + 'A');
  }
  ConfigTable& nations = TD.getTable("ct_corps_nation");
  // "UN" is the fallback for a code without a row. If several rows share a code, the last one is
  // taken. The result is empty only if "UN" has no row either.
  for (const std::string& nation : {code, std::string("UN")}) {
    const auto& rows = nations.rowsStr("nation", nation);
    if (!rows.empty()) return rows.back();
  }
  return {};
}

Ref<AllianceSimpleRecord> GetSimpleAlliance(const AllianceRecord& alliance) {
  return MakeRef(AllianceSimpleRecord{
      .alliId = alliance.id,
      .name = alliance.name,
      .leaderName = alliance.ownerName,
      .flagBack = alliance.flagBack,
      .flagFront = alliance.flagFront,
      .countryId = alliance.countryId,
      .zoneId = alliance.zoneId,
      .allyCount = alliance.curNum,
      .allyCapacity = alliance.maxNum});
}

// ---- The headquarters ----

std::optional<CorpsBuilding> GetCorpsBuilding() {
  const auto buildings = GetBuildingsOfModel(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ArmyGroup);
  if (buildings.empty()) return {};
  const TRBBuilding& building = buildings[0];
  return CorpsBuilding{building.id.value_or(0), building.GetExtra("armyGroupBuildingState"),
                       building.GetExtra("armyGroupBuildingShapeType")};
}

std::optional<int> GetArmyGroupState() {
  // The state is read from the building once and then served from the store, so a later change of
  // the building doesn't show here while `state` is set. If there is no building yet, nothing is
  // stored and the next call tries again.
  if (!gCorpsData.state) {
    const auto building = GetCorpsBuilding();
    if (building) gCorpsData.state = building->state;
  }
  return gCorpsData.state;
}

std::pair<bool, int> CorpsBuildingIsCanRebuild() {
  const int level = GetCorpsLimit(CORPS_CONST_KEY::rebuild_base_level);
  // The required level is returned too, because CheckCorpsLevel names it in its warning. If it
  // isn't configured it is 0.
  return {DataBuilding.GetPlayerHQLevel() >= level, level};
}

bool CheckCorpsLevel() {
  const auto [isHighEnough, level] = CorpsBuildingIsCanRebuild();
  if (!isHighEnough) WarnKey("loc_guild_create_tip_level_not_enough", {level});
  return isHighEnough;
}

std::string GetCorpsJobName(std::int64_t title) {
  // Entry 0 of the table is never shown. Title 0, negative titles and those past the end give an
  // empty name.
  const bool isKnown = title > 0 && title < std::ssize(CORPS_JOB_NAME);
  return isKnown ? tr(std::string(CORPS_JOB_NAME[title])) : "";
}

bool TryOpenCorps() {
  if (!CheckCorpsLevel()) return false;
  // An unknown state is an empty optional, which differs from the ruined one, so the player is let
  // through.
  if (GetArmyGroupState() != kRuinedHeadquarters) return true;
  // The city's menu offers to rebuild it.
  const auto showRuin = [] { PostEvent(EVENT_TYPE::e_event_click_repair_army_group_icon); };
  if (GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY) {
    showRuin();
  } else {
    // From another scene the event is handed to the scene change instead of being posted at once,
    // as it is the city's menu that answers it.
    SceneManager.ReplaceScene(SCENE_TYPE::SCENE_MAIN_CITY, ThenInScene(showRuin));
  }
  return false;
}

bool TryOpenAsMember() {
  if (!TryOpenCorps()) return false;
  if (IsHasCorps()) return true;
  OpenWindow(kJoinAllianceWindow);
  return false;
}

void OpenCorps() {
  if (!TryOpenAsMember()) return;
  // The window opens only once a record has arrived. If the reply has none, nothing opens.
  RequestCorpsInfo(gCorpsData.corpsId, WhileInCorps([](const Ref<AllianceRecord>& alliance) {
                     if (alliance) OpenWindow(kAllianceWindow);
                   }));
}

// ---- Emblems ----

std::string GetCorpsFlagBack(std::int64_t flagBack) {
  const Ref<ConfigRow> part = TD.getTable("ct_corps").row(flagBack);
  return part ? part->strValue("SWF") : "";
}

// Back and front parts are rows of the same table, so one lookup serves both.
std::string GetCorpsFlagFront(std::int64_t flagFront) { return GetCorpsFlagBack(flagFront); }

void UpdateCorpsFlag(const Ref<Node>& node, const Ref<AllianceRecord>& alliance) {
  // The name doesn't matter here: an alliance that is being founded has its emblem first.
  const bool hasEmblem = alliance && alliance->flagBack != 0;
  const auto middle = node->At("emblem_mid"), front = node->At("emblem_front");
  middle->changeTextureName(
      hasEmblem ? GetCorpsFlagBack(alliance->flagBack) : "ui_personrank/ui_paihangbang_wugonghui.png");
  // A front part left from an earlier alliance is hidden, not cleared. This matters when the same
  // node is used again for one without an emblem.
  front->setVisible(hasEmblem);
  if (hasEmblem) front->changeTextureName(GetCorpsFlagFront(alliance->flagFront));
}

// ---- Changes ----

void SetCorpsInfo(const Ref<AllianceRecord>& alliance) {
  if (!alliance) return;
  gCorpsData.corpsInfo = alliance;
  SetCorpsId(alliance->id);
  DataPlayer.SetAllianceId(alliance->id);
}

void SetCorpsId(std::int64_t corpsId, bool isLogin) {
  // An ID of -1 means that the player never had an alliance, so only his first one is reported: -1
  // to 57 is, 0 to 57 isn't. The test has to come before the assignment, which overwrites the -1.
  // At login the ID is merely loaded, so nothing is reported.
  if (!isLogin && gCorpsData.corpsId == -1) GameSDKDoAction("join_alliance");
  gCorpsData.corpsId = corpsId;
}

void ReduceCorpsGoods(std::int64_t cost) {
  std::int64_t& goods = gCorpsData.corpsInfo->materialNum;
  // The stock stops at zero: 300 less a cost of 500 leaves 0.
  goods = std::max<std::int64_t>(goods - cost, 0);
}

void SetCorpsMembers(std::vector<Ref<AllianceMemberRecord>> members) {
  gCorpsData.memberList = std::move(members);
  gCorpsData.corpsInfo->curNum = static_cast<int>(gCorpsData.memberList.size());
  // Counted afresh for each new list, or the members online would add up over several calls. The
  // count describes the moment of this call and doesn't follow later logins.
  gCorpsData.onlineMemberNum = 0;
  for (const auto& member : gCorpsData.memberList) {
    if (member->memberId == DataPlayer.GetPlayerID()) gCorpsData.selfTitle = member->title;
    if (timeutils::GetLastLoginStr(member->lastLoginTime).online) ++gCorpsData.onlineMemberNum;
  }
}

void UpdateCorpsMember(const std::vector<Ref<AllianceMemberRecord>>& members) {
  for (const auto& member : members) {
    // The player's rights follow his title, whether or not he has looked at the list.
    if (member->memberId == DataPlayer.GetPlayerID()) gCorpsData.selfTitle = member->title;
    const auto held = FindMember(member->memberId);
    // Members who aren't in the held list are skipped, not added. A held record is replaced as a
    // whole, so the new one must be complete. For a change of title alone use ChangeMemberTitle,
    // which leaves the name and level as they are.
    if (held == gCorpsData.memberList.end()) continue;
    *held = member;
    if (member->title == CORPS_JOB_TYPE::leader) SetCorpsOwner(*member);
  }
}

// The alliance's record has its own copy of the leader's ID, name and level, which must change
// together when another member takes over.
void SetCorpsOwner(const AllianceMemberRecord& leader) {
  gCorpsData.corpsInfo->ownerId = leader.memberId;
  gCorpsData.corpsInfo->ownerName = leader.memberName;
  gCorpsData.corpsInfo->ownerLevel = leader.level;
}

// Does nothing if the member isn't in the list, so repeating the call does no harm.
void DelCorpsMember(std::int64_t memberId) {
  const auto held = FindMember(memberId);
  if (held != gCorpsData.memberList.end()) gCorpsData.memberList.erase(held);
}

void DelCorpsJoinApply(std::int64_t applicantId) {
  auto& list = gCorpsData.applyList;
  const auto held = std::ranges::find_if(list, [=](const auto& entry) { return entry->applicantId == applicantId; });
  if (held != list.end()) list.erase(held);
}

void ChangeMemberTitle(std::int64_t memberId, int newTitle) {
  // The player's own title is set even when the member list is empty, since GetAuthorityByType
  // reads it from there and not from the list.
  if (memberId == DataPlayer.GetPlayerID()) gCorpsData.selfTitle = newTitle;
  const auto held = FindMember(memberId);
  // Writes into the shared record, so whoever else holds this reference sees the new title too.
  if (held != gCorpsData.memberList.end()) (*held)->title = newTitle;
}
