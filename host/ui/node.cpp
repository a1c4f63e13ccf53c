/*
 * Keeps the tree of nodes, fills it from layout facts, and works out where a node stands, what it
 * plays and who hears its events. Load applies the facts of a file to a node, makes its parts or
 * takes back those set aside, and starts the first animation; Restore later brings the parts back
 * to their facts while keeping the same nodes. Children are sorted only when getChildren asks for
 * them. Look, text and button data are made on first use, and a play number tells waiting
 * callbacks that their animation has been replaced.
 */
#include "host/ui/node.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <tuple>
#include <unordered_map>
#include <utility>

#include "host/call.h"
#include "host/clock.h"
#include "host/console.h"
#include "host/scheduler.h"
#include "host/ui/layout.h"
#include "host/ui/text.h"

namespace {

// Getters that return a reference need a text that outlives the call, also when the node has no
// such part.
const std::string kNoText;

// Counts additions and changes of z-order. Among siblings of equal z-order the higher number is
// drawn later.
std::uint64_t lastArrival = 0;

// For a file without facts: each node gets its own, by which it can be recognised.
std::shared_ptr<const host::LayoutFacts> GetEmptyLayout(const std::string& file) {
  // One layout per file name, so the log names a file once, and Reload can recognise the layout by
  // its pointer.
  static std::unordered_map<std::string, std::shared_ptr<const host::LayoutFacts>> layouts;
  auto& layout = layouts[file];
  if (!layout) {
    layout = std::make_shared<host::LayoutFacts>(host::LayoutFacts{.file = file, .isSketch = true});
    host::Log("no layout " + file);
  }
  return layout;
}

constexpr double kDefaultAnimationLength = 0.5;  // seconds
constexpr Size kMadeNodeSize{100, 30};
constexpr Size kMadeLayoutSize{300, 200};

}  // namespace

// x' = a x + c y + e, y' = b x + d y + f
struct Node::Matrix {
  double a = 1, b = 0, c = 0, d = 1, e = 0, f = 0;

  Point Apply(const Point& p) const { return {a * p.x + c * p.y + e, b * p.x + d * p.y + f}; }

  // A matrix that flattens everything, such as one with scale 0, has no inverse; any point then
  // gives the origin.
  Point ApplyInverse(const Point& p) const {
    const double determinant = a * d - b * c;
    if (determinant == 0) return {};
    const double x = p.x - e, y = p.y - f;
    return {(d * x - c * y) / determinant, (a * y - b * x) / determinant};
  }

  // The result applies inner first and this matrix second, so a parent's matrix stands on the
  // left.
  Matrix Times(const Matrix& inner) const {
    return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,     a * inner.c + c * inner.d,
            b * inner.c + d * inner.d, a * inner.e + c * inner.f + e, b * inner.e + d * inner.f + f};
  }

  // The smallest upright rectangle around the four turned corners: a size of 100 by 30 turned by
  // 90 degrees gives a box of 30 by 100.
  Rect Box(const Point& corner, const Size& size) const {
    const double right = corner.x + size.width, top = corner.y + size.height;
    const Point corners[] = {Apply(corner), Apply({right, corner.y}), Apply({corner.x, top}), Apply({right, top})};
    Point low = corners[0], high = corners[0];
    for (const Point& corner : corners) {
      low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
      high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
  }
};

Node::Node() = default;

// Children may live on through references held elsewhere, and their plain parent pointer would
// then lead to freed memory.
Node::~Node() {
  for (const auto& child : children_) child->Detach();
}

// Both steps are needed: a null parent alone doesn't tell a removed node from a root, and
// IsStopped asks for the flag. addChild clears it again.
void Node::Detach() {
  parent_ = nullptr;
  detached_ = true;
}

// ---- Tree ----

void Node::addChild(const Ref<Node>& child, int zOrder, int tag) {
  // A child that is here already keeps its z-order and tag; the given ones are ignored.
  if (child->parent_ == this) return;
  // Starts at this node itself, so a node can't become its own child either. A ring would make the
  // walks up the tree endless.
  for (const Node* node = this; node; node = node->parent_) {
    if (node == child.get()) throw std::logic_error("a node can't stand below itself");
  }
  const Ref<Node> held = child;  // may be the former parent's reference
  held->removeFromParent();
  held->parent_ = this;
  held->detached_ = false;
  if (tag != kNoTag) held->tag_ = tag;
  held->zOrder_ = zOrder;
  held->arrival_ = ++lastArrival;
  // The index in the parent's list, which lets removeFromParent find its slot without a search.
  // Whatever moves a child in the list must update it.
  held->place_ = static_cast<std::uint32_t>(children_.size());
  // The list stays sorted if the newcomer belongs at its end. After a last child with z-order 2, a
  // new one with 2 does, by its later arrival; one with 1 doesn't.
  sorted_ = sorted_ && (children_.empty() || children_.back()->zOrder_ <= zOrder);
  children_.push_back(held);
  held->WakeTimers();
}

void Node::removeChild(const Ref<Node>& child) {
  if (!child || child->parent_ != this) return;
  // The argument may be the very slot in children_ that is overwritten below, as when
  // removeFromParent calls, so a reference of our own is needed.
  const Ref<Node> held = child;
  host::KeepUntilReturn(held.shared());
  held->Detach();
  // The last child fills the gap, which spares moving the rest: removing B from A B C D leaves A D
  // C. The order is then wrong until the next sort. Removing the last child leaves it as it was.
  if (held != children_.back()) {
    sorted_ = false;
    children_.back()->place_ = held->place_;
    std::swap(children_[held->place_], children_.back());
  }
  children_.pop_back();
}

void Node::removeFromParent() {
  if (parent_) parent_->removeChild(parent_->children_[place_]);
}

void Node::removeAllChildren() {
  // The list is emptied before the children are detached, so this node no longer lists a child
  // whose parent is already gone.
  for (const auto& child : std::exchange(children_, {})) {
    host::KeepUntilReturn(child.shared());
    child->Detach();
  }
}

Ref<Node> Node::getParent() const { return parent_ ? parent_->Self() : Ref<Node>(); }

bool Node::IsBefore(const Node& other) const {
  return zOrder_ != other.zOrder_ ? zOrder_ < other.zOrder_ : arrival_ < other.arrival_;
}

void Node::SortChildren() const {
  // No two arrivals are equal, so the order is definite although std::sort may swap equal
  // elements.
  std::sort(children_.begin(), children_.end(), [](const Ref<Node>& a, const Ref<Node>& b) { return a->IsBefore(*b); });
  for (std::size_t i = 0; i < children_.size(); ++i) children_[i]->place_ = static_cast<std::uint32_t>(i);
  sorted_ = true;
}

// Returns the list itself. Adding or removing children changes it under a running loop, so such a
// loop needs a copy, as in changeFile.
const std::vector<Ref<Node>>& Node::getChildren() const {
  if (!sorted_) SortChildren();
  return children_;
}

// Both return the first one in drawing order, without sorting.
Ref<Node> Node::getChildByTag(int tag) const {
  const Ref<Node>* first = nullptr;
  for (const auto& child : children_) {
    if (child->tag_ == tag && (!first || child->IsBefore(**first))) first = &child;
  }
  return first ? *first : Ref<Node>();
}

Ref<Node> Node::getChildByName(std::string_view name) const {
  const Ref<Node>* first = nullptr;
  for (const auto& child : children_) {
    if (child->name_ == name && (!first || child->IsBefore(**first))) first = &child;
  }
  return first ? *first : Ref<Node>();
}

void Node::setLocalZOrder(int zOrder) {
  if (zOrder == zOrder_) return;
  zOrder_ = zOrder;
  // A node whose z-order changes goes behind none of its new equals: it counts as the latest
  // arrival and is drawn after them. Setting the same value again leaves its place alone.
  arrival_ = ++lastArrival;
  if (parent_) parent_->sorted_ = false;
}

Ref<Node> Node::MakeChild(std::string_view name, bool fromLayout) {
  auto child = MakeRef<Node>();
  child->name_ = name;
  child->size_ = kMadeNodeSize;
  // Tells parts that were only asked for from those the layout names. Both count as from the
  // layout, so changeFile removes them and RestoreParts keeps them.
  child->made_ = !fromLayout;
  child->fromLayout_ = true;
  addChild(child);
  return child;
}

void Node::LogMissing(std::string_view name) const {
  const Node* layout = this;
  std::string path(name);
  for (; layout->getFile().empty(); layout = layout->parent_) {
    if (!layout->fromLayout_ || !layout->parent_) return;  // added to the layout, or in none
    // The path grows from the back: "label" missed in "star_di" becomes "star_di/label".
    path = layout->name_ + "/" + path;
  }
  const host::LayoutFacts& facts = *layout->look_->layout;
  if (!facts.isSketch && facts.missed.insert(path).second) host::Log(facts.file + " has no part " + path);
}

// Takes one step of the path and leaves the rest to the child. A missing step is made, 100 by 30
// in size, so the result is never empty; use Find to learn whether a part exists.
Ref<Node> Node::At(std::string_view path) {
  const std::size_t slash = path.find('/');
  const std::string_view name = path.substr(0, slash);
  Ref<Node> child = getChildByName(name);
  if (!child) {
    child = MakeChild(name, false);
    LogMissing(name);
  }
  return slash == path.npos ? child : child->At(path.substr(slash + 1));
}

Ref<Node> Node::Find(std::string_view path) const {
  const std::size_t slash = path.find('/');
  const Ref<Node> child = getChildByName(path.substr(0, slash));
  if (!child) return {};
  if (slash != path.npos) return child->Find(path.substr(slash + 1));
  // A part that At has made counts as absent here, so asking by At doesn't change what Find
  // answers. Only the last step is judged; made nodes on the way are passed through.
  return child->made_ ? Ref<Node>() : child;
}

// ---- Layout files ----

Ref<Node> Node::createNodeFromFile(std::string_view file) {
  auto node = create();
  node->Load(std::string(file));
  return node;
}

void Node::changeFile(const std::string& file) {
  // Must be read before Load, whose call of Play clears the pause.
  const bool isPaused = look_ && look_->pausedAt;
  // Loops over a copy, since removeChild reorders the list. Children that were added by hand stay.
  for (const auto& child : std::vector(children_)) {
    if (child->fromLayout_) removeChild(child);
  }
  Load(file);
  if (isPaused) pauseAnimation();  // a node that stood still goes on doing so
}

bool Node::HasFile(const std::string& file) { return host::FindLayout(file) != nullptr; }

// The order matters: the old look is replaced first, with a higher play number so that waits for
// the old animation lapse, then come the size and the facts, the parts, and last the animation,
// which needs the new facts. The list shownIn is carried over because it belongs to the layout
// around this node, not to the file.
void Node::Load(const std::string& file) {
  Look& look = LookPart();
  // The name may be the one that it held.
  const Look before =
      std::exchange(look, Look{.play = look.play + 1, .shownIn = look.shownIn, .unloaded = std::move(look.unloaded)});
  size_ = kMadeLayoutSize;
  auto layout = host::FindLayout(file);
  if (layout) {
    ApplyFacts(layout, layout->root);
  } else {
    layout = GetEmptyLayout(file);
  }
  look.layout = layout;
  // Points to the name inside the layout while sharing ownership of the whole, so the name can't
  // outlive its memory.
  look.file = {layout, &layout->file};
  if (!Reload(layout)) MakeParts(layout);
  const bool named = look.facts && !look.facts->animations.empty();
  // Started without being chosen, so AskLooks doesn't take it for a look that was given. Without a
  // named animation an empty name plays for the default length, and its end is told as well.
  Play(named ? look.facts->animations.front().name : "", false, {}, false);
}

// Follows each path from the root and makes the steps that don't exist yet, so "a/b" also makes
// the group "a". The number is the place in the list plus one; 0 marks a node without facts.
// RestorePart and AskLooks find the facts again by it.
void Node::MakeParts(const std::shared_ptr<const host::LayoutFacts>& layout) {
  std::uint16_t number = 0;
  for (const auto& [path, facts] : layout->nodes) {
    Node* node = this;
    for (std::size_t start = 0; start <= path.size();) {
      const std::size_t end = std::min(path.find('/', start), path.size());
      const std::string_view name = std::string_view(path).substr(start, end - start);
      const Ref<Node> child = node->getChildByName(name);
      node = child ? child.get() : node->MakeChild(name, true).get();
      start = end + 1;
    }
    node->facts_ = ++number;
    node->ApplyFacts(layout, facts);
  }
}

void Node::ApplyFacts(const std::shared_ptr<const host::LayoutFacts>& layout, const host::NodeFacts& facts) {
  // Comes first, so that explicit facts win over it and the text is measured with the font it
  // sets.
  if (facts.dress) facts.dress(*this);
  hasSize_ = facts.size.has_value();
  if (facts.size) size_ = *facts.size;
  if (facts.anchor) anchor_ = *facts.anchor;
  if (facts.position) position_ = *facts.position;
  placed_ = facts.position.has_value();
  if (facts.tag) tag_ = *facts.tag;
  visible_ = !facts.hidden;
  if (!facts.button.empty()) {
    SetButton(facts.button, facts.buttonId);
    button_->face = facts.face;
    button_->label = facts.label;
    button_->controlParent = facts.controlParent;
  }
  // Hidden and text count here as well, because RestoreChildren reads both from the look's facts.
  if (!facts.skins.empty() || !facts.animations.empty() || !facts.shownIn.empty() || facts.hidden ||
      !facts.text.empty()) {
    // The two pointers set next lead into the layout, which the look must therefore keep alive.
    if (LookPart().layout != layout) look_->layout = layout;
    look_->facts = &facts;
    if (!facts.shownIn.empty()) look_->shownIn = &facts.shownIn;
  }
  if (facts.rich || facts.lineWidth > 0 || !facts.text.empty()) {
    Text& text = TextPart();
    text.rich = facts.rich;
    text.lineWidth = facts.lineWidth;
    text.text = facts.text;
    Measure();
  }
}

// ---- Beginning anew ----

void Node::Restore() {
  const auto layout = look_ ? look_->layout : nullptr;
  // These three belong to whoever placed the node. ApplyFacts may overwrite them, so they are put
  // back afterwards.
  const auto [position, tag, visible] = std::tuple(position_, tag_, visible_);
  Clear();
  if (!getFile().empty()) {
    size_ = kMadeLayoutSize;
    ApplyFacts(layout, layout->root);
    look_->layout = layout;
    // The first animation is only named, not started: after Clear nothing is playing.
    if (look_->facts && !look_->facts->animations.empty()) look_->animation = look_->facts->animations.front().name;
  }
  std::tie(position_, tag_, visible_) = std::tuple(position, tag, visible);
  RestoreParts(layout);
}

void Node::RestoreParts(const std::shared_ptr<const host::LayoutFacts>& layout) {
  // Goes backwards because removeChild moves the last child into the gap; that one has been dealt
  // with already. A forward loop would skip it.
  for (std::size_t i = children_.size(); i-- > 0;) {
    Node& child = *children_[i];
    if (child.fromLayout_) {
      // The part stays the same object, so references to it remain good. Kept children are only
      // hidden, and others added by hand are removed.
      child.RestorePart(layout);
    } else if (child.isKept_) {
      child.visible_ = false;
    } else {
      removeChild(children_[i]);
    }
  }
}

// Brings a part back to the state in which MakeChild and ApplyFacts left it, without its handlers,
// listener and fields. The layout passed in is the one around it; a part that has loaded a file of
// its own gives that up first.
void Node::RestorePart(const std::shared_ptr<const host::LayoutFacts>& layout) {
  if (getFile().empty()) {
    RestoreParts(layout);
  } else {
    Unload();
  }
  Clear();
  position_ = {};
  size_ = kMadeNodeSize;
  tag_ = kNoTag;
  visible_ = true;
  setLocalZOrder(0);
  if (callbackButton) callbackButton = {};
  if (callbackAnimEnd) callbackAnimEnd = {};
  if (callbackAnimEvent) callbackAnimEvent = {};
  listener_.reset();
  fields_.reset();
  // Parts without a number, such as groups on the way and those made by At, keep the plain
  // defaults set above.
  if (layout && facts_ > 0) ApplyFacts(layout, layout->nodes[facts_ - 1].second);
}

// Resets what it shows, but not where it stands. Its button's names stay in place, because a listener may be reading
// them.
void Node::Clear() {
  ++restores_;
  scaleX_ = scaleY_ = 1;
  rotation_ = 0;
  anchor_ = {0.5, 0.5};
  opacity_ = 255;
  color_ = 0xffffff;
  hasSize_ = false;
  // Raises a counter, as do the restores above and the play number below; a wait that remembers
  // the old play number does nothing when it comes due.
  stopAllActions();
  if (text_) *text_ = Text();
  if (button_) *button_ = Button();
  // The layout, the file, shownIn and the parts set aside are left alone, since Restore and Unload
  // still need them.
  if (look_) {
    look_->skin.clear();
    look_->texture.clear();
    look_->textureRect.reset();
    look_->animation.clear();
    look_->stillFrame.reset();
    look_->facts = nullptr;
    look_->playing = look_->isChosen = false;
    ++look_->play;
    look_->skewX = look_->skewY = 0;
    look_->pausedAt.reset();
  }
}

// Sets the parts of a file aside instead of dropping them, so that loading the same layout again
// gives back the same nodes. They are restored first and then detached, so they count as stopped
// meanwhile. Parts set aside earlier are replaced.
void Node::Unload() {
  RestoreParts(look_->layout);
  if (!look_->unloaded) look_->unloaded = std::make_unique<Unloaded>();
  for (const auto& child : look_->unloaded->children) host::KeepUntilReturn(child.shared());
  look_->unloaded->layout = look_->layout;
  look_->unloaded->children = std::exchange(children_, {});
  for (const auto& child : look_->unloaded->children) child->Detach();
  look_->file.reset();
  look_->layout.reset();
}

bool Node::Reload(const std::shared_ptr<const host::LayoutFacts>& layout) {
  // Compares the layouts themselves, not their names: the numbers in facts_ fit only the list they
  // were counted in.
  if (!look_->unloaded || look_->unloaded->layout != layout) return false;
  for (const auto& child : std::exchange(look_->unloaded->children, {})) addChild(child, child->zOrder_);
  look_->unloaded.reset();
  return true;
}

// Resets visibility, picture and text of the named parts, and nothing else about them. Paths that
// lead nowhere are skipped; a part without facts becomes visible and its text, if it has one,
// empty.
void Node::RestoreChildren(std::initializer_list<std::string_view> paths) {
  for (const std::string_view path : paths) {
    Node* child = const_cast<Node*>(Below(path));
    if (!child) continue;
    const host::NodeFacts* facts = child->look_ ? child->look_->facts : nullptr;
    child->visible_ = !facts || !facts->hidden;
    if (child->look_) {
      child->look_->texture.clear();
      child->look_->textureRect.reset();
    }
    if (child->text_) child->setString(facts ? facts->text : "");
  }
}

// Unlike Find it also sees parts made by At, and an empty path gives the node itself, which is how
// a fact names the layout as the wearer.
const Node* Node::Below(std::string_view path) const {
  const Node* node = this;
  for (std::size_t start = 0; node && start < path.size();) {
    const std::size_t end = std::min(path.find('/', start), path.size());
    node = node->getChildByName(path.substr(start, end - start)).get();
    start = end + 1;
  }
  return node;
}

bool Node::AskLooks() const {
  const auto names = [this](const Node& layout) {
    const auto& nodes = layout.look_->layout->nodes;
    // A node knows only its number, which may fit several layouts further up. The right one is
    // where that number leads to the very list that this node holds.
    return facts_ > 0 && facts_ <= nodes.size() && &nodes[facts_ - 1].second.shownIn == look_->shownIn;
  };
  const Node* layout = parent_;
  while (layout && (layout->getFile().empty() || !names(*layout))) layout = layout->parent_;
  if (!layout) return true;
  // Every fact must agree; the first that objects hides the node. A wearer that is missing or has
  // no look yet has no say.
  for (const auto& [path, looks, shows] : *look_->shownIn) {
    const Node* wearer = layout->Below(path);
    if (!wearer || !wearer->look_) continue;
    const Look& worn = *wearer->look_;
    // The first look decides for the whole list whether animations or skins are meant.
    const bool isAnimation = wearer->hasAnimation(looks.front());
    // "" is the look that the file itself has.
    const bool namesNone = std::find(looks.begin(), looks.end(), "") != looks.end();
    if (isAnimation ? !worn.isChosen : worn.skin.empty() && !namesNone) continue;
    const std::string& look = isAnimation ? worn.animation : worn.skin;
    // With "in" and the look "challenge", a wearer in "idle" gives false against true, so the node
    // is hidden. With "notIn" and "truce", a wearer in "truce" gives true against false and hides
    // it, while another look doesn't.
    if ((std::find(looks.begin(), looks.end(), look) != looks.end()) != shows) return false;
  }
  return true;
}

const std::string& Node::getFile() const { return look_ && look_->file ? *look_->file : kNoText; }

// ---- Place ----

void Node::setContentSize(const Size& size) { size_ = size; }

bool Node::IsShown() const {
  for (const Node* node = this; node; node = node->parent_) {
    if (!node->isVisible()) return false;
  }
  return true;
}

// Being removed reaches down the tree: a node stops as soon as anything above it has been
// detached.
bool Node::IsStopped() const { return detached_ || (parent_ && parent_->IsStopped()); }

Node::Matrix Node::LocalMatrix() const {
  Matrix matrix{scaleX_, 0, 0, scaleY_, 0, 0};
  // Clockwise. Each skew turns the other axis.
  const double turnX = rotation_ + getSkewY(), turnY = rotation_ + getSkewX();
  if (turnX != 0 || turnY != 0) {
    constexpr double kRadian = std::numbers::pi / 180;
    const double x = turnX * kRadian, y = turnY * kRadian;
    matrix = Matrix{std::cos(x), -std::sin(x), std::sin(y), std::cos(y), 0, 0}.Times(matrix);
  }
  // Moves the node so that its anchor falls on its position. With size 100 by 30, anchor at the
  // middle, scale 2 and position (200, 100) the shift is (-100, -30), so the lower left corner
  // lands on (100, 70).
  const Point corner = Corner();
  const Point shift = matrix.Apply({-anchor_.x * size_.width - corner.x, -anchor_.y * size_.height - corner.y});
  matrix.e = position_.x + shift.x;
  matrix.f = position_.y + shift.y;
  return matrix;
}

// A plain node has its origin at its lower left corner. One with a file has it at its anchor, so a
// layout of 300 by 200 with the anchor in the middle begins at (-150, -100).
Point Node::Corner() const {
  if (getFile().empty()) return {};
  return {-anchor_.x * size_.width, -anchor_.y * size_.height};
}

Node::Matrix Node::WorldMatrix() const {
  Matrix matrix = LocalMatrix();
  for (const Node* node = this; !node->onScreen_ && node->parent_;) {
    node = node->parent_;
    const Point scroll = node->GetScroll();
    // The scroll is added before the parent's matrix, so it is measured in the parent's own space
    // and scales with it. A node marked onScreen_ ends the climb.
    matrix.e += scroll.x;
    matrix.f += scroll.y;
    matrix = node->LocalMatrix().Times(matrix);
  }
  return matrix;
}

Rect Node::getBoundingBox() const { return LocalMatrix().Box(Corner(), size_); }
Rect Node::GetWorldBoundingBox() const { return WorldMatrix().Box(Corner(), size_); }
Point Node::convertToWorldSpace(const Point& point) const { return WorldMatrix().Apply(point); }
Point Node::convertToNodeSpace(const Point& worldPoint) const { return WorldMatrix().ApplyInverse(worldPoint); }

// ---- Skins, pictures, animations ----

Node::Look& Node::LookPart() {
  if (!look_) look_ = std::make_unique<Look>();
  return *look_;
}

void Node::setSkin(std::string_view skin) { LookPart().skin = skin; }
const std::string& Node::getSkin() const { return look_ ? look_->skin : kNoText; }

bool Node::hasSkin(std::string_view skin) const {
  if (!look_ || !look_->facts) return false;
  const auto& skins = look_->facts->skins;
  return std::find(skins.begin(), skins.end(), skin) != skins.end();
}

int Node::CountSkins() const { return look_ && look_->facts ? static_cast<int>(look_->facts->skins.size()) : 0; }

void Node::changeTextureName(std::string_view frame) {
  LookPart().texture = frame;
  // A cut-out belongs to one picture, so a new picture begins whole. The size that setTextureRect
  // gave the node stays.
  look_->textureRect.reset();
}
const std::string& Node::getTextureName() const { return look_ ? look_->texture : kNoText; }

void Node::setTextureRect(const Rect& rect) {
  LookPart().textureRect = rect;
  setContentSize({rect.width, rect.height});
}

const std::optional<Rect>& Node::getTextureRect() const {
  static const std::optional<Rect> kWhole;
  return look_ ? look_->textureRect : kWhole;
}

void Node::playAnimation(std::string_view name) { Play(name, false, {}, true); }
void Node::playLoop(std::string_view name) { Play(name, true, {}, true); }
void Node::playAnimation(std::string_view name, int frame, bool stop) {
  // Only a still one uses the frame. It counts as not playing, and no end is told for it.
  Play(name, false, stop ? std::optional(frame) : std::nullopt, true);
}

const std::string& Node::getCurrentAnimation() const { return look_ ? look_->animation : kNoText; }
bool Node::IsPlaying() const { return look_ && look_->playing; }
std::optional<int> Node::getStillFrame() const { return look_ ? look_->stillFrame : std::nullopt; }

const host::AnimationFacts* Node::FindAnimation(std::string_view name) const {
  if (!look_ || !look_->facts) return nullptr;
  const auto& animations = look_->facts->animations;
  const auto found = std::ranges::find(animations, name, &host::AnimationFacts::name);
  return found == animations.end() ? nullptr : &*found;
}

bool Node::hasAnimation(std::string_view name) const { return FindAnimation(name) != nullptr; }

void Node::Play(std::string_view name, bool loop, std::optional<int> stillFrame, bool isChosen) {
  Look& look = LookPart();
  look.isChosen = isChosen;
  look.animation = name;
  look.playing = !stillFrame;
  look.stillFrame = stillFrame;
  look.pausedAt.reset();
  look.start = host::clocks.frameTime;
  // Makes the waits of the former animation lapse, also when the same name is played again.
  ++look.play;
  // Loops and stills tell neither marks nor an end. A node that no shared pointer owns yet can't
  // be waited for, since WaitFor needs one.
  if (loop || stillFrame || weak_from_this().expired()) return;
  const host::AnimationFacts* facts = FindAnimation(name);
  const int marks = facts ? static_cast<int>(facts->marks.size()) : 0;
  // One wait for each mark and one for the end: marks at 0.2 and 0.4 in an animation of length 1
  // give moments 0, 1 and 2, due at those times after the start.
  for (int moment = 0; moment <= marks; ++moment) WaitFor(moment);
}

// The marks of the present animation, and after them its end.
Node::Moment Node::GetMoment(int moment) const {
  const host::AnimationFacts* facts = FindAnimation(look_->animation);
  if (facts && moment < std::ssize(facts->marks)) {
    const auto& [mark, time] = facts->marks[moment];
    return {&Node::callbackAnimEvent, mark, look_->start + time};
  }
  return {&Node::callbackAnimEnd, look_->animation, look_->start + (facts ? facts->length : kDefaultAnimationLength)};
}

void Node::WaitFor(int moment) {
  const double wait = std::max(0.0, GetMoment(moment).due - host::clocks.frameTime);
  host::animations.OnceFor(Self().shared(), wait, "", [this, play = look_->play, moment] {
    constexpr double kRounding = 1e-9;
    if (look_->play != play) return;
    const Moment reached = GetMoment(moment);
    // The time was reckoned before any pause. If the animation stands still, or resumeAnimation
    // has moved its start, this waits again for what is left. The tolerance keeps a rounding error
    // from causing one more round.
    if (look_->pausedAt || reached.due > host::clocks.frameTime + kRounding) return WaitFor(moment);
    // Comes before the handlers are told, so one of them may start the next animation without
    // having it marked as ended.
    if (reached.handler == &Node::callbackAnimEnd) look_->playing = false;
    Ref<Node> told;
    // Every handler on the way up is told, with this node as the sender, so an ancestor can hear
    // its parts and must check which one it was.
    for (const Node* node = this; node; node = node->parent_) {
      if (!(node->*reached.handler)) continue;
      told = node->Self();  // lives on, even if its handler removes it
      host::Tell("animation", node->*reached.handler, Self(), reached.name);
    }
  });
}

double Node::GetAnimationTime() const {
  return look_ ? look_->pausedAt.value_or(host::clocks.frameTime) - look_->start : 0;
}

void Node::pauseAnimation() {
  if (IsPlaying() && !look_->pausedAt) look_->pausedAt = host::clocks.frameTime;
}

void Node::resumeAnimation() {
  if (!look_ || !look_->pausedAt) return;
  // Shifts the start by the length of the pause. Started at 10, paused at 12 and resumed at 15, it
  // counts from 13, so 2 seconds have passed, as before the pause.
  look_->start += host::clocks.frameTime - *look_->pausedAt;
  look_->pausedAt.reset();
}

// ---- Text ----

Node::Text& Node::TextPart() {
  if (!text_) text_ = std::make_unique<Text>();
  return *text_;
}

void Node::Measure() {
  // Needs the text part to exist. A size from the layout wins; otherwise the setters for words,
  // font, font size and line width each measure anew.
  if (!hasSize_) size_ = host::MeasureText(text_->text, text_->font, text_->fontSize, text_->lineWidth);
}

void Node::setString(std::string_view text) {
  TextPart().text = text;
  Measure();
}

const std::string& Node::getString() const { return text_ ? text_->text : kNoText; }
void Node::setTextColor(std::uint32_t rgba) { TextPart().color = rgba; }
std::uint32_t Node::getTextColor() const { return text_ ? text_->color : 0xffffffff; }

void Node::setFontName(const std::string& name) {
  TextPart().font = name;
  Measure();
}

const std::string& Node::getFontName() const { return text_ ? text_->font : kNoText; }
void Node::setOutline(double width) { TextPart().outline = width; }
double Node::getOutline() const { return text_ ? text_->outline : 0; }

void Node::setFontSize(double size) {
  TextPart().fontSize = size;
  Measure();
}

double Node::getFontSize() const { return text_ ? text_->fontSize : Text().fontSize; }

void Node::setLineWidth(double width) {
  TextPart().lineWidth = width;
  Measure();
}

double Node::getLineWidth() const { return text_ ? text_->lineWidth : 0; }
void Node::setHAlignment(int code) { TextPart().alignment = code; }
int Node::getHAlignment() const { return text_ ? text_->alignment : 0; }
bool Node::IsRichLabel() const { return text_ && text_->rich; }
void Node::SetRichLabel(bool rich) { TextPart().rich = rich; }
void Node::SetRightToLeft(bool rightToLeft) { TextPart().rightToLeft = rightToLeft; }
bool Node::IsRightToLeft() const { return text_ && text_->rightToLeft; }

// ---- Buttons ----

Node::Button& Node::ButtonPart() {
  if (!button_) button_ = std::make_unique<Button>();
  return *button_;
}

void Node::SetButton(const std::string& type, const std::string& id) {
  ButtonPart().type = type;
  ButtonPart().id = id;
}

const std::string& Node::buttonType() const { return button_ ? button_->type : kNoText; }
const std::string& Node::buttonID() const { return button_ ? button_->id : kNoText; }
const std::string& Node::buttonFace() const { return button_ ? button_->face : kNoText; }
const std::string& Node::buttonLabel() const { return button_ ? button_->label : kNoText; }
void Node::setEnabled(bool enabled) { ButtonPart().enabled = enabled; }
// A node without button data counts as enabled, and likewise as swallowing touches, so asking
// doesn't create the data.
bool Node::isEnabled() const { return !button_ || button_->enabled; }
void Node::setControlParent(bool control) { ButtonPart().controlParent = control; }
bool Node::isControlParent() const { return button_ && button_->controlParent; }
void Node::setSwallowTouches(bool swallow) { ButtonPart().swallow = swallow; }
bool Node::isSwallowTouches() const { return !button_ || button_->swallow; }

void Node::OnClick(std::function<void(const Ref<Node>& button)> handler) {
  // Takes the place of any earlier handler. Events other than a click are dropped here, yet
  // SendButtonEvent still reports them as handled.
  callbackButton = [handler = std::move(handler)](const Ref<Node>& button, YXButtonEvent event) {
    if (event == YXButtonEventClick) handler(button);
  };
}

bool Node::SendButtonEvent(YXButtonEvent event) {
  // The nearest node with a handler, beginning with this one, gets the event, and the search ends
  // there, unlike with animations. The handler is given the button itself, not the node it is set
  // on.
  for (Ref<Node> node = Self(); node; node = node->getParent()) {
    if (!node->callbackButton) continue;
    host::Tell("button " + buttonType(), node->callbackButton, Self(), event);
    return true;
  }
  return false;
}

// ---- Handlers and values ----

void Node::OnAnimationEnd(std::string animation, std::function<void()> handler) {
  callbackAnimEnd = [this, animation = std::move(animation),
                     handler = std::move(handler)](const Ref<Node>& node, const std::string& name) {
    // Ends of animations in parts below arrive here too, so both sender and name are checked.
    if (node.get() == this && name == animation) handler();
  };
}

void Node::SetTouchListener(TouchListener listener) {
  listener_ = std::make_unique<TouchListener>(std::move(listener));
}

void Node::scheduleOnce(std::function<void()> function, double seconds, const std::string& key) {
  host::timers.OnceFor(Self().shared(), seconds, key, std::move(function));
}

void Node::unschedule(const std::string& key) { host::timers.CancelFor(this, key); }

void Node::NoteWaitingTimers() {
  // If a node is marked, so are all above it, so the climb can stop at the first mark. WakeTimers
  // relies on this to pass over branches where nothing waits.
  for (Node* node = this; node && !node->waiting_; node = node->parent_) node->waiting_ = true;
}

void Node::WakeTimers() {
  if (!waiting_) return;
  // Cleared before waking, so that a timer that has to wait again can set the mark anew.
  waiting_ = false;
  host::timers.Wake(this);
  host::animations.Wake(this);
  for (const auto& child : children_) child->WakeTimers();
}

void Node::moveTo(const Point& point, double seconds, std::function<void()> done) {
  host::actions.Move(*this, point, seconds, std::move(done));
}

void Node::tween(double seconds, std::function<void(double share)> step, std::function<void()> done) {
  host::actions.Tween(*this, seconds, std::move(step), std::move(done));
}

void Node::stopAllActions() { ++actions_; }

// The map is made on first use. RestorePart drops it, so a reference to it must not be kept beyond
// that.
std::map<std::string, std::any>& Node::Fields() {
  if (!fields_) fields_ = std::make_unique<std::map<std::string, std::any>>();
  return *fields_;
}
