// The rankings of the activities, the rewards for their places, and the pop-ups about rules and chances.
#include <map>

#include "game/activity/activity_requests.h"
#include "game/activity/windows/window_1054_common_rule_slider.h"
#include "game/activity/windows/window_1101_activity_boss_score.h"
#include "game/activity/windows/window_1102_boss_rank.h"
#include "game/activity/windows/window_1103_boss_rank_reward.h"
#include "game/activity/windows/window_1121_boss_rank2.h"
#include "game/activity/windows/window_1124_act_optiona.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/corps/alliance_records.h"
#include "game/rank/data_rank.h"
#include "tests/game/activity/pages_fixture.h"

namespace {

constexpr std::int64_t kActivity = 7;

// Opens the ranking windows in a running scene and reads them back as text. The texts set here
// have a {0}, so an expected "score 30" shows both the wording chosen and the number put in. Texts
// that aren't set appear as their keys.
struct RankPopupsTest : ActivityPagesTest {
  RankPopupsTest() {
    EnterScene();
    Text("loc_activity_boss_rank_score", "score {0}");
    Text("loc_activity_loop_rank_request", "needs {0}");
    Text("loc_commander_battle_my_rank", "my {0}");
    Text("loc_activity_slg_upgrade_monster_rank_1", "player {0}");
    Text("loc_activity_slg_upgrade_monster_rank_2", "alliance {0}");
  }

  // Name and player ID follow from the rank, so a label tells which place it came from: Row(5) is
  // player 105, "P5". A rank of 0 stands for a player without a place.
  static Ref<RankRow> Row(int rank, std::int64_t score = 0) {
    const auto row = MakeRef<RankRow>();
    row->rank = rank;
    row->score = score;
    row->player = MakeRef(PlayerSimpleRecord{.playerId = 100 + rank, .name = "P" + ToText(rank)});
    return row;
  }
  // Keeps the player of Row as well, so "A1" or "P1" in a label shows whether the window chose the
  // alliance or the player.
  static Ref<RankRow> AllianceRow(int rank, std::int64_t score) {
    const auto row = Row(rank, score);
    row->alliance = MakeRef(AllianceSimpleRecord{.name = "A" + ToText(rank), .allyCount = 3, .allyCapacity = 9});
    return row;
  }

  // One label of each row, in order.
  static std::string Read(const Ref<WindowBase>& window, const std::string& label) {
    const auto list = ListIn(window->root->At("slider"));
    std::string text;
    for (int i = 0; i < list->GetRowCount(); ++i) {
      // The bar is added even next to an empty label, so "3/9|" means two rows of which the second
      // shows nothing.
      text += (i == 0 ? "" : "|") + list->ShowRow(i)->At(label)->getString();
    }
    return text;
  }
  static std::string ReadSkins(const Ref<WindowBase>& window, const std::string& part = "") {
    const auto list = ListIn(window->root->At("slider"));
    std::string text;
    for (int i = 0; i < list->GetRowCount(); ++i) {
      const auto row = list->ShowRow(i);
      // Without a part the skin of the row itself is read, otherwise that of the named child.
      text += (i == 0 ? "" : "|") + (part.empty() ? row : row->At(part))->getSkin();
    }
    return text;
  }
};

// ---- Rules and chances ----

TEST_F(RankPopupsTest, ARuleHasRoomForAllItsLines) {
  // 400 letters don't fit on one line, so the second rule needs a taller row than the first.
  const auto window = Open(RuleListParam{{"short", std::string(400, 'x')}});
  EXPECT_EQ(Read(window, "infoLabel"), "short|" + std::string(400, 'x'));
  const auto list = ListIn(window->root->At("slider"));
  for (int i = 0; i < 2; ++i) {
    const auto row = list->ShowRow(i);
    // The list asks for a height per prototype, not per row, so the prototype picked for a row
    // must be high enough for its text plus a margin of 10.
    EXPECT_GE(list->callbackItemHeightForPrototype(list->callbackItemPrototype(i)),
              static_cast<int>(row->At("infoLabel")->getContentSize().height + 10));
  }
  EXPECT_GT(list->callbackItemPrototype(1), list->callbackItemPrototype(0));
  Tap("guanbi");
  EXPECT_EQ(ListIn(Open(RuleListParam{})->root->At("slider"))->GetRowCount(), 0);
}

TEST_F(RankPopupsTest, ThePoolHoldsTheChosenOptionAlone) {
  constexpr std::int64_t kLarge = 8;
  Config("ct_hero", "id,hero_id,init_star\n3001,3001,4");
  // Option 2 is the chosen one, so row 1 with its weight of 50 drops out and the weights add up to
  // 1 + 1 + 2 = 4. That gives 25% for the hero and item 11 and 50% for item 12. Lines follow the
  // order column (2, 3, 4), and the hero counts as x1 though reward_num is 6.
  std::string pool =
      "id,activity_id,order,is_optional,type,reward_id,reward_num,show_weight\n"
      "1,7,1,1,1,3002,1,50\n2,7,2,1,1,3001,6,1\n3,7,4,0,2,11,5,1\n4,7,3,0,2,12,5,2\n";
  for (int id = 5; id <= 14; ++id) pool += ToText(id) + "," + ToText(kLarge) + ",9,0,2,11,1,1\n";
  pool += "15," + ToText(kLarge) + ",1,1,2,12,1,1";
  Config("ct_activity_desent", pool);
  auto window = Open(RewardPoolPreviewParam{kActivity, 2});
  const std::string hero = Local::GetCommanderName(3001), item = Local::GetItemName(11), other = Local::GetItemName(12);
  EXPECT_EQ(
      Read(window, "desc_label"),
      "loc_activity_reward_show_title_ss||loc_activity_weight_show_title_ss|" + hero + " x1  :    {C=#419305}25.00%|" +
          other + " x5  :    {C=#419305}50.00%|" + item + " x5  :    {C=#419305}25.00%");
  // Row 0 is a title, row 1 holds the icons. Three rewards fill three slots, so the fourth is
  // hidden.
  const auto icons = ListIn(window->root->At("slider"))->ShowRow(1);
  EXPECT_EQ(icons->At("item1")->getSkin() + icons->At("item2")->getSkin(), "heroprop");
  EXPECT_FALSE(icons->At("item4")->isVisible());
  Tap(ButtonAt(icons->At("item2"), "prop"));
  Tap("guanbi");

  window = Open(RewardPoolPreviewParam{kLarge, {}});
  // One title, two rows of icons, another title and ten lines of chances. Without a chosen option,
  // row 15 is left out, as it is optional. The ten others overfill the nine slots of an icon row,
  // so the second one shows a single icon.
  EXPECT_EQ(ListIn(window->root->At("slider"))->GetRowCount(), 1 + 2 + 1 + 10);
  const auto rest = ListIn(window->root->At("slider"))->ShowRow(2);
  EXPECT_TRUE(rest->At("item1")->isVisible());
  EXPECT_FALSE(rest->At("item2")->isVisible());
}

// ---- The four bosses ----

TEST_F(RankPopupsTest, ABossWithoutAScoreIsMarked) {
  const auto activity = Hold(kActivity, ActivityType::bossChallenge);
  // Opens the window anew for each reading, because it is to show the record as it is at that
  // moment, and closes it again.
  const auto describe = [this] {
    const auto window = Open(BossScoreParam{kActivity});
    std::string text;
    for (int i = 1; i <= 4; ++i) text += LabelOf(window, "integral_label" + ToText(i)) + " ";
    text += LabelOf(window, "total_num");
    Tap("guanbi");
    return text;
  };
  EXPECT_EQ(describe(), "- - - - 0");
  // Three scores for four bosses: a score of 0 is shown as 0, a missing one as a dash. The total
  // is 120 + 80 + 0 = 200.
  activity->bossChallenge = MakeRef(BossChallengeRecord{.score = {120, 80, 0}});
  EXPECT_EQ(describe(), "120 80 0 - 200");
  // One event for each time describe closed the window.
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_lua_view_goback), 2);
}

// ---- The ranking of one kind ----

TEST_F(RankPopupsTest, EachRangeIsFetchedOnce) {
  Hold(kActivity, ActivityType::bossChallenge);
  server.Reply<ActivityRankRequest>({{Row(5, 50)}, {}});
  // The rows are passed out of order on purpose; the window sorts them by rank. They belong to
  // range 1, so that range is never asked for.
  const auto window = Open(BossRankParam{
      .actId = kActivity, .rank = {Row(2, 20), Row(1, 30), Row(4, 10)}, .ownRank = Row(2, 20), .isOpenSecond = true});
  EXPECT_EQ(Read(window, "name_label"), "P1|P2|P4");
  EXPECT_EQ(Read(window, "integral_label"), "score 30|score 20|score 10");
  EXPECT_EQ(ReadSkins(window, "rank_anim"), "first|second|other");
  EXPECT_EQ(LabelOf(window, "self_anim/name_label"), "P2");
  Tap("tab", "1");
  Tap("tab", "2");
  EXPECT_EQ(window->root->getSkin(), "empty");  // until the answer comes
  Settle();
  EXPECT_EQ(window->root->getSkin(), "ordinary");
  EXPECT_EQ(Read(window, "name_label"), "P5");
  // The answer has no row for the player, so his line must be cleared instead of still showing P2
  // from range 1.
  EXPECT_EQ(LabelOf(window, "self_anim/name_label") + LabelOf(window, "self_anim/rank_anim/rank_label"), "");
  // Both ranges are known by now, so going back and forth must leave the count at one request.
  for (const char* tab : {"1", "2"}) Tap("tab", tab);
  Settle();
  const auto sent = server.Sent<ActivityRankRequest>();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].rankRange, 2);
  EXPECT_FALSE(sent[0].rankType);
}

TEST_F(RankPopupsTest, ALateAnswerFindsItsWindowClosed) {
  Hold(kActivity, ActivityType::bossChallenge);
  server.Reply<ActivityRankRequest>({{Row(5)}, {}});
  const BossRankParam param{.actId = kActivity, .rank = {Row(1)}, .isOpenSecond = true};
  Open(param);
  Tap("tab", "2");
  // Closes the window while the answer is still on its way. The window opened next has the same
  // activity, yet the late P5 must not replace its P1.
  Window("boss_rank")->GoBack();
  const auto again = Open(param);
  Settle();
  EXPECT_EQ(Read(again, "name_label"), "P1");
}

TEST_F(RankPopupsTest, PlacesThatNobodyHoldsTellWhatTheyTake) {
  Hold(kActivity, ActivityType::bossChallenge);
  // The tiers of range 1 cover places 1 to 2, 4 to 6 and 7 to 9. Places 2 and 5 are free and show
  // what their tier asks for, 900 and 500. Place 3 lies in no tier and gets no row, nor do 7 to 9,
  // whose show_type is 0.
  Config("ct_activity_challenge_rank",
         "id,activity_id,rank_range,rank,show_type,rank_baseline\n1,7,1,\"1,2\",1,900\n2,7,1,\"4,6\",1,500\n"
         "3,7,1,\"7,9\",0,70\n4,7,2,\"1,1\",1,999");
  const auto window = Open(BossRankParam{
      .actId = kActivity,
      .rank = {Row(6, 510), Row(1, 990), Row(4, 600)},
      .ownRank = Row(0, 3),
      .isOpenSecond = true,
      .rankTypeSkin = "condition_integral",
      .isShowBaseLine = true});
  EXPECT_EQ(Read(window, "name_label"), "P1|needs 900|P4|needs 500|P6");
  EXPECT_EQ(Read(window, "integral_label"), "score 990||score 600||score 510");
  EXPECT_EQ(ListIn(window->root->At("slider"))->ShowRow(1)->At("rank_anim/rank_label")->getString(), "2");
  // A player without a place is told the lowest baseline, the 70 of places 7 to 9, although that
  // tier adds no rows to the list.
  EXPECT_EQ(LabelOf(window, "self_anim/desc_label"), "needs 70");
  EXPECT_EQ(LabelOf(window, "self_anim/rank_anim/rank_label"), "loc_commander_battle_no_rank");
  Tap("tab", "2");
  EXPECT_EQ(window->root->getSkin(), "empty") << "nobody knows yet who holds a place";
  // The answer brings no rows, so place 1 of range 2 is free and shows its baseline. Before that,
  // the list has to stay empty.
  Settle();
  EXPECT_EQ(Read(window, "name_label"), "needs 999");
}

TEST_F(RankPopupsTest, AlliancesAreRankedByTheirNames) {
  Hold(kActivity, ActivityType::kvkSLG);
  // The second row has no alliance, so it falls back to the player's name and leaves the member
  // count blank. With this skin the scores appear bare, without the "score" text.
  const auto window = Open(BossRankParam{
      .actId = kActivity, .rank = {AllianceRow(1, 70), Row(2, 60)}, .rankTypeSkin = "corps", .rewardViewType = 2});
  EXPECT_EQ(Read(window, "name_label"), "A1|P2");
  EXPECT_EQ(Read(window, "member_label"), "3/9|");
  EXPECT_EQ(Read(window, "integral_label"), "70|60");
  EXPECT_EQ(LabelOf(window, "tag_anim1/tab_label"), "loc_corps_scrum_ranking");
  // isOpenSecond is left out, so there is no second range to choose.
  EXPECT_FALSE(window->root->At("tag_btn2")->isVisible());
  EXPECT_EQ(LabelOf(window, "self_anim/integral_label"), "");
  // rewardViewType decides which window this button opens; 2 leads to another one than the
  // boss_rank_reward of the next test.
  Tap("jiangli");
  EXPECT_TRUE(IsOpen("slg_kvk_reward"));
}

// ---- Rewards ----

TEST_F(RankPopupsTest, APlaceWinsWhatItsTierSays) {
  Config("ct_item", "id,quality\n501,3\n502,3");
  Hold(kActivity, ActivityType::bossChallenge);
  Config("ct_activity_challenge_rank",
         "id,activity_id,rank_range,rank,res_reward,item_reward\n1,7,1,\"1,1\",\"11,9\",\n2,7,1,\"2,3\",\"11,0\",\"501,"
         "1\"\n"
         "3,7,1,\"4,10\",\"11,5\",\"501,2|502,3\"");
  // Places 4 to 10 win three rewards. Places 2 to 3 win one, because the "11,0" has an amount of 0
  // and is skipped. Place 11 is beyond the last tier and wins nothing, but keeps the usual
  // caption; rank 0 and a missing row both count as having no place.
  const struct {
    Ref<RankRow> own;
    const char *rank, *caption, *skin;
  } cases[] = {{Row(5), "my 5", "loc_commander_battle_reward_preview", "prop_3"},
               {Row(2), "my 2", "loc_commander_battle_reward_preview", "prop_1"},
               {Row(11), "my 11", "loc_commander_battle_reward_preview", "prop_0"},
               {Row(0), "my loc_commander_battle_no_rank", "loc_activity_loop_no_rank_reward", "prop_0"},
               {{}, "my loc_commander_battle_no_rank", "loc_activity_loop_no_rank_reward", "prop_0"}};
  for (const auto& [own, rank, caption, skin] : cases) {
    Open(BossRankParam{.actId = kActivity, .rank = {Row(1)}, .ownRank = own});
    Tap("jiangli");
    const auto window = Window("boss_rank_reward");
    EXPECT_EQ(LabelOf(window, "rank_label"), rank);
    EXPECT_EQ(LabelOf(window, "reward_label"), caption);
    // The number in the skin is how many rewards the player's own place wins.
    EXPECT_EQ(window->root->At("prop_anim")->getSkin(), skin);
    EXPECT_EQ(Read(window, "rank_label"), "1~1|2~3|4~10");
    EXPECT_EQ(ReadSkins(window), "first|second|other");
    const auto last = ListIn(window->root->At("slider"))->ShowRow(2);
    // The rewards are one resource and two items, so three slots are filled and the fourth is
    // hidden.
    EXPECT_TRUE(last->At("item3")->isVisible());
    EXPECT_FALSE(last->At("item4")->isVisible());
    EXPECT_TRUE(last->At("item1/amount")->getString().ends_with("}3"));  // the last reward comes first
    EXPECT_TRUE(last->At("item2/amount")->getString().ends_with("}2"));
    Tap(ButtonAt(last->At("item2"), "item"));
    EXPECT_TRUE(IsOpen("floating_window"));  // tells more
    // Closed from the top down, so that the next case starts without any of these windows.
    Window("floating_window")->GoBack();
    window->GoBack();
    Window("boss_rank")->GoBack();
  }
}

// ---- Players and alliances apart ----

// Each activity has the ID of its kind.
struct TwoKindsTest : RankPopupsTest {
  TwoKindsTest() { Config("ct_activity", "activity_id,module_id\n9,9\n21,21\n27,27\n31,31\n33,33"); }

  Ref<WindowBase> OpenBoard(int kind, std::vector<BossRank2Tab> tabs = {{1}, {2}}) {
    // The score tells which request filled the list: type 2 with range 1 gives 21, type 2 with
    // range 2 gives 22. A request without a type would give just the range.
    server.On<ActivityRankRequest>([](const ActivityRankRequest& request) {
      const int score = request.rankType.value_or(0) * 10 + request.rankRange;
      return RankReply{{AllianceRow(1, score)}, AllianceRow(2, score)};
    });
    // The rows given here have a score of 5, which no answer can produce, so a 5 means that
    // nothing has been fetched yet.
    return Open(BossRank2Param{
        .actId = kind,
        .paramData = std::move(tabs),
        .isOpenSecond = true,
        .rank = {AllianceRow(1, 5)},
        .ownRank = AllianceRow(2, 4)});
  }
  // The tab is counted from 0, while the types in the tabs start at 1: Choose(window, 1) picks
  // type 2.
  void Choose(const Ref<WindowBase>& window, int tab) {
    Tap(ListIn(window->root->At("slider_tag"))->ShowRow(tab)->At("dayeqian_button"));
    Settle();
  }
};

TEST_F(TwoKindsTest, AKindIsFetchedAnewAndARangeOnce) {
  const auto window = OpenBoard(ActivityType::northBattlefield);
  EXPECT_EQ(Read(window, "integral_label"), "player 5");
  // Tab 0 is already chosen, so tapping it again must not send anything.
  Choose(window, 0);
  EXPECT_TRUE(server.Sent<ActivityRankRequest>().empty());
  Choose(window, 1);
  EXPECT_EQ(Read(window, "integral_label"), "alliance 21");
  EXPECT_EQ(Read(window, "member_label"), "3/9");
  EXPECT_EQ(Read(window, "name_label"), "P1");
  // Going back to a kind fetches it again, even the first one that came with the window: with the
  // request before, that makes three.
  Choose(window, 0);
  Choose(window, 1);
  EXPECT_EQ(server.Sent<ActivityRankRequest>().size(), 3u);
  // Within a kind the ranges are kept. The first tap on range 2 is the fourth request; the return
  // to range 1 and the second tap on range 2 need none.
  for (const char* range : {"2", "1", "2"}) {
    Tap("tab", range);
    Settle();
  }
  EXPECT_EQ(server.Sent<ActivityRankRequest>().size(), 4u);
  EXPECT_EQ(Read(window, "integral_label"), "alliance 22");
}

TEST_F(TwoKindsTest, EachActivityTellsItsScores) {
  // The first text is for the rows given on opening (5), the second for the answer to type 2 with
  // range 1 (21). An empty text means that the activity shows no score in that tab, even though
  // the row has one.
  const std::map<int, std::pair<std::string, std::string>> cases = {
      {ActivityType::eventArtillery, {"score 5", "21"}},
      {ActivityType::kingWar, {"5", "21"}},
      {ActivityType::capitalWar, {"", "21"}},
      {ActivityType::millionaire, {"", ""}}};
  for (const auto& [kind, scores] : cases) {
    const auto window = OpenBoard(kind);
    EXPECT_EQ(Read(window, "integral_label"), scores.first) << kind;
    Choose(window, 1);
    EXPECT_EQ(Read(window, "integral_label"), scores.second) << kind;
    window->GoBack();
  }
}

TEST_F(TwoKindsTest, InTheCapitalWarEachPlaceHasItsReward) {
  // This table lists single places instead of spans, so the labels read "1", not "1~1", and place
  // 3, which has no row, is missing from the list.
  Config("ct_slg_kvk_2_rank", "id,rank_type,rank,rank_reward\n1,2,1,\"11,9|501,1\"\n2,2,2,\"11,8\"\n3,2,4,\"11,8\"");
  OpenBoard(ActivityType::capitalWar, {{2}});
  Tap("jiangli");
  const auto window = Window("boss_rank_reward2");
  EXPECT_EQ(Read(window, "rank_label"), "1|2|4");
  EXPECT_EQ(ReadSkins(window), "first|second|other");
  // The player's own row has rank 2, which wins the single "11,8"; place 1 would have won two
  // rewards.
  EXPECT_EQ(window->root->At("prop_anim")->getSkin(), "prop_1");
}

TEST_F(TwoKindsTest, RewardsFollowTheChosenTabs) {
  // One row for type 1 with range 1, another for type 2 with range 2. Their spans differ, so the
  // label tells which pair was looked up.
  Config("ct_slg_upgrade_monster_rank",
         "id,activity_id,rank_range,rank_type,rank,res_reward\n1,33,1,1,\"1,3\",\"11,9\"\n2,33,2,2,\"1,8\",\"11,9\"");
  const auto board = OpenBoard(ActivityType::northBattlefield);
  Tap("jiangli");
  EXPECT_EQ(Read(Window("boss_rank_reward2"), "rank_label"), "1~3");
  Window("boss_rank_reward2")->GoBack();
  // Type and range must both be passed on: choosing the tab alone would leave range 1, for which
  // type 2 has no row.
  Choose(board, 1);
  Tap("tab", "2");
  Settle();
  Tap("jiangli");
  EXPECT_EQ(Read(Window("boss_rank_reward2"), "rank_label"), "1~8");
  EXPECT_EQ(LabelOf(Window("boss_rank_reward2"), "rank_label"), "my 2");
}

}  // namespace
