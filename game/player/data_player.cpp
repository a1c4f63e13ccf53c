#include "game/player/data_player.h"

PlayerData gPlayerData;
