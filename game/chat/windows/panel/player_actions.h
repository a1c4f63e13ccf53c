// What the player does with those who write: the bubbles on their heads, and the way to the rallies that they share.
#pragma once

#include <cstdint>
#include <string>

#include "host/ref.h"

class Node;
class WindowBase;
struct ChatMessageRecord;
struct SLGMilitaryData;

// For the sender of a message on a page of that CHAT_TYPE.
void ShowOtherPlayerTips(const Ref<Node>& head, const Ref<ChatMessageRecord>& message, int pageType);
void ShowPrivatePlayerTips(const Ref<Node>& head, std::int64_t playerId, const std::string& playerName);

// Both leave the chat: for a rally on a shared map, and for one of the alliance.
void InitiateClick(WindowBase& chat, const SLGMilitaryData& military);
void GoToRally(WindowBase& chat, std::int64_t rallyId);
