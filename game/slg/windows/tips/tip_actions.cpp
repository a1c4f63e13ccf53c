// What the tip's buttons do: send, call back and help troops, and show more information.
#include "game/activity/data_activity.h"
#include "game/activity/event_records.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/warnings.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "game/slg/windows/tips/union_map_tip.h"
#include "host/config_table.h"
#include "host/ui/node.h"

// Finds the war by the activity id that the front carries, where 0 means that it has none. The
// record of the first activity with that id is returned as it is, so callers must test the result.
Ref<FrontScrambleRecord> GetFrontWar(const SLGUnitData& unit) {
  if (!unit.front || unit.front->activityId == 0) return {};
  for (const auto& activity : GetActivityListByModuleId(ActivityType::kingWar)) {
    if (activity->activityId == unit.front->activityId) return activity->frontScramble;
  }
  return {};
}

// Only bare ground and boxes are told whether this is a return from the information text; the
// other two are drawn as if newly opened. Any other type shows nothing.
void MapTipThings::Show(bool isReturn) {
  if (opened.viewType == SLGMapTipType::land) return UpdateLandView(isReturn);
  if (opened.viewType == SLGMapTipType::box) return UpdateBoxView(isReturn);
  if (opened.viewType == SLGMapTipType::radar) return UpdateRadarCollectView(false);
  if (opened.viewType == SLGMapTipType::front) return UpdateBuildView(false);
}

// The radar text is the same for every point, while fronts and boxes look theirs up by config id.
// A missing row gives a front the general help and a box an empty text. Bare ground has no text.
void MapTipThings::ShowInfo() {
  constexpr int kInnerFront = 2;  // `type` of the building
  if (opened.viewType == SLGMapTipType::radar) {
    ShowInfoText("collect_info", "collect_info", tr("loc_slg_resource_help"));
  } else if (opened.viewType == SLGMapTipType::front) {
    const auto row = GetSLGBuildingCfgById(data.cfgId);
    const bool isInner = row && row->intValue("type") == kInnerFront;
    ShowInfoText("fortrees_info", "fortrees_info",
                 tr(isInner ? "loc_slg_building_name_200_help" : "loc_slg_building_name_100_help"));
  } else if (opened.viewType == SLGMapTipType::box) {
    const auto row = RadarGetBoxCfg(data.cfgId);
    ShowInfoText("box_info", "box_info", row ? tr(row->strValue("box_desc")) : "");
  }
}

void MapTipThings::OnClick(const Ref<Node>& button) {
  const std::string type = button->buttonType();
  const int number = GetButtonNumber(*button);
  if (type == "fortrees") ClickFront(number);
  if (type == "chakan") OpenSLGBuildOccupyTimeView(data.unit, GetSLGUnionById(data.unit->alliId));
  if (type == "qianyi") {
    // Stored before the event is posted, so that whoever handles the event finds the new position.
    gSLGData.prepareMoveCityPos = data.tilePos;
    PostEvent(EVENT_TYPE::e_event_type_slg_prepare_move_city);
    close();
  }
}

// ---- Fronts ----

void MapTipThings::ClickFront(int button) {
  constexpr int kMostFronts = 2;
  enum { kRally = 1, kAttack, kReinforce, kSupport };
  if (!CheckKingWarMap()) return WarnKey("loc_activity_slg_king_war_tips_3");
  // Without a unit the war is empty and the limit does not apply.
  const auto war = data.unit ? GetFrontWar(*data.unit) : Ref<FrontScrambleRecord>();
  // Holding two fronts turns rally and attack into a warning; reinforce and support ignore the
  // limit.
  const bool isFull = war && KingWarOccupyBuildNum(*war) >= kMostFronts;
  switch (button) {
    case kRally: return isFull ? WarnKey("loc_activity_slg_king_war_1_tips_1") : RallyOnPlace();
    case kAttack: return isFull ? WarnKey("loc_activity_slg_king_war_1_tips_1") : March(SLGAtkType::attack);
    case kReinforce: return March(SLGAtkType::reinforce);
    case kSupport: return OpenSupport();
  }
}
