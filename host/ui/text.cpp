/*
 * Splits rich text into spans of one look each, gives its plain reading, and decodes UTF-8.
 * ParseRichText walks the bytes and hands each "{" to ReadTag, which either consumes a whole tag
 * or leaves the position alone, so that the brace becomes text. One running span carries the
 * current look; a change of look first stores what was read under the old one. PlainText builds on
 * these spans.
 */
#include "host/ui/text.h"

#include <charconv>

#include "host/parse_double.h"

namespace host {

TextSettings textSettings;

namespace {

// How many bytes of a letter follow its first one.
int CountFurtherBytes(unsigned char first) {
  // 0xc0, 0xc1 and what lies from 0xf5 up begin no valid sequence, so they count as single bytes,
  // like a stray continuation byte.
  if (first >= 0xc2 && first < 0xe0) return 1;
  if (first >= 0xe0 && first < 0xf0) return 2;
  if (first >= 0xf0 && first < 0xf5) return 3;
  return 0;
}

}  // namespace

// The position must lie before the end of the text. It moves by at least one byte even on bad
// input, so loops over a text end.
char32_t NextCodePoint(std::string_view text, std::size_t& position) {
  const auto byte = [&](std::size_t at) { return static_cast<unsigned char>(text[at]); };
  const unsigned char first = byte(position++);
  const int more = CountFurtherBytes(first);
  if (more == 0 || position + more > text.size()) return first;
  // The mask drops the length bits: 0xc3 0xa9 gives 3, then 3 << 6 | 0x29 = 0xe9.
  char32_t point = first & (0x3f >> more);
  for (int i = 0; i < more; ++i) {
    if ((byte(position + i) & 0xc0) != 0x80) return first;
    point = point << 6 | (byte(position + i) & 0x3f);
  }
  position += more;
  return point;
}

namespace {

// What has been read becomes a span; what follows keeps its look.
void EndSpan(TextSpan& state, std::vector<TextSpan>& spans) {
  if (!state.text.empty()) spans.push_back(state);
  state.text.clear();
}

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
    // Comes only after the value has been read in full, so a bad tag leaves no split behind.
    EndSpan(state, spans);
    state.color = color;
    state.colored = true;
  } else if (tag.starts_with("S=") && tag.size() > 2) {
    int size = 0;
    const auto [rest, error] = std::from_chars(tag.data() + 2, tag.data() + tag.size(), size);
    if (error != std::errc() || rest != tag.data() + tag.size() || size <= 0) return false;
    EndSpan(state, spans);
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
    EndSpan(state, spans);
    // The state's text is empty here, so the copy holds just the look and the path, and the state
    // itself never gets a picture.
    TextSpan picture = state;
    picture.picture = path;
    spans.push_back(picture);
  } else {
    return false;
  }
  position = end + 1;
  return true;
}

}  // namespace

std::vector<TextSpan> ParseRichText(std::string_view text) {
  std::vector<TextSpan> spans;
  TextSpan state;
  for (std::size_t position = 0; position < text.size();) {
    if (text[position] == '{' && ReadTag(text, position, state, spans)) continue;
    state.text += text[position++];
  }
  EndSpan(state, spans);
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
    // Cuts at the first dot: "icons/gem.png" becomes [gem].
    name = name.substr(0, name.find('.'));
    plain += '[' + name + ']';
  }
  return plain;
}

}  // namespace host
