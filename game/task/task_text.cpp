/*
 * Turns a task's kind and its two parameters into a localized sentence and into the count that
 * completes it. Both go through ReadContent first, so a table row and a plain triple take the same
 * path, and then a switch over the kind decides what the parameters mean. Names are looked up in
 * the config tables on the way, mostly by way of an ID in para1. Nothing is kept between calls.
 */
#include "game/task/task_text.h"

#include <algorithm>
#include <vector>

#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/heroes/data_hero.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "host/config_table.h"
#include "host/data/player.h"

namespace {

// The row wins as a whole: plain doesn't fill in for single columns that are empty.
TaskContent ReadContent(const Ref<ConfigRow>& cfg, const TaskContent& plain) {
  if (!cfg) return plain;
  return {cfg->int32Value("task_type"), cfg->intValue("para1"), cfg->strValue("para2")};
}

// Text that isn't a whole number counts as 0.
std::int64_t ToCount(const std::string& text) { return ToWholeNumber(text).value_or(0); }

// ---- Names ----

std::string NameIn(const char* table, std::int64_t id, const char* column) {
  // The column holds a localization key and not the name itself.
  const Ref<ConfigRow> row = TD.getTable(table).row(id);
  return row ? tr(row->strValue(column)) : "";
}

std::string GetResourceName(std::int64_t code) { return NameIn("ct_prop", code, "prop_name"); }

// Level 1 stands for the whole model, since just its name is wanted here.
Ref<ConfigRow> GetFirstLevel(std::int64_t model) { return GetEntityDataModel(model, DataPlayer.GetNationType(), 1); }

std::string GetModelName(std::int64_t model) {
  const Ref<ConfigRow> row = GetFirstLevel(model);
  return row ? tr(row->strValue("namekey")) : "";
}

// Troops may have a name of their own in each nation: the keys stand in the order of the nations.
std::string GetNameByNation(std::int64_t model) {
  const Ref<ConfigRow> row = GetFirstLevel(model);
  if (!row) return "";
  // Nations count from 1: with "a|b|c", nation 2 takes b. A nation outside the list takes the
  // first key, which also serves rows with one name for all nations.
  const std::vector<std::string> keys = split(row->strValue("namekey"), "|");
  const int nation = DataPlayer.GetNationType();
  return tr(nation >= 1 && nation <= std::ssize(keys) ? keys[nation - 1] : keys[0]);
}

// The "from" column of a resource leads to the model that produces it, whose name is then read.
std::string GetProducerName(std::int64_t resource) {
  const Ref<ConfigRow> row = TD.getTable("ct_prop").row(resource);
  return row ? GetModelName(row->intValue("from")) : "";
}

std::string GetWarlordName(std::int64_t instance) {
  const Ref<ConfigRow> row = TD.getTable("ct_instance_warlord").row(instance);
  const std::string name = tr("loc_instance_warlord");
  // An instance without a row falls back on the general name without a level, not on an empty
  // text.
  return row ? tr("loc_hero_level", {row->intValue("level")}) + " " + name : name;
}

// ---- Words for a parameter ----

std::string GetWord(int number) { return tr("loc_task_content_para_" + ToText(number)); }

// Kinds 1 to 3 take the words 2 to 4, because word 1 is the one for any kind: 3 reads
// loc_task_content_para_4, and 0 or 7 read loc_task_content_para_1.
std::string GetSpeedUpKind(std::int64_t kind) {
  return GetWord(kind >= 1 && kind <= 3 ? static_cast<int>(kind) + 1 : 1);  // 1: of any kind
}

// 0 and 1 have the words 6 and 7; other values share word 1 with the speed-ups.
std::string GetCampDifficulty(std::int64_t difficulty) {
  return GetWord(difficulty == 0 ? 6 : difficulty == 1 ? 7 : 1);
}

// Kind 65 with para1 3 reads loc_task_65_content_para_3. A para1 of -1 is read as 0.
std::string GetChoice(const TaskContent& task) {
  return tr("loc_task_" + ToText(task.task_type) + "_content_para_" +
            ToText(task.para1 == -1 ? std::int64_t{0} : task.para1));
}

// The arguments of the sentence, in the order of its placeholders.
std::vector<TextArg> GetArguments(const TaskContent& task, std::int64_t extra) {
  const std::int64_t para1 = task.para1;
  const std::string& para2 = task.para2;
  // The order within a list matters, since each sentence has its own: kind 14 puts para2 first,
  // kind 26 puts it last.
  switch (task.task_type) {
    case 1: return {para2, GetModelName(para1)};  // build
    case 2: {                                     // upgrade
      // "5,10" gives 5, the building's name and 10. Without a comma the last argument is empty.
      const std::vector<std::string> numbers = split(para2, ",");
      return {numbers[0], GetModelName(para1), numbers.size() > 1 ? numbers[1] : ""};
    }
    case 3: return {para2, GetNameByNation(para1)};  // train
    case 4:
    case 5: return {GetProducerName(para1), GetResourceName(para1), para2};  // gather: times, amount
    case 6: return {GetNameByNation(para1), para2};                          // research
    case 7: return {NameIn("ct_map_entity", para1, "level_name")};           // a level of the campaign
    case 10:                                                                 // plunder
    case 11:                                                                 // trophies
    case 20:
    case 74: return {para2, GetResourceName(para1)};         // use up
    case 12: return {NameIn("ct_new_rank", para1, "name")};  // military rank
    case 13: return {para2, Local::GetCommanderRecruitPoolName(para1)};
    case 14:
    case 15: return {para2, para1};  // so many heroes of that level, stage
    case 16:
    case 93: return {para2, Local::GetQualityName(para1)};  // deploy heroes
    case 17:                                                // join an alliance
    case 22: return {};                                     // log in
    case 26:                                                // heroes with so many stars
    case 81:
    case 82:
    case 85: return {para1, para2};
    case 30: return {para1};                       // experience books
    case 31: return {GetModelName(para1), para2};  // destroy
    case 35: return {GetSpeedUpKind(para1), para2};
    case 36: return {para1 > 0 ? ToText(para1) : GetWord(5), para2};  // rallies of a level
    case 37: return {GetCampDifficulty(para1), para2};
    case 40: return {NameIn("ct_shop", para1, "name"), para2};
    case 49: return {Local::GetCommanderName(para1), para2};
    case 56: {
      const Ref<ConfigRow> function = GetFuncUnlockCfg(para1);
      return {function ? tr(function->strValue("func_name")) : ""};
    }
    // Passed as a number, so a count that can't be read shows as 0.
    case 58: return {GetWarlordName(para1), ToCount(para2)};
    case 65:
    case 68: return {GetChoice(task), ToCount(para2)};
    case 84: return {GetHeroQualityName(static_cast<int>(para1)), para2};
    // The target fills two placeholders, after the caller's value.
    case 86: return {extra, para2, para2};
    case 88: return {extra, para2};
    // A new kind whose sentence needs nothing but para2 works without a case of its own.
    default: return {para2};
  }
}

}  // namespace

std::string GetTaskDescById(const Ref<ConfigRow>& cfg, std::int64_t extra, const TaskContent& plain) {
  const TaskContent task = ReadContent(cfg, plain);
  return tr("loc_task_content_type_" + ToText(task.task_type), GetArguments(task, extra));
}

std::int64_t GetTaskMaxProgressById(const Ref<ConfigRow>& cfg, const TaskContent& plain) {
  const TaskContent task = ReadContent(cfg, plain);
  std::int64_t target = 0;
  switch (task.task_type) {
    // Count and level share para2 here, so the part before the comma is the target: "5,10" gives
    // 5.
    case 2: target = ToCount(split(task.para2, ",")[0]); break;
    case 30: target = task.para1; break;
    default: target = ToCount(task.para2); break;
  }
  // A count that is missing or can't be read arrives here as 0 and becomes 1.
  return std::max<std::int64_t>(target, 1);
}

std::string GetUnlockText(const ConfigRow& task) {
  const auto& [condition, level] = task.Parsed("task_unlock", SplitItemRewards)[0];
  // The condition may be empty. That differs from both 1 and 2, so it leaves here too, before the
  // value is taken out below.
  if (condition != 1 && condition != 2) return "";
  return tr("loc_task_button_unlock_" + ToText(*condition), {level.value_or(0)});
}
