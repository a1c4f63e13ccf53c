/*
 * Works out from ct_elite_component and the player's records what each component slot adds, how
 * far its research has come and what it offers next. For the stats, the row of a slot's level and
 * its progress become attributes, which are summed by buff and count only while the function is
 * open. For the hints, the items at hand are compared with the rows of the slot, which gives one
 * offer per slot; the highest of them drives the bubble and the red point. Nothing here changes a
 * record or sends a request.
 */
#include "game/elite_army/elite_components.h"

#include <algorithm>

#include "game/common/enums.h"
#include "game/common/record_list.h"
#include "game/common/rounding.h"
#include "game/common/stringutils.h"
#include "game/elite_army/data_elite_army.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "host/config_table.h"

namespace {

using Numbers = std::vector<std::optional<double>>;

// A part that isn't a number keeps its place as an empty entry, so the same index means the same
// attribute in the lists of types, values and additions.
Numbers ReadNumbers(const std::string& text) {
  Numbers numbers;
  for (const std::string& part : split(text, "|")) numbers.push_back(ToNumber(part));
  return numbers;
}

// "1,2,3,4,5|10": for each attribute what the steps of its research add.
std::vector<Numbers> ReadSteps(const std::string& text) {
  std::vector<Numbers> attributes;
  for (const std::string& part : split(text, "|")) {
    Numbers& steps = attributes.emplace_back();
    for (const std::string& step : split(part, ",")) steps.push_back(ToNumber(step));
  }
  return attributes;
}

// A list that is too short and an entry without a number both count as 0, so config may leave
// additions out.
double At(const Numbers& numbers, std::size_t i) { return i < numbers.size() ? numbers[i].value_or(0) : 0; }

// The rows of each slot, from level 1 until one is missing.
using Slots = std::vector<std::vector<Ref<ConfigRow>>>;
Slots FindSlots(const ConfigTable& table) {
  // Slot 0 stays empty and serves as the answer for positions out of range. In the others, level L
  // is at index L - 1, and rows after a gap are left out: levels 1, 2 and 4 give two rows.
  Slots slots(kEliteComponents + 1);
  for (int pos = 1; pos <= kEliteComponents; ++pos) {
    for (int level = 1; const auto row = table.row(pos, level); ++level) slots[pos].push_back(row);
  }
  return slots;
}

int GetProgress(std::int64_t exp, const ConfigRow& row) {
  const std::int64_t needed = row.intValue("cost_item");
  // A level that costs nothing counts as complete, which also keeps the division below away from
  // zero. From here on the result is 0 to 99, for example 62 for 250 of 400.
  if (needed <= 0 || exp >= needed) return 100;
  // Whole numbers: 29 of 100 would be 28 in floating point.
  return static_cast<int>(std::max<std::int64_t>(exp, 0) * 100 / needed);
}

std::int64_t GetItemLevel(std::int64_t itemId) {
  const auto item = GetItemById(itemId);
  return item ? item->intValue("item_para3") : 0;
}

int GetItemLevelOffer(int pos, const ConfigRow& row) {
  constexpr std::int64_t kForOne = 3;  // how many lower ones make a higher one
  // At a level of items cost_item is a list of items, while at a level of research the same column
  // is a plain number of experience. The caller has to check the kind of row first.
  const auto& cost = row.Parsed("cost_item", SplitItemRewards);
  if (cost.empty() || !cost[0].id) return ComponentOffer::nothing;
  if (IsEnoughItems(cost)) return ComponentOffer::upgrade;
  const std::int64_t wanted = GetItemLevel(*cost[0].id);
  // Any lower level will do, not just the one directly below: with level 5 wanted, three items of
  // level 2 are enough for the offer, but two of level 2 and one of level 3 are not.
  const bool canCompose = std::ranges::any_of(GetOwnedComponentItems(pos), [wanted](const ComponentItem& owned) {
    return owned.itemNum >= kForOne && GetItemLevel(owned.itemId) < wanted;
  });
  return canCompose ? ComponentOffer::compose : ComponentOffer::nothing;
}

// Whether the items at hand would raise the research.
bool CanResearch(const EliteComponentRecord& component, const ConfigRow& row) {
  const auto& levels = GetComponentCfgs(component.pos);
  // The rows run from level 1 without a gap, so their number is also the highest level.
  const bool isLast = component.level >= std::ssize(levels);
  if (isLast && component.exp >= row.intValue("cost_item")) return false;
  // Summed in floating point, because a large number of items times their gain could overflow a
  // whole number.
  auto reached = static_cast<double>(component.exp);
  for (const ComponentItem& owned : GetOwnedComponentItems(component.pos)) {
    reached += static_cast<double>(owned.itemNum) * static_cast<double>(GetResearchGain(owned.itemId));
  }
  // Whole percents are compared, so a tiny gain makes no offer. At 500 of 1000, items worth 5
  // leave it at 50, while items worth 10 raise it to 51.
  return GetProgress(ToCount(reached), row) > GetProgress(component.exp, row);
}

}  // namespace

Ref<ConfigRow> GetComponentCfg(int pos, int level) { return TD.getTable("ct_elite_component").row(pos, level); }

const std::vector<Ref<ConfigRow>>& GetComponentCfgs(int pos) {
  const Slots& slots = TD.getTable("ct_elite_component").Derived(FindSlots);
  return slots[pos >= 1 && pos <= kEliteComponents ? pos : 0];
}

int GetComponentProgress(const EliteComponentRecord& component) {
  const auto row = GetComponentCfg(component.pos, component.level);
  return row && IsResearchLevel(*row) ? GetProgress(component.exp, *row) : 0;
}

bool IsResearchLevel(const ConfigRow& row) {
  constexpr int kResearch = 2;
  return row.intValue("type") == kResearch;
}

std::optional<std::int64_t> GetMissingResearch(const EliteComponentRecord& component) {
  const auto present = GetComponentCfg(component.pos, component.level);
  if (!present || !IsResearchLevel(*present)) return {};
  // Starts below zero by what is already done and then adds the cost of the present level and of
  // those above it. With 30 gained and costs of 100 and 200 left, 270 are missing.
  std::int64_t missing = -component.exp;
  for (const auto& row : GetComponentCfgs(component.pos)) {
    if (row->intValue("level") >= component.level) missing += row->intValue("cost_item");
  }
  return missing;
}

std::vector<ComponentItem> GetOwnedComponentItems(int pos) {
  std::vector<ComponentItem> items;
  for (const auto& row : GetComponentCfgs(pos)) {
    const std::int64_t itemId = row->intValue("item_id"), count = GetItemNum(itemId);
    // Several levels of research may name the same item.
    if (count <= 0 || std::ranges::count(items, itemId, &ComponentItem::itemId) > 0) continue;
    items.push_back({itemId, count, row->int32Value("level")});
  }
  return items;
}

std::int64_t GetResearchGain(std::int64_t itemId) {
  const auto item = GetItemById(itemId);
  return item ? item->intValue("item_para1") : 0;
}

// At a level of research, the base value grows with each percent and by a step at 20, 40, 60, 80
// and 100 percent. A value of 10 with 0.1 per percent and steps of 1,2,3,4,5 makes 17.5 at 45
// percent: 10 + 4.5 + 1 + 2. At a level of items the progress has no effect.
std::vector<ComponentAttr> GetComponentAddAttr(const Ref<ConfigRow>& row, int progress) {
  constexpr std::size_t kAttributes = 2, kSteps = 5;
  constexpr int kStep = 20;  // of the progress
  std::vector<ComponentAttr> attributes;
  if (!row) return attributes;
  const auto &types = row->Parsed("attribute_type", ReadNumbers), &values = row->Parsed("attribute_value", ReadNumbers);
  for (std::size_t i = 0; i < std::min({kAttributes, types.size(), values.size()}); ++i) {
    // Skips the pair but not its index, so the next attribute still finds its own additions.
    if (!types[i] || !values[i]) continue;
    double value = *values[i];
    if (IsResearchLevel(*row)) {
      value += At(row->Parsed("one_percent_add", ReadNumbers), i) * progress;
      const auto& steps = row->Parsed("node_add", ReadSteps);
      for (std::size_t step = 0; i < steps.size() && step < kSteps; ++step) {
        if (progress >= static_cast<int>(step + 1) * kStep) value += At(steps[i], step);
      }
    }
    attributes.push_back({static_cast<int>(*types[i]), value});
  }
  return attributes;
}

std::map<int, double> SumComponentAttrs() {
  std::map<int, double> total;
  for (int pos = 1; pos <= kEliteComponents; ++pos) {
    const auto component = GetEliteArmyComponentDataByIdx(pos);
    if (!component || component->level <= 0) continue;
    const auto row = GetComponentCfg(pos, component->level);
    // Slots with the same buff add up. A level without a row contributes nothing.
    for (const auto& [type, value] : GetComponentAddAttr(row, GetComponentProgress(*component))) total[type] += value;
  }
  return total;
}

std::map<int, double> GetComponentTotalAddAttr() {
  return IsFuncOpen(FUNC_UNLOCK_TYPE::eliteComponent) ? SumComponentAttrs() : std::map<int, double>();
}

double GetComponentAttrAdditionByAttrId(double baseValue, int infoId, bool isRounding) {
  int buff = 0;
  switch (infoId) {
    case ENUM_INFOTIP_TYPE::INFO_ELITE_ARMY_HP: buff = ENUM_BUFFER_TYPE::BUFFER_TYPE_ELITE_HP; break;
    // Healing and damage both grow with the attack buff.
    case ENUM_INFOTIP_TYPE::INFO_ELITE_ARMY_PERSECOND_HEAL:
    case ENUM_INFOTIP_TYPE::INFO_ELITE_ARMY_PERSECOND_DAMAGE: buff = ENUM_BUFFER_TYPE::BUFFER_TYPE_ELITE_ATTACK; break;
    default: return 0;
  }
  // Only the addition is returned, without the base: 15 percent of 200 gives 30.
  const double addition = baseValue * FindRecord(GetComponentTotalAddAttr(), buff) / 100;
  return isRounding ? RoundUp(addition) : addition;
}

ReplaceComponent IsShowReplaceComponent(int pos) {
  const auto component = GetEliteArmyComponentDataByIdx(pos);
  const int level = component ? component->level : 0;
  Ref<ConfigRow> best;
  for (const auto& row : GetComponentCfgs(pos)) {
    // Rows ascend, so the last hit is the highest level at hand. This comes before the check for
    // research because the first research level can be fitted, too. A slot at level 3 with items
    // of levels 2 and 5 is offered level 5.
    if (GetItemNum(row->intValue("item_id")) > 0) best = row;
    if (!IsResearchLevel(*row)) continue;
    if (level >= row->intValue("level")) return {};
    break;  // the first level of research can be fitted, those above it can't
  }
  if (level <= 0) return {true, best};
  return best && best->intValue("level") > level ? ReplaceComponent{true, best} : ReplaceComponent{};
}

int IsShowOneEliteComponentRedPoint(int pos) {
  const auto component = GetEliteArmyComponentDataByIdx(pos);
  if (!component) return ComponentOffer::nothing;
  // Tests cfg and not isShow, which is also true for an empty slot when the player has nothing to
  // fit.
  if (IsShowReplaceComponent(pos).cfg) return ComponentOffer::fit;
  const auto row = component->level > 0 ? GetComponentCfg(pos, component->level) : Ref<ConfigRow>();
  if (!row) return ComponentOffer::nothing;
  if (!IsResearchLevel(*row)) return GetItemLevelOffer(pos, *row);
  return CanResearch(*component, *row) ? ComponentOffer::research : ComponentOffer::nothing;
}

bool IsShowEliteComponentRedPoint() {
  return IsFuncOpen(FUNC_UNLOCK_TYPE::eliteComponent) && GetEliteComponentBubbleState().state > 0;
}

BubbleState GetEliteComponentBubbleState() {
  BubbleState highest{.state = 0, .position = 1};
  for (int pos = 1; pos <= kEliteComponents; ++pos) {
    const int state = IsShowOneEliteComponentRedPoint(pos);
    // Strictly greater, so the first of equal slots stays: offers of 1, 3 and 3 give state 3 at
    // slot 2. Without an offer the state is 0 and the position 1.
    if (state > highest.state) highest = {state, pos};
  }
  return highest;
}
