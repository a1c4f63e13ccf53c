#include "game/guide/function_guide.h"

#include "game/common/localization.h"
#include "game/guide/guide.h"
#include "game/guide/windows/window_231_guide_dialog.h"
#include "game/player/data_player.h"
#include "host/event.h"
#include "host/ui/window.h"

void ShowFunctionGuide(const FunctionGuide& guide) {
  if (GetTriggerGuideValue(guide.guideId) == 1) return;
  const auto point = [guide] {
    constexpr int kHud = 200, kArrowDown = 2;
    SetIsTriggerGuide(true);
    SetTriggerGuideFunctionId(guide.functionId);
    SetTriggerGuideId(guide.guideId);
    gPlayerData.focusWindowId = kHud;
    gPlayerData.focusNodePath = guide.focusNode;
    gPlayerData.focusArrowDirection = kArrowDown;
    gPlayerData.focusArrowText = tr("loc_guide_treasure_click_1");
    gPlayerData.isForceArrow = true;
    gPlayerData.focusArrowCheckFlipX = true;
    EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_focus_ui_node);
  };
  OpenWindow(231, GuideDialogParam{.isLeft = true, .dialogList = {guide.dialogText}, .callback = point});
  RequestSetTriggerGuideValue(guide.guideId, 1);
}
