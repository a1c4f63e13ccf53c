// The home of the hero arena: what the player's score has earned, the ranking of his group, and his own standing with
// the ways into a fight.
#include <algorithm>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "game/activity/data_activity.h"
#include "game/arena/data_hero_arena.h"
#include "game/arena/windows/arena_views.h"
#include "game/arena/windows/window_465_hero_arena_select_rival.h"
#include "game/arena/windows/window_466_hero_arena_report.h"
#include "game/building/data_attribute_buff.h"
#include "game/chat/data_chat.h"
#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/list.h"
#include "game/common/controls/request_lock.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/player_text.h"
#include "game/common/register_window.h"
#include "game/common/safe_area.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/corps/data_corps.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/windows/window_899_embattle.h"
#include "game/icons/item_icon.h"
#include "game/icons/player_head.h"
#include "game/panels/rank_rows.h"
#include "game/player/config_models.h"
#include "game/player/profile.h"
#include "game/tips/action_bubble.h"
#include "game/tips/item_tips.h"
#include "game/tips/simple_tips.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/platform.h"

namespace {

// The layout needs the nodes reward_anim1 to reward_anim7. If the table has fewer rows, the places
// left over are hidden; rows beyond the seventh aren't shown.
constexpr int kRewards = 7;  // those shown of the score rewards
// These ranks have panels of their own, so the list below them begins with rank 4.
constexpr int kPodium = 3;

std::string Thousands(std::int64_t number) { return GlobleFunc.FormatThousand(static_cast<double>(number)); }

// The first two steps of the bar are wider than their scores: most players stand there.
double GetScoreBarLength(double score, double highest) {
  // A score of 25 gives 9, and one of 80 gives 44. Beyond 100, the further 185 are spread over the
  // scores up to the highest reward. A negative score counts as 0.
  if (score <= 50) return 18 * std::max(score, 0.0) / 50;
  if (score <= 100) return 55 * score / 100;
  return 55 + 185 * GetShare(score - 100, highest - 100, 1);
}

// A rank of 0 or less means that there is none yet, and words take the place of the number.
std::string DescribeRank(const char* label, int rank) {
  return tr(label) + (rank > 0 ? ToText(rank) : tr("loc_commander_battle_no_rank"));
}

// Draws three parts, all from gHeroArenaData: score rewards, ranking and the player's own
// standing. UpdateUI draws them together, while events redraw only those they concern. Of the
// data, the window itself keeps just the ranking it shows; the rest is read again at each redraw,
// and the countdown fetches the next period's group.
class WindowHeroArena : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("main_arena_ui.ani");
    PlaceInSafeArea(PartAt(root, "left_top"), {0, 1});
    PartAt(root, "back_label")->setString(tr("loc_commander_battle"));
    // The title is set first, as the info button is placed next to it.
    AdjustNodePos(PartAt(root, "back_label"), PartAt(root, "info_btn"), 20);
    PartAt(root, "score_title_label")->setString(tr("loc_commander_battle_score"));
    PartAt(root, "tips_label")->setString(tr("loc_commander_battle_ranking_tips"));
    // In the order of action_anim1 to action_anim4. InstallTaps relies on the same numbers, so the
    // two must be changed together.
    const char* actions[] = {"loc_commander_battle_reward", "loc_seasons_battle_log",
                             "loc_commander_battle_def_setting", "loc_commander_battle_server_rank_button"};
    for (int i = 1; i <= 4; ++i) GetAction(i)->At("btn_label")->setString(tr(actions[i - 1]));
    // The podium is left out: ten players make seven rows, and index 0 is rank 4. With three
    // players or fewer the count stays at 0 instead of going negative.
    list_ = CreateList(
        PartAt(root, "slider"),
        {.count = [this] { return std::max(Count(rankList_) - kPodium, 0); },
         .file = "main_arena_ui_res_btn.ani",
         .show = [this](int index, const Ref<Node>& row) { ShowRow(index + kPodium + 1, row); },
         .click =
             [this](int index, const Ref<Node>&) {
               ShowPlayerMenu(index + kPodium + 1, list_->GetItem(index)->At("player_head_anim"));
             }});
    InstallTaps();
    root->OnAnimationEnd("Push", [] { PostEvent(EVENT_TYPE::e_event_trigger_event_enter_hero_arena_ui); });
    callbackOnUpdate = [this](double) { countdown_.Update(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Each opening of the window may ask for the next period's group once more.
    requestTimeEnd_ = false;
    UpdateUI();
    root->playAnimation("Push");
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_hero_arena_formation_change: ShowOwnPower(); break;
      case EVENT_TYPE::e_event_type_hero_arena_free_challenge_times_update:
      // Tickets are items, so any change of the items may change the text of the challenge button.
      case EVENT_TYPE::e_event_type_items_updated: ShowOwn(); break;
      // The ranking is rebuilt only if it differs from the one shown. The rewards and the player's
      // own part are redrawn each time, since the push behind this event changes their numbers
      // without touching the ranking.
      case EVENT_TYPE::e_event_type_hero_arena_red_point_update:
        // After a fight the window may open before the arena's new data are there.
        if (rankList_ != gHeroArenaData.groupInfo.rank) ShowRanking();
        ShowScoreRewards();
        ShowOwn();
        break;
      case EVENT_TYPE::e_event_type_replay_finishi_openlog: OpenReports(); break;
      default: break;
    }
    // The base class gets every event, including those handled above.
    return WindowBase::OnDoEvent(event);
  }

  void GoBack() override {
    PostEvent(EVENT_TYPE::e_event_type_res_bar_restore);
    WindowBase::GoBack();
  }

 private:
  void UpdateUI() {
    ShowScoreRewards();
    ShowRanking();
    ShowOwn();
  }

  // All three count from 1, like the names of the nodes.
  Ref<Node> GetReward(int number) const { return PartAt(root, "reward_anim" + ToText(number)); }
  Ref<Node> GetPodium(int rank) const { return PartAt(root, "rank_anim" + ToText(rank)); }
  Ref<Node> GetAction(int number) const { return PartAt(root, "action_anim" + ToText(number)); }

  void InstallTaps() {
    constexpr int kRewardWindow = 463, kAreaRankWindow = 467;
    // Drops the node that was tapped, so that handlers without a parameter can be installed.
    const auto install = [](const Ref<Node>& node, std::function<void()> tapped) {
      node->OnClick([tapped = std::move(tapped)](const Ref<Node>&) { tapped(); });
    };
    const auto explain = [](const Ref<Node>& node, const char* text) {
      node->OnClick([text](const Ref<Node>& button) {
        ShowDescTips({.parent = button, .desc = tr(text), .bgWidth = 208});
      });
    };
    install(PartAt(root, "back_btn"), [this] { GoBack(); });
    install(PartAt(root, "info_btn"), [] { OpenWindow(RuleTextParam{.content = tr("loc_commander_battle_rules")}); });
    for (int i = 1; i <= kRewards; ++i) install(GetReward(i)->At("prop_anim"), [this, i] { TapScoreReward(i); });
    // The taps are installed once, also on places that are still empty; ShowPlayerMenu ignores
    // those when they are tapped.
    for (int rank = 1; rank <= kPodium; ++rank) {
      install(GetPodium(rank)->At("player_head_anim"),
              [this, rank] { ShowPlayerMenu(rank, GetPodium(rank)->At("player_head_anim")); });
    }
    explain(PartAt(root, "own_anim/score_btn"), "loc_commander_battle_person_score");
    explain(PartAt(root, "own_anim/server_score_btn"), "loc_commander_battle_server_score");
    install(GetAction(1), [] { OpenWindow(kRewardWindow); });
    install(GetAction(2), [this] { OpenReports(); });
    install(GetAction(3), OpenDefence);
    install(GetAction(4), [] { OpenWindow(kAreaRankWindow); });
    install(PartAt(root, "challenge_btn"), [this] { Challenge(); });
  }

  // ---- Left: what the score earns ----

  static bool IsClaimed(const ConfigRow& reward) {
    // The server lists the claimed rewards by ID, so the row's position in the table doesn't
    // matter here.
    return std::ranges::count(gHeroArenaData.selfInfo.rewardClaimed, reward.intValue("id")) > 0;
  }
  static bool CanClaim(const ConfigRow& reward) {
    // Reaching the score exactly is enough. What counts is rewardScore, which is kept apart from
    // the score that ShowOwn displays.
    return !IsClaimed(reward) && gHeroArenaData.selfInfo.rewardScore >= reward.intValue("score");
  }
  // Only the first item of a reward is used. Each row must name at least one, since front() needs
  // a list that isn't empty.
  static ItemCount GetItem(const ConfigRow& reward) { return reward.Parsed("item_reward", SplitItemRewards).front(); }

  void ShowScoreRewards() {
    const std::int64_t score = gHeroArenaData.selfInfo.rewardScore;
    PartAt(root, "integral_label")->setString(ToText(score));
    const auto& rows = TD.getTable("ct_wrestle_score_reward").m_rows;
    double highest = 0;
    for (int i = 1; i <= kRewards; ++i) {
      const Ref<Node> place = GetReward(i);
      place->setVisible(i <= Count(rows));
      if (!place->isVisible()) continue;
      const ConfigRow& reward = *rows[i - 1];
      const ItemCount item = GetItem(reward);
      const bool canClaim = CanClaim(reward);
      const Ref<Node> icon = place->At("prop_anim");
      // Sets the plain "reward" skin, so the skins chosen below must come after it.
      UpdateItemIcon(icon, {.row = GetItemById(item.id.value_or(0)), .count = item.count}, false, "reward");
      // There are three looks: "effects" for a reward that can be claimed, "reward_complete" for
      // one already claimed, and "reward" for one whose score isn't reached.
      if (canClaim) {
        icon->setSkin("effects");
        icon->playLoop("effects");
      } else {
        icon->setSkin(IsClaimed(reward) ? "reward_complete" : "reward");
        icon->playAnimation("effects", 0, true);
      }
      place->At("integral_label")->setString(reward.strValue("score"));
      // Only the rewards on show count, so the bar's scale ends at the highest of them and the bar
      // can't be drawn before the loop is done.
      highest = std::max(highest, reward.doubleValue("score"));
    }
    ShowBar(PartAt(root, "score_bar"), GetScoreBarLength(static_cast<double>(score), highest), 1);
  }

  void TapScoreReward(int number) {
    const auto& rows = TD.getTable("ct_wrestle_score_reward").m_rows;
    // The table may have fewer rows than there are places.
    if (number > Count(rows)) return;
    const ConfigRow& reward = *rows[number - 1];
    // Checked at the tap, not when the icon was drawn. A reward already claimed shows its tip
    // again, just like one out of reach.
    if (!CanClaim(reward)) {
      const ItemCount item = GetItem(reward);
      ShowItemTips(GetReward(number)->At("prop_anim"), item.id.value_or(0), item.count);
    } else {
      RequestHeroArenaDrawScoreReward(reward.intValue("id"));
    }
  }

  // ---- The middle: the group's players ----

  static bool IsOwn(const HeroArenaEntry& entry) {
    // An entry without a player is never the player's own, so callers may use entry.player once
    // this is true.
    return entry.player && entry.player->playerId == DataPlayer.GetPlayerID();
  }

  static std::string GetZoneText(const char* label, const Ref<PlayerSimpleRecord>& player) {
    return tr(label, {player ? player->serverId : 0});
  }

  void ShowRanking() {
    // The window's own copy of the list. Rows and taps go by this ranking until the next
    // ShowRanking, even if gHeroArenaData has got another group in between.
    rankList_ = gHeroArenaData.groupInfo.rank;
    // Up to three players all fit on the podium, so "empty" refers to the list below it and not to
    // the whole group.
    root->setSkin(Count(rankList_) <= kPodium ? "empty" : "ordinary");
    PartAt(root, "empty_label")->setString(tr("loc_commander_battle_nobody"));
    for (int rank = 1; rank <= kPodium; ++rank) ShowPodium(rank, GetPodium(rank));
    // Comes after rankList_ is set, because the list's callbacks count and read it.
    list_->refresh(true);
  }

  void ShowPodium(int rank, const Ref<Node>& panel) {
    const std::string skin = GetRankSkin(rank);
    const bool isTaken = rank <= Count(rankList_);
    // With two players in the group, the third place takes the skin of its rank with "_empty"
    // added.
    panel->setSkin(isTaken ? skin : skin + "_empty");
    if (!isTaken) {
      panel->At("name_label")->setString(tr("loc_commander_battle_nobody"));
      // The place may have shown a player before, so the parts of the head are put back before it
      // gets the empty skin.
      panel->At("player_head_anim")->RestoreChildren({"player_head", "frame_below", "frame_upper", "lv_label"});
      panel->At("player_head_anim")->setSkin("empty");
      panel->At("player_head_anim/reddot")->setVisible(false);
      return;
    }
    const HeroArenaEntry& entry = *rankList_[rank - 1];
    ShowArenaPlayer(panel, entry);
    // Replaces the plain score that ShowArenaPlayer has just written, so it has to follow that
    // call.
    panel->At("integral_label")->setString(tr("loc_commander_battle_score_icon", {entry.score}));
    panel->At("server_label")->setString(GetZoneText("loc_commander_battle_server2", entry.player));
    // Also has to follow ShowArenaPlayer, which writes the bare name.
    if (IsOwn(entry)) panel->At("name_label")->setString(entry.player->name + " " + tr("loc_commander_battle_me_2"));
  }

  void ShowRow(int rank, const Ref<Node>& row) {
    const HeroArenaEntry& entry = *rankList_[rank - 1];
    // In the list the player's own row stands out by its skin, while on the podium a text is added
    // to his name.
    row->setSkin(IsOwn(entry) ? "own" : "other");
    row->At("rank_label")->setString(ToText(rank));
    ShowArenaPlayer(row, entry);
    row->At("server_label")->setString(GetZoneText("loc_commander_battle_server2", entry.player));
  }

  void ShowPlayerMenu(int rank, const Ref<Node>& head) {
    // Stops taps on empty places of the podium, such as rank 3 in a group of two.
    if (rank < 1 || rank > Count(rankList_)) return;
    // Held by Ref, since the actions run later, when rankList_ may already hold another ranking.
    const Ref<HeroArenaEntry> entry = rankList_[rank - 1];
    // There is nothing to offer for an entry without a player or for the player himself.
    if (!entry->player || IsOwn(*entry)) return;
    const Ref<PlayerSimpleRecord> player = entry->player;
    std::vector<BubbleAction> actions = {
        {tr("loc_1v1_chat"),
         [entry, player] {
           PrivateChatTarget(
               {.targetId = player->playerId,
                .targetName = player->name,
                .targetLevel = player->level,
                .targetNation = player->nation,
                .targetHeadIcon = player->headIcon,
                .targetHeadFrame = player->headFrame,
                .targetAlliance = entry->alliance});
         }},
        {tr("loc_chat_more_info"), [player] { OpenOtherPlayerInfoWindow(player->playerId); }},
        {tr("loc_chat_visit"), [player] { RequestVisitOtherCity(player->playerId, kHeroArenaWindow); }}};
    // Only a player with a guild gets the fourth action. Its window needs data from the server, so
    // it is opened by the reply and not by the tap.
    if (player->alliId > 0) {
      const auto show = WhileOpen(OpenCorpsInfo);
      actions.push_back({tr("loc_guild_check_guild"), [player, show] { RequestCorpsInfo(player->alliId, show); }});
    }
    ShowActionBubble({.parent = head, .actions = std::move(actions), .isKeepOpen = true, .offsetPos = {20, 0}});
  }

  // ---- Right: the player ----

  void ShowOwn() {
    const HeroArenaSelf& self = gHeroArenaData.selfInfo;
    const Ref<Node> own = PartAt(root, "own_anim");
    // Head and name come from the player's profile and not from the arena's data, so they are
    // right even before those have arrived.
    UpdatePlayerHead(own->At("player_head_anim"), GetOwnPlayerHead());
    own->At("name_label")->setString(GetOwnName());
    own->At("server_label")->setString(GetZoneText("loc_commander_battle_server1", self.player));
    ShowOwnPower();
    own->At("rank_label")->setString(DescribeRank("loc_commander_battle_person_rank", self.selfRank));
    own->At("integral_label")->setString(Thousands(self.score));
    own->At("server_rank_label")->setString(DescribeRank("loc_commander_battle_server_rank", self.serverRank));
    own->At("server_score_label")->setString(Thousands(self.serverScore));

    // OpenReports chooses the kind of reports by the same number.
    const int unread = gHeroArenaData.notReadDefendReport;
    const Ref<Node> badge = GetAction(2)->At("reddot");
    badge->setVisible(unread > 0);
    badge->At("num")->setString(ToText(unread));
    // In a group of type "server" the button for the ranking of the servers is hidden.
    GetAction(4)->setVisible(gHeroArenaData.groupInfo.groupType != "server");
    // The text with the free challenges is always put together, but GetChallengeText uses it only
    // while some are left.
    PartAt(root, "challenge_btn/btn_label")
        ->setString(GetChallengeText(
            tr("loc_commander_battle_free_times", {gHeroArenaData.challengeFree, GetFreeChallengesADay()})));
    // Set again each time, because the group and its end may have changed.
    ShowCountdown();
  }

  // Kept apart from ShowOwn so that a change of formation redraws this label alone. The power is
  // that of the attacking formation, not of the defence.
  void ShowOwnPower() {
    PartAt(root, "own_anim/fight_label")
        ->setString(tr("loc_player_ce", {Thousands(gEmbattleData.heroArenaAttackFight)}));
  }

  static std::int64_t GetFreeChallengesADay() {
    const auto row = TD.getTable("ct_wrestle_config").row(HeroArenaCfg::kFreeChallenges);
    const double bonus = GetVipBuffValue(0, ENUM_BUFFER_TYPE::BUFFER_TYPE_ARENA_TIMES, GetVipLevel());
    // Without the config row the base is 0. The VIP bonus is cut to a whole number: a base of 5
    // and a bonus of 2.5 make 7.
    return (row ? row->intValue("value") : 0) + static_cast<std::int64_t>(bonus);
  }

  // The next period's group is fetched a second after the end of this one, but only once: the server may be late.
  void ShowCountdown() {
    const auto text = [](std::int64_t seconds) {
      return tr("loc_commander_battle_countdown", {timeutils::FormatTimePeriod2(seconds)});
    };
    const auto renew = [this] {
      // exchange sets the flag and returns its old value, so the first call goes on and later ones
      // stop here until the window is opened again.
      if (std::exchange(requestTimeEnd_, true)) return;
      // UpdateUI leads back to ShowCountdown with the new end. If that has passed as well, the
      // flag prevents a second request.
      RequestHeroArenaData(WhileOpen([this] { UpdateUI(); }));
    };
    // While no group is there its end is 0, which becomes 1. That is long past, so the countdown
    // is over at once and renew asks for the data.
    const std::int64_t end = std::max<std::int64_t>(gHeroArenaData.groupInfo.endAt, 1);
    countdown_.Set(
        PartAt(root, "own_anim/time_label"), {.endTime = end, .text = text, .ended = renew, .showsZero = true});
    // Fills the label right away instead of at the window's next update.
    countdown_.Update();
  }

  // ---- Fights and their reports ----

  static void OpenDefence() { OpenEmbattleWindow(EmbattleWindowParam{.curSelectTab = 4}); }

  void Challenge() {
    // The missing defence comes first: a player without one is asked to set it up even if he has
    // no challenge left.
    if (gEmbattleData.defendList.empty()) return AskToConfirm(tr("loc_commander_battle_no_def"), OpenDefence);
    if (!HasChallenge()) return OpenBuyChallengeWindow();
    // Further taps before the reply has come send no second request.
    if (challenging_.IsBusy()) return;
    RequestHeroArenaRefreshRival(challenging_.Hold(WhileOpen([] {
      // He may have chosen a rival meanwhile.
      const bool isReady = WindowManager.GetCurrentWindowManager().IsWindowShow(kHeroArenaReadyWindow);
      if (!isReady) OpenWindow(HeroArenaRivalsView::kWindow);
    })));
  }

  void OpenReports() {
    // Has a lock of its own, so loading the reports doesn't hold up a challenge, nor the other way
    // round.
    if (reading_.IsBusy()) return;
    RequestHeroArenaReportList(reading_.Hold(WhileOpen([] {
      // Decided when the reply is there, not at the tap: with unread defence reports the window
      // opens with type 2, otherwise with type 1.
      OpenWindow(HeroArenaReportParam{.reportType = gHeroArenaData.notReadDefendReport > 0 ? 2 : 1});
    })));
  }

  std::vector<Ref<HeroArenaEntry>> rankList_;  // the best first
  Ref<GUIScrollSlider> list_;
  CountdownLabels countdown_;
  bool requestTimeEnd_ = false;  // the next period was asked for
  // One for each request that opens a window with its reply.
  RequestLock challenging_, reading_;
};

const RegisterWindow<WindowHeroArena> kArena(kHeroArenaWindow);

}  // namespace
