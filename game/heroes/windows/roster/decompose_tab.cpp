// Heroes are turned into items: a base reward for their stars, and what was spent on them.
#include <algorithm>
#include <map>
#include <tuple>
#include <unordered_set>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/hero_growth.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/windows/detail/shard_price.h"
#include "game/heroes/windows/roster/hero_list.h"
#include "game/icons/cost_text.h"
#include "game/icons/hero_icons.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "game/items/price.h"
#include "game/items/resource_check.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "game/slg/data_slg.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/ui/node.h"

namespace {

// Heroes with 1 star have no tick and are picked one by one.
constexpr int kFirstTick = 2, kLastTick = 5;  // the stars that can be picked at once
constexpr int kMaxStar = 5;
constexpr int kHighQuality = 4;  // S and better: the player has to confirm

// Leaves out heroes who are locked, bound by symbiosis, above 5 stars, or in use in the arena
// defence or an SLG troop. Those who fail here are neither listed nor counted.
bool IsDecomposable(const HeroRecord& hero) {
  return !hero.isLock && !hero.symbiosis && hero.star <= kMaxStar && !HeroIsOnHeroArenaDefend(hero.heroId) &&
         !HeroIsInSLGTroop(hero.heroId);
}

// A hero without a config row gets 0, which sorts him first among equal stars and stays below
// kHighQuality.
std::int64_t GetQuality(const HeroRecord& hero) {
  const auto model = GetHeroCfgById(hero.modelId);
  return model ? model->intValue("quality") : 0;
}

// One entry of the preview. If itemId is set, resType has no meaning.
struct DecomposeReward {
  std::int64_t itemId = 0;  // 0: a resource
  int resType = 0;
  std::int64_t count = 0;
};

// What the player agreed to, frozen when he pressed the button. Later picks or a change of the
// option don't reach an order that is waiting for a confirmation or an answer.
struct DecomposeOrder {
  HeroIds heroes;
  bool isUseDiamond = false;  // for a multiple of the base reward
  bool convert = false;       // diamonds pay for what is missing
  Payment payment;
};

// The filtered heroes are in one list and the picked IDs in another, so a pick outlives a change
// of filter. Whatever changes the picks or the option ends in UpdateDecomposeInfo, which works out
// rewards and price from them; DecomposeHero then charges that same price.
class DecomposeTab : public HeroListTab {
 public:
  explicit DecomposeTab(WindowHeroList& window) : HeroListTab(window) {
    root->At("batch_label")->setString(tr("loc_add_material_batch"));
    root->At("preview_label")->setString(tr("loc_decompose_preview"));
    for (int star = kFirstTick; star <= kLastTick; ++star) {
      const Ref<Node> tick = GetTick(star);
      ButtonAt(tick, "xuanze")->SetButton("xuanze");  // IDs are for the window's tabs, whose type is the same
      tick->OnClick([this, star](const Ref<Node>&) { TapStar(star); });
    }
    const Ref<Node> option = root->At("diamond");
    ButtonAt(option, "xuanze")->SetButton("xuanze");
    option->At("btn_label")->setString(tr("loc_use_diamond_double"));
    // The option changes rewards and price but not the heroes, so the list isn't repainted.
    option->OnClick([this](const Ref<Node>&) {
      isUseDiamondDecompose_ = !isUseDiamondDecompose_;
      UpdateDecomposeInfo();
    });
  }

  void OnOpenWindow() override { isUseDiamondDecompose_ = false; }

  // Starts over without picks and ticks, as after a finished order; Refresh keeps both.
  void UpdateUI(bool isKeepPosition) override {
    selectDecomposeHeroList_.clear();
    selectHeroStars_.clear();
    // The list reads decomposeHeroList_ by index, so the heroes are collected before it is
    // refreshed.
    SortDecomposeHeroData();
    UpdateDecomposeHeroList(isKeepPosition);
    UpdateDecomposeInfo();
  }

  void Refresh() override {
    SortDecomposeHeroData();
    UpdateDecomposeInfo();
    UpdateDecomposeHeroList(true);
  }

  // Picks that the new filter hides stay picked and still count, so rewards and price need no
  // update.
  void OnFilter() override {
    SortDecomposeHeroData();
    UpdateDecomposeHeroList(false);
  }

  void OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_use_item_continue_hero_decompose) DecomposeHero();
    if (event.GetEvent() == EVENT_TYPE::e_event_type_use_diamond_continue_hero_decompose) DecomposeHero(true);
  }

  void OnClick(const Ref<Node>& button) override {
    if (button->buttonType() == "queren") DecomposeHero();
  }

 private:
  Ref<Node> GetTick(int star) const { return root->At("star" + ToText(star)); }
  bool IsPicked(std::int64_t heroId) const { return Holds(selectDecomposeHeroList_, heroId); }

  // ---- The heroes ----

  void SortDecomposeHeroData() {
    decomposeHeroList_.clear();
    starHeroNumMap_.clear();
    for (const auto& hero : gHeroData.heroes) {
      const auto model = GetHeroCfgById(hero->modelId);
      if (!model || !IsDecomposable(*hero)) continue;
      // Counted before the filter is applied, while TapStar goes through the filtered list: with
      // ten heroes of 3 stars, four of them passing, the tick says X10 and picks four.
      ++starHeroNumMap_[hero->star];
      if (window.PassesFilter(*model)) decomposeHeroList_.push_back(hero);
    }
    // The weakest come first. The star outweighs the rest, so a hero of 2 stars and quality 4
    // stands before one of 3 stars and quality 1. Full ties keep the order of gHeroData.
    std::ranges::stable_sort(decomposeHeroList_, {}, [](const Ref<HeroRecord>& hero) {
      return std::tuple(hero->star, GetQuality(*hero), hero->level, hero->stage, hero->modelId);
    });
  }

  void UpdateDecomposeHeroList(bool isKeepPosition) {
    // Created when first needed, then reused. Its functions read the members at the time of the
    // call, so refilling the vector and refreshing is enough.
    if (!list_) {
      list_ = CreateList(
          root->At("slider_disintegrate"),
          {.count = [this] { return Count(decomposeHeroList_); },
           .file = "popup_consume_material_hero_card_item_line.ani",
           .heights = {76},
           .columns = 3,
           .cell = "card_anim",
           .show = [this](int i, const Ref<Node>& card) { ShowCard(*decomposeHeroList_[i], card); },
           .click =
               [this](int i, const Ref<Node>& button) {
                 if (button->buttonType() == "card") TapHero(decomposeHeroList_[i]->heroId);
               }});
    }
    // The flag is turned round: refresh is told whether to start over, not whether to stay.
    list_->refresh(!isKeepPosition);
  }

  void ShowCard(const HeroRecord& hero, const Ref<Node>& card) const {
    ShowPlainCard(card, hero, IsPicked(hero.heroId) ? "card_select" : "card");
  }

  // ---- Picking ----

  static bool IsSent(const HeroIds& heroIds) { return IsUnderWay(HeroDecomposeRequest{heroIds}); }
  // Heroes sent to the server stay picked until it answers, or the player picks others.
  void BeginPick() {
    // The ticks go with the picks, or they would claim stars of which nothing is picked any more.
    if (!IsSent(selectDecomposeHeroList_)) return;
    selectDecomposeHeroList_.clear();
    selectHeroStars_.clear();
  }

  void TapHero(std::int64_t heroId) {
    // Checked before BeginPick, so that tapping a hero who is on his way changes nothing.
    if (IsSent({heroId})) return;
    BeginPick();
    IsPicked(heroId) ? DelDecomposeHeroById(heroId) : AddDecomposeHeroById(heroId);
    UpdatePicks();
  }

  void TapStar(int star) {
    BeginPick();
    // erase returns how many it removed: 0 means that the tick was off and is now to be turned on,
    // 1 that it was on and is off already.
    const bool isOn = selectHeroStars_.erase(star) == 0;
    if (isOn) selectHeroStars_.insert(star);
    // Turning a tick off also drops heroes of that star who were picked by hand, as long as the
    // filter lets them through.
    for (const auto& hero : decomposeHeroList_) {
      if (hero->star != star) continue;
      isOn ? AddDecomposeHeroById(hero->heroId) : DelDecomposeHeroById(hero->heroId);
    }
    UpdatePicks();
  }

  void AddDecomposeHeroById(std::int64_t heroId) {
    // Keeps the list free of duplicates, which would count a hero's reward and price twice, as
    // when a tick meets a hero picked by hand.
    if (!IsPicked(heroId) && !IsSent({heroId})) selectDecomposeHeroList_.push_back(heroId);
  }
  // The star's tick isn't touched, so it stays on when one of its heroes is taken out by hand.
  void DelDecomposeHeroById(std::int64_t heroId) { std::erase(selectDecomposeHeroList_, heroId); }

  void UpdatePicks() {
    UpdateDecomposeHeroList(true);
    UpdateDecomposeInfo();
  }

  // ---- What this gives ----

  void UpdateDecomposeInfo() {
    // Has to come first: the ticks, the rewards and the price below are drawn from the picks that
    // remain.
    DropGonePicks();
    for (int star = kFirstTick; star <= kLastTick; ++star) {
      const Ref<Node> tick = GetTick(star);
      tick->At("number_label")->setString("X" + ToText(FindRecord(starHeroNumMap_, star)));
      tick->setSkin(selectHeroStars_.contains(star) ? "activation" : "not_activation");
    }
    root->At("diamond")->setSkin(isUseDiamondDecompose_ ? "activation" : "not_activation");
    // Fills the reward list and the price, which the next two lines show.
    UpdateDecomposeRewardData();
    UpdateDecomposeRewardList();
    root->At("consume_btn/btn_label")->setString(GetButtonPriceTxt(decomposeCostType_, decomposeCostNum_));
  }

  // A star's tick disappears with the last of its heroes.
  void DropGonePicks() {
    const auto isGone = [](std::int64_t heroId) { return !GetHeroDataByHeroId(heroId); };
    // The ticks are looked at only when a pick has gone; otherwise they stay as the player set
    // them.
    if (std::erase_if(selectDecomposeHeroList_, isGone) == 0) return;
    std::erase_if(selectHeroStars_, [this](int star) {
      return std::ranges::none_of(selectDecomposeHeroList_, [star](std::int64_t heroId) {
        // The record is there, as picks without one were erased just above.
        return GetHeroDataByHeroId(heroId)->star == star;
      });
    });
  }

  void UpdateDecomposeRewardData() {
    // Sums up by item and by resource, so two heroes who each return 10 of one item make a single
    // entry of 20.
    HeroItems items;
    std::map<int, std::int64_t> resources;
    decomposeCostNum_ = 0;
    // Without picks the loop sets no type, and the one from the last choice would stay on the
    // button.
    if (selectDecomposeHeroList_.empty()) decomposeCostType_ = RESOURCE_CODE::GOLD;
    for (const std::int64_t heroId : selectDecomposeHeroList_) {
      const HeroDecomposeValue value = GetHeroDecomposeRewards(heroId, isUseDiamondDecompose_);
      // The price is one sum in one resource, so the heroes have to agree on its type; the last
      // one sets it.
      decomposeCostType_ = value.costType;
      decomposeCostNum_ += static_cast<double>(value.costNum);
      for (const auto& [item, count] : value.items) items[item] += count;
      // What was spent on the hero comes on top of the base reward. The diamond option isn't
      // passed on here, so it has no effect on this part.
      const HeroRefund refund = GetResetHeroReward(heroId);
      for (const auto& [item, count] : refund.items) items[item] += count;
      for (const auto& [code, count] : refund.resources) resources[code] += count;
    }
    // Comes after the loop to override the type that the heroes gave, and also holds without
    // picks, when the button shows 0 diamonds.
    if (isUseDiamondDecompose_) decomposeCostType_ = RESOURCE_CODE::DIAMOND;
    decomposeRewardList_.clear();
    for (const auto& [item, count] : items) {
      // Items are listed before resources, and sums of 0 are left out.
      if (count > 0) decomposeRewardList_.push_back({.itemId = item, .count = count});
    }
    for (const auto& [code, count] : resources) {
      // itemId stays 0 here, which is how ShowReward knows a resource.
      if (count > 0) decomposeRewardList_.push_back({.resType = code, .count = count});
    }
  }

  void UpdateDecomposeRewardList() {
    if (!rewards_) {
      rewards_ = CreateList(
          root->At("slider_prop"),
          {.count = [this] { return Count(decomposeRewardList_); },
           .file = "ui_package_prop.ani",
           .show = [this](int i, const Ref<Node>& icon) { ShowReward(decomposeRewardList_[i], icon); },
           .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
    }
    // Other picks give other rewards, so the list starts over instead of keeping its position.
    rewards_->refresh(true);
  }

  static void ShowReward(const DecomposeReward& reward, const Ref<Node>& icon) {
    icon->setSkin("reward");
    if (reward.itemId != 0) {
      UpdateItemIcon(icon, {.row = GetItemById(reward.itemId), .count = reward.count}, false, "reward");
    } else {
      UpdateResourcesIcon(icon, reward.resType, static_cast<double>(reward.count));
    }
  }

  // ---- Doing it ----

  // convert: diamonds pay for what is missing.
  void DecomposeHero(bool convert = false) {
    // Keeps a second click from sending the same order again.
    if (IsSent(selectDecomposeHeroList_)) return;
    // Heroes may have gone since the last repaint. This drops them and works out the price anew,
    // so that the player pays for what is really sent and the records used below exist.
    UpdateDecomposeInfo();
    if (selectDecomposeHeroList_.empty()) {
      return WarnKey("loc_hero_decompose_tips");
    }
    Price price{.resume = {.useDiamond = EVENT_TYPE::e_event_type_use_diamond_continue_hero_decompose,
                           .useItem = EVENT_TYPE::e_event_type_use_item_continue_hero_decompose}};
    // Without a payment the attempt stops. The events in resume call DecomposeHero again, with
    // convert set if diamonds pay.
    const auto payment = Cover(AddResourceCost(price, decomposeCostType_, decomposeCostNum_), convert);
    if (!payment) return;
    const auto decompose = [order = DecomposeOrder{selectDecomposeHeroList_, isUseDiamondDecompose_, convert, *payment},
                            repaint = window.WhileOpen([this] { window.UpdateUI(); })] { Send(order, repaint); };
    const auto isHigh = [](std::int64_t heroId) { return GetQuality(*GetHeroDataByHeroId(heroId)) >= kHighQuality; };
    // One hero of high quality is enough to ask: picks of quality 1, 2 and 3 go out directly,
    // while 1, 2 and 4 need a yes.
    if (std::ranges::none_of(selectDecomposeHeroList_, isHigh)) return decompose();
    AskToConfirm(
        tr("loc_decompose_tips"), window.WhileOpen([this, decompose, price, agreed = GetShortfallPrice(price)] {
          // If more is missing now than when the question was asked, the agreement no longer
          // covers it and the attempt starts over, with a new price and a new question. Otherwise
          // the frozen order is sent.
          GetShortfallPrice(price) > agreed ? DecomposeHero() : decompose();
        }));
  }

  // Static and fed with copies, so the payment is booked and the returned goods are handled even
  // if the window has closed meanwhile.
  static void Send(const DecomposeOrder& order, const std::function<void()>& repaint) {
    RequestHeroDecompose(order.heroes, order.isUseDiamond, order.convert, [order, repaint](const Ref<Award>& award) {
      // Booked before the repaint, so that it shows the resources that are left.
      order.payment.Book();
      repaint();
      TakeReturnedMaterial(award);
    });
  }

  // The heroes in the list, after the filter and in the order shown; the list's cells are indices
  // into it.
  std::vector<Ref<HeroRecord>> decomposeHeroList_;
  std::map<int, int> starHeroNumMap_;        // heroes by star, whatever the filter
  HeroIds selectDecomposeHeroList_;          // in the order of picking
  std::unordered_set<int> selectHeroStars_;  // the ticks that are on
  bool isUseDiamondDecompose_ = false;       // stays on until the window is opened anew
  int decomposeCostType_ = RESOURCE_CODE::GOLD;
  // The total for the picks, in decomposeCostType_. Both the button and DecomposeHero use it, so
  // what is charged is what was shown.
  double decomposeCostNum_ = 0;
  std::vector<DecomposeReward> decomposeRewardList_;
  // Empty until the first update creates them.
  Ref<GUIScrollSlider> list_, rewards_;
};

}  // namespace

std::unique_ptr<HeroListTab> CreateDecomposeTab(WindowHeroList& window) {
  return std::make_unique<DecomposeTab>(window);
}
