// The marches on the legion war's map: a vehicle for each player, which goes from point to point, and a line for each
// leg that is still ahead of it. Only combatants see them.
#pragma once

#include <cstddef>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "host/ref.h"
#include "host/ui/geometry.h"

class Node;
struct CorpsBattleMarchRecord;

class CorpsBattleMarches {
 public:
  explicit CorpsBattleMarches(const std::map<int, Point>& positions) : positions_(positions) {}

  void InitUI(const Ref<Node>& picture) { picture_ = picture; }  // the map's, on which they move
  void OnOpenWindow();                                           // draws them anew
  void OnUpdate();                                               // each frame

  void UpdatePlayerMarch(const std::map<std::int64_t, Ref<CorpsBattleMarchRecord>>& marches);  // by player
  void DeletePlayerMarch(const std::vector<std::int64_t>& playerIds);
  void UpdateGarrisonPoint();  // where the player's own vehicle stands while he has no march
  void ClearLines();           // of all marches

  Ref<Node> GetOwnVehicle() const;  // empty: he has none

 private:
  struct MarchLeg {
    Point startPos, endPos;
    double marchTime = 0;  // seconds
    double endTime = 0;    // ms
  };

  void PlayerMarch(std::int64_t playerId);
  void PlayerStay(std::int64_t playerId);
  void PlayerAttack(std::int64_t playerId);
  std::vector<MarchLeg> GetLegs(const CorpsBattleMarchRecord& march) const;
  void Walk(std::int64_t playerId, const std::vector<MarchLeg>& legs, std::size_t leg);
  Ref<Node> GetVehicle(std::int64_t playerId) const;
  Ref<Node> MakeVehicle(std::int64_t playerId, int nation);
  void PlaceAtHome(const Ref<Node>& vehicle, int pointId, const std::string& name);
  void DrawLines(std::int64_t playerId, const CorpsBattleMarchRecord& march, const std::vector<MarchLeg>& legs);
  void ClearMarchLine(std::int64_t playerId);
  void UpdateMarchLine(std::int64_t playerId);

  const std::map<int, Point>& positions_;  // of the points, on the picture
  Ref<Node> picture_;
  std::map<std::int64_t, Ref<Node>> vehicles_;            // by player
  std::map<std::int64_t, std::vector<Ref<Node>>> lines_;  // a leg each
  int curFrameNum_ = 0, updateFrame_ = 1;
};
