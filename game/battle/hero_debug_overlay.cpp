/*
 * Builds the debug texts beside the health bars and keeps them current from the battle's events.
 * Attach makes one shared Entity for a bar, and the show methods later write into its labels
 * through that Entity. Heroes are also remembered in two ways: a map by team and building leads
 * from a damage source to its texts, and a list lets NoteDamage and Update go through the heroes.
 * The rounded attack that ShowAttack stores is what later damage is compared with, so health news
 * keeps the damage text meaningful.
 */
#include "game/battle/hero_debug_overlay.h"

#include <array>
#include <cmath>
#include <cstdio>

#include "game/activity/data_activity.h"
#include "game/building/data_attribute_buff.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/rounding.h"
#include "game/common/server_timing.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_attributes.h"
#include "game/heroes/hero_books.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/hero_stats.h"
#include "game/heroes/hero_weapon.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/platform.h"

namespace {

constexpr char kSetting[] = "game_show_hero_hp_text";
constexpr char kNoSpeed[] = "攻速:-- 间隔:--", kNoDamage[] = "dmg:--";

struct Status {
  const char *event, *variable, *word;
};
// A row joins the event that reports a change, the variable that holds the new state and the word
// shown for it. The index of a row is also its index in Entity::states, and the words appear in
// this order. Keep the number 7 equal to the rows: too large a number would leave null pointers,
// which ShowStatus would compare with a string.
constexpr std::array<Status, 7> kStatuses = {
    {{"on_rooted_changed", "is_rooted", "定身"},
     {"on_unarmed_changed", "is_unarmed", "缴械"},
     {"on_skill_exhausted_changed", "is_skill_exhausted", "封技"},
     {"on_exhausted_changed", "is_exhausted", "疲惫"},
     {"on_invincible_changed", "is_invincible", "无敌"},
     {"on_invisible_changed", "is_invisible", "隐身"},
     {"on_guided_changed", "is_guided", "引导"}}};

std::int64_t Round(double value) { return ToCount(std::round(value)); }  // half away from zero

// The host may hold the number in either size.
double ReadFloat(const BattleContext& context, const char* name) {
  // A missing variable counts as 0. The larger size is read first, and the smaller one is asked
  // only when that gives 0.
  if (!context.hasVar(name)) return 0;
  const double value = context.getVarFloat64(name);
  return value != 0 ? value : context.getVarFloat(name);
}

Ref<Node> FindOrAddLabel(const Ref<Node>& bar, const char* name, double size, const Point& anchor, const Point& place) {
  Ref<Node> label = bar->getChildByName(name);
  // A bar that already has a label of this name keeps it, with the font and place it got first.
  // New or found, the label starts hidden, and the caller decides when it appears.
  if (!label) {
    label = Node::create();
    label->setName(name);
    label->setFontName("font_bold03.ttf");
    label->setFontSize(size);
    label->setAnchorPoint(anchor);
    label->setPosition(place);
    label->setString("");
    bar->addChild(label, 200);
  }
  label->setVisible(false);
  return label;
}

// ---- Where the attack of an own hero comes from ----

// The hero of the camp whose attack comes nearest to that in the battle; those of the battle hero's model go first.
Ref<HeroRecord> FindOwnHero(const BattleContext& context, double attack) {
  const auto camp = gPlayerData.garrisonListCache.find(context.getVarInt("build_id"));
  if (camp == gPlayerData.garrisonListCache.end()) return {};
  // The first pass accepts only the battle hero's model, the second any model, so a hero of
  // another model is found only when the first pass gave nothing. With an attack of 1000 in the
  // battle and heroes of 940 and 1010, the distances are 60 and 10 and the second hero wins. On a
  // tie the attack hero stays, as it is looked at first.
  for (const bool isSameModel : {true, false}) {
    Ref<HeroRecord> nearest;
    double least = 0;
    for (const std::int64_t heroId : {camp->second->attackHeroId, camp->second->defenseHeroId}) {
      const auto hero = heroId > 0 ? GetHeroDataByHeroId(heroId) : Ref<HeroRecord>();
      if (!hero || (isSameModel && hero->modelId != context.getVarInt("model_id"))) continue;
      const auto row = TD.getTable("ct_hero").row(hero->modelId);
      if (!row) continue;
      const double distance = std::abs(GetHeroTotalAttackValue(row, hero->GetGrowth(), hero, hero->weaponLvl) - attack);
      if (nearest && distance >= least) continue;
      nearest = hero;
      least = distance;
    }
    if (nearest) return nearest;
  }
  return {};
}

// Splits the attack into its sources, leaving out those that round to 0. FindOwnHero has already
// skipped heroes without a row in ct_hero, so the row is used here unchecked; without a row for
// the level the text is empty.
std::string DescribeSources(const HeroRecord& hero, const Ref<HeroRecord>& held, std::int64_t attack) {
  const auto row = TD.getTable("ct_hero").row(hero.modelId);
  if (!TD.getTable("ct_hero_level").row(row->intValue("quality"), hero.level)) return "";
  HeroStat base = GetHeroBaseAttack(row, hero.GetGrowth(), held, hero.weaponLvl);
  // These two are whole here, and so that none is lost, the percentage is divided last.
  const auto initial = static_cast<double>(row->intValue("atk"));
  // For an initial attack of 100 and 29 percent this gives 2900 / 100 = 29. Dividing first would
  // give 0.29 * 100, which is slightly below 29 in floating point, and the floor would make it 28.
  base.equip = std::floor(initial * GetHeroEquipAddAttr(held, kHeroAtkAttr).percent / 100);
  base.book = std::floor(initial * GetHeroCollectionAddAtkPro() / 100);
  // The sum has to be built anew after equip and book were replaced, because the VIP, skin, weapon
  // skill and hero skill parts below are worked out from it.
  base.value = base.level + base.star + base.stage + base.equip + base.book + base.awake + base.skin + base.weapon;
  const double vip = GetVipBuffValue(base.value, ENUM_BUFFER_TYPE::BUFFER_TYPE_Attack_Up, GetVipLevel());
  const std::pair<const char*, double> sources[] = {
      {"基础", base.level + base.star + base.stage},
      {"图鉴", base.book},
      {"专武", base.weapon + GetHeroWeaponSkillAdd(base.value, hero.modelId, hero.weaponLvl, "atk")},
      {"皮肤", base.skin + base.value * GetHeroSkinAddAtkPro() / 100},
      {"VIP", vip},
      {"技能", GetHeroSkillAddAtk(base.value, row, hero.GetGrowth())},
      {"装备", base.equip},
      {"觉醒", base.awake}};
  std::string text;
  // What the listed sources don't explain goes to the last entry. The rounded values are
  // subtracted, not the exact ones, so the numbers shown add up to the attack: 1300 with sources
  // of 1000 and 250 leaves 50. The rest may be negative.
  std::int64_t rest = attack;
  const auto add = [&text](const char* title, std::int64_t value) {
    if (value != 0) text += (text.empty() ? "" : " ") + std::string(title) + ":" + ToText(value);
  };
  for (const auto& [title, value] : sources) {
    add(title, Round(value));
    rest -= Round(value);
  }
  if (!text.empty()) add("战场", rest);
  return text;
}

// Adds how far the hit differs from the attack: damage 1250.4 at attack 1000 gives
// "dmg:1250(修正:+250)", and damage 900 gives -100, whose sign comes with the number. An attack of 0
// means it is unknown, so no difference is shown.
std::string DescribeDamage(double damage, std::int64_t attack) {
  if (damage <= 0) return kNoDamage;
  std::string text = "dmg:" + ToText(Round(damage));
  const std::int64_t difference = Round(damage) - attack;
  if (attack > 0 && difference != 0)
    text += std::string("(修正:") + (difference > 0 ? "+" : "") + ToText(difference) + ")";
  return text;
}

// The hero behind a unit, a shot or a skill.
BattleEntity FindHeroBehind(const Ref<BattleWorld>& world, BattleEntity source) {
  // Follows the owner, or the caster when the owner isn't valid, until a hero turns up. The source
  // itself and up to five links are looked at, so owners that point at each other can't keep the
  // loop running. The result is 0 when no hero is found.
  constexpr int kMostLinks = 5;
  for (int link = 0; link <= kMostLinks && world->isEntityValid(source); ++link) {
    BattleEntity next = 0;
    bool isHero = false;
    world->getEntityEvaluator(source, [&](const BattleContext& entity) {
      isHero = entity.getVarIntDef("entity_type", -1) == GAME_ENTITY_TYPE::GAME_ENTITY_HERO;
      const BattleEntity owner = entity.getVarTargetDef("owner");
      next = world->isEntityValid(owner) ? owner : entity.getVarTargetDef("caster");
    });
    if (isHero) return source;
    source = next;
  }
  return 0;
}

}  // namespace

// What is known about one bar's entity between events. The Ref is shared by the caller of Attach
// and, for heroes, by the two collections, so a change made through one is seen by the others.
struct HeroDebugOverlay::Entity {
  BattleEntity entity = 0;
  bool isOn = false, isHero = false;
  Ref<Node> hp, attack, damage, speed;  // the last three for heroes only
  double initialAttack = 0;
  std::int64_t currentHp = 0, currentMaxHp = 0, attackValue = 0;
  std::array<bool, kStatuses.size()> states{};
  double totalDamage = 0, lastDamage = 0;

  void Show(const Ref<Node>& label, const std::string& text) const {
    label->setString(text);
    label->setVisible(isOn && !text.empty());
  }

  void ShowHp() const {
    // A hero's status can change before its first health arrives. The state is then already
    // stored, and the next ShowHealth writes it together with the health.
    if (currentMaxHp <= 0 && isHero) return;
    std::string words;
    for (std::size_t i = 0; i < kStatuses.size(); ++i) {
      if (states[i]) words += (words.empty() ? "" : "|") + std::string(kStatuses[i].word);
    }
    Show(hp, "hp:" + ToText(currentHp) + "/" + ToText(currentMaxHp) + " 状态:" + (words.empty() ? "-" : words));
  }

  void ShowAttack(const BattleContext& context) {
    // The battle's own value goes first, and the attack noted in Attach stands in while that is
    // missing or not positive. attackValue is set before the early return, so that it becomes 0
    // and DescribeDamage leaves out the difference.
    const double told = ReadFloat(context, "atk"), value = told > 0 ? told : initialAttack;
    attackValue = value > 0 ? Round(value) : 0;
    if (value <= 0) return Show(attack, "");
    std::string text = "atk:" + ToText(attackValue);
    if (const auto hero = FindOwnHero(context, value)) {
      const std::string sources = DescribeSources(*hero, hero, attackValue);
      if (!sources.empty()) text += "(" + sources + ")";
    }
    Show(attack, text);
  }
};

Ref<HeroDebugOverlay::Entity> HeroDebugOverlay::Attach(
    BattleEntity entity, bool isHero, const Ref<Node>& bar, const Ref<Node>& health, const BattleContext& context) {
  const auto made = MakeRef<Entity>();
  made->entity = entity;
  made->isHero = isHero;
  made->isOn = PreferencesStore.getBoolForKey(kSetting);
  const Rect box = health->getBoundingBox();
  // The health text starts 6 to the right of the health part, at its middle. The three texts for
  // heroes share that x and follow 12 apart, at offsets of -10, -22 and -34.
  const double x = box.x + box.width + 6, y = box.y + box.height / 2;
  made->hp = FindOrAddLabel(bar, "hp_text_label", 12, {0, 0.5}, {x, y});
  made->hp->setVisible(made->isOn);
  // Other entities keep null Refs for attack, damage and speed, so code that touches these labels
  // must know that it has a hero.
  if (!isHero) return made;
  made->attack = FindOrAddLabel(bar, "atk_source_label", 10, {0, 1}, {x, y - 10});
  made->damage = FindOrAddLabel(bar, "damage_source_label", 10, {0, 1}, {x, y - 22});
  made->speed = FindOrAddLabel(bar, "speed_source_label", 10, {0, 1}, {x, y - 34});
  made->damage->setString(kNoDamage);
  made->speed->setString(kNoSpeed);
  made->initialAttack = ReadFloat(context, "atk");
  made->attackValue = Round(made->initialAttack);
  // A later hero of the same team and building takes this place in the map, while the list keeps
  // both. That is why the loops over the list ask whether an entity is still valid.
  byPlace_[{context.getVarInt("team_id"), context.getVarInt("build_id")}] = made;
  heroes_.push_back(made);
  return made;
}

void HeroDebugOverlay::ShowHealth(const Ref<Entity>& entity, const BattleContext& context) {
  if (!entity || !entity->isOn) return;  // its labels stay hidden
  entity->currentHp = Round(context.getVarFloat64("cur_hp"));
  entity->currentMaxHp = Round(context.getVarFloat64("max_hp"));
  if (entity->isHero) entity->ShowAttack(context);
  entity->ShowHp();
  if (!entity->isHero) return;
  entity->damage->setVisible(entity->isOn);
  entity->speed->setVisible(entity->isOn);
}

void HeroDebugOverlay::ShowStatus(const Ref<Entity>& entity, const std::string& event, const BattleContext& context) {
  // The loop ends at once for a missing entity or one that isn't a hero. The state is stored even
  // when the texts are off, since Show hides them by isOn.
  for (std::size_t i = 0; entity && entity->isHero && i < kStatuses.size(); ++i) {
    if (event != kStatuses[i].event) continue;
    entity->states[i] = context.getVarBool(kStatuses[i].variable);
    entity->ShowHp();
  }
}

void HeroDebugOverlay::NoteDamage(const Ref<Entity>& damaged, const Ref<BattleWorld>& world,
                                  const BattleContext& context) {
  const double damage = ReadFloat(context, "damage");
  // The damaged entity only decides whether anything is noted; the texts that change are those of
  // the heroes who hit.
  if (!damaged || !damaged->isOn || damage <= 0 || !context.hasVar("damage_source")) return;
  if (const BattleEntity hero = FindHeroBehind(world, context.getVarTargetDef("damage_source"))) {
    std::pair<std::int64_t, std::int64_t> place;
    world->getEntityEvaluator(hero, [&](const BattleContext& entity) {
      place = {entity.getVarInt("team_id"), entity.getVarInt("build_id")};
    });
    if (const auto found = byPlace_.find(place); found != byPlace_.end()) {
      found->second->Show(found->second->damage, DescribeDamage(damage, found->second->attackValue));
    }
  }
  for (const auto& hero : heroes_) {
    if (!world->isEntityValid(hero->entity)) continue;
    const double total = world->getRecordDamageTarget(hero->entity, false, true);
    // The world keeps a running total for each hero, and its growth since the last call is the
    // last hit. Totals of 500 and then 800 give 300, and a further call at 800 still shows 300.
    // Several hits between two calls appear as one sum.
    if (total > hero->totalDamage) hero->lastDamage = total - hero->totalDamage;
    hero->totalDamage = total;
    hero->Show(hero->damage, DescribeDamage(hero->lastDamage, hero->attackValue));
  }
}

void HeroDebugOverlay::Update(const Ref<BattleWorld>& world) {
  constexpr std::int64_t kInterval = 100;  // ms
  if (!world || heroes_.empty()) return;
  // Read anew on each call and before the time check, so switching the preference off hides the
  // speeds without waiting for the interval.
  if (!PreferencesStore.getBoolForKey(kSetting)) {
    for (const auto& hero : heroes_) hero->speed->setVisible(false);
    return;
  }
  if (MillisecondsSince(updatedAt_) < kInterval) return;
  updatedAt_ = ServerMilliseconds();
  for (const auto& hero : heroes_) {
    std::string text = kNoSpeed;
    const bool isValid = world->isEntityValid(hero->entity);
    const double often = isValid ? world->getEntityRealAttackPerSecond(hero->entity).value_or(0) : 0;
    const double interval = isValid ? world->getEntityRealAttackInterval(hero->entity).value_or(0) : 0;
    // Both numbers must be positive, otherwise the dashes stay; an entity that is no longer valid
    // counts as 0. With 1.25 and 0.8 the text is "攻速:1.25/s 间隔:0.80s".
    if (often > 0 && interval > 0) {
      std::array<char, 64> written;
      std::snprintf(written.data(), written.size(), "攻速:%.2f/s 间隔:%.2fs", often, interval);
      text = written.data();
    }
    hero->speed->setString(text);
    hero->speed->setVisible(true);
  }
}
