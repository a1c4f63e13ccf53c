/*
 * Drives the equipment tab: its sorted list, the quick buttons that fill or empty the six slots,
 * the comparison window and the resonance button. Pieces are put straight into the stores, the tab
 * is opened or told of a change by an event, and taps then lead to wear requests. The tests read
 * those requests as slot changes and check the list, buttons and messages after the answer. Where
 * a request matters, the answer has to be settled before the next step looks at the stores.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_messages.h"
#include "game/heroes/data_hero.h"
#include "host/ui/scroll_slider.h"
#include "tests/game/heroes/detail/hero_detail_fixture.h"

namespace {

struct EquipTabTest : HeroDetailTest {
  EquipTabTest() {
    Config("ct_hero_equipment", "id,type,icon,score_param\n901,1,a.png,1\n902,2,b.png,1\n903,3,c.png,1");
    Own({.heroId = kLearns, .modelId = kLearns, .star = 1});
    Own({.heroId = kPlain, .modelId = kPlain, .star = 1});
    // A default answer lets wear requests succeed unless a test holds or refuses them.
    server.Reply<EquipWearRequest>({});
  }
  // A piece, which somebody may wear.
  void Make(std::int64_t id, std::int64_t cfgId, int lvl, std::int64_t heroId = 0, int slot = 0, int quality = 1,
            std::int64_t score = 0) {
    const auto equip = MakeRef(HeroEquipRecord{.id = id, .cfgId = cfgId, .lvl = lvl, .heroId = heroId});
    equip->quality = quality;
    equip->score = score;
    gEquipData.equips.push_back(equip);
    gEquipData.equipsCache[id] = equip;
    // A worn piece is recorded on both sides, in its own record and in the hero's slot. The hero
    // must already be owned when a slot is given. No event is posted, so an open tab learns of the
    // piece only when the test posts one.
    if (slot > 0) GetHeroDataByHeroId(heroId)->equips[slot] = id;
  }
  void Enter() { OpenHero(kLearns, Hero_Detail_Btn_Type::HeroEquip); }
  // The listed pieces by their levels.
  std::vector<std::string> Listed() const {
    std::vector<std::string> levels;
    const auto list = ListIn(At("slider_equip"));
    // Rows hold four cells, and the unused ones at the end are hidden. Reading cells in order
    // gives the sort order as the player sees it.
    for (int row = 0; row < list->GetRowCount(); ++row) {
      const Ref<Node> line = list->ShowRow(row);
      for (int i = 1; i <= 4; ++i) {
        const Ref<Node> cell = line->At("prop_equip_anim" + std::to_string(i));
        if (cell->isVisible()) levels.push_back(cell->At("lv_label")->getString());
      }
    }
    return levels;
  }
  void TapPiece(int index) {
    // Index 5, for example, is the second cell of the second row: 5 / 4 = 1 and 5 % 4 + 1 = 2.
    Tap(ListIn(At("slider_equip"))
            ->ShowRow(index / 4)
            ->At("prop_equip_anim" + std::to_string(index % 4 + 1) + "/equip_button"));
  }
  void TapQuick(int button) { Tap(Button("equip", std::to_string(button))); }
  std::string Buttons() const {
    // The first button takes pieces off and counts only while it is visible; the second changes
    // its label with what can be done.
    const Ref<Node> off = Button("equip", "1");
    return (off->isVisible() ? off->At("btn_label")->getString() + " " : "") +
           Button("equip", "2")->At("btn_label")->getString();
  }
  std::map<int, std::string> Sent() const {
    std::map<int, std::string> changes;
    for (const auto& request : server.Sent<EquipWearRequest>()) {
      for (const auto& [slot, change] : request.param) {
        // Changes are written as old piece, ">" and new piece, with 0 for none. They are appended,
        // so a slot that was sent twice shows up as a doubled text.
        changes[slot] += std::to_string(change.prevId) + ">" + std::to_string(change.equipId);
      }
    }
    return changes;
  }
};

using Texts = std::vector<std::string>;
using Changes = std::map<int, std::string>;

TEST_F(EquipTabTest, TheListFollowsTheSelectedSlot) {
  Text("loc_hero_level", "{0}");
  Make(1, 901, 9, kPlain, 1);
  Make(2, 902, 3, 0, 0, 1, 5);
  Make(3, 901, 4, 0, 0, 1, 6);
  Make(4, 903, 5, kLearns, 1);
  Make(5, 902, 6, kLearns, 3);
  Make(6, 901, 7, 0, 0, 1, 6);
  Enter();
  // First comes the piece in the selected slot 1, then the hero's other one, then free pieces by
  // falling level 7, 4, 3. The level 9 piece is last because another hero wears it.
  EXPECT_EQ(Listed(), (Texts{"5", "6", "7", "4", "3", "9"}));
  Tap("zhuangbei", "3");
  EXPECT_EQ(Listed(), (Texts{"6", "5", "7", "4", "3", "9"}));
  EXPECT_TRUE(IsOpen("floating_window"));  // the worn piece
  Close("floating_window");
  // Slot 2 is empty, so selecting it has no worn piece to show.
  Tap("zhuangbei", "2");
  EXPECT_FALSE(IsOpen("floating_window"));
  EXPECT_EQ(At("equip_anim1")->getSkin(), "ordinary");
  EXPECT_EQ(At("equip_anim1/lv_label")->getString(), "Lv.5");
  EXPECT_EQ(At("equip_anim2")->getSkin(), "empty");

  // Only pieces of the second type; none of those is free after the first was put on.
  Tap("dropdown");
  Tap("sort", "3");
  EXPECT_FALSE(IsOpen("floating_window"));
  EXPECT_EQ(Listed(), (Texts{"6", "3"}));
  EXPECT_EQ(Label("sort_label"), "loc_hero_equipment_type_2");
  // The filter also limits quick wearing: piece 2 goes to slot 2, the first empty one, although
  // free pieces of the first type have higher levels.
  TapQuick(2);
  host::Settle();
  EXPECT_EQ(Sent(), (Changes{{2, "0>2"}}));
  EXPECT_EQ(Buttons(), "loc_hero_equipment_quick_take_off loc_elite_comp_source_route");
}

TEST_F(EquipTabTest, EqualLevelsAreOrderedByScoreAndKind) {
  Make(1, 903, 1, 0, 0, 1, 5);
  Make(2, 902, 1, 0, 0, 1, 5);
  Make(3, 903, 1, 0, 0, 1, 6);
  Enter();
  TapQuick(2);
  // All levels are equal, so piece 3 leads with score 6. Pieces 1 and 2 tie at 5, and the lower
  // type goes first: 902 before 903.
  EXPECT_EQ(Sent(), (Changes{{1, "0>3"}, {2, "0>2"}, {3, "0>1"}}));
}

TEST_F(EquipTabTest, QuickButtonsFillAndEmptyTheSlots) {
  for (const int slot : {1, 3, 5}) Make(slot, 901, 1, kLearns, slot);
  Make(11, 901, 2);
  Make(12, 901, 8);
  Enter();
  // Holding the answer keeps the first request open, so the second tap must send nothing.
  server.Hold<EquipWearRequest>();
  TapQuick(2);
  TapQuick(2);  // the answer is on its way
  // Slots 2 and 4 are empty; the stronger piece 12 with level 8 takes the earlier one.
  EXPECT_EQ(Sent(), (Changes{{2, "0>12"}, {4, "0>11"}}));
  server.Release<EquipWearRequest>();
  host::Settle();
  Make(13, 901, 1);
  Make(14, 901, 1, kLearns, 6);
  // The pieces were added behind the tab's back, so it has to be told before it can see that all
  // six slots are full.
  PostEvent(EVENT_TYPE::e_event_type_hero_equip_change);
  Forget();
  TapQuick(2);
  EXPECT_EQ(Messages(), Texts{"loc_hero_equipment_full_tips"});

  // After a refusal the pieces stay on, so the same button can be used again and sends all six.
  server.Refuse<EquipWearRequest>();
  TapQuick(1);
  host::Settle();
  server.Reply<EquipWearRequest>({});
  EXPECT_EQ(Buttons(), "loc_hero_equipment_quick_take_off loc_hero_equipment_quick_take_on");
  // Drops the refused request as well, so that the changes below come from the second attempt
  // alone.
  Forget();
  TapQuick(1);
  host::Settle();
  EXPECT_EQ(Sent(), (Changes{{1, "1>0"}, {2, "12>0"}, {3, "3>0"}, {4, "11>0"}, {5, "5>0"}, {6, "14>0"}}));
  TapQuick(1);
  EXPECT_EQ(Messages(), Texts{"loc_hero_equipment_none_to_take_off_tips"});
  gEquipData.equips.clear();
  PostEvent(EVENT_TYPE::e_event_type_hero_equip_change);
  // With no pieces left the take-off button disappears and the other one points to where pieces
  // come from.
  EXPECT_EQ(Buttons(), "loc_elite_comp_source_route");
}

TEST_F(EquipTabTest, APieceIsComparedWithTheWornOne) {
  Make(1, 901, 9, kPlain, 1);
  Make(2, 901, 1, kLearns, 1);
  Enter();
  // Index 0 is the hero's own piece 2, so index 1 is piece 1, which the other hero wears.
  TapPiece(1);
  ASSERT_TRUE(IsOpen("floating_window"));
  EXPECT_TRUE(Window("floating_window")->root->Find("equip_anim2"));
  Tap("btn", "2");
  host::Settle();
  // A single change swaps the pieces. The answer also has to clear the slot of the hero who wore
  // piece 1, or two heroes would hold it.
  EXPECT_EQ(Sent(), (Changes{{1, "2>1"}}));
  EXPECT_EQ(GetHeroDataByHeroId(kPlain)->equips[1], 0);
  EXPECT_EQ(GetHeroDataByHeroId(kLearns)->equips[1], 1);
  // Piece 1 now leads the list as the worn one, so the same button takes it off.
  TapPiece(0);
  Forget();
  Tap("btn", "2");
  EXPECT_EQ(Sent(), (Changes{{1, "1>0"}}));
}

TEST_F(EquipTabTest, SixGoodPiecesResonate) {
  // All six slots are filled, five with quality 5 and the last with quality 3.
  for (int slot = 1; slot <= 6; ++slot) Make(slot, 901, 1, kLearns, slot, slot == 6 ? 3 : 5);
  Enter();
  EXPECT_EQ(Button("resonate")->getSkin(), "purple");
  Tap("resonate");
  EXPECT_TRUE(IsOpen("floating_window"));
  Close("floating_window");
  Tap("jiacheng");
  EXPECT_TRUE(IsOpen("floating_window"));
  // The slot is emptied directly in the record, so the event is needed for the button to fall back
  // to its initial look.
  GetHeroDataByHeroId(kLearns)->equips[6] = 0;
  PostEvent(EVENT_TYPE::e_event_type_hero_equip_change);
  EXPECT_EQ(Button("resonate")->getSkin(), "initial");
}

}  // namespace
