/*
 * Drives the weapon tab of the hero window with taps and server answers and compares what its
 * nodes show. The fixture writes the config tables, Enter sets the weapon level and the shard
 * counts and opens the tab, and LitSkills, Cost and Attrs turn nodes into short texts, so that a
 * test compares a whole state at once. Hero records and item counts outlast a window, so a test
 * that enters several times relies on Enter to set them anew.
 */
#include "game/guide/guide_messages.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_weapon.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "host/ui/scroll_slider.h"
#include "tests/game/heroes/detail/hero_detail_fixture.h"

namespace {

// The items are exclusive_shard1 and exclusive_shard2 of the hero's row: 701 belongs to his
// weapon, and 799 can fill in for it when a weapon is upgraded, but not when it is unlocked.
constexpr std::int64_t kSoldier = 40, kOwn = 701, kForAll = 799;

// A weapon of 100 levels. Its look changes at levels 3 and 60, its skills come with levels 1, 3, 4 and 50.
struct WeaponTabTest : HeroDetailTest {
  WeaponTabTest() {
    Config("ct_hero",
           "id,hero_id,quality,up_star,init_star,exclusive_star,exclusive_shard1,exclusive_shard2,model_name,skill1_id,"
           "hp,atk,atk_count,true_cd,hp_para,atk_para,nation\n40,40,1,1,1,2,701,799,tank,71,1000,100,1,1,1,1,1");
    // A row follows from its level: level 3 gets the ID 13, the skills 81|82, the values 3000|5, a
    // 2 as skill1_max_lv, look2.png and tank2.ani. The expected texts below rest on these
    // formulas.
    std::string levels =
        "id,hero_id,level,upgrade_num,skill,attribute_type,attribute_value,skill1_max_lv,res_ui,skin_model\n";
    for (int level = 1; level <= 100; ++level) {
      const std::string at = std::to_string(level), look = level < 3 ? "1" : level < 60 ? "2" : "3";
      const char* skills = level < 3 ? "81" : level < 4 ? "81|82" : level < 50 ? "81|82|83" : "81|82|83|84";
      levels += "1" + at + ",40," + at + ",10," + skills + ",\"1093,0|1094,1\"," + at + "000|5," +
                (level < 3 ? "0" : "2") + ",look" + look + ".png,tank" + (look == "1" ? "" : look) + ".ani\n";
    }
    Config("ct_hero_exclusive_weapon", levels);
    Config("ct_hero_skill", "id,icon,type\n81,s1.png,1\n82,s2.png,1\n83,s3.png,1\n84,s4.png,1");
    // The access value decides what a shortage does: tapping with too few of 701 opens
    // source_jump, with too few of 799 it opens nothing.
    Config("ct_item", "ID,access,apear_level,recommend\n701,1,1,1\n799,-1,-1,-1");
    Text("loc_hero_level", "Lv.{0}");
    Text("loc_hero_weapon_new_skin_tips", "in {0}");
  }
  void Enter(int weaponLvl, std::int64_t own = 0, std::int64_t universal = 0) {
    Own({.heroId = kSoldier, .modelId = kSoldier, .star = 2, .weaponLvl = weaponLvl});
    // ModifyItemNum takes a difference, so the count that an earlier Enter or upgrade has left is
    // subtracted first. Both arguments are therefore final counts, not additions.
    for (const auto& [item, count] : {std::pair(kOwn, own), std::pair(kForAll, universal)}) {
      if (const std::int64_t diff = count - GetItemNum(item); diff != 0) ModifyItemNum(item, diff);
    }
    OpenHero(kSoldier, Hero_Detail_Btn_Type::HeroWeapon);
    host::Settle();  // the guide
  }
  // One digit for each skill in order, "1" for the skin "skill" and "0" for any other: "1100"
  // means that the first two are lit.
  std::string LitSkills() const {
    std::string lit;
    for (int i = 1; i <= 4; ++i) lit += At("plus_skill_anim" + std::to_string(i))->getSkin() == "skill" ? "1" : "0";
    return lit;
  }
  // "own needed", "universal needed" and the shown button.
  std::string Cost() const {
    // At the top level the price is hidden and a label takes its place, so that label is returned
    // instead of a price.
    const Ref<Node> cost = At("plus_consume_anim");
    if (!cost->isVisible()) return At("plus_max_label")->getString();
    std::string text;
    for (const char* shards : {"number_label1", "number_label2"}) {
      if (cost->At(shards)->isVisible()) text += cost->At(shards)->getString() + " ";
    }
    // The button's number is put last on purpose: the price test reads it back from the final
    // character to know what to tap.
    for (const char* way : {"1", "2"}) {
      const Ref<Node> button = Button("heroweapon", way);
      if (button->isVisible()) text += button->At("btn_label")->getString() + way;
    }
    return text;
  }
  // The lines of an attribute list, with the next values behind ">".
  std::vector<std::string> Attrs(const Ref<Node>& area) const {
    std::vector<std::string> lines;
    const auto list = ListIn(area);
    for (int i = 0; i < list->GetRowCount(); ++i) {
      const Ref<Node> row = list->ShowRow(i);
      lines.push_back(row->At("name_label")->getString() + row->At("number_label")->getString());
      // At level 2 a growing attribute becomes "+2,000>+3,000", while one that keeps its value
      // stays a bare "+5%".
      const std::string& next = row->At("next_number_label")->getString();
      if (!next.empty()) lines.back() += ">" + next;
    }
    return lines;
  }
};

using Lines = std::vector<std::string>;

TEST_F(WeaponTabTest, EachLevelIsShownWithWhatFollows) {
  // Without a weapon the tab shows the values of level 1 as they are, with no next values and no
  // coming look.
  Enter(0);
  EXPECT_EQ(LitSkills(), "0000");
  EXPECT_EQ(Button("pluslv")->At("lv_label")->getString(), "0");
  EXPECT_EQ(Button("pluslv")->At("icon")->getTextureName(), "ui_common_hard_edge/bottom_battlefield_plus_lv1.png");
  EXPECT_EQ(Attrs(At("slider_plus")), (Lines{"bufftype_desc_1093+1,000", "bufftype_desc_1094+5%"}));
  EXPECT_FALSE(At("plus_next_anim")->isVisible());
  Enter(2);
  EXPECT_EQ(LitSkills(), "1000");
  EXPECT_EQ(Attrs(At("slider_plus")), (Lines{"bufftype_desc_1093+2,000>+3,000", "bufftype_desc_1094+5%"}));
  // The number counts the levels up to the next change of look: 3 - 2 = 1 here, and 60 - 51 = 9
  // further down.
  EXPECT_EQ(At("plus_next_anim/tips_label")->getString(), "in 1");
  EXPECT_EQ(At("plus_next_anim/icon")->getTextureName(), "look2.png");
  Enter(51);
  EXPECT_EQ(LitSkills(), "1111");
  EXPECT_EQ(Button("pluslv")->At("icon")->getTextureName(), "ui_common_hard_edge/bottom_battlefield_plus_lv2.png");
  EXPECT_EQ(At("plus_next_anim/tips_label")->getString(), "in 9");
  // Nothing follows level 100, so next values and the coming look are gone. The third line comes
  // from skill1_max_lv, which is 2 here; at level 2 it was 0 and gave no line.
  Enter(100);
  EXPECT_EQ(At("plus_lv_number_label")->getString(), "MAX");
  EXPECT_EQ(Cost(), "loc_hero_weapon_level_max");
  EXPECT_EQ(Attrs(At("slider_plus")),
            (Lines{"bufftype_desc_1093+100,000", "bufftype_desc_1094+5%", "loc_hero_weapon_active_skill+2"}));
  EXPECT_FALSE(At("plus_next_anim")->isVisible());
}

// Each level costs 10 shards. The hero's own are taken first and the universal ones cover the
// rest: 3 owned leave 7 to replace. Unlocking at level 0 doesn't accept universal shards, so 20 of
// them don't help there. An empty map in the table means that no request may go out.
TEST_F(WeaponTabTest, ThePriceTakesWhatThePlayerHas) {
  const struct {
    int level;
    std::int64_t own, universal;
    const char* cost;
    std::map<std::int64_t, std::int64_t> sent;
    bool isSourceOpen = false;
  } cases[] = {
      {0, 3, 20, "{C=#ff3d3d}3{C=#ffffff}/10 loc_hero_weapon_unlock1", {}, true},
      {1, 10, 20, "{C=#83f735}10{C=#83f735}/10 loc_hero_weapon_upgrade1", {{kOwn, 10}}},
      {1, 3, 0, "{C=#ff3d3d}3{C=#ffffff}/10 loc_hero_weapon_upgrade1", {}, true},
      {1,
       3,
       20,
       "{C=#83f735}3{C=#83f735}/3 {C=#83f735}20{C=#83f735}/7 loc_hero_weapon_upgrade2",
       {{kOwn, 3}, {kForAll, 7}}},
      {1, 0, 20, "{C=#83f735}20{C=#83f735}/10 loc_hero_weapon_upgrade2", {{kForAll, 10}}},
      {1, 0, 4, "{C=#ff3d3d}4{C=#ffffff}/10 loc_hero_weapon_upgrade2", {}},  // without a source
  };
  for (const auto& [level, own, universal, cost, sent, isSourceOpen] : cases) {
    SCOPED_TRACE(cost);
    server.Lose<HeroWeaponUpRequest>();
    Enter(level, own, universal);
    EXPECT_EQ(Cost(), cost);
    host::Settle();
    // Drops what opening the tab has recorded, so that requests[0] and the messages belong to the
    // tap below.
    Forget();
    Tap("heroweapon", std::string(1, std::string(cost).back()));
    const auto requests = server.Sent<HeroWeaponUpRequest>();
    EXPECT_EQ(requests.empty() ? decltype(sent){} : requests[0].useItems, sent);
    EXPECT_EQ(IsOpen("source_jump"), isSourceOpen);
    EXPECT_TRUE(Messages().empty());
    Close("source_jump");
    host::Settle();
  }
}

// Follows one weapon from level 0 to 4 on 40 shards. Three upgrades leave 10, the refused one
// takes none, and the last one needs exactly those 10.
TEST_F(WeaponTabTest, ANewLevelChangesTheLook) {
  // The level is read when the answer is made, not when the handler is set, so the same handler
  // serves the upgrades one after the other.
  const auto answer = [](const auto&) { return HeroWeaponUpReply{GetHeroDataByHeroId(kSoldier)->weaponLvl + 1}; };
  server.On<HeroWeaponUpRequest>(answer);
  const auto picture = [&] { return At("plus_icon_anim/icon")->getTextureName(); };
  Enter(0, 40);
  Tap("heroweapon", "1");
  host::Settle();
  // The unlock is celebrated in a window of its own. The step from level 1 to 2, which brings
  // neither a skill nor a look, just plays an animation on the tab.
  ASSERT_TRUE(IsOpen("hero_weapon_up"));
  EXPECT_EQ(Attrs(Window("hero_weapon_up")->root->At("slider")).size(), 2u);
  EXPECT_EQ(ListIn(Window("hero_weapon_up")->root->At("slider_skill"))->GetRowCount(), 1);
  TapOutside();
  EXPECT_FALSE(IsOpen("hero_weapon_up"));
  EXPECT_EQ(At("plus_upgrade_anim")->getCurrentAnimation(), "Animation");
  EXPECT_EQ(LitSkills(), "1000");
  Tap("heroweapon", "1");
  host::Settle();
  EXPECT_FALSE(IsOpen("hero_weapon_up"));
  EXPECT_NE(At("plus_icon_anim")->getCurrentAnimation(), "idle");
  // Holding the answer fixes the moment from which time is counted. Three steps after it the old
  // picture still stands, and 0.4 seconds later the new one has replaced it.
  server.Hold<HeroWeaponUpRequest>();
  Tap("heroweapon", "1");
  server.Release<HeroWeaponUpRequest>();
  Step(3);
  EXPECT_EQ(At("plus_icon_anim")->getCurrentAnimation(), "idle");
  EXPECT_EQ(picture(), "look1.png");
  Run(0.4);
  EXPECT_EQ(At("plus_icon_anim")->getCurrentAnimation(), "activation");
  EXPECT_EQ(picture(), "look2.png");
  EXPECT_EQ(GetItemNum(kOwn), 10);

  // Refused, and answered after the window has closed.
  server.Refuse<HeroWeaponUpRequest>();
  Tap("heroweapon", "1");
  host::Settle();
  EXPECT_EQ(LitSkills(), "1100");
  server.On<HeroWeaponUpRequest>(answer);
  server.Hold<HeroWeaponUpRequest>();
  Tap("heroweapon", "1");
  // The answer finds no window, yet the hero's record must still rise to 4.
  Close("hero_detail");
  server.Release<HeroWeaponUpRequest>();
  host::Settle();
  EXPECT_EQ(GetHeroDataByHeroId(kSoldier)->weaponLvl, 4);
}

// The stored state 1 marks a weapon whose tab hasn't been seen, and 2 one that has. Looking at a
// mere model clears the announced function but leaves the hero's state at 1; it takes the tab of
// an owned hero to move it to 2 and to put out the red dot.
TEST_F(WeaponTabTest, TheFirstLookEndsWhatAnnouncedIt) {
  PreferencesStore.setIntegerForKey(GetHeroWeaponFirstUnlockKey(kSoldier), 1);
  gPlayerData.funcUnlockNew = {GetFuncUnlockCfg(FUNC_UNLOCK_TYPE::heroWeapon)};
  Open(HeroDetailParam{.modelId = kSoldier, .pageType = Hero_Detail_Btn_Type::HeroWeapon});  // only a model
  EXPECT_EQ(GetHeroWeaponFirstUnlockState(kSoldier), 1);
  EXPECT_EQ(At("plus_lv_number_label")->getString(), "MAX");
  EXPECT_TRUE(gPlayerData.funcUnlockNew.empty());
  host::Settle();
  Tap("back_btn");
  Own({.heroId = kSoldier, .modelId = kSoldier, .star = 2});
  OpenHero(kSoldier);
  host::Settle();
  const Ref<Node> mark = At("tag_anim4/reddot");
  EXPECT_TRUE(mark->isVisible());
  Tap("tag_anim4");
  EXPECT_FALSE(mark->isVisible());
  EXPECT_EQ(GetHeroWeaponFirstUnlockState(kSoldier), 2);
  host::Settle();
  EXPECT_EQ(server.CountSent<TriggerGuideValueRequest>(), 1);
  // Skill 4 comes with level 50 and this hero's weapon has no level set, but a dark skill can be
  // tapped for its description too.
  Tap("plusskill", "4");
  EXPECT_TRUE(IsOpen("floating_window"));
}

// The dropdown lists the first level, those where the look changes and the last one: 1, 3, 60 and
// 100, in rows 0 to 3. The preview starts at the top whatever level the hero has.
TEST_F(WeaponTabTest, ThePreviewLeadsThroughTheLevels) {
  Enter(1);
  Tap("plusinfo");
  const Ref<Node> root = Window("hero_weapon_preview")->root;
  const auto level = [&] { return root->At("sort_label")->getString(); };
  const auto isNewLook = [&] { return root->At("desc_label")->isVisible(); };
  EXPECT_EQ(level(), "Lv.100");
  // Level 100 keeps the look that came with level 60, so it isn't marked as new.
  EXPECT_FALSE(isNewLook());
  const auto choose = [&](int row) {
    Tap("dropdown");
    Run(0.3);
    Tap(ListIn(root->At("sort_anim/slider"))->ShowRow(row)->At("queren_button"));
    EXPECT_FALSE(root->At("sort_anim")->isVisible());
  };
  choose(2);
  EXPECT_EQ(ListIn(root->At("sort_anim/slider"))->GetRowCount(), 4);
  EXPECT_EQ(level(), "Lv.60");
  EXPECT_TRUE(isNewLook());
  EXPECT_EQ(root->At("icon")->getTextureName(), "look3.png");
  choose(0);
  EXPECT_EQ(level(), "Lv.1");
  EXPECT_FALSE(isNewLook());  // the model's own
  const auto skills = ListIn(root->At("slider_skill"));
  EXPECT_EQ(skills->getPosition().x, 10);
  // Level 1 has skill 81 alone, so the second cell is grey. It still opens its description.
  EXPECT_EQ(skills->GetItem(0)->getSkin() + skills->GetItem(1)->getSkin(), "skillskill_gray");
  Tap(skills->GetItem(1)->At("btn"));
  EXPECT_TRUE(IsOpen("floating_window"));
  Close("floating_window");
  Tap("guanbi");
  EXPECT_FALSE(IsOpen("hero_weapon_preview"));
}

}  // namespace
