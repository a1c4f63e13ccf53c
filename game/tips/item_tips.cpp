/*
 * Opens the tip of an item, with a layout that depends on its kind: a skin's bonuses, a hero's
 * card for fragments, or the plain description. A box also gets a scrolling grid of its contents,
 * for which the background grows and the head moves up. A tap on an entry opens the hero's tip or
 * goes through ShowRewardItemView, which sends low ids to the resource tip and the others back to
 * ShowItemTips, so a box inside a box can be opened in turn.
 */
#include "game/tips/item_tips.h"

#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/texture_pool.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/heroes/hero_skins.h"
#include "game/icons/hero_icons.h"
#include "game/icons/item_icon.h"
#include "game/icons/quality.h"
#include "game/icons/reward_box.h"
#include "game/items/award.h"
#include "game/items/bag.h"
#include "game/player/config_models.h"
#include "game/tips/hero_tips.h"
#include "game/tips/resource_tips.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"

namespace {

// Also the number of columns in the list, so that CountRows and the grid agree.
constexpr int kInRow = 5;
// Ids below this are resources and have a tip of their own.
constexpr std::int64_t kFirstItem = 100;

// Rounds up: 5 entries take one row, 6 take two, none take none.
int CountRows(const std::vector<RewardBoxEntry>& entries) { return (Count(entries) + kInRow - 1) / kInRow; }

// ---- The tip's own content, by the kind of the item ----

Ref<Node> MakeSkinTip(const ConfigRow& item) {
  const Ref<Node> tip = Node::createNodeFromFile("tips_common_prop_battlefield_skin.ani");
  tip->At("activation_label")->setString(tr("loc_hero_skin_activate_addition"));
  tip->At("add_label")->setString(tr("loc_hero_skin_wear_addition"));
  const auto skin = GetHeroSkinCfgById(item.intValue("item_para1"));
  std::vector<AttrDisplayEntry> attributes;
  if (skin) {
    CommanderTexPool.ShowFrame(tip->At("image_icon"), skin->strValue("res_ui_small"));
    const auto& levels = GetSkinLevelCfg(skin->intValue("id"));
    // Shows the bonuses at the level of the last row in the skin's table, or at level 1 when the
    // table is empty.
    attributes = GetHeroCurSkinAttr(skin, levels.empty() ? 1 : levels.back()->int32Value("level"));
  }
  constexpr const char* kPairs[][2] = {{"hp_label", "hp_num"}, {"damage_label", "damage_num"}, {"add_name", "add_num"}};
  for (std::size_t i = 0; i < std::size(kPairs); ++i) {
    const bool isEmpty = attributes.empty();
    // There are three pairs of labels: with two attributes the third keeps what the layout has,
    // and a fourth attribute would not be shown.
    if (!isEmpty && i >= attributes.size()) break;
    // When there is no bonus, the first line of each section says so.
    tip->At(kPairs[i][0])->setString(!isEmpty ? attributes[i].title : i == 1 ? "" : tr("loc_recommend_label3_7"));
    tip->At(kPairs[i][1])->setString(isEmpty ? "" : attributes[i].valueStr);
  }
  return tip;
}

Ref<Node> MakeItemTip(const ConfigRow& item) {
  const Ref<Node> tip = Node::createNodeFromFile("tips_item.ani");
  const auto hero =
      item.intValue("item_effect") == ItemUseType::kOneHeroFragments
          ? GetHeroCfgById(item.intValue("item_para1"))
          : Ref<ConfigRow>();
  tip->playAnimation(hero ? "hero" : "item");
  // Fragments whose hero is not in the configuration get the plain form as well.
  if (!hero) return tip;
  const HeroTipState state = GetFullHeroTipState(hero);
  UpdateHeroTipBody(tip, state);
  tip->OnClick([tip = tip.get(), state](const Ref<Node>& button) {
    if (button->buttonType() == "skill") ShowHeroTipSkill(*tip, state, GetButtonNumber(*button));
  });
  return tip;
}

std::string GetDescription(const ConfigRow& item, std::int64_t itemId) {
  constexpr int kGift = 4;
  if (item.intValue("item_para4") != kGift) return Local::GetItemDesc(itemId);
  // A missing constant counts as 0 hours. A value of 24 is written as 24:00:00.
  const double hours = GetCorpsConstValue(CORPS_CONST_KEY::gift_expire_time).value_or(0);
  return Local::GetItemDesc(itemId, {item.intValue("item_para1"), ToText(hours) + ":00:00"});
}

// "res" makes room for a box's contents, and may hold what stands above them.
Ref<Node> GetHeadPart(const Ref<Node>& tip, const std::string& name) {
  const Ref<Node> inside = tip->Find("res/" + name);
  return inside ? inside : tip->At(name);
}

// ---- The contents of a box ----

void ShowEntry(const Ref<Node>& slot, const RewardBoxEntry& entry) {
  slot->At("name_label")->setVisible(false);
  slot->setSkin(entry.hero ? "hero" : "prop");
  if (entry.hero) {
    ShowHeroHeadIcon(slot->At("item_hero"), *entry.hero);
  } else {
    // A copy, so that the skin for the icon does not reach the entry that a tap passes on. An
    // entry without a hero must have a reward.
    RewardEntry reward = *entry.reward;
    reward.skin = "reward";
    UpdateRewardIcon(slot->At("item_prop"), reward);
  }
  // Holds its own copy of the entry, because a tap comes after ShowEntry has returned.
  slot->OnClick([entry](const Ref<Node>& button) {
    if (entry.hero) {
      ShowHeroTips(button, entry.hero->heroModelId.value_or(0));
    } else {
      ShowRewardItemView(button, *entry.reward);
    }
  });
}

}  // namespace

void ShowItemTips(const Ref<Node>& anchor, std::int64_t itemId, std::optional<std::int64_t> count) {
  const auto row = GetItemById(itemId);
  if (!row) return;
  const ConfigRow& item = *row;
  const auto effect = item.intValue("item_effect");
  const bool isBox = effect == ItemUseType::kChoiceBox || effect == ItemUseType::kRandomBox;
  const Ref<Node> tip = item.strValue("item_type") == "hero_skin_shard" ? MakeSkinTip(item) : MakeItemTip(item);
  UpdateItemIcon(GetHeadPart(tip, "itemAnim"), {.row = row, .count = count});
  tip->setSkin(GetItemQualityBgSkinName(item.int32Value("item_quality")));
  GetHeadPart(tip, "name_label")->setString(Local::GetItemName(itemId));
  GetHeadPart(tip, "descLabel")->setString(GetDescription(item, itemId));

  const Ref<Node> background = tip->At("tips_bg");
  std::vector<RewardBoxEntry> contents;
  if (isBox) {
    contents = GetRewardBoxCfg(static_cast<int>(effect), item.intValue("item_para1"));
    // One row gives a height of 128 and two give 186; from three on it stays at 200 and the list
    // scrolls.
    background->setContentSize({background->getContentSize().width, std::min(70.0 + 58 * CountRows(contents), 200.0)});
  }
  // A box is held by its top edge and other items by their bottom edge, in keeping with the edges
  // given to OpenTip below.
  background->setAnchorPoint({1, isBox ? 1.0 : 0.0});
  // Called for other items too: with nothing in the list it hides the grid's area.
  updateRewardTipsLsit(tip, contents);
  OpenTip(tip, {.parent = anchor,
                .background = background,
                .edges = {{TipEdge::JumpRight}, {isBox ? TipEdge::BottomSafe : TipEdge::Top}},
                .levels = 3,
                .isKeepOpen = true});
}

void ShowRewardItemView(const Ref<Node>& anchor, const RewardEntry& entry) {
  if (entry.rewardId < kFirstItem) {
    ShowResourceTips(anchor, static_cast<int>(entry.rewardId), static_cast<double>(entry.rewardCount.value_or(0)));
  } else {
    ShowItemTips(anchor, entry.rewardId, entry.rewardCount);
  }
}

void updateRewardTipsLsit(const Ref<Node>& tip, const std::vector<RewardBoxEntry>& entries) {
  constexpr int kWithoutScrolling = 2;
  const Ref<Node> area = tip->Find("slider");
  if (!area) return;
  const int rows = CountRows(entries);
  area->setVisible(rows > 0);
  if (rows == 0) return;
  // One row lifts by 58, two by 116, three or more by 134.
  const double lift = std::min(rows * 58.0, 134.0);
  // Adds to the present position, so a tip should be filled once: a second call with entries would
  // lift it again.
  for (const Ref<Node>& node : {tip->At("res"), area}) node->setPositionY(node->getPosition().y + lift);
  area->removeAllChildren();
  // The list asks for its count and cells later, so the closures keep copies and not references to
  // the caller's entries.
  const auto list = CreateList(
      area, {.count = [count = Count(entries)] { return count; },
             .file = "package_prop_1_5line_tips.ani",
             .heights = {50},
             .columns = kInRow,
             .cell = "item",
             .show = [entries](int index, const Ref<Node>& slot) { ShowEntry(slot, entries[index]); }});
  list->setScrollEnabled(rows > kWithoutScrolling);
  list->refresh();
}
