// Display widths and splitting of texts.
//
// The common East Asian scripts take two cells a character, everything else one. Rich-text tags ("{C=#ff201a}") take
// none in the Rich measures. The character that disarms tags in players' texts (player_text.h) takes none in any
// measure.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct TextWidth {
  int width = 0;       // of the whole text
  std::string prefix;  // up to and including the character that reached the limit; empty when none did
};

TextWidth GetStringCharCount(std::string_view text, int limit = 0);
TextWidth GetRichStringCharCount(std::string_view text, int limit = 0);

struct MarkupRun {
  std::string rest;          // the text without its first tag
  std::string run;           // that tag; empty when there is none
  std::size_t position = 0;  // the byte at which it began, from 1
};
MarkupRun GetRichStringCharSub(std::string_view text);
std::string SetRichStringCharSub(std::string_view text, std::size_t position, std::string_view run);

// The fields between delimiters: at least one, and they may be empty. With a maximum above 0 the last field keeps the
// rest of the text. A regular expression delimits when asked to.
std::vector<std::string> split(std::string_view text, std::string_view delimiter, int maxnum = 0,
                               bool useregex = false);

std::vector<std::string> SplitAtBar(const std::string& text);
std::vector<std::int64_t> SplitIds(const std::string& text);  // of "101,102"; leaves out what is no number

// The translations of dates are patterns such as "%02d:%02d", which take numbers in order.
std::string FillPattern(const std::string& pattern, const std::vector<int>& numbers);

// The numbers above 0 of a text such as "3,0,5".
std::vector<double> SplitNumberArray(const std::string& text);

struct ItemCount {
  std::optional<std::int64_t> id, count;  // absent when the text has no number there
};
// "101,5|102,10": item IDs and counts.
std::vector<ItemCount> SplitItemRewards(const std::string& text);

// A text that is entirely a number; empty otherwise.
std::optional<double> ToNumber(std::string_view text);
std::optional<std::int64_t> ToWholeNumber(std::string_view text);  // a fraction is cut off
