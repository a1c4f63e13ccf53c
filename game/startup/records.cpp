// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/startup/window_1002_addiction.h"
#include "game/startup/window_231_guide_dialog.h"
#include "game/startup/window_232_guide_arrow.h"
#include "game/startup/window_70_select_nation.h"
#include "host/record.h"

DESCRIBE_RECORD(AddictionParam, (), (warning))
DESCRIBE_RECORD(GuideDialogParam, (), (isLeft, dialogList, isShowShadow))
DESCRIBE_RECORD(GuideArrowParam, (), (focusObjId, arrowDirection, arrowText, isForce, isCheckFlipX))
DESCRIBE_RECORD(SelectNationReply, (), (nationType, changeCount))
DESCRIBE_RECORD(SelectNationRequest, (), (nationType))
