// The pop-ups in which a player chooses heroes and rewards of an activity, and the one that shows what he has drawn.
#include "game/activity/activity_requests.h"
#include "game/activity/windows/window_1051_common_select_hero.h"
#include "game/activity/windows/window_1052_common_hero_sure.h"
#include "game/activity/windows/window_1053_common_recruit_reward.h"
#include "game/activity/windows/window_1055_daily_optional_hero.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/player/data_player.h"
#include "tests/game/activity/pages_fixture.h"

namespace {

// The hero tests build their row IDs from this number: hero 2 of activity 7 has row 702.
constexpr std::int64_t kActivity = 7;

// Common ground of the pop-up tests: small layouts give the window and its line of five cells, and
// helpers reach a cell by its index. The five buttons of a line share the name "choose", so Choose
// taps the button's node and not a name.
struct ChoicePopupsTest : ActivityPagesTest {
  ChoicePopupsTest() {
    Layout(R"({"confirm_window_reward_select_1.ani": {
                 "size": [366, 248],
                 "nodes": {"slider": {"size": [300, 120]}, "ok": {"button": "confirm"}, "no": {"button": "quxiao"}}},
               "package_prop_1_6line_center_free_select.ani": {
                 "nodes": {"item1/btn": {"button": "choose"}, "item2/btn": {"button": "choose"},
                           "item3/btn": {"button": "choose"}, "item4/btn": {"button": "choose"},
                           "item5/btn": {"button": "choose"}}}})");
    EnterScene();
  }

  Ref<Node> Cell(int index) {
    return ListIn(grid->root->At("slider"))->ShowRow(index / 5)->At("item" + std::to_string(index % 5 + 1));
  }
  void Choose(int index) { Tap(Cell(index)->At("btn")); }

  Ref<WindowBase> grid;
};

// ---- Rewards ----

struct RewardChoiceTest : ChoicePopupsTest {
  // The rewards get the counts 1 to `count`, then the last one is replaced whole by hero 3001, so
  // `count` must be at least 1. The callback only records the choice and keeps the close function;
  // when the window closes is left to the test.
  void Offer(WindowKey window, int count, int maxNum, std::vector<int> chosen = {}) {
    RewardChoiceParam param{
        .callBack =
            [this](const std::vector<int>& choice, const std::function<void()>& close) {
              ++answers;
              answer = choice;
              closeWindow = close;
            },
        .maxNum = maxNum,
        .itemIndexList = std::move(chosen)};
    for (int i = 0; i < count; ++i) param.rewardList.push_back({.rewardId = 11, .rewardCount = i + 1});
    param.rewardList.back() = {.optional = "hero", .heroModelId = 3001};
    grid = Open(window, std::move(param));
  }

  int answers = 0;
  std::vector<int> answer;
  std::function<void()> closeWindow;
};

TEST_F(RewardChoiceTest, EachWindowHasItsRule) {
  using Choice = std::vector<int>;
  // In 1051 a new click pushes out the oldest choice once maxNum is reached: {0, 1} and a click on
  // 2 give {1, 2}. Clicking 0 twice gives it back and then appends it, hence {1, 0}. With only one
  // of two left, 1051 refuses to confirm. 1058 ignores a click beyond maxNum, so {0, 1} stays, and
  // it accepts an incomplete or empty choice.
  const struct {
    int window, maxNum;
    Choice before, clicks, after;
    bool isTaken;
  } cases[] = {{1051, 2, {0, 1}, {2}, {1, 2}, true}, {1051, 2, {0, 1}, {0, 0}, {1, 0}, true},
               {1051, 2, {0, 1}, {0}, {}, false},    {1051, 1, {}, {3, 4}, {4}, true},
               {1058, 2, {0, 1}, {2}, {0, 1}, true}, {1058, 2, {0, 1}, {0}, {1}, true},
               {1058, 1, {}, {3, 4}, {3}, true},     {1058, 2, {}, {}, {}, true}};
  for (const auto& [window, maxNum, before, clicks, after, isTaken] : cases) {
    answers = 0;
    answer.clear();
    Offer(window, 5, maxNum, before);
    for (const int index : clicks) Choose(index);
    Tap("confirm");
    EXPECT_EQ(answers, isTaken ? 1 : 0);
    EXPECT_EQ(answer, after) << window;
    EXPECT_TRUE(IsOpen(window));  // until the page has claimed it
    // The refused case leaves its window open, and the next Offer goes to that same window with a
    // new list and an empty choice.
    if (isTaken) closeWindow();
    EXPECT_EQ(IsOpen(window), !isTaken);
  }
  // One message for the whole table: it comes from 1051 with too few chosen, while the empty
  // choice in 1058 passes without complaint.
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_choose_reward_empty"});
  closeWindow();  // once more does no harm
}

TEST_F(RewardChoiceTest, TheGridShowsWhatIsChosen) {
  Config("ct_hero", "hero_id,quality,nation\n3001,3,1");
  Offer("common_select_reward", 5, 2, {0});
  auto list = ListIn(grid->root->At("slider"));
  EXPECT_EQ(list->GetRowCount(), 1);
  // One line is 54 high in a slider of 120, which leaves 66; half of that is the y of 33, so a
  // single line stands in the middle and needn't scroll.
  EXPECT_EQ(list->getContentSize().height, 54);
  EXPECT_EQ(list->getPosition().y, 33);
  EXPECT_FALSE(list->isScrollEnabled());
  EXPECT_EQ(Cell(0)->At("item_prop")->getSkin(), "reward_complete");
  EXPECT_EQ(Cell(1)->At("item_prop")->getSkin(), "package");
  // The last of the five is the hero that Offer put in, so its skin is read from item_hero and not
  // from item_prop.
  EXPECT_EQ(Cell(4)->At("item_hero")->getSkin(), "reward");
  Choose(4);
  EXPECT_EQ(Cell(4)->At("item_hero")->getSkin(), "reward_complete");

  Offer("common_select_reward", 6, 2);  // the open window, with another list
  list = ListIn(grid->root->At("slider"));
  EXPECT_EQ(list->GetRowCount(), 2);
  EXPECT_TRUE(list->isScrollEnabled());
  // Cell 0 was chosen in the first list. The new param brings no itemIndexList, so nothing of the
  // old choice may remain.
  EXPECT_EQ(Cell(0)->At("item_prop")->getSkin(), "package");
  // Six rewards fill one cell of the second line: index 5 is its item1, while index 6, its item2,
  // has no reward and is hidden.
  EXPECT_TRUE(Cell(5)->isVisible());
  EXPECT_FALSE(Cell(6)->isVisible());
}

TEST_F(RewardChoiceTest, ARewardThatIsHeldTellsMore) {
  Offer("common_select_hero", 5, 1);
  // Presses a cell for the given time and lets go. Two presses of 0.4 make 0.8, more than the 0.7
  // that opens the window at the end, so a timer that kept its count between presses would be
  // noticed.
  const auto hold = [this](double seconds) {
    host::TouchDown({1, 1}, Cell(1)->At("btn"));
    Run(seconds);
    host::TouchUp();
  };
  hold(0.4);
  Run(0.3);
  hold(0.4);  // the time before doesn't count
  EXPECT_FALSE(IsOpen("floating_window"));
  hold(0.7);
  EXPECT_TRUE(IsOpen("floating_window"));
}

// ---- Heroes ----

struct DailyHeroTest : ChoicePopupsTest {
  // Zone day 3 is what these tests turn on: Offer gives heroes the unlock day 3, already reached,
  // or 4, still to come. The two buttons of a card line share a name and differ by their ID.
  DailyHeroTest() {
    Layout(R"({"popup_optional_hero_select.ani": {
                 "nodes": {"slider": {"size": [440, 900]}, "ok": {"button": "queren"}}},
               "popup_optional_hero_select_card_line.ani": {
                 "nodes": {"hero_card1/btn": {"button": "xuanze", "id": "1"},
                           "hero_card2/btn": {"button": "xuanze", "id": "2"}}}})");
    std::string heroes = "hero_id,quality,nation,init_star";
    for (int model = 1; model <= 9; ++model) heroes += "\n" + std::to_string(model) + ",3,1,2";
    Config("ct_hero", heroes);
    gPlayerData.zoneDay = 3;
    Hold(kActivity, 51);
  }
  // Offers `open` heroes who can be chosen, from model 1 on, and after them `locked` ones who come on day 4.
  void Offer(int open, int locked, std::int64_t activity = kActivity) {
    std::string rows = "id,activity_id,hero_id,unlock_day,unlock_order,lock_order";
    for (int i = 1; i <= open + locked; ++i) {
      const std::string place = std::to_string(i);
      // The row ID is 100 * activity + place. Both order columns equal the place, which keeps the
      // heroes in the order of their models.
      rows += "\n" + std::to_string(100 * activity + i) + "," + std::to_string(activity) + "," + place +
              (i <= open ? ",3," : ",4,") + place + "," + place;
    }
    Config("ct_activity_daily_sp_buy_unlock", rows);
  }
  // Hides the inherited Choose(int), which tests of this fixture must therefore call as
  // ChoicePopupsTest::Choose. The window also goes into grid, so that Cell works on it.
  Ref<WindowBase> Choose(WindowKey window, std::optional<std::int64_t> model = {}, std::int64_t activity = kActivity) {
    return grid = Open(window, DailyHeroChoiceParam{activity, model, [this] { ++changes; }});
  }
  // Gives the ID of the chosen row, not the model of the hero; 0 stands for an activity without a
  // stored choice.
  std::int64_t Chosen() {
    const auto hero = GetActivityByActId(kActivity)->dailyOptionHero;
    return hero ? hero->selectId : 0;
  }
  int changes = 0;
};

TEST_F(DailyHeroTest, HeroesStandInLinesOfSeven) {
  // A dash is a heading, a word the skin of a line. Among several lines the first is top, the last
  // bottom and one between them middle: 15 heroes make 7 + 7 + 1. A lone line is top when it is
  // full and bottom when it isn't. The second heading stands even when nobody is locked.
  const struct {
    int open, locked;
    const char* boards;
  } cases[] = {{6, 0, "- bottom - "},
               {7, 1, "- top - bottom "},
               {8, 0, "- top bottom - "},
               {14, 0, "- top bottom - "},
               {15, 7, "- top middle bottom - top "}};
  std::int64_t activity = kActivity;
  for (const auto& [open, locked, expected] : cases) {
    Offer(open, locked, ++activity);
    const auto list = ListIn(Choose("daily_optional_hero", {}, activity)->root->At("slider"));
    std::string boards;
    for (int i = 0; i < list->GetRowCount(); ++i) {
      const auto row = list->ShowRow(i);
      const bool isHeading = row->getFile() == "popup_optional_hero_select_res_word.ani";
      boards += isHeading ? "- " : row->getSkin() + " ";
    }
    EXPECT_EQ(boards, expected);
  }
}

TEST_F(DailyHeroTest, AHeroOpensWithTheNewDay) {
  Offer(2, 1);
  // With the text cut down to its placeholder, the label shows the bare number of days left:
  // unlock day 4 minus zone day 3 is 1.
  Text("loc_wait_to_unlock", "{0}");
  const auto list = ListIn(Choose("daily_optional_hero")->root->At("slider"));
  Tap("queren");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_choose_reward_empty"});
  // Row 0 is a heading, row 1 holds the two open heroes and row 2 is the second heading, so the
  // locked hero is the first card of row 3.
  const auto locked = list->ShowRow(3)->At("hero_card1");
  EXPECT_EQ(locked->getSkin(), "card_unlocked");
  EXPECT_EQ(locked->At("lock_label")->getString(), "1");
  Tap(locked->At("btn"));
  Tap("queren");
  // The tap on the locked hero chose nothing, so confirming brings the same complaint a second
  // time.
  EXPECT_EQ(Messages().size(), 2u);

  // The event goes out while zoneDay is still 3, yet the list must be right one step later, so the
  // day may not be read at the moment of posting.
  PostEvent(EVENT_TYPE::e_event_type_span_day_time_stamp);
  gPlayerData.zoneDay = 4;
  host::Step();
  EXPECT_EQ(list->GetRowCount(), 3);  // nobody is locked now
  Tap(list->ShowRow(1)->At("hero_card2/btn"));
  EXPECT_EQ(list->ShowRow(1)->At("hero_card2")->getSkin(), "ordinary_select");
  Tap(list->ShowRow(1)->At("hero_card2/btn"));  // stays chosen
  Tap("queren");
  // Confirming has only sent the request; the choice is stored once the reply has come.
  EXPECT_EQ(Chosen(), 0);
  Settle();
  EXPECT_EQ(server.Sent<ActivityChangeHeroRequest>().at(0).id, 702);
  EXPECT_EQ(Chosen(), 702);
  EXPECT_EQ(changes, 1);
  EXPECT_FALSE(IsOpen("daily_optional_hero"));
}

TEST_F(DailyHeroTest, AChoiceCountsAlsoWhenTheWindowHasClosed) {
  Offer(6, 3);
  // Model 2 comes in as the earlier choice and stands in cell 1, as cells count from 0.
  Choose("daily_optional_hero_new", 2);
  EXPECT_EQ(ListIn(grid->root->At("slider"))->GetRowCount(), 2);
  EXPECT_EQ(Cell(1)->At("item_hero")->getSkin(), "reward_complete");
  // Here a second tap takes the choice back, unlike in daily_optional_hero, where the hero stays
  // chosen.
  ChoicePopupsTest::Choose(1);  // gives him back
  EXPECT_EQ(Cell(1)->At("item_hero")->getSkin(), "ordinary");
  Tap("confirm");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_choose_reward_empty"});
  ChoicePopupsTest::Choose(5);
  // A refusal must leave the window open and nothing stored, so that the same hero can be
  // confirmed again without another tap on him.
  server.Refuse<ActivityChangeHeroRequest>();
  Tap("confirm");
  Settle();
  EXPECT_TRUE(IsOpen("daily_optional_hero_new"));
  EXPECT_EQ(Chosen(), 0);
  server.Reply<ActivityChangeHeroRequest>({});
  Tap("confirm");
  // The window is gone before the reply arrives, but the choice is still stored and the callback
  // still runs: cell 5 is model 6, row 706. The count of 1 also shows that the refusal didn't run
  // it.
  Close("daily_optional_hero_new");
  Settle();
  EXPECT_EQ(Chosen(), 706);
  EXPECT_EQ(changes, 1);
}

TEST_F(ChoicePopupsTest, AMainRewardIsConfirmed) {
  Layout(
      R"({"confirm_window_reward_hero_1.ani": {"nodes": {"ok": {"button": "confirm"}, "no": {"button": "quxiao"}}}})");
  Config("ct_hero", "hero_id,quality,nation,shard_exchange_1\n3001,3,1,50");
  Config("ct_item", "id,item_para3\n50,4");
  std::int64_t chosen = 0;
  std::function<void()> closeWindow;
  // The lambda holds chosen and closeWindow by reference, so both must outlive the window's use of
  // it. Confirming hands over the hero and the close function, and the window stays until that
  // function is called.
  const auto window = Open(HeroConfirmParam{3001, [&](std::int64_t heroId, const std::function<void()>& close) {
                                              chosen = heroId;
                                              closeWindow = close;
                                            }});
  Tap("confirm");
  EXPECT_EQ(chosen, 3001);
  EXPECT_TRUE(IsOpen("common_hero_sure"));
  closeWindow();
  EXPECT_FALSE(IsOpen("common_hero_sure"));
}

// ---- What a recruitment has brought ----

TEST_F(ChoicePopupsTest, ARecruitmentIsRevealedBeforeItsWindowCloses) {
  std::string slots;  // they share a layout file, and so its button's ID
  for (int slot = 1; slot <= 10; ++slot) {
    slots += R"("prop_icon/reward)" + ToText(slot) + R"(/b": {"button": "item", "id": "1"}, )";
  }
  Layout(R"({"ui_reward_activity_recruit.ani": {
               "animations": {"into5": 2},
               "nodes": {)" +
         slots + R"("ok": {"button": "queren"}, "one": {"button": "yici"}, "ten": {"button": "duoci"},
                         "prop_icon": {"animations": {"5": {"length": 1,
                                                            "marks": {"1": 0.1, "5": 0.5, "6": 0.6}}}}}}})");
  Config("ct_item", "id,item_quality\n50,3");
  std::string draws;
  // Opens the window with the given number of equal items. The two callbacks append to one string,
  // so draws tells both which button was used and in what order.
  const auto open = [&](int items) {
    return Open(RecruitRewardParam{
        .rewardList = MakeRef(Award{.items = std::vector<ItemRecord>(items, ItemRecord{50, 2, 0})}),
        .btnBack1 = [&draws] { draws += "1"; },
        .btnBack2 = [&draws] { draws += "10 "; }});
  };
  const auto window = open(5);
  EXPECT_TRUE(window->root->At("prop_icon/reward5")->isVisible());
  EXPECT_FALSE(window->root->At("prop_icon/reward6")->isVisible());
  Run(1);
  // The marks 1, 5 and 6 have passed by now, but five items leave slot 6 empty, so the sound has
  // played only twice.
  EXPECT_EQ(std::ranges::count(SoundManager.played, ENUM_SOUND_INDEX::MUSIC_STAR_SHOW), 2);
  // Only 1 of the 2 seconds of into5 has run, so the window holds: the tap outside does nothing,
  // and a new draw is passed on without closing it.
  TapOutside();
  Tap("yici");  // draws all the same
  EXPECT_TRUE(IsOpen("common_recruit_reward"));
  EXPECT_EQ(draws, "1");
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_lua_view_goback), 0);
  // 1 + 1.1 = 2.1 seconds is past the end of into5. From here a draw also closes the window, and
  // the go-back event is posted once.
  Run(1.1);
  Tap("duoci");
  EXPECT_FALSE(IsOpen("common_recruit_reward"));
  EXPECT_EQ(draws, "110 ");
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_lua_view_goback), 1);
  // No items, a few, and more than the ten slots can hold. The layout has no entry animation for
  // these counts, and the window must become closable all the same.
  for (const int items : {0, 3, 12}) {
    open(items);
    Run(3);
    TapOutside();
    EXPECT_FALSE(IsOpen("common_recruit_reward")) << items;
  }
}

}  // namespace
