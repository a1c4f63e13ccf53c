/*
 * Shows the attributes and skill text of one elite army at its present level. The troop and its
 * unlock state come from the opener, while level and nation are read from the player's data; the
 * whole sheet is filled in once, on opening.
 */
#include "game/elite_army/windows/window_521_elite_army_info.h"

#include "game/common/controls/scroll_text.h"
#include "game/common/enums.h"
#include "game/common/register_window.h"
#include "game/elite_army/data_elite_army.h"
#include "game/elite_army/windows/army_sheet.h"
#include "game/elite_army/windows/window_520_elite_army_list.h"
#include "game/icons/attribute_sheet.h"
#include "game/player/config_models.h"
#include "host/data/player.h"

namespace {

class WindowEliteArmyInfo : public ArmySheetWindow {
 public:
  void InitUI() override { InitSheet("popup_army_elite_specifics.ani", {EliteArmyListParam::kWindow}); }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<EliteArmyWindowParam>(param);
    const int level = GetEliteArmyLevel(opened->modelId), nation = DataPlayer.GetNationType();
    ShowArmy(opened->modelId, level, "loc_hero_level");
    root->At("flag")->setSkin(GetNationName(nation));
    // The unlock state is passed on as the opener gave it, not looked up again, so whoever opens
    // the window must set it.
    ShowInfoItems(
        root->At("info_icon"),
        {.groupId = opened->modelId, .level = level, .playerNation = nation, .eliteArmyIsUnlock = opened->isUnlock},
        ENUM_SHEET_ID::SHEET_ID_CT_INFO);
    ShowScrollText(root->At("slider"), "popup_army_specifics_word.ani", "specifics_label",
                   GetEliteSkillText(opened->modelId, level));
  }
};

const RegisterWindow<WindowEliteArmyInfo> kEliteInfo(kEliteArmyInfoWindow);

}  // namespace
