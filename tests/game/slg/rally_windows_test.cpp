// Who takes part in a rally, and the troops that join rallies on their own.
#include "game/common/layout_parts.h"
#include "game/corps/data_corps.h"
#include "game/player/player_records.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/troops/window_622_slg_team_list.h"
#include "game/slg/windows/window_630_slg_march_retreat.h"
#include "game/slg/windows/window_635_slg_map_military.h"
#include "game/slg/windows/window_636_slg_military_details.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "tests/game/slg/map_fixture.h"

namespace {

constexpr std::int64_t kMe = 77, kAnna = 11, kBen = 12;
constexpr int kList = 635, kDetails = 636, kAutoJoin = 637;

class RallyDetailsTest : public MapTest {
 protected:
  static constexpr std::int64_t kRally = 100;

  RallyDetailsTest() {
    Text("loc_slg_monster_assemble_info_2", "{0}");
    Text("loc_slg_monster_assemble_info_8", "here");
    ClearSLGData();
    EnterMap("union");
    DataPlayer.id = kMe;
  }
  // The members' marches are numbered from the rally's on; those with a time are on their way.
  struct Member {
    std::int64_t player;
    std::int64_t seconds = 0;
  };
  // The first member leads the rally and gets march 100, the others join as 101, 102 and so on, so
  // a member's index plus kRally is his march. Each call sends the whole rally, so whoever is left
  // out of the list is gone from it.
  void PushRally(const std::vector<Member>& members) {
    const auto rally = MakeRef<SLGMilitaryData>();
    std::int64_t id = kRally;
    for (const auto& [player, seconds] : members) {
      const auto march = MakeRef<SLGMarchData>();
      march->id = id++;
      march->senderId = player;
      // No march is set yet for the first member alone; this has to be read before the rally's
      // march is stored below.
      march->action = rally->march ? SLGAtkType::join : SLGAtkType::rally;
      march->line = {{10, 12}, {13, 14}};
      march->power = 64'000;
      march->hero = {{.heroId = 1, .modelId = 3007}};
      // Without seconds the march has no walking part, and the window shows "here" in place of a
      // time.
      if (seconds > 0) march->walking = SLGWalking{.timing = {host::clocks.serverTime, seconds}};
      rally->player[player] = MakeRef(PlayerSimpleRecord{
          .playerId = player,
          .name = player == kMe     ? "Me"
                  : player == kAnna ? "Anna"
                                    : "Ben"});
      if (rally->march) {
        rally->joiner.push_back(march);
      } else {
        rally->march = march;
      }
    }
    // Empty unless a test fills benefit_ before it pushes.
    rally->benefit = benefit_;
    server.Push(SLGMilitaryPush{{.military = {rally}}});
    Settle();
  }
  Ref<Node> OpenRally(const std::vector<Member>& members) {
    // The rally must have arrived before the window opens, for the window gets nothing but its id.
    PushRally(members);
    return Open(SLGRallyDetailsParam{kRally})->root;
  }
  Ref<Node> Row(int index) const { return ListIn(Window(kDetails)->root->At("slider_details"))->ShowRow(index); }
  // Names with their times; "x" for those whom the player can send away.
  std::string Members() const {
    std::string members;
    // Goes through six places; the free ones have the skin "empty" and add nothing to the text.
    for (int i = 0; i < 6; ++i) {
      const auto row = Row(i);
      if (row->getSkin() == "empty") continue;
      members += row->At("name_label")->getString() + " " + row->At("time_label")->getString() +
                 (ButtonAt(row, "close")->isVisible() ? " x, " : ", ");
    }
    return members;
  }
  // Answers the question that follows the button, then lets the requests go out. It works only on
  // a row whose button is visible.
  void Remove(int index) {
    Tap(ButtonAt(Row(index), "close"));
    Tap("confirm");
    Settle();
  }
  std::vector<std::int64_t> Recalled() const {
    // Holds the recalls of the whole test in the order sent, not just those since the last call.
    std::vector<std::int64_t> marches;
    for (const auto& request : server.Sent<SLGRetreatRequest>()) marches.push_back(request.marchId);
    return marches;
  }

  std::map<int, SLGBenefit> benefit_;
};

TEST_F(RallyDetailsTest, TheLeaderSendsOthersBackAndCallsTheRallyOff) {
  // 90'061 seconds are one day, one hour, one minute and one second, hence 01:01:01:01. The leader
  // has the button on every row, his own included.
  OpenRally({{kMe}, {kAnna, 60}, {kBen, 90'061}});
  EXPECT_EQ(Members(), "Me here x, Anna 00:01:00 x, Ben 01:01:01:01 x, ");
  EXPECT_EQ(Row(0)->At("fight_label")->getString(), "{T=rich/icon_fighting_capacity_12.png}64000");
  EXPECT_TRUE(Row(0)->At("hero_anim1")->isVisible());
  EXPECT_FALSE(Row(0)->At("hero_anim2")->isVisible());

  Remove(1);
  ASSERT_EQ(server.Sent<SLGRefuseJoinRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<SLGRefuseJoinRequest>()[0].rallyId, kRally);
  EXPECT_EQ(server.Sent<SLGRefuseJoinRequest>()[0].joinId, kRally + 1);
  EXPECT_EQ(Members(), "Me here x, Anna 00:01:00 x, Ben 01:01:01:01 x, ");  // until the server says so

  // Ben moves up to row 1 and march 101. Of his 5 seconds 3 are left after 2 more; another 4 take
  // him past his arrival, and the time gives way to "here" without a push.
  PushRally({{kMe}, {kBen, 5}});
  Run(2);
  EXPECT_EQ(Members(), "Me here x, Ben 00:00:03 x, ");
  Run(4);
  EXPECT_EQ(Members(), "Me here x, Ben here x, ");

  Tap(ButtonAt(Row(5), "res"));  // he is in it already
  EXPECT_TRUE(IsOpen(kDetails));
  // The leader's own row recalls march 100, which is the rally itself. The window closes when the
  // server reports the rally as removed.
  Remove(0);
  EXPECT_EQ(Recalled(), std::vector{kRally});
  server.Push(SLGMilitaryPush{.removed = {kRally}});
  Settle();
  EXPECT_FALSE(IsOpen(kDetails));
}

TEST_F(RallyDetailsTest, AMemberOnHisWayNeedsMoreThanAWordToReturn) {
  // Stands in for window 630 and notes the parameters it is opened with.
  Stage<SLGSelectMarchParam> recall(630);
  OpenRally({{kAnna}, {kMe, 60}, {kBen}});
  EXPECT_EQ(Members(), "Anna here, Me 00:01:00 x, Ben here, ");
  // He is still walking, so confirming opens window 630 for march 101 and sends no recall.
  Remove(1);
  ASSERT_EQ(recall.seen.size(), 1u);
  EXPECT_EQ(recall.seen[0].selectMarch->id, kRally + 1);

  // The question is asked while he walks but answered after he has arrived. The march is judged at
  // the answer: it is recalled at once and window 630 isn't opened again.
  Tap(ButtonAt(Row(1), "close"));
  PushRally({{kAnna}, {kMe}});  // arrives before he answers
  Tap("confirm");
  Settle();
  EXPECT_EQ(recall.seen.size(), 1u);
  EXPECT_EQ(Recalled(), std::vector{kRally + 1});
}

TEST_F(RallyDetailsTest, AFreePlaceLeadsToTheTroops) {
  Stage<SLGMarchOrder> troops(622);
  Open("slg_map_military", MilitaryListParam{});
  Settle();
  OpenRally({{kAnna}, {kBen}});
  Tap(ButtonAt(Row(1), "res"));  // taken
  EXPECT_TRUE(IsOpen(kDetails));
  // On the map the troops open at once, and both the details and the list below them close.
  Tap(ButtonAt(Row(2), "res"));
  EXPECT_FALSE(IsOpen(kDetails));
  EXPECT_FALSE(IsOpen(kList));
  ASSERT_EQ(troops.seen.size(), 1u);

  // The order has to outlast the change of scene: right after the tap there is still one entry,
  // and the second comes only once the map is there.
  EnterScene();  // from the city the map comes first
  OpenRally({{kAnna}, {kBen}});
  Tap(ButtonAt(Row(2), "res"));
  EXPECT_EQ(troops.seen.size(), 1u);
  Settle();
  ASSERT_EQ(troops.seen.size(), 2u);
  // Both ways must give the same order: join march 100, at the tile {10, 12} where the line of the
  // rally's march begins.
  for (const SLGMarchOrder& order : troops.seen) {
    EXPECT_EQ(order.attackType, SLGAtkType::join);
    EXPECT_EQ(order.marchId, kRally);
    EXPECT_EQ(order.unit->id, kRally);
    EXPECT_EQ(order.unit->point, (TilePoint{10, 12}));
  }

  OpenRally({{kAnna}, {kBen}, {13}, {14}, {15}, {16}, {17}});
  EXPECT_EQ(Row(5)->getSkin(), "ordinary");  // full
}

TEST_F(RallyDetailsTest, TheBonusesFollowTheRally) {
  const auto root = OpenRally({{kAnna}});
  // The tabs start hidden, so the test shows them itself; otherwise there would be nothing to tap.
  for (const char* tab : {"1", "2"}) {
    EXPECT_FALSE(ButtonAt(root, "tag", tab)->IsShown());
    root->At(std::string("tag_anim") + tab)->setVisible(true);
    ButtonAt(root, "tag", tab)->setVisible(true);
  }
  Tap("tag", "2");
  const auto list = ListIn(root->At("slider_increase"));
  EXPECT_EQ(list->GetRowCount(), 3);
  // The share 0.1234 is shown as +12.34%, with the name that belongs to the player's id. The push
  // refreshes the open window, so the list fetched before it stays valid.
  benefit_ = {{1093, {0.1234, kAnna}}, {4000, {1, kAnna}}};
  PushRally({{kAnna}});
  ASSERT_EQ(list->GetRowCount(), 4);
  EXPECT_EQ(list->ShowRow(1)->At("number_label")->getString(), "+12.34%");
  EXPECT_EQ(list->ShowRow(1)->At("provider_label")->getString(), "Anna");
  Tap("tag", "1");
  EXPECT_FALSE(list->IsShown()) << "the members stand there";

  Open(SLGRallyDetailsParam{5});  // there is none
  EXPECT_FALSE(IsOpen(kDetails));
}

class AutoJoinTest : public GameTest {
 protected:
  AutoJoinTest() {
    // Value 307 is the 10 in "4/10"; the 4 is remainJoinReward, set below. The kinds are listed
    // out of order on purpose of the check: they appear by id, so index 0 is kind 1.
    Config("ct_slg_config", "id,value\n307,10");
    Config("ct_slg_assemble_auto", "id,name,desc,rewards\n3,c,d3,\n1,a,d1,\"1,180140009\"\n2,b,d2,11");
    Config("ct_function_unlock", "ID,open,unlock\n" + std::to_string(FUNC_UNLOCK_TYPE::SLGMap) + ",1,1");
    Text("d1", "{0}/{1}");
    Text("loc_slg_monster_assemble_Auto_4", "");
    ClearSLGData();
    EnterScene();
    gSLGData.remainJoinReward = 4;
    // The third troop has no hero.
    for (int troop = 1; troop <= 3; ++troop) {
      gSLGData.troop[troop] = MakeRef(SLGTroopData{.troopId = troop, .form = SLGTroopForm()});
      if (troop < 3) gSLGData.troop[troop]->form->heroOrElite[2] = {.id = troop, .hero = true};
    }
  }
  // A span that starts now on the server's clock.
  static ServerTiming For(std::int64_t seconds) { return {host::clocks.serverTime, seconds}; }
  Ref<Node> OpenFor(const AutoJoinState& state) {
    return Open(kAutoJoin, AutoJoinParam{.resp = MakeRef<AutoJoinState>(state)})->root;
  }
  // Two kinds share a row: index 2 is the first of row 1, and index 3 the second.
  Ref<Node> Kind(int index) const {
    const auto row = ListIn(Window(kAutoJoin)->root->At("slider"))->ShowRow(index / 2);
    return row->At("res_anim" + std::to_string(index % 2 + 1));
  }
  // The ticks of the troops, "-" for those that aren't shown, and of the kinds.
  std::string Ticks() const {
    // "#" is a kind that is ticked and can't be changed. "+o--- #o#" thus means that troop 1 is
    // chosen, troop 2 is not, three cards are hidden, and kinds 1 and 3 are locked.
    const auto sign = [](const Ref<Node>& tick) {
      return tick->getSkin() == "activation" ? "+" : tick->getSkin() == "grey" ? "#" : "o";
    };
    std::string ticks;
    for (int i = 1; i <= 5; ++i) {
      const auto card = Window(kAutoJoin)->root->At("card_anim" + std::to_string(i));
      ticks += card->isVisible() ? sign(card->At("tick_anim")) : "-";
    }
    ticks += " ";
    for (int i = 0; i < 3; ++i) ticks += sign(ButtonAt(Kind(i), "duigou"));
    return ticks;
  }
};

TEST_F(AutoJoinTest, ItStartsWithWhatIsTicked) {
  const auto root = OpenFor({.type = {2}});
  EXPECT_EQ(Ticks(), "oo--- o+o");
  EXPECT_EQ(Kind(0)->At("desc_label")->getString(), "4/10");
  EXPECT_EQ(Kind(1)->At("desc_label")->getString(), "d2");
  EXPECT_EQ(ListIn(Kind(0)->At("slider_reward"))->GetRowCount(), 2);
  // There are three kinds, so the second half of the last row stays hidden.
  EXPECT_FALSE(Kind(3)->isVisible());
  EXPECT_EQ(ButtonAt(root, "confirm")->getSkin(), "blue_xc1");
  Tap("card", "2");
  Tap(ButtonAt(Kind(2), "duigou"));
  Tap(ButtonAt(Kind(1), "duigou"));
  EXPECT_EQ(Ticks(), "o+--- oo+");

  // After a refusal the window stays open with its ticks, and the next confirm sends the same
  // choice again.
  server.Refuse<SLGSetAutoJoinRequest>();
  Tap("confirm");
  Settle();
  EXPECT_TRUE(IsOpen(kAutoJoin));
  server.Reply<SLGSetAutoJoinRequest>({.queue = 3, .timing = For(100)});
  Tap("confirm");
  Tap("confirm");  // the first one is on its way
  Settle();
  EXPECT_FALSE(IsOpen(kAutoJoin));
  EXPECT_TRUE(IsOpen(kList));
  const auto sent = server.Sent<SLGSetAutoJoinRequest>();
  // Three taps give two requests: the refused one and the one answered. The last tap came while an
  // answer was pending.
  ASSERT_EQ(sent.size(), 2u);
  EXPECT_EQ(sent[1].troopId, std::vector{2});
  EXPECT_EQ(sent[1].type, std::vector{3});
  EXPECT_FALSE(sent[1].close);

  Tap("jijie");  // the list has the new state
  EXPECT_EQ(LabelOf(Window(kAutoJoin), "queue_label"), "loc_slg_monster_assemble_Auto_33");
}

TEST_F(AutoJoinTest, WhileItRunsOnlyTheTroopsChange) {
  const auto root = OpenFor({.troopId = {1}, .type = {1, 3}, .queue = 2, .timing = For(60)});
  EXPECT_EQ(Ticks(), "+o--- #o#");
  // Neither tap on the kinds changes anything, whether the kind is ticked or not; the tap on the
  // troop does.
  Tap(ButtonAt(Kind(0), "duigou"));
  Tap(ButtonAt(Kind(1), "duigou"));
  Tap("card", "1");
  EXPECT_EQ(Ticks(), "oo--- #o#");
  Run(10);
  EXPECT_EQ(root->At("time_label")->getString(), "00:00:50");
  // 61 seconds have passed of 60, so the label empties rather than counting below zero.
  Run(51);
  EXPECT_EQ(root->At("time_label")->getString(), "");
  Tap("confirm");
  // With the only troop unticked, confirming ends the automatic joining.
  EXPECT_TRUE(server.Sent<SLGSetAutoJoinRequest>().at(0).close);
}

TEST_F(AutoJoinTest, WhatIsOverIsOff) {
  // Without a time all troops are chosen as soon as one is.
  for (const auto& [state, ticks] : std::vector<std::pair<AutoJoinState, const char*>>{
           {{.troopId = {1}, .type = {1}}, "++--- +oo"},
           {{.troopId = {1}, .type = {1}, .timing = ServerTiming{host::clocks.serverTime - 60'000, 60}},
            "+o--- +oo"}}) {
    const auto root = OpenFor(state);
    Step();
    EXPECT_EQ(Ticks(), ticks);
    EXPECT_FALSE(root->At("time_icon")->isVisible());
    EXPECT_EQ(root->At("time_label")->getString(), "");
  }
}

TEST_F(AutoJoinTest, AQuestionLeavesTheOtherWindowAlone) {
  // Nothing answers SLGAutoJoinRequest during the first second. Once there is a reply, the second
  // call must still reach window 637, so whatever the first one left waiting may not block it.
  server.Lose<SLGAutoJoinRequest>();
  OpenMilitaryView(true);
  Run(1);
  server.Reply<SLGAutoJoinRequest>({});
  OpenAutoMilitaryView(true);
  Settle();
  EXPECT_TRUE(IsOpen(kAutoJoin));
}

TEST_F(AutoJoinTest, TheListLearnsOfItThoughTheWindowIsClosed) {
  gCorpsData.corpsId = 5;
  Open("slg_map_military", MilitaryListParam{});
  Tap("jijie");
  server.Reply<SLGSetAutoJoinRequest>({.queue = 3, .timing = For(100)});
  // The window is closed before the answer arrives. The answer must not open it again, yet its
  // queue has to reach the list, from which the next opening takes it.
  Tap("confirm");
  Tap("guanbi");
  EXPECT_FALSE(IsOpen(kAutoJoin));
  Settle();
  EXPECT_FALSE(IsOpen(kAutoJoin));
  Tap("jijie");
  EXPECT_EQ(LabelOf(Window(kAutoJoin), "queue_label"), "loc_slg_monster_assemble_Auto_33");

  server.Reply<SLGSetAutoJoinRequest>({.queue = 4, .timing = For(100)});
  Tap("confirm");
  Tap("guanbi");
  Tap("tag", "2");
  Tap("jijie");  // opened again before the answer, which leads to the list all the same
  // Counted before the answer arrives, so that the one further request below is the list loading
  // itself anew. The answer also closes the window opened meanwhile and turns the list from tab 2
  // back to tab 1.
  const auto asked = server.Sent<SLGMilitaryRequest>().size();
  Settle();
  EXPECT_FALSE(IsOpen(kAutoJoin));
  EXPECT_EQ(Window(kList)->root->At("tag_anim1")->getSkin(), "select");
  EXPECT_EQ(server.Sent<SLGMilitaryRequest>().size(), asked + 1);
  Tap("jijie");
  EXPECT_EQ(LabelOf(Window(kAutoJoin), "queue_label"), "loc_slg_monster_assemble_Auto_34");
}

}  // namespace
