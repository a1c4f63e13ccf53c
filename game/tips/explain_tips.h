// Small pop-ups with a text or a single button.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "host/ref.h"
#include "host/ui/geometry.h"

class Node;

// A heading and an explanation beside the node, for a button "?".
void ShowExplanation(const Ref<Node>& anchor, const std::string& heading, const std::string& text);
void ShowcouponDecTips(const Ref<Node>& anchor);                  // the reward item of the ranking of alliance leaders
void ShowHeroWeaponTips(int weaponLvl, const Ref<Node>& anchor);  // the level of an exclusive weapon

// Offers to use several items at once: "x" and their number.
struct TimesSpeedUseParam {
  Ref<Node> parent;  // nothing opens without one
  std::int64_t count = 0;
  Point offsetPos{0, 22};
};
void ShowTimesSpeedUseBubble(const TimesSpeedUseParam& param, std::function<void()> callBack);

// ---- Given by the game's interfaces; nothing here calls them yet ----

void ShowBindAccountSuccessView();
