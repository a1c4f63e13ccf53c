/*
 * Drives the awakening tab of the hero window through taps and drags, and reads the result from
 * skins, labels and animation states. The configuration gives one hero three lines of seven nodes,
 * plus a skill that needs all the lines. Opening the tab draws the map; choosing a node shows its
 * details and price, and paying sends a request whose answer updates heroes and items and opens a
 * success window. The last test covers moving the map, both by finger and by choosing a node.
 */
#include "game/heroes/hero_growth.h"
#include "game/heroes/hero_weapon.h"
#include "game/items/award.h"
#include "host/ui/scroll_slider.h"
#include "tests/game/heroes/detail/hero_detail_fixture.h"

namespace {

struct AwakeTabTest : HeroDetailTest {
  AwakeTabTest() {
    Config(
        "ct_hero",
        "id,hero_id,quality,up_star,init_star,shard_exchange_1,shard_universal,is_awake,awake_star,awake_skill,"
        "exclusive_star,skill1_id,skill1_unlock_level,hp,atk,atk_count,true_cd,hp_para,atk_para,nation\n"
        "40,40,1,1,1,501,599,1,3,1,-1,71,1,1000,100,1,1,1,1,1\n41,41,1,1,1,501,599,1,3,0,-1,71,1,1000,100,1,1,1,1,1");
    // Each node costs 10 shards and the skill, stored as type 4, costs 20. The first line has five
    // attributes per node and the others one, which gives both a long and a short attribute list.
    std::string rows =
        "id,hero_id,type,level,icon,self_fragment_num,attribute_type,attribute_value,attribute_show,desc\n";
    for (int line = 1; line <= 3; ++line) {
      for (int level = 1; level <= 7; ++level) {
        const std::string id = std::to_string(line) + std::to_string(level);
        const char* attrs =
            line == 1 ? ",1093|1094|1106|9|8,10|5|3|2|1,0|0|0|1103|1,hp|atk|crit|slow|fast" : ",1093,10,0,hp";
        rows += id + ",40," + std::to_string(line) + "," + std::to_string(level) + ",i" + id + ".png,10" + attrs + "\n";
      }
    }
    Config("ct_hero_awake", rows + "41,40,4,1,,20,,,,skill_desc");
    Config("ct_hero_skill", "id,icon,type\n71,s.png,1");
    Text("skill_desc", "data = 'awake'");
  }
  // Star 3 is exactly the awake_star of the configuration, so awakening is open to this hero.
  Ref<HeroRecord> Enter(std::map<int, int> awakes, std::int64_t own = 0, std::int64_t universal = 0) {
    const auto hero = Own({.heroId = kSage, .modelId = kSage, .star = 3, .awakes = std::move(awakes)});
    for (const auto& [item, count] : {std::pair(kShard, own), std::pair(kUniversal, universal)}) {
      // Item counts are set, not added to: only the difference is applied, so entering again
      // without arguments brings both kinds of shard back to zero.
      if (const std::int64_t diff = count - GetItemNum(item); diff != 0) ModifyItemNum(item, diff);
    }
    OpenHero(kSage, Hero_Detail_Btn_Type::Awake);
    return hero;
  }
  Ref<Node> Info(const std::string& path) const { return At("awaken_anim/" + path); }
  Ref<Node> Map() const { return At("awaken_node")->getChildren()[0]->getChildren()[0]; }
  // Looks of a line's nodes and of the ways that lead to them.
  std::string Line(const std::string& color) const {
    std::string text;
    for (int i = 1; i <= 7; ++i) {
      text += Map()->At(color + "_line" + std::to_string(i))->getSkin()[0];
      text += Map()->At(color + std::to_string(i))->getSkin() + " ";
    }
    return text;
  }
  std::string State() const { return At("awaken_anim")->getCurrentAnimation(); }
  // Hidden price labels may keep old text, so an invisible price reads as empty.
  std::string Price() const {
    return Info("consume_anim")->isVisible() ? Info("consume_anim/number_label1")->getString() : "";
  }

  static constexpr std::int64_t kSage = 40;
};

using Texts = std::vector<std::string>;

TEST_F(AwakeTabTest, TheMapShowsHowFarEachLineIs) {
  Enter({{1, 2}, {2, 7}, {3, 7}});
  // At level 2 the nodes 1 and 2 are lit, and so is the way to node 3, the next one to awaken. The
  // ways after it are not.
  EXPECT_EQ(Line("blue"), "bblue1 bblue1 bgrey2 wgrey1 wgrey1 wgrey1 wgrey2 ");
  EXPECT_EQ(Line("red"), "rred1 rred1 rred2 rred1 rred1 rred1 rred2 ");
  // The red and yellow lines are complete and the blue one is not, hence 2 of 3.
  EXPECT_EQ(Map()->At("skill_anim/number_label")->getString(), "2/3");
  EXPECT_FALSE(At("awaken_anim")->isVisible());
  const struct {
    const char *color, *level, *state, *counter, *price, *warning;
  } cases[] = {
      {"blue", "2", "talent_max", "1/1", "", ""},
      {"blue", "3", "talent_activate", "0/1", "{C=#ff3d3d}0{C=#ffffff}/10", ""},
      {"blue", "4", "talent_unlocked", "0/1", "{C=#ff3d3d}0{C=#ffffff}/10", "loc_hero_waken_activate_first_tips"},
      {"skill", "", "awaken_activate", "", "{C=#ff3d3d}0{C=#ffffff}/20", "loc_hero_waken_not_activate_all_tips"}};
  // The cases step through a finished node, the next one, one that is too far ahead, and the skill
  // behind an unfinished line. The last two explain on payment why they can't be awakened yet.
  for (const auto& [color, level, state, counter, price, warning] : cases) {
    SCOPED_TRACE(state);
    Tap(color, level);
    EXPECT_EQ(State(), state);
    EXPECT_EQ(Price(), price);
    if (*counter) EXPECT_EQ(Info("talent_anim/number_label")->getString(), counter);
    if (!*warning) continue;
    Forget();
    Tap("consume", "1");
    EXPECT_EQ(Messages(), Texts{warning});
  }
  EXPECT_EQ(Info("progress_label1")->getString(), "2/7");
  EXPECT_EQ(Info("progress_bar2")->getContentSize().width, 54);
  Tap("awaken");
  EXPECT_TRUE(IsOpen("floating_window"));
}

TEST_F(AwakeTabTest, ANodeTellsWhatItAdds) {
  // With nothing awake the list shows just what the node adds. Type and display setting decide the
  // sign and the percent mark, so the fourth value 2 reads "-2" and the fifth value 1 reads "+1%".
  Enter({});
  Tap("blue", "1");
  const auto list = ListIn(Info("slider"));
  Texts lines;
  for (int i = 0; i < list->GetRowCount(); ++i) {
    lines.push_back(
        list->ShowRow(i)->At("name_label")->getString() + list->ShowRow(i)->At("number_label")->getString());
  }
  EXPECT_EQ(lines, (Texts{"hp+10", "atk+5", "crit+3%", "slow-2", "fast+1%"}));
  // Five rows need scrolling, the single row of a red node does not.
  EXPECT_TRUE(list->isScrollEnabled());
  Tap("red", "1");
  EXPECT_FALSE(list->isScrollEnabled());
}

TEST_F(AwakeTabTest, ATalentIsPaidAndCelebrated) {
  const auto award = MakeRef<Award>();
  award->items = {{kUniversal, 4}};
  HeroRecord after{.heroId = kSage, .modelId = kSage, .star = 3, .awakes = {{1, 1}}};
  server.Reply<HeroShardAwakeRequest>({MakeRef<HeroRecord>(after), award});
  // The price is 10. All 3 own shards are spent first and universal ones cover the remaining 7,
  // which leaves 2 of 9.
  Enter({}, 3, 9);
  Tap("blue", "1");
  EXPECT_EQ(Info("consume_anim")->getSkin(), "skin3");
  Tap("consume", "2");
  host::Settle();
  const auto sent = server.Sent<HeroShardAwakeRequest>();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].type, 1);
  EXPECT_EQ(sent[0].costItemMap, (HeroItems{{kShard, 3}, {kUniversal, 7}}));
  ASSERT_TRUE(IsOpen("hero_awake_talent_success"));
  const auto changes = [this](int i) {
    const std::string number = std::to_string(i);
    return LabelOf(Window("hero_awake_talent_success"), "attribute_label" + number) + " " +
           LabelOf(Window("hero_awake_talent_success"), "attribute_number_label" + number);
  };
  EXPECT_EQ(Window("hero_awake_talent_success")->root->getSkin(), "attribute5");
  // The window compares the hero's values before and after: 1000 hp and the node's 10 make 1010.
  EXPECT_EQ(changes(1), "hp: 1000 {C=#83F735}1010{T=rich/arrow_upper_green_11.png}");
  EXPECT_EQ(changes(3), "crit: 0% {C=#83F735}3%{T=rich/arrow_upper_green_11.png}");
  EXPECT_EQ(GetItemNum(kUniversal), 2);
  Close("hero_awake_talent_success");
  // The award of 4 universal shards is booked only when the success window closes, so 2 becomes 6
  // here and not with the answer.
  EXPECT_EQ(GetItemNum(kUniversal), 6);
  Close("custom_reward");
  EXPECT_EQ(State(), "talent_max");  // the choice stays
  // The chosen node carries "_select", and the way to the second node is lit now that the first is
  // awake.
  EXPECT_EQ(Line("blue").substr(0, 20), "bblue1_select bgrey1");

  // The next one is refused; the last answer comes when the window has closed.
  ModifyItemNum(kShard, 20);
  server.Refuse<HeroShardAwakeRequest>();
  Tap("blue", "2");
  Tap("consume", "1");
  host::Settle();
  EXPECT_EQ(State(), "talent_activate");
  EXPECT_EQ(GetItemNum(kShard), 20);
  after.awakes[1] = 2;
  server.Reply<HeroShardAwakeRequest>({MakeRef<HeroRecord>(after), {}});
  Tap("consume", "1");
  // The window is gone before the answer is handled. The price of 10 and the new level must still
  // reach the stores, without touching the closed tab.
  Close("hero_detail");
  host::Settle();
  EXPECT_EQ(GetItemNum(kShard), 10);
  EXPECT_EQ(GetHeroAwakeLevelByType(kSage, 1), 2);
}

TEST_F(AwakeTabTest, TheSkillAwakesBehindTheLines) {
  // All three lines are complete and 20 shards match the skill's price exactly.
  Enter({{1, 7}, {2, 7}, {3, 7}}, 20);
  server.Reply<HeroShardAwakeRequest>(
      {MakeRef(HeroRecord{.heroId = kSage, .modelId = kSage, .star = 3, .awakes = {{1, 7}, {2, 7}, {3, 7}, {4, 1}}}),
       {}});
  Tap("skill");
  Tap("consume", "1");
  host::Settle();
  ASSERT_TRUE(IsOpen("hero_awake_skill_success"));
  EXPECT_EQ(LabelOf(Window("hero_awake_skill_success"), "desc_label"), "awake");
  EXPECT_EQ(State(), "awaken_max");
  EXPECT_EQ(Map()->At("skill_anim")->getSkin(), "eff");
  const Ref<Node> text = Info("slider_desc")->getChildren()[0]->getChildren()[0]->At("desc_label");
  // The description is a small script in the text table, and its result "awake" is what the label
  // shows.
  EXPECT_EQ(text->getString(), "awake");
  EXPECT_FALSE(Button("awaken")->isVisible());
}

TEST_F(AwakeTabTest, AModelIsFullyAwake) {
  PreferencesStore.setIntegerForKey(GetHeroAwakeFirstUnlockKey(kSage), 1);
  // Without a hero id the tab shows a model: all nodes count as awake and no price appears.
  // Looking at a model must not use up the first-unlock state, which moves from 1 to 2 only when
  // the owned hero is opened.
  Open(HeroDetailParam{.modelId = kSage, .pageType = Hero_Detail_Btn_Type::Awake});
  EXPECT_EQ(Map()->At("skill_anim/number_label")->getString(), "3/3");
  Tap("yellow", "7");
  EXPECT_EQ(State() + Price(), "talent_max");
  Tap("skill");
  EXPECT_EQ(State() + Price(), "awaken_max");
  EXPECT_EQ(GetHeroAwakeFirstUnlockState(kSage), 1);
  Tap("back_btn");
  Enter({});
  EXPECT_EQ(GetHeroAwakeFirstUnlockState(kSage), 2);

  // His skill can't awake yet.
  Own({.heroId = 41, .modelId = 41, .star = 3});
  OpenHero(41, Hero_Detail_Btn_Type::Awake);
  Tap("skill");
  EXPECT_EQ(State() + Price(), "awaken_unopened");
}

// The screen is 610 by 324, the map 1400 by 700.
TEST_F(AwakeTabTest, TheFingerMovesTheMap) {
  Enter({});
  const auto at = [&] { return Map()->getPosition(); };
  const Point middle{305, 162};
  EXPECT_EQ(at(), middle);
  const auto drag = [&](double x, double y) { host::Drag({300, 60}, {300 + x, 60 + y}, 0); };
  // Ten points on either axis still count as a touch. The limit applies to each axis separately,
  // since this diagonal is about 14 long; with 11 the map follows by the full distance.
  drag(10, -10);
  EXPECT_EQ(at(), middle);
  drag(11, 0);
  EXPECT_EQ(at(), (Point{316, 162}));
  // Together the two drags ask for far more than the map allows. It stops where its edge meets the
  // screen's: (1400 - 610) / 2 = 395 sideways and (700 - 324) / 2 = 188 upwards.
  drag(-290, 250);
  drag(-290, 250);
  EXPECT_EQ(at(), (Point{305 - 395, 162 + 188}));

  // A drag that begins on a node doesn't choose it; a touch does, and the node comes as near as it can.
  OpenHero(kSage, Hero_Detail_Btn_Type::Awake);
  EXPECT_EQ(at(), middle);
  host::Drag(Map()->convertToWorldSpace(Map()->At("red4")->getPosition()), {200, 100}, 0);
  EXPECT_FALSE(At("awaken_anim")->isVisible());
  // The position is worked out anew because the drag may have moved the map under the node.
  host::TouchPoint(Map()->convertToWorldSpace(Map()->At("red4")->getPosition()));
  EXPECT_TRUE(At("awaken_anim")->isVisible());
  // The map glides to the chosen node, so time has to pass before its position is final.
  Run(0.3);
  EXPECT_EQ(at(), (Point{305 + 60, 162}));
  Tap("skill");
  Run(0.3);
  // Centring the skill would take the map beyond its edge, so it stops at the same limit of 395 as
  // the drags.
  EXPECT_EQ(at(), (Point{305 - 395, 162}));
}

}  // namespace
