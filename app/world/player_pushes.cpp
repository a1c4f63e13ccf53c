// What the server tells the sample player at a login, his cosmetics, and the profiles of others.
#include "game/player/player_pushes.h"

#include <algorithm>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/city.h"
#include "app/world/equipment.h"
#include "app/world/items.h"
#include "app/world/people.h"
#include "game/air_command/data_air_command.h"
#include "game/battle/battle_units.h"
#include "game/building/building_messages.h"
#include "game/common/enums.h"
#include "game/common/stringutils.h"
#include "game/player/cosmetics.h"
#include "game/player/profile.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/platform.h"

// Builds the player's login push, keeps the cosmetics that he owns and wears, and answers requests
// for the profile of a person and for the list of roles. KeepCosmetics resets sampleCosmetics and
// sampleLooks and registers the handlers that change them; FindCosmetics leads from an icon type
// to the list that these handlers check. kPlayerPushes ties it together: it sets up the handlers,
// hands MakeLogin to the login push and adds three more pushes at a login.
CosmeticListReply sampleCosmetics;

namespace {

// In milliseconds. It is a whole multiple of a day, so zoneDay in MakeLogin steps up when
// serverTime passes such a multiple too.
constexpr std::int64_t kZoneOpened = 1'766'275'200'000;             // eleven days before the clocks begin
constexpr std::int64_t kRoleCreated = kZoneOpened + 9 * 3'600'000;  // the same morning

// There is one player to play: a role on another server is only listed.
std::vector<PlayerRoleRecord> createdRoles;

// Null for a type outside 0 to 4. The types are also the places in sampleLooks, so a result that
// isn't null means that the type may index that array.
std::vector<Ref<CosmeticRecord>>* FindCosmetics(int iconType) {
  switch (iconType) {
    case 0: return &sampleCosmetics.headIcons;
    case 1: return &sampleCosmetics.headFrames;
    case 2: return &sampleCosmetics.castleSkin;
    case 3: return &sampleCosmetics.nameSkin;
    case 4: return &sampleCosmetics.marchSkin;
    default: return nullptr;
  }
}

// The expiry is in seconds. The default of 0 stands for a cosmetic that lasts for ever, which is
// what the exchange of skins tests.
Ref<CosmeticRecord> Own(std::int64_t cfgId, std::int64_t expireAt = 0) {
  return MakeRef(CosmeticRecord{cfgId, expireAt});
}

PlayerLoginPush MakeLogin() {
  const TRBGamePlayer& player = server.player;
  PlayerLoginPush login;
  PlayerInfoRecord& info = login.playerInfo;
  // Fills the base part of the record. This has to come first, since the lines below read power
  // and serverId from it.
  static_cast<PlayerSimpleRecord&>(info) = DescribeSamplePlayer();
  // An established player once had 51,000: with 48,000 now the maximum stays at 51,000, with
  // 53,000 it is 53,000.
  info.maxPower = isSamplePlayerNew ? info.power : std::max<std::int64_t>(info.power, 51'000);
  info.zoneId = info.serverId;
  // The opening day is day 1. Eleven and a half days after kZoneOpened the division gives 11, and
  // the result is 12.
  info.zoneDay = static_cast<int>((host::clocks.serverTime - kZoneOpened) / (kDay * kMs)) + 1;
  info.createTime = kRoleCreated;
  info.townsNum = 9;
  info.ammo = *sampleMunition;
  info.tokenCoin = static_cast<double>(sampleTokenCoins);
  info.maxTokenCoin = 500;
  info.vipLv = GetSampleVipLevel();
  info.guideValue = player.guideValue.value_or(40);
  info.historyMaxRank = isSamplePlayerNew ? 0 : 3;
  info.historyMaxTier = isSamplePlayerNew ? 0 : 1;
  login.triggerGuides = {{TRIGGER_GUIDE::Elite_Component_Unlock, 1},
                         {TRIGGER_GUIDE::Ore_Unlock, 1},
                         {TRIGGER_GUIDE::Hero_Weapon_Unlock, 1}};
  return login;
}

void KeepCosmetics() {
  // The clock counts milliseconds and expireAt seconds, hence the division.
  const std::int64_t nextWeek = (host::clocks.serverTime + 7 * kDay * kMs) / 1000;
  // One look for each icon type from 0 to 4, in the order of FindCosmetics. The copy checks no
  // bounds, so the array must not grow longer than sampleLooks.
  std::ranges::copy(
      std::array{kDefaultHead, std::int64_t{10001}, kDefaultSkin, kDefaultSkin, kDefaultSkin}, sampleLooks);
  sampleCosmetics = {
      .headIcons = {Own(101), Own(102)},
      .headFrames = {Own(10000), Own(10001), Own(10002, nextWeek)},
      .castleSkin = {Own(10000), Own(10001)},
      .nameSkin = {Own(10000)},
      .marchSkin = {Own(10000)}};
  server.On<CosmeticListRequest>([](const CosmeticListRequest&) { return sampleCosmetics; });
  server.On<UseIconRequest>([](const UseIconRequest& request) {
    // Ownership is settled before sampleLooks is touched, which also keeps an unknown type from
    // being used as an index. What he doesn't own changes nothing and is answered with false.
    const auto* owned = FindCosmetics(request.type);
    const bool isOwned = owned && std::any_of(owned->begin(), owned->end(), [&](const auto& cosmetic) {
                           return cosmetic->cfgId == request.cfgId;
                         });
    if (isOwned) sampleLooks[request.type] = request.cfgId;
    return UseIconReply{isOwned};
  });
  server.On<ExchangeSkinRequest>([](const ExchangeSkinRequest& request) {
    const auto row = TD.getTable("ct_skin").row(request.skinId);
    auto* owned = row ? FindCosmetics(row->int32Value("type")) : nullptr;
    if (!owned) throw LocalServer::Refused();
    const auto held = std::ranges::find(*owned, row->intValue("skin"), [](const auto& skin) { return skin->cfgId; });
    // Only a skin held without expiry blocks the exchange. One that is held for a time may be
    // turned into a lasting one.
    const bool lasts = held != owned->end() && (*held)->expireAt == 0;
    // The order matters: for a skin that he has for ever, the items aren't even asked for, so a
    // refusal costs him nothing.
    if (lasts || !TakeSampleItems(SplitItemRewards(row->strValue("param")))) throw LocalServer::Refused();
    // The record with the expiry goes before the lasting one is added, so that the list has one
    // entry for this skin. The iterator must be used before push_back, which may invalidate it.
    if (held != owned->end()) owned->erase(held);
    owned->push_back(Own(row->intValue("skin")));
  });
}

void ShowOthers() {
  server.On<OtherPlayerInfoRequest>([](const OtherPlayerInfoRequest& request) {
    OtherPlayerInfoRecord player;
    static_cast<PlayerSimpleRecord&>(player) = DescribeSamplePerson(request.playerId);
    const bool isOwn = request.playerId == server.player.id;
    if (isOwn) player.chiefEquips = ListSampleChiefEquips();
    if (!isOwn) {  // his city, and what raises its stats, for a visit
      constexpr int kCastleSkin = 10001;
      // The result is the building at which the defending hero below is stationed.
      const std::int64_t camp = BuildSampleCity(player.playerId, player.baseLevel);
      player.defense = {{.bid = camp, .heroId = 1, .modelId = 3006, .level = 12, .stage = 1, .star = 2}};
      player.elite = MakeRef(BattleEliteRecord{.modelId = 510, .level = 2, .fightCount = 6});
      player.airCmd = MakeRef(AirCommandRecord{.chapterId = 2});
      player.curSkins.skins[SKIN_TYPE::CASTLE].cfgId = kCastleSkin;
      // The bonuses of the visited city go out before the profile is returned.
      server.Push(VisitedBuffPush{
          .nation = player.nation,
          .vipLv = 3,
          .alncBenefits = {{ENUM_BUFFER_TYPE::BUFFER_TYPE_DEFINE_HP, 1, 0.04}},
          .techEquipList = {{1, 5}, {4, 5}}});
    }
    return player;
  });
  createdRoles.clear();
  server.On<RoleListRequest>([](const RoleListRequest&) {
    RoleListReply reply{
        .role = createdRoles, .zone = {{.id = 1, .state = 1}, {.id = 2, .fresh = true, .state = 1}, {.id = 3}}};
    // The role being played is added at each reply and isn't kept in createdRoles, so the list
    // names it even when no other has been created.
    reply.role.push_back({.roleId = server.player.id.value_or(0), .serverId = DataLibrary.GetZoneID()});
    return reply;
  });
  server.On<ChangeRoleRequest>([](const ChangeRoleRequest& request) {
    // The number of the role follows from its zone: zone 2 gives role 1002. A request without a
    // zone creates nothing.
    if (request.zoneId) createdRoles.push_back({.roleId = 1000 + *request.zoneId, .serverId = *request.zoneId});
  });
}

const SampleWorldPart kPlayerPushes([] {
  KeepCosmetics();
  ShowOthers();
  InLoginPush<PlayerLoginPush>(MakeLogin);
  // The name is read when the login takes place and not at setup, so the marquee shows what the
  // record holds by then.
  AtSampleLogin([] {
    server.Push(PlayerSettingsPush{.openCrossRank = true});
    server.Push(PayRebatePush{.amount = 300});
    server.Push(MarqueePush{.broadId = 1, .param = {server.player.name.value_or("")}});
  });
});

}  // namespace
