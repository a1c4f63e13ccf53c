// The components: six slots of modules that raise all elite armies of the player.
//
// A slot climbs through a line of levels: first those of items, which are fitted or paid for with items, then those of
// research, which is fed with such items. ct_elite_component has a row for each slot and level.
#pragma once

#include <map>
#include <vector>

#include "host/city_records.h"
#include "host/ref.h"

class ConfigRow;
struct EliteComponentRecord;

inline constexpr int kEliteComponents = 6;  // slots, from 1

Ref<ConfigRow> GetComponentCfg(int pos, int level);
const std::vector<Ref<ConfigRow>>& GetComponentCfgs(int pos);     // all levels of a slot, from 1
int GetComponentProgress(const EliteComponentRecord& component);  // of the research at its level, 0 to 100

struct ComponentAttr {
  int attrType = 0;      // the buff
  double attrValue = 0;  // percent
};
std::vector<ComponentAttr> GetComponentAddAttr(const Ref<ConfigRow>& row, int progress);
std::map<int, double> GetComponentTotalAddAttr();  // by buff; empty while the function is locked
// What the components add to a base value of an info kind.
double GetComponentAttrAdditionByAttrId(double baseValue, int infoId, bool isRounding = false);

// Whether a slot takes another component, and the one that the player would fit: none for an empty slot without items.
struct ReplaceComponent {
  bool isShow = false;
  Ref<ConfigRow> cfg;
};
ReplaceComponent IsShowReplaceComponent(int pos);

// What a slot offers now: 4 a better component, 3 an upgrade, 2 composing for it, 1 research, 0 nothing.
int IsShowOneEliteComponentRedPoint(int pos);
bool IsShowEliteComponentRedPoint();
BubbleState GetEliteComponentBubbleState();  // the highest offer, and the first slot that has it
