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
  // services.cpp books its awards through this function, both for the rating and for the
  // pre-registration.
  NotBuilt("HandleRewardData");
}
[[gnu::weak]] std::vector<RewardEntry> convertRewardData(const Ref<Award>& award) {
  NotBuilt("convertRewardData");
  // An empty list, so a loop over the entries simply does nothing.
  return {};
}

// ---- Commanders ----

[[gnu::weak]] void UpdatePlayerHeroes(std::vector<Ref<CommanderRecord>> list) { NotBuilt("UpdatePlayerHeroes"); }
[[gnu::weak]] Ref<CommanderRecord> GetHeroData(std::int64_t heroId) {
  NotBuilt("GetHeroData");
  // An empty Ref, so callers have to test it before they read the commander.
  return {};
}
[[gnu::weak]] void UpdateHeroData(const Ref<CommanderRecord>& record) { NotBuilt("UpdateHeroData"); }
[[gnu::weak]] int GetHudCommanderRedPoint() {
  NotBuilt("GetHudCommanderRedPoint");
  // Zero, which means no red point.
  return {};
}
[[gnu::weak]] void UpdatePlayerGarrisonInfo(const CommanderGarrisonInfo& garrisonInfo) {
  NotBuilt("UpdatePlayerGarrisonInfo");
}
[[gnu::weak]] bool IsGarrisonByHeroId(std::int64_t heroId) {
  NotBuilt("IsGarrisonByHeroId");
  // The empty braces give false for a bool.
  return {};
}
[[gnu::weak]] bool IsFriendShipActive(std::int64_t heroId) {
  NotBuilt("IsFriendShipActive");
  return {};
}

// ---- Hero camps ----

[[gnu::weak]] void GetPlayerGarrisonHeroList(std::vector<Ref<HeroCampRecord>> list) {
  NotBuilt("GetPlayerGarrisonHeroList");
}
[[gnu::weak]] void UpdateAllHeroCampList() { NotBuilt("UpdateAllHeroCampList"); }
[[gnu::weak]] void UpdateGarrisonHeroListData() { NotBuilt("UpdateGarrisonHeroListData"); }
[[gnu::weak]] void UpdateGarrisonHeroDataByHeroId(std::int64_t heroId) { NotBuilt("UpdateGarrisonHeroDataByHeroId"); }
// All four parameter types are part of the linked name. A real definition with, say, a 64-bit
// `type` would be another overload, and calls would still end up here.
[[gnu::weak]] void UpdateGarrisonHeroData(std::int64_t bid, int type, std::int64_t heroId, bool needUpdate) {
  NotBuilt("UpdateGarrisonHeroData");
}
[[gnu::weak]] void RemoveGarrisonHero(std::int64_t heroId) { NotBuilt("RemoveGarrisonHero"); }
[[gnu::weak]] void RequestSaveCampFormation(std::int64_t buildId, int heroType, std::int64_t heroId) {
  NotBuilt("RequestSaveCampFormation");
}
[[gnu::weak]] CampHeroRecord GetGarrisonHeroData(std::int64_t heroId) {
  NotBuilt("GetGarrisonHeroData");
  // Returned by value, so this is a record with default fields and not a null; callers can't test
  // it like a Ref.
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
// False here says only that nothing was looked up, not that the camps were checked.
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
  // A default FreeCamp by value, which again can't be tested for null.
  return {};
}
[[gnu::weak]] std::vector<CampEntry> GetAttackHeroList() {
  NotBuilt("GetAttackHeroList");
  // Callers get a list of their own, empty here, and may change it freely.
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
  // Zero goes with the false of GetHasArmyByAttackBarracksId, so the two answers agree.
  return {};
}
[[gnu::weak]] void RequestSetAttackBarracksArmyNum(std::int64_t bid, std::int64_t armyCount,
                                                   std::function<void()> callback) {
  // The callback is handed to NotBuilt along with the name, so it isn't dropped silently. The
  // other functions here that take a callback do the same.
  NotBuilt("RequestSetAttackBarracksArmyNum", callback);
}

// ---- Items ----

[[gnu::weak]] std::int64_t GetItemNum(std::int64_t itemId) {
  NotBuilt("GetItemNum");
  // Zero, so a test for enough items fails instead of letting a purchase or use go ahead.
  return {};
}
[[gnu::weak]] Ref<ItemRecord> GetItemData(std::int64_t itemId) {
  NotBuilt("GetItemData");
  // Null, in line with the count of 0 above.
  return {};
}
[[gnu::weak]] bool IsHasBuildingSpeedItem() {
  NotBuilt("IsHasBuildingSpeedItem");
  return {};
}
[[gnu::weak]] void ModifyItemNum(std::int64_t itemId, std::int64_t diff, bool isDispatchEvent) {
  // No count changes, and no event is posted from here whatever isDispatchEvent says.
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
  // Neither items nor diamonds are spent here; of the arguments only the callback is passed on.
  NotBuilt("RequestUseItem", callback);
}
[[gnu::weak]] void RequestBuyItemByCfg(std::int64_t itemId, std::int64_t count, std::function<void()> callback) {
  NotBuilt("RequestBuyItemByCfg", callback);
}
[[gnu::weak]] void RequestExchangeReward(const std::string& cdKey, std::function<void()> callback) {
  NotBuilt("RequestExchangeReward", callback);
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
  // Unlike most update functions here this one has a result, so its callers must be ready for a
  // null.
  return {};
}
[[gnu::weak]] void UpdateRecruitScore(const RecruitScoreRecord& record) { NotBuilt("UpdateRecruitScore"); }
[[gnu::weak]] bool IsShowFreeRecruitRedPoint(int poolId) {
  NotBuilt("IsShowFreeRecruitRedPoint");
  // The red point tests of recruitment return false, so none of them lights up a mark.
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
  // A default RecruitDrops by value. The return type isn't part of the linked name of a plain
  // function, so a real definition that differs only in it would link without an error and break
  // its callers.
  return {};
}
[[gnu::weak]] void UpdateSRecruitInfo(const std::vector<Ref<SRecruitRecord>>& list) { NotBuilt("UpdateSRecruitInfo"); }
[[gnu::weak]] Ref<SRecruitRecord> GetSRecruitInfo(int poolId) {
  NotBuilt("GetSRecruitInfo");
  // Null, as for a pool that isn't known.
  return {};
}
[[gnu::weak]] bool GetSRecruitRed(int poolId) {
  NotBuilt("GetSRecruitRed");
  return {};
}
[[gnu::weak]] std::vector<Ref<ConfigRow>> GetSRecruitProgress(int poolId, int round) {
  NotBuilt("GetSRecruitProgress");
  // An empty vector; callers that take the first or last row must test for that.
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
  // This and the function below both return false, so a row counts as neither open nor closed.
  // Callers mustn't take one for the opposite of the other.
  return {};
}
[[gnu::weak]] bool GetSRecruitHeroConditionClsoe(const Ref<ConfigRow>& row) {
  // The spelling has to stay the same in the header, here and in the real definition, because the
  // linker pairs them by the exact name.
  NotBuilt("GetSRecruitHeroConditionClsoe");
  return {};
}
