// What can be drawn from a pool, and what others have drawn from it.
#include <cmath>
#include <map>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/utils.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/recruit.h"
#include "game/heroes/windows/roster/recruit_window.h"
#include "game/icons/hero_icons.h"
#include "game/icons/item_icon.h"
#include "game/icons/quality.h"
#include "game/icons/reward_box.h"
#include "game/items/award.h"
#include "game/player/config_models.h"
#include "game/tips/hero_tips.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"

namespace {

// A row of drops has the slots item1 to item6. BuildPreview cuts its rows to this size and
// ShowPreviewRow fills them.
constexpr int kSlots = 6;
constexpr auto kBroadcastRow = "tips_time_unbox_activity_word.ani";

// An id without a row gets quality 0, so its drop is still listed, below those of any positive
// quality.
int GetQuality(const Ref<ConfigRow>& row, const char* column) { return row ? row->int32Value(column) : 0; }
int GetHeroQuality(std::int64_t modelId) { return GetQuality(GetHeroCfgById(modelId), "quality"); }
int GetItemQuality(std::int64_t itemId) { return GetQuality(GetItemById(itemId), "item_quality"); }

// The id alone tells heroes from items here: 9,999 is looked up as a hero, 10,000 as an item. Only
// items get a count.
std::string DescribeDrawn(const RecruitLogEntry& entry) {
  constexpr std::int64_t kFirstItem = 10'000;
  if (entry.id < kFirstItem) {
    return GetItemQualityColorValue2(GetHeroQuality(entry.id)) + Local::GetCommanderName(entry.id) + " ";
  }
  return GetItemQualityColorValue2(GetItemQuality(entry.id)) + Local::GetItemName(entry.id) + " X" + ToText(entry.num);
}

std::string GetBroadcastText(const RecruitLogEntry& entry) {
  return tr("loc_activity_broadcast", {entry.playerName, DescribeDrawn(entry)});
}

}  // namespace

void WindowHeroesRecruit::CreateLists() {
  // The lists keep no data of their own: their callbacks index pools_, preview_ and broadcast_, so
  // a list needs a refresh after its vector changes.
  tabs_ = CreateList(
      PartAt(root, "slider"),
      {.count = [this] { return Count(pools_); },
       .file = "tag_btn_commander_recruit.ani",
       .heights = {58},
       .show = [this](int index, const Ref<Node>& row) { ShowTab(pools_[index], row); }});
  previewList_ = CreateList(
      previewPage_->At("slider"),
      {.count = [this] { return Count(preview_); },
       .files = {"tips_reward_preview_list_label_name.ani", "prop_hero_1_6line_left_word.ani"},
       .heights = {22, 66},
       .kind = [this](int index) { return preview_[index].drops.empty() ? 0 : 1; },
       .show = [this](int index, const Ref<Node>& row) { ShowPreviewRow(preview_[index], row); }});
  // An unseen row whose label is used to measure a text before the real row is laid out. It has to
  // be made from the same file as the real rows, or the heights won't match.
  measure_ = Node::createNodeFromFile(kBroadcastRow);
  measure_->setVisible(false);
  root->addChild(measure_);
  // Each row is as high as its text.
  broadcastList_ = CreateList(
      PartAt(root, "broadcast_anim/slider"),
      {.count = [this] { return Count(broadcast_); },
       .file = kBroadcastRow,
       .height =
           [this](int index) {
             const Ref<Node> label = measure_->At("desc_label");
             label->setString(GetBroadcastText(broadcast_[index]));
             // Ten units are added and the sum is rounded up: a text 33.2 high gives a row of 44.
             return std::ceil(label->getContentSize().height + 10);
           },
       .kind = [](int index) { return index; },
       .show =
           [this](int index, const Ref<Node>& row) {
             row->At("desc_label")->setString(GetBroadcastText(broadcast_[index]));
           }});
}

// ---- What can be drawn ----

void WindowHeroesRecruit::BuildPreview() {
  // Emptied before the page is checked, so a page without a preview doesn't keep the drops of the
  // last pool.
  preview_.clear();
  dropWeight_ = 0;
  if (!IsBookPage()) return;
  const RecruitDrops drops = GetSRecruitCfgs(selectPoolId_);
  dropWeight_ = drops.totalWeight;
  // Sorted downwards, so the highest quality comes first. Within one quality the drops keep the
  // order of the table.
  std::map<int, std::vector<Ref<ConfigRow>>, std::greater<>> byQuality;
  for (const auto& drop : drops.rows) {
    const std::int64_t id = drop->intValue("drop_prop_id");
    byQuality[drop->intValue("drop_type") == kHeroDrop ? GetHeroQuality(id) : GetItemQuality(id)].push_back(drop);
  }
  for (const auto& [quality, rows] : byQuality) {
    // An entry without drops is a title; the list's kind callback and ShowPreviewRow both tell it
    // by that.
    preview_.push_back({.quality = quality});
    for (std::size_t i = 0; i < rows.size(); ++i) {
      // Also true for the first drop, so that none lands in the title. Eight drops of one quality
      // give a title, a row of six and a row of two.
      if (i % kSlots == 0) preview_.push_back({.quality = quality});
      preview_.back().drops.push_back(rows[i]);
    }
  }
}

void WindowHeroesRecruit::ShowPreviewRow(const PreviewRow& entry, const Ref<Node>& row) {
  if (entry.drops.empty()) {
    row->setSkin(GetHeroQualityBgSkinName(entry.quality));
    row->At("name_label")->setString(tr("loc_commander_recruit_show_title", {GetHeroQualityName(entry.quality)}));
    return;
  }
  for (int i = 0; i < kSlots; ++i) {
    const Ref<Node> slot = row->At("item" + ToText(i + 1));
    slot->setVisible(i < Count(entry.drops));
    if (i >= Count(entry.drops)) continue;
    const ConfigRow& drop = *entry.drops[i];
    const std::int64_t id = drop.intValue("drop_prop_id");
    const bool isHero = drop.intValue("drop_type") == kHeroDrop;
    slot->setSkin(isHero ? "hero" : "prop");
    // The click holds a reference of its own to the drop, so it still works after preview_ has
    // been rebuilt.
    slot->OnClick([this, shown = entry.drops[i]](const Ref<Node>& button) { ShowDropTip(*shown, button); });
    if (isHero) {
      ShowHeroHeadIcon(slot->At("item_hero"), {.heroModelId = id, .star = drop.int32Value("star"), .level = 1});
    } else {
      UpdateRewardIcon(slot->At("item_prop"), {.rewardId = id, .skin = "reward"});
    }
    // The weight is set against the whole pool, not against the drops of the same quality. A share
    // of 0.025 is passed on as 250.
    slot->At("name_label")
        ->setString(FormatProbability(GetShare(drop.doubleValue("drop_weight"), dropWeight_) * 10'000));
  }
}

void WindowHeroesRecruit::ShowDropTip(const ConfigRow& drop, const Ref<Node>& button) {
  const std::int64_t id = drop.intValue("drop_prop_id");
  if (drop.intValue("drop_type") == kHeroDrop) {
    ShowHeroTips(button, id);
  } else {
    // The tip gives the smallest number that the drop can bring.
    ShowRewardItemView(button, {.rewardId = id, .rewardCount = drop.intValue("num_min")});
  }
}

// ---- What others have drawn ----

void WindowHeroesRecruit::UpdateBroadcast() {
  const auto record = GetRecruitInfo(selectPoolId_);
  // A pool without a record empties the list, so the draws of the pool shown before don't stay.
  // CreateLists must have run by now.
  broadcast_ = record ? record->logs : std::vector<RecruitLogEntry>();
  broadcastList_->refresh();
}
