// The command classes: events with fields of their own, posted with Make(). The ID of a command is "e_" and the name of
// its class. A field that may be left unset is an optional.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "host/city_records.h"
#include "host/event.h"
#include "host/ui/geometry.h"
#include "host/ui/node.h"

class SceneObject;
class ScriptGameBattle;

namespace host {

template <class Self, int kId> struct Command {
  static constexpr int kEvent = kId;
  Event Make() const { return Event(kId, std::make_shared<const Self>(static_cast<const Self&>(*this))); }
};

}  // namespace host

#define HOST_COMMAND(name) struct name : host::Command<name, EVENT_TYPE::e_##name>

// ---- The guide's focus and the cameras ----

HOST_COMMAND(event_trigger_layer_set_focus_arrow) {
  int m_arrowType = 0;
  Point m_offset;
};

HOST_COMMAND(event_trigger_action_move_and_select_building) {
  std::int64_t m_buildingModelId = 0;
  double m_speed = 0, m_scale = 0;
};

HOST_COMMAND(event_trigger_move_and_select_building_bubble) {
  std::int64_t m_objId = 0;
  double m_speed = 0, m_scale = 0;
};

HOST_COMMAND(event_trigger_layer_focus_button) {
  Ref<Node> m_pButtonNode;
  Point m_offset;
  std::optional<bool> m_bCheckFlipX;
};

HOST_COMMAND(event_trigger_move_and_select_object) {
  std::int64_t m_objectId = 0;
  double m_speed = 0, m_scale = 0;
  bool m_bShowArrow = false;
};

HOST_COMMAND(event_trigger_action_move_world_map_to_point_by_levelId) { std::int64_t m_levelId = 0; };

HOST_COMMAND(event_trigger_event_auto_open_gve_point_window) { std::int64_t m_pointId = 0; };

HOST_COMMAND(event_trigger_focus_world_map_history_battle) { std::int64_t m_mapPointId = 0; };

HOST_COMMAND(event_world_map_scale_pos) {  // the host's map has moved
  Point m_areaPos1, m_areaPos2, m_pointPos, m_areaBtnPos;
  double m_fZoom = 1;
};

// ---- The city ----

HOST_COMMAND(event_fly_resource_item) {
  int m_resourceType = 0;
  double m_resourceNum = 0;
  bool m_bFlyAtScene = false;
  Point m_StartPoint;
};

HOST_COMMAND(event_remove_hero) {
  std::int64_t buildId = 0;
  std::int64_t m_heroModelId = 0;  // the hero's ID, in spite of its name
};

HOST_COMMAND(event_select_build) {
  std::int64_t m_nBuildID = -1;  // an object's ID; -1: none is selected any more
};

// What the player chose in a dialog about a building: the operation is itself an event's ID.
HOST_COMMAND(event_building_message_back) {
  int operationId = 0, trainNum = 0;
  std::int64_t buildingId = 0, soldierModelId = 0;
  void SetOperationId(int id) { operationId = id; }
  int GetOperationId() const { return operationId; }
  void SetbuildingId(std::int64_t id) { buildingId = id; }
  void SetsoldierModelId(std::int64_t id) { soldierModelId = id; }
  void SettrainNum(int number) { trainNum = number; }
};

// The same about troops in training.
HOST_COMMAND(event_soldier_message_back) {
  int operationId = 0, trainNum = 0;
  std::int64_t buildingId = 0, soldierModelId = 0;
  void SetOperationId(int id) { operationId = id; }
  int GetOperationId() const { return operationId; }
  void SetbuildingId(std::int64_t id) { buildingId = id; }
  void SetsoldierModelId(std::int64_t id) { soldierModelId = id; }
  void SettrainNum(int number) { trainNum = number; }
};

// The same about research on a troop type.
HOST_COMMAND(event_army_technology_message_back) {
  int operationID = 0;
  std::int64_t soldierID = 0;
};

HOST_COMMAND(event_building_operation_back) {  // an operation was chosen in the building's menu
  Ref<SceneObject> m_pSender;
  int m_iOperationId = 0;  // of BUILDING_MENU_OPERATION
};

HOST_COMMAND(event_building_net_start_building) { std::int64_t m_buildingId = 0; };

HOST_COMMAND(event_building_upgrade_start) { std::int64_t m_lBuildingId = 0; };

HOST_COMMAND(event_cancel_create_building) { std::int64_t m_lBuildingId = 0; };

HOST_COMMAND(event_training_new_unit) {
  std::int64_t buildingId = 0;
  void setBuildingId(std::int64_t id) { buildingId = id; }
};

HOST_COMMAND(event_soldier_info) {
  std::int64_t m_iSoldierID = 0, buildId = 0, buildGroupID = 0;
  int buildLevel = 0;
};

HOST_COMMAND(event_change_hero) {
  std::int64_t buildId = 0;
  CampHeroRecord m_heroData;
};

HOST_COMMAND(event_change_elite_army) {
  std::int64_t buildId = 0;
  int garrisonType = 0;
  EliteArmyEntry m_eliteArmyData;
};

HOST_COMMAND(event_hero_delete_one_hero) { std::int64_t m_heroId = 0; };

HOST_COMMAND(event_building_main_update_garrison_bubble) { bool m_bIsShowGarrisonBubble = false; };

HOST_COMMAND(event_fly_resource_item_move_end) { int m_resourceType = 0; };

HOST_COMMAND(event_world_box) {  // a box of the world map was opened
  int boxType = 0, resouceNum = 0;
  Point boxPos;
};

HOST_COMMAND(event_map_move_level) { int state = 0; };

// ---- Camera and finger ----

HOST_COMMAND(event_scene_camera) {
  Point m_posBase;
  double m_fCameraZoom = 1, m_fTransitionTime = 0;
  int m_nModifyFlag = 0;  // 1 position, 2 zoom
  bool m_bInSLG = false, isRenderPosition = false;
};

HOST_COMMAND(event_corps_battle_map_move) {
  Point m_posTarget;
  double m_fCameraZoom = 1, m_fTransitionTime = 0;
  int m_nModifyFlag = 0;
};

HOST_COMMAND(event_set_corps_battle_camera_move) { bool isCorpsBattleCameraMove = false; };

HOST_COMMAND(event_scene_do_change_camera) { double m_fCurScale = 1; };

HOST_COMMAND(event_scene_clicked) { Point m_posClick; };

HOST_COMMAND(event_slg_scene_zoom) { double m_fTime = 0, m_fZoom = 0; };

HOST_COMMAND(event_slg_kvk_move_to_alli_base) { double m_fTime = 0, m_fZoom = 0; };

HOST_COMMAND(event_slg_kvk_move_to_flag) { double m_fTime = 0, m_fZoom = 0; };

HOST_COMMAND(event_slg_move_to_alli_front) {
  int m_nBuildingMapId = 0;
  double m_fTime = 0, m_fZoom = 0;
};

// ---- Battles ----

HOST_COMMAND(event_fetch_enemy_data_done) {
  int m_nMode = 0;
  bool m_bFailed = false;
};

HOST_COMMAND(event_show_area_grid) { int m_nGridType = 0; };

HOST_COMMAND(event_use_support_weapon) {
  int m_nWeaponID = 0;
  LogicPoint m_posTargetPos;
};

HOST_COMMAND(event_trigger_finish_hold_state) { int m_triggerIndex = 0; };

HOST_COMMAND(event_trigger_aciton_set_battle_can_place_army) { bool m_canPlaceArmy = false; };

HOST_COMMAND(event_trigger_action_add_attack_unit_at_point) {
  int m_armyIndex = 0;
  Point m_placePos;
};

HOST_COMMAND(event_trigger_action_move_battle_field) {
  std::int64_t m_gid = 0;
  double m_posX = 0, m_posY = 0, m_Scale = 0, m_speed = 0;
  int m_callTriggerIndex = -1;
};

HOST_COMMAND(event_trigger_action_focus_area) { std::int64_t m_areaId = 0; };

HOST_COMMAND(event_trigger_action_set_battle_ui_skill_can_use) { bool m_bCanUse = false; };

HOST_COMMAND(event_trigger_event_army_icon_pressed) { int m_armyIconIndex = 0; };

// ---- The tutorial asks ----

HOST_COMMAND(event_trigger_action_focus_ui_node) {
  int m_windowId = 0;
  std::string m_nodePathName;
};

HOST_COMMAND(event_trigger_action_focus_building_in_building_list) {
  int m_buildingIndex = 0;
  bool m_bIsUnforced = false;
};

HOST_COMMAND(event_trigger_action_focus_building_operation_button) { int m_buttonId = 0; };

HOST_COMMAND(event_trigger_action_focus_chapter_task_button) { int m_taskIdx = 0; };

HOST_COMMAND(event_trigger_action_focus_garrison_hero) { int m_heroIdx = 0; };

HOST_COMMAND(event_trigger_action_focus_soldier_in_soldier_list) { int m_soldierIndex = 0; };

HOST_COMMAND(event_trigger_action_hide_show_main_city_ui_by_part) {
  int m_iUIPartId = 0;
  bool m_bHide = false, m_bWithAnim = false;
};

HOST_COMMAND(event_trigger_action_set_building_button_enable) { bool m_buildingButtonEnable = true; };

HOST_COMMAND(event_trigger_action_set_world_map_button_enable) { bool m_worldButtonEnable = true; };

HOST_COMMAND(event_trigger_action_set_hero_recruit_button_enable) { bool m_heroRecruitButtonEnable = true; };

HOST_COMMAND(event_trigger_action_set_chat_visible) { bool m_bVisible = true; };

// ---- The tutorial is told ----

HOST_COMMAND(event_trigger_event_building_up_to_level) { std::int64_t m_buildingGroupId = 0; };

HOST_COMMAND(event_trigger_event_building_operation_show) {
  std::int64_t m_buildingModelId = 0;
  int m_buildingLevel = 0;
};

HOST_COMMAND(event_trigger_event_draw_task_chapter_reward_success) { std::int64_t m_chapterTaskId = 0; };

HOST_COMMAND(event_trigger_event_support_weapon_unlock_close) { std::int64_t m_newUnlockSupportWeaponId = 0; };

// ---- Nations, battles, the game as a whole ----

HOST_COMMAND(event_nation_message_back) {  // a nation was confirmed
  int nationId = 0;
  int operationId = 0;
  double costDiamond = 0;
};

HOST_COMMAND(event_select_nation_box) {  // the parameter of window 125
  Ref<event_nation_message_back> m_pOkEvent;
};

HOST_COMMAND(event_create_battle_scene) { Ref<ScriptGameBattle> game_battle; };

HOST_COMMAND(event_reload_game) { bool loadNow = false; };

HOST_COMMAND(event_message_box_resource_not_enough) {           // the parameter of window 209
  std::optional<double> costGold, costWood, costOil, costIron;  // the whole cost of each resource that is short
  int eventId = 0;                                              // posted when diamonds pay
  int useItemEventId = 0;                                       // posted when items have covered it
  int cancelEventId = 0;                                        // posted when the player gives up
  int trainNum = 0;                                             // what the answer is about
  std::int64_t buildingId = 0, soldierID = 0;
};

#undef HOST_COMMAND
