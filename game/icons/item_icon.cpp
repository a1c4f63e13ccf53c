/*
 * Turns a reward, an item row, a resource code or an amount of experience into a painted icon
 * node. The painters first run Restore on the node, which may still show another entry, then set
 * skin, frame, picture and number, and the marks last. Rewards go by their id either to the item
 * painter or to the resource painter, while resources and both kinds of experience share one plain
 * look. Nothing is kept between calls, so the node holds the whole result. The order of steps
 * counts, because later ones hide or replace parts that earlier ones have shown.
 */
#include "game/icons/item_icon.h"

#include <cmath>

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/texture_pool.h"
#include "game/common/utils.h"
#include "game/icons/cost_text.h"
#include "game/items/award.h"
#include "game/items/bag.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/ui/node.h"

namespace {

constexpr int kGreyFrame = 100;  // and the frame of a quality is this plus the quality
constexpr std::int64_t kFirstItem = 100;

// The colour goes in front of the number as part of the string, so the label's own colour isn't
// touched.
std::string CountText(double count, bool isRed) {
  return (isRed ? kIconShortColor : kEnoughColor) + GlobleFunc.FormatThousand(count);
}

void SetShownText(const Ref<Node>& label, const std::string& text) {
  label->setVisible(true);
  label->setString(text);
}

// A list reuses the icon for other entries, and the painters only set what an entry has.
void Restore(const Ref<Node>& icon) {
  // Has to come before any painting, as it would undo what is already set. A part that a painter
  // starts to change belongs in this list too, or its old state shows up on the next entry.
  icon->RestoreChildren({"baseIcon", "resIcon", "amount", "info", "infoLabel", "lv", "lv_label", "collect_label", "new",
                         "wenzi", "reddot", "hero", "progress"});
  for (const char* part : {"lv", "progress"}) {  // few entries have them, and not every layout hides them
    if (const auto node = icon->getChildByName(part)) node->setVisible(false);
  }
}

// For looks without badges. ShowHeroMark and ShowStatus make the opposite choice for single marks,
// so a painter that wants one of them back sets it after this call.
void HideMarks(const Ref<Node>& icon) {
  for (const char* mark : {"info", "new", "reddot", "hero"}) icon->At(mark)->setVisible(false);
}

// ---- Parts of an item's icon ----

void ShowBadge(const Ref<Node>& icon, const ConfigRow& item) {
  enum Rule { kNone = 0, kAmount = 1, kDuration = 2, kExperience = 3, kGift = 4, kEliteBox = 5 };
  const Ref<Node> label = icon->At("infoLabel");
  const auto rule = item.intValue("item_para4");
  icon->At("info")->setVisible(rule != kNone && rule != kGift);
  icon->At("lv")->setVisible(false);
  switch (rule) {
    case kAmount: label->setString(GlobleFunc.FormatThousand(item.doubleValue("item_para1"))); break;
    case kDuration:
      label->setString(Local::FormatRestTime(item.intValue("item_para3"), Local::SEC, Local::LONG));
      break;
    case kExperience:
      label->setString(GlobleFunc.FormatThousand(item.doubleValue("item_para1")) + tr("loc_item_title_exp"));
      break;
    case kEliteBox: label->setString(tr("loc_hero_level", {item.intValue("item_para3")})); break;
    default: break;
  }
}

// Both marks are set on each call, so at most one is visible and any other status, such as 0,
// hides both.
void ShowStatus(const Ref<Node>& icon, int status) {
  constexpr int kRedPoint = 1, kNew = 2;
  icon->At("reddot")->setVisible(status == kRedPoint);
  icon->At("new")->setVisible(status == kNew);
  if (status == kNew) icon->At("wenzi")->setString(tr("loc_base_upgrade_new"));
}

// How many of a hero's fragments the player has, and how many he needs.
void ShowProgress(const Ref<Node>& icon, std::int64_t held, double wanted) {
  constexpr double kBarWidth = 46;
  constexpr std::uint32_t kIncomplete = 0xd94b4b, kComplete = 0x56a92e;
  // Config numbers arrive as doubles. Rounding down first lets the text and the bar use the same
  // whole number: 10.5 counts as 10 in both.
  const double needed = std::floor(wanted);
  const double share = GetShare(static_cast<double>(held), needed);
  icon->At("progress")->setVisible(true);
  // The fraction replaces the plain count, so this must run after the caller has set the amount's
  // visibility.
  icon->At("amount")->setVisible(false);
  icon->At("progress_label")->setString(ToText(held) + "/" + ToText(needed));
  const Ref<Node> bar = icon->At("progress_bar");
  ShowBar(bar, kBarWidth, share);
  // A surplus counts as complete too, since only a share below 1 gets the incomplete colour.
  bar->setColor(share < 1 ? kIncomplete : kComplete);
}

void ShowHeroMark(const Ref<Node>& icon) {
  const Ref<Node> hero = icon->At("hero");
  hero->setVisible(true);
  // The stars may stand in the mark or beside it.
  for (const char* part : {"star_di", "star_anim1", "star_anim2", "star_anim3", "star_anim4", "star_anim5"}) {
    // Both places are searched for each part, and a part that is found in neither is skipped. The
    // pointers only borrow the nodes, which the two references keep alive during the loop.
    for (const Node* place : {icon.get(), hero.get()}) {
      if (const auto star = place->Find(part)) star->setVisible(false);
    }
  }
}

// Codes 12 and 13 share one picture. An empty result means that there is none, and callers have to
// expect it.
std::string GetBagPicture(int resType) {
  switch (resType) {
    case 1: return "ui_package/pack_icon_gold.png";
    case 2: return "ui_package/pack_icon_wood.png";
    case 3: return "ui_package/pack_icon_oil.png";
    case 4: return "ui_package/pack_icon_iron.png";
    case 6: return "ui_package/pack_icon_corps_contribution.png";
    case 7: return "ui_package/pack_icon_integral_kvk.png";
    case 11: return "ui_package/pack_icon_diamond.png";
    case 12:
    case 13: return "ui_package/pack_icon_munition.png";
    default: return "";
  }
}

// The look that resources and experience share.
void ShowPlainIcon(const Ref<Node>& icon, const std::string& picture) {
  Restore(icon);
  icon->setSkin("reward");
  icon->At("baseIcon")->changeTextureName("ui_package/pack_dikuang2.png");
  // Without a picture the node keeps the one that Restore left there.
  if (!picture.empty()) icon->At("resIcon")->changeTextureName(picture);
  HideMarks(icon);
}

}  // namespace

std::string UpdateRewardIcon(const Ref<Node>& icon, const RewardEntry& entry) {
  // Ids below 100 are resource codes and 100 is the first item. An absent count becomes 0 for a
  // resource, which hides the number; for an item it is passed on as absent, so that an item with
  // a count of 0 still shows it.
  if (entry.rewardId < kFirstItem) {
    return UpdateResourcesIcon(
        icon, static_cast<int>(entry.rewardId), static_cast<double>(entry.rewardCount.value_or(0)));
  }
  UpdateItemIcon(icon, {.row = GetItemById(entry.rewardId), .count = entry.rewardCount}, entry.withStatus, entry.skin);
  return Local::GetItemName(entry.rewardId);
}

void UpdateItemIcon(const Ref<Node>& icon, const ItemIconData& data, bool withStatus, const std::string& skin,
                    bool withProgress) {
  constexpr int kHeroChoice = 16, kWithLevel = 30;
  Restore(icon);
  icon->setSkin(skin.empty() ? "package" : skin);
  // Without a row the icon is left restored and in its skin, with none of the steps below done.
  if (!data.row) return;
  const ConfigRow& item = *data.row;
  // The two skins share the grey frame, but only "collected" also replaces the count with a text.
  const bool isCollected = skin == "collected", isGrey = isCollected || skin == "hui";
  // Quality 3 gives frame 103, and a grey icon gives frame 100 whatever its quality is.
  icon->At("baseIcon")->changeTextureName(kGreyFrame + (isGrey ? 0 : item.int32Value("item_quality")));
  CommanderBGTexPool.ShowFrame(icon->At("resIcon"), item.strValue("item_icon"));

  const Ref<Node> amount = icon->At("amount");
  amount->setVisible(data.count.has_value());
  if (data.count) amount->setString(CountText(static_cast<double>(*data.count), data.countIsRed));
  ShowBadge(icon, item);
  if (isCollected) {
    icon->At("collect_label")->setString(tr("loc_shop_item_name_month_card_reward_got"));
    // Hides the number again that a given count has just made visible.
    amount->setVisible(false);
  }
  // The mark needs both the caller's wish and a positive button_status in the item's row.
  // Otherwise status 0 is passed on, which clears both marks.
  ShowStatus(icon, withStatus && item.intValue("button_status") > 0 ? data.status : 0);

  // This comes last because its branches override the amount and the badge set above.
  const auto effect = item.intValue("item_effect");
  if (effect == kHeroChoice || effect == ItemUseType::kOneHeroFragments || effect == ItemUseType::kHeroCompose) {
    ShowHeroMark(icon);
    // A hero choice never shows progress, even when the caller asks for it. For the other two
    // effects the held number is looked up by data.itemId, not taken from the row, so the caller
    // must fill that field in.
    if (withProgress && effect != kHeroChoice) {
      ShowProgress(icon, GetItemNum(data.itemId), item.doubleValue("item_para2"));
    } else {
      icon->At("progress")->setVisible(false);
    }
  } else if (effect == kWithLevel) {
    // The level takes the place of the badge. ShowBadge has just hidden "lv" and perhaps shown
    // "info", so both are turned round here.
    icon->At("info")->setVisible(false);
    SetShownText(icon->At("lv_label"), tr("loc_hero_level", {item.intValue("item_para3")}));
    icon->At("lv")->setVisible(true);
  } else {
    icon->At("hero")->setVisible(false);
  }
}

std::string UpdateResourcesIcon(const Ref<Node>& icon, int resType, double count, bool countIsRed) {
  ShowPlainIcon(icon, GetBagPicture(resType));
  const Ref<Node> amount = icon->At("amount");
  // The number is only written when it is shown, so 0 and negative counts leave the hidden label
  // alone.
  amount->setVisible(count > 0);
  if (count > 0) amount->setString(CountText(count, countIsRed));
  // The name comes from the table and not from the picture, so a code without a picture can still
  // return one. A code without a row returns an empty name.
  const auto row = TD.getTable("ct_prop").row(resType);
  return row ? tr(row->strValue("prop_name")) : "";
}

std::string UpdateExpIcon(const Ref<Node>& icon, std::int64_t count) {
  ShowPlainIcon(icon, "ui_package/pack_icon_xp.png");
  SetShownText(icon->At("amount"), ToText(count));
  return tr("loc_player_exp");
}

std::string UpdateBattlePassExpIcon(const Ref<Node>& icon, std::int64_t count, const std::string& iconPath) {
  ShowPlainIcon(icon, iconPath.empty() ? "ui_package/pack_icon_battlepass_exp.png" : iconPath);
  SetShownText(icon->At("amount"), ToText(count));
  return tr("loc_battle_pass_exp");
}

// Codes 7 and 13 have a picture when painted as an icon, but are reported here as having none.
std::string GetResourcesIcon(int resType) { return resType == 7 || resType == 13 ? "" : GetBagPicture(resType); }

void UpdateEliteArmyEquipIcon(const Ref<Node>& icon, std::int64_t equipId, int level, bool isShowRedPoint,
                              const std::string& skin) {
  // The levels of one piece lie in consecutive rows, starting with level 1 at equipId itself: id
  // 201 at level 3 reads row 203. Levels therefore count from 1.
  UpdateEquipChipIcon(icon, TD.getTable("ct_equip_elite").row(equipId + level - 1), level, isShowRedPoint, skin);
}

void UpdateEquipChipIcon(const Ref<Node>& icon, const Ref<ConfigRow>& eliteEquipConfig, int level, bool isShowRedPoint,
                         const std::string& skin) {
  Restore(icon);
  icon->setSkin(skin.empty() ? "reward" : skin);
  if (!eliteEquipConfig) return;
  icon->At("baseIcon")->changeTextureName(kGreyFrame + eliteEquipConfig->int32Value("quality"));
  CommanderTexPool.ShowFrame(icon->At("resIcon"), eliteEquipConfig->strValue("icon"));
  SetShownText(icon->At("amount"), tr("loc_hero_level", {level}));
  HideMarks(icon);
  // Must follow HideMarks, which hides the red point along with the others.
  icon->At("reddot")->setVisible(isShowRedPoint);
}
