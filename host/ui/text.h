// Texts as the screen shows them.
//
// Rich text carries tags: {C=#ff201a} sets the colour, {T=path} shows a picture, {N} breaks the line, {S=18} sets the
// font size. A "{" that opens no tag is plain text.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "host/ui/geometry.h"

namespace host {

struct TextSpan {
  std::string text;     // without tags; "\n" for a line break
  std::string picture;  // path of a picture inside the assets
  std::uint32_t color = 0;
  bool colored = false;
  double fontSize = 0;  // 0: the label's
};

std::vector<TextSpan> ParseRichText(std::string_view text);

// The text as a person reads it, without tags; a picture shows as its name in square brackets.
std::string PlainText(std::string_view richText);

// The laid-out size: host/stand_ins/fonts.cpp. Lines wrap at the line width (0: no wrapping). All labels are measured
// by it.
Size MeasureText(std::string_view text, std::string_view font, double fontSize, double lineWidth);

// Decodes one code point and moves the position behind it. A byte that isn't UTF-8 counts as a separate character.
char32_t NextCodePoint(std::string_view text, std::size_t& position);

// The engine's switches for all labels.
struct TextSettings {
  bool wrapAtSpaces = false;    // rich text breaks lines only at spaces
  bool systemFont = false;      // rich text uses the system's font
  bool mirroredLabels = false;  // the engine mirrors the label font
};
extern TextSettings textSettings;

}  // namespace host
