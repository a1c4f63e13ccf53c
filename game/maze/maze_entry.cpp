// The way into the maze, its guides and its energies.
#include <algorithm>
#include <utility>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/warnings.h"
#include "game/common/while_here.h"
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/guide/focus.h"
#include "game/guide/function_guide.h"
#include "game/guide/guide.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/items/price.h"
#include "game/maze/data_maze.h"
#include "game/maze/maze_messages.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/player/windows/window_764_buy_energy.h"
#include "host/enums.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

// Having exactly the value is enough: 5 held for 5 passes. A refusal shows a warning to the
// player, so this isn't meant for silent checks, and nothing is spent here.
bool IsEnough(std::int64_t held, std::int64_t value, const char* refusal) {
  if (held >= value) return true;
  WarnKey(refusal);
  return false;
}

// The energies are unknown before the maze is loaded.
bool IsFull(std::int64_t held, int cap) {
  const double most = GetBattelCfgNumberById(cap);
  // Nothing held is never full, even if the cap reads as 0, where 0 >= 0 would hold. More than the
  // cap, such as 12 of 10, still counts as full.
  return held > 0 && static_cast<double>(held) >= most;
}

}  // namespace

void OpenMazeView(std::function<void()> callback) {
  if (!TryOpenAsMember()) return;
  RequestMazeData(WhileHere(WhileInCorps([callback = std::move(callback)] {
    OpenWindow(kMazeWindow);
    SetCorpsActivityOpenTime(CORPS_ACTIVITY_TYPE::maze);
    // RequestMazeData has stored the reply's box before this callback runs, so the test covers a
    // new box as well as one left from before.
    if (gDataMaze.randomBox.id > 0) OpenWindow(kMazeBoxWindow);
    if (DataLibrary.GetIsAuditVersion()) {
      OpenWindow(ResourceBarParam{.skinName = "diamond", .isForceNotFlipX = true, .frontWindowId = kMazeWindow});
    }
    if (callback) callback();
  })));
}

// ---- Energies ----

bool IsMazeMoveValue(std::int64_t value) {
  return IsEnough(gDataMaze.mineData.moveValue, value, "loc_maze_act_power_not_enough_tips");
}
bool IsMazeAttValue(std::int64_t value) {
  return IsEnough(gDataMaze.mineData.attackValue, value, "loc_maze_atk_power_not_enough_tips");
}

void OpenBuyEnergyWindow(int mode) {
  // The count can stay out of this request because its deed is made from the mode alone.
  if (IsUnderWay(MazeEnergyRequest{.mode = mode})) return;  // its answer tells how much still fits
  // The mode is one less than the matching RecoverTimeType value. Any other mode is treated as
  // move energy below.
  const bool isAttack = mode == RecoverTimeType::maze_detonator_energy - 1;
  const MazeMemberRecord& member = gDataMaze.mineData;
  OpenWindow(BuyEnergyParam{
      .title = tr("loc_corps_war_battle_buy_act_title"),
      .hasBuyNum = isAttack ? member.attackValue : member.moveValue,
      .maxBuyNum =
          static_cast<std::int64_t>(GetBattelCfgNumberById(isAttack ? BattleCfg::kMazeAttacks : BattleCfg::kMazeMoves)),
      .buyCostRes = {kMazeEnergyPrice},
      .energyType = mode,
      .callback = [mode](std::int64_t count, std::int64_t diamonds) {
        // The window counts in 64 bits and the message in int, hence the cast.
        RequestBuyMazeEnergy(mode, static_cast<int>(count), [diamonds](const MazeMemberRecord&) {
          // Paying waits for the server's answer. RequestBuyMazeEnergy doesn't call back on a null
          // reply, so a purchase without an answer takes no diamonds here. The new energy is
          // already stored by then.
          Pay({.diamonds = static_cast<double>(diamonds)});
          PostEvent(EVENT_TYPE::e_event_type_maze_update_ui);
        });
      }});
}

// This only asks whether some task can be claimed; it changes nothing.
bool MazeUpdateTaskRed() {
  return std::ranges::any_of(GetMazeTaskData(), [](const MazeTaskEntry& task) {
    return task.state == ClaimState::Claimable;
  });
}

bool IsShowMazeRedPoint() {
  // Without a corps nothing is shown, even if full energies or claimable tasks are still in the
  // store.
  if (!IsHasCorps()) return false;
  const MazeMemberRecord& member = gDataMaze.mineData;
  return IsFull(member.attackValue, BattleCfg::kMazeAttacks) || IsFull(member.moveValue, BattleCfg::kMazeMoves) ||
         MazeUpdateTaskRed();
}

// ---- Guides ----

void ShowMazeUnlockGuide() {
  ShowFunctionGuide({.guideId = TRIGGER_GUIDE::Maze_Unlock,
                     .functionId = FUNC_UNLOCK_TYPE::maze,
                     .dialogText = "loc_guide_treasure_speak_1"});
}

void ShowFirstOpenMazeGuide1() {
  // The early return also skips FinishUnlockGuide at the end.
  if (GetTriggerGuideValue(TRIGGER_GUIDE::First_Open_Maze) == 1) return;
  TalkOnce(TRIGGER_GUIDE::First_Open_Maze,
           {"loc_guide_treasure_speak_2", "loc_guide_treasure_speak_3", "loc_guide_treasure_speak_4"}, [] {
             constexpr int kArrowDown = 2;
             // This is checked when the talk is over, not when it starts, because a box window may
             // be open by then. The guide then ends without pointing at the reward button.
             if (WindowManager.GetCurrentWindowManager().GetWindowByID(kMazeBoxWindow)) return ClearTriggerGuideData();
             SetIsTriggerGuide(true);
             SetTriggerGuideId(TRIGGER_GUIDE::First_Open_Maze);
             FocusWindowNode(
                 {.windowId = kMazeWindow,
                  .nodePath = "reward_btn",
                  .arrowDirection = kArrowDown,
                  .arrowText = tr("loc_guide_treasure_click_3"),
                  .isForce = gPlayerData.isForceArrow,  // as in the step before
                  .isCheckFlipX = gPlayerData.focusArrowCheckFlipX});
           });
  // This stands outside the talk's callback, so it doesn't depend on whether the step with the
  // reward button is reached.
  FinishUnlockGuide(TRIGGER_GUIDE::Maze_Unlock, FUNC_UNLOCK_TYPE::maze);  // a player who is here knows the way
}

void ShowMazeRewardGuide() {
  // The talk ends with ClearTriggerGuideData, the same call with which ShowFirstOpenMazeGuide1
  // stops when a box window is open.
  Talk({"loc_guide_treasure_speak_5", "loc_guide_treasure_speak_6"}, ClearTriggerGuideData);
}
