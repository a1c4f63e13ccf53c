// The player's alliance: who belongs to it, what it has, what it reports.
//
// `gCorpsData` is emptied by ClearCorpsData at every login, when the player leaves, and when the alliance is dissolved.
// The login push then brings the alliance's ID; everything else is asked for.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "game/corps/enums.h"
#include "game/player/player_records.h"
#include "host/ref.h"

// An alliance as the server describes it, the player's own or another one.
struct AllianceRecord {
  std::int64_t id = 0;
  std::string name, notice;
  std::int64_t flagBack = 0, flagFront = 0;  // the emblem's parts, rows of ct_corps
  std::int64_t ownerId = 0;
  std::string ownerName;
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

// What lists, maps and wars tell of an alliance.
struct AllianceSimpleRecord {
  std::int64_t alliId = 0;
  std::string name, leaderName;
  std::int64_t flagBack = 0, flagFront = 0;
  std::int64_t countryId = 0, zoneId = 0;
  int allyCount = 0, allyCapacity = 0;  // members, and the most there can be
};
Ref<AllianceSimpleRecord> GetSimpleAlliance(const AllianceRecord& alliance);

struct AllianceMemberRecord {
  std::int64_t memberId = 0;
  std::string memberName;
  int title = 0;  // of CORPS_JOB_TYPE
  int level = 0, nation = 0;
  std::int64_t power = 0;
  std::int64_t lastLoginTime = 0;  // ms
  std::int64_t contributionNum = 0;
  CosmeticRecord headIcon, headFrame;
};

struct CorpsData {
  std::int64_t corpsId = 0;  // above 0: the player's alliance; 0: none now; -1: never had one
  std::string allLanguage = "all";
  Ref<AllianceRecord> corpsInfo = MakeRef<AllianceRecord>();  // never absent; without an alliance it is an empty record
  int selfTitle = 0;                                          // of CORPS_JOB_TYPE; 0: none
  // Minutes between two recommendations of an alliance.
  double corpsPushTime1 = 0, corpsPushTime2 = 0, corpsPushTime3 = 0;
};
extern CorpsData gCorpsData;

void ClearCorpsData();
void CorpsPushHandler(int type, int msgId, std::string_view data, int state);

// ---- Questions ----

bool IsHasCorps();
// A number of ct_corps_config, by CORPS_CONST_KEY; absent for a value that is no number.
std::optional<double> GetCorpsConstValue(int constKey);

// ---- Requests ----

// The record of any alliance. For the player's own one it is stored, and the red points are fetched before the
// callback. The callback gets an empty Ref when the server knows no such alliance.
void RequestCorpsInfo(std::int64_t allianceId, std::function<void(const Ref<AllianceRecord>& alliance)> callback = {});
void RequestCorpsDonate(std::function<void()> callback = {});
// With isRead the newest notice is then marked as read.
void RequestCorpsNoticeList(bool isRead, std::function<void()> callback = {});
// The activities of the alliance hub (1) or of the shared maps (2).
void RequestCorpsActivity(int type, std::function<void()> callback = {});

// Starts the time anew after which an alliance may be recommended.
void CorpsPushTime();
