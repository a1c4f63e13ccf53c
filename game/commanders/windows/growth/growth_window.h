// Window 400: the older commanders, each with his details, and how he is raised.
//
// The right half of the window shows the one selected commander in one of three ways: his details, what the next level
// brings, or what the next stage brings. A commander whom the player doesn't own is shown fully grown.
#pragma once

#include <cstdint>

#include "game/commanders/commanders.h"
#include "game/commanders/windows/growth/commander_levels.h"
#include "game/commanders/windows/growth/commander_list.h"
#include "game/commanders/windows/growth/commander_stages.h"
#include "host/ui/window.h"

class ConfigRow;

class WindowHeroGrowth : public WindowBase {
 public:
  enum Mode { kDetails, kLevelUp, kStageUp };

  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;

 private:
  void OnButton(const Ref<Node>& button);
  void SetMode(int newMode);
  void UpdateUI();

  // ---- The selected commander (growth_panel.cpp) ----
  void OnSwitchHero();
  void ShowHeader();
  void ShowDetails();
  void ShowFriendship();
  void ShowSkillTip(int number);
  void ShowFriendshipTip();
  void ShowTypeTip();

  CommanderList list_{*this, [this] { UpdateUI(); }};
  CommanderLevels levels_{*this, [this] { UpdateUI(); }};
  CommanderStages stages_{*this};

  int mode = kDetails;
  std::int64_t heroId = 0;           // the one who is shown
  Ref<ConfigRow> commander;          // his row of ct_new_commander
  Ref<CommanderRecord> userHero;     // empty when the player doesn't own him
  int heroLevel = 0, heroStage = 0;  // as shown
};
