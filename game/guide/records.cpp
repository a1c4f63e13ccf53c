// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/guide/guide_messages.h"
#include "game/guide/windows/window_231_guide_dialog.h"
#include "game/guide/windows/window_232_guide_arrow.h"
#include "game/guide/windows/window_240_world_map_bubble.h"
#include "game/guide/windows/window_955_source_jump.h"
#include "game/guide/windows/window_970_switch_scene_cloud.h"
#include "host/net/describe_record.h"

DESCRIBE_RECORD(GuideDialogParam, (), (isLeft, dialogList, isShowShadow))
DESCRIBE_RECORD(GuideArrowParam, (), (focusObjId, arrowDirection, arrowText, isForce, isCheckFlipX))
DESCRIBE_RECORD(WorldMapBubbleParam, (), (areaId, pointId))
DESCRIBE_RECORD(SourceJumpParam, (), (cfgType, id))
DESCRIBE_RECORD(SwitchSceneCloudParam, (), (anim))

DESCRIBE_RECORD(TriggerGuideValueRequest, (), (key, value))
DESCRIBE_RECORD(TutorialStateRequest, (), (triggerVars))
