// Window 1220, the tournament: the hall of fame (hall.cpp) and the course of the season, which is the mass election
// (mass_election.cpp) or a bracket (brackets.cpp). What all of them share is in frame.cpp.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "game/top_pvp/data_top_pvp.h"
#include "game/top_pvp/windows/main/brackets.h"
#include "game/top_pvp/windows/main/hall.h"
#include "game/top_pvp/windows/main/mass_election.h"
#include "game/top_pvp/windows/main/shown_tournament.h"
#include "game/top_pvp/windows/top_pvp_views.h"
#include "host/ui/window.h"

class WindowTopPvpMain : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;

 private:
  using enum ShownTournament::Tab;
  using enum ShownTournament::Step;

  // ---- The frame ----
  void ReadRecord();
  void ShowRecord(const Ref<TopArenaRecord>& record, std::int64_t zone);
  TopPvpClock GetClock(const TopArenaRecord& topArena) const;
  void UpdateClock(bool toCurrentStep);
  void Renew();
  void UpdateUI(bool isFirst = false);
  void UpdateTab();
  void ChangeStep(int by);
  void Tick();
  void ShowView(const std::string& name, const std::string& animation, bool isFirst = true);
  void ShowCourse(const std::string& name, const std::string& animation);  // with what all its steps have
  void PickZone(int number);
  void ShowProgress(const Ref<Node>& bar);
  void ShowButtons(const Ref<Node>& view);
  void OnButton(const Ref<Node>& button);
  void TapBottomButton(int number);
  void AutoOpenTeam();
  void OpenBattleView();
  void OpenTeamView(int team);
  void OpenTeamViewCity(int tab, int side);
  bool RefuseStranger() const;  // a player who doesn't take part

  ShownTournament shown_;
  int minStep_ = kEntrants;
  std::int64_t tickedAt_ = 0;  // the server second of the last look at the clock
  bool hasAsked_ = false;      // at the end of the stage, once an opening
  std::string courseView_;     // the last one of the course in this opening, which tells the time
  ZoneMenu zones_;

  std::int64_t courseZone_ = 0;  // that the player has picked there; its record may still be on its way

  TopPvpHall hall_{*this, shown_, [this](bool isFirst) { ShowView("hall", "hall", isFirst); }};
  TopPvpMassElection massElection_{*this, shown_};
  TopPvpBrackets brackets_{
      *this, shown_, [this](const std::string& name, const std::string& animation) { ShowCourse(name, animation); }};
};
