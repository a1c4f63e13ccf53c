// The data behind buildings, armies, support weapons and elite armies, and the config rows that everybody reads.
//
// Each such thing is a model group (a row of ct_country_model) with a data row for every nation and level, an outfit
// with its look there, and a show model with the outfits' animations. Nations are numbered 1 to 8.
//
// A missing row is an empty Ref, and its values read as empty texts.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "host/ref.h"

class ConfigRow;
class Node;
struct AnimationSet;
struct ShowModel;

// ---- Nations ----

std::string GetNationName(int nation);  // "usa": in names of columns, skins and pictures; empty for other numbers

// ---- Model groups; without a level the first one counts ----

struct DataModelId {
  std::int64_t id = 0;  // of the data row; 0: the nation doesn't have this
  int type = 0;         // of ENUM_COUNTRY_GID_GROUP, which names the data row's table
};
DataModelId GetEntityDataModelId(std::int64_t modelGroupId, int nation, std::optional<int> level = {});
Ref<ConfigRow> GetEntityDataModel(std::int64_t modelGroupId, int nation, std::optional<int> level = {});
std::int64_t GetEntityDataArmyCountryId(std::int64_t modelGroupId, int nation);  // see GetArmyCountryConfig
std::string GetEntityId(std::int64_t modelGroupId, int nation = 0);              // only some groups differ by nation
std::vector<std::int64_t> GetCraftableBuildingModelGroupIds(int nation);

// ---- Looks ----

// Replaces every "*" with the nation, and adds the skin.
std::string GetOutfitByRule(std::string outfit, int nation, const std::string& skin = "");
std::string GetBuildingOutfit(std::int64_t modelGroupId, int nation, std::optional<int> level = {},
                              const std::string& skinSuffix = "");
std::string GetArmyOutfit(std::int64_t modelGroupId, int nation, std::optional<int> level = {},
                          const std::string& skinSuffix = "");
std::string GetEliteArmyOutfit(std::int64_t modelGroupId, int nation, std::optional<int> level = {},
                               const std::string& skinSuffix = "");

Ref<ShowModel> GetEntityShowModel(std::int64_t modelGroupId);
// The set of an outfit, or any other that the model has. Without a model or a set the node stays as it is.
Ref<AnimationSet> GetAnimationSet(const Ref<ShowModel>& entityModel, const std::string& outfit);
void ApplyAnimationSet(const Ref<Node>& animNode, const Ref<AnimationSet>& set);

// ---- Rows ----

// The lowest number in the column first; rows with the same one keep their order.
std::vector<Ref<ConfigRow>> SortRows(std::vector<Ref<ConfigRow>> rows, std::string_view column);

Ref<ConfigRow> GetBuildingEntityDataModel(std::int64_t id);
Ref<ConfigRow> GetArmyEntityDataModel(std::int64_t id);
Ref<ConfigRow> GetEliteArmyEntityDataModel(std::int64_t id);
Ref<ConfigRow> GetArmyCountryConfig(std::int64_t id);
Ref<ConfigRow> GetInstanceConfig(std::int64_t key);
Ref<ConfigRow> GetItemById(std::int64_t id);
Ref<ConfigRow> GetHeroCfgById(std::int64_t id);
Ref<ConfigRow> GetBCorpsBattle4SkillById(std::int64_t id);
Ref<ConfigRow> GetSLGInvasionWave(std::int64_t id);
Ref<ConfigRow> GetCountryGiftCfg(int nation);  // the nation's talent

std::string GetBuildingName(const Ref<ConfigRow>& row);  // "#Error#" without a row
std::string GetBuildingNote(const Ref<ConfigRow>& row);
std::string GetArmyName(std::int64_t modelGroupId);  // in the player's nation; empty without a row

// ---- Tunables: the column "value" ----

std::string GetBattelCfgValueById(std::int64_t id);                 // of the whole game, ct_battle_config
double GetBattelCfgNumberById(std::int64_t id);                     // the same as a number
std::string GetHeroCommonCfg(std::int64_t id);                      // of the heroes, ct_hero_config
std::vector<std::string> GetHeroCommonCfg2(std::int64_t id);        // split at ","
std::vector<std::string> GetCountryGiftValue(std::int64_t buffId);  // of ct_new_buff, split at "|"

// The IDs of those that several files read.
namespace BattleCfg {
inline constexpr int kStageHeadquarters = 235;  // the level from which heroes rise in stage
// Of the mine war and the maze: how many are held at most, and the minutes until one comes back.
inline constexpr int kMineRefreshes = 249, kMineRefreshMinutes = 250;
inline constexpr int kMineChallenges = 251, kMineChallengeMinutes = 252;
inline constexpr int kMineGatherings = 254;
inline constexpr int kMazeMoves = 262, kMazeMoveMinutes = 260;
inline constexpr int kMazeAttacks = 263, kMazeAttackMinutes = 261;
inline constexpr int kTransferCards = 259;     // "item,number": what a purchase brings
inline constexpr int kMapZoom = 275;           // x 10000
inline constexpr int kUpdateMultiplier = 276;  // of battles: 60 / this is their steps a second
}  // namespace BattleCfg

namespace HeroCfg {
inline constexpr int kRoom = 1;            // "heroes held at first|more for one purchase|its price|held at most"
inline constexpr int kSymbiosisRest = 4;   // of a slot that a hero has left, in minutes
inline constexpr int kSymbiosisPrice = 5;  // in diamonds, of a slot that isn't due yet
inline constexpr int kBookLevels = 15;     // what each awakened book adds to the highest level
inline constexpr int kBookStages = 16;     // ... and stage
inline constexpr int kFirstBookStat = 17;  // "attribute,percent" for each awakened book
inline constexpr int kLastBookStat = 22;
}  // namespace HeroCfg

// ---- Whole tables ----

// By position and level: "3_10". It lives as long as its table: until the next download.
const std::map<std::string, Ref<ConfigRow>>& GetEquipChipCfg();
std::vector<Ref<ConfigRow>> GetStrongerGoto();  // by ID: the shortcuts of the get-stronger guide

// ---- Given by the game's interfaces; nothing here calls them yet ----

std::string GetNationField(int nation);  // "usa_data_id"
Ref<ConfigRow> GetSupportWeaponEntityDataModel(std::int64_t id);
Ref<ConfigRow> GetActLoopGift(std::int64_t id);
// "points,item ID" of the player's recruitment score cycle; nothing after the last cycle.
std::optional<std::string> GetRecruitScoreCfg();
const std::map<std::int64_t, Ref<ConfigRow>>& GetInstanceBossScore();  // by ID; it lives as long as its table
