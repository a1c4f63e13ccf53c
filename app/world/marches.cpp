/*
 * Moves troops over the current map, from setting out to coming home. Once a second Watch runs the
 * marches, and the map hands those that are due to RunSampleMarch, which picks the next step by
 * state and action: a battle, a stay, a rally or the end. Each change is made on a copy that
 * SetSampleMarch stores and tells to the client. A recall first ends the rally, battle or stay,
 * then SendSampleMarchHome turns the troop round, and EndSampleMarch takes it off the map and
 * delivers what it carries.
 */
#include "app/world/marches.h"

#include <algorithm>
#include <cmath>

#include "app/world.h"
#include "app/world/corps.h"
#include "app/world/front_wars.h"
#include "app/world/items.h"
#include "app/world/mail.h"
#include "app/world/maps.h"
#include "app/world/troops.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/player/config_models.h"
#include "game/player/player_pushes.h"
#include "game/slg/enums.h"
#include "game/slg/march_way.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/slg_records.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/window_620_slg_union_map.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/scheduler.h"

namespace {

// How far it has come.
double GetCovered(const SLGMarchData& march) {
  // Without a walk it counts as being at the end of its line, as in a battle or a stay.
  if (!march.walking) return GetMarchLength(march);
  const SLGWalking& walking = *march.walking;
  const double seconds = static_cast<double>(host::clocks.serverTime - walking.timing.startTime) / 1000;
  // Capped, since the march may be looked at a little after its arrival: 20 passed and 15 seconds
  // at speed 2 make 50, but on a line of 40 it is 40.
  return std::min(walking.passed + walking.speed * seconds, GetMarchLength(march));
}

bool IsOwn(const SLGMarchData& march) { return march.senderId == server.player.id; }

void Watch() {
  // The map is asked for anew each second, so after a change of map the new one's marches are run.
  GetSampleMap().RunMarches();
  TellSampleEnergy();
  host::timers.Once(1, Watch);
}

bool IsOut(const SLGMarchData& march) {
  return march.state == SLGTroopState::marching || march.state == SLGTroopState::battling;
}

// Calls the troop home. That costs an order while it is out, but nothing on its way to an ally or his rally: that is
// offered for free. The player can also recall that troop like any other, for the price, and the request doesn't tell;
// so he hears what he has left.
void Recall(const SLGMarchData& march) {
  if (IsOut(march)) {
    const bool isPaid = march.action != SLGAtkType::reinforce && march.action != SLGAtkType::join;
    // Tries the item in stock first, then pays for it with diamonds.
    if (isPaid && !TakeSampleItem(kRecallItem, false)) TakeSampleItem(kRecallItem, true);
    server.Push(ResourcePush{TRBResourceType::DIAMOND, server.player.diamond.value_or(0)});
    server.Push(ItemsPush{{MakeRef(ItemRecord{kRecallItem, sampleItems[kRecallItem]})}});
  }
  RecallSampleMarch(march.id);
}

// What the troop has set out for can't be had any more: the enemies are gone, or the war is over.
bool IsTooLate(const Ref<const SLGUnitData>& goal) {
  if (!goal) return true;
  // Checked before the other fronts, as an outpost follows its own war. A front with activity 0
  // belongs to no event and never closes.
  if (goal->alliFront) return !IsSampleOutpostFought();
  if (goal->front) return goal->front->activityId != 0 && !AreSampleFrontsFought();
  return IsCapitalBuilding(*goal) && !IsSampleStrongholdOpen(*goal);
}

const SampleWorldPart kMarches([] {
  host::timers.Once(1, Watch);
  server.On<SLGRetreatRequest>([](const SLGRetreatRequest& request) {
    const auto march = GetSampleMap().FindMarch(request.marchId);
    // A troop on its way home is left alone: a recall would reverse its line and send it out
    // again.
    if (march && march->state != SLGTroopState::backing) Recall(*march);
  });
  server.On<SLGSpeedRequest>([](const SLGSpeedRequest& request) {
    const auto held = GetSampleMap().FindMarch(request.marchId);
    const auto item = GetItemById(request.itemId);
    // Taking the item is the last condition, so it isn't spent on a march that can't use it.
    if (!held || !held->walking || !item || !TakeSampleItem(request.itemId, request.useDiamond)) return SLGSpeedReply{};
    SLGMarchData march = *held;
    const double covered = GetCovered(march), left = GetMarchLength(march) - covered;
    // The item shortens the time left by a percentage. With 600 to go at speed 5, that is 120
    // seconds, and an item of 50 makes it 60.
    const double seconds = left / march.walking->speed * (1 - item->doubleValue("item_para1") / 100);
    // The distance covered is handed on, so the troop goes on from where it is, and at least a
    // second remains.
    march.walking = WalkInTime(march, std::max<std::int64_t>(1, std::llround(seconds)), covered);
    SetSampleMarch(std::move(march));
    return SLGSpeedReply{.success = true};
  });
});

}  // namespace

void SetSampleMarch(SLGMarchData march) {
  // Noted before the march is moved away.
  const std::int64_t marchId = march.id;
  GetSampleMap().PutMarch(std::move(march));
  const auto held = GetSampleMap().FindMarch(marchId);
  if (IsOwn(*held)) FollowSampleMarch(*held);
  // Other players' marches are told only if the client has been shown them; its own and those
  // without a player always are.
  if ((IsOwn(*held) || !held->player || GetSampleMap().HasShown(marchId)) && GetSLGUnionMap()) {
    server.Push(SLGMarchesPush{.march = {MakeRef<SLGMarchData>(*held)}});
  }
  TellSampleMilitary(marchId);
}

void EndSampleMarch(std::int64_t marchId) {
  const auto march = GetSampleMap().FindMarch(marchId);
  if (!march) return;
  GetSampleMap().RemoveMarch(marchId);
  if (IsOwn(*march)) WelcomeSampleTroop(marchId);
  if (GetSLGUnionMap()) server.Push(SLGMarchesPush{.removed = {marchId}});
  TellSampleMilitary(marchId);
  // Comes last, when the troop is back and the client knows that the march is over.
  DeliverSampleLoad(marchId);
}

void SendSampleMarchHome(SLGMarchData march, const std::string& result) {
  // Must be measured before the walk and the line change.
  const double covered = GetCovered(march);
  march.state = SLGTroopState::backing;
  march.result = result;
  march.display.clear();
  march.battling.reset();
  march.assembling.reset();
  march.garrisoning.reset();
  std::ranges::reverse(march.line);
  // On the reversed line, what was left of the way out is already behind it. Turned after 30 of
  // 40, it starts at 10 and has 30 to go; from the goal itself it starts at 0.
  march.walking = WalkAtSpeed(march, kSampleMarchSpeed, GetMarchLength(march) - covered);
  SetSampleMarch(std::move(march));
}

void RecallSampleMarch(std::int64_t marchId) {
  const auto march = GetSampleMap().FindMarch(marchId);
  if (!march) return;
  if (march->action == SLGAtkType::rally) GoOnSampleRallies(false);
  if (march->battling) BreakOffSampleBattle(*march);
  // A stay ends through LeaveSamplePlace, so that its yield and garrison are settled; everyone
  // else is sent off as a rally.
  if (march->garrisoning) return LeaveSamplePlace(*march);
  DismissSampleRally(*march, march->battling ? "retreat" : "");
}

bool MissSampleGoal(const SLGMarchData& march, const Ref<const SLGUnitData>& goal) {
  constexpr int kTooLate = 114;
  // True means that the march has been dealt with and the caller must stop. RunSampleMarch relies
  // on it, for an empty goal ends here too.
  if (!IsTooLate(goal)) return false;
  const TilePoint& place = march.line.back();
  // The mail goes out only if one of the player's own troops takes part.
  if (std::ranges::any_of(GetSampleRally(march), [](const auto& member) { return IsOwn(*member); })) {
    MailSampleNews(kTooLate, {ToText(place.x) + ", " + ToText(place.y)});
  }
  DismissSampleRally(march);
  return true;
}

void TurnSampleMarchTo(SLGMarchData march, const TilePoint& goal) {
  // Keeps the share of the way and the time left, and lets the speed change. After 10 of 40 the
  // share is 0.25, so on a new line of 80 the troop stands at 20 and arrives when it would have.
  // The lower bound of 1 avoids a division by zero.
  const double share = GetCovered(march) / std::max(GetMarchLength(march), 1.0);
  march.line.back() = goal;
  if (march.walking) {
    const std::int64_t left = (march.walking->timing.EndMillisecond() - host::clocks.serverTime) / 1'000;
    march.walking = WalkInTime(march, std::max<std::int64_t>(1, left), share * GetMarchLength(march));
  }
  SetSampleMarch(std::move(march));
}

void SendSampleGuestsHome() {
  const TilePoint city = GetSampleCityPoint();
  for (const auto& march : GetSampleMap().GetMarches()) {
    if (!IsOwn(*march) && march->garrisoning && march->garrisoning->pos == city) LeaveSamplePlace(*march);
  }
}

void PartFromSampleAllies() {
  SendSampleGuestsHome();
  for (const auto& march : GetSampleMap().GetMarches()) {
    const bool isWithAllies = march->action == SLGAtkType::reinforce || march->action == SLGAtkType::join ||
                              march->action == SLGAtkType::rally;
    // Those already on their way home are skipped, or they would be turned round.
    if (IsOwn(*march) && isWithAllies && march->state != SLGTroopState::backing) RecallSampleMarch(march->id);
  }
}

void RunSampleMarch(const SLGMarchData& march) {
  using namespace SLGTroopState;
  // The state is checked before the action, since a troop that stays or gathers for a rally isn't
  // at the end of a walk.
  if (march.state == garrisoning) return LeaveSamplePlace(march);
  if (march.state == assembling) return FollowSampleRally(march);
  const bool isStranger = march.player && !IsOwn(march) && march.action == SLGAtkType::attack;
  // Comes before the check for the way home, so these marches turn at both ends and don't end
  // here.
  if (isStranger) return SetSampleMarch(TurnSampleMarch(march));  // they come and go
  if (march.state == backing) return EndSampleMarch(march.id);
  if (march.action == SLGAtkType::join) return FollowSampleRally(march);

  const auto goal = GetSampleMap().FindUnitAt(march.line.back());
  const bool isAttack = march.action == SLGAtkType::attack || march.action == SLGAtkType::rally;
  if (MissSampleGoal(march, goal)) return;
  // Where nobody defends, the attackers move in without a battle; a front of another alliance is
  // taken over first.
  if (isAttack && GetSampleDefence(*goal) > 0) {
    BeginSampleBattle(march, *goal);
  } else {
    if (isAttack && goal->front && goal->alliId != GetSampleAllianceId()) TakeSamplePlace(*goal);
    StaySampleRally(march, *goal);
  }
}
