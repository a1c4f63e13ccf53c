// The line-up before an arena fight: taps, drags, the rival's side, and what is sent at the end.
#include "game/arena/data_hero_arena.h"
#include "game/arena/hero_arena_messages.h"
#include "game/common/localization.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/embattle_messages.h"
#include "host/host.h"
#include "tests/fixture.h"

namespace {

// The constructor sets a small hero table and a rival, and the tests then go through Own and
// OpenWith, in that order, as the window is built from the heroes and the formation it finds.
// Slots count from 1, rows of the hero list from 0.
class BattleReadyTest : public GameTest {
 protected:
  BattleReadyTest() {
    // With the factors at 1 a hero's strength comes out as his hp, so the sums in the tests are
    // easy to follow: heroes 2 and 3 give 800 + 700 = 1500.
    Config("ct_hero",
           "id,type,quality,hp,hp_para,atk_count,true_cd\n1,3,1,900,1,1,1\n2,1,1,800,1,1,1\n3,2,1,700,1,1,1\n"
           "4,2,1,600,1,1,1\n5,1,1,500,1,1,1\n6,1,1,400,1,1,1");
    Text("loc_commander_battle_num", "{0} of {1}");
    Text("loc_commander_battle_my_ce", "mine {0}");
    Text("loc_commander_battle_op_ce", "his {0}");
    EnterScene();
    // The rival's slot 2 holds a default hero without a model. He is there on purpose: his head
    // must stay hidden, while slot 4 shows one.
    HeroArenaEntry rival;
    rival.player = MakeRef(PlayerSimpleRecord{.name = "Ben", .power = 1234});
    gHeroArenaData.rivalData = {
        .rivalConfigId = 2,
        .player = MakeRef<HeroArenaEntry>(rival),
        .heroes = {{2, {}}, {4, {.modelId = 3, .level = 7, .awaken = true}}}};
  }

  // Each hero has the ID of his model; copies are told apart by 100.
  void Own(const std::vector<std::int64_t>& heroes) {
    for (const std::int64_t id : heroes) {
      UpdateOneHeroData(MakeRef(HeroRecord{.heroId = id, .modelId = id % 100}));
    }
  }
  Ref<WindowBase> OpenWith(const HeroFormation& formation) {
    // The formation must be in place before the window opens. An old window is closed first, so a
    // test can call this several times and start afresh each time.
    gEmbattleData.attackList = formation;
    Close("hero_arena_battle_ready");
    window_ = Open("hero_arena_battle_ready");
    return window_;
  }

  // The slots as the board shows them: hero skins, and what stands on the free ones.
  Ref<Node> Slot(int slot) const { return window_->root->At("base_own" + ToText(slot)); }
  std::string Count() const { return LabelOf(window_, "number_label"); }
  Ref<Node> Card(int row) const { return ListIn(window_->root->At("slider"))->ShowRow(row)->At("hero_button"); }
  std::string CardState(int row) const {
    return ListIn(window_->root->At("slider"))->ShowRow(row)->At("state_label")->getString();
  }

  static Point Middle(const Ref<Node>& node) {
    const Rect box = node->GetWorldBoundingBox();
    return {box.x + box.width / 2, box.y + box.height / 2};
  }
  // The stop at {5, 5} takes the finger off the button, so the gesture is a drag and not a tap.
  // The skins are read before the release, because the marks on a slot under the finger are gone
  // after it.
  void Carry(const Ref<Node>& button, const Point& to) {
    host::TouchDown(Middle(button), button);
    host::TouchMove({5, 5});
    host::TouchMove(to);
    held_ = Skins();
    host::TouchUp();
  }
  // One letter for each slot, from 1 to 6: o is taken and i is free. While a hero is held over a
  // free slot it shows e, or p if five are already set and he would be the sixth.
  std::string Skins() const {
    std::string skins;
    for (int slot = 1; slot <= 6; ++slot) skins += Slot(slot)->getSkin().substr(0, 1);
    return skins;
  }
  // The line-up, as sent to the server.
  HeroFormation Saved() {
    // This has a side effect: the button saves the line-up and then asks for the fight as well.
    // The last request counts, and an empty formation means that none was sent.
    Tap("kaishi");
    Settle();
    const auto sent = server.Sent<SaveArenaFormationRequest>();
    return sent.empty() ? HeroFormation() : sent.back().heroes;
  }

  Ref<WindowBase> window_;
  std::string held_;  // the slots while the finger held the hero
};

TEST_F(BattleReadyTest, TapsFillTheFirstFreeSlotAndEmptyIt) {
  Own({1, 2, 3, 103});
  OpenWith({{2, 2}, {5, 3}, {6, 77}});  // the last one is gone
  EXPECT_EQ(Count(), "2 of 5");
  EXPECT_EQ(Skins(), "ioiioi");
  EXPECT_EQ(LabelOf(window_, "fight_label"), "mine 1500");
  // Hero 103 has the model of hero 3, who stands in slot 5, and a model may stand in the line-up
  // once.
  EXPECT_EQ(CardState(3), "loc_troops_setting_cannot_set");
  Tap(Card(3));
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_troops_setting_same_hero"});
  // Row 2 is hero 1: heroes 2 and 3 are in the line-up and so come before him, strong as he is. He
  // goes to slot 1, the lowest free one.
  Tap(Card(2));
  EXPECT_EQ(Skins(), "ooiioi");
  Tap(Slot(5)->At("hero_btn"));
  EXPECT_EQ(Count(), "2 of 5");
  Tap(Slot(5)->At("hero_btn"));  // nobody is there
  EXPECT_EQ(Saved(), (HeroFormation{{1, 1}, {2, 2}}));
  // The fight is asked for with the rivalConfigId of the rival set in the constructor.
  EXPECT_EQ(server.Sent<HeroArenaStartRequest>().at(0).id, 2);
}

TEST_F(BattleReadyTest, AtOnceTheStrongestComeThoseWhoDefendFirst) {
  Own({1, 2, 3, 4, 5, 6, 101});
  OpenWith({{6, 6}});
  Tap("yijian");
  EXPECT_EQ(Skins(), "oooooi");
  // The five strongest different models are 1 to 5, so 101, a copy of 1, and the weak 6 stay out.
  // Slots are filled by type, 2 before 1 before 3, and by strength within a type: 3 and 4, then 2
  // and 5, then 1. The old line-up is thrown away.
  EXPECT_EQ(Saved(), (HeroFormation{{1, 3}, {2, 4}, {3, 2}, {4, 5}, {5, 1}}));
}

TEST_F(BattleReadyTest, HeroesAreDragged) {
  Own({1, 2, 3, 4, 5, 6});
  OpenWith({{1, 1}, {2, 2}, {3, 3}, {4, 4}, {5, 5}});
  const auto slot = [this](int number) { return Slot(number)->At("hero_btn"); };
  EXPECT_EQ(Slot(6)->At("state_label")->getString(), "loc_troops_setting_full");

  Carry(Card(5), Middle(slot(6)));  // the sixth
  EXPECT_EQ(held_, "ooooop");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_commander_battle_full_atk_tips"});
  EXPECT_EQ(Skins(), "oooooi");
  // Hero 6 may come now, since hero 1 leaves for him and the count stays at five.
  Carry(Card(5), Middle(slot(1)));  // in place of another
  // Slot 2 still counts as taken while its hero is in the air. It is freed when he lands on slot
  // 6.
  Carry(slot(2), Middle(slot(6)));
  EXPECT_EQ(held_, "oooooe");
  EXPECT_EQ(Skins(), "oioooo");
  // A drop on a taken slot swaps the two, so hero 4 ends in slot 3 and hero 3 in slot 4.
  Carry(slot(3), Middle(slot(4)));
  // The list takes a hero out of the line-up, but a drop on no target, as at {5, 5} below, leaves
  // him where he was.
  Carry(slot(5), Middle(window_->root->At("slider")));
  EXPECT_EQ(Count(), "4 of 5");
  Carry(slot(4), {5, 5});
  EXPECT_EQ(Count(), "4 of 5");

  // Back where he came from: that is no tap.
  host::TouchDown(Middle(slot(1)), slot(1));
  // A tap on a taken slot empties it, so if this release counted as a tap, hero 6 would be lost
  // and the count would fall to 3.
  host::TouchMove({5, 5});
  host::TouchMove(Middle(slot(1)));
  host::TouchUp();
  EXPECT_EQ(Count(), "4 of 5");
  host::TouchDown(Middle(slot(1)), slot(1));
  host::TouchMove({5, 5});
  host::TouchCancel();
  EXPECT_EQ(Saved(), (HeroFormation{{1, 6}, {3, 4}, {4, 3}, {6, 2}}));
}

TEST_F(BattleReadyTest, TheRivalsSideIsComparedWithTheOwnOne) {
  Own({1, 2});
  OpenWith({{1, 1}});
  const auto root = window_->root;
  // Gives the slots with a visible head, then the label: "4 his 1234" is a head on slot 4 and the
  // power from the rival's record.
  const auto heads = [&] {
    std::string shown;
    for (int slot = 1; slot <= 6; ++slot) {
      if (root->At("head_anim/hero_head" + ToText(slot))->isVisible()) shown += ToText(slot);
    }
    return shown + " " + LabelOf(window_, "head_anim/fight_label");
  };
  EXPECT_EQ(heads(), "4 his 1234");
  Tap("chakan");
  EXPECT_EQ(heads(), "1 mine 900");
  EXPECT_EQ(root->At("base_enemy4")->getSkin(), "ordinary");
  EXPECT_EQ(root->At("base_enemy1")->getSkin(), "empty");
  // The list still works while the heads show the own side, and they follow at once: hero 2 joins
  // in slot 2, and 900 + 800 = 1700.
  Tap(Card(1));
  EXPECT_EQ(heads(), "12 mine 1700");
  Tap("chakan");
  EXPECT_EQ(Count(), "2 of 5");
  EXPECT_EQ(LabelOf(window_, "fight_label"), "mine 1700");
}

TEST_F(BattleReadyTest, OnlyAChangedLineUpIsSaved) {
  Own({1, 2});
  OpenWith({});
  Tap("kaishi");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_commander_battle_empty_atk_tips"});
  Tap("back");
  Tap("confirm");
  Settle();
  EXPECT_FALSE(IsOpen("hero_arena_battle_ready"));
  // Neither the refused start nor the way out sent anything, as the line-up was the same as at the
  // opening.
  EXPECT_EQ(server.CountSent<SaveArenaFormationRequest>(), 0);

  OpenWith({{1, 1}});
  server.Refuse<SaveArenaFormationRequest>();
  Tap(Card(1));
  for (const bool isKept : {true, false}) {  // it isn't saved yet, but he may go all the same
    Tap("back");
    Tap("confirm");
    Settle();
    EXPECT_EQ(IsOpen("hero_arena_battle_ready"), isKept);
  }
  // The second confirm tries to save again before it lets him go, so both rounds count.
  EXPECT_EQ(server.CountSent<SaveArenaFormationRequest>(), 2);

  OpenWith({{1, 1}});
  server.Reply<SaveArenaFormationRequest>({});
  Tap(Card(1));
  WindowManager.PressBack();  // asks as well
  Tap("confirm");
  Settle();
  EXPECT_FALSE(IsOpen("hero_arena_battle_ready"));
  // The shared formation takes over the new line-up once the server has accepted it.
  EXPECT_EQ(gEmbattleData.attackList, (HeroFormation{{1, 1}, {2, 2}}));
}

TEST_F(BattleReadyTest, TheFightIsAskedForOnce) {
  Own({1});
  OpenWith({{1, 1}});
  // The answer is held back so that the second tap falls into the wait. After the release the
  // button must work again, or an empty answer would leave the player stuck.
  server.Hold<HeroArenaStartRequest>();
  Tap("kaishi");
  Step();
  Tap("kaishi");  // impatient
  Settle();
  EXPECT_EQ(server.CountSent<HeroArenaStartRequest>(), 1);
  server.Release<HeroArenaStartRequest>();
  Settle();
  Tap("kaishi");  // the answer was empty
  Settle();
  EXPECT_EQ(server.CountSent<HeroArenaStartRequest>(), 2);
}

}  // namespace
