// The language that the player has chosen.
#pragma once

#include <string>

// Switches the language; nothing happens for an empty key.
void UpdateLanguageCode(const std::string& key, bool isClear = false);
