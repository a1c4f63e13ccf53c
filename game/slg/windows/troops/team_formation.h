// Window 623: the player's troops for the shared maps, one at a time.
//
// The overview shows the buildings that feed a troop: the hero camps, each of which carries a hero, the elite camp and
// the barracks. On the other page the player puts heroes and elite armies into the troop's six places.
//
//   window_623_slg_team_formation.cpp   the troops' tabs, the two pages
//   formation_camps.cpp                 hero camps, elite camp
//   formation_barracks.cpp              the soldiers
//   formation_places.cpp                the places and the list of those who may stand there
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/common/controls/slot_drag.h"
#include "game/slg/slg_records.h"
#include "game/slg/windows/troops/formation_barracks.h"
#include "game/slg/windows/troops/formation_camps.h"
#include "game/slg/windows/troops/formation_cards.h"
#include "game/slg/windows/troops/formation_troop.h"
#include "game/slg/windows/troops/window_623_slg_team_formation.h"
#include "host/net/records.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/window.h"

struct HeroRecord;

enum class TeamViewType { Camp_Attack = 1, Embattle_Attack = 2 };

class WindowSLGTeamFormation : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;
  void GoBack() override;

 private:
  static constexpr int kTabs = 5;

  struct TroopTabLock {
    bool isUnlock = true;
    std::string unlockStr;  // what the player is told
  };

  // What may stand in a place: a hero, or an elite army.
  struct SlotListEntry {
    Ref<HeroRecord> hero;
    std::int64_t eliteId = 0;
    std::int64_t fightPower = 0, quality = 0;  // of the hero
    int troop = 0, atkPos = 0;                 // where it stands; 0: nowhere

    SLGFormSlot MakeSlot() const;
  };

  // ---- The window ----
  void BuildTabLocks();
  void UpdateUI();
  void UpdateTabs();
  void UpdateCampAttack();
  void ShowPage(TeamViewType page);
  void SelectTab(int tab);
  void OnButton(const Ref<Node>& button, YXButtonEvent event);
  void ShowPower() const;

  // ---- The places ----
  void InitPlaces();
  void UpdateEmbattleHero();
  void GetTotalHeroOrEliteList();
  void ShowSlot(int slot);
  void ShowEntry(const SlotListEntry& entry, const Ref<Node>& cell) const;
  void PickSlot(int slot);
  void PickEntry(const SlotListEntry& entry);
  void TapEntry(const SlotListEntry& entry);
  void Drop(int from, int to, bool isOverList);
  const char* FindRefusal(const SlotListEntry& entry, bool needsRoom) const;  // a text; null when it may stand there

  SLGFormationParam param_;
  TeamViewType page_ = TeamViewType::Camp_Attack;
  FormationTroop troop_;
  std::vector<TroopTabLock> tabLocks_;

  FormationCards cards_{[this] { UpdateUI(); }};
  FormationCamps camps_{*this, troop_, cards_, [this] { ShowPage(TeamViewType::Embattle_Attack); }};
  FormationBarracks barracks_{*this, troop_, cards_};

  std::vector<SlotListEntry> entries_;
  Ref<GUIScrollSlider> list_;
  SlotDrag drag_;
  SlotListEntry picked_;
};
