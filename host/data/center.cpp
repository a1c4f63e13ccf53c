/*
 * Keeps the lists of buildings, technologies, rally points and enemy buildings in step with
 * encoded records, and encodes excerpts on request. An update to a list is decoded once to learn
 * its key and which fields came, then merged from the same bytes over the held record; bytes that
 * don't decode change nothing. UpdatePlayer passes its record on to DataPlayer and leaves a
 * snapshot of the old storage limits, which UpdateBuilding shows to listeners while the call that
 * brought both still runs.
 */
#include "host/data/center.h"

#include <algorithm>
#include <memory>
#include <nlohmann/json.hpp>
#include <tuple>

#include "host/call.h"
#include "host/city.h"
#include "host/city_jobs.h"
#include "host/clock.h"
#include "host/data/player.h"
#include "host/event.h"
#include "host/net/describe_record.h"

DESCRIBE_RECORD(EmptyReply, (), ())
DESCRIBE_RECORD(TRBGarrisonHero, (), (heroId, star, quality, awake))
DESCRIBE_RECORD(TRBBuilding, (),
                (id, modelId, level, state, nation, flag, startTime, completeTime, origCompleteTime, x, y, armyModelId,
                 armyCount, outArmyCount, trainingArmyCount, garrisonHero, jsonExtData, unknown))
DESCRIBE_RECORD(TRBBuildingList, (), (allBuildings))
DESCRIBE_RECORD(TRBTechnology, (), (type, modelId, level, completeTime, unknown))
DESCRIBE_RECORD(TRBGamePlayer, (),
                (id, name, level, nation, changeNationNum, guideValue, gold, wood, oil, iron, diamond, badge, maxGold,
                 maxWood, maxOil, maxIron, maxBadge, unlockedResources, unknown))
DESCRIBE_RECORD(TRBGvePoint, (), (pointId, cfgId, startAt, endAt, rallyId, unknown))
DESCRIBE_RECORD(TRBDataMap, (), (mapOriginX, mapOriginY, mapWidth, mapHeight))
DESCRIBE_RECORD(TRBLevelObject, (), (posx, posy, gid))
DESCRIBE_RECORD(TRBLevelBuilding, (), (levelObject, groupID, unitCamp, unitLevel))
DESCRIBE_RECORD(TRBLevelUnit, (), (num, level, groupID, sourceBuildingID))
DESCRIBE_RECORD(TRBDataLevel, (), (unitSettings, buildings))

HostDataCenter GameScriptDataCenter;

// The parser is told not to throw: malformed text gives a discarded value, which is no object and
// so ends like a missing field. An integer such as 3 is returned, while 3.5 or a quoted "3" gives
// nothing.
std::optional<int> TRBBuilding::GetExtra(const char* field) const {
  if (!jsonExtData) return {};
  const auto extra = nlohmann::json::parse(*jsonExtData, nullptr, false);
  if (!extra.is_object() || !extra.contains(field) || !extra[field].is_number_integer()) return {};
  return extra[field].get<int>();
}

namespace {

// Without a held counterpart the decoded record is appended; otherwise the bytes are merged, so
// that fields the update lacks keep their values.
template <class Record, class Same> void MergeInto(std::vector<Record>& records, std::string_view bytes, Same same) {
  const auto update = MessageCodec::Decode<Record>(bytes);
  if (!update) return;
  const auto held = std::find_if(records.begin(), records.end(), [&](const Record& r) { return same(r, *update); });
  if (held == records.end()) {
    records.push_back(*update);
  } else {
    MessageCodec::Merge(bytes, *held);
  }
}

bool IsSameBuilding(const TRBBuilding& a, const TRBBuilding& b) { return a.id == b.id; }

// How much the player can store.
using Storage = std::tuple<double, double, double, double>;
// std::tie makes a tuple of references: assigning to the result writes the player's four limits,
// whereas storing it as a Storage copies them.
auto HeldStorage() { return std::tie(DataPlayer.maxGold, DataPlayer.maxWood, DataPlayer.maxOil, DataPlayer.maxIron); }

// As it was before the server told of the player, until the call that does so has returned.
std::weak_ptr<const Storage> storageBefore;

}  // namespace

std::string HostDataCenter::GetBuidlingsByModelID(std::int64_t modelId) const {
  TRBBuildingList list;
  std::copy_if(buildings.begin(), buildings.end(), std::back_inserter(list.allBuildings),
               [modelId](const TRBBuilding& building) {
                 return building.modelId == modelId && host::IsKnownToServer(building);
               });
  return MessageCodec::Encode(list);
}

std::string HostDataCenter::GetAllBuildings() const {
  TRBBuildingList list;
  std::ranges::copy_if(buildings, std::back_inserter(list.allBuildings), host::IsKnownToServer);
  return MessageCodec::Encode(list);
}

// An unknown ID is appended without telling anyone. For a known one the order matters: copy the
// old state, clear what the update shows to be gone, merge, then compare old and new.
void HostDataCenter::UpdateBuilding(std::string_view building, bool) {
  const auto update = MessageCodec::Decode<TRBBuilding>(building);
  if (!update) return;
  const auto held = std::ranges::find(buildings, update->id, &TRBBuilding::id);
  if (held == buildings.end()) return buildings.push_back(*update);
  const TRBBuilding before = *held;
  // The guarding hero is replaced as a whole: an empty record means that there is none.
  if (update->garrisonHero) held->garrisonHero.reset();
  // A whole record, which names the model, may leave out what is 0: then nothing runs there any more.
  if (update->modelId && !update->state) {
    // Cleared ahead of the merge, so that any of these fields the update does carry still wins.
    held->state = held->trainingArmyCount = 0;
    held->startTime = held->completeTime = 0;
  }
  MessageCodec::Merge(building, *held);
  if (host::HasEnded(*held)) host::CopyWork(before, *held);  // a late answer would bring its job back
  // An answer tells of the player first: his record may have what the building stores already.
  const Storage told = HeldStorage();
  // Null once the call that brought the player's record has returned; the limits then stay as they
  // are.
  const auto untold = storageBefore.lock();
  const bool isTold = untold && *untold != told;
  // If the player's record raised maxGold from 1000 to 1500, listeners read 1000 during TellEnd,
  // and 1500 stands again afterwards, whatever they wrote to the limits meanwhile.
  if (isTold) HeldStorage() = *untold;
  host::TellEnd(before, TRBBuilding(*held));  // a copy, as listeners may change the buildings
  if (isTold) HeldStorage() = told;
}

void HostDataCenter::InsertOneTechnology(std::string_view technology) { UpdateTechnology(technology); }

void HostDataCenter::UpdateTechnology(std::string_view technology) {
  const auto update = MessageCodec::Decode<TRBTechnology>(technology);
  if (!update) return;
  // Compared with the result after the merge, so the research centre is updated when it flips
  // between none and some, not on every record.
  const bool wasResearched = host::FindResearch(technologies);
  const auto held = std::ranges::find(technologies, update->modelId, &TRBTechnology::modelId);
  if (held == technologies.end()) {
    technologies.push_back(*update);
  } else {
    if (update->level && !update->completeTime) held->completeTime = 0;  // whole, too, and nothing runs any more
    MessageCodec::Merge(technology, *held);
  }
  const bool isResearched = host::FindResearch(technologies);
  if (isResearched != wasResearched) host::UpdateResearchCentre();
}

std::string HostDataCenter::GetCurrentTechnology() const {
  const TRBTechnology* current = nullptr;
  for (const TRBTechnology& technology : technologies) {
    // An absent time counts as 0, and a time equal to the server's as over. If several run, the
    // last in the list wins.
    if (technology.completeTime.value_or(0) > host::clocks.serverTime) current = &technology;
  }
  return current ? MessageCodec::Encode(*current) : "";
}

void HostDataCenter::UpdatePlayer(std::string_view player) {
  const auto update = MessageCodec::Decode<TRBGamePlayer>(player);
  if (!update) return;
  const int before = DataPlayer.GetPlayerLevel();
  // Taken before the merge overwrites the limits. storageBefore is a weak pointer, so
  // KeepUntilReturn has to hold the snapshot; otherwise it would be gone at the end of this
  // method.
  const auto storage = std::make_shared<const Storage>(HeldStorage());
  host::KeepUntilReturn(storage);
  storageBefore = storage;
  host::MergePlayer(*update);
  if (DataPlayer.GetPlayerLevel() > before) {
    EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_type_player_level_up);
  }
}

void HostDataCenter::UpdateGvePointData(std::string_view point) {
  MergeInto(gvePoints, point, [](const TRBGvePoint& a, const TRBGvePoint& b) { return a.pointId == b.pointId; });
}

// Unlike UpdateBuilding it only merges: no job fields are cleared and no listener is told.
void HostDataCenter::EnemyAddBuilding(std::string_view building) {
  MergeInto(enemyBuildings, building, IsSameBuilding);
}
