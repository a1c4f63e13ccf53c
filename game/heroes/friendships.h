// The levels of a friendship, as ct_hero_friendship tells them.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

class ConfigRow;
struct HeroRecord;

struct FriendshipPartner {
  std::int64_t modelId = 0;
  int star = 0;  // that he needs
};

struct FriendshipLevel {
  int level = 0;
  int star = 0;  // that the hero himself needs
  std::vector<FriendshipPartner> partners;
  int bonusType = 0;  // 1 health, 2 attack
  double bonus = 0;
  int costType = 0;  // a resource code
  double cost = 0;
};

std::int64_t GetFriendshipId(const ConfigRow& hero, int friendshipIdx);  // 0: the model has none there
std::optional<FriendshipLevel> GetFriendshipLevel(std::int64_t friendshipId, int level);
int GetFriendshipTopLevel(std::int64_t friendshipId);                           // at least 1
int GetHeroFriendshipLevel(const HeroRecord& hero, std::int64_t friendshipId);  // 0: not active
std::string GetFriendshipBonusText(const FriendshipLevel& level, double bonus);
