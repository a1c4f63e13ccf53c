// What a mail brings: showing and claiming it.
#pragma once

#include <functional>
#include <vector>

#include "game/items/award.h"

class Node;
struct MailRecord;

void ShowRewardList(const Ref<Node>& root, const Ref<MailRecord>& mail);  // of the window's layout
void ClaimReward(int mailType, const MailRecord& mail);
// Asks first when the stores can't hold the resources, which are named by code.
void CheckRewardResIsOver(const std::vector<AwardResource>& resources, std::function<void()> callback);
