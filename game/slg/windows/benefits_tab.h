// The tab that lists what players lend to each other's troops: in the windows on reinforcements and on rallies, which
// share their layout, "slg_popup_corps_muster_details.ani".
#pragma once

#include <map>

#include "game/slg/slg_records.h"

class Node;

// The texts that don't change.
void SetBenefitsCaptions(const Ref<Node>& root);
// With isFilled, a group in which nobody lends anything shows its bonuses at 0; otherwise just its title.
void ShowBenefits(const Ref<Node>& root, const std::map<int, SLGBenefit>& benefits, const SLGPeople& people,
                  bool isFilled = false);
