// What leaderboards have in common: the badge of a place, an entry's player, and the body of the windows that show one
// list in several ranges.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "host/ref.h"

class GUIScrollSlider;
class Node;
struct RankRow;

// "first", "second", "third" or "other": the skin by which a row tells its place.
const char* GetRankSkin(std::int64_t rank);
// A medal for the first three places, otherwise the number. Places after the last one to be shown (0: all are) have
// neither.
void ShowRankBadge(const Ref<Node>& badge, int rank, int lastShown = 0);

// The colour tag before an entry's name, by which the player finds himself in the list. hasPlaces: false for a
// leaderboard that doesn't show places.
std::string GetRankNameColor(const RankRow& row, bool isOwn, bool hasPlaces = true);

// Place, head, level, name and alliance of an entry. In the list, the row itself is the badge; the player's own panel
// below has a separate one ("rank_anim"). hasNation: the default head is that of his nation.
void ShowRankedPlayer(const Ref<Node>& row, const RankRow& data, bool isOwn, bool hasNation = true);

// Tabs, counted from 1, over one list and the player's own panel. Each tab is fetched when it is first shown; until the
// answer comes, the previous tab's rows stay. The functions may capture the window.
struct RankBoardParam {
  int tabs = 2;
  std::function<void(int tab, bool isSelected)> showTab;
  std::function<std::optional<int>(int tab)> count;                // of its rows; nothing: they aren't fetched yet
  std::function<void(int tab, std::function<void()> done)> fetch;  // calls back while the window is open
  std::function<void(int tab)> prepare;  // adapts the window before its rows change; the list then fills the area
  std::string file;                      // of a row
  double height = 46;
  std::function<void(int tab, int index, const Ref<Node>& row)> show;
  std::function<void(int tab, int index, const Ref<Node>& button)> click;
  std::function<void(int tab)> showOwn;
};

class RankBoard {
 public:
  void Install(const Ref<Node>& area, RankBoardParam param);
  void Open(int tab);
  void Select(int tab);  // by a tap: does nothing for the current one
  int GetTab() const { return tab_; }
  int GetShownTab() const { return shownTab_; }  // still the previous one while an answer is awaited

 private:
  void ShowTabs();
  void ShowRows();

  RankBoardParam param_;
  Ref<GUIScrollSlider> list_;
  int tab_ = 0, shownTab_ = 0;  // the chosen one, and that of the rows on display
};
