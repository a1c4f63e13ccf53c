// What work makes of the city's records. The game and its server reckon alike.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "host/net/records.h"

namespace host {

bool IsOver(const std::optional<std::int64_t>& completeTime);  // of work; without one, or with 0, it isn't

// ---- In a building: it is built or upgraded, trains troops, or is the centre of research ----

bool HasJob(const TRBBuilding& building);
bool IsTraining(const TRBBuilding& building);
TRBBuilding Idle(TRBBuilding building);                   // its job is given up
TRBBuilding Finished(const TRBBuilding& building);        // its job is done
void CopyWork(const TRBBuilding& from, TRBBuilding& to);  // all that a job changes
// How much more of a resource it stores after its job; `info` is of ENUM_INFOTIP_TYPE.
double GetMoreStorage(int info, const TRBBuilding& before, const TRBBuilding& after);

// ---- Research on troop types ----

TRBTechnology* FindResearch(std::vector<TRBTechnology>& technologies);  // what is researched; null: nothing
TRBBuilding* FindResearchCentre(std::vector<TRBBuilding>& buildings);   // it is busy meanwhile
TRBTechnology& TechnologyOf(std::vector<TRBTechnology>& technologies, std::int64_t group);  // on the first level if new
void FinishResearch(std::vector<TRBTechnology>& technologies, std::int64_t group);

}  // namespace host
