// The enumerations that the host shares with the layer, as namespaces of integer constants: the layer reopens some of
// them for members of its own (game/common/enums.h).
#pragma once

namespace SCENE_TYPE {
// Scene numbers skip 3, 6, 9, 10 and 17, so they don't suit a loop or an unchecked index. When the
// namespace is reopened, the compiler refuses a name defined twice but not a number used twice, so
// check a new number by hand.
inline constexpr int SCENE_MAIN_CITY = 2;
inline constexpr int SCENE_BATTLE = 4;
inline constexpr int SCENE_WORLD_MAP = 5;
inline constexpr int SCENE_REPLAY = 7;
inline constexpr int SCENE_VISIT_CITY = 8;
inline constexpr int SCENE_CITY_LAYOUT = 11;
inline constexpr int SCENE_CORPS_BATTLE = 12;
inline constexpr int SCENE_SELECT_NATION = 13;
inline constexpr int SCENE_CORPS_CARD = 14;
inline constexpr int SCENE_SLG_UNION = 15;
inline constexpr int SCENE_SLG_KVK = 16;
inline constexpr int SCENE_SLG_CAPITAL = 18;
inline constexpr int SCENE_CORPS_BATTLE4 = 19;
}  // namespace SCENE_TYPE

namespace WINDOW_TYPE {
// Layers and windows are numbered together, from 33 to 921; a new one of either kind has to avoid
// the numbers of both.
inline constexpr int LAYER_CITY_BUILDING_MENU = 33;
inline constexpr int LAYER_Play_ANIM_CG = 41;
inline constexpr int WINDOW_BUILDING_LIST = 62;
inline constexpr int WINDOW_SELECTNATION_UI = 70;
inline constexpr int LAYER_DEBUG_UI = 99;
inline constexpr int WINDOW_SOLDIER_CREATE = 113;
inline constexpr int WINDOW_NATION_BOX_UI = 125;
inline constexpr int WINDOW_MAIL_UI = 210;
inline constexpr int WINDOW_CITY_VISIT = 909;
inline constexpr int WINDOW_BATTLE_HUD = 910;
inline constexpr int WINDOW_WORLD_MAP_BOX = 921;
}  // namespace WINDOW_TYPE

// The game that runs in a scene.
namespace ENUM_GAME_DEF {
// These number the game, not the scene: a battle is 5 here but 4 in SCENE_TYPE, and the world map
// is 4 here but 5 there. Both are plain ints, so the compiler accepts one in place of the other.
inline constexpr int GAME_CITY = 1;
inline constexpr int GAME_CITY_LAYOUT = 2;
inline constexpr int GAME_RESOURCE_POINT = 3;
inline constexpr int GAME_WORLD_MAP = 4;
inline constexpr int GAME_BATTLE = 5;
inline constexpr int GAME_OTHER = 6;
}  // namespace ENUM_GAME_DEF

// Model groups of buildings (rows of ct_country_model).
namespace ENUM_BUILDING_MODEL_ID {
inline constexpr int BUILDING_MODEL_ID_Base = 101;
// 1039 and, below, 1046 stand outside the run from 101 to 116. A test for that range would miss
// the army group and the elite army.
inline constexpr int BUILDING_MODEL_ID_ArmyGroup = 1039;
inline constexpr int BUILDING_MODEL_ID_AttackArmy = 103;
inline constexpr int BUILDING_MODEL_ID_Commander_Center = 104;
inline constexpr int BUILDING_MODEL_ID_ELITE_ARMY = 1046;
inline constexpr int BUILDING_MODEL_ID_EMPLOYATTACKBARRCK = 106;
inline constexpr int BUILDING_MODEL_ID_Gold_Storage = 107;
inline constexpr int BUILDING_MODEL_ID_HeroAttackArmy = 108;
inline constexpr int BUILDING_MODEL_ID_Iron_Storage = 109;
inline constexpr int BUILDING_MODEL_ID_Landmine = 110;
inline constexpr int BUILDING_MODEL_ID_MarshalCenter = 111;
inline constexpr int BUILDING_MODEL_ID_Oil_Storage = 112;
inline constexpr int BUILDING_MODEL_ID_Radar = 113;
inline constexpr int BUILDING_MODEL_ID_Shelter = 114;
inline constexpr int BUILDING_MODEL_ID_SoldierCenter = 115;
inline constexpr int BUILDING_MODEL_ID_Wood_Storage = 116;
}  // namespace ENUM_BUILDING_MODEL_ID

// Busy: training or researching.
namespace BUILDING_STATE {
// Zero, so a zero-initialized state starts as Normal.
inline constexpr int kBuildingState_Normal = 0;
inline constexpr int kBuildingState_Select_Place = 1;
inline constexpr int kBuildingState_Build = 2;
inline constexpr int kBuildingState_Levelup = 3;
inline constexpr int kBuildingState_Build_Busy = 4;
}  // namespace BUILDING_STATE

namespace BUILDING_MENU_OPERATION {
// The operations run from 1 to 31 without a gap, sorted by name with capitals first. Squeezing a
// new one into its sorted place would renumber all that follow, so give it a free number instead.
inline constexpr int kBuildingOperation_ChangeNationUI = 1;
inline constexpr int kBuildingOperation_advertismentSpeedUp = 2;
inline constexpr int kBuildingOperation_buildingGarrison = 3;
inline constexpr int kBuildingOperation_buildingGarrisonLock = 4;
inline constexpr int kBuildingOperation_buildingGarrisonTotal = 5;
inline constexpr int kBuildingOperation_cancelBuildWhenBuilding = 6;
inline constexpr int kBuildingOperation_cancelBuildWhenSelectPlace = 7;
// Cancelling is spread over six codes, 6, 7, 8, 23, 26 and 31; code meant for every cancellation
// has to list each of them.
inline constexpr int kBuildingOperation_cancelUpgrade = 8;
inline constexpr int kBuildingOperation_commander_center = 9;
inline constexpr int kBuildingOperation_confirmBuild = 10;
inline constexpr int kBuildingOperation_eliteArmy = 11;
inline constexpr int kBuildingOperation_equipDevelop = 12;
inline constexpr int kBuildingOperation_equipMake = 13;
inline constexpr int kBuildingOperation_heroCamp = 14;
inline constexpr int kBuildingOperation_modifyUnit = 15;
inline constexpr int kBuildingOperation_open_army_group = 16;
inline constexpr int kBuildingOperation_rebuilding = 17;
inline constexpr int kBuildingOperation_remove = 18;
inline constexpr int kBuildingOperation_resource_gather = 19;
inline constexpr int kBuildingOperation_shape_change = 20;
inline constexpr int kBuildingOperation_showInfo = 21;
inline constexpr int kBuildingOperation_showUpgradeUI = 22;
inline constexpr int kBuildingOperation_soldierCenter_cancelUpgrade = 23;
inline constexpr int kBuildingOperation_soldierCenter_showSoldierUI = 24;
inline constexpr int kBuildingOperation_speedUpItem = 25;
inline constexpr int kBuildingOperation_superWeapon_cancelSwitch = 26;
inline constexpr int kBuildingOperation_superWeapon_putBack = 27;
inline constexpr int kBuildingOperation_superWeapon_speedUpSwitch = 28;
inline constexpr int kBuildingOperation_superWeapon_switch = 29;
inline constexpr int kBuildingOperation_switch_patrol_ai = 30;
inline constexpr int kBuildingOperation_training_Cancel = 31;
}  // namespace BUILDING_MENU_OPERATION

// Kinds of model groups: the column "type" of ct_country_model.
namespace ENUM_COUNTRY_GID_GROUP {
inline constexpr int COUNTRY_GID_GROUP_ARMY = 1;
inline constexpr int COUNTRY_GID_GROUP_BUILDING = 2;
inline constexpr int COUNTRY_GID_GROUP_SUPPORTWEAPON = 3;
// The kinds jump from 3 to 5. The numbers must match the column, so closing the gap would keep
// this constant from finding its rows.
inline constexpr int COUNTRY_GID_GROUP_ELITE_ARMY = 5;
}  // namespace ENUM_COUNTRY_GID_GROUP

namespace ENUM_BUILDING_SUBTYPE {
// Single values, not flags: 1 | 2 gives 3, which is EBS_SCENE and not a removable mine.
inline constexpr int EBS_MINE = 1;
inline constexpr int EBS_REMOVABLE = 2;
inline constexpr int EBS_SCENE = 3;
inline constexpr int EBS_SHOW_IN_GUIDE = 4;
}  // namespace ENUM_BUILDING_SUBTYPE

// Things that stand on a map.
namespace ENUM_OBJECT_TYPE {
inline constexpr int OBJECT_ATTACK_BARRACKS = 1;
inline constexpr int OBJECT_BUILDING_ARMYGROUP = 2;
inline constexpr int OBJECT_BUILDING_COMMANDER_CENTER = 3;
inline constexpr int OBJECT_BUILDING_EQUIP = 4;
inline constexpr int OBJECT_BUILDING_RESOURCE = 5;
inline constexpr int OBJECT_BUILDING_SUPER_WEAPON = 6;
inline constexpr int OBJECT_CARRIER_PLANE = 7;
// An elite army is 8 here, 1046 as a model group, 5 as a kind of group and 11 as a menu operation.
// Choose the namespace by what the number is compared with.
inline constexpr int OBJECT_ELITE_ARMY = 8;
inline constexpr int OBJECT_HERO_CAMP = 9;
inline constexpr int OBJECT_OBSTACLE = 10;
inline constexpr int OBJECT_PATROL_CAMP = 11;
}  // namespace ENUM_OBJECT_TYPE

// What a patrol camp's soldiers do.
namespace PATROL_AI_TYPE {
// Starts at 1, so a zero-initialized value is neither of the two.
inline constexpr int PATROL_AI_TYPE_PATROL = 1;
inline constexpr int PATROL_AI_TYPE_STATION = 2;
}  // namespace PATROL_AI_TYPE

// Attributes of buildings, units and weapons: rows of ct_info.
namespace ENUM_INFOTIP_TYPE {
inline constexpr int INFOTIP_BUILD_ENERGYPROVIDE = 1;
inline constexpr int INFOTIP_BUILD_EXP = 2;
inline constexpr int INFOTIP_BUILD_FIRST_OUT_ARMY_TIME = 3;
inline constexpr int INFOTIP_BUILD_HP = 4;
// The four hourly yields are ordered gold, iron, oil, wood, but ENUM_RSOURCE_PROP_TYPE has gold,
// wood, oil, iron. Computing the row from the resource code would swap two of them: for wood, code
// 2, 5 + 2 - 1 = 6 is the iron row. Map each resource by name.
inline constexpr int INFOTIP_BUILD_PERHOUR_GOLD = 5;
inline constexpr int INFOTIP_BUILD_PERHOUR_IRON = 6;
inline constexpr int INFOTIP_BUILD_PERHOUR_OIL = 7;
inline constexpr int INFOTIP_BUILD_PERHOUR_WOOD = 8;
inline constexpr int INFOTIP_BUILD_PROTECTED = 9;
inline constexpr int INFOTIP_BUILD_TIME_INTERVAL = 10;
inline constexpr int INFOTIP_BULLET_DAMAGE = 11;
inline constexpr int INFOTIP_BULLET_EXP = 12;
inline constexpr int INFOTIP_BULLET_FIRERANGE = 13;
inline constexpr int INFOTIP_BULLET_FIRERANGE_MINI = 14;
inline constexpr int INFOTIP_BULLET_PERSECOND_DAMAGE = 15;
inline constexpr int INFOTIP_BULLET_PERSECOND_HEAL = 16;
inline constexpr int INFOTIP_BULLET_TIMECONTINUE = 17;
// The same order as the hourly yields, 13 higher: gold goes from 5 to 18, wood from 8 to 21.
inline constexpr int INFOTIP_RESOURCE_EXTEND_GOLD = 18;
inline constexpr int INFOTIP_RESOURCE_EXTEND_IRON = 19;
inline constexpr int INFOTIP_RESOURCE_EXTEND_OIL = 20;
inline constexpr int INFOTIP_RESOURCE_EXTEND_WOOD = 21;
inline constexpr int INFOTIP_STAY_ARMY_GROUP_RESOUCE = 22;
inline constexpr int INFOTIP_STAY_ARMY_HP = 23;
inline constexpr int INFOTIP_STAY_ARMY_PER_DAMAGE = 24;
inline constexpr int INFOTIP_UNIT_EXP = 25;
inline constexpr int INFOTIP_UNIT_HP = 26;
inline constexpr int INFOTIP_UNIT_MOVESPEED = 27;
inline constexpr int INFOTIP_UNIT_PERSONSIZE = 28;
inline constexpr int INFOTIP_UNIT_TRAINTIME = 29;
// The prefix changes from INFOTIP_ to INFO_, but the numbering goes on from 29: both prefixes name
// rows of the same table and must not share a value.
inline constexpr int INFO_BUILDING_BLAST_KEEP_TIME = 30;
inline constexpr int INFO_BUILDING_DURING_TIME = 31;
inline constexpr int INFO_BUILD_OR_ARMY_FIGHT = 32;
inline constexpr int INFO_ELITE_ARMY_HP = 33;
inline constexpr int INFO_ELITE_ARMY_PERSECOND_DAMAGE = 34;
inline constexpr int INFO_ELITE_ARMY_PERSECOND_HEAL = 35;
}  // namespace ENUM_INFOTIP_TYPE

// Functions that open in the course of the game: rows of ct_function_unlock.
namespace FUNC_UNLOCK_TYPE {
// Names as short as activity, maze and pvp are best kept qualified: after a using directive, a
// local variable of the same name would hide the constant.
inline constexpr int activity = 1;
inline constexpr int activityMain2 = 2;
inline constexpr int appointMent = 3;
inline constexpr int chiefEquip = 4;
inline constexpr int conditionGift = 5;
inline constexpr int corpsAssemble = 6;
inline constexpr int CorpsBattle = 7;
inline constexpr int dailyAndWeekTask = 8;
inline constexpr int eliteComponent = 9;
inline constexpr int equipChip = 10;
inline constexpr int expedition = 11;
inline constexpr int firstPay = 12;
inline constexpr int funcSS = 13;
inline constexpr int funcSSS = 14;
inline constexpr int funcTask = 15;
inline constexpr int heroArena = 16;
inline constexpr int heroCompose = 17;
inline constexpr int heroDecompose = 18;
inline constexpr int heroEquip = 19;
inline constexpr int heroWeapon = 20;
inline constexpr int instanceBuild = 21;
inline constexpr int limitTime = 22;
inline constexpr int maze = 23;
inline constexpr int newServer = 24;
inline constexpr int ore = 25;
inline constexpr int payRebate = 26;
inline constexpr int payRoom = 27;
inline constexpr int pvp = 28;
inline constexpr int radae = 29;
inline constexpr int SLGMap = 30;
inline constexpr int specialOfferGift = 31;
inline constexpr int topPvp = 32;
inline constexpr int topPvpCity = 33;
inline constexpr int transferZone = 34;
inline constexpr int warlordEasy = 35;
// The end of an unbroken run from 1. A new function needs an unused number and a row in
// ct_function_unlock to match.
inline constexpr int welfare = 36;
}  // namespace FUNC_UNLOCK_TYPE

// Resources, as the host numbers them.
namespace ENUM_RSOURCE_PROP_TYPE {
// HostDataPlayer writes the codes 1 to 4 as bare numbers, so a change here has to be made there,
// too: reduceWood(30) calls AddResourceByType(2, -30).
inline constexpr int RESOURCE_PROP_TYPE_GOLD = 1;
inline constexpr int RESOURCE_PROP_TYPE_WOOD = 2;
inline constexpr int RESOURCE_PROP_TYPE_OIL = 3;
inline constexpr int RESOURCE_PROP_TYPE_IRON = 4;
// The codes jump from 4 to 11, so an array indexed by code would need 12 places, not 5.
// HostDataPlayer::useDiamond passes the bare 11.
inline constexpr int RESOURCE_PROP_TYPE_DIAMOND = 11;
}  // namespace ENUM_RSOURCE_PROP_TYPE

// Items that the game knows by name.
inline constexpr int SS_Recruit_ItemId = 150350001;
// Nine digits still fit a 32-bit int, which ends at 2147483647.
inline constexpr int SSS_Recruit_ItemId = 150360001;
inline constexpr int Air_Command_Oil_ItemId = 180470001;  // the aircraft's fuel
inline constexpr int Hero_Arena_ItemId = 160240001;
inline constexpr int Rice_Noddle_ItemId = 161340001;

// A count: slots numbered from 0 end at 4.
inline constexpr int Compose_Material_MAX = 5;  // heroes that one compose takes

// What fights in a battle, for whom, and on which side.
namespace GAME_ENTITY_TYPE {
inline constexpr int GAME_ENTITY_BUILDING = 1;
inline constexpr int GAME_ENTITY_HERO = 2;
inline constexpr int GAME_ENTITY_UNIT = 3;
inline constexpr int GAME_ENTITY_SQUAD = 4;
}  // namespace GAME_ENTITY_TYPE

namespace GAME_ENTITY_TEAM {
// Team and side are separate: the player is team 1 both when he defends, as side 1, and when he
// attacks, as side 2. Comparing a team with a side by mistake would seem right until he attacks.
inline constexpr int GAME_ENTITY_TEAM_PLAYER = 1;
inline constexpr int GAME_ENTITY_TEAM_ENEMY = 2;
}  // namespace GAME_ENTITY_TEAM

namespace GAME_ENTITY_SIDE {
inline constexpr int GAME_ENTITY_SIDE_DEFENDER = 1;
inline constexpr int GAME_ENTITY_SIDE_ATTACKER = 2;
}  // namespace GAME_ENTITY_SIDE

// The battle's answers to what the player does.
namespace GAME_INPUT_RETURN_STATUS {
// Success is 0, so a status used as a condition is true on failure. Compare it with this constant.
inline constexpr int GAME_INPUT_SUCCEED = 0;
inline constexpr int GAME_INPUT_ERROR_HERO_SKILL_USE_FAILED = 1;
}  // namespace GAME_INPUT_RETURN_STATUS
