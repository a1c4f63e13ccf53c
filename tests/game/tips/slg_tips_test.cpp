/*
 * Checks the tips and cards of battle reports and of special units on the map. The fixture places
 * one anchor for the tips and one card that is painted repeatedly, so what an earlier call left on
 * the card can be noticed. Most expectations read the second floating window through Tip and
 * TextOf. The cannon's test also follows a tap from the tip to the shared gSLGData and the posted
 * camera event.
 */
#include "game/tips/slg_tips.h"

#include "game/common/enums.h"
#include "game/common/server_timing.h"
#include "game/mail/data_mail.h"
#include "game/radar/data_radar.h"
#include "game/slg/slg_report.h"
#include "tests/fixture.h"

namespace {

class SLGTipsTest : public GameTest {
 protected:
  SLGTipsTest() {
    EnterScene();
    anchor->setPosition(300, 200);
  }

  // The window is looked up on each call, so after a tip is shown again this gives the new one.
  Ref<Node> Tip() const { return Window("second_floating_window")->root; }
  std::string TextOf(int row, const std::string& label = "name_label") const {
    return ListIn(Tip()->At("slider"))->GetItem(row)->At(label)->getString();
  }

  Ref<Node> anchor = Node::create(), card = Node::create();
};

TEST_F(SLGTipsTest, AReportTellsWhatASidesPowerIsMadeOf) {
  Text("loc_slg_mai_tips_team_power", "Power {0}");
  // The tip gets a pointer to this side, which therefore has to outlive it.
  const SLGBattleSide side{.heroes = {{.power = 1500}, {.power = 2000}}};
  ShowSLGMailHeroAndEliteFight({.parent = anchor, .mailData = &side});
  EXPECT_FALSE(IsOpen("floating_window"));
  EXPECT_EQ(Tip()->At("fighting_capacity_label")->getString(), "Power 3,500");
  EXPECT_EQ(TextOf(0, "title_label"), "loc_slg_mai_tips_team_details");
  // Row 0 is the title and row 1 the heroes' share, 1500 + 2000. An army that is missing still
  // gets its row, with a 0.
  EXPECT_EQ(TextOf(1, "fighting1_number"), "3,500");
  EXPECT_EQ(TextOf(2, "fighting1_number"), "0");  // no elite army
  EXPECT_EQ(Tip()->At("board_node")->getContentSize(), (Size{214, 84}));
  EXPECT_EQ(Tip()->At("board_node")->getAnchorPoint(), (Point{0.5, 0}));
  EXPECT_EQ(Tip()->getPosition(), (Point{300, 222}));

  // The tip is closed first; otherwise the check below would find the old one. Without a parent
  // nothing is opened.
  Close("second_floating_window");
  ShowSLGMailHeroAndEliteFight({.mailData = &side});
  EXPECT_FALSE(IsOpen("second_floating_window"));
}

TEST_F(SLGTipsTest, TheTipOfAFrontsMoraleStaysOnTheScreen) {
  Layout(R"({"tips_skill_energy_corps_scuffle.ani": {"nodes": {"board": {"size": [200, 60]}}}})");
  // The board is 200 wide, so at 150 it would reach past the left edge and is moved one width to
  // the right, to 350. The third place is too high and is lowered until the board fits.
  const std::pair<Point, Point> cases[] = {
      {{300, 100}, {300, 100}}, {{150, 100}, {350, 100}}, {{300, 300}, {300, 264}}};
  for (const auto& [place, shown] : cases) {
    anchor->setPosition(place);
    ShowSLGDefTips(anchor);
    EXPECT_EQ(Window("floating_window")->root->getPosition(), shown);
  }
}

TEST_F(SLGTipsTest, BarsShowWhatIsLeft) {
  // The height of 7 is set once and checked after each call, since a bar may change its width
  // alone.
  card->At("progress_bar")->setContentSize({1, 7});
  const auto expect = [&](double width, const std::string& text) {
    EXPECT_NEAR(card->At("progress_bar")->getContentSize().width, width, 1e-9) << text;
    EXPECT_EQ(card->At("progress_bar")->getContentSize().height, 7);
    EXPECT_EQ(card->At("number_label")->getString(), text);
  };
  // A full bar is 46 wide, so 30 of 40 gives 34.5. More than the whole counts as full and less
  // than nothing as empty. A whole of 0 gives 0% without a division.
  const struct {
    double left, whole, width;
    const char* text;
  } armies[] = {{30, 40, 34.5, "75%"}, {50, 40, 46, "100%"}, {29, 100, 13.34, "29%"},
                {-1, 40, 0, "0%"},     {0, 0, 0, "0%"},      {5, 0, 0, "0%"}};
  for (const auto& [left, whole, width, text] : armies) {
    UpdateArmyItemProgress(card, {.count = left, .maxCount = whole});
    expect(width, text);
  }
  // The text never claims too much: 1 of 1000 still shows 1%, because the hero is alive, and 999
  // shows 99%, because it is hurt. The width follows the exact share. The cases 7 and 57 guard the
  // rounding: 0.07 * 100 comes out slightly above 7 and 0.57 * 100 slightly below 57.
  const struct {
    double left, whole, width;
    const char* text;
  } heroes[] = {{50, 1000, 2.3, "5%"},    {1, 1000, 0.046, "1%"},   {500, 1000, 23, "50%"}, {999, 1000, 45.954, "99%"},
                {1000, 1000, 46, "100%"}, {1200, 1000, 46, "100%"}, {0, 1000, 0, "0%"},     {0, 0, 0, "0%"},
                {7, 100, 3.22, "7%"},     {57, 100, 26.22, "57%"}};
  for (const auto& [left, whole, width, text] : heroes) {
    UpdateSLGMailHeroHp(card, {.curHp = left}, {.maxHp = whole});
    expect(width, text);
  }
}

TEST_F(SLGTipsTest, AnArmysCardShowsItsNationsPicture) {
  Config("ct_country_model", "id,type,usa_army_country_id,deu_army_country_id\n201,1,7,8\n");
  Config("ct_new_army_country", "id,icon\n7,army/tank_usa\n8,army/tank_deu\n");
  // The nation picks the column: 2 reads deu_army_country_id, which leads to row 8 and its icon,
  // and ".png" is added to the name. No count is given, so the number is hidden.
  UpdateArmyItem(card, {.ctArmyId = 201, .nation = 2, .techLevel = 12});
  EXPECT_EQ(card->At("unhicon")->getTextureName(), "army/tank_deu.png");
  EXPECT_EQ(card->At("lv_label")->getString(), "Lv.12");
  EXPECT_FALSE(card->At("number_label")->isVisible());
  UpdateArmyItem(card, {.ctArmyId = 999, .nation = 2});  // the same card for one that config doesn't know
  EXPECT_EQ(card->At("unhicon")->getTextureName(), "");
}

TEST_F(SLGTipsTest, ARobotHasTheHeadOfItsMonster) {
  Config("ct_slg_monster", "id,mail_head\n1,npc/boar.png\n2,\n");
  const auto report = [](std::int64_t monster) {
    const auto record = MakeRef<SLGReportRecord>();
    record->cfgId = monster;
    return MakeRef(SLGReportEntry{.pageType = "monster", .serverData = record});
  };
  const SLGReportHero hero{.modelId = 1, .level = 30};
  // Monster 2 has no head of its own, so the card stays ordinary even for a robot, and an empty
  // skin name becomes green. This comes before monster 1, while the card has no small icon yet.
  UpdateSLGMailHeroHead(card, hero, "", true, report(2));
  EXPECT_EQ(card->getSkin(), "green");
  EXPECT_EQ(card->getCurrentAnimation(), "idle");
  EXPECT_FALSE(card->Find("npc_small_icon2"));
  UpdateSLGMailHeroHead(card, hero, "red", true, report(1));
  EXPECT_EQ(card->getSkin(), "red");
  EXPECT_EQ(card->getCurrentAnimation(), "npc");
  EXPECT_EQ(card->At("npc_small_icon2/npc_icon")->getTextureName(), "npc/boar.png");
  // The same report for a real player must bring the card back from the monster's look.
  UpdateSLGMailHeroHead(card, hero, "red", false, report(1));
  EXPECT_EQ(card->getCurrentAnimation(), "idle");
}

TEST_F(SLGTipsTest, TheBubbleCountsBoxes) {
  for (const char* key : {"loc_slg_box_1_count", "loc_slg_box_2_count", "loc_slg_box_3_count"}) Text(key, "{0}/{1}");
  Text("loc_slg_refresh_countdown", "{0}");
  const std::int64_t now = ServerMilliseconds();
  std::vector<Ref<RadarUnitDetails>> boxes;
  // The three boxes differ in their counts, which shows that each row takes its own. No limit is
  // configured, so the last one reads "3/0".
  for (int i = 1; i <= 3; ++i) {
    boxes.push_back(MakeRef(RadarUnitDetails{.type = 1, .curCount = i, .timing = {now, 60}}));
  }
  ShowSLGSpecialUnit({.parent = anchor, .unit = boxes});
  EXPECT_EQ(Tip()->At("board")->getContentSize(), (Size{140, 68}));
  EXPECT_EQ(Tip()->getPosition(), (Point{326, 200}));
  EXPECT_EQ(TextOf(2), "3/0");
  Run(10);
  EXPECT_EQ(TextOf(3), "00:00:50");
  // By now 70 of the 60 seconds have passed, and the countdown stays at zero instead of going
  // negative.
  Run(60);
  EXPECT_EQ(TextOf(3), "00:00:00");

  const std::string longText(60, 'm');
  // One long row is enough to widen the whole board beyond its least width of 140.
  Text("loc_slg_box_2_count", longText);
  ShowSLGSpecialUnit({.parent = anchor, .unit = boxes});
  EXPECT_EQ(Tip()->At("board")->getContentSize().width, SetSLGSpecialUnitWidth(longText));
  EXPECT_GT(SetSLGSpecialUnitWidth(longText), 140);
}

TEST_F(SLGTipsTest, TheBubbleLeadsToTheCannon) {
  const auto cannon = MakeRef<RadarUnitDetails>();
  cannon->type = 3;
  cannon->curCount = 1;
  // The tile makes the tip taller, 84 instead of 44, and gives the button its target.
  cannon->point = TilePoint{12, 34};
  ShowSLGSpecialUnit({.parent = anchor, .unit = {cannon}});
  EXPECT_EQ(Tip()->At("board")->getContentSize().height, 84);
  EXPECT_EQ(TextOf(0), "loc_slg_boss_giantcannon_status_1");
  Tap("queren");
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_move_camera_to_tile), 1);
  // The tile is left in shared data for the camera; the check comes first because the lines below
  // read through it.
  ASSERT_TRUE(gSLGData.jumpTileParam);
  EXPECT_EQ(gSLGData.jumpTileParam->tileX, 12);
  EXPECT_EQ(gSLGData.jumpTileParam->tileY, 34);
  EXPECT_FALSE(IsOpen("second_floating_window"));

  cannon->curCount = 0;
  cannon->point.reset();
  // With the cannon gone, the reason picks the text. The numbers cross over, 1 to status 3 and 2
  // to status 2, and an unknown reason gives an empty text.
  const std::pair<int, const char*> reasons[] = {
      {1, "loc_slg_boss_giantcannon_status_3"}, {2, "loc_slg_boss_giantcannon_status_2"}, {3, ""}};
  for (const auto& [reason, text] : reasons) {
    cannon->deleteType = reason;
    EXPECT_EQ(SetSLGSpecialUnitStr(*cannon), text);
  }
  ShowSLGSpecialUnit({.parent = anchor, .unit = {cannon}});
  EXPECT_EQ(Tip()->At("board")->getContentSize().height, 44);
}

}  // namespace
