/*
 * Fills the common parts of a window about one troop type. InitSheet comes first, since it loads
 * the layout whose nodes ShowArmy then fills. The picture and the skill's text both come from the
 * row for the player's nation.
 */
#include "game/elite_army/windows/army_sheet.h"

#include <vector>

#include "game/common/localization.h"
#include "game/elite_army/data_elite_army.h"
#include "game/player/config_models.h"
#include "game/tips/skill_desc_script.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/player.h"

namespace {

Ref<ConfigRow> GetCountryRow(std::int64_t modelId) {
  return DataArmy.GetArmyCountryData(modelId, DataPlayer.GetNationType());
}

}  // namespace

void ArmySheetWindow::InitSheet(const std::string& file, std::initializer_list<int> lists) {
  InitModal(file, Size{522, 322});
  root->At("info_specifics")->setString(tr("loc_hero_attribute_info"));
  root->At("describe_label")->setString(tr("loc_armyhiskill_title"));
  // The list is copied into a vector because the array behind an initializer_list doesn't outlive
  // the call, while the handler runs later.
  root->OnClick([this, lists = std::vector<int>(lists)](const Ref<Node>& button) {
    const std::string& type = button->buttonType();
    if (type != "fanhui" && type != "guanbi") return OnButton(type);
    if (type == "guanbi") {
      // The lists are closed before this window goes back, so "guanbi" doesn't return to one of
      // them.
      for (const int list : lists) WindowManager.GetCurrentWindowManager().CloseWindow(list);
    }
    GoBack();
  });
}

void ArmySheetWindow::ShowArmy(std::int64_t modelId, int level, const char* levelText) {
  const auto country = GetCountryRow(modelId);
  root->At("title/title_label")->setString(GetArmyName(modelId));
  root->At("specifics_item/icon")->changeTextureName(country ? country->strValue("picture") + ".png" : "");
  root->At("specifics_item/lv_label")->setString(tr(levelText, {level}));
}

// Without a row for the nation the key is empty.
std::string ArmySheetWindow::GetNote(std::int64_t modelId) {
  const auto country = GetCountryRow(modelId);
  return country ? country->strValue("note") : "";
}

std::string ArmySheetWindow::GetEliteSkillText(std::int64_t eliteId, int level) {
  // A script that yields no text leaves the description empty.
  return ExcuteEliteSkillDescScript(tr(GetNote(eliteId)), GetEliteArmySkillDescParam(eliteId, level)).value_or("");
}
