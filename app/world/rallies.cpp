// The rallies of the sample alliance, sped up. One member is always gathering a rally, and waits for the player until
// the next day; the player's own finds members within seconds. Each participant destroys one building a minute.
#include <algorithm>

#include "app/world.h"
#include "app/world/battles.h"
#include "app/world/calendar.h"
#include "app/world/chat.h"
#include "app/world/corps.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/mail.h"
#include "app/world/tasks.h"
#include "app/world/wars.h"
#include "game/common/enums.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/corps/enums.h"
#include "game/gve/gve_messages.h"
#include "game/items/award.h"
#include "game/mail/data_mail.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "game/player/resources.h"
#include "host/config_table.h"
#include "host/event.h"

namespace {

// Plays the alliance's rallies from the call to the end, driven by timers and by the player's
// requests. Call creates a rally, Join fills it, Start turns it into a fight, Attack brings down
// the buildings, and End pays and removes it. Timers carry a rally's number and look it up again,
// because it may have ended in the meantime. The rallies of the other members form a chain: End
// schedules CallAsMember, which gathers the next one. TellRally and TellSampleRallies report
// changes to the player.
constexpr std::int64_t kPlantTime = 6 * 3'600;                                 // seconds
constexpr int kGathering = 600, kSettingOut = 20, kJoining = 5, kAttack = 60;  // seconds
constexpr int kAttempts = 3, kRewards = 3;
enum BuildingState { kIdle, kUnderAttack, kDestroyed };

// The detail holds the participants and the times, the map holds the fight. The map has no
// buildings until Start adds them.
struct Rally {
  RallyDetail detail;
  RallyMapData map;
};
struct Rallies {
  std::map<std::int64_t, Rally> all;
  std::vector<Ref<TRBGvePoint>> plants;  // to which the player may call a rally
  // The first rally gets number 1. As long as this is 0, none has been called, which the login
  // handler uses to recognise the first login.
  std::int64_t lastId = 0;
  int rewardsLeft = kRewards;  // today
  std::int64_t nextNews = 0;   // when the chat tells of a member's call, in seconds
};
Rallies rallies;

// The pointer stays valid while other rallies come and go, as a std::map doesn't move its entries.
// It is dead as soon as End has erased this rally.
Rally* Find(std::int64_t rallyId) {
  const auto found = rallies.all.find(rallyId);
  return found == rallies.all.end() ? nullptr : &found->second;
}

bool IsIn(const RallyDetail& detail, std::int64_t playerId) {
  return std::ranges::any_of(detail.member, [&](const auto& member) { return member.player.playerId == playerId; });
}
bool HasPlayer(const Rally& rally) { return IsIn(rally.detail, *server.player.id); }

// A rally that has ended is answered with a null detail and not with an error.
RallyDetailReply Answer(std::int64_t rallyId) {
  const Rally* rally = Find(rallyId);
  return {rally ? MakeRef<RallyDetail>(rally->detail) : Ref<RallyDetail>()};
}

// Only members of an alliance find plants, and only when its rallies are open to them.
bool FindsPlants() { return GetSampleAllianceId() != 0 && IsFuncOpen(FUNC_UNLOCK_TYPE::corpsAssemble); }

// An empty list would change nothing for the player, so he hears that their time is over when he finds none.
std::vector<Ref<TRBGvePoint>> ListPlants() {
  if (FindsPlants()) return rallies.plants;
  std::vector<Ref<TRBGvePoint>> over;
  for (const auto& plant : rallies.plants) {
    // The end is moved in a copy. The stored plant keeps its real time and can be shown again when
    // FindsPlants turns true.
    over.push_back(MakeRef<TRBGvePoint>(*plant));
    over.back()->endAt = plant->startAt;
  }
  return over;
}

// Two pushes: the plants and joined rallies, which a change of participants may alter, and then
// the rally itself.
void TellRally(std::int64_t rallyId) {
  TellSampleRallies();
  server.Push(RallyChangedPush{.rally = Answer(rallyId).rally});
}

// ---- Gathering ----

void Count(Rally& rally) {
  // Counted afresh whenever Join or Leave has changed the list, so that number and power match the
  // participants.
  RallyRecord& told = *rally.detail.rally;
  told.joined = static_cast<int>(rally.detail.member.size());
  told.power = 0;
  for (const RallyMemberRecord& member : rally.detail.member) told.power += member.player.power;
}

RallyMemberRecord LineUp(const PlayerSimpleRecord& player) {
  return {
      .player = player, .heroes = ListSampleHeroes(player, GetSampleAttackers()), .armies = ListSampleSoldiers(player)};
}

void Join(Rally& rally, const PlayerSimpleRecord& player) {
  // Whoever is in already isn't added again, so a repeated request doesn't count twice.
  if (IsIn(rally.detail, player.playerId)) return;
  rally.detail.member.push_back(LineUp(player));
  Count(rally);
}

// Another member of the player's alliance, by his place among them. False when it has no more.
bool JoinAsMember(Rally& rally, std::size_t place) {
  const SampleAlliance* alliance = FindSampleAlliance(GetSampleAllianceId());
  if (!alliance) return false;
  for (const auto& member : alliance->members) {
    // The place counts down over the members other than the player: with 2, the first two are
    // skipped and the third one joins. The unsigned number wraps around only in the pass that
    // returns.
    if (member->memberId == server.player.id || place-- > 0) continue;
    Join(rally, DescribeSamplePerson(member->memberId));
    return true;
  }
  return false;
}

void Leave(Rally& rally, std::int64_t playerId) {
  std::erase_if(rally.detail.member, [&](const auto& member) { return member.player.playerId == playerId; });
  Count(rally);
}

// Creates the rally without telling anybody. The callers first add the participants and the
// initiator and then use TellRally.
Rally& Call(const RallyPlantRecord& plant, std::int64_t gathering = kGathering) {
  Rally& rally = rallies.all[++rallies.lastId];
  rally.detail.rally = MakeRef(RallyRecord{
      .rallyId = rallies.lastId, .startAt = ServerSeconds(), .endAt = ServerSeconds() + gathering, .gve = plant});
  return rally;
}

void CallAsMember();

// ---- Fighting ----

void End(std::int64_t rallyId, bool isWon) {
  // The rally must exist, as the pointer isn't tested; callers look it up first. What is needed
  // after the erasure further down has to be read before it.
  const Rally* rally = Find(rallyId);
  const auto plant = TD.getTable("ct_corps_h3o").row(rally->detail.rally->gve.cfgId);
  if (isWon) AddSampleMaterials(plant->intValue("corps_goods"));
  const bool isOwnVictory = isWon && HasPlayer(*rally);
  if (isOwnVictory) NoteSampleDeed(SampleDeed::rally, 1, plant->intValue("level"));
  // The first three victories of a day bring a reward. EachSampleDay sets the count back to
  // kRewards.
  if (isOwnVictory && rallies.rewardsLeft > 0) {
    constexpr int kPlantFallen = 103;
    --rallies.rewardsLeft;
    const bool isLeader = rally->detail.rally->initiator.playerId == server.player.id;
    Award award;
    // Leader and members have columns of their own. Items, resources and the contribution below go
    // into a single award, which waits in the mail to be collected.
    for (const char* column : {isLeader ? "leader_item" : "member_item", isLeader ? "leader_res" : "member_res"}) {
      AddSampleRewards(SplitItemRewards(plant->strValue(column)), award);
    }
    AddSampleRewards({{RESOURCE_CODE::CONTRIBUTION, plant->intValue("single_contribution")}}, award);
    SendSampleMail(MailType::alliance,
                   {.templateId = kPlantFallen, .awardStatus = MailAwardStatus::waiting, .award = std::move(award)});
  }
  const bool isMembers = rally->detail.rally->initiator.playerId != server.player.id;
  // He has followed a call, so the next one is news again: CallAsMember finds any time later than
  // 0.
  if (isMembers && HasPlayer(*rally)) rallies.nextNews = 0;
  // From here on rally points to nothing, which is why isMembers was worked out above.
  rallies.all.erase(rallyId);
  for (const auto& plant : rallies.plants) {
    if (plant->rallyId == rallyId) plant->rallyId = 0;  // another one may be called there
  }
  server.Push(RallyChangedPush{.deletedRallyId = rallyId, .victory = isWon});
  TellSampleRallies();
  // However a member's rally ends, the next one is called a minute later. The player's own rallies
  // leave this chain alone, or there would soon be several at a time.
  if (isMembers) server.After(kAttack, CallAsMember);
}

// Null when it is in ruins.
RallyMapPoint* FindStanding(Rally& rally, std::int64_t level) {
  // Buildings are told apart by their level. A level that the plant doesn't have gives null too,
  // and so does any level before Start.
  const auto building = std::ranges::find(rally.map.point, level, &RallyMapPoint::level);
  return building == rally.map.point.end() || building->state == kDestroyed ? nullptr : &*building;
}

void Attack(std::int64_t rallyId, const RallyMemberRecord& who, std::int64_t level, int stars) {
  Rally* rally = Find(rallyId);
  RallyMapPoint* building = rally ? FindStanding(*rally, level) : nullptr;
  if (!building) return;
  // Only three stars bring the building down. A weaker attack changes nothing about it but is
  // recorded and reported all the same.
  if (stars == 3) building->state = kDestroyed;
  rally->map.record.push_back(
      {.attackWhat = level,
       .star = stars,
       .who = who.player,
       .time = ServerSeconds(),
       .hero = who.heroes,
       .armies = who.armies});
  server.Push(RallyMapPush{rallyId, *building, rally->map.record.back()});
  const auto isDown = [](const RallyMapPoint& point) { return point.state == kDestroyed; };
  // This comes last, because End erases the rally that both pointers lead into.
  if (std::ranges::all_of(rally->map.point, isDown)) End(rallyId, true);
}

void AttackAsPlayer(std::int64_t rallyId, std::int64_t level, int stars) {
  Rally* rally = Find(rallyId);
  if (!rally) return;
  // The attempt is spent whatever the result, and even if he is no longer among the participants;
  // it doesn't fall below 0.
  rally->map.profile.attackRemain = std::max(rally->map.profile.attackRemain - 1, 0);
  // He may have left the rally while his battle was going on, and then it has no effect here.
  if (HasPlayer(*rally)) Attack(rallyId, LineUp(DescribeSamplePlayer()), level, stars);
}

// The others leave the last building to the player for as long as he can attack it.
void AttackAsMembers(std::int64_t rallyId) {
  const Rally* rally = Find(rallyId);
  if (!rally) return;
  const auto isStanding = [](const RallyMapPoint& point) { return point.state != kDestroyed; };
  const auto standing = std::ranges::count_if(rally->map.point, isStanding);
  const auto other = std::ranges::find_if(rally->detail.member, [&](const auto& member) {
    return member.player.playerId != server.player.id;
  });
  const bool isPlayers = HasPlayer(*rally) && rally->map.profile.attackRemain > 0;
  // With three buildings standing a member attacks the first of them. With one left and an attempt
  // in the player's hands they wait. Once he has none left, or isn't taking part, they take that
  // one too.
  if (other != rally->detail.member.end() && (standing > 1 || !isPlayers)) {
    const std::int64_t level = std::ranges::find_if(rally->map.point, isStanding)->level;
    // A copy is passed, since this attack may win the rally and so erase the participant that the
    // iterator points to.
    Attack(rallyId, RallyMemberRecord(*other), level, 3);
  }
  // Repeats every minute until the rally is gone, which the test at the top notices.
  server.After(kAttack, [rallyId] { AttackAsMembers(rallyId); });
}

void Start(std::int64_t rallyId) {
  Rally* rally = Find(rallyId);
  // The leader's request and several timers may all try to start the same rally. The first one
  // does, and the others find it no longer forming.
  if (!rally || rally->detail.rally->state != RallyRecord::kForming) return;
  rally->detail.rally->state = RallyRecord::kStarted;
  rally->map.profile.attackRemain = kAttempts;
  const auto plant = TD.getTable("ct_corps_h3o").row(rally->detail.rally->gve.cfgId);
  // One building for each level in the list, placed from left to right: the first three stand at
  // 200, 350 and 500.
  for (const double level : SplitNumberArray(plant->strValue("levels"))) {
    const auto place = static_cast<double>(rally->map.point.size());
    rally->map.point.push_back({.level = static_cast<std::int64_t>(level), .posX = 200 + 150 * place, .poxY = 180});
  }
  TellRally(rallyId);
  server.After(kAttack, [rallyId] { AttackAsMembers(rallyId); });
  // If anything still stands when the plant's time is up, the rally is lost. A member's rally that
  // gathers to its end has the full six hours from here; one that sets out early has more.
  const auto left = static_cast<double>(rally->detail.rally->gve.endAt - ServerSeconds());
  server.After(left, [rallyId] {
    if (Find(rallyId)) End(rallyId, false);
  });
}

// The others hold one rally at a time. It sets out with the next day, or soon after the player has joined.
void CallAsMember() {
  // Normally it gathers for the rest of the day. With only 300 seconds left, the minimum of 600
  // applies and it runs into the next day.
  const std::int64_t gathering = std::max<std::int64_t>(GetSampleDayLeft(), kGathering);
  Rally& rally =
      Call({.cfgId = 1, .startAt = ServerSeconds(), .endAt = ServerSeconds() + gathering + kPlantTime}, gathering);
  const std::int64_t id = rallies.lastId;
  // The places 2 and 3 are used here because the player's own rallies take 0 and 1. With fewer
  // than three other members there is nobody to call, so the rally is dropped and tried again
  // after ten minutes.
  if (!JoinAsMember(rally, 2)) {
    rallies.all.erase(id);
    return server.After(kGathering, CallAsMember);
  }
  // Whoever joined first is the leader, so this needs the successful join above. The second member
  // is welcome but not required.
  rally.detail.rally->initiator = rally.detail.member[0].player;
  JoinAsMember(rally, 3);
  TellRally(id);
  // The game keeps each call that it is told of. Whoever doesn't follow hears of the next one after a week.
  const bool isNews = ServerSeconds() >= rallies.nextNews;
  if (isNews) rallies.nextNews = ServerSeconds() + kWeek;
  InviteInSampleChat(rally.detail.rally->initiator.playerId, id, "Who comes to the plant with me?", isNews);
  server.After(static_cast<double>(gathering), [id] { Start(id); });
}

// ---- The player's own ----

RallyDetailReply CallAsPlayer(const RallyInviteRequest& request) {
  const auto plant =
      std::ranges::find(rallies.plants, request.pointId, [](const auto& point) { return point->pointId; });
  // A plant can have one rally at a time. The mark of -1, for a plant that he hasn't looked at
  // yet, isn't above 0 and doesn't stand in the way.
  if (plant == rallies.plants.end() || (*plant)->rallyId.value_or(0) > 0 || !FindsPlants()) {
    throw LocalServer::Refused();
  }
  Rally& rally = Call({(*plant)->cfgId.value_or(1), (*plant)->startAt.value_or(0), (*plant)->endAt.value_or(0)});
  const std::int64_t id = rallies.lastId;
  (*plant)->rallyId = id;
  // He joins before anybody else, so that the first participant, who becomes the leader below, is
  // himself.
  Join(rally, DescribeSamplePlayer());
  rally.detail.rally->initiator = rally.detail.member[0].player;
  rally.detail.rally->leaderInfo = RallyLeaderInfo{rally.detail.rally->initiator, request.pointId};
  TellRally(id);
  InviteInSampleChat(*server.player.id, id, request.chat);
  // Two members follow after 5 and 10 seconds, unless he has already set out or given up by then.
  for (const int place : {0, 1}) {
    server.After(kJoining * (place + 1), [id, place] {
      Rally* joined = Find(id);
      if (!joined || joined->detail.rally->state != RallyRecord::kForming) return;
      JoinAsMember(*joined, place);
      TellRally(id);
    });
  }
  server.After(kGathering, [id] {
    const Rally* waiting = Find(id);
    if (!waiting || waiting->detail.rally->state != RallyRecord::kForming) return;
    // After ten minutes it starts by itself if somebody has joined him; alone, he loses it.
    waiting->detail.member.size() > 1 ? Start(id) : End(id, false);
  });
  return Answer(id);
}

void BuyAttack(std::int64_t rallyId) {
  Rally* rally = Find(rallyId);
  if (!rally) throw LocalServer::Refused();  // its time is over
  RallyProfile& profile = rally->map.profile;
  const auto prices =
      split(TD.getTable("ct_corps_config").row(CORPS_CONST_KEY::rally_attack_cost_diamond)->strValue("value"), ",");
  // Each purchase moves on to the next price, and the last price is then kept: with three prices,
  // the first purchase takes entry 0 and the fifth, like the third, entry 2.
  const double price = ToNumber(prices[std::min<std::size_t>(profile.boughtCount, prices.size() - 1)]).value_or(0);
  // Paid before anything is changed, so a refusal leaves attempts and count as they were.
  if (!ChargeSampleDiamonds(price)) throw LocalServer::Refused();
  ++profile.attackRemain;
  ++profile.boughtCount;
}

void ServeMembership() {
  server.On<RallyJoinRequest>([](const RallyJoinRequest& request) {
    Rally* rally = Find(request.rallyId);
    // Once it has set out nobody can join, and the request is answered with the present state.
    if (!rally || rally->detail.rally->state != RallyRecord::kForming) return Answer(request.rallyId);
    Join(*rally, DescribeSamplePlayer());
    // His joining cuts the gathering down to 20 seconds. The old timer from CallAsMember stays,
    // and finds the rally started.
    rally->detail.rally->endAt = ServerSeconds() + kSettingOut;
    TellRally(request.rallyId);
    server.After(kSettingOut, [id = request.rallyId] {
      const Rally* joined = Find(id);
      // If he has left again within these seconds, the rally isn't sent off without him.
      if (joined && HasPlayer(*joined)) Start(id);
    });
    return Answer(request.rallyId);
  });
  server.On<RallyLeaveRequest>([](const RallyLeaveRequest& request) {
    Rally* rally = Find(request.rallyId);
    if (!rally) return;
    // When the leader goes, the rally is over for everybody.
    if (rally->detail.rally->initiator.playerId == server.player.id) {
      End(request.rallyId, false);
    } else {
      Leave(*rally, *server.player.id);
      // CallAsMember sets the plant's end six hours after the gathering, so taking these off gives
      // back the first date: a gathering of 40,000 seconds ends the plant at 61,600, and 61,600 -
      // 21,600 is 40,000 again.
      rally->detail.rally->endAt = rally->detail.rally->gve.endAt - kPlantTime;  // it waits for him again
      TellRally(request.rallyId);
    }
  });
  server.On<RallyKickRequest>([](const RallyKickRequest& request) {
    Rally* rally = Find(request.rallyId);
    // Only the player as leader can send somebody away, and not himself. Otherwise nothing
    // changes, and the answer shows the rally as it is.
    if (rally && rally->detail.rally->initiator.playerId == server.player.id && request.memberId != server.player.id) {
      Leave(*rally, request.memberId);
      TellRally(request.rallyId);
    }
    return Answer(request.rallyId);
  });
}

// Once its time is over, another one of its kind takes its place. Only the first one is news to the player.
void FindPlant(std::int64_t id, std::int64_t kind, bool isNews = false) {
  // The old plant with this number goes first, so that a number stands for one plant at a time.
  std::erase_if(rallies.plants, [=](const auto& plant) { return plant->pointId == id; });
  rallies.plants.push_back(MakeRef(TRBGvePoint{
      .pointId = id,
      .cfgId = kind,
      .startAt = ServerSeconds(),
      .endAt = ServerSeconds() + kPlantTime,
      .rallyId = isNews ? -1 : 0}));
  // Renews itself every six hours, so a place found once stays on the list with a new time.
  server.After(kPlantTime, [=] {
    FindPlant(id, kind);
    TellSampleRallies();
  });
}

const SampleWorldPart kRallies([] {
  rallies = {};
  EachSampleDay([] { rallies.rewardsLeft = kRewards; });
  FindPlant(201, 1);
  FindPlant(202, 2);
  AtSampleLogin([] {
    // Only the first login starts the members' chain. Doing so at each login would add another
    // chain beside it.
    if (rallies.lastId == 0) {
      constexpr double kUntilNews = 600;  // seconds
      CallAsMember();
      server.After(kUntilNews, [] {
        FindPlant(203, 1, true);
        TellSampleRallies();
      });
    }
    TellSampleRallies();
  });
  // What FindsPlants says may change with the level, so the list is sent again.
  EventManager.Listen(EVENT_TYPE::e_event_type_player_level_up, [](const Event&) { TellSampleRallies(); });
  ServeMembership();
  server.On<RallyListRequest>([](const auto&) {
    RallyListReply reply{.rewardRemain = rallies.rewardsLeft};
    for (const auto& [id, rally] : rallies.all) reply.rally.push_back(rally.detail.rally);
    return reply;
  });
  server.On<RallyDetailRequest>([](const RallyDetailRequest& request) { return Answer(request.rallyId); });
  server.On<RallyStartRequest>([](const RallyStartRequest& request) {
    Start(request.rallyId);
    return Answer(request.rallyId);
  });
  server.On<RallyInviteRequest>(CallAsPlayer);
  server.On<RallyPointSeenRequest>([](const RallyPointSeenRequest& request) {
    for (const auto& plant : rallies.plants) {
      // Only the mark of news is cleared. The number of a rally called in the meantime has to
      // stay, as it keeps a second one away.
      if (plant->pointId == request.pointId && plant->rallyId == -1) plant->rallyId = 0;
    }
  });
  server.On<RallyMapRequest>([](const RallyMapRequest& request) {
    const Rally* rally = Find(request.rallyId);
    return rally ? rally->map : RallyMapData{};
  });
  server.On<RallyBuyAttackRequest>([](const RallyBuyAttackRequest& request) { BuyAttack(request.rallyId); });
  // A battle needs a running rally with the player in it, an attempt left and a building that
  // still stands; passId is the level of that building. Missing numbers become 0, which no rally
  // has.
  AllowSamplePve(BattlePveType::GVE, [](const PveStartParam& attacked) {
    Rally* rally = Find(attacked.rallyId.value_or(0));
    return rally && HasPlayer(*rally) && rally->map.profile.attackRemain > 0 &&
           FindStanding(*rally, attacked.passId.value_or(0));
  });
  // The attempt is taken after the battle and not when it is allowed.
  AfterSamplePve(BattlePveType::GVE, [](const PveStartParam& attacked, int stars) {
    AttackAsPlayer(attacked.rallyId.value_or(0), attacked.passId.value_or(0), stars);
  });
});

}  // namespace

// Replaces what the player knows of plants and of the rallies that he is in, so it has to be
// called after each change to either.
void TellSampleRallies() {
  std::vector<std::int64_t> joined;
  for (const auto& [id, rally] : rallies.all) {
    if (HasPlayer(rally)) joined.push_back(id);
  }
  server.Push(RallyPointsPush{ListPlants(), joined});
}

// End erases the rally it is given, so the loop takes the first one anew each time instead of
// walking through the map. After a member's rally, End still schedules the next call.
void EndSampleRallies() {
  while (!rallies.all.empty()) End(rallies.all.begin()->first, false);
}
