/*
 * Shows the player's troops for one march order and sends the one he chooses. UpdateUI rebuilds
 * rows_ from the troop data and has the list repaint them; a tap on a card or the end of the entry
 * animation can then ask for the tip beside a troop. For a formed troop that tip waits for the
 * reply to a trial request, and its callbacks lead to the formation window or to Send.
 * ShowTeamTips stores the troop in troopId_, which the trial and the real request both read, so
 * Send relies on a tip having been asked for first.
 */
#include "game/slg/windows/troops/window_622_slg_team_list.h"

#include <algorithm>
#include <functional>
#include <optional>
#include <set>
#include <string_view>
#include <utility>
#include <vector>

#include "game/activity/config/config_recharge.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/safe_area.h"
#include "game/common/warnings.h"
#include "game/guide/jump_func.h"
#include "game/heroes/data_hero.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_records.h"
#include "game/slg/slg_requests.h"
#include "game/slg/troop_strength.h"
#include "game/slg/unit_kinds.h"
#include "game/slg/windows/troops/march_tip.h"
#include "game/slg/windows/troops/window_623_slg_team_formation.h"
#include "game/slg/windows/troops/window_626_slg_healing.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"
#include "host/ui/node.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/window.h"

namespace {

// Empty for a troop that is ready.
std::string_view GetStateIcon(const SLGTroopData& troop) {
  // The views returned below point to literals, not to this local string, so a Row can keep one
  // after the call.
  const std::string state = GetSLGTroopState(troop).state;
  if (state == SLGTroopState::idling) return "";
  if (state == SLGTroopState::treating) return "hurt";
  if (state == SLGTroopState::battling) return "attack";
  if (state != SLGTroopState::garrisoning) return "move";
  const auto march = GetSLGMarchById(troop.marchId);
  // A garrisoning troop is either gathering or defending, and its march tells which. While the
  // march isn't known the icon is "defend"; OnUpdate repaints once the answer changes.
  return march && march->action == SLGAtkType::gather ? "collect" : "defend";
}

// A troop under treatment may still march unless it is badly hurt; TapRow sends the badly hurt one
// to the healing window instead.
bool CanMarch(const SLGTroopData& troop) {
  const auto [state, isBadly] = GetSLGTroopState(troop);
  return state == SLGTroopState::idling || (state == SLGTroopState::treating && !isBadly);
}

// Goals that are attacked once, without a count.
bool IsAttackedOnce(const SLGUnitData& unit) { return unit.city || unit.front || unit.box || IsWarBuilding(unit); }

// The duration and the count of rallies apply to any goal. The power limits are added when the
// goal has a rally boss with a config row, whose type selects them; otherwise they keep their
// defaults.
SLGRallySettings GetRallySettings(const SLGMarchOrder& order) {
  SLGRallySettings rally{.duration = gSLGData.assembleTime, .rallyCount = order.rallyCount};
  const Ref<SLGMonster> boss = GetRallyBoss(*order.unit);
  const auto target = boss ? GetAssembleMonsterById(boss->cfgId) : nullptr;
  if (!target) return rally;
  const int kind = target->int32Value("type");
  rally.power = GetAssemblePower(kind);
  rally.openPower = GetAssemblePowerIsOpen(kind);
  return rally;
}

class WindowSLGTeamList : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;

 private:
  // The row's index is the number of its troop; the title is row 0.
  struct Row {
    // The kind decides which fields are filled: troop for kCustom, lock for kLock. Check it before
    // using troop, which is null in the other kinds.
    enum Kind { kTitle, kCustom, kEmpty, kLock } kind = kTitle;
    Ref<SLGTroopData> troop;
    SLGTroopLock lock;
    // No value means not painted since the last rebuild, while an empty string means painted as
    // ready. OnUpdate compares painted rows alone.
    std::optional<std::string_view> icon;  // of its troop's state, as it was painted
  };

  void OnUpdate();
  void UpdateUI();
  void PrePareTeamData();
  void ShowRow(int index, const Ref<Node>& item);
  void ShowTroop(Row& row, const Ref<Node>& card) const;
  void TapRow(int index);
  void CheackDefaultTips();
  void HealingTeam(int index);
  void OpenFormView(int index);
  const Row* FindRow(int index) const;
  void Send(int attackTimes);
  // With calcDuration the troop doesn't set out.
  void AtkSendMsg(bool calcDuration, int attackTimes, std::function<void(const SLGMarchReply& reply)> callback);

  // ---- The tip beside a troop. A trial request gets the march's duration before it opens. ----
  void ShowTeamTips(int index);
  void ShowCreateTip(int index);
  void ShowMarchTip(int index, const SLGMarchReply& trial);
  void PlaceTip(int index, const Ref<Node>& tip);

  SLGMarchOrder order_;
  std::vector<Row> rows_;
  Ref<GUIScrollSlider> list_;
  std::set<int> painted_;  // the rows that the list has shown so far: only they get a tip
  // It is 0 after a tip for an empty place, which also makes ShowMarchTip drop a trial reply that
  // arrives late.
  int troopId_ = 0;        // whose tip was asked for last
  // 0 is the title's row, which has no arrow, so it stands for no arrow at all.
  int tipRow_ = 0;         // the row with the arrow: the last one whose troop's tip has opened
  bool hasTip_ = false;    // one has opened for this order
  MarchTip marchTip_{*this, [this](int troopId) { OpenFormView(troopId); }, [this](int times) { Send(times); }};
};

void WindowSLGTeamList::InitUI() {
  AlignCenter();
  LoadLayout("slg_army_state_ui.ani");
  SetCloseableMask(true);
  SetClickBoundBox({});  // a touch that no control takes closes the window
  CoverScreen(root->At("mask"));
  const Ref<Node> panel = root->At("right_center");
  PlaceInSafeArea(root->At("left_top"), {0, 1});
  PlaceInSafeArea(panel, {1, 0.5});
  SetButtonText(ButtonAt(root, "back"), "");
  // The kind picks the layout and the height together: 0 is the title, 37 high, and 1 is a card,
  // 60 high. Formed, empty and locked troops share the card and differ by skin.
  list_ = CreateList(
      panel->At("slider"),
      {.count = [this] { return Count(rows_); },
       .files = {"slg_army_state_ui_right_word.ani", "hero_small_card_item_slg_army_btn.ani"},
       .heights = {37, 60},
       .kind = [this](int index) { return rows_[index].kind == Row::kTitle ? 0 : 1; },
       .show = [this](int index, const Ref<Node>& item) { ShowRow(index, item); },
       .click =
           [this](int index, const Ref<Node>& button) {
             if (button->buttonType() == "card") TapRow(index);
           }});
  root->OnClick(GoBackOn("back"));
  // The tip is placed once, by the card's world position, so it waits until the entry animation
  // has ended.
  root->OnAnimationEnd("enter", [this] {
    CheackDefaultTips();
    PostEvent(EVENT_TYPE::e_event_trigger_event_enter_slg_troop_ui);
  });
  callbackOnUpdate = [this](double) { OnUpdate(); };
}

void WindowSLGTeamList::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  order_ = *ReadParam<SLGMarchOrder>(param);
  // This check must come before anything else uses the order: AtkSendMsg and GetRallySettings
  // dereference the unit without testing it.
  if (!order_.unit) return GoBack();  // opened without a goal
  // With troopId_ at 0, a trial reply for the previous order matches no row until another troop's
  // tip is asked for.
  troopId_ = tipRow_ = 0;
  painted_.clear();
  // Opened again for another goal: the tip was about the previous one.
  if (std::exchange(hasTip_, false)) PostEvent(EVENT_TYPE::e_event_type_close_floating_window);
  UpdateUI();
  root->playAnimation("enter");
}

bool WindowSLGTeamList::OnDoEvent(const Event& event) {
  switch (event.GetEvent()) {
    case EVENT_TYPE::e_event_type_slg_create_team_success:
      UpdateUI();
      // The new troop is in rows_ by now, so the default tip can pick it. The other events just
      // repaint and leave the choice of troop alone.
      CheackDefaultTips();
      break;
    case EVENT_TYPE::e_event_type_slg_team_update:
    case EVENT_TYPE::e_event_type_slg_team_healing_success:
    case EVENT_TYPE::e_event_type_slg_update_hud_team_state: UpdateUI(); break;
  }
  return true;
}

// No event tells that a troop's hero has recovered, or that the march has come which says what the troop does there.
void WindowSLGTeamList::OnUpdate() {
  // A row with an icon has been through ShowTroop, so its troop is set. For example, a troop
  // painted as "hurt" whose treatment ends now yields "", and the difference triggers one rebuild,
  // which also resets the icons.
  const auto isOutdated = [](const Row& row) { return row.icon && *row.icon != GetStateIcon(*row.troop); };
  if (std::ranges::any_of(rows_, isOutdated)) UpdateUI();
}

// ---- The list ----

void WindowSLGTeamList::UpdateUI() {
  PrePareTeamData();
  list_->refresh(true);
}

// Row 0 is the title, so troop 1 lands at index 1 and an index can be used as a troop number. With
// two usable troops and three locks, the troops are rows 1 and 2 and the locks rows 3 to 5. The
// rebuild invalidates pointers from FindRow.
void WindowSLGTeamList::PrePareTeamData() {
  rows_.assign(1, Row{});
  const int usable = GetUnlockTeamNumSLG().count;
  for (int troopId = 1; troopId <= usable; ++troopId) {
    const auto troop = GetSLGTroopById(troopId);
    // A troop record without heroes counts as empty, so the player is offered to create the troop.
    const bool isFormed = troop && GetSLGTeamTroopHeroes(*troop) > 0;
    rows_.push_back(isFormed ? Row{.kind = Row::kCustom, .troop = troop} : Row{.kind = Row::kEmpty});
  }
  for (const SLGTroopLock& lock : GetSLGTroopLocks()) rows_.push_back({.kind = Row::kLock, .lock = lock});
}

void WindowSLGTeamList::ShowRow(int index, const Ref<Node>& item) {
  Row& row = rows_[index];
  // Rebuilds don't clear this set; only opening the window for an order does.
  painted_.insert(index);
  // The title has to leave here, because the arrow and the skins below belong to the card's
  // layout.
  if (row.kind == Row::kTitle) return item->At("word_label")->setString(tr("loc_slg_map_troop_desc_1"));
  // Indexed by the lock's kind, so the order must follow the values of that enum, starting at 0.
  static constexpr const char* kLocks[] = {"lock", "week", "permanent"};
  item->At("arrowhead")->setVisible(index == tipRow_);
  switch (row.kind) {
    case Row::kCustom: ShowTroop(row, item); break;
    case Row::kLock: item->setSkin(kLocks[row.lock.kind]); break;
    default: item->setSkin("unlocked");
  }
}

void WindowSLGTeamList::ShowTroop(Row& row, const Ref<Node>& card) const {
  const SLGTroopData& troop = *row.troop;
  // Remembered for OnUpdate, which is why the row is taken by non-const reference.
  row.icon = GetStateIcon(troop);
  // Three looks: plain for a ready troop, one of its own for a hurt troop, and a common one for
  // the other states. The state animation is set just for the last two.
  card->setSkin(row.icon->empty() ? "card" : *row.icon == "hurt" ? "card_state" : "card_unlocked");
  if (!row.icon->empty()) card->At("state_anim")->setSkin(*row.icon);
  card->At("troops_number_label")->setString(ToText(troop.troopId));
  const auto hero = GetHeroDataByHeroId(GetSLGTeamTroopHeroes(troop));
  if (hero) ShowSquareHead(card, hero->modelId, hero->star, GetHeroIsAwake(hero->heroId));
}

// Null when the index is out of range, as it may be when a callback comes back after the list has
// shrunk. The pointer holds until the next rebuild of rows_.
const WindowSLGTeamList::Row* WindowSLGTeamList::FindRow(int index) const {
  return index >= 0 && index < Count(rows_) ? &rows_[index] : nullptr;
}

void WindowSLGTeamList::TapRow(int index) {
  constexpr std::int64_t kJumpToMarchCard = 121;
  // A copy, so that it survives a rebuild of rows_ during the calls below.
  const Row row = rows_[index];
  if (row.kind == Row::kEmpty) ShowTeamTips(index);
  // HealingTeam ignores troops that aren't being treated, so a tap on a troop that is moving or
  // fighting does nothing.
  if (row.kind == Row::kCustom) CanMarch(*row.troop) ? ShowTeamTips(index) : HealingTeam(index);
  if (row.kind != Row::kLock) return;
  switch (row.lock.kind) {
    case SLGTroopLock::kByLevel: Warn(row.lock.unlockStr); break;
    case SLGTroopLock::kMarch: JumpToManager(kJumpToMarchCard); break;
    case SLGTroopLock::kMarchForGood: JumpToManager(kJumpToMonthCards); break;
  }
}

// Prefers the first formed troop that can march, then the first empty place. If troop 1 is
// fighting and troop 2 is idle, row 2 gets the tip; if all are busy and none is empty, no tip
// opens.
void WindowSLGTeamList::CheackDefaultTips() {
  auto found =
      std::ranges::find_if(rows_, [](const Row& row) { return row.kind == Row::kCustom && CanMarch(*row.troop); });
  if (found == rows_.end()) found = std::ranges::find(rows_, Row::kEmpty, &Row::kind);
  if (found != rows_.end()) ShowTeamTips(static_cast<int>(found - rows_.begin()));
}

// ---- The tip beside a troop ----

void WindowSLGTeamList::ShowTeamTips(int index) {
  const Row* row = FindRow(index);
  if (!row || !painted_.contains(index)) return;
  // Set before the request goes out, because AtkSendMsg reads it and ShowMarchTip later compares
  // the reply's row with it.
  troopId_ = row->kind == Row::kCustom ? row->troop->troopId : 0;
  if (row->kind == Row::kEmpty) return ShowCreateTip(index);
  // Title and locked rows end here.
  if (troopId_ == 0) return;
  AtkSendMsg(true, 0, WhileOpen([this, index](const SLGMarchReply& reply) { ShowMarchTip(index, reply); }));
}

void WindowSLGTeamList::ShowCreateTip(int index) {
  const Ref<Node> tip = Node::createNodeFromFile("tips_slg_march.ani");
  tip->playAnimation("create");
  tip->At("desc_label")->setString(tr("loc_slg_map_troop_desc_3"));
  SetButtonText(ButtonAt(tip, "chuangjian"), tr("loc_slg_map_troop_button_create"));
  tip->OnClick(WhileOpen([this, index](const Ref<Node>& button) {
    if (button->buttonType() == "chuangjian") OpenFormView(index);
  }));
  PlaceTip(index, tip);
}

void WindowSLGTeamList::ShowMarchTip(int index, const SLGMarchReply& trial) {
  // The list may have changed while waiting for the server, and the troop may have set out.
  const Row* row = FindRow(index);
  // Comparing with troopId_ also drops the reply for a troop when the player has meanwhile asked
  // for another's tip.
  if (!row || row->kind != Row::kCustom || row->troop->troopId != troopId_ || !CanMarch(*row->troop)) return;
  const Ref<Node> tip = marchTip_.Create(order_, *row->troop, trial);
  if (!tip) return;
  // The arrows are switched on the two cards directly, since a refresh would scroll the list. The
  // old card may have no item at the moment; ShowRow then paints it without the arrow when it is
  // next shown.
  if (const auto item = tipRow_ > 0 ? list_->GetItem(tipRow_) : nullptr) item->At("arrowhead")->setVisible(false);
  tipRow_ = index;
  list_->ShowRow(index)->At("arrowhead")->setVisible(true);
  PlaceTip(index, tip);
}

void WindowSLGTeamList::PlaceTip(int index, const Ref<Node>& tip) {
  // The board is anchored at the middle of its right edge, so it extends to the left of the card:
  // a card at x = 600 gives the tip x = 558.
  constexpr double kDistance = 42;
  // Each repaint takes the list back to its top, so the card may be out of sight.
  const Point card = list_->ShowRow(index)->convertToWorldSpace({0, 0});
  const Ref<Node> board = tip->At("tips_bg");
  board->setAnchorPoint({1, 0.5});
  // Lets OnOpenWindow know that there is a tip to close when the window is opened for another
  // goal.
  hasTip_ = true;
  OpenTip(tip, {.worldPos = Point{card.x - kDistance, card.y},
                .background = board,
                .edges = {{TipEdge::BottomCentred}, {TipEdge::TopCentred}},
                .isKeepOpen = true});
}

// ---- Where it leads ----

void WindowSLGTeamList::HealingTeam(int index) {
  const Row* row = FindRow(index);
  if (!row || row->kind != Row::kCustom || GetSLGTroopState(*row->troop).state != SLGTroopState::treating) return;
  OpenWindow(SLGTroopHealParam{row->troop});
}

void WindowSLGTeamList::OpenFormView(int index) {
  // Closing the formation window asks for the tip again, so a new or changed troop gets a fresh
  // trial. The row's index serves as the tab because both are the troop's number.
  OpenWindow(SLGFormationParam{.curSelectTab = index, .callback = WhileOpen([this, index] { ShowTeamTips(index); })});
  PostEvent(EVENT_TYPE::e_event_type_close_floating_window);
}

// The window stays open until the reply comes, then closes.
void WindowSLGTeamList::Send(int attackTimes) {
  AtkSendMsg(false, attackTimes, WhileOpen([this](const SLGMarchReply&) { GoBack(); }));
}

void WindowSLGTeamList::AtkSendMsg(bool calcDuration, int attackTimes,
                                   std::function<void(const SLGMarchReply& reply)> callback) {
  const SLGUnitData& unit = *order_.unit;
  SLGMarchRequest request{
      .targetId = unit.id,
      .point = unit.point,
      .troopId = troopId_,
      .action = order_.attackType,
      .calcDuration = calcDuration};
  // Each of these optional parts goes with one action. The attack count is left out for goals
  // attacked once, and a trial for other goals carries 0.
  if (request.action == SLGAtkType::rally) request.assemble = GetRallySettings(order_);
  if (request.action == SLGAtkType::join) request.joinRally = SLGJoinedRally{order_.marchId};
  if (request.action == SLGAtkType::attack && !IsAttackedOnce(unit)) request.monster = SLGAttackCount{attackTimes};
  RequestSLGMarch(request, std::move(callback));
}

const RegisterWindow<WindowSLGTeamList> kSLGTeamList(SLGMarchOrder::kWindow);

}  // namespace
