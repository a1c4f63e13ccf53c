#include "game/guide/function_guide.h"

#include "game/common/localization.h"
#include "game/guide/focus.h"
#include "game/guide/guide.h"
#include "game/guide/windows/window_231_guide_dialog.h"
#include "host/ui/window.h"

void ShowFunctionGuide(const FunctionGuide& guide) {
  if (GetTriggerGuideValue(guide.guideId) == 1) return;
  const auto point = [guide] {
    constexpr int kHud = 200, kArrowDown = 2;
    SetIsTriggerGuide(true);
    SetTriggerGuideFunctionId(guide.functionId);
    SetTriggerGuideId(guide.guideId);
    FocusWindowNode({.windowId = kHud,
                     .nodePath = guide.focusNode,
                     .arrowDirection = kArrowDown,
                     .arrowText = tr("loc_guide_treasure_click_1"),
                     .isForce = true,
                     .isCheckFlipX = true});
  };
  OpenWindow(231, GuideDialogParam{.isLeft = true, .dialogList = {guide.dialogText}, .callback = point});
  RequestSetTriggerGuideValue(guide.guideId, 1);
}
