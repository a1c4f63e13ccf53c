/*
 * Puts a word joiner behind opening brackets when a player's text comes in, and takes it out again
 * for the server and for edit boxes.
 */
#include "game/common/player_text.h"

#include "host/data/player.h"

std::string PlayerText::Disarm(std::string_view text) {
  if (text.find('{') == text.npos) return std::string(text);  // nearly all
  std::string safe;
  safe.reserve(text.size());
  for (std::size_t i = 0; i < text.size(); ++i) {
    safe += text[i];
    // A bracket that already has its joiner gets no second one, so disarming a text twice gives
    // the same as once.
    if (text[i] == '{' && !text.substr(i + 1).starts_with(kJoiner)) safe += kJoiner;
  }
  return safe;
}

std::string PlayerText::ToWire() const {
  std::string written;
  const std::string_view text = *this;
  for (std::size_t i = 0; i < text.size(); ++i) {
    written += text[i];
    // Skips the joiner's bytes: "{", joiner, "S=90}" is written as "{S=90}".
    if (text[i] == '{' && text.substr(i + 1).starts_with(kJoiner)) i += kJoiner.size();
  }
  return written;
}

PlayerText GetOwnName() { return DataPlayer.GetPlayerName(); }
