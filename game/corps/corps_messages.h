// The alliance's messages.
//
// Empty lists are sent like absent ones, so a list missing from a reply is empty. Two lists are never empty: an
// alliance has members, and the server always counts its kinds of red points.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/activity/event_records.h"
#include "game/common/player_text.h"
#include "game/corps/alliance_records.h"
#include "host/net/deed.h"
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
  PlayerText allianceName;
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

struct CorpsRecommendReply {
  Ref<AllianceRecord> alliance;  // empty when the server has none to recommend
};
struct CorpsRecommendRequest {
  static constexpr auto kMessage = "Protocol3732";
  using Reply = CorpsRecommendReply;

  host::Deed Once() const { return host::Deed("recommend an alliance"); }
};

struct CorpsMembersReply {
  std::vector<Ref<AllianceMemberRecord>> members;
};
struct CorpsMembersRequest {
  static constexpr auto kMessage = "Protocol3705";
  using Reply = CorpsMembersReply;
  std::int64_t allianceId = 0;
};

// ---- Founding and settings ----

struct CorpsNameReply {
  bool repeated = false;  // another alliance has this name
};
struct CorpsNameRequest {
  static constexpr auto kMessage = "Protocol3706";
  using Reply = CorpsNameReply;
  PlayerText allianceName;
};
struct CorpsFoundReply {
  Ref<AllianceRecord> alliance;
};
struct CorpsFoundRequest {
  static constexpr auto kMessage = "Protocol3704";
  using Reply = CorpsFoundReply;
  PlayerText name, notice;
  bool examine = false;
  int medalLimitIndex = 0;
  std::int64_t flagBack = 0, flagFront = 0;
  std::string languageCode;
  std::int64_t countryId = 0;
};
struct CorpsSettingsRequest {
  static constexpr auto kMessage = "Protocol3714";
  using Reply = EmptyReply;
  PlayerText allianceName, notice;
  bool examine = false;
  int medalLimitIndex = 0;
  std::string languageCode;
  std::int64_t countryId = 0;
};
struct CorpsFlagRequest {
  static constexpr auto kMessage = "Protocol3715";
  using Reply = EmptyReply;
  std::int64_t flagBack = 0, flagFront = 0;
};
struct CorpsDismissRequest {
  static constexpr auto kMessage = "Protocol3707";
  using Reply = EmptyReply;
};
struct CorpsQuitRequest {
  static constexpr auto kMessage = "Protocol3711";
  using Reply = EmptyReply;
};

// ---- Applications and titles ----

struct CorpsApplicationsReply {
  std::vector<Ref<AllianceApplicationRecord>> apply;
};
struct CorpsApplicationsRequest {
  static constexpr auto kMessage = "Protocol3718";
  using Reply = CorpsApplicationsReply;
};
struct CorpsVerdictRequest {
  static constexpr auto kMessage = "Protocol3713";
  using Reply = EmptyReply;
  std::int64_t applicantId = 0;
  bool join = false;
};
struct CorpsKickRequest {
  static constexpr auto kMessage = "Protocol3719";
  using Reply = EmptyReply;
  std::int64_t memberId = 0;
};
struct CorpsTitleReply {
  int title = 0;
};
struct CorpsTitleRequest {
  static constexpr auto kMessage = "Protocol3716";
  using Reply = CorpsTitleReply;
  std::int64_t memberId = 0;
  bool up = false;
};
struct CorpsLeaderReply {
  Ref<AllianceRecord> alliance;
  std::vector<Ref<AllianceMemberRecord>> members;  // the old leader and the new one
};
struct CorpsReplaceLeaderRequest {  // the player takes over from an absent leader
  static constexpr auto kMessage = "Protocol3717";
  using Reply = CorpsLeaderReply;
};
struct CorpsTransferRequest {  // the leader hands over
  static constexpr auto kMessage = "Protocol3729";
  using Reply = CorpsLeaderReply;
  std::int64_t targetId = 0;
};

// ---- Headquarters ----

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

// Exactly one of the fields is set.
struct CorpsOperationRequest {
  static constexpr auto kMessage = "Protocol3730";
  using Reply = EmptyReply;
  std::optional<std::int64_t> untop;    // the pinned notice that the player closed
  std::optional<std::int64_t> read;     // the last one that he has read
  std::optional<std::int64_t> delete_;  // this one and `send` need the right "notice"
  std::optional<PlayerText> send;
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

struct CorpsDonateReply {
  std::optional<AllianceDonateRecord> allianceDonate;
  std::optional<MemberDonateRecord> memberDonate;
  std::optional<double> critical;  // how many times the gains count
};
struct CorpsDonateRequest {
  static constexpr auto kMessage = "Protocol3709";
  using Reply = CorpsDonateReply;
  enum Type { kGold = 1, kDiamond = 2 };
  int donateType = 0;
  bool useDiamond = false;  // diamonds pay for the missing gold

  // The answer contains the price of the next diamond donation. Gold always costs the same, so a held button doesn't
  // wait.
  std::vector<host::Deed> Once() const {
    if (donateType == kGold && !useDiamond) return {};
    return {host::Deed("donate to the alliance")};
  }
};
struct CorpsDonateBoxReply {
  Ref<Award> award;
  std::vector<std::int64_t> claimed;  // boxes
};
struct CorpsDonateBoxRequest {
  static constexpr auto kMessage = "Protocol3710";
  using Reply = CorpsDonateBoxReply;
  std::int64_t boxId = 0;
};

struct CorpsTechListReply {
  std::vector<Ref<AllianceTechRecord>> list;
};
struct CorpsTechListRequest {
  static constexpr auto kMessage = "Protocol3720";
  using Reply = CorpsTechListReply;
  std::int64_t allianceId = 0;
};

struct CorpsTechVoteReply {
  std::vector<Ref<AllianceTechRecord>> tech;  // a vote may move from one to another
};
struct CorpsTechVoteRequest {  // or takes the vote back
  static constexpr auto kMessage = "Protocol3721";
  using Reply = CorpsTechVoteReply;
  std::int64_t techId = 0;
};
struct CorpsTechUpgradeReply {
  Ref<AllianceTechRecord> tech;
};
struct CorpsTechUpgradeRequest {
  static constexpr auto kMessage = "Protocol3722";
  using Reply = CorpsTechUpgradeReply;
  std::int64_t techId = 0;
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

  host::Deed Once() const { return host::Deed("hand out alliance gift", id); }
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

  host::Deed Once() const { return host::Deed("claim alliance gift", giftId); }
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
  PlayerText operatorName;
};
struct CorpsTechPush {
  static constexpr auto kMessage = "Protocol13761";
  int type = 0;  // 0 an upgrade began, 1 it ended
  std::optional<AllianceTechRecord> tech;
  PlayerText operatorName;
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
  PlayerText operatorName;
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
  PlayerText helperName;
};
struct CorpsTitlePush {
  static constexpr auto kMessage = "Protocol13767";
  std::optional<AllianceMemberRecord> member;  // ID and title alone
  bool up = false;
  PlayerText operatorName;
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
