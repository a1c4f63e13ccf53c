// Hero skins: what a hero can wear, what it looks like, and what the owned ones add to all heroes of its model.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "game/heroes/data_hero.h"
#include "host/net/records.h"

// ---- Config ----

Ref<ConfigRow> GetHeroSkinCfgById(std::int64_t skinId);
// The skins of a model in their order, its default look first. Without a model all skins, in no order.
const std::vector<Ref<ConfigRow>>& GetHeroSkinCfgsById(std::int64_t modelId = 0);
const std::vector<Ref<ConfigRow>>& GetSkinLevelCfg(std::int64_t skinId);  // from level 1 up
bool IsHeroHaveSKin(std::int64_t modelId);                                // more than one

// ---- Owned skins ----

struct HeroSkinEntry {
  Ref<ConfigRow> cfg;
  bool unlock = false;       // owned
  bool isUp = false;         // owned, and the fragments suffice for its next level
  bool isActive = false;     // not owned, and the fragments suffice to activate it
  Ref<HeroSkinRecord> data;  // empty when it isn't owned
};
std::vector<HeroSkinEntry> GetHeroSkinList(std::int64_t modelId = 0);  // as GetHeroSkinCfgsById
std::optional<HeroSkinEntry> GetHeroSkinById(std::int64_t skinId);
bool IsShowHeroSkinRed(std::int64_t modelId);

// Adds these to the owned ones, and computes the sum of all bonuses. Everybody owns the default skins, at level 1.
void UpdateHeroSkinList(const std::vector<Ref<HeroSkinRecord>>& skins);
void UpdateHeroSkinTotalAttr(const HeroSkinRecord& skin);  // adds one skin to the sums
// What the owned skins of a model add to an attribute.
double GetHeroSkinTotalAttr(std::int64_t modelId, std::int64_t attrId);

// Celebrates an activated skin or a new level. Other states show nothing.
struct HeroSkinSuccess {
  enum State { kActivated = 1, kLevelUp = 3 };
  std::int64_t skinSelectId = 0;
  int state = 0;
  int skinLevel = 0;  // the new one
};
void OpenHeroSkinActOrUpView(const HeroSkinSuccess& data);

// ---- The worn skin ----

// 0 without a hero, or when its model has no skins.
std::int64_t GetHeroCurSkinId(const Ref<HeroRecord>& heroData);
std::int64_t GetHeroCurSkinId(std::int64_t skinId, std::int64_t modelId);  // for the heroes of other players
// An animation file, with its extension. The exclusive weapon changes the default look.
std::string GetHeroSkinAni(const Ref<HeroRecord>& heroData);

// ---- Requests. The caller books the fragments ----

struct HeroSkinUpRequest {
  static constexpr auto kMessage = "Protocol3430";
  using Reply = EmptyReply;
  std::int64_t id = 0;
  int expectLvl = 1;  // 1 activates the skin
};
struct HeroSkinOpenRequest {
  static constexpr auto kMessage = "Protocol3431";
  using Reply = EmptyReply;
  std::int64_t heroId = 0, skinId = 0;
};
void RequestHeroSkinUp(const HeroSkinUpRequest& param, std::function<void()> callback = {});
void RequestHeroSkinOpen(const HeroSkinOpenRequest& param, std::function<void()> callback = {});  // the hero wears it

// ---- Lines about attributes ----

struct AttrDisplayEntry {
  std::int64_t attrId = 0;
  std::string title, valueStr;
  std::string param;  // the army group that it is for; empty for the hero itself
};

// `attrList` holds entries "attribute ID,kind" or "attribute ID,kind,parameter", with their values at the same places.
// Kind 0 reads "+1,234", kind 1 "+5%"; with isNum both are bare numbers.
std::vector<AttrDisplayEntry> GetCommonAttrStr(const std::vector<std::string>& attrList,
                                               const std::vector<std::string>& values, bool isNum = false);
std::vector<AttrDisplayEntry> GetHeroCurSkinAttr(const Ref<ConfigRow>& skinCfg, int level);
