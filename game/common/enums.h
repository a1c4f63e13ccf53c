// The enumerations that the features share: the layer's members of the host's tables, and tables of its own.
#pragma once

#include <array>
#include <string_view>

#include "host/enums.h"
#include "host/event_type.h"

namespace EVENT_TYPE {
inline constexpr int e_event_type_task_updated = 10001;
inline constexpr int e_event_type_task_redpoint_updated = 10002;
inline constexpr int e_event_type_task_guide_commander = 10003;
inline constexpr int e_event_type_garrison_guide_task = 10004;
inline constexpr int e_event_type_corps_modify_info_success = 10005;
inline constexpr int e_event_type_corps_update_member_list = 10006;
inline constexpr int e_event_type_corps_agree_or_refuse_success = 10007;
inline constexpr int e_event_type_corps_update_tech_list = 10008;
inline constexpr int e_event_type_garrison_unlock_jump = 10009;
inline constexpr int e_event_type_commander_recruit_updated = 10010;
inline constexpr int e_event_type_update_hud_shortcut_key = 10011;
inline constexpr int e_event_type_corps_replace_leader_success = 10012;
inline constexpr int e_event_type_corps_update_red_point = 10013;
inline constexpr int e_event_type_corps_tech_upgrade_start = 10014;
inline constexpr int e_event_type_corps_receive_help_push = 10015;
inline constexpr int e_event_type_corps_receive_donate_push = 10016;
inline constexpr int e_event_type_commander_recruit_finish = 10017;
inline constexpr int e_event_type_commander_recruit_shown = 10018;
inline constexpr int e_event_type_corps_title_up_push = 10019;
inline constexpr int e_event_type_corps_title_down_push = 10020;
inline constexpr int e_event_type_commander_data_update = 10021;
inline constexpr int e_event_type_on_hud_update = 10022;
inline constexpr int e_event_type_task_focus_building_list_button = 10023;
inline constexpr int e_event_type_task_focus_world_map_button = 10024;
inline constexpr int e_event_type_corps_info_update = 10025;
inline constexpr int e_event_type_pvp_battle_exit_directly = 10026;
inline constexpr int e_event_type_pvp_battle_end = 10027;
inline constexpr int e_event_type_pvp_battle_switch_scene = 10028;
inline constexpr int e_event_type_items_updated = 10029;
inline constexpr int e_event_type_show_season_window = 10030;
inline constexpr int e_event_type_task_focus_pvp_match_button = 10031;
inline constexpr int e_event_type_player_head_update = 10032;
inline constexpr int e_event_type_player_frame_update = 10033;
inline constexpr int e_event_type_hero_close_detail = 10034;
inline constexpr int e_event_type_hero_goto_star = 10035;
inline constexpr int e_event_type_hero_stage_success = 10036;
inline constexpr int e_event_type_hero_collection_upgrade_success = 10037;
inline constexpr int e_event_type_hero_reset_success = 10038;
inline constexpr int e_event_type_hero_request_reborn_info_success = 10039;
inline constexpr int e_event_type_hero_reborn_select_target = 10040;
inline constexpr int e_event_type_activity_delete = 10041;
inline constexpr int e_event_type_activity_invade_wave_update = 10042;
inline constexpr int e_event_type_activity_list_update = 10043;
inline constexpr int e_event_type_activity_red_point_update = 10044;
inline constexpr int e_event_type_add_corps_notice = 10045;
inline constexpr int e_event_type_air_command_update = 10046;
inline constexpr int e_event_type_build_queue_update = 10047;
inline constexpr int e_event_type_building_and_army_anim_test = 10048;
inline constexpr int e_event_type_building_and_army_anim_test_clean = 10049;
inline constexpr int e_event_type_building_garrison_update = 10050;
inline constexpr int e_event_type_capital_update_job = 10051;
inline constexpr int e_event_type_capital_update_positions = 10052;
inline constexpr int e_event_type_chat_add_one_msg = 10053;
inline constexpr int e_event_type_chat_skip_to_private = 10054;
inline constexpr int e_event_type_chat_update_msg = 10055;
inline constexpr int e_event_type_close_confirm_dialog = 10056;
inline constexpr int e_event_type_close_floating_window = 10057;
inline constexpr int e_event_type_close_input_window = 10058;
inline constexpr int e_event_type_close_tip_window = 10059;
inline constexpr int e_event_type_commander_garrison_success = 10060;
inline constexpr int e_event_type_corps_activity_red_point_update = 10061;
inline constexpr int e_event_type_corps_activity_update = 10062;
inline constexpr int e_event_type_corps_battle4_remove_flag = 10063;
inline constexpr int e_event_type_corps_battle4_skill_using = 10064;
inline constexpr int e_event_type_corps_battle4_update_alliance = 10065;
inline constexpr int e_event_type_corps_battle4_update_camera = 10066;
inline constexpr int e_event_type_corps_battle4_update_flag = 10067;
inline constexpr int e_event_type_corps_battle4_update_head = 10068;
inline constexpr int e_event_type_corps_battle4_update_player = 10069;
inline constexpr int e_event_type_corps_battle4_update_skill = 10070;
inline constexpr int e_event_type_corps_battle4_update_unit = 10071;
inline constexpr int e_event_type_corps_battle4_window = 10072;
inline constexpr int e_event_type_corps_battle_garrison_point_refresh = 10073;
inline constexpr int e_event_type_corps_battle_map_refresh = 10074;
inline constexpr int e_event_type_corps_battle_march_delete = 10075;
inline constexpr int e_event_type_corps_battle_march_refresh = 10076;
inline constexpr int e_event_type_corps_battle_player_refresh = 10077;
inline constexpr int e_event_type_corps_battle_point_data_refresh = 10078;
inline constexpr int e_event_type_corps_battle_point_focus = 10079;
inline constexpr int e_event_type_corps_battle_point_refresh = 10080;
inline constexpr int e_event_type_corps_battle_red_point_refresh = 10081;
inline constexpr int e_event_type_corps_battle_score_refresh = 10082;
inline constexpr int e_event_type_corps_battle_stage_refresh = 10083;
inline constexpr int e_event_type_corps_card_update_map = 10084;
inline constexpr int e_event_type_corps_card_window = 10085;
inline constexpr int e_event_type_corps_gift_receive_success = 10086;
inline constexpr int e_event_type_corps_gift_send = 10087;
inline constexpr int e_event_type_customer_point = 10088;
inline constexpr int e_event_type_delete_corps_notice = 10089;
inline constexpr int e_event_type_elite_army_heal_success = 10090;
inline constexpr int e_event_type_elite_army_upgrade_success = 10091;
inline constexpr int e_event_type_equip_lock_change = 10092;
inline constexpr int e_event_type_equip_upgrade_change = 10093;
inline constexpr int e_event_type_expedition_chapter_window = 10094;
inline constexpr int e_event_type_expedition_elite_formaiton_refresh = 10095;
inline constexpr int e_event_type_expedition_hero_formaiton_refresh = 10096;
inline constexpr int e_event_type_expedition_main_window = 10097;
inline constexpr int e_event_type_expedition_receive_star_reward_success = 10098;
inline constexpr int e_event_type_expedition_wipe_success = 10099;
inline constexpr int e_event_type_gve_rally_add_new_rally = 10100;
inline constexpr int e_event_type_gve_rally_add_new_record = 10101;
inline constexpr int e_event_type_gve_rally_be_kick_out = 10102;
inline constexpr int e_event_type_gve_rally_delete_rally = 10103;
inline constexpr int e_event_type_gve_rally_team_fail = 10104;
inline constexpr int e_event_type_gve_rally_team_success = 10105;
inline constexpr int e_event_type_gve_rally_update_hud_record = 10106;
inline constexpr int e_event_type_gve_rally_update_map_point = 10107;
inline constexpr int e_event_type_gve_rally_update_not_read_rally_num = 10108;
inline constexpr int e_event_type_gve_update_rally_detail = 10109;
inline constexpr int e_event_type_hero_arena_battle_back = 10110;
inline constexpr int e_event_type_hero_arena_formation_change = 10111;
inline constexpr int e_event_type_hero_arena_free_challenge_times_update = 10112;
inline constexpr int e_event_type_hero_arena_red_point_update = 10113;
inline constexpr int e_event_type_hero_equip_change = 10114;
inline constexpr int e_event_type_hero_friendship_upgrade_success = 10115;
inline constexpr int e_event_type_hero_recruit_error = 10116;
inline constexpr int e_event_type_hero_redpoint_upgrade = 10117;
inline constexpr int e_event_type_hero_request_symbiosis_info_success = 10118;
inline constexpr int e_event_type_hero_symbiosis_slot_speed_success = 10119;
inline constexpr int e_event_type_hero_wound_refresh = 10120;
inline constexpr int e_event_type_horse_race_lamp_refresh = 10121;
inline constexpr int e_event_type_is_has_corps_change = 10122;
inline constexpr int e_event_type_jump_scene_back = 10123;
inline constexpr int e_event_type_jump_to_hero_detail_ui = 10124;
inline constexpr int e_event_type_jump_world_map_scene_but_not_jump = 10125;
inline constexpr int e_event_type_login_msg_act_back = 10126;
inline constexpr int e_event_type_lua_view_goback = 10127;
inline constexpr int e_event_type_mail_update = 10128;
inline constexpr int e_event_type_maze_push_update = 10129;
inline constexpr int e_event_type_maze_reset_ui = 10130;
inline constexpr int e_event_type_maze_update_data = 10131;
inline constexpr int e_event_type_maze_update_ui = 10132;
inline constexpr int e_event_type_open_equip_develop = 10133;
inline constexpr int e_event_type_ore_red_point_refresh = 10134;
inline constexpr int e_event_type_pay_success = 10135;
inline constexpr int e_event_type_player_castle_skin_update = 10136;
inline constexpr int e_event_type_player_garrison_update = 10137;
inline constexpr int e_event_type_player_name_board_skin_update = 10138;
inline constexpr int e_event_type_push_msg_migrateIn = 10139;
inline constexpr int e_event_type_radar_one_key = 10140;
inline constexpr int e_event_type_radar_update_task = 10141;
inline constexpr int e_event_type_rank_reward_red_point = 10142;
inline constexpr int e_event_type_refresh_hud_func_reminder = 10143;
inline constexpr int e_event_type_replay_finishi_openlog = 10144;
inline constexpr int e_event_type_request_msg_error = 10145;
inline constexpr int e_event_type_res_bar_restore = 10146;
inline constexpr int e_event_type_resource_not_enough_close = 10147;
inline constexpr int e_event_type_return_hero_list_ui = 10148;
inline constexpr int e_event_type_runtime_pause = 10149;
inline constexpr int e_event_type_runtime_resume = 10150;
inline constexpr int e_event_type_shield_list_change = 10151;
inline constexpr int e_event_type_shop_resource_update = 10152;
inline constexpr int e_event_type_shop_update = 10153;
inline constexpr int e_event_type_show_corps_battle_main_window = 10154;
inline constexpr int e_event_type_show_embattle_window = 10155;
inline constexpr int e_event_type_slg_battle_events = 10156;
inline constexpr int e_event_type_slg_battle_result = 10157;
inline constexpr int e_event_type_slg_check_cur_units = 10158;
inline constexpr int e_event_type_slg_close_select_pos_effect = 10159;
inline constexpr int e_event_type_slg_delete_unit_pos_cache = 10160;
inline constexpr int e_event_type_slg_hide_move_city_anim = 10161;
inline constexpr int e_event_type_slg_move_camera_to_tile = 10162;
inline constexpr int e_event_type_slg_move_camera_to_troop = 10163;
inline constexpr int e_event_type_slg_move_self_pos = 10164;
inline constexpr int e_event_type_slg_player_update = 10165;
inline constexpr int e_event_type_slg_prepare_move_city = 10166;
inline constexpr int e_event_type_slg_quit = 10167;
inline constexpr int e_event_type_slg_remove_march = 10168;
inline constexpr int e_event_type_slg_search_guild = 10169;
inline constexpr int e_event_type_slg_select_march = 10170;
inline constexpr int e_event_type_slg_self_city_pos_update = 10171;
inline constexpr int e_event_type_slg_team_healing_success = 10172;
inline constexpr int e_event_type_slg_update_center_tile_pos = 10173;
inline constexpr int e_event_type_slg_update_easyMode = 10174;
inline constexpr int e_event_type_slg_update_energy = 10175;
inline constexpr int e_event_type_slg_update_flag = 10176;
inline constexpr int e_event_type_slg_update_hud_team_state = 10177;
inline constexpr int e_event_type_slg_update_kvk_chunk = 10178;
inline constexpr int e_event_type_slg_update_march = 10179;
inline constexpr int e_event_type_slg_update_military = 10180;
inline constexpr int e_event_type_slg_update_mini_map = 10181;
inline constexpr int e_event_type_slg_update_mini_map_member = 10182;
inline constexpr int e_event_type_slg_update_part_units = 10183;
inline constexpr int e_event_type_slg_update_remove_units = 10184;
inline constexpr int e_event_type_slg_update_self_city_distance = 10185;
inline constexpr int e_event_type_slg_update_task = 10186;
inline constexpr int e_event_type_slg_update_tile_layer_visible = 10187;
inline constexpr int e_event_type_slg_warning_blue = 10188;
inline constexpr int e_event_type_slg_warning_red = 10189;
inline constexpr int e_event_type_slg_warning_remove = 10190;
inline constexpr int e_event_type_span_day_time_stamp = 10191;
inline constexpr int e_event_type_sync_elite_data_to_c = 10192;
inline constexpr int e_event_type_top_arena_update_cheer = 10193;
inline constexpr int e_event_type_top_arena_update_data = 10194;
inline constexpr int e_event_type_top_arena_update_view = 10195;
inline constexpr int e_event_type_top_pvp_battle_back = 10196;
inline constexpr int e_event_type_unit_details_bubble = 10197;
inline constexpr int e_event_type_update_corps_notice = 10198;
inline constexpr int e_event_type_update_func_advertisment = 10199;
inline constexpr int e_event_type_update_hero_all_data = 10200;
inline constexpr int e_event_type_update_hero_collection_data = 10201;
inline constexpr int e_event_type_update_hero_weapon_up = 10202;
inline constexpr int e_event_type_update_home_activity_icon = 10203;
inline constexpr int e_event_type_update_one_equip_data = 10204;
inline constexpr int e_event_type_update_private_chat_red_point = 10205;
inline constexpr int e_event_type_use_diamond_continue_corps_gold_donate = 10206;
inline constexpr int e_event_type_use_diamond_continue_elite_upgrade = 10207;
inline constexpr int e_event_type_use_diamond_continue_equip_make = 10208;
inline constexpr int e_event_type_use_diamond_continue_hero_awake = 10209;
inline constexpr int e_event_type_use_diamond_continue_hero_compose = 10210;
inline constexpr int e_event_type_use_diamond_continue_hero_decompose = 10211;
inline constexpr int e_event_type_use_diamond_continue_hero_friendship = 10212;
inline constexpr int e_event_type_use_diamond_continue_hero_stage = 10213;
inline constexpr int e_event_type_use_diamond_continue_hero_star = 10214;
inline constexpr int e_event_type_use_diamond_continue_onekey_supply_soldier = 10215;
inline constexpr int e_event_type_use_diamond_continue_rebuild_corps_building = 10216;
inline constexpr int e_event_type_use_diamond_continue_shop_buy = 10217;
inline constexpr int e_event_type_use_item_continue_corps_gold_donate = 10218;
inline constexpr int e_event_type_use_item_continue_elite_upgrade = 10219;
inline constexpr int e_event_type_use_item_continue_equip_make = 10220;
inline constexpr int e_event_type_use_item_continue_hero_awake = 10221;
inline constexpr int e_event_type_use_item_continue_hero_compose = 10222;
inline constexpr int e_event_type_use_item_continue_hero_decompose = 10223;
inline constexpr int e_event_type_use_item_continue_hero_friendship = 10224;
inline constexpr int e_event_type_use_item_continue_hero_stage = 10225;
inline constexpr int e_event_type_use_item_continue_hero_star = 10226;
inline constexpr int e_event_type_use_item_continue_onekey_supply_soldier = 10227;
inline constexpr int e_event_type_use_item_continue_rebuild_corps_building = 10228;
inline constexpr int e_event_type_use_item_continue_shop_buy = 10229;
inline constexpr int e_event_type_watched_func_advertisment = 10230;
inline constexpr int e_event_type_attack_barracks_formation_update = 10231;
inline constexpr int e_event_type_boss_hero_refresh = 10232;
inline constexpr int e_event_type_combat_update_push = 10233;
inline constexpr int e_event_type_condition_gift_push = 10234;
inline constexpr int e_event_type_corps_battle_formaiton_refresh = 10235;
inline constexpr int e_event_type_corps_card_update_hero = 10236;
inline constexpr int e_event_type_corps_card_update_state = 10237;
inline constexpr int e_event_type_customer_msg = 10238;
inline constexpr int e_event_type_def_war = 10239;
inline constexpr int e_event_type_elite_army_wound_refresh = 10240;
inline constexpr int e_event_type_embattle_red_point_refresh = 10241;
inline constexpr int e_event_type_ore_detail_window = 10242;
inline constexpr int e_event_type_ore_formaiton_refresh = 10243;
inline constexpr int e_event_type_ore_point_refresh = 10244;
inline constexpr int e_event_type_player_march_skin_update = 10245;
inline constexpr int e_event_type_refresh_elite_army_comment_bubble = 10246;
inline constexpr int e_event_type_refresh_player_head_ui = 10247;
inline constexpr int e_event_type_rice_noddles_update = 10248;
inline constexpr int e_event_type_slg_update_easyMode_ui = 10249;
inline constexpr int e_event_type_slg_update_selfUnitId = 10250;
inline constexpr int e_event_type_span_day_activity = 10251;
inline constexpr int e_event_type_task_focus_arraying_button = 10252;
inline constexpr int e_event_type_update_one_chief_equip_data = 10253;
}  // namespace EVENT_TYPE

namespace ENUM_SOUND_INDEX {
inline constexpr int sound_support_weapon_unlock = 8023;
inline constexpr int select_nation_music = 7019;
inline constexpr int sound_hero_up_star_success = 8024;
inline constexpr int sound_remove_build_stone = 8035;
inline constexpr int sound_hero_up_stge_success = 8025;
inline constexpr int sound_pickup_shovel = 8037;
inline constexpr int sound_battle_get_star = 8026;
inline constexpr int sound_pickup_map = 8038;
inline constexpr int sound_hero_friendship_level_up = 8027;
inline constexpr int sound_pickup_detector = 8039;
inline constexpr int sound_hero_collection_level_up = 8028;
inline constexpr int sound_goto_next = 8040;
inline constexpr int sound_draw_corps_red_bag = 8029;
inline constexpr int sound_maze_bg = 8041;
inline constexpr int sound_air_command_fix_success = 2014;
inline constexpr int sound_hero_equip_forge = 6023;
inline constexpr int sound_air_command_add_oil_success = 5006;
inline constexpr int sound_hero_equip_make_or_forge_pop = 6024;
inline constexpr int sound_air_command_takeoff = 8030;
inline constexpr int sound_hero_equip_remake = 8042;
inline constexpr int sound_hero_arena_vs = 8031;
inline constexpr int sound_hero_equip_speed = 8043;
inline constexpr int quality_light = 8032;
inline constexpr int sound_hero_equip_decompose = 8044;
inline constexpr int quality_multi_light = 8033;
inline constexpr int ss_chest_open = 8034;
}  // namespace ENUM_SOUND_INDEX

namespace BUILDING_MENU_OPERATION {
inline constexpr int kBuildingOperation_not_putBack = 100;  // offered for a building that can't be put back
}  // namespace BUILDING_MENU_OPERATION

namespace ENUM_BUFFER_TYPE {
inline constexpr int BUFFER_TYPE_ELITE_ATTACK = 1030;    // elite troop attack, in percent
inline constexpr int BUFFER_TYPE_ELITE_HP = 1031;        // elite troop hit points, in percent
inline constexpr int BUFFER_TYPE_BUILD_VALUE = 1086;     // protected storage capacity of the four resource stores
inline constexpr int BUFFER_TYPE_INSTANCE_TIMES = 1087;  // extra rebel (instance) challenges per day, by VIP level
inline constexpr int BUFFER_TYPE_PVP_TIMES = 1088;       // extra PvP battles, by VIP level
inline constexpr int BUFFER_TYPE_ARENA_TIMES = 1089;     // extra free hero-arena challenges per day, by VIP level
inline constexpr int BUFFER_TYPE_BATTLE_SPEED = 1090;    // switch: battle speed-up
inline constexpr int BUFFER_TYPE_INSTANCE_QUICK = 1091;  // switch: rebel sweep
inline constexpr int BUFFER_TYPE_ASSEMBLE_QUICK = 1092;  // switch: sweep on the alliance rally map
inline constexpr int BUFFER_TYPE_LEAVE_MESSAGE = 1109;   // switch: message after a battle
inline constexpr int BUFFER_TYPE_SLG_NPC_ATTACK_TIMES = 1111;       // switch: repeated attacks on SLG map monsters
inline constexpr int BUFFER_TYPE_EQUIP_UPGRADE_SLOT_UNLOCK = 1114;  // switch: an extra equipment-upgrade queue
inline constexpr int BUFFER_TYPE_GATHER_SPEED = 1118;               // gathering speed on the SLG map
}  // namespace ENUM_BUFFER_TYPE

namespace FUNC_UNLOCK_TYPE {
inline constexpr int accLogin = 37;
inline constexpr int carnaval = 38;
inline constexpr int crazywheel = 39;
inline constexpr int heroBalance = 40;
inline constexpr int heroReborn = 41;
inline constexpr int iosSub = 42;
inline constexpr int offline = 43;
inline constexpr int payRebateReceive = 44;
inline constexpr int ssActivity = 45;
inline constexpr int sssActivity = 46;
inline constexpr int ticket = 47;
inline constexpr int vipContect = 48;
inline constexpr int zeroBuy = 49;
}  // namespace FUNC_UNLOCK_TYPE

namespace ITEM_TYPES {
inline constexpr int item_commander_recruit_common = 150130001;
inline constexpr int item_commander_recruit_rare = 150240001;
}  // namespace ITEM_TYPES

// The layouts of the reward pop-up.
namespace REWARD_UI_TYPES {
inline constexpr int reward_ui_custom = 1;
inline constexpr int reward_ui_chapter_task = 2;
inline constexpr int reward_ui_nurturance_return = 3;
inline constexpr int reward_ui_reset_return = 4;
}  // namespace REWARD_UI_TYPES

namespace SERVER_TASK_TYPE {
inline constexpr int daily = 0;
inline constexpr int weekly = 1;
inline constexpr int chapter = 2;
inline constexpr int func = 6;
}  // namespace SERVER_TASK_TYPE

// Rows of ct_corps_config.
namespace CORPS_CONST_KEY {
inline constexpr int rebuild_cost_gold = 1;                   // gold cost of rebuilding the alliance
inline constexpr int rebuild_base_level = 2;                  // headquarters level required to rebuild the alliance
inline constexpr int create_cost_diamond = 3;                 // diamond cost of founding an alliance
inline constexpr int name_max_length = 4;                     // maximum length of the alliance name, in characters
inline constexpr int notice_max_length = 5;                   // maximum length of the alliance notice, in characters
inline constexpr int defalult_notice = 6;                     // notice that a new alliance starts with
inline constexpr int join_cup_need = 7;                       // trophy tier required to join
inline constexpr int donate_gold_max = 12;                    // gold donations allowed per day
inline constexpr int donate_gold_cost = 13;                   // gold spent by one gold donation
inline constexpr int donate_diamond_max = 14;                 // diamond donations allowed per day
inline constexpr int donate_diamond_cost = 15;                // cost of one diamond donation
inline constexpr int donate_gold_get_score = 16;              // alliance supplies gained by one gold donation
inline constexpr int donate_diamond_get_score = 17;           // alliance supplies gained by one diamond donation
inline constexpr int donate_gold_get_personal_score = 18;     // personal contribution gained by one gold donation
inline constexpr int donate_diamond_get_personal_score = 19;  // personal contribution gained by one diamond donation
inline constexpr int help_number_of_people_max = 22;          // members who can answer one help request
inline constexpr int leader_replace_cost_diamond = 24;        // diamond cost of taking over from the leader
inline constexpr int modify_flag_cost_diamond = 25;           // diamond cost of changing the alliance flag
inline constexpr int gift_expire_time = 26;  // hours that an alliance gift stays in the bag, counted from its receipt
inline constexpr int leader_replace_time = 27;        // minutes the leader must be offline before being replaceable
inline constexpr int donate_daily_progress_max = 28;  // top of the daily donation progress bar
inline constexpr int receive_gift_num_everyday = 40;  // alliance gifts that can be claimed per day
inline constexpr int help_single_base_time_max =
    41;  // base maximum seconds cut by one help (alliance tech can raise it)
inline constexpr int help_single_base_time_min = 42;  // base minimum seconds cut by one help
inline constexpr int corps_battle_apply_condition =
    43;  // legion-war sign-up requirement: member count and active member count
inline constexpr int corps_battle_blacklist_time = 44;        // hours that a legion-war matching blacklist lasts
inline constexpr int corps_battle_init_defense_value = 45;    // starting defence value in the legion war
inline constexpr int corps_battle_mobility_max = 46;          // cap of legion-war action points
inline constexpr int corps_battle_flag_point_max = 47;        // points that can be flagged at once
inline constexpr int corps_battle_occupy_march_cd_time = 48;  // march seconds between two occupied points
inline constexpr int corps_battle_not_occupy_march_cd_time =
    49;  // march seconds between an occupied and an unoccupied point
inline constexpr int corps_battle_move_target_await_time = 50;    // waiting seconds after a march arrives
inline constexpr int corps_battle_win_deduct_defense_value = 51;  // defence value taken by a 1-, 2- and 3-star win
inline constexpr int corps_battle_buymobility_cost_in_fight =
    52;  // diamond cost of the n-th purchase of one action point in the fight stage; beyond the last entry the last
         // entry applies
inline constexpr int corps_battle_score_max = 53;  // top of both sides' progress bars in the fight stage
}  // namespace CORPS_CONST_KEY

// The cells of the alliance treasure maze.
namespace MazeCellType {
inline constexpr int enter = 1;
inline constexpr int exit = 2;
inline constexpr int monster1 = 3;
inline constexpr int monster2 = 4;
inline constexpr int monster3 = 5;
inline constexpr int rock = 6;
inline constexpr int kongdi = 7;
inline constexpr int block1 = 8;
inline constexpr int block2 = 9;
inline constexpr int shovel = 10;
inline constexpr int detector = 11;
inline constexpr int map = 12;
}  // namespace MazeCellType

// What is drawn on the shared maps.
namespace SLGObjectType {
inline constexpr std::string_view city = "city";
inline constexpr std::string_view monster = "monster";
inline constexpr std::string_view resource = "resource";
inline constexpr std::string_view radarUnit = "radarUnit";
inline constexpr std::string_view radarUnitMark = "radarUnitMark";
inline constexpr std::string_view marchText = "marchText";
inline constexpr std::string_view objText = "objText";
inline constexpr std::string_view march = "march";
inline constexpr std::string_view decoration = "decoration";
inline constexpr std::string_view assembleMonster = "assembleMonster";
inline constexpr std::string_view placementBoss = "placementBoss";
inline constexpr std::string_view front = "front";
inline constexpr std::string_view buildSign = "buildSign";
inline constexpr std::string_view shadowCity = "shadowCity";
inline constexpr std::string_view kvkAlliBase = "kvkAlliBase";
inline constexpr std::string_view kvkDoor = "kvkDoor";
inline constexpr std::string_view kvkFlag = "kvkFlag";
inline constexpr std::string_view kvkFront = "kvkFront";
inline constexpr std::string_view kvkThrone = "kvkThrone";
inline constexpr std::string_view kvkBuildingText = "kvkBuildingText";
inline constexpr std::string_view kvkTimeState = "kvkTimeState";
inline constexpr std::string_view kvkUnitFlag = "kvkUnitFlag";
inline constexpr std::string_view alliFront = "alliFront";
inline constexpr std::string_view capitalBuilding = "capitalBuilding";
inline constexpr std::string_view capitalCenter = "capitalCenter";
inline constexpr std::string_view capitalBuildingText = "capitalBuildingText";
inline constexpr std::string_view capitalBuildingSecondText = "capitalBuildingSecondText";
inline constexpr std::string_view capitalBuildingProtectTimeText = "capitalBuildingProtectTimeText";
inline constexpr std::string_view capitalBuildingNPC = "capitalBuildingNPC";
inline constexpr std::string_view capitalBuildingDeclareWarIcon = "capitalBuildingDeclareWarIcon";
inline constexpr std::string_view capitalBuildingGarrsionNum = "capitalBuildingGarrsionNum";
inline constexpr std::string_view capitalBuildingAbandonTime = "capitalBuildingAbandonTime";
inline constexpr std::string_view capitalBuildingOccupiedTime = "capitalBuildingOccupiedTime";
inline constexpr std::string_view capitalBuildingDeclareWarWord = "capitalBuildingDeclareWarWord";
inline constexpr std::string_view capitalBuildingShieldEff = "capitalBuildingShieldEff";
inline constexpr std::string_view assembleTip = "assembleTip";
inline constexpr std::string_view cityCover = "cityCover";
inline constexpr std::string_view cityCoverTimer = "cityCoverTimer";
inline constexpr std::string_view scalePlayerHead = "scalePlayerHead";
inline constexpr std::string_view box = "box";
inline constexpr std::string_view rebelsBoss = "rebelsBoss";
inline constexpr std::string_view rebelsBossLabel = "rebelsBossLabel";
}  // namespace SLGObjectType

// The tips of map objects.
namespace SLGMapTipType {
inline constexpr std::string_view player = "player";
inline constexpr std::string_view ally = "ally";
inline constexpr std::string_view enemy = "enemy";
inline constexpr std::string_view resource = "resource";
inline constexpr std::string_view npc = "npc";
inline constexpr std::string_view assembleNpc = "assembleNpc";
inline constexpr std::string_view land = "land";
inline constexpr std::string_view placementBoss = "placementBoss";
inline constexpr std::string_view front = "front";
inline constexpr std::string_view kvkAlliBase = "kvkAlliBase";
inline constexpr std::string_view kvkDoor = "kvkDoor";
inline constexpr std::string_view kvkFlag = "kvkFlag";
inline constexpr std::string_view kvkFront = "kvkFront";
inline constexpr std::string_view kvkThrone = "kvkThrone";
inline constexpr std::string_view alliFront = "alliFront";
inline constexpr std::string_view capitalBuilding = "capitalBuilding";
inline constexpr std::string_view capitalCenter = "capitalCenter";
inline constexpr std::string_view radar = "radarCollect";
inline constexpr std::string_view box = "box";
inline constexpr std::string_view rebelsBoss = "rebelsBoss";
}  // namespace SLGMapTipType

// What a march is for.
namespace SLGAtkType {
inline constexpr std::string_view attack = "attack";
inline constexpr std::string_view reinforce = "reinforce";
inline constexpr std::string_view rally = "rally";
inline constexpr std::string_view join = "join";
inline constexpr std::string_view encamp = "encamp";
inline constexpr std::string_view gather = "gather";
}  // namespace SLGAtkType

// What an own troop does.
namespace SLGTroopState {
inline constexpr std::string_view idling = "idling";
inline constexpr std::string_view marching = "marching";
inline constexpr std::string_view battling = "battling";
inline constexpr std::string_view garrisoning = "garrisoning";
inline constexpr std::string_view backing = "backing";
inline constexpr std::string_view treating = "treating";
inline constexpr std::string_view assembling = "assembling";
}  // namespace SLGTroopState

// What the map search looks for.
namespace SLGSearchType {
inline constexpr int Monster = 0;
inline constexpr int AssembleMonster = 1;
inline constexpr int Gold = 2;
inline constexpr int Wood = 3;
inline constexpr int Oil = 4;
inline constexpr int Steel = 5;
}  // namespace SLGSearchType

// The letters of the tournament's groups, by group number from 1.
inline constexpr std::array<std::string_view, 9> TopGroup = {"", "A", "B", "C", "D", "E", "F", "G", "H"};

// ---- Alliances ----

// Titles: rows of ct_corps_authority. A smaller number is a higher title; 0 is none.
namespace CORPS_JOB_TYPE {
inline constexpr int leader = 1;
inline constexpr int assistant = 2;
inline constexpr int elite = 3;
inline constexpr int member = 4;
}  // namespace CORPS_JOB_TYPE

inline constexpr std::array<std::string_view, 5> CORPS_JOB_NAME = {
    "", "loc_corps_job_leader", "loc_corps_job_assistant", "loc_corps_job_elite", "loc_corps_job_member"};
inline constexpr std::array<std::string_view, 5> CORPS_JOB_RICH_COLOR = {"", "{C=#ffb400}", "{C=#d77bff}",
                                                                         "{C=#4fc3ff}", "{C=#ffffff}"};

// Rights: columns of ct_corps_authority, in which 1 grants the right.
namespace CORPS_AUTHORITY_TYPE {
inline constexpr std::string_view verify = "verify";
inline constexpr std::string_view dismiss = "dismiss";
inline constexpr std::string_view promote = "promote";
inline constexpr std::string_view upgrade = "upgrade";
inline constexpr std::string_view notice = "notice";
inline constexpr std::string_view kvkMark = "kvkMark";
inline constexpr std::string_view capitalDeclareWar = "capitalDeclareWar";
inline constexpr std::string_view capitalAbandonBuilding = "capitalAbandonBuilding";
}  // namespace CORPS_AUTHORITY_TYPE

namespace CORPS_RED_POINT_TYPE {
inline constexpr int help = 1;
inline constexpr int donate = 2;
inline constexpr int apply = 3;
}  // namespace CORPS_RED_POINT_TYPE

namespace CORPS_ACTIVITY_TYPE {
inline constexpr int corpsBattle = 1;
inline constexpr int maze = 2;
inline constexpr int tableWar = 3;
inline constexpr int corpsBattle4 = 4;
inline constexpr int eventArtillery = 5;
inline constexpr int northBattlefield = 6;
inline constexpr int invade = 7;
}  // namespace CORPS_ACTIVITY_TYPE

namespace CORPS_CONFIRM_TYPE {
inline constexpr int createCorps = 1;
inline constexpr int dismissCorps = 2;
inline constexpr int quitCorps = 3;
inline constexpr int kickMember = 4;
inline constexpr int upTitle = 5;
inline constexpr int downTitle = 6;
inline constexpr int replaceLeader = 7;
}  // namespace CORPS_CONFIRM_TYPE

namespace CORPS_OPRATION_TYPE {
inline constexpr int lookInfo = 1;
inline constexpr int changeTitle = 2;
inline constexpr int confirmApply = 3;
inline constexpr int replaceLeader = 4;
}  // namespace CORPS_OPRATION_TYPE

// Who may join, by condition from 1.
inline constexpr std::array<std::string_view, 3> CORPS_JOIN_COND = {"", "loc_corps_join_anyone",
                                                                    "loc_corps_join_approval"};
