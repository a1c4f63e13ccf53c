// The command classes: events with fields of their own, posted with Make(). The ID of a command is "e_" and the name of
// its class. A field that may be left unset is an optional.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "host/event.h"
#include "host/ui/geometry.h"
#include "host/ui/node.h"

class ScriptGameBattle;

template <class Self> struct Command {
  Event Make() const { return Event(Self::kEvent, std::make_shared<const Self>(static_cast<const Self&>(*this))); }
};

#define HOST_COMMAND(name)      \
  struct name : Command<name> { \
    static constexpr int kEvent = EVENT_TYPE::e_##name;

// ---- The guide's focus and the cameras ----

HOST_COMMAND(event_trigger_layer_set_focus_arrow)
int m_arrowType = 0;
Point m_offset;
}
;

HOST_COMMAND(event_trigger_action_move_and_select_building)
std::int64_t m_buildingModelId = 0;
double m_speed = 0, m_scale = 0;
}
;

HOST_COMMAND(event_trigger_move_and_select_building_bubble)
std::int64_t m_objId = 0;
double m_speed = 0, m_scale = 0;
}
;

HOST_COMMAND(event_trigger_layer_focus_button)
Ref<Node> m_pButtonNode;
std::optional<bool> m_bCheckFlipX;
}
;

HOST_COMMAND(event_trigger_move_and_select_object)
std::int64_t m_objectId = 0;
double m_speed = 0, m_scale = 0;
bool m_bShowArrow = false;
}
;

HOST_COMMAND(event_trigger_action_move_world_map_to_point_by_levelId)
std::int64_t m_levelId = 0;
}
;

HOST_COMMAND(event_trigger_event_auto_open_gve_point_window)
std::int64_t m_pointId = 0;
}
;

HOST_COMMAND(event_trigger_focus_world_map_history_battle)
std::int64_t m_mapPointId = 0;
}
;

HOST_COMMAND(event_world_map_scale_pos)  // the host's map has moved
Point m_areaPos1, m_areaPos2, m_pointPos, m_areaBtnPos;
double m_fZoom = 1;
}
;

// ---- The city ----

HOST_COMMAND(event_fly_resource_item)
int m_resourceType = 0;
double m_resourceNum = 0;
bool m_bFlyAtScene = false;
Point m_StartPoint;
}
;

HOST_COMMAND(event_remove_hero)
std::int64_t buildId = 0;
std::int64_t m_heroModelId = 0;  // the hero's ID, in spite of its name
}
;

// ---- Nations, battles, the game as a whole ----

HOST_COMMAND(event_nation_message_back)  // a nation was confirmed
int nationId = 0;
int operationId = 0;
double costDiamond = 0;
}
;

HOST_COMMAND(event_select_nation_box)  // the parameter of window 125
Ref<event_nation_message_back> m_pOkEvent;
}
;

HOST_COMMAND(event_create_battle_scene)
Ref<ScriptGameBattle> game_battle;
}
;

HOST_COMMAND(event_reload_game)
bool loadNow = false;
}
;

HOST_COMMAND(event_message_box_resource_not_enough)           // the parameter of window 209
std::optional<double> costGold, costWood, costOil, costIron;  // the whole cost of each short resource
int eventId = 0;                                              // posted when diamonds pay
int useItemEventId = 0;                                       // posted when items have covered it
}
;

#undef HOST_COMMAND
