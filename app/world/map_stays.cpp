// Where troops stay on the sample maps: they gather, open a box, or stand by their own until they are called back.
#include <algorithm>
#include <cmath>
#include <utility>

#include "app/world.h"
#include "app/world/corps.h"
#include "app/world/front_wars.h"
#include "app/world/items.h"
#include "app/world/maps.h"
#include "app/world/marches.h"
#include "app/world/slg_reports.h"
#include "app/world/troops.h"
#include "game/common/stringutils.h"
#include "game/icons/reward_box.h"
#include "game/items/award.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

// Reap fills it when the troop leaves the place, and EndSampleMarch has it delivered once the
// troop is home. The point is kept since the unit may be gone by then.
struct Load {
  std::int64_t cfgId = 0;
  TilePoint point;
  Award award;
};
std::map<std::int64_t, Load> loads;  // by the march that carries it home

// A unit's deposit, to be changed.
Ref<SLGDeposit> OpenDeposit(SLGUnitData& unit) {
  // The unit is a copy, but its Refs still lead to the records that the map's unit holds. So each
  // record on the way is copied before it is changed; for a radar unit that takes two copies, the
  // radar's record and the deposit in it. The result is empty when the unit has no deposit.
  if (unit.radarUnit && unit.radarUnit->resource) {
    unit.radarUnit = MakeRef<SLGRadarUnit>(*unit.radarUnit);
    return unit.radarUnit->resource = MakeRef<SLGDeposit>(*unit.radarUnit->resource);
  }
  for (Ref<SLGDeposit> SLGUnitKinds::* kind : {&SLGUnitKinds::resource, &SLGUnitKinds::box}) {
    if (unit.*kind) return unit.*kind = MakeRef<SLGDeposit>(*(unit.*kind));
  }
  return {};
}

// What the troop does there: how much it takes per second, and for how long. A box takes its own time to open.
struct Work {
  double speed = 0;
  std::int64_t seconds = 0;
};
Work PlanWork(const SLGUnitData& unit, const SLGDeposit& deposit, const SampleErrand& errand) {
  if (unit.box) {
    const auto box = RadarGetBoxCfg(deposit.cfgId);
    return {0, box ? box->intValue("during_time") : 0};
  }
  const auto row = GetSLGResourceCfgById(deposit.cfgId);
  // No seconds means that there is nothing to do, and StaySampleMarch then sends the troop home.
  if (!row) return {};
  const double amount =
      std::floor(std::min(errand.load / row->doubleValue("load"), deposit.capacity - deposit.claimed));
  // Whole seconds, and the speed is then fitted to them so that the full time yields the full
  // amount. With a load of 500 at 3 per second, 500 / 3 gives 166 seconds, and the speed becomes
  // 500 / 166, about 3.01.
  const double seconds = std::floor(amount / (row->doubleValue("speed") * (1 + GetSampleGatherRate())));
  if (seconds < 1) return {};
  return {amount / seconds, static_cast<std::int64_t>(seconds)};
}

// The troop leaves, with what it has gathered in its time.
void Reap(const SLGMarchData& march, SLGUnitData unit) {
  // Those who don't occupy the deposit, such as a troop that just stands by, change nothing here.
  const auto deposit = OpenDeposit(unit);
  if (!deposit || !deposit->occupier || deposit->occupier->marchId != march.id) return;
  // Taken out at once, so that the unit stored or renewed below is free for the next troop.
  const SLGOccupier work = *std::exchange(deposit->occupier, std::nullopt);
  const double worked = static_cast<double>(host::clocks.serverTime - work.settledAt) / 1000;
  const auto seconds = static_cast<double>(work.timing->duration);
  const bool isDone = worked >= seconds;
  Load load{deposit->cfgId, unit.point, {}};
  // A box gives all or nothing. A resource gives what was gathered so far: at 500 in 166 seconds,
  // a recall after 100 seconds brings floor(301.2) = 301. After the full time it is rounded
  // instead, since speed times seconds may fall a hair short of 500.
  if (unit.box) {
    if (isDone) load.award = OpenSampleBox(deposit->cfgId);
  } else if (const double amount = isDone ? std::round(work.speed * seconds) : std::floor(work.speed * worked);
             amount >= 1) {
    deposit->claimed += amount;
    AddSampleRewards(
        {{GetSLGResourceCfgById(deposit->cfgId)->intValue("resource"), static_cast<std::int64_t>(amount)}}, load.award);
  }
  // Less than one whole piece left counts as empty, for nobody could gather it.
  const bool isEmpty = unit.box ? isDone : deposit->capacity - deposit->claimed < 1;
  if (isDone && unit.radarUnit) FinishSampleTask(unit);
  // An opened box comes back later, an exhausted resource or a finished radar task doesn't, and
  // anything else stays with what is left in it.
  if (unit.box && isEmpty) {
    RenewSampleUnit(unit);
  } else if (isEmpty || (isDone && unit.radarUnit)) {
    RemoveSampleUnit(unit.id);
  } else {
    SetSampleUnit(std::move(unit));
  }
  // Without goods there is no entry, and so no report when the troop gets home.
  if (load.award.HasGoods()) loads[march.id] = std::move(load);
}

// The alliance that holds a place; 0: none.
std::int64_t GetHolder(const SLGUnitData& unit) {
  if (unit.front) return unit.alliId;
  // For a building, those who occupy it count, not its owner: the two differ while it is being
  // torn down.
  const auto building = GetSLGKVKBuildingData(unit);
  return building && building->occupier ? building->occupier->alliId : 0;
}

// A troop that comes to help may find that others now hold the place.
bool IsHeldByOthers(const SLGUnitData& unit) {
  const std::int64_t holder = GetHolder(unit);
  return holder != 0 && holder != GetSampleAllianceId();
}

const SampleWorldPart kStays([] { loads.clear(); });

}  // namespace

Award OpenSampleBox(std::int64_t boxId) {
  const auto box = RadarGetBoxCfg(boxId);
  // Entries with item 0 are skipped. A box without a row in the table draws from drop bag 0.
  std::vector<ItemCount> found;
  for (const DropBagEntry& entry : GetRewardBoxCfg2(box ? box->intValue("dropbag_id") : 0)) {
    if (entry.itemId != 0) found.push_back({entry.itemId, entry.itemNum});
  }
  Award award;
  AddSampleRewards(found, award);
  return award;
}

void StaySampleMarch(SLGMarchData march, const SLGUnitData& goal) {
  SLGUnitData unit = goal;
  const bool isWorking = march.action == SLGAtkType::gather || march.action == SLGAtkType::attack;
  // A troop that comes as reinforcement gets no deposit, so it can't start to gather.
  const auto deposit = isWorking ? OpenDeposit(unit) : Ref<SLGDeposit>();
  ServerTiming stay{host::clocks.serverTime};
  if (deposit) {
    const Work work = PlanWork(unit, *deposit, GetSampleErrand(march.id));
    // The unit with the opened deposit is dropped here, so the map stays as it was.
    if (deposit->occupier || work.seconds <= 0) return SendSampleMarchHome(march);  // it has nothing to do there
    stay.duration = work.seconds;
    // Reap relies on three of these: the march's ID to know who may take the yield, settledAt for
    // the time worked, and the timing's duration for the full time.
    deposit->occupier = SLGOccupier{
        .pid = march.senderId,
        .alliId = GetSampleAllianceId(),
        .marchId = march.id,
        .power = march.power,
        .speed = work.speed,
        .settledAt = stay.startTime,
        .refreshedAt = stay.startTime,
        .timing = stay};
    SetSampleUnit(std::move(unit));
  } else if (march.action == SLGAtkType::gather || IsHeldByOthers(goal)) {
    return SendSampleMarchHome(march);
  } else {
    constexpr std::int64_t kAllysPatience = 4 * 3'600;  // seconds
    if (march.senderId != server.player.id) stay.duration = kAllysPatience;
    // An attacker who has nothing to gather stays on as a defender. PartFromSampleAllies finds him
    // by this action when he has to leave.
    march.action = SLGAtkType::reinforce;
  }
  march.state = SLGTroopState::garrisoning;
  march.display.clear();
  // GetCovered takes a march that isn't walking to be at the end of its line, so the way home
  // later starts from here.
  march.walking.reset();
  march.battling.reset();
  march.garrisoning = SLGStay{goal.point, stay};
  // The march goes to the map first: a city counts its defenders from the marches that are
  // garrisoned there.
  SetSampleMarch(march);
  JoinSampleGarrison(march, goal.point);
}

void LeaveSamplePlace(const SLGMarchData& march) {
  // The yield is settled first, while the troop is still the occupier. The garrison comes last,
  // because a city counts its defenders anew and the march must no longer be among them.
  if (const auto unit = GetSampleMap().FindUnitAt(march.garrisoning->pos)) Reap(march, *unit);
  const TilePoint place = march.garrisoning->pos;
  SendSampleMarchHome(march);
  LeaveSampleGarrison(march, place);
}

void DeliverSampleLoad(std::int64_t marchId) {
  // Taking the entry out makes sure that a load is reported once. A march without one passes
  // silently.
  const auto load = loads.extract(marchId);
  if (load) ReportSampleLoad(load.mapped().cfgId, load.mapped().point, load.mapped().award);
}
