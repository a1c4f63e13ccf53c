/*
 * Builds and opens the tip that compares the radar's current level with the next one.
 * RadarOpenLevelInfo looks up the config rows of both levels, and a missing next row means the top
 * level, which changes the skins, texts and bar. ShowProgress fills the upper part, then the list
 * shows a row per entry of kAbilities. The tip is filled before OpenTip places it.
 */
#include "game/tips/radar_tips.h"

#include <cmath>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/utils.h"
#include "game/common/windows/window_202_floating_window.h"
#include "game/radar/data_radar.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

struct Ability {
  const char *text, *column;
};
// The order matters: the row callback passes the refresh hours to the text at index 0, so that
// entry must stay first.
constexpr Ability kAbilities[] = {
    {"loc_radar_tips_1", "recover_task_num"},
    {"loc_radar_tips_2", "save_task_num"},
    {"loc_radar_tips_3", "show_task_num"}};

void ShowProgress(const Ref<Node>& tip, const RadarRecord& radar, const ConfigRow& level, bool isLast) {
  constexpr double kBarWidth = 136;
  const double needed = level.doubleValue("upgrade_exp");
  // At the top level there is no step to show, so this label is left alone and the next one shows
  // the current level.
  if (!isLast) tip->At("lv_label1")->setString(ToText(radar.level));
  tip->At("lv_label1_1")->setString(ToText(isLast ? radar.level : radar.level + 1));
  tip->At("task_label")->setString(tr(isLast ? "loc_friendship_star_max" : "loc_radar_tips_4"));
  tip->At("number_label")->setString(isLast ? tr("loc_friendship_star_max") : ToText(radar.exp) + "/" + ToText(needed));
  ShowBar(tip->At("progress_bar"), kBarWidth, isLast ? 1 : GetShare(static_cast<double>(radar.exp), needed));
}

}  // namespace

void RadarOpenLevelInfo(const RadarLevelTipParam& param, const RadarRecord& radar) {
  const auto level = RadarGetCfg(radar.level), next = RadarGetCfg(radar.level + 1);
  if (!param.parent || !level) return;
  const std::string skin = next ? "ordinary" : "max";
  const Ref<Node> tip = Node::createNodeFromFile("tips_exp_slg_rader.ani");
  tip->setSkin(skin);
  ShowProgress(tip, radar, *level, !next);
  const auto show = [=](int index, const Ref<Node>& row) {
    const auto& [text, column] = kAbilities[index];
    // Seconds are rounded up to whole hours: 5400 gives 1.5 and shows as 2.
    const double hours = std::ceil(level->doubleValue("refresh_time") / 3600);
    row->setSkin(skin);
    row->At("task_label")->setString(index == 0 ? tr(text, {hours}) : tr(text));
    row->At("number_label1")->setString(ToText(level->intValue(column)));
    // At the top level both columns show the same value.
    row->At("number_label2")->setString(ToText((next ? next : level)->intValue(column)));
  };
  ShowList(tip->At("slider"),
           {.count = [] { return static_cast<int>(std::size(kAbilities)); },
            .file = "tips_exp_slg_rader_word.ani",
            .heights = {30},
            .show = show});
  OpenTip(tip, {.parent = param.parent, .offsetPos = param.offsetPos, .windowId = kSecondFloatingWindow});
}
