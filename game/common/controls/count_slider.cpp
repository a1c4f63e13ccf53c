/*
 * Translates between a count and the knob's place on its track. Set and Step go from count to
 * place, while Drag goes from the finger to a share of the track and from there to the count. Step
 * and Drag report the count through `changed`; Set doesn't.
 */
#include "game/common/controls/count_slider.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "game/common/layout_parts.h"
#include "game/common/rounding.h"
#include "game/common/utils.h"
#include "host/ui/node.h"

void CountSlider::Set(CountSliderParam param, int count) {
  param_ = std::move(param);
  count_ = count;
  // With 1 to 5 and a count of 3, the knob stands for 2 of 4 when the track begins with min,
  // otherwise for 3 of 5.
  const int start = param_.isFromMin ? param_.min : 0;
  Place(GetShare(count - start, param_.max - start, param_.isFromMin || count > 0 ? 1 : 0));
}

void CountSlider::Step(int difference) {
  const int count = count_ + difference;
  // Only the end that lies in the step's direction limits it. If max is 0 and min is 1, the lower
  // end is 0.
  count_ = difference > 0 ? std::min(count, param_.max) : std::max(count, std::min(param_.min, param_.max));
  Set(std::move(param_), count_);
  if (param_.changed) param_.changed(count_);
}

void CountSlider::OnButton(YXButtonEvent event) {
  if (event == YXButtonEventTouchDown) held_ = std::floor(host::GetTouch().location.x);
  if (event == YXButtonEventTouchDragInside || event == YXButtonEventTouchDragOutside) Drag();
}

void CountSlider::Drag() {
  const Ref<Node> track = param_.knob->getParent();
  // In a mirrored window the track runs to the left.
  const double scale = track ? track->convertToWorldSpace({1, 0}).x - track->convertToWorldSpace({0, 0}).x : 1;
  if (scale == 0) return;
  const double finger = host::GetTouch().location.x;
  // The finger's way is turned into units of the track: 30 at a scale of 1.5 moves the knob by 20,
  // and a negative scale reverses it.
  const double wanted = param_.knob->getPosition().x + (finger - held_) / scale;
  const double x = std::clamp(wanted, 0.0, param_.length);
  if (x == wanted) held_ = std::floor(finger);

  // std::clamp needs a lower bound that isn't above the upper one.
  const int max = param_.max, min = std::min(param_.min, max);
  double share = param_.length > 0 ? x / param_.length : 1;
  if (param_.isFromMin) {
    // With 1 to 11 and a share of 0.57, 5 of the 10 steps are full, so the count is 6.
    count_ = min + static_cast<int>(RoundDown((max - min) * share));
    if (max == min) share = 1;
  } else {
    share = std::max(share, GetShare(min, max));
    count_ = std::clamp(static_cast<int>(RoundDown(max * share)), min, max);
  }
  // The knob is placed by the share, not by the rounded count, so it glides between two counts.
  Place(share);
  if (param_.changed) param_.changed(count_);
}

void CountSlider::Place(double share) {
  param_.knob->setPositionX(param_.length * share);
  ShowBar(param_.bar, param_.length, share);
}
