// The player's mail: what the system and the alliance sent. Reports of fights on the shared maps live in gSLGData and
// only share the window.
//
// The store follows the server: a load brings all mails, a push brings new ones, and the answer to an operation is
// repeated here. Windows that show mails repaint on e_event_type_mail_update; those that count them, on
// e_event_mail_data_modify.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/common/player_text.h"
#include "game/items/award.h"
#include "game/player/player_records.h"
#include "host/ref.h"

class ConfigRow;
struct AllianceSimpleRecord;
struct SLGBattleReport;
struct SLGReportEntry;

namespace MailType {
inline constexpr int all = 0;  // in requests
inline constexpr int system = 1;
inline constexpr int alliance = 2;
}  // namespace MailType

namespace MailStatus {
inline constexpr int unread = 0;
inline constexpr int read = 1;
inline constexpr int accepted = 2;  // a recommended alliance
inline constexpr int refused = 3;
}  // namespace MailStatus

namespace MailAwardStatus {
inline constexpr int none = 0;
inline constexpr int waiting = 1;
inline constexpr int claimed = 2;
}  // namespace MailAwardStatus

enum class MailOperation {
  read = 0,
  claimAll = 1,  // and read them
  remove = 2,
  removeRead = 3,  // those without a waiting reward
  claim = 4,
  linkOpened = 5,
  answer = 6,  // see OptMail2
};

// What an invasion has brought.
struct MailInvasionRecord {
  std::vector<Ref<PlayerSimpleRecord>> players;
  std::map<std::int64_t, std::int64_t> score;  // by player
};

struct MailRecord {
  std::int64_t mailId = 0;      // unique within its type
  std::int64_t templateId = 0;  // row of ct_mail
  int status = MailStatus::unread;
  int awardStatus = MailAwardStatus::none;
  Award award;                            // with resource codes: only for show, never to be booked
  std::vector<std::string> param, title;  // fill the texts of the template
  std::int64_t createTime = 0;            // ms
  std::string linkUrl;
  bool linkUrlClicked = false;
  Ref<AllianceSimpleRecord> alliRecommend;  // an alliance that invites the player
  Ref<MailInvasionRecord> invasion;

  // Set once the player has asked for a translation.
  bool isTranslate = false;
  PlayerText translateInfo, translateTitle;
};

struct MailData {
  // By mail type, in the order in which the server sent them, until the window sorts them.
  std::map<int, std::vector<Ref<MailRecord>>> mailDataCache;
  bool isLoaded = false;  // the load has been answered: what is pushed now is new
};
extern MailData gMailData;

void ClearMailData();
void MailPushHandler(int type, int msgId, std::string_view data);

// ---- Questions. A type that isn't held has no mails. ----

// The mails that are unread or hold a reward.
int GetMailRedDotNum(int mailType);
int GetMailRewardNum(int mailType);
// Whether the reward can't be claimed by itself yet because the player hasn't opened the mail's link.
bool WaitsForLink(const MailRecord& mail);
// Whether MailOperation::claimAll claims the mail's reward. It waits for a link only where the template asks for one.
bool IsClaimedWithAll(const MailRecord& mail);
std::vector<AwardResource> GetClaimAllResources(int mailType);  // what MailOperation::claimAll brings, by code
// Whether the main city shows its mail icon.
bool CheckMailIconShow();

// ---- Requests. Each calls back once it has been answered, whatever the answer contains. ----

// Loads the mails of one type, or of all types, replacing everything held.
void RequestAllMailData(int type, std::function<void()> callback = {});
// The mail's ID is absent for the operations on all mails of the type. Rewards are booked and shown.
void OptMail(int mailType, MailOperation optType, std::optional<std::int64_t> mailId,
             std::function<void()> callback = {});
// Answers a recommended alliance; accepting it makes the player a member.
void OptMail2(int mailType, std::int64_t mailId, bool accepted, const Ref<AllianceSimpleRecord>& alliRecommend,
              std::function<void()> callback = {});

// ---- Changes ----

struct MailListRecord {
  int mailType = 0;
  std::vector<Ref<MailRecord>> mails;
};
// Replaces all mails. An empty list changes nothing.
void InitMailListData(const std::vector<MailListRecord>& mailList);
// Takes those that are new or have changed.
void UpdateMailList(const MailListRecord& newMailData);
// Converts the award of a newly arrived mail to resource codes.
void TransFormStatus(MailRecord& mail);

// Without an ID: all mails of the type that can be read and claimed together.
void UpdateMailState(int mailType, std::optional<std::int64_t> mailId, int readState,
                     std::optional<int> rewardState = {});
void UpdateMailLinkClickState(int mailType, std::int64_t mailId, bool clicked);
void UpdateMailAlliRecommendState(int mailType, std::int64_t mailId, int state);
// Without an ID: those that were read and hold no reward.
void DeleteMail(int mailType, std::optional<std::int64_t> mailId);

// ---- Reports of fights on the shared maps (game/slg/slg_report.h) ----

struct SLGMailWinState {
  int winState = 0;        // of SLGWinState
  PlayerCardRecord enemy;  // who led the other side
};
// How a battle ended for the player, and against whom. Both are empty without a report.
SLGMailWinState GetSLGMailPvpWinState(const Ref<SLGBattleReport>& report);
SLGMailWinState GetSLGMailPvpWinState2(const SLGBattleReport& report);  // of a battle that had no rounds
// Who was attacked in such a battle.
PlayerCardRecord GetSLGMailDefNilPlayer(const SLGBattleReport& report);
// Who leads a march; both are empty when the report doesn't name them.
PlayerCardRecord GetSLGMailLeader(const SLGBattleReport& report, std::int64_t marchId);
// Whether `player` fought against this device's player or his alliance. True when `player` is empty.
bool IsSLGMailEnemy(const SLGBattleReport& report, const Ref<PlayerSimpleRecord>& player);
// Whether they fought on different sides. A player without an alliance fights alone.
bool CompareSLGMailIsEnemy(const PlayerSimpleRecord& player, const PlayerSimpleRecord& target);

struct SLGMailNpcCfg {
  Ref<ConfigRow> cfg;  // empty when the report names no monster
  std::string mailBg;  // the picture behind the report
};
// The monster that a report is about.
SLGMailNpcCfg GetSLGMailNpcCfgById(const SLGReportEntry& entry);
