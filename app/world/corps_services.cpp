// What the members of the sample player's alliance do for each other.
#include "game/corps/corps_services.h"

#include <algorithm>

#include "app/world.h"
#include "app/world/corps.h"
#include "game/corps/corps_messages.h"
#include "game/corps/enums.h"
#include "game/items/award.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/enums.h"

namespace {

constexpr std::int64_t kHour = 3'600'000;  // ms
constexpr std::int64_t kGift = 190140001;

std::int64_t Now() { return host::clocks.serverTime; }
std::int64_t PlayerId(const LocalServer& server) { return server.player.id.value_or(0); }

// ---- Help ----

void AskForHelp(std::int64_t id, std::int64_t sender, const std::string& type, std::int64_t model, int level) {
  const auto help = MakeRef<AllianceHelpRecord>();
  help->helpId = id;
  help->sender = {.senderId = sender, .name = "Commander " + std::to_string(sender), .nation = 1, .level = 15};
  help->sender.headIcon.cfgId = kDefaultHead;
  help->sender.headFrame.cfgId = kDefaultSkin;
  help->helped = {50'104, 50'105};
  help->helpCount = 2;
  help->helpType = type;
  help->helpModel = model;
  help->tgtLvl = level;
  help->createTime = Now() - id * kHour;
  sampleCorps.helps.push_back(help);
}

void ServeHelp(LocalServer& server) {
  AskForHelp(1, 50'102, "ALLIANCE_HELP_BUILDING", ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Radar, 4);
  AskForHelp(2, 50'103, "ALLIANCE_HELP_BUILDING", ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base, 9);
  server.On<CorpsHelpRequest>([](const CorpsHelpRequest&) { return CorpsHelpReply{sampleCorps.helps}; });
  server.On<CorpsHelpAllRequest>([&server](const CorpsHelpAllRequest&) {
    std::erase_if(sampleCorps.helps, [&](const auto& help) { return help->sender.senderId != PlayerId(server); });
    return EmptyReply{};
  });
}

// ---- Donations, tech, the headquarters ----

void ServeWorks(LocalServer& server) {
  sampleCorps.donated = {.totalMaterialNum = 12'000, .todayMaterialNum = 1'400, .memberCount = 4};
  sampleCorps.ownDonated = {.ordinaryDonate = 18};
  server.On<CorpsDonateInfoRequest>([](const CorpsDonateInfoRequest&) {
    return CorpsDonateInfoReply{sampleCorps.donated, sampleCorps.ownDonated};
  });
  for (const auto& [id, level, votes] : {std::tuple(10100, 2, 3), std::tuple(10200, 1, 1), std::tuple(20100, 1, 0)}) {
    const auto tech = MakeRef<AllianceTechRecord>(AllianceTechRecord{.techId = id, .level = level});
    for (int i = 0; i < votes; ++i) tech->memberIds.push_back(50'102 + i);
    sampleCorps.techs.push_back(tech);
  }
  server.On<CorpsTechListRequest>([](const CorpsTechListRequest& request) {
    return request.allianceId == sampleCorps.own ? CorpsTechListReply{sampleCorps.techs} : CorpsTechListReply();
  });
  server.On<CorpsShapeRequest>([&server](const CorpsShapeRequest& request) {
    constexpr int kWithTurret = 3, kStanding = 2;
    TRBBuilding* headquarters = FindHeadquarters(server);
    if (!headquarters) return CorpsShapeReply();
    const Ref<AllianceMemberRecord> own = FindOwnMember();
    if (own) own->contributionNum -= GetCropsBuildCost(request.shapeType, headquarters->level.value_or(0)).value_or(0);
    headquarters->jsonExtData =
        DescribeHeadquarters(request.shapeType == 1 ? kWithTurret : kStanding, request.shapeType);
    return CorpsShapeReply{*headquarters};
  });
}

// ---- Gifts ----

Ref<AllianceGiftRecord> HandOut(std::int64_t sender, const std::string& name, std::int64_t corpsItemId) {
  const auto gift = MakeRef<AllianceGiftRecord>();
  gift->giftId = std::ssize(sampleCorps.gifts) + 1;
  gift->isSend = true;
  gift->itemId = kGift;
  gift->senderId = sender;
  gift->corpsItemId = corpsItemId;
  gift->providerName = name;
  gift->expireTime = Now() + 24 * kHour;
  sampleCorps.gifts.push_back(gift);
  return gift;
}

bool IsClaimed(const AllianceGiftRecord& gift, std::int64_t playerId) {
  return std::ranges::any_of(
      gift.logs, [start = std::to_string(playerId) + ","](const std::string& log) { return log.starts_with(start); });
}

CorpsGiftClaimReply Claim(LocalServer& server, std::int64_t giftId) {
  const auto gift = std::ranges::find_if(sampleCorps.gifts, [&](const auto& entry) { return entry->giftId == giftId; });
  if (gift == sampleCorps.gifts.end()) return {};
  const Ref<ConfigRow> item = TD.getTable("ct_item").row((*gift)->itemId);
  const bool isFree = item && std::ssize((*gift)->logs) < item->intValue("item_para2");
  if (!isFree || IsClaimed(**gift, PlayerId(server))) return {.gift = *gift};
  const std::int64_t diamonds = item->intValue("item_para1") / item->intValue("item_para2");
  (*gift)->logs.push_back(std::to_string(PlayerId(server)) + "," + server.player.name.value_or("") + "," +
                          std::to_string(Now()) + "," + std::to_string(diamonds));
  server.player.diamond = server.player.diamond.value_or(0) + static_cast<double>(diamonds);
  ++sampleCorps.claimedToday;
  return {.gift = *gift,
          .isSuccess = true,
          .award = MakeRef<Award>(Award{.resources = {{TRBResourceType::DIAMOND, diamonds}}})};
}

void ServeGifts(LocalServer& server) {
  HandOut(50'100, "Commander 50100", 7)->logs = {"50102,Commander 50102,0,5", "50104,Commander 50104,0,5"};
  server.On<CorpsGiftListRequest>([](const CorpsGiftListRequest&) { return CorpsGiftListReply{sampleCorps.gifts}; });
  server.On<CorpsGiftClaimRequest>(
      [&server](const CorpsGiftClaimRequest& request) { return Claim(server, request.giftId); });
  server.On<CorpsGiftSendRequest>([&server](const CorpsGiftSendRequest& request) {
    server.Push(CorpsGiftPush{HandOut(PlayerId(server), server.player.name.value_or(""), request.id)});
    return EmptyReply{};
  });
  server.On<CorpsRedPointRequest>([&server](const CorpsRedPointRequest&) {
    CorpsRedPointReply reply;
    const int donations = std::max(20 - sampleCorps.ownDonated.ordinaryDonate, 0);
    reply.redPoints = {{CORPS_RED_POINT_TYPE::help, static_cast<int>(sampleCorps.helps.size())},
                       {CORPS_RED_POINT_TYPE::donate, donations},
                       {CORPS_RED_POINT_TYPE::apply, static_cast<int>(sampleCorps.applications.size())}};
    for (const auto& gift : sampleCorps.gifts) {
      if (!IsClaimed(*gift, PlayerId(server))) reply.alliGiftIds.push_back(gift->giftId);
    }
    reply.alncGiftClaim = sampleCorps.claimedToday;
    return reply;
  });
}

// ---- Activities ----

Ref<AllianceActivityRecord> Open(std::int64_t id, std::int64_t hours) {
  const auto activity = MakeRef<AllianceActivityRecord>();
  activity->id = id;
  activity->openTiming = ServerTiming{.startTime = Now() + hours * kHour, .duration = 48 * 3600};
  return activity;
}

CorpsActivityReply ListActivities(int type) {
  if (type != 1) {
    const auto artillery = Open(CORPS_ACTIVITY_TYPE::eventArtillery, -1);
    artillery->mapBoss1 = MakeRef<MapBoss1Record>(MapBoss1Record{.energy = 5, .remain = 3});
    return {{artillery}};
  }
  const auto war = Open(CORPS_ACTIVITY_TYPE::corpsBattle, -20);
  war->avaWar = MakeRef<AvaWarState>(AvaWarState{.state = 2});
  const auto maze = Open(CORPS_ACTIVITY_TYPE::maze, -2);
  maze->alliMaze = MakeRef<MazeState>(MazeState{.state = "RUNNING", .moveValue = 60, .atkValue = 20});
  maze->alliMaze->moveLastCd = Now() / 1000;
  const auto cards = Open(CORPS_ACTIVITY_TYPE::tableWar, 30);
  cards->tableWar = MakeRef<TableWarActivityRecord>();
  return {{war, maze, cards}};
}

const SampleWorldPart kCorpsServices([](LocalServer& server) {
  ServeHelp(server);
  ServeWorks(server);
  ServeGifts(server);
  server.On<CorpsActivityRequest>([](const CorpsActivityRequest& request) { return ListActivities(request.type); });
});

}  // namespace
