// The player's finger, and taps that don't need one.
#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "host/call.h"
#include "host/commands.h"
#include "host/host.h"
#include "host/keyboard.h"
#include "host/net/network.h"
#include "host/place.h"
#include "host/scene.h"
#include "host/scheduler.h"
#include "host/ui/scroll_slider.h"

namespace host {

namespace {

// Compared with the straight distance from where the touch began. A move of exactly 10 is still no
// drag.
constexpr double kDragDistance = 10;
constexpr double kHoldSeconds = 0.5;

// A node whose listener took the touch. Its window stays alive until the listener has heard the end.
struct Hearer {
  Ref<Node> node;
  Ref<WindowBase> window;
};

// The state of one touch. TouchDown fills it anew; lifting and cancelling swap it for an empty one
// that keeps just the touch, so GetTouch still tells the last position.
struct Finger {
  Touch touch;
  Ref<Node> button;                  // found at the point, or named by the caller; in that case it may also be a text
  std::vector<Ref<Node>> scrolling;  // the nodes under it that may stand in a list, the topmost first
  std::vector<Hearer> hearers;
  Ref<WindowBase> taker;  // its OnTouchBegan took the touch
  Ref<ScrollArea> list;   // that the finger scrolls
  Ref<EditBox> box;       // under it
  int window = 0;         // in which the touch ended; 0: the scene
  bool isDown = false;
  bool isOnButton = false;  // the search from the top has come to the button
  bool isOnList = false;    // ... or to a list, which lets nothing through to the windows behind
  bool isOnScene = false;
  bool isDrag = false;
  bool hasMovedScene = false;
};

Finger finger;
// Numbers the touches that reach the scene, so that a hold timer can tell whether its own touch is
// still the latest.
int touches = 0;  // so far
std::weak_ptr<EditBox> touchedBox;

double Distance(const Point& a, const Point& b) { return std::hypot(a.x - b.x, a.y - b.y); }

// Tests where the touch began, not where the finger is now.
bool IsUnderFinger(const Ref<Node>& node) {
  return RectUtils::containsPoint(node->GetWorldBoundingBox(), finger.touch.startLocation);
}

// A button named by the caller is matched by identity, without a look at its place or whether it
// is enabled; Tap checks the latter beforehand. Otherwise the first fitting button that the search
// meets wins.
bool IsButtonHere(const Ref<Node>& node) {
  if (finger.isOnButton) return false;
  if (finger.button) return node == finger.button && node->IsButton();
  return node->IsButton() && node->isEnabled() && node->IsPlaced() && IsUnderFinger(node);
}

bool IsListHere(const Ref<Node>& node) {
  const Ref<Node> area = RefCast<ScrollArea>(node) && node->isSwallowTouches() ? node->getParent() : Ref<Node>();
  return area && area->IsPlaced() && IsUnderFinger(node);
}

// Its area may have been put in place of a label.
bool IsBoxHere(const Ref<Node>& node) {
  const Ref<Node> area = RefCast<EditBox>(node) && !finger.button ? node->getParent() : Ref<Node>();
  return area && (area->IsPlaced() || area->getPosition() != Point{}) && IsUnderFinger(node);
}

// What stands in a list and is cut off there isn't found by the finger, but by a caller who names the button.
bool IsCutOff(const Ref<Node>& node) {
  const auto list = RefCast<ScrollArea>(node);
  // Until the search has come to a named button, no list hides its children, or a button scrolled
  // out of sight couldn't be reached.
  const bool isNamed = finger.button && !finger.isOnButton;
  if (!list || isNamed || !list->getParent() || !list->getParent()->IsPlaced()) return false;
  return !RectUtils::containsPoint(list->GetShownRect(), list->convertToNodeSpace(finger.touch.startLocation));
}

// Whether a list keeps the touch from the windows behind it. One without rows can't be seen and keeps nothing, unless a
// listener lies over it, as on the chat strip. A button that a caller names may have no place: no such list covers it.
bool KeepsTouch(const Ref<Node>& list, const std::vector<Ref<Node>>& listening) {
  const auto rows = RefCast<GUIScrollSlider>(list);
  // A scroll area that isn't a GUIScrollSlider has no rows to count and keeps the touch.
  if (!rows || rows->GetRowCount() > 0) return true;
  return !finger.button && std::ranges::any_of(listening, IsUnderFinger);
}

void TellButton(const Finger& touch, YXButtonEvent event) {
  // isOnButton is set together with the button, so the button isn't null here.
  if (touch.isOnButton && !touch.button->IsStopped()) touch.button->SendButtonEvent(event);
}

// A node becomes a hearer only if its listener accepts the beginning; moves and the end go to
// hearers alone.
bool Listens(const Ref<Node>& node) {
  const TouchListener* listener = node->GetTouchListener();
  if (!listener || !Ask("touch", listener->began, false, finger.touch)) return false;
  finger.hearers.push_back({node, WindowOf(node)});
  return true;
}

// Offers the touch to the nodes from the topmost down, to children before their parents. True when it goes no further.
bool Offer(const Ref<Node>& node, std::vector<Ref<Node>>& lettingGoOn) {
  if (!node->isVisible()) return false;
  // This is a copy, as listeners and button events run during the search and may change the
  // children.
  const auto children = IsCutOff(node) ? std::vector<Ref<Node>>() : node->getChildren();
  for (auto child = children.rbegin(); child != children.rend(); ++child) {
    if (Offer(*child, lettingGoOn)) return true;
  }
  const bool isList = IsListHere(node);
  // lettingGoOn holds the nodes passed so far, which lie above this one: those are the listeners
  // that can make an empty list keep the touch.
  if (isList && KeepsTouch(node, lettingGoOn)) finger.isOnList = true;
  if (node == finger.button || isList) finger.scrolling.push_back(node);
  if (IsBoxHere(node)) {
    // The box ends the search, yet it is noted here so that a drag begun on it can still scroll
    // the list around it.
    finger.scrolling.push_back(node);
    finger.box = RefCast<EditBox>(node);
    return true;
  }
  if (IsButtonHere(node)) {
    // A named button was already added above; adding it again would enter it twice.
    if (!finger.button) finger.scrolling.push_back(node);
    finger.button = node;
    finger.isOnButton = true;
    TellButton(finger, YXButtonEventTouchDown);
    // A button that doesn't swallow touches lets the search go on to listeners and lists below,
    // but isOnButton keeps a second button from being chosen.
    if (node->isSwallowTouches()) return true;
  }
  const TouchListener* listener = node->GetTouchListener();
  if (!listener) return false;
  // A swallowing listener is asked at once, and the search goes on below if it declines. The
  // others wait in lettingGoOn until the search is over, as their answer can't stop it.
  if (listener->swallow) return Listens(node);
  lettingGoOn.push_back(node);
  return false;
}

// Offers the touch to one window: first its nodes, then the listeners that let it go on, and last
// the window itself if no node took it. True keeps the touch from the windows behind.
bool OfferTo(const Ref<WindowBase>& window) {
  std::vector<Ref<Node>> lettingGoOn;
  const bool isTaken = Offer(window, lettingGoOn);
  for (const auto& node : lettingGoOn) {
    // An earlier listener may have stopped this node.
    if (!node->IsStopped()) Listens(node);
  }
  if (isTaken) return true;
  const auto takes = Guarded("touch in window " + std::to_string(window->GetWindowId()), [&] {
    return window->OnTouchBegan(finger.touch);
  });
  if (takes.value_or(false)) finger.taker = window;
  // A list under the finger keeps the touch from the windows behind even when its own window
  // declines it.
  return takes.value_or(false) || finger.isOnList;
}

bool IsCovered() { return IsBusy() || SceneManager.IsPictureShown(); }

Ref<SceneGame> GetGame() {
  const auto scene = SceneManager.GetCurScene();
  return scene ? scene->GetGame() : Ref<SceneGame>();
}

// Finds the list under the finger that scrolls in the finger's direction.
void BeginScroll() {
  const double x = std::abs(finger.touch.location.x - finger.touch.startLocation.x);
  const double y = std::abs(finger.touch.location.y - finger.touch.startLocation.y);
  // Each noted node is followed up through its parents, so a vertical list inside a horizontal one
  // is passed over in a sideways drag and the outer one found. The copy keeps the loop valid if a
  // callback replaces the finger.
  for (const auto& touched : std::vector(finger.scrolling)) {
    for (Ref<Node> node = touched; node; node = node->getParent()) {
      const auto list = RefCast<ScrollArea>(node);
      // A move of 12 across and 5 down seeks a horizontal list; equal distances count as
      // horizontal, too. BeginScroll comes last, so that lists of the wrong direction aren't
      // started.
      if (!list || list->IsVertical() != (y > x) || !list->BeginScroll()) continue;
      finger.list = list;
      return;
    }
  }
}

void MoveScene(const Point& delta) {
  const auto game = GetGame();
  if (!game || game->IsCameraInputLocked()) return;
  const Point centre = game->GetCameraCentre();
  const double zoom = game->GetCameraScale();
  finger.hasMovedScene = true;
  // The centre moves against the finger, so the ground seems to follow it. At a zoom of 2, a move
  // of 20 to the right shifts the centre by 10 to the left.
  game->SetCamera(Point{centre.x - delta.x / zoom, centre.y - delta.y / zoom}, {}, 0);
}

// Whether the click reached a listener.
bool LiftFinger() {
  const CallScope call;
  const TapScope tap;
  if (!finger.isDown) return false;
  // The finger is cleared before anyone is told, so a callback that begins or cancels a touch
  // doesn't meet this one again. All that follows works on the copy.
  const Finger touch = std::exchange(finger, Finger{.touch = finger.touch});
  const Point& at = touch.touch.location;
  // A finger lifted exactly where it went down counts as inside, even if the button has moved away
  // meanwhile.
  const bool isInside =
      touch.isOnButton &&
      (at == touch.touch.startLocation || RectUtils::containsPoint(touch.button->GetWorldBoundingBox(), at));
  TellButton(touch, isInside ? YXButtonEventTouchUpInside : YXButtonEventTouchUpOutside);
  for (const auto& [node, window] : touch.hearers) {
    const TouchListener* listener = node->GetTouchListener();
    // A node stopped during the touch hears that it was cancelled instead of ended.
    if (listener) Tell("touch end", node->IsStopped() ? listener->cancelled : listener->ended, touch.touch);
  }
  if (touch.taker) Guarded("touch end", [&] { touch.taker->OnTouchEnded(touch.touch); });
  if (touch.list) touch.list->EndScroll();
  if (touch.box && !touch.isDrag) {
    touchedBox = touch.box.weak();
    touch.box->BeginEditing();
  }
  // Stays true when no click is sent, as after a scroll; false means that a click was sent and
  // nobody heard it.
  bool isHeard = true;
  // A drag alone doesn't prevent the click: a finger that moves by 15 and ends on the button still
  // clicks, unless it scrolled a list or moved the scene.
  if (isInside && !touch.list && !touch.hasMovedScene && !touch.button->IsStopped()) {
    isHeard = touch.button->SendButtonEvent(YXButtonEventClick);
  }
  if (!touch.isOnScene) return isHeard;
  EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_scene_touch_ended);
  // A button that let the touch through to the scene has had its click, so the scene gets none.
  if (!touch.isOnButton && !touch.isDrag) {
    event_scene_clicked clicked;
    clicked.m_posClick = at;
    EventManager.PushEvent_Immiditly(clicked.Make());
  }
  return isHeard;
}

}  // namespace

// Drops the touch without telling buttons, listeners or lists.
void ResetTouch() { finger = {}; }

Touch GetTouch() { return finger.touch; }

Ref<EditBox> GetTouchedBox() {
  const Ref<EditBox> box = touchedBox;
  return box && !box->IsStopped() ? box : Ref<EditBox>();
}

void ForgetTouchedBox() { touchedBox.reset(); }

void TouchDown(const Point& point, const Ref<Node>& button) {
  const CallScope call;
  if (finger.isDown) TouchCancel();
  finger = Finger{.touch = {point, point}, .button = button, .isDown = true};
  const Ref<EditBox> typed = GetTouchedBox();
  // A touch outside the box that was typed in ends the typing, before the new touch is offered to
  // anyone. The finger has to be set by now, as IsUnderFinger reads it.
  if (typed && !IsUnderFinger(typed)) typed->PressReturn();
  if (IsCovered()) {
    finger.window = kBusyOverlay;
    return;
  }
  for (const auto& window : WindowManager.GetCurrentWindowManager().FromTop()) {
    if (!window->IsOpen()) continue;
    const int id = window->GetWindowId();
    // A window that lets the touch pass may still have hearers or a button in the finger; they go
    // on hearing of it.
    if (!OfferTo(window)) continue;
    finger.window = id;
    return;
  }
  if (!GetGame()) return;
  finger.isOnScene = true;
  // If touch 4 is lifted early and touch 5 begins within the half second, the timer of 4 finds
  // another number and stays silent.
  timers.Once(kHoldSeconds, [touch = ++touches] {
    const bool isHeld = touch == touches && finger.isOnScene && !finger.isDrag;
    if (isHeld) EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_scene_hold);
  });
  EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_scene_touch_begin);
}

void TouchMove(const Point& to) {
  const CallScope call;
  if (!finger.isDown) return;
  Point from = std::exchange(finger.touch.location, to);
  const bool beginsDrag = !finger.isDrag && Distance(finger.touch.startLocation, to) > kDragDistance;
  if (beginsDrag) {
    finger.isDrag = true;
    // The first step of a drag counts from the start, so nothing is lost to the threshold: with
    // moves to 6 and then 14, the list scrolls by 14, not by 8.
    from = finger.touch.startLocation;
  }
  if (finger.isOnButton) {
    const bool isInside = RectUtils::containsPoint(finger.button->GetWorldBoundingBox(), to);
    TellButton(finger, isInside ? YXButtonEventTouchDragInside : YXButtonEventTouchDragOutside);
  }
  // A copy, as a listener may cancel the touch and so empty the hearers. The finger is then no
  // longer a drag, and the next check ends the move.
  for (const auto& [node, window] : std::vector(finger.hearers)) {
    const TouchListener* listener = node->GetTouchListener();
    if (listener && !node->IsStopped()) Tell("touch move", listener->moved, finger.touch);
  }
  if (!finger.isDrag) return;
  // The list is sought once, when the drag begins; a later change of direction doesn't switch to
  // another.
  if (beginsDrag) BeginScroll();
  if (finger.list) {
    // In the list's own terms, as it may be mirrored or scaled.
    const Point began = finger.list->convertToNodeSpace(from), now = finger.list->convertToNodeSpace(to);
    if (finger.list->CanScroll()) finger.list->ScrollBy({now.x - began.x, now.y - began.y});
    // Even a list that can't scroll now keeps the drag from the scene.
    return;
  }
  if (finger.isOnScene) {
    MoveScene({to.x - from.x, to.y - from.y});
    EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_scene_touch_moved);
  }
}

void TouchUp() { LiftFinger(); }

// Ends the touch without a click, typing or a click on the scene; listeners hear that it was
// cancelled.
void TouchCancel() {
  const CallScope call;
  if (!finger.isDown) return;
  const Finger touch = std::exchange(finger, Finger{.touch = finger.touch});
  TellButton(touch, YXButtonEventTouchUpOutside);
  for (const auto& [node, window] : touch.hearers) {
    if (const TouchListener* listener = node->GetTouchListener()) Tell("touch end", listener->cancelled, touch.touch);
  }
  if (touch.list) touch.list->EndScroll();
  if (touch.isOnScene) EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_scene_touch_ended);
}

void Drag(const Point& from, const Point& to, double seconds) {
  TouchDown(from);
  // At a frameRate of 60, half a second makes 30 moves with a frame after each. Zero seconds make
  // a single jump and no frame.
  const int frames = std::max(1, static_cast<int>(std::lround(seconds * frameRate)));
  for (int i = 1; i <= frames; ++i) {
    const double share = static_cast<double>(i) / frames;
    // The last move takes the end itself, so rounding can't miss it.
    TouchMove(i == frames ? to : Point{from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share});
    if (seconds > 0) Step();
  }
  TouchUp();
}

bool ZoomBy(double factor, const Point& at) {
  const CallScope call;
  const auto game = GetGame();
  // Written as a negation so that a factor that isn't a number is refused, too.
  if (!(factor > 0) || !game || game->IsCameraInputLocked() || IsCovered()) return false;
  for (const auto& window : WindowManager.GetCurrentWindowManager().FromTop()) {
    if (window->TakesAllTouches()) return false;
  }
  const double zoom = std::clamp(game->GetCameraScale() * factor, screen.smallestZoom, screen.largestZoom);
  // The point under the finger is read with the old camera and has to stay there at the new zoom.
  // With held.x 700, at.x 700, a screen 1000 wide and a zoom of 2, the centre becomes 700 - 200 /
  // 2 = 600.
  const Point held = game->WorldToRenderPosition(at);
  const Point centre{held.x - (at.x - screen.size.width / 2) / zoom, held.y - (at.y - screen.size.height / 2) / zoom};
  game->SetCamera(centre, zoom, 0);
  EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_scene_wheel_zoom);
  return true;
}

// ---- Taps ----

int TouchPoint(const Point& point) {
  const CallScope call;
  TouchDown(point);
  // Read before the finger is lifted, which sets it back to 0.
  const int window = finger.window;
  TouchUp();
  return window;
}

// Empty when the click was heard, otherwise the reason why not.
std::string Tap(const Ref<Node>& button) {
  if (!button) return "there is no such button";
  const std::string name = button->buttonType().empty() ? button->getName() : button->buttonType();
  if (!button->IsButton()) return "\"" + name + "\" isn't a button";
  if (!button->IsShown()) return "the button \"" + name + "\" isn't shown";
  if (!button->isEnabled()) return "the button \"" + name + "\" is switched off";
  if (IsBusy()) return "the busy overlay lies over \"" + name + "\"";
  if (SceneManager.IsPictureShown()) return "the loading picture lies over \"" + name + "\"";
  if (button->IsStopped()) return "the window of \"" + name + "\" is closed";
  const CallScope call;
  bool isHeard = false;
  // A button in a window is tapped by a real touch at its middle, so whatever lies over it can
  // take the tap. One outside all windows gets the events directly.
  if (WindowOf(button)) {
    const Rect box = button->GetWorldBoundingBox();
    TouchDown({box.x + box.width / 2, box.y + box.height / 2}, button);
    // Lifting clears the finger, so both are read first. It is lifted even if the button wasn't
    // reached, or it would stay down.
    const bool hasReached = finger.isOnButton;
    const int window = finger.window;
    isHeard = LiftFinger();
    if (!hasReached) return "window " + std::to_string(window) + " lies above \"" + name + "\" and took the tap";
  } else {
    const TapScope tap;
    for (const auto event : {YXButtonEventTouchDown, YXButtonEventTouchUpInside, YXButtonEventClick}) {
      // The last answer counts, which is the click's.
      isHeard = button->SendButtonEvent(event);
    }
  }
  return isHeard ? "" : std::string(kDeadButton) + "\"" + name + "\"";
}

// The node may be a window itself. Empty for a null node or one outside all windows.
Ref<WindowBase> WindowOf(const Ref<Node>& node) {
  for (Ref<Node> above = node; above; above = above->getParent()) {
    if (auto window = RefCast<WindowBase>(above)) return window;
  }
  return {};
}

namespace {

bool HasId(const Ref<Node>& button, std::string_view id) {
  if (id.empty() || button->buttonID() == id) return true;
  if (!button->buttonID().empty()) return false;
  for (Ref<Node> node = button; node; node = node->getParent()) {
    // The nearest tag decides, even if it doesn't fit: a button without an ID in a row tagged 3 of
    // a list tagged 7 is found by "3", not by "7".
    if (node->getTag() != Node::kNoTag) return std::to_string(node->getTag()) == id;
  }
  return false;
}

}  // namespace

Ref<Node> FindButton(const Ref<Node>& below, std::string_view type, std::string_view id) {
  if (!below->isVisible()) return {};
  if (below->buttonType() == type && HasId(below, id)) return below;
  const auto& children = below->getChildren();
  // A layer that listens to touches covers what lies below it.
  for (auto child = children.rbegin(); child != children.rend(); ++child) {
    if (!(*child)->GetTouchListener()) continue;
    if (auto button = FindButton(*child, type, id)) return button;
  }
  // The second pass takes the children in their own order and also reaches those without a
  // listener.
  for (const auto& child : children) {
    if (auto button = FindButton(child, type, id)) return button;
  }
  return {};
}

std::string TapButton(std::string_view type, std::string_view id) {
  for (const auto& window : WindowManager.GetCurrentWindowManager().FromTop()) {
    // The first match from the top is final: if its tap fails, the windows below aren't searched.
    if (const auto button = FindButton(window, type, id)) return Tap(button);
  }
  return "no open window has a button \"" + std::string(type) + (id.empty() ? "" : " " + std::string(id)) + "\"";
}

}  // namespace host
