// The radar's requests.
#include <utility>

#include "game/activity/data_activity_server.h"
#include "game/player/func_unlock.h"
#include "game/radar/data_radar.h"
#include "game/radar/radar_messages.h"
#include "host/enums.h"
#include "host/net/network.h"
#include "host/ui/window.h"

namespace {

// Serves the requests that are built from a task ID and answered with a RadarTaskReply. The tasks
// are merged before the callback runs, so it finds them up to date.
template <class Request> void AskAboutTask(std::int64_t taskId, std::function<void()> callback) {
  SendRequest(Request{taskId}, [callback = std::move(callback)](const RadarTaskReply& reply) {
    ArdarUpdateTaskData(reply.task);
    if (callback) callback();
  });
}

}  // namespace

void RadarGetData() {
  if (IsFuncOpen(FUNC_UNLOCK_TYPE::radae)) RequestRadarInfo();
}

void RadarOpenMainView() {
  // The first reply shows whether the player is on the map. If its code isn't 0, the map is
  // entered and the radar asked for again, as the first answer wasn't made there; the window then
  // opens whatever the second code is.
  RequestRadarInfo([](const RadarInfoReply& reply) {
    if (reply.code == 0) {
      OpenWindow(kRadarWindow);
      return;
    }
    EnterSLGMap([] { RequestRadarInfo([](const RadarInfoReply&) { OpenWindow(kRadarWindow); }); });
  });
}

void RequestRadarInfo(std::function<void(const RadarInfoReply& reply)> callback) {
  SendRequest(RadarInfoRequest{}, [callback = std::move(callback)](const RadarInfoReply& reply) {
    // A reply without a radar or a selfPoint leaves the held one as it was. The callback comes
    // last and for any code, so callers must check the code themselves.
    if (reply.radar) ArdarUpdateData(reply.radar);
    if (reply.selfPoint) gRadarData.selfPoint = *reply.selfPoint;
    ArdarUpdateUnitDetails(reply.unitDetails);
    if (callback) callback(reply);
  });
}

void RequestRadarGotoTask(std::int64_t taskId, std::function<void()> callback) {
  AskAboutTask<RadarGotoTaskRequest>(taskId, std::move(callback));
}

void RequestRadarStartTask(std::int64_t taskId, std::function<void()> callback) {
  AskAboutTask<RadarStartTaskRequest>(taskId, std::move(callback));
}

void RequestRadarTaskReward(std::int64_t taskId, std::function<void()> callback) {
  SendRequest(RadarRewardRequest{taskId}, [callback = std::move(callback)](const RadarRewardReply& reply) {
    const Ref<Award> award = reply.award;
    if (reply.radar) ArdarUpdateData(reply.radar);
    HandleRewardData(award);
    // The callback isn't called here but handed on with the award. By then the radar and its tasks
    // are already replaced.
    UpdateActivityRewardAndOpenView(award, callback);
  });
}
