/*
 * Keeps each unanswered save as a shared object, so that an answer finds its own save by identity,
 * even among equal line-ups, and Drop can still alter it.
 */
#include "game/heroes/formation_ahead.h"

std::function<void(bool isAccepted)> FormationAhead::Save(const Heroes& heroes) {
  // Only the first pending save may record this; later the map shows unconfirmed heroes.
  if (underWay_.empty()) accepted_ = *this;
  const auto save = underWay_.emplace_back(std::make_shared<Heroes>(heroes));
  Show();
  return [this, save](bool isAccepted) {
    if (std::erase(underWay_, save) == 0) return;  // the player has left the game since
    if (isAccepted) {
      accepted_ = *save;
      ++saves_;
    }
    Show();
  };
}

std::function<void(const FormationAhead::Heroes& heroes)> FormationAhead::Fetch() {
  return [this, saves = saves_](const Heroes& heroes) {
    // An accepted save raises the count from, say, 4 to 5, which outdates a fetch begun at 4.
    if (saves != saves_) return;
    accepted_ = heroes;
    Show();
  };
}

void FormationAhead::Drop(std::int64_t heroId) {
  const auto isHero = [heroId](const auto& slot) { return slot.second == heroId; };
  std::erase_if(static_cast<Heroes&>(*this), isHero);
  std::erase_if(accepted_, isHero);
  for (const auto& save : underWay_) std::erase_if(*save, isHero);
}

void FormationAhead::Show() { Heroes::operator=(underWay_.empty() ? accepted_ : *underWay_.back()); }
