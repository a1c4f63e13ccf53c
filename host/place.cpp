#include "host/place.h"

#include "host/scene.h"

namespace host {

namespace {

std::optional<Place> asked;  // where the answer that is being handled was asked for
std::int64_t taps = 0;

Place GetScene() { return SceneManager.GetCurScene().shared(); }

bool IsAt(const Place& place) { return place.lock() == GetScene().lock() && !SceneManager.IsSwitching(); }

}  // namespace

Place GetPlace() { return asked ? *asked : GetScene(); }

bool IsAskedHere() { return !asked || IsAt(*asked); }

Wish::Wish() : place_(GetPlace()), tap_(taps) {}
bool Wish::IsHere() const { return IsAt(place_); }
bool Wish::IsLatest() const { return tap_ == taps && IsHere(); }
void NoteTap() { ++taps; }

PlaceScope::PlaceScope(std::optional<Place> place) : before_(std::exchange(asked, std::move(place))) {}
PlaceScope::~PlaceScope() { asked = std::move(before_); }

}  // namespace host
