// The scrum war's rule book.
#include "game/common/register_window.h"
#include "game/panels/rule_book.h"

namespace {

// RuleBook does all the work, and this class only hands it the data: the title, the table of the
// pages and the four buildings. Each building pairs a short key with the key of its text, and
// buildingHeight goes with the layout in buildingFile, so the two should change together.
class WindowCorpsBattle4Rule : public RuleBook {
 public:
  WindowCorpsBattle4Rule()
      : RuleBook({.title = "loc_label_corps_scrum_mail",
                  .table = "ct_activity_corps_scrum_intro",
                  .buildings = {{"hq", "loc_corps_scrum_intro_page2_2_1"},
                                {"factory", "loc_corps_scrum_intro_page2_2_2"},
                                {"resource", "loc_corps_scrum_intro_page2_2_3"},
                                {"camp", "loc_corps_scrum_intro_page2_2_4"}},
                  .buildingFile = "popup_info_corps_scuffle_res.ani",
                  .buildingHeight = 130}) {}
};

const RegisterWindow<WindowCorpsBattle4Rule> kRule(1208);

}  // namespace
