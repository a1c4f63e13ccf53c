// What an answer may still open.
//
// An answer is stored wherever the player is by now, but only opens windows where he has asked for them: in that scene,
// not on the way to another, and not over a window that a later tap has opened. This happens automatically. A request
// remembers its place and its tap, and so do those that its answer sends; once the player has gone on, OpenWindow opens
// nothing in the answer's callback, and logs that. A tip that he has opened doesn't count, and the scene's own windows
// may come back at any time.
//
// A later tap never hides a result: the answer to a request with Once() (host/net/deed.h) opens its windows all the
// same. So does what no tap has asked for. For other windows there are:
//
//   OpenOnTop(SLGMapTipParam{...});     // whatever he has opened since
//   OpenAnywhere(AddictionParam{...});  // and wherever he is
//
// A host of one's own does two things, or late answers cover what the player is doing: its window manager asks
// AdmitWindow before it opens a window, and what a tap calls runs in a TapScope.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <utility>

#include "host/ui/window.h"

namespace host {

// ---- For the host ----

// False: this window must not open now. Otherwise the current tap, if any, has asked for it.
bool AdmitWindow(int id);
bool BelongsToScene(int window);  // it is one of the scene's own

// Lives while the layer handles a tap.
class TapScope {
 public:
  TapScope();
  ~TapScope();
  TapScope(const TapScope&) = delete;
  TapScope& operator=(const TapScope&) = delete;

 private:
  std::int64_t before_;
};

// ---- For the layer ----

// A visit to a scene; empty before the first one.
using Place = std::weak_ptr<const void>;

Place GetPlace();    // the place of a request that is made now
bool IsAskedHere();  // false in an answer to a request from elsewhere: it must not lead the player anywhere
bool IsOvertaken();  // true in an answer when a later tap has asked for something
void NoteChoice();   // the current tap, if any, asks for something

// What the player wants at this moment.
class Wish {
 public:
  Wish();
  bool IsHere() const;  // he is still in that scene, and not on the way to another

 private:
  friend class WishScope;

  Place place_;
  std::int64_t tap_;
};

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

// Code in its scope counts as requested at that moment: there, and by the same tap.
class WishScope {
 public:
  explicit WishScope(const Wish& wish);
  ~WishScope();
  WishScope(const WishScope&) = delete;
  WishScope& operator=(const WishScope&) = delete;

 private:
  PlaceScope place_;
  std::int64_t before_;
};

// Code in its scope hasn't been overtaken: it shows a result.
class ResultScope {
 public:
  ResultScope();
  ~ResultScope();
  ResultScope(const ResultScope&) = delete;
  ResultScope& operator=(const ResultScope&) = delete;

 private:
  std::int64_t before_;
};

}  // namespace host

// OpenWindow for windows that may cover what the player has opened since he asked for them.
template <class... Param> Ref<WindowBase> OpenOnTop(Param&&... param) {
  const host::ResultScope result;
  return OpenWindow(std::forward<Param>(param)...);
}

// The same for windows that may open in any scene.
template <class... Param> Ref<WindowBase> OpenAnywhere(Param&&... param) {
  const host::PlaceScope here(std::nullopt);
  return OpenOnTop(std::forward<Param>(param)...);
}
