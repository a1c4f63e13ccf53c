#include "game/common/unbuilt.h"

#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"

namespace {

// Lets a caller that waits for a reply go on without one.
template <class Reply> void NotBuiltReply(const char* name, const std::function<void(const Reply*)>& callback) {
  NotBuilt(name, [callback] {
    if (callback) callback(nullptr);
  });
}

}  // namespace

// ---- data_activity ----

[[gnu::weak]] Ref<ConfigRow> GetFirstPayCfg(bool) {
  NotBuilt("GetFirstPayCfg");
  return {};
}
[[gnu::weak]] void UpdateFaceGiftData(const FaceGiftsReply&) { NotBuilt("UpdateFaceGiftData"); }
[[gnu::weak]] void OpenWelfareMainView(std::optional<int>, std::optional<std::int64_t>) {
  NotBuilt("OpenWelfareMainView");
}

// ---- data_activity_server ----

[[gnu::weak]] void RequestActivityCalendar(std::function<void(const ActivityCalendarReply*)> callback) {
  NotBuiltReply("RequestActivityCalendar", callback);
}
[[gnu::weak]] void RequestSRecruitStart(const RecruitRequest&, std::function<void(const RecruitReply*)> callback) {
  NotBuiltReply("RequestSRecruitStart", callback);
}
[[gnu::weak]] void RequestMoneyPay(const MoneyPayParam&, std::optional<std::int64_t>) { NotBuilt("RequestMoneyPay"); }
