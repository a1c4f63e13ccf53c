// Window 400: the older commanders, each with his details, and how he is raised.
//
// The right half of the window shows the one selected commander in one of three ways: his details, what the next level
// brings, or what the next stage brings. A commander whom the player doesn't own is shown fully grown.
#pragma once

#include <cstdint>
#include <string>

#include "game/commanders/commanders.h"
#include "game/commanders/windows/growth/commander_levels.h"
#include "game/commanders/windows/growth/commander_list.h"
#include "game/items/items.h"
#include "host/ui/window.h"

class ConfigRow;

// The item that brings a commander to a stage; stage 0 recruits him.
struct CommanderShards {
  std::int64_t itemId = 0, required = 0, owned = 0;
  bool IsEnough() const { return itemId != 0 && owned >= required; }
};
CommanderShards GetShards(std::int64_t heroId, int stage);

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
  void ShowThirdButton(const char* type, const std::string& text, bool hasRedPoint = false);
  void ShowFriendship();
  void ShowSkillTip(int number);
  void ShowFriendshipTip();
  void ShowTypeTip();

  // ---- Recruiting and stages (growth_stage.cpp) ----
  void ShowShards(const CommanderShards& shards, const char* skin);
  void ShowShardTip();
  void ShowRecruit();
  void Recruit();
  void ShowStageUp();
  void StageUp();

  CommanderList list_{*this, [this] { UpdateUI(); }};
  CommanderLevels levels_{*this, [this] { UpdateUI(); }};

  int mode = kDetails;
  std::int64_t heroId = 0;           // the one who is shown
  Ref<ConfigRow> commander;          // his row of ct_new_commander
  Ref<CommanderRecord> userHero;     // empty when the player doesn't own him
  int heroLevel = 0, heroStage = 0;  // as shown
  bool recruitable = false;          // the one who is shown
  ItemCost recruitItem;              // what he costs now, or his next stage
};

// The commander and all his friends are garrisoned.
bool IsFriendSkillActivated(std::int64_t heroId);
