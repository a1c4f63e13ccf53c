/*
 * Drives the chief's equipment window as a player would: it taps buttons, lets the scripted server
 * answer, and reads labels, skins and red points from the node tree. The fixture writes the config
 * tables, gives the player four pieces in different states and empties his bag. A test then sets
 * the materials with Own before it opens the window or taps again. Expected prices and names
 * follow from the generated rows, so the tables and the assertions have to change together.
 */
#include <tuple>

#include "game/equip/chief_equip_messages.h"
#include "game/equip/windows/window_359_chief_equip.h"
#include "game/items/items.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kCloth = 501, kStone = 502;

// A piece has three levels, a gem two. The last level costs both materials.
class ChiefEquipWindowTest : public GameTest {
 protected:
  ChiefEquipWindowTest() {
    std::string rows = "id,position,level,quality,name,icon,gem_type,buff_type,buff_para,cost_item\n";
    for (int pos = 1; pos <= 6; ++pos) {
      for (int level = 1; level <= 3; ++level) {
        const std::string text = std::to_string(level), id = std::to_string(pos) + "0" + text;
        // An id is the position, a zero and the level, so "name302" is piece 3 at level 2. Level 1
        // costs 10 cloth, level 2 costs 20, and level 3 costs 30 cloth and 3 stones.
        rows += id + "," + std::to_string(pos) + "," + text + "," + text + ",name" + id + ",icon" + id +
                ",9,\"1003,1\"," + text + (level == 3 ? ",\"501,30|502,3\"\n" : ",\"501," + text + "0\"\n");
      }
    }
    Config("ct_chief_equip", rows);
    Config("ct_chief_gems",
           "id,type,level,icon,buff_type,buff_para,cost_item\n11,9,1,ruby,\"1010,0\",0.5,\"502,1\"\n"
           "12,9,2,big_ruby,\"1010,0\",3,\"502,2|501,1\"");
    TD.addSubIdIndex("ct_chief_equip", "position", "level");
    TD.addSubIdIndex("ct_chief_gems", "type", "level");
    Config("ct_item", "ID,item_quality,item_icon,access\n501,1,cloth,-1\n502,1,stone,-1");
    Text("loc_hero_level", "Lv. {0}");
    EnterScene();
    // Covers the states that matter: piece 1 can rise and has gems at levels 0, 1 and 2, piece 2
    // is at its highest level, piece 3 isn't built, and piece 4 lacks its last level. Positions 5
    // and 6 have no record.
    UpdateChiefEquips({Piece(1, 1, {{0}, {1}, {2}}), Piece(2, 3), Piece(3, 0), Piece(4, 2)});
    Own(0, 0);
  }

  static Ref<ChiefEquipRecord> Piece(int pos, int level, std::vector<ChiefGemRecord> gems = {}) {
    return MakeRef(ChiefEquipRecord{pos, level, std::move(gems)});
  }
  static void Own(std::int64_t cloth, std::int64_t stones) {
    UpdatePlayerItems({MakeRef(ItemRecord{kCloth, cloth}), MakeRef(ItemRecord{kStone, stones})});
  }

  Ref<Node> At(const std::string& path) const { return Window("chief_equip")->root->At(path); }
  std::string Label(const std::string& path) const { return At(path)->getString(); }
  // Joins the skins of the three gems with a space after each, so expected strings end with a
  // space.
  std::string Gems() const {
    std::string skins;
    for (const char* gem : {"1", "2", "3"}) skins += At(std::string("gem_info_anim/gem_anim") + gem)->getSkin() + " ";
    return skins;
  }
  // Six digits: the two page tags first, then pieces 1 to 4.
  std::string RedPoints() const {
    std::string points;
    for (const char* part : {"tag_anim1", "tag_anim2", "equip_anim1", "equip_anim2", "equip_anim3", "equip_anim4"}) {
      points += At(std::string(part) + "/reddot")->isVisible() ? "1" : "0";
    }
    return points;
  }
};

TEST_F(ChiefEquipWindowTest, APieceIsBuiltAndImproved) {
  server.On<ChiefEquipUpgradeRequest>([](const ChiefEquipUpgradeRequest& request) {
    // The reply is built from the level held at that moment, so a second tap has to wait until the
    // first answer is booked.
    return ChiefUpgradeReply{Piece(request.pos, GetChiefEquipDataByPos(request.pos)->lv + 1)};
  });
  Own(30, 0);
  Open("chief_equip");
  // With 30 cloth, piece 1 (20) and piece 3 (10) can be paid. Piece 2 is at its highest level, and
  // piece 4 would need stones as well.
  EXPECT_EQ(Window("chief_equip")->root->getSkin() + " " + RedPoints(), "equip 101010");
  EXPECT_EQ(Label("equip_info_anim/name_label"), "name101");
  Tap("equip", "3");
  EXPECT_EQ(Label("equip_info_anim/shengji_button/btn_label"), "loc_collection_activate");
  EXPECT_EQ(Label("equip_info_anim/material_anim/prop_anim1/number_label"), "{C=#ffffff}30{C=#ffffff}/10");
  EXPECT_EQ(ListIn(At("equip_info_anim/slider"))->ShowRow(0)->At("number_label")->getString(), "+1.00%");
  // The two steps cost 10 and 20, which uses up the 30 cloth exactly.
  for (int i = 0; i < 2; ++i) {
    Tap("shengji");
    Settle();
  }
  EXPECT_EQ(GetItemNum(kCloth), 0);
  EXPECT_EQ(Label("equip_info_anim/name_label"), "name302");
  EXPECT_EQ(Label("equip_info_anim/shengji_button/btn_label"), "loc_hero_level_up");
  EXPECT_EQ(Label("equip_info_anim/material_anim/prop_anim2/number_label"), "{C=#ff6d5a}0{C=#ffffff}/3");
  Tap("item", "2");
  EXPECT_TRUE(IsOpen("floating_window"));
  Close("floating_window");
  Tap("shengji");  // nothing tells where to get more
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_superweapon_lack_material"});
  Tap("equip", "2");
  EXPECT_EQ(Window("chief_equip")->root->getSkin(), "equip_max");
  EXPECT_FALSE(At("equip_info_anim/shengji_button")->isVisible());
  Tap("equip", "5");  // there is no such piece, and nothing to pay
  // The event goes straight to the button. The count of two below shows that it sent no third
  // request.
  At("equip_info_anim/shengji_button")->SendButtonEvent(YXButtonEventClick);
  Settle();
  EXPECT_EQ(server.CountSent<ChiefEquipUpgradeRequest>(), 2);
}

TEST_F(ChiefEquipWindowTest, GemsComeWithAPiece) {
  server.On<ChiefGemUpgradeRequest>([](const ChiefGemUpgradeRequest& request) {
    // Packs both fields into one number: 12 is piece 1, gem 2.
    EXPECT_EQ(request.equipPos * 10 + request.gemType, 12);
    return ChiefUpgradeReply{Piece(1, 1, {{0}, {2}, {2}})};
  });
  Own(0, 2);
  Open(ChiefEquipWindowParam{.pageIdx = Commander_Equip_Page::Gem, .equipIdx = 3});
  EXPECT_EQ(Gems(), "empty empty empty ");
  EXPECT_EQ(At("gem_info_anim/queren_button")->getSkin(), "grey_xc1");
  Tap("queren");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_cheif_gems_unlock_tips"});
  Tap("equip", "1");
  // The first gem costs one stone and can be activated; the third is at its highest level. Pieces
  // 1, 2 and 4 are marked because their first gem can be paid, while the unbuilt piece 3 isn't.
  EXPECT_EQ(Gems() + RedPoints(), "activation ordinary ordinary 011101");  // the second costs cloth as well
  Own(1, 2);
  Tap("quality", "2");
  EXPECT_EQ(Gems(), "activation upgrade ordinary ");
  EXPECT_EQ(Label("gem_info_anim/gem_anim2/lv_label"), "Lv. 1");
  EXPECT_TRUE(At("gem_info_anim/gem_anim2/select_anim")->isVisible());
  Tap("queren");
  Settle();
  EXPECT_EQ(GetItemNum(kStone) + GetItemNum(kCloth), 0);
  // The upgrade took 2 stones and 1 cloth, so the first gem can't be activated any more and
  // changes its skin.
  EXPECT_EQ(Gems(), "empty ordinary ordinary ");
  EXPECT_EQ(Window("chief_equip")->root->getSkin(), "quality_max");
  Tap("tga", "2");  // it is shown already
  EXPECT_TRUE(At("gem_info_anim/gem_anim2/select_anim")->isVisible());
  // Another piece moves the selection back to the first gem, and changing the page below goes back
  // to the first piece.
  Tap("equip", "4");
  EXPECT_TRUE(At("gem_info_anim/gem_anim1/select_anim")->isVisible());
  Tap("tga", "1");
  EXPECT_EQ(Label("equip_info_anim/name_label"), "name101");
}

TEST_F(ChiefEquipWindowTest, AnAnswerAfterClosingIsPaidAndShownInTheNextWindow) {
  Own(20, 0);
  Open("chief_equip");
  // Keeps the answer back until Release, so that it arrives when the window that asked is gone and
  // a new one is open.
  server.Hold<ChiefEquipUpgradeRequest>();
  server.Reply<ChiefEquipUpgradeRequest>({Piece(1, 2)});
  Tap("shengji");
  Step(2);
  Close("chief_equip");
  Open("chief_equip");
  server.Release<ChiefEquipUpgradeRequest>();
  Settle();
  EXPECT_EQ(Label("equip_info_anim/name_label"), "name102");
  EXPECT_EQ(GetItemNum(kCloth), 0);
  EXPECT_EQ(GetChiefEquipDataByPos(1)->lv, 2);
}

TEST_F(ChiefEquipWindowTest, TheChiefWearsHisNationsUniform) {
  // Background and figure are named separately because they don't always match: nation 7 has "me"
  // and "arab". The first entry spells out the tuple so that the type of the other two can be
  // deduced.
  for (const auto& [nation, name, figure] : {std::tuple(4, "jap", "jap"), {7, "me", "arab"}, {3, "eng", "usa"}}) {
    DataPlayer.nation = nation;
    Open("chief_equip");
    const std::string spine = std::string("spine_chiefcommander_") + figure;
    EXPECT_EQ(At("bg")->getTextureName(),
              std::string("chiefcommander_bg_") + name + "/chiefcommander_popup_bg_" + name + ".png");
    EXPECT_EQ(RefCast<SkeletonAnimation>(At("chief_anim")->getChildByTag(1000))->json, spine + "/" + spine + ".json");
  }
}

}  // namespace
