// The sample server's city: server.buildings, server.technologies, and what server.player pays for them. The game has a
// city of its own (host/city.h), and learns of this one from records.
#pragma once

#include <cstdint>

#include "host/city.h"
#include "host/net/records.h"

namespace local_city {

TRBBuilding* Find(std::int64_t buildingId);  // null when there is none

// ---- Orders ----

void Book(int type, double amount);         // of ENUM_RSOURCE_PROP_TYPE; a negative amount is taken
void Charge(const host::Payment& payment);  // what the game has taken for an order

std::int64_t Build(TRBBuilding placed, double seconds);  // the ID that it gets
void Upgrade(std::int64_t buildingId, double seconds);
void Remove(std::int64_t buildingId);
void Train(std::int64_t buildingId, std::int64_t armyModelId, int count, double seconds);
void Research(std::int64_t group, double seconds);

// False when it has ended meanwhile. Otherwise the player gets back what it has cost.
bool Cancel(std::int64_t buildingId, const host::CityCost& cost);  // removes one that is still being built
bool CancelResearch(const host::CityCost& cost);

// ---- Time ----

void End(std::int64_t buildingId);
void EndResearch();
void Shorten(std::int64_t buildingId, double seconds);  // by items or an advert; ends it when nothing is left
void ShortenResearch(std::int64_t group, double seconds);
void Step();  // once a frame, after the answers: ends what is over

}  // namespace local_city
