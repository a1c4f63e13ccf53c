/*
 * Shows a running battle's entities and takes the battle from its end to the way out.
 * OnEntityConnect builds an entity's displays and attaches a listener, through which OnEntityEvent
 * updates them and passes the event to the HUD's listeners. End moves the phase on from kFight;
 * SendFinish and Leave each wait through Await, and GoOn, called once a frame, looks whether the
 * answer came, failed or is still due. A failed finish leads to a question and a new attempt, an
 * answered one to showResult. A battle without a finish request skips the sending and relies on
 * its level to end it.
 */
#include "game/battle/game_battle.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "game/battle/battle_loading.h"
#include "game/battle/data_battle.h"
#include "game/common/cache.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/logger.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/texture_pool.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/heroes/data_hero.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "game/player/player_icons.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/enums.h"
#include "host/place.h"
#include "host/platform.h"
#include "host/scheduler.h"
#include "host/ui/window.h"

using namespace GAME_ENTITY_TYPE;
using GAME_ENTITY_TEAM::GAME_ENTITY_TEAM_ENEMY;
using GAME_ENTITY_TEAM::GAME_ENTITY_TEAM_PLAYER;

// What hangs over an entity, and what was settled when it connected.
struct GameBattle::Displays {
  void ShowEnergy(double share) const;
  void ShowEffects(const BattleContext& context, bool isOn) const;

  BattleEntity entity = 0;
  std::int64_t kind = 0, team = 0;
  // Read once when the entity connects, so a changed setting reaches just those that connect
  // later.
  bool showsUnitHealth = true;
  Ref<Node> bar, health, energy;  // empty when the entity isn't shown; squads and their like have no health
  // The full sizes. Bars are scaled from these, as scaling from the present width would shrink
  // them further with each update.
  Size healthSize, energySize;
  std::array<Ref<Node>, 3> effects;  // in front of, behind and below a hero whose energy is full
  Ref<Node> progress;                // of a building that summons
  Ref<HeroDebugOverlay::Entity> debug;
};

namespace {

constexpr double kProgressWidth = 173, kProgressHeight = 28;

// Of a battle that has been left: no window opens for its result, but what the windows would book is booked.
void BookResult(const std::function<void(const BattleOutcome&)>& showResult, const BattleOutcome& outcome) {
  const host::PlaceScope left(host::Place{});
  if (showResult) showResult(outcome);
}

// ---- Places on an entity ----

Point MiddleOf(const Ref<Node>& node) {
  // The box is in world coordinates, while children are placed in the node's own, hence the
  // conversion.
  const Rect box = node->GetWorldBoundingBox();
  return node->convertToNodeSpace({box.x + box.width / 2, box.y + box.height / 2});
}

Point FootOf(const Ref<Node>& node) {
  const Rect box = node->GetWorldBoundingBox();
  return node->convertToNodeSpace({box.x + box.width / 2, box.y});
}

// A display that the node carries already stays as it is.
Ref<Node> FindOrAdd(const Ref<Node>& node, const char* name, const std::string& file, int zOrder, const Point& place) {
  if (const auto child = node->getChildByName(name)) return child;
  const auto child = YXAnimNode::createNodeFromFile(file);
  child->setName(name);
  child->setVisible(false);
  child->setPosition(place);
  node->addChild(child, zOrder);
  return child;
}

Ref<Node> AddHealthBar(const Ref<Node>& show) {
  const auto& rows = TD.getTable("ct_animation_data").rowsStr("animation", show->getFile());
  Point place = MiddleOf(show);
  // The row moves the bar up or down from the middle of the model; a model without a row keeps it
  // there.
  if (!rows.empty()) place.y += rows.front()->doubleValue("top_point_y");
  return FindOrAdd(show, "barNode", "battle_health_bar.ani", 100, place);
}

std::array<Ref<Node>, 3> AddHeroEffects(const Ref<Node>& show, bool isArmour, bool isEnemy) {
  struct Effect {
    const char* name;
    int zOrder;
    const char *ownArmour, *own, *enemyArmour, *enemy;
  };
  constexpr Effect kEffects[] = {
      {"frontEffect", 1000, "eff_tanketexiaofront.ani", "eff_shibingtexiaofront.ani", "eff_tanketexiaofront_army.ani",
       "eff_shibingtexiaofront_enemy.ani"},
      {"backEffect", 0, "eff_tanketexiaoback.ani", "eff_shibingtexiaoback.ani", "eff_tanketexiaoback_army.ani",
       "eff_shibingtexiaoback_enemy.ani"},
      {"bottomEffect", -1, "eff_tanketexiaobottom.ani", "eff_tanketexiaobottom.ani", "eff_tanketexiaobottom_army.ani",
       "eff_tanketexiaobottom_army.ani"},
  };
  std::array<Ref<Node>, 3> effects;
  std::ranges::transform(kEffects, effects.begin(), [&](const Effect& effect) {
    // Picks by side and armour; the bottom effect differs by side alone, as both of its columns
    // for a side name the same file.
    const char* file =
        isEnemy ? (isArmour ? effect.enemyArmour : effect.enemy) : (isArmour ? effect.ownArmour : effect.own);
    return FindOrAdd(show, effect.name, file, effect.zOrder, MiddleOf(show));
  });
  return effects;
}

// ---- Buildings that summon troops ----

bool IsSummoning(const BattleContext& context) {
  constexpr std::int64_t kFirst = 1024, kSecond = 1026, kStation = 1044;
  const std::int64_t model = context.getVarInt("model_id");
  // 1024 and 1026 summon by their model alone; 1044 needs the army index 401 as well, and any
  // other model fails here.
  if (model != kStation) return model == kFirst || model == kSecond;
  return GetEntityId(model) + "_" + std::to_string(context.getVarInt("stationArmyIndex")) == "build_1044_401";
}

Ref<Node> AddProgress(const Ref<Node>& show, const BattleContext& context) {
  // An existing display is returned before the model is looked at, so a building that connects
  // again isn't set up twice.
  if (const auto progress = show->getChildByName("progressNode")) return progress;
  if (!IsSummoning(context)) return {};
  const auto progress = FindOrAdd(show, "progressNode", "ui_jianzhujiesuan.ani", 1000, FootOf(show));
  progress->playAnimation("jianzaoshengji1");
  progress->setSkin("F1");
  progress->At("progressBar_1")->setContentSize({0, kProgressHeight});
  const auto troop =
      DataArmy.GetArmyCountryData(context.getVarInt("call_model"), static_cast<int>(context.getVarInt("nation")));
  if (troop) {
    const std::string& icon = troop->strValue("icon");
    CommanderTexPool.LoadTextureFromFrame(icon);
    DataLibrary.changeModelSkin(progress->At("icon/tex"), icon, "");
  }
  return progress;
}

// ---- Energy ----

// A hero whose skill is fired by the player shows his energy in the HUD, except in the two arenas.
bool ShowsEnergyInHud(const BattleContext& context) {
  // Depends on gBattleData, so its mode and type must describe the running battle before entities
  // connect.
  const bool isArena =
      gBattleData.battleMode == BattleMode::PVP &&
      (gBattleData.battleType == BattlePvpType::Arena || gBattleData.battleType == BattlePvpType::TopArena);
  return !isArena && context.getVarInt("cast_limit") > 0;
}

// 150 of 100 gives 1, -5 of 100 gives 0, and a whole of 0 gives 0 instead of a division by zero.
double ShareOf(double value, double whole) { return whole > 0 ? std::clamp(value / whole, 0.0, 1.0) : 0; }

void Hide(const Ref<Node>& node) {
  if (node) node->setVisible(false);
}

}  // namespace

void GameBattle::Displays::ShowEnergy(double share) const {
  if (energy) energy->setContentSize({energySize.width * share, energySize.height});
}

void GameBattle::Displays::ShowEffects(const BattleContext& context, bool isOn) const {
  // Entities that aren't shown, and kinds other than heroes, have empty nodes here, which would
  // fail below.
  if (ShowsEnergyInHud(context) || !std::ranges::all_of(effects, [](const auto& node) { return bool(node); })) return;
  for (const auto& effect : effects) effect->setVisible(isOn);
}

GameBattle::GameBattle() {
  constexpr int kUpdateFrame = 267;  // row of ct_battle_config
  const auto nobody = [](BattleEntity, const std::string&, const BattleContext&) {};
  // Gives the listeners a target from the start, so they can be called before a HUD sets its own.
  heroEventListener = squadEventListener = buildEventListener = nobody;
  callbackDoEvent = [this](const Event& event) { return OnDoEvent(event); };
  callbackOnRelease = [this] {
    StopWaiting();
    // The answer has come, but the battle is released before GoOn could show it, so the result is
    // booked now. An answer that comes later is booked by SendFinish's callback.
    if (phase_ == Phase::kSending && isAnswered_) BookResult(showResult, outcome_);
    delref(shared_from_this());
  };
  callbackOnEntityConnect = [this](BattleEntity entity, const Ref<Node>& show, const BattleContext& context) {
    OnEntityConnect(entity, show, context);
  };
  callbackOnUpdate = [this](double) { OnUpdate(); };
  SetUpdateFrame(static_cast<int>(GetBattelCfgNumberById(kUpdateFrame)));
}

BattleEntity GameBattle::GetBuidingEntity(std::int64_t buildId) const { return FindRecord(buildingEntity_, buildId); }

BattleEntity GameBattle::GetEliteEntity(std::int64_t buildId) const {
  const BattleEntity entity = FindRecord(eliteEntity_, buildId);
  logger.debug("the squad of building %lld is entity %d", static_cast<long long>(buildId), entity);
  return entity;
}

void GameBattle::SendBattleIdToCrashReporter(std::int64_t battleId) {
  if (PlatformHelper.IsPhone()) CrashReporter.setUserValue("last_battle_id", std::to_string(battleId));
}

// ---- Entities ----

void GameBattle::OnEntityConnect(BattleEntity entity, const Ref<Node>& show, const BattleContext& context) {
  gameworld = GetWorld();
  Displays displays{.entity = entity, .kind = context.getVarInt("entity_type"), .team = context.getVarInt("team_id")};
  displays.showsUnitHealth = PreferencesStore.getBoolForKey("game_show_units_hp", true);
  const bool isEnemy = displays.team == GAME_ENTITY_TEAM_ENEMY;
  if (show) {
    displays.bar = AddHealthBar(show);
    if (displays.kind == GAME_ENTITY_HERO) {
      displays.effects = AddHeroEffects(show, context.getVarInt("is_armor") == 1, isEnemy);
    }
    if (displays.kind == GAME_ENTITY_BUILDING) displays.progress = AddProgress(show, context);
  }
  const auto showKind = [&](const char* animation, const char* health) {
    if (!displays.bar) return;
    displays.bar->playAnimation(animation);
    displays.health = displays.bar->At(health);
    displays.healthSize = displays.health->getContentSize();
  };
  const std::int64_t buildId = context.getVarInt("build_id");
  const bool isValid = gameworld->isEntityValid(entity);

  switch (displays.kind) {
    case GAME_ENTITY_BUILDING: {
      const std::int64_t subType = context.getVarInt("sub_type");
      // Leaves before the listener is attached: such buildings get no health display, pass no
      // events on from here and can't be found by build id.
      if (subType == ENUM_BUILDING_SUBTYPE::EBS_SCENE || subType == ENUM_BUILDING_SUBTYPE::EBS_REMOVABLE) return;
      if (isValid) buildingEntity_[buildId] = entity;
      showKind("build", "hpbar_build");
      if (displays.bar) displays.bar->setSkin(displays.team == GAME_ENTITY_TEAM_PLAYER ? "green" : "red");
      break;
    }
    case GAME_ENTITY_HERO:
      showKind("hero_battle", "hpbar_hero_battle");
      if (!displays.bar) break;
      displays.bar->At("hero_head/lv_label")->setString(tr("loc_hero_level", {context.getVarInt("level")}));
      UpdatePlayerHeadAndFrame(displays.bar->At("hero_head"), context.getVarInt("model_id"), 0, "world_chat");
      displays.bar->setVisible(true);
      displays.energy = displays.bar->At("energy_progress_bar");
      displays.energySize = displays.energy->getContentSize();
      ConnectEnergyBar(entity, displays.energy, 1);
      break;
    case GAME_ENTITY_UNIT: showKind("soldier", "hpbar_soldier"); break;
    case GAME_ENTITY_SQUAD:
      // Squads get no health display, and those of the player aren't kept, so GetEliteEntity finds
      // enemy squads alone.
      if (isValid && isEnemy) eliteEntity_[buildId] = entity;
      break;
    default: break;
  }
  if (displays.health) {
    displays.debug = debug_.Attach(entity, displays.kind == GAME_ENTITY_HERO, displays.bar, displays.health, context);
  }
  // The listener holds its own copy of displays. The nodes stay shared, but a field changed later
  // elsewhere wouldn't reach it.
  gameworld->attachListenerEntity(entity, [this, displays](const std::string& event, const BattleContext& values) {
    OnEntityEvent(displays, event, values);
  });
}

void GameBattle::OnEntityEvent(const Displays& displays, const std::string& event, const BattleContext& context) {
  const bool isHero = displays.kind == GAME_ENTITY_HERO, isBuilding = displays.kind == GAME_ENTITY_BUILDING;
  if (event == "on_create") {
    UpdateHealth(displays, context);
    if (isHero && !ShowsEnergyInHud(context)) {
      displays.ShowEnergy(ShareOf(context.getVarFloat("cur_energy"), context.getVarFloat("max_energy")));
    }
  } else if (event == "on_hp_changed") {
    UpdateHealth(displays, context);
    // Must follow UpdateHealth, which has just made the bar of a hurt unit visible.
    if (displays.kind == GAME_ENTITY_UNIT && !displays.showsUnitHealth) Hide(displays.bar);
  } else if (event == "on_damaged") {
    debug_.NoteDamage(displays.debug, gameworld, context);
  } else if (event == "on_dead") {
    Hide(displays.bar);
    if (isHero) displays.ShowEffects(context, false);
    if (isBuilding) {
      openTimer_ = false;
      Hide(displays.progress);
    }
  } else if (event == "show_progress" && isBuilding) {
    openTimer_ = true;
    if (displays.progress) displays.progress->setVisible(true);
    progress_[context.getVarInt("build_id")] = {displays.progress, context.getVarInt("cast_time")};
  } else if (event == "on_energy_full" && isHero) {
    displays.ShowEffects(context, true);
  } else if (event == "on_use_primary_skill" && isHero) {
    // With a cast_limit of 2, a cast_count of 2 empties the bar and one of 3 leaves it as it is.
    if (context.getVarInt("cast_limit") >= context.getVarInt("cast_count")) displays.ShowEnergy(0);
    displays.ShowEffects(context, false);
  } else {
    debug_.ShowStatus(displays.debug, event, context);
  }

  EntityListener listener;  // a copy: a HUD may replace its listener while it runs
  if (isBuilding) listener = buildEventListener;
  if (isHero) listener = heroEventListener;
  if (displays.kind == GAME_ENTITY_SQUAD) listener = squadEventListener;
  if (listener) listener(displays.entity, event, context);
}

void GameBattle::UpdateHealth(const Displays& displays, const BattleContext& context) {
  if (!displays.health) return;
  const double current = context.getVarFloat64("cur_hp"), most = context.getVarFloat64("max_hp");
  // Shows but doesn't hide: a bar that appeared for a hurt entity stays when it is healed to the
  // full.
  if (current < most) displays.bar->setVisible(true);
  displays.bar->setSkin(displays.team == GAME_ENTITY_TEAM_ENEMY ? "red" : "green");
  // 50 of 200 points on a bar 80 wide make it 20 wide.
  displays.health->setContentSize({displays.healthSize.width * ShareOf(current, most), displays.healthSize.height});
  debug_.ShowHealth(displays.debug, context);
}

// ---- Frames ----

void GameBattle::OnUpdate() {
  GoOn();
  if (openTimer_) UpdateBuildProgress();
  debug_.Update(gameworld);
}

void GameBattle::UpdateBuildProgress() {
  constexpr std::int64_t kInterval = 500;  // ms
  // Redraws at most twice a second by the server's clock; the progress itself counts the world's
  // elapsed ticks.
  if (MillisecondsSince(lastUpdateTime_) < kInterval) return;
  lastUpdateTime_ = ServerMilliseconds();
  const std::int64_t tick = GetWorld()->elapsed();
  for (auto& [buildId, progress] : progress_) {
    if (!progress.proNode) continue;
    if (progress.startTicks < 0) progress.startTicks = tick;
    double width = 0;
    // With a start of 1000 and cdTicks of 3000, tick 2500 gives half of 173, floored to 86; 4000
    // still gives the full width, and 4001 begins the next round at 0.
    if (tick - progress.startTicks > progress.cdTicks) {
      progress.startTicks = tick;
    } else {
      width =
          std::floor(kProgressWidth *
                     ShareOf(static_cast<double>(tick - progress.startTicks), static_cast<double>(progress.cdTicks)));
    }
    progress.proNode->At("progressBar_1")->setContentSize({width, kProgressHeight});
  }
}

// ---- The end, and the way out ----

void GameBattle::End(const BattleOutcome& outcome) {
  // The first end counts. Both branches leave kFight, so a second call can't send again or
  // overwrite the outcome.
  if (phase_ != Phase::kFight) return;
  outcome_ = outcome;
  if (finish) {
    // Halts the world while the answer is awaited; the outcome was already taken.
    GetWorld()->pause(true);
    SendFinish();
  } else {
    phase_ = Phase::kOver;
    EndWithoutLevel();
  }
  PostEvent(EVENT_TYPE::e_event_type_close_confirm_dialog);  // the question whether to give up is settled
}

// For levels that don't end their battle themselves.
void GameBattle::EndWithoutLevel() {
  constexpr double kPatience = 10;  // seconds
  host::timers.Once(kPatience, [this, weak = weak_from_this()] {
    // Ten seconds on, the battle may be gone or another may run; then there is nothing to end.
    const Ref<ScriptGameBattle> battle = weak;
    if (!battle || battle != host::GetBattle()) return;
    if (IsInAction() || IsInDialog()) return EndWithoutLevel();  // the level still has something to say
    PostEvent(EVENT_TYPE::e_event_trigger_action_do_battle_end);
  });
}

void GameBattle::AskToQuit(std::function<void()> giveUp) {
  // After the fight no question is asked: a battle with a finish request leaves at once, one
  // without tells its level to end. During the fight, one without can't be given up.
  if (phase_ != Phase::kFight) {
    if (finish) return Leave();
    return PostEvent(EVENT_TYPE::e_event_trigger_action_do_battle_end);
  }
  if (!finish) return WarnKey("loc_battle_no_retreat");
  OpenWindow(ConfirmDialogParam{
      .title = tr("loc_title_tips"),
      .content = tr("loc_commander_battle_quit_warning2"),
      .buttons = {tr("loc_confirm"), tr("loc_cancel")},
      .onOK = std::move(giveUp),
      .onEvent = CloseWithQuestion});
}

void GameBattle::Leave(const BattleBackParam& param) {
  // Keeps a second press from starting another request while one is awaited or a scene is
  // changing.
  if (isWaiting_ || SceneManager.IsSwitching()) return;
  // The server may have granted the reward in an answer that was lost. Asked again, it doesn't grant another.
  if (std::exchange(isUnheard_, false)) {
    RequestSyncBackpack();
    RequestSyncHeroData();
  }
  backParam_ = param;
  // Await sets the phase before the request goes out. If the answer isn't there at once, OnUpdate
  // goes on with it in a later frame.
  AskForWayBack(back.scene, Await(Phase::kLeaving));
  if (isAnswered_) GoOn();  // the way to the city needs no request
}

void GameBattle::SendFinish() {
  // showResult and the outcome are copied, since the battle may be gone when the answer comes; the
  // result is then booked without its members. Await runs while the arguments are made, so even an
  // immediate answer finds the phase set.
  finish(outcome_, [answered = Await(Phase::kSending), weak = weak_from_this(), show = showResult, outcome = outcome_] {
    answered();
    const Ref<ScriptGameBattle> battle = weak;
    if (!battle || battle != host::GetBattle()) BookResult(show, outcome);
  });
}

// Calling the returned function is the answer that GoOn waits for. When nothing is left that could call it, there won't
// be one: the request was refused, went unanswered, couldn't be read, or was never sent.
std::function<void()> GameBattle::Await(Phase phase) {
  phase_ = phase;
  isWaiting_ = true;
  // An answer to an earlier attempt mustn't count for this one.
  isAnswered_ = false;
  isCovered_ = phase == Phase::kLeaving;  // a result's request covers the screen where it wants to
  if (isCovered_) GlobleFunc.AddWindowLoding();
  // Holds the battle weakly, so a late answer neither keeps it alive nor writes into a destroyed
  // one.
  return answer_.Hold([this, weak = weak_from_this()] {
    if (const Ref<ScriptGameBattle> battle = weak) isAnswered_ = true;
  });
}

void GameBattle::StopWaiting() {
  isWaiting_ = false;
  // The exchange makes a second call harmless: one cover is removed for the one that Await added.
  if (std::exchange(isCovered_, false)) GlobleFunc.RemoveWindowLoding();
}

// Once a frame: the answer may come while another scene is loading, and that loading may still fail.
void GameBattle::GoOn() {
  // As long as someone holds the function from Await, an answer may still come. Once it is let go,
  // isAnswered_ tells success from failure.
  if (SceneManager.IsSwitching() || (isWaiting_ && answer_.IsBusy())) return;
  StopWaiting();
  switch (phase_) {
    case Phase::kSending:
      if (!isAnswered_) return AskToSendAgain();
      // Set before showResult runs, as that may call Leave, whose phase would otherwise be
      // overwritten.
      phase_ = Phase::kOver;
      if (showResult) showResult(outcome_);
      break;
    case Phase::kQuestion:
      // The window went away without a choice that moved the phase on; the result is still
      // unanswered, so the question is put again.
      if (const Ref<WindowBase> question = question_; !question || !question->IsOpen()) AskToSendAgain();
      break;
    case Phase::kLeaving:
      phase_ = Phase::kOver;
      // Without an answer the scene is dropped and the event kept, so the way back doesn't count
      // on what the request should have brought.
      TakeWayBack(isAnswered_ ? back : WayBack{.event = back.event}, backParam_);
      break;
    case Phase::kFight:
    case Phase::kOver:
      // The flag is used up either way. Where a finish request exists, a level's end after the
      // fight is ignored, because the result leads out instead.
      if (std::exchange(isLevelOver_, false) && (phase_ == Phase::kFight || !finish)) {
        back = {};
        Leave();
      }
      break;
  }
}

void GameBattle::AskToSendAgain() {
  phase_ = Phase::kQuestion;
  // Remembered until Leave, even if a later attempt succeeds, and makes it synchronise backpack
  // and heroes.
  isUnheard_ = true;
  ConfirmDialogParam question;
  question.title = tr("loc_title_tips");
  question.content = tr("loc_battle_result_not_sent");
  question.buttons = {tr("loc_battle_send_again"), tr("loc_battle_leave")};
  question.hasOnlyButtons = true;
  const auto whileHere = [this](auto step) {
    return [this, step, weak = weak_from_this()] {
      // A press counts while this battle is the current one and the question stands. Sending again
      // moves the phase on, so a second press does nothing.
      const Ref<ScriptGameBattle> battle = weak;
      if (battle && battle == host::GetBattle() && phase_ == Phase::kQuestion) step();
    };
  };
  question.onOK = whileHere([this] { SendFinish(); });
  question.onCancel = whileHere([this] { Leave(); });
  question_ = OpenWindow(kLastingConfirmWindow, WindowParam(std::move(question))).weak();
}
