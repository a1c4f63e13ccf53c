// Claims the next step of a hero's book, for its card in the collection and for window 418.
#pragma once

#include <cstdint>
#include <functional>

#include "game/heroes/hero_books.h"

// When there is no step to claim, the player is told what it takes.
void ClaimBook(std::int64_t modelId, BookPhase phase, const std::function<void()>& callback = {});
