// The list of commanders, and how they are recruited and promoted.
#include "game/commanders/windows/window_400_heroes_growth.h"
#include "game/common/enums.h"
#include "game/heroes/hero_messages.h"
#include "tests/game/commanders/garrison_fixture.h"

namespace {

constexpr std::int64_t kShards = 900;  // and the ID of the commander

// Replaces the fixture's commanders by six, of whom 1 to 3 are owned, 4 has just enough shards to
// be recruited, 5 lacks one and 6 has none.
class CommanderListTest : public CommanderGarrisonTest {
 protected:
  CommanderListTest() {
    TD.Reset(false);
    Config("ct_battle_config", "id,value\n218,1");
    Config("ct_new_commander",
           "commander_id,type,nation,quality,star,level,stage,icon\n1,1,1,2,2,20,2,h1\n2,1,7,4,1,20,2,h2\n"
           "3,2,1,1,1,20,2,h3\n4,2,1,3,1,20,2,h4\n5,2,1,4,1,20,2,h5\n6,3,1,4,1,30,2,h6");
    std::string stages =
        "id,stage,quality,item_id,item_num,skill1_id,skill1_unlock,skill2_id,skill2_unlock,"
        "skill3_id,skill3_unlock,skill4_id,skill4_unlock";
    std::string items = "ID,item_quality";
    // Each commander pays with an item of his own: 30 to be recruited, 10 for stage 1 and 20 for
    // stage 2. Skills 71 to 73 unlock at stage 1 and 74 at stage 2, so each promotion has
    // something new to show.
    for (int id = 1; id <= 6; ++id) {
      const std::string item = std::to_string(kShards + id), key = "\n" + std::to_string(id);
      stages += key + ",0,1," + item + ",30,71,0,72,0,73,0,74,0" + key + ",1,2," + item + ",10,71,1,72,1,73,1,74,0" +
                key + ",2,3," + item + ",20,71,1,72,1,73,1,74,1";
      items += "\n" + item + ",3";
    }
    Config("ct_commander_stage", stages);
    Config("ct_item", items);
    Config("ct_commander_skill", "id,skill_desc_params\n71,\n72,\n73,\n74,");
    UpdatePlayerHeroes({Make(1, 10), Make(2, 10), Make(3, 12)});
    Hold({{4, 30}, {5, 29}});
    server.On<HeroStarUpRequest>([](const HeroStarUpRequest& request) {
      return HeroGrownReply{.heroInfo = Make(request.heroId.value(), 1)};
    });
    // Raises the stage that the player data holds at that moment, so the commander must be owned:
    // GetHeroData has to find him.
    server.On<HeroStageUpRequest>([](const HeroStageUpRequest& request) {
      const std::int64_t id = request.heroId.value();
      return HeroStageUpReply{.heroInfo = Make(id, 10, GetHeroData(id)->stage + 1)};
    });
  }

  static Ref<CommanderRecord> Make(std::int64_t id, int level, int stage = 0) {
    return MakeRef(CommanderRecord{.heroId = id, .level = level, .stage = stage});
  }
  static void Hold(const std::vector<std::pair<int, std::int64_t>>& shards) {
    std::vector<Ref<ItemRecord>> items;
    for (const auto& [id, count] : shards) items.push_back(MakeRef(ItemRecord{kShards + id, count}));
    UpdatePlayerItems(std::move(items));
  }
  static std::int64_t Held(int id) { return GetItemNum(kShards + id); }

  Ref<GUIScrollSlider> List() const { return ListIn(Window("heroes_growth")->root->At("left_anim/slider")); }
  // The list from top to bottom: heads by their pictures, the selected one in brackets, and headers.
  std::string Heads() const {
    std::string text;
    // Rows hold one or two heads; a row without head_anim1 is a header. A half-filled row hides
    // its second head, which is skipped. The Push animation marks the selection, so three owned
    // commanders with 3 selected read as [h3] h2 h1.
    for (int i = 0; i < List()->GetRowCount(); ++i) {
      const auto line = List()->ShowRow(i);
      if (!line->Find("head_anim1")) {
        text += "| ";
        continue;
      }
      for (const char* name : {"head_anim1", "head_anim2"}) {
        const auto head = line->At(name);
        if (!head->isVisible()) continue;
        const std::string& picture = head->At("head_card_icon")->getTextureName();
        text += (head->getCurrentAnimation() == "Push" ? "[" + picture + "]" : picture) + " ";
      }
    }
    return text;
  }
  void Select(int line, const char* head) { Tap(List()->ShowRow(line)->At(std::string(head) + "/marshal_button")); }
  std::string Right(const std::string& path) const {
    return Window("heroes_growth")->root->At("right_anim/" + path)->getString();
  }
  bool IsShown(const std::string& path) const {
    return Window("heroes_growth")->root->At("right_anim/" + path)->IsShown();
  }
};

TEST_F(CommanderListTest, CommandersStandInThreeSections) {
  const auto window = Open("heroes_growth");
  EXPECT_EQ(LabelOf(window, "left_anim/number_label"), "3");
  // By level first: 3 has 12, while 2 and 1 share 10. The bars stand before those who can be
  // recruited and before those who can't yet.
  EXPECT_EQ(Heads(), "[h3] h2 h1 | h4 | h6 h5 ");
  Tap("dropdown");
  Tap("sort", "2");
  EXPECT_FALSE(IsOpen("floating_window"));
  EXPECT_EQ(LabelOf(window, "left_anim/sort_label"), "loc_commander_order_quality");
  // The selection follows the commander, not the place: 3 stays selected as the last of his
  // section, since qualities 4, 2 and 1 put him behind 2 and 1.
  EXPECT_EQ(Heads(), "h2 h1 [h3] | h4 | h6 h5 ");
  Select(0, "head_anim2");
  EXPECT_EQ(Heads(), "h2 [h1] h3 | h4 | h6 h5 ");

  // Each opening starts at the requested commander, in the order that the player has chosen.
  Open(CommanderGrowthParam{6});
  EXPECT_EQ(Heads(), "h2 h1 h3 | h4 | [h6] h5 ");
  EXPECT_EQ(Right("progress_label"), "0/30");
  Tap("bukezhaomu");
  EXPECT_TRUE(IsOpen("heroes_recruit"));
}

TEST_F(CommanderListTest, OpeningJumpsToTheOneAskedFor) {
  std::vector<Ref<CommanderRecord>> many;
  std::string rows = "commander_id,type,nation,quality,level,stage,icon";
  // Levels fall from 43 to 4 as IDs rise, so 37 is the 31st of the list, at index 30. Two heads
  // share a row, which puts him first in row 15.
  for (int id = 7; id <= 46; ++id) {
    rows += "\n" + std::to_string(id) + ",1,1,1,20,2,h" + std::to_string(id);
    many.push_back(Make(id, 50 - id));
  }
  Config("ct_new_commander", rows);
  UpdatePlayerHeroes(std::move(many));
  Open(CommanderGrowthParam{37});
  // GetItem, unlike ShowRow, doesn't bring a row into being: row 0 is far above the visible part
  // and so has no node.
  EXPECT_FALSE(List()->GetItem(0));
  ASSERT_TRUE(List()->GetItem(15));
  EXPECT_EQ(List()->GetItem(15)->At("head_anim1")->getCurrentAnimation(), "Push");
}

TEST_F(CommanderListTest, ARecruitIsPaidAndPresented) {
  Open(CommanderGrowthParam{4});
  EXPECT_FALSE(IsShown("btn_anim3/bukezhaomu_button"));
  // Neither a refusal nor an answer without a commander may cost shards.
  server.Refuse<HeroStarUpRequest>();
  Tap("zhaomu");
  Settle();
  server.Reply<HeroStarUpRequest>({});  // neither hero nor commander
  Tap("zhaomu");
  Settle();
  EXPECT_EQ(Held(4), 30);
  EXPECT_FALSE(GetHeroData(4));

  // Reply has replaced the constructor's handler, so a proper one is needed again.
  server.On<HeroStarUpRequest>([](const HeroStarUpRequest& request) {
    return HeroGrownReply{.heroInfo = Make(request.heroId.value(), 1)};
  });
  server.Hold<HeroStarUpRequest>();
  Tap("zhaomu");
  server.Release<HeroStarUpRequest>();
  Settle();
  EXPECT_EQ(Held(4), 0);
  // With 4 gone from the middle section, its bar vanishes too. He joins the owned ones at level 1,
  // behind the others, and stays selected.
  EXPECT_EQ(Heads(), "h3 h2 h1 [h4] | h6 h5 ");
  EXPECT_FALSE(IsShown("shard_anim"));
  ASSERT_TRUE(IsOpen("heroes_show"));
  EXPECT_EQ(LabelOf(Window("heroes_show"), "right/name_label"), "loc_hero_name_4");
  Tap("skill", "3");
  EXPECT_EQ(Window("floating_window")->root->At("name_label")->getString(), "loc_hero_skill_name_73");
  TapOutside();
  Run(2);
  Tap("close_btn");
  EXPECT_FALSE(IsOpen("heroes_show"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_commander_recruit_shown), 1);
}

TEST_F(CommanderListTest, AStageIsPaidAndCelebrated) {
  Hold({{1, 30}});
  Open(CommanderGrowthParam{1});
  Tap("shengjie");
  EXPECT_EQ(Right("progress_label"), "30/10");
  EXPECT_EQ(Window("heroes_growth")->root->At("right_anim/progress_bar")->getContentSize().width, 152);
  // Stage 1 unlocks 71, 72 and 73 together; the last of them is shown, and the first skill button
  // leads to it.
  EXPECT_EQ(Right("skill_name_label"), "loc_hero_skill_name_73");
  Tap("skill", "1");
  EXPECT_EQ(Window("floating_window")->root->At("name_label")->getString(), "loc_hero_skill_name_73");
  TapOutside();
  Tap("jinjie");
  Settle();
  EXPECT_EQ(Right("progress_label"), "20/20");  // what the next one costs
  ASSERT_TRUE(IsOpen("heroes_stage_up"));
  EXPECT_EQ(LabelOf(Window("heroes_stage_up"), "desc_label"), "loc_hero_skill_name_73");
  TapOutside();
  // Neither a tap outside nor the back key closes the celebration at first; after Run(2) a tap
  // does.
  WindowManager.PressBack();
  EXPECT_TRUE(IsOpen("heroes_stage_up"));
  Run(2);
  TapOutside();
  EXPECT_FALSE(IsOpen("heroes_stage_up"));

  // The answer is handled even without the window.
  server.Hold<HeroStageUpRequest>();
  Tap("jinjie");
  Window("heroes_growth")->GoBack();
  server.Release<HeroStageUpRequest>();
  Settle();
  EXPECT_EQ(Held(1), 0);
  EXPECT_EQ(GetHeroData(1)->stage, 2);
  EXPECT_TRUE(IsOpen("heroes_stage_up"));
}

TEST_F(CommanderListTest, TheWayOfRaisingFollowsTheSelected) {
  // One short of the 10 for stage 1, so the tap must warn and send nothing.
  Hold({{1, 9}});
  UpdatePlayerHeroes({Make(1, 10), Make(2, 10), Make(3, 12, 2)});
  Open(CommanderGrowthParam{1});
  Tap("shengjie");
  Tap("jinjie");
  EXPECT_EQ(Messages(), (std::vector<std::string>{"loc_commander_item_not_enough"}));
  EXPECT_EQ(server.CountSent<HeroStageUpRequest>(), 0);
  // Commander 2 has no shards, but the panel stays in its promotion view. For 3, at his last
  // stage, it has to go back to the details.
  Select(0, "head_anim2");  // he can rise, too
  EXPECT_EQ(Right("progress_label"), "0/10");
  Select(0, "head_anim1");  // he can't
  EXPECT_TRUE(IsShown("btn_anim3/zhushou_button"));
  EXPECT_FALSE(IsShown("shard_anim"));
}

TEST_F(CommanderListTest, AnEmptyWorldHasAnEmptyList) {
  // Without tables there is no commander to select, and the window must still open and close.
  TD.Reset(false);
  UpdatePlayerHeroes({});
  const auto window = Open("heroes_growth");
  EXPECT_EQ(List()->GetRowCount(), 0);
  EXPECT_EQ(LabelOf(window, "left_anim/number_label"), "0");
  Tap("back");
  EXPECT_FALSE(IsOpen("heroes_growth"));
}

}  // namespace
