// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/guide/windows/window_231_guide_dialog.h"
#include "game/guide/windows/window_232_guide_arrow.h"
#include "game/player/windows/window_1002_addiction.h"
#include "game/startup/windows/window_70_select_nation.h"
#include "host/net/describe_record.h"

DESCRIBE_RECORD(SelectNationReply, (), (nationType, changeCount))
DESCRIBE_RECORD(SelectNationRequest, (), (nationType))
