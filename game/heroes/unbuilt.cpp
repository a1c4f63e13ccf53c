#include "game/common/unbuilt.h"

#include "game/heroes/data_embattle.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_skins.h"
#include "game/heroes/hero_stats.h"

// ---- data_hero.h ----

[[gnu::weak]] void HeroPushHandler(int, int, std::string_view, int) { NotBuilt("HeroPushHandler"); }
[[gnu::weak]] bool HeroIsShow(const Ref<ConfigRow>&) {
  NotBuilt("HeroIsShow");
  return true;
}
[[gnu::weak]] bool HeroIsClose(const Ref<ConfigRow>&) {
  NotBuilt("HeroIsClose");
  return false;
}
[[gnu::weak]] void UpdateHeroesData(const HeroesReply&) { NotBuilt("UpdateHeroesData"); }
[[gnu::weak]] void UpdateOneHeroData(const Ref<HeroRecord>&, bool) { NotBuilt("UpdateOneHeroData"); }
[[gnu::weak]] void DeleteOneHero(std::int64_t) { NotBuilt("DeleteOneHero"); }
[[gnu::weak]] void RequestHeroData() { NotBuilt("RequestHeroData"); }
[[gnu::weak]] void RequestHeroCollection(std::function<void()> callback) {
  NotBuilt("RequestHeroCollection", callback);
}
[[gnu::weak]] void RequestUpgradeCollection(std::int64_t, std::function<void()> callback) {
  NotBuilt("RequestUpgradeCollection", callback);
}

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
[[gnu::weak]] double GetCitySkinAddHpPro() {
  NotBuilt("GetCitySkinAddHpPro");
  return 0;
}
[[gnu::weak]] double GetHeroSkinAddAtkPro() {
  NotBuilt("GetHeroSkinAddAtkPro");
  return 0;
}
[[gnu::weak]] int GetHeroMaxStar() {
  NotBuilt("GetHeroMaxStar");
  return 0;
}
[[gnu::weak]] int GetHeroLimitLevel(int) {
  NotBuilt("GetHeroLimitLevel");
  return 1;
}
[[gnu::weak]] int GetHeroLimitStage(int) {
  NotBuilt("GetHeroLimitStage");
  return 1;
}
[[gnu::weak]] int GetHeroMaxLevel(int) {
  NotBuilt("GetHeroMaxLevel");
  return 1;
}
[[gnu::weak]] int GetHeroMaxStage(int) {
  NotBuilt("GetHeroMaxStage");
  return 1;
}
[[gnu::weak]] std::vector<HeroSkillEntry> GetHeroShowSkills(const Ref<ConfigRow>&, const Ref<HeroRecord>&, int, int,
                                                            int) {
  NotBuilt("GetHeroShowSkills");
  return {};
}

// ---- hero_skins.h ----

[[gnu::weak]] std::string GetHeroSkinAni(const Ref<HeroRecord>&) {
  NotBuilt("GetHeroSkinAni");
  return {};
}
[[gnu::weak]] std::vector<AttrDisplayEntry> GetHeroCurSkinAttr(const Ref<ConfigRow>&, int) {
  NotBuilt("GetHeroCurSkinAttr");
  return {};
}
[[gnu::weak]] double GetHeroWeaponSkillAdd(double, std::int64_t, int, const std::string&, bool) {
  NotBuilt("GetHeroWeaponSkillAdd");
  return 0;
}
[[gnu::weak]] int GetHeroWeaponUnlockSkill(std::int64_t, std::int64_t) {
  NotBuilt("GetHeroWeaponUnlockSkill");
  return 0;
}
