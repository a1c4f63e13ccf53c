// Window 422 tells that a hero's skill has risen along with him.
#pragma once

#include <cstdint>
#include <functional>

#include "host/ref.h"

class ConfigRow;
struct HeroRecord;

struct SkillLevelUpInfo {
  std::int64_t skillId = 0;
  int skillIdx = 1;  // 1 to 3
  int oldSkillLevel = 1, newSkillLevel = 1;
};

struct HeroSkillUpgradeParam {
  static constexpr int kWindow = 422;
  SkillLevelUpInfo skillLevelUpInfo;
  Ref<ConfigRow> heroConfig;
  Ref<HeroRecord> heroData;
  std::function<void()> callback;  // before it closes
};
