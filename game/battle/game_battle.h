// The world of a battle, as the layer sees it.
#pragma once

#include "host/battle.h"

class GameBattle : public ScriptGameBattle {};
