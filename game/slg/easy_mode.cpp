// The simple display: on a slow device, players' marches are drawn with less detail.
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/slg/data_slg.h"
#include "host/data/player.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

// Switches the simple display and asks the player about it no more than once on the same server
// day. UpdateEasyMode either sets the mode directly or opens a dialog whose OK button sets it.
constexpr auto kAskedAt = "show_easy_mode";  // seconds, as a text

void Set(bool easyMode) {
  gSLGData.easyMode = easyMode;
  PostEvent(EVENT_TYPE::e_event_type_slg_update_easyMode_ui);
  PostEvent(EVENT_TYPE::e_event_type_slg_update_easyMode);
}

}  // namespace

bool IsSetEasyMode(const SLGMarchData& march) {
  // The player's own marches keep their full detail; IsSetEasyMode2 makes no such exception.
  return IsSetEasyMode2(march) && march.senderId != DataPlayer.GetPlayerID();
}

bool IsSetEasyMode2(const SLGMarchData& march) { return gSLGData.easyMode && march.player; }

bool IsOpenEasyMode() {
  // A saved text that isn't a number counts as 0.
  const double askedAt = ToNumber(PreferencesStore.getStringForKey(kAskedAt, "0")).value_or(0);
  return gSLGData.easyModePopView || timeutils::isSameDay(ToWholeSeconds(askedAt), ServerSeconds());
}

void UpdateEasyMode(bool isShow, bool easyMode) {
  // easyMode matters only on this path; when asking, the player's answer decides.
  if (!isShow) return Set(easyMode);
  if (IsOpenEasyMode()) return;
  // Noted before the dialog opens, so cancelling counts as having been asked too.
  gSLGData.easyModePopView = true;
  PreferencesStore.setStringForKey(kAskedAt, ToText(ServerSeconds()));
  PostEvent(EVENT_TYPE::e_event_type_slg_update_easyMode_ui);
  OpenWindow(ConfirmDialogParam{
      .title = tr("loc_simple_display"),
      .content = tr("loc_simple_display_content"),
      .buttons = {tr("loc_guild_create_open"), tr("loc_cancel")},
      .onOK = [] { Set(true); }});
}
