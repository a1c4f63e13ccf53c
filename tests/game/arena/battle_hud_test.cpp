// Battles of heroes alone: the HUD, its two ends, and the arena's windows around the fight.
#include "game/arena/data_hero_arena.h"
#include "game/arena/hero_arena_messages.h"
#include "game/battle/battle_messages.h"
#include "game/battle/game_battle.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/expedition/data_expedition.h"
#include "game/expedition/expedition_messages.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/data_hero.h"
#include "game/items/award.h"
#include "host/bytes.h"
#include "host/commands.h"
#include "host/data/player.h"
#include "host/resources.h"
#include "tests/fixture.h"

namespace {

// Served as the download and hashed in MakeStart, so path, content and checksum agree whatever the
// text is.
constexpr char kData[] = "battle data";

// The player's own heroes 1 (by hand), 2 (by himself) and 3 (by hand), and two rivals. 30 ticks are a second.
constexpr char kFighters[] = R"(
  "prepare_ticks": 90, "battle_ticks": 3000, "defender_heroes": [
    {"team_id": 1, "side_id": 2, "vars": {"build_id": 11, "model_id": 1, "level": 5, "hp": "600D",
     "heroType": "Attacker", "cast_limit": 3, "cur_energy": 25, "max_energy": 100}},
    {"team_id": 1, "side_id": 2, "vars": {"build_id": 12, "model_id": 2, "level": 6, "hp": "300D",
     "heroType": "Attacker", "cast_limit": -1}},
    {"team_id": 1, "side_id": 2, "vars": {"build_id": 13, "model_id": 3, "level": 7, "hp": "100D",
     "heroType": "Attacker", "cast_limit": 3}},
    {"team_id": 2, "side_id": 1, "vars": {"build_id": 11, "model_id": 1, "hp": "150D", "heroType": "Defender"}},
    {"team_id": 2, "side_id": 1, "vars": {"build_id": 12, "model_id": 4, "hp": "none", "heroType": "Defender"}}])";

// EnterArena and EnterTrial set the server's answer, ask for the start and take hold of the HUD
// and the world through TakeHud. A second call in a test points hud_ and world_ at the newer
// battle, so widgets fetched before it belong to the old one.
class HeroBattleTest : public GameTest {
 protected:
  HeroBattleTest() {
    ResourceManager.web[DataLibrary.getCDNServer() + "/bin/7.bd"] = kData;
    Config("ct_battle_config", "id,value\n276,2");
    Config("ct_hero", "id,skill1_id,portrait\n1,101,p1.png\n2,102,p2.png\n3,103,p3.png");
    Config("ct_item", "ID,item_quality\n1001,1\n1002,1\n1003,1\n1004,1\n1005,1\n1006,1\n1007,1\n1008,1");
    // Each pair in star is a number of stars and the seconds allowed for it. Level 8 lacks the
    // entry for one star; the trial test expects no stars and no star label for it.
    Config("ct_expedition_information",
           "id,type,order,star,level_head\n7,1,4,\"3,30|2,60|1,90\",boss.png\n8,1,5,\"3,30|2,60\",boss.png");
    Text("loc_player_ce", "power {0}");
    Text("loc_expedition_level", "Level {0}");
    EnterScene();
    HeroArenaEntry rival;
    rival.player = MakeRef(PlayerSimpleRecord{.name = "Ben", .level = 9, .power = 70});
    rival.score = 33;
    gHeroArenaData.rivalData = {.rivalConfigId = 2, .player = MakeRef<HeroArenaEntry>(rival)};
    gEmbattleData.heroArenaAttackFight = 80;
    Forget();
  }

  static BattleStartReply MakeStart(int pvpType) {
    BattleStartReply start;
    // kFighters is the inside of a JSON object without its braces, so that pvpType can be put in
    // front of it.
    start.battleJson = {
        .text = "{\"pvpType\": " + ToText(pvpType) + "," + kFighters + "}",
        .recordId = 41,
        .battleBinPath = "bin/7.bd",
        .battleBinMd5 = host::Md5(kData)};
    start.enemyPlayer = MakeRef(PlayerSimpleRecord{.name = "Guard"});
    return start;
  }
  void EnterArena() {
    HeroArenaStartReply start;
    // The cast assigns the shared base part alone; battleId belongs to the arena's reply and is
    // set afterwards.
    static_cast<BattleStartReply&>(start) = MakeStart(BattlePvpType::Arena);
    start.battleId = 55;
    server.Reply<HeroArenaStartRequest>(start);
    RequestHeroArenaStartFight(2);
    TakeHud();
  }
  void EnterTrial(std::int64_t level, const BattleStartReply& start = MakeStart(BattlePvpType::Expedition_Hero)) {
    gExpeditionData.curExpeditionType = ExpeditionType::hero;
    gExpeditionData.passData[1] = MakeRef(ExpeditionPassRecord{.type = 1, .power = {{7, 90}}});
    gExpeditionData.ownHeroAttackFight = 60;
    server.Reply<ExpeditionStartRequest>(start);
    server.Reply<ExpeditionFinishRequest>({MakeRef(BattleResultReply{MakeRef<Award>()})});
    RequestExpeditionStartBattle(level);
    TakeHud();
  }
  void TakeHud() {
    Settle();
    hud_ = Window("hero_arena_battle_hud");
    ASSERT_TRUE(hud_);
    ASSERT_TRUE(host::GetBattle());
    world_ = host::GetBattle()->GetWorld();
  }

  std::string Label(const std::string& path) const { return LabelOf(hud_, path); }
  Ref<Node> Card(int number) const { return hud_->root->At("left_bottom/hero_anim/hero" + ToText(number)); }
  double Width(const Ref<Node>& bar) const { return bar->getContentSize().width; }
  void TapHero(int number) { Tap(Card(number)->At("hero_button")); }
  int CountPressed() const { return CountPosted(event_trigger_event_army_icon_pressed::kEvent); }
  // Runs the battle until this many of its seconds are left.
  void RunTo(int seconds) {
    while (world_->elapsed_battle_phase() >= (seconds + 1) * 30) Step();
    // elapsed_battle_phase counts down: RunTo(99) passes through the preparation and stops below
    // 100 * 30 = 3000 ticks, with 99 whole seconds left. The second added to the server clock and
    // one more step bring the HUD's time label up to date.
    host::clocks.serverTime += 1000;
    Step();
  }

  Ref<WindowBase> hud_;
  Ref<BattleWorld> world_;
};

TEST_F(HeroBattleTest, TheHudFollowsTheFight) {
  EnterArena();
  EXPECT_EQ(hud_->root->getSkin(), "arena");
  EXPECT_EQ(hud_->root->At("left_bottom/hero_anim")->getSkin(), "hero3");
  EXPECT_EQ(Label("left_top/fight_label") + ", " + Label("right_top/fight_label"), "power 80, power 70");
  EXPECT_EQ(Label("right_top/name_label"), "Lv.9 Ben");
  EXPECT_EQ(Label("record_anim/record_label"), "41");
  // 25 of 100 energy fill a quarter of the bar's 77; likewise 180 of 600 health below give 0.3 of
  // 46.
  EXPECT_EQ(Width(Card(1)->At("energy_anim/energy_bar")), 77 / 4.0);
  world_->Send(1, "on_hp_changed", {{"cur_hp", 180.0}});
  EXPECT_EQ(Width(Card(1)->At("hp_bar")), 46 * 0.3);
  // The percentage is that of the whole side: (180 + 300 + 100) / (600 + 300 + 100) = 58%.
  EXPECT_EQ(Label("left_top/hp_label"), "58%");
  // Entity numbers follow the order of kFighters, so 4 is the first rival. The other one's health
  // of "none" adds nothing, and the side is at 0%.
  world_->Send(4, "on_hp_changed", {{"cur_hp", 0.0}});
  EXPECT_EQ(Label("right_top/hp_label"), "0%");
  EXPECT_EQ(Label("left_top/hp_label"), "58%");  // the rival's hero of the same model counts for him alone
  world_->Send(1, "on_energy_full", {{"cur_energy", 100.0}});
  EXPECT_EQ(Card(1)->getSkin(), "anger");
  world_->Send(2, "on_dead");
  EXPECT_EQ(Card(2)->getSkin(), "die");
  EXPECT_EQ(Card(2)->At("lv_label")->getString(), "loc_troop_dead");
  PostEvent(EVENT_TYPE::e_event_trigger_action_hide_battle_ui);
  EXPECT_FALSE(hud_->root->isVisible());
}

TEST_F(HeroBattleTest, TheClockCountsThePreparationAndThenTheBattle) {
  EnterArena();
  const auto time = [this] { return Label("center_top/time_label"); };
  EXPECT_EQ(time(), "0:03");
  RunTo(99);
  EXPECT_EQ(time(), "1:39");
  RunTo(9);
  EXPECT_EQ(time(), "0:09");
  EXPECT_EQ(Label("right_bottom/jiasu_button/btn_label"), "X2");
  Tap("jiasu");
  EXPECT_EQ(Label("right_bottom/jiasu_button/btn_label"), "X1");
  RunTo(0);
  Run(2);
  EXPECT_EQ(server.Sent<HeroArenaFinishRequest>().at(0).star, 0);  // the time is over
}

TEST_F(HeroBattleTest, SkillsAreFiredByHandOneAtATime) {
  EnterArena();
  TapHero(2);  // his fires by itself
  EXPECT_TRUE(world_->triggers.empty());
  EXPECT_EQ(CountPressed(), 1);
  world_->pause(true);
  TapHero(1);  // refused
  world_->pause(false);
  TapHero(1);
  EXPECT_FALSE(Card(1)->At("hero_button")->isEnabled());
  TapHero(3);
  // Four taps, one shot: hero 2 fires by himself, the pause refused hero 1, and hero 3 came while
  // hero 1 was firing. The refusal must not leave hero 1 locked, or his second tap would do
  // nothing.
  EXPECT_EQ(world_->triggers.size(), 1u);
  EXPECT_EQ(CountPressed(), 3);
  Run(0.2);
  EXPECT_EQ(Card(1)->getCurrentAnimation(), "cast");
  Run(1.5);
  EXPECT_EQ(Card(1)->getSkin(), "not_have");
  EXPECT_TRUE(Card(1)->At("hero_button")->isEnabled());

  // A hero who falls while firing doesn't keep the others from firing.
  TapHero(3);
  Run(0.2);
  // Hero 3's death has to end his turn. If the others went on waiting for a shot that no longer
  // finishes, hero 1 could not fire: his is the third trigger, after one each of heroes 1 and 3.
  world_->Send(3, "on_dead");
  TapHero(1);
  EXPECT_EQ(world_->triggers.size(), 3u);
  EXPECT_EQ(world_->triggers.back().slot, 0);
  Run(2);

  // Made with its defaults, this event forbids skills, and the tap on hero 1 isn't even announced.
  // The tap on the fallen hero is announced but triggers nothing.
  event_trigger_action_set_battle_ui_skill_can_use forbid;
  PostEvent(forbid.Make());
  const int pressed = CountPressed();
  TapHero(1);
  EXPECT_EQ(CountPressed(), pressed);
  TapHero(3);  // the fallen one
  EXPECT_EQ(CountPressed(), pressed + 1);
  EXPECT_EQ(world_->triggers.size(), 3u);
  Settle();
  // One operation goes to the server for each trigger; refused taps send none.
  EXPECT_EQ(server.CountSent<BattleOperationRequest>(), 3);
}

TEST_F(HeroBattleTest, TheAutomaticModeHoldsInTheNextBattleOfThisPlayer) {
  DataPlayer.id = 5;
  EnterArena();
  Tap("zidong");
  TapHero(1);
  EXPECT_TRUE(world_->triggers.empty());
  EXPECT_EQ(CountPressed(), 0);
  EnterTrial(7);
  EXPECT_TRUE(world_->castStrategy[GAME_ENTITY_SIDE::GAME_ENTITY_SIDE_ATTACKER]);
  EXPECT_EQ(Label("right_bottom/zidong_button/btn_label"), "loc_commander_battle_auto");
  // The choice is kept for each player id: player 5 finds it again in a battle of another type,
  // while player 6 starts by hand. The rival's side is automatic even so.
  DataPlayer.id = 6;
  EnterArena();
  EXPECT_FALSE(world_->castStrategy[GAME_ENTITY_SIDE::GAME_ENTITY_SIDE_ATTACKER]);
  EXPECT_TRUE(world_->castStrategy[GAME_ENTITY_SIDE::GAME_ENTITY_SIDE_DEFENDER]);
}

TEST_F(HeroBattleTest, ATrialIsWonWithStarsForSpeed) {
  const struct {
    std::int64_t level;
    int spent, stars;
  } cases[] = {{7, 30, 3}, {7, 31, 2}, {7, 61, 1}, {8, 5, 0}};
  for (const auto& [level, spent, stars] : cases) {
    SCOPED_TRACE(spent);
    // Drops what the previous pass recorded, since each pass counts its star requests from zero
    // and reads the first finish request.
    Forget();
    EnterTrial(level);
    EXPECT_EQ(hud_->root->getSkin(), "expedition");
    EXPECT_EQ(Label("right_top/name_label"), level == 7 ? "Level 4" : "Level 5");
    EXPECT_EQ(hud_->root->At("right_top/player_head_anim/player_head")->getTextureName(), "boss.png");
    EXPECT_EQ(hud_->root->At("countdown_anim/star_label1")->isVisible(), level == 7);
    // 3000 ticks are 100 seconds, so 30 spent means stopping with 70 left. The cases for level 7
    // sit at the limits: 30 still earns three stars, 31 two, and 61 one.
    RunTo(100 - spent);
    world_->End(true);
    Settle();
    EXPECT_EQ(server.CountSent<BattleStarRequest>(), 1);
    EXPECT_EQ(server.Sent<ExpeditionFinishRequest>().at(0).req.battleStar, stars);
    EXPECT_TRUE(IsOpen("battle_result"));
  }
}

TEST_F(HeroBattleTest, ATrialThatIsWonAtOnceBringsAllStars) {
  EnterTrial(7);
  while (world_->elapsed_prepare_phase() > 0) Step();
  Step();
  // No whole second of the battle has passed yet; a time of 0 has to count as the fastest result,
  // not as a missing one.
  world_->End(true);
  Settle();
  EXPECT_EQ(server.Sent<ExpeditionFinishRequest>().at(0).req.battleStar, 3);
}

TEST_F(HeroBattleTest, OfAnUnknownRivalTheHeaderTellsNothing) {
  BattleStartReply start = MakeStart(BattlePvpType::Expedition_Hero);
  // The record exists but is empty, which differs from null; the ASSERT below makes sure that this
  // case is the one tested. The own power of 60 is left out of the header as well.
  start.enemyPlayer = MakeRef<PlayerSimpleRecord>();
  EnterTrial(7, start);
  ASSERT_TRUE(gExpeditionData.battleData->enemyPlayer);
  EXPECT_EQ(Label("right_top/name_label") + Label("left_top/fight_label"), "");
}

TEST_F(HeroBattleTest, OfTwoEndsTheFirstOneCounts) {
  EnterArena();
  ASSERT_TRUE(WindowManager.PressBack());
  ASSERT_TRUE(IsOpen("confirm_dialog"));
  // The fight is won while the question is still open. The dialog must go, as a late confirm could
  // give up a battle already decided and send a second finish request.
  world_->End(true);
  EXPECT_FALSE(IsOpen("confirm_dialog"));  // there is nothing left to give up
  Settle();
  auto sent = server.Sent<HeroArenaFinishRequest>();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].star, 3);
  EXPECT_TRUE(gHeroArenaData.battleResult);

  Forget();
  EnterArena();
  Tap("chetui");
  Tap("confirm");
  // The world stops with the confirmation, before the server has answered, so the battle can't
  // reach another end in between.
  EXPECT_TRUE(world_->IsPaused());
  Settle();
  sent = server.Sent<HeroArenaFinishRequest>();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].star, 0);
  ASSERT_TRUE(IsOpen("hero_arena_battle_result"));
  EXPECT_EQ(LabelOf(Window("hero_arena_battle_result"), "fail_label"), "loc_commander_battle_atk_lose");
}

TEST_F(HeroBattleTest, BothPlayersAreAnnounced) {
  Text("loc_commander_battle_score_icon", "score {0}");
  gHeroArenaData.selfInfo.score = 12;
  const auto window = Open("hero_arena_vs");
  EXPECT_EQ(LabelOf(window, "own/integral_label") + ", " + LabelOf(window, "own/fight_label"), "score 12, power 80");
  EXPECT_EQ(LabelOf(window, "enemy/integral_label") + ", " + LabelOf(window, "enemy/fight_label"),
            "score 33, power 70");
  EXPECT_EQ(LabelOf(window, "enemy/name_label"), "Ben");
  PostEvent(EVENT_TYPE::e_event_loading_window_close);
  EXPECT_FALSE(IsOpen("hero_arena_vs"));
}

// ---- The result ----

class ArenaResultTest : public HeroBattleTest {
 protected:
  ArenaResultTest() {
    for (int id = 1; id <= 3; ++id) UpdateOneHeroData(MakeRef(HeroRecord{.heroId = id, .modelId = id}));
    // Hero 99 isn't among the three heroes known here, so four places taken lead to three cards,
    // and the gaps at 2 and 5 don't show.
    gEmbattleData.attackList = {{1, 1}, {3, 2}, {4, 99}, {6, 3}};
    HeroArenaReply arena;
    // The arena opens again after the result; a period already over could set off a fetch of its
    // own and disturb the counts below.
    arena.group.endAt = ServerSeconds() + 3600;
    server.Reply<HeroArenaRequest>(arena);
  }
  void Win(const Award& award) {
    server.Reply<HeroArenaFinishRequest>({MakeRef<Award>(award)});
    EnterArena();
    world_->End(true);
    Settle();
    ASSERT_TRUE(IsOpen("hero_arena_battle_result"));
  }
};

TEST_F(ArenaResultTest, ItShowsWhatWasWonAndWhoFought) {
  Award award{.exp = 12};
  // Eight kinds of item for six places: the window takes prop6, and item6 is the last that can be
  // tapped.
  for (int id = 1001; id <= 1008; ++id) award.items.push_back({id, 2});
  Win(award);
  const auto root = Window("hero_arena_battle_result")->root;
  EXPECT_EQ(root->getSkin(), "ordinary");  // without the right to write
  EXPECT_EQ(root->At("integral_label")->getString(), "+12");
  EXPECT_EQ(root->At("reward_anim")->getSkin(), "prop6");
  EXPECT_EQ(root->At("hero_anim")->getSkin(), "card3");
  Tap(root->At("reward_anim/item6/item_button"));
  Tap(root->At("hero_anim/hero3/xuanze_button"));
  WindowManager.PressBack();
  EXPECT_TRUE(IsOpen("hero_arena_battle_result"));
  Tap("qiehuan");
  EXPECT_EQ(root->At("section_label")->getString(), "loc_stronger_title");
  EXPECT_FALSE(root->At("hero_anim")->isVisible());
  Tap("qiehuan");
  EXPECT_TRUE(root->At("hero_anim")->isVisible());
}

TEST_F(ArenaResultTest, TheWayBackLeadsToTheArenaOrToTheNextRival) {
  for (const bool again : {false, true}) {
    Win({});
    EXPECT_EQ(LabelOf(Window("hero_arena_battle_result"), "integral_label"), "0");
    // Clears what the fight has recorded, so the counts below cover the way back alone.
    Forget();
    Tap(again ? "jixu" : "fanhui");
    Settle();
    EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_fetch_player_data_done), 1);
    EXPECT_EQ(server.CountSent<HeroArenaRequest>(), 1);
    EXPECT_EQ(server.CountSent<HeroArenaRivalsRequest>(), again ? 1 : 0);
    EXPECT_TRUE(IsOpen("hero_arena"));
    EXPECT_EQ(IsOpen("hero_arena_select_rival"), again);
  }
}

TEST_F(ArenaResultTest, TheNextRivalsMayComeLate) {
  const auto rival = [](const char* name) {
    HeroArenaEntry entry;
    entry.player = MakeRef(PlayerSimpleRecord{.name = name});
    return MakeRef<HeroArenaEntry>(entry);
  };
  gHeroArenaData.rivalInfo = {rival("Ben")};
  Win({});
  server.Reply<HeroArenaRivalsRequest>({{rival("Cleo")}});
  // The held answer must not keep the window closed: within five seconds it opens without it, and
  // the release then replaces what rivalInfo held.
  server.Hold<HeroArenaRivalsRequest>();
  Tap("jixu");
  Run(5);
  ASSERT_TRUE(IsOpen("hero_arena_select_rival"));
  server.Release<HeroArenaRivalsRequest>();
  Settle();
  EXPECT_EQ(LabelOf(Window("hero_arena_select_rival"), "rival_anim1/name_label"), "Cleo");
}

TEST_F(ArenaResultTest, AMessageIsKeptAndSent) {
  Win({});
  const auto root = Window("hero_arena_battle_result")->root;
  root->setSkin("message");  // as with the right to write
  Tap("liuyan");
  // Looks the box up on each call, because the message window is closed and opened again between
  // the uses.
  const auto box = [this] {
    return RefCast<EditBox>(Window("battle_leave_message")->root->At("input_bg")->getChildren().at(0));
  };
  Tap("queren");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_battle_message_empty"});
  Type(box(), "well fought");
  Tap("guanbi");
  Tap("liuyan");
  EXPECT_EQ(box()->getText(), "well fought");
  Tap("queren");
  Settle();
  const auto sent = server.Sent<BattleCommentRequest>();
  ASSERT_EQ(sent.size(), 1u);
  // 55 is the battleId that EnterArena put into the start reply.
  EXPECT_EQ(sent[0].reportId, 55);
  EXPECT_EQ(sent[0].content, "well fought");
  EXPECT_FALSE(IsOpen("battle_leave_message"));
}

}  // namespace
