#include "host/place.h"

#include <algorithm>
#include <string>

#include "host/console.h"
#include "host/scene.h"

namespace host {

namespace {

std::optional<Place> asked;   // where the answer that is being handled was asked for
std::int64_t taps = 0;        // so far
std::int64_t currentTap = 0;  // the number of the one that is being handled, or answered; 0: none
std::int64_t chosenTap = 0;   // the number of the latest that has asked for something

Place GetScene() { return SceneManager.GetCurScene().shared(); }

// They explain what the player sees, or hold a small menu of it: he goes on with what lies below.
bool IsTip(int window) {
  constexpr int kTips[] = {202, 206, 932};
  return std::ranges::count(kTips, window) > 0;
}

// Compares the owners: an ended scene locks to null, as does the lack of one during a login.
bool IsAt(const Place& place) {
  const Place scene = GetScene();
  return !place.owner_before(scene) && !scene.owner_before(place) && !SceneManager.IsSwitching();
}

}  // namespace

bool BelongsToScene(int window) {
  const auto scene = SceneManager.GetCurScene();
  if (!scene) return false;
  const auto windows = SceneManager.defaultWindows.find(scene->GetSceneType());
  return windows != SceneManager.defaultWindows.end() && std::ranges::count(windows->second, window) > 0;
}

bool AdmitWindow(int id) {
  if (BelongsToScene(id)) {
    // Some windows replace the scene's own ones for a while. These come back, no matter who closes the other.
    if (IsAskedHere() || !WindowManager.GetCurrentWindowManager().IsWindowShow(id)) return true;
  } else if (IsAskedHere() && !IsOvertaken()) {
    if (!IsTip(id)) NoteChoice();
    return true;
  }
  const std::string reason = IsAskedHere() ? "overtaken by a later tap" : "asked for elsewhere";
  Console(reason + ", not opened: window " + std::to_string(id));
  return false;
}

TapScope::TapScope() : before_(std::exchange(currentTap, ++taps)) {}
TapScope::~TapScope() { currentTap = before_; }

Place GetPlace() { return asked ? *asked : GetScene(); }

bool IsAskedHere() { return !asked || IsAt(*asked); }

bool IsOvertaken() { return currentTap != 0 && currentTap < chosenTap; }

// A tap can be answered after a later one.
void NoteChoice() { chosenTap = std::max(chosenTap, currentTap); }

Wish::Wish() : place_(GetPlace()), tap_(currentTap) {}
bool Wish::IsHere() const { return IsAt(place_); }

PlaceScope::PlaceScope(std::optional<Place> place) : before_(std::exchange(asked, std::move(place))) {}
PlaceScope::~PlaceScope() { asked = std::move(before_); }

WishScope::WishScope(const Wish& wish) : place_(wish.place_), before_(std::exchange(currentTap, wish.tap_)) {}
WishScope::~WishScope() { currentTap = before_; }

ResultScope::ResultScope() : before_(std::exchange(currentTap, IsOvertaken() ? chosenTap : currentTap)) {}
ResultScope::~ResultScope() { currentTap = before_; }

}  // namespace host
