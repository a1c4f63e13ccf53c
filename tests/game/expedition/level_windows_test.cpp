/*
 * Checks two windows about levels: the record of victories with its replay buttons, and the level
 * itself with its first reward and the way on to the line-up. The fixture brings its own layouts,
 * so that button names and list sizes are known, and a small table of levels. Records and the
 * level's row reach the windows as parameters, while the stars and the offer of a next level lie
 * in gExpeditionData.
 */
#include "game/activity/activity_requests.h"
#include "game/battle/battle_messages.h"
#include "game/expedition/data_expedition.h"
#include "game/expedition/windows/window_484_expedition_record.h"
#include "game/expedition/windows/window_485_expedition_attack.h"
#include "tests/fixture.h"

namespace {

struct ExpeditionLevelTest : GameTest {
  ExpeditionLevelTest() {
    Layout(R"({"expedition_popup_barrier_build_record.ani": {
                 "size": [366, 248],
                 "nodes": {"slider": {"size": [340, 180]}, "close_btn": {"button": "guanbi"}}},
               "expedition_popup_barrier_build_record_res.ani": {"nodes": {"replay_btn": {"button": "bofang"}}},
               "expedition_confirm_window_barrier_reward.ani": {
                 "nodes": {"slider": {"size": [300, 50]}, "attack_btn": {"button": "confirm"}}},
               "btn_package_prop_single.ani": {"nodes": {"item_btn": {"button": "item"}}}})");
    Config("ct_item", "ID,item_quality\n1001,1\n1002,2");
    Config("ct_expedition_information",
           "id,type,order,first_item_reward\n2001,2,1,\"1001,4|1002,1|1001,2\"\n"
           "2002,2,2,\"1001,1|1001,2|1001,3|1001,4|1001,5|1001,6|1001,7\"");
    EnterScene();
  }

  static ExpeditionClearRecord Victory(int type, std::int64_t battleId) {
    constexpr std::int64_t kMay = 1'715'126'399'999;  // 7 May 2024, a moment before midnight
    // The name holds braces like those of a text tag. The rows below expect an invisible word
    // joiner (U+2060) after the opening brace, so the shown name no longer contains "{N}".
    const auto player = MakeRef(PlayerSimpleRecord{.name = "{N}Ben"});
    return {type, MakeRef(PlayerCardRecord{player}), kMay, 5200, battleId};
  }
  Ref<WindowBase> OpenLevel(std::int64_t id) {
    return Open("expedition_attack", ExpeditionLevelParam{2, TD.getTable("ct_expedition_information").row(id)});
  }
};

TEST_F(ExpeditionLevelTest, VictoriesTellWhoHasWonAndReplayTheFight) {
  EXPECT_EQ(Open(ExpeditionRecordParam{})->root->getSkin(), "empty");
  host::SetTimeZone("UTC-1");  // an hour ahead: there it is the next day
  const auto window = Open(ExpeditionRecordParam{{Victory(0, 0), Victory(1, 77), Victory(2, 0), Victory(9, 0)}, 2});
  EXPECT_EQ(window->root->getSkin(), "ordinary");
  const auto list = ListIn(window->root->At("slider"));
  EXPECT_FALSE(list->isScrollEnabled());
  // Kinds 0 and 2 show the date, kind 1 the strength, and the unknown kind 9 leaves both labels
  // empty. An hour ahead, the moment before midnight reads 00:59 on 8 May.
  const struct {
    const char *title, *detail;
  } rows[] = {{"loc_expedition_first_victory{\u2060N}Ben", "loc_expedition_victory_time2024.5.8"},
              {"loc_expedition_low_power_victory{\u2060N}Ben", "loc_expedition_power5200"},
              {"loc_expedition_last_victory{\u2060N}Ben", "loc_expedition_victory_time2024.5.8"},
              {"", ""}};
  for (int i = 0; i < 4; ++i) {
    const auto row = list->ShowRow(i);
    EXPECT_EQ(row->At("name_label")->getString(), rows[i].title);
    EXPECT_EQ(row->At("desc_label")->getString(), rows[i].detail);
  }
  // This victory has battle id 0, so no replay is asked for; the one request sent in this test is
  // for 77.
  Tap(list->ShowRow(0)->At("replay_btn"));
  EXPECT_EQ(server.CountSent<VipMopRequest>(), 0);
  Tap(list->ShowRow(1)->At("replay_btn"));
  Settle();
  const auto sent = server.Sent<ReplayRequest>();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].id, 77);
  EXPECT_TRUE(gExpeditionData.isExpeditionReport);
}

TEST_F(ExpeditionLevelTest, TheFirstVictoryBringsRewards) {
  // One star turns the reward from promised to obtained. The three entries of 2001 leave room in
  // the 300 wide slider, so the list starts at 75 and doesn't scroll; the seven of 2002 start at 0
  // and scroll.
  const struct {
    std::int64_t level;
    int stars;
    const char *note, *skin;
    double left;
    bool scrolls;
  } cases[] = {{2001, 0, "loc_expedition_victory_get", "reward", 75, false},
               {2001, 1, "loc_expedition_reward_obtained", "reward_complete", 75, false},
               {2002, 0, "loc_expedition_victory_get", "reward", 0, true}};
  for (const auto& [level, stars, note, skin, left, scrolls] : cases) {
    gExpeditionData.passData[2] = MakeRef(ExpeditionPassRecord{.type = 2, .star = {{level, stars}}});
    const auto window = OpenLevel(level);
    EXPECT_EQ(LabelOf(window, "desc_label"), note);
    const auto list = ListIn(window->root->At("slider"));
    EXPECT_EQ(list->ShowRow(0)->getSkin(), skin);
    EXPECT_EQ(list->getPosition().x, left);
    EXPECT_EQ(list->isScrollEnabled(), scrolls);
  }
}

TEST_F(ExpeditionLevelTest, TheNextLevelIsOfferedOnce) {
  // Both ways out, the attack button and a tap outside, have to clear the flag and the level id,
  // so that the offer isn't made twice.
  for (const bool isAttack : {false, true}) {
    gExpeditionData.isOpenNextArraying = true;
    gExpeditionData.nextAttackLevelId = 2002;
    OpenLevel(2002);
    if (isAttack) {
      Tap("confirm");
    } else {
      TapOutside();
    }
    EXPECT_FALSE(IsOpen("expedition_attack"));
    EXPECT_EQ(IsOpen("expedition_arraying"), isAttack);
    EXPECT_FALSE(gExpeditionData.isOpenNextArraying);
    EXPECT_EQ(gExpeditionData.nextAttackLevelId, 0);
  }
}

}  // namespace
