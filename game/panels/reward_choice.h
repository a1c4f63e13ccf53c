// How a list shows its rewards and heroes, and their tips.
#pragma once

#include <string>

#include "host/ref.h"

class Node;
struct RewardChoiceEntry;

// Into a cell with an icon and a card, of which one shows.
void ShowRewardChoice(const Ref<Node>& cell, const RewardChoiceEntry& entry, bool isChosen = false,
                      const std::string& heroSkin = "ordinary");
void ShowRewardChoiceTip(const Ref<Node>& anchor, const RewardChoiceEntry& entry);
