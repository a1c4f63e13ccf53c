// How the sample world's alliances are founded, led and left.
#include <algorithm>
#include <cmath>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/corps.h"
#include "app/world/items.h"
#include "app/world/maps.h"
#include "app/world/marches.h"
#include "app/world/people.h"
#include "app/world/wars.h"
#include "game/activity/data_activity.h"
#include "game/common/server_timing.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/player/cosmetics.h"

namespace {

// Answers the game's requests to found, lead, change and leave an alliance, and to judge who joins
// it. The alliances stand in sampleCorps.alliances by ID; sampleCorps.own names the player's, and
// 0 means that he has none. Handlers look his alliance up afresh through FindOwn and throw
// LocalServer::Refused where a right, a free place or the diamonds are lacking. Leadership changes
// hands in Lead, and LeaveSampleAlliance is the common way out, open to other parts of the program
// too. Among titles a smaller number is the higher rank.
SampleAlliance* FindOwn() { return FindSampleAlliance(sampleCorps.own); }

Ref<AllianceMemberRecord> FindMember(const SampleAlliance* alliance, std::int64_t id) {
  // A missing alliance gives an empty result, so callers can pass on FindOwn() untested. The
  // record is shared: a title set through it changes the member in the list.
  if (!alliance) return {};
  const auto found =
      std::ranges::find_if(alliance->members, [=](const auto& member) { return member->memberId == id; });
  return found == alliance->members.end() ? Ref<AllianceMemberRecord>() : *found;
}

// Takes a price that stands in ct_corps_config from the player.
void Charge(int constKey) {
  // A price that isn't in the table counts as 0. This throws when the player can't pay, so callers
  // charge before they change anything.
  if (!TakeSampleDiamonds(GetCorpsConstValue(constKey).value_or(0))) throw LocalServer::Refused();
}

// Only so many can be co-leaders or elites.
bool IsFull(const SampleAlliance& alliance, int title) {
  if (title != CORPS_JOB_TYPE::assistant && title != CORPS_JOB_TYPE::elite) return false;
  const auto most = GetCorpsConstValue(
      title == CORPS_JOB_TYPE::assistant ? CORPS_CONST_KEY::assistant_max : CORPS_CONST_KEY::elite_max);
  const auto count = std::ranges::count_if(alliance.members, [=](const auto& each) { return each->title == title; });
  // With a limit of 4 the title is full at the fourth holder. Without a limit in the table it
  // never is.
  return most && static_cast<double>(count) >= *most;
}

// The old leader takes the title that the new one had.
CorpsLeaderReply Lead(std::int64_t memberId) {
  SampleAlliance* own = FindOwn();
  const auto next = FindMember(own, memberId);
  if (!next) return {};
  const auto old = FindMember(own, own->record->ownerId);
  // This has to come before next gets its new title. If the leader is chosen again, it changes
  // nothing and he stays leader.
  if (old) old->title = next->title;
  next->title = CORPS_JOB_TYPE::leader;
  own->record->ownerId = next->memberId;
  CorpsLeaderReply reply{DescribeSampleAlliance(*own), {next}};
  if (old && old != next) reply.members.push_back(old);
  return reply;
}

// Players on the map see at once who is an ally there.
void TellMap(std::int64_t playerId) {
  // Someone who isn't on the map yet isn't put there. Call this after the membership has changed,
  // since the description tells the map which alliance he is in.
  if (GetSampleMap().FindPlayer(playerId)) GetSampleMap().PutPlayer(DescribeSamplePerson(playerId));
}

void Accept(SampleAlliance& alliance, std::int64_t playerId) {
  // A lastLoginTime of 0 stands for a member who is online now; the others were last seen an hour
  // ago.
  alliance.members.push_back(MakeRef(AllianceMemberRecord{
      .memberId = playerId,
      .title = CORPS_JOB_TYPE::member,
      .lastLoginTime = IsSamplePersonOnline(playerId) ? 0 : ServerMilliseconds() - kHour * kMs}));
  DescribeSampleAlliance(alliance);
  TellMap(playerId);
}

void Apply(std::int64_t playerId) {
  const PlayerSimpleRecord who = DescribeSamplePerson(playerId);
  sampleCorps.applications.push_back(MakeRef(AllianceApplicationRecord{
      .applicantId = playerId,
      .memberName = who.name,
      .level = who.level,
      .medal = 60 * who.level,
      .power = who.power,
      .headIcon = who.headIcon,
      .headFrame = who.headFrame}));
}

// Players nearby who have no alliance hear of a new one. They apply to it, or join when it takes anybody.
void CallNeighbours(std::int64_t allianceId) {
  constexpr std::size_t kMost = 9;
  SampleAlliance* own = FindOwn();
  // Runs ten seconds after the founding, by when the player may have left or founded another
  // alliance.
  if (!own || own->record->id != allianceId) return;
  const TilePoint home = GetSampleCityPoint();
  auto cities = GetSampleMap().FindUnits([](const SLGUnitData& unit) {
    return unit.city && unit.city->pid != server.player.id && DescribeSamplePerson(unit.city->pid).alliId == 0;
  });
  std::ranges::sort(cities, {}, [&](const auto& city) {
    return std::hypot(city->point.x - home.x, city->point.y - home.y);
  });
  // Sorted first, so the nearest nine remain. The minimum keeps a shorter list from being filled
  // up with empty entries.
  cities.resize(std::min(kMost, cities.size()));
  for (const auto& city : cities) {
    own->record->examine ? Apply(city->city->pid) : Accept(*own, city->city->pid);
  }
  if (!own->record->examine) return;
  server.Push(CorpsOneRedPointPush{
      AllianceRedPointRecord{CORPS_RED_POINT_TYPE::apply, static_cast<int>(sampleCorps.applications.size())}});
}

// The form is open to every member.
bool MayChangeSettings() {
  const auto member = FindOwnMember();
  // False without an alliance too, so the handlers that ask this use FindOwn() untested
  // afterwards.
  return member && member->title <= CORPS_JOB_TYPE::assistant;
}

void ServeFounding() {
  server.On<CorpsNameRequest>([](const CorpsNameRequest& request) {
    return CorpsNameReply{std::ranges::any_of(sampleCorps.alliances, [&](const auto& entry) {
      return entry.first != sampleCorps.own && entry.second.record->name == request.allianceName;
    })};
  });
  server.On<CorpsFoundRequest>([](const CorpsFoundRequest& request) {
    if (FindOwn()) return CorpsFoundReply();
    Charge(CORPS_CONST_KEY::create_cost_diamond);
    // The map is sorted, so its last key is the highest; it must not be empty. affairsOf is passed
    // over as well, even if its alliance is gone: 7 and 9 give 10.
    const std::int64_t id = std::max(sampleCorps.alliances.rbegin()->first, sampleCorps.affairsOf) + 1;
    const auto record = sampleCorps.alliances[id].record = MakeRef<AllianceRecord>();
    record->id = id;
    record->name = request.name;
    record->notice = request.notice;
    record->examine = request.examine;
    record->medalLimitIndex = request.medalLimitIndex;
    record->flagBack = request.flagBack;
    record->flagFront = request.flagFront;
    record->languageCode = request.languageCode;
    record->countryId = request.countryId;
    record->maxNum = 30;
    record->zoneId = 1;
    // Lead below looks for the player among the members, so he has to join first.
    JoinSampleAlliance(id);
    server.After(10, [id] { CallNeighbours(id); });
    ForgetSampleSignUps();
    return CorpsFoundReply{Lead(server.player.id.value_or(0)).alliance};
  });
  server.On<CorpsSettingsRequest>([](const CorpsSettingsRequest& request) {
    if (!MayChangeSettings()) throw LocalServer::Refused();
    const SampleAlliance* own = FindOwn();
    own->record->name = request.allianceName;
    own->record->notice = request.notice;
    own->record->examine = request.examine;
    own->record->medalLimitIndex = request.medalLimitIndex;
    own->record->languageCode = request.languageCode;
    own->record->countryId = request.countryId;
  });
  server.On<CorpsFlagRequest>([](const CorpsFlagRequest& request) {
    if (!MayChangeSettings()) throw LocalServer::Refused();
    Charge(CORPS_CONST_KEY::modify_flag_cost_diamond);
    const SampleAlliance* own = FindOwn();
    own->record->flagBack = request.flagBack;
    own->record->flagFront = request.flagFront;
  });
  server.On<CorpsDismissRequest>([](const CorpsDismissRequest&) { LeaveSampleAlliance(); });
  server.On<CorpsQuitRequest>([](const CorpsQuitRequest&) { LeaveSampleAlliance(); });
}

void ServeMembers() {
  server.On<CorpsKickRequest>([](const CorpsKickRequest& request) {
    if (SampleAlliance* own = FindOwn()) {
      std::erase_if(own->members, [&](const auto& member) { return member->memberId == request.memberId; });
      std::erase_if(sampleCorps.helps, [&](const auto& help) { return help->sender.senderId == request.memberId; });
      TellMap(request.memberId);
    }
  });
  server.On<CorpsTitleRequest>([](const CorpsTitleRequest& request) {
    const auto member = FindMember(FindOwn(), request.memberId);
    if (!member) return CorpsTitleReply();
    // Moves one step, but not past assistant, since a leader is made in Lead. An assistant who is
    // moved up stays one.
    const int title =
        std::clamp(member->title + (request.up ? -1 : 1), CORPS_JOB_TYPE::assistant, CORPS_JOB_TYPE::member);
    if (request.up && title != member->title && IsFull(*FindOwn(), title)) throw LocalServer::Refused();
    member->title = title;
    return CorpsTitleReply{title};
  });
  server.On<CorpsReplaceLeaderRequest>([](const CorpsReplaceLeaderRequest&) {
    // Tested before the charge: without an alliance Lead would do nothing, and the diamonds would
    // be gone.
    if (!FindOwn()) throw LocalServer::Refused();
    Charge(CORPS_CONST_KEY::leader_replace_cost_diamond);
    return Lead(server.player.id.value_or(0));
  });
  server.On<CorpsTransferRequest>([](const CorpsTransferRequest& request) { return Lead(request.targetId); });
}

void ServeApplications() {
  for (const std::int64_t settler : {10'008, 10'020, 10'034}) Apply(settler);
  server.On<CorpsApplicationsRequest>([](const CorpsApplicationsRequest&) {
    return CorpsApplicationsReply{sampleCorps.applications};
  });
  server.On<CorpsVerdictRequest>([](const CorpsVerdictRequest& request) {
    const auto applicant = std::ranges::find_if(sampleCorps.applications, [&](const auto& entry) {
      return entry->applicantId == request.applicantId;
    });
    if (applicant == sampleCorps.applications.end()) return;
    // The application goes whatever the verdict. Accept mustn't touch the applications, because
    // the iterator is used after it.
    if (SampleAlliance* own = FindOwn(); own && request.join) {
      Accept(*own, request.applicantId);
    }
    sampleCorps.applications.erase(applicant);
  });
}

const SampleWorldPart kCorpsMembers([] {
  ServeFounding();
  ServeMembers();
  ServeApplications();
});

}  // namespace

void LeaveSampleAlliance() {
  // These two run while sampleCorps.own still names the alliance, and TellSampleRallies only once
  // it is 0.
  EndSampleRallies();
  PartFromSampleAllies();
  if (SampleAlliance* own = FindOwn()) {
    std::erase_if(own->members, [&](const auto& member) { return member->memberId == server.player.id; });
    // An alliance with members left goes on without him. An empty one is removed, and own mustn't
    // be used after that.
    if (own->members.empty()) sampleCorps.alliances.erase(sampleCorps.own);
  }
  sampleCorps.own = 0;
  constexpr std::int64_t kTreasure = 301;  // what an alliance has paid is for its members
  if (const auto treasure = FindSampleActivity(kTreasure, &ActivityRecord::allianceTreasure)) {
    treasure->allianceProgress = 0;
  }
  TellSampleRallies();
}

void ExpelFromSampleAlliance() {
  const SampleAlliance* own = FindOwn();
  // The name is copied now, as leaving may delete the alliance and clears sampleCorps.own.
  const std::string leader = own ? own->record->ownerName : "";
  LeaveSampleAlliance();
  server.Push(CorpsKickedPush{leader});
}
