// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/hud/window_204_resources_bar.h"
#include "host/record.h"

DESCRIBE_RECORD(ResourceBarParam, (), (skinName, animationName, isForceNotFlipX, frontWindowId))
