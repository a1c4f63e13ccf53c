// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/air_command/data_air_command.h"
#include "game/equip/data_chief_equip.h"
#include "game/player/cosmetics.h"
#include "game/player/player_pushes.h"
#include "game/player/player_records.h"
#include "game/player/player_records_description.h"
#include "game/player/profile.h"
#include "game/player/service_messages.h"
#include "game/player/services.h"
#include "game/player/transfer.h"
#include "game/player/transfer_messages.h"
#include "game/player/windows/window_1002_addiction.h"
#include "game/player/windows/window_341_skin_active.h"
#include "game/player/windows/window_901_playerInfo_main.h"
#include "game/player/windows/window_948_update_player_fight.h"
#include "host/net/describe_record.h"

// Tells the codec which fields the records have: first the record, then its bases, then its own
// fields. Inherited fields are named once, with the base: OtherPlayerInfoRecord gets playerId and
// name through PlayerSimpleRecord, and BuildingFinishedPush adds nothing to its base. Records
// without data, such as RoleListRequest, have an empty list. A member that isn't named stays out
// of the messages, as requestedId does, which RequestProfile fills in itself. PlayerCardRecord has
// just a CODE_RECORD line, since player_records_description.h already describes its fields for
// other .cpp files to share.
DESCRIBE_RECORD(CosmeticRecord, (), (cfgId, expireAt))
DESCRIBE_RECORD(CurSkinsRecord, (), (skins))
DESCRIBE_RECORD(PlayerSimpleRecord, (),
                (playerId, name, level, baseLevel, nation, power, serverId, alliId, headIcon, headFrame, curSkins,
                 isRobot))
DESCRIBE_RECORD(PlayerInfoRecord, (PlayerSimpleRecord),
                (zoneId, zoneDay, createTime, townsNum, maxPower, ammo, tokenCoin, maxTokenCoin, vipLv, guideValue,
                 historyMaxRank, historyMaxTier))
DESCRIBE_RECORD(PlayerRoleRecord, (), (roleId, serverId))
DESCRIBE_RECORD(ServerZoneRecord, (), (id, mergedId, fresh, state))
DESCRIBE_RECORD(DefenseHeroRecord, (), (bid, heroId, modelId, skinId, level, stage, star, hp, attack))
DESCRIBE_RECORD(EnemyBuildingRecord, (), (id, buildingHP, unknown))
DESCRIBE_RECORD(OtherPlayerInfoRecord, (PlayerSimpleRecord),
                (robot, defense, elite, airCmd, enemyBuildings, buildingMaxHp, chiefEquips, alliance))
DESCRIBE_RECORD(OtherPlayerInfoRequest, (), (playerId))
DESCRIBE_RECORD(CustomerTicket, (), (id, red))
DESCRIBE_RECORD(CustomerMessage, (), (content, time, sys))
CODE_RECORD(PlayerCardRecord)
DESCRIBE_RECORD(TransferAuditRecord, (), (chatId, cd, acceptCount, voteMax))
DESCRIBE_RECORD(TransferZoneRecord, (), (id, type, audit, top1, endTime))
DESCRIBE_RECORD(TransferApplicantRecord, (), (chatId, appliedCd, player, acceptCount, voteMax))
DESCRIBE_RECORD(TransferApplicationRecord, (TransferApplicantRecord), (base, vote))
DESCRIBE_RECORD(TransferApprovalEntry, (), (base, endTime, vote))
DESCRIBE_RECORD(SkinActiveParam, (), (skinType, skinId))
DESCRIBE_RECORD(PlayerCardParam, (), (playerData))
DESCRIBE_RECORD(PowerChangeParam, (), (oldFight, changeFigth))
DESCRIBE_RECORD(CosmeticListReply, (), (headIcons, headFrames, castleSkin, nameSkin, marchSkin))
DESCRIBE_RECORD(CosmeticListRequest, (), ())
DESCRIBE_RECORD(UseIconReply, (), (ok))
DESCRIBE_RECORD(UseIconRequest, (), (type, cfgId))
DESCRIBE_RECORD(ExchangeSkinRequest, (), (skinId))
DESCRIBE_RECORD(RoleListReply, (), (role, zone, maxRoles, maxZoneRoles))
DESCRIBE_RECORD(RoleListRequest, (), ())

DESCRIBE_RECORD(PlayerLoginPush, (), (playerInfo, dispatchTroops, triggerGuides, garrisonList))
DESCRIBE_RECORD(PlayerSettingsPush, (), (openCrossRank))
DESCRIBE_RECORD(HeadUnlockedPush, (), ())
DESCRIBE_RECORD(PowerPush, (), (power))
DESCRIBE_RECORD(BuildingStartedPush, (), (building))
DESCRIBE_RECORD(BuildingFinishedPush, (BuildingStartedPush), ())
DESCRIBE_RECORD(SoldiersTrainedPush, (), (armyBuildings, dispatchTroops))
DESCRIBE_RECORD(ResearchPush, (), (techObject, optType))
DESCRIBE_RECORD(SupportWeaponPush, (), (technology))
DESCRIBE_RECORD(HeroExpPeriodPush, (), (endTime))
DESCRIBE_RECORD(AwardPush, (), (award))
DESCRIBE_RECORD(PurchasePush, (), (award))
DESCRIBE_RECORD(PayRebatePush, (), (amount, commonClaimed))
DESCRIBE_RECORD(AddictionPush, (), (warning))
DESCRIBE_RECORD(ResourcePush, (), (type, value))
DESCRIBE_RECORD(FunctionReminderPush, (), (guideType, minePlundered, ava))
DESCRIBE_RECORD(FunctionsUnlockedPush, (), (funcIds))
DESCRIBE_RECORD(MarqueePush, (), (broadId, param))
DESCRIBE_RECORD(CorpsItemPush, (), (corpsItems))
DESCRIBE_RECORD(ItemsPush, (), (items))
DESCRIBE_RECORD(AddictionParam, (), (warning))

DESCRIBE_RECORD(ChangeRoleRequest, (), (roleId, zoneId))

DESCRIBE_RECORD(PlayerCommentReply, (), (times, beforeTime, openPanel, awarded))
DESCRIBE_RECORD(PlayerCommentRequest, (), (type))
DESCRIBE_RECORD(CommentRewardReply, (), (award))
DESCRIBE_RECORD(CommentRewardRequest, (), ())
DESCRIBE_RECORD(AppointMentStateReply, (), (isShow))
DESCRIBE_RECORD(AppointMentStateRequest, (), ())
DESCRIBE_RECORD(AppointMentRewardReply, (), (award))
DESCRIBE_RECORD(AppointMentRewardRequest, (), ())
DESCRIBE_RECORD(PushSwitchReply, (), (closed))
DESCRIBE_RECORD(PushSwitchRequest, (), ())
DESCRIBE_RECORD(SetPushSwitchRequest, (), (all))
DESCRIBE_RECORD(CustomerTicketsReply, (), (ticket))
DESCRIBE_RECORD(CustomerTicketsRequest, (), ())
DESCRIBE_RECORD(CustomerMessagesReply, (), (detail))
DESCRIBE_RECORD(CustomerMessagesRequest, (), (id))
DESCRIBE_RECORD(CustomerSendRequest, (), (content, id))
DESCRIBE_RECORD(ShareSocialReply, (), (shareAward))
DESCRIBE_RECORD(ShareSocialRequest, (), (type, channelId))
DESCRIBE_RECORD(BindAccountRequest, (), ())
DESCRIBE_RECORD(ShownUIRequest, (), (uiId, uiParam))

DESCRIBE_RECORD(TransferListReply, (), (zone, cd, free))
DESCRIBE_RECORD(TransferListRequest, (), ())
DESCRIBE_RECORD(TransferRequest, (), (serverId))
DESCRIBE_RECORD(TransferApplyReply, (), (audit))
DESCRIBE_RECORD(TransferApplyRequest, (), (serverId))
DESCRIBE_RECORD(TransferIntoReply, (), (migrateIn, defaultVote))
DESCRIBE_RECORD(TransferIntoRequest, (), ())
DESCRIBE_RECORD(TransferVoteRequest, (), (playerId, vote))
DESCRIBE_RECORD(TransferDefVoteRequest, (), (vote))
