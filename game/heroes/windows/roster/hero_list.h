// The class of the hero list, and what its tabs are made of. Each tab stands in a file of its own and keeps its state
// to itself; the window chooses the tab, filters the heroes by their type and hears events.
//
//   window_410_hero_list.cpp  opening, tabs, filter, closing
//   roster_tab.cpp            all heroes, also those yet to be won
//   symbiosis_tab.cpp         heroes who borrow a level
//   compose_tab.cpp           several weak ones become a better one
//   decompose_tab.cpp         heroes become items
//   reborn_tab.cpp            a hero becomes another one
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "host/ui/window.h"

class ConfigRow;
class WindowHeroList;

// Lives as long as the window, so its callbacks are wrapped in window.WhileOpen.
class HeroListTab {
 public:
  explicit HeroListTab(WindowHeroList& window);
  virtual ~HeroListTab() = default;

  virtual void OnOpenWindow() {}  // also when it was open already
  // Redraws everything and forgets what the player has picked. Lists may stay where they are.
  virtual void UpdateUI(bool isKeepPosition) = 0;
  virtual void Refresh() { UpdateUI(true); }            // other data; what the player has picked may stay
  virtual void OnEnter() {}                             // the player comes here from another tab
  virtual bool IsHeld() { return false; }               // the player may not leave yet, and is told why
  virtual void OnFilter() {}                            // the player shows heroes of another type
  virtual void OnUpdate() {}                            // every frame while it is shown
  virtual void OnClick(const Ref<Node>& /*button*/) {}  // of all buttons that the window doesn't handle itself
  virtual void OnDoEvent(const Event& /*event*/) {}     // after the window's own handling, whatever tab is shown

 protected:
  WindowHeroList& window;
  const Ref<Node> root;  // the window's, whose skin shows the tab's parts
};

std::unique_ptr<HeroListTab> CreateRosterTab(WindowHeroList& window);
std::unique_ptr<HeroListTab> CreateSymbiosisTab(WindowHeroList& window);
std::unique_ptr<HeroListTab> CreateComposeTab(WindowHeroList& window);
std::unique_ptr<HeroListTab> CreateDecomposeTab(WindowHeroList& window);
std::unique_ptr<HeroListTab> CreateRebornTab(WindowHeroList& window);

class WindowHeroList final : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;
  void OnTouchEnded(const Touch& touch) override;

  // The frame and the shown tab.
  void UpdateUI(bool isKeepPosition = false);
  void Refresh();  // the same, but the player's picks may stay
  void UpdateFrame();
  void UpdateTabButton(int position);    // from 1
  void UpdateTabButtonOfType(int type);  // when it is offered
  int GetTabType() const { return btns_[curPageIdx_ - 1]; }
  bool IsShown(const HeroListTab& tab) const { return tabs_[GetTabType() - 1].get() == &tab; }
  bool PassesFilter(const ConfigRow& model) const;  // a row of ct_hero
  // Waits unseen behind another window, until e_event_type_return_hero_list_ui.
  void HideContent() { setVisible(false); }

 private:
  void OnButton(const Ref<Node>& button, YXButtonEvent event);
  HeroListTab& GetTab() { return *tabs_[GetTabType() - 1]; }

  void PrePareBtns();
  void TapTab(int position, YXButtonEvent event);
  void UpdateSortName();
  void UpdateHeroCount();
  void UpdateCollectionRedPoint();

  void Leave();  // unless the tab holds the player
  void ShowSortTips();
  void AddHeroBagNum();
  void OpenCollection();

  std::vector<int> btns_;                             // the offered tabs, as they stand in the bar
  int curPageIdx_ = 1;                                // the shown one's place there, from 1
  bool isHeroGone_ = false;                           // since the last frame
  int sortIdx_ = 1;                                   // the type of heroes: 1 all, or ct_hero's type + 1
  std::array<std::unique_ptr<HeroListTab>, 5> tabs_;  // by type
};

inline HeroListTab::HeroListTab(WindowHeroList& window) : window(window), root(window.root) {}
