/*
 * Turns rows of ct_hero_friendship, found by friendship id and level, into FriendshipLevel values.
 * GetFriendshipId takes the id from a hero's row, and the level comes either from the hero's
 * record or from GetFriendshipTopLevel. Nothing is kept between calls, so each one reads the table
 * again.
 */
#include "game/heroes/friendships.h"

#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/heroes/data_hero.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

// "type,value"; zeros for an empty cell.
std::pair<std::int64_t, double> ReadPair(const std::string& text) {
  // The first part is read without a check, so split has to return at least one part even for an
  // empty cell.
  const auto parts = split(text, ",");
  return {ToWholeNumber(parts[0]).value_or(0), parts.size() > 1 ? ToNumber(parts[1]).value_or(0) : 0};
}

}  // namespace

std::int64_t GetFriendshipId(const ConfigRow& hero, int friendshipIdx) {
  return hero.intValue("friendship" + ToText(friendshipIdx) + "_id");
}

std::optional<FriendshipLevel> GetFriendshipLevel(std::int64_t friendshipId, int level) {
  const auto row = TD.getTable("ct_hero_friendship").row(friendshipId, level);
  if (!row) return {};
  FriendshipLevel result{.level = row->int32Value("level"), .star = row->int32Value("star")};
  // Partners fill the columns from the left: the first column without a model ends the list, and
  // later ones aren't read.
  for (const char* column : {"other1_star", "other2_star", "other3_star"}) {
    const auto [modelId, star] = ReadPair(row->strValue(column));
    if (modelId == 0) break;
    result.partners.push_back({modelId, static_cast<int>(star)});
  }
  const auto [bonusType, bonus] = ReadPair(row->strValue("addition"));
  result.bonusType = static_cast<int>(bonusType);
  result.bonus = bonus;
  const auto [costType, cost] = ReadPair(row->strValue("res"));
  result.costType = static_cast<int>(costType);
  result.cost = cost;
  return result;
}

int GetFriendshipTopLevel(std::int64_t friendshipId) {
  // Counts up until a row is missing, so levels must be consecutive: rows 1, 2, 3 and 5 give 3.
  // The result is 1 even if the friendship has no rows.
  int top = 1;
  while (TD.getTable("ct_hero_friendship").row(friendshipId, top + 1)) ++top;
  return top;
}

int GetHeroFriendshipLevel(const HeroRecord& hero, std::int64_t friendshipId) {
  return FindRecord(hero.friendships, friendshipId);
}

std::string GetFriendshipBonusText(const FriendshipLevel& level, double bonus) {
  return tr(level.bonusType == 1 ? "loc_friendship_hp_addition" : "loc_friendship_atk_addition",
            {GlobleFunc.FormatThousand(bonus)});
}
