// The pop-ups of the activities' pages. The command stands in for the pages.
#include <algorithm>

#include "app/command.h"
#include "app/commands/activities.h"
#include "app/world/activities.h"
#include "app/world/capital.h"
#include "game/activity/activity_requests.h"
#include "game/activity/config/config_activity_model.h"
#include "game/activity/windows/window_1004_monopoly_dice.h"
#include "game/activity/windows/window_1005_invade_difficulty.h"
#include "game/activity/windows/window_1051_common_select_hero.h"
#include "game/activity/windows/window_1052_common_hero_sure.h"
#include "game/activity/windows/window_1053_common_recruit_reward.h"
#include "game/activity/windows/window_1054_common_rule_slider.h"
#include "game/activity/windows/window_1055_daily_optional_hero.h"
#include "game/activity/windows/window_1100_calendar_tip.h"
#include "game/activity/windows/window_1101_activity_boss_score.h"
#include "game/activity/windows/window_1102_boss_rank.h"
#include "game/activity/windows/window_1120_activity_north_reward.h"
#include "game/activity/windows/window_1121_boss_rank2.h"
#include "game/activity/windows/window_1124_act_optiona.h"
#include "game/capital/data_capital.h"
#include "game/capital/windows/window_1013_capital_dispense_reward.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/items/price.h"
#include "game/rank/data_rank.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

// The openers below pass these ids to FetchActivity or into window parameters, while the other
// activities come from SampleActivity.
constexpr std::int64_t kDiceBoard = 3101, kRecruitment = 4201, kDailyHero = 5101;
constexpr int kExchangeWindow = 1003;

void Say(const std::string& text) { GlobleFunc.ShowNormalMessageOnMessageLayer(text); }

// Rolls one die on the board: check the stock, send the request, and pay and open the window once
// the reply comes.
void RollDice() {
  FetchActivity(kDiceBoard);
  // Refuses before any request goes out, so a player with zero dice neither rolls nor pays.
  if (GetItemNum(ITEM_TYPES::item_dice) <= 0) throw Refusal("you have no dice; \"shop 2 215\" buys some");
  RequestMonopolyUsingItem({.activityId = kDiceBoard, .itemId = ITEM_TYPES::item_dice}, [](const MonopolyReply& reply) {
    // The die is paid for inside the reply handler, so sending the request alone takes nothing
    // from the player.
    Pay(Price().Add(ITEM_TYPES::item_dice, 1));
    // The slot is copied into the inner callback because the reply is only a reference, and the
    // window may call back after this handler has returned.
    OpenWindow(MonopolyDiceParam{reply.dice, [slot = reply.slot] { Say("You walk to place " + ToText(slot)); }});
  });
}

// Serves both daily hero windows, which take the same parameter and differ only in the window
// number passed in.
void ChooseHero(int window) {
  const Ref<ActivityRecord> activity = FetchActivity(kDailyHero);
  DailyHeroChoiceParam param{.actId = kDailyHero, .callBack = [] { Say("The hero of the day has changed"); }};
  // The stored choice is a row id of the unlock table, not a hero id, so it has to be looked up
  // there. Without a stored choice this stays an empty reference.
  const auto chosen =
      activity->dailyOptionHero
          ? TD.getTable("ct_activity_daily_sp_buy_unlock").row(activity->dailyOptionHero->selectId)
          : Ref<ConfigRow>();
  // With no row found, heroModelId keeps its default and the window opens without a hero set here.
  if (chosen) param.heroModelId = chosen->intValue("hero_id");
  OpenWindow(window, std::move(param));
}

// Opens either reward choice window with the same six offers, of which at most two may be taken.
// Plain rewards carry an id and a count, while the optional heroes carry a model id and stars
// instead.
void ChooseRewards(int window) {
  OpenWindow(
      window,
      RewardChoiceParam{
          .rewardList = {{.rewardId = 11, .rewardCount = 50},
                         {.rewardId = 110120001, .rewardCount = 3},
                         {.rewardId = 150130001, .rewardCount = 1},
                         {.optional = "hero", .heroModelId = 3006, .star = 3},
                         {.optional = "hero", .heroModelId = 4001, .star = 4},
                         {.rewardId = 1, .rewardCount = 10'000}},
          .callBack =
              [](const std::vector<int>& choice, const std::function<void()>& close) {
                // Only the number of chosen entries is reported; nothing is added to the player's
                // goods here. The window's own close function must be called for it to go away.
                Say("You have chosen " + ToText(choice.size()));
                close();
              },
          .maxNum = 2});
}

// Shows a made-up recruitment result of the given size. The window's two buttons call this
// function again with 1 or 10, so each press builds a new award.
void Recruit(int times) {
  const auto award = MakeRef<Award>();
  // Every third item, starting with the first, gets the other id, and the count is the position
  // plus one. For 5 draws, items 0 and 3 are 150130001 with counts 1 and 4, and the rest are
  // 110120001 with counts 2, 3 and 5.
  for (int i = 0; i < times; ++i) award->items.push_back({i % 3 == 0 ? 150130001 : 110120001, i + 1});
  OpenWindow(RecruitRewardParam{
      .rewardList = award,
      .btnBack1 = [] { Recruit(1); },
      .btnBack2 = [] { Recruit(10); },
      .btnLabel1 = "Once",
      .btnLabel2 = "Ten times",
      .skin1 = "yellow_kc1",
      .skin2 = "yellow_kc1"});
}

void ShowBossRank() {
  // The window needs the ranking and the player's own place, so it opens from the reply handler
  // rather than at once.
  RequestActivityRank({.actId = SampleActivity::kBossChallenge}, [](const RankReply& reply) {
    OpenWindow(BossRankParam{
        .actId = SampleActivity::kBossChallenge,
        .rank = reply.rank,
        .ownRank = reply.self,
        .isOpenSecond = true,
        .rankTypeSkin = "condition_integral",
        .isShowBaseLine = true});
  });
}

// Players and alliances separately.
void ShowBothRanks(std::int64_t activity) {
  // Only rank type 1 is requested here, although the window is given parameters for both 1 and 2.
  // The activity id is captured by value because the handler may outlive this call.
  RequestActivityRank({.actId = activity, .rankType = 1}, [activity](const RankReply& reply) {
    OpenWindow(BossRank2Param{
        .actId = activity, .paramData = {{1}, {2}}, .isOpenSecond = true, .rank = reply.rank, .ownRank = reply.self});
  });
}

// The calendar may list an activity of any kind.
void LookUp(std::int64_t id) {
  // The configuration row is required, but the activity record may be missing, and the tip then
  // falls back on made-up times.
  const Ref<ConfigRow> row = GetActivityCfgById(id);
  if (!row) throw Refusal("there is no activity " + ToText(id));
  const Ref<ActivityRecord> activity = GetActivityByActId(id);
  // The tip wants a parent node, and with no calendar cell at hand an empty node at the centre of
  // the screen takes that role.
  const Ref<Node> cell = Node::create();
  cell->setPosition(host::screen.size.width / 2, host::screen.size.height / 2);
  // The record's start is divided by 1000 to give seconds, matching the fallback, which is
  // computed from the server's seconds. Without a record the duration is 7 * 86'400 = 604,800
  // seconds, or seven days.
  OpenWindow(CalendarTipParam{
      .data = {.startAt = activity ? activity->startAt / 1000 : timeutils::GetSpanDayTimeStamp(ServerSeconds()),
               .duration = activity ? activity->duration : 7 * 86'400,
               .cfg = row},
      .callBack = [](std::int64_t activityId) { OpenActivityMainView({}, activityId); },
      .parent = cell});
}

// A word of the command and the function it runs. The plain function pointer accepts only lambdas
// without captures, so an opener's arguments have to be written into its entry.
struct Popup {
  const char* name;
  void (*open)();
};
// The list of choices, the lookup and the random example all read this table, so a new entry needs
// no other change. Names must be unique, since the lookup stops at the first match.
constexpr Popup kPopups[] = {
    {"code", [] { OpenWindow(kExchangeWindow); }},
    {"dice", RollDice},
    {"invasion",
     [] {
       OpenWindow(kInvasionDifficultyWindow, InvasionParam{FetchActivity(SampleActivity::kInvasion)->activityId});
     }},
    {"members",
     [] { OpenWindow(kInvasionMembersWindow, InvasionParam{FetchActivity(SampleActivity::kInvasion)->activityId}); }},
    {"north", [] { OpenWindow(NorthRewardParam{FetchActivity(SampleActivity::kNorthernBattlefield)}); }},
    {"hero",
     [] { OpenWindow(HeroConfirmParam{3006, [](std::int64_t, const std::function<void()>& close) { close(); }}); }},
    {"daily-hero", [] { ChooseHero(kDailyHeroWindow); }},
    {"daily-hero-2", [] { ChooseHero(kDailyHeroGridWindow); }},
    {"rewards", [] { ChooseRewards(kExactRewardChoiceWindow); }},
    {"rewards-2", [] { ChooseRewards(kCappedRewardChoiceWindow); }},
    {"recruit", [] { Recruit(5); }},
    {"rules",
     [] {
       OpenWindow(RuleListParam{{"Each draw costs one ticket.",
                                 "Ten draws in a row bring a hero for certain, whatever the chances below say."}});
     }},
    {"pool", [] { OpenWindow(RewardPoolPreviewParam{.actId = kRecruitment, .optionId = 2}); }},
    {"boss-score", [] { OpenWindow(BossScoreParam{FetchActivity(SampleActivity::kBossChallenge)->activityId}); }},
    {"boss-rank", ShowBossRank},
    {"north-rank", [] { ShowBothRanks(SampleActivity::kNorthernBattlefield); }},
    {"capital-rank", [] { ShowBothRanks(SampleActivity::kCapitalWar); }},
    {"capital-tasks", [] { OpenWindow(CapitalWarTasksParam{GetSampleScoreTasks(), SampleActivity::kCapitalWar}); }},
    {"capital-gifts", [] { OpenWindow(CapitalGiftsParam{FetchActivity(SampleActivity::kCapitalWar)->activityId}); }},
    {"capital-titles", OpenCapitalJobView}};

// Finds the opener by name first and tries the word as an activity id only after that, so an entry
// named with digits would hide the activity of that number.
std::string OpenPopup(const CommandLine& line) {
  std::string names;
  for (const Popup& popup : kPopups) names += std::string(popup.name) + ", ";
  const std::string question = "which? " + names + "or an activity of the calendar";
  // The same question serves for a missing word and, further down, for one that is neither a name
  // nor a number.
  const std::string& word = line.Word(1, question);
  const auto popup = std::ranges::find_if(kPopups, [&](const Popup& one) { return word == one.name; });
  if (popup != std::end(kPopups)) {
    popup->open();
  } else if (const auto id = ReadWhole(word)) {
    LookUp(*id);
  } else {
    throw Refusal(question);
  }
  // Several openers only send a request and open their window in the reply handler, so this has to
  // come after them.
  LetGameAnswer();
  return {};
}

const RegisterCommand kPopup({
    .usage = "popup WHAT",
    .purpose =
        "what the pages of the activities open; \"popup\" alone lists them all, and an activity's ID shows its place\n"
        "in the calendar; code takes the gift code WELCOME",
    .run = OpenPopup,
    .any =
        [](Dice& dice) {
          // Mixes calendar ids with names from the table. The roll is used directly as an index,
          // so it must lie between 0 and the table's size minus one.
          return std::string("popup ") + (dice.OneIn(4) ? dice.Pick({"3301", "1801", "2901", "4401", "2601", "5301"})
                                                        : kPopups[dice.Roll(std::ssize(kPopups))].name);
        },
    .isTool = true,
});

}  // namespace
