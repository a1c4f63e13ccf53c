// The class of the equipment workshop, and what its tabs are made of. Each tab stands in a file of its own and keeps
// its state to itself; the window has the tab bar, the filter, the list of equipment with its selection, and the
// resource bar.
//
//   window_350_equip_make.cpp   make_tab.cpp   remake_tab.cpp   decompose_tab.cpp   shop_tab.cpp
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/equip/windows/workshop/window_350_equip_make.h"
#include "game/items/award.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/window.h"

class ConfigRow;
class WindowEquipMake;
struct HeroEquipRecord;
struct ItemCount;

// An entry of the list: a design to make, or one of the player's pieces.
struct EquipMakeEntry {
  Ref<ConfigRow> equipCfg;         // of ct_hero_equipment
  Ref<HeroEquipRecord> equipData;  // as it was when the list was made; empty for a design
  bool isCanMake = false;          // the player can pay for the design
};

// Created when first shown; it lives as long as the window. An answer is shown in whichever workshop is open by then:
// WhileShown(&window, ...).
class WorkshopTab {
 public:
  WorkshopTab(WindowEquipMake& window, const Ref<Node>& panel) : panel(panel), window(window) {}
  virtual ~WorkshopTab() = default;

  virtual void OnEnter() {}                             // the player comes to the tab
  virtual void UpdateEquipInfo() {}                     // shows the selected entry, or that there is none
  virtual void Stop() {}                                // he turns to something else: automatic rolling stops
  virtual void OnClick(const Ref<Node>& /*button*/) {}  // of all buttons that the window doesn't handle itself
  virtual void OnDoEvent(const Event& /*event*/) {}     // while it is shown
  virtual void OnUpdate() {}                            // every frame, likewise
  virtual void OnIdleEnd() {}                           // the window's animation "idle", likewise

  const Ref<Node> panel;  // the tab's own part of the layout

 protected:
  bool IsShown() const;  // a reply may come after the player has gone to another tab

  WindowEquipMake& window;
};

std::int64_t GetAdditionBag(const ConfigRow& equipCfg);  // of what a new piece can have; 0: nothing

std::unique_ptr<WorkshopTab> CreateMakeTab(WindowEquipMake& window, const Ref<Node>& panel);
std::unique_ptr<WorkshopTab> CreateRemakeTab(WindowEquipMake& window, const Ref<Node>& panel);
std::unique_ptr<WorkshopTab> CreateDecomposeTab(WindowEquipMake& window, const Ref<Node>& panel);
std::unique_ptr<WorkshopTab> CreateShopTab(WindowEquipMake& window, const Ref<Node>& panel);

class WindowEquipMake final : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;
  void OnClose() override;

  WorkshopTab& GetTab();  // the current one
  // Updates everything and rebuilds the list. If a piece is given, it stays selected; otherwise its position does.
  void UpdateUI(std::int64_t equipId = 0);
  void UpdateEquipList(bool isKeepPosition = false);  // shows the list again, in the order that it has
  void UpdateTab(int page);                           // repaints the list and the panel, after a request of that tab
  void OnEquipGone();                                 // one of the player's pieces is gone

  const EquipMakeEntry* GetSelected() const;      // null when the list is empty
  Ref<HeroEquipRecord> GetSelectedEquip() const;  // the selected piece as it is now; empty when it has gone

  // ---- What several tabs show ----

  void ShowEmpty(const std::string& text);  // in place of the panel: nothing is listed
  void UpdateEquipBaseInfo(const Ref<Node>& info) const;
  // The items that something costs or gives, each with its tip. Returns the area around them.
  Ref<Node> ShowMaterials(const std::vector<ItemCount>& materials, bool isCounted);
  // The rows of a piece's additions, which are explained when tapped. The rows' tags tell which additions they are: the
  // piece's own, or with kRemakeTags those offered by remaking. With `known`, what isn't among those is marked as new.
  void ShowAdditions(const Ref<Node>& info, const HeroEquipRecord& equip, int firstTag = 0,
                     const std::optional<std::vector<std::int64_t>>& known = {}) const;
  static constexpr int kRemakeTags = 100;

 private:
  void OnClick(const Ref<Node>& button);
  void ChangeTab(int page);
  void UpdateTabButton(int page);
  void UpdateResourcesView();

  void UpdateSortName();
  void ChangeSort(int sortIdx);

  void ShowEquip(int index, const Ref<Node>& cell) const;
  void SelectEquip(int index);
  void LockEquip();
  Ref<Node> GetMaterialIcon(int number);
  void ShowMaterialTips(int number);
  void ShowEquipAdditionAttrTips(const Ref<Node>& button) const;
  void ShowEquipTotalAdditionAttrTips(const Ref<Node>& button) const;

  int curPageIdx_ = Equip_Make_Page::Make;
  std::map<int, std::unique_ptr<WorkshopTab>> tabs_;  // by page
  int sortIdx_ = 1;                                   // the filter: 1 all, else the type of equipment plus 1
  std::vector<EquipMakeEntry> equipList_;
  int selectEquipIdx_ = 0;  // in the list
  Ref<GUIScrollSlider> list_;
  std::vector<RewardEntry> materials_;  // those on display
  bool isRemakeReported_ = false;       // the server knows that the remake tab was looked at
  bool hasResourcesView_ = false;       // the resource bar was opened for this window
};
