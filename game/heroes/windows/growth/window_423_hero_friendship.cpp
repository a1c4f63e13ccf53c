/*
 * Shows one friendship of a hero with its partners, the bonuses of its levels and the price of the
 * next one, and sends the upgrade. OnOpenWindow turns the parameter into a config row and a
 * friendship ID; UpdateUI then reads the hero's level and repaints from it. The button and the two
 * resume events both end in UpgradeFriendship, whose answer repaints the window and opens the
 * celebration. The order within UpdateUI matters: the level comes first, and the own card is shown
 * before the price, which reads that card's star.
 */
#include "game/heroes/windows/growth/window_423_hero_friendship.h"

#include <algorithm>
#include <map>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/heroes/friendships.h"
#include "game/heroes/hero_growth.h"
#include "game/heroes/hero_red_points.h"
#include "game/icons/cost_text.h"
#include "game/icons/hero_icons.h"
#include "game/icons/hero_parts.h"
#include "game/items/price.h"
#include "game/items/resource_check.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "game/tips/hero_tips.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

constexpr int kOwnCard = 4, kPartners = 3, kLevelsInSight = 5;

// The cards that the partners take, by the number of partners; the layout shows no others.
const std::vector<int>& GetSlots(int partners) {
  // Indexed by the number of partners, which has to be 0 to 3. Two partners take cards 1 and 3 and
  // leave the middle one free.
  static const std::vector<int> kSlots[] = {{}, {2}, {1, 3}, {1, 2, 3}};
  return kSlots[partners];
}

class WindowHeroFriendship : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_fetters_hero.ani", Size{460, 326});
    root->At("title/title_label")->setString(tr("loc_friendship_info"));
    root->At("addition_label")->setString(tr("loc_friendship_addition"));
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "queren") UpgradeFriendship();
      // The number of such a button is its card's slot, the key of shown_.
      if (button->buttonType() == "tips") ShowTip(GetButtonNumber(*button));
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<HeroFriendshipParam>(param);
    heroConfig_ = GetHeroCfgById(param_.modelId);
    if (!heroConfig_) return GoBack();
    friendshipId_ = GetFriendshipId(*heroConfig_, param_.friendshipIdx);
    UpdateUI();
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_use_item_continue_hero_friendship: UpgradeFriendship(); break;
      // Comes back after the player agreed to pay with diamonds. The upgrade runs through its
      // checks again, as things may have changed.
      case EVENT_TYPE::e_event_type_use_diamond_continue_hero_friendship: UpgradeFriendship(true); break;
    }
    return true;
  }

 private:
  void UpdateUI() {
    heroData_ = GetHeroDataByHeroId(param_.heroId);
    top_ = GetFriendshipTopLevel(friendshipId_);
    // A hero who isn't owned counts as having reached the top, so his rows show as reached and no
    // next level is offered.
    level_ = heroData_ ? GetHeroFriendshipLevel(*heroData_, friendshipId_) : top_;
    shown_.clear();
    ShowHero();
    ShowPartners();
    ShowLevels();
    UpdateCost();
  }

  // ---- The cards ----

  Ref<Node> GetCard(int slot) const { return FaceAt(root, "tips", slot); }

  void ShowCard(int slot, const HeroIconParam& icon, bool isLock = false) {
    const Ref<Node> card = GetCard(slot);
    ShowPlainCard(card, icon);
    card->At("lock")->setVisible(isLock);
    // Kept for ShowTip, which repeats the star on the card, and for HasStars.
    shown_[slot] = {icon.heroModelId.value_or(0), icon.star};
  }

  void ShowHero() {
    const HeroGrowth hero = heroData_ ? heroData_->GetGrowth() : GetFullHeroTipState(heroConfig_).growth;
    ShowCard(kOwnCard, {.heroModelId = param_.modelId, .star = hero.star, .level = hero.level, .stage = hero.stage},
             heroData_ && heroData_->isLock);
  }

  void ShowPartners() {
    // At the top there is no next level, so the partners of the last one stay in view: with top 5
    // and level 5 this asks for level 5, not 6.
    const auto next = GetFriendshipLevel(friendshipId_, std::min(level_ + 1, top_));
    const std::vector<FriendshipPartner> partners = next ? next->partners : std::vector<FriendshipPartner>();
    const auto& slots = GetSlots(Count(partners));
    for (int slot = 1; slot <= kPartners; ++slot) {
      ShowButton(ButtonAt(root, "tips", slot), !partners.empty());
      root->At("line" + ToText(slot))->setVisible(!partners.empty());
    }
    root->At("tips_label")->setVisible(!partners.empty());
    // Returns before the skin is chosen, since there is none to choose for zero partners.
    if (partners.empty()) return;
    root->setSkin("card" + ToText(partners.size()));
    // One star is named for the whole group, that of the last partner.
    root->At("tips_label")
        ->setString(
            tr(level_ == 0 ? "loc_friendship_active_tips" : "loc_friendship_levelup_tips", {partners.back().star}));
    for (int i = 0; i < Count(partners); ++i) ShowPartner(slots[i], partners[i]);
  }

  // Picks the star by case. For a hero who isn't owned, the partner appears at the best he can
  // reach; an owned partner appears with the highest star the player has of him; a missing one is
  // grey, with the star that is asked for.
  void ShowPartner(int slot, const FriendshipPartner& partner) {
    constexpr int kHighestStar = 15;
    const auto model = GetHeroCfgById(partner.modelId);
    const int initStar = model ? model->int32Value("init_star") : 0;
    HeroIconParam icon{.heroModelId = partner.modelId};
    if (!heroData_) {
      icon.star = model && model->intValue("up_star") == 1 ? kHighestStar : initStar;
    } else if (const int owned = GetMaxStarHeroData(partner.modelId).star; owned > 0) {
      icon.star = owned;
    } else {
      // A missing partner isn't shown below the star he starts with: asked for 3 but starting at
      // 5, he is shown with 5.
      icon.star = std::max(partner.star, initStar);
      icon.isGrey = true;
      icon.skinName = "grey_appoint";
    }
    ShowCard(slot, icon);
    // The line goes by ownership alone. An owned partner with too few stars still has the
    // activated line.
    root->At("line" + ToText(slot))->setSkin(icon.isGrey ? "ordinary" : "activation");
  }

  void ShowTip(int slot) const {
    const auto shown = shown_.find(slot);
    // A slot without a card has no entry. With two partners, slot 2 shows no tip.
    if (shown != shown_.end()) ShowHeroTips(GetCard(slot), shown->second.modelId, {}, shown->second.star);
  }

  // ---- The levels ----

  void ShowLevels() {
    constexpr std::uint32_t kReached = 0x71ed2dff, kOpen = 0xffffffff;
    for (int i = 1; i <= kLevelsInSight; ++i) {
      const Ref<Node> row = root->At("star_rating" + ToText(i));
      const auto level = GetFriendshipLevel(friendshipId_, i);
      row->setVisible(level.has_value());
      // A friendship with fewer levels than rows leaves the remaining rows hidden.
      if (!level) continue;
      row->setSkin(level_ > 0 && level->level == level_ ? "select" : "ordinary");
      UpdateHeroStars(row, 0, level->level);
      row->At("addition_anim")->setSkin(level->bonusType == 1 ? "hp" : "dps");
      const Ref<Node> label = row->At("addition_label");
      label->setString(GetFriendshipBonusText(*level, level->bonus));
      // At level 2, rows 1 and 2 have the reached colour, while the selected skin is on row 2
      // alone.
      label->setTextColor(i <= level_ ? kReached : kOpen);
    }
  }

  // ---- The next level ----

  bool HasStars(const FriendshipLevel& next) const {
    // The own star is read from the card, so ShowHero must have run. The partners are looked up
    // anew, because the card of a missing partner shows the star that is asked for and would pass
    // as owned.
    return shown_.at(kOwnCard).star >= next.star && std::ranges::all_of(next.partners, [](const auto& partner) {
             return GetMaxStarHeroData(partner.modelId).star >= partner.star;
           });
  }

  void UpdateCost() {
    const Ref<Node> button = ButtonAt(root, "queren"), max = root->At("max");
    const auto next = GetFriendshipLevel(friendshipId_, level_ + 1);
    ShowButton(button, next.has_value());
    // With friendship ID 0 there is no maximum to speak of, so the label stays hidden along with
    // the button.
    max->setVisible(friendshipId_ != 0 && !next);
    max->setString(tr("loc_friendship_star_max"));
    if (!next) return;
    const bool canPay = GetPlayerResource(next->costType) >= next->cost;
    SetButtonText(button, tr(level_ == 0 ? "loc_collection_activate" : "loc_collection_levelup") +
                              "{N}{T=" + GetResourcesIconPathByIdx(next->costType) + "}" +
                              (canPay ? "{C=#FFFFFF}" : "{C=#FF6D5A}") + GlobleFunc.FormatThousand(next->cost));
    SetButtonLook(button, canPay && HasStars(*next) ? "blue_kc1" : "grey_kc1");  // a grey one tells what is missing
    GetButtonMark(button)->setVisible(IsShowFriendshipRedPoint(heroData_, friendshipId_));
  }

  void UpgradeFriendship(bool useDiamond = false) {
    const auto next = GetFriendshipLevel(friendshipId_, level_ + 1);
    // The events can arrive without a click on the button, so a missing hero or next level is
    // ruled out here too.
    if (!heroData_ || !next) return;
    // heroData_ dates from the last repaint, so the hero is looked up again before anything is
    // paid. Repainting then shows the model alone.
    if (!GetHeroDataByHeroId(heroData_->heroId)) return UpdateUI();  // he has left meanwhile
    const auto warn = [](std::int64_t modelId, int star) {
      WarnKey("loc_friendship_star_not_enough", {Local::GetCommanderName(modelId), star});
    };
    // The hero himself is checked first, then the partners in order; the first one who falls short
    // is named and nothing is sent.
    if (heroData_->star < next->star) return warn(param_.modelId, next->star);
    HeroIds friends;
    for (const auto& [modelId, star] : next->partners) {
      const MaxStarHero partner = GetMaxStarHeroData(modelId);
      if (!partner.heroId || partner.star < star) return warn(modelId, star);
      // The request names owned heroes, not models, so the hero with the most stars stands for
      // each partner.
      friends.push_back(*partner.heroId);
    }
    Price price{.resume = {.useDiamond = EVENT_TYPE::e_event_type_use_diamond_continue_hero_friendship,
                           .useItem = EVENT_TYPE::e_event_type_use_item_continue_hero_friendship}};
    // Without a payment the attempt ends here. The events in resume lead back through OnDoEvent
    // and start it again.
    const auto payment = Cover(AddResourceCost(price, next->costType, next->cost), useDiamond);
    if (!payment) return;
    // The answer may come after the window has closed, so it works on copies; the repaint alone is
    // tied to the open window.
    RequestUpgradeFriendship(
        param_.heroId, friendshipId_, friends, useDiamond,
        [payment, level = next->level, param = param_, friendshipId = friendshipId_,
         show = WhileOpen([this] { UpdateUI(); })](const auto&) {
          // Booked before the repaint, so that the price is compared with what is left.
          payment->Book();
          show();
          const auto hero = GetHeroDataByHeroId(param.heroId);
          // The celebration reads the level from the hero's record, so it opens once the record
          // has got there: going from 2 to 3, it needs at least 3.
          if (hero && GetHeroFriendshipLevel(*hero, friendshipId) >= level) {
            OpenWindow(kHeroFriendshipUpgradeWindow, param);
          }
        });
  }

  HeroFriendshipParam param_;
  Ref<HeroRecord> heroData_;  // empty for a hero who isn't owned
  Ref<ConfigRow> heroConfig_;
  std::int64_t friendshipId_ = 0;           // 0: there is none
  int level_ = 0, top_ = 1;                 // 0: not active
  std::map<int, FriendshipPartner> shown_;  // by card, with the star that it shows
};

const RegisterWindow<WindowHeroFriendship> kHeroFriendship(423);

}  // namespace
