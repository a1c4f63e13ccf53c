// The legion war's front page: where its weekly cycle stands, enrolment, and the match of the two alliances.
#include <algorithm>

#include "game/common/controls/scroll_text.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/rounding.h"
#include "game/common/safe_area.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/corps_battle/corps_battle_messages.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/corps_battle/windows/war_views.h"
#include "game/guide/windows/window_232_guide_arrow.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/platform.h"

namespace {

using namespace CorpsBattleStage;

// Indexed directly by the stage, so the order has to follow the stage numbers. Stages start at 1,
// which leaves the first entry as a filler, and both stages of fighting share one title.
constexpr const char* kStageTitle[] = {
    "",
    "loc_corps_war_stage_rest",
    "loc_corps_war_stage_enroll",
    "loc_corps_war_stage_match",
    "loc_corps_war_stage_prepare",
    "loc_corps_war_stage_battle",
    "loc_corps_war_stage_battle",
    "loc_corps_war_stage_settle"};
constexpr std::uint32_t kGreen = 0xa6e761ff, kOrange = 0xffc248ff;

// When a stage opens or closes, such as "Saturday 20:00".
std::string GetStageTime(int stage, const std::string& which, const char* between = "") {
  // The day is stored as a number and the hour as text, in columns that share the prefix given by
  // which: "begin" reads begin_day and begin_time. A stage without a row gives an empty text.
  const auto row = TD.getTable("ct_corps_war_stage").row(stage);
  if (!row) return "";
  return timeutils::WeekIntToStr(row->int32Value(which + "_day")) + between + row->strValue(which + "_time");
}

bool IsOwner() {
  // An owner id of 0 stands for no owner and is ruled out first, so it can't match a player.
  return gCorpsData.corpsInfo->ownerId != 0 && gCorpsData.corpsInfo->ownerId == DataPlayer.GetPlayerID();
}

// UpdateUI is the one place that chooses between the two layouts, and it redraws everything from
// gCorpsBattleData. Tick then only touches the countdown and the scores. Requests to the server
// come back through WhileOpen, because the window may have been closed before the answer arrives.
class WindowCorpsBattle : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("corps_battle_ui.ani");
    root->OnClick([this](const Ref<Node>& button) { OnButton(button->buttonType()); });
    callbackOnUpdate = [this](double) { Tick(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // The fields are reset here and not just by their initial values, so that an earlier opening
    // leaves no running countdown or animation flag behind. It has to precede UpdateUI, which may
    // start the countdown again.
    isCounting_ = skipPlayAnim_ = false;
    lastUpdateTime_ = 0;
    scoreRefreshCd_ = kScoreRefresh;
    root->playAnimation("Push");
    UpdateUI();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_corps_battle_stage_refresh) {
      const auto* changed = event.As<CorpsBattleStageEvent>();
      // The event only says that the stage has changed. The page is drawn from gCorpsBattleData,
      // so that data is requested first and the redraw waits for the answer.
      if (changed && changed->stage > 0) RequestCorpsBattleData(WhileOpen([this] { UpdateUI(); }));
    } else if (event.GetEvent() == EVENT_TYPE::e_event_type_corps_battle_trigger_guide_btn) {
      // The guide's arrow points at the way into the war: the ready button while the two alliances
      // are shown, the map button on the ordinary page and after the end. If the layout lacks the
      // part, no arrow is opened.
      const bool isOn = IsMatched() && stage_ != Stage_Battle_End;
      if (const Ref<Node> focus = FindPart(root, isOn ? "ready_btn" : "map_btn")) {
        OpenWindow(GuideArrowParam{
            .focusNode = focus, .arrowDirection = isOn ? 0 : 2, .arrowText = "loc_guide_legionwar_click_1"});
      }
    }
    return true;
  }

  void OnClose() override { isCounting_ = false; }

 private:
  static constexpr int kScoreRefresh = 10;  // seconds

  void OnButton(const std::string& type) {
    constexpr int kRewards = 758;
    if (type == "fanhui" || type == "back") GoBack();
    if (type == "xinxi") OpenWindow(kCorpsBattleRuleWindow);
    if (type == "map" || type == "beizhan") OpenCorpsBattleMap();
    if (type == "reward") OpenWindow(kRewards);
    if (type == "baoming") OperationApplyBtn();
    // Once the final reward is claimed, a click on the box sends no further request.
    if (type == "box" && !gCorpsBattleData.prepareStageData.settleClaimed) {
      RequestCorpsBattleFinalReward(WhileOpen([this] { UpdateUI(); }));
    }
  }

  // One button both enrols and withdraws, depending on whether the alliance is enrolled already.
  // The stage and the owner are checked again here, whatever the page shows.
  void OperationApplyBtn() {
    if (stage_ != Stage_Apply || !IsOwner()) return;
    const bool isWithdrawing = gCorpsBattleData.isApply;
    // Only enrolling needs the requirements. An alliance that has shrunk below them since can
    // still withdraw. The flag is the one that ShowRequirements left at the last redraw.
    if (!isWithdrawing && !applyConditionEnough_) {
      return WarnKey("loc_corps_war_settle_fail_tips");
    }
    // The direction is copied into the answer's handler, because isApply may have changed by the
    // time it runs. The message appears even if the window has been closed meanwhile; only the
    // redraw depends on it being open.
    RequestApplyCorpsBattle(
        isWithdrawing ? CorpsBattleApplyRequest::kWithdraw : CorpsBattleApplyRequest::kEnrol,
        [isWithdrawing, show = WhileOpen([this] { UpdateUI(); })] {
          GlobleFunc.ShowNormalMessageOnMessageLayer(
              tr(isWithdrawing ? "loc_corps_war_settle_cancel_tips" : "loc_corps_war_settle_succ_tips"));
          show();
        });
  }

  // The player fights: the page shows the two alliances.
  bool IsMatched() const {
    // This uses the stage of the last UpdateUI together with the current shared data, so stage_
    // has to be set before anyone asks. An alliance may have an opponent while this player isn't a
    // combatant; he then gets the ordinary page.
    return stage_ >= Stage_Battle_PrePare && gCorpsBattleData.isMatch && gCorpsBattleData.isCombatant;
  }

  // ---- The page ----

  void LoadPage(const std::string& file) {
    // The file comes first: the texts and the safe area positions below, and those set later by
    // UpdateStageUI or UpdateVsUI, belong to the parts of the layout that is loaded here.
    root->changeFile(file);
    PartAt(root, "map_anim/name_label")->setString(tr("loc_corps_war_map_preview"));
    PartAt(root, "reward_anim/name_label")->setString(tr("loc_corps_war_reward_preview"));
    PartAt(root, "back_anim/btn_label")->setString(tr("loc_corps_war"));
    AdjustNodePos(PartAt(root, "back_anim/btn_label"), ButtonAt(root, "xinxi"), 15);
    PlaceInSafeArea(root->At("left_top"), {0, 1});
    PlaceInSafeArea(root->At("right_bottom"), {1, 0});
  }

  // The entry to the map, with its button.
  void ShowMapEntry(bool isShown) {
    PartAt(root, "map_anim")->setVisible(isShown);
    ShowButton(ButtonAt(root, "map"), isShown);
  }

  void UpdateUI() {
    // The clamp keeps the stage within kStageTitle: a stage of 0, for instance, is shown as stage
    // 1. It has to come before IsMatched, which reads stage_.
    stage_ = std::clamp(gCorpsBattleData.stage, 1, 7);
    if (IsMatched()) {
      LoadPage("vs_corps_battle_ui.ani");
      root->playLoop("idle");
      UpdateVsUI();
    } else {
      LoadPage("corps_battle_ui.ani");
      PlaceInSafeArea(root->At("middle"), {0.5, 0.5});
      PlaceInSafeArea(root->At("right_top"), {1, 1});
      // Tick sets this flag when a countdown runs out, and it stays set until the window is opened
      // again. The first drawing skips this call, as OnOpenWindow has just started the animation
      // itself.
      if (skipPlayAnim_) root->playAnimation("Push", -1, true);
      UpdateStageUI();
    }
    // Last, because the countdown depends on the stage chosen above and its labels belong to the
    // new layout.
    SetCountdown();
  }

  void UpdateStageUI() {
    // The plain skin is the starting point; an enrolled alliance in the match stage and an owner
    // during enrolment replace it further on.
    root->setSkin("ordinary");
    PartAt(root, "title_label")->setString(tr(kStageTitle[stage_]));
    // This has to run before the switch: ShowEnrolment colours the owner's button by the
    // applyConditionEnough_ that is worked out here.
    ShowRequirements();
    PartAt(root, "notice_label")->setString(tr("loc_corps_war_notice_title"));
    PartAt(root, "tips_label")->setString(tr("loc_corps_war_notice_content"));
    // From the preparation on, this page is seen by players without a fight of their own. Those
    // who aren't combatants keep the entry to the map, while a combatant whose alliance found no
    // opponent loses it.
    ShowMapEntry(stage_ < Stage_Battle_PrePare || !gCorpsBattleData.isCombatant);
    const Ref<Node> timetable = PartAt(root, "next_time_label");
    const bool hasApplied = gCorpsBattleData.isApply;
    switch (stage_) {
      case Stage_Truce:
        timetable->setString(
            tr("loc_corps_war_enroll_notice", {GetStageTime(Stage_Apply, "begin"), GetStageTime(Stage_Apply, "over")}));
        PartAt(root, "notice_label")->setString("");
        PartAt(root, "tips_label")->setString("");
        break;
      case Stage_Apply: ShowEnrolment(); break;
      case Stage_Match:
        if (!hasApplied) {
          // Enrolment is over in this stage, so whoever hasn't enrolled is told that he missed it,
          // and the skin for those who wait for an opponent isn't used.
          timetable->setString(tr("loc_corps_war_enroll_failed_tips"));
          break;
        }
        root->setSkin("activation");
        PartAt(root, "notice_label")->setString("");
        PartAt(root, "tips_label")->setString("");
        ShowScrollText(PartAt(root, "slider_tips"), "corps_battle_ui_tips_word.ani", "tips_ready_label",
                       tr("loc_corps_war_prepare_intro"));
        break;
      default:
        // IsMatched was false on the way here, so a match in these stages means that the player
        // isn't a combatant. Without a match, the text tells an alliance that enrolled in vain
        // from one that didn't enrol.
        timetable->setString(tr(gCorpsBattleData.isMatch ? "loc_corps_war_over_time_tips"
                                : hasApplied             ? "loc_corps_war_match_failed_tips"
                                                         : "loc_corps_war_enroll_failed_tips"));
    }
  }

  // The config holds two numbers, for members and for active members. Say it is "30,10" and the
  // alliance has 32 and 8: the first line reads 32/30 in green, the second 8/10 in red, and
  // applyConditionEnough_ ends up false.
  void ShowRequirements() {
    const auto row = TD.getTable("ct_corps_config").row(CORPS_CONST_KEY::corps_battle_apply_condition);
    auto needed = split(row ? row->strValue("value") : "", ",");
    // Two entries are needed by the loop even if the row is missing or its text is short.
    needed.resize(2);
    const int held[] = {gCorpsBattleData.applyRuleData.memberNum, gCorpsBattleData.applyRuleData.activeNum};
    // Starts as true and is cleared by any line that falls short, so both requirements have to be
    // met.
    applyConditionEnough_ = true;
    PartAt(root, "require_label")->setString(tr("loc_corps_war_enroll_request"));
    for (int i = 0; i < 2; ++i) {
      // A number that can't be read counts as 0, a requirement that an alliance with no members
      // also meets.
      const std::int64_t count = ToWholeNumber(needed[i]).value_or(0);
      const Ref<Node> line = PartAt(root, "require_anim" + ToText(i + 1));
      line->At("require_name_label")->setString(tr("loc_corps_war_enroll_request_" + ToText(i + 1)));
      line->At("number_label")->setString(ToText(held[i]) + "/" + ToText(count));
      line->setSkin(held[i] >= count ? "green" : "red");
      if (held[i] < count) applyConditionEnough_ = false;
    }
  }

  void ShowEnrolment() {
    const bool hasApplied = gCorpsBattleData.isApply;
    // Showing the enrolment page counts as having seen it, for members as well as for the owner.
    // The event is posted after the flag is cleared, so that listeners read the new value.
    gCorpsBattleData.isShowApplyRedPoint = false;
    PostEvent(EVENT_TYPE::e_event_type_corps_battle_red_point_refresh);
    // Members can't act here: they get a line of status, green once enrolled and orange before,
    // and the page keeps its ordinary skin.
    if (!IsOwner()) {
      const Ref<Node> status = PartAt(root, "open_label");
      status->setString(tr(hasApplied ? "loc_corps_war_member_tips_2" : "loc_corps_war_member_tips_1"));
      status->setTextColor(hasApplied ? kGreen : kOrange);
      return;
    }
    root->setSkin("leader");
    const Ref<Node> entry = PartAt(root, "entry_anim");
    // Being enrolled outranks the requirements: the button is then red and withdraws, even if they
    // are no longer met. Grey is only a look; a click on it still reaches OperationApplyBtn, which
    // answers with a warning.
    entry->setSkin(hasApplied ? "red_kc1" : applyConditionEnough_ ? "blue_kc1" : "grey_kc1");
    entry->At("btn_label")
        ->setString(tr(hasApplied ? "loc_corps_war_button_cancel_settle" : "loc_corps_war_button_settle"));
    entry->At("reddot")->setVisible(!hasApplied);
  }

  // ---- The two alliances ----

  static const CorpsBattleSideRecord& GetSide(bool isOwn) {
    // An empty record stands in for a side that has no data yet, so callers needn't test for it.
    // It is static because a reference to it is returned.
    static const CorpsBattleSideRecord kNobody;
    const auto& side = isOwn ? gCorpsBattleData.prepareStageData.mine : gCorpsBattleData.prepareStageData.other;
    return side ? *side : kNobody;
  }

  void UpdateVsUI() {
    ShowMapEntry(false);
    // The span runs from the opening of the first stage to the close of the last. The fight passes
    // its two stages and so appears as a single period, while the other cases pass the same stage
    // twice.
    const auto showTimes = [&](const char* text, int first, int last, const char* between) {
      PartAt(root, "ready_name_label")
          ->setString(tr(text, {GetStageTime(first, "begin", between), GetStageTime(last, "over", between)}));
    };
    const Ref<Node> tips = PartAt(root, "tips_label");
    if (stage_ == Stage_Battle_PrePare) {
      root->setSkin("vs");
      showTimes("loc_corps_war_prepare_notice", stage_, stage_, " ");
      tips->setString(tr("loc_corps_war_prepare_tips"));
    } else if (stage_ == Stage_Battle_End) {
      // The result compares the scores as the records hold them, not the calculated ones of
      // GetWarScore that fill the bars.
      const std::int64_t own = GetSide(true).score, other = GetSide(false).score;
      root->setSkin(own > other ? "win" : own == other ? "draw" : "fail");
      PartAt(root, "win_label")->setString(tr("loc_corps_war_result_win_no_rich"));
      PartAt(root, "draw_label")->setString(tr("loc_corps_war_result_tie_no_rich"));
      PartAt(root, "fail_label")->setString(tr("loc_corps_war_result_lose_no_rich"));
      PartAt(root, "reward_label")->setString(tr("loc_report_button_2"));
      // The reward and its caption disappear together once it has been claimed.
      for (const char* part : {"reward", "reward_label"}) {
        PartAt(root, part)->setVisible(!gCorpsBattleData.prepareStageData.settleClaimed);
      }
      showTimes("loc_corps_war_settle_notice", stage_, stage_, "");
      tips->setString(tr("loc_corps_war_settle_tips"));
    } else {
      root->setSkin("fight");
      showTimes("loc_corps_war_battle_notice", Stage_Battle_Start, Stage_Battle_Crazy, "");
      tips->setString("");
    }
    if (stage_ > Stage_Battle_PrePare) {
      const Ref<Node> word = PartAt(root, "stage_word");
      // Counted from the preparation: the first stage of fighting gives "stage1", the second
      // "stage2" and the settlement "stage3".
      word->setSkin("stage" + ToText(stage_ - Stage_Battle_PrePare));
      const char* names[] = {
          "loc_corps_war_battle_normal", "loc_corps_war_battle_crazy", "loc_corps_war_battle_settle"};
      for (int i = 0; i < 3; ++i) word->At("desc_label" + ToText(i + 1))->setString(tr(names[i]));
    }
    for (const bool isOwn : {true, false}) {
      const std::string color = GetColor(isOwn);
      // The parts are named after colours, so the side is translated into its colour before its
      // badge, name and number are looked up.
      ShowWarSide(PartAt(root, "badge_" + color), PartAt(root, color + "_name_label"), GetSide(isOwn), isOwn);
      PartAt(root, color + "_number_label")->setString(tr("loc_corps_war_member", {GetSide(isOwn).simple.allyCount}));
    }
    const bool isFighting = stage_ == Stage_Battle_Start || stage_ == Stage_Battle_Crazy;
    const Ref<Node> enter = PartAt(root, "ready_anim");
    enter->At("btn_label")
        ->setString(tr(isFighting ? "loc_corps_war_button_enter" : "loc_corps_war_button_goto_prepare"));
    enter->At("reddot")->setVisible(stage_ != Stage_Battle_End);
    // The picture and the button on it are separate parts, so both have to follow the same
    // condition.
    enter->setVisible(CheckIsCorpsBattleing());
    ShowButton(ButtonAt(root, "beizhan"), CheckIsCorpsBattleing());
    UpdateAllianceScore();
  }

  // Blue belongs to the left side. If leftSide is true the player's alliance is blue and the enemy
  // red; if it is false, the comparison turns both around.
  static std::string GetColor(bool isOwn) { return isOwn == gCorpsBattleData.leftSide ? "blue" : "red"; }

  void ShowScore(bool isOwn, double score) {
    PartAt(root, "integral_label_" + GetColor(isOwn))->setString(ToText(score));
    ShowBar(PartAt(root, "exp_progress_" + GetColor(isOwn)), GetWarScoreShare(score));
  }

  void UpdateAllianceScore() {
    // RefreshScore's answer may arrive when the shared data no longer holds a match; this keeps
    // such an answer from drawing scores.
    if (!IsMatched()) return;
    for (const bool isOwn : {true, false}) ShowScore(isOwn, GetWarScore(GetSide(isOwn)));
  }

  // ---- Time ----

  void SetCountdown() {
    const ServerTiming& timing = gCorpsBattleData.stageTiming;
    // The end of the stage is the normal target. The two cases below replace it for alliances that
    // are out of this round, since they wait for something other than the current stage's end.
    finishTime_ = timing.EndMillisecond();
    const auto after = [](std::int64_t wait) {
      // The server gives these waits as milliseconds from now: a wait of 90000 ends a minute and a
      // half after this moment.
      return ToCount(static_cast<double>(ServerMilliseconds()) + static_cast<double>(wait));
    };
    if (stage_ == Stage_Match && !gCorpsBattleData.isApply) finishTime_ = after(gCorpsBattleData.matchStageData.cd);
    if (stage_ >= Stage_Battle_PrePare && !gCorpsBattleData.isMatch) {
      finishTime_ = after(gCorpsBattleData.prepareStageData.cd);
    }
    // This only ever switches the countdown on. If one is already running and the new end has
    // passed, the next Tick stops it.
    if (finishTime_ > ServerMilliseconds()) isCounting_ = true;
    lastUpdateTime_ = 0;  // the labels are new
  }

  // Runs on every update of the window, but the labels change about once a second. When the time
  // is up it merely stops; the next page comes with the event of the new stage.
  void Tick() {
    if (!isCounting_) return;
    const std::int64_t left = finishTime_ - ServerMilliseconds();
    if (left < 0) {
      isCounting_ = false;
      skipPlayAnim_ = true;
      return;
    }
    // UpdateUI leaves lastUpdateTime_ at 0, which makes the first Tick after a redraw fill the
    // labels at once instead of a second later.
    if (MillisecondsSince(lastUpdateTime_) < 1000) return;
    lastUpdateTime_ = ServerMilliseconds();
    // Rounded up to whole seconds: 1 ms left still shows as 1 second and 59001 ms as 60, so zero
    // appears only when nothing is left.
    ShowTime(timeutils::FormatTimePeriod2((left + 999) / 1000));
  }

  // Different pages and stages carry the countdown in different labels, each with its own
  // sentence. The order of the cases matters: the match comes first, and the last case collects
  // those who wait for the next enrolment.
  void ShowTime(const std::string& time) {
    const Ref<Node> timetable = PartAt(root, "next_time_label"), status = PartAt(root, "open_label");
    if (IsMatched()) {
      static constexpr const char* kCountdowns[] = {
          "loc_corps_war_prepare_countdown", "loc_corps_war_battle_stage1_countdown",
          "loc_corps_war_battle_stage2_countdown"};
      // The settlement has no countdown here. Leaving early also keeps the index below within the
      // three entries of kCountdowns.
      if (stage_ == Stage_Battle_End) return;
      PartAt(root, "ready_time_label")->setString(tr(kCountdowns[stage_ - Stage_Battle_PrePare]) + time);
      // The scores move only during the fight, so the countdown's second hand drives them as well.
      if (stage_ != Stage_Battle_PrePare) RefreshScore();
    } else if (stage_ == Stage_Truce) {
      status->setString(tr("loc_corps_war_enroll_countdown", {time}));
    } else if (stage_ == Stage_Apply) {
      timetable->setString(tr("loc_corps_war_enroll_over_countdown", {time}));
    } else if (stage_ == Stage_Match && gCorpsBattleData.isApply) {
      // Only enrolled alliances wait for the preparation; the others in this stage fall through to
      // the next enrolment below.
      timetable->setString(tr("loc_corps_war_prepare_begin_countdown", {time}));
    } else if (stage_ != Stage_Battle_End || !gCorpsBattleData.isMatch) {
      // In the last stage this is shown only to alliances that had no match.
      status->setString(tr("loc_corps_war_next_enroll_countdown", {time}));
    }
  }

  // The server's scores are authoritative; in between they are calculated.
  void RefreshScore() {
    // With a count of 10, nine calls in a row just recalculate the scores and the tenth asks the
    // server. The count starts over before the request, so a slow answer doesn't cause a second
    // one on the next tick.
    if (--scoreRefreshCd_ > 0) return UpdateAllianceScore();
    scoreRefreshCd_ = kScoreRefresh;
    // The answer brings all the battle data, but only the scores are redrawn; a change of stage
    // has its own event.
    RequestCorpsBattleData(WhileOpen([this] { UpdateAllianceScore(); }));
  }

  // The stage as it was last drawn, which may lag behind gCorpsBattleData until the next UpdateUI.
  // Code that fills the current layout has to go by this one.
  int stage_ = 1, scoreRefreshCd_ = kScoreRefresh;
  bool isCounting_ = false, skipPlayAnim_ = false, applyConditionEnough_ = false;
  // Both are on the server's clock. A lastUpdateTime_ of 0 means that the labels are due at the
  // next Tick.
  std::int64_t finishTime_ = 0, lastUpdateTime_ = 0;  // ms
};

const RegisterWindow<WindowCorpsBattle> kCorpsBattle(kCorpsBattleWindow);

}  // namespace
