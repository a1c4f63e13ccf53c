/*
 * Shows what one recruitment has brought, in shuffled slots, and offers a further draw. The
 * animations set the pace: marks from rewards_ reveal the slots, and a full hero stops both
 * animations until the event that he has been shown resumes them. No draw is made here: the wanted
 * type is kept in nextType_, and GoBack posts it with the finish event, on which the recruiting
 * window acts. The layouts exist for one result and for ten.
 */
#include "game/heroes/windows/roster/window_404_heroes_reward.h"

#include <algorithm>
#include <map>
#include <optional>
#include <random>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/logger.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/warnings.h"
#include "game/guide/focus.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_stats.h"
#include "game/heroes/recruit.h"
#include "game/heroes/windows/roster/recruit_draws.h"
#include "game/heroes/windows/window_405_heroes_show.h"
#include "game/icons/hero_icons.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "game/items/bag.h"
#include "game/player/config_models.h"
#include "game/tips/hero_tips.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/ui/focus_layer.h"

using namespace EVENT_TYPE;

namespace {

constexpr std::uint32_t kWhite = 0xffffffff;

// quality names the column to read, since items and heroes keep it under different names. A
// missing row counts as quality 0, and a quality without a colour gives white.
void ShowName(const Ref<Node>& label, const std::string& name, const Ref<ConfigRow>& row, const char* quality) {
  label->setString(name);
  label->setTextColor(GetHeroQualityColor4B(row ? row->int32Value(quality) : 0).value_or(kWhite));
}

// Fragments in place of a hero whom the player owns.
bool IsExchangedHero(const ConfigRow& item, std::int64_t count) {
  // The exact count is part of the test: 10 fragments of a hero whom the player has make the slot
  // glow, while 9 or 20 of them don't.
  constexpr int kFragments = 10;
  return item.intValue("item_effect") == ItemUseType::kOneHeroFragments && count == kFragments &&
         GetHeroMaxFightByHeroId(item.intValue("item_para1"));
}

// After ShowResults each slot from 1 to the count is a key in exactly one of fullHeroes_ and
// items_. Reveal and ShowTip tell heroes from items by this alone.
class WindowHeroesReward : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("ui_commander_recruit_reward.ani");
    SetAcceptBackKey(false);
    rewards_ = root->At("prop_icon");
    freeDraw_.emplace(root->At("time_label"));
    const Ref<Node> confirm = ButtonAt(root, "queren");
    SetButtonLook(confirm, "green_kc1");
    SetButtonText(confirm, tr("loc_playername_confirm"));
    root->callbackAnimEnd = [this](const Ref<Node>& node, const std::string& animation) {
      if (node != root) return;
      // OnOpenWindow switches this off, so a tap can't close the window before the opening
      // animation has played to its end.
      SetCloseableMask(true);
      if (animation == "into1") {
        PostEvent(e_event_trigger_event_hero_recruit_reward_complete);
      }
    };
    root->callbackAnimEvent = [this](const Ref<Node>& node, const std::string& mark) {
      // The mark is the slot's number as text. Marks from other nodes are ignored.
      if (node == rewards_) Reveal(mark);
    };
    root->OnClick([this](const Ref<Node>& button) { OnButton(button); });
    callbackOnUpdate = [this](double) {
      if (freeDraw_->HasEnded()) UpdateButtons();
    };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    focusLayer_.reset();
    SetCloseableMask(false);
    // Back to -1, or confirming would ask for the draw that was chosen when the window was last
    // open.
    nextType_ = RecruitFinishedParam().recruitType;
    param_ = *ReadParam<HeroesRewardParam>(param);
    // An empty award stands in for a missing one, so the code below can read it without tests. It
    // counts 0 results and ends in ShowNothing.
    if (!param_.award) param_.award = MakeRef<Award>();
    // Comes before the check of the count, so that the results are credited even when there is no
    // layout to show them.
    HandleRewardData(param_.award);
    const int count = Count(param_.award->items) + Count(param_.award->heroes);
    // 7 items and 3 heroes make 10 and play "into10", while 4 results in all go to ShowNothing.
    if (count != 1 && count != kSlots) return ShowNothing(count);
    root->playAnimation("into" + ToText(count));
    ShowResults(count);
    UpdateButtons();
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case e_event_type_commander_recruit_shown:
        // Both were paused by Reveal, and both must go on together or the remaining slots would
        // not appear.
        rewards_->resumeAnimation();
        root->resumeAnimation();
        break;
      case e_event_type_lua_view_goback: UpdateButtons(); break;
      case e_event_trigger_action_focus_recruit_result_sure_button:
        if (const Ref<Node> confirm = FindButton(root, "queren")) {
          focusLayer_ = HoldFocus(confirm);
          // While the guide points at the confirm button, a tap beside the window must not close
          // it.
          SetCloseableMask(false);
        }
        break;
      case e_event_trigger_action_guide_end: focusLayer_.reset(); break;
      default: break;
    }
    return true;
  }

  // Confirming and drawing again both end here, so the finish event goes out for either, with -1
  // or with the wanted type. It is posted after the window has closed.
  void GoBack() override {
    WindowBase::GoBack();
    event_script finished{.m_Event = e_event_type_commander_recruit_finish};
    finished.tableAddress = GetAddressFromTable(RecruitFinishedParam{nextType_});
    PostEvent(finished.Make());
  }

 private:
  static constexpr int kSlots = 10;

  // In the node that reveals them, or beside it.
  Ref<Node> GetSlot(int slot) const {
    const std::string name = "reward" + ToText(slot);
    const Ref<Node> beside = root->Find(name);
    return beside ? beside : rewards_->At(name);
  }

  // There is no layout for this many results. They are booked, and the player can confirm.
  void ShowNothing(int count) {
    root->playAnimation("into1", 0, true);
    rewards_->playAnimation("1", 0, true);
    // Logging an error can throw LoggedError. It is caught so that the opening completes and the
    // confirm button stays usable.
    try {
      logger.error("a recruitment has brought %d results", count);
    } catch (const LoggedError&) {
    }
  }

  // ---- Results, in any order ----

  void ShowResults(int count) {
    // The maps may still hold the slots of the last recruitment. A hero left there would be
    // introduced again by Reveal.
    fullHeroes_.clear();
    items_.clear();
    rewards_->playAnimation(ToText(count));
    // order holds the indices 0 to count - 1 in random order, so the place of a result tells
    // nothing about its position in the award.
    std::vector<int> order(count);
    for (int i = 0; i < count; ++i) order[i] = i;
    std::ranges::shuffle(order, random_);
    const Award& award = *param_.award;
    for (int slot = 1; slot <= count; ++slot) {
      GetSlot(slot)->OnClick([this, slot](const Ref<Node>& button) {
        if (!IsFocusHere(focusLayer_, root) || FollowFocus(focusLayer_, button)) ShowTip(slot);
      });
      // Indices run through the items first and then the heroes. With 7 items, index 6 is the last
      // item and index 8 is heroes[1].
      const auto result = static_cast<std::size_t>(order[slot - 1]);
      if (result < award.items.size()) {
        ShowItem(slot, award.items[result]);
      } else {
        ShowHero(slot, award.heroes[result - award.items.size()]);
      }
    }
  }

  void ShowItem(int slot, const ItemRecord& item) {
    items_[slot] = item.itemId;
    const Ref<Node> node = GetSlot(slot), icon = node->At("prop_anim"), glow = node->At("glow_anim");
    const auto row = GetItemById(item.itemId);
    // The same node shows items or heroes, so its file is set each time rather than taken from the
    // last use.
    icon->changeFile("ui_package_prop.ani");
    UpdateItemIcon(icon, {.row = row, .count = item.count}, false, "reward");
    ShowName(node->At("name_label"), Local::GetItemName(item.itemId), row, "item_quality");
    // A missing row leaves the glow hidden, and its skin is then not touched.
    glow->setVisible(row && IsExchangedHero(*row, item.count));
    if (row) glow->setSkin(GetHeroQualityBgSkinName2(row->int32Value("item_quality")));
  }

  void ShowHero(int slot, const Ref<HeroRecord>& hero) {
    // This entry is what makes Reveal stop at the slot and ShowTip show a hero instead of an item.
    fullHeroes_[slot] = hero;
    const Ref<Node> node = GetSlot(slot), icon = node->At("prop_anim");
    icon->changeFile("popup_consume_material_hero_small_card_item.ani");
    ShowHeroHeadIcon(icon, {.heroModelId = hero->modelId, .star = hero->star, .level = 1});
    icon->At("number_label")->setVisible(false);
    ShowName(node->At("name_label"), Local::GetCommanderName(hero->modelId), GetHeroCfgById(hero->modelId), "quality");
    node->At("glow_anim")->setVisible(false);
  }

  // The animation reaches a slot. It stands still while a hero introduces himself.
  void Reveal(const std::string& slot) {
    SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_ITEM_SHOW);
    // The keys are turned into text to match the mark, so "3" finds slot 3. For an item nothing is
    // found, and the animation runs on after the sound.
    const auto found = std::ranges::find(fullHeroes_, slot, [](const auto& entry) { return ToText(entry.first); });
    if (found == fullHeroes_.end()) return;
    rewards_->pauseAnimation();
    root->pauseAnimation();
    OpenWindow(HeroesShowParam{.modelId = found->second->modelId, .heroId = found->second->heroId});
  }

  // ---- The next draw ----

  Ref<ConfigRow> GetPool() const { return TD.getTable("ct_hero_recruit").row(param_.poolId); }

  // Both buttons get their normal price first, and a free draw then overrides the look and text of
  // the single one. Without a record the timer keeps its earlier state.
  void UpdateButtons() {
    const auto pool = GetPool();
    if (!pool) return;
    if (const auto record = GetRecruitInfo(param_.poolId)) freeDraw_->Start(*record);
    const Ref<Node> one = ButtonAt(root, "yici");
    ShowCost(one, RecruitType::single, 1);
    ShowCost(ButtonAt(root, "duoci"), RecruitType::ten, pool->intValue("multi_times"));
    if (!freeDraw_->IsFree(*pool)) return;
    SetButtonLook(one, "green_kc1");
    SetButtonText(one, tr("loc_commander_recruit_free"));
  }

  // The pool's row must exist: it is read here without a test, which UpdateButtons has already
  // made.
  void ShowCost(const Ref<Node>& button, int recruitType, std::int64_t times) {
    SetButtonLook(button, "yellow_kc1");
    SetButtonText(button, GetRecruitCostText(GetRecruitCost(*GetPool(), recruitType)));
    GetButtonFace(button)->At("number_label")->setString(tr("loc_commander_recruit_times", {times}));
  }

  void DrawAgain(int recruitType) {
    const auto pool = GetPool();
    // Room is checked before the cost, for as many heroes as the type draws, so a full roster
    // stops a free draw too.
    if (!pool || !HasRoomForHeroes(CountDraws(recruitType))) return;
    const RecruitCost cost = GetRecruitCost(*pool, recruitType);
    // Only a single draw can be free. It skips the check of the cost, while a draw of ten needs a
    // sufficient stock even when the timer has run out.
    const bool isFree = recruitType == RecruitType::single && freeDraw_->IsFree(*pool);
    if (!isFree && !cost.sufficient) {
      if (cost.itemId == ITEM_TYPES::item_commander_recruit_common) {
        WarnKey("loc_commander_item_not_enough");
      } else {
        OpenWindow(kBuyTicketsWindow);
      }
      return;
    }
    // Has to be set before GoBack, which puts it into the finish event.
    nextType_ = recruitType;
    GoBack();
  }

  void OnButton(const Ref<Node>& button) {
    if (IsFocusHere(focusLayer_, root) && !FollowFocus(focusLayer_, button)) return;
    const std::string& type = button->buttonType();
    if (type == "queren") GoBack();
    if (type == "yici") DrawAgain(RecruitType::single);
    if (type == "duoci") DrawAgain(RecruitType::ten);
  }

  void ShowTip(int slot) {
    const Ref<Node> icon = GetSlot(slot)->At("prop_anim");
    const auto hero = fullHeroes_.find(slot);
    if (hero != fullHeroes_.end()) {
      ShowHeroTips(icon, hero->second->modelId, hero->second);
    } else if (items_.contains(slot)) {
      ShowItemTips(icon, items_[slot]);
    }
  }

  HeroesRewardParam param_;
  std::map<int, Ref<HeroRecord>> fullHeroes_;  // by slot, from 1
  std::map<int, std::int64_t> items_;          // in the others
  std::optional<FreeDrawTimer> freeDraw_;
  int nextType_ = -1;  // of RecruitType: the draw that the player wants next; -1: none
  // Decides the arrangement of the slots and nothing else, so the seed needs no more than to vary
  // from one window object to the next.
  std::minstd_rand random_{static_cast<unsigned>(ServerMilliseconds())};
  Ref<Node> rewards_;
  Ref<FocusLayer> focusLayer_;  // while the guide points at the confirm button, the others don't respond
};

const RegisterWindow<WindowHeroesReward> kHeroesReward(HeroesRewardParam::kWindow);

}  // namespace
