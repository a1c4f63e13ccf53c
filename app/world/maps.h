// The shared maps of the sample world: what stands there, who marches, and what the player has been told of it.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "game/corps/data_corps.h"
#include "game/player/player_records.h"
#include "game/slg/map_messages.h"

class LocalServer;
struct CapitalAllianceRecord;

class SampleMap {
 public:
  SampleMap(std::int64_t id, std::string kind, int side);

  std::int64_t GetId() const { return id_; }
  const std::string& GetKind() const { return kind_; }  // "union", "kvk" or "capital"
  int GetSide() const { return side_; }                 // in tiles

  // New, or in place of the one with its ID: goes out with the next view in which it is.
  void PutUnit(SLGUnitData unit);
  void PutMarch(SLGMarchData march);
  void PutPlayer(PlayerSimpleRecord player);
  void PutAlliance(AllianceSimpleRecord alliance);
  void RemoveUnit(std::int64_t unitId);
  void RemoveMarch(std::int64_t marchId);
  Ref<const SLGUnitData> FindUnit(std::int64_t unitId) const;  // empty when there is none
  Ref<const SLGUnitData> FindUnitAt(const TilePoint& point) const;
  Ref<const SLGMarchData> FindMarch(std::int64_t marchId) const;
  bool IsFree(const TilePoint& place) const;  // nothing stands so near that a city wouldn't fit

  // The player has come anew and knows nothing.
  void Forget();
  // What he searches for, as near to the place as there is one.
  Ref<const SLGUnitData> FindNearest(const TilePoint& place,
                                     const std::function<bool(const SLGUnitData&)>& isWanted) const;
  // What he sees now, and of it the records that he doesn't have.
  SLGChangeViewReply Look(const SLGViewArea& area);
  void TurnMarches();  // those that have arrived fight or go back, those at home set out again

 private:
  template <class Record> struct Held {
    Ref<Record> record;
    std::int64_t changed = 0;  // counts the changes of the map
  };
  template <class Record> using HeldById = std::map<std::int64_t, Held<Record>>;

  std::vector<std::int64_t>& ChunkOf(const TilePoint& point);
  void TellPlayer(std::int64_t playerId, SLGChangeViewReply& reply);
  void TellAlliance(std::int64_t allianceId, SLGChangeViewReply& reply);

  std::int64_t id_;
  std::string kind_;
  int side_;
  std::vector<std::vector<std::int64_t>> chunks_;  // the units of 10 by 10 tiles each
  HeldById<SLGUnitData> units_;
  HeldById<SLGMarchData> marches_;
  HeldById<PlayerSimpleRecord> players_;
  HeldById<AllianceSimpleRecord> alliances_;
  std::int64_t changes_ = 0;

  std::int64_t lookedAt_ = 0;                                         // the changes until the last view
  std::set<std::int64_t> seenUnits_, seenMarches_;                    // in it
  std::map<std::int64_t, std::int64_t> toldPlayers_, toldAlliances_;  // the change that was told
};

double GetSampleMarchWay(const SLGMarchData& march);  // the length of its route, in the units of its speed
// Of the player's own, and of those that are after him, he hears at once; of others with his next view.
void TellSampleMarch(std::int64_t marchId);
// A march that has arrived fights for a while; false when nobody is there, or when nobody would look.
bool BeginSampleBattle(const SLGMarchData& march);

// The map that the player is on.
SampleMap& GetSampleMap();
// Moves him to another kind of map; he sees it when he enters the next time.
void ChangeSampleMap(const std::string& kind);
// Moves him to the kind of map that a scene shows, and there he goes. False when the scene is no such map.
bool VisitSampleMap(int sceneType);
TilePoint GetSampleCityPoint();
// Moves his city to a free place nearby, or near another tile; nothing when there is none.
std::optional<TilePoint> MoveSampleCity(std::optional<TilePoint> from = {});
void ProtectSampleCity(LocalServer& server, std::int64_t seconds);  // from now on

// What the alliance has marked on it, by unit; at first the player's city.
std::map<std::int64_t, Ref<SLGFlag>> GetSampleMarks(const TilePoint& city);
std::map<std::int64_t, SLGMapAlliance> GetSampleTerritories(const TilePoint& city);  // by alliance
const SLGTaskState& GetSampleMapTasks();                                             // of the war between servers

// What the player's alliance has on the capital's map, and the building there beside which his city may move for
// nothing.
Ref<CapitalAllianceRecord> GetSampleCapitalStanding();
extern std::int64_t sampleFreePlace;  // 0: none

extern int sampleEnergy;  // that he has for the maps
