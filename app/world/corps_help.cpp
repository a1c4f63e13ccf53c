// The members of the sample alliance shorten each other's jobs: the player those of others, at once, and the others
// his, one of them after the other.
#include <algorithm>
#include <string_view>

#include "app/world.h"
#include "app/world/calendar.h"
#include "app/world/corps.h"
#include "app/world/people.h"
#include "app/world/tasks.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/corps/corps_messages.h"
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "host/clock.h"
#include "host/enums.h"
#include "host/net/local_city.h"

namespace {

// Keeps the alliance's help requests in sampleCorps.helps, where the player's and the other
// members' stand side by side, told apart by their sender. The player's are derived:
// UpdateRequests compares the list with his running construction and research, both when the game
// asks for the list and on a timer that runs once a minute. That timer, HelpPlayer, then adds a
// helper to each job that can still get one and shortens it. The others' requests come from
// NeedHelp and go when the player helps them.
constexpr std::int64_t kOfPlayer = 1'000'000'000;  // the IDs of his requests: this, and the building's

bool IsPlayers(const Ref<AllianceHelpRecord>& help) { return help->sender.senderId == server.player.id; }

Ref<AllianceHelpRecord> Ask(std::int64_t id, std::int64_t sender, std::string_view type, std::int64_t model,
                            int level) {
  const PlayerSimpleRecord member = DescribeSamplePerson(sender);
  const auto help = MakeRef(AllianceHelpRecord{
      .helpId = id,
      .sender = {.senderId = sender,
                 .name = member.name,
                 .nation = member.nation,
                 .level = member.level,
                 .headIcon = member.headIcon,
                 .headFrame = member.headFrame},
      .helpType = std::string(type),
      .helpModel = model,
      .tgtLvl = level,
      .createTime = ServerMilliseconds()});
  // The list and the caller share one record, so what AskAsMember changes after this call shows in
  // the list too.
  sampleCorps.helps.push_back(help);
  return help;
}

// ---- The others' jobs ----

void AskAsMember(std::int64_t id, std::int64_t sender, std::int64_t building, int level) {
  const auto help = Ask(id, sender, kHelpBuilding, building, level);
  help->helped = {50'104, 50'105};
  help->helpCount = 2;
  help->createTime -= 2 * kHour * kMs;
}

// Each day two other members need help; those of the day before have got it by now.
void NeedHelp() {
  constexpr std::size_t kFirst = 2, kSecond = 3;
  const SampleAlliance* own = FindSampleAlliance(sampleCorps.own);
  std::int64_t id = 0;
  // The highest number is taken before the old requests go, so after 1 and 2 come 3 and 4. The
  // player's are left out, as theirs begin at a billion. With no others in the list, counting
  // starts at 1 again.
  for (const auto& help : sampleCorps.helps) {
    if (!IsPlayers(help)) id = std::max(id, help->helpId);
  }
  std::erase_if(sampleCorps.helps, [](const auto& help) { return !IsPlayers(help); });
  for (const std::size_t place : {kFirst, kSecond}) {
    if (!own || place >= own->members.size()) return;
    const std::int64_t member = own->members[place]->memberId;
    if (member == server.player.id) continue;
    AskAsMember(++id, member, ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Radar, 5);
  }
}

// ---- The player's ----

struct Job {
  std::int64_t requestId = 0;
  std::string_view type;
  std::int64_t model = 0;
  int level = 0;         // that it reaches
  std::int64_t end = 0;  // ms
};

std::vector<Job> ListJobs() {
  std::vector<Job> jobs;
  for (const TRBBuilding& building : server.buildings) {
    const bool isNew = building.state == BUILDING_STATE::kBuildingState_Build;
    if (!isNew && building.state != BUILDING_STATE::kBuildingState_Levelup) continue;
    // A new building already carries the level it will have, while one at level 4 that is being
    // raised counts as 5. Building 7 gets the request ID 1'000'000'007.
    jobs.push_back({kOfPlayer + building.id.value_or(0), kHelpBuilding, building.modelId.value_or(0),
                    building.level.value_or(0) + (isNew ? 0 : 1), building.completeTime.value_or(0)});
  }
  for (const TRBTechnology& research : server.technologies) {
    if (research.completeTime.value_or(0) == 0) continue;
    // A research gets kOfPlayer with nothing added, so Shorten finds it by its model instead.
    jobs.push_back({kOfPlayer, kHelpTechnology, research.modelId.value_or(0), research.level.value_or(1) + 1,
                    *research.completeTime});
  }
  return jobs;
}

// Each of his jobs is a request for as long as it lasts.
std::vector<Job> UpdateRequests() {
  const std::vector<Job> jobs = ListJobs();
  // The ID alone won't do: a building keeps it from one upgrade to the next. The level tells them
  // apart, so the new job starts with no helpers.
  const auto isAbout = [](const Job& job, const auto& help) {
    return job.requestId == help->helpId && job.model == help->helpModel && job.level == help->tgtLvl;
  };
  // Ended jobs go first. Otherwise an old and a new request could share an ID, and HelpPlayer
  // would find the old one.
  std::erase_if(sampleCorps.helps, [&](const auto& help) {
    return IsPlayers(help) && std::ranges::none_of(jobs, [&](const Job& job) { return isAbout(job, help); });
  });
  for (const Job& job : jobs) {
    if (std::ranges::any_of(sampleCorps.helps, [&](const auto& help) { return isAbout(job, help); })) continue;
    Ask(job.requestId, server.player.id.value_or(0), job.type, job.model, job.level);
  }
  return jobs;
}

template <class Records> auto Find(const Records& records, std::int64_t id, auto member) {
  const auto found = std::ranges::find(records, id, member);
  return found == records.end() ? std::nullopt : std::optional(*found);
}

// Takes a hundredth off the time that is left, within limits.
void Shorten(const Job& job, const Ref<AllianceHelpRecord>& help, const std::string& helperName) {
  const double left = static_cast<double>(job.end - host::clocks.serverTime) / 1'000;
  // With 20'000 seconds left the hundredth is 200. The upper limit is applied last and so wins
  // over the lower; if it isn't in the table, nothing is saved.
  const double saved =
      std::min(std::max(left / 100, GetCorpsConstValue(CORPS_CONST_KEY::help_single_base_time_min).value_or(0)),
               GetCorpsConstValue(CORPS_CONST_KEY::help_single_base_time_max).value_or(0));
  CorpsHelpedPush push{.help = help, .helperName = helperName};
  if (job.type == kHelpBuilding) {
    const std::int64_t buildingId = job.requestId - kOfPlayer;
    local_city::Shorten(buildingId, saved);
    push.building = Find(server.buildings, buildingId, &TRBBuilding::id);
  } else {
    local_city::ShortenResearch(job.model, saved);
    push.tech = Find(server.technologies, job.model, &TRBTechnology::modelId);
  }
  server.Push(push);
}

// Each of his jobs gets help from one more member.
void HelpPlayer() {
  constexpr double kEvery = 60;  // seconds
  // Set before the early return, so that the timer goes on while the player has no alliance.
  server.After(kEvery, HelpPlayer);
  const SampleAlliance* own = FindSampleAlliance(sampleCorps.own);
  if (!own) return;
  for (const Job& job : UpdateRequests()) {
    // UpdateRequests has just made sure that each job has a request, so the search can't fail.
    const auto help = *std::ranges::find(sampleCorps.helps, job.requestId, &AllianceHelpRecord::helpId);
    const auto helper = std::ranges::find_if(own->members, [&](const auto& member) {
      return member->memberId != server.player.id && !Holds(help->helped, member->memberId);
    });
    const double most = GetCorpsConstValue(CORPS_CONST_KEY::help_number_of_people_max).value_or(0);
    if (helper == own->members.end() || help->helpCount >= most) continue;
    help->helped.push_back((*helper)->memberId);
    ++help->helpCount;
    Shorten(job, help, (*helper)->memberName);
  }
}

const SampleWorldPart kCorpsHelp([] {
  AskAsMember(1, 50'102, ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Radar, 4);
  AskAsMember(2, 50'103, ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base, 9);
  EachSampleDay(NeedHelp);
  // This first call starts the timer; from then on HelpPlayer renews it itself.
  HelpPlayer();
  server.On<CorpsHelpRequest>([](const CorpsHelpRequest&) {
    UpdateRequests();
    return CorpsHelpReply{sampleCorps.helps};
  });
  server.On<CorpsHelpAllRequest>([](const CorpsHelpAllRequest&) {
    // A request that was helped is removed, not marked, and the number removed is what counts as
    // the deed.
    const auto helped = std::erase_if(sampleCorps.helps, [](const auto& help) { return !IsPlayers(help); });
    if (helped > 0) NoteSampleDeed(SampleDeed::help, static_cast<std::int64_t>(helped));
  });
});

}  // namespace
