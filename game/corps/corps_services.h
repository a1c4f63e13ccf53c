// What the members of an alliance do for each other: help, donations, tech, the shape of their headquarters, gifts, and
// the activities that they share. The data are in `gCorpsData`.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/common/player_text.h"
#include "game/corps/data_corps.h"
#include "host/ref.h"

struct Award;

// ---- Help ----

void RequestCorpsHelp(std::function<void()> callback = {});
void RequestCorpsHelpAll(std::function<void()> callback = {});
void SetCorpsHelpInfo(std::vector<Ref<AllianceHelpRecord>> helps);
void UpdateOneHelp(const Ref<AllianceHelpRecord>& help);
int GetCorpsCanHelpNum(const std::vector<Ref<AllianceHelpRecord>>& helps);  // that the player can still answer
int GetCorpsHelpExceptSelfNum();
// The kinds of help: a building is built or upgraded, something is researched.
inline constexpr std::string_view kHelpBuilding = "ALLIANCE_HELP_BUILDING";
inline constexpr std::string_view kHelpTechnology = "ALLIANCE_HELP_TECHNOLOGY";
std::string GetHelpTargetName(const AllianceHelpRecord& help);  // of that building or research, translated
void DelCorpsHelpExceptSelf();

// ---- Donations ----

void RequestCorpsDonate(std::function<void()> callback = {});
void SetCorpsAllianceDonateInfo(const std::optional<AllianceDonateRecord>& record);
void SetCorpsMemberDonateInfo(const std::optional<MemberDonateRecord>& record);
void AddCorpsDonateBoxId(std::int64_t boxId);
bool GetCorpsDonateBoxRewardIsDraw(std::int64_t boxId);  // it was claimed
void CalculateCorpsDonateRedPoint();                     // gold donations left today, and boxes to claim

// ---- Tech ----

void RequestCorpsTech(std::function<void()> callback = {});
void SetCorpsTechList(std::vector<Ref<AllianceTechRecord>> list);
Ref<AllianceTechRecord> GetTechById(std::int64_t techId);  // empty while the tech is locked
void UpdateOneTech(const Ref<AllianceTechRecord>& tech);
bool GetIsHasVoteByTechId(std::int64_t techId);  // the player has voted for it
bool GetIsHasTechUpgrading();
struct TechVotes {
  std::optional<std::int64_t> techId;  // absent without a vote
  int count = 0;
};
TechVotes GetVoteMaxTechId();  // the first of those with the most votes

// ---- The shape of the headquarters ----

std::vector<Ref<ConfigRow>> GetCropsBuildAllCfg();  // a row of ct_trans for each tech that unlocks shapes
std::optional<std::int64_t> GetCropsBuildCost(int buildType, int level);
// The caller books the price. There is no callback when it fails.
void RequestCorpsChangeBuild(int shapeType, std::function<void()> callback = {});

// ---- Gifts ----

void RequestCorpsGiftData(std::function<void()> callback = {});
void RequestSendCorpsGift(std::int64_t giftId, std::function<void()> callback = {});  // the ID of the held item
void RequestReceiveCorpsGift(std::int64_t giftId,
                             std::function<void(bool isSuccess, const Ref<Award>& award)> callback = {});
void SetCorpsGiftList(std::vector<Ref<AllianceGiftRecord>> gifts);
void AddNewCorpsGiftData(const Ref<AllianceGiftRecord>& gift);
void ReceiveOneCorpsGiftData(const Ref<AllianceGiftRecord>& gift);
Ref<AllianceGiftRecord> GetCorpsGiftDataByGiftId(std::int64_t giftId);
int GetCorpsGiftClaimsLeft();     // today
int GetCanReceiveCorpsGiftNum();  // gifts that wait, as far as that goes
int GetCorpsGiftRedPointNum();    // those, and the ones to hand out

// An entry of a gift's log.
struct GiftClaim {
  std::int64_t playerId = 0;
  PlayerText name;
  std::int64_t diamonds = 0;  // 0 when it can't be read
};
GiftClaim ReadGiftClaim(const std::string& log);

// ---- Activities ----

inline constexpr int kActivitiesOfHub = 1, kActivitiesOnMap = 2;  // where they are listed
void RequestCorpsActivity(int type, std::function<void()> callback = {});
std::vector<Ref<AllianceActivityRecord>> GetCorpsActivityByType(int type);
int GetCorpsActivityRedPointNum(int type);
// On the day on which it opens, until the player looks at it.
bool GetCorpsActivityIsShowNew(const AllianceActivityRecord& activity);
std::int64_t GetCorpsActivityOpenTime(std::int64_t id);  // when the player last looked, in seconds
void SetCorpsActivityOpenTime(std::int64_t id);
