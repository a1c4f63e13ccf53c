#include "game/guide/function_guide.h"

#include <utility>

#include "game/common/localization.h"
#include "game/guide/focus.h"
#include "game/guide/guide.h"
#include "game/guide/windows/window_231_guide_dialog.h"
#include "host/ui/window.h"

bool Talk(std::vector<std::string> pages, std::function<void()> callback) {
  const auto dialog =
      OpenWindow(GuideDialogParam{.isLeft = true, .dialogList = std::move(pages), .callback = std::move(callback)});
  return static_cast<bool>(dialog);
}

void TalkOnce(int guideId, std::vector<std::string> pages, std::function<void()> callback) {
  if (GetTriggerGuideValue(guideId) == 1) return;
  if (!Talk(std::move(pages), std::move(callback))) return;
  RequestSetTriggerGuideValue(guideId, 1);
}

void ShowFunctionGuide(const FunctionGuide& guide) {
  TalkOnce(guide.guideId, {guide.dialogText}, [guide] {
    constexpr int kArrowDown = 2;
    SetIsTriggerGuide(true);
    SetTriggerGuideFunctionId(guide.functionId);
    SetTriggerGuideId(guide.guideId);
    FocusWindowNode(
        {.windowId = kHudWindow,
         .nodePath = guide.focusNode,
         .arrowDirection = kArrowDown,
         .arrowText = tr("loc_guide_treasure_click_1"),
         .isForce = true,
         .isCheckFlipX = true});
  });
}
