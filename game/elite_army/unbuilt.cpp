#include "game/common/unbuilt.h"

#include "game/elite_army/data_elite_army.h"

[[gnu::weak]] void EliteArmyPushHandler(int, int, std::string_view, int) { NotBuilt("EliteArmyPushHandler"); }
[[gnu::weak]] BubbleState GetEliteComponentBubbleState() {
  NotBuilt("GetEliteComponentBubbleState");
  return {};
}
[[gnu::weak]] double GetEliteArmyDataByInfoIndex(std::int64_t, int, int, bool, bool) {
  NotBuilt("GetEliteArmyDataByInfoIndex");
  return 0;
}
[[gnu::weak]] double ExchangeEliteArmySecondDamage(std::int64_t, double) {
  NotBuilt("ExchangeEliteArmySecondDamage");
  return 0;
}
// Hands the value back instead of 0, because callers expect the base value with its additions, not
// the additions alone.
[[gnu::weak]] double GetEliteArmyEquipBuffValue(int, double value) {
  NotBuilt("GetEliteArmyEquipBuffValue");
  return value;
}
[[gnu::weak]] double GetEliteArmySkinHpAddition(double, bool) {
  NotBuilt("GetEliteArmySkinHpAddition");
  return 0;
}
[[gnu::weak]] double GetComponentAttrAdditionByAttrId(double, int, bool) {
  NotBuilt("GetComponentAttrAdditionByAttrId");
  return 0;
}
[[gnu::weak]] double GetInfoTrunBuffValue(double, int) {
  NotBuilt("GetInfoTrunBuffValue");
  return 0;
}
[[gnu::weak]] std::vector<NamedValue> GetEliteArmySkillDescParam(std::int64_t, int, std::optional<int>) {
  NotBuilt("GetEliteArmySkillDescParam");
  return {};
}
[[gnu::weak]] bool CheckEliteArmyAttackFormation(bool) {
  NotBuilt("CheckEliteArmyAttackFormation");
  return false;
}
