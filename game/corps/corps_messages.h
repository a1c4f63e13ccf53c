// The alliance's messages.
//
// Empty lists travel like absent ones. So a list that a reply lacks is empty, but for the two that never are: an
// alliance has members, and the server always counts its kinds of red points.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/activity/event_records.h"
#include "game/corps/alliance_records.h"
#include "host/net/records.h"
#include "host/ref.h"

struct Award;

// ---- Membership ----

struct CorpsMembership {
  int title = 0;  // of CORPS_JOB_TYPE
};
struct CorpsInfoReply {
  Ref<AllianceRecord> alliance;
  std::optional<CorpsMembership> mine;  // the player's own, in that alliance
};
struct CorpsInfoRequest {
  static constexpr auto kMessage = "Protocol3700";
  using Reply = CorpsInfoReply;
  std::int64_t allianceId = 0;
};

struct CorpsListReply {
  std::vector<Ref<AllianceRecord>> alliance;
};
struct CorpsListRequest {
  static constexpr auto kMessage = "Protocol3701";
  using Reply = CorpsListReply;
};
struct CorpsSearchRequest {
  static constexpr auto kMessage = "Protocol3702";
  using Reply = CorpsListReply;
  std::string allianceName;
};

struct CorpsJoinReply {
  Ref<AllianceRecord> alliance;
};
struct CorpsJoinRequest {
  static constexpr auto kMessage = "Protocol3703";
  using Reply = CorpsJoinReply;
  std::int64_t allianceId = 0;  // 0: the server chooses
};
struct CorpsApplyReply {
  bool result = false;  // admitted at once; else the alliance decides later
};
struct CorpsApplyRequest {
  static constexpr auto kMessage = "Protocol3712";
  using Reply = CorpsApplyReply;
  std::int64_t allianceId = 0;
};

struct CorpsMembersReply {
  std::vector<Ref<AllianceMemberRecord>> members;
};
struct CorpsMembersRequest {
  static constexpr auto kMessage = "Protocol3705";
  using Reply = CorpsMembersReply;
  std::int64_t allianceId = 0;
};

struct CorpsRebuildReply {
  std::optional<TRBBuilding> allianceBuilding;
};
struct CorpsRebuildRequest {
  static constexpr auto kMessage = "Protocol1209";
  using Reply = CorpsRebuildReply;
};

// ---- Red points and notices ----

struct CorpsRedPointReply {
  std::vector<AllianceRedPointRecord> redPoints;
  std::vector<std::int64_t> alliGiftIds;  // that the player may claim
  int alncGiftClaim = 0;                  // claimed today
};
struct CorpsRedPointRequest {
  static constexpr auto kMessage = "Protocol3728";
  using Reply = CorpsRedPointReply;
};

struct CorpsNoticeListReply {
  std::vector<Ref<AllianceNoticeRecord>> announce;
  std::int64_t lastUnTop = 0, read = 0;
};
struct CorpsNoticeListRequest {
  static constexpr auto kMessage = "Protocol3731";
  using Reply = CorpsNoticeListReply;
};

// One of the fields.
struct CorpsOperationRequest {
  static constexpr auto kMessage = "Protocol3730";
  using Reply = EmptyReply;
  std::optional<std::int64_t> untop;    // the pinned notice that the player closed
  std::optional<std::int64_t> read;     // the last one that he has read
  std::optional<std::int64_t> delete_;  // this and the next one take the right "notice"
  std::optional<std::string> send;
};

// ---- Services ----

struct CorpsHelpReply {
  std::vector<Ref<AllianceHelpRecord>> helps;
};
struct CorpsHelpRequest {
  static constexpr auto kMessage = "Protocol3726";
  using Reply = CorpsHelpReply;
};
struct CorpsHelpAllRequest {
  static constexpr auto kMessage = "Protocol3727";
  using Reply = EmptyReply;
  std::vector<std::int64_t> helpIds;  // none: all that are open
};

struct CorpsDonateInfoReply {
  std::optional<AllianceDonateRecord> allianceDonate;
  std::optional<MemberDonateRecord> memberDonate;
};
struct CorpsDonateInfoRequest {
  static constexpr auto kMessage = "Protocol3708";
  using Reply = CorpsDonateInfoReply;
};

struct CorpsTechListReply {
  std::vector<Ref<AllianceTechRecord>> list;
};
struct CorpsTechListRequest {
  static constexpr auto kMessage = "Protocol3720";
  using Reply = CorpsTechListReply;
  std::int64_t allianceId = 0;
};

struct CorpsShapeReply {
  std::optional<TRBBuilding> alliBuilding;
};
struct CorpsShapeRequest {
  static constexpr auto kMessage = "Protocol1212";
  using Reply = CorpsShapeReply;
  int shapeType = 0;
};

struct CorpsGiftListReply {
  std::vector<Ref<AllianceGiftRecord>> gifts;
};
struct CorpsGiftListRequest {
  static constexpr auto kMessage = "Protocol3723";
  using Reply = CorpsGiftListReply;
};
struct CorpsGiftSendRequest {
  static constexpr auto kMessage = "Protocol3304";
  using Reply = EmptyReply;
  std::int64_t id = 0;  // of the player's item
};
struct CorpsGiftClaimReply {
  Ref<AllianceGiftRecord> gift;
  bool isSuccess = false;
  Ref<Award> award;
};
struct CorpsGiftClaimRequest {
  static constexpr auto kMessage = "Protocol3725";
  using Reply = CorpsGiftClaimReply;
  std::int64_t giftId = 0;
};

struct CorpsActivityReply {
  std::vector<Ref<AllianceActivityRecord>> activities;
};
struct CorpsActivityRequest {
  static constexpr auto kMessage = "Protocol2140";
  using Reply = CorpsActivityReply;
  int type = 0;  // 1 the alliance's hub, 2 the shared maps
};

// ---- Pushes ----

struct CorpsLoginInfo {
  std::optional<std::int64_t> allianceId;  // -1: never had one
};
struct CorpsLoginPush {
  static constexpr auto kMessage = "Protocol11101";
  std::optional<CorpsLoginInfo> playerInfo;
};
struct CorpsDissolvedPush {
  static constexpr auto kMessage = "Protocol13760";
  std::string operatorName;
};
struct CorpsTechPush {
  static constexpr auto kMessage = "Protocol13761";
  int type = 0;  // 0 an upgrade began, 1 it ended
  std::optional<AllianceTechRecord> tech;
  std::string operatorName;
};
struct CorpsLeaderPush {
  static constexpr auto kMessage = "Protocol13762";
  Ref<AllianceMemberRecord> newOwner, oldOwner;
};
struct CorpsDonatePush {
  static constexpr auto kMessage = "Protocol13763";
  std::optional<AllianceDonateRecord> allianceDonate;
};
struct CorpsKickedPush {
  static constexpr auto kMessage = "Protocol13764";
  std::string operatorName;
};
struct CorpsVerdictPush {  // on the player's application
  static constexpr auto kMessage = "Protocol13765";
  bool result = false;
  Ref<AllianceRecord> alliance;
};
struct CorpsHelpedPush {  // a member has shortened a job of the player's
  static constexpr auto kMessage = "Protocol13766";
  Ref<AllianceHelpRecord> help;
  std::optional<TRBBuilding> building;
  std::optional<TRBTechnology> tech;
  std::string helperName;
};
struct CorpsTitlePush {
  static constexpr auto kMessage = "Protocol13767";
  std::optional<AllianceMemberRecord> member;  // ID and title alone
  bool up = false;
  std::string operatorName;
};
struct CorpsOneRedPointPush {
  static constexpr auto kMessage = "Protocol13768";
  std::optional<AllianceRedPointRecord> redPoint;
  std::vector<Ref<AllianceHelpRecord>> help;
};
struct CorpsGiftPush {
  static constexpr auto kMessage = "Protocol23769";
  Ref<AllianceGiftRecord> gifts;  // one
};
struct CorpsNoticePush {
  static constexpr auto kMessage = "Protocol23770";
  std::int64_t delete_ = 0;
  Ref<AllianceNoticeRecord> announce;
};
