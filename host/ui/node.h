// The scene graph. Every thing on the screen is a node: a layout, a label, a button, a picture.
//
// Since the layout files are assets, a node can take any of these roles, and only pays for those that it uses. Whatever
// is set can be read back: windows use skins, animations, texts and sizes as state, and so do tests.
//
// A handler set on a window's own nodes may capture the window: the host calls it only while the window is open.
#pragma once

#include <any>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "host/ref.h"
#include "host/ui/geometry.h"

namespace host {
struct AnimationFacts;
struct NodeFacts;
struct LayoutFacts;
struct LookFacts;
class Timers;
class Actions;
}  // namespace host

enum YXButtonEvent {
  YXButtonEventClick,
  YXButtonEventTouchDown,
  YXButtonEventTouchDragInside,
  YXButtonEventTouchDragOutside,
  YXButtonEventTouchUpInside,
  YXButtonEventTouchUpOutside,
};

struct Touch {
  Point startLocation;  // in window space
  Point location;
};

namespace host {
Touch GetTouch();  // for handlers: where the finger is, or was last
}

// Listens for touches on a node. Returning true at the start takes the touch; the listener then also gets its end.
struct TouchListener {
  std::function<bool(const Touch&)> began;
  std::function<void(const Touch&)> moved, ended, cancelled;
  bool swallow = true;  // false: the touch goes on to the others as well
};

class Node : public std::enable_shared_from_this<Node> {
 public:
  static constexpr int kNoTag = -1;

  Node();
  virtual ~Node();
  Node(const Node&) = delete;
  Node& operator=(const Node&) = delete;

  static Ref<Node> create() { return MakeRef<Node>(); }
  // A node built from a layout file (extension ".ani"). Its first animation starts at once.
  static Ref<Node> createNodeFromFile(std::string_view file);
  static bool HasFile(const std::string& file);  // there is such a layout file
  // Shows another file in place of the present one; handlers, fields and place stay.
  void changeFile(const std::string& file);
  const std::string& getFile() const;

  // ---- Tree ----
  void addChild(const Ref<Node>& child, int zOrder = 0, int tag = kNoTag);
  void removeChild(const Ref<Node>& child);
  void removeFromParent();
  void removeAllChildren();
  Ref<Node> getParent() const;
  const std::vector<Ref<Node>>& getChildren() const;  // in the order of drawing
  Ref<Node> getChildByTag(int tag) const;
  Ref<Node> getChildByName(std::string_view name) const;
  void setName(std::string name) { name_ = std::move(name); }
  const std::string& getName() const { return name_; }
  void setTag(int tag) { tag_ = tag; }
  int getTag() const { return tag_; }
  void setLocalZOrder(int zOrder);
  int getLocalZOrder() const { return zOrder_; }

  // A node that the layout certainly has, by path ("btn/label"): never empty.
  Ref<Node> At(std::string_view path);
  // A part that the layout may not have: empty in that case.
  Ref<Node> Find(std::string_view path) const;

  // Resets the node and everything in it to the state in the layout file; added nodes are taken out. The node's own
  // place, visibility, tag, fields and handlers stay. For nodes that are reused for something else, such as the rows of
  // lists.
  void Restore();
  // How often it was reset. Code that keeps updating a node's content, such as a countdown, stops when the node has
  // been reset.
  std::uint32_t CountRestores() const { return restores_; }
  // From now on a reset only hides this added node. For callers that find it again and show it, because creating it
  // again would take long.
  void KeepForReuse() { isKept_ = true; }
  // Resets children to what the layout shows there: visibility, text and picture. For code that paints only some parts
  // of a reused icon.
  void RestoreChildren(std::initializer_list<std::string_view> paths);

  // ---- Place and look ----
  // A layout's own space begins where the layout stands, and its parts lie around that point; any other node's space
  // begins at its lower left corner.
  void setPosition(double x, double y) { position_ = {x, y}; }
  void setPosition(const Point& position) { position_ = position; }
  void setPositionX(double x) { position_.x = x; }
  void setPositionY(double y) { position_.y = y; }
  const Point& getPosition() const { return position_; }
  // The layout tells where it stands. Only such a button is found by a touch at a point; others are tapped by name.
  bool IsPlaced() const { return placed_; }
  void setScale(double scale) { scaleX_ = scaleY_ = scale; }
  void setScaleX(double scale) { scaleX_ = scale; }
  void setScaleY(double scale) { scaleY_ = scale; }
  double getScaleX() const { return scaleX_; }
  double getScaleY() const { return scaleY_; }
  void setRotation(double degrees) { rotation_ = degrees; }  // clockwise
  double getRotation() const { return rotation_; }
  void setSkewX(double degrees) { LookPart().skewX = degrees; }
  void setSkewY(double degrees) { LookPart().skewY = degrees; }
  double getSkewX() const { return look_ ? look_->skewX : 0; }
  double getSkewY() const { return look_ ? look_->skewY : 0; }
  void setAnchorPoint(const Point& anchor) { anchor_ = anchor; }
  const Point& getAnchorPoint() const { return anchor_; }
  void setContentSize(const Size& size);
  const Size& getContentSize() const { return size_; }
  void setVisible(bool visible) { visible_ = visible; }
  // False also when the layout hides the node in the current look.
  bool isVisible() const { return visible_ && IsInLook(); }
  bool IsShown() const;                                   // visible, and so is all that it stands in
  void setColor(std::uint32_t color) { color_ = color; }  // tint 0xRRGGBB
  std::uint32_t getColor() const { return color_; }
  void setOpacity(int opacity) { opacity_ = opacity; }  // 0 to 255
  int getOpacity() const { return opacity_; }

  Rect getBoundingBox() const;       // in the parent's space
  Rect GetWorldBoundingBox() const;  // in window space
  Point convertToWorldSpace(const Point& point) const;
  Point convertToNodeSpace(const Point& worldPoint) const;
  Point Corner() const;  // the lower left one of its rectangle, in its own space

  // ---- Skins, pictures, animations ----
  void setSkin(std::string_view skin);  // "": the look that the layout's file gives it
  const std::string& getSkin() const;
  bool hasSkin(std::string_view skin) const;
  int CountSkins() const;                          // that the layout has
  void changeTextureName(std::string_view frame);  // a picture, also by number (quality frames: 100 + quality)
  void changeTextureName(int frame) { changeTextureName(std::to_string(frame)); }
  const std::string& getTextureName() const;
  // Shows that part of the picture, which repeats beyond its own size; the node takes the part's size. Nothing is
  // smoothed: each point has the colour of the picture's nearest one.
  void setTextureRect(const Rect& rect);
  // Empty when the whole picture shows.
  const std::optional<Rect>& getTextureRect() const;

  void playAnimation(std::string_view name);  // once; its end is reported
  void playLoop(std::string_view name);       // endlessly
  // Shows the first (0) or the last (-1) pose and stands still.
  void playAnimation(std::string_view name, int frame, bool stop);
  std::optional<int> getStillFrame() const;  // that pose, 0 or -1, while the node stands in it
  const std::string& getCurrentAnimation() const;
  bool hasAnimation(std::string_view name) const;
  bool IsPlaying() const;
  // Seconds since it began, without its pauses. One that is still playing beyond its length repeats.
  double GetAnimationTime() const;
  void pauseAnimation();  // its marks and its end are delayed by the pause
  void resumeAnimation();

  // ---- Text ----
  void setString(std::string_view text);  // the laid-out size is right at once
  const std::string& getString() const;
  bool IsLabel() const { return text_ != nullptr; }
  void setTextColor(std::uint32_t rgba);
  std::uint32_t getTextColor() const;
  void setFontName(const std::string& name);
  const std::string& getFontName() const;
  void setOutline(double width);  // around the letters; 0: none
  double getOutline() const;
  void setFontSize(double size);
  double getFontSize() const;
  void setLineWidth(double width);  // 0: no wrapping
  double getLineWidth() const;
  void setHAlignment(int code);  // 0 left, 1 centre, 2 right
  int getHAlignment() const;
  bool IsRichLabel() const;  // a label of the kind with alignment accessors of its own
  void SetRichLabel(bool rich);
  // Mirrors the letters of a rich label in its own space, so that they read normally where the label is mirrored.
  void SetRightToLeft(bool rightToLeft);
  bool IsRightToLeft() const;

  // ---- Buttons ----
  // A button's type and ID come from the layout, or from here for one that is made by hand.
  void SetButton(const std::string& type, const std::string& id = "");
  bool IsButton() const { return !buttonType().empty(); }
  const std::string& buttonType() const;
  const std::string& buttonID() const;
  // The paths that the layout names for its face and its text, otherwise "".
  const std::string& buttonFace() const;
  const std::string& buttonLabel() const;
  void setEnabled(bool enabled);
  bool isEnabled() const;
  void setControlParent(bool control);
  bool isControlParent() const;
  // false: a touch on the button, or on the list beside its buttons, goes on to what lies below.
  void setSwallowTouches(bool swallow);
  bool isSwallowTouches() const;
  // Hands an event of this button to the nearest handler at or above it.
  bool SendButtonEvent(YXButtonEvent event);

  // ---- Handlers ----
  std::function<void(const Ref<Node>& button, YXButtonEvent event)> callbackButton;
  // Sets it for callers that only want clicks. CONTRIBUTING.md tells what the commonest button types mean.
  void OnClick(std::function<void(const Ref<Node>& button)> handler);
  // Ends and marks of the animations of this node and of all below it; `node` tells which one it is.
  std::function<void(const Ref<Node>& node, const std::string& name)> callbackAnimEnd;
  std::function<void(const Ref<Node>& node, const std::string& mark)> callbackAnimEvent;
  // Sets callbackAnimEnd for callers that only wait for one animation of the node itself.
  void OnAnimationEnd(std::string animation, std::function<void()> handler);
  void SetTouchListener(TouchListener listener);
  TouchListener* GetTouchListener() const { return listener_.get(); }

  // Runs once after the given seconds, unless the node has gone; a new one under the same key replaces the old.
  void scheduleOnce(std::function<void()> function, double seconds, const std::string& key = "");
  void unschedule(const std::string& key);

  // ---- Actions: they stand still with the node, and end with it ----
  // In a straight line; a new move replaces the one before. Without time the node is there in the next frame.
  void moveTo(const Point& point, double seconds, std::function<void()> done = {});
  // Calls the step in each frame with the share of the time that has passed; 1 comes last.
  void tween(double seconds, std::function<void(double share)> step, std::function<void()> done = {});
  void stopAllActions();  // without calling their `done`

  // ---- Values that hang on a node ----
  template <class T> void SetField(const std::string& key, T value) { Fields()[key] = std::move(value); }
  // Null when the node has no such value of that type.
  template <class T> T* GetField(const std::string& key) const {
    if (!fields_) return nullptr;
    const auto found = fields_->find(key);
    return found == fields_->end() ? nullptr : std::any_cast<T>(&found->second);
  }

  // True in a closed window, and for a node that was removed from its parent or has outlived it. Until such a node has
  // a parent again, nothing moves in it and the host calls none of its handlers.
  virtual bool IsStopped() const;

 protected:
  void KeepTextSize() { hasSize_ = true; }        // the text doesn't change the size
  virtual Point GetScroll() const { return {}; }  // by which its children stand away from their positions
  Ref<Node> Self() const { return std::const_pointer_cast<Node>(weak_from_this().lock()); }

 private:
  friend class WindowScene;
  friend class host::Timers;
  friend class host::Actions;

  struct Matrix;
  struct Text {
    std::string text, font = "default";
    std::uint32_t color = 0xffffffff;
    double fontSize = 20, lineWidth = 0, outline = 0;
    int alignment = 0;
    bool rich = false, rightToLeft = false;
  };
  struct Button {
    std::string type, id, face, label;
    bool enabled = true, controlParent = false, swallow = true;
  };
  // What stood in a node with a file of its own, kept for the time when it loads that file again.
  struct Unloaded {
    std::shared_ptr<const host::LayoutFacts> layout;
    std::vector<Ref<Node>> children;
  };
  struct Look {
    std::shared_ptr<const std::string> file;  // its name, in the file's facts
    std::string skin, texture, animation;
    std::shared_ptr<const host::LayoutFacts> layout;
    const host::NodeFacts* facts = nullptr;  // inside `layout`
    bool playing = false;
    bool isChosen = false;  // somebody has chosen the animation; it didn't start with the file
    int play = 0;           // counts the animations started: a replaced one reports no end
    // The looks of other nodes in which it shows, in the facts of the layout that it is a part of, which also holds for
    // another file in its place. May point to what has gone: see AskLooks.
    const std::vector<host::LookFacts>* shownIn = nullptr;
    double skewX = 0, skewY = 0;
    std::optional<Rect> textureRect;
    std::optional<int> stillFrame;
    std::optional<double> pausedAt;
    double start = 0;  // of the present animation, later by the pauses in it
    std::unique_ptr<Unloaded> unloaded;
  };

  using AnimationHandler = std::function<void(const Ref<Node>& node, const std::string& what)>;
  struct Moment {
    AnimationHandler Node::* handler;
    std::string name;
    double due;
  };

  const Node* Below(std::string_view path) const;  // also what At has made; "" is the node itself
  bool IsInLook() const { return !look_ || !look_->shownIn || AskLooks(); }
  bool AskLooks() const;
  void Detach();
  bool IsBefore(const Node& other) const;  // in the order of drawing
  void SortChildren() const;
  void NoteWaitingTimers();
  void WakeTimers();
  Matrix LocalMatrix() const;
  Matrix WorldMatrix() const;
  void Load(const std::string& file);
  void MakeParts(const std::shared_ptr<const host::LayoutFacts>& layout);
  void ApplyFacts(const std::shared_ptr<const host::LayoutFacts>& layout, const host::NodeFacts& facts);
  void Clear();
  void RestoreParts(const std::shared_ptr<const host::LayoutFacts>& layout);
  void RestorePart(const std::shared_ptr<const host::LayoutFacts>& layout);
  void Unload();
  bool Reload(const std::shared_ptr<const host::LayoutFacts>& layout);  // false when it held another file
  Ref<Node> MakeChild(std::string_view name, bool fromLayout);
  void LogMissing(std::string_view name) const;  // a part that the layout should have
  void Play(std::string_view name, bool loop, std::optional<int> stillFrame, bool isChosen);
  const host::AnimationFacts* FindAnimation(std::string_view name) const;
  Moment GetMoment(int moment) const;
  void WaitFor(int moment);  // and tell the handlers
  void Measure();
  Text& TextPart();
  Button& ButtonPart();
  Look& LookPart();
  std::map<std::string, std::any>& Fields();

  // A map takes up and drops thousands of nodes that no cache holds any more: what that touches lies together.
  Node* parent_ = nullptr;
  std::unique_ptr<Look> look_;
  std::uint64_t arrival_ = 0;  // of two with the same z-order the later one lies above
  std::uint32_t place_ = 0;    // among the parent's children
  int actions_ = 0;            // counts the stops: an action that began before one has ended
  int zOrder_ = 0, tag_ = kNoTag;
  mutable bool sorted_ = true;
  bool visible_ = true;
  bool detached_ = false;    // has stood somewhere, and stands nowhere now
  bool waiting_ = false;     // timers of this node or of some below it wait until it stands somewhere
  bool made_ = false;        // by At; the layout doesn't name it
  bool isKept_ = false;      // see KeepForReuse
  bool fromLayout_ = false;  // goes when the file changes
  bool hasSize_ = false;     // which its text doesn't change
  bool placed_ = false;
  std::string name_;
  // A map has thousands of children that come and go: each knows its place, the last one fills a gap, and they are only
  // sorted when their order is needed.
  mutable std::vector<Ref<Node>> children_;

  Point position_, anchor_{0.5, 0.5};
  Size size_;
  double scaleX_ = 1, scaleY_ = 1, rotation_ = 0;
  int opacity_ = 255;
  std::uint32_t color_ = 0xffffff;
  std::uint32_t restores_ = 0;
  int move_ = 0;             // counts the moves begun: a new one ends the one before
  std::uint16_t facts_ = 0;  // the number of its facts in the layout, from 1; 0: none
  bool onScreen_ = false;    // its position counts from the corner of the screen, wherever its parent stands
  std::unique_ptr<Text> text_;
  std::unique_ptr<Button> button_;
  std::unique_ptr<TouchListener> listener_;
  std::unique_ptr<std::map<std::string, std::any>> fields_;
};

using YXAnimNode = Node;
