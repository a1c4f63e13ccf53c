// How far heroes can be raised, and the strongest hero of a model.

#include "game/common/level_bound.h"
#include "game/common/rounding.h"
#include "game/common/stringutils.h"
#include "game/guide/guide.h"
#include "game/heroes/hero_books.h"
#include "game/heroes/hero_stats.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/enums.h"

namespace {

// Rows of ct_hero_config.
constexpr int kMaxStar = 14, kBookQuality = 24;

// Empty when the cell holds no number, so that each caller picks its own fallback: 3 for the
// quality from which books count, 0 for the others.
std::optional<double> GetSetting(int row) {
  const std::string text = GetHeroCommonCfg(row);
  const auto number = ToNumber(text);
  return number ? std::optional(BoundCell(number, 0, kMostLevels, text)) : std::nullopt;
}

struct CapKind {
  const char* column;  // a cap for each quality
  int ofBook;          // the row with what an awakened book adds
};
constexpr CapKind kLevel{"hero_level_cap", HeroCfg::kBookLevels};
constexpr CapKind kStage{"hero_stage_cap", HeroCfg::kBookStages};

std::vector<double> SplitCaps(const std::string& text) {
  std::vector<double> caps;
  for (const std::string& cap : split(text, "|")) {
    // An unreadable entry counts as 1 instead of being skipped, or the caps behind it would move
    // to the wrong quality.
    caps.push_back(BoundCell(ToNumber(cap).value_or(1), 0, kMostLevels, text));
  }
  return caps;
}

double GetOwnCap(const char* column, int quality, int hqLevel) {
  const auto headquarters =
      GetEntityDataModel(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base, DataPlayer.GetNationType(), hqLevel);
  if (!headquarters) return 1;
  const auto& caps = headquarters->Parsed(column, SplitCaps);
  // Qualities count from 1 and the list from 0: with "10|20|30", quality 2 gets 20. A quality
  // outside the list gets 1, as does a headquarters level without a row.
  return quality >= 1 && quality <= std::ssize(caps) ? caps[quality - 1] : 1;
}

int GetCap(const CapKind& kind, int quality, int hqLevel) {
  double cap = GetOwnCap(kind.column, quality, hqLevel);
  // Rounding comes after the books are added, so that their fractions add up: an own cap of 100,
  // with 0.5 for a book and 3 awakened heroes, makes 101.5 before it is rounded down.
  if (quality >= GetSetting(kBookQuality).value_or(3))
    cap += GetSetting(kind.ofBook).value_or(0) * GetHeroesAwakeCount();
  return BoundLevel(static_cast<int>(RoundDown(cap)));
}

// Without a known maximum the present level counts as the highest, and the caps for the next and
// the highest level then equal the present ones.
int GetHighestLevel() { return GetMaxBaseLevel().value_or(DataBuilding.GetPlayerHQLevel()); }
int GetNextLevel() {
  const int level = DataBuilding.GetPlayerHQLevel();
  return level < GetHighestLevel() ? level + 1 : level;
}

}  // namespace

int GetHeroMaxStar() { return static_cast<int>(GetSetting(kMaxStar).value_or(0)); }
int GetHeroLimitLevel(int quality) { return GetCap(kLevel, quality, DataBuilding.GetPlayerHQLevel()); }
int GetHeroLimitStage(int quality) { return GetCap(kStage, quality, DataBuilding.GetPlayerHQLevel()); }
int GetHeroNextLimitLevel(int quality) { return GetCap(kLevel, quality, GetNextLevel()); }
int GetHeroNextLimitStage(int quality) { return GetCap(kStage, quality, GetNextLevel()); }
int GetHeroMaxLevel(int quality) { return GetCap(kLevel, quality, GetHighestLevel()); }
int GetHeroMaxStage(int quality) { return GetCap(kStage, quality, GetHighestLevel()); }

std::optional<HeroFight> GetHeroMaxFightByHeroId(std::int64_t modelId) {
  std::optional<HeroFight> best;
  for (const auto& hero : gHeroData.heroes) {
    if (hero->modelId != modelId) continue;
    const std::int64_t fight = GetHeroFight(hero);
    // Of equally strong heroes the first in the list stays. The result is empty when no hero has
    // this model.
    if (!best || fight > best->fight) best = HeroFight{hero, fight};
  }
  return best;
}
