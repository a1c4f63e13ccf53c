// Window 400: the older commanders, each with his details, and how he is raised.
//
// The right half of the window shows the one selected commander in one of three ways: his details, what the next level
// brings, or what the next stage brings. A commander whom the player doesn't own is shown as he will be in the end.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/items/items.h"
#include "game/player/commanders.h"
#include "host/ui/window.h"

class ConfigRow;

// What a level costs in experience items, and how far they lead.
struct ChosenExpItems {
  std::vector<ItemRecord> items;
  int level = 0;
  std::int64_t exp = 0;  // within that level
};

class WindowHeroGrowth : public WindowBase {
 public:
  enum Mode { kDetails, kLevelUp, kStageUp };

  void InitUI() override;
  int OnGetWindowType() const override { return 400; }
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;

 private:
  void OnButton(const Ref<Node>& button);
  void SetMode(int newMode);
  void UpdateUI();

  // ---- The selected commander (growth_panel.cpp) ----
  void OnSwitchHero();
  void ShowHeader(const ConfigRow& commander);
  void ShowDetails(const ConfigRow& commander);
  void ShowFriendship(const ConfigRow& commander);
  void ShowLevelUp();
  void UpdateHeroAttribute(const Ref<Node>& line, std::int64_t heroId, int level, bool withNextLevel, int index) const;
  void ShowSkillTip(int number);
  void ShowFriendshipTip();
  void ShowTypeTip();
  void ShowExpItemTip(int number);

  // ---- Levels (growth_levels.cpp) ----
  ChosenExpItems CalcItemUsed(bool isAuto) const;  // up to the next level, or as far as the items reach
  void UpgradeHero(bool isAuto);
  void AddCommanderUpgradeEffect(int oldLevel);

  std::optional<std::int64_t> selectHeroId;
  int mode = kDetails;
  Ref<CommanderRecord> userHero;     // empty when the player doesn't own him
  int heroLevel = 0, heroStage = 0;  // as shown
};

// The commander and all his friends are garrisoned.
bool IsFriendSkillActivated(std::int64_t heroId);
