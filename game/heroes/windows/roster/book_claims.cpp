/*
 * Tells the player why a book has no step to claim, or else requests the upgrade and, on its
 * answer, plays the sound and runs the callback.
 */
#include "game/heroes/windows/roster/book_claims.h"

#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/warnings.h"
#include "host/platform.h"

namespace {

// Takes the last state for the highest, so the states must be in ascending order of stars.
int GetHighestStar(const Ref<HeroBookRecord>& book) { return book->states.empty() ? 0 : book->states.back().star; }

}  // namespace

void ClaimBook(std::int64_t modelId, BookPhase phase, const std::function<void()>& callback) {
  const std::string name = Local::GetCommanderName(modelId);
  switch (phase) {
    case BookPhase::Missing: return WarnKey("loc_collection_activate_tips", {name});
    case BookPhase::Waiting:
      // A book whose last state has 5 stars asks for 6; one without states asks for 1.
      return WarnKey("loc_collection_levelup_tips", {name, GetHighestStar(GetOneCollectionDataByModelId(modelId)) + 1});
    case BookPhase::Full:
    case BookPhase::Awakened: return WarnKey("loc_collection_level_max");
    case BookPhase::Asleep: return WarnKey("loc_collection_awaken_tips");
    default: break;
  }
  RequestUpgradeCollection(modelId, [callback] {
    SoundManager.PlayEffect(ENUM_SOUND_INDEX::sound_hero_collection_level_up);
    if (callback) callback();
  });
}
