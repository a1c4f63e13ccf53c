/*
 * Plays the defence of the player's own city against waves of attackers. A push from the server
 * names the defence, the player's nation picks its waves and its level, and a start reply leads
 * into the battle. From then on reports sent to the battle's world move the HUD and its stars,
 * until the last wave is beaten or the player gives up and one result goes to the server. Rewards
 * and the attack limit of the warlord island are checked on the side.
 */
#include "game/battle/defence_war.h"

#include "game/battle/battle_messages.h"
#include "game/battle/game_battle.h"
#include "game/battle/warlord.h"
#include "game/items/award.h"
#include "host/bytes.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/resources.h"
#include "tests/fixture.h"

namespace {

struct DefenceWarTest : GameTest {
  DefenceWarTest() {
    Config("ct_battle_config", "id,value\n276,1\n284,10");
    Config("ct_function_unlock", "ID,open,unlock\n" + std::to_string(FUNC_UNLOCK_TYPE::welfare) + ",1,1");
    // Each pair joins a nation to an id in the wave table. Defence 5 and nation 2 give id 80,
    // whose rows are 3 and 1 in the order of tab_order; row 2 belongs to id 70 and is left out.
    Config("ct_defense_newbie", "id,level_id\n5,\"1,70|2,80\"");
    Config("ct_defense_wave", "row,id,tab_order\n1,80,2\n2,70,1\n3,80,1");
    ResourceManager.web[DataLibrary.getCDNServer() + "/bin/7.bd"] = "data";
    // The nation must be set before Login, which brings it to the client, and the push comes after
    // that because it belongs to a player who is logged in.
    server.player.nation = 2;
    Login();
    server.Push(DefenceWarPush{{5}});
    Settle();
  }
  Ref<GameBattle> Start() {
    BattleStartReply start;
    start.battleJson = {.text = "{}", .battleBinPath = "bin/7.bd", .battleBinMd5 = host::Md5("data")};
    server.Reply<DefenceStartRequest>(start);
    RequestBattleDefStart(5);
    Settle();
    return RefCast<GameBattle>(host::GetBattle());
  }
  // Sends a progress report as the simulation would. Here destroyed is the share of the city that
  // is lost, and enemies reaches 1 when the wave is beaten.
  static void Report(const Ref<GameBattle>& battle, double destroyed, int wave = 1, double enemies = 0) {
    battle->GetWorld()->Send(
        0, "on_update_team_status_done",
        {{"destroy_rate", destroyed},
         {"current_wave", double(wave)},
         {"is_wave_child_last", 1.0},
         {"enemy_destroy_rate", enemies}});
  }
};

TEST_F(DefenceWarTest, StarsFallWithTheCityAndTheResultIsSentOnce) {
  const auto waves = GetDefenseCfgs();
  ASSERT_EQ(waves.size(), 2u);
  EXPECT_EQ(waves[0]->intValue("row"), 3);
  const auto battle = Start();
  ASSERT_TRUE(battle);
  EXPECT_EQ(battle->initConfig->levelName, "zhucheng_pvp_2");
  const auto hud = Window("battle_hud");
  ASSERT_TRUE(hud);
  EXPECT_EQ(hud->OnGetWindowType(), 455);
  const auto playing = [&](int star) { return hud->root->At("star" + std::to_string(star))->getCurrentAnimation(); };
  // 33.5% is cut to 33%, not rounded, and does not yet cost a star.
  Report(battle, 0.335);
  EXPECT_EQ(LabelOf(hud, "progress_label"), "33%");
  EXPECT_EQ(playing(3), "idle");
  // A single report can cost two stars: at 68% the third and the second go together.
  Report(battle, 0.68);
  EXPECT_EQ(playing(3), "disappear");
  EXPECT_EQ(playing(2), "disappear");
  EXPECT_EQ(playing(1), "idle");
  Report(battle, 0.68, 1, 1);  // a wave is left
  EXPECT_FALSE(battle->GetWorld()->IsPaused());
  // The last wave is beaten with one star left, which decides the battle. The report of a fully
  // destroyed city that follows must neither change the result nor send it again.
  Report(battle, 0.68, 2, 1);
  Report(battle, 1, 2, 1);
  Settle();
  const auto sent = server.Sent<DefenceResultRequest>();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].battleStar, 1);
  EXPECT_TRUE(IsOpen("def_war_fight_dialog"));
}

TEST_F(DefenceWarTest, GivingUpTakesTwoTaps) {
  const auto battle = Start();
  // Level 9 gets a message and level 10 gets the double speed, in line with the 10 in the config
  // above.
  DataPlayer.level = 9;
  Tap("jiasu");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_function_unlock_player_level"});
  DataPlayer.level = 10;
  Tap("jiasu");
  EXPECT_EQ(LabelOf(Window("battle_hud"), "jiasu_button/btn_label"), "X2");
  Tap("jiasu");
  EXPECT_EQ(LabelOf(Window("battle_hud"), "jiasu_button/btn_label"), "X1");
  // The first tap sends nothing, even after Settle. The second gives up with 0 stars.
  Tap("queren");
  Settle();
  EXPECT_TRUE(server.Sent<DefenceResultRequest>().empty());
  Tap("queren");
  Settle();
  EXPECT_EQ(server.Sent<DefenceResultRequest>().at(0).battleStar, 0);
  EXPECT_TRUE(IsOpen("battle_result"));
}

TEST_F(DefenceWarTest, TheBagGetsWhatWasWon) {
  server.Reply<DefenceRewardRequest>(
      {.award = MakeRef(Award{.items = {{1, 3}}}), .winAward = MakeRef(Award{.items = {{2, 4}}})});
  RequestBattleDefReward(5);
  Settle();
  EXPECT_EQ(GetItemNum(1), 0);  // only shown
  EXPECT_EQ(GetItemNum(2), 4);
}

TEST_F(DefenceWarTest, TheIslandsIconShowsWhileAttacksAreLeft) {
  Config("ct_instance_config", "id,value\n1,3");
  EXPECT_FALSE(CheckIconShowByWarLord());
  server.Reply<WarLordRequest>({.count = 2, .passId = {8}});
  OpenWarLordUI();
  Settle();
  EXPECT_TRUE(IsOpen("battle_warlord_list"));
  EXPECT_TRUE(CheckWarLordIsPass(8));
  const auto allowed = gBattleData.WarLordCount;
  // The count is of attacks already made. With a limit of 3, a count of 2 leaves one and shows the
  // icon, and 3 hides it.
  gBattleData.warLordData->count = static_cast<int>(allowed) - 1;
  EXPECT_TRUE(CheckIconShowByWarLord());
  gBattleData.warLordData->count++;
  EXPECT_FALSE(CheckIconShowByWarLord());
}

}  // namespace
