// The game host: boots the layer, steps its frames, and acts for the player. The program and the tests drive it through
// the same calls.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "host/call.h"
#include "host/script_handler.h"
#include "host/ui/geometry.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

namespace host {

// ---- Start and login, in this order ----

// A fresh host, without a layer. The layer resets its own data.
void Reset();
// Runs the layer's main, which shows the first scene, and asks for the notices that come before a login.
void Boot(const Layer& layer);
// Runs the start-up list and the game's init, as after a download of resources.
void StartGame();
// Clears the layer's data, loads the player's, delivers the login pushes and has the layer load the rest. Frames have
// to be stepped until IsInGame.
void Login(bool newRole = false);
void Relogin();  // ends the session; the next frame logs in anew. Any thread may call it
int CountLogins();
// The function, but it runs only once, on the frames' thread, and not when another login has begun: for answers that
// may come late, or twice.
template <class Function> auto InThisSession(Function function) {
  return [function = std::move(function), login = std::make_shared<int>(CountLogins())](const auto&... answer) {
    if (IsOnOwnThread("late answer") && std::exchange(*login, -1) == CountLogins()) function(answer...);
  };
}
bool IsLoading();
bool IsInGame();  // the load is over and a scene is shown
// He first chooses his nation, as Login was told. Where only the server knows that, set it right after LoadPlayerData
// has called `done`.
extern bool newRolePending;

// ---- Time ----

void Step();                // one frame
void Step(double seconds);  // one frame, after so many seconds, also those in the background
void Run(double seconds);   // steps frames for that long
// Steps frames until nothing is on its way any more: no reply, scene change or load. False when that takes too long.
bool Settle(double longest = 60);

// ---- The player acts ----

// One finger. Its touch goes from the uppermost window down: first the window's buttons and listeners, then its
// OnTouchBegan; the first one to take it stops the search, and also gets the touch's end. Otherwise the scene gets it.
// A list also stops the search, but an empty one only where a listener lies over it. A busy overlay and the loading
// picture take every touch.
//
// A button gets the touch-down at once, before the listeners that let a touch through, and the click last of all. There
// is no click when the finger is lifted outside the button, or has moved a list or the scene. A button that doesn't
// swallow touches keeps its click while the scene gets the touch, but not a click of its own.
//
// Beyond 10 units from its start a touch is a drag: it scrolls the list or long text on which it began, or moves the
// scene's camera unless that is locked.
void TouchDown(const Point& point, const Ref<Node>& at = {});  // `at`: a button or text that the layout gives no place
void TouchMove(const Point& to);
void TouchUp();
void TouchCancel();  // the device takes the finger away: listeners hear it, nothing is clicked or dropped
// Frames pass while the finger moves; with 0 seconds it jumps.
void Drag(const Point& from, const Point& to, double seconds = 0.2);
// Two fingers or a wheel: the point under them stays in place. False when the scene doesn't get it.
bool ZoomBy(double factor, const Point& at);
void ResetTouch();

// A touch that starts and ends at a point. Returns the ID of the window that took it; 0 when it fell through to the
// scene.
constexpr int kBusyOverlay = -1;
int TouchPoint(const Point& point);

// A tap on a button, as if the finger had found it. Returns why it didn't reach the button; empty when it did.
std::string Tap(const Ref<Node>& button);
inline constexpr std::string_view kDeadButton = "nothing listens to the button ";  // how that begins for a dead one
// The same by the button's type, or its type and ID, in the uppermost window that has such a button.
std::string TapButton(std::string_view type, std::string_view id = "");

// A button without an ID is found by the nearest tag at or above it.
Ref<Node> FindButton(const Ref<Node>& below, std::string_view type, std::string_view id = "");
Ref<WindowBase> WindowOf(const Ref<Node>& node);  // empty when it stands in none

}  // namespace host
