// The class of the hero's window, and what its tabs are made of. Each tab stands in a file of its own and keeps its
// state to itself; the window shows the hero, chooses the tab and hears events.
//
//   window_411_hero_detail.cpp  opening, tabs, the arrows, events    attribute_tab.cpp  level, values, skills
//   hero_figure.cpp             background, figure, lock, reset      star_tab.cpp       the next star
//                                                                    equip_tab.cpp      what he wears
//                                                                    skin_tab.cpp       his looks
//                                                                    awake_tab.cpp      his talents, on awake_map.h
//                                                                    weapon_tab.cpp     his exclusive weapon
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/heroes/data_hero.h"
#include "game/heroes/windows/detail/window_411_hero_detail.h"
#include "host/ui/window.h"

class WindowHeroDetail;
struct HeroAttrTipParam;
struct HeroSkillTipParam;

// Created when first shown. It lives as long as the window, so its callbacks are wrapped in window.WhileOpen.
class HeroDetailTab {
 public:
  explicit HeroDetailTab(WindowHeroDetail& window) : window(window) {}
  virtual ~HeroDetailTab() = default;

  virtual void OnOpenWindow() {}  // opened again while already open: the player's choices are forgotten
  // The window redraws the hero or the tab: usually the background, the middle and the right panel.
  virtual void UpdateUI();
  virtual void UpdateMiddle() {}                        // what it adds around the figure
  virtual void UpdateRight(bool /*isKeepPosition*/) {}  // its part of the right panel; lists may stay where they are
  virtual void OnClick(const Ref<Node>& /*button*/) {}  // of all buttons that the window doesn't handle itself
  virtual void OnDoEvent(const Event& /*event*/) {}     // while it is shown, after the window's own handling

 protected:
  Ref<Node> At(std::string_view path) const;  // a part of the window, which the layout shows on this tab

  WindowHeroDetail& window;
};

std::unique_ptr<HeroDetailTab> CreateAttributeTab(WindowHeroDetail& window);
std::unique_ptr<HeroDetailTab> CreateStarTab(WindowHeroDetail& window);
std::unique_ptr<HeroDetailTab> CreateEquipTab(WindowHeroDetail& window);
std::unique_ptr<HeroDetailTab> CreateSkinTab(WindowHeroDetail& window);
std::unique_ptr<HeroDetailTab> CreateAwakeTab(WindowHeroDetail& window);
std::unique_ptr<HeroDetailTab> CreateWeaponTab(WindowHeroDetail& window);

// What the go button does.
enum class Hero_Operate_Type {
  None = 0,
  GotoBase = 1,  // to the headquarters, which has to rise first
  GotoStage = 3,
  Star = 4,  // nothing: the star has its own buttons
  GotoRecruit = 5,
};

class WindowHeroDetail final : public WindowBase {
 public:
  // ---- The hero on display, as of the last refresh ----

  std::int64_t modelId = 0, heroId = 0;
  Ref<HeroRecord> heroData;   // empty for a hero who isn't owned
  Ref<ConfigRow> heroConfig;  // his row of ct_hero
  int quality = 0;
  int starNum = 0, stage = 0, heroLevel = 1, heroWeaponLevel = 0;  // as shown; the highest for a hero who isn't owned
  HeroGrowth GetGrowth() const { return {.level = heroLevel, .star = starNum, .stage = stage}; }

  Hero_Operate_Type operateType = Hero_Operate_Type::None;  // set by the tabs, and kept until one sets it again
  std::int64_t skinSelectId = 0;  // chosen in the skin tab; the worn one when the shown hero changes
  bool isHeroWeaponUp = false;    // during the refresh that follows a new level of the weapon

  // window_411_hero_detail.cpp
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;
  void GoBack() override;

  void UpdateUI();  // everything
  void UpdateHeroInfo();
  void UpdateRight(bool isKeepPosition = false);
  void UpdateTabButtons();  // the hero's tabs anew, with their red points
  void ReadHero();          // after a request, which may have replaced the record
  int GetTabType() const { return btns_[curPageIdx_ - 1]; }
  void ShowTab(int type);  // if the hero has it; the arrows keep their list of heroes
  void GotoHeroStar();
  void OperateHero();
  // Tips with the hero's values as they are shown. The caller names the node, and the attribute or the skill.
  HeroAttrTipParam GetAttrTip(const Ref<Node>& parent, const std::string& attrName = "") const;
  void ShowSkillTip(const Ref<Node>& icon, HeroSkillTipParam skill) const;

  // hero_figure.cpp
  void UpdateHeroBg();
  void UpdateMiddle();
  void UpdateArrows();
  void ShowLock();
  void LockHero();
  void ResetHero();

 private:
  void OnClick(const Ref<Node>& button);
  HeroDetailTab& GetTab();

  void PrePareBtns();
  Ref<Node> GetTabButton(int position) const;
  void UpdateTabButton(int position);
  void UpdateHeader();
  void TapTab(int position);
  void EnterTab(int position);

  const std::vector<HeroDetailEntry>& GetWalkedList() const { return isWalkingUpStar_ ? upStarList_ : list_; }
  void UpdateHeroIdx();
  void FrontHero();
  void NextHero();
  void ChangeHero();
  void DeleteOneHero(std::int64_t deleteHeroId);

  std::vector<HeroDetailEntry> list_, upStarList_;  // all heroes, and those whose star can rise
  bool isWalkingUpStar_ = false;                    // the arrows lead through the latter
  int heroIdx_ = 0;                                 // in the walked list, from 1
  std::string sourceType_;
  bool isCloseHeroList_ = false;

  std::vector<int> btns_;                               // the offered tabs, as they stand in the bar
  int curPageIdx_ = 1;                                  // the shown one's place there, from 1
  std::map<int, std::unique_ptr<HeroDetailTab>> tabs_;  // by type
  bool isReported_ = false;                             // the server knows that the attributes were looked at
};
