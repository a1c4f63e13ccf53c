// The marches on the map: where they are, what they look like, which one is selected, and what shows that they fight.
//
//   marches.cpp       all of them, and the selected one
//   march_motion.cpp  where they are
//   march_nodes.cpp   their anims, names and lines, as they come and go
//   march_look.cpp    what one march looks like
//   march_battle.cpp  battles
#pragma once

#include <boost/unordered_map.hpp>
#include <compare>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "game/common/record_list.h"
#include "game/slg/data_slg.h"
#include "game/slg/windows/map/map_object.h"
#include "game/slg/windows/map/march_look.h"
#include "game/slg/windows/map/stage.h"
#include "game/slg/windows/window_620_slg_union_map.h"

struct RadarTaskRecord;

// One march may be shown twice: an invasion's airplane flies on while its troops fight. The radar's airplanes have no
// march.
enum class MarchRole { March, Invade, Radar };
struct MarchKey {
  std::int64_t id = 0;  // of the march, or of the radar's task
  MarchRole role = MarchRole::March;
  friend auto operator<=>(const MarchKey&, const MarchKey&) = default;
  friend std::size_t hash_value(const MarchKey& key) {
    constexpr std::uint64_t kRoles = 3;
    return static_cast<std::uint64_t>(key.id) * kRoles + static_cast<std::uint64_t>(key.role);
  }
};

// A piece of a march's way, between places on the map.
struct MarchRouteSegment {
  Point startPos, endPos;
  TilePoint tilePos;        // that it leads to
  double marchEndTime = 0;  // ms
  double curDis = 0;        // still to go
};

class MapMarches {
 public:
  // Battles show on the units' objects, and in place of their plates.
  MapMarches(MapStage& stage, const MapById<MapObject>& units, const MapById<Ref<Node>>& plates)
      : stage(stage), units(units), plates(plates) {}
  void Open();   // hangs its layers in the map
  void Leave();  // nothing moves any more

  // ---- News ----

  void UpdateMarch();                                                // the batch in gSLGData
  void RemoveMarch(const MarchKey& key, bool isRemoveData = false);  // with an invasion's march its airplane
  void virtualMarchLine(const RadarTaskRecord& task);                // the radar's airplane
  void UpdateBattleEvents();
  void UpdateMarchResult();

  // ---- What the player looks at ----

  void UpdateMarchAnims();  // with each view, like the next two
  void UpdateMarchLines();
  void UpdateHeadVisible();
  void UpdateMarchScale();                         // with the zoom
  void ForgetLooks() { isUpdateEasyMode = true; }  // all are dressed anew with the next view
  void ForgetTips();                               // and get new names

  const MarchObject* Find(const MarchKey& key) const;  // null: unknown
  std::vector<ShownMapObject> GetShown() const;
  std::vector<Ref<SLGMarchData>> FindAt(const Point& place) const;  // by their IDs

  // ---- The selected march ----

  void UpdateMarchSelect(std::int64_t marchId);
  void ClearSelectMarch();
  void ShowSelectedTip();  // its name comes back, unless it fights
  void StopFollowing() { isFollow = false; }
  Ref<Node> UpdateSelected();  // each frame; what the camera is to follow, or nothing

  // ---- Units that fight ----

  void UpdateMarchBattle(const MarchKey& key);  // of a march that fights
  void AddUnitBattleHead(const SLGUnitData& unit);
  bool HasUnitBattleHead(const MapObject& object) const;  // whether it is there, over a unit that fights
  Ref<Node> FindBattleHead(std::int64_t objId) const { return FindRecord(battleHead, objId); }
  void ClearBattleHead(std::int64_t objId);

 private:
  void ForgetEmpty(const MarchKey& key);  // an entry that no longer belongs to anything

  // march_motion.cpp
  struct Walk;
  void UpdateOneMarch(const MarchKey& key, const Ref<SLGMarchData>& march);
  void UpdateMarchMove(const MarchKey& key, const Ref<SLGMarchData>& oldMarch);
  void WalkOn(const Ref<Node>& node, const std::shared_ptr<const Walk>& walk, std::size_t index, double totalDistance,
              bool isMarch);
  void SendAirplaneOn(std::int64_t marchId, const Ref<SLGMarchData>& oldMarch);

  // march_nodes.cpp
  bool ShowsMarchesAsOn(int level);  // whether that level and the present one show all marches alike
  bool KeepsItsLook(MarchObject& object, const SLGMarchData& march);
  bool IsMarchTipWanted(const MarchKey& key) const;
  Ref<Node> CreateOrUpdateMarchAnim(const MarchKey& key, const Ref<SLGMarchData>& oldMarch);  // empty: hidden
  void RemoveMarchAnim(const MarchKey& key);
  void UpdateMarchAnim(const MarchKey& key);
  Ref<Node> CreateOrUpdateMarchMapTip(const MarchKey& key);
  Ref<Node> CreateMarchMapTip(const MarchKey& key);
  void RemoveMarchMapTip(const MarchKey& key);
  void CreateMarchLine(const MarchKey& key, const std::vector<MarchRouteSegment>& route);
  void ClearMarchLine(const MarchKey& key);

  // march_battle.cpp
  bool RepeatBlast(const MarchObject& object) const;  // false: the fight has to be shown again
  Ref<Node> FindObject(std::int64_t unitId) const;
  Ref<Node> AddHead(std::int64_t objId, const char* file, bool isReset = false);
  void AddMarchBattleHead(const Ref<Node>& marchAnim, const Ref<Node>& target, const SLGMarchData& march);
  void AddNpcBattleHead(const Ref<Node>& marchAnim, std::int64_t objId, const Ref<Node>& target,
                        const SLGMarchData& march);
  void FightBack(std::int64_t unitId, const Ref<Node>& monster, const Ref<Node>& marchAnim);
  Ref<Node> FindAnchor(const SLGBattleHurt& hurt) const;
  double GetMaxHp(std::int64_t objId) const;

  MapStage& stage;
  const MapById<MapObject>& units;
  const MapById<Ref<Node>>& plates;

  Ref<Node> lineNode, marchNode;
  boost::unordered_map<MarchKey, MarchObject> marchMap;  // references to its objects last as long as these
  std::vector<Ref<Node>> parkedLines;                    // of marches that have gone
  std::map<std::pair<int, int>, bool> levelsOfMarches;   // what ShowsMarchesAsOn has found
  bool isUpdateEasyMode = false;                         // all marches change their looks
  double scaledMarchZoom = 0;                            // that they are scaled for
  MapById<Ref<Node>> battleHead;                         // by march or unit
  MapById<std::pair<std::int64_t, double>> toldHp;       // by march: the unit it attacks, whose record told this share

  std::optional<std::int64_t> selectMarchId;
  bool isFollow = false;                         // the camera stays with the selected one
  Ref<Node> marchSelectUI, marchSelectBottomUI;  // buttons over it, a circle below it
  Ref<Node> marchSelectTime;                     // the label with the time that is left
};

inline constexpr char kBattleResultMark[] = "battleResult";  // over a march that has fought
