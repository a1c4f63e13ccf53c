/*
 * Reads the attributes of an awakening node from its config row and works out a hero's value for
 * one attribute. The node's columns are parallel lists separated by "|", and health and attack
 * take their own formulas while other attributes share one.
 */
#include "game/heroes/awake_nodes.h"

#include <algorithm>

#include "game/common/rounding.h"
#include "game/common/stringutils.h"
#include "game/heroes/hero_attributes.h"
#include "game/heroes/hero_stats.h"
#include "game/player/config_models.h"
#include "host/config_table.h"

bool AwakeNodeAttr::IsPercent() const {
  constexpr int kPercent = 1;
  return showType == kPercent || attrId == 1106 || attrId == 1107;
}

std::vector<AwakeNodeAttr> GetAwakeNodeAttrs(const ConfigRow& node) {
  const auto read = [&](const char* column) {
    const std::string& text = node.strValue(column);
    return text.empty() ? std::vector<std::string>() : split(text, "|");
  };
  const auto types = read("attribute_type"), names = read("desc"), shows = read("attribute_show"),
             values = read("attribute_value");
  // The shortest column sets the count: with 3 types but 2 values, two attributes result, and no
  // index runs past a list.
  std::vector<AwakeNodeAttr> attrs(std::min({types.size(), names.size(), shows.size(), values.size()}));
  for (std::size_t i = 0; i < attrs.size(); ++i) {
    attrs[i] = {ToWholeNumber(types[i]).value_or(0), names[i], static_cast<int>(ToWholeNumber(shows[i]).value_or(0)),
                ToNumber(values[i]).value_or(0)};
  }
  return attrs;
}

double GetHeroAwakeAttrValue(const Ref<HeroRecord>& heroData, std::int64_t attrId) {
  const auto model = GetHeroCfgById(heroData->modelId);
  if (attrId == kHeroHpAttr) return GetHeroHpValue(model, heroData->GetGrowth(), heroData).value;
  // Attack is rounded up here, while health is returned as computed.
  if (attrId == kHeroAtkAttr) return RoundUp(GetHeroBaseAttack(model, heroData->GetGrowth(), heroData).value);
  return GetHeroAwakeAddAttr(model, heroData, attrId);
}
