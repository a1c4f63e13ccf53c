// The enumerations of alliances: titles and rights, settings, red points, activities.
#pragma once

#include <array>
#include <string_view>

// Titles: rows of ct_corps_authority. A smaller number is a higher title; 0 is none.
namespace CORPS_JOB_TYPE {
inline constexpr int leader = 1;
inline constexpr int assistant = 2;
inline constexpr int elite = 3;
inline constexpr int member = 4;
}  // namespace CORPS_JOB_TYPE

inline constexpr std::array<std::string_view, 5> CORPS_JOB_NAME = {
    "", "loc_guild_job_leader", "loc_guild_job_co_leader", "loc_guild_job_elite", "loc_guild_job_member"};
inline constexpr std::array<std::string_view, 5> CORPS_JOB_RICH_COLOR = {
    "", "{C=#ffb400}", "{C=#d77bff}", "{C=#4fc3ff}", "{C=#ffffff}"};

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
inline constexpr std::array<std::string_view, 3> CORPS_JOIN_COND = {
    "", "loc_corps_join_anyone", "loc_corps_join_approval"};

// Rows of ct_corps_config.
namespace CORPS_CONST_KEY {
inline constexpr int rebuild_cost_gold = 1;                   // gold cost of rebuilding the alliance
inline constexpr int rebuild_base_level = 2;                  // headquarters level required to rebuild the alliance
inline constexpr int create_cost_diamond = 3;                 // diamond cost of founding an alliance
inline constexpr int name_max_length = 4;                     // maximum length of the alliance name, in characters
inline constexpr int notice_max_length = 5;                   // maximum length of the alliance notice, in characters
inline constexpr int defalult_notice = 6;                     // notice that a new alliance starts with
inline constexpr int join_cup_need = 7;                       // trophy tier required to join
inline constexpr int assistant_max = 10;                      // co-leaders at once
inline constexpr int elite_max = 11;                          // elites at once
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
inline constexpr int rally_member_max = 33;           // members of one rally, the leader included
inline constexpr int rally_attack_cost_diamond = 36;  // diamond cost of the n-th attack bought in a rally
inline constexpr int rally_join_max = 37;             // rallies that a member can join at once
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
