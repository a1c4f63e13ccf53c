// Models of several qualities: 11 and 12 (C), 21 (B), 31 (A), 41 (S). All tabs are open: two from
// level 5 on, two from level 10 on.
#pragma once

#include "game/heroes/data_hero.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/windows/roster/window_410_hero_list.h"
#include "game/items/items.h"
#include "host/commands.h"
#include "host/data/player.h"
#include "tests/fixture.h"

// Base of the test fixtures for this window. The constructor fills the tables and the player's
// values, and the helpers turn what the window shows into short strings. A derived fixture adds
// its tables after this constructor has ended, so after EnterScene().
struct HeroListTest : GameTest {
  HeroListTest() {
    // Each fragment item in shard_exchange_1 is 500 plus the model's number. Only 51 fills
    // open_condition and open_param, only 11 has a spine and only 12 a portrait; tests rely on
    // these differences.
    Config(
        "ct_hero",
        "id,hero_id,quality,type,nation,up_star,init_star,shard_exchange_1,hp,atk,atk_count,true_cd,hp_para,atk_para,"
        "skill1_id,skill1_unlock_level,open_condition,open_param,spine,portrait\n"
        "11,11,1,1,1,1,1,511,100,10,1,1,0,0,71,1,,,bones/11,\n12,12,1,2,1,1,1,512,100,10,1,1,0,0,71,1,,,,p12.png\n"
        "21,21,2,1,1,1,1,521,200,20,1,1,0,0,71,1,,,,\n31,31,3,2,1,1,1,531,300,30,1,1,0,0,71,1,,,,\n"
        "41,41,4,3,2,1,2,541,400,40,1,1,0,0,71,1,,,,\n51,51,5,3,2,1,2,551,500,50,1,1,0,0,71,1,1,90,,");
    Config("ct_item",
           "ID,item_para1,item_para2,access\n511,0,10,-1\n512,0,10,-1\n521,0,10,-1\n531,0,10,-1\n541,0,10,-1\n"
           "551,0,10,-1\n130110001,100,0,-1\n130120001,1000,0,-1\n130130001,5000,0,-1\n130140001,20000,0,-1\n"
           "600,0,0,-1\n700,0,0,-1");
    Config("ct_hero_level",
           "id,level,exp,skill1_level,skill2_level\n1,1,0,1,1\n1,2,100,1,1\n1,3,100,2,1\n2,1,0,1,1\n2,2,100,1,1\n"
           "3,1,0,1,1\n3,2,100,1,1\n4,1,0,1,1\n4,2,100,1,1\n1,9,100,3,1");
    Config("ct_hero_skill", "id,icon\n71,s71.png");
    Config("ct_hero_config", "id,value\n1,50|10|100|70\n4,30\n5,200\n14,20");
    Config("ct_function_unlock", "ID,open,unlock,unlock_para\n17,1,1,5\n18,1,1,5\n40,1,1,10\n41,1,1,10");
    DataPlayer.level = 12;
    DataPlayer.nation = 1;
    DataPlayer.gold = 1000;
    DataPlayer.maxGold = 5000;
    DataPlayer.diamond = 500;
    gHeroData.capacity = 50;
    EnterScene();
  }

  static Ref<HeroRecord> Own(HeroRecord hero) {
    // The hero's star overrides any initStar given: .star = 5 gives 5 and 5, a star below 1 gives
    // 1 and 1.
    hero.initStar = hero.star = std::max(hero.star, 1);
    const auto owned = MakeRef<HeroRecord>(std::move(hero));
    UpdateOneHeroData(owned);
    return owned;
  }

  // The window is looked up at each call, so this also works after it was closed and opened again,
  // but it must be open.
  Ref<Node> At(const std::string& path) const { return Window("hero_list")->root->At(path); }
  std::string Label(const std::string& path) const { return At(path)->getString(); }
  // The tabs' names; the shown one in brackets, "!" behind one with a red point.
  std::string Tabs() const {
    std::string text;
    for (int tab = 1; tab <= 5; ++tab) {
      const Ref<Node> button = At("tag_anim" + std::to_string(tab));
      if (!button->isVisible()) continue;
      // Cuts the first nine characters, so a label shorter than that would throw. A shown tab
      // "loc_hero_compose" with a red point becomes "[compose!]".
      std::string name = button->At("btn_label")->getString().substr(std::string("loc_hero_").size());
      if (button->At("reddot")->isVisible()) name += "!";
      text += (text.empty() ? "" : " ") + (button->getSkin() == "select" ? "[" + name + "]" : name);
    }
    return text;
  }
  // What the cells of a list show, by a part of each; a visible cell without that text is "-".
  std::string Cells(const std::string& area, const std::string& part, int columns = 3) const {
    std::string text;
    const auto list = ListIn(At(area));
    for (int row = 0; row < list->GetRowCount(); ++row) {
      const Ref<Node> line = list->ShowRow(row);
      for (int i = 1; i <= columns; ++i) {
        const Ref<Node> cell = line->At("card_anim" + std::to_string(i));
        if (!cell->isVisible()) continue;
        // Without a part, the cell's skin is read instead of a label.
        const std::string shown = part.empty() ? cell->getSkin() : cell->At(part)->getString();
        text += (text.empty() ? "" : " ") + (shown.empty() ? "-" : shown);
      }
    }
    return text;
  }
  // The index counts from 0 over all rows: with 3 columns, 4 is row 1, card_anim2. The columns
  // must be those of the list, 5 in "slider", or another cell is tapped.
  void TapCell(const std::string& area, int index, int columns = 3) {
    const auto row = ListIn(At(area))->ShowRow(index / columns);
    const std::string cell = "card_anim" + std::to_string(index % columns + 1);
    Tap(row->At(cell + "/card_button"));
  }
};
