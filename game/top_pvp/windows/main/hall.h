// The hall of fame: the winners of a season, in a zone of the player's choice.
#pragma once

#include <cstdint>
#include <functional>
#include <utility>
#include <vector>

#include "game/common/server_timing.h"
#include "game/top_pvp/windows/main/shown_tournament.h"

class WindowBase;

class TopPvpHall {
 public:
  // The function brings the hall's view to the front.
  TopPvpHall(WindowBase& window, const ShownTournament& shown, std::function<void(bool isFirst)> showView)
      : window_(window), shown_(shown), showView_(std::move(showView)) {}

  void TakeHistory(const ServerTiming& season);  // the winners, who have just come, and the time of their season
  bool SelectOwn();                              // the running season and his zone; true: it showed others
  void PickZone(std::int64_t zone);
  std::int64_t GetZone() const { return zone_; }
  void AskHistory();  // for the winners
  void UpdateHall(bool isFirst);
  void ChangeSeasonRole(int by);
  void OpenTopEight();
  void OpenStore();

 private:
  void UpdateHallRole();

  WindowBase& window_;
  const ShownTournament& shown_;
  std::function<void(bool)> showView_;
  int season_ = 1;  // that the hall names
  std::int64_t zone_ = 0;
  // The part on display: the last answer, whatever the player has requested since.
  ServerTiming seasonTiming_;
  std::vector<PlayerCardRecord> winners_;
};
