#include "host/data/player.h"

#include "app/command.h"
#include "app/world/tasks.h"
#include "game/common/localization.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "game/player/resources.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/platform.h"

namespace {

std::string PrintPlayer(const CommandLine&) {
  using namespace RESOURCE_CODE;
  const PlayerInfoRecord& info = gPlayerData.playerInfo;
  const auto [experience, needed] = GetSampleExperience();
  std::string text =
      info.name + ", level " + ToText(DataPlayer.GetPlayerLevel()) + " (" + ToText(experience) + " of " +
      ToText(needed) + " experience), nation " + GetNationName(DataPlayer.GetNationType()) + ", power " +
      ToText(gPlayerData.power.value_or(0)) + ", headquarters level " + ToText(DataBuilding.GetPlayerHQLevel()) + "\n";
  for (const int code : {GOLD, WOOD, OIL, IRON, LISTED_DIAMOND}) {
    const int own = code == LISTED_DIAMOND ? DIAMOND : code;  // the player's own have another code
    text += Local::GetResourceTypeName(code) + " " + GlobleFunc.FormatThousand(GetPlayerResource(own));
    if (code != LISTED_DIAMOND) text += " of " + GlobleFunc.FormatThousand(GetPlayerMaxResource(own));
    text += code == LISTED_DIAMOND ? "\n" : ", ";
  }
  text += "Items:\n";
  for (const auto& item : gPlayerData.items) {
    text += "  " + ToText(item->itemId) + " " + Local::GetItemName(item->itemId) + " x" + ToText(item->count) + "\n";
  }
  std::string open, closed;
  for (const auto& row : TD.getTable("ct_function_unlock").m_rows) {
    const std::int64_t id = row->intValue("ID");
    std::string& list = IsFuncOpen(id) ? open : closed;
    list += (list.empty() ? "" : ", ") + tr(row->strValue("func_name"));
  }
  return text + "Open: " + open + "\nStill closed: " + closed + "\n";
}

const RegisterCommand kPlayer({
    .usage = "player",
    .purpose = "who you are, what you have and what you can use",
    .run = PrintPlayer,
});

}  // namespace
