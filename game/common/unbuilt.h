// For features that others already call and that aren't built yet.
//
// Such a function is declared in its final header and defined in its folder's unbuilt.cpp as [[gnu::weak]]:
//
//   [[gnu::weak]] void RequestMailList(std::function<void()> callback) { NotBuilt("RequestMailList", callback); }
//
// The real body wins without an edit there, and the placeholder goes with the next clean-up.
#pragma once

#include <functional>

// Notes down that the function was called, and calls the completion callback in a later frame.
void NotBuilt(const char* name, std::function<void()> callback = {});
