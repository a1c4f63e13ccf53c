#include "game/common/unbuilt.h"

#include "game/corps/data_corps.h"

[[gnu::weak]] void CorpsPushHandler(int type, int msgId, std::string_view data, int state) {
  NotBuilt("CorpsPushHandler");
}

[[gnu::weak]] void RequestCorpsInfo(std::int64_t allianceId,
                                    std::function<void(const Ref<AllianceRecord>& alliance)> callback) {
  // The callback expects an alliance, so it is wrapped to receive an empty one. The test is needed
  // because calling an empty std::function throws.
  NotBuilt("RequestCorpsInfo", [callback = std::move(callback)] {
    if (callback) callback({});
  });
}
[[gnu::weak]] void RequestCorpsDonate(std::function<void()> callback) { NotBuilt("RequestCorpsDonate", callback); }
[[gnu::weak]] void RequestCorpsNoticeList(bool isRead, std::function<void()> callback) {
  NotBuilt("RequestCorpsNoticeList", callback);
}
[[gnu::weak]] void RequestCorpsActivity(int type, std::function<void()> callback) {
  NotBuilt("RequestCorpsActivity", callback);
}
