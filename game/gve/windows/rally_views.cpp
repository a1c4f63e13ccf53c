#include "game/gve/windows/rally_views.h"

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/corps/data_corps.h"
#include "game/icons/item_icon.h"
#include "game/player/player_icons.h"
#include "game/player/resources.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/platform.h"

std::int64_t GetServerSecond() { return GameNetRequest.getServerTime() / 1000; }

RallyLimits GetRallyLimits() {
  const auto get = [](int row) { return static_cast<std::int64_t>(GetCorpsConstValue(row).value_or(0)); };
  return {.gatherMinutes = get(31), .fewest = get(32), .most = get(33), .rallies = get(37)};
}

std::vector<RewardEntry> GetRallyRewards(const ConfigRow& plant, bool isLeader) {
  constexpr std::int64_t kOil = 3, kIron = 4;
  const std::string whose = isLeader ? "leader" : "member";
  std::vector<RewardEntry> rewards;
  for (const ItemCount& item : plant.Parsed(whose + "_item", SplitItemRewards)) {
    rewards.push_back({.rewardId = item.id.value_or(0), .rewardCount = item.count.value_or(0), .skin = "reward"});
  }
  for (const ItemCount& resource : plant.Parsed(whose + "_res", SplitItemRewards)) {
    const std::int64_t type = resource.id.value_or(0);
    if ((type == kOil || type == kIron) && !IsPlayerResourceUnlocked(static_cast<int>(type))) continue;
    rewards.push_back({.rewardId = type, .rewardCount = resource.count.value_or(0), .skin = "reward"});
  }
  return rewards;
}

void ShowRallyRewards(const Ref<Node>& area, std::vector<RewardEntry> rewards) {
  const auto shown = MakeRef<std::vector<RewardEntry>>(std::move(rewards));
  ShowList(area, {.count = [shown] { return Count(*shown); },
                  .file = "btn_package_prop_scaling8.ani",
                  .heights = {40},
                  .show =
                      [shown](int index, const Ref<Node>& row) {
                        UpdateRewardIcon(row->At("item1"), (*shown)[static_cast<std::size_t>(index)]);
                      },
                  .click =
                      [shown](int index, const Ref<Node>& button) {
                        if (button->buttonType() == "item") {
                          ShowRewardItemView(button->getParent(), (*shown)[static_cast<std::size_t>(index)]);
                        }
                      },
                  .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT})
      ->jumpToRow(0);
}

std::string GetPlantName(const ConfigRow* plant) {
  return plant ? tr("loc_level_num", {plant->intValue("h3o_level")}) + tr("loc_war_factory_1") : "";
}

void ShowPlantGains(const Ref<Node>& root, const ConfigRow* plant) {
  const auto show = [&](const char* label, const char* column) {
    root->At(label)->setString(plant ? "+" + ToText(plant->intValue(column)) : "");
  };
  show("material_label", "corps_goods");
  show("contribution_label", "single_contribution");
  show("integral_label", "corps_score");
}

void ShowRallyPlayer(const Ref<Node>& row, const PlayerSimpleRecord& player, std::int64_t power) {
  UpdatePlayerHeadAndFrame(row->At("player_anim"), player.headIcon.cfgId, player.headFrame.cfgId, "", player.nation);
  row->At("player_anim/reddot")->setVisible(false);
  row->At("lv_label")->setString(tr("loc_hero_level", {player.level}));
  row->At("name_label")->setString(player.name);
  row->At("fight_label")->setString(tr("loc_player_ce", {power}));
}
