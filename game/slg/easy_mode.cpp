// The simple display: on a slow device the marches of players are drawn with less.
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/slg/data_slg.h"
#include "host/data/player.h"
#include "host/event.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

constexpr auto kAskedAt = "show_easy_mode";  // seconds, as a text

void Post(int event) { EventManager.PushEvent_Immiditly(event); }

void Set(bool easyMode) {
  gSLGData.easyMode = easyMode;
  Post(EVENT_TYPE::e_event_type_slg_update_easyMode_ui);
  Post(EVENT_TYPE::e_event_type_slg_update_easyMode);
}

}  // namespace

bool IsSetEasyMode(const SLGMarchData& march) {
  return IsSetEasyMode2(march) && march.senderId != DataPlayer.GetPlayerID();
}

bool IsSetEasyMode2(const SLGMarchData& march) { return gSLGData.easyMode && march.player; }

bool IsOpenEasyMode() {
  const double askedAt = ToNumber(PreferencesStore.getStringForKey(kAskedAt, "0")).value_or(0);
  return gSLGData.easyModePopView ||
         timeutils::isSameDay(static_cast<std::int64_t>(askedAt), GameNetRequest.getServerTime() / 1000);
}

void UpdateEasyMode(bool isShow, bool easyMode) {
  if (!isShow) return Set(easyMode);
  if (IsOpenEasyMode()) return;
  gSLGData.easyModePopView = true;
  PreferencesStore.setStringForKey(kAskedAt, ToText(GameNetRequest.getServerTime() / 1000));
  Post(EVENT_TYPE::e_event_type_slg_update_easyMode_ui);
  OpenWindow(ConfirmDialogParam{.title = tr("loc_simple_display"),
                                .content = tr("loc_simple_display_content"),
                                .buttons = {tr("loc_guild_create_open"), tr("loc_cancel")},
                                .onOK = [] { Set(true); }});
}
