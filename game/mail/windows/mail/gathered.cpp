/*
 * Fills the page of hauls gathered on the shared maps and lets the player fetch them. An award
 * with items makes a haul a box, and that choice settles its skin, its config table, its icon and
 * what its strip shows. A tap leads from ClaimGathered through the resource check to the request,
 * and the answer reaches TakeGathered, which marks the record and posts the event before it shows
 * the goods. The list's handlers share the entry and look up the report by its index when they
 * run.
 */
#include "game/mail/windows/mail/gathered.h"

#include "game/common/controls/list.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/timeutils.h"
#include "game/items/award.h"
#include "game/mail/windows/mail/mail_rewards.h"
#include "game/panels/reward_strip.h"
#include "game/player/resources.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_requests.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

bool HoldsItems(const SLGReportRecord& report) { return report.award && !report.award->items.empty(); }

// Only the first resource gathered at a point counts; null for boxes.
const AwardResource* GetResource(const SLGReportRecord& report) {
  // The pointer leads into the award's own list, so it must not outlive the award. ClaimGathered
  // copies the type and count before it asks.
  if (!report.award || HoldsItems(report) || report.award->resources.empty()) return nullptr;
  return &report.award->resources.front();
}

void ShowPlace(const Ref<Node>& row, const SLGReportRecord& report) {
  // The same cfgId is looked up in one of two tables, so the box test has to come first. Without a
  // config row the model is hidden and the name stays empty.
  const bool isBox = HoldsItems(report);
  const Ref<ConfigRow> place = isBox ? RadarGetBoxCfg(report.cfgId) : GetSLGResourceCfgById(report.cfgId);
  const Ref<Node> model = row->At("model"), name = row->At("name_label");
  model->setVisible(static_cast<bool>(place));
  name->setString("");
  if (!place) return;
  model->changeFile(place->strValue(isBox ? "ani" : "model"));
  model->playLoop("ui_build_ui1");
  model->At("lv_label")->setString("");
  name->setString(isBox ? tr(place->strValue("name")) : tr(place->strValue("name"), {place->intValue("level")}));
}

void TakeGathered(std::int64_t reportId, const Ref<Award>& award) {
  // The record is sought again by its id, as the list may have changed while the request ran; if
  // it is gone, only the marking is skipped.
  if (const auto report = FindRecord(gSLGData.resourceReport, reportId)) report->claimed = true;
  PostEvent(EVENT_TYPE::e_event_mail_data_modify);
  if (!award || !award->HasGoods()) return;
  ShowReward(award);
  HandleRewardData(award);
}

void ShowGathered(const SLGReportRecord& report, const Ref<Node>& row) {
  static constexpr const char* kIcons[] = {"gold", "wood", "oil", "iron", "diamond"};
  row->setSkin(HoldsItems(report) ? "prop" : "resource");
  const Ref<Node> button = ButtonAt(row, "lingqu");
  SetButtonLook(button, report.claimed ? "receive" : "ordinary");
  SetButtonText(button, tr("loc_guild_gift_get"));
  row->At("claimed_label")->setString(tr("loc_shop_item_name_month_card_reward_got"));
  row->At("time_label")->setString(timeutils::FormatDateAndTime(timeutils::TimeStampToDate(report.time / 1000)));
  const TilePoint point = report.point.value_or(TilePoint());
  row->At("coordinate_label")->setString("x:" + ToText(point.x) + " y:" + ToText(point.y));
  ShowPlace(row, report);

  const AwardResource* resource = GetResource(report);
  const Ref<Node> icon = row->At("res_icon"), amount = row->At("number_label");
  // The type is an index into kIcons: 0 shows gold, 4 shows diamond, and 5 hides the icon while
  // the amount still shows.
  icon->setVisible(resource && resource->type >= 0 && resource->type < std::ssize(kIcons));
  if (icon->isVisible()) icon->setSkin(kIcons[resource->type]);
  amount->setString(resource ? "X " + GlobleFunc.FormatThousand(static_cast<double>(resource->count)) : "");

  RewardStripParam items{.file = "btn_package_prop_scaling7.ani", .width = 55};
  if (HoldsItems(report)) {
    for (const ItemRecord& item : report.award->items) {
      items.rewards.push_back({.rewardId = item.itemId, .rewardCount = item.count});
    }
  }
  ShowRewardStrip(row->At("slider"), std::move(items));
}

void ClaimGathered(const SLGReportRecord& report) {
  if (report.claimed) return;
  std::vector<AwardResource> resources;
  if (const AwardResource* resource = GetResource(report)) {
    // A type without a code is passed as 0. A box passes an empty list.
    resources = {{GetResourceCode(resource->type).value_or(0), resource->count}};
  }
  // Captures the id alone, because the callback may run after the report reference has ended.
  CheckRewardResIsOver(resources, [reportId = report.reportId] {
    RequestSLGReportReward(reportId, false, [reportId](const Ref<Award>& award) { TakeGathered(reportId, award); });
  });
}

}  // namespace

Ref<GUIScrollSlider> RefreshSLGResMailInfo(const Ref<Node>& root, const Ref<SLGReportEntry>& entry) {
  root->setSkin("slg");
  root->At("title_label")->setString(tr("loc_slg_resource_report_1"));
  return ShowList(
      root->At("slider_slg"),
      {.count = [entry] { return Count(entry->resourceReports); },
       .file = "slg_mail_resource_report_res.ani",
       .heights = {74},
       .show = [entry](int index, const Ref<Node>& row) { ShowGathered(*entry->resourceReports.at(index), row); },
       .click =
           [entry](int index, const Ref<Node>& button) {
             if (button->buttonType() == "lingqu") ClaimGathered(*entry->resourceReports.at(index));
           }});
}
