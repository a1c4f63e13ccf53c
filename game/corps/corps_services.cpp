/*
 * Keeps the alliance's help requests, donations and techs in `gCorpsData` and answers questions
 * about them. A request's reply handler passes the records to the setters and then runs the
 * caller's callback. The queries read what is stored, so they show the last data that a setter
 * wrote. The headquarters differ: their prices come from the table ct_trans, and a new shape goes
 * to the building data.
 */
#include "game/corps/corps_services.h"

#include <algorithm>

#include "game/building/data_building.h"
#include "game/common/events.h"
#include "game/common/level_bound.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/corps/corps_messages.h"
#include "game/corps/enums.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/net/network.h"

namespace {

bool IsPlayer(std::int64_t playerId) { return playerId == DataPlayer.GetPlayerID(); }

bool IsOfOther(const Ref<AllianceHelpRecord>& help) { return !IsPlayer(help->sender.senderId); }

}  // namespace

// ---- Help ----

void RequestCorpsHelp(std::function<void()> callback) {
  // A null reply leaves the held list as it was, yet the callback still runs, so a caller can't
  // take the call as proof of fresh data. The donation and tech requests below work the same way.
  const auto onReply = WhileMember([callback](CorpsHelpReply* reply) {
    if (reply) SetCorpsHelpInfo(std::move(reply->helps));
    if (callback) callback();
  });
  SendRequest(CorpsHelpRequest{}, onReply);
}

void RequestCorpsHelpAll(std::function<void()> callback) {
  const auto onReply = WhileMember([callback](const EmptyReply* reply) {
    if (reply) {
      // The reply carries no list, so its effect is worked out here: the requests of others go,
      // the player's own stay, and the red point drops to zero without another request.
      DelCorpsHelpExceptSelf();
      UpdateCorpsOneRedPoint({.type = CORPS_RED_POINT_TYPE::help, .count = 0});
    }
    if (callback) callback();
  });
  SendRequest(CorpsHelpAllRequest{}, onReply);
}

void SetCorpsHelpInfo(std::vector<Ref<AllianceHelpRecord>> helps) { gCorpsData.helpInfo = std::move(helps); }

void UpdateOneHelp(const Ref<AllianceHelpRecord>& help) {
  auto& list = gCorpsData.helpInfo;
  const auto held = std::ranges::find_if(list, [&](const auto& entry) { return entry->helpId == help->helpId; });
  // Replaces a held request only. One with an unknown ID is dropped, not added.
  if (held != list.end()) *held = help;
}

int GetCorpsCanHelpNum(const std::vector<Ref<AllianceHelpRecord>>& helps) {
  const int limit = GetCorpsLimit(CORPS_CONST_KEY::help_number_of_people_max);
  // A request counts if another member sent it, it has room for one more helper, and the player
  // isn't among its helpers. With a limit of 10, one with 9 helpers counts and one with 10
  // doesn't. Without a configured limit the limit is 0 and nothing counts.
  return static_cast<int>(std::ranges::count_if(helps, [limit](const auto& help) {
    return IsOfOther(help) && std::ssize(help->helped) < limit && std::ranges::none_of(help->helped, IsPlayer);
  }));
}

int GetCorpsHelpExceptSelfNum() { return static_cast<int>(std::ranges::count_if(gCorpsData.helpInfo, IsOfOther)); }

std::string GetHelpTargetName(const AllianceHelpRecord& help) {
  const int nation = help.sender.nation;
  const Ref<ConfigRow> model = GetEntityDataModel(help.helpModel, nation, 1);
  if (!model) return "";
  if (help.helpType != kHelpTechnology) return tr(model->strValue("namekey"));
  // A name for each nation, or one for all.
  const std::vector<std::string> names = split(model->strValue("namekey"), "|");
  // Nations count from 1. With "a|b|c", nation 2 gets "b", while nation 0 or 4 falls back to "a".
  // A single name has no separator, so nation 1 finds it directly and the others reach it through
  // the fallback.
  return tr(nation >= 1 && nation <= std::ssize(names) ? names[nation - 1] : names[0]);
}

void DelCorpsHelpExceptSelf() { std::erase_if(gCorpsData.helpInfo, IsOfOther); }

// ---- Donations ----

void RequestCorpsDonate(std::function<void()> callback) {
  const auto onReply = WhileMember([callback](const CorpsDonateInfoReply* reply) {
    if (reply) {
      SetCorpsAllianceDonateInfo(reply->allianceDonate);
      SetCorpsMemberDonateInfo(reply->memberDonate);
    }
    if (callback) callback();
  });
  SendRequest(CorpsDonateInfoRequest{}, onReply);
}

// The stock is held twice, in the donation record and in `corpsInfo`, so both are written
// together. An absent record changes neither. `corpsInfo` must point to a record by then.
void SetCorpsAllianceDonateInfo(const std::optional<AllianceDonateRecord>& record) {
  if (!record) return;
  gCorpsData.allianceDonateInfo = *record;
  gCorpsData.corpsInfo->materialNum = record->totalMaterialNum;
}

void SetCorpsMemberDonateInfo(const std::optional<MemberDonateRecord>& record) {
  if (record) gCorpsData.memberDonateInfo = record;
}

void AddCorpsDonateBoxId(std::int64_t boxId) {
  // The claim is noted even when no member record has arrived yet, so that
  // GetCorpsDonateBoxRewardIsDraw finds it.
  if (!gCorpsData.memberDonateInfo) gCorpsData.memberDonateInfo.emplace();
  gCorpsData.memberDonateInfo->rewardId.push_back(boxId);
}

bool GetCorpsDonateBoxRewardIsDraw(std::int64_t boxId) {
  return gCorpsData.memberDonateInfo && Holds(gCorpsData.memberDonateInfo->rewardId, boxId);
}

void CalculateCorpsDonateRedPoint() {
  if (!gCorpsData.memberDonateInfo) return;
  // Clamped before the boxes are added, so that donations above the limit can't hide a box. With a
  // limit of 20 and 15 donations made, 5 are left. If boxes need 100, 200 and 300, today's
  // material is 250 and the first box is claimed, the second adds one: the count is 6.
  int count =
      std::max(GetCorpsLimit(CORPS_CONST_KEY::donate_gold_max) - gCorpsData.memberDonateInfo->ordinaryDonate, 0);
  for (const auto& box : TD.getTable("ct_corps_donate").m_rows) {
    const bool isFilled = gCorpsData.allianceDonateInfo.todayMaterialNum >= box->intValue("res");
    if (isFilled && !GetCorpsDonateBoxRewardIsDraw(box->intValue("id"))) ++count;
  }
  UpdateCorpsOneRedPoint({.type = CORPS_RED_POINT_TYPE::donate, .count = count});
}

// ---- Tech ----

void RequestCorpsTech(std::function<void()> callback) {
  const auto onReply = WhileMember([callback](CorpsTechListReply* reply) {
    if (reply) SetCorpsTechList(std::move(reply->list));
    if (callback) callback();
  });
  SendRequest(CorpsTechListRequest{gCorpsData.corpsId}, onReply);
}

void SetCorpsTechList(std::vector<Ref<AllianceTechRecord>> list) {
  // Levels are bounded in the records themselves before they are stored, so readers of the list
  // and of the cache needn't check them. UpdateOneTech does the same for a single record.
  for (const auto& tech : list) tech->level = BoundLevel(tech->level);
  StoreRecords(gCorpsData.techList, gCorpsData.techCache, &AllianceTechRecord::techId, std::move(list));
}

Ref<AllianceTechRecord> GetTechById(std::int64_t techId) { return FindRecord(gCorpsData.techCache, techId); }

void UpdateOneTech(const Ref<AllianceTechRecord>& tech) {
  // Only a tech that is already in the cache is updated. An unknown one is ignored, so an update
  // can't add a tech that the list didn't contain.
  if (!tech || !GetTechById(tech->techId)) return;
  tech->level = BoundLevel(tech->level);
  StoreRecord(gCorpsData.techList, gCorpsData.techCache, &AllianceTechRecord::techId, tech);
}

bool GetIsHasVoteByTechId(std::int64_t techId) {
  const Ref<AllianceTechRecord> tech = GetTechById(techId);
  return tech && std::ranges::any_of(tech->memberIds, IsPlayer);
}

bool GetIsHasTechUpgrading() {
  return std::ranges::any_of(gCorpsData.techList, [](const auto& tech) { return tech->techUpEndTime > 0; });
}

TechVotes GetVoteMaxTechId() {
  TechVotes best;
  for (const auto& tech : gCorpsData.techList) {
    const int count = static_cast<int>(tech->memberIds.size());
    // The strict comparison lets the first of equals win and leaves the ID absent when nobody
    // voted. Votes of 3, 5 and 5 give the second tech with 5.
    if (count > best.count) best = {tech->techId, count};
  }
  return best;
}

// ---- The shape of the headquarters ----

std::vector<Ref<ConfigRow>> GetCropsBuildAllCfg() {
  std::map<std::int64_t, Ref<ConfigRow>> byTech;
  // `emplace` keeps the first row of each tech level, and the map sorts by level. Rows with levels
  // 3, 1, 3 yield the row of level 1, then the first one of level 3.
  for (const auto& row : TD.getTable("ct_trans").m_rows) byTech.emplace(row->intValue("tech_level"), row);
  std::vector<Ref<ConfigRow>> rows;
  for (const auto& [tech, row] : byTech) rows.push_back(row);
  return rows;
}

std::optional<std::int64_t> GetCropsBuildCost(int buildType, int level) {
  for (const auto& row : TD.getTable("ct_trans").rowsInt("type", buildType)) {
    if (row->intValue("level") == level) return row->intValue("tans_contribute_cost");
  }
  return {};
}

void RequestCorpsChangeBuild(int shapeType, std::function<void()> callback) {
  SendRequest(CorpsShapeRequest{shapeType}, [callback](const CorpsShapeReply& reply) {
    // The building is updated before the event and the callback, so that both find the new shape.
    // The event is posted even if the reply has no building.
    if (reply.alliBuilding) UpdateBuilding(*reply.alliBuilding);
    PostEvent(EVENT_TYPE::e_event_army_group_change_shape_success);
    if (callback) callback();
  });
}
