/*
 * Checks the data behind the chief's equipment: sets formed by pieces of a quality, the sum of
 * buffs, red points and paid upgrades. Pieces are put into the shared data by Wear or the update
 * functions, and the getters derive the rest from the config rows of a position and level. The
 * buff sum has to follow each kind of change tested here: a replaced piece, new levels and a full
 * clear. Requests change pieces and items when the answer arrives, not when they are sent.
 */
#include "game/equip/data_chief_equip.h"

#include "game/common/enums.h"
#include "game/equip/chief_equip_messages.h"
#include "game/items/items.h"
#include "tests/fixture.h"

namespace {

constexpr int kChanged = EVENT_TYPE::e_event_type_update_one_chief_equip_data;

struct ChiefEquipTest : GameTest {
  ChiefEquipTest() {
    // The quality is the level. The first piece gives attack as an amount, the others as a percentage.
    std::string rows = "position,level,quality,gem_type,buff_type,buff_para,cost_item\n";
    for (int pos = 1; pos <= 6; ++pos) {
      for (int level = 1; level <= 6; ++level) {
        rows +=
            std::to_string(pos) + "," + std::to_string(level) + "," + std::to_string(level) + ",9,\"1003," +
            (pos == 1 ? "0" : "1") + "\"," + std::to_string(level) + ",\"501," + std::to_string(level * 10) + "\"\n";
      }
    }
    Config("ct_chief_equip", rows);
    // A gem of level 1 gives two buffs and costs one 502. The row for level 2 has neither buffs
    // nor a price.
    Config("ct_chief_gems", "type,level,buff_type,buff_para,cost_item\n9,1,\"1003,1|1010,1\",0.5|2,\"502,1\"\n9,2,,,");
    // Rows exist for three pieces at qualities 1, 2 and 4, but not 3, and for six pieces at
    // quality 1.
    Config("ct_chief_equip_resonance",
           "quality,num,buff_type,buff_para\n1,3,\"1010,1\",100\n2,3,\"1010,1\",200\n4,3,\"1010,1\",400\n1,6,\"1010,"
           "1\",1000");
    Forget();
  }

  static Ref<ChiefEquipRecord> Piece(int pos, int level, std::vector<ChiefGemRecord> gems = {}) {
    return MakeRef(ChiefEquipRecord{.pos = pos, .lv = level, .gems = std::move(gems)});
  }
  static void Wear(std::vector<int> levels) {
    std::vector<Ref<ChiefEquipRecord>> pieces;
    // A level's place in the list decides the position, starting at 1.
    for (const int level : levels) pieces.push_back(Piece(static_cast<int>(pieces.size()) + 1, level));
    UpdateChiefEquips(pieces);
  }
};

TEST_F(ChiefEquipTest, PiecesOfAQualityFormSets) {
  // A set's level is the highest quality that enough pieces reach. Five at 4 and one at 2 give 4
  // for three pieces, but 2 for six. Two pieces of 6 form no set.
  const struct {
    std::vector<int> levels;
    int three, six;
  } cases[] = {{{4, 4, 4, 4, 4, 2}, 4, 2}, {{6, 6, 6}, 6, 0}, {{6, 6, 0, 0, 0, 0}, 0, 0}, {{}, 0, 0}};
  for (const auto& [levels, three, six] : cases) {
    Wear(levels);
    EXPECT_EQ(GetChiefEquipResonanceInfo(3, true).level, three);
    EXPECT_EQ(GetChiefEquipResonanceInfo(6, true).level, six);
  }
  Wear({4, 4, 4, 4, 4, 2});
  // A piece counts for its own quality and for those below: five pieces reach 3 and 4, and all six
  // reach 1 and 2.
  EXPECT_EQ(GetChiefEquipResonanceInfo(3, true).counts, (std::map<int, int>{{1, 6}, {2, 6}, {3, 5}, {4, 5}}));
  // Another player's pieces are kept apart, so the own six stay in place.
  UpdateOtherChiefEquips({Piece(1, 3), Piece(2, 3), Piece(3, 3)});
  EXPECT_EQ(GetChiefEquipResonanceInfo(3, false).level, 3);
  EXPECT_EQ(gChiefEquipData.chiefEquips.size(), 6u);
}

TEST_F(ChiefEquipTest, BuffsAreSummedUntilAPieceChanges) {
  // Piece 2 isn't built, so its gem adds nothing: 1010 stays at 2 instead of 4. For 1003, the
  // piece's 2 and the gem's 0.5 make 2.5.
  UpdateChiefEquips({Piece(1, 2, {{1}, {0}}), Piece(2, 0, {{1}})});
  auto buffs = GetChiefEquipAddAttr();
  EXPECT_EQ(buffs.at(1003).buffType, 0);  // as the first says
  EXPECT_EQ(buffs.at(1003).buffValue, 2.5);
  EXPECT_EQ(buffs.at(1010).buffValue, 2);
  UpdateOneChiefEquipData(Piece(2, 4));
  UpdateOneChiefEquipData(Piece(3, 5));
  // Levels 2, 4 and 5 make a set of three at quality 2, and the rows up to it add up. The 2 is the
  // gem of piece 1.
  EXPECT_EQ(GetChiefEquipAddAttr().at(1010).buffValue, 2 + 100 + 200);
  UpdateOneChiefEquipData(Piece(1, 4));  // the third row is missing, and the fourth counts
  EXPECT_EQ(GetChiefEquipAddAttr().at(1010).buffValue, 100 + 200 + 400);
  ClearChiefEquipData();
  EXPECT_TRUE(GetChiefEquipAddAttr().empty());
}

TEST_F(ChiefEquipTest, ARedPointShowsWhatCanBePaid) {
  // The flags ask for the piece and for its gems. Ten of 501 pay for level 1 but not for the 20 of
  // level 2, and one 502 pays for a gem.
  Wear({0, 1, 6});
  ModifyItemNum(501, 10);
  ModifyItemNum(502, 1);
  const auto points = [](int pos) {
    return std::to_string(IsShowChiefEquipRedPointByIdx(pos, true, false)) +
           std::to_string(IsShowChiefEquipRedPointByIdx(pos, false, true));
  };
  EXPECT_EQ(points(1), "10");  // it can be built; its gems come later
  EXPECT_EQ(points(2), "01");
  EXPECT_EQ(points(3), "01");  // at its highest level
  EXPECT_EQ(points(4), "00");
  EXPECT_TRUE(IsShowChiefRedPointByPage(1));
  EXPECT_TRUE(IsShowChiefRedPointByPage(2));
  EXPECT_TRUE(IsShowChiefRedPoint());
  EXPECT_FALSE(IsShowChiefRedPointByPage(3));
}

TEST_F(ChiefEquipTest, AnUpgradeIsPaidWithTheAnswer) {
  Wear({1, 1, 1});
  ModifyItemNum(501, 30);
  Forget();
  server.Reply<ChiefEquipUpgradeRequest>({Piece(2, 2)});
  int called = 0;
  RequestChiefEquipUpgrade(2, {{501, 20}}, [&] { ++called; });
  // Nothing is taken before the server has answered.
  EXPECT_EQ(GetItemNum(501), 30);
  Settle();
  EXPECT_EQ(GetItemNum(501), 10);
  EXPECT_EQ(gChiefEquipData.chiefEquips[1]->chiefEquipCfg->intValue("quality"), 2);
  EXPECT_EQ(CountPosted(kChanged), 1);
  RequestChiefGemUpgrade(2, 3, {{501, 10}}, [&] { ++called; });  // the answer holds no piece
  Settle();
  EXPECT_EQ(server.Sent<ChiefGemUpgradeRequest>()[0].gemType, 3);
  EXPECT_EQ(GetItemNum(501), 0);
  // An answer without a piece is still paid for and calls back, but posts no change.
  EXPECT_EQ(CountPosted(kChanged), 1);
  EXPECT_EQ(called, 2);
}

}  // namespace
