/*
 * Implements the parts of the widgets that do more than store a value: limits for scrolling and
 * filling, typing into an edit box, and the choice between looped and single animations. An edit
 * box filters and cuts typed text, stores it, and only then tells its handler, so the handler
 * reads the final text.
 */
#include "host/ui/widgets.h"

#include <algorithm>

#include "host/call.h"
#include "host/keyboard.h"
#include "host/ui/text.h"

Ref<ScrollView> ScrollView::create(const Size& size) {
  auto view = MakeRef<ScrollView>();
  view->setAnchorPoint({0, 0});
  view->setContentSize(size);
  view->inner_ = size;
  return view;
}

void ScrollView::setInnerContainerSize(const Size& size) {
  // Never smaller than the view, so GetEnd() isn't negative and the clamp in ScrollBy has a valid
  // range. With a view of 300, shrinking from 1000 to 500 pulls an offset of 700 back to 200.
  inner_ = {std::max(size.width, getContentSize().width), std::max(size.height, getContentSize().height)};
  offset_ = std::min(offset_, GetEnd());
}

void ScrollView::ScrollBy(const Point& delta) { offset_ = std::clamp(offset_ + delta.y, 0.0, GetEnd()); }

Ref<EditBox> EditBox::create(const Size& size) {
  auto box = MakeRef<EditBox>();
  box->setContentSize(size);
  box->KeepTextSize();
  return box;
}

void EditBox::Tell(EditBoxEvent event) {
  if (IsStopped()) return;
  const auto self = RefCast<EditBox>(Self());
  if (event == EditBoxEvent::Return && self == host::GetTouchedBox()) host::ForgetTouchedBox();
  host::Tell("edit box", callbackEdit, event, self);
}

void EditBox::ChangeText(const std::string& typed) {
  std::string text = typed;
  // Filtering comes before the limit: "1a2b3" with a limit of 2 becomes "12".
  if (numeric_) std::erase_if(text, [](char c) { return c < '0' || c > '9'; });
  std::size_t end = 0;
  // The limit counts code points while end counts bytes, so the cut doesn't split a character.
  for (int points = 0; end < text.size() && (maxLength_ <= 0 || points < maxLength_); ++points) {
    host::NextCodePoint(text, end);
  }
  setString(text.substr(0, end));
  Tell(EditBoxEvent::Changed);
}

void EditBox::Type(const std::string& text) {
  const host::CallScope call;
  const auto self = Self();  // a handler may close the window
  BeginEditing();
  ChangeText(text);
  PressReturn();
}

Ref<RadialFill> RadialFill::create(const std::string& picture) {
  auto fill = MakeRef<RadialFill>();
  fill->changeTextureName(picture);
  return fill;
}

void RadialFill::setPercentage(double percentage) { percentage_ = std::clamp(percentage, 0.0, 100.0); }

void VideoPlayer::Tell(int event) { host::Tell("video", callbackVideo, event); }

Ref<SkeletonAnimation> SkeletonAnimation::create(const std::string& json, const std::string& atlas, double scale) {
  auto figure = MakeRef<SkeletonAnimation>();
  figure->json = json;
  figure->atlas = atlas;
  figure->setScale(scale);
  return figure;
}

// The track is ignored.
void SkeletonAnimation::setAnimation(int, const std::string& name, bool loop) {
  if (loop) {
    playLoop(name);
  } else {
    playAnimation(name);
  }
}
