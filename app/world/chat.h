// What the sample world itself writes in the chat.
#pragma once

#include <cstdint>
#include <string>

// A member invites the alliance to his rally on a plant. Without news the player finds it when he next logs in.
void InviteInSampleChat(std::int64_t memberId, std::int64_t rallyId, const std::string& text, bool isNews = true);

// What somebody has written under the report of a fight, in the hero arena and in the season; empty when nobody has.
std::string FindSampleArenaComment(std::int64_t reportId);
std::string FindSampleSeasonComment(std::int64_t reportId);
