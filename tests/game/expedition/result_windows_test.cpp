/*
 * Checks the window that ends an expedition fight, and the reminder that leads to the expedition.
 * Finish stores the result in gExpeditionData and opens the window with the stars; the window then
 * books the award, shows up to six items and works out the next level. One button goes back to the
 * trial, the other on to the next level. The fixture starts in the battle scene with level 2001 of
 * the soldier trial as the one just fought.
 */
#include "game/battle/data_battle.h"
#include "game/battle/game_battle.h"
#include "game/common/cache.h"
#include "game/common/enums.h"
#include "game/expedition/expedition_messages.h"
#include "game/expedition/windows/window_488_expedition_battle_result.h"
#include "game/expedition/windows/window_489_expedition_reminder.h"
#include "game/items/award.h"
#include "host/commands.h"
#include "host/data/enemy_city.h"
#include "tests/fixture.h"

namespace {

struct ExpeditionResultTest : GameTest {
  ExpeditionResultTest() {
    Config("ct_item", "ID,item_quality\n1001,1\n1002,2");
    Config("ct_expedition", "id,name,open_time,max\n2,soldiers,\"1,2,3,4,5,6,7\",3");
    // The last level is numbered beyond its trial, and the next trial follows at once.
    Config("ct_expedition_information", "id,type,order\n2001,2,1\n2002,2,2\n2003,2,9\n2004,3,1");
    Config("ct_function_unlock", "ID,open,unlock,unlock_para\n11,1,1,0");
    EnterScene(SCENE_TYPE::SCENE_BATTLE);
    gExpeditionData.curExpeditionType = ExpeditionType::soldier;
    gExpeditionData.curAttackLevelId = 2001;
  }

  // The award travels in the global result, not in the parameter, so it has to be stored before
  // the window opens.
  Ref<WindowBase> Finish(int stars, Ref<Award> award = {}) {
    gExpeditionData.battleResultData = MakeRef(BattleResultReply{std::move(award)});
    ExpeditionResultParam param;
    param.starNum = stars;
    param.isPvP = true;
    param.pvpType = BattlePvpType::Expedition_Soldier;
    return Open(param);
  }
};

TEST_F(ExpeditionResultTest, AVictoryShowsAndBooksItsReward) {
  const auto award = MakeRef<Award>();
  // Gives 1001, 1002, 1001 with 5 each. The window shows three places without merging the equal
  // items, while the stock adds up to 10 and 5.
  for (int i = 0; i < 3; ++i) award->items.push_back({1001 + i % 2, 5});
  const auto window = Finish(2, award);
  EXPECT_EQ(LabelOf(window, "title_label"), "loc_battle_pvp_win");
  EXPECT_EQ(window->root->getCurrentAnimation(), "win_star2");
  const auto panel = window->root->At("item_anim");
  EXPECT_EQ(panel->getSkin(), "prop3");
  EXPECT_TRUE(panel->At("item3")->isVisible());
  EXPECT_FALSE(panel->At("item4")->isVisible());
  EXPECT_EQ(GetItemNum(1001), 10);
  EXPECT_EQ(GetItemNum(1002), 5);
  EXPECT_EQ(DataCountRecord.pvpBattles, std::vector<int>{0});
  Tap("item", "3");
  EXPECT_TRUE(IsOpen("floating_window"));
}

TEST_F(ExpeditionResultTest, SixItemsShowAndAllAreBooked) {
  const auto panel = Finish(3, MakeRef(Award{.items = std::vector<ItemRecord>(8, {1001, 1})}))->root->At("item_anim");
  EXPECT_EQ(panel->getSkin(), "prop6");
  EXPECT_EQ(GetItemNum(1001), 8);
}

TEST_F(ExpeditionResultTest, AnEmptyPlaceTakesNoTapsWhereverItsButtonLies) {
  // The buttons lie beside the icons instead of inside them and refer to them by "face". Hiding an
  // icon therefore doesn't hide its button; the window has to do both.
  Layout(R"({"ui_battle_settle_accounts_expedition.ani": {"nodes": {
      "items/icon1": {}, "items/icon2": {}, "b1": {"button": "item", "id": "1", "face": "items/icon1"},
      "b2": {"button": "item", "id": "2", "face": "items/icon2"}}}})");
  const auto root = Finish(1, MakeRef(Award{.items = {{1001, 5}}}))->root;
  EXPECT_EQ(root->At("items")->getSkin(), "prop1");
  EXPECT_EQ(root->At("items/icon1")->getSkin(), "reward");
  EXPECT_TRUE(root->At("b1")->isVisible());
  EXPECT_FALSE(root->At("items/icon2")->isVisible());
  EXPECT_FALSE(root->At("b2")->isVisible());
}

TEST_F(ExpeditionResultTest, ADefeatBringsNothing) {
  // With 0 stars even an award in the result is neither shown nor booked.
  const auto window = Finish(0, MakeRef(Award{.items = {{1001, 5}}}));
  EXPECT_EQ(LabelOf(window, "title_label"), "loc_battle_pvp_lose");
  EXPECT_EQ(window->root->getCurrentAnimation(), "fail");
  EXPECT_FALSE(window->root->At("item_anim")->isVisible());
  EXPECT_EQ(GetItemNum(1001), 0);
  EXPECT_FALSE(window->root->At("jixu_button")->isVisible());  // it isn't open yet
  EXPECT_EQ(LabelOf(window, "floor_label"), "通关第1层");
  EXPECT_TRUE(window->root->At("prize_label")->isVisible());
  // The next level is noted after a defeat too, though the button for it is hidden.
  EXPECT_EQ(gExpeditionData.nextAttackLevelId, 2002);
}

TEST_F(ExpeditionResultTest, TheLastFloorHasNoNextLevel) {
  // Level 2003 has order 9, yet it shows as floor 3 of 3. The row after it belongs to trial 3, so
  // there is no next level: the id is 0 and the button is hidden.
  const struct {
    std::int64_t level;
    const char *floor, *prize, *skin;
    std::int64_t next;
  } cases[] = {{2002, "通关第2层", "距离通关大奖:2/3", "expeditio2", 2003},
               {2003, "通关第3层", "距离通关大奖:3/3", "expedition1", 0}};
  for (const auto& [level, floor, prize, skin, next] : cases) {
    gExpeditionData.curAttackLevelId = level;
    const auto window = Finish(1);
    EXPECT_EQ(LabelOf(window, "floor_label"), floor);
    EXPECT_EQ(LabelOf(window, "prize_label"), prize);
    EXPECT_EQ(window->root->getSkin(), skin);
    EXPECT_EQ(gExpeditionData.nextAttackLevelId, next);
    EXPECT_EQ(window->root->At("jixu_button")->isVisible(), next != 0);
  }
}

TEST_F(ExpeditionResultTest, BothWaysOutLeadBackToTheTrial) {
  server.Reply<ExpeditionRequest>({});
  for (const bool isNextLevel : {false, true}) {
    const auto battle = MakeRef<GameBattle>();
    battle->back.event = EVENT_TYPE::e_event_type_expedition_main_window;
    addref(battle);
    event_create_battle_scene command;
    command.game_battle = battle;
    SceneManager.ReplaceScene(SCENE_TYPE::SCENE_BATTLE, command.Make());
    Step(2);
    Finish(1);
    // Neither the back key nor a tap outside closes this window; the player has to choose a
    // button.
    WindowManager.PressBack();
    TapOutside();
    ASSERT_TRUE(IsOpen("expedition_battle_result"));
    Tap(isNextLevel ? "jixu" : "fanhui");
    Settle();
    Run(0.1);
    EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
    EXPECT_TRUE(IsOpen("expedition_main"));
    EXPECT_TRUE(IsOpen("expedition_chapter"));
    // Both buttons open the trial again, and jixu also brings up the next level.
    EXPECT_EQ(IsOpen("expedition_attack"), isNextLevel);
  }
}

TEST_F(ExpeditionResultTest, TheReminderLeadsToTheExpedition) {
  EnterScene();
  Text("loc_guide_expedition_times", "{0} left");
  const auto reminder = Open(ExpeditionReminderParam{ExpeditionType::soldier});
  // No trial data was fetched, so 0 times are left.
  EXPECT_EQ(LabelOf(reminder, "number_label"), "0 left");
  // A refused request leaves the reminder open, so the same button can be tapped again.
  server.Refuse<ExpeditionRequest>();
  Tap("queren");
  Settle();
  EXPECT_TRUE(IsOpen("expedition_reminder"));
  server.Reply<ExpeditionRequest>({});
  Tap("queren");
  Settle();
  EXPECT_TRUE(IsOpen("expedition_main"));
  EXPECT_FALSE(IsOpen("expedition_reminder"));
}

}  // namespace
