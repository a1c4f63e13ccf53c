/*
 * Tests the five quick keys at the left of the HUD. A test writes into the global corps, rally,
 * maze, ore, expedition and corps battle data, and Kinds posts the refresh event and reads back
 * the skins of the visible keys. What is due for the corps takes the places from the first on,
 * while the remaining reminders share a single key that shows their number and opens them one
 * after another.
 */
#include "game/common/enums.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/expedition/data_expedition.h"
#include "game/gve/data_gve.h"
#include "game/maze/data_maze.h"
#include "game/maze/data_ore.h"
#include "game/maze/ore_messages.h"
#include "game/player/data_player.h"
#include "host/data/player.h"
#include "tests/game/hud/hud_fixture.h"

using namespace FUNCTION_REMINDER_TYPE;

namespace {

class FastKeysTest : public HudTest {
 protected:
  FastKeysTest() {
    Config("ct_battle_config", "id,value\n262,10\n263,5");
    Config("ct_function_unlock",
           "ID,open,unlock,unlock_para,warning,warning_para\n7,1,1,1,1,1\n11,1,1,1,1,1\n23,1,1,1,1,1\n25,1,1,1,1,1");
    Config("ct_corps_config", "id,value\n" + std::to_string(CORPS_CONST_KEY::receive_gift_num_everyday) + ",5");
    Config("ct_mine", "id,max_power\n3,1000");
    Config("ct_expedition", "id,open_time\n1,\"1,2,3,4,5,6,7\"\n2,\"1,2,3,4,5,6,7\"");
    DataPlayer.level = 10;
    gPlayerData.guideValue = 40;
    gCorpsData.corpsId = 5;
    Show();
  }

  // The event comes first because the keys don't follow a change in the data by themselves here.
  std::vector<std::string> Kinds() {
    PostEvent(EVENT_TYPE::e_event_type_refresh_hud_func_reminder);
    std::vector<std::string> kinds;
    for (int key = 1; key <= 5; ++key) {
      if (Key(key)->isVisible()) kinds.push_back(Key(key)->getSkin());
    }
    return kinds;
  }
  // How many, when nothing else can be done.
  std::string Reminders() { return Kinds().empty() ? "none" : Key(1)->At("amount")->getString(); }
  Ref<Node> Key(int position) const { return Part("left_center")->At("fast_btn" + std::to_string(position)); }
  // A rally has to be both in the list of joined ones and in the cache. The list is copied,
  // extended and written back, so earlier rallies stay. Its times are in seconds, and it ends
  // after 100.
  void AddRally(std::int64_t id) {
    const std::int64_t now = host::clocks.serverTime / 1000;
    const auto rally = MakeRef(RallyRecord{.rallyId = id, .state = 1});
    rally->gve = {1, now, now + 100};
    std::vector<std::int64_t> joined = GetMyJoinRallys();
    joined.push_back(id);
    UpdateMyJoinRallyId(joined);
    gGVEData.rallyCache[id] = rally;
  }
};

TEST_F(FastKeysTest, TheFirstFiveShow) {
  SetCorpsRedPointInfo({{CORPS_RED_POINT_TYPE::help, 3}});
  gCorpsData.canReceiveGiftIdList = {71, 72};
  AddRally(8);
  AddRally(9);
  gGVEData.rallyMapDataCache[9].resize(2);
  const auto notice = MakeRef<AllianceNoticeRecord>();
  notice->id = 4;
  gCorpsData.noticeList = {notice};
  gCorpsBattleData.isHasReadyStageReminder = true;
  // Six things are due: help, gifts, two rallies, a notice and the corps battle. The last finds no
  // place.
  EXPECT_EQ(Kinds().size(), 5u);
  const struct {
    const char *skin, *number;
    bool hasRedPoint;
  } keys[] = {{"hlep", "3", true},
              {"gift", "2", true},
              {"assemble", "0", false},
              {"assemble", "2", true},
              {"notice", "1", true}};
  for (int i = 0; i < 5; ++i) {
    EXPECT_TRUE(Key(i + 1)->isVisible());
    EXPECT_EQ(Key(i + 1)->getSkin(), keys[i].skin);
    EXPECT_EQ(Key(i + 1)->At("amount")->getString(), keys[i].number);
    EXPECT_EQ(Key(i + 1)->At("reddot")->isVisible(), keys[i].hasRedPoint) << i;
  }
  // Each does what it shows.
  Forget();
  Tap("kuaijierukou", "5");
  Settle();
  EXPECT_TRUE(IsOpen("chat"));
  Close("chat");

  host::clocks.serverTime += 100'000;  // the rallies are over
  // The corps battle reminder is still set, but without a corps it doesn't show either.
  gCorpsData.corpsId = 0;
  EXPECT_TRUE(Kinds().empty());
  EXPECT_FALSE(Key(1)->isVisible());
}

TEST_F(FastKeysTest, ItRemindsOfWhatIsLeftUnused) {
  const std::int64_t now = host::clocks.serverTime;
  EXPECT_EQ(Reminders(), "none");
  const struct {
    std::int64_t attacks, moves;
    bool isTold;
  } energies[] = {{1, 4, false}, {1, 5, true}, {2, 0, true}};
  for (const auto& [attacks, moves, isTold] : energies) {
    gDataMaze.mineData.attackValue = attacks;
    gDataMaze.mineData.moveValue = moves;
    EXPECT_EQ(Reminders(), isTold ? "1" : "none") << attacks;
  }
  gDataMaze.mineData = {};

  const auto refresh = [](int remain, std::int64_t nextTime) {
    OreCounter counter;
    counter.remain = remain;
    counter.nextTime = nextTime;
    counter.max = 6;
    counter.interval = 30 * kMinute * kMs;
    return counter;
  };
  const struct {
    OreCounter refresh;
    bool isTold;
  } counters[] = {
      {refresh(3, 0), true},
      {refresh(1, now - 45 * kMinute * kMs), true},
      {refresh(2, now), false},
      {refresh(2, now - 1), true},
      {refresh(2, now + 1), false}};
  for (const auto& [counter, isTold] : counters) {
    gOreData.refresh = counter;
    EXPECT_EQ(Reminders(), isTold ? "1" : "none") << counter.remain << " " << counter.nextTime - now;
  }
  gPlayerData.maxPower = 1000;  // too strong for it
  gOreData.isHasDoubleReminder = true;
  gOreData.beAttackedReminder = MinePlunderedRecord{2, 50};
  for (const int type : {1, 2}) {
    gExpeditionData.passData[type] = MakeRef(ExpeditionPassRecord{.type = type, .sweep = 2});
  }
  gCorpsBattleData.matchEndReminderData.emplace();
  // The doubled ore, the plundered mine, the expeditions and the end of the match. The two
  // expeditions count as one.
  EXPECT_EQ(Reminders(), "4");
  // At this step of the guide the keys stay away altogether, whatever is due.
  gPlayerData.guideValue = 36;
  EXPECT_TRUE(Kinds().empty());
}

TEST_F(FastKeysTest, EachReminderShowsOnce) {
  gOreData.isHasDoubleReminder = true;
  gPlayerData.maxPower = 1000;
  gOreData.beAttackedReminder = MinePlunderedRecord{2, 50};
  Text("loc_guide_expedition_times", "{0} times");
  for (const int type : {1, 2}) {  // the first one that has some left
    // The types have 4 and 5 left, so the text "4 times" proves that the first was taken.
    gExpeditionData.passData[type] = MakeRef(ExpeditionPassRecord{.type = type, .sweep = type + 3});
  }
  gCorpsBattleData.isHasReadyStageReminder = true;
  gCorpsBattleData.fightStageReminderData.emplace();
  gCorpsBattleData.matchEndReminderData.emplace();
  server.On<OreDoubleRequest>([](const OreDoubleRequest&) { return OreDoubleInfo{.currCrazePage = 3}; });
  // Two for the ore, one for the expeditions and three for the corps battle, opened below in this
  // order.
  EXPECT_EQ(Reminders(), "6");
  for (const char* window : {"ore_reminder", "ore_reminder", "expedition_reminder", "corps_battle_reminder",
                             "corps_battle_reminder", "corps_battle_reminder"}) {
    Tap("kuaijierukou", "1");
    Settle();
    EXPECT_TRUE(IsOpen(window));
    // The window is there in just one round of the loop, and in the others the check is passed
    // over.
    if (const auto left = Window("expedition_reminder")) EXPECT_EQ(LabelOf(left, "number_label"), "4 times");
    Close(window);
  }
  // Read before Reminders posts a refresh: the last tap alone must have hidden the key.
  EXPECT_FALSE(Key(1)->isVisible());
  // The expeditions still have sweeps left, but a reminder that was opened doesn't come back with
  // a refresh.
  EXPECT_EQ(Reminders(), "none");
  gOreData.isHasDoubleReminder = true;  // pushed again
  EXPECT_EQ(Reminders(), "1");
}

}  // namespace
