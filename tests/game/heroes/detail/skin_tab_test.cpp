/*
 * Tests the skin tab, where a look is activated with shards, raised with more of them and worn.
 * The fixture adds a model with two looks to the tables of its base and lets the server accept
 * both kinds of request. Tests give the hero and the shards, call Enter, pick a look with Choose,
 * and read the state as short texts from Entries and Wear. Without an owned hero the same tab
 * shows the looks of the bare model.
 */
#include "game/heroes/hero_skins.h"
#include "game/player/data_player.h"
#include "host/ui/scroll_slider.h"
#include "tests/game/heroes/detail/hero_detail_fixture.h"

namespace {

// The second look of this model costs 5, 10 and 15 shards.
constexpr std::int64_t kDancer = 50, kGown = 502, kGownShard = 650;

struct SkinTabTest : HeroDetailTest {
  SkinTabTest() {
    Config("ct_hero",
           "id,hero_id,quality,up_star,init_star,exclusive_star,skill1_id,hp,atk,atk_count,true_cd,hp_para,atk_para,"
           "nation\n50,50,1,1,1,2,71,1000,100,1,1,1,1,1");
    // Each attribute is paired by place with a number in the level table. At level 1
    // "1093,0|1094,1" and "100|1" give +100 for the first and +1% for the second; the figure after
    // the comma tells a plain number from a percentage.
    Config("ct_hero_skin",
           "id,hero_id,order,shard_id,quality,name,res_ui,res_ui_small,attribute_list\n"
           "501,50,1,-1,1,plain,plain.png,plain_s.png,\n502,50,2,650,3,gown,gown.png,gown_s.png,\"1093,0|1094,1\"");
    Config("ct_hero_skin_level",
           "id,level,shard_num,attribute_num\n501,1,0,\n502,1,5,100|1\n502,2,10,200|2\n502,3,15,300|3");
    Config("ct_hero_exclusive_weapon", "id,hero_id,level,res_ui,res_ui_small\n50,50,1,weapon.png,weapon_s.png");
    Config("ct_item", "ID,access,apear_level,recommend\n650,1,1,1");
    Text("loc_hero_level_ui", "{0}/{1}");
    // With this text a level label is the bare number, so two of them can be joined and compared.
    Text("loc_hero_level", "{0}");
    UpdateHeroSkinList({});
    server.Reply<HeroSkinUpRequest>({});
    server.Reply<HeroSkinOpenRequest>({});
  }
  void Enter() { OpenHero(kDancer, Hero_Detail_Btn_Type::HeroSkin); }
  // The index counts from 0 in the order of the list, so 1 is the gown in the fixture's own
  // tables.
  void Choose(int index) { Tap(ListIn(At("slider_skin"))->ShowRow(index)->At("res_button")); }
  // Look of each entry, with the selected and the worn one marked.
  std::string Entries() const {
    // Each entry ends with a space: "ordinary*+ locked " is a first look both selected and worn,
    // followed by a locked one.
    std::string text;
    const auto list = ListIn(At("slider_skin"));
    for (int i = 0; i < list->GetRowCount(); ++i) {
      const Ref<Node> row = list->ShowRow(i);
      text += row->getSkin() + (row->At("frame_anim")->getSkin() == "select" ? "*" : "") +
              (row->At("using_anim")->isVisible() ? "+ " : " ");
    }
    return text;
  }
  std::string Wear() const {
    const Ref<Node> button = Button("jihuo");
    return button->isVisible() ? button->getSkin() + " " + button->At("btn_label")->getString() : "";
  }
  std::string Value(const std::string& row) const { return Label("add_anim1/number_label" + row); }
};

TEST_F(SkinTabTest, ALookIsActivatedRaisedAndWorn) {
  Own({.heroId = kDancer, .modelId = kDancer, .star = 1});
  ModifyItemNum(kGownShard, 4);
  Enter();
  EXPECT_EQ(Entries(), "ordinary*+ locked ");
  EXPECT_EQ(Wear(), "");
  EXPECT_EQ(At("add_anim1")->getSkin(), "add0");
  // The first look has a single level, so it counts as fully raised from the start.
  EXPECT_EQ(At("skin_progress_label")->getString(), "loc_hero_skin_levelup_max");
  Choose(1);
  EXPECT_EQ(Entries(), "ordinary+ locked* ");
  EXPECT_EQ(At("skin_lv_label")->getString(), "3/3");  // as it can become
  EXPECT_EQ(Value("2"), "+3%");
  EXPECT_EQ(Label("add_anim2/name_label1"), "");
  EXPECT_EQ(Wear(), "blue loc_recommend_source");
  EXPECT_EQ(At("shard_anim/number_label")->getString(), "{C=#ff6d5a}4/5");
  Tap("jihuo");
  EXPECT_TRUE(IsOpen("source_jump"));
  Close("source_jump");

  // 4 + 11 make 15 shards. Activation takes 5, and the 10 left are exactly the price of level 2,
  // so the upgrade is offered with a red point.
  ModifyItemNum(kGownShard, 11);
  EXPECT_EQ(Wear(), "green loc_collection_activate");
  Tap("jihuo");
  host::Settle();
  ASSERT_TRUE(IsOpen("hero_skin_active"));
  EXPECT_EQ(LabelOf(Window("hero_skin_active"), "title_label"), "loc_hero_skin_activate_succ");
  TapOutside();
  EXPECT_FALSE(IsOpen("hero_skin_active"));
  EXPECT_EQ(GetItemNum(kGownShard), 10);
  EXPECT_EQ(Entries(), "ordinary+ upgrade* ");
  EXPECT_EQ(Value("1"), "{C=#ffefda}+100{T=rich/arrow_left_yellow_8.png}{C=#83f735}+200");
  EXPECT_EQ(At("skin_progress_label")->getString(), "{T=rich/shard_skin_rich_650.png}{C=#83f735}10/10");
  EXPECT_TRUE(Button("skin")->At("reddot")->isVisible());
  Tap("skin");
  host::Settle();
  ASSERT_TRUE(IsOpen("hero_skin_up"));
  // The two labels are the old level 1 and the new level 2, joined.
  EXPECT_EQ(LabelOf(Window("hero_skin_up"), "lv_label1") + LabelOf(Window("hero_skin_up"), "lv_label2"), "12");
  EXPECT_EQ(Window("hero_skin_up")->root->getSkin(), "attribute2");
  EXPECT_EQ(LabelOf(Window("hero_skin_up"), "attribute_label2"), "bufftype_desc_1094+1%");
  EXPECT_EQ(LabelOf(Window("hero_skin_up"), "attribute_number_label2"), "+2%");
  Tap("guanbi");
  EXPECT_EQ(GetItemNum(kGownShard), 0);
  EXPECT_EQ(At("skin_lv_label")->getString(), "2/3");
  // Level 3 would cost 15 and no shards are left, so the tap leads to the sources and sends
  // nothing.
  Tap("skin");
  EXPECT_TRUE(IsOpen("source_jump"));
  Close("source_jump");
  std::vector<int> levels;
  for (const auto& request : server.Sent<HeroSkinUpRequest>()) levels.push_back(request.expectLvl);
  // Activation counts as reaching level 1, so it uses the same request as the upgrade to level 2.
  EXPECT_EQ(levels, (std::vector<int>{1, 2}));

  // An activated look isn't worn by itself; putting it on is a separate step.
  EXPECT_EQ(Wear(), "blue loc_guild_transform_button_transform");
  Tap("jihuo");
  host::Settle();
  EXPECT_EQ(Entries(), "ordinary ordinary*+ ");
  EXPECT_EQ(Wear(), "");
}

TEST_F(SkinTabTest, ALookWithoutLevelsCostsNothing) {
  // This look has no rows in the level table, so there is no price: it can be activated with an
  // empty bag, and its one level is also the highest.
  Config("ct_hero_skin", "id,hero_id,order,shard_id,quality,name\n503,50,3,650,3,mask");
  Own({.heroId = kDancer, .modelId = kDancer, .star = 1});
  Enter();
  Choose(2);
  EXPECT_TRUE(IsShowHeroSkinRed(kDancer));
  EXPECT_EQ(Wear(), "green loc_collection_activate");
  Tap("jihuo");
  host::Settle();
  EXPECT_FALSE(IsShowHeroSkinRed(kDancer));
  EXPECT_EQ(At("skin_lv_label")->getString(), "1/1");
}

TEST_F(SkinTabTest, AFirstLookWithShardsIsActivatedToo) {
  // Order 0 puts this look before the plain one, which makes it the default. It names a shard, so
  // it still has to be activated although he already wears it.
  Config("ct_hero_skin", "id,hero_id,order,shard_id,quality,name\n500,50,0,650,1,rags");
  Own({.heroId = kDancer, .modelId = kDancer, .star = 1});
  Enter();
  EXPECT_EQ(Entries().substr(0, 9), "locked*+ ");  // he wears it all the same
  EXPECT_EQ(Wear(), "green loc_collection_activate");
  Tap("jihuo");
  host::Settle();
  EXPECT_EQ(Wear(), "");
}

TEST_F(SkinTabTest, TheCityDrawsItsDefenderAnew) {
  for (const bool isDefender : {false, true}) {
    // A fresh record in each round takes the gown off again, so the second round has something to
    // change.
    Own({.heroId = kDancer, .modelId = kDancer, .star = 1});
    UpdateHeroSkinList({MakeRef(HeroSkinRecord{kGown, 1})});
    gPlayerData.garrisonListCache[7] =
        MakeRef(HeroCampRecord{.bid = 7, .attackHeroId = kDancer, .defenseHeroId = isDefender ? kDancer : 0});
    gPlayerData.garrisonList = {gPlayerData.garrisonListCache[7]};
    Enter();
    Choose(1);
    Forget();
    Tap("jihuo");
    // The window goes before the answer is handled; the new look must reach the hero and the city
    // all the same.
    Close("hero_detail");
    host::Settle();
    EXPECT_EQ(GetHeroDataByHeroId(kDancer)->skinId, kGown);
    // The flag is compared as a number: no event for a hero who merely attacks, one for the
    // defender.
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_change_hero), isDefender);
  }
}

TEST_F(SkinTabTest, AModelShowsItsLooksAtTheirBest) {
  // The owned level 1 and the many shards must not matter here. A bare model shows each look at
  // its highest level, with no worn mark, price or button.
  UpdateHeroSkinList({MakeRef(HeroSkinRecord{kGown, 1})});
  ModifyItemNum(kGownShard, 99);
  Open(HeroDetailParam{.modelId = kDancer, .pageType = Hero_Detail_Btn_Type::HeroSkin});
  EXPECT_EQ(At("skin_icon")->getTextureName(), "weapon.png");  // it changes the first look alone
  EXPECT_EQ(ListIn(At("slider_skin"))->GetItem(0)->At("icon")->getTextureName(), "weapon_s.png");
  EXPECT_EQ(ListIn(At("slider_skin"))->GetItem(1)->At("icon")->getTextureName(), "gown_s.png");
  Choose(1);
  EXPECT_EQ(At("skin_icon")->getTextureName(), "gown.png");
  EXPECT_EQ(Entries(), "ordinary ordinary* ");
  EXPECT_EQ(At("skin_lv_label")->getString(), "3/3");
  EXPECT_EQ(At("skin_progress_label")->getString(), "loc_hero_skin_levelup_max");
  EXPECT_EQ(Wear(), "");
  EXPECT_FALSE(At("shard_anim")->isVisible());
  EXPECT_FALSE(Button("skin")->isVisible());
}

}  // namespace
