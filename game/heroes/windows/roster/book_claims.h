// Claiming the next step of a hero's book: its card in the collection does so, and window 418.
#pragma once

#include <cstdint>
#include <functional>

#include "game/heroes/hero_books.h"

// Without a step to claim the player reads what it takes.
void ClaimBook(std::int64_t modelId, BookPhase phase, const std::function<void()>& callback = {});
