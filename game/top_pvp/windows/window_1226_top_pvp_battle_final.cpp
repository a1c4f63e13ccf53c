// The player's match at the highest stage that he has reached.
#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/top_pvp/windows/fights.h"
#include "game/top_pvp/windows/top_pvp_views.h"
#include "game/top_pvp/windows/window_1222_top_pvp_battle.h"
#include "host/ui/node.h"

namespace {

// Rows count from 0 and teams from 1, so the list draws teams 1 to 3.
constexpr int kTeams = 3;

// UpdateUI finds the player's match in the arena record, keeps the two sides in own_ and other_,
// and redraws the header and the list; it runs on opening and again at each red point event.
// ShowFight sets one team of the player against its counterpart, and its button leads to
// Challenge, which checks the state anew before a fight starts.
class WindowTopPvpBattleFinal : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_chiefcommander_battle_own.ani", Size{533, 336});
    root->At("title/title_label")->setString(tr("loc_toparena_button_1"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [] { return kTeams; },
         .file = "popup_chiefcommander_battle_own_res.ani",
         .heights = {60},
         .show = [this](int index, const Ref<Node>& row) { ShowFight(index + 1, row); }});
    root->OnClick(GoBackOn("guanbi"));
    callbackOnUpdate = [this](double) { countdowns_.Update(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<TopPvpBattleParam>(param);
    UpdateUI();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_activity_red_point_update) UpdateUI();
    return true;
  }

 private:
  void UpdateUI() {
    const auto topArena = GetTopArena(param_.actId);
    // Without an arena record the window keeps what it showed before.
    if (!topArena) return;
    topArena_ = topArena;
    // Cleared first, so a player without a match doesn't keep the sides of an earlier update.
    own_ = other_ = {};
    // The loop doesn't stop at the first hit: the last match with the player in it remains. That
    // is his highest stage as long as TopPvpGetBattleMatch lists the stages in rising order.
    for (const TopPvpMatch& match : TopPvpGetBattleMatch(*topArena_)) {
      if (!GetOwnSide(match)) continue;
      const bool isLeft = IsMe(match.left.pid);
      own_ = isLeft ? match.left : match.right;
      other_ = isLeft ? match.right : match.left;
    }
    const int stage = GetTopPvpStageNumber(topArena_->selfHighStage);
    // From stage 6 on the name stands alone. Stages 3 to 5 show the group letter with the name,
    // and lower ones the letter with an empty name.
    const bool isFinals = stage >= 6, isBracket = stage >= 3;
    const std::string name = isBracket ? tr(GetTopPvpStageLabel(topArena_->selfHighStage)) : "";
    const auto group = static_cast<std::size_t>(topArena_->selfSubGrpId);
    // The cast turns a negative group such as -1 into a huge number, so this single comparison
    // covers both ends, and a group out of range gives no letter.
    const std::string letter(group < TopGroup.size() ? TopGroup[group] : "");
    root->At("stage_label")->setString(isFinals ? name : tr("loc_toparena_info_group", {letter, name}));
    int wins = 0, losses = 0;
    for (const auto& [team, fight] : own_.form) {
      // A fight without a result counts for neither side: one won, one lost and one open give
      // "1:1".
      if (fight.win) ++(*fight.win ? wins : losses);
    }
    root->At("score_label")->setString(ToText(wins) + ":" + ToText(losses));
    ShowPlayer("player1", own_.pid);
    ShowPlayer("player2", other_.pid);
    list_->refresh();
  }

  void ShowPlayer(const char* node, std::int64_t id) {
    // An id that is not among the entrants, as when there is no opponent yet, gives a blank card.
    const auto entrant = topArena_->mass.find(id);
    ShowEntrantAndAlliance(
        root->At(node), entrant == topArena_->mass.end() ? PlayerCardRecord() : entrant->second.player);
  }

  void ShowFight(int team, const Ref<Node>& row) {
    // Points into own_, which the next UpdateUI overwrites, so it must not be kept beyond this
    // drawing.
    const TopPvpTeamResult* fight = FindTeam(own_, team);
    row->At("index_label1")->setString(ToText(team));
    row->At("index_label2")->setString(ToText(team));
    ShowTeam(row->At("team_anim1"), row->At("empty_label1"), GetOwnTeam(*topArena_, team));
    const Ref<Node> cards = row->At("team_anim2"), label = row->At("empty_label2");
    if (param_.stateNum == TopPvpClock::kBattle) {
      // In the hero kind, team 2 meets the opponent's team 2. In other kinds it meets number 2 +
      // kBeforeDefenders, where his defending teams are kept.
      ShowTeam(cards, label,
               GetTeam(FindTeam(other_, IsTopPvpHeroKind(param_.actId) ? team : team + kBeforeDefenders)));
    } else {
      HideTeam(cards, label, "loc_toparena_lineup_tips");
    }
    const Ref<Node> state = row->At("state_anim"), challenge = state->At("fight_btn");
    challenge->OnClick([this, team](const Ref<Node>&) { Challenge(team); });
    // Captures the report id by value and not the fight pointer, since the handler outlives this
    // drawing. Without a fight the id is 0.
    state->At("replay_btn")->OnClick([report = fight ? fight->reportId : 0](const Ref<Node>&) {
      WatchTopPvpFight(report);
    });
    state->At("win_label")->setString(tr("loc_commander_battle_atk_win"));
    state->At("fail_label")->setString(tr("loc_commander_battle_atk_lose"));
    SetButtonText(challenge, tr("loc_expedition_button_attack"));
    // A known result comes first, even when the tournament is finished. A fight still open at the
    // finish is shown as lost, and the rest wait with a countdown.
    if (fight && fight->win) {
      state->setSkin(*fight->win ? "win" : "fail");
    } else if (topArena_->stage == "FINISHED") {
      state->setSkin("fail");
    } else {
      ShowWaitingFight(state, countdowns_, param_, team, FightInterval::kBracket, WhileOpen([this] { UpdateUI(); }));
    }
  }

  void Challenge(int team) {
    const TopPvpTeamResult* fight = FindTeam(own_, team);
    // Does nothing if the team has its result, the tournament is over or there is no opponent. The
    // button's handler is set whatever the state of the row, so this check belongs here.
    if ((fight && fight->win) || topArena_->stage == "FINISHED" || other_.pid == 0) return;
    // A team that the player has not set up brings a warning instead of a fight.
    if (!topArena_->form.contains(team)) {
      return WarnKey("loc_toparena_battle_tips1");
    }
    StartTopPvpFight(param_, team, other_.pid);
  }

  TopPvpBattleParam param_;
  // Starts as an empty record rather than null, so the methods can read it without a check;
  // UpdateUI replaces it just with a record that exists.
  Ref<TopArenaRecord> topArena_ = MakeRef<TopArenaRecord>();
  TopPvpMatchSide own_, other_;
  CountdownLabels countdowns_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowTopPvpBattleFinal> kBattleFinal(kTopPvpMatchWindow);

}  // namespace
