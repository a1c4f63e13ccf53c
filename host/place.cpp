#include "host/place.h"

#include "host/scene.h"

namespace host {

namespace {

std::optional<Place> asked;  // by the answer that is running

Place GetScene() { return SceneManager.GetCurScene().shared(); }

}  // namespace

Place GetPlace() { return asked ? *asked : GetScene(); }

bool MayWindowsOpen() { return !asked || (asked->lock() == GetScene().lock() && !SceneManager.IsSwitching()); }

PlaceScope::PlaceScope(std::optional<Place> place) : before_(std::exchange(asked, std::move(place))) {}
PlaceScope::~PlaceScope() { asked = std::move(before_); }

}  // namespace host
