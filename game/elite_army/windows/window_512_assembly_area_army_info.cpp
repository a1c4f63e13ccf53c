/*
 * Shows the sheet of the troop type that the opening event names, at the level of the player's own
 * technology, and adds its attributes and a scrolling description to what ArmySheetWindow draws.
 */
#include "game/common/controls/scroll_text.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/elite_army/windows/army_sheet.h"
#include "game/elite_army/windows/window_511_assembly_area_army_list.h"
#include "game/icons/attribute_sheet.h"
#include "host/commands.h"
#include "host/data/army.h"
#include "host/data/player.h"

namespace {

class Window_AssemblyAreaArmyInfo : public ArmySheetWindow {
 public:
  void InitUI() override { InitSheet("popup_army_ordinary_specifics.ani", {kArmyListWindow, kChangeArmyWindow}); }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const std::int64_t army = ReadParam<event_soldier_info>(param)->m_iSoldierID;
    // The event carries only the troop type as far as this window reads it; the level is looked up
    // here and passed to both calls below, so that the sheet and its attributes agree.
    const int level = DataArmyTechnology.getTechnologyLevelByGroupID(army);
    ShowArmy(army, level, "loc_level_num");
    ShowInfoItems(root->At("info_icon"), {.groupId = army, .level = level, .playerNation = DataPlayer.GetNationType()},
                  ENUM_SHEET_ID::SHEET_ID_CT_INFO);
    ShowScrollText(root->At("slider"), "popup_army_specifics_word.ani", "specifics_label", tr(GetNote(army)));
  }
};

const RegisterWindow<Window_AssemblyAreaArmyInfo> kArmyInfo(512);

}  // namespace
