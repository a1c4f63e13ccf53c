/*
 * Turns numbers, translation keys and remaining seconds into the texts that players see. Both
 * forms of tr pass through Translate, which hands the key and the argument texts to the host's
 * script handler; the functions in Local choose a key by ID, code or unit and go the same way.
 * GetLanguageCode puts the player's stored choice before the host's language. UpdateTextSettings
 * derives the label settings from it at the time of the call, so it has to run again when the
 * language changes.
 */
#include "game/common/localization.h"

#include <fmt/format.h>

#include <cmath>
#include <span>

#include "game/common/stringutils.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/script_handler.h"
#include "host/ui/text.h"

std::string ToText(double number) {
  if (!std::isfinite(number)) return "";
  // Large amounts and small shares are written out as well, not as "1e+15" or "5e-05".
  const bool isWhole = std::abs(number) < 9e18 && number == std::trunc(number);
  // The limit of 9e18 lies just below the largest 64-bit integer, so this cast can't overflow.
  if (isWhole) return ToText(static_cast<std::int64_t>(number));
  constexpr double kLeast = 1e-4, kNothing = 1e-15;
  // Fourteen significant digits hide the rounding of binary fractions: 0.1 + 0.2 is written as
  // 0.3. Below 1e-4 this format would switch to an exponent, hence the separate path.
  if (std::abs(number) >= kLeast) return fmt::format("{:.14g}", number);
  if (std::abs(number) < kNothing) return "0";
  // 0.00005 comes out as "0.000050000000000000" and is cut to "0.00005". As the number is at least
  // 1e-15, a digit other than 0 remains after the point, and the cut never reaches the point
  // itself.
  std::string text = fmt::format("{:.18f}", number);
  text.erase(text.find_last_not_of('0') + 1);
  return text;
}

std::string ToText(std::int64_t number) { return std::to_string(number); }

TextArg::TextArg(const char* text) : text(text) {}

namespace {

std::string Translate(std::string_view key, std::span<const TextArg> args) {
  std::vector<std::string> texts;
  texts.reserve(args.size());
  for (const TextArg& arg : args) texts.push_back(arg.text);
  return GameScriptHandler.translate(std::string(key), texts);
}

}  // namespace

// Both kinds of list become a span, which copies nothing; the arguments outlive the call.
std::string tr(std::string_view key, std::initializer_list<TextArg> args) { return Translate(key, args); }
std::string tr(std::string_view key, const std::vector<TextArg>& args) { return Translate(key, args); }

std::string GetTranslateLang(const std::string&) { return "zh_hans"; }

std::string FormatProbability(double probInteger) { return fmt::format("{:3.2f}%", probInteger / 100); }

// ---- The language ----

std::string GetLanguageCode() {
  const std::string chosen = PreferencesStore.getStringForKey("userLanguageKey");
  return chosen.empty() ? DataLocal.getLanguageCode() : chosen;
}

void UpdateTextSettings() {
  const std::string language = GetLanguageCode();
  // Reset first, because the settings outlast a change of language and the loop only ever switches
  // this on.
  host::textSettings.wrapAtSpaces = false;
  for (const auto& row : TD.getTable("ct_local_title").rowsStr("type", language)) {
    if (row->intValue("is_word") == 1) host::textSettings.wrapAtSpaces = true;
  }
  const bool rightToLeft = language == "ar";
  host::textSettings.systemFont = rightToLeft;
  constexpr int kFirstVersionWithMirroring = 2677;
  // An unknown version counts as 0, and then mirroredLabels keeps the value it had.
  if (ClientVersion.getMajorVersion().value_or(0) >= kFirstVersionWithMirroring) {
    host::textSettings.mirroredLabels = rightToLeft;
  }
}

// ---- Names and countdowns ----

namespace Local {

std::string FormatRestTime(std::int64_t restTimeInSec, TIME_PRECISION timePrecision, TIME_FORMAT timeFormat) {
  const std::string suffix = timeFormat == LONG ? "_long" : "";
  const std::int64_t days = restTimeInSec / 86'400;
  // Units finer than the precision are set to 0, so the code below leaves them out. The comparison
  // relies on the enum's values rising from DAY to SEC.
  const std::int64_t hours = timePrecision >= HOUR ? restTimeInSec / 3600 % 24 : 0;
  const std::int64_t minutes = timePrecision >= MIN ? restTimeInSec / 60 % 60 : 0;
  const std::int64_t seconds = timePrecision >= SEC ? restTimeInSec % 60 : 0;

  const struct {
    std::int64_t number;
    const char* word;
  } units[] = {{days, "loc_day"}, {hours, "loc_hour"}, {minutes, "loc_minute"}, {seconds, "loc_second"}};
  const auto write = [&](int i) { return ToText(units[i].number) + tr(units[i].word + suffix); };
  // Ends at seconds at the latest, so a rest time of 0 still gives a "0" with the word for
  // seconds.
  int largest = 0;
  while (largest < 3 && units[largest].number <= 0) ++largest;
  std::string text = write(largest);
  // Only the direct neighbour is added: 3725 seconds give 1 hour and 2 minutes, but 86,700 give 1
  // day alone, since the hours are 0 and the 5 minutes aren't neighbours of the day.
  if (largest < 3 && units[largest + 1].number > 0) text += write(largest + 1);
  return text;
}

// Here and in the functions below, the ID is written into the key: 7 looks up "loc_item_name_7".
std::string GetItemName(std::int64_t id) { return tr("loc_item_name_" + ToText(id)); }
std::string GetItemDesc(std::int64_t id, const std::vector<TextArg>& param) {
  return tr("loc_item_desc_" + ToText(id), param);
}
std::string GetCommanderName(std::int64_t id) { return tr("loc_hero_name_" + ToText(id)); }
std::string GetCommanderDesc(std::int64_t id) { return tr("loc_commander_desc_" + ToText(id)); }
std::string GetCommanderAlias(std::int64_t id) { return tr("loc_hero_alias_" + ToText(id)); }
std::string GetCommanderRecruitPoolName(std::int64_t id) { return tr("loc_commander_recruit_pool_" + ToText(id)); }
std::string GetCommanderAttributeName(std::int64_t id) { return tr("loc_commander_attribute_" + ToText(id)); }
std::string GetCommanderSkillName(std::int64_t id) { return tr("loc_hero_skill_name_" + ToText(id)); }

std::string GetCommanderSkillDesc(std::int64_t id) {
  std::vector<TextArg> params;
  const std::string& text = TD.getTable("ct_commander_skill").row(id)->strValue("skill_desc_params");
  // The cell lists its values separated by "|", so "10|20" fills {0} with 10 and {1} with 20.
  for (const std::string& param : split(text, "|")) params.emplace_back(param);
  return tr("loc_commander_skill_desc_" + ToText(id), params);
}

std::string GetHeroSkillDesc(std::int64_t id) { return tr("loc_hero_skill_desc_" + ToText(id)); }
std::string GetRankName(std::int64_t id) { return tr("loc_military_rank_" + ToText(id)); }
std::string GetQualityName(std::int64_t id) { return tr("loc_quality_" + ToText(id)); }

std::string GetResourceTypeName(int type) {
  // The codes don't appear in the keys, so a new resource needs a case of its own before it shows
  // a name.
  switch (type) {
    case 1: return tr("loc_gold");
    case 2: return tr("loc_wood");
    case 3: return tr("loc_petroleum");
    case 4: return tr("loc_steel");
    case 6: return tr("loc_corps_contribution");
    case 11:
    case 12: return tr("loc_diamond");
    case 21: return tr("loc_medal");
    case 22: return tr("loc_reputation");
    case 30: return tr("loc_h3omedal");
    case 100: return tr("loc_provide_energy");
    case 101: return tr("loc_exp");
    default: return "";
  }
}

}  // namespace Local
