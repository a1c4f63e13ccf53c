#include "game/common/unbuilt.h"

#include "game/player/award.h"
#include "game/player/banners.h"
#include "game/player/commanders.h"
#include "game/player/cosmetics.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "game/player/guide.h"
#include "game/player/hero_camp.h"
#include "game/player/items.h"
#include "game/player/player_icons.h"
#include "game/player/profile.h"
#include "game/player/pushes.h"
#include "game/player/recruit.h"
#include "game/player/resources.h"
#include "game/player/services.h"
#include "game/player/transfer.h"
#include "host/config_table.h"

// ---- Rewards ----

[[gnu::weak]] void HandleRewardData(const Ref<Award>& award, bool isHeroExchangeFragment) {
  NotBuilt("HandleRewardData");
}
[[gnu::weak]] std::vector<RewardEntry> convertRewardData(const Ref<Award>& award) {
  NotBuilt("convertRewardData");
  return {};
}

// ---- Banners ----

[[gnu::weak]] std::vector<BannerEntry> GetBannerData() {
  NotBuilt("GetBannerData");
  return {};
}

// ---- Commanders ----

[[gnu::weak]] void UpdatePlayerHeroes(std::vector<Ref<CommanderRecord>> list) { NotBuilt("UpdatePlayerHeroes"); }
[[gnu::weak]] Ref<CommanderRecord> GetHeroData(std::int64_t heroId) {
  NotBuilt("GetHeroData");
  return {};
}
[[gnu::weak]] void UpdateHeroData(const Ref<CommanderRecord>& record) { NotBuilt("UpdateHeroData"); }
[[gnu::weak]] int GetHudCommanderRedPoint() {
  NotBuilt("GetHudCommanderRedPoint");
  return {};
}
[[gnu::weak]] void UpdatePlayerGarrisonInfo(const CommanderGarrisonInfo& garrisonInfo) {
  NotBuilt("UpdatePlayerGarrisonInfo");
}
[[gnu::weak]] bool IsGarrisonByHeroId(std::int64_t heroId) {
  NotBuilt("IsGarrisonByHeroId");
  return {};
}
[[gnu::weak]] bool IsFriendShipActive(std::int64_t heroId) {
  NotBuilt("IsFriendShipActive");
  return {};
}

// ---- Cosmetics ----

[[gnu::weak]] void UpdatePlayerHeads(std::vector<Ref<CosmeticRecord>> list) { NotBuilt("UpdatePlayerHeads"); }
[[gnu::weak]] void UpdatePlayerFrames(std::vector<Ref<CosmeticRecord>> list) { NotBuilt("UpdatePlayerFrames"); }
[[gnu::weak]] void UpdatePlayerCastleSkins(std::vector<Ref<CosmeticRecord>> list) {
  NotBuilt("UpdatePlayerCastleSkins");
}
[[gnu::weak]] void UpdatePlayerNameBoardSkins(std::vector<Ref<CosmeticRecord>> list) {
  NotBuilt("UpdatePlayerNameBoardSkins");
}
[[gnu::weak]] void UpdatePlayerMarchSkins(std::vector<Ref<CosmeticRecord>> list) { NotBuilt("UpdatePlayerMarchSkins"); }
[[gnu::weak]] void UpdatePlayerHeadData(const Ref<CosmeticRecord>& record) { NotBuilt("UpdatePlayerHeadData"); }
[[gnu::weak]] void UpdatePlayerFrameData(const Ref<CosmeticRecord>& record) { NotBuilt("UpdatePlayerFrameData"); }
[[gnu::weak]] Ref<CosmeticRecord> GetPlayerHeadData(std::int64_t headId) {
  NotBuilt("GetPlayerHeadData");
  return {};
}
[[gnu::weak]] Ref<CosmeticRecord> GetPlayerFrameData(std::int64_t id) {
  NotBuilt("GetPlayerFrameData");
  return {};
}
[[gnu::weak]] Ref<CosmeticRecord> GetPlayerCastleSkinData(std::int64_t id) {
  NotBuilt("GetPlayerCastleSkinData");
  return {};
}
[[gnu::weak]] Ref<CosmeticRecord> GetPlayerNameBoardSkinData(std::int64_t id) {
  NotBuilt("GetPlayerNameBoardSkinData");
  return {};
}
[[gnu::weak]] Ref<CosmeticRecord> GetPlayerMarchSkinData(std::int64_t id) {
  NotBuilt("GetPlayerMarchSkinData");
  return {};
}
[[gnu::weak]] Ref<ConfigRow> GetMarchSkinById(std::int64_t skinId) {
  NotBuilt("GetMarchSkinById");
  return {};
}
[[gnu::weak]] int GetSkinTotalStar() {
  NotBuilt("GetSkinTotalStar");
  return {};
}
[[gnu::weak]] int GetHeadFrameTotalStar() {
  NotBuilt("GetHeadFrameTotalStar");
  return {};
}
[[gnu::weak]] int GetCastleSkinTotalStar() {
  NotBuilt("GetCastleSkinTotalStar");
  return {};
}
[[gnu::weak]] int GetNameBoardSkinTotalStar() {
  NotBuilt("GetNameBoardSkinTotalStar");
  return {};
}
[[gnu::weak]] int GetMarchSkinTotalStar() {
  NotBuilt("GetMarchSkinTotalStar");
  return {};
}
[[gnu::weak]] bool IsShowSkinRedPoint() {
  NotBuilt("IsShowSkinRedPoint");
  return {};
}
[[gnu::weak]] bool IsShowSkinPointByTab(int tab) {
  NotBuilt("IsShowSkinPointByTab");
  return {};
}
[[gnu::weak]] bool IsShowSkinPointByCfg(int tab, const Ref<ConfigRow>& row) {
  NotBuilt("IsShowSkinPointByCfg");
  return {};
}
[[gnu::weak]] void RequestHeadAndFrameList(std::function<void()> callback) {
  NotBuilt("RequestHeadAndFrameList", callback);
}
[[gnu::weak]] void RequestUseIcon(int iconType, std::int64_t cfgId) { NotBuilt("RequestUseIcon"); }
[[gnu::weak]] void RequestExchangeSkin(std::int64_t skinId, std::function<void()> callback) {
  NotBuilt("RequestExchangeSkin", callback);
}

// ---- Hero camps ----

[[gnu::weak]] void GetPlayerGarrisonHeroList(std::vector<Ref<HeroCampRecord>> list) {
  NotBuilt("GetPlayerGarrisonHeroList");
}
[[gnu::weak]] void UpdateAllHeroCampList() { NotBuilt("UpdateAllHeroCampList"); }
[[gnu::weak]] void UpdateGarrisonHeroListData() { NotBuilt("UpdateGarrisonHeroListData"); }
[[gnu::weak]] void UpdateGarrisonHeroDataByHeroId(std::int64_t heroId) { NotBuilt("UpdateGarrisonHeroDataByHeroId"); }
[[gnu::weak]] void UpdateGarrisonHeroData(std::int64_t bid, int type, std::int64_t heroId, bool needUpdate) {
  NotBuilt("UpdateGarrisonHeroData");
}
[[gnu::weak]] void RemoveGarrisonHero(std::int64_t heroId) { NotBuilt("RemoveGarrisonHero"); }
[[gnu::weak]] void RequestSaveCampFormation(std::int64_t buildId, int heroType, std::int64_t heroId) {
  NotBuilt("RequestSaveCampFormation");
}
[[gnu::weak]] CampHeroRecord GetGarrisonHeroData(std::int64_t heroId) {
  NotBuilt("GetGarrisonHeroData");
  return {};
}
[[gnu::weak]] int CheckHeroCampGarrisonState(std::int64_t buildId) {
  NotBuilt("CheckHeroCampGarrisonState");
  return {};
}
[[gnu::weak]] int CheckHeroIsGarrisonInCamp(std::int64_t heroId) {
  NotBuilt("CheckHeroIsGarrisonInCamp");
  return {};
}
[[gnu::weak]] bool CheckHeroCampHaveAttackHero(bool IsCheckWound) {
  NotBuilt("CheckHeroCampHaveAttackHero");
  return {};
}
[[gnu::weak]] bool CheckHeroHaveAttackHero2(bool IsCheckWound, const std::map<std::int64_t, std::int64_t>& heroes) {
  NotBuilt("CheckHeroHaveAttackHero2");
  return {};
}
[[gnu::weak]] bool CheckCampHeroIsWound(int emBattleType) {
  NotBuilt("CheckCampHeroIsWound");
  return {};
}
[[gnu::weak]] FreeCamp CheckGarrisonAttackIsFree() {
  NotBuilt("CheckGarrisonAttackIsFree");
  return {};
}
[[gnu::weak]] std::vector<CampEntry> GetAttackHeroList() {
  NotBuilt("GetAttackHeroList");
  return {};
}
[[gnu::weak]] std::vector<CampEntry> GetGarrisonDefenseList() {
  NotBuilt("GetGarrisonDefenseList");
  return {};
}
[[gnu::weak]] bool GetHasArmyByAttackBarracksId(std::int64_t buildId) {
  NotBuilt("GetHasArmyByAttackBarracksId");
  return {};
}
[[gnu::weak]] std::int64_t GetArmyNumByAttackBarracksId(std::int64_t buildId) {
  NotBuilt("GetArmyNumByAttackBarracksId");
  return {};
}
[[gnu::weak]] void RequestSetAttackBarracksArmyNum(std::int64_t bid, std::int64_t armyCount,
                                                   std::function<void()> callback) {
  NotBuilt("RequestSetAttackBarracksArmyNum", callback);
}

// ---- Items ----

[[gnu::weak]] std::int64_t GetItemNum(std::int64_t itemId) {
  NotBuilt("GetItemNum");
  return {};
}
[[gnu::weak]] Ref<ItemRecord> GetItemData(std::int64_t itemId) {
  NotBuilt("GetItemData");
  return {};
}
[[gnu::weak]] bool IsHasBuildingSpeedItem() {
  NotBuilt("IsHasBuildingSpeedItem");
  return {};
}
[[gnu::weak]] void ModifyItemNum(std::int64_t itemId, std::int64_t diff, bool isDispatchEvent) {
  NotBuilt("ModifyItemNum");
}
[[gnu::weak]] void UpdateOneItem(const Ref<ItemRecord>& record) { NotBuilt("UpdateOneItem"); }
[[gnu::weak]] void UpdatePlayerItems(std::vector<Ref<ItemRecord>> items, std::vector<Ref<CorpsItemRecord>> corpsItems) {
  NotBuilt("UpdatePlayerItems");
}
[[gnu::weak]] void AddOneCorpsItem(const Ref<CorpsItemRecord>& record) { NotBuilt("AddOneCorpsItem"); }
[[gnu::weak]] void DeleteOneCorpsItem(std::int64_t id) { NotBuilt("DeleteOneCorpsItem"); }
[[gnu::weak]] void RequestUseItem(std::int64_t itemId, std::int64_t useCount, const std::vector<int>& index,
                                  bool useDiamond, std::function<void()> callback) {
  NotBuilt("RequestUseItem", callback);
}
[[gnu::weak]] void RequestBuyItemByCfg(std::int64_t itemId, std::int64_t count, std::function<void()> callback) {
  NotBuilt("RequestBuyItemByCfg", callback);
}
[[gnu::weak]] void RequestExchangeReward(const std::string& cdKey, std::function<void()> callback) {
  NotBuilt("RequestExchangeReward", callback);
}

// ---- Heads and emblems ----

[[gnu::weak]] void UpdatePlayerHeadAndFrame(const Ref<Node>& headAnim, std::int64_t headId, std::int64_t frameId,
                                            const std::string& skinName, int nation) {
  NotBuilt("UpdatePlayerHeadAndFrame");
}
[[gnu::weak]] void UpdatePlayerHeadIcon(const Ref<Node>& headAnim, std::int64_t headId, const std::string& skinName,
                                        int nation) {
  NotBuilt("UpdatePlayerHeadIcon");
}
[[gnu::weak]] std::string GetDefaultCommanderHeadIcon(int nation) {
  NotBuilt("GetDefaultCommanderHeadIcon");
  return {};
}
[[gnu::weak]] void UpdateDefaultCommanderHeadIcon(const Ref<Node>& headIcon, int nation) {
  NotBuilt("UpdateDefaultCommanderHeadIcon");
}
[[gnu::weak]] void UpdateAllianceIconAndName(const Ref<Node>& allianceAnim, const Ref<Node>& allianceNameLabel,
                                             const AllianceEmblem& corpsInfo, bool notFixFontSize) {
  NotBuilt("UpdateAllianceIconAndName");
}

// ---- Roles and profiles ----

[[gnu::weak]] void RequestPlayerRoleList(std::function<void()> callback) {
  NotBuilt("RequestPlayerRoleList", callback);
}
[[gnu::weak]] bool CheckHaveRoleInZone(std::int64_t zoneId) {
  NotBuilt("CheckHaveRoleInZone");
  return {};
}
[[gnu::weak]] void RequestSwitchRole(std::int64_t roleId, std::function<void()> callback) {
  NotBuilt("RequestSwitchRole", callback);
}
[[gnu::weak]] void RequestNewRole(std::int64_t zoneId, std::function<void()> callback) {
  NotBuilt("RequestNewRole", callback);
}
[[gnu::weak]] void RequestSelfPlayerInfo(std::function<void()> callback) {
  NotBuilt("RequestSelfPlayerInfo", callback);
}
[[gnu::weak]] void OpenOtherPlayerInfoWindow(std::int64_t playerId) { NotBuilt("OpenOtherPlayerInfoWindow"); }
[[gnu::weak]] void RequestVisitOtherCity(std::int64_t playerId, std::optional<int> windowId,
                                         const std::string& skinName) {
  NotBuilt("RequestVisitOtherCity");
}
[[gnu::weak]] MilitaryRank GetPlayerRankData(double badgeNum) {
  NotBuilt("GetPlayerRankData");
  return {};
}

// ---- Pushes and errors ----

[[gnu::weak]] void PlayerPushHandler(int type, int msgId, std::string_view data, int state) {
  NotBuilt("PlayerPushHandler");
}
[[gnu::weak]] void IAPPushHandler(int type, int msgId, std::string_view data) { NotBuilt("IAPPushHandler"); }
[[gnu::weak]] void AddictionPushHandler(int type, int msgId, std::string_view data, int state) {
  NotBuilt("AddictionPushHandler");
}
[[gnu::weak]] void PlayerResponseErrorHandler(int msgType, int errorCode, const std::string& errorMsg) {
  NotBuilt("PlayerResponseErrorHandler");
}

// ---- Recruitment ----

[[gnu::weak]] void UpdatePlayerHeroesRecruitInfo(std::vector<Ref<RecruitPoolRecord>> list) {
  NotBuilt("UpdatePlayerHeroesRecruitInfo");
}
[[gnu::weak]] void UpdateRecruitInfo(const Ref<RecruitPoolRecord>& record) { NotBuilt("UpdateRecruitInfo"); }
[[gnu::weak]] Ref<RecruitPoolRecord> GetRecruitInfo(int poolId) {
  NotBuilt("GetRecruitInfo");
  return {};
}
[[gnu::weak]] Ref<RecruitPoolRecord> UpdateRecruitBuyNum(int poolId) {
  NotBuilt("UpdateRecruitBuyNum");
  return {};
}
[[gnu::weak]] void UpdateRecruitScore(const RecruitScoreRecord& record) { NotBuilt("UpdateRecruitScore"); }
[[gnu::weak]] bool IsShowFreeRecruitRedPoint(int poolId) {
  NotBuilt("IsShowFreeRecruitRedPoint");
  return {};
}
[[gnu::weak]] bool IsShowRecruitPageRedPoint(int poolId) {
  NotBuilt("IsShowRecruitPageRedPoint");
  return {};
}
[[gnu::weak]] bool IsShowHeroRecruitRedPoint() {
  NotBuilt("IsShowHeroRecruitRedPoint");
  return {};
}
[[gnu::weak]] bool IsShowTenRecruitRedPoint(int poolId) {
  NotBuilt("IsShowTenRecruitRedPoint");
  return {};
}
[[gnu::weak]] bool UpdateRecruitScoreIsRed() {
  NotBuilt("UpdateRecruitScoreIsRed");
  return {};
}
[[gnu::weak]] bool UpdateRecruitLimitIsRed() {
  NotBuilt("UpdateRecruitLimitIsRed");
  return {};
}
[[gnu::weak]] RecruitDrops GetSRecruitCfgs(int poolId) {
  NotBuilt("GetSRecruitCfgs");
  return {};
}
[[gnu::weak]] void UpdateSRecruitInfo(const std::vector<Ref<SRecruitRecord>>& list) { NotBuilt("UpdateSRecruitInfo"); }
[[gnu::weak]] Ref<SRecruitRecord> GetSRecruitInfo(int poolId) {
  NotBuilt("GetSRecruitInfo");
  return {};
}
[[gnu::weak]] bool GetSRecruitRed(int poolId) {
  NotBuilt("GetSRecruitRed");
  return {};
}
[[gnu::weak]] std::vector<Ref<ConfigRow>> GetSRecruitProgress(int poolId, int round) {
  NotBuilt("GetSRecruitProgress");
  return {};
}
[[gnu::weak]] std::vector<Ref<ConfigRow>> GetSRecruitCfgs2(int poolId) {
  NotBuilt("GetSRecruitCfgs2");
  return {};
}
[[gnu::weak]] std::vector<Ref<ConfigRow>> GetSRecruitHeroes(int poolId) {
  NotBuilt("GetSRecruitHeroes");
  return {};
}
[[gnu::weak]] bool GetSRecruitHeroConditionOpen(const Ref<ConfigRow>& row) {
  NotBuilt("GetSRecruitHeroConditionOpen");
  return {};
}
[[gnu::weak]] bool GetSRecruitHeroConditionClsoe(const Ref<ConfigRow>& row) {
  NotBuilt("GetSRecruitHeroConditionClsoe");
  return {};
}

// ---- Services ----

[[gnu::weak]] void OpenPayRebateWindow(bool isOpen, std::function<void()> yieldBack) {
  NotBuilt("OpenPayRebateWindow", yieldBack);
}
[[gnu::weak]] void OpenPayRebateReceiveWindow() { NotBuilt("OpenPayRebateReceiveWindow"); }
[[gnu::weak]] void OpenHorseRaceLampWindow() { NotBuilt("OpenHorseRaceLampWindow"); }
