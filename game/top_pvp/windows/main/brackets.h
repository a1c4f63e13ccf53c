// The brackets of the groups and of the finals, and the matches in them: to cheer, or to watch.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <utility>

#include "game/top_pvp/windows/main/shown_tournament.h"
#include "game/top_pvp/windows/top_pvp_views.h"

class Node;
class WindowBase;

class TopPvpBrackets {
 public:
  // The function shows a view of the course, with what all its steps have.
  using ShowCourse = std::function<void(const std::string& name, const std::string& animation)>;
  TopPvpBrackets(WindowBase& window, const ShownTournament& shown, ShowCourse showCourse)
      : window_(window), shown_(shown), showCourse_(std::move(showCourse)) {}

  void Clear() { brackets_.clear(); }
  void Keep(const TopArenaRecord& record, std::int64_t zone);  // its brackets, if it has come with them
  void SelectOwnGroup();
  void UpdatePlayerCheer();  // draws the bracket, once the player's cheers have come
  void ShowFightMark();      // the fights end by themselves
  void TapMatch(int button);

 private:
  struct ShownMatch {
    TopPvpMatch match;
    TopPvpMatchAddress address;
    int stage = 0;
    Ref<TopArenaRecord> topArena;  // in which it stands
  };

  const TopPvpBracket& GetBracket();
  void UpdateBracket();
  void ShowBracket(const Ref<Node>& view, const TopPvpBracket& bracket);
  void ShowThirdPlace(const Ref<Node>& view, const TopPvpBracket& bracket);
  void ShowSlot(const Ref<Node>& slot, std::int64_t playerId, bool canBeMarked);
  void ShowMatchButton(const Ref<Node>& view, int button, const TopPvpMatch* match);
  void ShowBracketPanel(const Ref<Node>& view);

  WindowBase& window_;
  const ShownTournament& shown_;
  ShowCourse showCourse_;

  // The last ones of each zone, as its record may come without them.
  struct Brackets {
    std::map<int, TopPvpBracket> groups;
    TopPvpBracket finals;
  };
  std::map<std::int64_t, Brackets> brackets_;
  int group_ = 1;
  ZoneMenu groups_;
  std::map<std::int64_t, std::int64_t> ownCheers_;  // on the matches of the step: coins by player
  std::map<int, ShownMatch> matches_;               // by button
};
