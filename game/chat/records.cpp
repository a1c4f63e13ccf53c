// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/chat/chat_messages.h"
#include "game/chat/data_chat.h"
#include "game/chat/windows/window_321_chat_preview.h"
#include "game/chat/windows/window_322_chat.h"
#include "game/corps/alliance_records.h"
#include "game/equip/data_equip.h"
#include "host/net/describe_record.h"

// ---- Messages ----

DESCRIBE_RECORD(ChatBaseRecord, (),
                (id, senderId, senderName, senderLv, senderNation, title, sendTime, headIcon, headFrame, alliSimple))
DESCRIBE_RECORD(ChatTextRecord, (), (content))
DESCRIBE_RECORD(ChatMapUnitRecord, (), (valid, unit, cityPlayer))
DESCRIBE_RECORD(ChatMapRallyRecord, (), (marchId))
DESCRIBE_RECORD(ChatRallyRecord, (), (rallyId, msg))
DESCRIBE_RECORD(ChatCfgRecord, (), (cfgId, params))
DESCRIBE_RECORD(ChatFriendWarRecord, (), (state, attacker, replayId))
DESCRIBE_RECORD(ChatMessageRecord, (), (baseChat, content, text, equip, mapUnit, mapRally, rally, cfg, friendWar))
DESCRIBE_RECORD(PrivateChatRecord, (), (type, targetId, unread, online, lastMsg, player))

// ---- Requests ----

DESCRIBE_RECORD(ChatHistoryReply, (), (messages))
DESCRIBE_RECORD(ChatHistoryRequest, (), (channel, targetId))
DESCRIBE_RECORD(ChatSendRequest, (), (channel, content, targetId))
DESCRIBE_RECORD(ChatReportRequest, (), (channel, chatId))
DESCRIBE_RECORD(ChatReadRequest, (), (channel, chatId, targetId, delete_))
DESCRIBE_RECORD(PrivateChatListReply, (), (group))
DESCRIBE_RECORD(PrivateChatListRequest, (), ())
DESCRIBE_RECORD(PrivateChatOpenReply, (), (targetOnline))
DESCRIBE_RECORD(PrivateChatOpenRequest, (), (targetPid, close))
DESCRIBE_RECORD(ShieldPlayerRequest, (), (targetPid, ban))
DESCRIBE_RECORD(ShieldListReply, (), (banAt, players))
DESCRIBE_RECORD(ShieldListRequest, (), (detail))
DESCRIBE_RECORD(ChatJumpReply, (), (valid, point))
DESCRIBE_RECORD(ChatJumpRequest, (), (type, targetId, msgId))
DESCRIBE_RECORD(ShareSLGPointRequest, (), (type, channel, targetId, mapId, unitId))

// ---- Translation ----

DESCRIBE_RECORD(TranslateChat, (), (type, targetId, msgId))
DESCRIBE_RECORD(TranslateAlliNotice, (), (alliId))
DESCRIBE_RECORD(TranslateReportMsg, (), (pvpType, reportId))
DESCRIBE_RECORD(TranslateMail, (), (mailId, type))
DESCRIBE_RECORD(TranslateAlliAnnounce, (), (alliId, id))
DESCRIBE_RECORD(TranslateMapMark, (), (alliId, objId))
DESCRIBE_RECORD(TranslateParam, (), (chat, alliNotice, reportMsg, mail, alliAnnounce, slgMarkMsg))
DESCRIBE_RECORD(TranslatedText, (), (translated))
DESCRIBE_RECORD(TranslateReply, (), (chat, alliNotice, mail, reportMsg, alliAnnounce, slgMarkMsg, mailTitle))

// ---- Pushes and windows ----

DESCRIBE_RECORD(ChatPush, (), (channel, newMsg, targetId))
DESCRIBE_RECORD(TransferApplicationPush, (), (migrateIn))
DESCRIBE_RECORD(CustomerAnsweredPush, (), ())
DESCRIBE_RECORD(ChatWindowParam, (), (pageIdx, pageType, privateTargetId, targetId, corpsPageIdx))
DESCRIBE_RECORD(ChatPreviewParam, (), (chatType, offsetX, animationName, isForceNotFlipX))
