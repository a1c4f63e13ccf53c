/*
 * Fills in the nodes of an arena player and decides what the challenge button says. The free
 * challenges and tickets are read anew at each call, so a window must ask again after either
 * changes.
 */
#include "game/arena/windows/arena_views.h"

#include "game/common/localization.h"
#include "game/icons/player_head.h"
#include "game/items/items.h"
#include "host/enums.h"
#include "host/platform.h"
#include "host/ui/node.h"

void ShowArenaPlayer(const Ref<Node>& place, const HeroArenaEntry& entry, bool hasSeparators) {
  // An entry without a player is shown with a default record, so that no label keeps an earlier
  // text.
  const PlayerSimpleRecord player = entry.player ? *entry.player : PlayerSimpleRecord();
  const std::string power =
      hasSeparators ? GlobleFunc.FormatThousand(static_cast<double>(player.power)) : ToText(player.power);
  UpdatePlayerHead(place->At("player_head_anim"), player);
  place->At("name_label")->setString(player.name);
  place->At("fight_label")->setString(tr("loc_player_ce", {power}));
  place->At("integral_label")->setString(ToText(entry.score));
}

std::string GetChallengeText(const std::string& textIfFree) {
  // Free challenges go first: tickets matter only at 0.
  if (gHeroArenaData.challengeFree > 0) return textIfFree;
  return tr(HasChallenge() ? "loc_commander_battle_cost_enough" : "loc_commander_battle_cost_not_enough");
}

bool HasChallenge() { return gHeroArenaData.challengeFree > 0 || GetItemNum(Hero_Arena_ItemId) > 0; }
