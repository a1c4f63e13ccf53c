// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/common/server_timing.h"
#include "game/common/window_201_confirm_dialog.h"
#include "game/common/window_202_floating_window.h"
#include "game/common/window_203_custom_reward.h"
#include "game/common/window_207_confirm_today_not_prompt.h"
#include "game/common/window_208_custom_rule.h"
#include "game/common/window_218_input_code.h"
#include "game/common/window_222_custom_input.h"
#include "game/common/window_240_world_map_bubble.h"
#include "game/common/window_955_source_jump.h"
#include "game/common/window_970_switch_scene_cloud.h"
#include "game/player/award.h"
#include "host/record.h"

DESCRIBE_RECORD(ServerTiming, (), (startTime, duration))
DESCRIBE_RECORD(ConfirmDialogParam, (), (title, content, buttons, buttonSkins))
DESCRIBE_RECORD(FloatingWindowParam, (), (isTouchEndClose, tipType))
DESCRIBE_RECORD(RewardPopupParam, (), (rewardUiType, rewardData, activityId))
DESCRIBE_RECORD(DailyConfirmParam, (), (title, content, okStr))
DESCRIBE_RECORD(RuleTextParam, (), (title, content))
DESCRIBE_RECORD(CodeInputParam, (), (title, content, placeHolder, btnName))
DESCRIBE_RECORD(TextInputParam, (), (skin, title, maxLength, defaultText, confirmText, cancelText))
DESCRIBE_RECORD(WorldMapBubbleParam, (), (areaId, pointId))
DESCRIBE_RECORD(SourceJumpParam, (), (cfgType, id))
DESCRIBE_RECORD(SwitchSceneCloudParam, (), (anim))
