// The combat hub: a card for each mode in which the player fights for places and trials. It has no data of its own;
// each mode says whether it is open and what is waiting there, and opens itself.
#include "game/arena/windows/window_460_arena.h"

#include <algorithm>
#include <array>
#include <string>
#include <vector>

#include "game/arena/data_hero_arena.h"
#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/safe_area.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/expedition/data_expedition.h"
#include "game/guide/focus.h"
#include "game/guide/guide.h"
#include "game/guide/windows/window_232_guide_arrow.h"
#include "game/heroes/data_hero.h"
#include "game/icons/hero_icons.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "game/maze/data_maze.h"
#include "game/maze/data_ore.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "game/season/data_season.h"
#include "game/tips/hero_tips.h"
#include "game/tips/item_tips.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// One row for each card. The function ties a row to its unlock state and to its row in the unlock
// table. The callbacks are plain function pointers, so a lambda used here can't capture anything.
struct Mode {
  int function;  // of FUNC_UNLOCK_TYPE
  const char *skin, *title, *desc;
  bool (*isRed)();
  void (*open)();
  const char* guideText = nullptr;  // beside the arrow of the function's guide; null: the usual text
};

// The unlock is checked before the corps, so the hint to join one appears only once the mode
// itself is open.
void OpenLegionWar() {
  if (!IsFuncOpen(FUNC_UNLOCK_TYPE::CorpsBattle, true)) return;
  if (IsHasCorps()) {
    OpenCorpsBattleMainWindow();
  } else {
    WarnKey("loc_corps_war_open_tips");
  }
}

// The order here only decides between cards with the same zb_order. A function may stand here
// once: FindCard and the guide take the first match.
constexpr Mode kModes[] = {
    {FUNC_UNLOCK_TYPE::pvp, "arena6", "loc_season", "loc_season_info", IsShowPVPRedPoint, [] { OpenPvpUI(); }},
    {FUNC_UNLOCK_TYPE::CorpsBattle, "arena1", "loc_corps_war", "loc_corps_war_info", IsShowCorpsBattleRedPoint,
     OpenLegionWar, "loc_guide_legionwar_speak_2"},
    {FUNC_UNLOCK_TYPE::heroArena, "arena2", "loc_commander_battle", "loc_commander_battle_info",
     IsShowHeroArenaRedPoint,
     [] {
       if (IsFuncOpen(FUNC_UNLOCK_TYPE::heroArena, true)) RequestOpenHeroArenaWindow();
     }},
    {FUNC_UNLOCK_TYPE::maze, "arena3", "loc_maze", "loc_maze_label_intro", IsShowMazeRedPoint, [] { OpenMazeView(); },
     "loc_guide_treasure_click_2"},
    {FUNC_UNLOCK_TYPE::ore, "arena4", "loc_armoury_battle", "loc_armoury_battle_info", IsShowOreRedPoint,
     [] { OpenOreMainWindow(); }, "loc_guide_factory_click_1"},
    {FUNC_UNLOCK_TYPE::expedition, "arena5", "loc_expedition", "loc_expedition_dec", IsShowExpeditionRedPoint,
     [] { RequestOpenExpedition(); }},
};

std::string GetLegionWarStage() {
  static constexpr std::array kStages = {"rest", "enroll", "match", "prepare", "battle", "battle", "settle"};
  // Stages count from 1, and 5 and 6 share one text. Clamping keeps the index inside the array: a
  // stage of 0 reads as "rest", one of 9 as "settle".
  const int stage = std::clamp(gCorpsBattleData.stage, 1, static_cast<int>(kStages.size()));
  return tr(std::string("loc_corps_war_stage_") + kStages[stage - 1]);
}

// ---- What can be won: "kind,ID" ----

enum RewardKind { kResource = 1, kItem = 2, kHero = 3 };

// The pair is split like an item and its number, so here id holds the kind and count holds the ID.
// "3,1001" arrives as id 3 and count 1001 and shows hero 1001 with one star at level 1. With a
// kind other than 1 to 3 both buttons are hidden.
void ShowSample(const ItemCount& reward, const Ref<Node>& cell) {
  const std::int64_t kind = reward.id.value_or(0), id = reward.count.value_or(0);
  const bool isHero = kind == kHero, isReward = kind == kResource || kind == kItem;
  const Ref<Node> hero = ButtonAt(cell, "hero"), prop = ButtonAt(cell, "prop");
  // Both buttons are set every time, so a cell that showed another kind before keeps nothing of
  // it.
  ShowButton(hero, isHero);
  ShowButton(prop, isReward);
  if (isHero || isReward) cell->setSkin(isHero ? "hero" : "prop");
  if (isHero) ShowHeroHeadIcon(GetButtonFace(hero), {.heroModelId = id, .star = 1, .level = 1});
  if (isReward) UpdateRewardIcon(GetButtonFace(prop), {.rewardId = id, .skin = "reward"});
}

// Goes by the button that was tapped rather than by the kind, as ShowSample shows only the one
// that fits. The hero record is made up just for the tip.
void ShowSampleTip(const ItemCount& reward, const Ref<Node>& button) {
  const std::int64_t id = reward.count.value_or(0);
  if (button->buttonType() == "prop") ShowRewardItemView(button, {.rewardId = id, .skin = "reward"});
  if (button->buttonType() == "hero") {
    ShowHeroTips(button, id, MakeRef(HeroRecord{.modelId = id, .star = 1}));
  }
}

void ShowSamples(const Ref<Node>& area, const ConfigRow& function) {
  constexpr double kWidth = 33, kHeight = 35;
  const auto rewards = function.Parsed("show_reward", SplitItemRewards);
  // The list runs sideways, so its "heights" are widths. The area grows with the rewards: three of
  // them make it 99 wide.
  area->setContentSize({kWidth * Count(rewards), kHeight});
  // The list calls back after this method has returned, so the callbacks hold the rewards by
  // value. The reference returned here points into the copy inside `get`, which `show` and `click`
  // carry with them.
  const auto get = [rewards](int index) -> const ItemCount& { return rewards[index]; };
  const auto list = ShowList(
      area, {.count = [rewards] { return Count(rewards); },
             .file = "prop_hero_scaling7_btn.ani",
             .heights = {kWidth},
             .show = [get](int index, const Ref<Node>& cell) { ShowSample(get(index), cell); },
             .click = [get](int index, const Ref<Node>& button) { ShowSampleTip(get(index), button); },
             .direction = GetReadingDirection()});
  // The area is as wide as all its cells together, so there is nothing to scroll.
  list->setScrollEnabled(false);
}

// Chooses and sorts the cards once for each opening; after that, UpdateUI only redraws them. Which
// cards there are and their order therefore stay fixed until the window is opened again, and card
// numbers such as jumpIndex_ keep their meaning meanwhile.
class WindowArena : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("ui_arena.ani");
    PlaceInSafeArea(root->At("left"), {0, 0.5});
    SetButtonText(ButtonAt(root, "fanhui"), tr("loc_hud_combat_button"));
    root->OnClick(GoBackOn("fanhui"));
    // Waits for the end of the opening animation, as the guide points at a button of a card.
    root->OnAnimationEnd("Push", [this] { CheckTriggerGuide(); });
    callbackOnUpdate = [this](double) { updateTxt_.Update(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    jumpIndex_ = ReadParam<ArenaHubParam>(param)->jumpIndex;
    root->playAnimation("Push");
    // Must come before FindCard and UpdateUI, which both read the list.
    PrePareFuncList();
    if (GetIsTriggerGuide()) {
      // A pending guide overrides the card the caller asked for. If its function has no card, the
      // caller's choice stays.
      if (const int guided = FindCard(GetTriggerGuideFunctionId().value_or(0))) jumpIndex_ = guided;
    }
    UpdateUI();
    // The legion war's next stage begins without a push, so it has to be requested.
    const ServerTiming& stage = gCorpsBattleData.stageTiming;
    if (IsHasCorps() && stage.startTime > 0 && ServerMilliseconds() > stage.EndMillisecond()) RequestCorpsBattleData();
    // Sent after this method has returned, when the cards that FocusCard looks for are in place.
    root->scheduleOnce([] { PostEvent(EVENT_TYPE::e_event_trigger_event_enter_contend_for_hegemony_ui); }, 0.01);
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_corps_battle_red_point_refresh:
      case EVENT_TYPE::e_event_type_ore_red_point_refresh:
      case EVENT_TYPE::e_event_type_hero_arena_red_point_update:
      case EVENT_TYPE::e_event_type_expedition_wipe_success:
      case EVENT_TYPE::e_event_type_pvp_red_point_update:
      case EVENT_TYPE::e_event_type_maze_update_ui: UpdateUI(); break;
      case EVENT_TYPE::e_event_type_span_day_time_stamp:  // the day that opens a mode is counted right after it
        // Redrawing at once would still see the old day, so it is put off to a later tick. If no
        // card is waiting for a date, the new day unlocks nothing here and the redraw is left out.
        if (isDayCounted_) root->scheduleOnce([this] { UpdateUI(); }, 0, "newDay");
        break;
      case EVENT_TYPE::e_event_trigger_action_focus_ui_node:
        if (const auto* focus = event.As<event_trigger_action_focus_ui_node>()) FocusCard(*focus);
        break;
    }
    return true;
  }

 private:
  // Collects pointers into kModes. That table is static, so they stay valid as long as the window
  // lives.
  void PrePareFuncList() {
    showFuncList_.clear();
    for (const Mode& mode : kModes) {
      if (IsFuncOpening(mode.function)) showFuncList_.push_back(&mode);
    }
    std::ranges::stable_sort(showFuncList_, {}, [](const Mode* mode) {
      // Each listed mode needs a row in the unlock table: zb_order places its card, and
      // show_reward fills its samples.
      return GetFuncUnlockCfg(mode->function)->intValue("zb_order");
    });
  }

  // Cards count from 1; 0: there is none.
  int FindCard(std::int64_t function) const {
    // The projection compares the function behind each pointer. If the list holds pvp and maze,
    // maze gives 2 and ore gives 0.
    const auto found = std::ranges::find(showFuncList_, function, &Mode::function);
    return found == showFuncList_.end() ? 0 : static_cast<int>(found - showFuncList_.begin()) + 1;
  }

  // Empty for a card that is out of sight.
  Ref<Node> GetGotoButton(int card) const {
    // The slider doesn't exist before the first UpdateUI.
    const Ref<Node> shown = funcSlider_ ? funcSlider_->GetItem(card - 1) : Ref<Node>();
    return shown ? FindButton(shown, "qianwang") : Ref<Node>();
  }

  // Old countdowns and the day flag are dropped first, because ShowCard registers them again while
  // the slider is refreshed. Clearing later would lose the new ones.
  void UpdateUI() {
    updateTxt_.Clear();
    isDayCounted_ = false;
    // Created once. The callbacks read showFuncList_ through `this`, so a list rebuilt at the next
    // opening needs only a refresh.
    if (!funcSlider_) {
      funcSlider_ = CreateList(
          PartAt(root, "slider"),
          {.count = [this] { return Count(showFuncList_); },
           .file = "ui_arena_card.ani",
           .heights = {200},
           .show = [this](int index, const Ref<Node>& card) { ShowCard(*showFuncList_[index], card); },
           .click =
               [this](int index, const Ref<Node>& button) {
                 if (button->buttonType() == "qianwang") Go(*showFuncList_[index]);
               },
           .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
    }
    funcSlider_->refresh();
    // Cards count from 1 and rows from 0: card 4 is row 3, while -1 and 0 both lead to row 0.
    // Since this runs at every redraw, a red point event also brings the list back to this card.
    funcSlider_->jumpToRow(std::max(jumpIndex_, 1) - 1);
  }

  // The end time is in seconds of the server's clock. When it is reached, all cards are redrawn,
  // so a card that has just opened changes its look without a push.
  void CountDown(const Ref<Node>& label, const char* key, std::int64_t endTime) {
    const auto text = [key](std::int64_t left) { return tr(key, {timeutils::FormatTimePeriod2(left)}); };
    label->setString(text(endTime - ServerSeconds()));  // not that of the card before
    updateTxt_.Set(label, {.endTime = endTime, .text = text, .ended = [this] { UpdateUI(); }});
  }

  void ShowCard(const Mode& mode, const Ref<Node>& card) {
    // Hidden for every card at first; ShowMazeWeek alone shows it again.
    card->At("time_label")->setVisible(false);
    card->setSkin(mode.skin);
    ShowState(mode, card);
    card->At("title_label")->setString(tr(mode.title));
    card->At("desc_label")->setString(tr(mode.desc));
    SetButtonText(ButtonAt(card, "qianwang"), tr("loc_task_button_goto"));
    card->At("reddot")->setVisible(mode.isRed());
    // Has to follow ShowState, because in the settlement hour it replaces the animation chosen
    // there.
    if (mode.function == FUNC_UNLOCK_TYPE::maze) ShowMazeWeek(card);
    ShowSamples(card->At("reward_area"), *GetFuncUnlockCfg(mode.function));
  }

  // Despite its name, "unlocked" is the look of a card that can't be entered: the mode is closed,
  // or the player has no corps for the legion war. "truce" is the look with a stage label, and
  // "idle" that of the other open modes.
  void ShowState(const Mode& mode, const Ref<Node>& card) {
    const Ref<Node> lock = card->At("lock_label");
    const FuncGate gate = IsFuncOpen2(mode.function);
    const bool isLegionWar = mode.function == FUNC_UNLOCK_TYPE::CorpsBattle;
    if (!gate.open) {
      card->playAnimation("unlocked");
      lock->setString(gate.tip);
      // Without an unlock time the gate's tip stays. With one, the countdown takes its place on
      // the same label.
      if (gate.unlockTime == 0) return;
      CountDown(lock, "loc_maze_unlock_countdown", gate.unlockTime);
      isDayCounted_ = true;
    } else if (!isLegionWar) {
      card->playAnimation("idle");
    } else if (IsHasCorps()) {
      card->playAnimation("truce");
      card->At("stage_label")->setString(GetLegionWarStage());
    } else {
      card->playAnimation("unlocked");
      lock->setString(tr("loc_corps_war_open_tips"));
    }
  }

  // The maze starts over each week. In its last hour it is being settled, even for players who haven't opened it.
  void ShowMazeWeek(const Ref<Node>& card) {
    constexpr std::int64_t kSettlement = 3600;
    const std::int64_t now = ServerSeconds();
    // This is the number of seconds left, not a time stamp, so the countdown below ends at now +
    // left. With 1800 left the card shows the settlement; with exactly 3600 or more it still
    // counts down.
    const std::int64_t left = timeutils::GetNextMondayTimeStamp(now);
    if (left < kSettlement) {
      card->playAnimation("truce");
      card->At("stage_label")->setString(tr("loc_seasons_settlement_button"));
      return;
    }
    const Ref<Node> time = card->At("time_label");
    time->setVisible(true);
    CountDown(time, "loc_maze_label_countdown", now + left);
  }

  void Go(const Mode& mode) {
    // These two check their unlock again when they open. If that fails, the player stays at the
    // hub, so jumpIndex_ is kept and the next redraw doesn't scroll away from the card he tapped.
    const bool isGated = mode.function == FUNC_UNLOCK_TYPE::CorpsBattle || mode.function == FUNC_UNLOCK_TYPE::heroArena;
    const bool isClosed = isGated && !IsFuncOpen(mode.function);
    if (!isClosed) jumpIndex_ = -1;  // when the mode changes something, the first card shows again
    mode.open();
  }

  // ---- Guides ----

  void CheckTriggerGuide() {
    // If the card is out of sight there is no button, and so neither a mark nor an arrow.
    const Ref<Node> button = GetGotoButton(jumpIndex_);
    if (!button) return;
    // Without a guide, the button of the card the window was opened for is merely marked.
    if (!GetIsTriggerGuide()) return FocusOneButton(button, 0);
    const auto function = GetTriggerGuideFunctionId();
    if (!function) return;
    // Looks through the whole table instead of the cards shown. A function unknown here, or one
    // without a text of its own, gets the usual text.
    const auto* mode = std::ranges::find(kModes, *function, &Mode::function);
    const bool hasText = mode != std::end(kModes) && mode->guideText;
    // The last card takes arrow direction 2, the others 1: of five cards only the fifth gets 2.
    // The guide's data are cleared by the callback, not here.
    OpenWindow(GuideArrowParam{
        .focusNode = button,
        .arrowDirection = jumpIndex_ == Count(showFuncList_) ? 2 : 1,
        .arrowText = hasText ? tr(mode->guideText) : "点击前往按钮",
        .callback = ClearTriggerGuideData});
  }

  // The tutorial points at a card.
  void FocusCard(const event_trigger_action_focus_ui_node& focus) {
    constexpr int kVisible = 3;
    // Commands for other windows are ignored, and a guide to a function takes precedence over the
    // tutorial.
    if (focus.m_windowId != OnGetWindowType() || GetIsTriggerGuide() || GetTriggerGuideFunctionId()) return;
    const std::string& name = focus.m_nodePathName;
    // "node" is the tutorial's name for the hero arena's card. A name not listed here is looked up
    // as function 0.
    const int card = FindCard(
        name == "node"         ? FUNC_UNLOCK_TYPE::heroArena
        : name == "pvp"        ? FUNC_UNLOCK_TYPE::pvp
        : name == "expedition" ? FUNC_UNLOCK_TYPE::expedition
                               : 0);
    if (card == 0) return;
    // Scrolls first, since GetGotoButton finds only cards in sight. Card 5 jumps to row 2, which
    // is card 3, so that 4 and 5 follow it into view. The first three cards need no jump.
    if (card > kVisible) funcSlider_->jumpToRow(card - kVisible);
    const Ref<Node> button = GetGotoButton(card);
    if (!button) return;
    event_trigger_layer_focus_button command;
    command.m_pButtonNode = button;
    PostEvent(command.Make());
  }

  // The element at index 0 is card 1.
  std::vector<const Mode*> showFuncList_;
  int jumpIndex_ = -1;  // the card to begin with
  // Advanced by callbackOnUpdate, refilled at each redraw.
  CountdownLabels updateTxt_;
  bool isDayCounted_ = false;  // a card counts down to the day that opens its mode
  Ref<GUIScrollSlider> funcSlider_;
};

const RegisterWindow<WindowArena> kArena(ArenaHubParam::kWindow);

}  // namespace
