// Marches on the sample maps: each goes to its goal, does there what it was sent for, and comes home again.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "host/ref.h"

struct Award;
struct SLGBuilding;
struct SLGMarchData;
struct SLGPeople;
struct SLGRallySettings;
struct SLGUnitData;
struct TilePoint;

constexpr double kSampleMarchSpeed = 100;

// Replaces the march. The player hears at once of his own marches, of those aimed at him and of those that he sees, and
// of others with his next view.
void SetSampleMarch(SLGMarchData march);
void EndSampleMarch(std::int64_t marchId);
void SendSampleMarchHome(SLGMarchData march, const std::string& result = "");  // by the way that it has come
void RecallSampleMarch(std::int64_t marchId);
// When the goal can't be had any more, the troop and its allies go home, and the player reads why. False when it can.
bool MissSampleGoal(const SLGMarchData& march, const Ref<const SLGUnitData>& goal);
void TurnSampleMarchTo(SLGMarchData march, const TilePoint& goal);  // which has moved; it gets there in the same time
void SendSampleGuestsHome();                                        // the allies' troops in the player's city
// He leaves his alliance: his guests go home, and so do his troops that are with his allies.
void PartFromSampleAllies();
void RunSampleMarch(const SLGMarchData& march);  // its time is over, on the way or where it stayed

// ---- Fights ----

// Rebels march on the player's city while an invasion is on, wave after wave.
void SendSampleWave();    // the next one, unless one is on its way
void RecallSampleWave();  // another invasion is called, or the player leaves the map
// The power of those who hold a place against the player's alliance; 0: nobody does.
double GetSampleDefence(const SLGUnitData& unit);
void TakeSamplePlace(const SLGUnitData& unit);  // which nobody defends any more
void BeginSampleBattle(const SLGMarchData& march, const SLGUnitData& unit);
void BreakOffSampleBattle(const SLGMarchData& march);

// ---- Stays: troops gather, open a box, or stand by their own ----

void StaySampleMarch(SLGMarchData march, const SLGUnitData& unit);
void LeaveSamplePlace(const SLGMarchData& march);  // with what it has got there so far
void DeliverSampleLoad(std::int64_t marchId);      // the march is home
Award OpenSampleBox(std::int64_t boxId);           // what lies in a box of ct_slg_box
// Troops that stay at a building count among its holders, and build or destroy it.
void JoinSampleGarrison(const SLGMarchData& march, const TilePoint& place);
void LeaveSampleGarrison(const SLGMarchData& march, const TilePoint& place);
// An alliance holds a building. When it is the player's and the first there, the promised reward comes by mail.
void RewardSampleFirstHolder(SLGBuilding& building, std::int64_t alliance);

// ---- Rallies: one leads, others go with it ----

std::vector<Ref<const SLGUnitData>> FindSampleAllies();  // the cities of the player's alliance, the nearest first

void CallSampleRally(std::int64_t rallyId, const SLGRallySettings& settings);  // allies will join it
// A troop that joins a rally on its way follows it to its goal. Refused when the rally is already fighting, or over.
void CatchUpWithSampleRally(SLGMarchData& march, std::int64_t rallyId);
void JoinSampleRally(std::int64_t marchId, std::int64_t rallyId);
std::vector<Ref<const SLGMarchData>> GetSampleRally(const SLGMarchData& march);  // itself, and those that go with it
void StaySampleRally(const SLGMarchData& march, const SLGUnitData& place);       // each of them goes home when it likes
void FollowSampleRally(const SLGMarchData& march);  // those who have joined wait for the rest; then all set out
void DismissSampleRally(const SLGMarchData& march, const std::string& result = "");  // it and its members go home
void PlanSampleRallies(int count);                // one after the other, against a boss that grows
bool GoOnSampleRallies(bool canMarch);            // whether the troop that is home again sets out for the next one
bool RaiseSampleBoss(const SLGUnitData& beaten);  // false for another monster, which is gone
bool TakeSampleJoinReward();                      // for a victory in an ally's rally; there are only so many
// The march has changed in the lists of rallies and attacks, or is gone from them.
void TellSampleMilitary(std::int64_t marchId);
void IntroduceSamplePlayer(SLGPeople& people, std::int64_t playerId);  // for those who hear of his march
