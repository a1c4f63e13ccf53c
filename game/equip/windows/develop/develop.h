// The class of the develop window and its two tabs. The window has the tab bar, the filter and the guide; each tab has
// its own list and what belongs to it.
//
//   window_352_equip_develop.cpp   upgrade_tab.cpp   forge_tab.cpp
//
// The tabs live as long as the window: their callbacks are wrapped in its WhileOpen.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/equip/windows/develop/window_352_equip_develop.h"
#include "game/items/items.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/window.h"

class WindowEquipDevelop;
struct HeroEquipRecord;

// The player's pieces, and the queues in which three of them grow.
class EquipUpgradeTab {
 public:
  explicit EquipUpgradeTab(WindowEquipDevelop& window);

  void Reset();                           // the window opens
  void UpdateUI();                        // the list is rebuilt
  void OnEquipChange();                   // the list keeps its order; also while the other tab is shown
  void UpdateProgress();                  // how far the pieces in the queues are
  void OnClick(const Ref<Node>& button);  // of a queue
  void FocusFirstEquip();                 // the guide's ring shows what to put into a queue

 private:
  void ShowEquip(int index, const Ref<Node>& cell);
  void ShowEquipInfo(int index);
  void ShowQueue(int slot);
  void ShowProgress(int slot);
  void EquipUpgradeSpeed(int slot);
  void StopEquipUpgrade(int slot);
  void ShowUpardeEquipTips(int slot);

  WindowEquipDevelop& window_;
  std::vector<Ref<HeroEquipRecord>> equipList_;  // as they were when the list was made
  Ref<GUIScrollSlider> list_;
  int emptySlotIdx_ = 0;     // the first idle queue since the window was opened
  Ref<Node> guideEquipBtn_;  // the first piece that can go there
};

// Forging, once for each piece: what it can bring, and what it costs.
class EquipForgeTab {
 public:
  explicit EquipForgeTab(WindowEquipDevelop& window);

  void SelectFirst() { selectEquipIdx_ = 0; }
  void UpdateUI();  // the list is rebuilt
  void OnClick(const Ref<Node>& button);
  void OnAnimEnd(const Ref<Node>& node, const std::string& name);

 private:
  // The selected piece as it is now; empty when the selection is past the end of the list.
  Ref<HeroEquipRecord> GetSelectedEquip() const;
  void ShowEquip(int index, const Ref<Node>& cell) const;
  void UpdateForgeEquipInfo();
  void ShowQualities(const HeroEquipRecord& equip);
  void ShowAttributes(const HeroEquipRecord& equip);
  void ShowMaterial();
  void EquipForge();
  void ShowForged(const Ref<HeroEquipRecord>& before, const Ref<HeroEquipRecord>& after);
  void ShowEquipAttrTips(const Ref<Node>& button);

  struct Forged {
    Ref<HeroEquipRecord> before, after;
  };

  WindowEquipDevelop& window_;
  const Ref<Node> panel_;
  std::vector<Ref<HeroEquipRecord>> forgeEquipList_;  // as they were when the list was made
  Ref<GUIScrollSlider> list_;
  int selectEquipIdx_ = 0;
  std::optional<ItemCost> material_;  // on display
  std::optional<Forged> forged_;      // while the animation runs
};

class WindowEquipDevelop final : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;

  void UpdateUI();                                       // the whole tab, from the top
  std::vector<Ref<HeroEquipRecord>> ListEquips() const;  // that pass the filter
  EquipForgeTab& GetForgeTab() { return *forgeTab_; }

 private:
  void OnClick(const Ref<Node>& button);
  void ChangeTab(int page);
  void UpdateTabs();
  void ChangeSort(int sortIdx);
  void UpdateProgress();
  void CheckTriggerGuide();

  int curPageIdx_ = Equip_Develop_Page::Upgrade;
  int sortIdx_ = 1;                  // of the filter, which both tabs share
  std::int64_t lastUpdateTime_ = 0;  // ms
  bool isReported_ = false;          // the server knows that the upgrade tab was looked at
  std::optional<EquipUpgradeTab> upgradeTab_;
  std::optional<EquipForgeTab> forgeTab_;
};
