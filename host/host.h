// The game host: boots the layer, steps its frames, and acts for the player. The program and the tests drive it through
// the same calls.
#pragma once

#include <string>
#include <string_view>

#include "host/ui/geometry.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

namespace host {

// What the host knows of the layer before it has installed its callbacks.
struct Layer {
  void (*main)() = nullptr;        // boots it
  void (*at_startup)() = nullptr;  // its start-up list
};

// ---- Start and login, in this order ----

// A fresh host, without a layer. What the layer keeps is its own to forget.
void Reset();
// Runs the layer's main, which shows the first scene, and asks for the notices that come before a login.
void Boot(const Layer& layer);
// Runs the start-up list and the game's init, as after a download of resources.
void StartGame();
// Clears the layer's data, loads the player's, delivers the login pushes and has the layer load the rest. Frames have
// to be stepped until IsInGame.
void Login(bool newRole = false);
void Relogin();  // ends the session; the next frame logs in anew
bool IsLoading();
bool IsInGame();  // the load is over and a scene is shown

// ---- Time ----

extern int frameRate;  // frames a second
void Step();           // one frame
void Step(double delta);
void Run(double seconds);  // frames for that long
// Frames until nothing is on its way any more: no reply, no scene change, no load. False when that takes too long.
bool Settle(double longest = 60);

// ---- The player acts ----

// A touch that starts and ends at a point. It goes from the uppermost window down: first the window's buttons and
// listeners, then its OnTouchBegan; whoever takes it ends the walk and also gets its end. Gives the ID of the window
// that took it; 0 when it fell through to the scene. A busy overlay and the loading picture take every touch.
constexpr int kBusyOverlay = -1;
int TouchPoint(const Point& point);

// A tap on a button, as if the finger had found it. Gives why it didn't reach the button; empty when it did.
std::string Tap(const Ref<Node>& button);
// The same by the button's type, or its type and ID, in the uppermost window that has such a button.
std::string TapButton(std::string_view type, std::string_view id = "");

Ref<Node> FindButton(const Ref<Node>& below, std::string_view type, std::string_view id = "");
Ref<WindowBase> WindowOf(const Ref<Node>& node);  // empty when it stands in none

}  // namespace host
