// The gates of the game's functions: which are open to the player, and why others aren't yet.
//
// A function is a row of ct_function_unlock, named by FUNC_UNLOCK_TYPE. Its switch can close it for everybody;
// otherwise a condition decides: player level, day since the server has opened, a building, or the level of the
// headquarters.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "host/ref.h"

class ConfigRow;

inline constexpr int kAlwaysOpen = -1;  // a function without a gate

// What opens a function.
namespace UnlockKind {
inline constexpr int kPlayerLevel = 1, kServerDay = 2, kBuilding = 3, kHeadquarters = 4;
}

// ---- Gates ----

bool IsFuncOpen(std::int64_t funcId, bool isTips = false);  // with isTips the player is told why it is closed

struct FuncGate {
  bool open = false;
  std::string tip;              // why it is closed
  std::int64_t unlockTime = 0;  // seconds; in place of the tip when the day is yet to come
};
// The same answer for callers that show the reason themselves.
FuncGate IsFuncOpen2(std::int64_t funcId);

bool IsFuncOpening(std::int64_t funcId);              // the switch alone
bool IsFuncUnlock(std::int64_t funcId);               // the condition alone
bool IsFuncReminderUnlock(std::int64_t funcId);       // the condition from which it is announced
bool IsUnlockCondition(int kind, std::int64_t para);  // of UnlockKind

// The player has seen that a function is open.
void DeleteFuncUnlock(std::int64_t funcId);
// From now on, when the player, his headquarters or a new building opens a function, a light leads to its button.
void InstallFuncAnnouncer();

// ---- Config ----

Ref<ConfigRow> GetFuncUnlockCfg(std::int64_t funcId);
Ref<ConfigRow> GetFuncUnlockTaskCfg(std::int64_t taskId);  // of ct_function_task
// The functions with a chapter of tasks, and the tasks of one (of ct_function_task).
std::vector<Ref<ConfigRow>> GetFuncTaskList();
std::vector<Ref<ConfigRow>> GetFuncTaskById(std::int64_t funcId);

// ---- Given by the game's interfaces; nothing here calls them yet ----

// The next functions that player levels will open, three at most; and those opened between two levels.
std::vector<Ref<ConfigRow>> GetFuncUnlockCfgNum(int playerLevel);
std::vector<Ref<ConfigRow>> GetFuncUnlockCfgTotal(int levelStar, int levelEnd);
