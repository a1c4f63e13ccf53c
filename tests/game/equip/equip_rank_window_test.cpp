/*
 * Checks the leaderboard of a piece: how places, owners and scores look, when a range is fetched
 * and what is kept of it. The fixture's server answers with five rows for one range and a single
 * one for the other, so the row count tells which range is shown. Look turns a row into one
 * string. The answers are cached in shared data, which the window clears when it closes.
 */
#include "game/equip/data_equip.h"
#include "game/equip/windows/window_354_equip_rank.h"
#include "game/rank/rank_messages.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kServer = 12, kWorld = 13, kSelf = 77, kKnife = 1;

class EquipRankWindowTest : public GameTest {
 protected:
  EquipRankWindowTest() {
    // 12 and 13 are the two ranges of type 24, one for each tab. 14 is of another type, and its
    // data must not show up here.
    Config("ct_rank", "id,rank_range,rank_type\n12,1,24\n13,2,24\n14,1,25");
    Config("ct_hero_equipment", "id,name,icon,type\n1,Knife,knife,2");
    for (const char* key : {"loc_hero_level", "loc_rank_equipment_score"}) Text(key, "{0}");
    EnterScene();
    DataPlayer.id = kSelf;
    server.On<EquipRankRequest>([](const EquipRankRequest& request) {
      if (request.rankCfgId == kWorld) return RankReply{{Row(1, 5, "Far")}, {}};
      // The rows cover two places with skins of their own, one shown by number, one beyond the
      // numbered places and one without a player. The second part is the player's own row.
      return RankReply{{Row(1, 5, "Anna"), Row(2, kSelf, "Me"), Row(200, kSelf, "Me"), Row(201, 6, "Last"), Row(0, 0)},
                       Row(200, kSelf, "Me")};
    });
  }

  static Ref<RankRow> Row(int rank, std::int64_t playerId, const std::string& name = "") {
    const auto row = MakeRef<RankRow>();
    row->rank = rank;
    if (playerId == 0) return row;
    row->score = rank * 10;
    row->player = MakeRef(PlayerSimpleRecord{.playerId = playerId, .name = name, .level = 9});
    row->heroEquip = MakeRef(HeroEquipRecord{.cfgId = kKnife, .lvl = 4});
    return row;
  }

  Ref<Node> At(const std::string& path) const { return Window("equip_rank")->root->At(path); }
  Ref<GUIScrollSlider> List() const { return ListIn(At("slider")); }
  // Place, name, piece and score.
  static std::string Look(const Ref<Node>& row, const Ref<Node>& badge) {
    // "score" in the results is the skin of the piece, which is "empty" without one; it isn't part
    // of the label. The number of the place counts while it is visible.
    const Ref<Node> piece = row->At("equip_anim"), number = badge->At("rank_label");
    return badge->getSkin() + (number->isVisible() ? " " + number->getString() : "") + " " +
           row->At("name_label")->getString() + " " + piece->getSkin() + " " + row->At("score_label")->getString();
  }
  std::string Look(int index) const { return Look(List()->ShowRow(index), List()->ShowRow(index)); }
  // In the list the row itself carries the badge, here a child node does.
  std::string Own() const { return Look(At("own_anim"), At("own_anim/rank_anim")); }
};

TEST_F(EquipRankWindowTest, TheBestPiecesAndTheirOwners) {
  OpenRankByEquip(kServer, kKnife, 24);
  Settle();
  EXPECT_EQ(Look(0), "first {C=#3f1500}Anna score 10");
  EXPECT_EQ(Look(1), "second {C=#91e143}Me score 20");
  EXPECT_EQ(Look(2), "other 200 {C=#3ead01}Me score 2000");
  // 200 still gets its number, 201 counts as unranked.
  EXPECT_EQ(Look(3), "other loc_commander_battle_no_rank {C=#3f1500}Last score 2010");
  EXPECT_EQ(Look(4), "other loc_commander_battle_no_rank {C=#3f1500}loc_commander_battle_nobody empty 0");
  EXPECT_EQ(Own(), "other 200 Me score 2000");
  Tap(List()->ShowRow(0)->At("equip_anim"));
  EXPECT_EQ(LabelOf(Window("floating_window"), "name_label"), "{C=#77da4b}Knife");
  Close("floating_window");
  // The button opens nothing in the player's own row, but it does in Anna's.
  Tap(List()->ShowRow(1)->At("tips_button"));
  EXPECT_FALSE(IsOpen("floating_window"));
  Tap(List()->ShowRow(0)->At("tips_button"));
  EXPECT_TRUE(IsOpen("floating_window"));
  gRankDataByEquip.clear();  // with the leaderboards beneath
  // No expectation follows: the tap just has to be borne when the cached data is gone.
  Tap(List()->ShowRow(3)->At("equip_anim"));
}

TEST_F(EquipRankWindowTest, EachRangeIsFetchedOnce) {
  gRankData.selfRankData[14] = Row(3, kSelf);  // of the leaderboards beneath
  OpenRankByEquip(kServer, kKnife, 24);
  Settle();
  // Holding the answer shows the time in between: the second tab is selected while the list still
  // has the five rows of the first.
  server.Hold<EquipRankRequest>();
  Tap(At("tag_anim2"));
  Step(3);
  EXPECT_EQ(At("tag_anim2")->getSkin() + At("tag_anim2")->getCurrentAnimation(), "selectRelease");
  EXPECT_EQ(List()->GetRowCount(), 5);
  server.Release<EquipRankRequest>();
  Settle();
  EXPECT_EQ(List()->GetRowCount(), 1);
  // This answer has no own row, and the one stored under 14 must not take its place.
  EXPECT_EQ(Own(), "other loc_commander_battle_no_rank loc_commander_battle_nobody empty 0");
  for (const char* tab : {"tag_anim1", "tag_anim2", "tag_anim1"}) Tap(At(tab));
  EXPECT_EQ(List()->GetRowCount(), 5);
  Settle();
  // One request for each range, though the tabs were tapped four times.
  EXPECT_EQ(server.CountSent<EquipRankRequest>(), 2);

  Tap("guanbi");
  EXPECT_TRUE(gRankDataByEquip.empty());
  EXPECT_TRUE(gRankData.selfRankData.empty());
}

TEST_F(EquipRankWindowTest, WhatIsRefusedIsAskedAgain) {
  server.Refuse<EquipRankRequest>();
  Open(EquipRankParam{kWorld, kKnife, 24});
  Settle();
  EXPECT_EQ(List()->GetRowCount(), 0);
  // A refused range isn't kept as fetched, so coming back to it asks once more and fills the list.
  Tap(At("tag_anim1"));
  Settle();
  server.Reply<EquipRankRequest>({{Row(1, 5, "Far")}, {}});
  Tap(At("tag_anim2"));
  Settle();
  EXPECT_EQ(List()->GetRowCount(), 1);
  Open("equip_rank");  // without a leaderboard
  Settle();
}

}  // namespace
