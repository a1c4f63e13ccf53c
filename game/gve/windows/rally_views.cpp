/*
 * Gives the rallies' windows their common limits, rewards and labels. Numbers come from the corps
 * limits and from a plant's config row, and the Show functions write into nodes that the caller's
 * layout must contain under fixed names. The functions that take a plant by pointer accept null
 * and then yield or show empty text, so a window can clear itself with the same calls.
 */
#include "game/gve/windows/rally_views.h"

#include "game/activity/config/config_activity_model.h"
#include "game/common/localization.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/player/player_icons.h"
#include "game/player/resources.h"
#include "host/config_table.h"
#include "host/ui/node.h"

RallyLimits GetRallyLimits() {
  return {.gatherMinutes = GetCorpsLimit(31),
          .fewest = GetCorpsLimit(32),
          .most = GetCorpsLimit(CORPS_CONST_KEY::rally_member_max),
          .rallies = GetCorpsLimit(CORPS_CONST_KEY::rally_join_max)};
}

// The column names are built from the role: a leader reads "leader_item" and "leader_res", a
// member "member_item" and "member_res". Items come first, then resources.
std::vector<RewardEntry> GetRallyRewards(const ConfigRow& plant, bool isLeader) {
  const std::string whose = isLeader ? "leader" : "member";
  std::vector<RewardEntry> rewards = GetRewardListByCfg2(plant.strValue(whose + "_item"));
  for (const RewardEntry& resource : GetRewardListByCfg2(plant.strValue(whose + "_res"))) {
    const int type = static_cast<int>(resource.rewardId);
    // Only oil and iron are tested for being unlocked; other resources are listed in any case.
    if ((type == RESOURCE_CODE::OIL || type == RESOURCE_CODE::IRON) && !IsPlayerResourceUnlocked(type)) continue;
    rewards.push_back(resource);
  }
  for (RewardEntry& reward : rewards) reward.skin = "reward";
  return rewards;
}

std::string GetPlantName(const ConfigRow* plant) {
  return plant ? tr("loc_level_num", {plant->intValue("h3o_level")}) + tr("loc_war_factory_1") : "";
}

void ShowPlantGains(const Ref<Node>& root, const ConfigRow* plant) {
  const auto show = [&](const char* label, const char* column) {
    // Null empties the label, so that the gains of the plant shown before don't stay; a value of
    // 20 is shown as "+20".
    root->At(label)->setString(plant ? "+" + ToText(plant->intValue(column)) : "");
  };
  show("material_label", "corps_goods");
  show("contribution_label", "single_contribution");
  show("integral_label", "corps_score");
}

void ShowRallyPlayer(const Ref<Node>& row, const PlayerSimpleRecord& player) {
  UpdatePlayerHeadAndFrame(row->At("player_anim"), player.headIcon.cfgId, player.headFrame.cfgId, "");
  row->At("player_anim/reddot")->setVisible(false);
  row->At("lv_label")->setString(tr("loc_hero_level", {player.level}));
  row->At("name_label")->setString(player.name);
}
