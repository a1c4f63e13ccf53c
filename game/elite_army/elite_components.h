// The components: six slots of modules that raise all elite armies of the player.
//
// A slot climbs through a line of levels: first those of items, which are fitted or paid for with items, then those of
// research, which is fed with such items. ct_elite_component has a row for each slot and level.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "host/city_records.h"
#include "host/ref.h"

class ConfigRow;
struct EliteComponentRecord;

inline constexpr int kEliteComponents = 6;  // slots, from 1

Ref<ConfigRow> GetComponentCfg(int pos, int level);
const std::vector<Ref<ConfigRow>>& GetComponentCfgs(int pos);     // all levels of a slot, from 1
int GetComponentProgress(const EliteComponentRecord& component);  // of the research at its level, 0 to 100
bool IsResearchLevel(const ConfigRow& row);
// The experience that is missing until all research is done; nothing at a level of items.
std::optional<std::int64_t> GetMissingResearch(const EliteComponentRecord& component);

// The items that the player has for a slot, by the first level that each of them stands for.
struct ComponentItem {
  std::int64_t itemId = 0, itemNum = 0;
  int level = 0;
};
std::vector<ComponentItem> GetOwnedComponentItems(int pos);
std::int64_t GetResearchGain(std::int64_t itemId);  // the experience of one

struct ComponentAttr {
  int attrType = 0;      // the buff
  double attrValue = 0;  // percent
};
std::vector<ComponentAttr> GetComponentAddAttr(const Ref<ConfigRow>& row, int progress);
std::map<int, double> SumComponentAttrs();         // of all slots, by buff
std::map<int, double> GetComponentTotalAddAttr();  // those in force: none while the function is locked
// What the components add to a base value of an info kind.
double GetComponentAttrAdditionByAttrId(double baseValue, int infoId, bool isRounding = false);

// Whether a slot takes another component, and the one that the player would fit: none for an empty slot without items.
struct ReplaceComponent {
  bool isShow = false;
  Ref<ConfigRow> cfg;
};
ReplaceComponent IsShowReplaceComponent(int pos);

namespace ComponentOffer {
inline constexpr int nothing = 0, research = 1, compose = 2, upgrade = 3, fit = 4;
}
// What a slot offers now: a better component comes before an upgrade, composing for it, and research.
int IsShowOneEliteComponentRedPoint(int pos);
bool IsShowEliteComponentRedPoint();
BubbleState GetEliteComponentBubbleState();  // the highest offer, and the first slot that has it
