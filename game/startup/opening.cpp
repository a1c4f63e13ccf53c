/*
 * Builds the preference key of the opening for each player and opens the nation choice.
 */
#include "game/startup/opening.h"

#include "game/common/enums.h"
#include "game/common/localization.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/platform.h"
#include "host/ui/window.h"

std::string GetLookStartAnimationKey() {
  const auto id = DataPlayer.GetPlayerID();
  // Without a player ID the key is just the prefix.
  return "Is_Look_Start_Animation" + (id ? ToText(*id) : "");
}

void OpenSelectNation() {
  OpenWindow(WINDOW_TYPE::WINDOW_SELECTNATION_UI);
  SoundManager.PlaySoundEffect(ENUM_SOUND_INDEX::select_nation_music);
}
