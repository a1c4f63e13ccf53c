// A commander's details, and how experience items raise him.
#include "game/commanders/windows/window_400_heroes_growth.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/heroes/hero_messages.h"
#include "game/items/items.h"
#include "host/platform.h"
#include "tests/game/commanders/garrison_fixture.h"

namespace {

using Counts = std::vector<std::int64_t>;  // of the four experience items

// Uses tables small enough to reckon by hand: commander 1 needs 1000, 50 and 450 experience for
// levels 2, 3 and 4, 1500 in all, and the four items are worth 100, 300, 0 and 5000. Only he is
// owned; a test that wants items calls Hold.
class CommanderGrowthTest : public CommanderGarrisonTest {
 protected:
  CommanderGrowthTest() {
    TD.Reset(false);
    Config("ct_battle_config", "id,value\n218,1");
    Config("ct_commander_garrison", "id,type,unlock,unlock_para\n11,1,1,1\n12,1,1,1");
    Config("ct_new_commander",
           "commander_id,type,nation,quality,star,level,stage,friendship_skill,friendship_member\n1,1,1,3,2,4,2,70,2\n"
           "2,1,7,4,1,4,2,0,");
    Config("ct_commander_level",
           "id,level,levelup_exp,ability1_type,ability1_number:float,ability2_type,ability2_number:float\n"
           "1,1,1000,1,1.5,0,0\n1,2,50,1,2,0,0\n1,3,450,1,3,0,0\n1,4,0,1,4,0,0\n2,4,0,1,4,2,8");
    Config("ct_commander_stage",
           "id,stage,quality,skill1_id,skill1_unlock,skill2_id,skill2_unlock\n1,0,1,71,1,72,0\n1,1,3,71,1,72,1\n"
           "2,2,1,71,1,0,0");
    Config("ct_commander_attribute", "id,skin\n1,attack.png\n2,health.png");
    Config("ct_commander_skill", "id,skill_desc_params\n70,\n71,\n72,");
    Config("ct_item", "ID,item_para1\n130110001,100\n130120001,300\n130130001,0\n130140001,5000");
    Text("loc_commander_level", "Lv{0}");
    Text("loc_common_attribute_upgrade", "{0} to {1}");
    Text("loc_commander_garrison_skills_unlock_tips", "rank {0}");
    Own({1});
    // Grants newLevel_ and 7 experience, whatever items were sent; tests set newLevel_ before they
    // tap.
    server.On<HeroLevelUpRequest>([this](const HeroLevelUpRequest& request) {
      return HeroReply{.heroInfo = MakeRef(CommanderRecord{request.heroId, newLevel_, 0, 7})};
    });
  }

  // Counts follow the order of kExpBooks; a kind with 0 gets no record at all.
  static void Hold(const Counts& counts, int status = 0) {
    std::vector<Ref<ItemRecord>> items;
    for (std::size_t i = 0; i < counts.size(); ++i) {
      if (counts[i] > 0) items.push_back(MakeRef(ItemRecord{kExpBooks[i], counts[i], status}));
    }
    UpdatePlayerItems(std::move(items));
  }
  static Counts Held() {
    Counts counts;
    for (const std::int64_t item : kExpBooks) counts.push_back(GetItemNum(item));
    return counts;
  }
  Ref<Node> Right() { return Window("heroes_growth")->root->At("right_anim"); }

  int newLevel_ = 2;
};

TEST_F(CommanderGrowthTest, TheSmallItemsAreUsedFirst) {
  // A level takes small items first, then rounds up with the next kind: 5 of 100 leave 500
  // missing, which takes 2 of 300. The way to the top carries surplus over: from 560, ten of 100
  // make 1560, enough for all 1500, so the item of 300 stays. From 60, ten of 100 reach 1060,
  // where the 60 left over pay for level 3, and the 300 is used towards level 4.
  const struct {
    const char* name;
    std::int64_t exp;
    Counts held;
    const char* button;
    // With nothing missing, the request still names the first kind, with a count of 0.
    std::vector<std::pair<int, std::int64_t>> used;  // kinds and counts
  } cases[] = {
      {"one kind", 0, {15, 0, 0, 0}, "shengji", {{0, 10}}},
      {"two kinds", 0, {5, 5, 0, 0}, "shengji", {{0, 5}, {1, 2}}},
      {"too few", 0, {5, 1, 0, 0}, "shengji", {{0, 5}, {1, 1}}},
      {"to the top", 0, {40, 0, 0, 0}, "zidongshengji", {{0, 15}}},
      {"one was worth three levels", 0, {0, 0, 0, 3}, "zidongshengji", {{3, 1}}},
      {"the rest covers a level", 60, {10, 1, 0, 0}, "zidongshengji", {{0, 10}, {1, 1}}},
      {"some levels need none", 560, {10, 1, 0, 0}, "zidongshengji", {{0, 10}}},
      {"nothing is missing", 1000, {3, 0, 0, 0}, "shengji", {{0, 0}}},
      {"worthless ones stay", 0, {1, 0, 9, 1}, "shengji", {{0, 1}, {3, 1}}},
  };
  for (const auto& [name, exp, held, button, used] : cases) {
    SCOPED_TRACE(name);
    UpdatePlayerHeroes({MakeRef(CommanderRecord{.heroId = 1, .level = 1, .exp = exp})});
    Hold(held);
    Open("heroes_growth");
    // The first tap moves from the details to the page for raising, where a button of the same
    // name spends the items.
    Tap("shengji");
    Tap(button);
    Settle();
    std::vector<std::pair<int, std::int64_t>> sent;
    Counts left = held;
    const HeroLevelUpRequest request = server.Sent<HeroLevelUpRequest>().back();
    for (const ItemRecord& item : request.items) {
      const auto kind = std::ranges::find(kExpBooks, item.itemId) - kExpBooks.begin();
      sent.emplace_back(kind, item.count);
      left[kind] -= item.count;
    }
    EXPECT_EQ(sent, used);
    EXPECT_EQ(Held(), left);
    Window("heroes_growth")->GoBack();
  }
}

TEST_F(CommanderGrowthTest, ARefusalGivesTheItemsBack) {
  Hold({5, 8, 0, 0}, 1);
  Open(CommanderGrowthParam{1});
  Tap("shengji");
  server.Refuse<HeroLevelUpRequest>();
  Tap("shengji");
  // The items are taken at the tap, before any answer: 5 of 100 and 2 of 300 for the missing 1000.
  EXPECT_EQ(Held(), (Counts{0, 6, 0, 0}));
  Settle();
  EXPECT_EQ(Held(), (Counts{5, 8, 0, 0}));
  // The first kind was used up entirely, so its status has to come back along with the count.
  EXPECT_EQ(GetItemData(kExpBooks[0])->status, 1);
  EXPECT_EQ(GetHeroData(1)->level, 1);
}

TEST_F(CommanderGrowthTest, ItemsStayUsedWhenTheAnswerTellsNothing) {
  // A garbled answer, a lost one and an empty one leave open whether the server has used the
  // items, so nothing is given back, unlike after a refusal.
  const std::function<void()> answers[] = {
      [] { server.Garble<HeroLevelUpRequest>(); }, [] { server.Lose<HeroLevelUpRequest>(); },
      [] { server.Reply<HeroLevelUpRequest>({}); }};
  for (const auto& spoil : answers) {
    Hold({5, 8, 0, 0}, 1);
    Open(CommanderGrowthParam{1});
    Tap("shengji");
    spoil();
    Tap("shengji");
    Settle();
    EXPECT_EQ(Held(), (Counts{0, 6, 0, 0}));
    EXPECT_EQ(Right()->At("prop_anim1")->getSkin(), "hui");
    Window("heroes_growth")->GoBack();
  }
}

TEST_F(CommanderGrowthTest, WithoutItemsTheGreyButtonsWarn) {
  Open("heroes_growth");
  Tap("shengji");
  EXPECT_EQ(Right()->At("shengji_button2")->getSkin(), "greyx2");
  EXPECT_NE(Right()->At("shengji_button1")->getSkin(), "greyx2");  // that of the details
  // Both buttons of this page stop on the spot: each leaves a message, and no request goes out.
  Tap("shengji");
  Tap("zidongshengji");
  EXPECT_EQ(Messages(), (std::vector<std::string>(2, "loc_commander_item_not_enough")));
  EXPECT_EQ(server.CountSent<HeroLevelUpRequest>(), 0);
}

TEST_F(CommanderGrowthTest, ALevelIsShownAndCelebrated) {
  Hold({20, 0, 0, 0});
  const auto window = Open("heroes_growth");
  EXPECT_EQ(LabelOf(window, "right_anim/lv_label"), "Lv1");
  EXPECT_FALSE(Right()->At("attribute_anim2")->isVisible());
  Tap("shengji");
  EXPECT_EQ(LabelOf(window, "right_anim/lv_label"), "Lv1 to 2");
  EXPECT_EQ(LabelOf(window, "right_anim/attribute_anim1/number_label"), "+1.5%{T=rich/arrow_left_yellow_13.png}+2%");
  // Effects are added as children of the root, so the count tells whether a celebration is
  // running.
  const std::size_t parts = window->root->getChildren().size();
  newLevel_ = 1;  // it wasn't enough
  Tap("shengji");
  Settle();
  EXPECT_EQ(LabelOf(window, "right_anim/exp_label"), "7/1000");
  EXPECT_EQ(window->root->getChildren().size(), parts);

  newLevel_ = 4;
  Tap("shengji");
  // Goes on in steps until the effects appear, since they are gone again after Run(3).
  host::Run(0.05);
  while (window->root->getChildren().size() == parts) Step();
  EXPECT_EQ(window->root->getChildren().size(), parts + 2);
  EXPECT_EQ(window->root->getChildren().back()->getSkin(), "skill1");
  EXPECT_EQ(SoundManager.played.back(), ENUM_SOUND_INDEX::MUSIC_HERO_LEVELUP);
  EXPECT_EQ(Right()->getCurrentAnimation(), "details");  // there is no higher level
  EXPECT_FALSE(Right()->At("shengji_button1")->isVisible());
  Run(3);
  EXPECT_EQ(window->root->getChildren().size(), parts);
}

TEST_F(CommanderGrowthTest, AnAnswerCountsWithoutItsWindow) {
  Hold({10, 0, 0, 0});
  Open("heroes_growth");
  Tap("shengji");
  // Held so that the window is gone by the time of the answer; the record must change all the
  // same. All ten items were taken at the tap.
  server.Hold<HeroLevelUpRequest>();
  Tap("shengji");
  Window("heroes_growth")->GoBack();
  server.Release<HeroLevelUpRequest>();
  Settle();
  EXPECT_EQ(GetHeroData(1)->level, 2);
  EXPECT_EQ(Held(), (Counts{0, 0, 0, 0}));
}

TEST_F(CommanderGrowthTest, FriendsHaveToStandInTheGarrisonWithHim) {
  const auto window = Open("heroes_growth");
  const auto badge = Right()->At("friendship_anim/activation_anim");
  const auto garrison = [](std::vector<GarrisonSlotEntry> entries) {
    UpdatePlayerGarrisonInfo({.attackGroup = std::move(entries)});
    // The open window is told by this event, which has to follow the new data.
    PostEvent(EVENT_TYPE::e_event_type_commander_garrison_success);
  };
  const auto redPoint = Right()->At("btn_anim3/reddot");
  EXPECT_TRUE(redPoint->isVisible());
  // The friend alone isn't enough: 1 has to be posted himself. His red point goes once he is.
  garrison({{11, 2}});
  EXPECT_EQ(badge->getSkin(), "not_activated");
  garrison({{11, 2}, {12, 1}});
  EXPECT_EQ(badge->getSkin(), "activated");
  EXPECT_FALSE(redPoint->isVisible());
  Tap("skill", "2");
  // Skill 2 is locked at stage 0 and unlocks at stage 1, whose quality is 3.
  EXPECT_EQ(Window("floating_window")->root->At("activation_anim/activation_label")->getString(), "rank 3");
}

TEST_F(CommanderGrowthTest, WhoIsNotOwnedIsShownAsHeWillBe) {
  const auto window = Open(CommanderGrowthParam{2});
  // His level and stage come from his row in ct_new_commander, 4 and 2. At stage 2 his first skill
  // is unlocked, hence the plain skin below.
  EXPECT_EQ(LabelOf(window, "right_anim/lv_label"), "Lv4");
  EXPECT_FALSE(Right()->At("shengji_button1")->isVisible());
  EXPECT_FALSE(Right()->At("shengjie_button")->isVisible());
  EXPECT_FALSE(Right()->At("friendship_anim")->isVisible());
  EXPECT_EQ(Right()->At("skill_anim1")->getSkin(), "skill");
}

TEST_F(CommanderGrowthTest, OnlySkillsThatThereAreHaveTips) {
  // The icons lie beside the areas that take the taps.
  Layout(R"({"ui_specifics_commander.ani": {"nodes": {
      "area1": {"button": "skill", "id": "2", "face": "icon1"}, "icon1": {},
      "area2": {"button": "jiban", "face": "icon2"}, "icon2": {}}}})");
  // Commander 1 has skill 72 and friendship skill 70; 2 has 0 for both, so his taps open nothing.
  for (const std::int64_t commander : {1, 2}) {
    Open(CommanderGrowthParam{commander});
    for (const char* type : {"skill", "jiban"}) {
      Tap(type);
      EXPECT_EQ(IsOpen("floating_window"), commander == 1) << type;
      // A tip left open would make the next check true by itself.
      if (IsOpen("floating_window")) Window("floating_window")->GoBack();
    }
  }
}

}  // namespace
