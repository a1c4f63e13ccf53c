// Where something was asked, and what may open there.
//
// An answer stores wherever the player is by now, but it opens windows only where he has asked for them: in that scene,
// and on no way to another. Nobody has to see to it. A request remembers its place, and so do those that its answer
// sends; while the callback of an answer from elsewhere runs, OpenWindow opens nothing and tells the console so. The
// scene's own windows may come back at any time.
//
// What the player has to see wherever he is says so:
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

Place GetPlace();    // where what is asked now belongs
bool IsAskedHere();  // false in an answer from elsewhere, which leads the player nowhere either

// What the player wants at this moment.
class Wish {
 public:
  Wish();
  bool IsHere() const;    // he is still in that scene, and on no way to another
  bool IsLatest() const;  // ... and has tapped nothing else

 private:
  Place place_;
  std::int64_t tap_;
};
void NoteTap();  // for the host, before anybody hears of it

// What runs in its scope was asked at that place. Without one it runs for whoever is here.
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

// OpenWindow for what may come in every scene.
template <class... Param> Ref<WindowBase> OpenAnywhere(Param&&... param) {
  const host::PlaceScope here(std::nullopt);
  return OpenWindow(std::forward<Param>(param)...);
}
