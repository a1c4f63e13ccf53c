// The answer to a window's own request repaints whichever window of its kind is open by then, because the player may
// have closed it and opened it again:
//
//   RequestHeroStarUp(..., WhileShown(this, [](auto& window) { window.UpdateUI(); }));
//
// WhileOpen is for what belongs to this very window, such as the choice that was made in it.
#pragma once

#include <utility>

#include "host/if_takes.h"
#include "host/ui/window.h"

template <class Window, class Function> auto WhileShown(const Window* asking, Function function) {
  return [id = asking->GetWindowId(),
          function = std::move(function)](auto&&... args) -> host::IfTakes<Function, Window&, decltype(args)...> {
    const auto shown = RefCast<Window>(WindowManager.GetCurrentWindowManager().GetWindowByID(id));
    if (shown && shown->IsOpen()) function(*shown, std::forward<decltype(args)>(args)...);
  };
}
