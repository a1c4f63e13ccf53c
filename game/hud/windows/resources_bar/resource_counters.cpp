/*
 * Shows how much of each resource the player holds and how full the stores are. Build binds the
 * counters to the layout and has to come first; UpdateResources then sets everything at once,
 * while UpdateResPipeWithAnim rolls the number and the pipe from what is on screen to what is
 * held. Diamonds out of a world map box fly in one by one and may each add one to the number on
 * landing. refreshes_ ties these paths together: a diamond that set off before the latest refresh
 * is already part of the number, so it isn't added again.
 */
#include "game/hud/windows/resources_bar/resource_counters.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "game/common/enums.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/utils.h"
#include "game/player/resources.h"
#include "host/data/player.h"
#include "host/platform.h"

using namespace ENUM_RSOURCE_PROP_TYPE;

namespace {

// Number and pipe share this time in seconds, so they come to rest together.
constexpr double kPipeAnimTime = 1.4;

double GetPercantage(int kind) {
  return GetShare(DataPlayer.GetResourceByType(kind), DataPlayer.GetMaxResourceByType(kind));
}

Point Between(const Point& from, const Point& to, double shareX, double shareY) {
  return {from.x + (to.x - from.x) * shareX, from.y + (to.y - from.y) * shareY};
}

}  // namespace

// Climbs from the button to the nearest part that also holds the number, but no higher than a
// direct child of the area. The button has to lie inside the area for the climb to end.
Ref<Node> CounterAt(const Ref<Node>& area, std::string_view buttonType, std::string_view buttonID) {
  Ref<Node> part = ButtonAt(area, buttonType, buttonID);
  while (!part->Find("numLabel") && part->getParent() != area) part = part->getParent();
  return part;
}

void ResourceCounters::Build(const Ref<Node>& bar, const Ref<Node>& area) {
  using namespace resourceFlyItemType;
  struct Kind {
    int kind, flyKind;
    const char *name, *button;
  };
  static constexpr Kind kKinds[] = {
      {RESOURCE_PROP_TYPE_DIAMOND, kResourceFlyItemType_diamond, "diamond", "zuanshi"},
      {RESOURCE_PROP_TYPE_IRON, kResourceFlyItemType_Iron, "iron", "gangcai"},
      {RESOURCE_PROP_TYPE_OIL, kResourceFlyItemType_Oil, "oil", "shiyou"},
      {RESOURCE_PROP_TYPE_WOOD, kResourceFlyItemType_Wood, "wood", "mucai"},
      {RESOURCE_PROP_TYPE_GOLD, kResourceFlyItemType_Gold, "gold", "jinbi"}};
  bar_ = bar;
  for (const auto& [kind, flyKind, name, button] : kKinds) {
    const Ref<Node> anim = CounterAt(area, button);
    anim->setSkin(name);
    Counter counter{kind, flyKind, anim, anim->At("icon_anim"), anim->At("numLabel")};
    if (kind != RESOURCE_PROP_TYPE_DIAMOND) {
      counter.pipe = anim->At("progress_bar");
      counter.fullPipe = anim->At("progress_bar_full");
    }
    resourcesAnimCache_.push_back(std::move(counter));
  }
  // One full width serves the four pipes. It is measured here, before a refresh has resized the
  // gold pipe to its share.
  resourcesBarWidth_ = Find(RESOURCE_PROP_TYPE_GOLD)->pipe->getContentSize().width;
}

const ResourceCounters::Counter* ResourceCounters::Find(int kind) const {
  const auto found = std::ranges::find(resourcesAnimCache_, kind, &Counter::kind);
  return found == resourcesAnimCache_.end() ? nullptr : &*found;
}

Ref<Node> ResourceCounters::GetIcon(int kind) const {
  const Counter* counter = Find(kind);
  return counter ? counter->icon : Ref<Node>();
}

void ResourceCounters::UpdateResources() {
  ++refreshes_;
  UpdateResourcesPos();
  RegisterResourceFlyEndPoint();
  // Before the new values are set, or a roll that is still running would write its own over them
  // at the next step.
  StopResPipeAnim();
  for (const Counter& counter : resourcesAnimCache_) {
    if (counter.pipe) SetResourcePipeWidth(counter, GetPercantage(counter.kind));
    counter.number->setString(GlobleFunc.FormatThousand(DataPlayer.GetResourceByType(counter.kind)));
  }
}

// From the right with everything unlocked: diamonds at -45, iron -120, oil -195, wood -270, gold
// -345. If iron is locked, the others close up and oil takes -120.
void ResourceCounters::UpdateResourcesPos() {
  constexpr double kFirst = -45, kStep = 75;
  std::vector<int> shown;
  if (resList) {
    shown = *resList;
  } else {
    for (const Counter& counter : resourcesAnimCache_) {
      const bool canBeLocked = counter.kind == RESOURCE_PROP_TYPE_IRON || counter.kind == RESOURCE_PROP_TYPE_OIL;
      if (!canBeLocked || IsPlayerResourceUnlocked(counter.kind)) shown.push_back(counter.kind);
    }
  }
  for (const Counter& counter : resourcesAnimCache_) counter.anim->setVisible(false);
  double x = kFirst;
  for (const int kind : shown) {
    const Counter* counter = Find(kind);
    if (!counter) continue;
    counter->anim->setVisible(kind != RESOURCE_PROP_TYPE_DIAMOND || !isDiamondHidden);
    counter->anim->setPositionX(x);
    x -= kStep;
  }
}

void ResourceCounters::RegisterResourceFlyEndPoint() {
  for (const Counter& counter : resourcesAnimCache_) GlobleFunc.RegisterResouceInfo(counter.flyKind, counter.icon);
}

void ResourceCounters::SetResourcePipeWidth(const Counter& counter, double percentage) {
  const bool isFull = percentage >= 1;
  counter.pipe->setVisible(!isFull);
  counter.fullPipe->setVisible(isFull);
  // Including the hidden one: the next change starts from here.
  for (const auto& pipe : {counter.pipe, counter.fullPipe}) ShowBar(pipe, resourcesBarWidth_, percentage);
}

void ResourceCounters::StopResPipeAnim() {
  for (const Counter& counter : resourcesAnimCache_) {
    counter.number->stopAllActions();
    if (counter.pipe) counter.pipe->stopAllActions();
  }
}

void ResourceCounters::UpdateResPipeWithAnim(int resourcesType, bool withIconAnim) {
  const Counter* found = Find(resourcesType);
  if (!found) return;
  const Counter counter = *found;
  const bool isDiamond = resourcesType == RESOURCE_PROP_TYPE_DIAMOND;
  if (isDiamond) {
    ++refreshes_;  // the roll counts those that are on their way, too
    arrived_ = 0;
  }
  if (withIconAnim) {
    counter.anim->playAnimation("shouji");
    if (isDiamond) ButtonAt(counter.anim, "goumai")->getParent()->setVisible(true);
  }
  if (counter.pipe) {
    // The ordinary pipe does the moving even if the store was full; SetResourcePipeWidth swaps in
    // the full one at the end if the share is 1 or more.
    counter.fullPipe->setVisible(false);
    counter.pipe->setVisible(true);
    counter.pipe->stopAllActions();
    // With a full width of 200, a share of 0.8 and a pipe now 60 wide, the target is 160 and
    // halfway it measures 110.
    const double percentage = GetPercantage(resourcesType), to = resourcesBarWidth_ * percentage;
    const Size from = counter.pipe->getContentSize();
    counter.pipe->tween(
        kPipeAnimTime,
        [pipe = counter.pipe.get(), from, to](double share) {
          pipe->setContentSize({from.width + (to - from.width) * share, from.height});
        },
        [this, resourcesType, percentage] { SetResourcePipeWidth(*Find(resourcesType), percentage); });
  }
  counter.number->stopAllActions();
  // Starts from the text on screen, which may be in the middle of an earlier roll, so the number
  // doesn't jump. Text that can't be read counts as 0.
  const double shown = FormatThousandToNumber(counter.number->getString()).value_or(0);
  const double held = DataPlayer.GetResourceByType(resourcesType);
  // arrived_ is read anew at each step, or the roll would wipe out diamonds that land meanwhile.
  // From 100 to 150 with 2 landed, halfway shows 100 + 25 + 2 = 127.
  counter.number->tween(kPipeAnimTime, [this, isDiamond, number = counter.number.get(), shown, held](double share) {
    number->setString(GlobleFunc.FormatThousand(shown + (held - shown) * share + (isDiamond ? arrived_ : 0)));
  });
}

// ---- Diamonds from a box of the world map ----

void ResourceCounters::OpenWorldMapBox(const event_world_box& box) {
  constexpr double kWait = 0.5, kStagger = 0.05;
  if (box.boxType != RESOURCE_PROP_TYPE_DIAMOND) return;
  SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_DIAMOND_FLY, "dimond_fly", 0.2);
  // Both points are in the bar's own space, because the diamonds become its children.
  const Point start = bar_->convertToNodeSpace(box.boxPos);
  const Point end = bar_->convertToNodeSpace(GetIcon(RESOURCE_PROP_TYPE_DIAMOND)->convertToWorldSpace({}));
  for (int i = 0; i < box.resouceNum; ++i) FlyDiamond(start, end, kWait + kStagger * i);
  QWEnergyManager.beginHighUsage("ui", 5);
}

// It bursts out of the box and then flies to the counter.
void ResourceCounters::FlyDiamond(const Point& start, const Point& end, double wait) {
  constexpr double kBurst = 0.2, kFlight = 0.5, kGrowth = 0.1;
  constexpr double kQuarter = std::numbers::pi / 2;
  const Ref<Node> node = Node::createNodeFromFile("ui_zuanshi.ani");
  bar_->addChild(node);
  node->setPosition(start);
  node->setScale(0.1);
  node->setVisible(false);
  // The cast to int comes before the subtraction, as the generator's values are unsigned and would
  // wrap below zero. Each offset lies between -12 and 11.
  const double dx = static_cast<int>(random_() % 24) - 12, dy = static_cast<int>(random_() % 24) - 12;
  const double lift = static_cast<int>(random_() % 5);

  Node* diamond = node.get();
  // refreshes_ is copied when the box opens, not when the flight begins, so a refresh during the
  // wait or the burst counts as well.
  const auto fly = [this, diamond, end, refresh = refreshes_] {
    const Point from = diamond->getPosition();
    diamond->tween(
        kFlight,
        [diamond, from, end](double share) {
          const double eased = 1 - std::cos(share * kQuarter);
          diamond->setPosition(Between(from, end, eased, eased));
          diamond->setScale(0.5 + 0.5 * std::min(1.0, share * kFlight / kGrowth));
        },
        [this, diamond, refresh] {
          CountDiamond(refresh == refreshes_);
          // Last, since removing the node may destroy it together with this running closure.
          diamond->removeFromParent();
        });
  };
  diamond->scheduleOnce(
      [diamond, start, dx, dy, lift, fly] {
        diamond->setVisible(true);
        diamond->tween(
            kBurst,
            [=](double share) {
              // Fast at first, then slowing down: halfway through the time it has covered about
              // 71% of dx and dy. The scale ends at 0.5, where the flight picks it up.
              const double eased = std::sin(share * kQuarter);
              diamond->setPosition(start.x + dx * eased, start.y + dy * eased + lift * share);
              diamond->setScale(0.1 + 0.4 * share);
            },
            fly);
      },
      wait);
}

void ResourceCounters::CountDiamond(bool isNew) {
  const Counter& counter = *Find(RESOURCE_PROP_TYPE_DIAMOND);
  const double shown = FormatThousandToNumber(counter.number->getString()).value_or(0);
  if (isNew) {
    counter.number->setString(GlobleFunc.FormatThousand(shown + 1));
    ++arrived_;
  }
  counter.anim->playAnimation("Push");
  SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_DIAMOND_COLLECT, "dimond", 0.2);
}

void ResourceCounters::FlipX(bool isForceNotFlipX) {
  for (const Counter& counter : resourcesAnimCache_) NodeFlipXAdaptation(counter.anim, isForceNotFlipX);
}
