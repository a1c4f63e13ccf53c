/*
 * Paints radar tasks and map units into icon nodes from their config rows. A task shows either the
 * player to help or a picture for its type, and then gets a backdrop by quality. When the config
 * row isn't found, a task's icon stays untouched, while a unit's icon has already been restored.
 */
#include "game/icons/radar_icons.h"

#include <array>

#include "game/common/texture_pool.h"
#include "game/icons/player_head.h"
#include "game/radar/data_radar.h"
#include "game/slg/slg_config.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

void ShowFriend(const Ref<Node>& icon, const RadarTaskRecord& task, bool hideName) {
  icon->setSkin("player");
  // Also written when empty, so that a reused icon loses the previous name.
  icon->At("player_name")->setString(hideName || !task.friend_ ? "" : task.friend_->name);
  const Ref<Node> head = icon->At("player_head_anim");
  if (task.friend_) UpdatePlayerHead(head, *task.friend_, "world_chat");
  // Must follow UpdatePlayerHead, which hides this dot.
  head->At("reddot")->setVisible(task.isCompleted);
}

void ShowGoal(const Ref<Node>& icon, const RadarTaskRecord& task, int type) {
  icon->setSkin("icon");
  icon->RestoreChildren({"icon"});
  if (const auto row = RadarGetTaskTypeCfg(type)) {
    CommanderTexPool.ShowFrame(icon->At("icon"), row->strValue("ui_map_skin"));
  }
  icon->At("reddot")->setVisible(task.isCompleted);
}

}  // namespace

void RadarUpdateTaskIcon(const Ref<Node>& icon, const Ref<RadarTaskRecord>& task, bool hideName) {
  // Skin names by quality, starting at 1: quality 2 reads index 1, "green". Other qualities leave
  // the backdrop's skin as it is.
  constexpr std::array kQualities = {"grey", "green", "blue", "purple", "orange"};
  const auto row = task ? RadarGetTaskCfg(task->configId) : Ref<ConfigRow>();
  if (!row) return;
  icon->playLoop("Release");
  const int type = row->int32Value("type");
  if (type == RadarTaskType::help) {
    ShowFriend(icon, *task, hideName);
  } else {
    ShowGoal(icon, *task, type);
  }
  const std::int64_t quality = row->intValue("task_quality");
  if (quality >= 1 && quality <= std::ssize(kQualities)) icon->At("bottom_anim")->setSkin(kQualities[quality - 1]);
}

void RadarGetUnitDetailsIcon(const RadarUnitDetails& unit, const Ref<Node>& icon) {
  icon->RestoreChildren({"icon", "bottom"});
  // Boxes and monsters come from different tables, and their pictures from different columns, so
  // both choices must go by the same type.
  const auto row = unit.type == RadarUnitDetails::kBox ? RadarGetBoxCfg(unit.cfgId) : GetMonsterById(unit.cfgId);
  if (!row) return;
  CommanderTexPool.ShowFrame(
      icon->At("icon"), row->strValue(unit.type == RadarUnitDetails::kBox ? "head" : "radar_head"));
  CommanderTexPool.ShowFrame(icon->At("bottom"), row->strValue("quality"));
}
