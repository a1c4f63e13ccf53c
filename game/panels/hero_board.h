// The line-up for a battle of heroes alone: six slots, the player's heroes beside them, and the rival's line-up to
// compare. Heroes go up and down by tap, by drag, and all at once.
//
//   board_.Open(*this, {.formation = gEmbattleData.attackList, .rivals = rivals, .rivalFight = fight});
//   root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) { board_.OnButton(button, event); ...
//   };
//
// The layout has the slots "base_own1" to "base_own6" and "base_enemy1" to "base_enemy6", the heads of the side that
// isn't on the board in "head_anim", and the heroes in "slider". Edits only change the board; the opener saves them.
#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "game/common/controls/slot_drag.h"
#include "game/heroes/data_embattle.h"
#include "host/ref.h"
#include "host/ui/scroll_slider.h"

struct HeroRecord;

struct HeroBoardParam {
  Ref<Node> root;                         // the part of the layout that holds the board; empty: all of it
  HeroFormation formation;                // a hero who is gone leaves his slot
  int most = 5;                           // heroes on the board
  std::map<int, Ref<HeroRecord>> rivals;  // by slot
  std::int64_t rivalFight = 0;
  bool isRivalFightOnBoard = false;  // show rivalFight on the board, too, not only beside the heads
};

class HeroBoard {
 public:
  static constexpr int kSlots = 6;

  // Whenever the window opens: its root is the layout.
  void Open(WindowBase& window, HeroBoardParam param);
  // Repaints everything; the list starts at its first hero.
  void Update();
  // For every event of the window's buttons: "chakan", "yijian" and "shangzhen" belong to the board.
  void OnButton(const Ref<Node>& button, YXButtonEvent event);

  const HeroFormation& GetFormation() const { return formation_; }
  bool IsChanged() const { return isChanged_; }  // by the player, since it was opened
  std::int64_t GetFight() const;                 // of the player's line-up

 private:
  enum HeroState { kBlocked, kFree, kPlaced };  // blocked: another hero of his model is on the board
  struct Entry {
    Ref<HeroRecord> hero;
    HeroState state = kFree;
    std::int64_t slot = 0;  // of a placed one
    std::int64_t fight = 0;
  };

  bool IsFull() const { return Count() >= param_.most; }
  int Count() const { return static_cast<int>(formation_.size()); }
  int GetFreeSlot() const;  // 0: none
  Ref<HeroRecord> GetHero(int slot) const;
  Ref<Node> GetSlot(int slot) const;
  int FindSlot(Ref<Node> button) const;  // 0: the button isn't in a slot

  void ListHeroes();
  void ShowEntry(const Entry& entry, const Ref<Node>& card) const;
  void ShowHeads() const;
  void ShowBoard() const;
  void ShowOwnSlot(int slot) const;
  void ShowFreeSlot(int slot) const;
  void ShowRivalSlot(int slot) const;

  void Edited();
  void TapEntry(const Entry& entry);
  void TakeDown(std::int64_t heroId);
  void FillAtOnce();
  void Pick(int from, const Ref<HeroRecord>& hero);
  void MarkFreeSlot(int from) const;
  void Drop(int from, int to, bool isOverList);

  HeroBoardParam param_;
  HeroFormation formation_;
  Ref<Node> root_;
  Ref<GUIScrollSlider> list_;
  std::vector<Entry> entries_;
  SlotDrag drag_;
  Ref<HeroRecord> dragged_;
  bool isChanged_ = false, isRivalShown_ = false;
};
