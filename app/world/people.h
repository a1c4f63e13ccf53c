// Everybody in the sample world. All parts that show a person (chat, mail, maps, wars, leaderboards) ask here, so that
// he has the same name, level, power, portrait and alliance everywhere.
#pragma once

#include <cstdint>
#include <string>

#include "game/player/player_records.h"

struct CosmeticListReply;

void BeginSamplePlayer();

inline constexpr std::int64_t kMarshalReed = 50'201;  // of the Northern Guard, whom the player meets again and again

std::string NameSamplePlayer(std::int64_t id);
bool IsSamplePerson(std::int64_t id);                      // somebody other than the player has this number
PlayerSimpleRecord DescribeSamplePerson(std::int64_t id);  // the player, or another person with this number
PlayerCardRecord DescribeSampleCard(std::int64_t id);      // with his alliance
PlayerCardRecord MakeSampleCard(const PlayerSimpleRecord& player);
PlayerSimpleRecord DescribeSamplePlayer();   // the player
bool IsSamplePersonOnline(std::int64_t id);  // a third of them are away

std::int64_t GetSamplePower();             // the player's; it grows with his city, research and heroes
void NoteSamplePower();                    // what he has when the game has loaded: it grows from then on
void TellSamplePower();                    // if it has changed
extern CosmeticListReply sampleCosmetics;  // his heads, frames and skins
extern std::int64_t sampleLooks[5];        // what he has put on, by icon type: head, frame, castle, name board, march
