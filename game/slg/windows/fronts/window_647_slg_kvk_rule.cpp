// The rules of the war between several servers.
#include "game/common/register_window.h"
#include "game/panels/rule_book.h"
#include "game/slg/slg_config.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// The number comes as text and std::stoll throws if it does not start with one, so each entry in
// the list of buildings needs a numeric key. A building without a configuration row leaves the
// icon as it was.
void ShowBuilding(const Ref<Node>& icon, const std::string& building) {
  const auto row = GetSLGBuildingCfgById(std::stoll(building));
  if (!row) return;
  // The file is changed first, since the animation and the skin are meant for the new one.
  icon->changeFile(row->strValue("res_ui"));
  icon->playAnimation("ui_build_ui1");
  icon->setSkin(building == "601" || building == "602" ? "skin3" : "");
}

// Only data: the constructor hands RuleBook the table, the layouts and the buildings, each with
// the key of its text, and ShowBuilding draws their icons.
class WindowSLGKVKRuleBattleRule : public RuleBook {
 public:
  WindowSLGKVKRuleBattleRule()
      : RuleBook(
            {.title = "loc_mail_kvk",
             .table = "ct_slg_kvk_intro",
             .buildings = {{"501", "loc_kvk_intro_page2_2_1"},
                           {"601", "loc_kvk_intro_page2_2_2"},
                           {"602", "loc_kvk_intro_page2_2_3"},
                           {"901", "loc_kvk_intro_page2_2_4"},
                           {"701", "loc_kvk_intro_page2_2_5"},
                           {"801", "loc_kvk_intro_page2_2_6"}},
             .buildingFile = "slg_kvv_popup_info_res.ani",
             .buildingHeight = 86,
             .file = "slg_kvv_popup_info",
             .isStill = true,
             .showBuilding = ShowBuilding}) {}
};

const RegisterWindow<WindowSLGKVKRuleBattleRule> kRules(647);

}  // namespace
