// The player's data: the profile, and what the server has sent about everything that the player owns.
//
// Every feature reads `gPlayerData` directly and changes it through the functions of the headers beside this one.
// PlayerCache starts afresh with every login: the host calls ClearPlayerCache, and then the login push and the login's
// requests fill it again. The rest stays until it is replaced.
//
// This header is precompiled (cmake/game_layer_headers.h): a new field compiles everything anew. What a new feature
// keeps stands in a header and a global table of its own, with a row in startup/modules.cpp.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/commanders/commanders.h"
#include "game/common/player_text.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/recruit.h"
#include "game/items/items.h"
#include "game/player/player_records.h"
#include "game/player/profile.h"
#include "game/player/services.h"
#include "game/player/transfer.h"
#include "host/ref.h"

class ConfigRow;
struct BattleHistoryRecord;
struct BattleStartReply;

// A message for the marquee.
struct HorseRaceLampRecord {
  std::int64_t broadId = 0;       // row of ct_broadcast
  std::vector<PlayerText> param;  // names among them
};

struct PlayerCache {
  // ---- Profile ----
  PlayerInfoRecord playerInfo;
  std::int64_t maxPower = 0;    // the highest that the player has reached
  int zoneDay = 0;              // since the server has opened; the HUD raises it at each UTC midnight
  std::int64_t zoneDayEnd = 0;  // the midnight until which it holds, in seconds
  std::int64_t dayEnd = 0;      // the midnight until which the day's counts hold, in seconds; 0 before the first HUD
  std::int64_t createTime = 0;  // of the role, in ms
  int vipLv = 0;
  int oldLevel = 1;  // the latest; functions that open with a new one are found by it

  // ---- Resources that the host doesn't hold ----
  double contributionNum = 0;  // to the alliance; kept by the shops
  double munitionNum = 0;
  double tokenCoin = 0, maxTokenCoin = 0;  // a maximum of 0: the player never had any

  // ---- Items: both containers hold the same records ----
  std::vector<Ref<ItemRecord>> items;
  std::map<std::int64_t, Ref<ItemRecord>> itemsCache;

  // ---- Guides ----
  std::map<int, int> triggerGuides;  // what was shown, by TRIGGER_GUIDE
  bool isCheckFuncGuide = false;     // the login push has queued the unlock guides
  bool isTriggerGuide = false;       // a trigger guide is running; the next five belong to it
  std::optional<int> triggerGuideId;
  std::optional<std::int64_t> triggerGuideBuildingModelId, triggerGuideBuildingObjId;
  std::optional<int> triggerGuideBuildingOperationType;
  std::optional<std::int64_t> triggerGuideFunctionId;
  std::optional<int> maxBaseLevel;            // see GetMaxBaseLevel
  std::vector<Ref<ConfigRow>> funcUnlockNew;  // functions whose opening is yet to be announced
  Ref<ConfigRow> funcUnlockEff;               // the one whose effect is playing
  std::map<int, bool> functionReminderMap;    // reminders that were shown

  // ---- Troops, recruitment ----
  std::map<std::int64_t, std::int64_t> dispatchTroops;  // by attack barracks
  std::map<int, Ref<RecruitPoolRecord>> recruitInfoCache;
  std::map<int, Ref<SRecruitRecord>> sRecruitInfo;

  // ---- Cosmetics: in use, and owned ones by cfgId ----
  CosmeticRecord useCastleSkin, useNameBoardSkin, useMarchSkin;
  std::map<std::int64_t, Ref<CosmeticRecord>> headsCache, framesCache;
  std::map<std::int64_t, Ref<CosmeticRecord>> castleSkinsCache, nameBoardSkinsCache, marchSkinsCache;

  // ---- The recharge rebate ----
  bool isPayRebatOpen = false;
  double payRebatDiamond = 0;   // waiting to be claimed
  bool commonClaimed = false;   // the common reward was
  bool payRebateIsOpen = true;  // the window may still open unasked

  // The player who was looked at last or is visited, until the city is entered anew. What raises his city's stats is
  // cleared with him.
  Ref<OtherPlayerInfoRecord> otherPlayerInfo;

  // ---- Services ----
  std::vector<HorseRaceLampRecord> hoserRaceLamp;
  int commentTimes = 0;         // how often the rating prompt was shown
  std::int64_t beforeTime = 0;  // when it last was, in seconds
  bool openPanel = false;       // the server allows it
  bool playerComment = false;   // a PvE battle was finished, for which the second prompt waits
  std::optional<CustomerTicket> customerChat;
  std::map<std::int64_t, int> pushSwithList;  // by push notification

  // ---- Moving to another server ----
  std::vector<Ref<TransferZoneRecord>> transferZone;
  std::int64_t transferZoneCd = 0;                               // seconds, when the player may move again; 0: now
  bool transferZoneFree = false;                                 // the next move costs nothing
  std::map<std::int64_t, Ref<TransferApprovalEntry>> migrateIn;  // by chat
  std::string defaultVote = "accept";

  // ---- Left here by one feature for another ----
  bool firstReciveMsg12601 = false;
  int errorMsgType = 0;                                        // the last refused request, plus 10000
  std::string langeuageType;                                   // chosen since the login
  bool openFaceView = true;                                    // the pop-ups of the login may open
  bool firstOpenMainScene = false, firstOpenFaceView = false;  // they were shown
  std::optional<int> closeWindowId;                            // closed last
  int updateMaxZorderWindowId = 0;                             // raised to the top last
  Ref<BattleStartReply> pidBattleData;                         // of the rehearsal against the player's own city
};

struct PlayerData : PlayerCache {
  // ---- Profile ----
  std::optional<std::int64_t> power;  // nothing before the first login
  std::int64_t zoneId = 0;
  std::int64_t townsNum = 0;
  bool openCrossRank = false;      // the world's leaderboards are open
  std::int64_t corpsPushTime = 0;  // seconds, from which the next recommendation of an alliance counts
  bool bindAccount = false;
  std::optional<std::int64_t> lastPlayerId;  // of the last login; see ForgetOtherAccount

  std::vector<Ref<CorpsItemRecord>> corpsItems;  // by expiry

  // ---- Guides ----
  int guideValue = 0;              // of the newbie guide; from 37 on it is finished
  bool isInUnforcedGuide = false;  // the next four belong to it
  std::optional<std::int64_t> unforcedGuideBuildingModelId, unforcedGuideBuildingObjId;
  std::optional<int> unforcedGuideBuildingOperationType;
  std::optional<std::int64_t> unforcedGuideWorldMapAreaId;
  bool JumpTaskType93 = false;
  std::optional<std::int64_t> autoGvePointIdId;
  // What the arrow is to point at: set these, then post e_event_focus_ui_node.
  int focusWindowId = 0;
  std::string focusNodePath;  // inside the window's layout
  int focusArrowDirection = 0;
  std::string focusArrowText;
  bool isForceArrow = false;          // the player has to tap the node
  bool focusArrowCheckFlipX = false;  // the arrow is mirrored in right-to-left layout

  // ---- Hero camps ----
  std::vector<Ref<HeroCampRecord>> garrisonList;
  std::map<std::int64_t, Ref<HeroCampRecord>> garrisonListCache;  // by building
  std::vector<CampBuildingRecord> campDataList;

  // ---- Commanders and their garrison ----
  std::vector<Ref<CommanderRecord>> heroes;
  std::map<std::int64_t, Ref<CommanderRecord>> heroesCache;
  CommanderGarrisonInfo garrisonInfo;
  std::map<std::int64_t, bool> garrisonHerocache;                        // by commander
  std::map<int, std::map<std::int64_t, std::int64_t>> garrisonIdxCache;  // by garrison type and slot: the commander

  // ---- Recruitment ----
  std::vector<Ref<RecruitPoolRecord>> recruitInfo;
  RecruitScoreRecord scoreInfo;

  // ---- Cosmetics ----
  CosmeticRecord useHead, useFrame;
  std::vector<Ref<CosmeticRecord>> heads, frames, castleSkins, nameBoardSkins, marchSkins;

  // ---- Roles, visits ----
  std::vector<PlayerRoleRecord> roleList;
  std::vector<ServerZoneRecord> zoneList;
  int maxRoles = 5, maxZoneRoles = 1;
  std::optional<int> visitBackOpenWindowId;  // opened on the return
  std::string otherSkinName;                 // of the enemy's side, for the host

  // ---- Services ----
  bool openPanelHaAwarded = false;  // the rating was rewarded
  bool appointMentIsShow = false;   // a pre-registration reward is waiting
  std::vector<CustomerMessage> customerChatMsg;

  // ---- The battles that the player has recorded ----
  std::vector<Ref<BattleHistoryRecord>> battleHistory;
  std::string battleHistoryUrlPrefix;
};
extern PlayerData gPlayerData;

// Called by the host at each login, before the login push.
void ClearPlayerCache();

// When another player logs in, drops everything that the clear keeps, so that he doesn't read the previous player's
// conversation with customer service, or send that player's garrison as his own. Called with the player ID of each
// login push, before its fields are taken.
void ForgetOtherAccount(std::int64_t newPlayerId);

// Reminders of the HUD, each shown once after a login. Kinds are of FUNCTION_REMINDER_TYPE.
bool FunctionIsHasReminder(int reminderType);
void SetFunctionHasReminder(int reminderType);
