/*
 * Builds the tip for one troop under a march order and sends the march when its button is pressed.
 * Create first derives a goal, the energy cost and power of the target, and gives up if there is
 * none. It then stores the order, the goal, the energy and the attack count in members and paints
 * from them. The slider and the button handlers later read the same members, so a new Create also
 * changes what they act on. Changing the troop and sending leave through the two callbacks given
 * to the constructor.
 */
#include "game/slg/windows/troops/march_tip.h"

#include <algorithm>
#include <utility>

#include "game/building/data_attribute_buff.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/rounding.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_requests.h"
#include "game/slg/troop_strength.h"
#include "game/slg/unit_kinds.h"
#include "game/tips/slg_tips.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

// A missing config row costs nothing, so the result of a lookup can be passed in unchecked.
std::int64_t GetEnergy(const Ref<ConfigRow>& row) { return row ? row->intValue("energy") : 0; }

// Attacking one of these means fighting its holders.
std::optional<double> GetHoldersPower(const SLGUnitData& unit) {
  const bool isCapital = unit.type == SLGObjectType::capitalBuilding;
  const bool isKvk = IsKvkBuilding(unit);
  // A city without a record yields 0, which is still a value. An empty result instead tells
  // GetGoal that nobody holds the target and that it has to look for monsters.
  if (unit.type == SLGObjectType::city) return unit.city ? unit.city->power : 0;
  if (!isCapital && !isKvk) return {};
  const auto building = GetSLGKVKBuildingData(unit);
  // An occupier counts only with an alliance id above 0. Otherwise a KVK building counts as 1, and
  // a capital building as its npcPower, or 0 without a record.
  if (building && building->occupier && building->occupier->alliId > 0) return building->occupier->power;
  return isKvk ? 1 : building ? building->npcPower : 0;
}

// An empty result means that no tip is made. A default goal, with cost 0 and power 1, still makes
// one, but for a march that needs no energy.
std::optional<SLGMarchGoal> GetAttackGoal(const SLGUnitData& unit) {
  constexpr int kMonsterTask = 6;
  if (unit.type == SLGObjectType::front || unit.type == SLGObjectType::capitalCenter ||
      unit.type == SLGObjectType::resource || unit.type == SLGObjectType::box) {
    return SLGMarchGoal();
  }
  if (unit.type == SLGObjectType::radarUnit) {
    const Ref<SLGMonster> monster = unit.radarUnit ? unit.radarUnit->monster : nullptr;
    if (!monster) return SLGMarchGoal();
    // The task type decides only about the energy; the monster's power is compared with the
    // troop's in either case.
    const bool isFought = RadarIsTaskType(unit.radarUnit->cfgId, kMonsterTask);
    return SLGMarchGoal{isFought ? GetEnergy(GetMonsterById(monster->cfgId)) : 0, monster->power};
  }
  const SLGUnitKind kind = GetSLGUnitKind(unit);
  // A rally boss gives no goal for a plain attack. GetGoal looks the boss up itself when the order
  // is a rally.
  if (!kind.monster || GetRallyBoss(unit)) return {};
  const bool canRepeat = unit.monster && !RadarIsUnitDetails(kind.cfgId);
  return SLGMarchGoal{GetEnergy(kind.FindCfg()), kind.monster->power, canRepeat};
}

// The unit's own deposit goes before that of its radar unit. GetGoal rejects a gathering order
// when both are null, which lets ShowGather use the result unchecked.
Ref<SLGDeposit> GetDeposit(const SLGUnitData& unit) {
  return unit.resource ? unit.resource : unit.radarUnit ? unit.radarUnit->resource : nullptr;
}

// Empty where there is nobody to attack and nothing to gather.
std::optional<SLGMarchGoal> GetGoal(const SLGMarchOrder& order) {
  const SLGUnitData& unit = *order.unit;
  if (order.attackType == SLGAtkType::gather && !GetDeposit(unit)) return {};
  const bool isRally = order.attackType == SLGAtkType::rally;
  // Orders such as gathering or joining get the default goal, so Go sends them without asking
  // about energy.
  if (!isRally && order.attackType != SLGAtkType::attack) return SLGMarchGoal();
  // This stands before the split into attack and rally, so a held target costs no energy in either
  // case.
  if (const auto power = GetHoldersPower(unit)) return SLGMarchGoal{0, *power};
  if (!isRally) return GetAttackGoal(unit);
  const Ref<SLGMonster> boss = GetRallyBoss(unit);
  return boss ? SLGMarchGoal{GetEnergy(GetAssembleMonsterById(boss->cfgId)), boss->power} : SLGMarchGoal();
}

// The end is counted from the server's time and written as a UTC date, so the device's clock and
// time zone play no part.
std::string DescribeEnd(std::int64_t seconds) {
  const CalendarDate date = timeutils::TimeStampToUTCDate(ServerSeconds() + seconds);
  return tr("loc_slg_gather_finish_tips", {timeutils::FormatDateAndTime(date)});
}

}  // namespace

Ref<Node> MarchTip::Create(const SLGMarchOrder& order, const SLGTroopData& troop, const SLGMarchReply& trial) {
  const auto goal = GetGoal(order);
  if (!goal) return {};
  order_ = order;
  troopId_ = troop.troopId;
  goal_ = *goal;
  energy_ = gSLGData.energyData ? gSLGData.energyData->value : 0;
  attackCount_ = 1;
  // The division drops the remainder: energy 50 at cost 20 allows 2 attacks. Energy 10 would allow
  // 0 and is raised to 1, so that the button still leads to the offer to buy energy. A cost of 0
  // must not reach the division.
  maxCount_ = goal_.cost > 0 ? static_cast<int>(std::max<std::int64_t>(1, energy_ / goal_.cost)) : 1;

  tip_ = Node::createNodeFromFile("tips_slg_march.ani");
  tip_->playAnimation("attack2");  // the layout's animations are its looks
  // The steps from here on may play another animation in place of the one just set, so they have
  // to follow it.
  if (order_.attackType == SLGAtkType::gather) ShowGather(trial.gatherRate);
  if (order_.attackType == SLGAtkType::attack && order_.unit->type == SLGObjectType::box) ShowBox();
  if (goal_.canRepeat && GetVipFuncIsopen(ENUM_BUFFER_TYPE::BUFFER_TYPE_SLG_NPC_ATTACK_TIMES).isOpen) ShowSlider();
  ShowEvaluation(troop);
  cards_.Show(tip_, troop);
  // Without the slider nothing else fills these labels.
  ShowAttackCount();
  SetButtonText(
      ButtonAt(tip_, "go"), tr("loc_slg_map_button_go") + "{N}" + timeutils::FormatTimePeriod2(trial.duration));
  tip_->callbackButton = window_.WhileOpen([this](const Ref<Node>& button, YXButtonEvent event) {
    // The knob needs the other events too, for dragging; the remaining buttons react to clicks
    // alone.
    if (button->buttonType() == "tuodong") return slider_.OnButton(event);
    if (event == YXButtonEventClick) OnClick(button);
  });
  return tip_;
}

// ---- What the march brings ----

void MarchTip::ShowGather(double gatherRate) {
  const Ref<SLGDeposit> deposit = GetDeposit(*order_.unit);
  const auto cfg = GetSLGResourceCfgById(deposit->cfgId);
  constexpr int kLoad = 3;
  double load = 0;
  for (const SLGTeamViewRow& row : GetSLGTeamHeroGatherViewData(troopId_).rows) {
    if (row.viewType == kLoad) load += row.value;
  }
  const double room = std::max(0.0, deposit->capacity - deposit->claimed), weight = cfg->doubleValue("load");
  // With load 1000, weight 4 and room 300 the troop gathers 250; with room 200 it gathers 200. A
  // weight of 0 leaves the room as the limit.
  gatherNum_ = RoundDown(weight > 0 ? std::min(load / weight, room) : room);
  tip_->playAnimation("collect");
  tip_->At("collect_label1")->setString(tr("loc_kvk2_set_up_trops_gather_num"));
  tip_->At("collect_label2")->setString(GlobleFunc.FormatThousand(gatherNum_) + "/" + GlobleFunc.FormatThousand(room));
  static const std::map<std::int64_t, const char*> kIcons{
      {1, "gold"}, {2, "wood"}, {3, "oil"}, {4, "iron"}, {11, "diamond"}};
  const auto icon = kIcons.find(cfg->intValue("resource"));
  if (icon != kIcons.end()) tip_->At("collect_icon")->setSkin(icon->second);
  const double speed = cfg->doubleValue("speed") * (1 + gatherRate);
  // 250 units at speed 2 and a rate of 0.25 take 250 / 2.5 = 100 seconds. A speed of 0 gives 0
  // seconds instead of a division by zero.
  const auto seconds = speed > 0 ? ToWholeSeconds(gatherNum_ / speed) : 0;
  tip_->At("time_label1")->setString(tr("loc_kvk2_set_up_trops_gather_time"));
  tip_->At("time_label2")->setString(timeutils::FormatTimePeriod2(seconds));
  tip_->At("finish_label")->setString(DescribeEnd(seconds));
}

void MarchTip::ShowBox() {
  const auto cfg = RadarGetBoxCfg(order_.unit->box->cfgId);
  const std::int64_t seconds = cfg->intValue("during_time");
  tip_->playAnimation("collect2");
  tip_->At("time_label1")->setString(tr("loc_slg_box_unlock_time_2"));
  tip_->At("time_label2")->setString(timeutils::FormatTimePeriod2(seconds));
  tip_->At("finish_label")->setString(DescribeEnd(seconds));
}

void MarchTip::ShowEvaluation(const SLGTroopData& troop) {
  double own = 0;
  if (troop.props) {
    own = troop.props->elitePower;
    for (const auto& [slot, power] : troop.props->heroPowers) own += power;
  }
  // The first match wins. Against 1000, a power of 2000 gives 4, 1300 gives 3, 1000 gives 2 and
  // 999 gives 1. A goal without power is caught first, which also keeps it out of the division.
  const int grade =
      goal_.power <= 0 || own >= 2 * goal_.power ? 4
      : own / goal_.power >= 1.3                 ? 3
      : own >= goal_.power                       ? 2
                                                 : 1;
  tip_->At("evaluation_label")->setString(tr("loc_slg_monster_evaluation_" + ToText(grade)));
  tip_->At("fighting_label1")->setString(tr("loc_player_ce", {GlobleFunc.FormatThousand(own)}));
  tip_->At("fighting_label2")->setString(tr("loc_player_ce", {GlobleFunc.FormatThousand(goal_.power)}));
}

// ---- Several attacks in one march ----

void MarchTip::ShowSlider() {
  tip_->playAnimation("attack_vip2");
  const Ref<Node> knob = ButtonAt(tip_, "tuodong");
  slider_.Set(
      {.knob = knob,
       .bar = knob->getParent()->At("progress_bar"),
       .length = 220,
       .min = 1,
       .max = maxCount_,
       .changed =
           [this](int count) {
             // Go multiplies the cost by this count and passes it to send_, so the labels and the
             // order stay in step.
             attackCount_ = count;
             ShowAttackCount();
           }},
      attackCount_);
}

void MarchTip::ShowAttackCount() {
  tip_->At("number_label")->setString(tr("loc_slg_monster_vip", {attackCount_, maxCount_}));
  tip_->At("brawn_label")->setString(ToText(attackCount_ * goal_.cost));
}

// ---- The buttons ----

void MarchTip::OnClick(const Ref<Node>& button) {
  const std::string type = button->buttonType();
  if (type == "go") Go();
  if (type == "shezhi") changeTroop_(troopId_);
  // A tap on a complete card does nothing; a card that lacks something leads to changing the
  // troop.
  if ((type == "hero" || type == "army") && cards_.LacksSomething(*button)) changeTroop_(troopId_);
  if (type != "magnifier") return;
  const SLGTeamTipParam param{
      .parent = button->getParent(), .teamIndex = troopId_, .point = {1, 0.5}, .offsetPos = {0, 0}};
  order_.attackType == SLGAtkType::gather ? ShowSLGTeamHeroGather(param) : ShowSLGTeamHeroFight(param);
}

void MarchTip::Go() {
  // This is refused before the close event is posted.
  if (order_.attackType == SLGAtkType::gather && gatherNum_ <= 0) {
    return WarnKey("loc_slg_gather_tips");
  }
  PostEvent(EVENT_TYPE::e_event_type_close_floating_window);
  // maxCount_ already limits the count to what the energy pays for, except when it was raised to
  // 1. The question below is thus for a player with, say, energy 10 at cost 20.
  if (energy_ >= goal_.cost * attackCount_) return send_(attackCount_);
  // Declining the purchase still sends the march, with the chosen count.
  OpenWindow(ConfirmDialogParam{
      .title = tr("loc_slg_energy_title_1"),
      .content = tr("loc_slg_energy_desc_1"),
      .buttons = {tr("loc_slg_energy_title_2"), tr("loc_slg_energy_desc_2")},
      .onOK = [] { OpenWindow(kBuyEnergyWindow); },
      .onCancel = window_.WhileOpen([this] { send_(attackCount_); })});
}
