// The sample world's alliances. The player is a co-leader of the first one; a new player has none.
#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "game/corps/alliance_records.h"
#include "host/net/local_server.h"
#include "host/ref.h"

// The alliances that exist when the game begins. A newly founded one gets the next number.
constexpr std::int64_t kIronWolves = 501, kNorthernGuard = 502, kDesertEagles = 503;
constexpr int kSampleAlliances = 6;

struct SampleAlliance {
  Ref<AllianceRecord> record;
  std::vector<Ref<AllianceMemberRecord>> members;
};

// What the members of an alliance do with each other.
struct SampleCorpsAffairs {
  std::vector<Ref<AllianceNoticeRecord>> notices;
  std::int64_t unTopNotice = 0, readNotice = 0;
  std::vector<Ref<AllianceApplicationRecord>> applications;
  std::vector<Ref<AllianceHelpRecord>> helps;
  AllianceDonateRecord donated;
  std::vector<Ref<AllianceTechRecord>> techs;
  std::vector<Ref<AllianceGiftRecord>> gifts;
};

// The affairs are those of the player's alliance.
struct SampleCorps : SampleCorpsAffairs {
  std::map<std::int64_t, SampleAlliance> alliances;
  std::int64_t own = -1;             // the player's; -1: he never had one
  std::int64_t first = kIronWolves;  // joined at his first login; 0: none
  std::int64_t affairsOf = kIronWolves;
  std::map<std::int64_t, SampleCorpsAffairs> otherAffairs;  // of alliances that he was in before
  MemberDonateRecord ownDonated;                            // today, whichever alliance he gave it to
  int claimedToday = 0;
  std::int64_t lastGift = 0;         // they are numbered
  std::int64_t activitiesSince = 0;  // ms, when he first heard of its activities
};
extern SampleCorps sampleCorps;

void BeginSampleCorps();

// Makes the player a member. Empty when there is no such alliance, or he already has one.
Ref<AllianceRecord> JoinSampleAlliance(std::int64_t id);
void LeaveSampleAlliance();          // the player leaves it
void ExpelFromSampleAlliance();      // ... because its leader throws him out
void EndSampleRallies();             // of the player's alliance, against the plants
void TellSampleRallies();            // which plants the player finds, and his own rallies
std::int64_t GetSampleAllianceId();  // the player's; 0: none
SampleAlliance* FindSampleAlliance(std::int64_t id);
AllianceSimpleRecord NameSampleAlliance(std::int64_t id);
Ref<AllianceRecord> DescribeSampleAlliance(const SampleAlliance& alliance);  // as it is now
Ref<AllianceMemberRecord> FindOwnMember();                                   // empty for a player without an alliance
void AddSampleMaterials(std::int64_t count);                                 // to the supplies of the player's alliance
TRBBuilding* FindHeadquarters();
std::string DescribeHeadquarters(int state, int shape);  // its jsonExtData
