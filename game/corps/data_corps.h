// The player's alliance: its members, its possessions, its notices.
//
// `gCorpsData` is emptied by ClearCorpsData at every login, when the player leaves, and when the alliance is dissolved.
// The login push then brings the alliance's ID; everything else is asked for. Help, donations, tech, gifts and
// activities have their functions in corps_services.h.
#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/corps/alliance_records.h"
#include "host/if_takes.h"
#include "host/ref.h"

class ConfigRow;
class Node;
struct AllianceActivityRecord;
struct CorpsOperationRequest;

// Windows that take nothing: the player's alliance with its help, donations and technologies, the shape of its
// headquarters, its activities and gifts, and the choice of one.
inline constexpr int kAllianceWindow = 704, kCorpsHelpWindow = 708, kCorpsDonateWindow = 709, kCorpsTechWindow = 712;
inline constexpr int kCorpsShapeWindow = 716, kCorpsActivityWindow = 718, kCorpsGiftWindow = 741;
inline constexpr int kJoinAllianceWindow = 700;

inline constexpr int kCorpsTechDetailWindow = 713, kCorpsTechEffectWindow = 714;  // for one technology

struct CorpsData {
  std::int64_t corpsId = 0;  // above 0: the player's alliance; 0: none now; -1: never had one
  std::string allLanguage = "all";
  Ref<AllianceRecord> corpsInfo = MakeRef<AllianceRecord>();  // never absent; without an alliance it is an empty record
  int selfTitle = 0;                                          // of CORPS_JOB_TYPE; 0: none

  // ---- Members ----
  std::vector<Ref<AllianceMemberRecord>> memberList;
  int onlineMemberNum = 1;                                // when the list came
  std::vector<Ref<AllianceApplicationRecord>> applyList;  // kept by window 704

  // ---- Red points and notices ----
  std::vector<AllianceRedPointRecord> redPointInfo;
  std::map<int, int> redPointCache;                   // counts by type
  std::vector<Ref<AllianceNoticeRecord>> noticeList;  // the newest last
  std::int64_t unTopNoticeId = 0;                     // the last pinned notice that the player closed
  std::int64_t readNoticeId = 0;                      // he has read all up to this one

  // ---- Services ----
  std::vector<Ref<AllianceHelpRecord>> helpInfo;
  AllianceDonateRecord allianceDonateInfo;
  std::optional<MemberDonateRecord> memberDonateInfo;  // absent until it is asked for
  std::vector<Ref<AllianceTechRecord>> techList;
  std::map<std::int64_t, Ref<AllianceTechRecord>> techCache;  // by techId
  std::vector<Ref<AllianceGiftRecord>> giftList;              // those that members still hold, too
  std::map<std::int64_t, Ref<AllianceGiftRecord>> giftCache;  // handed out, by giftId
  std::vector<std::int64_t> canReceiveGiftIdList;
  int todayHasReceiveGiftNum = 0;
  std::vector<Ref<AllianceActivityRecord>> activityList;  // of the hub or of the shared maps, whichever came last
  std::map<int, std::vector<Ref<AllianceActivityRecord>>> markedActivities;  // the latest of each type, for red points

  // ---- The headquarters in the player's city ----
  std::optional<int> state;  // see GetArmyGroupState

  // ---- Recommendations to players without an alliance ----
  std::int64_t corpsPushTimes = 0;                                    // since the last clear, with those missed
  double corpsPushTime1 = 0, corpsPushTime2 = 0, corpsPushTime3 = 0;  // minutes between them
};
extern CorpsData gCorpsData;

void ClearCorpsData();
// After the player has lost his alliance: everything that ends with it is forgotten here, in this store and in those of
// other features (wars, maze, rallies, marches, marks, bonuses, chat), and the events are posted.
void ClearCorpsInfo();
void CorpsPushHandler(int type, int msgId, std::string_view data);

// ---- Questions ----

bool IsHasCorps();
bool IsOwnAlliance(std::int64_t allianceId);              // the player is in it
bool GetAuthorityByType(std::string_view authorityType);  // a right of CORPS_AUTHORITY_TYPE, by the player's title
std::string GetCorpsJobName(std::int64_t title);          // of CORPS_JOB_TYPE; empty for any other
// A number of ct_corps_config, by CORPS_CONST_KEY; absent for a value that is no number.
std::optional<double> GetCorpsConstValue(int constKey);
int GetCorpsLimit(int constKey);  // the same as a whole number; 0 without one
// The trophies that an alliance asks for, by medalLimitIndex + 1; "0" outside the list.
std::string GetCupNeedNumByIdx(int index);
std::string GetCupNeed(const AllianceRecord& alliance);
Ref<ConfigRow> GetCorpsCountryConfigByIp(const std::string& countryCode);  // that of "UN" for an unlisted one

inline constexpr int kFirstAllianceMail = 102;  // row of ct_mail: what joining a first alliance brings

// ---- The headquarters ----

inline constexpr int kRuinedHeadquarters = 1, kPlainHeadquarters = 2, kHeadquartersWithTurret = 3;
// Its state: one of these. Kept from the first answer on; absent while the city has none.
std::optional<int> GetArmyGroupState();
// The building's record as the city has it now; absent without one.
struct CorpsBuilding {
  std::int64_t id = 0;
  std::optional<int> state, shape;
};
std::optional<CorpsBuilding> GetCorpsBuilding();
// Whether the city's level suffices, and the level that it takes.
std::pair<bool, int> CorpsBuildingIsCanRebuild();
bool CheckCorpsLevel();  // the same before an action: the player is told which level it takes
// Check this before opening any of the alliance's windows. When it returns false, it has told the player why, or taken
// him to the ruin.
bool TryOpenCorps();
// The same before what only members do: a player without an alliance gets to choose one instead.
bool TryOpenAsMember();
void OpenCorps();  // the player's alliance, or else the choice of one

// ---- Emblems ----

std::string GetCorpsFlagBack(std::int64_t flagBack);
std::string GetCorpsFlagFront(std::int64_t flagFront);
void UpdateCorpsFlag(const Ref<Node>& node, const Ref<AllianceRecord>& alliance);

// ---- Changes. What is absent, and IDs that aren't held, change nothing. ----

void SetCorpsInfo(const Ref<AllianceRecord>& alliance);  // the player's own from now on
void SetCorpsId(std::int64_t corpsId, bool isLogin = false);
void ReduceCorpsGoods(std::int64_t cost);
void SetCorpsMembers(std::vector<Ref<AllianceMemberRecord>> members);
void UpdateCorpsMember(const std::vector<Ref<AllianceMemberRecord>>& members);
void SetCorpsOwner(const AllianceMemberRecord& leader);  // in the alliance's own record
void DelCorpsMember(std::int64_t memberId);
void DelCorpsJoinApply(std::int64_t applicantId);
void ChangeMemberTitle(std::int64_t memberId, int newTitle);

// ---- Recommendations, to players without an alliance ----

void CorpsPushTime();  // restarts the time after which an alliance may be recommended
// Requests one when it is time and no window covers the player's city. Called every frame.
void HudCorpsRecommendCondition();
void RequestCorpsRecommend();  // and shows it in window 717

// ---- Requests ----

// Wraps the callback of a request about the player's alliance. If he has left that alliance in the meantime, the answer
// is ignored, so that none of its data come back: a callback for a pointer gets null, others aren't called.
template <class Function> auto WhileMember(Function onReply) {
  return [corpsId = gCorpsData.corpsId,
          onReply = std::move(onReply)](auto&&... reply) -> host::IfTakes<Function, decltype(reply)...> {
    const bool isMember = corpsId == gCorpsData.corpsId;
    if constexpr (std::invocable<const Function&, std::nullptr_t>) {
      onReply((isMember ? reply : nullptr)...);
    } else if (isMember) {
      onReply(std::forward<decltype(reply)>(reply)...);
    }
  };
}

// The same for what is shown without a reply of its own: the function runs only while he is still in that alliance.
template <class Function> auto WhileInCorps(Function function) {
  return [corpsId = gCorpsData.corpsId,
          function = std::move(function)](auto&&... args) -> host::IfTakes<Function, decltype(args)...> {
    if (IsHasCorps() && corpsId == gCorpsData.corpsId) function(std::forward<decltype(args)>(args)...);
  };
}

// The record of any alliance. For the player's own one it is stored, and the red points are fetched before the
// callback. The callback gets an empty Ref when the server knows no such alliance.
void RequestCorpsInfo(std::int64_t allianceId, std::function<void(const Ref<AllianceRecord>& alliance)> callback = {});
void OpenCorpsInfo(const Ref<AllianceRecord>& alliance);  // such a callback: window 707 shows the alliance
// Those that the server recommends.
void RequestCorpsList(std::function<void(const std::vector<Ref<AllianceRecord>>& list)> callback = {});
// The members of the player's own alliance are stored.
void RequestCorpsMemberList(std::int64_t allianceId, std::function<void()> callback = {},
                            bool isNotShowLoading = false);
// The caller books the price. There is no callback when it fails.
void RequestRebuildCorpsBuilding(std::function<void()> callback = {});

// ---- Joining ----

// 0: the server chooses. There is no callback when it admits the player to none.
void RequestJoinCorps(std::int64_t allianceId, std::function<void()> callback = {});
// The alliance may admit the player at once; then the callback runs. Otherwise it decides later, and he is told to
// wait.
void RequestApplyCorps(std::int64_t allianceId, std::function<void()> callback = {});
// Joins the alliance that the player is looking at, or applies if it requires that. If he can't, tells him why. The
// callback runs when he belongs to it.
void JoinCorps(const Ref<AllianceRecord>& alliance, std::function<void()> callback);
// After the player has joined an alliance, and its ID is stored: fetches everything that a member needs, opens window
// 704 and posts the event. The callback runs before the window opens. Whoever founds an alliance, or is admitted by its
// leaders later, goes without.
void EnterJoinedCorps(std::function<void()> callback = {});
void RequestCorpsOtherInfo();  // chat, rallies, notices and the legion war
void CloseCorpsWindows();      // for a player who no longer belongs to an alliance

// ---- Red points ----

void RequestCorpsRedPointInfo(std::function<void()> callback = {});
void SetCorpsRedPointInfo(std::vector<AllianceRedPointRecord> redPoints);
// Only for a kind that the server's list has.
void UpdateCorpsOneRedPoint(const AllianceRedPointRecord& redPoint);
int GetCorpsRedPointByType(int type);
int GetCorpsRedPointNum();  // the number on the HUD's button

// ---- Notices ----

// With isRead the newest notice is then marked as read.
void RequestCorpsNoticeList(bool isRead, std::function<void()> callback = {});
void RequestCorpsOperation(const CorpsOperationRequest& request, std::function<void()> callback = {});
int GetUnReadCorpsNoticeNum();                      // of others
Ref<AllianceNoticeRecord> GetTopCorpsNoticeData();  // the pinned one
std::optional<std::int64_t> GetLastCorpsNoticeId();
void AddOneNewCorpsNotice(const Ref<AllianceNoticeRecord>& notice);  // in place of the one with its ID
void DeleteOneCorpsNotice(std::int64_t noticeId);
