// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/corps/windows/services/window_742_corps_gift_detail.h"
#include "game/corps/windows/window_701_corps_create.h"
#include "game/corps/windows/window_707_corps_info.h"
#include "game/items/award.h"
#include "host/net/describe_record.h"

// ---- Alliances and members ----

DESCRIBE_RECORD(AllianceRecord, (),
                (id, name, notice, flagBack, flagFront, ownerId, ownerName, ownerLevel, ownerNation, ownerPower, curNum,
                 maxNum, materialNum, totalPower, examine, medalLimitIndex, languageCode, countryId, zoneId, headIcon,
                 headFrame))
DESCRIBE_RECORD(AllianceSimpleRecord, (),
                (alliId, name, leaderName, flagBack, flagFront, countryId, zoneId, allyCount, allyCapacity))
DESCRIBE_RECORD(AllianceMemberRecord, (),
                (memberId, memberName, title, level, nation, power, lastLoginTime, contributionNum, headIcon,
                 headFrame))
DESCRIBE_RECORD(AllianceApplicationRecord, (), (applicantId, memberName, level, medal, power, headIcon, headFrame))
DESCRIBE_RECORD(AllianceRedPointRecord, (), (type, count))
DESCRIBE_RECORD(AllianceNoticeRecord, (), (id, sender, content, createdAt))

// ---- Services ----

DESCRIBE_RECORD(AllianceHelpSender, (), (senderId, name, nation, level, headIcon, headFrame))
DESCRIBE_RECORD(AllianceHelpRecord, (), (helpId, sender, helped, helpCount, helpType, helpModel, tgtLvl, createTime))
DESCRIBE_RECORD(AllianceDonateRecord, (), (totalMaterialNum, todayMaterialNum, memberCount))
DESCRIBE_RECORD(MemberDonateRecord, (), (ordinaryDonate, seniorDonate, rewardId))
DESCRIBE_RECORD(AllianceTechRecord, (), (techId, level, memberIds, techUpEndTime))
DESCRIBE_RECORD(AllianceGiftRecord, (), (giftId, isSend, itemId, senderId, corpsItemId, providerName, expireTime, logs))

// ---- Requests ----

DESCRIBE_RECORD(CorpsMembership, (), (title))
DESCRIBE_RECORD(CorpsInfoReply, (), (alliance, mine))
DESCRIBE_RECORD(CorpsInfoRequest, (), (allianceId))
DESCRIBE_RECORD(CorpsListReply, (), (alliance))
DESCRIBE_RECORD(CorpsListRequest, (), ())
DESCRIBE_RECORD(CorpsSearchRequest, (), (allianceName))
DESCRIBE_RECORD(CorpsJoinReply, (), (alliance))
DESCRIBE_RECORD(CorpsJoinRequest, (), (allianceId))
DESCRIBE_RECORD(CorpsApplyReply, (), (result))
DESCRIBE_RECORD(CorpsApplyRequest, (), (allianceId))
DESCRIBE_RECORD(CorpsRecommendReply, (), (alliance))
DESCRIBE_RECORD(CorpsRecommendRequest, (), ())
DESCRIBE_RECORD(CorpsMembersReply, (), (members))
DESCRIBE_RECORD(CorpsMembersRequest, (), (allianceId))
DESCRIBE_RECORD(CorpsNameReply, (), (repeated))
DESCRIBE_RECORD(CorpsNameRequest, (), (allianceName))
DESCRIBE_RECORD(CorpsFoundReply, (), (alliance))
DESCRIBE_RECORD(CorpsFoundRequest, (),
                (name, notice, examine, medalLimitIndex, flagBack, flagFront, languageCode, countryId))
DESCRIBE_RECORD(CorpsSettingsRequest, (), (allianceName, notice, examine, medalLimitIndex, languageCode, countryId))
DESCRIBE_RECORD(CorpsFlagRequest, (), (flagBack, flagFront))
DESCRIBE_RECORD(CorpsDismissRequest, (), ())
DESCRIBE_RECORD(CorpsQuitRequest, (), ())
DESCRIBE_RECORD(CorpsApplicationsReply, (), (apply))
DESCRIBE_RECORD(CorpsApplicationsRequest, (), ())
DESCRIBE_RECORD(CorpsVerdictRequest, (), (applicantId, join))
DESCRIBE_RECORD(CorpsKickRequest, (), (memberId))
DESCRIBE_RECORD(CorpsTitleReply, (), (title))
DESCRIBE_RECORD(CorpsTitleRequest, (), (memberId, up))
DESCRIBE_RECORD(CorpsLeaderReply, (), (alliance, members))
DESCRIBE_RECORD(CorpsReplaceLeaderRequest, (), ())
DESCRIBE_RECORD(CorpsTransferRequest, (), (targetId))
DESCRIBE_RECORD(CorpsRebuildReply, (), (allianceBuilding))
DESCRIBE_RECORD(CorpsRebuildRequest, (), ())
DESCRIBE_RECORD(CorpsRedPointReply, (), (redPoints, alliGiftIds, alncGiftClaim))
DESCRIBE_RECORD(CorpsRedPointRequest, (), ())
DESCRIBE_RECORD(CorpsNoticeListReply, (), (announce, lastUnTop, read))
DESCRIBE_RECORD(CorpsNoticeListRequest, (), ())
DESCRIBE_RECORD(CorpsOperationRequest, (), (untop, read, delete_, send))
DESCRIBE_RECORD(CorpsHelpReply, (), (helps))
DESCRIBE_RECORD(CorpsHelpRequest, (), ())
DESCRIBE_RECORD(CorpsHelpAllRequest, (), (helpIds))
DESCRIBE_RECORD(CorpsDonateInfoReply, (), (allianceDonate, memberDonate))
DESCRIBE_RECORD(CorpsDonateInfoRequest, (), ())
DESCRIBE_RECORD(CorpsDonateReply, (), (allianceDonate, memberDonate, critical))
DESCRIBE_RECORD(CorpsDonateRequest, (), (donateType, useDiamond))
DESCRIBE_RECORD(CorpsDonateBoxReply, (), (award, claimed))
DESCRIBE_RECORD(CorpsDonateBoxRequest, (), (boxId))
DESCRIBE_RECORD(CorpsTechListReply, (), (list))
DESCRIBE_RECORD(CorpsTechListRequest, (), (allianceId))
DESCRIBE_RECORD(CorpsTechVoteReply, (), (tech))
DESCRIBE_RECORD(CorpsTechVoteRequest, (), (techId))
DESCRIBE_RECORD(CorpsTechUpgradeReply, (), (tech))
DESCRIBE_RECORD(CorpsTechUpgradeRequest, (), (techId))
DESCRIBE_RECORD(CorpsShapeReply, (), (alliBuilding))
DESCRIBE_RECORD(CorpsShapeRequest, (), (shapeType))
DESCRIBE_RECORD(CorpsGiftListReply, (), (gifts))
DESCRIBE_RECORD(CorpsGiftListRequest, (), ())
DESCRIBE_RECORD(CorpsGiftSendRequest, (), (id))
DESCRIBE_RECORD(CorpsGiftClaimReply, (), (gift, isSuccess, award))
DESCRIBE_RECORD(CorpsGiftClaimRequest, (), (giftId))
DESCRIBE_RECORD(CorpsActivityReply, (), (activities))
DESCRIBE_RECORD(CorpsActivityRequest, (), (type))

// ---- Pushes ----

DESCRIBE_RECORD(CorpsLoginInfo, (), (allianceId))
DESCRIBE_RECORD(CorpsLoginPush, (), (playerInfo))
DESCRIBE_RECORD(CorpsDissolvedPush, (), (operatorName))
DESCRIBE_RECORD(CorpsTechPush, (), (type, tech, operatorName))
DESCRIBE_RECORD(CorpsLeaderPush, (), (newOwner, oldOwner))
DESCRIBE_RECORD(CorpsDonatePush, (), (allianceDonate))
DESCRIBE_RECORD(CorpsKickedPush, (), (operatorName))
DESCRIBE_RECORD(CorpsVerdictPush, (), (result, alliance))
DESCRIBE_RECORD(CorpsHelpedPush, (), (help, building, tech, helperName))
DESCRIBE_RECORD(CorpsTitlePush, (), (member, up, operatorName))
DESCRIBE_RECORD(CorpsOneRedPointPush, (), (redPoint, help))
DESCRIBE_RECORD(CorpsGiftPush, (), (gifts))
DESCRIBE_RECORD(CorpsNoticePush, (), (delete_, announce))

// ---- Windows ----

DESCRIBE_RECORD(AllianceInfoParam, (), (otherCorpsInfo))
DESCRIBE_RECORD(AllianceSettingsParam, (), (isCreate))
DESCRIBE_RECORD(CorpsGiftDetailParam, (), (giftId))
