// The legion war's rule book.
#include "game/common/register_window.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/panels/rule_book.h"

namespace {

// It adds no behaviour of its own and only hands its contents to RuleBook: the title, the table to
// read, and four buildings, each pairing a name with the key of its text.
class WindowCorpsBattleRule : public RuleBook {
 public:
  // The fields are named, and C++ requires them in the order in which the options type declares
  // them; a new one can't simply go at the end.
  WindowCorpsBattleRule()
      : RuleBook({.title = "loc_corps_war",
                  .table = "ct_corps_war_intro",
                  .buildings = {{"camp", "loc_corps_war_battle_intro_page2_2_1"},
                                {"city1", "loc_corps_war_battle_intro_page2_2_2"},
                                {"city2", "loc_corps_war_battle_intro_page2_2_3"},
                                {"castlecity", "loc_corps_war_battle_intro_page2_2_4"}},
                  .buildingFile = "popup_info_corps_battle_res.ani",
                  .buildingHeight = 72}) {}
};

const RegisterWindow<WindowCorpsBattleRule> kRule(kCorpsBattleRuleWindow);

}  // namespace
