// The player's texts are translation keys, turned into text by the host; a few are Chinese in every language.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// The decimal form of a number, as it is joined into texts: 5, 0.3, 100000. Infinity and NaN give an empty text.
std::string ToText(double number);
std::string ToText(std::int64_t number);
template <class Number, class = std::enable_if_t<std::is_integral_v<Number>>> std::string ToText(Number number) {
  return ToText(static_cast<std::int64_t>(number));
}

// An argument of a translation: anything that has a text form.
struct TextArg {
  TextArg(std::string text) : text(std::move(text)) {}
  TextArg(const char* text);
  TextArg(std::string_view text) : text(text) {}
  TextArg(bool value) : text(value ? "true" : "false") {}
  template <class Number, class = std::enable_if_t<std::is_arithmetic_v<Number>>, class = void>
  TextArg(Number number) : text(ToText(number)) {}

  std::string text;
};

// The text for a key; the arguments fill its placeholders "{0}", "{1}" ...
std::string tr(std::string_view key, std::initializer_list<TextArg> args = {});
std::string tr(std::string_view key, const std::vector<TextArg>& args);

std::string FormatProbability(double probInteger);  // in hundredths of a percent: 1234 gives 12.34%

// The language that the player chose, otherwise the host's.
std::string GetLanguageCode();
void UpdateTextSettings();  // how the engine lays out labels in the language

namespace Local {

enum TIME_PRECISION { DAY = 1, HOUR = 2, MIN = 3, SEC = 4 };  // the finest unit kept
enum TIME_FORMAT { SHORT = 1, LONG = 2 };                     // the set of unit words

// A countdown in at most two neighbouring units.
std::string FormatRestTime(std::int64_t restTimeInSec, TIME_PRECISION timePrecision = SEC,
                           TIME_FORMAT timeFormat = SHORT);

std::string GetItemName(std::int64_t id);
std::string GetItemDesc(std::int64_t id, const std::vector<TextArg>& param = {});
std::string GetCommanderName(std::int64_t id);  // of a hero, too, by his model
std::string GetCommanderAlias(std::int64_t id);
std::string GetCommanderRecruitPoolName(std::int64_t id);
std::string GetCommanderAttributeName(std::int64_t id);
std::string GetCommanderSkillName(std::int64_t id);
std::string GetCommanderSkillDesc(std::int64_t id);
std::string GetRankName(std::int64_t id);
std::string GetQualityName(std::int64_t id);
std::string GetResourceTypeName(int type);  // by resource code; empty for codes without a name

}  // namespace Local

// ---- Given by the game's interfaces; nothing here calls them yet ----

std::string GetTranslateLang(const std::string& appLang);

namespace Local {

std::string GetCommanderDesc(std::int64_t id);
std::string GetHeroSkillDesc(std::int64_t id);

}  // namespace Local
