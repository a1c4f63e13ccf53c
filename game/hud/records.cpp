// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/hud/windows/window_204_resources_bar.h"
#include "host/net/record.h"

DESCRIBE_RECORD(ResourceBarParam, (), (skinName, animationName, isForceNotFlipX, frontWindowId))
