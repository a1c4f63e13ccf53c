/*
 * Keeps a line-up as a map from slot to hero id and paints the board, the heads and the hero list
 * from it. Taps, drags and the quick setting change that map and end in Edited, which notes the
 * change and repaints everything. Open must come first, since it sets the root, the list and the
 * drag handling that the other methods use. Switching to the rival's side changes what is painted,
 * not the line-up.
 */
#include "game/panels/hero_board.h"

#include <algorithm>
#include <set>
#include <tuple>
#include <utility>

#include "game/common/controls/list.h"
#include "game/common/descending.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/warnings.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_stats.h"
#include "game/icons/hero_icons.h"
#include "game/icons/hero_parts.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// An empty hero hides both icon and bar. The return comes after that, so nothing of an earlier
// hero stays visible.
void ShowUnit(const Ref<Node>& slot, const Ref<HeroRecord>& hero, const char* direction) {
  const Ref<Node> icon = slot->At("hero_icon"), bar = slot->At("hp_hero");
  icon->setVisible(static_cast<bool>(hero));
  bar->setVisible(static_cast<bool>(hero));
  if (!hero) return;
  UpdateHeroModelIcon(icon, hero, direction);
  UpdateHeroHpBar(bar, hero->modelId, hero);
}

}  // namespace

void HeroBoard::Open(WindowBase& window, HeroBoardParam param) {
  param_ = std::move(param);
  // At most one hero per slot, so a line-up that isn't full has a free slot. TapEntry relies on
  // this.
  param_.most = std::min(param_.most, kSlots);
  formation_ = param_.formation;
  // Count and IsFull go by the size of the map. A hero who is gone, or a slot outside 1 to 6,
  // would otherwise use up a place that the player can't see.
  std::erase_if(formation_, [](const auto& slot) {
    return slot.first < 1 || slot.first > kSlots || !GetHeroDataByHeroId(slot.second);
  });
  root_ = param_.root ? param_.root : window.root;
  SetButtonText(ButtonAt(root_, "yijian"), tr("loc_commander_battle_quick_setting"));
  PartAt(root_, "tips_label")->setString(tr("loc_commander_battle_setting_tips"));
  const Ref<Node> area = PartAt(root_, "slider");
  entries_.clear();
  isChanged_ = isRivalShown_ = false;
  // The window may be opened again for another battle.
  list_ = ShowList(
      area,
      {.count = [this] { return ::Count(entries_); },
       .file = "hero_small_card_single_item_btn.ani",
       .heights = {56},
       .show = [this](int i, const Ref<Node>& card) { ShowEntry(entries_[i], card); },
       .click =
           [this](int i, const Ref<Node>&) {
             // The entry is copied, because a tap that changes the line-up rebuilds entries_, and
             // a reference into it would dangle while TapEntry still runs. After a drag, the click
             // is ignored.
             if (!drag_.WasDragged()) TapEntry(Entry(entries_[i]));
           },
       .press =
           [this](int i, const Ref<Node>&) {
             // Slot 0 stands for the list as the start of a drag. Placed and blocked heroes can't
             // be dragged from here, so a drop from the list can't bring a hero or his model onto
             // the board twice.
             if (entries_[i].state == kFree) Pick(0, entries_[i].hero);
           },
       .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
  drag_.Install(
      window,
      {.list = area,
       .slots = kSlots,
       .box = [this](int slot) { return isRivalShown_ ? Ref<Node>() : GetSlot(slot)->At("hero_btn"); },
       .begun =
           [this](int from) {
             // The list must not scroll along with the dragged hero; the end of the drag turns
             // scrolling on again.
             list_->setScrollEnabled(false);
             MarkFreeSlot(from);
           },
       .dropped = [this](int from, int to, bool isOverList) { Drop(from, to, isOverList); },
       .ended =
           [this] {
             list_->setScrollEnabled(true);
             // MarkFreeSlot may have given a free slot another skin, so the free ones are painted
             // anew, whatever the drop did.
             for (int slot = 1; slot <= kSlots; ++slot) {
               if (!GetHero(slot)) ShowFreeSlot(slot);
             }
           }});
  root_->playAnimation("idle");
  Update();
}

// The entries are rebuilt before the refresh, because the list's callbacks read their number and
// contents from entries_.
void HeroBoard::Update() {
  ShowHeads();
  ShowBoard();
  ListHeroes();
  list_->refresh(true);
}

// ---- Who stands where ----

Ref<HeroRecord> HeroBoard::GetHero(int slot) const {
  const auto hero = formation_.find(slot);
  return hero == formation_.end() ? Ref<HeroRecord>() : GetHeroDataByHeroId(hero->second);
}

int HeroBoard::GetFreeSlot() const {
  // The lowest free number wins: with 1, 2 and 4 taken, the result is 3.
  for (int slot = 1; slot <= kSlots; ++slot) {
    if (!formation_.contains(slot)) return slot;
  }
  return 0;
}

std::int64_t HeroBoard::GetFight() const {
  std::int64_t fight = 0;
  for (int slot = 1; slot <= kSlots; ++slot) {
    if (const auto hero = GetHero(slot)) fight += GetHeroFight(hero);
  }
  return fight;
}

Ref<Node> HeroBoard::GetSlot(int slot) const { return PartAt(root_, "base_own" + ToText(slot)); }

int HeroBoard::FindSlot(Ref<Node> button) const {
  // The button lies somewhere inside a slot's node, so the search climbs through its parents until
  // one of them is a slot, and gives up at the root.
  for (; button && button != root_; button = button->getParent()) {
    for (int slot = 1; slot <= kSlots; ++slot) {
      if (button == GetSlot(slot)) return slot;
    }
  }
  return 0;
}

// ---- The list ----

void HeroBoard::ListHeroes() {
  std::map<std::int64_t, std::int64_t> slots;  // by hero
  std::set<std::int64_t> models;
  for (const auto& [slot, heroId] : formation_) {
    slots[heroId] = slot;
    if (const auto hero = GetHeroDataByHeroId(heroId)) models.insert(hero->modelId);
  }
  entries_.clear();
  for (const auto& hero : gHeroData.heroes) {
    Entry entry{.hero = hero, .fight = GetHeroFight(hero)};
    // Placed is tested before blocked: a placed hero's own model is in the set, too, and he would
    // otherwise count as blocked by himself.
    if (const auto slot = slots.find(hero->heroId); slot != slots.end()) {
      entry.state = kPlaced;
      entry.slot = slot->second;
    } else if (models.contains(hero->modelId)) {
      entry.state = kBlocked;
    }
    entries_.push_back(std::move(entry));
  }
  std::ranges::stable_sort(entries_, {}, [](const Entry& entry) {
    // The states are 0, 1 and 2 in the order of the enum, so the minus puts placed heroes first,
    // by slot, then the free ones, then the blocked ones. Among the last two, whose slot is 0, the
    // higher fight comes first and then the higher model id. Free heroes with 900 and 700 thus
    // follow all placed ones, 900 ahead.
    return std::tuple(-entry.state, entry.slot, Descending(entry.fight), Descending(entry.hero->modelId));
  });
}

void HeroBoard::ShowEntry(const Entry& entry, const Ref<Node>& card) const {
  ShowHeroHeadIcon(card, DescribeHero(*entry.hero, entry.state == kFree ? "ordinary" : "into_battle"));
  // Indexed by HeroState, so the order must match the enum. A free hero has no text.
  const char* const texts[] = {"loc_troops_setting_cannot_set", nullptr, "loc_troops_setting_already_set"};
  card->At("state_label")->setString(texts[entry.state] ? tr(texts[entry.state]) : "");
}

// ---- The board, and the heads of the other side ----

void HeroBoard::ShowHeads() const {
  // The heads show the side that isn't on the board, so each choice here is the opposite of the
  // one in ShowBoard.
  const Ref<Node> panel = PartAt(root_, "head_anim");
  panel->setSkin(isRivalShown_ ? "own" : "enemy");
  panel->At("name_label")
      ->setString(tr(isRivalShown_ ? "loc_commander_battle_my_setting" : "loc_commander_battle_op_setting"));
  panel->At("fight_label")
      ->setString(isRivalShown_ ? tr("loc_commander_battle_my_ce", {GetFight()})
                                : tr("loc_commander_battle_op_ce", {param_.rivalFight}));
  if (const Ref<Node> button = FindButton(root_, "chakan")) {  // not for a defence: it has no rival yet
    SetButtonText(button, tr(isRivalShown_ ? "loc_commander_battle_back" : "loc_commander_battle_check_op"));
  }
  for (int slot = 1; slot <= kSlots; ++slot) {
    const Ref<Node> head = panel->At("hero_head" + ToText(slot));
    const auto hero = isRivalShown_ ? GetHero(slot) : FindRecord(param_.rivals, slot);
    head->setVisible(static_cast<bool>(hero));
    if (!hero) continue;
    HeroIconParam icon = DescribeHero(*hero);
    icon.isAwake = GetHeroIsAwakeByHeroData(hero);
    ShowHeroHeadIcon(head, icon);
  }
}

void HeroBoard::ShowBoard() const {
  for (int slot = 1; slot <= kSlots; ++slot) {
    if (isRivalShown_) {
      ShowRivalSlot(slot);
    } else {
      ShowOwnSlot(slot);
    }
  }
  // The count of heroes is written for the player's own side only. For the rival, the fight label
  // changes just if the opener asked for it.
  if (!isRivalShown_) {
    PartAt(root_, "fight_label")->setString(tr("loc_commander_battle_my_ce", {GetFight()}));
    PartAt(root_, "number_label")->setString(tr("loc_commander_battle_num", {Count(), param_.most}));
  } else if (param_.isRivalFightOnBoard) {
    PartAt(root_, "fight_label")->setString(tr("loc_commander_battle_op_ce", {param_.rivalFight}));
  }
}

void HeroBoard::ShowOwnSlot(int slot) const {
  const Ref<Node> node = GetSlot(slot);
  const auto hero = GetHero(slot);
  node->playLoop("own");
  ShowUnit(node, hero, "rightTop");
  if (!hero) return ShowFreeSlot(slot);
  node->setSkin("ordinary");
  node->At("state_label")->setString("");
}

void HeroBoard::ShowFreeSlot(int slot) const {
  GetSlot(slot)->setSkin("insertion");
  GetSlot(slot)
      ->At("state_label")
      ->setString(tr(IsFull() ? "loc_troops_setting_full" : "loc_troops_setting_wait_for_set"));
}

void HeroBoard::ShowRivalSlot(int slot) const {
  const Ref<Node> node = PartAt(root_, "base_enemy" + ToText(slot));
  const auto hero = FindRecord(param_.rivals, slot);
  node->playLoop("enemy");
  node->setSkin(hero ? "ordinary" : "empty");
  ShowUnit(node, hero, "leftBottom");
}

// ---- What the player does ----

void HeroBoard::OnButton(const Ref<Node>& button, YXButtonEvent event) {
  const std::string& type = button->buttonType();
  if (event == YXButtonEventTouchDown) {
    // Each press on an occupied slot prepares a drag. Whether it was a drag or a tap is known at
    // the click, which takes the hero down only in the second case.
    if (const int slot = type == "shangzhen" ? FindSlot(button) : 0) Pick(slot, GetHero(slot));
  }
  if (event != YXButtonEventClick) return;
  if (type == "chakan") {
    // The heroes in the list and their states don't depend on the side shown, so the list isn't
    // rebuilt and keeps its position.
    isRivalShown_ = !isRivalShown_;
    root_->playAnimation(isRivalShown_ ? "enemy" : "own");
    ShowHeads();
    ShowBoard();
  } else if (type == "yijian") {
    FillAtOnce();
  } else if (type == "shangzhen" && !drag_.WasDragged()) {
    if (const auto hero = GetHero(FindSlot(button))) TakeDown(hero->heroId);
  }
}

void HeroBoard::Edited() {
  isChanged_ = true;
  Update();
}

void HeroBoard::TapEntry(const Entry& entry) {
  if (entry.state == kBlocked) return WarnKey("loc_troops_setting_same_hero");
  if (entry.state == kPlaced) return TakeDown(entry.hero->heroId);
  // Must come before GetFreeSlot: below the limit there is a free slot, so 0 is never used as a
  // key.
  if (IsFull()) return WarnKey("loc_commander_battle_full_atk_tips");
  formation_[GetFreeSlot()] = entry.hero->heroId;
  Edited();
}

// Searches by hero, since a tap in the list doesn't pass a slot. If he isn't on the board, nothing
// changes and the line-up doesn't count as edited.
void HeroBoard::TakeDown(std::int64_t heroId) {
  const auto slot = std::ranges::find(formation_, heroId, [](const auto& taken) { return taken.second; });
  if (slot == formation_.end()) return;
  formation_.erase(slot);
  Edited();
}

// The strongest heroes of different models, with defenders in front.
void HeroBoard::FillAtOnce() {
  constexpr int kAttack = 1, kDefence = 2, kAssist = 3;
  // With an empty board, ListHeroes makes every hero free and sorts by fight alone. Otherwise the
  // placed ones would come first, and others would be blocked.
  formation_.clear();
  ListHeroes();
  std::vector<Ref<HeroRecord>> chosen;
  std::set<std::int64_t> models;
  for (const Entry& entry : entries_) {
    if (::Count(chosen) >= param_.most) break;
    // The insertion fails for a model already chosen, so the stronger hero of a model is kept.
    if (models.insert(entry.hero->modelId).second) chosen.push_back(entry.hero);
  }
  // Slots are filled from 1 without gaps, so the count plus 1 is the next one. If the chosen
  // heroes have the types 1, 2, 3 and 2, both defenders get slots 1 and 2, the attacker 3 and the
  // assistant 4. A hero whose model has no row or another type is left out.
  for (const int type : {kDefence, kAttack, kAssist}) {
    for (const auto& hero : chosen) {
      const auto model = GetHeroCfgById(hero->modelId);
      if (model && model->intValue("type") == type) formation_[Count() + 1] = hero->heroId;
    }
  }
  Edited();
}

void HeroBoard::Pick(int from, const Ref<HeroRecord>& hero) {
  // A second press during a drag must not replace dragged_, which Drop reads at the end.
  if (!hero || drag_.IsPicked()) return;
  dragged_ = hero;
  drag_.Pick(from, [hero] {
    const Ref<Node> picture = Node::create();
    UpdateHeroModelIcon(picture, hero, "rightTop");
    return picture;
  });
}

// On a full board, the free slot shows whether the dragged hero may go there: only one already on the board may.
void HeroBoard::MarkFreeSlot(int from) const {
  const int free = GetFreeSlot();
  // With a limit of 5, a full board has one free slot. With 6 it has none, the result is 0 and
  // nothing is marked.
  if (IsFull() && free > 0) GetSlot(free)->setSkin(from == 0 ? "prohibit" : "empty");
}

// From the list, a hero can replace another even on a full board, as the number stays the same; an
// empty slot needs room. Between slots, a hero moves or swaps, which never changes the number. A
// drop outside, or on the slot where the drag began, changes nothing.
void HeroBoard::Drop(int from, int to, bool isOverList) {
  if (from == 0 && to > 0) {
    if (IsFull() && !formation_.contains(to)) return WarnKey("loc_commander_battle_full_atk_tips");
    formation_[to] = dragged_->heroId;
    Edited();
  } else if (from > 0 && to == 0 && isOverList) {
    TakeDown(dragged_->heroId);
  } else if (from > 0 && to > 0 && from != to) {
    const auto other = formation_.find(to);
    if (other == formation_.end()) {
      formation_.erase(from);
    } else {
      // The other hero is moved before his slot is overwritten below, or his id would be lost. If
      // 1 holds A and 2 holds B, dragging A to 2 first puts B in 1, then A in 2.
      formation_[from] = other->second;
    }
    formation_[to] = dragged_->heroId;
    Edited();
  }
}
