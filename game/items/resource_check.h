// Whether the player has enough gold, wood, oil or iron. If not, he can cover the missing part in a separate window, or
// is told that his storage is too small. Buttons that cost something use price.h instead.
#pragma once

#include <cstdint>
#include <functional>

struct Price;
struct event_message_box_resource_not_enough;

inline constexpr int kResourcesShortWindow = 209;  // takes event_message_box_resource_not_enough

struct ResourceCheckParam {
  int costResType = 0;  // resource code 1 to 4
  double costResNum = 0;
  int eventId = 0;         // the player pays the shortfall in diamonds
  int useItemEventId = 0;  // items have covered it
};

struct ResourceCheckResult {
  bool enough = true;
  std::int64_t diamonds = 0;  // the price of the shortfall
  bool overCap = false;       // the storage can't hold that much: the window says which to build
};

ResourceCheckResult CheckResourceEnough(const ResourceCheckParam& param);
ResourceCheckResult CheckResourcesEnough(const Price& price);  // the same for several
std::int64_t GetShortfallPrice(const Price& price);            // in diamonds; 0 when nothing is missing
// A cost by a resource's code. Those beyond gold, wood, oil, iron and diamonds are left to the server.
Price& AddResourceCost(Price& price, std::int64_t code, double amount);

// The price to which the player agreed in the window for missing resources. It is set while the button's owner handles
// that window's event, because the price may have risen since.
class AgreedShortfall {
 public:
  AgreedShortfall(const event_message_box_resource_not_enough& shown, std::int64_t diamonds);
  ~AgreedShortfall();
  AgreedShortfall(const AgreedShortfall&) = delete;
  AgreedShortfall& operator=(const AgreedShortfall&) = delete;

  static bool IsExceededBy(const Price& price);  // false when no such window was involved

 private:
  const event_message_box_resource_not_enough& shown_;
  std::int64_t diamonds_;
  const AgreedShortfall* before_;
};

// Before items add to a resource: what the storage can't hold would be lost, so the player is asked first.
void AskBeforeOverflow(int resType, double gain, std::function<void()> use);
