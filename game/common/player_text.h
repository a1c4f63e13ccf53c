// A text written by a player: his name, his alliance's name, its notice, or what he has just typed.
//
// Most labels are rich text, in which "{C=#ff0000}" colours and "{S=90}" enlarges. A player's text is disarmed when it
// is put in here, and nowhere else, so it shows as it was written wherever it is painted, and the server gets back what
// it has sent. Records and requests hold players' texts in this type. An edit box shows plain text: it takes what
// ToWire gives.
#pragma once

#include <concepts>
#include <string>
#include <string_view>
#include <type_traits>

class PlayerText : public std::string {
 public:
  // A tag's opening bracket has to come directly before its letter. A word joiner between the two is invisible and
  // breaks the tag.
  static constexpr std::string_view kJoiner = "\u2060";

  PlayerText() = default;
  template <std::convertible_to<std::string_view> Text>
    requires(!std::derived_from<std::remove_cvref_t<Text>, PlayerText>)
  PlayerText(const Text& text) : std::string(Disarm(text)) {}

  std::string ToWire() const;  // as it was written

  // Compares what was written.
  friend bool operator==(const PlayerText& a, const PlayerText& b) { return a.compare(b) == 0; }
  friend bool operator==(const PlayerText& a, const std::string& b) { return a == PlayerText(b); }
  friend bool operator==(const PlayerText& a, const char* b) { return a == PlayerText(b); }

 private:
  static std::string Disarm(std::string_view text);
};

PlayerText GetOwnName();  // the player's
