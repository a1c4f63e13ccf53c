/*
 * Chooses the window for a tapped thing and gathers what that window needs first. OpenSLGMapTip
 * branches on the unit's type: some things first have their event fetched, others are matched with
 * the player's own reinforcing march, and the rest open directly. These paths all end in
 * OpenSLGMapTip2, which picks the window from the view type and tells the map to drop its
 * selection effects. Tips for invasions go their own way and skip these steps.
 */
#include "game/slg/map_tips.h"

#include <optional>
#include <string_view>

#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/capital/data_capital.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/record_list.h"
#include "game/common/warnings.h"
#include "game/common/while_here.h"
#include "game/corps/data_corps.h"
#include "game/player/resources.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/tips/window_644_slg_invade_march_tip.h"
#include "host/config_table.h"
#include "host/place.h"
#include "host/ui/window.h"

namespace {

// ---- The player's own march there ----

// The first of his troops that helps there, or is on its way to.
template <class IsThere> std::int64_t FindReinforcement(IsThere isThere) {
  // Follows the order of the troop list and stops at the first match. A troop whose march isn't
  // found is passed over, and 0 means that no troop matches.
  for (const auto& troop : gSLGData.troopList) {
    const Ref<SLGMarchData> march = GetSLGMarchById(troop->marchId);
    if (march && march->action == SLGAtkType::reinforce && isThere(*march)) return march->id;
  }
  return 0;
}

// Needs a unit in the data. The player's own marches are searched first, and the server is asked
// only if none of them is bound for this city.
void OpenAllysCity(const SLGMapTipData& data) {
  const SLGUnitData& unit = *data.unit;
  const std::int64_t owner = GetSLGUnitOwnerId(unit);
  const std::int64_t known = FindReinforcement([&](const SLGMarchData& march) {
    // The owner alone isn't enough: the march must be on the same map as the tapped city.
    return march.city && march.city->pid == owner && march.mapId == unit.mapId;
  });
  if (known != 0) return OpenSLGMapTip2(data, known);
  // The data are copied into the callback, because the caller's reference may be gone when the
  // answer comes.
  RequestGetSupportList({unit.mapId, unit.id}, [data](const Ref<SLGSupportData>& reply) {
    if (!host::IsAskedHere()) return;
    std::int64_t marchId = 0;
    for (const auto& march : reply->march) {
      // The loop doesn't stop at a match, so the last own march in the answer counts. With none,
      // the tip opens with 0.
      if (march && IsOwnMarch(*march)) marchId = march->id;
    }
    OpenSLGMapTip2(data, marchId);
  });
}

// ---- Which tip ----

void OpenAfterEvent(const Ref<ActivityRecord>& activity, const SLGMapTipData& data) {
  // Without an event there is nothing to fetch, so the tip opens at once.
  if (!activity) return OpenSLGMapTip2(data);
  RequestActivityById(activity->activityId, WhileHere([data] { OpenSLGMapTip2(data); }));
}

void OpenPlacedBoss(const SLGMapTipData& data) {
  const auto row = GetAssembleMonsterById(data.cfgId);
  // The boss's config row tells which event it belongs to. Other types need no event and open
  // directly.
  switch (row ? row->intValue("type") : 0) {
    case SLGBossType::kOfAlliance: return SLGOpenTipSendMsg(ActivityType::eventArtillery, data);
    case SLGBossType::kNorthern: return SLGOpenTipSendMsg(ActivityType::northBattlefield, data);
    default: return OpenSLGMapTip2(data);
  }
}

int GetTipWindow(std::string_view viewType) {
  constexpr std::string_view kServersBuildings[] = {
      SLGMapTipType::kvkAlliBase, SLGMapTipType::kvkFlag, SLGMapTipType::kvkDoor, SLGMapTipType::kvkFront,
      SLGMapTipType::kvkThrone};
  if (Holds(kServersBuildings, viewType)) return kServersTipWindow;
  if (viewType == SLGMapTipType::alliFront) return kFrontTipWindow;
  if (viewType == SLGMapTipType::capitalBuilding || viewType == SLGMapTipType::capitalCenter) return kCapitalTipWindow;
  // View types that aren't named above share the general window.
  return kMapTipWindow;
}

// The diamonds on the capital's map belong to the alliance that holds its centre. Returns that alliance's name if it
// isn't the player's.
std::optional<std::string> GetStrangersMine(const SLGMapTipData& data) {
  if (!data.unit || data.unit->type != SLGObjectType::resource) return {};
  const auto row = GetSLGResourceCfgById(data.cfgId);
  const auto& holder = gCapitalData.capitalInfo.centerAlliance;
  // Each of these must hold for a warning: a known row, listed diamonds as its resource, and an
  // alliance in the centre. Otherwise the tip opens as usual.
  if (!row || row->intValue("resource") != RESOURCE_CODE::LISTED_DIAMOND || !holder) return {};
  return holder->alliId == gCorpsData.corpsId ? std::nullopt : std::optional(holder->name);
}

}  // namespace

void OpenSLGMapTip(const SLGMapTipData& data) {
  constexpr std::string_view kHeldBuildings[] = {
      SLGObjectType::kvkFlag,   SLGObjectType::kvkDoor,         SLGObjectType::kvkFront,
      SLGObjectType::kvkThrone, SLGObjectType::capitalBuilding, SLGObjectType::capitalCenter};
  // Bare ground has no unit and gets an empty type, so the branches that read data.unit aren't
  // meant for it.
  const std::string type = data.unit ? data.unit->type : "";
  if (type == SLGObjectType::placementBoss) {
    OpenPlacedBoss(data);
  } else if (type == SLGObjectType::front) {
    SLGOpenTipSendMsg(ActivityType::kingWar, data);
  } else if (type == SLGObjectType::alliFront) {
    SLGOpenTipSendMsg2(data);
  } else if ((type == SLGObjectType::city || type == SLGObjectType::shadowCity) &&
             data.viewType == SLGMapTipType::ally) {
    OpenAllysCity(data);
  } else if (Holds(kHeldBuildings, type)) {
    // For these buildings, a march counts by the position that it garrisons, not by an owner as
    // for cities.
    OpenSLGMapTip2(data, FindReinforcement([&](const SLGMarchData& march) {
                     return march.garrisoning && march.garrisoning->pos == data.unit->point;
                   }));
  } else {
    OpenSLGMapTip2(data);
  }
}

void OpenSLGMapTip2(SLGMapTipData data, std::int64_t marchId) {
  // A mine held by another alliance gets a warning with that alliance's name in place of a window.
  // The events below are posted in both cases.
  if (const auto holder = GetStrangersMine(data)) {
    WarnKey("loc_kvk2_legion_collection", {*holder});
  } else {
    OpenOnTop(GetTipWindow(data.viewType), SLGMapTipParam{data.viewType, data, marchId});  // each answer shows its own
  }
  // On bare land the selected tile keeps its effect, since the tip is about that tile.
  if (data.viewType != SLGMapTipType::land) PostEvent(EVENT_TYPE::e_event_type_slg_close_select_pos_effect);
  PostEvent(EVENT_TYPE::e_event_type_slg_hide_move_city_anim);
}

void SLGOpenTipSendMsg(int activityType, const SLGMapTipData& data) {
  OpenAfterEvent(GetActivityByModuleId(activityType), data);
}

void SLGOpenTipSendMsg2(const SLGMapTipData& data) {
  const auto front = data.unit ? data.unit->alliFront : Ref<SLGFront>();
  // A front without event data passes an empty activity, with which OpenAfterEvent opens the tip
  // without a request.
  OpenAfterEvent(front && front->actInfo ? GetActivityByActId(front->actInfo->actId) : Ref<ActivityRecord>(), data);
}

void OpenSLGMapInvadeTip(const Ref<SLGMarchData>& marchData, const Point& worldPos) {
  OpenWindow(SLGInvadeTipParam{marchData, worldPos});
  PostEvent(EVENT_TYPE::e_event_type_slg_hide_move_city_anim);
}
