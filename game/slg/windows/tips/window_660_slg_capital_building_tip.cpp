// A building of the capital's map: who holds it, who has declared war on it, and what the player's alliance can do
// there.
#include <algorithm>
#include <array>
#include <cmath>

#include "game/capital/data_capital.h"
#include "game/capital/windows/window_661_slg_capital_declare_war_fail.h"
#include "game/capital/windows/window_662_slg_capital_declare_war.h"
#include "game/common/controls/list.h"
#include "game/common/descending.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/logger.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/player/player_icons.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/map_tips.h"
#include "game/slg/slg_config.h"
#include "game/slg/stronghold_buff.h"
#include "game/slg/windows/tips/building_tip.h"
#include "host/config_table.h"
#include "host/net/codec.h"
#include "host/platform.h"

namespace {

// 0 stands for nobody, so callers test the id with > 0 before they treat the building as owned or
// occupied.
std::int64_t GetOwner(const SLGBuilding& building) { return building.owner ? building.owner->alliId : 0; }
std::int64_t GetOccupier(const SLGBuilding& building) { return building.occupier ? building.occupier->alliId : 0; }
// Both ends of the period count as protected. A building without a guard is unprotected, and so is
// one whose guard starts later than the present server time.
bool IsProtected(const SLGBuilding& building) {
  return building.guard && building.guard->startTime <= ServerMilliseconds() &&
         ServerMilliseconds() <= building.guard->EndMillisecond();
}

// What a slot of the tip does.
enum class CapitalBtnType { none, declareWar, attack, rally, garrison, recall };

// The slot counts from 1, as in the node names building_btn_anim1 to building_btn_anim4; the label
// is a localization key.
struct Action {
  CapitalBtnType type = CapitalBtnType::none;
  int slot = 0;
  const char* label = "";
};
// Declaring war and attacking share slot 1. That works because Offers ties them to different
// stances, so one drawing never writes both. A new action has to keep its slot within the size of
// actions_.
constexpr Action kActions[] = {
    {CapitalBtnType::declareWar, 1, "loc_kvk_2_declarewar"},
    {CapitalBtnType::attack, 1, "loc_kvk_2_attack"},
    {CapitalBtnType::garrison, 2, "loc_kvk_2_garriosn"},
    {CapitalBtnType::recall, 3, "loc_kvk_2_recall"},
    {CapitalBtnType::rally, 4, "loc_kvk_2_assemble"}};

// What the alliance can do with a building.
enum Stance { kWatch, kDeclare, kFight, kHold };
// Each action belongs to exactly one stance and kWatch has none, so a building that can only be
// watched gets no action.
bool Offers(Stance stance, CapitalBtnType type) {
  switch (type) {
    case CapitalBtnType::declareWar: return stance == kDeclare;
    case CapitalBtnType::attack:
    case CapitalBtnType::rally: return stance == kFight;
    case CapitalBtnType::garrison:
    case CapitalBtnType::recall: return stance == kHold;
    default: return false;
  }
}

// Which of its declarations a building shows.
enum Declarations { kPeace, kBuilding, kPoints };

// UpdateCenter passes kWatch, kFight or kHold, and the last two returns serve kHold. For example,
// a center that the alliance holds without an owner and without the player's troops plays
// fortrees26, and with those troops fortrees20.
const char* GetCenterAnimation(const SLGBuilding& center, Stance stance, bool isStationed) {
  const bool isOwned = GetOwner(center) > 0;
  if (stance == kWatch) return isOwned ? "fortrees2" : "fortrees1";
  if (stance == kFight) return isOwned ? "fortrees21" : "fortrees19";
  if (isStationed) return isOwned ? "fortrees22" : "fortrees20";
  return isOwned ? "fortrees27" : "fortrees26";
}

// The rows follow the order of Declarations and the columns are without and with the player's
// troops, so a change to the enum has to be repeated here.
const char* GetOwnAnimation(Declarations shown, bool isStationed) {
  constexpr const char* kAnimations[][2] = {
      {"fortrees23", "building3"}, {"fortrees24", "building10"}, {"fortrees25", "building11"}};
  return kAnimations[shown][isStationed ? 1 : 0];
}

// Without a declaration on the building there is no enemy to tell from a stranger, hence the same
// first entry in both rows.
const char* GetTheirAnimation(Declarations shown, bool isDeclared) {
  constexpr const char* kStrangers[] = {"building2", "building17", "building18"};
  constexpr const char* kEnemies[] = {"building2", "building8", "building9"};
  return (isDeclared ? kEnemies : kStrangers)[shown];
}

// The row is 2 for the alliance's own declaration plus 1 for an unclaimed reward, and the column
// is the Declarations value. Declared, without reward and showing points gives row 2, column 2:
// building16.
const char* GetFreeAnimation(Declarations shown, bool isDeclared, bool hasReward) {
  constexpr const char* kAnimations[][3] = {
      {"building12", "building13", "building14"},
      {"building1", "building4", "building5"},
      {"building12", "building15", "building16"},
      {"building1", "building6", "building7"}};
  return kAnimations[(isDeclared ? 2 : 0) + (hasReward ? 1 : 0)][shown];
}

// Opening, news, the switch and the end of a countdown all lead to UpdateCapitalBuilding, which
// draws the whole tip again from data.unit. The drawing also stores what the taps and ticks use
// later: actions_, cfg_ and protectTimeInfo.
class WindowSLGCapitalBuildingTip : public BuildingTip {
 public:
  // The handlers are attached once and read the members when they run, so a redraw changes what
  // they do without attaching them again.
  void InitUI() override {
    constexpr double kRow = 20;
    InitTip("slg_popup_capital_war_building_state_details.ani");
    logger.debug("Init WindowSLGCapitalBuildingTip");
    scores_ = CreateList(
        root->At("slider_integral"),
        {.count = [this] { return Count(declareWarScoreList); },
         .file = "slg_popup_capital_war_building_state_integral.ani",
         .heights = {kRow},
         .show = [this](int index, const Ref<Node>& row) { ShowScore(declareWarScoreList[index], row); }});
    root->OnClick([this](const Ref<Node>& button) { Click(button); });
    // Slots count from 1 and actions_ from 0. The lambda keeps the slot and not its action,
    // because the action changes with the stance.
    for (int slot = 1; slot <= std::ssize(actions_); ++slot) {
      GetSlot(slot)->OnClick([this, slot](const Ref<Node>&) { CapitalBtnClick(actions_[slot - 1]); });
    }
    // A tick is not forced, so OnUpdate may skip it.
    callbackOnUpdate = [this](double) { OnUpdate(false); };
  }

  // TakeUnit has to succeed before anything else, since everything below reads data.unit.
  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<SLGMapTipParam>(param);
    if (!TakeUnit(*opened)) return;
    logger.info("++++ WindowSLGCapitalBuildingTip:OnOpenWindow ++++");
    logger.debug("%s %lld, march %lld", viewType.c_str(), static_cast<long long>(data.unit->id),
                 static_cast<long long>(opened->marchId));
    // This state of the last opening is cleared before the drawing, which reads isShowScore and
    // may set protectTimeInfo; a reset afterwards would wipe the new countdown.
    lastUpdateTime = 0;
    isShowScore = false;
    protectTimeInfo.reset();
    // Only the opening passes false for isReturn; the other callers redraw a tip that is already
    // open and pass true.
    UpdateCapitalBuilding(false);
    PlaceBoard(data.worldPos);
  }

  bool OnDoEvent(const Event& event) override {
    // News that TakeNews does not accept causes no redraw, but the event is answered with true
    // either way.
    if (TakeNews(event)) UpdateCapitalBuilding(true);
    return true;
  }

 private:
  bool IsCenter() const { return data.unit->type == SLGObjectType::capitalCenter; }
  // The center and the strongholds lie in different fields of the unit. The result may be null,
  // which the drawing and the tap handlers check before they go on.
  Ref<SLGBuilding> GetBuilding() const { return IsCenter() ? data.unit->capitalCenter : data.unit->capitalBuilding; }
  void Set(std::string_view node, const std::string& text) { root->At(node)->setString(text); }

  // ---- The state ----

  void UpdateCapitalBuilding(bool isReturn) {
    const Ref<SLGBuilding> building = GetBuilding();
    logger.debug("++++ UpdateCapitalBuilding ++++ %s", MessageCodec::Dump(*data.unit).c_str());
    // Without a building the tip keeps what it showed, its countdown included.
    if (!building) return;
    // The countdown is cleared first because its absence is a signal: UpdateStronghold may set one
    // for a declaration, and UpdateCommon turns to the guard's time only if none was set.
    protectTimeInfo.reset();
    cfg_ = GetSLGBuildingCfgById(building->cfgId);
    // Hidden for every building first; UpdateStronghold shows it again only to a holder with the
    // right to abandon.
    root->At("delete_amin")->setVisible(false);
    IsCenter() ? UpdateCenter(*building, isReturn) : UpdateStronghold(*building, isReturn);
    UpdateCommon(*building);
  }

  void UpdateCenter(const SLGBuilding& center, bool isReturn) {
    // Protection comes before possession: during the guard's time even the center's own holder
    // gets kWatch and so no actions.
    const Stance stance = IsProtected(center) ? kWatch : IsOwnAlliance(GetOccupier(center)) ? kHold : kFight;
    Play(GetCenterAnimation(center, stance, IsStationed()), isReturn);
    ShowActions(stance);
    if (stance == kHold) Set("queue_label", "x" + ToText(center.occupier->marchCount));
    ShowRecommendedPower(false);
    Set("job_btn_anim/btn_label", tr("loc_kvk_2_manage"));
    root->At("hero_job_anim")->setSkin("icon1");
    const bool isOwned = GetOwner(center) > 0;
    Set("job_empty_label", isOwned ? "" : tr("loc_kvk_2_none"));
    const auto owner = GetSLGUnionById(GetOwner(center));
    // Three cases: no owner gives an empty name, a known alliance its own name, and an owner id
    // without a record the text loc_guild_none.
    const std::string name = !isOwned ? "" : owner ? owner->name : tr("loc_guild_none");
    Set("hero_corps_label", name);
    Set("hero_job_label", isOwned && owner ? owner->leaderName : "");
    Set("occupy_label", isOwned ? name : tr("loc_kvk_2_occupy"));
    // The badge and its label need an owner; they are left alone for a free center.
    if (!isOwned) return;
    Set("belong_label", tr("loc_kvk_2_belongto"));
    UpdateAllianceIconAndName(root->At("badge_corps_anim"), root->At("corps_label"), owner, true);
  }

  void UpdateStronghold(const SLGBuilding& building, bool isReturn) {
    // The alliance's own declaration, if it has one. It decides between fighting and declaring,
    // and its markTime starts the countdown.
    const auto own = SelfCorpsIsHasDeclareWar(building);
    // The points can be shown only while there are declarations; without any, the switch has no
    // effect on the state.
    const Declarations shown = !CapitalBuildingIsHasDeclareWar(building) ? kPeace : isShowScore ? kPoints : kBuilding;
    const bool isOccupied = GetOccupier(building) > 0, isOurs = IsOwnAlliance(GetOccupier(building));
    if (isOurs) {
      Play(GetOwnAnimation(shown, IsStationed()), isReturn);
      ShowActions(kHold);
      root->At("delete_amin")->setVisible(GetAuthorityByType(CORPS_AUTHORITY_TYPE::capitalAbandonBuilding));
    } else {
      // The first reward matters to the animation only while nobody occupies the building.
      Play(isOccupied ? GetTheirAnimation(shown, own.has_value())
                      : GetFreeAnimation(shown, own.has_value(), IsRewardShown(building)),
           isReturn);
      // The alliance has to declare war before it may attack, whether the building is free or held
      // by others.
      ShowActions(own ? kFight : kDeclare);
      // The period runs from the declaration for GetValidity seconds. Setting it here keeps
      // UpdateCommon from showing the guard's time instead.
      if (own) CountDown("loc_kvk_2_countdown", ServerTiming{own->markTime, GetValidity()}.EndMillisecond());
    }
    root->At("fighting_info")->setVisible(isOurs);
    ShowRecommendedPower(!isOurs);
    // An id above 0 can come only from an existing occupier, as GetOccupier gives 0 for a null
    // one, so the dereference holds.
    isOccupied ? ShowOccupier(*building.occupier) : Set("occupy_label", tr("loc_kvk_2_occupy"));
    ShowStrength("npc", building.npcNum, cfg_ ? cfg_->intValue("npc_num") : 0);
    ShowStrength("shield", std::llround(building.hp), cfg_ ? cfg_->intValue("hp") : 0);
    // The list reads declareWarScoreList while it refreshes, so the records are fetched and sorted
    // first.
    PrepareScoreData(building);
    scores_->refresh(true);
  }

  void ShowOccupier(const SLGOccupier& occupier) {
    constexpr double kGap = 10;
    Set("occupy_label", tr("loc_kvk_2_occuppation_bonus"));
    Set("integral_label", tr("loc_kvk_2_points"));
    Set("fighting_label1", tr("loc_kvk_2_power"));
    Set("fighting_label2", "{T=rich/icon_fighting_capacity_12.png}" + GlobleFunc.FormatThousand(occupier.power));
    Set("belong_label", tr("loc_kvk_2_city_ownership"));
    const Ref<Node> emblem = root->At("badge_corps_anim"), name = root->At("corps_label1");
    UpdateAllianceIconAndName(emblem, name, GetSLGUnionById(occupier.alliId), true);
    // The emblem is placed last, because the left edge of the name depends on the text just set.
    // With that edge at 120 the emblem goes to 110.
    emblem->setPositionX(name->getBoundingBox().x - kGap);
  }

  // How many defenders, or how much of the defence, is left.
  void ShowStrength(const std::string& what, std::int64_t left, std::int64_t all) {
    constexpr double kFull = 190;
    // The bar gets its share as a double, while the label below keeps the whole numbers, such as
    // 30/120.
    ShowBar(root->At(what + "_bar"), kFull, GetShare(static_cast<double>(left), static_cast<double>(all)));
    Set(what + "_label", ToText(left) + "/" + ToText(all));
  }

  // The state's animation hides the other slots.
  void ShowActions(Stance stance) {
    // Writes only the slots of this stance: kFight sets slot 1 to attack and slot 4 to rally. The
    // others keep their former label and action.
    for (const Action& action : kActions) {
      if (!Offers(stance, action.type)) continue;
      GetSlot(action.slot)->At("btn_label")->setString(tr(action.label));
      actions_[action.slot - 1] = action.type;
    }
  }
  Ref<Node> GetSlot(int slot) const { return root->At("building_btn_anim" + ToText(slot)); }

  void ShowRecommendedPower(bool isShown) {
    // The label is looked up with Find and may be absent, in which case there is nothing to show
    // or hide.
    const Ref<Node> label = root->Find("recommended_fighting");
    if (!label) return;
    const double power = cfg_ ? cfg_->doubleValue("recommend_power") : 0;
    label->setVisible(isShown);
    label->setString(tr("loc_kvk2_recommend_power", {GlobleFunc.FormatThousand(power)}));
  }

  bool IsStationed() const { return IsHasKVKGarrisoningByPoint(data.unit->point); }
  // True only with a config row, so UpdateCommon can read cfg_ after this test without another
  // one.
  bool IsRewardShown(const SLGBuilding& building) const {
    return cfg_ && !cfg_->strValue("reward").empty() && !building.firstClaimed;
  }
  static std::int64_t GetValidity() {  // of a declaration of war, in seconds
    return static_cast<std::int64_t>(GetSLGCfgNumberById(SLGCfg::kDeclarationSeconds));
  }

  // ---- What every state shows ----

  void UpdateCommon(const SLGBuilding& building) {
    if (cfg_) ShowConfig();
    Set("coordinate_label", tr("loc_slg_map_coordinate", {data.tilePos.x, data.tilePos.y}));
    if (IsRewardShown(building)) ShowFirstReward(cfg_->strValue("reward"), "loc_kvk_2_fist_occupation");
    // A declaration's countdown has priority. Otherwise the label is emptied first, so that no old
    // time stays when the building is unprotected or its guard is endless.
    if (!protectTimeInfo) {
      Set("time_label", "");
      if (IsProtected(building) && !building.guard->IsEndless())
        CountDown("loc_kvk_2_protect_time", building.guard->EndMillisecond());
    }
    ShowMarkButton();
    const bool isMarked = gSLGData.unitFlag.contains(data.unit->id);
    Set("btn_symbol_anim/name_label", tr(isMarked ? "loc_corps_war_point_unmark" : "loc_corps_war_point_mark"));
  }

  // Needs a config row; UpdateCommon calls it only when cfg_ is set.
  void ShowConfig() {
    const Ref<Node> model = root->At("building_anim");
    model->changeFile(cfg_->strValue("build_info"));
    model->playAnimation("ui_build_ui1");
    Set("name_label", tr("loc_hero_level", {cfg_->intValue("building_level")}) + " " + tr(cfg_->strValue("name")));
    // A building without a buff gets two empty labels, which also removes the texts of a building
    // shown before.
    const auto buff = GetStrongholdBuff(cfg_->intValue("id"));
    Set("add_name_label", buff ? buff->GetName() : "");
    Set("add_num_label", buff ? buff->GetAmount() : "");
  }

  // ---- The declarations' points ----

  void PrepareScoreData(const SLGBuilding& building) {
    declareWarScoreList = CapitalBuildingDeclareWarList(building);
    // The highest score comes first, and among equals the earlier declaration. Scores 50 at time
    // 9, 80 at time 7 and 50 at time 3 are listed as 80, then 50 from time 3, then 50 from time 9.
    std::ranges::sort(declareWarScoreList, {}, [](const DeclarationRecord& declaration) {
      return std::pair(Descending(declaration.score), declaration.markTime);
    });
  }

  static void ShowScore(const DeclarationRecord& declaration, const Ref<Node>& row) {
    UpdateAllianceIconAndName(
        row->At("badge_corps_anim"), row->At("corps_label"), GetSLGUnionById(declaration.alliId), true);
    row->At("integral_label")->setString(GlobleFunc.FormatThousand(static_cast<double>(declaration.score)));
  }

  // ---- The countdown ----

  struct TimeInfo {
    // A localization key that is not owned here; the callers pass string literals, which outlive
    // the countdown.
    const char* text = "";
    std::int64_t endTime = 0;  // ms
  };

  // Writes the time at once by a forced update, so the label does not wait for the next tick.
  void CountDown(const char* text, std::int64_t endTime) {
    protectTimeInfo = TimeInfo{text, endTime};
    OnUpdate(true);
  }

  // At its end the tip is redrawn, but never by a tick while the tip is being drawn.
  void OnUpdate(bool isForce) {
    constexpr std::int64_t kPause = 500;  // ms
    const std::int64_t now = ServerMilliseconds();
    // Ticks rewrite the label at most about twice a second; a forced update ignores the pause but
    // still needs a countdown.
    if (!protectTimeInfo || (!isForce && MillisecondsSince(lastUpdateTime) < kPause)) return;
    lastUpdateTime = now;
    // Whole seconds, rounded down and never negative: 1999 ms left shows 1, and 900 ms already
    // shows 0.
    const std::int64_t left = std::max<std::int64_t>(0, (protectTimeInfo->endTime - now) / 1000);
    Set("time_label", tr(protectTimeInfo->text) + timeutils::FormatTimePeriod2(left));
    // A forced update comes from CountDown inside a drawing, so redrawing here would call itself
    // without end. It is the last step because the redraw replaces protectTimeInfo. A guard with
    // under a second left may start its countdown again, and a later tick then redraws once more.
    if (left == 0 && !isForce) UpdateCapitalBuilding(true);
  }

  // ---- What the player does ----

  void Click(const Ref<Node>& button) {
    const std::string& type = button->buttonType();
    if (type == "info") ShowBuildInfo();
    if (type == "fanhui") UpdateCapitalBuilding(true);
    if (type == "switch") {
      // Only UpdateStronghold reads this flag. It stays through redraws until the next tap or
      // opening.
      isShowScore = !isShowScore;
      UpdateCapitalBuilding(true);
    }
    if (type == "job") OpenCapitalJobView();
    if (type == "zhanli" || type == "queue") OpenGarrison();
    if (type == "shanchu") AbandonBuilding();
    if (type == "symbol") ToggleMark();
    if (type == "fenxiang") Share();
  }

  // Only the animation and texts change here, while the countdown goes on; if it ends meanwhile,
  // the redraw brings the state back.
  void ShowBuildInfo() {
    if (!GetBuilding()) return;
    root->playAnimation(cfg_ && cfg_->intValue("type") == kCapitalBuilding ? "fortrees_info" : "building_info");
    if (cfg_) root->At("building_anim")->changeFile(cfg_->strValue("build_info"));
    const Ref<Node> area = root->Find("building_info");
    if (area) ShowBuildingText(area, "slg_kvv_popup_building_state_info_word.ani", data.cfgId);
  }

  // The building is checked once here for all actions, so the methods below do not repeat the
  // test.
  void CapitalBtnClick(CapitalBtnType type) {
    logger.debug("++++ CapitalBtnClick btnType:%d", static_cast<int>(type));
    if (!GetBuilding()) return;
    switch (type) {
      case CapitalBtnType::declareWar: return DeclareWar();
      case CapitalBtnType::attack: return March(SLGAtkType::attack);
      // The assembly time is stored before March, so that it is already in place when the rally
      // starts.
      case CapitalBtnType::rally: gSLGData.assembleTime = 300; return March(SLGAtkType::rally);
      case CapitalBtnType::garrison: return Garrison();
      case CapitalBtnType::recall: return IsStationed() ? Recall() : WarnKey("loc_kvk_2_tips9");
      case CapitalBtnType::none: return;
    }
  }

  // The refusals come in order: missing authority, then a unit the alliance has already marked.
  // Both leave the tip open, whereas either result of the check opens its window and closes the
  // tip.
  void DeclareWar() {
    if (!GetAuthorityByType(CORPS_AUTHORITY_TYPE::capitalDeclareWar)) return WarnKey("loc_kvk_2_tips6");
    if (gCapitalData.capitalInfo.markUnitId > 0) return WarnKey("loc_kvk_2_tips10");
    const DeclareWarCheck check = CapitalBuildingDeclareWar(*data.unit);
    if (check.isCanDeclareWar) {
      OpenWindow(CapitalDeclareWarParam{data.unit});
    } else {
      OpenWindow(CapitalDeclareWarFailParam{check.conditions});
    }
    GoBack();
  }

  // Only the first reason that applies is shown: a march to the point, troops already there, or a
  // building being abandoned.
  void Garrison() {
    if (IsHasKVKMarchByPoint(data.unit->point)) return WarnKey("loc_kvk_2_tips7");
    if (IsStationed()) return WarnKey("loc_kvk_2_tips8");
    if (isAbandonCapitalBuilding(data.unit->id)) return WarnKey("loc_kvk2_discard_building_garrison");
    March(SLGAtkType::reinforce);
  }

  void AbandonBuilding() {
    // The id is copied for the callback, as data.unit may be another one by the time the player
    // confirms. Nothing is requested before that.
    const std::int64_t unitId = data.unit->id;
    if (isAbandonCapitalBuilding(unitId)) return WarnKey("loc_kvk2_discard_building_tips");
    OpenWindow(ConfirmDialogParam{
        .title = tr("loc_kvk2_abandon"),
        .content = tr("loc_kvk2_abandon_confirm"),
        .buttons = {tr("loc_login_error_ok_1"), tr("loc_cancel")},
        .onOK = [unitId] { RequestGiveupCapitalBuilding(unitId); }});
  }

  bool isShowScore = false;                 // the points of the declarations, in place of the building
  std::optional<TimeInfo> protectTimeInfo;  // what the tip counts down
  std::int64_t lastUpdateTime = 0;          // ms
  std::vector<DeclarationRecord> declareWarScoreList;
  Ref<GUIScrollSlider> scores_;
  // May be null when the config has no such building; the code tests it before reading.
  Ref<ConfigRow> cfg_;
  std::array<CapitalBtnType, 4> actions_{};  // of the slots
};

const RegisterWindow<WindowSLGCapitalBuildingTip> kTip(kCapitalTipWindow);

}  // namespace
