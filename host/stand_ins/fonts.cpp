// How much room texts take: here a wide letter takes its font size, and any other one half of that, in every font.
#include <algorithm>
#include <optional>

#include "host/ui/text.h"

namespace host {

namespace {

double GlyphWidth(char32_t point) {
  const bool wide =
      (point >= 0x1100 && point <= 0x115f) || (point >= 0x2e80 && point <= 0xa4cf) ||
      (point >= 0xac00 && point <= 0xd7af) || (point >= 0xf900 && point <= 0xfaff) ||
      (point >= 0xff00 && point <= 0xff60) || point >= 0x1f000;
  return wide ? 1.0 : 0.5;
}

}  // namespace

Size MeasureText(std::string_view text, std::string_view, double fontSize, double lineWidth) {
  constexpr double kLineHeight = 1.2;
  Size size;
  double x = 0, lineHeight = fontSize * kLineHeight;
  std::optional<double> space;  // the last place where the line can break
  const auto newLine = [&](double carried) {
    size.width = std::max(size.width, x - carried);
    size.height += lineHeight;
    x = carried;
    lineHeight = fontSize * kLineHeight;
    space.reset();
  };
  bool any = false;
  for (const TextSpan& span : ParseRichText(text)) {
    const double font = span.fontSize > 0 ? span.fontSize : fontSize;
    lineHeight = std::max(lineHeight, font * kLineHeight);
    const auto put = [&](double width) {
      any = true;
      if (lineWidth > 0 && x > 0 && x + width > lineWidth) {
        newLine(textSettings.wrapAtSpaces && space ? x - *space : 0);
      }
      x += width;
    };
    if (!span.picture.empty()) {
      put(font);
      continue;
    }
    for (std::size_t position = 0; position < span.text.size();) {
      const char32_t point = NextCodePoint(span.text, position);
      if (point == '\n') {
        any = true;
        newLine(0);
        continue;
      }
      put(GlyphWidth(point) * font);
      if (point == ' ') space = x;
    }
  }
  if (any) newLine(0);
  return size;
}

}  // namespace host
