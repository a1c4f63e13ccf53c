/*
 * Runs the page of one special pool, from what it shows to the answer of a draw. A button press
 * goes to StartDraw, which checks price and room, then either sends at once or leaves the draw in
 * playedDraw_ until the box's animation ends. The answer books the draw and posts an event; the
 * page itself repaints through UpdateView, which rebuilds the lists from the shared records.
 * InitView has to come first, as the other methods use its panel and lists.
 */
#include "game/heroes/windows/roster/special_recruit_page.h"

#include <utility>

#include "game/activity/activity_requests.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/heroes/recruit.h"
#include "game/heroes/windows/roster/recruit_draws.h"
#include "game/icons/cost_text.h"
#include "game/icons/hero_icons.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "game/items/items.h"
#include "game/items/price.h"
#include "game/player/config_models.h"
#include "game/tips/hero_tips.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

bool IsClaimed(const SRecruitRecord& event, const ConfigRow& reward) {
  return Holds(event.claimed, reward.intValue("id"));
}

// A step can list several rewards; the icon and its tip show the first. The list must have at
// least one entry.
RewardEntry GetFirstReward(const ConfigRow& reward) {
  const ItemCount first = reward.Parsed("reward", SplitItemRewards).front();
  return {.rewardId = first.id.value_or(0), .rewardCount = first.count, .skin = "reward"};
}

// The window redraws its page and its tabs' red points.
void TellChange() { PostEvent(EVENT_TYPE::e_event_type_commander_recruit_updated); }

}  // namespace

void SpecialRecruitPage::InitView(const Ref<Node>& panel, int poolId) {
  panel_ = panel;
  poolId_ = poolId;
  panel_->setVisible(false);
  panel_->At("wish_label")->setString(tr("loc_recruit_choose_hero"));
  panel_->OnClick([this](const Ref<Node>& button) { OnClick(button); });
  // The exchange empties playedDraw_ before sending, so one waiting draw goes out once. When
  // ClearView has emptied it first, the end of the animation sends nothing.
  panel_->OnAnimationEnd("open", [this] {
    if (playedDraw_) SendDraw(*std::exchange(playedDraw_, {}));
  });
  heroList_ = CreateList(
      panel_->At("slider_hero"),
      {.count = [this] { return Count(heroes_); },
       .file = "item_recruit_wish_hero.ani",
       .show = [this](int index, const Ref<Node>& row) { ShowHero(*heroes_[index], row); },
       .click =
           [this](int index, const Ref<Node>& button) {
             if (button->buttonType() == "choose") {
               ChooseHero(*heroes_[index]);
             } else {
               ShowHeroTips(button, heroes_[index]->intValue("hero_id"));
             }
           },
       .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
  rewardList_ = CreateList(
      panel_->At("slider_reward"),
      {.count = [this] { return Count(rewards_); },
       .file = "item_recruit_progress_reward.ani",
       .show = [this](int index, const Ref<Node>& row) { ShowReward(*rewards_[index], row); },
       .click =
           [this](int index, const Ref<Node>& button) {
             if (button->buttonType() == "claim") {
               RequestSReceuitReward({.recruitId = poolId_, .id = rewards_[index]->intValue("id")}, TellChange);
             } else {
               ShowRewardItemView(button, GetFirstReward(*rewards_[index]));
             }
           },
       .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
}

void SpecialRecruitPage::UpdateView(bool skipAnimation, bool isPush) {
  skipAnimation_ = skipAnimation;
  panel_->setVisible(true);
  if (isPush) panel_->playAnimation("Push");
  Show();
}

void SpecialRecruitPage::ClearView() {
  // Leaving the page while the box opens cancels the draw. It hasn't been sent, so it costs
  // nothing.
  playedDraw_.reset();
  panel_->setVisible(false);
}

// ---- What it shows ----

void SpecialRecruitPage::Show() {
  const auto event = GetSRecruitInfo(poolId_);
  const auto pool = TD.getTable("ct_hero_recruit").row(poolId_);
  heroes_ = GetSRecruitHeroes(poolId_);
  // The steps belong to a round. Without an event there are none, progress reads 0 and no draw is
  // free.
  rewards_ = event ? GetSRecruitProgress(poolId_, event->round) : std::vector<Ref<ConfigRow>>();
  heroList_->refresh();
  rewardList_->refresh();
  panel_->At("progress_label")->setString(tr("loc_recruit_draws", {event ? event->progress : 0}));
  for (const auto& [name, type] : {std::pair{"one", RecruitType::single}, {"ten", RecruitType::ten}}) {
    const Ref<Node> button = ButtonAt(panel_, name);
    // Hiding both buttons is what lets StartDraw read the pool's row without a test.
    ShowButton(button, static_cast<bool>(pool));
    if (!pool) continue;
    // The free draw is for a single one; ten show their price even then.
    const bool isFree = type == RecruitType::single && event && event->isFree;
    const RecruitCost cost = GetRecruitCost(*pool, type);
    SetButtonLook(button, isFree ? "green_xc1" : "yellow_xc1");
    SetButtonText(button, isFree ? tr("loc_commander_recruit_free")
                                 : GetResShowTxt2(cost.itemId, static_cast<double>(cost.requireNum)));
    GetButtonMark(button)->setVisible(isFree);
  }
}

void SpecialRecruitPage::ShowHero(const ConfigRow& hero, const Ref<Node>& row) {
  const std::int64_t modelId = hero.intValue("hero_id");
  const auto record = UpdateRecruitBuyNum(poolId_);
  const auto model = GetHeroCfgById(modelId);
  ShowHeroHeadIcon(
      row->At("icon_anim"), {.heroModelId = modelId, .star = model ? model->int32Value("init_star") : 0, .level = 1});
  row->At("name_label")->setString(Local::GetCommanderName(modelId));
  SetButtonLook(ButtonAt(row, "choose"), record && record->hopeModelId == modelId ? "select" : "ordinary");
}

// event needs no test: Show leaves rewards_ empty without one, so there is no row to draw. This
// member hides the free function of the same name, which is why SendDraw writes ::ShowReward.
void SpecialRecruitPage::ShowReward(const ConfigRow& reward, const Ref<Node>& row) {
  const auto event = GetSRecruitInfo(poolId_);
  const bool isClaimed = IsClaimed(*event, reward), isReached = event->progress >= reward.intValue("times");
  RewardEntry entry = GetFirstReward(reward);
  if (isClaimed) entry.skin = "collected";
  UpdateRewardIcon(row->At("prop_anim"), entry);
  row->At("number_label")->setString(ToText(reward.intValue("times")));
  // With a step at 20 draws, progress 20 shows the button and 19 doesn't; once claimed, it goes
  // again.
  ShowButton(ButtonAt(row, "claim"), isReached && !isClaimed);
}

// ---- What the player does ----

void SpecialRecruitPage::OnClick(const Ref<Node>& button) {
  if (button->buttonType() == "one") StartDraw(RecruitType::single);
  if (button->buttonType() == "ten") StartDraw(RecruitType::ten);
}

// The checks run before the animation, so a draw that can't be paid or has no room for its heroes
// doesn't open the box. A free single draw skips the price but not the room.
void SpecialRecruitPage::StartDraw(int recruitType) {
  const auto event = GetSRecruitInfo(poolId_);
  const bool isFree = recruitType == RecruitType::single && event && event->isFree;
  const RecruitCost cost = GetRecruitCost(*TD.getTable("ct_hero_recruit").row(poolId_), recruitType);
  if (!isFree && !cost.sufficient) {
    return WarnKey("loc_hero_reborn_item_not_enough", {Local::GetItemName(cost.itemId)});
  }
  if (!HasRoomForHeroes(CountDraws(recruitType))) return;
  if (skipAnimation_) return SendDraw(recruitType);
  // A second press while the box opens replaces the waiting draw instead of adding one.
  playedDraw_ = recruitType;
  panel_->playAnimation("open");
}

void SpecialRecruitPage::SendDraw(int recruitType) {
  const auto event = GetSRecruitInfo(poolId_);
  // Fixed before the request and copied into the answer's callback: by then the records may have
  // changed, and the booking has to fit the draw that was sent.
  const bool isFree = recruitType == RecruitType::single && event && event->isFree;
  const RecruitCost cost = GetRecruitCost(*TD.getTable("ct_hero_recruit").row(poolId_), recruitType);
  RequestSRecruitStart({.id = poolId_, .recruitType = recruitType}, [=](const RecruitReply& reply) {
    if (reply.recruitInfo) UpdateRecruitInfo(reply.recruitInfo);
    if (isFree) {
      // Cleared here so that the repaint doesn't offer the free draw again before the synced state
      // arrives.
      event->isFree = false;
      TellChange();
    } else {
      Pay({.items = {{cost.itemId, cost.requireNum}}});
    }
    ::ShowReward(reply.award);
    RequestSyncCommanderData(TellChange);  // the event's own state
  });
}

void SpecialRecruitPage::ChooseHero(const ConfigRow& hero) {
  const std::int64_t modelId = hero.intValue("hero_id");
  // The pool is copied, so the answer doesn't need the page. The wish changes here, not at the
  // press.
  RequestSReceuitHero({.recruitId = poolId_, .heroModelId = modelId}, [pool = poolId_, modelId] {
    if (const auto record = UpdateRecruitBuyNum(pool)) record->hopeModelId = modelId;
    TellChange();
  });
}
