// The city at work: buildings are built and upgraded, troops trained, research done, and output gathered.
//
// A job stands in the record of its building (state, startTime, completeTime); there is no separate list of jobs. What
// the player orders (Build, Upgrade, Train ...) is checked for prices, queues and shortfalls. All here is the game's
// own: its server learns of an order by host/city_orders.h, and tells of its city by records.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "host/net/records.h"

namespace host {

struct City {
  std::map<std::int64_t, std::int64_t> gatheredAt;  // by building: when its output was last gathered, ms
  std::map<std::int64_t, std::int64_t> endedJobs;   // by building: when the last one that has ended there began, ms
  std::map<std::int64_t, int> patrolAI;             // by patrol camp, of PATROL_AI_TYPE
  bool trainingEnded = false;                       // and nobody has asked yet
  bool hasFreeGarrison = false;                     // that a commander could take: a sign over the headquarters tells
};
extern City city;

void ConnectCity();  // to the operations of the building menu and the dialogs' answers
void StepCity();     // once a frame: ends the jobs and the research whose time is over
void ResetCity();

// ---- Records ----

const TRBBuilding* FindBuilding(std::int64_t buildingId);  // null when there is none
// A new building lies where the player has put it, until the server's own has come.
bool IsBeingPlaced(const TRBBuilding& building);    // he hasn't ordered it yet; from then on it counts as one of his
bool IsKnownToServer(const TRBBuilding& building);  // and takes heroes and troops
void RemoveBuilding(std::int64_t buildingId);

// ---- Jobs ----

void EndJob(std::int64_t buildingId);       // its time is over, or items end it before the server has answered
std::int64_t PriceOfTime(std::int64_t ms);  // diamonds that end what takes so long
std::int64_t PriceOfEnding(std::int64_t buildingId);  // 0: free, or nothing runs
void SpeedUpJob(std::int64_t buildingId);             // charges that price and ends it
// Tells the windows and the tutorial, if the newer record has ended the job of the one before.
void TellEnd(const TRBBuilding& before, const TRBBuilding& after);
bool HasEnded(const TRBBuilding& told);  // the job of that record, here: a late answer tells of it

// ---- Research on troop types ----

void EndResearch(std::int64_t group);  // as EndJob
void UpdateResearchCentre();           // research has begun or ended
void SpeedUpResearch();

// ---- What the player orders ----

struct CityCost {
  double gold = 0, wood = 0, oil = 0, iron = 0;
};

// How an order with missing resources continues: the player answers window 209.
enum class Shortfall { kAsk, kPayDiamonds };

// What the game has taken for an order.
struct Payment {
  CityCost cost;
  std::int64_t diamonds = 0;  // for what was missing, or for the time
  Shortfall shortfall = Shortfall::kAsk;
};

void PlaceBuilding(std::int64_t group, int nation, int level);  // the player then confirms its place
// False when it can't begin now; the player has been told why, or asked.
bool Build(std::int64_t placedId, Shortfall shortfall = Shortfall::kAsk);
bool Upgrade(std::int64_t buildingId, Shortfall shortfall = Shortfall::kAsk);
bool Research(std::int64_t group, Shortfall shortfall = Shortfall::kAsk);
void Cancel(std::int64_t buildingId);  // what goes on there; gives back what it has cost
void ClearObstacle(std::int64_t buildingId, Shortfall shortfall = Shortfall::kAsk);  // needs high enough headquarters
void Select(std::int64_t buildingId);  // in the scene, as by a tap; 0: none
bool Train(std::int64_t buildingId, std::int64_t armyModelId, std::optional<int> count,
           Shortfall shortfall = Shortfall::kAsk);

// ---- Barracks ----

std::vector<TRBBuilding> Barracks();  // those of the assembly area, in the order in which they were built
bool FillBarracks(Shortfall shortfall = Shortfall::kAsk);     // all of them; false when the gold is missing
void FillAndFinishBarracks();                                 // at once, for diamonds
int GetRoom(const TRBBuilding& barracks);                     // for more troops of its type
double GetTrainingCost(std::int64_t armyModelId, int count);  // gold
std::int64_t PriceOfFillingAll();                             // diamonds for filling and finishing them all at once

// ---- Output ----

struct Output {
  int type = 0;  // of ENUM_RSOURCE_PROP_TYPE; 0: it yields nothing
  double amount = 0, limit = 0;
};
int GetOutputType(std::int64_t group);
Output GetOutput(std::int64_t buildingId);
void Gather(std::int64_t buildingId);

}  // namespace host
