// Several weak heroes are composed into one of the next quality.
#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/windows/roster/compose_materials.h"
#include "game/heroes/windows/roster/hero_list.h"
#include "game/heroes/windows/roster/window_416_hero_compose_select_card.h"
#include "game/icons/cost_text.h"
#include "game/icons/hero_icons.h"
#include "game/items/award.h"
#include "game/items/price.h"
#include "game/items/resource_check.h"
#include "game/items/windows/window_203_custom_reward.h"
#include "game/tips/simple_tips.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/net/network.h"
#include "host/ui/node.h"

namespace {

// The defaults make a cost of nothing, which is what a quality without a row in the table gets.
struct ComposeCost {
  int type = 1;  // resource code
  double amount = 0;
};

ComposeCost GetComposeCost(int quality) {
  const auto row = TD.getTable("ct_hero_compose").row(quality);
  if (!row) return {};
  // The first entry of cost_res is the whole price. The column must hold at least one entry, since
  // front() needs it.
  const ItemCount cost = row->Parsed("cost_res", SplitItemRewards).front();
  return {static_cast<int>(cost.id.value_or(1)), static_cast<double>(cost.count.value_or(0))};
}

// First the hero, then what was spent on the materials.
void ShowComposed(const Ref<HeroRecord>& hero, const Ref<Award>& returned) {
  // Made once and used in two ways: as the callback of the hero's popup, so that the two popups
  // don't open together, or at once if there is no hero to show.
  const auto showReturned = [returned] {
    if (!returned || !returned->HasGoods()) return;
    OpenWindow(RewardPopupParam{.rewardUiType = REWARD_UI_TYPES::reward_ui_nurturance_return, .rewardData = returned});
  };
  if (!hero) return showReturned();
  OpenWindow(RewardPopupParam{.rewardUiType = REWARD_UI_TYPES::reward_ui_custom,
                              .rewardData = MakeRef(Award{.heroes = {hero}}),
                              .callback = showReturned});
}

// The tab keeps the IDs of the picks and not their records, and looks the heroes up at each
// repaint. Quick select and the selection window both change that one list, and composing sends a
// copy of it.
class ComposeTab : public HeroListTab {
 public:
  using HeroListTab::HeroListTab;

  void OnEnter() override { PostEvent(EVENT_TYPE::e_event_trigger_event_enter_hero_compose_ui); }

  // Starts over without picks, whereas Refresh keeps them. The flag goes unused, as this tab has
  // no list whose position could be kept.
  void UpdateUI(bool) override {
    selectComposeHeroList_.clear();
    UpdateComposeInfo();
  }

  void Refresh() override { UpdateComposeInfo(); }

  // Payment that was interrupted by a purchase goes on here, from the top of ComposeHero, so the
  // picks and the price are checked again.
  void OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_use_item_continue_hero_compose) ComposeHero();
    if (event.GetEvent() == EVENT_TYPE::e_event_type_use_diamond_continue_hero_compose) ComposeHero(true);
  }

  void OnClick(const Ref<Node>& button) override {
    const std::string& type = button->buttonType();
    if (type == "xinxi") ShowComposeTips();
    if (type == "cailiao") OpenSelectComposeCard();
    if (type == "tianjia") AutoAddComposeCard();
    if (type == "hecheng") ComposeHero();
  }

 private:
  bool IsFull() const { return Count(selectComposeHeroList_) >= Compose_Material_MAX; }

  void UpdateComposeInfo() {
    // A chosen hero may have gone in another way.
    std::erase_if(selectComposeHeroList_, [](std::int64_t heroId) { return !GetHeroDataByHeroId(heroId); });
    // Slots are named from 1: pick 0 goes to small_card_anim1, and slots past the last pick are
    // shown as free.
    for (int i = 0; i < Compose_Material_MAX; ++i) {
      const Ref<Node> slot = root->At("small_card_anim" + ToText(i + 1));
      if (i < Count(selectComposeHeroList_)) {
        // The record can be used unchecked because picks without one were dropped above.
        ShowHeroHeadIcon(slot, DescribeHero(*GetHeroDataByHeroId(selectComposeHeroList_[i])));
      } else {
        slot->setSkin("unlocked");
      }
    }
    double amount = 0;
    if (selectComposeHeroList_.empty()) {
      root->At("compose_label")->setString(tr("loc_add_material_tips"));
      root->At("hero_card_anim")->setSkin("unlocked");
      root->At("hero_card_anim")->playAnimation("idle");
    } else {
      const int quality = GetComposeQuality(selectComposeHeroList_.back());
      // The preview is one step up in both quality and star: material of quality 1 with 2 stars
      // shows quality 2 with 3 stars. The last pick gives the star.
      ShowResult(quality + 1, GetHeroDataByHeroId(selectComposeHeroList_.back())->star + 1);
      amount = GetComposeCost(quality).amount;
    }
    root->At("add_btn_anim/btn_label")->setString(tr("loc_hero_quick_select"));
    // The dot draws the player to quick select and goes out with the first pick.
    root->At("add_btn_anim/reddot")->setVisible(selectComposeHeroList_.empty() && IsShowComposeRedPoint());
    // A grey button can still be clicked; ComposeHero then tells that heroes are missing.
    root->At("compose_btn_anim")->setSkin(IsFull() ? "blue_kc1" : "grey_kc1");
    // With no picks the button still has a resource to show, that of quality 1, with an amount of
    // 0.
    root->At("compose_btn_anim/btn_label")->setString(GetButtonPriceTxt(GetComposeCost(1).type, amount));
  }

  void ShowResult(int quality, int star) {
    root->At("compose_label")->setString(tr("loc_compose_result", {GetHeroQualityName(quality)}));
    const Ref<Node> card = root->At("hero_card_anim");
    card->setSkin("star" + ToText(star));
    card->playAnimation("effect");
    // The background follows the star, the label the quality, and the frame both.
    card->At("card_bottom")->setSkin(GetHeroQualityBgSkinName(GetHeroQualityByStar(star)));
    card->At("level_label_anim")->setSkin(GetHeroQualitySkinName(quality));
    card->At("quality_frame_anim")->setSkin(GetHeroCardFrameSkinName(quality, star));
  }

  // Builds the request that the present picks would make and asks whether it is on its way.
  bool IsSent() const { return IsUnderWay(HeroComposeRequest{selectComposeHeroList_}); }
  // Heroes sent to the server stay in the slots until it answers, or the player picks others.
  void BeginPick() {
    // Clears the picks, so that a new choice doesn't start from heroes who were already sent.
    if (IsSent()) UpdateUI(true);
  }

  void AutoAddComposeCard() {
    // Has to come before the picks are filled up, because quick select adds to what is there.
    BeginPick();
    // On false the player has been told why and the picks are as they were, so there is nothing to
    // repaint.
    if (AutoAddComposeHeroes(GetComposeHeroes(), selectComposeHeroList_)) UpdateComposeInfo();
  }

  void OpenSelectComposeCard() {
    BeginPick();
    // The window is handed the present picks and returns a full list that replaces them, not an
    // addition.
    OpenWindow(ComposePickParam{selectComposeHeroList_, window.WhileOpen([this](const HeroIds& heroes) {
                                  selectComposeHeroList_ = heroes;
                                  UpdateComposeInfo();
                                })});
  }

  void ShowComposeTips() {
    ShowDescTips({.parent = root->At("exclamation_btn"),
                  .desc = tr("loc_compose_intro"),
                  .bgWidth = 208,
                  .offsetPos = {-4, -4},
                  .bgAnchorPoint = Point{1, 1}});
  }

  // convert: diamonds pay for what is missing.
  void ComposeHero(bool convert = false) {
    // Keeps a second click from sending the same heroes twice.
    if (IsSent()) return;
    if (!IsFull()) return WarnKey("loc_hero_compose_not_enough_tips");
    // Any pick would do for the price, as they share one quality; IsFull has made sure that there
    // is a first one.
    const ComposeCost cost = GetComposeCost(GetComposeQuality(selectComposeHeroList_.front()));
    Price price{.resume = {.useDiamond = EVENT_TYPE::e_event_type_use_diamond_continue_hero_compose,
                           .useItem = EVENT_TYPE::e_event_type_use_item_continue_hero_compose}};
    // Without a payment nothing is sent. The events named in resume lead back here, with convert
    // set if diamonds are to pay.
    const auto payment = Cover(AddResourceCost(price, cost.type, cost.amount), convert);
    if (!payment) return;
    // Holds copies of the picks and the payment, so what is sent is what was checked, even if the
    // slots change while the player is being asked. The repaint is the one part that needs the
    // tab.
    const auto compose =
        [heroes = selectComposeHeroList_, payment = *payment, convert,
         repaint = window.WhileOpen([this] { UpdateUI(false); })] { Send(heroes, payment, convert, repaint); };
    // A confirmation is needed as soon as one of the heroes counts as nurtured.
    if (std::ranges::none_of(selectComposeHeroList_, GetHeroIsNurturance)) return compose();
    // The shortfall is noted when the question is asked. If it was 0 and has grown to 20 by the
    // time the player agrees, he agreed to something else, so the attempt starts over; if it is
    // the same or smaller, the request goes out.
    AskToConfirm(tr("loc_compose_confirm"), window.WhileOpen([this, compose, price, agreed = GetShortfallPrice(price)] {
      GetShortfallPrice(price) > agreed ? ComposeHero() : compose();
    }));
  }

  // Static, so that the answer can be handled without the tab.
  static void Send(const HeroIds& heroes, const Payment& payment, bool convert, const std::function<void()>& repaint) {
    RequestHeroCompose(heroes, convert, [=](const Ref<HeroRecord>& hero, const Ref<Award>& award) {
      // Payment and award are entered before the repaint, which reads the heroes and the red dot
      // anew; the popups come last.
      payment.Book();
      HandleRewardData(award);
      repaint();
      ShowComposed(hero, award);
    });
  }

  HeroIds selectComposeHeroList_;  // in the order of the slots
};

}  // namespace

std::unique_ptr<HeroListTab> CreateComposeTab(WindowHeroList& window) { return std::make_unique<ComposeTab>(window); }
