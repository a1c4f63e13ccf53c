/*
 * Measures and cuts texts, with or without rich-text tags, and parses the lists and numbers that
 * come as text. The rich-text functions take the tags out, measure the plain text and put the tags
 * back. The list readers at the end are built on split, with ToNumber or ToWholeNumber for the
 * fields. Text that isn't a number gives an empty optional, and each list reader decides whether
 * to skip it or keep it.
 */
#include "game/common/stringutils.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <regex>

#include "host/parse_double.h"
#include "host/ui/text.h"

namespace {

// Han characters, hiragana and Hangul syllables are wide and count as two cells.
int CellsOf(char32_t point) {
  constexpr char32_t kJoiner = 0x2060;  // stands in players' texts and is invisible
  if (point == kJoiner) return 0;
  const bool wide = (point >= 0x4e00 && point <= 0x9fff) || (point >= 0x3040 && point <= 0x309f) ||
                    (point >= 0xac00 && point <= 0xd7af);
  return wide ? 2 : 1;
}

}  // namespace

// Measures the whole text, and also cuts a prefix where the limit is reached. The character that
// reaches it is included, so the prefix may be one cell wider: with a limit of 3, two wide
// characters give 4. The prefix stays empty if the limit is 0 or less, or if the text is narrower.
TextWidth GetStringCharCount(std::string_view text, int limit) {
  TextWidth result;
  bool reached = limit <= 0;
  for (std::size_t position = 0; position < text.size();) {
    // NextCodePoint moves position on, so the cut below falls between whole characters.
    result.width += CellsOf(host::NextCodePoint(text, position));
    if (!reached && result.width >= limit) {
      reached = true;
      result.prefix = text.substr(0, position);
    }
  }
  return result;
}

// Takes the first tag out of the text. "ab{S=90}c" gives the rest "abc", the run "{S=90}" and the
// position 3, counted in bytes from 1. An empty run tells the caller that no tag is left.
MarkupRun GetRichStringCharSub(std::string_view text) {
  // A bracket followed by a word joiner belongs to a player's text and is passed over.
  std::size_t start = text.find('{');
  while (start != text.npos && text.substr(start + 1).starts_with("\u2060")) start = text.find('{', start + 1);
  const std::size_t end = start == text.npos ? text.npos : text.find('}', start);
  if (end == text.npos) return {std::string(text), {}, 0};  // an unclosed "{" is plain text
  MarkupRun result{std::string(text.substr(0, start)), std::string(text.substr(start, end + 1 - start)), start + 1};
  result.rest += text.substr(end + 1);
  return result;
}

// The reverse of GetRichStringCharSub: "abc", 3 and "{S=90}" give "ab{S=90}c". Positions 0 and 1
// both mean the front, and one beyond the end appends.
std::string SetRichStringCharSub(std::string_view text, std::size_t position, std::string_view run) {
  const std::size_t at = std::min(position == 0 ? 0 : position - 1, text.size());
  return std::string(text.substr(0, at)).append(run).append(text.substr(at));
}

// Each position refers to the text without the tags before it, so the tags go back in reverse
// order. "a{X}b{Y}c" has X at 2 and Y at 3; with a limit of 2, the prefix "ab" becomes "ab{Y}" and
// then "a{X}b{Y}". Tags from behind the cut are kept, so that one which ends a style isn't lost.
TextWidth GetRichStringCharCount(std::string_view text, int limit) {
  std::vector<MarkupRun> runs;
  std::string plain(text);
  for (MarkupRun run = GetRichStringCharSub(plain); !run.run.empty(); run = GetRichStringCharSub(plain)) {
    plain = run.rest;
    runs.push_back(std::move(run));
  }
  TextWidth result = GetStringCharCount(plain, limit);
  const std::size_t end = result.prefix.size() + 1;  // the end of the plain prefix; all later tags go there
  for (auto run = runs.rbegin(); run != runs.rend(); ++run) {
    // Tags that share the end keep their order, because the earlier one is inserted later and in
    // front.
    result.prefix = SetRichStringCharSub(result.prefix, std::min(run->position, end), run->run);
  }
  return result;
}

// Returns at least one field: an empty text gives one empty field, and "a," gives "a" and "". With
// a maxnum of 2, "a,b,c" gives "a" and "b,c"; below 1 there is no limit.
std::vector<std::string> split(std::string_view text, std::string_view delimiter, int maxnum, bool useregex) {
  std::vector<std::string> fields;
  std::optional<std::regex> pattern;  // only made when needed: it costs far more than the splitting
  if (useregex) pattern.emplace(std::string(delimiter));
  std::size_t start = 0;
  // Stops one field early, because the remaining text is added as the last one.
  while (maxnum < 1 || static_cast<int>(fields.size()) < maxnum - 1) {
    std::size_t found = text.npos, length = delimiter.size();
    if (pattern) {
      std::cmatch match;
      if (std::regex_search(text.data() + start, text.data() + text.size(), match, *pattern)) {
        // The match counts from where the search began, not from the start of the text.
        found = start + match.position();
        length = match.length();
      }
    } else {
      found = text.find(delimiter, start);
    }
    // An empty delimiter or match wouldn't move start on, and the loop would not end.
    if (found == text.npos || length == 0) break;
    fields.emplace_back(text.substr(start, found - start));
    start = found + length;
  }
  fields.emplace_back(text.substr(start));
  return fields;
}

// Takes spaces around the number, one sign and hexadecimal: " -0x10 " gives -16. The number must
// fill the text, so "12px" gives nothing.
std::optional<double> ToNumber(std::string_view text) {
  while (!text.empty() && text.front() == ' ') text.remove_prefix(1);
  while (!text.empty() && text.back() == ' ') text.remove_suffix(1);
  const bool isNegative = text.starts_with('-');
  if (isNegative || text.starts_with('+')) text.remove_prefix(1);
  const bool isHex = text.starts_with("0x") || text.starts_with("0X");
  if (isHex) text.remove_prefix(2);
  if (text.empty() || text.front() == '-') return {};  // a second sign
  const char* const stop = text.data() + text.size();
  std::uint64_t whole = 0;
  double number = 0;
  const auto [end, error] =
      isHex ? std::from_chars(text.data(), stop, whole, 16) : host::ParseDouble(text.data(), stop, number);
  if (error != std::errc() || end != stop) return {};
  if (isHex) number = static_cast<double>(whole);
  return isNegative ? -number : number;
}

// Texts that aren't plain integers go through ToNumber and lose their fraction: "3.7" gives 3,
// "-3.7" gives -3.
std::optional<std::int64_t> ToWholeNumber(std::string_view text) {
  std::int64_t whole = 0;  // read first, because a double would round long IDs
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), whole);
  if (error == std::errc() && end == text.data() + text.size()) return whole;
  const auto number = ToNumber(text);
  // The bound lies below the largest 64-bit integer, about 9.22e18, so that the cast doesn't
  // overflow.
  if (!number || std::abs(*number) >= 9e18) return {};
  return static_cast<std::int64_t>(*number);
}

// Puts the numbers into placeholders such as %d, %s or %03d, in order: "%03d" with 7 gives "007".
// A "%" that doesn't start a placeholder is copied as it is.
std::string FillPattern(const std::string& pattern, const std::vector<int>& numbers) {
  std::string text;
  std::size_t next = 0;
  for (std::size_t i = 0; i < pattern.size(); ++i) {
    const std::size_t end = pattern[i] == '%' ? pattern.find_first_not_of("0123456789", i + 1) : std::string::npos;
    if (end == std::string::npos || (pattern[end] != 'd' && pattern[end] != 's')) {
      text += pattern[i];
      continue;
    }
    // When the numbers run out, the placeholder is filled with padding alone, or with nothing.
    const std::string number = next < numbers.size() ? std::to_string(numbers[next++]) : "";
    constexpr std::int64_t kWidest = 10;
    // The cap keeps a pattern with a huge width from making a huge text. Without digits the width
    // is 0.
    const auto width = std::min(kWidest, ToWholeNumber(pattern.substr(i + 1, end - i - 1)).value_or(0));
    const bool hasZeros = pattern[i + 1] == '0';
    text += std::string(std::max<std::int64_t>(0, width - std::ssize(number)), hasZeros ? '0' : ' ') + number;
    // Now at the closing letter; the loop steps past it.
    i = end;
  }
  return text;
}

std::vector<std::string> SplitAtBar(const std::string& text) { return split(text, "|"); }

// Parts that aren't numbers are left out, so an index in the result may differ from the one in the
// text: "5,x,7" gives 5 and 7.
std::vector<std::int64_t> SplitIds(const std::string& text) {
  std::vector<std::int64_t> ids;
  for (const std::string& part : split(text, ",")) {
    if (const auto id = ToWholeNumber(part)) ids.push_back(*id);
  }
  return ids;
}

// Keeps positive numbers alone: "3,0,-1,2.5" gives 3 and 2.5.
std::vector<double> SplitNumberArray(const std::string& text) {
  std::vector<double> numbers;
  for (const std::string& piece : split(text, ",")) {
    if (const auto number = ToNumber(piece); number && *number > 0) numbers.push_back(*number);
  }
  return numbers;
}

// Unlike the two above, keeps an entry for each piece, with what is missing or unreadable left
// empty: "101,5|102" gives 101 with 5, and 102 without a count. An empty text gives one entry with
// neither.
std::vector<ItemCount> SplitItemRewards(const std::string& text) {
  const auto whole = [](const std::vector<std::string>& parts, std::size_t i) {
    return i < parts.size() ? ToWholeNumber(parts[i]) : std::nullopt;
  };
  std::vector<ItemCount> rewards;
  for (const std::string& piece : split(text, "|")) {
    const auto parts = split(piece, ",");
    rewards.push_back({whole(parts, 0), whole(parts, 1)});
  }
  return rewards;
}
