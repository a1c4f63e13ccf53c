/*
 * Holds the bonus data of the player and of the visited player in gAttributeBuff, and turns config
 * texts into numbers that can be applied to a stat. The readers at the top parse whole tables or
 * single cells, mostly from percentages to fractions; the bonus functions pick the entries of one
 * buff type and return what is added, without the base. Chip levels are changed by the server's
 * reply to RequestEquipChipUp, and the bubble states are worked out from them on each call.
 * ClearAttributeData resets everything at once.
 */
#include "game/building/data_attribute_buff.h"

#include <algorithm>
#include <utility>

#include "game/activity/config/config_activity_model.h"
#include "game/activity/data_activity.h"
#include "game/building/building_messages.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/heroes/hero_books.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "host/config_table.h"
#include "host/net/network.h"

AttributeBuffData gAttributeBuff;

namespace {

constexpr int kChips = 6;

// A buff in config: "1012,2".
struct BuffText {
  int type = 0;
  double value = 0;
};
// "1012,2" gives type 1012 and value 2; dividing by 100 is left to the callers, since some values
// are counts. Without a readable type or a second part the result is type 0 with value 0, while an
// unreadable value keeps its type and counts as 0.
BuffText ReadBuff(const std::string& text) {
  const auto parts = split(text, ",");
  const auto type = ToWholeNumber(parts.front());
  if (!type || parts.size() < 2) return {};
  return {static_cast<int>(*type), ToNumber(parts[1]).value_or(0)};
}

// What each awakened book adds, by buff type.
std::map<int, double> ReadBookFractions(const ConfigTable& settings) {
  std::map<int, double> fractions;
  for (int id = HeroCfg::kFirstBookStat; id <= HeroCfg::kLastBookStat; ++id) {
    const Ref<ConfigRow> row = settings.row(id);
    if (!row) continue;
    const BuffText buff = ReadBuff(row->strValue("value"));
    // The config holds percent for one awakening: 2 becomes 0.02. GetHeroCollectionValue
    // multiplies by the number of awakenings later.
    fractions[buff.type] = buff.value / 100;
  }
  return fractions;
}

// What each level of each chip adds, by position and level. Needed for every stat.
using ChipBuffs = std::vector<std::pair<int, double>>;
// Types and values are parallel lists split at "|", paired by index; what the longer one has in
// excess is ignored. A type may occur twice in a row, so the pairs stay a list and the users add
// them up.
std::map<std::pair<std::int64_t, std::int64_t>, ChipBuffs> ReadChipBuffs(const ConfigTable& table) {
  std::map<std::pair<std::int64_t, std::int64_t>, ChipBuffs> buffs;
  for (const auto& row : table.m_rows) {
    const auto types = split(row->strValue("attribute_type"), "|"),
               values = split(row->strValue("attribute_value"), "|");
    ChipBuffs& chip = buffs[{row->intValue("position"), row->intValue("level")}];
    // A second row for the same position and level replaces the first instead of adding to it.
    chip.clear();
    for (std::size_t i = 0; i < std::min(types.size(), values.size()); ++i) {
      const auto type = ToWholeNumber(types[i]);
      if (type) chip.emplace_back(static_cast<int>(*type), ToNumber(values[i]).value_or(0) / 100);
    }
  }
  return buffs;
}

// Calls the function once for each buff of each chip. A level that has no row in the table adds
// nothing.
template <class Function> void ForEachChipBuff(const std::map<int, int>& levels, Function function) {
  if (levels.empty()) return;
  const auto& buffs = TD.getTable("ct_equip_chip").Derived(ReadChipBuffs);
  for (const auto& [pos, level] : levels) {
    const auto found = buffs.find({pos, level});
    if (found == buffs.end()) continue;
    for (const auto& [type, fraction] : found->second) function(type, fraction);
  }
}

}  // namespace

void ClearAttributeData() { gAttributeBuff = {}; }

// Leaves the player's own benefits and chips as they are, so it can run at any time without harm
// to the own city's stats.
void ForgetVisitedBuffs() {
  gAttributeBuff.otherNation = gAttributeBuff.otherVipLv = 0;
  gAttributeBuff.enemyAlncBenefits.clear();
  gAttributeBuff.otherTechEquipList.clear();
}

// ---- Chips ----

int GetTechEquipLevelByPos(int pos) { return std::max(FindRecord(gAttributeBuff.techEquipList, pos), 1); }

// Filled at the first use. The reference points into gAttributeBuff, so its content goes when
// ClearAttributeData resets the table; don't hold on to it across a login.
const std::map<std::string, Ref<ConfigRow>>& GetTechEquipListCfgs() {
  auto& rows = gAttributeBuff.techEquipListCfgs;
  if (rows.empty()) rows = GetEquipChipCfg();
  return rows;
}

// For chip 3 at level 12 both "3_12" and "3_13" must exist: the first holds the cost and kind of
// the step, the second proves that there is a level to reach. At the highest level the result is
// therefore 0.
int GetOneTechEquipBubbleState(int equipIdx) {
  if (!IsFuncOpen(FUNC_UNLOCK_TYPE::equipChip)) return 0;
  const auto& rows = GetTechEquipListCfgs();
  const std::int64_t level = GetTechEquipLevelByPos(equipIdx);
  const auto find = [&](std::int64_t of) { return rows.find(ToText(equipIdx) + "_" + ToText(of)); };
  const auto row = find(level);
  if (row == rows.end() || find(level + 1) == rows.end()) return 0;
  // Only the first item of the cost is checked, and cost_item has to list at least one, since
  // at(0) throws on an empty list.
  const ItemCount cost = row->second->Parsed("cost_item", SplitItemRewards).at(0);
  if (!cost.id || GetItemNum(*cost.id) < cost.count.value_or(0)) return 0;
  constexpr int kUpgrade = 1;
  return row->second->intValue("type") == kUpgrade ? 1 : 2;
}

BubbleState GetTechEquipBubbleState() {
  BubbleState best;
  for (int pos = 1; pos <= kChips; ++pos) {
    const int state = GetOneTechEquipBubbleState(pos);
    // Strictly greater, so among equal states the first position stays: states 1, 2, 2 give state
    // 2 at position 2.
    if (state > best.state) best = {state, pos};
  }
  return best;
}

bool IsShowTechEquipRedPoint() { return GetTechEquipBubbleState().state > 0; }

std::map<int, double> GetTechEquipBuff(const std::map<int, int>& techEquipList) {
  std::map<int, double> fractions;
  ForEachChipBuff(techEquipList, [&](int type, double fraction) { fractions[type] += fraction; });
  return fractions;
}

// Adds up directly instead of building the map of the other overload, as each stat asks for just
// one type.
double GetTechEquipBuff(const std::map<int, int>& techEquipList, int buffType) {
  double sum = 0;
  ForEachChipBuff(techEquipList, [&](int type, double fraction) {
    if (type == buffType) sum += fraction;
  });
  return sum;
}

// The new level is stored before the callback runs, so the callback already sees it. A reply
// without equipment changes nothing, but the callback is still called.
void RequestEquipChipUp(const EquipChipUpRequest& param, std::function<void()> callback) {
  SendRequest(param, [callback = std::move(callback)](const EquipChipUpReply& reply) {
    if (reply.equipment) gAttributeBuff.techEquipList[reply.equipment->pos] = reply.equipment->level;
    if (callback) callback();
  });
}

// ---- Bonuses ----

double GetHeroCollectionValue(double value, int attrType) {
  const auto& fractions = gAttributeBuff.heroCollection = TD.getTable("ct_hero_config").Derived(ReadBookFractions);
  const auto found = fractions.find(attrType);
  if (found == fractions.end() || found->second == 0) return 0;
  // A fraction of 0.02 with three awakenings adds 60 to a value of 1000.
  return value * found->second * GetHeroCollectionAwakeCount();
}

// Percentages of matching buffs are summed before they are applied: 10 and 5 on a value of 200 add
// 30. Counts are summed as they are and ignore the value. For a switch, the first matching buff is
// enough, whatever number it carries.
double GetVipBuffValue(double value, int buffType, int level) {
  using namespace ENUM_BUFFER_TYPE;
  enum { kPercent, kCount, kSwitch } mode = kPercent;
  switch (buffType) {
    case BUFFER_TYPE_INSTANCE_TIMES:
    case BUFFER_TYPE_PVP_TIMES:
    case BUFFER_TYPE_ARENA_TIMES: mode = kCount; break;
    case BUFFER_TYPE_BATTLE_SPEED:
    case BUFFER_TYPE_INSTANCE_QUICK:
    case BUFFER_TYPE_ASSEMBLE_QUICK:
    case BUFFER_TYPE_LEAVE_MESSAGE:
    case BUFFER_TYPE_SLG_NPC_ATTACK_TIMES:
    case BUFFER_TYPE_EQUIP_UPGRADE_SLOT_UNLOCK: mode = kSwitch; break;
    default: break;
  }
  double sum = 0;
  for (const auto& row : GetVipBuffByLevel(level)) {
    const BuffText& buff = row->Parsed("buff", ReadBuff);
    if (buff.type != buffType) continue;
    if (mode == kSwitch) return 1;
    sum += mode == kPercent ? buff.value / 100 : buff.value;
  }
  return mode == kPercent ? value * sum : sum;
}

VipFunction GetVipFuncIsopen(int buffType, bool isTips, bool isReturnNeedVipLv) {
  // With a value of 0 a percentage always comes out as 0, so only counts and switches can be found
  // open here.
  const auto isOpenAt = [buffType](int level) { return GetVipBuffValue(0, buffType, level) != 0; };
  const int current = GetVipLevel();
  if (isOpenAt(current)) return {.isOpen = true};
  if (!isTips && !isReturnNeedVipLv) return {};
  const int highest = static_cast<int>(TD.getTable("ct_vip").count());
  // Levels are tried upwards and the search ends at the first that opens it. If isTips is set, the
  // player is told and needLevel stays 0, even when isReturnNeedVipLv is set too.
  for (int level = std::max(current, 0); level <= highest; ++level) {
    if (!isOpenAt(level)) continue;
    if (!isTips) return {.needLevel = level};
    WarnKey("loc_vip_unlock_tips", {level});
    break;
  }
  return {};
}

// The texts are returned unconverted. If a type is listed twice, the later value wins; a missing
// row or an empty buff_type gives an empty map.
std::map<std::string, std::string> GetBuffDataById(std::int64_t buffId) {
  std::map<std::string, std::string> values;
  const Ref<ConfigRow> row = TD.getTable("ct_new_buff").row(buffId);
  if (!row || row->strValue("buff_type").empty()) return values;
  const auto types = split(row->strValue("buff_type"), "|"), texts = split(row->strValue("value"), "|");
  for (std::size_t i = 0; i < std::min(types.size(), texts.size()); ++i) values[types[i]] = texts[i];
  return values;
}

double GetCardBuff(int buffType, double baseNum, std::int64_t cardId) {
  using namespace ENUM_BUFFER_TYPE;
  const bool isProduction = buffType == BUFFER_TYPE_GOLD_CREATE || buffType == BUFFER_TYPE_WOOD_CREATE ||
                            buffType == BUFFER_TYPE_OIL_CREATE || buffType == BUFFER_TYPE_STEEL_CREATE;
  if (!isProduction || !IsCardIsBuy(cardId)) return 0;
  const Ref<ConfigRow> row = TD.getTable("ct_recharge_card").row(cardId);
  if (!row) return 0;
  const BuffText& buff = row->Parsed("buff_reward", ReadBuff);
  // The card carries one buff for production in general, so it is compared with that type and not
  // with the resource asked for. A value of 20 on a base of 300 adds 60.
  return buff.type == BUFFER_TYPE_RESOURCE_CREATE ? baseNum * (buff.value / 100) : 0;
}
