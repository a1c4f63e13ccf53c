// The HUD of battles of heroes alone: a challenge in the hero arena, or the hero trial of the expedition. The world
// decides the battle; here the player sees how it stands, and fires the skills of his heroes.
#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <utility>
#include <vector>

#include "game/arena/data_hero_arena.h"
#include "game/battle/battle_loading.h"
#include "game/battle/data_battle.h"
#include "game/battle/game_battle.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/player_text.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/common/rounding.h"
#include "game/common/safe_area.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/texture_pool.h"
#include "game/common/utils.h"
#include "game/expedition/data_expedition.h"
#include "game/guide/scenes.h"
#include "game/heroes/data_embattle.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/player/player_icons.h"
#include "game/player/services.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/enemy_city.h"
#include "host/data/player.h"
#include "host/net/codec.h"
#include "host/platform.h"

using GAME_ENTITY_TEAM::GAME_ENTITY_TEAM_ENEMY;
using GAME_ENTITY_TEAM::GAME_ENTITY_TEAM_PLAYER;

namespace {

// Own heroes past the fifth get no card, though their health still counts in the side's total.
constexpr int kCards = 5, kStars = 3;
// The widths the bars have at a share of 1.
constexpr double kEnergyWidth = 77, kHealthWidth = 46, kTotalWidth = 138;

// The order matters: ChangeSlotStatus uses these values as indices into its table of looks.
enum CardState { kNormal, kCharged, kCast, kDead };

struct Card {
  Ref<Node> node;
  std::int64_t buildId = 0;  // by which the battle's world knows him
  bool isAuto = false;       // his skill fires by itself
  CardState state = kNormal;
};

// A side's health, by model.
struct Side {
  // The layout group at the top of the screen that shows this side's total.
  const char* header;
  std::map<std::int64_t, double> health = {};
  // The sum of the health the heroes start with. It stays fixed during the battle, as the whole
  // against which the current sum is measured.
  double most = 0;
};

// The window can open before there is a battle: game_ and config_ stay empty until
// e_event_game_init arrives and InitGameData fills them. From then on the world's events drive the
// cards, the bars and the clock, while clicks go back into the world. Whatever ends the fight goes
// through Finish, which lets only the first outcome through.
class WindowHeroArenaBattleHud : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    LoadLayout("ui_battlefield_arena.ani");
    root->playAnimation("enter");
    constexpr std::pair<const char*, Point> kGroups[] = {
        {"left_top", {0, 1}},  {"left_center", {0, 0.5}}, {"center_top", {0.5, 1}},
        {"right_top", {1, 1}}, {"left_bottom", {0, 0}},   {"right_bottom", {1, 0}}};
    for (const auto& [group, share] : kGroups) PlaceInSafeArea(root->At(group), share);
    SetButtonText(ButtonAt(root, "chetui"), tr("loc_commander_battle_quit"));
    SetButtonText(ButtonAt(root, "zidong"), tr("loc_commander_battle_manual"));
    SetButtonText(ButtonAt(root, "jiasu"), "X1");
    PartAt(root, "skip_btn/btn_label")->setString(tr("loc_commander_battle_skip"));
    const Ref<Node> record = PartAt(root, "record_anim/record_label");
    record->setPositionY(record->getPosition().y - 50);
    PartAt(root, "record_anim")->setVisible(true);
    PartAt(root, "countdown_anim/odds_label")->setString("");
    PartAt(root, "countdown_anim/desc_label")->setString("");
    root->OnClick([this](const Ref<Node>& button) { OnClicked(*button); });
    // This may run before the battle exists. isCounting_ guards it, since InitGameData sets that
    // flag only after game_ and config_ are there.
    callbackOnUpdate = [this](double) {
      if (isCounting_) RefreshCountDownTime();
    };
  }

  void OnOpenWindow(const WindowParam&) override {
    if (!gBattleData.isNewBattle) OpenAgeWarningView();
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_game_init: InitGameData(); break;
      case EVENT_TYPE::e_event_trigger_action_show_battle_ui: root->setVisible(true); break;
      case EVENT_TYPE::e_event_trigger_action_hide_battle_ui: root->setVisible(false); break;
      case EVENT_TYPE::e_event_trigger_action_set_battle_to_guide_mode: root->At("right_top")->setVisible(false); break;
      case EVENT_TYPE::e_event_trigger_action_set_battle_ui_skill_can_use:
        if (const auto* trigger = event.As<event_trigger_action_set_battle_ui_skill_can_use>()) {
          // The flag blocks only the firing of skills in PressHero; the other buttons go on
          // working.
          canPressSkill_ = trigger->m_bCanUse;
        }
        break;
      case EVENT_TYPE::e_event_switch_recorder_mode: SwitchRecorderView(); break;
    }
    return true;
  }

  // The back key leads out of the battle, not out of its HUD.
  bool AnswersBackKey() const override { return true; }
  // Nothing closes here: the player is asked first, and if he agrees the battle ends as a defeat
  // with no stars.
  void GoBack() override { AskToQuit(); }

  // Stops the frame callback from reading the world's clock once the window is closed.
  void OnClose() override { isCounting_ = false; }

 private:
  bool IsTrial() const { return config_->pvpType == BattlePvpType::Expedition_Hero; }
  // The pointer leads into cards_, so it must not be kept across ShowFighters, which rebuilds the
  // list. A number outside 1 to Count() gives null; callers that don't test for that must pass a
  // number known to have a card.
  Card* FindCard(int number) {  // from 1
    return number >= 1 && number <= Count() ? &cards_[number - 1] : nullptr;
  }
  int Count() const { return static_cast<int>(cards_.size()); }

  // The order is strict: game_ and config_ come first because the steps below read them, the cards
  // must exist before the entities are matched to them, and UpdateUI has to choose timeLabel_
  // before RefreshCountDownTime writes to it.
  void InitGameData() {
    const auto game = RefCast<GameBattle>(GetCurGame());
    if (!game || !game->initConfig || gBattleData.isNewBattle) return;
    game_ = game;
    config_ = game->initConfig;
    const double multiplier = GetBattelCfgNumberById(BattleCfg::kUpdateMultiplier);
    // The world counts in ticks. A multiplier of 4 gives 60 / 4 = 15 ticks a second; one of 100
    // would be cut to 0 and is raised to 1, because the clock divides by this number. Zero or a
    // negative multiplier falls back to 60.
    ticksPerSecond_ = multiplier > 0 ? std::max(static_cast<std::int64_t>(60 / multiplier), std::int64_t{1}) : 60;
    ShowFighters();
    isPreparing_ = isCounting_ = true;
    lastUpdateTime_ = -1;
    // Taken before the fight begins, this stands for the full length of the battle. The clock
    // treats the same counter as time that is left, and WinStars subtracts the one from the other.
    battleSeconds_ = game_->GetWorld()->elapsed_battle_phase() / ticksPerSecond_;
    UpdateUI();
    RefreshCountDownTime();
    ShowAuto();
    game_->GetWorld()->attachListenerBattle(
        WhileOpen([this](const std::string& event, const BattleContext&) { OnBattleEvent(event); }));
    AttachListenerEntity();
    UploadInputs();
  }

  // ---- Who fights ----

  void ShowFighters() {
    cards_.clear();
    own_ = {.header = "left_top"};
    rival_ = {.header = "right_top"};
    for (const BattleEntityRecord& entity : config_->defender_heroes) {
      const BattleEntityVars& hero = entity.vars;
      const bool isOwn = hero.heroType == "Attacker";
      Side& side = isOwn ? own_ : rival_;
      side.most += hero.hp;
      side.health[hero.model_id] = hero.hp;
      // The health was added above, before this limit, so a sixth own hero is missing only from
      // the cards.
      if (isOwn && Count() < kCards) AddCard(hero);
    }
    // The skin arranges the row for the number of cards, as "hero3" for three heroes.
    GroupAt(root, "hero")->setSkin("hero" + ToText(Count()));
    for (int i = 1; i <= kCards; ++i) PartAt(root, "army" + ToText(i))->setVisible(false);
    UpdateTotalHpPercent(own_);
    UpdateTotalHpPercent(rival_);
  }

  void AddCard(const BattleEntityVars& hero) {
    // The number the card will have once it is pushed. ChangeSlotStatus at the end looks the card
    // up by it, so the push has to come before that call.
    const int number = Count() + 1;
    const Ref<Node> node = FaceAt(root, "hero", number);
    // A cast limit of -1 marks a hero who casts by himself; PressHero doesn't try to fire his
    // skill.
    cards_.push_back({.node = node, .buildId = hero.build_id, .isAuto = hero.cast_limit == -1});
    ShowBar(node->At("hp_bar"), kHealthWidth, 1);
    // Only a positive cast limit starts with a full bar; 0 and -1 start with an empty one.
    ShowBar(node->At("energy_anim/energy_bar"), kEnergyWidth, hero.cast_limit > 0 ? 1 : 0);
    const Ref<Node> level = node->At("lv_label");
    level->setString(tr("loc_hero_level", {hero.level}));
    level->setTextColor(0xffffffff);
    if (const auto model = GetHeroCfgById(hero.model_id)) {
      CommanderTexPool.ShowFrame(node->At("hero_icon"), model->strValue("battle_head_icon"));
    }
    // Fires when the cast has played to its end, and takes the card out of the cast look. The
    // callback keeps the number and not a reference, as cards_ may move its elements while it
    // grows.
    node->OnAnimationEnd("cast", [this, number] { EndCast(number); });
    ChangeSlotStatus(number, kNormal);
  }

  void UpdateTotalHpPercent(const Side& side) const {
    // A side without health would mean a division by zero, so its label and bar are left as they
    // are.
    if (side.most <= 0) return;
    double health = 0;
    // The whole side is summed anew after a change. With three heroes of 100 and one of them down
    // to 50, the share is 250 / 300, or about 0.83.
    for (const auto& [model, left] : side.health) health += left;
    const double share = GetShare(health, side.most);
    const Ref<Node> header = root->At(side.header);
    header->At("hp_label")->setString(ToText(PercentDown(share)) + "%");
    ShowBar(header->At("hp_bar"), kTotalWidth, share);
  }

  // ---- The header ----

  void UpdateUI() {
    root->setSkin(IsTrial() ? "expedition" : "arena");
    // The trial has its clock inside the countdown group, next to the stars, and the arena has one
    // of its own. RefreshCountDownTime writes only to the one chosen here.
    timeLabel_ = PartAt(root, IsTrial() ? "countdown_anim/time_label" : "time_label");
    for (int star = 1; star <= kStars; ++star)
      PartAt(root, "countdown_anim/star" + ToText(star))->playAnimation("empty");
    if (IsTrial()) {
      PartAt(root, "countdown_anim")->playAnimation("show");
      ShowStarGoals();
    }
    // Battles start at double speed; this also replaces the "X1" that InitUI put on the button.
    SetSpeed(2);
    UpdateHeadInfo();
  }

  void UpdateHeadInfo() const {
    const int nation = DataPlayer.GetNationType();
    ShowPlayer("left_top", gPlayerData.useHead.cfgId, gPlayerData.useFrame.cfgId, nation,
               tr("loc_hero_level", {DataPlayer.GetPlayerLevel()}) + " " + GetOwnName());
    root->At("left_top/nation_anim")->setSkin(GetNationName(nation));
    if (IsTrial()) {
      ShowTrialRival();
    } else {
      ShowArenaRival();
    }
  }

  void ShowPlayer(const char* header, std::int64_t head, std::int64_t frame, int nation,
                  const std::string& name) const {
    UpdatePlayerHeadAndFrame(root->At(header)->At("player_head_anim"), head, frame, "", nation);
    root->At(header)->At("name_label")->setString(name);
  }

  void ShowPowers(std::int64_t own, std::int64_t rival) const {
    root->At("left_top/fight_label")->setString(tr("loc_player_ce", {own}));
    root->At("right_top/fight_label")->setString(tr("loc_player_ce", {rival}));
  }

  void ShowArenaRival() const {
    const Ref<HeroArenaEntry> entry = gHeroArenaData.rivalData.player;
    // Without a rival's record the whole comparison is left out, the player's own power included,
    // since ShowPowers writes both labels together.
    if (!entry || !entry->player) return;
    const PlayerSimpleRecord& rival = *entry->player;
    ShowPlayer("right_top", rival.headIcon.cfgId, rival.headFrame.cfgId, rival.nation,
               "Lv." + ToText(rival.level) + " " + rival.name);
    root->At("right_top/nation_anim")->setSkin(GetNationName(rival.nation));
    ShowPowers(gEmbattleData.heroArenaAttackFight, rival.power);
  }

  static Ref<ConfigRow> GetTrialLevel() {
    return TD.getTable("ct_expedition_information").row(gExpeditionData.curAttackLevelId);
  }

  void ShowTrialRival() const {
    const Ref<BattleStartReply> start = gExpeditionData.battleData;
    // A rival whose record encodes to no bytes has nothing filled in, and is treated like a
    // missing one.
    if (!start || !start->enemyPlayer || MessageCodec::Encode(*start->enemyPlayer).empty()) return;
    const PlayerSimpleRecord& rival = *start->enemyPlayer;
    const auto level = GetTrialLevel();
    ShowPlayer("right_top", rival.headIcon.cfgId, rival.headFrame.cfgId, rival.nation,
               level ? tr("loc_expedition_level", {level->intValue("order")}) : "");
    if (level) {
      // Has to follow ShowPlayer, which has just put the rival's own head there; the picture of
      // the level replaces it.
      CommanderTexPool.ShowFrame(root->At("right_top/player_head_anim/player_head"), level->strValue("level_head"));
    }
    const auto pass = GetExpeditiontPassDataByType(gExpeditionData.curExpeditionType);
    ShowPowers(gExpeditionData.ownHeroAttackFight, FindRecord(pass->power, gExpeditionData.curAttackLevelId));
  }

  // ---- The stars of the trial ----

  // The seconds that are allowed for three stars, for two and for one.
  static std::vector<std::int64_t> GetStarLimits() {
    std::vector<std::int64_t> limits;
    const auto level = GetTrialLevel();
    if (!level) return limits;
    // The order of the config is kept, as WinStars and ShowStarGoals rely on positions. A goal
    // without a count becomes a limit of 0 seconds.
    for (const ItemCount& goal : level->Parsed("star", SplitItemRewards)) limits.push_back(goal.count.value_or(0));
    return limits;
  }

  void ShowStarGoals() const {
    if (gExpeditionData.curAttackLevelId == 0) return;
    const auto limits = GetStarLimits();
    for (int star = 1; star <= kStars; ++star) {
      const Ref<Node> label = PartAt(root, "countdown_anim/star_label" + ToText(star));
      // The limits run from three stars down to one, the labels from one star up: label 1 shows
      // limits[2], and label 3 shows limits[0]. A label with no limit behind it is hidden.
      const int goal = kStars - star;
      label->setVisible(goal < std::ssize(limits));
      if (goal >= std::ssize(limits)) continue;
      label->setString(tr("loc_expedition_star_goal_hero", {star}) + tr("loc_expedition_star_time", {limits[goal]}));
    }
  }

  // Counts the stars of a won trial, plays them and reports them to the server. Without a current
  // level it does nothing and returns 0.
  int WinStars() {
    if (gExpeditionData.curAttackLevelId == 0) return 0;
    const auto limits = GetStarLimits();
    // The remaining time is the one last put on the clock, so it can be up to about a second old.
    const std::int64_t spent = battleSeconds_ - remainingSeconds_;
    int stars = 0;
    // With limits of 60, 120 and 180, a battle of 300 seconds won with 210 left took 90, which is
    // over 60 but within 120: two stars. The last limit isn't tested, so a slower win still earns
    // one star. If the level doesn't have exactly three limits, the win counts none.
    if (std::ssize(limits) == kStars) stars = spent <= limits[0] ? 3 : spent <= limits[1] ? 2 : 1;
    for (int star = 1; star <= stars; ++star) {
      const Ref<Node> node = PartAt(root, "countdown_anim/star" + ToText(star));
      node->playAnimation("star");
      node->At("star_label")->setString(tr("loc_battle_star_" + ToText(star)));
      SoundManager.PlayEffect(ENUM_SOUND_INDEX::sound_battle_get_star);
    }
    RequestSyncBattleStarToServer(stars);
    return stars;
  }

  // ---- The course of the battle ----

  void RefreshCountDownTime() {
    constexpr std::int64_t kInterval = 1000;  // ms
    const std::int64_t now = ServerMilliseconds();
    if (lastUpdateTime_ >= 0 && MillisecondsSince(lastUpdateTime_) < kInterval) return;
    lastUpdateTime_ = now;
    const auto world = game_->GetWorld();
    // Whole seconds, with the fraction dropped: 1000 ticks at 15 a second are 66 seconds, shown as
    // "1:06".
    remainingSeconds_ =
        (isPreparing_ ? world->elapsed_prepare_phase() : world->elapsed_battle_phase()) / ticksPerSecond_;
    timeLabel_->setString(fmt::format("{}:{:02}", remainingSeconds_ / 60, remainingSeconds_ % 60));
    // The preparation's clock stops here at zero; on_battle_start sets it going again for the
    // fight itself.
    if (remainingSeconds_ <= 0) isCounting_ = false;
  }

  void OnBattleEvent(const std::string& event) {
    // Finish has a check of its own, but it comes too late for a win: WinStars runs before Finish
    // is entered, and a repeated event would play the stars and send them to the server again.
    if (isDecided_) return;
    if (event == "on_battle_start") {
      isPreparing_ = false;
      isCounting_ = true;
      lastUpdateTime_ = -1;  // a quick victory is measured by the battle's time, not by that of the preparation
      PartAt(root, "countdown_anim")->playAnimation("show");
      RefreshCountDownTime();
    } else if (event == "on_battle_win") {
      // The arena has no time goals, so a win there counts as the full three.
      constexpr int kWon = 3;
      Finish(IsTrial() ? WinStars() : kWon);
    } else if (event == "on_lose_battle" || event == "on_retreat_done") {
      Finish(0);
    }
  }

  // The first end counts: giving up a battle that has already been won doesn't change that.
  void Finish(int stars) {
    // The flag is set before End is called, so that an event raised while the game ends is already
    // ignored.
    if (std::exchange(isDecided_, true)) return;
    isCounting_ = false;
    game_->End({.starNum = stars});
  }

  // ---- The heroes' cards ----

  void ChangeSlotStatus(int number, CardState state) {
    struct Look {
      const char *animation, *skin;
    };
    // One entry for each CardState, in the order of the enum. A new state needs its look at the
    // same position.
    static constexpr Look kLooks[] = {{"idle", "ordinary"}, {"charged", "anger"}, {"cast", "anger"}, {"idle", "die"}};
    // The number must belong to a card, as the result isn't tested. AddCard, EndCast and
    // OnHeroEvent pass only such numbers.
    Card& card = *FindCard(number);
    if (state != kCast) ReleaseCast(number);  // the cast's animation is replaced, and can't report its end
    card.state = state;
    if (state == kCast) {
      // Played once, because its end is what calls EndCast. The other looks loop until the next
      // change of state.
      card.node->playAnimation(kLooks[state].animation);
    } else {
      card.node->playLoop(kLooks[state].animation);
    }
    card.node->setSkin(kLooks[state].skin);
    card.node->At("hp_bar")->setVisible(state != kDead);
    card.node->At("energy_anim")->setVisible(state != kDead);
  }

  void EndCast(int number) {
    ChangeSlotStatus(number, kNormal);
    // Must come after the change of state, which has just set the "ordinary" skin. The card keeps
    // this look until a later event changes it, for example to the charged one when the energy is
    // full.
    FindCard(number)->node->setSkin("not_have");
  }

  // Frees the lock that PressHero sets, so that the next skill can be fired. A change on another
  // hero's card leaves the lock alone.
  void ReleaseCast(int number) {
    if (number != castingCard_) return;
    castingCard_ = 0;
    ButtonAt(FindCard(number)->node, "hero")->setEnabled(true);
  }

  void AttachListenerEntity() {
    const auto world = game_->GetWorld();
    // The rivals cast by themselves from the start. For the player's side ShowAuto decides, by his
    // own setting.
    world->setAICastStrategy(GAME_ENTITY_SIDE::GAME_ENTITY_SIDE_DEFENDER, true);
    const auto entities = world->GetGuardHeroes();
    const auto& heroes = config_->defender_heroes;
    // Entity and record are matched by their position, so both lists must be in the same order.
    // The shorter one sets the end.
    for (std::size_t i = 0; i < std::min(entities.size(), heroes.size()); ++i) {
      const int number =
          heroes[i].side_id == GAME_ENTITY_SIDE::GAME_ENTITY_SIDE_ATTACKER ? FindNumber(heroes[i].vars.build_id) : 0;
      if (number == 0) continue;
      const Ref<Node> bar = FindCard(number)->node->At("energy_anim/energy_bar");
      // Overrides the width AddCard chose: the bar is set to its full width before the game takes
      // it over.
      ShowBar(bar, kEnergyWidth, 1);
      game_->ConnectEnergyBar(entities[i], bar, 0);
    }
    game_->heroEventListener = WhileOpen([this](BattleEntity, const std::string& event, const BattleContext& context) {
      // For the enemy only the health of heroes matters, since his side has a total but no cards.
      // Other events are matched by build id, and those of units without a card are dropped.
      if (context.getVarInt("team_id") == GAME_ENTITY_TEAM_ENEMY) {
        const bool isHero = context.getVarInt("entity_type") == GAME_ENTITY_TYPE::GAME_ENTITY_HERO;
        if (isHero && event == "on_hp_changed") ChangeHealth(rival_, context);
      } else if (const int number = FindNumber(context.getVarInt("build_id"))) {
        OnHeroEvent(number, event, context);
      }
    });
  }

  int FindNumber(std::int64_t buildId) const {  // 0: no card is his
    // The position plus one, so the third card gives 3, in line with FindCard.
    const auto card = std::ranges::find(cards_, buildId, &Card::buildId);
    return card == cards_.end() ? 0 : static_cast<int>(card - cards_.begin()) + 1;
  }

  // Replaces the one hero's value and lets the total be summed again, so an event that arrives
  // twice does no harm.
  void ChangeHealth(Side& side, const BattleContext& context) {
    side.health[context.getVarInt("model_id")] = context.getVarFloat64("cur_hp");
    UpdateTotalHpPercent(side);
  }

  void OnHeroEvent(int number, const std::string& event, const BattleContext& context) {
    const Card& card = *FindCard(number);
    // Handled before the test for a dead hero, so that a health change reported after his death
    // still reaches the bar and the side's total.
    if (event == "on_hp_changed") {
      ShowBar(card.node->At("hp_bar"), kHealthWidth,
              GetShare(context.getVarFloat64("cur_hp"), context.getVarFloat64("max_hp")));
      ChangeHealth(own_, context);
    } else if (card.state == kDead) {
      return;
    } else if (event == "on_energy_full") {
      ShowBar(card.node->At("energy_anim/energy_bar"), kEnergyWidth, 1);
      ChangeSlotStatus(number, kCharged);
    } else if (event == "on_dead") {
      card.node->At("lv_label")->setString(tr("loc_troop_dead"));
      card.node->At("lv_label")->setTextColor(0xff0000ff);
      ChangeSlotStatus(number, kDead);
    } else if (event == "on_use_primary_skill") {
      // Arrives for skills that fire by themselves too, so the card's look doesn't depend on a
      // press. Only a press sets castingCard_.
      ChangeSlotStatus(number, kCast);
      PlaySKillEffect(context.getVarInt("team_id") == GAME_ENTITY_TEAM_PLAYER, context.getVarInt("model_id"));
    }
  }

  void PlaySKillEffect(bool isOwnSide, std::int64_t modelId) {
    const auto model = modelId > 0 ? GetHeroCfgById(modelId) : Ref<ConfigRow>();
    if (!model) return;
    // An entry is created empty on first use and filled below. Later casts of the same model on
    // the same side reuse the banner.
    Ref<Node>& banner = banners_[{isOwnSide, modelId}];
    if (!banner) {
      banner = Node::createNodeFromFile("skill_triggering_hero_battlefield.ani");
      CommanderTexPool.ShowFrame(banner->At("portrait"), model->strValue("portrait"));
      banner->At("skill_label")->setString(Local::GetCommanderSkillName(model->intValue("skill1_id")));
      banner->setSkin(isOwnSide ? "oneself" : "enemy");
      // Own banners stand left of the middle and enemy ones right of it: at a width of 1200 they
      // are at -300 and 300.
      const double quarter = GetSafeAreaSize().width / 4;
      banner->setPosition(isOwnSide ? Point{-quarter, -50} : Point{quarter, 0});
      // The banner owns this callback, so a strong reference in it would keep the banner alive
      // through itself.
      banner->callbackAnimEnd = [weak = banner.weak()](const Ref<Node>&, const std::string&) {
        if (const Ref<Node> ended = weak) ended->setVisible(false);
      };
      root->addChild(banner);
    }
    // The end of the last animation hid the banner, so a reused one must be shown again.
    banner->setVisible(true);
    banner->playAnimation("enter");
  }

  // ---- What the player does ----

  void OnClicked(const Node& button) {
    // The buttons are there before the battle is, and all of their actions need the game.
    if (!game_) return;
    const std::string& type = button.buttonType();
    if (type == "hero") PressHero(GetButtonNumber(button));
    if (type == "zidong") {
      PreferencesStore.setBoolForKey(AutoKey(), !IsAuto());
      ShowAuto();
    }
    if (type == "jiasu") SetSpeed(speed_ == 1 ? 2 : 1);
    if (type == "chetui") AskToQuit();
  }

  // Tries to fire the skill, then announces the press. A dead hero or one who casts by himself
  // skips the attempt and is still announced; a press that is blocked by a trigger, by automatic
  // play or by a running cast ends without a word.
  void PressHero(int number) {
    const Card* card = FindCard(number);
    if (!card) return;
    const bool isInGuide = DataPlayer.IsInGuideStatus();
    if (card->state != kDead && !card->isAuto) {
      constexpr int kSkillStep = 1000;
      if (!canPressSkill_ || IsAuto() || castingCard_ != 0) return;
      if (isInGuide) DataCountRecord.saveGuideStepValue(kSkillStep);
      // The world counts slots from 0, so card 3 is slot 2. The card's charge isn't tested here:
      // the world decides, and its answer says whether the skill was taken.
      const int answer = game_->GetWorld()->triggerHeroSlot(false, number - 1, {0, 0});
      if (answer == GAME_INPUT_RETURN_STATUS::GAME_INPUT_SUCCEED) {
        // Locks the other cards as well until this cast is over. A refused press locks nothing, so
        // the player can try again.
        castingCard_ = number;
        ButtonAt(card->node, "hero")->setEnabled(false);
      }
    }
    if (isInGuide) DataCountRecord.saveGuideStepValue();
    event_trigger_event_army_icon_pressed pressed;
    pressed.m_armyIconIndex = number;
    // Sent even when the world refused the skill. The index counts from 1, like the cards.
    PostEvent(pressed.Make());
  }

  // The setting is kept for each player id, so accounts on one device don't share it. Without an
  // id the bare key is used.
  static std::string AutoKey() {
    const auto player = DataPlayer.GetPlayerID();
    return "Hero_Arena_Battle_Auto" + (player ? ToText(*player) : "");
  }
  static bool IsAuto() { return PreferencesStore.getBoolForKey(AutoKey()); }

  // Brings the button and the world's behaviour in line with the stored setting. It needs game_,
  // so it may be called only after the battle is set.
  void ShowAuto() const {
    const Ref<Node> control = ButtonAt(root, "zidong");
    SetButtonLook(control, IsAuto() ? "effect" : "ordinary");
    SetButtonText(control, tr(IsAuto() ? "loc_commander_battle_auto" : "loc_commander_battle_manual"));
    game_->GetWorld()->setAICastStrategy(GAME_ENTITY_SIDE::GAME_ENTITY_SIDE_ATTACKER, IsAuto());
  }

  void SetSpeed(int speed) {
    speed_ = speed;
    const Ref<Node> control = ButtonAt(root, "jiasu");
    SetButtonLook(control, speed > 1 ? "effect" : "ordinary");
    SetButtonText(control, "X" + ToText(speed));
    game_->PlaySpeed(speed);
  }

  void AskToQuit() {
    // Before the battle is there, neither the button nor the back key does anything.
    if (game_) game_->AskToQuit(WhileOpen([this] { Finish(0); }));
  }

  // ---- Records ----

  void UploadInputs() const {
    // Copied so that the handler carries the number itself and doesn't reach into the window,
    // which may be gone while the world still reports inputs.
    const std::int64_t recordId = config_->recordId;
    game_->GetWorld()->attachInputHandler([recordId](const std::string& bytes) {
      RequestBattleOperationSync({.recordId = recordId, .operation = {bytes}});
    });
    // The record's number is hidden only when both hold: an overseas client and a publish version
    // above 0.
    const bool isHidden = ClientVersion.getIsOverSeas() && ClientVersion.getPublishVersion().value_or(0) > 0;
    const Ref<Node> label = PartAt(root, "record_anim/record_label");
    label->setFontSize(8);
    label->setString(isHidden ? "" : ToText(recordId));
  }

  void SwitchRecorderView() const {
    if (!GameConfig.IsForRecorder()) return;
    const bool isShown = GameConfig.IsShowRecorderUI();
    for (const char* group : {"left_top", "left_center", "center_top", "right_top", "right_center"}) {
      root->At(group)->setVisible(isShown);
    }
    // The bottom groups hold on at half size instead of disappearing with the rest.
    for (const char* group : {"left_bottom", "right_bottom"}) root->At(group)->setScale(isShown ? 1 : 0.5);
  }

  Ref<GameBattle> game_;  // from e_event_game_init on
  // Set together with game_ in InitGameData. IsTrial reads it without a test, so it must not be
  // asked earlier.
  Ref<const BattleWorldConfig> config_;
  std::int64_t ticksPerSecond_ = 1;
  std::vector<Card> cards_;
  Side own_{"left_top"}, rival_{"right_top"};
  std::map<std::pair<bool, std::int64_t>, Ref<Node>> banners_;  // by side and model

  Ref<Node> timeLabel_;
  std::int64_t lastUpdateTime_ = -1;  // ms
  // battleSeconds_ is read once at the start. remainingSeconds_ belongs to the current phase,
  // first the preparation and then the fight.
  std::int64_t battleSeconds_ = 0, remainingSeconds_ = 0;
  // isDecided_ is never reset, so one window serves one battle.
  bool isPreparing_ = true, isCounting_ = false, isDecided_ = false;

  int speed_ = 1;
  int castingCard_ = 0;        // whose skill the player has fired, until it is over; 0: nobody's
  bool canPressSkill_ = true;  // as the battle's triggers say
};

const RegisterWindow<WindowHeroArenaBattleHud> kArenaHud(470);

}  // namespace
