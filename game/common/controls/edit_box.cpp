/*
 * Lays a box over the middle of an area, copies font and color from a label, and passes the box's
 * events on to the functions of the parameter. Began turns off closing by touch; Return starts a
 * timer of 0.1 seconds that turns it on again.
 */
#include "game/common/controls/edit_box.h"

#include <utility>

#include "host/ui/window.h"

Ref<EditBox> CreateEditBox(WindowBase& window, const Ref<Node>& area, const Ref<Node>& style, EditBoxParam param) {
  window.SetCoversScreen(true);  // the tap that puts the keyboard away reaches nothing below
  const Size size = area->getContentSize();
  const Ref<EditBox> box = EditBox::create(size);
  box->setPosition(size.width / 2, size.height / 2);
  box->setFontName(style->getFontName());
  box->setFontSize(style->getFontSize());
  box->setTextColor(style->getTextColor());
  box->setPlaceholderFontColor(style->getTextColor());
  box->setMaxLength(param.maxLength);
  box->setKeyboard(param.keyboard);
  box->callbackEdit = [&window, param = std::move(param)](EditBoxEvent event, const Ref<EditBox>&) {
    if (event == EditBoxEvent::Began) {
      // The timer of an earlier Return may still be running, and would make the window closeable
      // in the middle of the new typing.
      window.unschedule("closeable");
      window.SetCloseableMask(false);
      if (param.began) param.began();
      return;
    }
    // Return gets here too, so `changed` runs before `returned`.
    if (param.changed) param.changed();
    if (event != EditBoxEvent::Return) return;
    if (param.returned) param.returned();
    const auto end = [&window, ended = param.ended] {
      window.SetCloseableMask(true);
      if (ended) ended();
    };
    window.scheduleOnce(end, 0.1, "closeable");
  };
  area->addChild(box);
  return box;
}
