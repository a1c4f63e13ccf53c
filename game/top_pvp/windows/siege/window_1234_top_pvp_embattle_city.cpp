// A siege team is drawn from the player's own city: a hero in each camp, an elite army, and soldiers from each
// barracks. Nothing has to be confirmed: each choice goes into the team and to the server at once.
#include "game/top_pvp/windows/window_1234_top_pvp_embattle_city.h"

#include <algorithm>
#include <array>
#include <utility>

#include "game/building/buildable.h"
#include "game/building/data_building.h"
#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/list.h"
#include "game/common/controls/tabs.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/timeutils.h"
#include "game/common/undo.h"
#include "game/common/warnings.h"
#include "game/common/while_shown.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/elite_army/data_elite_army.h"
#include "game/guide/focus.h"
#include "game/guide/guide.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/hero_stats.h"
#include "game/icons/hero_parts.h"
#include "game/panels/formation_units.h"
#include "game/player/config_models.h"
#include "game/top_pvp/data_top_pvp.h"
#include "game/top_pvp/windows/siege/window_1235_siege_pickers.h"
#include "host/data/army.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/platform.h"

namespace {

// Shows and edits one siege team at a time, either an attack team or a defence team, depending on
// emBattleType. UpdateUI fetches the tournament record, paints the tabs, camps, elite army and
// barracks, and stores the state that it found for every slot. Taps then act on these stored
// states: they open a picker, lead to the building or give a warning. A picker answers through
// Choose, which edits the team inside the record, sends it off and paints again. Barracks and the
// start of the fight belong to attack teams, so a defence team leaves the barrack lists empty.
constexpr int kTabs = 3;
constexpr std::int64_t kCamp = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_MarshalCenter,
                       kEliteCamp = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ELITE_ARMY,
                       kBarrack = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy;

// The order matters: the value picks the skin from kLooks, and values from kManned upwards mean
// that a unit stands in the slot. The elite army uses the same states. A new state needs an entry
// in both kLooks tables.
enum CampState { kLocked, kUnbuilt, kInBuild, kBuilt, kManned, kWounded };

class WindowTopPvpEmbattleCity : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("topsiege_formation.ani");
    SetButtonText(ButtonAt(root, "chuzhan"), tr("loc_hero_injure_start_battle_title"));
    root->At("tips_label")->setString(tr("loc_troops_setting_set_tips"));
    SetButtonText(ButtonAt(root, "sort"), tr("loc_train_auto_sort"));
    root->At("front_label")->setString(tr("loc_arena_deploy_front"));
    // The layout has one more tag than there are teams, so the button after the last tab is
    // hidden.
    ShowButton(ButtonAt(root, "tag", kTabs + 1), false);
    for (const char* part : {"heal_btn", "speed_btn", "supply_btn"}) root->At(part)->setVisible(false);
    // Numbers the buttons of a kind from 1 in the order in which they are found. OnButton reads
    // this tag as the slot, so the first hero button must belong to the node "hero1". The elite
    // army has a single slot and needs no number.
    for (const char* type : {"hero", "army"}) {
      int slot = 0;
      for (const auto& button : FindButtons(root, type)) button->setTag(++slot);
    }
    root->OnClick([this](const Ref<Node>& button) { OnButton(*button); });
    // OnOpenWindow plays this animation, so the guide gets its turn when the slots have come to
    // rest.
    root->OnAnimationEnd("Push", [this] {
      PostEvent(EVENT_TYPE::e_event_trigger_event_enter_deploy_ui);
      CheckUnforcedGuide();
    });
    callbackOnUpdate = [this](double) { times_.Update(timeutils::FormatTimePeriod2); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<TopPvpEmbattleCityParam>(param);
    // A tab out of range goes to the nearest one: 0 becomes 1, and 7 becomes 3.
    tab_ = std::clamp(param_.curSelectTab, 1, kTabs);
    isSorted_ = false;
    // An empty record stands in, so that GetTeam has something to work on even if the activity
    // can't be found. UpdateUI replaces it when there is a real one.
    topArena_ = MakeRef<TopArenaRecord>();
    root->playAnimation("Push");
    UpdateUI();
  }

 private:
  // ---- The shown team ----

  bool IsAttack() const { return param_.emBattleType == kSiegeAttack; }
  // The key of the team in the record's form. Attack teams have the tab itself as their key, and
  // defence teams follow at an offset: tab 2 is team 2 in attack and 2 + kBeforeDefenders in
  // defence. The pickers get this key too and look up the same team.
  int GetTeamIndex() const { return IsAttack() ? tab_ : tab_ + kBeforeDefenders; }
  TeamRecord& GetTeam() { return topArena_->form[GetTeamIndex()]; }

  // A choice changes the team that it was made for, which is the one shown, because the picker covers the tabs. A
  // refused choice is undone, and the pickers are told as if it had been saved.
  template <class Put> auto Choose(Put put) {
    // Wraps an edit of the team into a callback for a picker. Put receives the team and whatever
    // values the picker passes, so one path serves heroes, elite armies and soldiers.
    return WhileOpen([this, put](auto... values) {
      // The activity may have been refreshed since.
      if (const auto record = GetTopArena(param_.actId)) topArena_ = record;
      // Taken once per choice, because the reply may come when another tab is open. The undo and
      // the request then still mean the same team.
      const int index = GetTeamIndex();
      const std::function<void()> repaint = WhileShown(this, [](auto& window) { window.UpdateUI(); });
      // The copy in "before" must be made ahead of put, which changes the team in place. The undo
      // also holds the record itself, so it restores the team there even if topArena_ has moved on
      // to another record by then.
      const UndoIfRefused undo([topArena = topArena_, index, before = GetTeam(), repaint] {
        topArena->form[index] = before;
        // Makes the open elite or hero picker read the team again, so that its mark goes back as
        // well.
        PostEvent(EVENT_TYPE::e_event_type_top_arena_update_view);
        repaint();
      });
      // The team changes before the server has answered. The hero picker relies on this, as it
      // reads the record again right after its callback.
      put(GetTeam(), values...);
      RequestTopPvpTeam(param_.actId, index, GetTeam(), undo.Unless(repaint));
    });
  }

  // ---- What it shows ----

  void UpdateUI() {
    // The record comes first, since everything below reads the team from it. If the activity isn't
    // found, the last record stays.
    if (const auto record = GetTopArena(param_.actId)) topArena_ = record;
    TopPvpInitData(topArena_->form);
    // Must come before the slots are painted, because ShowTime registers their countdowns anew.
    times_.Clear();
    UpdateTabs();
    // An attack team has two looks: "attack" when the opener gave a fight to start, and "hud" when
    // the window was opened just to set up the team.
    root->setSkin(!IsAttack() ? "defend" : param_.callback ? "attack" : "hud");
    root->At("title/title_label")
        ->setString(tr(IsAttack() ? "loc_topsiege_deploy_attack" : "loc_topsiege_deploy_defence"));
    if (!IsAttack()) root->At("hero_desc_label")->setString("");
    UpdateCampHero();
    UpdateEliteArmy();
    // Emptied for both sides and filled again for an attack team, so no barracks of an earlier
    // paint remain behind a defence team.
    barracks_.clear();
    barrackStates_ = {};
    if (IsAttack()) UpdateBarrackArmy();
  }

  void UpdateTabs() {
    // During the grouping and the mass election the tabs are hidden, but tab_ still decides which
    // team shows.
    const bool hasTabs = topArena_->stage != "GROUPING" && topArena_->stage != "MASS_ELECTION";
    const char* name = "loc_toparena_lineup";
    ShowTabs(root, "tag", {tr(name, {1}), tr(name, {2}), tr(name, {3})}, tab_);
    for (int tab = 1; tab <= kTabs; ++tab) {
      const Ref<Node> button = ButtonAt(root, "tag", tab);
      ShowButton(button, hasTabs);
      // The red mark needs a promoted player and the phase for setting teams, and then the check
      // of that tab's own team, with the same offset as in GetTeamIndex.
      GetButtonMark(button)->setVisible(param_.promoted && param_.stateNum == TopPvpClock::kTeams &&
                                        TopPvpCheckTeamRed(*topArena_, IsAttack() ? tab : tab + kBeforeDefenders));
    }
  }

  // The work on its building, or the time until its unit is well again.
  void ShowTime(const Ref<Node>& slot, bool isShown, std::int64_t endTime) {
    // When the time runs out the whole window is painted again, which moves the slot on to its
    // next state, such as from being built to built.
    slot->At("time_panel")->setVisible(isShown);
    if (isShown) times_.Set(slot->At("time_panel/time_label"), {.endTime = endTime, .ended = [this] { UpdateUI(); }});
  }

  // An empty text means that no work is to be shown, and hides the time. The completion time is
  // divided by 1000 for the countdown: 90500 becomes 90.
  void ShowWork(const Ref<Node>& slot, const TRBBuilding* building, const std::string& text) {
    const bool isWorking = building && !text.empty();
    ShowTime(slot, isWorking, isWorking ? building->completeTime.value_or(0) / 1000 : 0);
    if (isWorking) slot->At("desc_label")->setString(text);
  }

  // Must follow ShowWork on the same slot, because that hides the time panel of a slot without
  // work. This one merely turns the panel on for a wound, whose end is its start plus its
  // duration: 1000 and 300 give 1300.
  template <class Wound> void ShowWound(const Ref<Node>& slot, bool isWounded, const Ref<Wound>& wound) {
    for (const char* part : {"healing", "healing_eff"}) slot->At(part)->setVisible(isWounded);
    if (isWounded && wound) ShowTime(slot, true, wound->startAt + wound->duration);
  }

  void UpdateCampHero() {
    static constexpr const char* kLooks[] = {"unlocked", "build", "under_build", "activation", "ordinary", "ordinary"};
    UpdateWoundHeroList(gHeroData.woundHeroes);  // clears away who has healed
    camps_ = FetchCamps();
    std::int64_t fight = 0;
    int filled = 0, available = 0;
    for (int i = 0; i < kLineUpCamps; ++i) {
      // Slots beyond the player's camps get a null camp and go on to the unbuilt or locked look.
      // The pointer leads into camps_, which therefore mustn't change during the loop.
      const TRBBuilding* camp = i < Count(camps_) ? &camps_[i] : nullptr;
      // A hero counts only while his camp is in its normal state. One assigned to a camp with work
      // going on is left out of the picture and of the fight total.
      const auto hero =
          camp && GetBuildingState(*camp) == BUILDING_STATE::kBuildingState_Normal ? GetCampHero(*camp) : nullptr;
      const CampState state = campStates_[i] = GetCampState(i, camp, hero);
      if (hero) fight += GetHeroFight(hero);
      // A wounded hero adds to the available slots and to the fight total, but not to the filled
      // ones. An unbuilt camp is available too. With one slot each manned, wounded, unbuilt and in
      // build, the label reads 1/3.
      filled += state == kManned ? 1 : 0;
      available += state != kLocked && state != kInBuild ? 1 : 0;
      const Ref<Node> slot = root->At("hero" + ToText(i + 1));
      slot->setSkin(kLooks[state]);
      ShowWork(slot, camp, state == kInBuild ? tr("loc_troops_setting_in_build") : "");
      ShowWound(slot, state == kWounded, hero ? GetWoundHeroDataByHeroId(hero->heroId) : Ref<WoundedHeroRecord>());
      if (!hero) continue;
      ShowHeroAtHome(slot->At("hero_icon"), hero);
      UpdateHeroHpBar(slot->At("hp_hero"), hero->modelId, hero);
    }
    root->At("fight_label")
        ->setString(tr(IsAttack() ? "loc_troops_setting_ce" : "loc_troops_setting_ce_def") +
                    GlobleFunc.FormatThousand(static_cast<double>(fight)));
    root->At("hero_label")->setString(tr("loc_troops_setting_hero_num") + ToText(filled) + "/" + ToText(available));
    // Wounds matter to an attack team alone. For a defence team, full slots are enough for the
    // "complete" look.
    const bool isWell = !IsAttack() || !CheckCampHeroIsWound(HERO_FORMATION::CAMPS);
    root->At("hero_state")->setSkin(filled == available && isWell ? "complete" : "tip");
  }

  // A missing entry and an ID of 0 or less both mean that the camp has no hero.
  Ref<HeroRecord> GetCampHero(const TRBBuilding& camp) {  // also empty for one whom the player no longer owns
    const auto hero = GetTeam().hero.find(camp.id.value_or(0));
    return hero == GetTeam().hero.end() || hero->second <= 0 ? Ref<HeroRecord>() : GetHeroDataByHeroId(hero->second);
  }

  // The tests go from the strongest to the weakest. The caller passes a hero only for a camp in
  // its normal state, so a camp being built falls through to kInBuild. The index counts from 0:
  // with two camps built, 0 and 1 are kBuilt, and for index 2 the unlock of the third camp
  // decides.
  CampState GetCampState(int index, const TRBBuilding* camp, const Ref<HeroRecord>& hero) const {
    if (hero) return IsAttack() && param_.showWoundState && CheckIsWoundHero(hero->heroId) ? kWounded : kManned;
    if (camp && GetBuildingState(*camp) == BUILDING_STATE::kBuildingState_Build) return kInBuild;
    if (index < DataBuilding.GetBuildingNum(kCamp)) return kBuilt;
    return IsBuildingUnlocked(kCamp, index + 1) ? kUnbuilt : kLocked;
  }

  void UpdateEliteArmy() {
    static constexpr const char* kLooks[] = {"unlocked", "build", "under_build", "activation", "ordinary", "ordinary"};
    const auto buildings = GetBuildingsOfModel(kEliteCamp);
    const std::int64_t eliteId = GetTeam().eliteId;
    const TRBBuilding* building = buildings.empty() ? nullptr : &buildings.front();
    const auto wound = GetEliteArmyWoundedDataById(eliteId);
    // Stays locked in two cases: there is a lock to describe, or the building is neither being
    // built nor in its normal state. GotoEliteArmy tells them apart by asking for the lock again.
    eliteState_ = kLocked;
    if (DescribeEliteLock().empty()) {
      if (!building) eliteState_ = kUnbuilt;
      if (building && GetBuildingState(*building) == BUILDING_STATE::kBuildingState_Build) eliteState_ = kInBuild;
      if (building && GetBuildingState(*building) == BUILDING_STATE::kBuildingState_Normal) {
        const bool isWounded = IsAttack() && param_.showWoundState && wound;
        eliteState_ = eliteId <= 0 ? kBuilt : isWounded ? kWounded : kManned;
      }
    }
    const Ref<Node> slot = root->At("elite1"), head = slot->At("hp_elite");
    slot->setSkin(kLooks[eliteState_]);
    ShowWork(slot, building, eliteState_ == kInBuild ? tr("loc_troops_setting_in_build") : "");
    ShowWound(slot, eliteState_ == kWounded, wound);
    // Below kManned there is no elite army to draw. From here on eliteId is above 0.
    if (eliteState_ < kManned) return;
    refreshEliteArmyAnim(slot->At("elite_icon"), eliteId);
    refreshEliteArmyHead(head, eliteId);
    head->setSkin("green");
    head->At("hpbar_hero_hud")->setContentSize({58, 10});
  }

  void UpdateBarrackArmy() {
    barracks_ = GetBuildingsOfModel(kBarrack);
    // The slots and barrackStates_ end at kLineUpBarracks, so further barracks are dropped.
    if (Count(barracks_) > kLineUpBarracks) barracks_.resize(kLineUpBarracks);
    int filled = 0, available = 0;
    for (int i = 0; i < kLineUpBarracks; ++i) {
      const TRBBuilding* barrack = i < Count(barracks_) ? &barracks_[i] : nullptr;
      const BarrackState state = ShowBarrack(i, barrack);
      const bool isAvailable = state != kBarrackLocked && state != kBarrackInBuild;
      available += isAvailable ? 1 : 0;
      // A barracks that is being built may still have soldiers in the team and show them, but it
      // counts neither as available nor as filled.
      filled += isAvailable && barrack && GetArmyId(*barrack) > 0 ? 1 : 0;
    }
    root->At("army_label")->setString(tr("loc_troops_setting_soldier_num") + ToText(filled) + "/" + ToText(available));
    root->At("army_state")->setSkin(IsShowBarrackRedState() ? "tip" : "complete");
  }

  std::int64_t GetArmyId(const TRBBuilding& barrack) {  // that the team has from there; 0: none
    const auto soldiers = GetTeam().soldier.find(barrack.id.value_or(0));
    return soldiers == GetTeam().soldier.end() ? 0 : std::max<std::int64_t>(soldiers->second.modelId, 0);
  }

  // Paints one slot, keeps its state for the taps and returns it for the counts. Soldiers in the
  // team outrank the building's own look, so their slot stays "ordinary" while the work and its
  // time show on top.
  BarrackState ShowBarrack(int index, const TRBBuilding* barrack) {
    const Ref<Node> slot = root->At("army" + ToText(index + 1));
    const BarrackLook look = GetBarrackLook(barrack, index + 1);
    barrackStates_[index] = look.state;
    const std::int64_t army = barrack ? GetArmyId(*barrack) : 0;
    slot->setSkin(army > 0 ? "ordinary" : look.skin);
    ShowWork(slot, barrack, look.work);
    slot->At("speed_anim")->setVisible(!look.work.empty());
    // An army above 0 implies a barracks, so the lines below may dereference the pointer.
    if (army <= 0) return look.state;
    ShowSoldierModel(slot->At("army_icon"), army);
    slot->At("name_label")->setString(GetArmyName(army));
    // A siege team takes as many soldiers as the barracks holds, which is also the count that the
    // army picker sends. Room for 200 therefore reads 200/200, whatever the player has in his
    // city.
    const std::string room = ToText(GetBarrackRoom(*barrack, army));
    slot->At("lv_label")
        ->setString(tr("loc_hero_level", {DataArmyTechnology.getTechnologyLevelByGroupID(army)}) + " ({C=#ffffff}" +
                    room + "/" + room + "{C=#ffffff})");
    return look.state;
  }

  // ---- Taps ----

  void OnButton(const Node& button) {
    const std::string& type = button.buttonType();
    if (type == "guanbi") {
      GoBack();
      PostEvent(EVENT_TYPE::e_event_trigger_event_close_deploy_ui);
    }
    if (const int tab = GetButtonNumber(button); type == "tag" && tab >= 1 && tab <= kTabs) {
      FaceAt(root, "tag", tab)->setSkin("select");  // the touch may have changed its look
      // The new tab is stored in any case, but a tap on the open one doesn't paint the window
      // again.
      if (std::exchange(tab_, tab) != tab) UpdateUI();
      CheckUnforcedGuide();
    }
    if (type == "hero" || type == "elite" || type == "army") {
      // Once the battle phase has begun, a tap on any slot gets this message and goes no further.
      if (param_.stateNum == TopPvpClock::kBattle) {
        GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_topsiege_change_tips"));
        return;
      }
      const int slot = button.getTag();
      if (type == "hero" && slot >= 1 && slot <= kLineUpCamps) GotoCampView(slot);
      if (type == "elite") GotoEliteArmy();
      // A defence team has no barrack states to act on, so its army slots don't respond.
      if (type == "army" && slot >= 1 && slot <= kLineUpBarracks && IsAttack()) GotoArmyView(slot);
    }
    if (type == "chuzhan" && IsAttack() && param_.callback) RequestEnterBattle();
    if (type == "sort") {
      isSorted_ = !isSorted_;
      const auto player = DataPlayer.GetPlayerID();
      // Kept as 2 for sorted and 1 for unsorted. The key ends with the player's ID, so that
      // players on the same device keep separate settings.
      PreferencesStore.setIntegerForKey("battle_hero_sort" + (player ? ToText(*player) : ""), isSorted_ ? 2 : 1);
    }
  }

  // Acts on the state from the last paint. The number counts from 1, and OnButton has checked its
  // range. An empty, manned or wounded camp leads to the picker.
  void GotoCampView(int number) {
    const auto index = static_cast<std::size_t>(number - 1);
    switch (campStates_[index]) {
      case kLocked: return Warn(DescribeUnlock(kCamp, number));
      case kUnbuilt: return GotoBuildNew(kCamp);
      case kInBuild: return WarnKey("loc_troops_setting_in_build_tips", {tr("loc_herobase")});
      default: break;
    }
    // The states cover every slot, while camps_ holds just the camps that exist, so a slot may
    // have no entry there.
    if (index >= camps_.size()) return;
    // The picker can move on to other camps, so its callback names the camp instead of relying on
    // the one tapped here.
    OpenWindow(SiegeHeroPickerParam{
        .actId = param_.actId,
        .emBattleType = param_.emBattleType,
        .campDataList = camps_,
        .curSelectCampIndex = number,
        .team = GetTeamIndex(),
        .callback =
            Choose([](TeamRecord& team, std::int64_t campId, std::int64_t heroId) { team.hero[campId] = heroId; })});
  }

  void GotoEliteArmy() {
    switch (eliteState_) {
      case kLocked: {
        // It can't send anybody while work is going on in it.
        const std::string lock = DescribeEliteLock();
        return Warn(!lock.empty()
                        ? lock
                        : tr("loc_troops_setting_in_levelup_tips", {DataBuilding.GetBuildingName(kEliteCamp)}));
      }
      case kUnbuilt: return GotoBuildNew(kEliteCamp);
      case kInBuild: return WarnKey("loc_troops_setting_in_build_tips", {tr("loc_herobase")});
      default: break;
    }
    OpenWindow(SiegeElitePickerParam{
        .emBattleType = param_.emBattleType,
        .eliteId = GetTeam().eliteId,
        .actId = param_.actId,
        .team = GetTeamIndex(),
        .callback = Choose([](TeamRecord& team, std::int64_t eliteId) { team.eliteId = eliteId; })});
  }

  // An unbuilt barracks leads straight to building one. Other states may have a refusal to show,
  // and what passes goes to the picker.
  void GotoArmyView(int number) {
    const auto index = static_cast<std::size_t>(number - 1);
    const BarrackState state = barrackStates_[index];
    if (state == kBarrackUnbuilt) return GotoBuildNew(kBarrack);
    if (const auto refusal = DescribeBarrackRefusal(state, number)) return Warn(*refusal);
    if (index >= barracks_.size()) return;
    const TRBBuilding& barrack = barracks_[index];
    // The callback files the pick under its barracks' ID. That key is read before the move
    // assignment empties the record, since std::move by itself moves nothing.
    OpenWindow(SiegeArmyPickerParam{
        .buildId = barrack.id.value_or(0),
        .buildGroupID = barrack.modelId.value_or(kBarrack),
        .buildLevel = barrack.level.value_or(1),
        .armyId = GetArmyId(barrack),
        .callback =
            Choose([](TeamRecord& team, BarrackTroopRecord pick) { team.soldier[pick.bid] = std::move(pick); })});
  }

  // ---- Off to the fight, with the troops and heroes of the player's own city ----

  static bool IsShort(const TRBBuilding& barrack) {
    const std::int64_t id = barrack.id.value_or(0), army = barrack.armyModelId.value_or(0);
    if (army <= 0) return false;
    return GetHasArmyByAttackBarracksId(id)
               ? GetArmyNumByAttackBarracksId(id) < GetBarrackRoom(barrack, army)
               : barrack.armyCount.value_or(0) > 0;
  }

  // Starts the fight at once if the city's barracks are full and nobody is wounded, and otherwise
  // asks first. Both ways run the same launch. Wounds are considered only if the opener asked for
  // them with showWoundState.
  void RequestEnterBattle() {
    auto launch = WhileOpen([this] {
      if (!param_.callback) return;
      // Copied out, so that the fight no longer depends on this window's parameters when the
      // window closes.
      const auto fight = param_.callback;
      CloseAfter(fight);
    });
    const bool isShort = std::ranges::any_of(barracks_, IsShort);
    const bool isHurt =
        param_.showWoundState && (CheckCampHeroIsWound(HERO_FORMATION::CAMPS) || CheckEliteArmyAttackIsWound());
    if (!isShort && !isHurt) return launch();
    OpenWindow(ConfirmDialogParam{
        .title = tr("loc_hero_injure_start_battle_title"),
        .content = tr("loc_hero_injure_start_battle_confirm"),
        .buttons = {tr("loc_confirm"), tr("loc_cancel")},
        .onOK = launch});
  }

  // Runs after the opening animation and after every tap on a tab. A pending jump task points to
  // the second tab and is used up by that, so the tap on that tab then leads on to a free camp.
  void CheckUnforcedGuide() {
    if (!GetIsInUnforcedGuide()) return;
    if (GetJumpTaskType93()) {
      SetJumpTaskType93(false);
      if (const Ref<Node> tab = FindButton(root, "tag", "2")) FocusOneButton(tab);
      return;
    }
    // The first camp that stands without a hero. With the states manned, built, built this is 1,
    // the second button. If there is none, the result equals the number of slots and nothing is
    // focused.
    const auto free = std::ranges::find(campStates_, kBuilt) - campStates_.begin();
    const auto camps = FindButtons(root, "hero");
    if (free < std::ssize(campStates_) && free < std::ssize(camps)) {
      FocusOneButton(camps[free]);
    }
  }

  TopPvpEmbattleCityParam param_;
  int tab_ = 1;
  bool isSorted_ = false;
  // Shared with the activity's data when that is found, so an edit here is at once visible to the
  // pickers.
  Ref<TopArenaRecord> topArena_;
  // As of the last paint, like the states below; the taps use the same index for both.
  std::vector<TRBBuilding> camps_, barracks_;
  std::array<CampState, kLineUpCamps> campStates_{};
  CampState eliteState_ = kLocked;
  std::array<BarrackState, kLineUpBarracks> barrackStates_{};
  CountdownLabels times_;
};

const RegisterWindow<WindowTopPvpEmbattleCity> kEmbattleCity(TopPvpEmbattleCityParam::kWindow);

}  // namespace
