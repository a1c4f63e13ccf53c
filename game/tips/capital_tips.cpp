/*
 * Adds up the buffs of the held strongholds by buff ID and lists one line for each sum, in a tip
 * that grows with the number of lines.
 */
#include "game/tips/capital_tips.h"

#include <map>
#include <string>

#include "game/activity/activity_requests.h"
#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/slg/stronghold_buff.h"
#include "game/tips/tip_placement.h"

void ShowCapitalBuildBuff(const CapitalBuildBuffParam& param) {
  if (!param.parent) return;
  std::map<std::string, StrongholdBuff> sums;  // by the buff's ID
  for (const auto& stronghold : param.holdData) {
    const auto buff = GetStrongholdBuff(stronghold->cfgId);
    if (!buff) continue;
    StrongholdBuff& sum = sums[buff->buffId];
    // Two strongholds that give 5 and 3 of the same buff end up as one entry of 8. The map keeps
    // its entries sorted by ID, which sets the order of the lines.
    sum = {buff->buffId, sum.amount + buff->amount, buff->isPercent};
  }
  std::vector<std::string> lines;
  for (const auto& [id, sum] : sums) lines.push_back(sum.GetName() + " " + sum.GetAmount());

  constexpr double kLineHeight = 13;
  // Three lines give 39, and so a board of 101 and a list of 41.
  const double height = Count(lines) * kLineHeight;
  const Ref<Node> tip = Node::createNodeFromFile("tips_capital_war_stronghold_gain.ani");
  PartAt(tip, "name_label")->setString(tr("loc_activity_capital_war_city_buff_desc"));
  PartAt(tip, "gain_label")->setString(tr("loc_activity_capital_war_city_buff_current"));
  const Ref<Node> board = tip->At("board");
  tip->At("node")->setPositionY(46 + height);
  board->setContentSize({214, height + 62});
  // The callbacks hold copies of the lines, because the local vector ends with this function while
  // the tip stays open.
  const auto list = CreateList(
      tip->At("slider"),
      {.count = [lines] { return Count(lines); },
       .file = "tips_capital_war_stronghold_gain_word.ani",
       .heights = {kLineHeight},
       .show = [lines](int index, const Ref<Node>& row) { row->At("add_label")->setString(lines[index]); }});
  list->setContentSize({210, height + 2});
  list->setAnchorPoint({0.5, 0});
  list->refresh();
  OpenTip(tip, {.parent = param.parent, .offsetPos = param.offsetPos});
}
