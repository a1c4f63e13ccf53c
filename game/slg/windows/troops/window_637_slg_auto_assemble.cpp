// Lets chosen troops join the alliance's rallies on their own, for as long as the server allows. The settings are kept
// on the server: the window shows the state that it was opened with, and passes the new one back to the list of
// rallies.
#include <algorithm>
#include <set>

#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/list.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/while_shown.h"
#include "game/heroes/data_hero.h"
#include "game/icons/hero_icons.h"
#include "game/panels/reward_strip.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_requests.h"
#include "game/slg/troop_strength.h"
#include "game/slg/windows/troops/military.h"
#include "game/slg/windows/window_635_slg_map_military.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

// Troop ids and card numbers both run from 1 to this, so one number finds a card through GetCard
// and its record through GetSLGTroopById.
constexpr int kTroops = 5;
// For a troop the tick's skin is more than a look: Confirm reads it back to learn which troops are
// chosen. The grey one is used just for kinds, in place of the ticked one while joining runs.
constexpr auto kTicked = "activation", kNotTicked = "not_activation", kLocked = "grey";

// The column holds ids separated by commas, and a piece that is no number is skipped: "101,x,205"
// gives two entries, 101 and 205. The entries carry no count.
std::vector<RewardEntry> GetRewards(const ConfigRow& kind) {
  std::vector<RewardEntry> rewards;
  for (const std::string& id : split(kind.strValue("rewards"), ",")) {
    if (const auto number = ToNumber(id)) rewards.push_back({.rewardId = static_cast<std::int64_t>(*number)});
  }
  return rewards;
}

// The player's choice lives in two places until Confirm gathers it: the troops in the skins of
// their ticks, the kinds in chosenKinds_. state_ isn't changed by either, so it still describes
// the opening.
class WindowSLGAutoAssemble : public WindowBase {
 public:
  void InitUI() override {
    InitModal("slg_popup_corps_muster_automatic.ani");
    root->At("title/title_label")->setString(tr("loc_slg_monster_assemble_Auto_1"));
    root->At("troop_label")->setString(tr("loc_slg_monster_assemble_Auto_5"));
    root->At("target_label")->setString(tr("loc_slg_monster_assemble_Auto_9"));
    NumberButtons(root, "card");
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "confirm") Confirm();
      if (button->buttonType() == "card") SwitchTroop(GetButtonNumber(*button));
    });
    // OnOpenWindow starts this animation as its last step, so the event goes out when the window
    // is filled and has finished appearing.
    root->OnAnimationEnd("Animation", [] { PostEvent(EVENT_TYPE::e_event_trigger_event_enter_slg_auto_assemble_ui); });
    callbackOnUpdate = [this](double) { countdown_.Update(); };
  }

  // The fields must be filled before the two updates at the end, which draw from state_,
  // chosenKinds_, endTime_ and isRunning_.
  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const Ref<AutoJoinState> state = ReadParam<AutoJoinParam>(param)->resp;
    // No state counts as an empty one: without timing the end becomes 0, joining counts as off and
    // no troop starts out ticked.
    state_ = state ? *state : AutoJoinState();
    chosenKinds_ = {state_.type.begin(), state_.type.end()};
    endTime_ = state_.timing ? state_.timing->EndSecond() : 0;
    // Worked out once for each opening. The button's text, the grey ticks and the request's close
    // flag all follow this one value, so they agree with each other while the window is open.
    isRunning_ = ServerSeconds() < endTime_;
    UpdateView();
    UpdateSlider();
    root->playAnimation("Animation");
  }

 private:
  void UpdateView() {
    root->At("queue_label")->setString(isRunning_ ? tr("loc_slg_monster_assemble_Auto_3") + ToText(state_.queue) : "");
    for (const char* icon : {"queue_icon", "time_icon"}) root->At(icon)->setVisible(isRunning_);
    const Ref<Node> button = ButtonAt(root, "confirm");
    SetButtonLook(button, isRunning_ ? "red_xc1" : "blue_xc1");
    SetButtonText(button, tr(isRunning_ ? "loc_slg_monster_assemble_Auto_8" : "loc_slg_monster_assemble_Auto_7"));
    root->At("time_label")->setString("");
    // The text is empty when no time is left, which also covers an end time of 0, when joining is
    // off.
    countdown_.Set(
        root->At("time_label"),
        {endTime_, [](std::int64_t left) {
           return left > 0 ? tr("loc_slg_monster_assemble_Auto_4") + timeutils::FormatTimePeriod(left).text : "";
         }});
    for (int troop = 1; troop <= kTroops; ++troop) ShowTroop(troop);
  }

  // ---- The troops ----

  Ref<Node> GetCard(int troop) const { return FaceAt(root, "card", troop); }

  // The leader is 0 both for a troop that doesn't exist and for one without a hero, and in both
  // cases the card's button is hidden.
  void ShowTroop(int troop) {
    const auto data = GetSLGTroopById(troop);
    const std::int64_t leader = data ? GetSLGTeamTroopHeroes(*data) : 0;
    const Ref<Node> button = ButtonAt(root, "card", troop), card = GetButtonFace(button);
    ShowButton(button, leader != 0);
    // While automatic joining is off, all troops start out chosen for a player who has used it before.
    const bool isChosen =
        !state_.timing ? !state_.troopId.empty() : data && std::ranges::count(state_.troopId, data->troopId) > 0;
    // This has to come before the return for an empty card: Confirm looks at the ticks of all five
    // cards, and a hidden one left ticked could still be sent.
    card->At("tick_anim")->setSkin(leader != 0 && isChosen ? kTicked : kNotTicked);
    if (leader == 0) return;
    card->At("troops_number_label")->setString(ToText(troop));
    if (const auto hero = GetHeroDataByHeroId(leader)) {
      ShowHeroSimpleHeadIcon(
          card, {.heroModelId = hero->modelId,
                 .star = hero->star,
                 .isAwake = GetHeroIsAwake(hero->heroId),
                 .skinName = "muster"});
    }
  }

  // The new choice is kept in the skin alone and goes to the server with Confirm. The check of the
  // range keeps GetCard from being asked for a card that doesn't exist.
  void SwitchTroop(int troop) {
    if (troop < 1 || troop > kTroops) return;
    const Ref<Node> tick = GetCard(troop)->At("tick_anim");
    tick->setSkin(tick->getSkin() == kTicked ? kNotTicked : kTicked);
  }

  // ---- What they march against ----

  void UpdateSlider() {
    // The rows have to be loaded before the list is shown, since its callbacks count and draw from
    // kinds_. SwitchKind calls this again to redraw the ticks.
    kinds_ = GetSLGAssembleAutonCfg();
    ShowList(
        root->At("slider"),
        {.count = [this] { return Count(kinds_); },
         .file = "slg_popup_corps_muster_automatic_res_line.ani",
         .heights = {80},
         .columns = 2,
         .cell = "res_anim",
         .show = [this](int index, const Ref<Node>& cell) { UpdateItem(cell, index); },
         .click =
             [this](int index, const Ref<Node>& button) {
               if (button->buttonType() == "duigou") SwitchKind(GetKind(index));
             }});
  }

  // Turns the place in the list into the table's id. chosenKinds_ and the request hold ids, so
  // they don't depend on the order of the rows.
  int GetKind(int index) const { return kinds_[index]->int32Value("id"); }

  void UpdateItem(const Ref<Node>& cell, int index) {
    constexpr int kMostRewards = 307;
    const ConfigRow& kind = *kinds_[index];
    cell->At("name_label")->setString(tr(kind.strValue("name")));
    const std::string desc = kind.strValue("desc");
    // The first row's text alone takes two numbers: the rewards for joining that remain, and the
    // configured number for kMostRewards.
    cell->At("desc_label")
        ->setString(index == 0 ? tr(desc, {gSLGData.remainJoinReward, GetSLGCfgNumberById(kMostRewards)}) : tr(desc));
    cell->At("icon")->changeTextureName(kind.strValue("icon"));
    const bool isChosen = chosenKinds_.contains(GetKind(index));
    // A chosen kind is ticked while joining is off and grey while it runs; one that isn't chosen
    // looks the same in both cases.
    SetButtonLook(ButtonAt(cell, "duigou"), !isChosen ? kNotTicked : isRunning_ ? kLocked : kTicked);
    ShowRewardStrip(cell->At("slider_reward"), {.rewards = GetRewards(kind), .width = 35, .isKeepPosition = true});
  }

  // While joining runs the kinds are fixed, as their grey ticks show. Otherwise erase tells
  // whether the kind was chosen: with {1, 3}, switching 3 leaves {1}, and switching it again finds
  // nothing to erase and puts it back.
  void SwitchKind(int kind) {
    if (isRunning_) return;
    if (chosenKinds_.erase(kind) == 0) chosenKinds_.insert(kind);
    UpdateSlider();
  }

  // ---- Start and stop ----

  void Confirm() {
    // The same button starts and stops, so the close flag is simply whether joining was running at
    // the opening. The chosen kinds and troops are sent in both cases; coming from a set, the
    // kinds are in ascending order without duplicates.
    SLGSetAutoJoinRequest settings{.type = {chosenKinds_.begin(), chosenKinds_.end()}, .close = isRunning_};
    for (int troop = 1; troop <= kTroops; ++troop) {
      const auto data = GetSLGTroopById(troop);
      // The record is checked first because a card may have no troop behind it. What is sent is
      // the record's troopId, the same value that ShowTroop looks for in the state.
      if (data && GetCard(troop)->At("tick_anim")->getSkin() == kTicked) settings.troopId.push_back(data->troopId);
    }
    // He finds the list in its new state, unless he has already gone back to it himself.
    auto leave = WhileShown(this, [](WindowSLGAutoAssemble& window, const Ref<AutoJoinState>& state) {
      OpenMilitaryView(false, state);
      window.GoBack();
    });
    RequestSLGSendAutoJoin(settings, [leave = std::move(leave)](const Ref<AutoJoinState>& state) {
      // Looked up when the answer arrives and not when the request is sent, because the list may
      // have been opened or closed in between. An open list takes the state even if this window is
      // no longer shown.
      const auto list =
          RefCast<windowSlgMapMilitary>(WindowManager.GetCurrentWindowManager().GetWindowByID(kMilitaryListWindow));
      if (list) list->TakeAutoJoinState(state);
      leave(state);
    });
  }

  AutoJoinState state_;  // as it was at the opening
  // In seconds of the server's clock, as it is compared with ServerSeconds; 0 when the state has
  // no timing.
  std::int64_t endTime_ = 0;
  bool isRunning_ = false;
  // Ids from the table, not places in the list. It starts as the server's choice and changes with
  // each tap on a tick.
  std::set<int> chosenKinds_;
  std::vector<Ref<ConfigRow>> kinds_;
  CountdownLabels countdown_;
};

const RegisterWindow<WindowSLGAutoAssemble> kAutoAssemble(kAutoJoinWindow);

}  // namespace
