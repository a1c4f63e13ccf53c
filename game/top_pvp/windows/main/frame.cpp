/*
 * Runs the tournament window: it reads the player's record, works out the clock, and draws the
 * hall or one step of the course. The order is fixed: ReadRecord sets own_ and shown_, UpdateClock
 * derives the allowed steps from shown_, and UpdateTab and UpdateUI draw from the result. Tick
 * repeats the clock part by the second and redraws when the phase or the stage changes, while
 * Renew goes through the whole path.
 */
#include <algorithm>
#include <array>
#include <cstdio>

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
#include "game/top_pvp/windows/cheer_coins.h"
#include "game/top_pvp/windows/main/top_pvp_main.h"
#include "game/top_pvp/windows/window_1220_top_pvp_main.h"
#include "game/top_pvp/windows/window_1221_top_pvp_embattle.h"
#include "game/top_pvp/windows/window_1227_top_pvp_cheer_list.h"
#include "game/top_pvp/windows/window_1234_top_pvp_embattle_city.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

// Indexed by the step itself in ShowCourse and ShowProgress, so the order must follow the steps
// and the table must reach kFinal.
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

const RegisterWindow<WindowTopPvpMain> kMain(1220);

}  // namespace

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
  actId_ = opened->actId;
  tab_ = opened->isBattleBack ? kCourse : kHall;
  isHero_ = IsTopPvpHeroKind(actId_);
  hasAsked_ = false;
  courseView_.clear();
  brackets_.clear();  // they may be of another tournament
  const auto row = TD.getTable("ct_activity").row(actId_);
  const Ref<Node> title = GetButtonLabel(ButtonAt(root, "back"));
  title->setString(row ? tr(row->strValue("title")) : "");
  AdjustNodePos(title, ButtonAt(root, "xinxi"), 15);
  if (!GetTopArena(actId_)) return;  // it has ended meanwhile
  ReadRecord();
  seasonTiming_ = opened->timing;
  winners_ = gTopPvpData.rankHistory;
  // GetClock falls back on the phase in clock_ when the record's phase is kOver. Seeding it with
  // kTeams keeps a phase left from an earlier opening out of the first reading.
  clock_ = {.stateNum = TopPvpClock::kTeams};
  UpdateClock(true);
  UpdateUI(true);
  UpdateTab();
  TopPvpOpenSetPopState(own_->periodId);
  TopPvpOpenWinOrFail(*own_, clock_.maxStage, WhileOpen([this] { AutoOpenTeam(); }));
}

bool WindowTopPvpMain::OnDoEvent(const Event& event) {
  if (event.GetEvent() == EVENT_TYPE::e_event_type_top_arena_update_view) Renew();
  if (event.GetEvent() == EVENT_TYPE::e_event_type_top_arena_update_data) {
    RequestActivityById(actId_, WhileOpen([this] { Renew(); }));
  }
  return true;
}

// ---- The record and its clock ----

void WindowTopPvpMain::ReadRecord() {
  const auto record = GetTopArena(actId_);
  if (!record) return;
  // The brackets are kept by zone alone, so those of an earlier period must go. The test has to
  // run before own_ is replaced, as it compares the two records.
  if (record->periodId != own_->periodId) brackets_.clear();
  own_ = record;
  ShowRecord(own_, own_->gid);
  season_ = own_->periodId;
  // Both tabs go back to the player's own zone here, so a renewal also undoes his choice of
  // another one.
  hallZone_ = courseZone_ = own_->gid;
  group_ = std::max(own_->selfSubGrpId, 1);
}

void WindowTopPvpMain::ShowRecord(const Ref<TopArenaRecord>& record, std::int64_t zone) {
  // Groups and finals are judged apart: a record with groups but no quarter finals replaces the
  // groups and leaves the kept finals alone.
  Brackets& brackets = brackets_[zone];
  if (!record->groupStage.empty()) brackets.groups = record->groupStage;
  if (!record->groupFinal.quarter.empty()) brackets.finals = record->groupFinal;
  shown_ = record;
  shownZone_ = zone;
}

// Between the end of a stage and the next one the last phase stays.
TopPvpClock WindowTopPvpMain::GetClock(const TopArenaRecord& topArena) const {
  // Only the phase is held over; the rest comes from the new reading. With kBattle in clock_ and
  // kOver in the record the result is kBattle, so clock_ must still hold the previous reading
  // here.
  TopPvpClock clock = GetTopPvpClock(topArena, isHero_);
  if (clock.stateNum == TopPvpClock::kOver) clock.stateNum = clock_.stateNum;
  return clock;
}

// The mass election's first step can't be seen again once it is over.
void WindowTopPvpMain::UpdateClock(bool toCurrentStep) {
  clock_ = GetClock(*shown_);
  minStep_ = clock_.maxStage == kEntrants ? kEntrants : kRanking;
  // Without toCurrentStep the player's step is only brought into range. The upper bound is raised
  // to minStep_ because std::clamp needs its bounds in order, which a maxStage of 0 would reverse.
  step_ = toCurrentStep ? clock_.maxStage : std::clamp(step_, minStep_, std::max(clock_.maxStage, minStep_));
}

void WindowTopPvpMain::Renew() {
  if (!GetTopArena(actId_)) return;  // over: what was there stays to be read
  // The pair copies the values, which ReadRecord then overwrites. The winners are asked for again
  // only if the hall has moved to another season or zone.
  const std::pair before(season_, hallZone_);
  ReadRecord();
  UpdateClock(true);
  UpdateTab();
  UpdateUI();
  if (before != std::pair(season_, hallZone_)) AskHistory();
}

int WindowTopPvpMain::GetOwnStage() const { return std::max(GetTopPvpStageNumber(own_->selfHighStage), 1); }

void WindowTopPvpMain::Tick() {
  // The rest runs once per server second, or again at once after ShowCourse has reset tickedAt_.
  if (actId_ == 0 || tickedAt_ == ServerSeconds()) return;
  tickedAt_ = ServerSeconds();
  // The argument is worked out before the exchange, so GetClock still sees the old clock_ that it
  // may fall back on.
  const TopPvpClock before = std::exchange(clock_, GetClock(*shown_));
  if (clock_.stateNum != before.stateNum || clock_.maxStage != before.maxStage) {
    // A new stage takes the player to its step; a mere change of phase leaves him at the step he
    // is looking at.
    UpdateClock(clock_.maxStage != before.maxStage);
    UpdateTab();
    UpdateUI();
  }
  if (courseView_.empty()) return;  // no clock is needed just to look at the hall

  const Ref<Node> label = root->At(courseView_ + "/time_label");
  const std::int64_t ends[] = {clock_.teamEnd, clock_.playEnd, clock_.overEnd};
  // The first end still ahead names the running phase. At 1000, with ends 900, 1300 and 1600, it
  // is the second: the key ends in 2 and 300 seconds are left. An end equal to the present second
  // has passed.
  const auto end = std::ranges::find_if(ends, [&](std::int64_t time) { return time > tickedAt_; });
  if (end == std::end(ends)) {
    label->setString(tr("loc_toparena_course_cd_4"));
    // With all ends passed the activity is asked for anew, and hasAsked_ keeps that from being
    // repeated every second. The callback touches nothing of the window.
    if (!std::exchange(hasAsked_, true)) {
      RequestActivityById(actId_, [] { PostEvent(EVENT_TYPE::e_event_type_login_msg_act_back); });
    }
    return;
  }
  const std::string key = IsOver() ? "loc_toparena_opentime" : "loc_toparena_course_cd_" + ToText(end - ends + 1);
  label->setString(tr(key, {timeutils::FormatTimePeriod2(*end - tickedAt_)}));
  if (view_ == "group" || view_ == "finals") ShowFightMark(root->At(view_));
}

// ---- Tabs and steps ----

void WindowTopPvpMain::UpdateUI(bool isFirst) {
  if (tab_ == kHall) return UpdateHall(isFirst);
  if (step_ == kEntrants) return UpdateList();
  if (step_ == kRanking) return UpdateIntel();
  UpdatePlayerCheer();
}

void WindowTopPvpMain::UpdateTab() {
  ShowTabs(root, "tag", {tr("loc_toparena_hall_2"), tr("loc_toparena_hall_3")}, tab_);
  const Ref<Node> hall = FaceAt(root, "tag", kHall), course = FaceAt(root, "tag", kCourse);
  hall->At("icon_anim")->setSkin("skin1");
  course->At("icon_anim")->setSkin("skin2");
  GetButtonMark(hall)->setVisible(false);
  GetButtonMark(course)->setVisible(!IsOver() && TopPvpGetTabRed(*shown_, clock_, isHero_));
  SetActivityShowRed(actId_);
}

// At either end it draws the same step again, because its answer may not have come.
void WindowTopPvpMain::ChangeStep(int by) {
  step_ = std::clamp(step_ + by, minStep_, std::max(clock_.maxStage, minStep_));
  UpdateTab();
  UpdateUI();
}

void WindowTopPvpMain::ShowView(const std::string& name, const std::string& animation, bool isFirst) {
  view_ = name;
  const Ref<Node> view = root->At(name);
  view->setVisible(true);
  isFirst ? root->playAnimation(animation) : root->playAnimation(animation, -1, true);
  view->At("zone_label")->setString(GetZoneLabel(GetZoneNumber(*own_, GetPickedZone())));
  zones_.Install(
      {.panel = view->At("zone_anim"),
       .arrow = view->At("zone_arrow"),
       .count = [this] { return static_cast<int>(own_->groupIndex.size()); },
       .label = GetZoneLabel,
       .own = [this] { return GetZoneNumber(*own_, own_->gid); },
       .pick = [this](int number) { PickZone(number); }});
}

void WindowTopPvpMain::ShowCourse(const std::string& name, const std::string& animation) {
  ShowView(name, animation);
  courseView_ = name;
  const Ref<Node> view = root->At(name);
  view->At("title_label")->setString(tr(kStepTitles[step_]));
  ShowButton(ButtonAt(view, "shang"), step_ != minStep_);
  ShowButton(ButtonAt(view, "xia"), step_ < clock_.maxStage);
  view->At("time_label")->setString("00:00");
  // Forgetting the last second makes the next Tick replace the 00:00 even if it falls in the same
  // second.
  tickedAt_ = 0;
  ShowButtons(view);
  ShowProgress(view->At("progress_anim"));
}

void WindowTopPvpMain::ShowProgress(const Ref<Node>& bar) {
  for (int step = kRanking; step <= kFinal; ++step) {
    // Markers are numbered one below their step; kEntrants has none of its own.
    const Ref<Node> marker = bar->At("marker" + ToText(step - 1));
    const CalendarDate date = timeutils::TimeStampToDate(GetTopPvpStageToTime(actId_, step).value_or(0));
    std::array<char, 16> text;
    std::snprintf(text.data(), text.size(), "%02d/%02d", date.month, date.day);
    marker->At("name_label")->setString(tr(kStepTitles[step]));
    marker->At("time_label")->setString(text.data());
    // At kEntrants the marker of kRanking lights up, since both belong to the mass election.
    const bool isCurrent = step == std::max(step_, static_cast<int>(kRanking));
    marker->playAnimation(isCurrent ? "activation" : "idle");
    marker->setSkin(isCurrent ? "skin2" : "skin1");
  }
}

// ---- The buttons below ----

void WindowTopPvpMain::ShowButtons(const Ref<Node>& view) {
  // The layout's button names carry these numbers and TapBottomButton switches on the same ones,
  // so all must change together.
  enum { kReports = 1, kTeams = 2, kDefenders = 3, kAttackers = 4 };
  const auto isRed = [this](TopPvpTeams teams) { return TopPvpGetTeamRed(*shown_, clock_, teams, isHero_); };
  const struct {
    int number;
    const char* label;
    bool isShown, hasRed;
  } buttons[] = {{kReports, "loc_toparena_button_4", true, false},
                 {kTeams, "loc_toparena_button_3", isHero_, isRed(TopPvpTeams::kAttack)},
                 {kDefenders, "loc_troops_setting_def", !isHero_, isRed(TopPvpTeams::kDefence)},
                 {kAttackers, "loc_troops_setting_atk", !isHero_, isRed(TopPvpTeams::kAttack)}};
  for (const auto& [number, label, isShown, hasRed] : buttons) {
    const Ref<Node> button = ButtonAt(view, "btn", ToText(number));
    ShowButton(button, isShown);
    SetButtonText(button, tr(label));
    GetButtonMark(button)->setVisible(hasRed);
  }
}

void WindowTopPvpMain::TapBottomButton(int number) {
  switch (number) {
    case 1: return TopPvpOpenReport(*this, actId_);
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
    const char* text = isHero_ ? "loc_toparena_battle_help_tips" : "loc_topsiege_battle_help_tips";
    OpenWindow(RuleTextParam{.title = tr("loc_intro"), .content = tr(text)});
  }
  if (type == "tag" && number != tab_ && (number == kHall || number == kCourse)) {
    tab_ = number;
    UpdateTab();
    UpdateUI();
  }
  if (type == "zone") zones_.Toggle();
  if (type == "shang" || type == "xia") {
    const int by = type == "shang" ? -1 : 1;
    IsInHall() ? ChangeSeasonRole(by) : ChangeStep(by);
  }
  if (type == "btn") TapBottomButton(number);
  if (type == "paihyang") OpenTopEight();
  if (type == "jiangli") OpenWindow(kTopPvpRewardWindow, TopPvpMainParam{.actId = actId_});
  if (type == "shangdian") OpenStore();
  if (type == "zhandou") OpenBattleView();
  if (type == "zhuwei") {
    // The list is that of the zone on show, which needn't be the player's own.
    RequestTopPvpCheerList(
        actId_, shownZone_, WhileOpen([actId = actId_](const std::vector<TopPvpCheerRecord>& cheers) {
          OpenWindow(TopPvpCheerListParam{cheers, actId});
        }));
  }
  if (type == "chakan") TapMatch(number);
}

// ---- Teams ----

bool WindowTopPvpMain::RefuseStranger() const {
  // A result of true means refused, with the message already shown; the caller must then open
  // nothing.
  if (!own_->matched) GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_toparena_course_text2"));
  return !own_->matched;
}

// A player who is still in the running but lacks a team is taken to it.
void WindowTopPvpMain::AutoOpenTeam() {
  constexpr double kDelay = 0.05;
  // Nothing opens for a player who isn't in the tournament, outside the phase for setting teams,
  // when his stage lies behind the step, or once all is over.
  if (!own_->matched || clock_.stateNum != TopPvpClock::kTeams || GetOwnStage() < step_ || IsOver()) return;
  const int teams = own_->stage == "MASS_ELECTION" ? 1 : 3;
  const auto openFirstMissing = [&](int side) {
    for (int team = 1; team <= teams; ++team) {
      // Defence teams are checked under numbers that follow kBeforeDefenders: defence team 2 is
      // looked up as kBeforeDefenders + 2, yet opened as 2.
      if (!TopPvpCheckTeamRed(*own_, side == kSiegeDefence ? team + kBeforeDefenders : team)) continue;
      // Team and side are captured by copy, as the loop is gone when the delayed call runs.
      root->scheduleOnce([=, this] { isHero_ ? OpenTeamView(team) : OpenTeamViewCity(team, side); }, kDelay, "team");
      return true;
    }
    return false;
  };
  // Attack comes first, and the defence is looked at only if no attack team is missing, so at most
  // one window is scheduled.
  if (!openFirstMissing(kSiegeAttack) && !isHero_) openFirstMissing(kSiegeDefence);
}

void WindowTopPvpMain::OpenTeamView(int team) {
  if (RefuseStranger()) return;
  OpenWindow(TopPvpEmbattleParam{
      .actId = actId_, .formIndex = team, .stateNum = clock_.stateNum, .promoted = GetOwnStage() >= clock_.maxStage});
}

void WindowTopPvpMain::OpenTeamViewCity(int tab, int side) {
  if (RefuseStranger()) return;
  OpenWindow(TopPvpEmbattleCityParam{
      .emBattleType = side,
      .curSelectTab = tab,
      .actId = actId_,
      .stateNum = clock_.stateNum,
      .promoted = GetOwnStage() >= clock_.maxStage});
}
