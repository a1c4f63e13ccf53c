// Thrown by ModifyItemNum when something is taken that the player doesn't have.
#pragma once

#include "game/common/logger.h"

struct MissingItemError : LoggedError {
  using LoggedError::LoggedError;
};
