/*
 * Turns fragments into heroes and presents those that the player meets for the first time. The
 * count is kept in fragments and moves in steps of what one hero takes, between one step and
 * maxItemCount_, which UpdateUI works out anew after each change. UseItem checks the stock and the
 * room for heroes before it asks the server. Its reply handler picks out the new heroes, then
 * books the award and pays the fragments.
 */
#include "game/items/windows/window_302_item_use_fragment.h"

#include <algorithm>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_books.h"
#include "game/heroes/windows/window_405_heroes_show.h"
#include "game/icons/item_icon.h"
#include "game/icons/quality.h"
#include "game/items/award.h"
#include "game/items/item_messages.h"
#include "game/items/price.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/scheduler.h"
#include "host/ui/window.h"

namespace {

using Heroes = std::vector<Ref<HeroRecord>>;

// The heroes of an award whom the player meets for the first time, one of each model. Call this before the award is
// booked, because booking makes them known.
Heroes GetNewHeroes(const Award& award) {
  constexpr int kShownFrom = 4;  // stars
  Heroes heroes;
  for (const auto& hero : award.heroes) {
    const std::int64_t modelId = hero->modelId;
    // The collection doesn't know a model until the award is booked, so a second hero of the same
    // model in it would be presented again without this check.
    const bool isMarked = std::ranges::any_of(heroes, [&](const auto& other) { return other->modelId == modelId; });
    if (hero->star < kShownFrom || isMarked || IsNewGetHero(modelId)) continue;
    if (!GetOneCollectionDataByModelId(modelId)) heroes.push_back(hero);
  }
  return heroes;
}

// One after the other: the next comes when the player has tapped this one away.
void ShowHeroes(const Heroes& heroes, std::size_t next = 0) {
  if (next >= heroes.size()) return;
  // The callback keeps its own copy of the list, because the caller's is gone when the player
  // taps. The next window is opened from a short timer, not from within the callback.
  OpenWindow(HeroesShowParam{
      .modelId = heroes[next]->modelId,
      .heroId = heroes[next]->heroId,
      .callback = [=] { host::timers.Once(0.01, [=] { ShowHeroes(heroes, next + 1); }); },
  });
}

class WindowItemUseFragment : public WindowBase {
 public:
  void InitUI() override {
    InitModal("confirm_window_selector_quantity.ani", Size{366, 248});
    root->At("title/title_label")->setString(tr("loc_shard_compose"));
    SetButtonText(ButtonAt(root, "zuida"), tr("loc_bag_max"));
    SetButtonText(ButtonAt(root, "shiyong"), tr("loc_bag_use"));
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "jian") ReduceCount();
      if (type == "jia") AddCount();
      if (type == "zuida") MaxCount();
      if (type == "shiyong") UseItem();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    itemId_ = ReadParam<ItemUseFragmentParam>(param)->itemId;
    itemConfig_ = GetItemById(itemId_);
    // An unknown item gives 0 here, just as config without a number does, and IsUsable() then bars
    // its use.
    oneHeroItemCount_ = itemConfig_ ? itemConfig_->intValue("item_para2") : 0;
    useItemCount_ = oneHeroItemCount_;
    UpdateUI();
  }

 private:
  void UpdateUI() {
    constexpr std::int64_t kMostHeroes = 10;
    const std::int64_t itemCount = GetItemNum(itemId_);
    // With 20 fragments a hero and 250 held, 12 heroes would be possible, 10 are allowed, and the
    // limit is 200. With 15 held it is 0. An unusable item must not reach the division; its limit
    // equals the count, which greys the buttons for more.
    maxItemCount_ =
        IsUsable() ? oneHeroItemCount_ * std::min(itemCount / oneHeroItemCount_, kMostHeroes) : useItemCount_;
    UpdateItemIcon(root->At("prop_anim"), {.row = itemConfig_, .count = itemCount}, false, "reward");
    const Ref<Node> name = root->At("name_label");
    name->setString(Local::GetItemName(itemId_));
    name->setTextColor(GetNewItemQualityColorValue(itemConfig_ ? itemConfig_->int32Value("item_quality") : 0));
    root->At("count_label")->setString(tr("loc_bag_use") + " " + ToText(useItemCount_) + "/" + ToText(itemCount));
    root->At("num_label")->setString(ToText(useItemCount_));
    const bool isMore = useItemCount_ < maxItemCount_;
    SetButtonLook(ButtonAt(root, "jian"), useItemCount_ > oneHeroItemCount_ ? "reduce_blue1" : "reduce_grey1");
    SetButtonLook(ButtonAt(root, "jia"), isMore ? "plus_blue1" : "plus_grey1");
    SetButtonLook(ButtonAt(root, "zuida"), isMore ? "blue1" : "grey1");
  }

  // Config may not say how many fragments a hero takes.
  bool IsUsable() const { return oneHeroItemCount_ > 0; }

  void SetCount(std::int64_t count) {
    useItemCount_ = count;
    UpdateUI();
  }
  void ReduceCount() {
    if (useItemCount_ > oneHeroItemCount_) SetCount(useItemCount_ - oneHeroItemCount_);
  }
  void AddCount() {
    if (useItemCount_ < maxItemCount_) SetCount(useItemCount_ + oneHeroItemCount_);
  }
  // With too few fragments for one hero the limit is 0, but the count stays at one hero's worth,
  // so that the window goes on showing what is needed.
  void MaxCount() { SetCount(std::max(maxItemCount_, oneHeroItemCount_)); }

  void UseItem() {
    // The count can exceed the stock, as it starts at one hero's worth whatever is held. The test
    // for usable comes first and also protects the division below.
    if (!IsUsable() || GetItemNum(itemId_) < useItemCount_) return WarnKey("loc_shard_compose_item_not_enough");
    // 60 fragments at 20 each make 3 heroes: with 98 of 100 places taken that would be 101, so
    // nothing is sent.
    if (Count(gHeroData.heroes) + useItemCount_ / oneHeroItemCount_ > gHeroData.capacity) {
      return WarnKey("loc_shard_compose_space_not_enough");
    }
    // The item and the count are copied into the handler, so that the booking is completed even if
    // the window has been closed meanwhile; just the closing depends on it.
    SendRequest(
        UseItemRequest{.itemId = itemId_, .useCount = useItemCount_},
        [itemId = itemId_, count = useItemCount_, close = WhileOpen([this] { GoBack(); })](const UseItemReply* reply) {
          if (!reply || !reply->award) return;
          const Heroes newHeroes = GetNewHeroes(*reply->award);
          HandleRewardData(reply->award);
          // The fragments are taken off after a reply with an award, so a failed request leaves
          // the shown stock as it was.
          Pay({.items = {{itemId, count}}});
          ShowReward(reply->award);
          ShowHeroes(newHeroes);
          PostEvent(EVENT_TYPE::e_event_type_items_updated);
          close();
        });
  }

  std::int64_t itemId_ = 0;
  Ref<ConfigRow> itemConfig_;
  std::int64_t oneHeroItemCount_ = 0, useItemCount_ = 0;  // fragments
  std::int64_t maxItemCount_ = 0;                         // fragments that can be used at a time
};

const RegisterWindow<WindowItemUseFragment> kItemUseFragment(ItemUseFragmentParam::kWindow);

}  // namespace
