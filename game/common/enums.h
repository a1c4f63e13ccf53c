// The enumerations that the features share: the layer's members of the host's tables, and tables of its own.
//
// This header is precompiled (cmake/game_layer_headers.h): a new line compiles everything anew. What a single feature
// needs stands in a header of its own, such as game/corps/enums.h.
#pragma once

#include "host/enums.h"
#include "host/event_type.h"

namespace EVENT_TYPE {
// The numbers of this table run from 10001 to 10253, and none is used twice; 10192, 10240 and
// 10246 have no name here. Keep each number unique, also against the host's events in this
// namespace: two names with one value compile without complaint, and code that compares the
// numbers can't tell such events apart. They are plain ints, so the compiler doesn't notice a
// number from another table either.
inline constexpr int e_event_type_task_updated = 10001;
// Written "redpoint" here and in 10117, but "red_point" in the other names of this table, such as
// 10013 and 10044. A search for these events needs both forms.
inline constexpr int e_event_type_task_redpoint_updated = 10002;
inline constexpr int e_event_type_task_guide_commander = 10003;
inline constexpr int e_event_type_garrison_guide_task = 10004;
// Not the same as 10025, corps_info_update: this one is named for the success of a change, the
// other for an update of the information. A listener has to pick the number it means.
inline constexpr int e_event_type_corps_modify_info_success = 10005;
inline constexpr int e_event_type_corps_update_member_list = 10006;
inline constexpr int e_event_type_corps_agree_or_refuse_success = 10007;
inline constexpr int e_event_type_corps_update_tech_list = 10008;
inline constexpr int e_event_type_garrison_unlock_jump = 10009;
// The names with commander_recruit are not side by side: this is 10010, the finish is 10017 and
// the showing 10018. A test for a range from 10010 to 10018 would also take in seven... corps
// events between them, so compare them one by one.
inline constexpr int e_event_type_commander_recruit_updated = 10010;
inline constexpr int e_event_type_update_hud_shortcut_key = 10011;
inline constexpr int e_event_type_corps_replace_leader_success = 10012;
inline constexpr int e_event_type_corps_update_red_point = 10013;
inline constexpr int e_event_type_corps_tech_upgrade_start = 10014;
inline constexpr int e_event_type_corps_receive_help_push = 10015;
inline constexpr int e_event_type_corps_receive_donate_push = 10016;
inline constexpr int e_event_type_commander_recruit_finish = 10017;
inline constexpr int e_event_type_commander_recruit_shown = 10018;
// Up and down have separate numbers, 10019 and 10020. Code that cares about either change has to
// handle both.
inline constexpr int e_event_type_corps_title_up_push = 10019;
inline constexpr int e_event_type_corps_title_down_push = 10020;
inline constexpr int e_event_type_commander_data_update = 10021;
inline constexpr int e_event_type_on_hud_update = 10022;
// The names with task_focus have one event per button: 10023, 10024, 10031 and 10252. Only the
// first two are neighbours, so the group can't be tested as a range.
inline constexpr int e_event_type_task_focus_building_list_button = 10023;
inline constexpr int e_event_type_task_focus_world_map_button = 10024;
inline constexpr int e_event_type_corps_info_update = 10025;
inline constexpr int e_event_type_pvp_battle_exit_directly = 10026;
inline constexpr int e_event_type_pvp_battle_end = 10027;
inline constexpr int e_event_type_pvp_battle_switch_scene = 10028;
inline constexpr int e_event_type_items_updated = 10029;
inline constexpr int e_event_type_show_season_window = 10030;
inline constexpr int e_event_type_task_focus_pvp_match_button = 10031;
// Don't mix this up with 10247, refresh_player_head_ui. They are separate numbers, and raising one
// doesn't stand for the other.
inline constexpr int e_event_type_player_head_update = 10032;
inline constexpr int e_event_type_player_frame_update = 10033;
inline constexpr int e_event_type_hero_close_detail = 10034;
inline constexpr int e_event_type_hero_goto_star = 10035;
inline constexpr int e_event_type_hero_stage_success = 10036;
inline constexpr int e_event_type_hero_collection_upgrade_success = 10037;
inline constexpr int e_event_type_hero_reset_success = 10038;
inline constexpr int e_event_type_hero_request_reborn_info_success = 10039;
inline constexpr int e_event_type_hero_reborn_select_target = 10040;
// From here to 10230 the names are in alphabetical order, and at 10231 a second alphabetical run
// begins. When you look for a name, look in both runs and also among the first forty, which are
// unsorted.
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
// The names with corps_battle4 end at 10072, and those with plain corps_battle start at 10073. The
// prefixes differ by one character but the numbers never overlap, so check the prefix before
// adding a listener.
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
// Three neighbouring names differ by one word: 10078 is for the point data, 10079 for the focus
// and 10080 for the point itself. Mixing them up compiles, as they are all ints.
inline constexpr int e_event_type_corps_battle_point_data_refresh = 10078;
inline constexpr int e_event_type_corps_battle_point_focus = 10079;
inline constexpr int e_event_type_corps_battle_point_refresh = 10080;
inline constexpr int e_event_type_corps_battle_red_point_refresh = 10081;
inline constexpr int e_event_type_corps_battle_score_refresh = 10082;
inline constexpr int e_event_type_corps_battle_stage_refresh = 10083;
// The corps_card names are split over both runs: 10084 and 10085 here, 10236 and 10237 further
// down.
inline constexpr int e_event_type_corps_card_update_map = 10084;
inline constexpr int e_event_type_corps_card_window = 10085;
inline constexpr int e_event_type_corps_gift_receive_success = 10086;
inline constexpr int e_event_type_corps_gift_send = 10087;
inline constexpr int e_event_type_customer_point = 10088;
// The notices of a corps have three events that the sorting by verb puts far apart: 10045 adds,
// 10089 deletes and 10198 updates. A view that mirrors the notices has to consider all three.
inline constexpr int e_event_type_delete_corps_notice = 10089;
inline constexpr int e_event_type_elite_army_heal_success = 10090;
inline constexpr int e_event_type_elite_army_upgrade_success = 10091;
inline constexpr int e_event_type_equip_lock_change = 10092;
inline constexpr int e_event_type_equip_upgrade_change = 10093;
inline constexpr int e_event_type_expedition_chapter_window = 10094;
// A search for "formation" finds 10111 and 10231 but not this name, nor 10096, 10235 and 10243.
// Search for the names exactly as they stand.
inline constexpr int e_event_type_expedition_elite_formaiton_refresh = 10095;
inline constexpr int e_event_type_expedition_hero_formaiton_refresh = 10096;
inline constexpr int e_event_type_expedition_main_window = 10097;
inline constexpr int e_event_type_expedition_receive_star_reward_success = 10098;
inline constexpr int e_event_type_expedition_wipe_success = 10099;
// The numbers from 10100 to 10109 belong together, though the last of them,
// gve_update_rally_detail, has its words in another order and is missed by a search for
// "gve_rally".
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
// Data and UI have separate numbers, 10131 and 10132, and the reset of the UI has a third, 10130.
// Raise the one whose listeners are meant. The top arena makes the same split with 10194 and
// 10195.
inline constexpr int e_event_type_maze_update_data = 10131;
inline constexpr int e_event_type_maze_update_ui = 10132;
inline constexpr int e_event_type_open_equip_develop = 10133;
inline constexpr int e_event_type_ore_red_point_refresh = 10134;
inline constexpr int e_event_type_pay_success = 10135;
inline constexpr int e_event_type_player_castle_skin_update = 10136;
// This is the garrison of the player, 10137; the one of a building is 10050. The two names sort
// far apart, so it is easy to find one and overlook the other.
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
// The slg events fill 10156 to 10190 without a gap, but two more stand at 10249 and 10250. A range
// test over the block would leave those two out.
inline constexpr int e_event_type_slg_battle_events = 10156;
inline constexpr int e_event_type_slg_battle_result = 10157;
inline constexpr int e_event_type_slg_check_cur_units = 10158;
inline constexpr int e_event_type_slg_close_select_pos_effect = 10159;
inline constexpr int e_event_type_slg_delete_unit_pos_cache = 10160;
inline constexpr int e_event_type_slg_hide_move_city_anim = 10161;
// The camera has one event for a tile and another, 10163, for a troop. The number tells which kind
// of target is meant.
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
// 10249 has the same name with "_ui" added. Code that is to follow both has to listen for both
// numbers.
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
// There is a single event for the removal beside two for the colours, 10188 and 10189. The number
// alone therefore doesn't say which colour goes.
inline constexpr int e_event_type_slg_warning_remove = 10190;
inline constexpr int e_event_type_span_day_time_stamp = 10191;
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
// The events that go on with an action after paying come in two blocks of twelve, with the actions
// in the same order: diamonds from 10206 to 10217, items from 10218 to 10229. The item event is
// thus the diamond event plus 12: hero_star is 10214 with diamonds and 10226 with items. A new
// action needs two new numbers, and putting one in the middle of a block would break this
// distance.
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
// The first of the item block, twelve above its diamond twin 10206. Each action has both events,
// so code that resumes an action usually has two numbers to consider.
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
// The second alphabetical run starts here and goes on to the end. It holds further names of groups
// that already appear above, such as corps_battle, ore, slg and task_focus, so a group isn't
// complete until both runs have been read.
inline constexpr int e_event_type_attack_barracks_formation_update = 10231;
inline constexpr int e_event_type_boss_hero_refresh = 10232;
inline constexpr int e_event_type_combat_update_push = 10233;
inline constexpr int e_event_type_condition_gift_push = 10234;
inline constexpr int e_event_type_corps_battle_formaiton_refresh = 10235;
inline constexpr int e_event_type_corps_card_update_hero = 10236;
inline constexpr int e_event_type_corps_card_update_state = 10237;
inline constexpr int e_event_type_customer_msg = 10238;
inline constexpr int e_event_type_def_war = 10239;
inline constexpr int e_event_type_embattle_red_point_refresh = 10241;
inline constexpr int e_event_type_ore_detail_window = 10242;
inline constexpr int e_event_type_ore_formaiton_refresh = 10243;
inline constexpr int e_event_type_ore_point_refresh = 10244;
inline constexpr int e_event_type_player_march_skin_update = 10245;
inline constexpr int e_event_type_refresh_player_head_ui = 10247;
inline constexpr int e_event_type_rice_noddles_update = 10248;
inline constexpr int e_event_type_slg_update_easyMode_ui = 10249;
inline constexpr int e_event_type_slg_update_selfUnitId = 10250;
inline constexpr int e_event_type_span_day_activity = 10251;
inline constexpr int e_event_type_task_focus_arraying_button = 10252;
// The highest number of the table. A new event can take 10254 and stand below this line; giving it
// a number from the middle would mean renumbering others or filling a gap.
inline constexpr int e_event_type_update_one_chief_equip_data = 10253;
}  // namespace EVENT_TYPE

// Music and effects.
namespace ENUM_SOUND_INDEX {
// The seven tracks of the home city follow the order of ENUM_NATION_TYPE, and each number is 7000
// plus the nation's: NATION_TYPE_CHN is 6 and its track is 7006. The short names differ in places,
// DEU here and GER there, JAP here and JPN there, so match them by number. A change to one table
// should keep the other in step.
inline constexpr int MUSIC_CITY_HOME_USA = 7001;
inline constexpr int MUSIC_CITY_HOME_DEU = 7002;
inline constexpr int MUSIC_CITY_HOME_ENG = 7003;
inline constexpr int MUSIC_CITY_HOME_JAP = 7004;
inline constexpr int MUSIC_CITY_HOME_SOV = 7005;
inline constexpr int MUSIC_CITY_HOME_CHN = 7006;
inline constexpr int MUSIC_CITY_HOME_ME = 7007;
// This block runs from 1001 to 1025. The same numbers mean other things in other tables: 1004 is
// MUSIC_DIAMOND_FLY here, BUFFER_TYPE_BATTEL_ENERGY among the buffs and TIP_TYPE_1004 among the
// tips. Write the namespace with the name, for the compiler sees only an int.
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
// Stands outside the alphabetical order that 1001 to 1024 keep, at the end of the block, so no
// earlier number had to move.
inline constexpr int MUSIC_DEAD_SOLDIER_2 = 1025;
// From here on the lines are not in the order of their numbers. Two rising series alternate, one
// from 8023 and one from 8035, with a few numbers of other blocks between them. Search the whole
// list before taking a number: 8030 stands below 8041.
inline constexpr int sound_support_weapon_unlock = 8023;
// Its neighbours here are in the 8000s, but its number lies in the 7000s, like the music of the
// home cities.
inline constexpr int select_nation_music = 7019;
inline constexpr int sound_hero_up_star_success = 8024;
// MUSIC_REMOVE_BUILD_STONE, 1022, has nearly the same name but is another sound number. Replacing
// one by the other changes what is asked for.
inline constexpr int sound_remove_build_stone = 8035;
// MUSIC_HERO_STAGEUP, 1014, is also about a hero's stage. The two numbers are distinct, so look at
// which one a caller uses before changing it.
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
// The three air_command sounds lie in three different blocks: 2014, 5006 and 8030. Their numbers
// can't be worked out from one another.
inline constexpr int sound_air_command_fix_success = 2014;
// The hero_equip sounds are split as well: 6023 and 6024 for forging and making, 8042 to 8044 for
// the rest.
inline constexpr int sound_hero_equip_forge = 6023;
inline constexpr int sound_air_command_add_oil_success = 5006;
inline constexpr int sound_hero_equip_make_or_forge_pop = 6024;
inline constexpr int sound_air_command_takeoff = 8030;
inline constexpr int sound_hero_equip_remake = 8042;
inline constexpr int sound_hero_arena_vs = 8031;
inline constexpr int sound_hero_equip_speed = 8043;
// This name, quality_multi_light and ss_chest_open lack the prefix "sound_", so a search for the
// prefix doesn't list them. Their numbers, 8032 to 8034, still belong to the series that starts at
// 8023.
inline constexpr int quality_light = 8032;
// The highest number in this table. Below it, 8036 is the only one from 8023 on that has no name
// here.
inline constexpr int sound_hero_equip_decompose = 8044;
inline constexpr int quality_multi_light = 8033;
inline constexpr int ss_chest_open = 8034;
}  // namespace ENUM_SOUND_INDEX

namespace BUILDING_MENU_OPERATION {
inline constexpr int kBuildingOperation_not_putBack = 100;  // offered for a building that can't be put back
}  // namespace BUILDING_MENU_OPERATION

// What a buff raises. Config tables name them by number.
namespace ENUM_BUFFER_TYPE {
// Because config tables refer to these numbers, a number can't be changed here alone: the rows
// would go on naming the old one. The block from 1001 to 1014 has no gaps; after it the numbers
// jump, so don't loop over the table by counting.
inline constexpr int BUFFER_TYPE_BUILD_PROTECTED = 1001;
inline constexpr int BUFFER_TYPE_GOLD_CREATE = 1002;
// Attack_Up, 1003, and BUFFER_TYPE_ATTACK, 1008, are separate buffs, and elite troops have a
// third, 1030. A sum of attack bonuses has to name each one that it wants.
inline constexpr int BUFFER_TYPE_Attack_Up = 1003;
inline constexpr int BUFFER_TYPE_BATTEL_ENERGY = 1004;
inline constexpr int BUFFER_TYPE_BUILD_DEAD_ENERGY = 1005;
// 1006 to 1009 form two pairs, each with the plain buff first and its HP buff right after it:
// DEFINE and DEFINE_HP, then ATTACK and ATTACK_HP.
inline constexpr int BUFFER_TYPE_DEFINE = 1006;
inline constexpr int BUFFER_TYPE_DEFINE_HP = 1007;
inline constexpr int BUFFER_TYPE_ATTACK = 1008;
inline constexpr int BUFFER_TYPE_ATTACK_HP = 1009;
inline constexpr int BUFFER_TYPE_MAX_Hp_Up = 1010;
inline constexpr int BUFFER_TYPE_OIL_CREATE = 1011;
// This number stands beside separate ones for gold, oil, steel and wood. Looking up only one of
// the five doesn't take in the others.
inline constexpr int BUFFER_TYPE_RESOURCE_CREATE = 1012;
inline constexpr int BUFFER_TYPE_STEEL_CREATE = 1013;
inline constexpr int BUFFER_TYPE_WOOD_CREATE = 1014;
inline constexpr int BUFFER_TYPE_ELITE_ATTACK = 1030;    // elite troop attack, in percent
inline constexpr int BUFFER_TYPE_ELITE_HP = 1031;        // elite troop hit points, in percent
// An amount of storage, unlike BUFFER_TYPE_BUILD_PROTECTED, 1001, which has a similar name and its
// own number.
inline constexpr int BUFFER_TYPE_BUILD_VALUE = 1086;     // protected storage capacity of the four resource stores
// This and the next two numbers are counts that get added to a number of attempts, while 1090 to
// 1092 are switches. Treat the two kinds differently, although their numbers follow on directly.
inline constexpr int BUFFER_TYPE_INSTANCE_TIMES = 1087;  // extra rebel (instance) challenges per day, by VIP level
inline constexpr int BUFFER_TYPE_PVP_TIMES = 1088;       // extra PvP battles, by VIP level
inline constexpr int BUFFER_TYPE_ARENA_TIMES = 1089;     // extra free hero-arena challenges per day, by VIP level
// For a switch it matters whether the buff is there, not how large it is. The switches are 1090 to
// 1092, 1109, 1111 and 1114, so they are no single range.
inline constexpr int BUFFER_TYPE_BATTLE_SPEED = 1090;    // switch: battle speed-up
inline constexpr int BUFFER_TYPE_INSTANCE_QUICK = 1091;  // switch: rebel sweep
inline constexpr int BUFFER_TYPE_ASSEMBLE_QUICK = 1092;  // switch: sweep on the alliance rally map
inline constexpr int BUFFER_TYPE_LEAVE_MESSAGE = 1109;   // switch: message after a battle
inline constexpr int BUFFER_TYPE_SLG_NPC_ATTACK_TIMES = 1111;       // switch: repeated attacks on SLG map monsters
inline constexpr int BUFFER_TYPE_EQUIP_UPGRADE_SLOT_UNLOCK = 1114;  // switch: an extra equipment-upgrade queue
// An amount again, after the two switches 1111 and 1114.
inline constexpr int BUFFER_TYPE_GATHER_SPEED = 1118;               // gathering speed on the SLG map
}  // namespace ENUM_BUFFER_TYPE

namespace FUNC_UNLOCK_TYPE {
// The numbers run from 37 to 49 without a gap. Several names also occur in ActivityType with other
// values: accLogin is 37 here and 1 there, offline 43 here and 34 there. Bringing both namespaces
// in with "using namespace" would make these names ambiguous.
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
// An example of what a mix-up does: this is 48, and 48 in ActivityType is zeroBuy, while
// vipContect is 47 there. The wrong namespace thus picks another activity, and nothing fails to
// compile.
inline constexpr int vipContect = 48;
inline constexpr int zeroBuy = 49;
}  // namespace FUNC_UNLOCK_TYPE

namespace ITEM_TYPES {
// Item ids are whole numbers of nine digits, the largest here being 180350001, which a 32-bit int
// holds with room to spare. Don't store them in anything narrower.
inline constexpr int item_commander_recruit_common = 150130001;
inline constexpr int item_commander_recruit_rare = 150240001;
inline constexpr int item_scrap = 140740001;  // of equipment that was taken apart
inline constexpr int item_dice = 161340006;
inline constexpr int item_lucky_medal = 180140001;
// Differs from item_sss_point only in the last digit, 1 against 4. Compare the whole id, not its
// beginning.
inline constexpr int item_sss_point = 180140004;
inline constexpr int item_expedition_medal = 180350001;
}  // namespace ITEM_TYPES

// The layouts of the reward pop-up.
namespace REWARD_UI_TYPES {
// The layouts count from 1, so an int left at zero matches none of these four.
inline constexpr int reward_ui_custom = 1;
inline constexpr int reward_ui_chapter_task = 2;
inline constexpr int reward_ui_nurturance_return = 3;
inline constexpr int reward_ui_reset_return = 4;
}  // namespace REWARD_UI_TYPES

// Build queues.
namespace BUILD_TASK {
// The numbers tell the kinds of queue apart and say nothing of how many queues there are.
inline constexpr int BUILD_QUEUE_FREE = 1;
inline constexpr int BUILD_QUEUE_DIAMOND = 2;
inline constexpr int BUILD_QUEUE_CHARGE = 3;  // granted by a recharge
}  // namespace BUILD_TASK

namespace ENUM_COUNTRY_MODEL_ARMY_TYPE {
inline constexpr int kCountryModelArmyType_Normal = 1;
}  // namespace ENUM_COUNTRY_MODEL_ARMY_TYPE

namespace ENUM_GRID_TYPE {
inline constexpr int GRID_TYPE_ARMY_DEPLOY = 1;
}  // namespace ENUM_GRID_TYPE

// The column "sheet_id" of ct_tips.
namespace ENUM_SHEET_ID {
// This value is compared with what the column holds, so it has to change together with the table's
// rows.
inline constexpr int SHEET_ID_CT_INFO = 1;
}  // namespace ENUM_SHEET_ID

// The guides that a newly opened function starts.
namespace TRIGGER_GUIDE {
// The names are sorted alphabetically and numbered from 101 to 111 in that order. The numbers
// therefore don't show which guide comes first in play: First_Open_Maze is 107, yet Maze_Unlock is
// 110.
inline constexpr int Corps_Battle_Unlock = 101;
inline constexpr int Elite_Component_Unlock = 102;
// Making the first equipment, 103, and opening the window for it, 106, are separate guides.
// Starting one doesn't cover the other.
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
// The ore has three reminders of its own, 2 to 4, so one number can't stand for the whole feature.
inline constexpr int Ore_Action_Times = 2;
inline constexpr int Ore_Double = 3;
inline constexpr int Ore_Be_Attacked = 4;
inline constexpr int Expedition_Sweep_Times = 5;
// The corps battle has one reminder for each of three moments, in the order ready, fight and end:
// 6, 7 and 8.
inline constexpr int Corps_Battle_Ready_Stage = 6;
inline constexpr int Corps_Battle_Fight_Stage = 7;
inline constexpr int Corps_Battle_Match_End = 8;
}  // namespace FUNCTION_REMINDER_TYPE

// Kinds of activities: the column "module_id" of ct_activity.
namespace ActivityType {
// The numbers from 1 to 48 are all taken, in the order of the names. Since rows of ct_activity
// hold them, a new kind has to go at the end, at 49, and not into its alphabetical place: shifting
// the rest by one would turn each later row into another activity.
inline constexpr int accLogin = 1;
// dailyAccumulate, 16, is a separate kind. Code for one of them doesn't apply to the other by
// itself.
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
// A kind of activity, 14. The battle itself goes by other numbers: 8 in both BattlePvpType and
// BattlePveType.
inline constexpr int corpsBattle4 = 14;
inline constexpr int corpsLeader = 15;
inline constexpr int dailyAccumulate = 16;
inline constexpr int dailyLoop = 17;
inline constexpr int dailySign = 18;
inline constexpr int diamondShop = 19;
inline constexpr int doubleSurprise = 20;
inline constexpr int eventArtillery = 21;
// Not turnTable, which is 45. Code meant for both has to test both numbers.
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
// The same card is 4 as a recharge, RECHARGE_MONTH_CARD. The two numbers answer different
// questions and can't replace each other.
inline constexpr int monthCard = 32;
inline constexpr int northBattlefield = 33;
inline constexpr int offline = 34;
inline constexpr int packGift = 35;
inline constexpr int recruitLimit = 36;
inline constexpr int riceNoddles = 37;
inline constexpr int rockoverBattle = 38;
inline constexpr int sevenHapply = 39;
inline constexpr int sevenSign = 40;
// ssActivity and sssActivity differ by a single letter and are neighbours, 41 and 42. In
// FUNC_UNLOCK_TYPE they are 45 and 46.
inline constexpr int ssActivity = 41;
inline constexpr int sssActivity = 42;
inline constexpr int tokenMall = 43;
inline constexpr int topPvp = 44;
inline constexpr int turnTable = 45;
inline constexpr int vip = 46;
inline constexpr int vipContect = 47;
// The last number in use, and the one to continue from.
inline constexpr int zeroBuy = 48;
}  // namespace ActivityType

// What flies to the counters of the resource bar.
namespace resourceFlyItemType {
// Gold, wood, oil and iron are 1 to 4, and diamonds follow only at 11. A loop from 1 to 4 leaves
// the diamonds out, and an array indexed by these numbers needs at least twelve places.
inline constexpr int kResourceFlyItemType_Gold = 1;
inline constexpr int kResourceFlyItemType_Wood = 2;
inline constexpr int kResourceFlyItemType_Oil = 3;
inline constexpr int kResourceFlyItemType_Iron = 4;
inline constexpr int kResourceFlyItemType_diamond = 11;
}  // namespace resourceFlyItemType

// Resource codes that the layer keeps itself.
namespace ResourceType {
// These two go on right after 11, the number of the diamonds in resourceFlyItemType, so they clash
// with none of the numbers there.
inline constexpr int Munition = 12;
inline constexpr int Token = 13;
}  // namespace ResourceType

namespace RECHARGE_TYPE {
inline constexpr int RECHARGE_AD_FREE = 1;
// In BUILD_TASK the number 2 means the diamond queue, and the queue that a recharge grants is 3.
// Don't pass this value where a queue is expected.
inline constexpr int RECHARGE_BUILD_QUEUE = 2;
inline constexpr int RECHARGE_MIGRATION = 3;
inline constexpr int RECHARGE_MONTH_CARD = 4;
}  // namespace RECHARGE_TYPE

namespace RecommendType {
inline constexpr int recommend_super = 1;
}  // namespace RecommendType

// Chat channels, as the layer keeps them. The server uses the same numbers, but 0 for world chat, and 5 for talks about
// a move to another server.
namespace CHAT_TYPE {
// World chat is 1 here but 0 on the server, so the number has to be translated both ways: 1
// becomes 0 on sending, and 0 becomes 1 on arrival. Alliance chat stays 2 in both directions.
// Without this step a world message would land under a number that isn't world chat.
inline constexpr int world = 1;
inline constexpr int alliance = 2;
// The second channel that needs translating: 3 here, 5 on the server. That 5 has no name in this
// table, so a number from the server that was left as it came would match no channel here.
inline constexpr int migration = 3;
// The underscore is needed because "private" is a C++ keyword.
inline constexpr int private_ = 4;
inline constexpr int scrumGroup = 6;
// The last real channel. A test for numbers up to 7 keeps the channels and leaves out the three
// lists of the chat strip, 8 to 10.
inline constexpr int chatKVK = 7;
// Lists that only the chat strip shows.
inline constexpr int allianceNotice = 8;
// Like its neighbours 8 and 10 it names a list to show, not a channel to send to.
inline constexpr int preview = 9;
inline constexpr int previewAlliance = 10;
}  // namespace CHAT_TYPE

namespace ENUM_NATION_TYPE {
// The order also shows in the numbers of the home music, 7001 to 7007. Inserting a nation in the
// middle would shift the ones after it away from their tracks.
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
// The name repeats the row's id, so number and name have to change together. The ids run from 1004
// to 1019 without a gap.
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
// Because of the range tests, the place of a number matters as much as its being unique. A new
// kind put at 5 falls between HeroAtkPower and HeroAstPower, and a test from 4 to 6 would take it
// in. Choose a number by the neighbours it should be treated like, and check the tests in the
// windows first.
inline constexpr int PlayerPower = 1;
inline constexpr int HeroAtkPower = 4;
inline constexpr int HeroAstPower = 6;
// 7 and 8 are the two boards of the corps, side by side. One name says Crops and the other Corps,
// so a search for either word finds only one.
inline constexpr int CropsPower = 7;
inline constexpr int CorpsScore = 8;
inline constexpr int BossScore = 20;
// A range from here to ExpeditionBuild also covers 22, which has no name in this table.
inline constexpr int ExpeditionHero = 21;
inline constexpr int ExpeditionBuild = 23;
inline constexpr int CustomEquipScore = 24;
inline constexpr int HighEquipScore = 25;
}  // namespace RankType

// Rows of ct_instance_config.
namespace INSTANCE_CONST_KEY {
// The 1 is the key of the row, not the number of challenges; that has to be read from the row.
inline constexpr int warlord_challenge_times = 1;
}  // namespace INSTANCE_CONST_KEY

namespace BattleMode {
// The mode decides which table explains the kind of battle: BattlePveType for 1, BattlePvpType for
// 2. The kinds overlap, so a kind without its mode is ambiguous: 10 is WarLord in PvE and Ore in
// PvP.
inline constexpr int PVE = 1;
inline constexpr int PVP = 2;
}  // namespace BattleMode

namespace BattlePvpType {
inline constexpr int Match = 1;
inline constexpr int Arena = 2;
inline constexpr int TopArena = 3;
// The three expedition kinds are neighbours, 4 to 6, and so are the three of the corps, 7 to 9. A
// new kind should go after 11 rather than between them.
inline constexpr int Expedition_Hero = 4;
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
// The same number as Corps4Battle in BattlePvpType, so here the number can't reveal that the mode
// was mixed up. The names differ only in the case of the first letter.
inline constexpr int corps4Battle = 8;
// 9 has no name here, so the kinds can't be counted through from 1 to 10.
inline constexpr int WarLord = 10;
}  // namespace BattlePveType

// What recovers with time and can be bought.
namespace RecoverTimeType {
inline constexpr int corps_battle_march = 1;
// The maze has two energies, the detonator's at 2 and the shovel's at 3. They are separate
// entries, so refilling one says nothing about the other.
inline constexpr int maze_detonator_energy = 2;
inline constexpr int maze_shovel_energy = 3;
}  // namespace RecoverTimeType

namespace TechnologyOptType {
// The one table in this header that starts at 0. Zero is a real operation, so it can't serve as
// "none", and a test such as "if (type)" would skip the start. An int that was merely set to zero
// also reads as a start.
inline constexpr int TECHNOLOGY_LEVEL_UP_START = 0;
inline constexpr int TECHNOLOGY_LEVEL_UP_CANCEL = 1;
inline constexpr int TECHNOLOGY_LEVEL_UP_IMMEDIATELY = 2;
}  // namespace TechnologyOptType
