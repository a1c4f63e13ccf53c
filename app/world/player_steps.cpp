// What the server keeps of the player's own settings: guides already shown, heroes at their camps. Some steps it only
// has to be told about.
#include <algorithm>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/corps.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/tasks.h"
#include "game/activity/data_activity.h"
#include "game/chat/chat_messages.h"
#include "game/guide/guide_messages.h"
#include "game/heroes/camp_messages.h"
#include "game/heroes/hero_camp.h"
#include "game/hud/hud_messages.h"
#include "game/items/award.h"
#include "game/player/player_pushes.h"
#include "game/player/service_messages.h"
#include "game/startup/login_messages.h"
#include "host/clock.h"

namespace {

// Keeps which guides were shown, which heroes are stationed at which camp and when the alliance's
// gold was last claimed. The handlers that kSteps registers write to the one Steps record, and
// Remember hands guides and camps back in the login push. The functions at the end let other code
// ask about the camps. Camps are keyed by building, and hero 0 marks an empty place.
struct Steps {
  std::map<int, int> guides;
  std::map<std::int64_t, HeroCampRecord> camps;
  std::int64_t outputClaimedAt = 0;  // ms
};
Steps steps;

// For the next login. Heroes that the player no longer has are removed from their camps.
PlayerLoginPush Remember() {
  PlayerLoginPush login{.triggerGuides = steps.guides};
  for (auto& [id, camp] : steps.camps) {
    for (std::int64_t* hero : {&camp.attackHeroId, &camp.defenseHeroId}) {
      // Written to the stored camp and not just to the record being sent, so StandsAtSampleCamp
      // and the two lists see the empty place as well.
      if (!FindSampleHero(*hero)) *hero = 0;
    }
    login.garrisonList.push_back(MakeRef<HeroCampRecord>(camp));
  }
  return login;
}

void StationHero(const SaveCampHeroRequest& request) {
  constexpr int kAttack = 0;
  for (auto& [id, camp] : steps.camps) {  // a hero can only be in one place
    std::int64_t& held = request.type == kAttack ? camp.attackHeroId : camp.defenseHeroId;
    // Clearing comes before the assignment below. The other way round, the new place would be
    // emptied too, since it holds the same hero.
    if (held == request.heroId) held = 0;
  }
  // The first hero sent to a camp creates its entry, which is why the building's number is filled
  // in here.
  HeroCampRecord& camp = steps.camps[request.bid];
  camp.bid = request.bid;
  (request.type == kAttack ? camp.attackHeroId : camp.defenseHeroId) = request.heroId;
}

// An alliance's headquarters give each member some gold per hour.
ArmyGroupResourceReply ClaimOutput() {
  constexpr std::int64_t kGold = 500;
  const TRBBuilding* headquarters = FindHeadquarters();
  // The time starts at 0, so the first claim needs only a headquarters. After a claim at 10:00 the
  // next one succeeds from 11:00 on. It brings 500 gold however long he waits, as missed hours
  // don't add up.
  if (!headquarters || host::clocks.serverTime < steps.outputClaimedAt + kHour * kMs) return {};
  steps.outputClaimedAt = host::clocks.serverTime;
  server.Push(AwardPush{GiveSampleAward({.resources = {{TRBResourceType::GOLD, kGold}}})});
  return {*headquarters};
}

const SampleWorldPart kSteps([] {
  steps = {};
  InLoginPush<PlayerLoginPush>(Remember);
  server.On<TriggerGuideValueRequest>([](const TriggerGuideValueRequest& request) {
    steps.guides[request.key] = request.value;
  });
  server.On<SaveCampHeroRequest>([](const SaveCampHeroRequest& request) {
    StationHero(request);
    // Counted after the hero has been stationed, so that the tasks see him at his new camp.
    CountSampleTasks();
  });
  server.On<ArmyGroupResourceRequest>([](const auto&) { return ClaimOutput(); });
  server.On<BindAccountRequest>([](const auto&) {
    constexpr std::int64_t kBindActivity = 601;
    if (const auto bind = FindSampleActivity(kBindActivity, &ActivityRecord::bind)) bind->isBind = true;
  });
  server.On<TutorialStateRequest>([](const auto&) {});
  server.On<ShownUIRequest>([](const auto&) {});
  server.On<PackageNameRequest>([](const auto&) {});
  server.On<ChatReportRequest>([](const auto&) {});
});

}  // namespace

// Meant for the number of a real hero: 0 would match a camp with an empty place.
bool StandsAtSampleCamp(std::int64_t heroId) {
  return std::ranges::any_of(steps.camps, [=](const auto& entry) {
    return entry.second.attackHeroId == heroId || entry.second.defenseHeroId == heroId;
  });
}

std::map<std::int64_t, std::int64_t> GetSampleAttackers() {
  std::map<std::int64_t, std::int64_t> heroes;
  // A camp without an attacker is listed too, with hero 0, so callers have to expect zeros. The
  // same goes for the defenders below.
  for (const auto& [id, camp] : steps.camps) heroes[id] = camp.attackHeroId;
  return heroes;
}

std::map<std::int64_t, std::int64_t> GetSampleDefenders() {
  std::map<std::int64_t, std::int64_t> heroes;
  for (const auto& [id, camp] : steps.camps) heroes[id] = camp.defenseHeroId;
  return heroes;
}
