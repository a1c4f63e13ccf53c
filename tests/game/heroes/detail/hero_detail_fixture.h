// A headquarters of level 3 out of 4, and three models: one that learns, one that can't rise in star, one with skins
// and a weapon.
#pragma once

#include "game/common/layout_parts.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/windows/detail/window_411_hero_detail.h"
#include "game/items/items.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "tests/fixture.h"

// Derived fixtures and tests can call Config again for the same table: the new rows join those set
// here, they don't replace them.
struct HeroDetailTest : GameTest {
  static constexpr std::int64_t kLearns = 10, kPlain = 20, kArmed = 30;
  static constexpr std::int64_t kShard = 501, kUniversal = 599;

  HeroDetailTest() {
    Config("ct_hero",
           "id,hero_id,quality,up_star,up_stage,init_star,shard_exchange_1,shard_universal,is_awake,awake_star,"
           "exclusive_star,skill1_id,skill2_id,skill3_id,skill1_unlock_level,skill2_unlock_star,skill3_unlock_star,hp,"
           "atk,atk_count,true_cd,hp_para,atk_para,nation,spine,portrait,access,apear_level,recommend\n"
           "10,10,1,1,1,1,501,599,1,3,-1,71,72,73,1,2,3,1000,100,1,1,1,1,1,,p10.png,1,1,1\n"
           "20,20,1,0,0,1,502,0,0,0,-1,71,0,0,1,0,0,1000,100,1,1,1,1,1,,p20.png,-1,-1,-1\n"
           "30,30,1,1,1,1,503,0,1,3,2,71,0,0,1,0,0,1000,100,1,1,1,1,1,bones/30,,-1,-1,-1");
    // The first skill rises at levels 3 and 4, so a hero who gets there also sees the skill
    // window.
    Config("ct_hero_level",
           "id,level,exp,skill1_level\n1,1,0,1\n1,2,100,1\n1,3,100,2\n1,4,200,3\n1,5,300,3\n1,6,400,3");
    // The price of a star stands in the row of the star to be reached: from 1 to 2 it is 10
    // fragments. Star 4 is the last and needs headquarters of level 4.
    Config("ct_hero_star",
           "id,star,base_level,self_fragment_num,skill3_level\n1,1,1,1,1\n1,2,1,10,1\n1,3,1,10,1\n1,4,4,10,2");
    Config("ct_hero_stage", "id,stage,skill2_level\n1,0,1\n1,1,1\n1,2,2");
    Config("ct_hero_config", "id,value\n14,4");
    Config("ct_hero_skin", "id,hero_id,order,shard_id\n301,30,1,-1\n302,30,2,600");
    Config("ct_hero_exclusive_weapon", "id,hero_id,level\n1,30,1\n2,30,2");
    Config("ct_function_unlock", "ID,open,unlock,unlock_para\n19,1,1,1\n20,1,1,1");
    Config("ct_battle_config", "id,value\n235,2");
    Config("ct_item",
           "ID,item_para1,access,apear_level,recommend\n130110001,100,-1,-1,-1\n130120001,1000,1,1,1\n501,0,1,1,1\n"
           "599,0,-1,-1,-1");
    Config("ct_jump", "id,function_id\n1,-1");
    Config("ct_country_model", "id,type,usa_data_id\n101,2,801");
    // The rows follow the headquarters level from 801 on, so level 3 caps heroes at level 5 and
    // stage 2, and level 4 at level 6 and stage 3.
    Config("ct_new_buildings", "id,hero_level_cap,hero_stage_cap\n801,5,2\n802,5,2\n803,5,2\n804,6,3");
    DataPlayer.nation = 1;
    SetBaseLevel(3);
    EnterScene();
  }

  // Replaces the whole list of buildings. Set it before opening a window whose look depends on the
  // caps.
  static void SetBaseLevel(int level) {
    TRBBuilding headquarters;
    headquarters.id = 1;
    headquarters.modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base;
    headquarters.level = level;
    GameScriptDataCenter.buildings = {headquarters};
  }
  // The result is the very record given to the hero data. A test may change it in place, as with
  // hero->stage, until another record is stored for the same ID.
  static Ref<HeroRecord> Own(HeroRecord hero) {
    const auto owned = MakeRef<HeroRecord>(std::move(hero));
    UpdateOneHeroData(owned);
    return owned;
  }

  // The window of a hero who has his model's ID.
  Ref<WindowBase> OpenHero(std::int64_t id, int pageType = 0) {
    // If no hero with this ID is owned, the window shows the bare model, which some tests rely on.
    return Open(HeroDetailParam{.modelId = id, .heroId = id, .pageType = pageType});
  }
  Ref<Node> At(const std::string& path) const { return PartAt(Window("hero_detail")->root, path); }
  std::string Label(const std::string& path) const { return At(path)->getString(); }
  Ref<Node> Button(const std::string& type, const std::string& id = "") const {
    return ButtonAt(Window("hero_detail")->root, type, id);
  }
  // The names of the tabs; the shown one in brackets.
  std::string Tabs() const {
    std::string text;
    for (int tab = 1; tab <= 6; ++tab) {
      const Ref<Node> button = At("tag_anim" + std::to_string(tab));
      if (!button->isVisible()) continue;
      std::string look = button->getSkin();
      // A skin such as "star_select" becomes "[star]"; a name without the suffix stays as it is.
      if (const auto end = look.find("_select"); end != look.npos) look = "[" + look.substr(0, end) + "]";
      text += (text.empty() ? "" : " ") + look;
    }
    return text;
  }
};
