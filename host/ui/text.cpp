#include "host/ui/text.h"

#include <algorithm>
#include <charconv>
#include <optional>

#include "host/parse_double.h"

namespace host {

TextSettings textSettings;

char32_t NextCodePoint(std::string_view text, std::size_t& position) {
  const auto byte = [&](std::size_t at) { return static_cast<unsigned char>(text[at]); };
  const unsigned char first = byte(position++);
  const int more = first < 0x80                    ? 0
                   : first >= 0xc2 && first < 0xe0 ? 1
                   : (first & 0xf0) == 0xe0        ? 2
                   : first >= 0xf0 && first < 0xf5 ? 3
                                                   : 0;
  if (more == 0 || position + more > text.size()) return first;
  char32_t point = first & (0x3f >> more);
  for (int i = 0; i < more; ++i) {
    if ((byte(position + i) & 0xc0) != 0x80) return first;
    point = point << 6 | (byte(position + i) & 0x3f);
  }
  position += more;
  return point;
}

namespace {

// Reads the tag that begins at the position, and moves past it. False when there is none.
bool ReadTag(std::string_view text, std::size_t& position, TextSpan& state, std::vector<TextSpan>& spans) {
  const std::size_t end = text.find('}', position);
  if (end == text.npos) return false;
  const std::string_view tag = text.substr(position + 1, end - position - 1);
  if (tag == "N") {
    state.text += '\n';
  } else if (tag.starts_with("C=#") && tag.size() == 9) {
    std::uint32_t color = 0;
    const auto [rest, error] = std::from_chars(tag.data() + 3, tag.data() + 9, color, 16);
    if (error != std::errc() || rest != tag.data() + 9) return false;
    if (!state.text.empty()) spans.push_back(state);
    state.text.clear();
    state.color = color;
    state.colored = true;
  } else if (tag.starts_with("S=") && tag.size() > 2) {
    int size = 0;
    const auto [rest, error] = std::from_chars(tag.data() + 2, tag.data() + tag.size(), size);
    if (error != std::errc() || rest != tag.data() + tag.size() || size <= 0) return false;
    if (!state.text.empty()) spans.push_back(state);
    state.text.clear();
    state.fontSize = size;
  } else if (tag.starts_with("W=") && tag.size() > 2) {
    // How heavy the strokes are; this takes no room.
    double weight = 0;
    const auto [rest, error] = ParseDouble(tag.data() + 2, tag.data() + tag.size(), weight);
    if (error != std::errc() || rest != tag.data() + tag.size()) return false;
  } else if (tag.starts_with("T=") && tag.size() > 2) {
    // A path only resolves inside the assets.
    const std::string_view path = tag.substr(2);
    if (path.starts_with('/') || path.find("..") != path.npos || path.find('\\') != path.npos) return false;
    if (!state.text.empty()) spans.push_back(state);
    state.text.clear();
    TextSpan picture = state;
    picture.picture = path;
    spans.push_back(picture);
  } else {
    return false;
  }
  position = end + 1;
  return true;
}

double GlyphWidth(char32_t point) {
  const bool wide = (point >= 0x1100 && point <= 0x115f) || (point >= 0x2e80 && point <= 0xa4cf) ||
                    (point >= 0xac00 && point <= 0xd7af) || (point >= 0xf900 && point <= 0xfaff) ||
                    (point >= 0xff00 && point <= 0xff60) || point >= 0x1f000;
  return wide ? 1.0 : 0.5;
}

}  // namespace

std::vector<TextSpan> ParseRichText(std::string_view text) {
  std::vector<TextSpan> spans;
  TextSpan state;
  for (std::size_t position = 0; position < text.size();) {
    if (text[position] == '{' && ReadTag(text, position, state, spans)) continue;
    state.text += text[position++];
  }
  if (!state.text.empty()) spans.push_back(state);
  return spans;
}

std::string PlainText(std::string_view richText) {
  std::string plain;
  for (const TextSpan& span : ParseRichText(richText)) {
    if (span.picture.empty()) {
      plain += span.text;
      continue;
    }
    const std::size_t slash = span.picture.rfind('/');
    std::string name = slash == span.picture.npos ? span.picture : span.picture.substr(slash + 1);
    name = name.substr(0, name.find('.'));
    plain += '[' + name + ']';
  }
  return plain;
}

Size MeasureText(std::string_view text, double fontSize, double lineWidth, bool rich) {
  constexpr double kLineHeight = 1.2;
  std::vector<TextSpan> spans;
  if (rich) {
    spans = ParseRichText(text);
  } else {
    spans.push_back({std::string(text), {}, 0, false, 0});
  }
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
  for (const TextSpan& span : spans) {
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
