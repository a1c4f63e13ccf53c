// The enumerations that the host shares with the layer, as namespaces of integer constants: the layer reopens some of
// them for members of its own (game/common/enums.h).
#pragma once

namespace SCENE_TYPE {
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
inline constexpr int kBuildingState_Normal = 0;
inline constexpr int kBuildingState_Select_Place = 1;
inline constexpr int kBuildingState_Build = 2;
inline constexpr int kBuildingState_Levelup = 3;
inline constexpr int kBuildingState_Build_Busy = 4;
}  // namespace BUILDING_STATE

// Build queues.
namespace BUILD_TASK {
inline constexpr int BUILD_QUEUE_FREE = 1;
inline constexpr int BUILD_QUEUE_DIAMOND = 2;
inline constexpr int BUILD_QUEUE_CHARGE = 3;  // granted by a recharge
}  // namespace BUILD_TASK

namespace BUILDING_MENU_OPERATION {
inline constexpr int kBuildingOperation_ChangeNationUI = 1;
inline constexpr int kBuildingOperation_advertismentSpeedUp = 2;
inline constexpr int kBuildingOperation_buildingGarrison = 3;
inline constexpr int kBuildingOperation_buildingGarrisonLock = 4;
inline constexpr int kBuildingOperation_buildingGarrisonTotal = 5;
inline constexpr int kBuildingOperation_cancelBuildWhenBuilding = 6;
inline constexpr int kBuildingOperation_cancelBuildWhenSelectPlace = 7;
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
inline constexpr int COUNTRY_GID_GROUP_ELITE_ARMY = 5;
}  // namespace ENUM_COUNTRY_GID_GROUP

namespace ENUM_COUNTRY_MODEL_ARMY_TYPE {
inline constexpr int kCountryModelArmyType_Normal = 1;
}  // namespace ENUM_COUNTRY_MODEL_ARMY_TYPE

namespace ENUM_BUILDING_SUBTYPE {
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
inline constexpr int OBJECT_ELITE_ARMY = 8;
inline constexpr int OBJECT_HERO_CAMP = 9;
inline constexpr int OBJECT_OBSTACLE = 10;
inline constexpr int OBJECT_PATROL_CAMP = 11;
}  // namespace ENUM_OBJECT_TYPE

// What a patrol camp's soldiers do.
namespace PATROL_AI_TYPE {
inline constexpr int PATROL_AI_TYPE_PATROL = 1;
inline constexpr int PATROL_AI_TYPE_STATION = 2;
}  // namespace PATROL_AI_TYPE

namespace ENUM_GRID_TYPE {
inline constexpr int GRID_TYPE_ARMY_DEPLOY = 1;
}  // namespace ENUM_GRID_TYPE

// The column "sheet_id" of ct_tips.
namespace ENUM_SHEET_ID {
inline constexpr int SHEET_ID_CT_INFO = 1;
}  // namespace ENUM_SHEET_ID

// Attributes of buildings, units and weapons: rows of ct_info.
namespace ENUM_INFOTIP_TYPE {
inline constexpr int INFOTIP_BUILD_ENERGYPROVIDE = 1;
inline constexpr int INFOTIP_BUILD_EXP = 2;
inline constexpr int INFOTIP_BUILD_FIRST_OUT_ARMY_TIME = 3;
inline constexpr int INFOTIP_BUILD_HP = 4;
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
inline constexpr int INFO_BUILDING_BLAST_KEEP_TIME = 30;
inline constexpr int INFO_BUILDING_DURING_TIME = 31;
inline constexpr int INFO_BUILD_OR_ARMY_FIGHT = 32;
inline constexpr int INFO_ELITE_ARMY_HP = 33;
inline constexpr int INFO_ELITE_ARMY_PERSECOND_DAMAGE = 34;
inline constexpr int INFO_ELITE_ARMY_PERSECOND_HEAL = 35;
}  // namespace ENUM_INFOTIP_TYPE

// What a buff raises. Config tables name them by number.
namespace ENUM_BUFFER_TYPE {
inline constexpr int BUFFER_TYPE_BUILD_PROTECTED = 1001;
inline constexpr int BUFFER_TYPE_GOLD_CREATE = 1002;
inline constexpr int BUFFER_TYPE_Attack_Up = 1003;
inline constexpr int BUFFER_TYPE_BATTEL_ENERGY = 1004;
inline constexpr int BUFFER_TYPE_BUILD_DEAD_ENERGY = 1005;
inline constexpr int BUFFER_TYPE_DEFINE = 1006;
inline constexpr int BUFFER_TYPE_DEFINE_HP = 1007;
inline constexpr int BUFFER_TYPE_ATTACK = 1008;
inline constexpr int BUFFER_TYPE_ATTACK_HP = 1009;
inline constexpr int BUFFER_TYPE_MAX_Hp_Up = 1010;
inline constexpr int BUFFER_TYPE_OIL_CREATE = 1011;
inline constexpr int BUFFER_TYPE_RESOURCE_CREATE = 1012;
inline constexpr int BUFFER_TYPE_STEEL_CREATE = 1013;
inline constexpr int BUFFER_TYPE_WOOD_CREATE = 1014;
}  // namespace ENUM_BUFFER_TYPE

// Music and effects.
namespace ENUM_SOUND_INDEX {
inline constexpr int MUSIC_CITY_HOME_USA = 7001;
inline constexpr int MUSIC_CITY_HOME_DEU = 7002;
inline constexpr int MUSIC_CITY_HOME_ENG = 7003;
inline constexpr int MUSIC_CITY_HOME_JAP = 7004;
inline constexpr int MUSIC_CITY_HOME_SOV = 7005;
inline constexpr int MUSIC_CITY_HOME_CHN = 7006;
inline constexpr int MUSIC_CITY_HOME_ME = 7007;
inline constexpr int MUSIC_CARD_BUY = 1001;
inline constexpr int MUSIC_CROPS_JOIN = 1002;
inline constexpr int MUSIC_DIAMOND_COLLECT = 1003;
inline constexpr int MUSIC_DIAMOND_FLY = 1004;
inline constexpr int MUSIC_DROP_BUILD_FAIL = 1005;
inline constexpr int MUSIC_ESCAPE_BATTLE = 1006;
inline constexpr int MUSIC_FIRE_ARMY_BAZOOKA = 1007;
inline constexpr int MUSIC_FIRE_ARMY_MACHINE_GUN = 1008;
inline constexpr int MUSIC_GOLD_COLLECT = 1009;
inline constexpr int MUSIC_HELP = 1010;
inline constexpr int MUSIC_HERO_GARRISON = 1011;
inline constexpr int MUSIC_HERO_LEVELUP = 1012;
inline constexpr int MUSIC_HERO_RECRUITED = 1013;
inline constexpr int MUSIC_HERO_STAGEUP = 1014;
inline constexpr int MUSIC_ITEM_SHOW = 1015;
inline constexpr int MUSIC_ITEM_SPEEDUP = 1016;
inline constexpr int MUSIC_LOSE_BATTLE = 1017;
inline constexpr int MUSIC_RANK_DOWN = 1018;
inline constexpr int MUSIC_RANK_UP = 1019;
inline constexpr int MUSIC_RECRUIT_BOOKOPEN = 1020;
inline constexpr int MUSIC_RECRUIT_SINGLE_ARMY = 1021;
inline constexpr int MUSIC_REMOVE_BUILD_STONE = 1022;
inline constexpr int MUSIC_STAR_SHOW = 1023;
inline constexpr int MUSIC_WIN_BATTLE = 1024;
inline constexpr int MUSIC_DEAD_SOLDIER_2 = 1025;
}  // namespace ENUM_SOUND_INDEX

// Functions that open in the course of the game: rows of ct_function_unlock.
namespace FUNC_UNLOCK_TYPE {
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
inline constexpr int welfare = 36;
}  // namespace FUNC_UNLOCK_TYPE

// The guides that a newly opened function starts.
namespace TRIGGER_GUIDE {
inline constexpr int Corps_Battle_Unlock = 101;
inline constexpr int Elite_Component_Unlock = 102;
inline constexpr int First_Make_Hero_Equip = 103;
inline constexpr int First_Open_Corps_Battle = 104;
inline constexpr int First_Open_Hero_Equip_Forge = 105;
inline constexpr int First_Open_Hero_Equip_Make = 106;
inline constexpr int First_Open_Maze = 107;
inline constexpr int Hero_Equip_Unlock = 108;
inline constexpr int Hero_Weapon_Unlock = 109;
inline constexpr int Maze_Unlock = 110;
inline constexpr int Ore_Unlock = 111;
}  // namespace TRIGGER_GUIDE

namespace FUNCTION_REMINDER_TYPE {
inline constexpr int Maze = 1;
inline constexpr int Ore_Action_Times = 2;
inline constexpr int Ore_Double = 3;
inline constexpr int Ore_Be_Attacked = 4;
inline constexpr int Expedition_Sweep_Times = 5;
inline constexpr int Corps_Battle_Ready_Stage = 6;
inline constexpr int Corps_Battle_Fight_Stage = 7;
inline constexpr int Corps_Battle_Match_End = 8;
}  // namespace FUNCTION_REMINDER_TYPE

// Kinds of activities: the column "module_id" of ct_activity.
namespace ActivityType {
inline constexpr int accLogin = 1;
inline constexpr int accumulate = 2;
inline constexpr int alliancescout = 3;
inline constexpr int battlePass = 4;
inline constexpr int battlePassBox = 5;
inline constexpr int bind = 6;
inline constexpr int bingo = 7;
inline constexpr int bossChallenge = 8;
inline constexpr int capitalWar = 9;
inline constexpr int cityUp = 10;
inline constexpr int community = 11;
inline constexpr int convertShop = 12;
inline constexpr int corpSLG = 13;
inline constexpr int corpsBattle4 = 14;
inline constexpr int corpsLeader = 15;
inline constexpr int dailyAccumulate = 16;
inline constexpr int dailyLoop = 17;
inline constexpr int dailySign = 18;
inline constexpr int diamondShop = 19;
inline constexpr int doubleSurprise = 20;
inline constexpr int eventArtillery = 21;
inline constexpr int festivalTurnTable = 22;
inline constexpr int firstpay = 23;
inline constexpr int growth = 24;
inline constexpr int heroStar = 25;
inline constexpr int invade = 26;
inline constexpr int kingWar = 27;
inline constexpr int kvkSLG = 28;
inline constexpr int limitGift = 29;
inline constexpr int loginReward = 30;
inline constexpr int millionaire = 31;
inline constexpr int monthCard = 32;
inline constexpr int northBattlefield = 33;
inline constexpr int offline = 34;
inline constexpr int packGift = 35;
inline constexpr int recruitLimit = 36;
inline constexpr int riceNoddles = 37;
inline constexpr int rockoverBattle = 38;
inline constexpr int sevenHapply = 39;
inline constexpr int sevenSign = 40;
inline constexpr int ssActivity = 41;
inline constexpr int sssActivity = 42;
inline constexpr int tokenMall = 43;
inline constexpr int topPvp = 44;
inline constexpr int turnTable = 45;
inline constexpr int vip = 46;
inline constexpr int vipContect = 47;
inline constexpr int zeroBuy = 48;
}  // namespace ActivityType

// Resources, as the host numbers them.
namespace ENUM_RSOURCE_PROP_TYPE {
inline constexpr int RESOURCE_PROP_TYPE_GOLD = 1;
inline constexpr int RESOURCE_PROP_TYPE_WOOD = 2;
inline constexpr int RESOURCE_PROP_TYPE_OIL = 3;
inline constexpr int RESOURCE_PROP_TYPE_IRON = 4;
inline constexpr int RESOURCE_PROP_TYPE_DIAMOND = 11;
}  // namespace ENUM_RSOURCE_PROP_TYPE

// What flies to the counters of the resource bar.
namespace resourceFlyItemType {
inline constexpr int kResourceFlyItemType_Gold = 1;
inline constexpr int kResourceFlyItemType_Wood = 2;
inline constexpr int kResourceFlyItemType_Oil = 3;
inline constexpr int kResourceFlyItemType_Iron = 4;
inline constexpr int kResourceFlyItemType_diamond = 11;
}  // namespace resourceFlyItemType

// Resource codes that the layer keeps itself.
namespace ResourceType {
inline constexpr int Munition = 12;
inline constexpr int Token = 13;
}  // namespace ResourceType

namespace RECHARGE_TYPE {
inline constexpr int RECHARGE_AD_FREE = 1;
inline constexpr int RECHARGE_BUILD_QUEUE = 2;
inline constexpr int RECHARGE_MIGRATION = 3;
inline constexpr int RECHARGE_MONTH_CARD = 4;
}  // namespace RECHARGE_TYPE

namespace RecommendType {
inline constexpr int recommend_super = 1;
}  // namespace RecommendType

// Chat channels, as the layer keeps them. The server uses the same numbers, but 0 for world chat.
namespace CHAT_TYPE {
inline constexpr int world = 1;
inline constexpr int alliance = 2;
inline constexpr int migration = 3;
inline constexpr int private_ = 4;
inline constexpr int scrumGroup = 6;
inline constexpr int chatKVK = 7;
// Lists that only the chat strip shows.
inline constexpr int allianceNotice = 8;
inline constexpr int preview = 9;
inline constexpr int previewAlliance = 10;
}  // namespace CHAT_TYPE

namespace ENUM_NATION_TYPE {
inline constexpr int NATION_TYPE_USA = 1;
inline constexpr int NATION_TYPE_GER = 2;
inline constexpr int NATION_TYPE_ENG = 3;
inline constexpr int NATION_TYPE_JPN = 4;
inline constexpr int NATION_TYPE_SOV = 5;
inline constexpr int NATION_TYPE_CHN = 6;
inline constexpr int NATION_TYPE_ME = 7;
}  // namespace ENUM_NATION_TYPE

// Tips about the resources of the city: rows of ct_tips.
namespace ENUM_TIP_TYPE {
inline constexpr int TIP_TYPE_1004 = 1004;
inline constexpr int TIP_TYPE_1005 = 1005;
inline constexpr int TIP_TYPE_1006 = 1006;
inline constexpr int TIP_TYPE_1007 = 1007;
inline constexpr int TIP_TYPE_1008 = 1008;
inline constexpr int TIP_TYPE_1009 = 1009;
inline constexpr int TIP_TYPE_1010 = 1010;
inline constexpr int TIP_TYPE_1011 = 1011;
inline constexpr int TIP_TYPE_1012 = 1012;
inline constexpr int TIP_TYPE_1013 = 1013;
inline constexpr int TIP_TYPE_1014 = 1014;
inline constexpr int TIP_TYPE_1015 = 1015;
inline constexpr int TIP_TYPE_1016 = 1016;
inline constexpr int TIP_TYPE_1017 = 1017;
inline constexpr int TIP_TYPE_1018 = 1018;
inline constexpr int TIP_TYPE_1019 = 1019;
}  // namespace ENUM_TIP_TYPE

// Kinds of leaderboards: the column "rank_type" of ct_rank. Windows test them as ranges.
namespace RankType {
inline constexpr int PlayerPower = 1;
inline constexpr int HeroAtkPower = 4;
inline constexpr int HeroAstPower = 6;
inline constexpr int CropsPower = 7;
inline constexpr int CorpsScore = 8;
inline constexpr int BossScore = 20;
inline constexpr int ExpeditionHero = 21;
inline constexpr int ExpeditionBuild = 23;
inline constexpr int CustomEquipScore = 24;
inline constexpr int HighEquipScore = 25;
}  // namespace RankType

// Rows of ct_instance_config.
namespace INSTANCE_CONST_KEY {
inline constexpr int warlord_challenge_times = 1;
}  // namespace INSTANCE_CONST_KEY

// Items that the game knows by name.
inline constexpr int SS_Recruit_ItemId = 150350001;
inline constexpr int SSS_Recruit_ItemId = 150360001;
inline constexpr int Hero_Arena_ItemId = 160240001;
inline constexpr int Rice_Noddle_ItemId = 161340001;

inline constexpr int Compose_Material_MAX = 5;  // heroes that one compose takes

namespace BattleMode {
inline constexpr int PVE = 1;
inline constexpr int PVP = 2;
}  // namespace BattleMode

namespace BattlePvpType {
inline constexpr int Match = 1;
inline constexpr int Arena = 2;
inline constexpr int TopArena = 3;
inline constexpr int Expedition_Hero = 4;  // the three trials have consecutive numbers
inline constexpr int Expedition_Soldier = 5;
inline constexpr int Expedition_Defend = 6;
inline constexpr int CorpsWar = 7;
inline constexpr int Corps4Battle = 8;
inline constexpr int CorpsCard = 9;
inline constexpr int Ore = 10;
inline constexpr int BeatSelf = 11;
}  // namespace BattlePvpType

namespace BattlePveType {
inline constexpr int WorldMapPoint = 1;
inline constexpr int WorldMapArea = 2;
inline constexpr int NewHand = 3;
inline constexpr int BossBattle = 4;
inline constexpr int GVE = 5;
inline constexpr int InstanceBoss = 6;
inline constexpr int battleDefend = 7;
inline constexpr int corps4Battle = 8;
inline constexpr int WarLord = 10;
}  // namespace BattlePveType

// What fights in a battle, for whom, and on which side.
namespace GAME_ENTITY_TYPE {
inline constexpr int GAME_ENTITY_BUILDING = 1;
inline constexpr int GAME_ENTITY_HERO = 2;
inline constexpr int GAME_ENTITY_UNIT = 3;
inline constexpr int GAME_ENTITY_SQUAD = 4;
}  // namespace GAME_ENTITY_TYPE

namespace GAME_ENTITY_TEAM {
inline constexpr int GAME_ENTITY_TEAM_PLAYER = 1;
inline constexpr int GAME_ENTITY_TEAM_ENEMY = 2;
}  // namespace GAME_ENTITY_TEAM

namespace GAME_ENTITY_SIDE {
inline constexpr int GAME_ENTITY_SIDE_DEFENDER = 1;
inline constexpr int GAME_ENTITY_SIDE_ATTACKER = 2;
}  // namespace GAME_ENTITY_SIDE

// The battle's answers to what the player does.
namespace GAME_INPUT_RETURN_STATUS {
inline constexpr int GAME_INPUT_SUCCEED = 0;
inline constexpr int GAME_INPUT_ERROR_HERO_SKILL_USE_FAILED = 1;
}  // namespace GAME_INPUT_RETURN_STATUS

// What recovers with time and can be bought.
namespace RecoverTimeType {
inline constexpr int corps_battle_march = 1;
inline constexpr int maze_detonator_energy = 2;
inline constexpr int maze_shovel_energy = 3;
}  // namespace RecoverTimeType

namespace TechnologyOptType {
inline constexpr int TECHNOLOGY_LEVEL_UP_START = 0;
inline constexpr int TECHNOLOGY_LEVEL_UP_CANCEL = 1;
inline constexpr int TECHNOLOGY_LEVEL_UP_IMMEDIATELY = 2;
}  // namespace TechnologyOptType
