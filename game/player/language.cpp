/*
 * Switches the language: stores the choice, then swaps the text table before the local map, text
 * settings and mirroring are renewed.
 */
#include "game/player/language.h"

#include "game/common/flip_x.h"
#include "game/common/localization.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/platform.h"

void UpdateLanguageCode(const std::string& key, bool) {
  if (key.empty()) return;
  const std::string before = gPlayerData.langeuageType;
  gPlayerData.langeuageType = key;
  PreferencesStore.setStringForKey("userLanguageKey", key);
  DataLocal.SetLanguage(key);
  // Empty if nothing was chosen since the login; then no table is unloaded.
  if (!before.empty()) TD.unloadTable("ct_local_" + before);
  TD.loadTable("ct_local_" + key);
  DataLocal.initLocalMap();
  UpdateTextSettings();
  UpdateIsFlipX();
}
