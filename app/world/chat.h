// What the sample world itself writes in the chat.
#pragma once

#include <cstdint>
#include <string>

// A member invites the alliance to his rally on a plant.
void InviteInSampleChat(std::int64_t memberId, std::int64_t rallyId, const std::string& text);
