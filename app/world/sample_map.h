// A shared map of the sample world: what stands there, who marches there, and what the player has been told about it.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "game/corps/alliance_records.h"
#include "game/player/player_records.h"
#include "game/slg/map_messages.h"

class SampleMap {
 public:
  SampleMap(std::int64_t id, std::string kind, int side);

  std::int64_t GetId() const { return id_; }
  const std::string& GetKind() const { return kind_; }  // "union", "kvk" or "capital"
  int GetSide() const { return side_; }                 // in tiles

  // Adds a record, or replaces the one with its ID. It is sent with the next view that includes it; players and
  // alliances only when they have changed.
  void PutUnit(SLGUnitData unit);
  void PutMarch(SLGMarchData march);
  void PutPlayer(PlayerSimpleRecord player);
  void PutAlliance(AllianceSimpleRecord alliance);
  void RemoveUnit(std::int64_t unitId);
  void RemoveMarch(std::int64_t marchId);
  Ref<const SLGUnitData> FindUnit(std::int64_t unitId) const;  // empty when there is none
  Ref<const SLGUnitData> FindUnitAt(const TilePoint& point) const;
  Ref<const PlayerSimpleRecord> FindPlayer(std::int64_t playerId) const;
  Ref<const SLGMarchData> FindMarch(std::int64_t marchId) const;
  // The alliances that hold a building, and those that want it.
  std::vector<Ref<AllianceSimpleRecord>> FindHolders(const SLGUnitData& unit) const;
  bool IsFree(const TilePoint& place) const;  // nothing stands too close for a city to fit

  // The player has arrived anew and knows nothing yet.
  void Forget();
  // The nearest thing of the kind that he searches for.
  Ref<const SLGUnitData> FindNearest(const TilePoint& place,
                                     const std::function<bool(const SLGUnitData&)>& isWanted) const;
  // What he sees now, with the records of it that he doesn't have yet.
  SLGChangeViewReply Look(const SLGViewArea& area);
  bool HasShown(std::int64_t marchId) const { return seenMarches_.contains(marchId); }  // with the last view
  std::vector<Ref<const SLGUnitData>> FindUnits(const std::function<bool(const SLGUnitData&)>& isWanted) const;
  std::vector<Ref<const SLGMarchData>> GetMarches() const;

  // Handles the marches whose time is over, whether on their way or at a place where they stay for a while.
  void RunMarches();
  std::function<void(const SLGMarchData&)> onArrival;  // without it marches go to and fro

 private:
  template <class Record> struct Held {
    Ref<Record> record;
    std::int64_t changed = 0;  // the map's change count at the record's last change
  };
  template <class Record> using HeldById = std::map<std::int64_t, Held<Record>>;

  template <class Record> void PutName(HeldById<Record>& names, std::int64_t id, Record record);
  std::vector<std::int64_t>& ChunkOf(const TilePoint& point);
  void TellPlayer(std::int64_t playerId, SLGChangeViewReply& reply);
  void TellAlliance(std::int64_t allianceId, SLGChangeViewReply& reply);

  std::int64_t id_;
  std::string kind_;
  int side_;
  std::vector<std::vector<std::int64_t>> chunks_;  // the units of each 10 by 10 tiles
  HeldById<SLGUnitData> units_;
  HeldById<SLGMarchData> marches_;
  HeldById<PlayerSimpleRecord> players_;
  HeldById<AllianceSimpleRecord> alliances_;
  std::int64_t changes_ = 0;

  std::int64_t lookedAt_ = 0;                                         // the change count at the last view
  std::set<std::int64_t> seenUnits_, seenMarches_;                    // what that view contained
  std::map<std::int64_t, std::int64_t> toldPlayers_, toldAlliances_;  // the last change that was sent
};

// From now on the march covers the rest of its way at a given speed, or in a given time.
SLGWalking WalkAtSpeed(const SLGMarchData& march, double speed, double passed = 0);
SLGWalking WalkInTime(const SLGMarchData& march, std::int64_t seconds, double passed = 0);
SLGMarchData TurnSampleMarch(SLGMarchData march);  // the same way back, or out again
