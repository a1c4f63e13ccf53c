#include "game/top_pvp/windows/window_1220_top_pvp_main.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <string>

#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/common/controls/tabs.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/top_pvp/data_top_pvp.h"
#include "game/top_pvp/windows/main/brackets.h"
#include "game/top_pvp/windows/main/hall.h"
#include "game/top_pvp/windows/main/mass_election.h"
#include "game/top_pvp/windows/top_pvp_views.h"
#include "game/top_pvp/windows/window_1221_top_pvp_embattle.h"
#include "game/top_pvp/windows/window_1222_top_pvp_battle.h"
#include "game/top_pvp/windows/window_1227_top_pvp_cheer_list.h"
#include "game/top_pvp/windows/window_1234_top_pvp_embattle_city.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

constexpr const char* kStepTitles[] = {
    "",
    "loc_toparena_course_stage_1",
    "loc_toparena_course_stage_1",
    "loc_toparena_course_substage_2",
    "loc_toparena_course_substage_3",
    "loc_toparena_course_substage_4",
    "loc_toparena_course_substage_5",
    "loc_toparena_course_substage_6",
    "loc_toparena_course_substage_7"};
constexpr const char* kViews[] = {"hall", "list", "intel", "group", "finals"};

// The first tab is the hall of fame, the second the course of the season: the mass election, then the brackets. What
// its steps share is here.
class WindowTopPvpMain final : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;

 private:
  using enum ShownTournament::Tab;
  using enum ShownTournament::Step;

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
  std::int64_t courseZone_ = 0;  // the last one picked there; its record may still be on its way

  TopPvpHall hall_{*this, shown_, [this](bool isFirst) { ShowView("hall", "hall", isFirst); }};
  TopPvpMassElection massElection_{*this, shown_};
  TopPvpBrackets brackets_{
      *this, shown_, [this](const std::string& name, const std::string& animation) { ShowCourse(name, animation); }};
};

void WindowTopPvpMain::InitUI() {
  InitScreen("chiefcommander_battle_ui.ani");
  NodeFlipXAdaptation(root);
  for (const char* view : kViews) root->At(view)->setVisible(false);  // until it is drawn
  root->OnClick([this](const Ref<Node>& button) { OnButton(button); });
  callbackOnUpdate = [this](double) { Tick(); };
}

void WindowTopPvpMain::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  const auto opened = ReadParam<TopPvpMainParam>(param);
  OpenWindow(ResourceBarParam{.skinName = "skin1", .frontWindowId = OnGetWindowType()});
  if (const auto bar = GetResourcesBar()) bar->UpdateViewSkin("skin1", {ToText(kCheerCoin)}, OnGetWindowType());
  shown_.actId = opened->actId;
  shown_.tab = opened->isBattleBack ? kCourse : kHall;
  shown_.isHero = IsTopPvpHeroKind(shown_.actId);
  hasAsked_ = false;
  courseView_.clear();
  brackets_.Clear();  // they may be of another tournament
  const auto row = TD.getTable("ct_activity").row(shown_.actId);
  const Ref<Node> title = GetButtonLabel(ButtonAt(root, "back"));
  title->setString(row ? tr(row->strValue("title")) : "");
  AdjustNodePos(title, ButtonAt(root, "xinxi"), 15);
  if (!GetTopArena(shown_.actId)) return;  // it has ended meanwhile
  ReadRecord();
  hall_.SelectOwn();
  hall_.TakeHistory(opened->timing);
  shown_.clock = {.stateNum = TopPvpClock::kTeams};
  UpdateClock(true);
  UpdateUI(true);
  UpdateTab();
  TopPvpOpenSetPopState(shown_.own->periodId);
  TopPvpOpenWinOrFail(*shown_.own, shown_.clock.maxStage, WhileOpen([this] { AutoOpenTeam(); }));
}

bool WindowTopPvpMain::OnDoEvent(const Event& event) {
  if (event.GetEvent() == EVENT_TYPE::e_event_type_top_arena_update_view) Renew();
  if (event.GetEvent() == EVENT_TYPE::e_event_type_top_arena_update_data) {
    RequestActivityById(shown_.actId, WhileOpen([this] { Renew(); }));
  }
  return true;
}

// ---- The record and its clock ----

void WindowTopPvpMain::ReadRecord() {
  const auto record = GetTopArena(shown_.actId);
  if (!record) return;
  if (record->periodId != shown_.own->periodId) brackets_.Clear();
  shown_.own = record;
  ShowRecord(shown_.own, shown_.own->gid);
  courseZone_ = shown_.own->gid;
  brackets_.SelectOwnGroup();
}

void WindowTopPvpMain::ShowRecord(const Ref<TopArenaRecord>& record, std::int64_t zone) {
  brackets_.Keep(*record, zone);
  shown_.record = record;
  shown_.zone = zone;
}

// Between the end of a stage and the next one the last phase stays.
TopPvpClock WindowTopPvpMain::GetClock(const TopArenaRecord& topArena) const {
  TopPvpClock clock = GetTopPvpClock(topArena, shown_.isHero);
  if (clock.stateNum == TopPvpClock::kOver) clock.stateNum = shown_.clock.stateNum;
  return clock;
}

// The mass election's first step can't be seen again once it is over.
void WindowTopPvpMain::UpdateClock(bool toCurrentStep) {
  shown_.clock = GetClock(*shown_.record);
  minStep_ = shown_.clock.maxStage == kEntrants ? kEntrants : kRanking;
  shown_.step = toCurrentStep ? shown_.clock.maxStage
                              : std::clamp(shown_.step, minStep_, std::max(shown_.clock.maxStage, minStep_));
}

void WindowTopPvpMain::Renew() {
  if (!GetTopArena(shown_.actId)) return;  // over: what was there stays to be read
  ReadRecord();
  const bool isOtherHall = hall_.SelectOwn();
  UpdateClock(true);
  UpdateTab();
  UpdateUI();
  if (isOtherHall) hall_.AskHistory();
}

void WindowTopPvpMain::Tick() {
  if (shown_.actId == 0 || tickedAt_ == ServerSeconds()) return;
  tickedAt_ = ServerSeconds();
  const TopPvpClock before = std::exchange(shown_.clock, GetClock(*shown_.record));
  if (shown_.clock.stateNum != before.stateNum || shown_.clock.maxStage != before.maxStage) {
    UpdateClock(shown_.clock.maxStage != before.maxStage);
    UpdateTab();
    UpdateUI();
  }
  if (courseView_.empty()) return;  // no clock is needed just to look at the hall

  const Ref<Node> label = root->At(courseView_ + "/time_label");
  const std::int64_t ends[] = {shown_.clock.teamEnd, shown_.clock.playEnd, shown_.clock.overEnd};
  const auto end = std::ranges::find_if(ends, [&](std::int64_t time) { return time > tickedAt_; });
  if (end == std::end(ends)) {
    label->setString(tr("loc_toparena_course_cd_4"));
    if (!std::exchange(hasAsked_, true)) {
      RequestActivityById(shown_.actId, [] { PostEvent(EVENT_TYPE::e_event_type_login_msg_act_back); });
    }
    return;
  }
  const std::string key =
      shown_.IsOver() ? "loc_toparena_opentime" : "loc_toparena_course_cd_" + ToText(end - ends + 1);
  label->setString(tr(key, {timeutils::FormatTimePeriod2(*end - tickedAt_)}));
  if (shown_.view == "group" || shown_.view == "finals") brackets_.ShowFightMark();
}

// ---- Tabs and steps ----

void WindowTopPvpMain::UpdateUI(bool isFirst) {
  if (shown_.tab == kHall) return hall_.UpdateHall(isFirst);
  if (shown_.step > kRanking) return brackets_.UpdatePlayerCheer();
  if (shown_.step == kEntrants) {
    ShowCourse("list", "selection_list");
    massElection_.UpdateList();
  } else {
    ShowCourse("intel", "selection_intel");
    massElection_.UpdateIntel();
  }
}

void WindowTopPvpMain::UpdateTab() {
  ShowTabs(root, "tag", {tr("loc_toparena_hall_2"), tr("loc_toparena_hall_3")}, shown_.tab);
  const Ref<Node> hall = FaceAt(root, "tag", kHall), course = FaceAt(root, "tag", kCourse);
  hall->At("icon_anim")->setSkin("skin1");
  course->At("icon_anim")->setSkin("skin2");
  GetButtonMark(hall)->setVisible(false);
  GetButtonMark(course)->setVisible(!shown_.IsOver() && TopPvpGetTabRed(*shown_.record, shown_.clock, shown_.isHero));
  SetActivityShowRed(shown_.actId);
}

// At either end it draws the same step again, because its answer may not have come.
void WindowTopPvpMain::ChangeStep(int by) {
  shown_.step = std::clamp(shown_.step + by, minStep_, std::max(shown_.clock.maxStage, minStep_));
  UpdateTab();
  UpdateUI();
}

void WindowTopPvpMain::ShowView(const std::string& name, const std::string& animation, bool isFirst) {
  shown_.view = name;
  const Ref<Node> view = root->At(name);
  view->setVisible(true);
  isFirst ? root->playAnimation(animation) : root->playAnimation(animation, -1, true);
  view->At("zone_label")
      ->setString(GetZoneLabel(GetZoneNumber(*shown_.own, shown_.IsInHall() ? hall_.GetZone() : courseZone_)));
  zones_.Install(
      {.panel = view->At("zone_anim"),
       .arrow = view->At("zone_arrow"),
       .count = [this] { return static_cast<int>(shown_.own->groupIndex.size()); },
       .label = GetZoneLabel,
       .own = [this] { return GetZoneNumber(*shown_.own, shown_.own->gid); },
       .pick = [this](int number) { PickZone(number); }});
}

void WindowTopPvpMain::PickZone(int number) {
  const std::int64_t zone = GetZoneId(*shown_.own, number);
  root->At(shown_.view + "/zone_label")->setString(GetZoneLabel(number));
  if (shown_.IsInHall()) return hall_.PickZone(zone);
  courseZone_ = zone;
  RequestTopPvpChangeArea(shown_.actId, zone, WhileOpen([this, zone](const Ref<TopArenaRecord>& record) {
                            if (zone != courseZone_) return;  // he looks at something else now
                            ShowRecord(record, zone);
                            UpdateClock(false);
                            if (shown_.tab == kCourse) UpdateUI();
                          }));
}

void WindowTopPvpMain::ShowCourse(const std::string& name, const std::string& animation) {
  ShowView(name, animation);
  courseView_ = name;
  const Ref<Node> view = root->At(name);
  view->At("title_label")->setString(tr(kStepTitles[shown_.step]));
  ShowButton(ButtonAt(view, "shang"), shown_.step != minStep_);
  ShowButton(ButtonAt(view, "xia"), shown_.step < shown_.clock.maxStage);
  view->At("time_label")->setString("00:00");
  tickedAt_ = 0;
  ShowButtons(view);
  ShowProgress(view->At("progress_anim"));
}

void WindowTopPvpMain::ShowProgress(const Ref<Node>& bar) {
  for (int step = kRanking; step <= kFinal; ++step) {
    const Ref<Node> marker = bar->At("marker" + ToText(step - 1));
    const CalendarDate date = timeutils::TimeStampToDate(GetTopPvpStageToTime(shown_.actId, step).value_or(0));
    std::array<char, 16> text;
    std::snprintf(text.data(), text.size(), "%02d/%02d", date.month, date.day);
    marker->At("name_label")->setString(tr(kStepTitles[step]));
    marker->At("time_label")->setString(text.data());
    const bool isCurrent = step == std::max(shown_.step, static_cast<int>(kRanking));
    marker->playAnimation(isCurrent ? "activation" : "idle");
    marker->setSkin(isCurrent ? "skin2" : "skin1");
  }
}

// ---- The buttons below ----

void WindowTopPvpMain::ShowButtons(const Ref<Node>& view) {
  enum { kReports = 1, kTeams = 2, kDefenders = 3, kAttackers = 4 };
  const auto isRed = [this](TopPvpTeams teams) {
    return TopPvpGetTeamRed(*shown_.record, shown_.clock, teams, shown_.isHero);
  };
  const struct {
    int number;
    const char* label;
    bool isShown, hasRed;
  } buttons[] = {{kReports, "loc_toparena_button_4", true, false},
                 {kTeams, "loc_toparena_button_3", shown_.isHero, isRed(TopPvpTeams::kAttack)},
                 {kDefenders, "loc_troops_setting_def", !shown_.isHero, isRed(TopPvpTeams::kDefence)},
                 {kAttackers, "loc_troops_setting_atk", !shown_.isHero, isRed(TopPvpTeams::kAttack)}};
  for (const auto& [number, label, isShown, hasRed] : buttons) {
    const Ref<Node> button = ButtonAt(view, "btn", ToText(number));
    ShowButton(button, isShown);
    SetButtonText(button, tr(label));
    GetButtonMark(button)->setVisible(hasRed);
  }
}

void WindowTopPvpMain::TapBottomButton(int number) {
  switch (number) {
    case 1: return TopPvpOpenReport(*this, shown_.actId);
    case 2: return OpenTeamView(1);
    case 3: return OpenTeamViewCity(1, kSiegeDefence);
    case 4: return OpenTeamViewCity(1, kSiegeAttack);
    default: return;
  }
}

void WindowTopPvpMain::OnButton(const Ref<Node>& button) {
  const std::string& type = button->buttonType();
  const int number = GetButtonNumber(*button);
  if (type == "back") GoBack();
  if (type == "xinxi") {
    const char* text = shown_.isHero ? "loc_toparena_battle_help_tips" : "loc_topsiege_battle_help_tips";
    OpenWindow(RuleTextParam{.title = tr("loc_intro"), .content = tr(text)});
  }
  if (type == "tag" && number != shown_.tab && (number == kHall || number == kCourse)) {
    shown_.tab = number;
    UpdateTab();
    UpdateUI();
  }
  if (type == "zone") zones_.Toggle();
  if (type == "shang" || type == "xia") {
    const int by = type == "shang" ? -1 : 1;
    shown_.IsInHall() ? hall_.ChangeSeasonRole(by) : ChangeStep(by);
  }
  if (type == "btn") TapBottomButton(number);
  if (type == "paihyang") hall_.OpenTopEight();
  if (type == "jiangli") OpenWindow(kTopPvpRewardWindow, TopPvpMainParam{.actId = shown_.actId});
  if (type == "shangdian") hall_.OpenStore();
  if (type == "zhandou") OpenBattleView();
  if (type == "zhuwei") {
    RequestTopPvpCheerList(
        shown_.actId, shown_.zone, WhileOpen([actId = shown_.actId](const std::vector<TopPvpCheerRecord>& cheers) {
          OpenWindow(TopPvpCheerListParam{cheers, actId});
        }));
  }
  if (type == "chakan") brackets_.TapMatch(number);
}

// The player's opponents of the mass election, or his match.
void WindowTopPvpMain::OpenBattleView() {
  if (shown_.step <= kRanking && RefuseStranger()) return;
  const int window = shown_.step <= kRanking ? kTopPvpOpponentsWindow : kTopPvpMatchWindow;
  RequestActivityById(shown_.actId, WhileOpen([this, window] {
                        // The stage or its phase may have changed by now.
                        const auto topArena = GetTopArena(shown_.actId);
                        const TopPvpClock clock = topArena ? GetClock(*topArena) : shown_.clock;
                        OpenWindow(window, TopPvpBattleParam{shown_.actId, clock.stateNum, clock.playEnd});
                      }));
}

// ---- Teams ----

bool WindowTopPvpMain::RefuseStranger() const {
  if (!shown_.own->matched) GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_toparena_course_text2"));
  return !shown_.own->matched;
}

// A player who is still in the running but lacks a team is taken to it.
void WindowTopPvpMain::AutoOpenTeam() {
  constexpr double kDelay = 0.05;
  if (!shown_.own->matched || shown_.clock.stateNum != TopPvpClock::kTeams || shown_.GetOwnStage() < shown_.step ||
      shown_.IsOver())
    return;
  const int teams = shown_.own->stage == "MASS_ELECTION" ? 1 : 3;
  const auto openFirstMissing = [&](int side) {
    for (int team = 1; team <= teams; ++team) {
      if (!TopPvpCheckTeamRed(*shown_.own, side == kSiegeDefence ? team + kBeforeDefenders : team)) continue;
      root->scheduleOnce(
          [=, this] { shown_.isHero ? OpenTeamView(team) : OpenTeamViewCity(team, side); }, kDelay, "team");
      return true;
    }
    return false;
  };
  if (!openFirstMissing(kSiegeAttack) && !shown_.isHero) openFirstMissing(kSiegeDefence);
}

void WindowTopPvpMain::OpenTeamView(int team) {
  if (RefuseStranger()) return;
  OpenWindow(TopPvpEmbattleParam{
      .actId = shown_.actId,
      .formIndex = team,
      .stateNum = shown_.clock.stateNum,
      .promoted = shown_.GetOwnStage() >= shown_.clock.maxStage});
}

void WindowTopPvpMain::OpenTeamViewCity(int tab, int side) {
  if (RefuseStranger()) return;
  OpenWindow(TopPvpEmbattleCityParam{
      .emBattleType = side,
      .curSelectTab = tab,
      .actId = shown_.actId,
      .stateNum = shown_.clock.stateNum,
      .promoted = shown_.GetOwnStage() >= shown_.clock.maxStage});
}

const RegisterWindow<WindowTopPvpMain> kMain(kTopPvpWindow);

}  // namespace
