// Where a request was made, and what may open there.
//
// An answer is stored wherever the player is by now, but only opens windows where he has asked for them: in that scene,
// and not on the way to another. This happens automatically. A request remembers its place, and so do those that its
// answer sends; while the callback of an answer from elsewhere runs, OpenWindow opens nothing, and logs that. The
// scene's own windows may come back at any time.
//
// Anything that the player has to see wherever he is uses this:
//
//   OpenAnywhere(AddictionParam{...});
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <utility>

#include "host/ui/window.h"

namespace host {

// A visit to a scene; empty before the first one.
using Place = std::weak_ptr<const void>;

Place GetPlace();    // the place of a request that is made now
bool IsAskedHere();  // false in an answer to a request from elsewhere: it must not lead the player anywhere

// What the player wants at this moment.
class Wish {
 public:
  Wish();
  bool IsHere() const;    // he is still in that scene, and not on the way to another
  bool IsLatest() const;  // ... and has tapped nothing else

 private:
  Place place_;
  std::int64_t tap_;
};
void NoteTap();  // the host calls it before anybody hears of the tap

// Code in its scope counts as requested at that place. Without a place it counts as requested here.
class PlaceScope {
 public:
  explicit PlaceScope(std::optional<Place> place);
  ~PlaceScope();
  PlaceScope(const PlaceScope&) = delete;
  PlaceScope& operator=(const PlaceScope&) = delete;

 private:
  std::optional<Place> before_;
};

}  // namespace host

// OpenWindow for windows that may open in any scene.
template <class... Param> Ref<WindowBase> OpenAnywhere(Param&&... param) {
  const host::PlaceScope here(std::nullopt);
  return OpenWindow(std::forward<Param>(param)...);
}
