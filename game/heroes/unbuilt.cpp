#include "game/common/unbuilt.h"

#include "game/heroes/data_embattle.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_stats.h"

// ---- data_hero.h ----

[[gnu::weak]] void HeroPushHandler(int, int, std::string_view, int) { NotBuilt("HeroPushHandler"); }

// ---- data_embattle.h ----

[[gnu::weak]] void RequestArenaList(std::function<void()> callback) { NotBuilt("RequestArenaList", callback); }

// ---- hero_stats.h ----

[[gnu::weak]] HeroStat GetHeroHpValue(const Ref<ConfigRow>&, int, int, int, bool, const Ref<HeroRecord>&, int) {
  NotBuilt("GetHeroHpValue");
  return {};
}
[[gnu::weak]] double GetHeroSkillAddHp(double, const Ref<ConfigRow>&, int, int, int, const Ref<HeroRecord>&, bool) {
  NotBuilt("GetHeroSkillAddHp");
  return 0;
}
[[gnu::weak]] double GetHeroExtraHpValue(const Ref<ConfigRow>&, const Ref<HeroRecord>&, bool, double, int, int, int,
                                         int) {
  NotBuilt("GetHeroExtraHpValue");
  return 0;
}
[[gnu::weak]] std::int64_t GetHeroTotalHpValue(const Ref<ConfigRow>&, int, int, int, const Ref<HeroRecord>&, int) {
  NotBuilt("GetHeroTotalHpValue");
  return 0;
}
[[gnu::weak]] HeroStat GetHeroBaseAttack(const Ref<ConfigRow>&, int, int, int, const Ref<HeroRecord>&, int) {
  NotBuilt("GetHeroBaseAttack");
  return {};
}
[[gnu::weak]] double GetHeroSkillAddAtk(double, const Ref<ConfigRow>&, int, int, int, const Ref<HeroRecord>&, bool) {
  NotBuilt("GetHeroSkillAddAtk");
  return 0;
}
[[gnu::weak]] double GetHeroTotalAttackValue(const Ref<ConfigRow>&, int, int, int, const Ref<HeroRecord>&, int) {
  NotBuilt("GetHeroTotalAttackValue");
  return 0;
}
[[gnu::weak]] HeroStat GetHeroSecondAtkValue(const Ref<ConfigRow>&, int, int, int, const Ref<HeroRecord>&, int) {
  NotBuilt("GetHeroSecondAtkValue");
  return {};
}
[[gnu::weak]] HeroExtraAttack GetHeroExtraSecondAtkValue(const Ref<ConfigRow>&, const Ref<HeroRecord>&, double, int,
                                                         int, int, int) {
  NotBuilt("GetHeroExtraSecondAtkValue");
  return {};
}
[[gnu::weak]] std::vector<HeroSkillEntry> GetHeroShowSkills(const Ref<ConfigRow>&, const Ref<HeroRecord>&, int, int,
                                                            int) {
  NotBuilt("GetHeroShowSkills");
  return {};
}
[[gnu::weak]] std::int64_t GetHeroFightValue(const Ref<ConfigRow>&, int, int, int, const Ref<HeroRecord>&, int) {
  NotBuilt("GetHeroFightValue");
  return 0;
}
