// What a player has written: his name, his alliance's, its notice.
//
// Most labels are rich text, in which "{C=#ff0000}" colours and "{S=90}" enlarges. Such a text is disarmed when it is
// put in here, so it shows as it was written whoever paints it; the server gets back what it has sent.
#pragma once

#include <concepts>
#include <string>
#include <string_view>
#include <type_traits>

#include "game/common/stringutils.h"

class PlayerText : public std::string {
 public:
  PlayerText() = default;
  template <std::convertible_to<std::string_view> Text>
  requires(!std::derived_from<std::remove_cvref_t<Text>, PlayerText>) PlayerText(const Text& text)
      : std::string(DisarmRichText(text)) {}

  std::string ToWire() const { return ArmRichText(*this); }  // as it was written
};
