// The alliance as the server describes it: itself, its members, and what they do for each other.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/common/player_text.h"
#include "game/player/player_records.h"

// ---- Alliances ----

// The player's own alliance or another one.
struct AllianceRecord {
  std::int64_t id = 0;
  PlayerText name;
  PlayerText notice;
  std::int64_t flagBack = 0, flagFront = 0;  // the emblem's parts, rows of ct_corps
  std::int64_t ownerId = 0;
  PlayerText ownerName;
  int ownerLevel = 0, ownerNation = 0;
  std::int64_t ownerPower = 0;
  int curNum = 0, maxNum = 0;  // members
  std::int64_t materialNum = 0;
  std::int64_t totalPower = 0;
  bool examine = false;        // joining needs an application
  int medalLimitIndex = 0;     // from 0, in the list of join_cup_need
  std::string languageCode;    // empty, allLanguage or a language
  std::int64_t countryId = 0;  // row of ct_corps_nation; 0 counts as 1
  std::int64_t zoneId = 0;
  CosmeticRecord headIcon, headFrame;  // of the leader
};

// What lists, maps and wars show of an alliance.
struct AllianceSimpleRecord {
  std::int64_t alliId = 0;
  PlayerText name, leaderName;
  std::int64_t flagBack = 0, flagFront = 0;
  std::int64_t countryId = 0, zoneId = 0;
  int allyCount = 0, allyCapacity = 0;  // members, and the most there can be
};
Ref<AllianceSimpleRecord> GetSimpleAlliance(const AllianceRecord& alliance);

// ---- Members ----

struct AllianceMemberRecord {
  std::int64_t memberId = 0;
  PlayerText memberName;
  int title = 0;  // of CORPS_JOB_TYPE
  int level = 0, nation = 0;
  std::int64_t power = 0;
  std::int64_t lastLoginTime = 0;  // ms; 0: online
  std::int64_t contributionNum = 0;
  CosmeticRecord headIcon, headFrame;
};

struct AllianceApplicationRecord {
  std::int64_t applicantId = 0;
  PlayerText memberName;
  int level = 0;
  std::int64_t medal = 0;  // trophies
  std::int64_t power = 0;
  CosmeticRecord headIcon, headFrame;
};

// ---- Red points and notices ----

struct AllianceRedPointRecord {
  int type = 0;  // of CORPS_RED_POINT_TYPE
  int count = 0;
};

// A short message to all members. Its ID grows with time.
struct AllianceNoticeRecord {
  std::int64_t id = 0;
  PlayerSimpleRecord sender;  // ID and name alone
  PlayerText content;
  std::int64_t createdAt = 0;          // ms
  std::optional<PlayerText> content2;  // its translation, kept by the client
};

// ---- Services ----

struct AllianceHelpSender {
  std::int64_t senderId = 0;
  PlayerText name;
  int nation = 0, level = 0;
  CosmeticRecord headIcon, headFrame;
};
// A member asks the others to shorten a job.
struct AllianceHelpRecord {
  std::int64_t helpId = 0;
  AllianceHelpSender sender;
  std::vector<std::int64_t> helped;  // players who did
  int helpCount = 0;
  std::string helpType;        // "ALLIANCE_HELP_BUILDING" or "ALLIANCE_HELP_TECHNOLOGY"
  std::int64_t helpModel = 0;  // model group of what is built or researched
  int tgtLvl = 0;              // the level that it reaches
  std::int64_t createTime = 0;
};

// Donations of the alliance; "today" ends with the server's day.
struct AllianceDonateRecord {
  std::int64_t totalMaterialNum = 0, todayMaterialNum = 0;
  int memberCount = 0;  // donors of today
};
// What the player has donated today.
struct MemberDonateRecord {
  int ordinaryDonate = 0, seniorDonate = 0;  // of gold, of diamonds
  std::vector<std::int64_t> rewardId;        // boxes that he has claimed
};

struct AllianceTechRecord {
  std::int64_t techId = 0;  // row of ct_corps_tech for level 0; that of level N is N rows further on
  int level = 0;
  std::vector<std::int64_t> memberIds;  // players who voted for it
  std::int64_t techUpEndTime = 0;       // ms; 0: it isn't being upgraded
};

// A gift of diamonds: first a member holds it, then the alliance may claim it.
struct AllianceGiftRecord {
  std::int64_t giftId = 0;
  bool isSend = false;                         // it was handed out
  std::int64_t itemId = 0;                     // row of ct_item
  std::int64_t senderId = 0, corpsItemId = 0;  // whose item it is or was
  PlayerText providerName;
  std::int64_t expireTime = 0;    // ms
  std::vector<std::string> logs;  // a claim each: see ReadGiftClaim
};
