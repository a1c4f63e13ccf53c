// A building on the map of several servers: who owns it, who is building it up or tearing it down, and what the
// player's troops can do there.
#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/corps/data_corps.h"
#include "game/icons/cost_text.h"
#include "game/icons/map_building.h"
#include "game/items/items.h"
#include "game/player/player_icons.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/map_tips.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/tips/building_tip.h"
#include "game/tips/explain_tips.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

// Turns a building's record into one State, and lets that state decide the animation, emblems,
// progress bar and buttons of the tip. UpdateKVKBuilding computes the state afresh on each redraw,
// GetLook translates it into a drawing, and ShowButtons stores in kinds_ what each slot will do
// when KVKBtnClick is called. Between redraws OnUpdate moves just the opening countdown or the
// percentage, from openTime_ and fixTimeInfo. An alliance base takes a shorter path,
// UpdateKVKAlliBase, with no state at all.
constexpr std::int64_t kReinforceItem = 180460002, kShellItem = 180460003;
constexpr Size kFullBar{80, 13};
// Packed as red, green, blue and alpha, one byte each.
constexpr std::uint32_t kGreen = 0x00ff00ff, kRed = 0xff0000ff;

// What a button of the building's state does.
namespace KVKBtnType {
// joinRemove has the same text as remove, so KVKBtnClick treats the two alike.
constexpr std::string_view build = "build", recall = "recall", rally = "rally", destroy = "destroy", expel = "expel",
                           garrison = "garrison", reinforce = "reinforce", shelling = "shelling", restore = "restore",
                           remove = "remove", joinRemove = "remove", attack = "attack";
}

// ---- What the building's record means ----

enum State {
  kNothing,    // somebody without an alliance works on it: nothing of the state is drawn
  kPowerOnly,  // held by an alliance that doesn't own it, and idle
  kClosed,     // a door
  kUnclaimed,
  kOursUnfinished,
  kTheirsUnfinished,
  kWeBuild,
  kTheyBuild,
  kOursTornDown,  // unfinished
  kTornDown,
  // The order matters from here on: for state >= kOurs the code reads building.owner without a
  // check and shows the reinforcement. A state that can occur without an owner has to stand above
  // this line.
  kOurs,
  kTheirs,
  kOursDamaged,
  kTheirsDamaged,
  kWeDestroy,
  kTheyDestroy,
  kOursRepaired,
  kTheirsRepaired,
};

// An occupier whose alliId is 0 doesn't hold the building, though it may still be working on it;
// GetState answers kNothing for that if the building has no finished owner.
bool IsHeld(const SLGBuilding& building) { return building.occupier && building.occupier->alliId > 0; }

// The first half deals with buildings nobody has finished, the second with finished ones. Within
// each, work in progress is looked at before ownership alone, because a building being worked on
// also has an owner or a holder that would match a calmer state.
State GetState(const SLGBuilding& building) {
  const bool isOwnerOurs = building.owner && IsOwnAlliance(building.owner->alliId);
  const bool isHolderOurs = IsHeld(building) && IsOwnAlliance(building.occupier->alliId);
  // Relies on IsWorkedOn being true only when there is an occupier, as the occupier is read right
  // after it.
  const bool isTornDown = building.IsWorkedOn() && building.occupier->destroy;
  if (!building.owner || !building.owner->owned) {
    if (!IsHeld(building)) {
      if (building.IsWorkedOn()) return kNothing;
      // Nobody holds it and nobody works: without an owner it is free to take, with one it is a
      // site left unfinished.
      return !building.owner ? kUnclaimed : isOwnerOurs ? kOursUnfinished : kTheirsUnfinished;
    }
    if (!building.IsWorkedOn()) return kPowerOnly;
    // Tearing down is judged by the owner and building up by the holder. If we own the unfinished
    // site and another alliance builds there, the result is kTheyBuild; if they tear it down,
    // kOursTornDown.
    if (isTornDown) return isOwnerOurs ? kOursTornDown : kTornDown;
    return isHolderOurs ? kWeBuild : kTheyBuild;
  }
  // On a finished building it is the other way round: destruction is named after the holder who
  // does it, repair after the owner who gains by it.
  if (isTornDown) return isHolderOurs ? kWeDestroy : kTheyDestroy;
  if (building.IsWorkedOn()) return isOwnerOurs ? kOursRepaired : kTheirsRepaired;
  // An idle building with a holder counts as whole whatever its points. Ours at 300 of 1000 is
  // kOurs while held and kOursDamaged once nobody holds it.
  const bool isWhole = IsHeld(building) || building.owner->currHp >= building.owner->maxHp;
  return isWhole ? (isOwnerOurs ? kOurs : kTheirs) : (isOwnerOurs ? kOursDamaged : kTheirsDamaged);
}

// ---- What each state shows ----

enum Emblem { kNobody, kOwner, kHolder, kOwn };
enum Value {
  kZero,   // and no colour
  kShare,  // the hit points that are left
  kFull,
  kLive,      // moves with the work
  kLiveHeld,  // the same if anybody is there, else the hit points
};

struct StateLook {
  int animation;  // "lighthouse1" to "lighthouse5"; 5 more with a reward
  Emblem left, right;
  Value value = kZero;
  // Bar 1 goes with the left emblem and bar 2 with the right one; 0 leaves both bars empty.
  int bar = 0;  // the one that shows it
  bool isDestroy = false;
  std::uint32_t color = 0;
};

// kNothing and kPowerOnly end in the default, whose animation 0 doesn't exist as a view.
// UpdateKVKBuilding has to keep those two away from ShowState.
constexpr StateLook GetLook(State state) {
  switch (state) {
    case kClosed: return {5, kNobody, kNobody};
    case kUnclaimed: return {1, kNobody, kNobody};
    case kOursUnfinished: return {1, kOwner, kNobody, kShare, 1, false, kGreen};
    case kTheirsUnfinished: return {1, kNobody, kOwner, kShare, 2, false, kRed};
    case kWeBuild: return {1, kHolder, kNobody, kLive, 1, false, kGreen};
    case kTheyBuild: return {2, kNobody, kHolder, kLive, 2, false, kRed};
    case kOursTornDown: return {2, kOwner, kNobody, kLive, 1, true, kRed};
    case kTornDown: return {2, kNobody, kHolder, kLive, 2, true, kRed};
    case kOurs: return {4, kOwner, kNobody, kFull, 1, false, kGreen};
    case kTheirs: return {3, kNobody, kOwner, kFull, 2, false, kRed};
    case kOursDamaged: return {3, kOwner, kNobody, kLiveHeld, 1, false, kGreen};
    case kTheirsDamaged: return {4, kNobody, kOwner, kLiveHeld, 2, false, kRed};
    // Here and in the next state the left emblem is the player's own alliance, whoever the holder
    // is, and the bar on the right stands for the owner's points.
    case kWeDestroy: return {3, kOwn, kOwner, kLive, 2, true, kRed};
    case kTheyDestroy: return {4, kOwn, kOwner, kLive, 2, true, kRed};
    case kOursRepaired: return {3, kOwner, kNobody, kLive, 1, false, kGreen};
    case kTheirsRepaired: return {4, kNobody, kOwner, kLive, 2, false, kRed};
    default: return {};
  }
}

// The server gives the hit points at one moment and how fast they change; the tip continues from there.
struct LiveProgress {
  bool isDestroy = false;
  std::int64_t refreshedAt = 0;  // ms
  // The speed is in points per second; isDestroy decides whether the change is added or taken
  // away.
  double speed = 0, currHp = 0, maxHp = 0;
  int bar = 0;
};

// Opening the tip draws everything from the start, while news redraws with isRefresh set, so that
// a percentage already running isn't begun again. The countdown and the percentage are driven by
// OnUpdate, not by news.
class WindowSLGKVKMapTip : public BuildingTip {
 public:
  void InitUI() override {
    InitTip("slg_kvv_popup_all_building_state_details.ani");
    // Has to be read before any state colours the label; later it would return the colour of the
    // last state shown.
    plainColor_ = root->At("repair_label2")->getTextColor();
    root->OnClick([this](const Ref<Node>& button) { Click(button); });
    for (int slot = 1; slot <= std::ssize(kinds_); ++slot) {
      // The kind is looked up at the click, not when the handler is bound, so one handler serves
      // whatever the current state put into the slot. Slots count from 1 and kinds_ from 0.
      GetSlot(slot)->OnClick([this, slot](const Ref<Node>&) { KVKBtnClick(kinds_[slot - 1]); });
    }
    callbackOnUpdate = [this](double) { OnUpdate(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    if (!TakeUnit(*ReadParam<SLGMapTipParam>(param))) return;
    // Cleared before UpdateUI, or the building shown earlier would leak into this one: its
    // openTime_ would count as a door that has just opened, and its fixTimeInfo would keep writing
    // a percentage. A lastUpdateTime of 0 lets the next OnUpdate through without a pause.
    fixTimeInfo.reset();
    openTime_ = lastUpdateTime = 0;
    root->At("coordinate_label")->setString(tr("loc_slg_map_coordinate", {data.tilePos.x, data.tilePos.y}));
    UpdateUI();
    Post(true);
    PlaceBoard(data.worldPos);
  }

  bool OnDoEvent(const Event& event) override {
    if (TakeNews(event)) UpdateUI(true);
    return true;
  }

  void OnTouchedOutside() override { Post(false); }

 private:
  bool IsBase() const { return viewType == SLGMapTipType::kvkAlliBase; }
  // A unit without a record yields an empty building, so callers needn't check for null.
  SLGBuilding GetBuilding() const {
    const auto building = GetSLGKVKBuildingData(*data.unit);
    return building ? *building : SLGBuilding();
  }

  // Tells the guide.
  void Post(bool isEntered) const {
    struct Kind {
      std::string_view type;
      int enter, close;
    };
    constexpr Kind kKinds[] = {
        {SLGMapTipType::kvkAlliBase, EVENT_TYPE::e_event_trigger_event_enter_slg_kvk_alli_base_ui,
         EVENT_TYPE::e_event_trigger_event_close_slg_kvk_alli_base_ui},
        {SLGMapTipType::kvkFlag, EVENT_TYPE::e_event_trigger_event_enter_slg_kvk_flag_ui,
         EVENT_TYPE::e_event_trigger_event_close_slg_kvk_flag_ui},
        {SLGMapTipType::kvkDoor, EVENT_TYPE::e_event_trigger_event_enter_slg_kvk_door_ui,
         EVENT_TYPE::e_event_trigger_event_close_slg_kvk_door_ui},
        {SLGMapTipType::kvkFront, EVENT_TYPE::e_event_trigger_event_enter_slg_kvk_front_ui,
         EVENT_TYPE::e_event_trigger_event_close_slg_kvk_front_ui},
        {SLGMapTipType::kvkThrone, EVENT_TYPE::e_event_trigger_event_enter_slg_kvk_throne_ui,
         EVENT_TYPE::e_event_trigger_event_close_slg_kvk_throne_ui},
    };
    // A view type outside the table posts nothing.
    const auto kind = std::ranges::find(kKinds, std::string_view(viewType), &Kind::type);
    if (kind != std::end(kKinds)) PostEvent(isEntered ? kind->enter : kind->close);
  }

  // ---- The views ----

  void UpdateUI(bool isRefresh = false) {
    IsBase() ? UpdateKVKAlliBase(isRefresh) : UpdateKVKBuilding(isRefresh);
    ShowMarkButton();
  }

  void ShowHead(const SLGBuilding& building) {
    const auto row = GetSLGBuildingCfgById(building.cfgId);
    root->At("name_label")->setString(row ? tr(row->strValue("name")) : "");
    root->At("corps_label1")->setString(tr("loc_activity_kvk_building_status_3"));
    ShowMapBuilding(root->At("fortrees_anim"), row);
  }

  void ShowOwner(std::int64_t allianceId) {
    UpdateAllianceIconAndName(
        root->At("badge_corps_anim"), root->At("corps_label2"), GetSLGUnionById(allianceId), true);
  }

  void UpdateKVKAlliBase(bool isReturn) {
    const SLGBuilding building = GetBuilding();
    Play("fortrees1", isReturn);
    ShowHead(building);
    ShowOwner(building.alliId);
    root->At("unlocked_label")->setString("");
  }

  void UpdateKVKBuilding(bool isReturn) {
    const SLGBuilding building = GetBuilding();
    const auto row = GetSLGBuildingCfgById(building.cfgId);
    // The reward counts only until the building is first claimed; once it is empty, ShowState also
    // picks the animations without a reward.
    const std::string reward = row && !building.firstClaimed ? row->strValue("reward") : "";
    // Read before openTime_ is overwritten below, as it is the only trace that the last drawing
    // was of a closed door.
    const bool wasClosed = openTime_ > 0;
    const std::int64_t openTime = GetSLGKVKOpenTime(*data.unit);
    // Kept only while it lies ahead: with an opening at 5000, a clock of 4999 stores 5000 and a
    // clock of 5000 stores 0.
    openTime_ = ServerMilliseconds() < openTime ? openTime : 0;
    // Otherwise the percentage of earlier work would resume in OnUpdate as soon as the door opens.
    if (openTime_ > 0) fixTimeInfo.reset();
    if (openTime_ == 0) root->At("unlocked_label")->setString("");
    if (wasClosed && openTime_ == 0) isReturn = false;  // the open building hasn't been shown yet
    const State state = openTime_ > 0 ? kClosed : GetState(building);
    // Slots that the new state doesn't fill end up with an empty kind, which KVKBtnClick ignores.
    kinds_ = {};
    // A closed door is given an empty building, so its power reads 0 whatever the record says.
    if (state != kNothing) ShowPower(state == kClosed ? SLGBuilding() : building);
    const bool isDrawn = state != kNothing && state != kPowerOnly;
    if (isDrawn) {
      ShowState(building, state, !reward.empty(), isReturn);
      ShowButtons(building, state);
      if (state >= kOurs) ShowReinforcement(building, row);
      if (state != kClosed && !reward.empty()) ShowFirstReward(reward, "loc_activity_kvk_building_first_rewards");
    }
    for (int slot = 1; slot <= std::ssize(kinds_); ++slot) GetSlot(slot)->setVisible(isDrawn);
    ShowHead(building);
    root->At("area_label1")->setString(tr("loc_activity_kvk_building_status_1"));
    root->At("area_label2")
        ->setString("{T=rich/btn_consume_12_kvk_integral.png} " + (row ? row->strValue("area") : ""));
    root->At("fighting_label1")->setString(tr("loc_activity_kvk_building_status_2"));
    root->At("repair_label1")->setString(tr("loc_activity_kvk_building_status_4"));
  }

  void ShowState(const SLGBuilding& building, State state, bool hasReward, bool isReturn) {
    constexpr int kWithReward = 5;
    const StateLook look = GetLook(state);
    // Ours with a reward plays 4 + 5, "lighthouse9"; a closed door stays at "lighthouse5" with or
    // without one.
    Play("lighthouse" + ToText(look.animation + (hasReward && state != kClosed ? kWithReward : 0)), isReturn);
    ShowEmblem("badge_corps_anim1", building, look.left);
    ShowEmblem("badge_corps_anim2", building, look.right);
    ShowOwner(state >= kOurs ? building.owner->alliId : 0);

    // A building that is being built may have no owner yet, and its points are then taken from an
    // empty SLGOwner.
    const SLGOwner owner = building.owner.value_or(SLGOwner());
    // A damaged building follows its occupier's speed if it has one; without one it shows the
    // points as they stand.
    const bool isLive = look.value == kLive || (look.value == kLiveHeld && building.occupier);
    const bool isKept = look.value == kLive || look.value == kLiveHeld;
    for (const int bar : {1, 2}) {
      if (bar != look.bar) FillBar(bar, 0);
    }
    if (isKept && isReturn) return;  // the tip goes on with what it has begun to show
    // A state without a colour puts back the layout's own on a first drawing, but leaves the label
    // alone on a refresh.
    if (look.color != 0 || !isReturn) {
      root->At("repair_label2")->setTextColor(look.color != 0 ? look.color : plainColor_);
    }
    if (isLive) {
      // Left blank because OnUpdate writes the percentage from fixTimeInfo, at the latest when its
      // pause is over.
      root->At("repair_label2")->setString("");
      const SLGOccupier& work = *building.occupier;
      fixTimeInfo = {look.isDestroy, work.refreshedAt, work.speed, owner.currHp, owner.maxHp, look.bar};
      return;
    }
    const double share = look.value == kZero ? 0 : look.value == kFull ? 1 : GetShare(owner.currHp, owner.maxHp);
    ShowPercent(share);
    if (look.bar != 0) FillBar(look.bar, share);
  }

  void FillBar(int bar, double share) {
    // Only the width changes: a share of 0.25 makes the bar 20 of 80 wide.
    root->At("progress_bar" + ToText(bar))->setContentSize({kFullBar.width * share, kFullBar.height});
  }
  void ShowPercent(double share) {
    root->At("repair_label2")
        ->setString(tr("loc_activity_kvk_building_repair_percent", {fmt::format("{:.2f}", share * 100)}));
  }

  void ShowEmblem(const char* node, const SLGBuilding& building, Emblem emblem) {
    // A missing owner or holder gives alliance 0 instead of a read from an empty value.
    const std::int64_t alliance =
        emblem == kOwner && building.owner       ? building.owner->alliId
        : emblem == kHolder && building.occupier ? building.occupier->alliId
        : emblem == kOwn                         ? gCorpsData.corpsId
                                                 : 0;
    UpdateAllianceIconAndName(root->At(node), {}, GetSLGUnionById(alliance));
  }

  void ShowPower(const SLGBuilding& building) {
    // Workers without an alliance count too, so the occupier's power appears even where IsHeld is
    // false.
    const bool isThere = IsHeld(building) || building.IsWorkedOn();
    root->At("fighting_label2")
        ->setString(tr("loc_activity_kvk_building_ce",
                       {isThere ? GlobleFunc.FormatThousand(building.occupier->power) : std::string("0")}));
  }

  // Compares the building's strengthen with its row's reinforce value, the same value that must be
  // above zero before Reinforce sends anything.
  void ShowReinforcement(const SLGBuilding& building, const Ref<ConfigRow>& row) {
    constexpr double kFull = 160;
    const std::int64_t most = row ? row->intValue("reinforce") : 0;
    ShowBar(root->At("shield_bar"), kFull, GetShare(building.strengthen, static_cast<double>(most)));
  }

  // The information page stays up until the "fanhui" button makes Click redraw the main view.
  void ShowBuildInfo() {
    const char* view = IsBase() ? "fortrees_info" : "lighthouse_info";
    root->playAnimation(view);
    if (const auto row = GetSLGBuildingCfgById(GetBuilding().cfgId)) {
      root->At(IsBase() ? "fortrees_anim_2" : "fortrees_anim_1")->changeFile(row->strValue("res_ui"));
    }
    ShowBuildingText(root->At(view), "slg_kvv_popup_building_state_info_word.ani", data.cfgId);
  }

  // ---- Work that goes on ----

  void OnUpdate() {
    constexpr std::int64_t kPause = 500;  // ms
    const std::int64_t now = ServerMilliseconds();
    // Does nothing unless a countdown or some work is running, and then at most twice a second.
    if ((openTime_ == 0 && !fixTimeInfo) || MillisecondsSince(lastUpdateTime) < kPause) return;
    lastUpdateTime = now;
    if (openTime_ > 0) {
      // UpdateUI sets openTime_ back to 0 and draws the open building as new, because its view has
      // not been on screen before.
      if (now >= openTime_) return UpdateUI();  // the door stands open
      root->At("unlocked_label")
          ->setString(
              tr("loc_kvk_building_open_countdown", {timeutils::FormatTimePeriod6((openTime_ - now) / 1000).text}));
      return;
    }
    // Always reckoned from the server's figure and the time passed since, so skipped updates lose
    // nothing. With 300 of 1000 points, a speed of 5 and 4 seconds gone, the change is 20: 32.00
    // percent while building, 28.00 while destroying.
    const double change = static_cast<double>(-MillisecondsUntil(fixTimeInfo->refreshedAt)) / 1000 * fixTimeInfo->speed;
    const double share =
        GetShare(fixTimeInfo->currHp + (fixTimeInfo->isDestroy ? -change : change), fixTimeInfo->maxHp);
    ShowPercent(share);
    FillBar(fixTimeInfo->bar, share);
  }

  // ---- The buttons of the state ----

  Ref<Node> GetSlot(int slot) const { return root->At("lighthouse_btn_anim" + ToText(slot)); }

  // The slot must be 1 to 3, as it also picks the entry of kinds_.
  void SetButton(int slot, const std::string& skin, const std::string& text, std::string_view kind) {
    const Ref<Node> button = GetSlot(slot);
    button->setSkin(skin);
    button->At("btn_label")->setString(text);
    kinds_[slot - 1] = kind;
  }

  // The count shown is always 1, white if the player has at least one of the item and red if not.
  static std::string GetPrice(const char* action, std::int64_t item) {
    return tr(action) + "{N}{T=" + GetResourcesIconPath(item) + "}" +
           (GetItemNum(item) > 0 ? "{C=#ffffff}" : "{C=#ff0000}") + " 1";
  }

  void ShowButtons(const SLGBuilding& building, State state) {
    const bool isThere = IsHasKVKGarrisoningByPoint(data.unit->point);
    const auto set = [this](int slot, const char* skin, const char* key, std::string_view kind) {
      SetButton(slot, skin, tr(key), kind);
    };
    // Where the player's troops already garrison the building, the slot offers to recall them in
    // place of the usual action.
    const auto recallOr = [&](int slot, const char* skin, const char* key, std::string_view kind) {
      isThere ? set(slot, "blue0", "loc_slg_recall", KVKBtnType::recall) : set(slot, skin, key, kind);
    };
    // Rally always takes slot 2, which leaves slot 3 for the action that goes with it.
    const auto rally = [&] { set(2, "red0", "loc_slg_map_intro_label_3", KVKBtnType::rally); };
    switch (state) {
      case kUnclaimed: return set(1, "green0", "loc_activity_kvk_repair", KVKBtnType::build);
      case kOursUnfinished: return set(1, "green0", "loc_activity_kvk_repair", KVKBtnType::restore);
      case kTheirsUnfinished: return set(1, "red0", "loc_activity_kvk_destroy", KVKBtnType::destroy);
      case kWeBuild: return recallOr(1, "green0", "loc_activity_kvk_repair", KVKBtnType::build);
      case kTheyBuild: rally(); return set(3, "red0", "loc_activity_kvk_destroy", KVKBtnType::destroy);
      case kOursTornDown: rally(); return set(3, "red0", "loc_activity_kvk_drive", KVKBtnType::expel);
      case kTornDown:
        rally();
        // Only if our own alliance does the tearing down can the button turn into a recall;
        // against another alliance's work it remains an attack.
        if (IsOwnAlliance(building.occupier->alliId)) {
          return recallOr(3, "red0", "loc_activity_kvk_destroy", KVKBtnType::destroy);
        }
        return set(3, "red0", "loc_activity_kvk_destroy", KVKBtnType::destroy);
      case kOurs:
        recallOr(2, "blue0", "loc_activity_kvk_station", KVKBtnType::garrison);
        return SetButton(3, "green0", GetPrice("loc_activity_kvk_reinforce", kReinforceItem), KVKBtnType::reinforce);
      case kTheirs:
        // With a strengthen of 0 troops can go in directly; from 1 upwards the button spends a
        // shell item instead of sending a march.
        if (building.strengthen == 0) return set(1, "red0", "loc_activity_kvk_destroy", KVKBtnType::destroy);
        return SetButton(1, "red0", GetPrice("loc_activity_kvk_destroy", kShellItem), KVKBtnType::shelling);
      case kOursDamaged:
      case kOursRepaired: return recallOr(1, "green0", "loc_activity_kvk_repair", KVKBtnType::restore);
      case kTheirsDamaged:
      case kTheirsRepaired: rally(); return set(3, "red0", "loc_activity_kvk_remove", KVKBtnType::remove);
      case kWeDestroy: return recallOr(1, "green0", "loc_activity_kvk_join_remove", KVKBtnType::joinRemove);
      case kTheyDestroy: rally(); return set(3, "red0", "loc_activity_kvk_attack", KVKBtnType::attack);
      default: return;
    }
  }

  // ---- What the player does ----

  void Click(const Ref<Node>& button) {
    const std::string& type = button->buttonType();
    if (type == "info") ShowBuildInfo();
    // Passing true marks this as a return, so running work goes on from fixTimeInfo rather than
    // starting over.
    if (type == "fanhui") IsBase() ? UpdateKVKAlliBase(true) : UpdateKVKBuilding(true);
    if (type == "juntuan") LookUpAlliance();
    if (type == "shield") {
      ShowExplanation(root->At("shield_info"), tr("loc_activity_kvk_reinforce"), tr("loc_activity_kvk_reinforce_info"));
    }
    if (type == "zhanli") OpenGarrison();
    if (type == "biaoji") ToggleMark();
    if (type == "fenxiang") Share();
  }

  void LookUpAlliance() {
    const std::int64_t alliance = GetBuilding().alliId;
    // A building without an alliance has nothing to look up, so no request goes out.
    if (alliance <= 0) return;
    RequestCorpsInfo(alliance, WhileOpen(OpenCorpsInfo));
  }

  // Recall, rally and the two item actions return early and so skip the checks on marches below.
  // What is left ends in a single march, either to reinforce or to attack.
  void KVKBtnClick(std::string_view kind) {
    if (kind == KVKBtnType::recall) return Recall();
    if (kind == KVKBtnType::rally) {
      // Set ahead of March so that the time is in place when the rally is started.
      gSLGData.assembleTime = 300;
      return March(SLGAtkType::rally);
    }
    if (kind == KVKBtnType::reinforce) return Reinforce(kReinforceItem, false);
    if (kind == KVKBtnType::shelling) return Reinforce(kShellItem, true);
    if (kind.empty()) return;
    // One march to this point at a time: a second one is refused while the first is under way.
    if (IsHasKVKMarchByPoint(data.unit->point)) return WarnKey("loc_activity_kvk_tips_9");
    // Applies to destroy alone; the other kinds may go ahead with a garrison in place.
    if (kind == KVKBtnType::destroy && IsHasKVKGarrisoningByPoint(data.unit->point)) {
      return WarnKey("loc_activity_kvk_tips_11");
    }
    const SLGBuilding building = GetBuilding();
    // Garrisoning helps only if the building is empty or held by our alliance. If we own it but
    // another alliance occupies it, the same button sends an attack.
    const bool isHelp =
        kind == KVKBtnType::build || kind == KVKBtnType::restore ||
        (kind == KVKBtnType::garrison && (!building.occupier || building.occupier->alliId == gCorpsData.corpsId));
    March(isHelp ? SLGAtkType::reinforce : SLGAtkType::attack);
  }

  // The building is checked before the stock, so one that can't be reinforced says so even to a
  // player without the item. The request doesn't name the item; isDestroy alone tells shells from
  // reinforcement.
  void Reinforce(std::int64_t item, bool isDestroy) {
    const auto row = GetSLGBuildingCfgById(GetBuilding().cfgId);
    if (!row || row->intValue("reinforce") <= 0) return WarnKey("loc_activity_kvk_tips_10");
    if (GetItemNum(item) <= 0) return WarnKey("loc_commander_item_not_enough");
    RequestSLGKVKBuildingReinforce({data.unit->id, data.unit->mapId, data.unit->point, isDestroy});
  }

  // As first shown, so that later news don't make the number jump.
  std::optional<LiveProgress> fixTimeInfo;
  std::int64_t openTime_ = 0, lastUpdateTime = 0;  // ms; 0: the door is open
  std::uint32_t plainColor_ = 0;                   // of the percentage, as the layout has it
  // These are views of the KVKBtnType constants, which outlive the window; a view of a temporary
  // string would dangle.
  std::array<std::string_view, 3> kinds_;          // what the buttons do
};

const RegisterWindow<WindowSLGKVKMapTip> kTip(kServersTipWindow);

}  // namespace
