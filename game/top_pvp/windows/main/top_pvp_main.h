// Window 1220, the tournament: the hall of fame (hall.cpp) and the course of the season, which is the mass election
// (mass_election.cpp) or a bracket (brackets.cpp). What all of them share is in frame.cpp.
//
// The player may look at another zone. Everything drawn, including the red points, then comes from that zone's record;
// his teams and rights only come from his own.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "game/top_pvp/data_top_pvp.h"
#include "game/top_pvp/windows/top_pvp_views.h"
#include "host/ui/window.h"

class GUIScrollSlider;

class WindowTopPvpMain : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;

 private:
  enum Tab { kHall = 1, kCourse = 2 };
  // The steps that the course shows: 1 and 2 are the mass election's, 3 to 5 the groups', 6 to 8 the finals.
  enum Step { kEntrants = 1, kRanking = 2, kGroupQuarter = 3, kGroupFinal = 5, kQuarter = 6, kFinal = 8 };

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
  void ShowProgress(const Ref<Node>& bar);
  void ShowButtons(const Ref<Node>& view);
  void OnButton(const Ref<Node>& button);
  void TapBottomButton(int number);
  void AutoOpenTeam();
  void OpenTeamView(int team);
  void OpenTeamViewCity(int tab, int side);
  bool RefuseStranger() const;  // a player who doesn't take part
  int GetOwnStage() const;
  bool IsOver() const { return shown_->stage == "FINISHED"; }

  // ---- The hall of fame ----
  void UpdateHall(bool isFirst);
  void UpdateHallRole();
  void ChangeSeasonRole(int by);
  void AskHistory();
  bool IsInHall() const { return view_ == "hall"; }  // also while a view of the course is still on its way
  std::int64_t& GetPickedZone() { return IsInHall() ? hallZone_ : courseZone_; }
  void PickZone(int number);
  void OpenTopEight();
  void OpenStore();

  // ---- The mass election ----
  void UpdateList();
  void UpdateIntel();
  void ShowMassPanel(const Ref<Node>& view);
  void OpenBattleView();

  // ---- The brackets ----
  struct ShownMatch {
    TopPvpMatch match;
    TopPvpMatchAddress address;
    int stage = 0;
    Ref<TopArenaRecord> topArena;  // in which it stands
  };
  void UpdatePlayerCheer();
  void UpdateBracket();
  void ShowBracket(const Ref<Node>& view, const TopPvpBracket& bracket);
  void ShowThirdPlace(const Ref<Node>& view, const TopPvpBracket& bracket);
  void ShowSlot(const Ref<Node>& slot, std::int64_t playerId, bool canBeMarked);
  void ShowMatchButton(const Ref<Node>& view, int button, const TopPvpMatch* match);
  void ShowBracketPanel(const Ref<Node>& view);
  void ShowFightMark(const Ref<Node>& view);  // the fights end by themselves
  void TapMatch(int button);
  bool IsFinals() const { return step_ >= kQuarter; }
  const TopPvpBracket& GetBracket();

  std::int64_t actId_ = 0;
  bool isHero_ = true;
  Ref<TopArenaRecord> own_ = MakeRef<TopArenaRecord>(), shown_ = own_;
  int tab_ = kHall, step_ = kEntrants, minStep_ = kEntrants;
  TopPvpClock clock_;
  std::int64_t tickedAt_ = 0;  // the server second of the last look at the clock
  bool hasAsked_ = false;      // at the end of the stage, once an opening
  std::string view_;
  std::string courseView_;  // the last one of the course in this opening, which tells the time
  ZoneMenu zones_, groups_;

  int season_ = 1;  // that the hall names
  // The part on display: the last answer, whatever the player has requested since.
  ServerTiming seasonTiming_;
  std::vector<PlayerCardRecord> winners_;
  std::int64_t hallZone_ = 0, courseZone_ = 0;  // that the player has picked in each tab
  std::int64_t shownZone_ = 0;                  // whose matches the course shows

  std::vector<std::pair<std::int64_t, TopPvpEntrant>> mass_;  // by player
  Ref<GUIScrollSlider> entrants_, ranking_;

  // The last ones of each zone, as its record may come without them.
  struct Brackets {
    std::map<int, TopPvpBracket> groups;
    TopPvpBracket finals;
  };
  std::map<std::int64_t, Brackets> brackets_;
  int group_ = 1;
  std::map<std::int64_t, std::int64_t> ownCheers_;  // on the matches of the step: coins by player
  std::map<int, ShownMatch> matches_;               // by button
};
