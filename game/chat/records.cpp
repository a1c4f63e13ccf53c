// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/chat/data_chat.h"
#include "game/chat/windows/window_322_chat.h"
#include "game/corps/data_corps.h"
#include "game/player/player_records.h"
#include "host/net/record.h"

DESCRIBE_RECORD(ChatHistoryParam, (), (channel, targetId, lockAddMsgEvent))
DESCRIBE_RECORD(PrivateChatTargetParam, (),
                (targetId, targetName, targetLevel, targetHeadIcon, targetHeadFrame, targetAlliance))
DESCRIBE_RECORD(TranslateReportMsg, (), (pvpType, reportId))
DESCRIBE_RECORD(TranslateParam, (), (reportMsg))
DESCRIBE_RECORD(ChatWindowParam, (), (pageIdx, pageType, privateTargetId, targetId, corpsPageIdx))
