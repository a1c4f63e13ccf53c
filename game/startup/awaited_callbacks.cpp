// What callers wait for of windows that have no content yet.
#include "game/heroes/windows/growth/window_413_hero_star_success.h"
#include "game/startup/placeholder_window.h"

namespace {

const PlaceholderCallback<HeroStarSuccessParam> kStarReturned(&HeroStarSuccessParam::callback);

}  // namespace
