// What the tournament's windows have in common: entrants, their teams, and lists of zones to choose from.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "host/ref.h"

class GUIScrollSlider;
class Node;
struct HeroRecord;
struct PlayerCardRecord;
struct PlayerSimpleRecord;
struct TopArenaRecord;
struct TopPvpMatchSide;
struct TopPvpTeamResult;

std::string GetPowerText(std::int64_t power);
// Green for the player, otherwise in the given colour; tags in the name have no effect.
std::string GetEntrantName(const PlayerSimpleRecord& player, const std::string& otherColor = "#ffffff");
bool IsMe(std::int64_t playerId);

// "player_head_anim", "name_label" and "fight_label" of the node.
void ShowEntrant(const Ref<Node>& node, const PlayerCardRecord& card);
// The same with his alliance, in "badge_anim" and "corps_name_label".
void ShowEntrantAndAlliance(const Ref<Node>& node, const PlayerCardRecord& card);

// ---- Teams: the five cards of a node, each with the tip of its hero ----

std::vector<Ref<HeroRecord>> GetOwnTeam(const TopArenaRecord& topArena,
                                        int team);  // without heroes whom he no longer owns
std::vector<Ref<HeroRecord>> GetTeam(const TopPvpTeamResult* team);
const TopPvpTeamResult* FindTeam(const TopPvpMatchSide& side, int team);
// The label tells that there is nobody.
void ShowTeam(const Ref<Node>& cards, const Ref<Node>& emptyLabel, const std::vector<Ref<HeroRecord>>& heroes);
void HideTeam(const Ref<Node>& cards, const Ref<Node>& emptyLabel, const char* text);

// ---- The drop-down lists of zones and groups ----

struct ZoneMenuParam {
  Ref<Node> panel, arrow;  // the panel holds the list, and plays "Animation" when it opens
  std::function<int()> count;
  std::function<std::string(int number)> label;  // from 1
  std::function<int()> own;                      // marked with the player's head
  std::function<void(int number)> pick;
  bool staysOpen = false;  // after a pick, until `pick` closes it
};
class ZoneMenu {
 public:
  void Install(ZoneMenuParam param);
  void Toggle();
  void Close();

 private:
  void Show(bool isOpen);

  ZoneMenuParam param_;
  Ref<GUIScrollSlider> list_;
  bool isOpen_ = false;
};

std::string GetZoneLabel(int zoneNumber);
// 0 for an unknown zone.
int GetZoneNumber(const TopArenaRecord& topArena, std::int64_t zoneId);
std::int64_t GetZoneId(const TopArenaRecord& topArena, int zoneNumber);
