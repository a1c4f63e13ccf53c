/*
 * Adds the diamonds both to the client's player data and to the sample world's own account, then
 * posts the event that opens the box in the middle of the screen.
 */
#include "app/world/campaign_box.h"

#include "app/world/items.h"
#include "game/common/events.h"
#include "host/commands.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/ui/window.h"

void OpenCampaignBox(int diamonds) {
  constexpr int kDiamonds = ENUM_RSOURCE_PROP_TYPE::RESOURCE_PROP_TYPE_DIAMOND;
  DataPlayer.AddResourceByType(kDiamonds, diamonds);
  GiveSampleDiamonds(diamonds);
  event_world_box box;
  box.boxType = kDiamonds;
  box.resouceNum = diamonds;
  box.boxPos = {host::screen.size.width / 2, host::screen.size.height / 2};
  PostEvent(box.Make());
}
