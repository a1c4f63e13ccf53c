// Window 204 shows the player's resources, and the counters that the window under it needs. A window opens itself first
// and then the bar. Each scene has one bar: opening it again changes its look.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "host/ui/window.h"

struct ResourceBarParam {
  static constexpr int kWindow = 204;
  std::string skinName = "hud";    // which counters it shows
  std::string animationName;       // "enter" and "out" play once, others in a loop
  bool isForceNotFlipX = false;    // stays unmirrored in right-to-left layout
  std::int64_t frontWindowId = 0;  // the window for which it is opened
};

// The open bar, for a window that changes its counters. With frontWindowId the change is for that window, even while
// another one lies above it; without, for the window in front.
class ResourcesBarView : public WindowBase {
 public:
  // The items are those of the skins "skin1" to "skin5", by ID.
  virtual void UpdateViewSkin(const std::string& skinName, std::vector<std::string> itemList = {},
                              std::int64_t frontWindowId = 0) = 0;
  // Shows only these resources (of ENUM_RSOURCE_PROP_TYPE), from the right.
  virtual void UpdateHudSkin(std::vector<int> resList, std::int64_t frontWindowId = 0) = 0;
  virtual void UpdateItemByID(std::int64_t itemID) = 0;  // the item that the skin "millionaire_dice" counts
};

// Empty when there is none.
inline Ref<ResourcesBarView> GetResourcesBar() {
  return RefCast<ResourcesBarView>(WindowManager.GetCurrentWindowManager().GetWindowByID(ResourceBarParam::kWindow));
}
