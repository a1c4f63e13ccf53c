/*
 * Holds a battle as a list of entities with named variables and passes its events to listeners.
 * AddEntities fills the list from JSON, and Send brings variables, damage sums and energy bars up
 * to date before it calls anyone. ScriptGameBattle runs this world in a scene: Begin, then Step
 * for each frame, then Release, telling the script about each new entity on the way. An entity's
 * number is its position in the list plus one; in Send, 0 means the battle itself.
 */
#include "host/battle.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "host/call.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/parse_double.h"
#include "host/script_handler.h"

HostLevelLoader LevelLoader;

using nlohmann::json;
using Vars = BattleContext::Vars;

namespace {

// The number with which a text begins: "1200D" is 1200.
double ToDouble(const BattleContext::Value& value) {
  const std::string* text = std::get_if<std::string>(&value);
  if (!text) return std::holds_alternative<double>(value) ? std::get<double>(value) : std::get<std::int64_t>(value);
  double number = 0;
  host::ParseDouble(text->data(), text->data() + text->size(), number);
  return number;
}

// Callers make sure that max_energy is above 0, as it is the divisor. width is the full width, not
// the present one: 30 of 120 energy on a width of 80 gives 20.
void ShowEnergy(const BattleContext& hero, const Ref<Node>& bar, double width) {
  const double share = std::clamp(hero.getVarFloat64("cur_energy") / hero.getVarFloat64("max_energy"), 0.0, 1.0);
  bar->setContentSize({width * share, bar->getContentSize().height});
}

std::string GetEntityId(const Vars& vars) {
  const auto found = vars.find("entity_id");
  const std::string* id = found == vars.end() ? nullptr : std::get_if<std::string>(&found->second);
  // A missing ID and one that is not text both come out as empty.
  return id ? *id : "";
}

}  // namespace

// ---- Contexts ----

const BattleContext::Value* BattleContext::Find(std::string_view name) const {
  // A variable of the event hides the entity's variable of the same name, so listeners see the
  // event's value first. The pointer leads into one of these maps and is good only as long as the
  // map's entry.
  if (const auto found = event_.find(name); found != event_.end()) return &found->second;
  if (!entity_) return nullptr;
  const auto found = entity_->find(name);
  return found == entity_->end() ? nullptr : &found->second;
}

std::int64_t BattleContext::getVarIntDef(std::string_view name, std::int64_t fallback) const {
  const Value* value = Find(name);
  if (!value) return fallback;
  // Whole numbers are returned directly, because a detour through double would lose digits beyond
  // 2^53.
  if (const std::int64_t* whole = std::get_if<std::int64_t>(value)) return *whole;
  constexpr double kMost = 1e18;
  const double number = ToDouble(*value);
  // Converting a double outside the 64-bit range is undefined, so it is first limited to 10^18
  // either way. Fractions are cut off: 12.9 gives 12.
  return std::isnan(number) ? fallback : static_cast<std::int64_t>(std::clamp(number, -kMost, kMost));
}

double BattleContext::getVarFloat64(std::string_view name) const {
  const Value* value = Find(name);
  return value ? ToDouble(*value) : 0;
}

// ---- Entities ----

void BattleWorld::AddVars(const json& object, Vars& vars) {
  // Anything but an object adds nothing, and members that are null, arrays or objects are passed
  // over. A name that is already present is overwritten, which AddEntities relies on.
  if (!object.is_object()) return;
  for (const auto& [name, value] : object.items()) {
    if (value.is_string()) vars[name] = value.get<std::string>();
    if (value.is_number_integer() || value.is_boolean()) vars[name] = value.get<std::int64_t>();
    if (value.is_number_float()) vars[name] = value.get<double>();
  }
}

void BattleWorld::AddEntities(const json& config) {
  struct List {
    const char* name;
    int type, side, team;
  };
  using namespace GAME_ENTITY_TYPE;
  using namespace GAME_ENTITY_SIDE;
  using namespace GAME_ENTITY_TEAM;
  // Entities are numbered in the order of this table, so buildings come before heroes and squads
  // within one call.
  constexpr List kLists[] = {
      {"buildings", GAME_ENTITY_BUILDING, GAME_ENTITY_SIDE_DEFENDER, GAME_ENTITY_TEAM_ENEMY},
      {"defender_heroes", GAME_ENTITY_HERO, GAME_ENTITY_SIDE_DEFENDER, GAME_ENTITY_TEAM_ENEMY},
      {"attacker_heroes", GAME_ENTITY_HERO, GAME_ENTITY_SIDE_ATTACKER, GAME_ENTITY_TEAM_PLAYER},
      {"attacker_squads", GAME_ENTITY_SQUAD, GAME_ENTITY_SIDE_ATTACKER, GAME_ENTITY_TEAM_PLAYER},
  };
  for (const List& list : kLists) {
    // A missing list counts as empty, and one that is not an array is skipped. The config itself
    // must be an object, or value() throws.
    const json descriptors = config.value(list.name, json::array());
    if (!descriptors.is_array()) continue;
    for (const json& descriptor : descriptors) {
      Entity entity;
      // Later sources win: these defaults first, then the descriptor's own members, then its
      // nested "vars".
      entity.vars = {{"entity_type", list.type}, {"side_id", list.side}, {"team_id", list.team}};
      AddVars(descriptor, entity.vars);
      if (descriptor.is_object()) AddVars(descriptor.value("vars", json::object()), entity.vars);
      const double hp = BattleContext(entity.vars).getVarFloat64("hp");
      // try_emplace leaves values alone that the descriptor gave. With only hp at 500, both become
      // 500; with cur_hp at 200 as well, the entity starts wounded.
      entity.vars.try_emplace("cur_hp", hp);
      entity.vars.try_emplace("max_hp", hp);
      entity.isGuard = list.name == std::string_view("defender_heroes");
      // Squads get no node here, so GetEntityShow returns an empty reference for them.
      if (list.type != GAME_ENTITY_SQUAD) {
        const std::string id = GetEntityId(entity.vars);
        entity.show = Node::createNodeFromFile((id.empty() ? "unit" : id) + ".ani");
      }
      entities_.push_back(std::move(entity));
    }
  }
}

const BattleWorld::Entity* BattleWorld::Find(BattleEntity entity) const {
  // Numbers start at 1, so 0, negative and too large ones give null. Dead entities are still
  // found; isEntityValid is the one that tells them apart.
  return entity > 0 && entity <= CountEntities() ? &entities_[entity - 1] : nullptr;
}

bool BattleWorld::isEntityValid(BattleEntity entity) const {
  const Entity* found = Find(entity);
  return found && !found->isDead;
}

void BattleWorld::attachListenerEntity(BattleEntity entity, BattleListener listener) {
  // A listener for an unknown entity is dropped without an error, whereas Send throws.
  if (Find(entity)) entities_[entity - 1].listeners.push_back(std::move(listener));
}

void BattleWorld::attachListenerBattle(BattleListener listener) { listeners_.push_back(std::move(listener)); }

void BattleWorld::attachInputHandler(std::function<void(const std::string&)> handler) {
  inputHandler_ = std::move(handler);
}

// In spite of its name this is the time left: 300 ticks of preparation with 100 elapsed give 200.
std::int64_t BattleWorld::elapsed_prepare_phase() const { return std::max<std::int64_t>(prepareTicks_ - elapsed_, 0); }

std::int64_t BattleWorld::elapsed_battle_phase() const {
  // Also the time left. With 300 ticks of preparation and 900 of battle it stays at 900 until tick
  // 300, is 700 at tick 500, and 0 from tick 1200 on.
  return std::clamp<std::int64_t>(prepareTicks_ + battleTicks_ - elapsed_, 0, battleTicks_);
}

std::vector<BattleEntity> BattleWorld::GetGuardHeroes() const {
  std::vector<BattleEntity> heroes;
  for (BattleEntity entity = 1; entity <= CountEntities(); ++entity) {
    if (entities_[entity - 1].isGuard) heroes.push_back(entity);
  }
  return heroes;
}

void BattleWorld::getEntityEvaluator(BattleEntity entity, const std::function<void(const BattleContext&)>& function) {
  if (const Entity* found = Find(entity)) function(BattleContext(found->vars));
}

double BattleWorld::getRecordDamageTarget(BattleEntity entity, bool, bool) const {
  const Entity* found = Find(entity);
  // The sum is built up in Send from "on_damaged" events. The two flags make no difference.
  return found ? found->damage : 0;
}

std::optional<double> BattleWorld::getEntityRealAttackInterval(BattleEntity entity) const {
  const Entity* found = Find(entity);
  const double seconds = found ? BattleContext(found->vars).getVarFloat64("attack_interval") : 0;
  // An absent or non-positive interval gives no value, which spares getEntityRealAttackPerSecond a
  // division by zero. An interval of 0.5 becomes 2 attacks per second there.
  return seconds > 0 ? std::optional(seconds) : std::nullopt;
}

std::optional<double> BattleWorld::getEntityRealAttackPerSecond(BattleEntity entity) const {
  const auto seconds = getEntityRealAttackInterval(entity);
  return seconds ? std::optional(1 / *seconds) : std::nullopt;
}

void BattleWorld::Send(BattleEntity entity, const std::string& event, const Vars& vars) {
  if (!host::IsOnOwnThread("battle event")) return;
  if (entity == 0) {
    const BattleContext context(vars);
    // The loop runs over a copy, because a listener may attach further ones while it is being
    // called; those hear the next event.
    for (const BattleListener& listener : std::vector(listeners_)) {
      host::Guarded("battle event " + event, listener, event, context);
    }
    return;
  }
  if (!Find(entity)) throw std::runtime_error(fmt::format("the battle has no entity {}", entity));
  Entity& sender = entities_[entity - 1];
  for (const auto& [name, value] : vars) {
    // Only variables the entity already has are updated. Other names, such as a damage value it
    // does not hold, exist just for this event's context.
    if (const auto known = sender.vars.find(name); known != sender.vars.end()) known->second = value;
  }
  const BattleContext context(vars, &sender.vars);
  if (event == "on_damaged") {
    // It counts for the source's summoner, too.
    constexpr int kMostOwners = 5;
    BattleEntity source = context.getVarTargetDef("damage_source");
    // The walk goes from the source to its owner or, failing that, its caster, and ends at the
    // first number that is no entity. If summoned entity 7 has owner 3, a hit of 40 adds 40 to
    // both. The limit lets it end even when entities refer to each other in a circle.
    for (int i = 0; i <= kMostOwners && Find(source); ++i) {
      Entity& attacker = entities_[source - 1];
      attacker.damage += context.getVarFloat64("damage");
      // This vars hides the parameter: it reads the attacker's own variables, while the damage
      // comes from the event.
      const BattleContext vars(attacker.vars);
      const BattleEntity owner = vars.getVarTargetDef("owner");
      source = Find(owner) ? owner : vars.getVarTargetDef("caster");
    }
  }
  if (vars.contains("cur_energy") && context.getVarFloat64("max_energy") > 0) {
    for (const auto& [weak, width] : sender.energyBars) {
      // The bars are held weakly, so one whose node is gone is simply skipped.
      if (const Ref<Node> bar = weak) ShowEnergy(context, bar, width);
    }
  }
  for (const BattleListener& listener : std::vector(sender.listeners)) {
    host::Guarded(fmt::format("event {} of entity {}", event, entity), listener, event, context);
  }
  // Set after the listeners have run, so that during "on_dead" isEntityValid still accepts the
  // entity.
  if (event == "on_dead") sender.isDead = true;
}

void BattleWorld::End(bool win, const Vars& vars) {
  // Only the first end counts. The thread is checked before the exchange, so a call from the wrong
  // thread does not mark the battle as over. Release sets the same flag, after which no end is
  // reported.
  if (!host::IsOnOwnThread("end of the battle") || std::exchange(over_, true)) return;
  // Some listeners know a victory by one name, some by the other.
  if (win) Send(0, "on_win_battle", vars);
  Send(0, win ? "on_battle_win" : "on_lose_battle", vars);
  if (isReplay_) host::Tell("replay end", GameScriptHandler.callbackOnReplayEnd);
}

namespace {

const char* KindOf(std::int64_t type) {
  switch (type) {
    case GAME_ENTITY_TYPE::GAME_ENTITY_BUILDING: return "building";
    case GAME_ENTITY_TYPE::GAME_ENTITY_HERO: return "hero";
    case GAME_ENTITY_TYPE::GAME_ENTITY_SQUAD: return "squad";
    default: return "unit";
  }
}

// The squads of the first battle are known by their entity's ID alone.
std::int64_t GetModel(const Vars& vars) {
  const std::int64_t model = BattleContext(vars).getVarInt("model_id");
  const std::string id = GetEntityId(vars);
  // The number in the variables has priority. Otherwise the first row of the table with this
  // entity ID decides, and 0 means that there is no model.
  if (model != 0 || id.empty()) return model;
  const auto& rows = TD.getTable("ct_country_model").rowsStr("entity_id", id);
  return rows.empty() ? 0 : rows.front()->intValue("id");
}

// A model's name in the game's texts; its number when it has none.
std::string NameOf(std::int64_t type, std::int64_t model) {
  const std::string key = "loc_hero_name_" + std::to_string(model);
  std::string name;
  if (type == GAME_ENTITY_TYPE::GAME_ENTITY_BUILDING) name = DataBuilding.GetBuildingName(model);
  if (type == GAME_ENTITY_TYPE::GAME_ENTITY_HERO) name = GameScriptHandler.translate(key);
  if (type == GAME_ENTITY_TYPE::GAME_ENTITY_SQUAD) {
    const auto row = DataNation.GetConuntryDataByGroupId(model, DataPlayer.GetNationType());
    if (row) name = GameScriptHandler.translate(row->strValue("namekey"));
  }
  // A translation that equals its key counts as missing.
  return name.empty() || name == key ? "model " + std::to_string(model) : name;
}

}  // namespace

// Builds a line such as "3 enemy hero, model 12, level 5, 120/400". The dead end with "dead", and
// squads give their number in place of level and health. A part without data, a model of 0 or a
// max_hp of 0, is left out.
std::string BattleWorld::DescribeEntity(BattleEntity entity) const {
  const Entity* found = Find(entity);
  if (!found) return "";
  const BattleContext context(found->vars);
  const auto type = context.getVarInt("entity_type");
  const bool isOwn = context.getVarInt("team_id") == GAME_ENTITY_TEAM::GAME_ENTITY_TEAM_PLAYER;
  std::string text = fmt::format("{} {} {}", entity, isOwn ? "own" : "enemy", KindOf(type));
  if (const std::int64_t model = GetModel(found->vars); model != 0) text += ", " + NameOf(type, model);
  const bool isSquad = type == GAME_ENTITY_TYPE::GAME_ENTITY_SQUAD;
  if (!isSquad) text += fmt::format(", level {}", context.getVarInt("level"));
  if (found->isDead) return text + ", dead";
  if (isSquad) return text + fmt::format(", {} strong", context.getVarInt("num"));
  const double most = context.getVarFloat64("max_hp");
  return most > 0 ? text + fmt::format(", {:.0f}/{:.0f}", context.getVarFloat64("cur_hp"), most) : text;
}

Ref<Node> BattleWorld::GetEntityShow(BattleEntity entity) const {
  const Entity* found = Find(entity);
  return found ? found->show : Ref<Node>();
}

// ---- The battle in its scene ----

ScriptGameBattle::ScriptGameBattle() : SceneGame(ENUM_GAME_DEF::GAME_BATTLE) {}

void ScriptGameBattle::ConnectEnergyBar(BattleEntity entity, const Ref<Node>& bar, int mode) {
  if (!world_->Find(entity)) return;
  auto& connected = world_->entities_[entity - 1];
  // The width at this moment is taken as that of a full bar, so a bar has to be connected before
  // it is shortened.
  connected.energyBars.emplace_back(bar.weak(), bar->getContentSize().width);
  const BattleContext values(connected.vars);
  const bool isInHud = mode == 0;
  // Only mode 0 shows the present energy at once; in other modes the bar waits for an event that
  // carries cur_energy.
  if (isInHud && values.getVarFloat64("max_energy") > 0) ShowEnergy(values, bar, bar->getContentSize().width);
}

void ScriptGameBattle::ConnectNewEntities() {
  // The count is read anew each time, so entities added by the callbacks are connected in the same
  // run. connected_ goes up before the script is told, so no entity is announced twice.
  while (connected_ < world_->CountEntities()) {
    const BattleEntity entity = ++connected_;
    const auto& connected = world_->entities_[entity - 1];
    host::Tell("connect entity", callbackOnEntityConnect, entity, connected.show, BattleContext(connected.vars));
    // Sent after the script's callback, so that listeners attached there still hear "on_create".
    world_->Send(entity, "on_create");
  }
}

void ScriptGameBattle::Begin() {
  // The script prepares itself before it is told of the first entities.
  host::Tell("initialize battle", callbackOnInitialize);
  ConnectNewEntities();
  // A replay waits for nobody to start it.
  if (world_->isReplay_) Pause(false);
}

void ScriptGameBattle::Step(double delta) {
  world_->Step(delta);
  // Entities that appeared in this step are connected before the frame callback, which can
  // therefore count on knowing them.
  ConnectNewEntities();
  host::Tell("frame of the battle", callbackOnUpdate, delta);
}

void ScriptGameBattle::Release() {
  // Later calls do nothing, so the script hears of its release once.
  if (std::exchange(released_, true)) return;
  host::Tell("release battle", callbackOnRelease);
  world_->over_ = true;  // whoever runs it may tell its end later
  // Cleared only after the release callback, which still finds its listeners in place. Dropping
  // them also frees whatever they have captured.
  world_->listeners_.clear();
  world_->inputHandler_ = nullptr;
  for (auto& entity : world_->entities_) entity.listeners.clear();
}

Ref<ScriptGameBattle> host::GetBattle() {
  const auto scene = SceneManager.GetCurScene();
  // Without a current scene the result is an empty reference, so callers have to test it.
  return scene ? RefCast<ScriptGameBattle>(scene->GetGame()) : Ref<ScriptGameBattle>();
}
