// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/hud/hud_messages.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/hud/windows/window_900_player_info_hud.h"
#include "host/net/describe_record.h"

DESCRIBE_RECORD(ResourceBarParam, (), (skinName, animationName, isForceNotFlipX, frontWindowId))
DESCRIBE_RECORD(PlayerInfoHudParam, (), (skinName, animationName, isForceNotFlipX))

DESCRIBE_RECORD(ArmyGroupResourceReply, (), (building))
DESCRIBE_RECORD(ArmyGroupResourceRequest, (), ())
