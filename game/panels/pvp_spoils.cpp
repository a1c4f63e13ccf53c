/*
 * Tells whether the player won a battle and shows the resources it moved, with their sign set by
 * that result. Trophies are kept out of the group and returned, so the caller can show them
 * elsewhere.
 */
#include "game/panels/pvp_spoils.h"

#include <vector>

#include "game/battle/battle_reports.h"
#include "game/common/localization.h"
#include "game/player/resources.h"
#include "host/data/player.h"
#include "host/ui/node.h"

bool IsPvpBattleWon(const PvpBattleRecord& record) { return record.winnerId == DataPlayer.GetPlayerID(); }

std::int64_t ShowPvpSpoils(const Ref<Node>& group, const PvpBattleRecord& record, bool isDefence) {
  static constexpr const char* kSkins[] = {"gold", "wood", "oil", "iron"};
  // What was lost is told below zero; a number from outside may have no counterpart there, and then wraps.
  const auto withSign = [isWon = IsPvpBattleWon(record)](std::int64_t value) {
    // Negating as unsigned avoids signed overflow: 5 becomes -5, while the lowest 64-bit value
    // stays as it is.
    return isWon ? value : static_cast<std::int64_t>(0 - static_cast<std::uint64_t>(value));
  };
  std::int64_t trophies = 0;
  std::vector<ResourceValue> shown;
  // A defender sees the record's separate defence list; if that is empty, the common one serves.
  for (const ResourceValue& value : isDefence && !record.defResource.empty() ? record.defResource : record.resource) {
    if (value.type == RESOURCE_CODE::TROPHY) {
      trophies = withSign(value.value);
    } else {
      shown.push_back(value);
    }
  }
  // The animation is named after the number of resources, "2" for two, or "text" when there are
  // none.
  group->playAnimation(shown.empty() ? "text" : ToText(shown.size()));
  group->At("none_label")->setString(shown.empty() ? tr("loc_guild_none") : "");
  for (std::size_t i = 0; i < shown.size(); ++i) {
    const Ref<Node> slot = group->Find("res_anim" + ToText(i + 1));
    // Resources beyond the group's slots are left out.
    if (!slot) break;
    const int type = shown[i].type;
    slot->setSkin(type >= 1 && type <= std::ssize(kSkins) ? kSkins[type - 1] : "");
    slot->At("number_label")->setString(ToText(withSign(shown[i].value)));
  }
  return trophies;
}
