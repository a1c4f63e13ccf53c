// What the members of the sample player's alliance do for each other.
#include "game/corps/corps_services.h"

#include <algorithm>
#include <utility>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/calendar.h"
#include "app/world/corps.h"
#include "app/world/items.h"
#include "app/world/maze.h"
#include "app/world/tasks.h"
#include "app/world/wars.h"
#include "game/activity/data_activity.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/items/items.h"
#include "game/player/resources.h"
#include "host/config_table.h"

namespace {

// Answers the requests for donations, tech, the headquarters' shape, gifts, red points and
// activities, on the state in sampleCorps. A donation raises the day's materials, which fill the
// boxes, and through AddSampleMaterials the total, from which Upgrade pays. Upgrades have no
// timer: EndUpgrades completes those that are due when the tech list is asked for, and OpenTechs
// then adds what has become possible. Gifts keep their claims as lines of text, which IsClaimed
// reads back. The day's counters, claimed boxes and used-up gifts are cleared in BeginDay.
constexpr std::int64_t kGift = 190140001;

std::int64_t PlayerId() { return server.player.id.value_or(0); }

// ---- Donations ----

double GetConst(int constKey) { return GetCorpsConstValue(constKey).value_or(0); }

// For the next donation of diamonds: its price, or what the donor gets for it.
double GetNextDiamondConst(int constKey) {
  const Ref<ConfigRow> row = TD.getTable("ct_corps_config").row(constKey);
  const std::vector<std::string> numbers = split(row ? row->strValue("value") : "", ",");
  // The cell holds one number for each donation, counted from 0, and the last one serves for those
  // beyond: from 10,20,50 the first takes 10 and the fifth 50. It has to be read before the
  // donation is counted.
  const auto next = static_cast<std::size_t>(sampleCorps.ownDonated.seniorDonate);
  return ToNumber(numbers[std::min(next, numbers.size() - 1)]).value_or(0);
}

CorpsDonateReply Donate(const CorpsDonateRequest& request) {
  const bool isGold = request.donateType == CorpsDonateRequest::kGold;
  int& count = isGold ? sampleCorps.ownDonated.ordinaryDonate : sampleCorps.ownDonated.seniorDonate;
  const double limit = GetConst(isGold ? CORPS_CONST_KEY::donate_gold_max : CORPS_CONST_KEY::donate_diamond_max);
  const double price =
      isGold ? GetConst(CORPS_CONST_KEY::donate_gold_cost) : GetNextDiamondConst(CORPS_CONST_KEY::donate_diamond_cost);
  const int paidWith = isGold ? RESOURCE_CODE::GOLD : RESOURCE_CODE::LISTED_DIAMOND;
  // The limit is tested first, so a donation beyond it takes nothing from the player.
  if (count >= limit || !TakeSampleResource(paidWith, price, request.useDiamond)) {
    throw LocalServer::Refused();
  }
  // Read before the count goes up, or a donor of diamonds would get the number meant for the next
  // donation.
  const double contribution =
      isGold ? GetConst(CORPS_CONST_KEY::donate_gold_get_personal_score)
             : GetNextDiamondConst(CORPS_CONST_KEY::donate_diamond_get_personal_score);
  AllianceDonateRecord& all = sampleCorps.donated;
  // Also before the count goes up: the player adds to the day's donors with his first donation of
  // either kind.
  if (sampleCorps.ownDonated.ordinaryDonate + sampleCorps.ownDonated.seniorDonate == 0) ++all.memberCount;
  ++count;
  NoteSampleDeed(SampleDeed::donate);
  CorpsDonateReply reply;
  // Each third donation of diamonds in a day counts double, for the donor and the alliance: a
  // score of 100 becomes 200.
  if (!isGold && count % 3 == 0) reply.critical = 2;
  const auto gain = static_cast<std::int64_t>(
      GetConst(isGold ? CORPS_CONST_KEY::donate_gold_get_score : CORPS_CONST_KEY::donate_diamond_get_score) *
      reply.critical.value_or(1));
  if (const auto own = FindOwnMember()) {
    own->contributionNum += static_cast<std::int64_t>(contribution * reply.critical.value_or(1));
  }
  all.todayMaterialNum += gain;
  AddSampleMaterials(gain);
  reply.allianceDonate = all;
  reply.memberDonate = sampleCorps.ownDonated;
  return reply;
}

// A box that was claimed no longer counts as full. At 1'400 materials a box for 1'000 is full, one
// for 2'000 is not.
bool IsFull(const ConfigRow& box) {
  return sampleCorps.donated.todayMaterialNum >= box.intValue("res") &&
         !Holds(sampleCorps.ownDonated.rewardId, box.intValue("id"));
}

int CountFullBoxes() {
  return static_cast<int>(
      std::ranges::count_if(TD.getTable("ct_corps_donate").m_rows, [](const auto& box) { return IsFull(*box); }));
}

CorpsDonateBoxReply ClaimBox(std::int64_t boxId) {
  const Ref<ConfigRow> box = TD.getTable("ct_corps_donate").row(boxId);
  auto& claimed = sampleCorps.ownDonated.rewardId;
  // An unknown, unfilled or already claimed box gives an empty reply. A claim is noted in
  // rewardId, which is what stops a second one.
  if (!box || !IsFull(*box)) return {};
  claimed.push_back(boxId);
  return {GiveSampleRewards(SplitItemRewards(box->strValue("reward"))), {boxId}};
}

// ---- Tech ----

Ref<AllianceTechRecord> FindTech(std::int64_t id) {
  // Empty for a tech that hasn't opened yet. The record is shared, so callers change the one in
  // the list.
  const auto tech = std::ranges::find_if(sampleCorps.techs, [&](const auto& entry) { return entry->techId == id; });
  return tech == sampleCorps.techs.end() ? Ref<AllianceTechRecord>() : *tech;
}

// Whether the alliance has reached the level of a tech that this row describes.
bool IsReached(std::int64_t techRow) {
  // A row's ID is the tech's plus the level: 10102 belongs to tech 10100 at level 2.
  const Ref<AllianceTechRecord> tech = FindTech(techRow / 100 * 100);
  const Ref<ConfigRow> row = TD.getTable("ct_corps_tech").row(techRow);
  return tech && row && tech->level >= row->intValue("level");
}

// A tech opens as soon as the ones before it are advanced enough.
void OpenTechs() {
  // The row of level 0 stands for the tech as a whole, and its ID is the techId.
  for (const auto& row : TD.getTable("ct_corps_tech").rowsInt("level", 0)) {
    const std::int64_t id = row->intValue("id");
    const std::vector<std::string> needs = split(row->strValue("preid"), "|");
    const bool isOpen = std::ranges::all_of(needs, [](const std::string& need) {
      const std::int64_t techRow = ToWholeNumber(need).value_or(0);
      // A need of 0, or one that isn't a number, asks for nothing.
      return techRow <= 0 || IsReached(techRow);
    });
    if (isOpen && !FindTech(id)) {
      sampleCorps.techs.push_back(MakeRef(AllianceTechRecord{.techId = id}));
    }
  }
}

// Each member has one vote. It moves to this tech, or is withdrawn from it.
CorpsTechVoteReply Vote(std::int64_t id) {
  const Ref<AllianceTechRecord> chosen = FindTech(id);
  if (!chosen) return {};
  // Noted first, because the loop takes his vote from the chosen tech too.
  const bool isTakenBack = Holds(chosen->memberIds, PlayerId());
  CorpsTechVoteReply reply;
  for (const auto& tech : sampleCorps.techs) {
    // The reply lists a tech that lost the vote, and the chosen one once, after the loop. A move
    // from 10100 to 10200 names both; a second vote for 10200 withdraws it and names it alone.
    if (std::erase(tech->memberIds, PlayerId()) > 0 && tech != chosen) reply.tech.push_back(tech);
  }
  if (!isTakenBack) chosen->memberIds.push_back(PlayerId());
  reply.tech.push_back(chosen);
  return reply;
}

CorpsTechUpgradeReply Upgrade(std::int64_t id) {
  const Ref<AllianceTechRecord> tech = FindTech(id);
  // At level 2 tech 10100 goes on to row 10103. At the highest level there is no such row, and
  // next stays empty.
  const Ref<ConfigRow> next = tech ? TD.getTable("ct_corps_tech").row(id + tech->level + 1) : Ref<ConfigRow>();
  // One upgrade runs at a time. Its end time stays set until EndUpgrades clears it.
  const bool isBusy =
      std::ranges::any_of(sampleCorps.techs, [](const auto& entry) { return entry->techUpEndTime > 0; });
  if (!next || isBusy || sampleCorps.donated.totalMaterialNum < next->intValue("cost_goods")) return {tech};
  AddSampleMaterials(-next->intValue("cost_goods"));
  // The table has seconds, techUpEndTime milliseconds: 600 becomes 600'000.
  tech->techUpEndTime = ServerMilliseconds() + next->intValue("time") * 1000;
  tech->memberIds.clear();
  return {tech};
}

void EndUpgrades() {
  for (const auto& tech : sampleCorps.techs) {
    if (tech->techUpEndTime == 0 || tech->techUpEndTime > ServerMilliseconds()) continue;
    tech->techUpEndTime = 0;
    ++tech->level;
  }
}

// ---- Donations, tech, the headquarters ----

void ServeWorks() {
  sampleCorps.donated = {.totalMaterialNum = 12'000, .todayMaterialNum = 1'400, .memberCount = 4};
  sampleCorps.ownDonated = {};
  server.On<CorpsDonateInfoRequest>([](const CorpsDonateInfoRequest&) {
    return CorpsDonateInfoReply{sampleCorps.donated, sampleCorps.ownDonated};
  });
  server.On<CorpsDonateRequest>(Donate);
  server.On<CorpsDonateBoxRequest>([](const CorpsDonateBoxRequest& request) { return ClaimBox(request.boxId); });
  server.On<CorpsTechVoteRequest>([](const CorpsTechVoteRequest& request) { return Vote(request.techId); });
  server.On<CorpsTechUpgradeRequest>([](const CorpsTechUpgradeRequest& request) { return Upgrade(request.techId); });
  for (const auto& [id, level, votes] : {std::tuple(10100, 2, 3), std::tuple(10200, 1, 1), std::tuple(20100, 1, 0)}) {
    const auto tech = MakeRef(AllianceTechRecord{.techId = id, .level = level});
    for (int i = 0; i < votes; ++i) tech->memberIds.push_back(50'102 + i);
    sampleCorps.techs.push_back(tech);
  }
  server.On<CorpsTechListRequest>([](const CorpsTechListRequest& request) {
    // In this order, as a level completed just now may open further techs.
    EndUpgrades();
    OpenTechs();
    return request.allianceId == sampleCorps.own ? CorpsTechListReply{sampleCorps.techs} : CorpsTechListReply();
  });
  server.On<CorpsShapeRequest>([](const CorpsShapeRequest& request) {
    TRBBuilding* headquarters = FindHeadquarters();
    if (!headquarters) return CorpsShapeReply();
    const Ref<AllianceMemberRecord> own = FindOwnMember();
    // A price that isn't known counts as 0; someone without a member record pays nothing.
    if (own) own->contributionNum -= GetCropsBuildCost(request.shapeType, headquarters->level.value_or(0)).value_or(0);
    headquarters->jsonExtData =
        DescribeHeadquarters(request.shapeType == 1 ? kHeadquartersWithTurret : kPlainHeadquarters, request.shapeType);
    return CorpsShapeReply{*headquarters};
  });
}

// ---- Gifts ----

Ref<AllianceGiftRecord> HandOut(std::int64_t sender, const std::string& name, std::int64_t corpsItemId) {
  const auto gift = MakeRef<AllianceGiftRecord>();
  // IDs go on counting, so a gift that was removed doesn't hand its number to a later one.
  gift->giftId = ++sampleCorps.lastGift;
  gift->isSend = true;
  gift->itemId = kGift;
  gift->senderId = sender;
  gift->corpsItemId = corpsItemId;
  gift->providerName = name;
  gift->expireTime = ServerMilliseconds() + 365 * kDay * kMs;  // it waits until the player has claimed it
  sampleCorps.gifts.push_back(gift);
  return gift;
}

bool IsClaimed(const AllianceGiftRecord& gift, std::int64_t playerId) {
  // The comma closes the number, so player 501 isn't taken for 50102.
  return std::ranges::any_of(gift.logs, [start = std::to_string(playerId) + ","](const std::string& log) {
    return log.starts_with(start);
  });
}

CorpsGiftClaimReply Claim(std::int64_t giftId) {
  const auto gift = std::ranges::find_if(sampleCorps.gifts, [&](const auto& entry) { return entry->giftId == giftId; });
  if (gift == sampleCorps.gifts.end()) return {};
  const Ref<ConfigRow> item = TD.getTable("ct_item").row((*gift)->itemId);
  // item_para2 is how many players can claim the gift, with one line in logs for each. The
  // player's own limit for the day comes on top.
  const bool isFree = item && std::ssize((*gift)->logs) < item->intValue("item_para2") &&
                      sampleCorps.claimedToday < GetConst(CORPS_CONST_KEY::receive_gift_num_everyday);
  if (!isFree || IsClaimed(**gift, PlayerId())) return {.gift = *gift};
  // Equal shares, in whole numbers: 100 for 30 players gives 3 each. The test above has made sure
  // that the divisor isn't 0.
  const std::int64_t diamonds = item->intValue("item_para1") / item->intValue("item_para2");
  (*gift)->logs.push_back(std::to_string(PlayerId()) + "," + server.player.name.value_or("") + "," +
                          std::to_string(ServerMilliseconds()) + "," + std::to_string(diamonds));
  ++sampleCorps.claimedToday;
  return {.gift = *gift, .isSuccess = true, .award = GiveSampleDiamonds(diamonds)};
}

// The applicants whom the player may accept.
int CountApplications() {
  const auto own = FindOwnMember();
  return own && own->title <= CORPS_JOB_TYPE::assistant ? static_cast<int>(sampleCorps.applications.size()) : 0;
}

int CountCallsForHelp() {
  return static_cast<int>(std::ranges::count_if(sampleCorps.helps, [](const auto& help) {
    return help->sender.senderId != server.player.id;
  }));
}

void ServeGifts() {
  const auto gift = HandOut(50'100, NameSamplePlayer(50'100), 7);
  for (const std::int64_t id : {50'102, 50'104}) {
    // The same form as in Claim: player, name, time, diamonds.
    gift->logs.push_back(std::to_string(id) + "," + NameSamplePlayer(id) + ",0,5");
  }
  server.On<CorpsGiftListRequest>([](const CorpsGiftListRequest&) { return CorpsGiftListReply{sampleCorps.gifts}; });
  server.On<CorpsGiftClaimRequest>([](const CorpsGiftClaimRequest& request) { return Claim(request.giftId); });
  server.On<CorpsGiftSendRequest>([](const CorpsGiftSendRequest& request) {
    const auto isMeant = [&](const CorpsItemRecord& gift) {
      return gift.id == request.id && gift.expireTime > ServerMilliseconds();
    };
    // Erasing is both the test and the payment. Without an alliance it isn't reached, so the item
    // is kept.
    if (GetSampleAllianceId() == 0 || std::erase_if(sampleCorpsItems, isMeant) == 0) throw LocalServer::Refused();
    server.Push(CorpsGiftPush{HandOut(PlayerId(), server.player.name.value_or(""), request.id)});
  });
  server.On<CorpsRedPointRequest>([](const CorpsRedPointRequest&) {
    CorpsRedPointReply reply;
    // Gold donations left out of twenty, plus the boxes to claim: after 6 donations and with 2
    // full boxes, 16.
    const int donations = std::max(20 - sampleCorps.ownDonated.ordinaryDonate, 0) + CountFullBoxes();
    reply.redPoints = {{CORPS_RED_POINT_TYPE::help, CountCallsForHelp()},
                       {CORPS_RED_POINT_TYPE::donate, donations},
                       {CORPS_RED_POINT_TYPE::apply, CountApplications()}};
    for (const auto& gift : sampleCorps.gifts) {
      if (!IsClaimed(*gift, PlayerId())) reply.alliGiftIds.push_back(gift->giftId);
    }
    reply.alncGiftClaim = sampleCorps.claimedToday;
    return reply;
  });
}

// ---- A new day ----

void BeginDay() {
  const auto begin = [](SampleCorpsAffairs& affairs) {
    // The total stays, as it is what upgrades are paid from.
    affairs.donated.todayMaterialNum = affairs.donated.memberCount = 0;
  };
  begin(sampleCorps);
  for (auto& [alliance, affairs] : sampleCorps.otherAffairs) begin(affairs);
  // Clears the claimed boxes too, so they can be filled and claimed anew.
  sampleCorps.ownDonated = {};
  sampleCorps.claimedToday = 0;
  // The game can't be told that a gift has gone. So each waits for the player, and the next one comes after that.
  std::erase_if(sampleCorps.gifts, [&](const auto& gift) { return IsClaimed(*gift, PlayerId()); });
  if (!sampleCorps.gifts.empty()) return;
  const SampleAlliance* own = FindSampleAlliance(sampleCorps.own);
  // Takes the first member for the leader. When that is the player, nobody sends him a gift.
  if (!own || own->members[0]->memberId == PlayerId()) return;
  const AllianceMemberRecord& leader = *own->members[0];
  server.Push(CorpsGiftPush{HandOut(leader.memberId, leader.memberName, 7)});
}

// ---- Activities ----

// Begins this many hours after the player first heard of the activities.
Ref<AllianceActivityRecord> Open(std::int64_t id, double hours) {
  std::int64_t& since = sampleCorps.activitiesSince;
  // The first call sets the starting point and later ones reuse it, so the times don't move
  // between requests. With -20 hours an activity began 20 hours before that point.
  if (since == 0) since = ServerMilliseconds();
  const auto activity = MakeRef<AllianceActivityRecord>();
  activity->id = id;
  activity->openTiming = ServerTiming{since + static_cast<std::int64_t>(hours * kHour * kMs), 48 * 3600};
  return activity;
}

CorpsActivityReply ListActivities(int type) {
  CorpsActivityReply reply;
  if (!FindSampleAlliance(sampleCorps.own)) return reply;
  // For activities that depend on an event being held. The war and the maze below are listed
  // without this test.
  const auto listEvent = [&reply](std::int64_t event, const Ref<AllianceActivityRecord>& activity) {
    if (IsSampleActivityHeld(event)) reply.activities.push_back(activity);
  };
  if (type != 1) {
    const auto artillery = Open(CORPS_ACTIVITY_TYPE::eventArtillery, -1);
    artillery->mapBoss1 = DescribeSampleActivity(SampleActivity::kArtillery)->mapBoss1;
    listEvent(SampleActivity::kArtillery, artillery);
    const auto invasion = Open(CORPS_ACTIVITY_TYPE::invade, -3);
    invasion->invasion = DescribeSampleActivity(SampleActivity::kInvasion)->slgInvasion;
    listEvent(SampleActivity::kInvasion, invasion);
    const auto battlefield = Open(CORPS_ACTIVITY_TYPE::northBattlefield, -2);
    battlefield->mapBoss2 = DescribeSampleActivity(SampleActivity::kNorthernBattlefield)->mapBoss2;
    listEvent(SampleActivity::kNorthernBattlefield, battlefield);
    return reply;
  }
  const auto war = Open(CORPS_ACTIVITY_TYPE::corpsBattle, -20);
  war->avaWar = MakeRef<AvaWarState>(DescribeSampleLegionWar());
  reply.activities.push_back(war);
  const auto maze = Open(CORPS_ACTIVITY_TYPE::maze, -2);
  maze->alliMaze = MakeRef<MazeState>(DescribeSampleMaze());
  reply.activities.push_back(maze);
  const auto scrum = Open(CORPS_ACTIVITY_TYPE::corpsBattle4, -1);
  scrum->scrumWar = MakeRef<ScrumWarActivityRecord>(DescribeSampleScrumWar());
  listEvent(SampleActivity::kScrumWar, scrum);
  const auto cards = Open(CORPS_ACTIVITY_TYPE::tableWar, -0.5);
  cards->tableWar = MakeRef<TableWarActivityRecord>(DescribeSampleTableWar());
  listEvent(SampleActivity::kTableWar, cards);
  return reply;
}

const SampleWorldPart kCorpsServices([] {
  ServeWorks();
  ServeGifts();
  // since is kept from one run to the next, hence mutable, and starts at the time of this
  // registration.
  EachSampleDay([since = ServerMilliseconds()]() mutable {
    // The members come as often as before.
    const std::int64_t passed = ServerMilliseconds() - std::exchange(since, ServerMilliseconds());
    for (const auto& [id, alliance] : sampleCorps.alliances) {
      // Someone last seen an hour ago is so again a day later. 0 means online and has to stay 0.
      for (const auto& member : alliance.members) member->lastLoginTime += member->lastLoginTime > 0 ? passed : 0;
    }
    BeginDay();
  });
  server.On<CorpsActivityRequest>([](const CorpsActivityRequest& request) { return ListActivities(request.type); });
});

}  // namespace

void AddSampleMaterials(std::int64_t count) {
  const SampleAlliance* own = FindSampleAlliance(sampleCorps.own);
  if (!own) return;
  // Keeps the two totals equal. A negative count spends: 12'000 and -500 leave 11'500.
  own->record->materialNum = sampleCorps.donated.totalMaterialNum += count;
}
