/*
 * Shows what a mail brings as one scrolling list and starts the claiming of it. The award keeps
 * resources, items and heroes in three vectors; FindReward turns a position in the list into a
 * place in one of them. Both the drawing and the tips go through it, so a tap explains the icon
 * that was drawn there. ClaimReward passes the mail's resources through CheckRewardResIsOver,
 * which runs the claim at once or leaves it to a dialog.
 */
#include "game/mail/windows/mail/mail_rewards.h"

#include <map>
#include <utility>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/heroes/data_hero.h"
#include "game/icons/hero_icons.h"
#include "game/icons/item_icon.h"
#include "game/items/items.h"
#include "game/mail/data_mail.h"
#include "game/mail/mail_texts.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "game/tips/hero_tips.h"
#include "game/tips/item_tips.h"
#include "game/tips/resource_tips.h"
#include "host/ui/window.h"

namespace {

// In the order in which they are listed: resources, items, heroes. The index is that within the kind.
struct RewardPlace {
  enum Kind { kResource, kItem, kHero } kind;
  std::size_t index;
};
// Walks the kinds in turn, taking off the size of the ones passed. With 2 resources and 3 items,
// index 4 becomes 2 and is the third item, while index 5 becomes 3, isn't below 3 and gives hero
// 0. Heroes aren't checked, so the index must be below the sum of the three sizes.
RewardPlace FindReward(const Award& award, std::size_t index) {
  if (index < award.resources.size()) return {RewardPlace::kResource, index};
  index -= award.resources.size();
  if (index < award.items.size()) return {RewardPlace::kItem, index};
  return {RewardPlace::kHero, index - award.items.size()};
}

void refreshRewardItemData(const Ref<Node>& item, const Award& award, const RewardPlace& place) {
  constexpr double kThingScale = 0.82, kHeroScale = 0.75;
  const bool isHero = place.kind == RewardPlace::kHero;
  item->changeFile(isHero ? "popup_consume_material_hero_small_card_item.ani" : "ui_package_prop.ani");
  item->setScale(isHero ? kHeroScale : kThingScale);
  if (isHero) {
    const HeroRecord& hero = *award.heroes[place.index];
    ShowHeroHeadIcon(item, {.heroModelId = hero.modelId, .star = hero.star, .level = 1});
    item->At("number_label")->setVisible(false);
  } else if (place.kind == RewardPlace::kItem) {
    const ItemRecord& given = award.items[place.index];
    UpdateItemIcon(item, {.row = GetItemById(given.itemId), .count = given.count}, false, "reward");
  } else {
    const AwardResource& resource = award.resources[place.index];
    UpdateResourcesIcon(item, resource.type, static_cast<double>(resource.count));
  }
}

void ShowRewardTip(const Ref<Node>& item, const Award& award, const RewardPlace& place) {
  if (place.kind == RewardPlace::kHero) {
    ShowHeroTips(item, award.heroes[place.index]->modelId, award.heroes[place.index]);
  } else if (place.kind == RewardPlace::kItem) {
    ShowItemTips(item, award.items[place.index].itemId);
  } else {
    const AwardResource& resource = award.resources[place.index];
    ShowResourceTips(item, resource.type, static_cast<double>(resource.count));
  }
}

}  // namespace

void ShowRewardList(const Ref<Node>& root, const Ref<MailRecord>& mail) {
  const bool isWebGoods = GetMailKind(*mail) == MailKind::webGoods;
  const Ref<Node> card = root->At("card/reward"), buttons = card->At("btn_area"), button = ButtonAt(root, "confirm");
  card->At("title_label")->setString(tr(isWebGoods ? "loc_web_goods_content" : "loc_mail_rewards"));
  const Ref<Node> claimed = buttons->At("collect_label");
  claimed->setString(tr(isWebGoods ? "loc_web_goods_delivered" : "loc_shop_item_name_month_card_reward_got"));
  ShowButton(button, true);
  SetButtonText(button, tr("loc_achievement_claim"));
  const bool isClaimed = mail->awardStatus == MailAwardStatus::claimed;
  buttons->playLoop(isClaimed ? "collect" : "confirm");
  // Grey goes with the same WaitsForLink test that makes ClaimReward warn instead of claiming. A
  // claimed mail keeps the green look.
  SetButtonLook(button, !isClaimed && WaitsForLink(*mail) ? "grey0" : "green0");

  const auto show = [mail](int index, const Ref<Node>& cell) {
    refreshRewardItemData(cell->At("item1"), mail->award, FindReward(mail->award, index));
  };
  const Ref<Node> area = root->At("slider");
  area->setVisible(true);
  const auto list = ShowList(
      area,
      {.count = [mail] { return Count(mail->award.resources) + Count(mail->award.items) + Count(mail->award.heroes); },
       .file = "btn_package_prop_scaling8.ani",
       .heights = {38},
       .show = show,
       .click =
           [mail](int index, const Ref<Node>& pressed) {
             if (pressed->buttonType() != "item") return;
             // Find may come back empty, and then the tip is attached to the button's parent
             // itself.
             const Ref<Node> around = pressed->getParent(), item = around->Find("item1");
             ShowRewardTip(item ? item : around, mail->award, FindReward(mail->award, index));
           },
       .direction = GetReadingDirection()});
  list->jumpToRow(0);
}

// A mail that isn't waiting is passed over silently; one that needs a link gets a warning.
void ClaimReward(int mailType, const MailRecord& mail) {
  if (mail.awardStatus != MailAwardStatus::waiting) return;
  if (WaitsForLink(mail)) return WarnKey("loc_mail_rewards_tips");
  // The type and the id are copied, because the callback may run later from the dialog, when the
  // mail reference may no longer hold.
  CheckRewardResIsOver(mail.award.resources, [mailType, id = mail.mailId] {
    OptMail(mailType, MailOperation::claim, id);
  });
}

void CheckRewardResIsOver(const std::vector<AwardResource>& resources, std::function<void()> callback) {
  // Sums by type, since one type may come in several entries. With 900 in a store for 1000, two
  // entries of 60 give 960 and then 1020, so the second one sets isOver.
  std::map<int, double> sums;
  bool isOver = false;
  for (const AwardResource& resource : resources) {
    // Types outside the range from GOLD to IRON are left out of the check.
    if (resource.type < RESOURCE_CODE::GOLD || resource.type > RESOURCE_CODE::IRON) continue;
    const double sum = sums[resource.type] += static_cast<double>(resource.count);
    // Filling a store exactly to its maximum doesn't count as over.
    isOver = isOver || GetPlayerResource(resource.type) + sum > GetPlayerMaxResource(resource.type);
  }
  if (!isOver) return callback();
  // The callback is tied to onOK alone, so cancelling leaves the mail unclaimed.
  OpenWindow(ConfirmDialogParam{
      .title = tr("loc_mail_over_limited_title"),
      .content = tr("loc_mail_over_limited_content"),
      .buttons = {tr("loc_confirm"), tr("loc_cancel")},
      .onOK = std::move(callback)});
}
