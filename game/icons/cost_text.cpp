/*
 * Builds rich text for prices and rewards out of a picture tag, a colour that tells whether the
 * player can pay, and the amount. The cost texts share helpers for picture and colour, while the
 * button price compares the stock itself and has its own colours. Of a reward string, just the
 * first entry is used.
 */
#include "game/icons/cost_text.h"

#include <map>

#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/platform.h"

namespace {

// IDs from here on are items, with a row and a stock of their own; lower ones are resource codes.
constexpr std::int64_t kFirstItem = 101;

std::string PictureTag(std::int64_t costId) { return "{T=" + GetResourcesIconPathByIdx(costId) + "}"; }

// Diamonds and items are compared with what the player has. Other IDs below kFirstItem pass
// without a look at the stock, so their texts keep kEnoughColor; GetButtonPriceTxt does compare
// them.
bool CanPay(std::int64_t costId, double count) {
  if (costId == RESOURCE_CODE::DIAMOND || costId == RESOURCE_CODE::LISTED_DIAMOND)
    return DataPlayer.IsEnoughtDiamond(count);
  return costId < kFirstItem || static_cast<double>(GetItemNum(costId)) >= count;
}

std::string ColorOf(std::int64_t costId, double count) { return CanPay(costId, count) ? kEnoughColor : kShortColor; }

}  // namespace

// The fixed pictures take precedence over the item table. A code below kFirstItem that isn't
// listed, or an item without a row, gives an empty path.
std::string GetResourcesIconPath(std::int64_t costId) {
  switch (costId) {
    case 1: return "rich/btn_consume_11_gold.png";
    case 2: return "rich/btn_consume_11_wood.png";
    case 3: return "rich/btn_consume_11_oil.png";
    case 4: return "rich/btn_consume_11_iron.png";
    case 6: return "rich/btn_consume_12_contribution.png";
    case 11: return "rich/btn_consume_11_diamond.png";
    case 12: return "rich/btn_consume_12_munition.png";
    case ITEM_TYPES::item_sss_point: return "rich/btn_consume_12_integral_sss.png";
    case 161040001: return "rich/btn_consume_12_convert.png";
    case 161340004: return "rich/icon_lollipop_12.png";
    case ITEM_TYPES::item_dice: return "rich/btn_consume_12_millionaire_dice.png";
    case 161340010: return "rich/icon_nday1_currency_12.png";
    default: break;
  }
  const auto item = costId >= kFirstItem ? GetItemById(costId) : Ref<ConfigRow>();
  return item ? item->strValue("rich_icon") : "";
}

std::string GetResourcesIconPathByIdx(std::int64_t costId) {
  // Diamonds have two codes, and their picture is looked up under the listed one.
  return GetResourcesIconPath(costId == RESOURCE_CODE::DIAMOND ? RESOURCE_CODE::LISTED_DIAMOND : costId);
}

std::string GetResourcesSkinName(int resType) {
  constexpr const char* kSkins[] = {"", "gold", "wood", "oil", "iron"};
  // Entry 0 is a filler that lets the type serve as index: 2 gives "wood", 5 gives an empty name.
  return resType >= 1 && resType <= 4 ? kSkins[resType] : "";
}

std::string GetResShowTxt2(std::int64_t costId, double count) {
  return PictureTag(costId) + ColorOf(costId, count) + ToText(count);
}

// Differs from GetResShowTxt2 in the "x" alone: an amount of 5 reads "x5" after the picture.
std::string GetResShowTxt3(std::int64_t costId, double count) {
  return PictureTag(costId) + ColorOf(costId, count) + "x" + ToText(count);
}

std::string GetResShowTxtColor(std::int64_t costId, double count) { return ColorOf(costId, count) + ToText(count); }

std::string GetButtonPriceTxt(int resType, double count) {
  // A stock equal to the price is enough and gives white; anything less gives the reddish colour.
  return PictureTag(resType) + (GetPlayerResource(resType) >= count ? "{C=#FFFFFF}" : "{C=#FF6D5A}") + ToText(count);
}

std::string GetResShowTxt(const std::string& reward) {
  // Later entries of the reward are ignored, and a missing ID or count is taken as 0.
  const ItemCount parts = SplitItemRewards(reward).front();
  return PictureTag(parts.id.value_or(0)) + "x" +
         GlobleFunc.FormatThousand(static_cast<double>(parts.count.value_or(0)));
}

// Just the five IDs below have a text; for any other the result is empty. The key is returned
// untranslated, with the count beside it, so the caller has to put the two together.
std::optional<ItemResShowText> GetItemResShowTxt(const std::string& reward) {
  static const std::map<std::int64_t, const char*> kKeys = {
      {120110005, "loc_card_build_daily_reward"},
      {180140005, "loc_card_queue_daily_reward"},
      {140640001, "loc_card_train_daily_reward"},
      {160830001, "loc_card_subscribe_daily_reward"},
      {120310005, "loc_card_exercise_daily_reward"}};
  const ItemCount parts = SplitItemRewards(reward).front();
  const auto key = kKeys.find(parts.id.value_or(0));
  if (key == kKeys.end()) return {};
  return ItemResShowText{key->second, static_cast<double>(parts.count.value_or(0))};
}
