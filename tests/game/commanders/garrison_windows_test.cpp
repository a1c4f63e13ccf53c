// The garrison's slots, and the choice of a commander for one.
#include "game/commanders/windows/window_401_commander_garrison.h"
#include "game/commanders/windows/window_403_commander_garrison_select.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/heroes/hero_messages.h"
#include "host/platform.h"
#include "tests/game/commanders/garrison_fixture.h"

namespace {

using Entries = std::vector<std::pair<std::int64_t, std::int64_t>>;

// Turns a group into pairs, which the test macros can compare. The order is kept, so entries that
// change places fail a test.
Entries List(const std::vector<GarrisonSlotEntry>& group) {
  Entries list;
  for (const auto& entry : group) list.emplace_back(entry.index, entry.heroId);
  return list;
}

// Adds the tables that the two windows draw from to those of the fixture. Only commander 1 has a
// second skill, still locked, and a friend. Texts without a definition show their keys, which the
// tests compare.
class CommanderGarrisonWindowsTest : public CommanderGarrisonTest {
 protected:
  CommanderGarrisonWindowsTest() {
    Config("ct_commander_level",
           "id,level,ability1_type,ability1_number:float,ability2_type,ability2_number:float\n1,1,1,5,2,2.5\n"
           "2,1,1,1,0,0\n3,1,1,1,0,0");
    Config("ct_commander_stage",
           "id,stage,skill1_id,skill1_unlock,skill2_id,skill2_unlock\n1,0,71,1,72,0\n2,0,71,1,0,0\n3,0,71,1,0,0");
    Config("ct_commander_attribute", "id,skin\n1,attack.png\n2,health.png");
    Config("ct_commander_skill", "id,icon,skill_desc_params\n70,old.png,\n71,fire.png,\n72,dig.png,");
    Text("loc_commander_level", "Lv{0}");
  }

  // Cards and Rows find their list anew at each call, so they work after a window was closed and
  // opened again; the window has to be open.
  Ref<GUIScrollSlider> Cards() { return ListIn(Window("commander_garrison")->root->At("slider")); }
  Ref<GUIScrollSlider> Rows() { return ListIn(Window("commander_garrison_select")->root->At("slider")); }
  void TapTab(int type) {
    const std::string number = std::to_string(type);
    Tap(Window("commander_garrison")->root->At("tag_anim" + number + "/tag_btn" + number));
  }
  // An empty string stands for a hidden badge, whatever number its label still holds.
  std::string Badge(const char* tab) {
    const auto point = Window("commander_garrison")->root->At(tab)->At("reddot");
    return point->isVisible() ? point->At("num_label")->getString() : "";
  }
  static std::vector<std::string> Names(const Ref<GUIScrollSlider>& list) {
    std::vector<std::string> names;
    for (int row = 0; row < list->GetRowCount(); ++row) {
      names.push_back(list->ShowRow(row)->At("name_label")->getString().substr(14));  // loc_hero_name_
    }
    return names;
  }
};

TEST_F(CommanderGarrisonWindowsTest, ACommanderIsPostedAndReplaced) {
  Open("commander_garrison");
  EXPECT_EQ(Cards()->ShowRow(0)->getSkin(), "unlocking_skill");
  EXPECT_EQ(Badge("tag_anim1"), "2");
  Tap(ButtonAt(Cards()->ShowRow(0), "zhushou"));
  // Commander 2 has quality 4; 3 and 1 both have 3, but 5 stars against 2. Commanders 4 and 5 are
  // of other types, and 9 is unknown.
  EXPECT_EQ(Names(Rows()), (std::vector<std::string>{"2", "3", "1"}));  // by quality, then by stars

  // Nothing changes until the server has agreed.
  server.Refuse<HeroRebornInfoRequest>();
  Tap(Rows()->ShowRow(2)->At("garrison_btn"));
  Settle();
  EXPECT_TRUE(IsOpen("commander_garrison_select"));
  EXPECT_FALSE(IsGarrisonByHeroId(1));

  // An empty answer is enough for consent: the new groups come from what the window has sent.
  server.Reply<HeroRebornInfoRequest>({});
  Forget();
  Tap(Rows()->ShowRow(2)->At("garrison_btn"));
  Settle();
  EXPECT_FALSE(IsOpen("commander_garrison_select"));
  EXPECT_EQ(List(gPlayerData.garrisonInfo.attackGroup), (Entries{{11, 1}}));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_building_main_update_garrison_bubble), 1);
  EXPECT_EQ(SoundManager.played.back(), ENUM_SOUND_INDEX::MUSIC_HERO_GARRISON);
  // Slot 12 is the one open slot left, so 1 is shown though commanders 2 and 3 are both free.
  EXPECT_EQ(Badge("tag_anim1"), "1");
  const auto card = Cards()->ShowRow(0);
  EXPECT_EQ(card->getSkin(), "unlocked_skill");
  EXPECT_EQ(card->At("background")->getSkin(), "usa");
  const auto& shown = card;
  EXPECT_EQ(shown->At("name_label")->getString(), "Lv1 loc_hero_name_1+0");
  EXPECT_EQ(shown->At("attribute1/label")->getString(), "loc_commander_attribute_1 +5.0%");
  EXPECT_EQ(shown->At("attribute2/label")->getString(), "loc_commander_attribute_2 +2.5%");
  // Skill 1 is unlocked, skill 2 has an ID but unlock 0 and turns grey, and skill 3 has no entry,
  // so its place is hidden.
  EXPECT_EQ(shown->At("skill1")->getSkin(), "skill");
  EXPECT_EQ(shown->At("skill2")->getSkin(), "skill_gray");
  EXPECT_FALSE(shown->At("skill3")->isVisible());
  EXPECT_EQ(shown->At("friendship_anim")->getSkin(), "notactive");

  // Another one takes his place: he is free again, and the other groups stay as they were.
  UpdatePlayerGarrisonInfo({.attackGroup = {{12, 3}, {11, 1}}, .productionGroup = {{31, 5}}});
  Tap(ButtonAt(card, "confirm"));
  // Commanders 3 and 1 are posted, 1 even in the very slot to be filled, so 2 is the one choice.
  EXPECT_EQ(Names(Rows()), std::vector<std::string>{"2"});
  Tap("shangzhen");
  Settle();
  const CommanderGarrisonInfo sent = server.Sent<HeroRebornInfoRequest>().back().garrisonInfo.value();
  // The request carries the whole garrison, with the replaced entry kept in its place: {12, 3}
  // stays first and {11, 1} becomes {11, 2}.
  EXPECT_EQ(List(sent.attackGroup), (Entries{{12, 3}, {11, 2}}));
  EXPECT_EQ(List(sent.productionGroup), (Entries{{31, 5}}));
  EXPECT_FALSE(IsGarrisonByHeroId(1));
}

TEST_F(CommanderGarrisonWindowsTest, AnAnswerCountsWithoutItsWindow) {
  Open(CommanderGarrisonSelectParam{.garrisonType = 2, .garrisonId = 21});
  // The answer is held back until the window is gone; the posting must then be stored without the
  // window's help. Commander 4 is the sole one of type 2, so the first button posts him.
  server.Hold<HeroRebornInfoRequest>();
  Tap("shangzhen");
  Window("commander_garrison_select")->GoBack();
  server.Release<HeroRebornInfoRequest>();
  Settle();
  EXPECT_EQ(List(gPlayerData.garrisonInfo.defenseGroup), (Entries{{21, 4}}));
}

TEST_F(CommanderGarrisonWindowsTest, OnlySkillsThatThereAreCanBeTapped) {
  // The icons lie beside the areas that take the taps.
  Layout(R"({"ui_select_commander_res_btn.ani": {"nodes": {
      "area1": {"button": "skill", "id": "2", "face": "icon1"}, "icon1": {},
      "area2": {"button": "jiban", "face": "icon2"}, "icon2": {}}}})");
  Open(CommanderGarrisonSelectParam{.garrisonType = 1, .garrisonId = 11});
  // Row 0 is commander 2, with skill2_id 0 and no friendship skill; row 2 is commander 1, who has
  // both. His second skill is locked, yet its area can still be tapped.
  for (const char* type : {"skill", "jiban"}) {
    EXPECT_FALSE(ButtonAt(Rows()->ShowRow(0), type)->isVisible()) << type;
    EXPECT_TRUE(ButtonAt(Rows()->ShowRow(2), type)->isVisible()) << type;
  }
}

TEST_F(CommanderGarrisonWindowsTest, ThePagesFollowTheTabs) {
  Open(CommanderGarrisonParam{3});
  EXPECT_EQ(Cards()->ShowRow(0)->At("desc_label")->getString(), "never: 1");
  TapTab(2);
  EXPECT_EQ(Cards()->ShowRow(0)->getSkin(), "unlocking_defense");
  TapTab(2);
  TapTab(1);
  EXPECT_EQ(Cards()->GetRowCount(), 3);
  // No slot of type 2 remains, so its page is empty and the badge hides.
  Define(1, "11,1,1,1");
  TapTab(2);
  EXPECT_EQ(Cards()->GetRowCount(), 0);
  EXPECT_EQ(Badge("tag_anim2"), "");
}

TEST_F(CommanderGarrisonWindowsTest, ALockedSlotLeadsToItsCondition) {
  const struct {
    int kind, event;
  } cases[] = {{1, EVENT_TYPE::e_event_type_garrison_guide_task},
               {2, EVENT_TYPE::e_event_trigger_action_move_and_select_building},
               {3, EVENT_TYPE::e_event_type_task_focus_world_map_button},
               {4, EVENT_TYPE::e_event_type_garrison_guide_task},
               {5, 0}};
  for (const auto& [kind, event] : cases) {
    SCOPED_TRACE(kind);
    // 999 is out of reach for each kind, so the single slot is locked. Kinds 1 to 4 close the
    // window and lead elsewhere; kind 5 just shows its condition and stays.
    Define(1, "11,1," + std::to_string(kind) + ",999");
    Open("commander_garrison");
    Forget();
    Tap("jiesuo");
    EXPECT_EQ(IsOpen("commander_garrison"), kind == 5);
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_garrison_unlock_jump), kind == 5 ? 0 : 1);
    if (event != 0) EXPECT_EQ(CountPosted(event), 1);
  }
  EXPECT_EQ(Messages(), std::vector<std::string>{"999 trophies"});
}

TEST_F(CommanderGarrisonWindowsTest, SkillsHaveTheirTips) {
  // Commander 2 is the friend of 1, so posting both makes skill 70 active.
  UpdatePlayerGarrisonInfo({.attackGroup = {{11, 1}, {12, 2}}});
  Open("commander_garrison");
  const auto card = Cards()->ShowRow(0);
  const struct {
    Ref<Node> button;
    std::string name, skin, badge;
  } cases[] = {
      {card->At("skill1/skill_btn"), "71", "activated", ""},
      {card->At("skill2/skill_btn"), "72", "not_activated", "loc_commander_friendship_disabled"},
      {ButtonAt(card, "fetters"), "70", "activated", "loc_commander_friendship_enabled"},
  };
  for (const auto& [button, name, skin, badge] : cases) {
    SCOPED_TRACE(name);
    Tap(button);
    ASSERT_TRUE(IsOpen("floating_window"));
    const auto tip = Window("floating_window")->root;
    EXPECT_EQ(tip->At("name_label")->getString(), "loc_hero_skill_name_" + name);
    EXPECT_EQ(tip->At("activation_anim")->getSkin(), skin);
    EXPECT_EQ(tip->At("activation_anim/activation_label")->getString(), badge);
    EXPECT_GE(tip->getPosition().x, 245);
    // Closes the tip, so that the next IsOpen speaks of a new one.
    Window("floating_window")->GoBack();
  }
}

}  // namespace
