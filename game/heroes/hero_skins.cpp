/*
 * Joins the skin tables with the player's owned records to tell what can be activated, raised or
 * worn, and sums the attribute bonuses per model. Config lists and sums are kept in gHeroData: the
 * lists are filled on first use, while the sums are rebuilt by UpdateHeroSkinList and have to be
 * current before GetHeroSkinTotalAttr reads them. A successful request for a level goes through
 * that same update, and one for wearing a skin changes the hero's record. GetCommonAttrStr
 * supplies both the lines for display and the numbers for the sums.
 */
#include "game/heroes/hero_skins.h"

#include <algorithm>

#include "game/common/level_bound.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/heroes/hero_weapon.h"
#include "game/heroes/windows/detail/window_342_hero_skin_active.h"
#include "game/heroes/windows/detail/window_343_hero_skin_up.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

std::vector<AttrDisplayEntry> GetLines(const ConfigRow& skin, const char* attributes, const ConfigRow& level,
                                       const char* values, bool isNum = false) {
  return GetCommonAttrStr(skin.Parsed(attributes, SplitAtBar), level.Parsed(values, SplitAtBar), isNum);
}

// The row of a level from 1 on.
Ref<ConfigRow> GetLevelRow(std::int64_t skinId, int level) {
  // The level serves directly as index, so the sorted rows have to run from 1 without gaps. Level
  // 0 or one past the end gives an empty reference.
  const auto& levels = GetSkinLevelCfg(skinId);
  return level >= 1 && level <= std::ssize(levels) ? levels[level - 1] : Ref<ConfigRow>();
}

HeroSkinEntry MakeEntry(const Ref<ConfigRow>& cfg) {
  const std::int64_t id = cfg->intValue("id");
  HeroSkinEntry entry{.cfg = cfg};
  if (const auto owned = gHeroData.heroSkins.find(id); owned != gHeroData.heroSkins.end()) entry.data = owned->second;
  entry.unlock = static_cast<bool>(entry.data);
  // An unowned skin is measured against level 1, whose fragments activate it, and an owned one
  // against its next level. Owned at level 3, with 25 fragments held and 20 needed for level 4, it
  // can go up.
  const Ref<ConfigRow> next = GetLevelRow(id, entry.unlock ? entry.data->level + 1 : 1);
  const bool suffices = GetItemNum(cfg->intValue("shard_id")) >= (next ? next->intValue("shard_num") : 0);
  // At the highest level the need above falls to 0, so next has to be tested as well.
  entry.isUp = entry.unlock && next && suffices;
  entry.isActive = !entry.unlock && suffices;
  return entry;
}

}  // namespace

// ---- Config ----

Ref<ConfigRow> GetHeroSkinCfgById(std::int64_t skinId) { return TD.getTable("ct_hero_skin").row(skinId); }

const std::vector<Ref<ConfigRow>>& GetHeroSkinCfgsById(std::int64_t modelId) {
  if (modelId == 0) {
    if (gHeroData.heroSkinCfgs.empty()) gHeroData.heroSkinCfgs = TD.getTable("ct_hero_skin").m_rows;
    return gHeroData.heroSkinCfgs;
  }
  // An empty list is stored first, so a model without skins is looked up once and then served from
  // the cache.
  const auto [cached, isNew] = gHeroData.heroModelSkinCfgs.try_emplace(modelId);
  if (isNew) cached->second = SortRows(TD.getTable("ct_hero_skin").rowsInt("hero_id", modelId), "order");
  return cached->second;
}

const std::vector<Ref<ConfigRow>>& GetSkinLevelCfg(std::int64_t skinId) {
  const auto [cached, isNew] = gHeroData.heroLevelSkinCfgs.try_emplace(skinId);
  if (isNew) cached->second = SortRows(TD.getTable("ct_hero_skin_level").rowsInt("id", skinId), "level");
  return cached->second;
}

// Model 0 has to be ruled out, as it would fetch the skins of all models. A single skin is just
// the default look.
bool IsHeroHaveSKin(std::int64_t modelId) { return modelId != 0 && GetHeroSkinCfgsById(modelId).size() > 1; }

// ---- Owned skins ----

std::vector<HeroSkinEntry> GetHeroSkinList(std::int64_t modelId) {
  std::vector<HeroSkinEntry> entries;
  for (const auto& cfg : GetHeroSkinCfgsById(modelId)) entries.push_back(MakeEntry(cfg));
  return entries;
}

std::optional<HeroSkinEntry> GetHeroSkinById(std::int64_t skinId) {
  const auto cfg = GetHeroSkinCfgById(skinId);
  return cfg ? std::optional(MakeEntry(cfg)) : std::nullopt;
}

bool IsShowHeroSkinRed(std::int64_t modelId) {
  return modelId != 0 &&
         std::ranges::any_of(GetHeroSkinList(modelId), [](const auto& entry) { return entry.isUp || entry.isActive; });
}

void UpdateHeroSkinList(const std::vector<Ref<HeroSkinRecord>>& skins) {
  constexpr int kDefaultSkin = -1;  // in place of an item that activates it
  for (const auto& skin : skins) {
    skin->level = BoundLevel(skin->level);
    gHeroData.heroSkins[skin->id] = skin;
  }
  // Default skins are written after the given ones, replacing a record with the same ID by a fresh
  // one.
  for (const auto& cfg : TD.getTable("ct_hero_skin").rowsInt("shard_id", kDefaultSkin)) {
    const std::int64_t id = cfg->intValue("id");
    gHeroData.heroSkins[id] = MakeRef(HeroSkinRecord{.id = id});
  }
  // The sums start over because UpdateHeroSkinTotalAttr just adds. Without clearing, a skin that
  // gives 10 at level 1 and 25 at level 2 would count as 35 after the step up.
  gHeroData.heroSkinsAttr.clear();
  for (const auto& [id, skin] : gHeroData.heroSkins) UpdateHeroSkinTotalAttr(*skin);
}

void UpdateHeroSkinTotalAttr(const HeroSkinRecord& skin) {
  const auto cfg = GetHeroSkinCfgById(skin.id), level = GetLevelRow(skin.id, skin.level);
  if (!cfg || !level) return;
  auto& sums = gHeroData.heroSkinsAttr[cfg->intValue("hero_id")];
  // Bare numbers are requested so that the text can be read back as a number, without sign,
  // separators or percent mark. A kind 1 value of 5 adds 5.
  for (const auto& line : GetLines(*cfg, "attribute_list", *level, "attribute_num", true)) {
    sums[line.attrId] += ToNumber(line.valueStr).value_or(0);
  }
}

double GetHeroSkinTotalAttr(std::int64_t modelId, std::int64_t attrId) {
  const auto model = gHeroData.heroSkinsAttr.find(modelId);
  if (model == gHeroData.heroSkinsAttr.end()) return 0;
  return FindRecord(model->second, attrId);
}

void OpenHeroSkinActOrUpView(const HeroSkinSuccess& data) {
  const auto cfg = GetHeroSkinCfgById(data.skinSelectId);
  if (data.state == HeroSkinSuccess::kActivated) OpenWindow(HeroSkinActiveParam{cfg});
  if (data.state == HeroSkinSuccess::kLevelUp) OpenWindow(HeroSkinUpParam{cfg, data.skinLevel});
}

// ---- The worn skin ----

std::int64_t GetHeroCurSkinId(const Ref<HeroRecord>& heroData) {
  return heroData ? GetHeroCurSkinId(heroData->skinId, heroData->modelId) : 0;
}

std::int64_t GetHeroCurSkinId(std::int64_t skinId, std::int64_t modelId) {
  // A skin ID of 0 means that none was chosen and leads to the first of the model's list. Other
  // IDs are returned as they are.
  if (skinId != 0 || modelId == 0) return skinId;
  const auto& skins = GetHeroSkinCfgsById(modelId);
  return skins.empty() ? 0 : skins.front()->intValue("id");
}

std::string GetHeroSkinAni(const Ref<HeroRecord>& heroData) {
  const std::int64_t skinId = GetHeroCurSkinId(heroData);
  const auto skin = GetHeroSkinCfgById(skinId);
  if (!skin) return "";
  const std::string& look = skin->strValue("model_name");
  const bool isDefault = skinId == GetHeroCurSkinId(0, heroData->modelId);
  // The weapon alters the default look alone; another skin keeps its own model_name.
  if (!isDefault || !IsHeroWeapon(heroData->modelId, heroData->star)) return look;
  return GetHeroWeaponRes(heroData->weaponLvl, heroData->modelId, "skin_model", look);
}

// ---- Requests ----

void RequestHeroSkinUp(const HeroSkinUpRequest& param, std::function<void()> callback) {
  // The request is captured by copy, since the caller's reference may be gone when the reply
  // arrives.
  SendRequest(param, [param, callback] {
    UpdateHeroSkinList({MakeRef(HeroSkinRecord{param.id, param.expectLvl})});
    if (callback) callback();
  });
}

void RequestHeroSkinOpen(const HeroSkinOpenRequest& param, std::function<void()> callback) {
  SendRequest(param, [param, callback] {
    // The hero is looked up again on the reply, as he may be gone by then; the callback runs
    // either way.
    if (const auto hero = GetHeroDataByHeroId(param.heroId)) {
      hero->skinId = param.skinId;
      UpdateOneHeroData(hero);
    }
    if (callback) callback();
  });
}

// ---- Lines about attributes ----

std::vector<AttrDisplayEntry> GetCommonAttrStr(const std::vector<std::string>& attrList,
                                               const std::vector<std::string>& values, bool isNum) {
  std::vector<AttrDisplayEntry> lines;
  for (std::size_t i = 0; i < attrList.size(); ++i) {
    const std::vector<std::string> parts = split(attrList[i], ",");
    const auto attrId = ToWholeNumber(parts[0]);
    if (!attrId) continue;  // an empty list has one empty entry
    AttrDisplayEntry& line = lines.emplace_back();
    line.attrId = *attrId;
    line.title = tr("bufftype_desc_" + parts[0]);
    if (parts.size() > 2) line.param = parts[2];
    const std::string value = i < values.size() ? values[i] : "0", kind = parts.size() > 1 ? parts[1] : "";
    // Other kinds keep their line and title, with no value.
    if (kind != "0" && kind != "1") continue;
    const double number = ToNumber(value).value_or(0);
    // Kind 1 shows the text as configured, so decimals stay as written, while kind 0 formats the
    // parsed number.
    line.valueStr = isNum ? ToText(number) : "+" + (kind == "0" ? GlobleFunc.FormatThousand(number) : value + "%");
  }
  return lines;
}

std::vector<AttrDisplayEntry> GetHeroCurSkinAttr(const Ref<ConfigRow>& skinCfg, int level) {
  const auto levelCfg = GetLevelRow(skinCfg->intValue("id"), level);
  if (!levelCfg) return {};
  std::vector<AttrDisplayEntry> lines = GetLines(*skinCfg, "attribute_list", *levelCfg, "attribute_num");
  // Soldier lines follow the hero's own, with the army's name before the title. A parameter that
  // isn't a number leaves the title as it is.
  for (auto& line : GetLines(*skinCfg, "soldier_attribute", *levelCfg, "soldier_attribute_num")) {
    if (const auto group = ToWholeNumber(line.param)) line.title = GetArmyName(*group) + line.title;
    lines.push_back(std::move(line));
  }
  return lines;
}
