// The windows of the recharge rebate.
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "game/player/services.h"
#include "host/data.h"
#include "host/enums.h"
#include "host/window.h"

void OpenPayRebateWindow(bool isOpen, std::function<void()> yieldBack) {
  constexpr int kPayRebate = 953;
  if (DataPlayer.IsInGuideStatus() || (!gPlayerData.payRebateIsOpen && !isOpen)) return;
  // From here on an unasked call returns early until ClearPlayerCache restores the flag; isOpen
  // gets past it, but not past the guide or the gate.
  gPlayerData.payRebateIsOpen = false;
  if (!IsFuncOpen(FUNC_UNLOCK_TYPE::payRebate)) return;
  WindowManager.GetCurrentWindowManager().OpenWindow(kPayRebate);
  // Runs only after the window was requested; the early returns drop it.
  if (yieldBack) yieldBack();
}

void OpenPayRebateReceiveWindow() {
  constexpr int kPayRebateReceive = 956;
  if (DataPlayer.IsInGuideStatus() || !gPlayerData.isPayRebatOpen) return;
  // Either reward suffices: 0 diamonds with an unclaimed common reward still opens it.
  if (gPlayerData.payRebatDiamond > 0 || !gPlayerData.commonClaimed) {
    WindowManager.GetCurrentWindowManager().OpenWindow(kPayRebateReceive);
  }
}
