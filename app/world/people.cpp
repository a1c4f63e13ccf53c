/*
 * Describes the people of the sample world and keeps count of the player's own power. Others
 * aren't stored: name, level, nation and server follow from the ID by ranges and remainders, so
 * the same ID gives the same person wherever it turns up, apart from the fixed list of friends.
 * The own power is a starting value plus whatever has been gained since NoteSamplePower took its
 * count. Later changes are announced through TellSamplePower, which recounts after a delay and
 * pushes the result if it differs.
 */
#include "app/world/people.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "app/world.h"
#include "app/world/corps.h"
#include "app/world/heroes.h"
#include "app/world/maps.h"
#include "game/heroes/hero_stats.h"
#include "game/player/player_pushes.h"
#include "host/enums.h"
#include "host/host.h"
#include "host/net/local_server.h"
#include "host/net/network.h"
#include "host/platform.h"

// Slot 0 holds the head icon and slot 1 the head frame; castle, name board and march lie at their
// SKIN_TYPE values, which must stay below 5.
std::int64_t sampleLooks[5] = {};

namespace {

struct Friend {
  const char* name;
  int level, nation, serverId;
};
constexpr Friend kFriends[] = {{"Ben", 14, 2, 1},  {"Cleo", 13, 5, 1}, {"Dana", 13, 3, 1},
                               {"Emil", 12, 4, 2}, {"Fay", 11, 6, 2},  {"Gus", 10, 7, 2}};
// The list's order fixes the IDs: 2001 is Ben and 2006 is Gus, so a friend put in the middle would
// shift those after him.
constexpr std::int64_t kFirstFriend = 2001;

// The people with these numbers: settlers on the shared maps, entrants of tournaments, owners of mines.
constexpr std::int64_t kSettlers = 10'000, kMembers = 50'000, kEntrants = 60'000, kMiners = 70'000, kOthers = 80'000;

const Friend* FindFriend(std::int64_t id) {
  const bool isOne = id >= kFirstFriend && id < kFirstFriend + std::ssize(kFriends);
  return isOne ? &kFriends[id - kFirstFriend] : nullptr;
}

bool IsSettler(std::int64_t id) { return id >= kSettlers && id < kMembers; }

std::string NameSettler(std::int64_t number) {
  constexpr const char* kNames[] = {"Anna",  "Ben",   "Clara", "David", "Emma", "Felix", "Greta", "Hugo",
                                    "Irene", "Jonas", "Karla", "Leo",   "Mia",  "Nils",  "Olga",  "Paul"};
  // The list repeats after 16 names, then with a number: 3 is "David" and 35 is "David3", as 35 /
  // 16 + 1 = 3.
  return kNames[number % std::ssize(kNames)] + (number < 16 ? "" : std::to_string(number / 16 + 1));
}

std::string NameEntrant(std::int64_t number) {
  constexpr const char* kRanks[] = {"Marshal ", "Colonel ", "Captain ", "Major "};
  constexpr const char* kNames[] = {"Berg", "Ito", "Novak", "Lund", "Costa", "Haddad", "Moreau", "Weber"};
  // The rank changes after eight names, so 13 is "Colonel Haddad"; from 32 on the names repeat.
  return std::string(kRanks[number / 8 % std::ssize(kRanks)]) + kNames[number % std::ssize(kNames)];
}

int GetHeadquartersLevel() {
  constexpr std::int64_t kModel = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base;
  const auto found = std::ranges::find(server.buildings, kModel, &TRBBuilding::modelId);
  return found == server.buildings.end() ? 1 : static_cast<int>(found->level.value_or(1));
}

struct OwnPower {
  std::optional<std::int64_t> atFirst;  // as counted when the game had loaded
  std::int64_t power = 0;
  bool isCounting = false;
};
OwnPower ownPower;

std::int64_t CountOwnPower() {
  constexpr std::int64_t kHeadquartersLevel = 400, kBuildingLevel = 100, kResearchLevel = 150;
  // The headquarters count here and, once built, again among the buildings: at level 5 they bring
  // 2,000 + 500.
  std::int64_t power = kHeadquartersLevel * GetHeadquartersLevel();
  for (const TRBBuilding& building : server.buildings) {
    const bool isBuilt = building.state != BUILDING_STATE::kBuildingState_Build;
    if (isBuilt) power += kBuildingLevel * building.level.value_or(0);
  }
  for (const TRBTechnology& research : server.technologies) {
    power += kResearchLevel * (research.level.value_or(1) - 1);  // everybody has the first level
  }
  for (const auto& hero : sampleHeroes.heroes) power += GetHeroFight(hero);
  return power;
}

std::int64_t GetFirstPower() { return isSamplePlayerNew ? 1'200 : 48'200; }

constexpr double kLater = 0.1;  // seconds

// What heroes wear and have learnt counts as the game knows it, so an answer has to arrive first, and a login to end.
void CountAnew() {
  // Tries again every tenth of a second until the game is quiet.
  if (host::IsBusy() || host::IsLoading()) return server.After(kLater, CountAnew);
  // Cleared before counting, so that a change from now on can ask for another count.
  ownPower.isCounting = false;
  // Only the difference matters: a first count of 2,500 and a present one of 3,000 turn 48,200
  // into 48,700. The first count must exist, which TellSamplePower checks before it schedules
  // this.
  const std::int64_t power = std::max<std::int64_t>(0, GetFirstPower() + CountOwnPower() - *ownPower.atFirst);
  if (std::exchange(ownPower.power, power) == power) return;
  server.Push(PowerPush{power});
  ShowSamplePower();
}

// Leaves atFirst empty, so changes made while the world is set up aren't announced.
const SampleWorldPart kOwnPower([] { ownPower = {.power = GetFirstPower()}; });

PlayerSimpleRecord DescribeOwn() {
  const TRBGamePlayer& player = server.player;
  PlayerSimpleRecord own{
      .playerId = player.id.value_or(0),
      .name = player.name.value_or(""),
      .level = player.level.value_or(1),
      .baseLevel = GetHeadquartersLevel(),
      .nation = player.nation.value_or(1),
      .power = GetSamplePower(),
      .serverId = DataLibrary.GetZoneID(),
      .alliId = GetSampleAllianceId(),
      .headIcon = {sampleLooks[0]},
      .headFrame = {sampleLooks[1]}};
  for (const int skin : {SKIN_TYPE::CASTLE, SKIN_TYPE::NAME_BOARD, SKIN_TYPE::MARCH}) {
    own.curSkins.skins[skin].cfgId = sampleLooks[skin];
  }
  return own;
}

std::int64_t FindAllianceOf(std::int64_t memberId) {
  for (const auto& [id, alliance] : sampleCorps.alliances) {
    if (std::ranges::count(alliance.members, memberId, [](const auto& member) { return member->memberId; }) > 0)
      return id;
  }
  return 0;
}

}  // namespace

std::string NameSamplePlayer(std::int64_t id) {
  // Comes first, so that the player keeps his own name even if his ID lies in one of the ranges
  // below.
  if (id == server.player.id) return server.player.name.value_or("");
  if (const Friend* known = FindFriend(id)) return known->name;
  if (id == kMarshalReed) return "Marshal Reed";
  // The remainder drops the ten thousands, so 10'003 and 20'003 are both called "David".
  if (IsSettler(id)) return NameSettler(id % kSettlers);
  if (id >= kEntrants && id < kMiners) return NameEntrant(id - kEntrants);
  if (id >= kMiners && id < kOthers) return "Miner " + std::to_string(id - kMiners);
  return "Commander " + std::to_string(id);
}

bool IsSamplePerson(std::int64_t id) { return FindFriend(id) || (id >= kSettlers && id < kOthers); }

PlayerSimpleRecord DescribeSamplePerson(std::int64_t id) {
  if (id == server.player.id) return DescribeOwn();
  constexpr std::int64_t kPowerALevel = 4'000;
  PlayerSimpleRecord person{
      .playerId = id,
      .name = NameSamplePlayer(id),
      .level = static_cast<int>(IsSettler(id) ? 3 + id * 3 % 22 : 20 - id % 10),
      .nation = static_cast<int>(1 + id % 7),
      .serverId = IsSettler(id)    ? 1 + id % 3
                  : id < kEntrants ? 1
                                   : 1 + id % 5,
      .alliId = FindAllianceOf(id),
      .headIcon = {kDefaultHead},
      .headFrame = {kDefaultSkin}};
  if (const Friend* known = FindFriend(id)) {
    person.level = known->level;
    person.nation = known->nation;
    person.serverId = known->serverId;
  }
  // Set after the friend's values, so that base level and power follow the listed level.
  person.baseLevel = person.level;
  // Miner 70'324 has level 20 - 4 = 16 and so 64,000 + 988, as 324 * 37 = 11,988. Taking the
  // remainder before multiplying keeps a huge ID from overflowing.
  person.power = kPowerALevel * person.level + id % 1'000 * 37 % 1'000;  // a game that was misled may ask for any ID
  return person;
}

PlayerCardRecord DescribeSampleCard(std::int64_t id) { return MakeSampleCard(DescribeSamplePerson(id)); }

PlayerCardRecord MakeSampleCard(const PlayerSimpleRecord& player) {
  return {MakeRef<PlayerSimpleRecord>(player),
          player.alliId == 0 ? Ref<AllianceSimpleRecord>()
                             : MakeRef<AllianceSimpleRecord>(NameSampleAlliance(player.alliId))};
}

PlayerSimpleRecord DescribeSamplePlayer() { return DescribeSamplePerson(server.player.id.value_or(0)); }

// Fixed by the ID: of the friends, 2002 and 2005 are offline, as both leave 1.
bool IsSamplePersonOnline(std::int64_t id) { return id % 3 != 1; }

std::int64_t GetSamplePower() { return ownPower.power; }

void NoteSamplePower() { ownPower.atFirst = CountOwnPower(); }

void TellSamplePower() {
  // Several changes in a row share one count: the first sets isCounting and the others return here
  // until CountAnew clears it.
  if (!ownPower.atFirst || std::exchange(ownPower.isCounting, true)) return;
  // Once, when all that belongs to the change is done. The game isn't busy while it waits for a quiet answer.
  server.After(kLater, CountAnew);
}
