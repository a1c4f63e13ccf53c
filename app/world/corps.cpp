/*
 * Sets up the sample world's alliances, answers requests about membership and notices, and looks
 * after the player's own alliance. Everything lives in sampleCorps, which BeginSampleCorps must
 * reset and fill before the rest is used. Each way into an alliance goes through Admit, which adds
 * the member, swaps in that alliance's affairs and then schedules the pushes that follow from it.
 * Records are shared by reference and brought up to date when somebody asks, so
 * DescribeSampleAlliance comes before a record is sent.
 */
#include "app/world/corps.h"

#include <algorithm>
#include <utility>

#include "app/world.h"
#include "app/world/items.h"
#include "app/world/mail.h"
#include "app/world/people.h"
#include "app/world/tasks.h"
#include "game/building/building_messages.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/mail/data_mail.h"
#include "game/player/cosmetics.h"
#include "host/config_table.h"
#include "host/console.h"
#include "host/enums.h"

SampleCorps sampleCorps;

namespace {

// He may have changed his name or looks, or gained levels.
void Describe(AllianceMemberRecord& member) {
  // Only what can be looked up from the person is refreshed. Title, contribution and last login
  // belong to the membership and stay as they are.
  const PlayerSimpleRecord person = DescribeSamplePerson(member.memberId);
  member.memberName = person.name;
  member.level = person.level;
  member.nation = person.nation;
  member.power = person.power;
  member.headIcon = person.headIcon;
  member.headFrame = person.headFrame;
}

Ref<AllianceMemberRecord> MakeMember(std::int64_t id, int title) {
  const auto member = MakeRef<AllianceMemberRecord>();
  member->memberId = id;
  member->title = title;
  Describe(*member);
  // A last login of 0 stands for a member who is online. For the others the last digit of the ID
  // spreads the values: 50103 was last there 15 hours ago and, below, has contributed 360.
  member->lastLoginTime = IsSamplePersonOnline(id) ? 0 : ServerMilliseconds() - id % 10 * 5 * kHour * kMs;
  member->contributionNum = 300 + id % 10 * 20;
  return member;
}

// Member IDs are the alliance's ID times 100 plus the index, so the nine members of 501 are 50100
// to 50108. Index 0 is the leader and must match ownerId below. From 100 members on, the IDs would
// run into those of the next alliance.
void AddAlliance(std::int64_t id, const std::string& name, int size, bool examine) {
  SampleAlliance& alliance = sampleCorps.alliances[id];
  for (int i = 0; i < size; ++i) {
    const int title =
        i == 0   ? CORPS_JOB_TYPE::leader
        : i == 1 ? CORPS_JOB_TYPE::assistant
        : i < 4  ? CORPS_JOB_TYPE::elite
                 : CORPS_JOB_TYPE::member;
    alliance.members.push_back(MakeMember(id * 100 + i, title));
  }
  const auto record = alliance.record = MakeRef<AllianceRecord>();
  record->id = id;
  record->name = name;
  record->notice = "Welcome to our alliance!";
  // The remainders give each alliance a fixed look of its own: 501 gets back 4, front 106 and
  // country 2.
  record->flagBack = id % 6 + 1;
  record->flagFront = 101 + id % 8;
  record->ownerId = id * 100;
  record->maxNum = 30;
  record->materialNum = 12'000;
  record->examine = examine;
  record->medalLimitIndex = examine ? 1 : 0;
  record->countryId = id % 5 + 1;
  record->zoneId = 1;
}

// A player who joins his first alliance gets a present.
void Welcome() {
  const Ref<ConfigRow> mail = TD.getTable("ct_mail").row(kFirstAllianceMail);
  if (!mail) return;
  Award award;
  AddSampleRewards(SplitItemRewards(mail->strValue("item_reward")), award);
  SendSampleMail(
      MailType::system, {.templateId = kFirstAllianceMail, .awardStatus = MailAwardStatus::waiting, .award = award});
}

// Another alliance has its own notices, calls for help and gifts; a new one has none.
void TakeUpAffairs(const AllianceRecord& alliance) {
  // Affairs stay loaded after he leaves, so returning to the same alliance needs no swap.
  if (sampleCorps.affairsOf == alliance.id) return;
  SampleCorpsAffairs& affairs = sampleCorps;
  // The exchange yields the old alliance's ID as the key and sets the new one in the same step. On
  // a change from 501 to 502, the current affairs are filed under 501, and then those of 502 are
  // taken out of the map if he was there before. The reference covers only the base part of
  // sampleCorps, so own, ownDonated and the alliances aren't moved.
  sampleCorps.otherAffairs[std::exchange(sampleCorps.affairsOf, alliance.id)] = std::move(affairs);
  const auto known = sampleCorps.otherAffairs.extract(alliance.id);
  affairs =
      known ? std::move(known.mapped()) : SampleCorpsAffairs{.donated = {.totalMaterialNum = alliance.materialNum}};
}

// What its tech adds to his city.
void TellBenefits() {
  constexpr int kShare = 1;
  if (GetSampleAllianceId() == 0) return;
  server.Push(AllianceBenefitPush{{{ENUM_BUFFER_TYPE::BUFFER_TYPE_GOLD_CREATE, kShare, 0.05},
                                   {ENUM_BUFFER_TYPE::BUFFER_TYPE_DEFINE_HP, kShare, 0.03}}});
}

// Gives nothing back, and changes nothing, when he already has an alliance or the ID is unknown.
// It doesn't look at examine or at his headquarters; that is left to the callers.
Ref<AllianceRecord> Admit(std::int64_t id, int title = CORPS_JOB_TYPE::member) {
  SampleAlliance* alliance = FindSampleAlliance(id);
  if (sampleCorps.own > 0 || !alliance) return {};
  const auto member = MakeMember(server.player.id.value_or(0), title);
  // MakeMember may have worked out an earlier login, but he is here now, and 0 says so.
  member->lastLoginTime = 0;
  member->contributionNum = 1'000;
  alliance->members.push_back(member);
  TakeUpAffairs(*alliance->record);
  // Both -1 and 0 mean no alliance, but only -1 means that he never had one, so the present comes
  // once. The title keeps it from the player who starts as assistant at login.
  if (std::exchange(sampleCorps.own, id) < 0 && title == CORPS_JOB_TYPE::member) Welcome();
  // Put off because Admit also runs while the login push is still being put together.
  server.After(0, [] {
    TellBenefits();
    TellSampleRallies();
    CountSampleTasks();
  });
  return DescribeSampleAlliance(*alliance);
}

// The first alliance that accepts everybody.
std::int64_t ChooseAlliance() {
  // The map is sorted by ID, so this is the open alliance with the lowest one. The 0 for none
  // leads FindSampleAlliance to nothing, and the callers then reply with an empty answer.
  for (const auto& [id, alliance] : sampleCorps.alliances) {
    if (!alliance.record->examine) return id;
  }
  return 0;
}

// Not every window that lets him join has asked for them.
void RequireHeadquarters() {
  const auto [isHighEnough, level] = CorpsBuildingIsCanRebuild();
  if (isHighEnough) return;
  host::Console(tr("loc_guild_create_tip_level_not_enough", {level}));
  throw LocalServer::Refused();
}

void ServeMembership() {
  server.On<CorpsInfoRequest>([](const CorpsInfoRequest& request) {
    CorpsInfoReply reply;
    if (const SampleAlliance* alliance = FindSampleAlliance(request.allianceId))
      reply.alliance = DescribeSampleAlliance(*alliance);
    const Ref<AllianceMemberRecord> player = FindOwnMember();
    if (player && request.allianceId == sampleCorps.own) reply.mine = CorpsMembership{player->title};
    return reply;
  });
  // Without a name, it lists all alliances but his own. With one, it finds any name that contains
  // the text, his own alliance included; case counts, so "Wolves" finds Iron Wolves and "wolves"
  // doesn't.
  const auto find = [](const std::string& name) {
    CorpsListReply reply;
    for (const auto& [id, alliance] : sampleCorps.alliances) {
      const bool isMeant = name.empty() ? id != sampleCorps.own : alliance.record->name.find(name) != name.npos;
      if (isMeant) reply.alliance.push_back(DescribeSampleAlliance(alliance));
    }
    return reply;
  };
  server.On<CorpsListRequest>([find](const CorpsListRequest&) { return find(""); });
  server.On<CorpsSearchRequest>([find](const CorpsSearchRequest& request) { return find(request.allianceName); });
  server.On<CorpsMembersRequest>([](const CorpsMembersRequest& request) {
    const SampleAlliance* alliance = FindSampleAlliance(request.allianceId);
    if (!alliance) return CorpsMembersReply();
    // Called for its effect: it refreshes the member records that the reply shares.
    DescribeSampleAlliance(*alliance);
    return CorpsMembersReply{alliance->members};
  });
  server.On<CorpsJoinRequest>([](const CorpsJoinRequest& request) {
    RequireHeadquarters();
    const std::int64_t id = request.allianceId == 0 ? ChooseAlliance() : request.allianceId;
    const SampleAlliance* alliance = FindSampleAlliance(id);
    // Joining directly works only where no approval is needed; for the others there is
    // CorpsApplyRequest.
    const bool isOpen = alliance && !alliance->record->examine;
    return CorpsJoinReply{isOpen ? Admit(id) : Ref<AllianceRecord>()};
  });
  // An alliance that accepts everybody admits him at once, another one a moment later.
  server.On<CorpsApplyRequest>([](const CorpsApplyRequest& request) {
    RequireHeadquarters();
    // He is a member from here on in both cases. Where approval is needed, only the news differs:
    // the reply says false, and the push brings the verdict with the alliance. If Admit gives
    // nothing, the reply is false and no push follows.
    const auto alliance = Admit(request.allianceId);
    const bool isOpen = alliance && !alliance->examine;
    if (alliance && !isOpen) server.Push(CorpsVerdictPush{true, alliance});
    return CorpsApplyReply{isOpen};
  });
  server.On<CorpsRecommendRequest>([](const CorpsRecommendRequest&) {
    const bool mayJoin = sampleCorps.own <= 0 && CorpsBuildingIsCanRebuild().first;
    const SampleAlliance* alliance = mayJoin ? FindSampleAlliance(ChooseAlliance()) : nullptr;
    return alliance ? CorpsRecommendReply{DescribeSampleAlliance(*alliance)} : CorpsRecommendReply();
  });
  server.On<CorpsRebuildRequest>([](const CorpsRebuildRequest&) {
    TRBBuilding* headquarters = FindHeadquarters();
    if (!headquarters) return CorpsRebuildReply();
    headquarters->jsonExtData = DescribeHeadquarters(kPlainHeadquarters, 0);
    return CorpsRebuildReply{*headquarters};
  });
}

void Publish(const std::string& text) {
  const auto notice = MakeRef<AllianceNoticeRecord>();
  // New notices go to the end with the last one's ID plus 1, so IDs rise along the list; after 1
  // and 2 comes 3.
  notice->id = sampleCorps.notices.empty() ? 1 : sampleCorps.notices.back()->id + 1;
  notice->sender.playerId = server.player.id.value_or(0);
  notice->sender.name = server.player.name.value_or("");
  notice->content = text;
  notice->createdAt = ServerMilliseconds();
  sampleCorps.notices.push_back(notice);
  server.Push(CorpsNoticePush{.announce = notice});
}

void ServeNotices() {
  for (const auto& [id, text] : {std::pair(1, "The legion war begins on Saturday. Be there!"),
                                 std::pair(2, "Please give your spare gold for the new headquarters.")}) {
    const auto notice = MakeRef<AllianceNoticeRecord>();
    notice->id = id;
    notice->sender.playerId = 50'100;
    notice->sender.name = NameSamplePlayer(50'100);
    notice->content = text;
    // Notice 1 is 40 hours old and notice 2 is 20, so the list runs from oldest to newest, as
    // Publish continues it.
    notice->createdAt = ServerMilliseconds() - (3 - id) * 20 * kHour * kMs;
    sampleCorps.notices.push_back(notice);
  }
  server.On<CorpsNoticeListRequest>([](const CorpsNoticeListRequest&) {
    return CorpsNoticeListReply{sampleCorps.notices, sampleCorps.unTopNotice, sampleCorps.readNotice};
  });
  // Each field that is set is carried out on its own, so one request can do several things, in
  // this order.
  server.On<CorpsOperationRequest>([](const CorpsOperationRequest& request) {
    if (request.untop) sampleCorps.unTopNotice = *request.untop;
    if (request.read) sampleCorps.readNotice = *request.read;
    if (request.send) Publish(*request.send);
    if (request.delete_) {
      std::erase_if(sampleCorps.notices, [&](const auto& notice) { return notice->id == *request.delete_; });
      server.Push(CorpsNoticePush{.delete_ = *request.delete_});
    }
  });
}

}  // namespace

// The reset must come first, since the rest adds to what is there. ServeNotices writes into the
// current affairs, which at this point are those of kIronWolves; its sender 50100 is that
// alliance's leader.
void BeginSampleCorps() {
  sampleCorps = {};
  AddAlliance(kIronWolves, "Iron Wolves", 9, false);
  AddAlliance(kNorthernGuard, "Northern Guard", 14, false);
  AddAlliance(kDesertEagles, "Desert Eagles", 22, true);
  for (const char* name : {"Old Foxes", "Storm", "Dawn"}) {
    // The new ID follows the highest so far, which gives these three 504, 505 and 506.
    AddAlliance(sampleCorps.alliances.rbegin()->first + 1, name, 5, true);
  }
  ServeMembership();
  ServeNotices();

  TRBBuilding headquarters;
  headquarters.id = 90;
  headquarters.modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ArmyGroup;
  headquarters.level = 2;
  headquarters.state = BUILDING_STATE::kBuildingState_Normal;
  headquarters.x = 465;
  headquarters.y = 162;
  headquarters.jsonExtData = DescribeHeadquarters(kPlainHeadquarters, 0);
  server.buildings.push_back(headquarters);

  InLoginPush<CorpsLoginPush>([] {
    // He has to join before the push is built, because it carries sampleCorps.own. Setting first
    // to 0 afterwards keeps a later login from putting him back into an alliance that he has left.
    if (sampleCorps.first > 0) Admit(sampleCorps.first, CORPS_JOB_TYPE::assistant);
    sampleCorps.first = 0;
    return CorpsLoginPush{CorpsLoginInfo{sampleCorps.own}};
  });
  AtSampleLogin(TellBenefits);
}

// Turns the -1 of a player who never had an alliance into 0, so callers have one value for none.
std::int64_t GetSampleAllianceId() { return std::max<std::int64_t>(sampleCorps.own, 0); }

// The pointer leads to the entry itself and stays good when other alliances are added, as a map
// doesn't move its entries.
SampleAlliance* FindSampleAlliance(std::int64_t id) {
  const auto found = sampleCorps.alliances.find(id);
  return found == sampleCorps.alliances.end() ? nullptr : &found->second;
}

AllianceSimpleRecord NameSampleAlliance(std::int64_t id) {
  const SampleAlliance* alliance = FindSampleAlliance(id);
  return alliance ? *GetSimpleAlliance(*DescribeSampleAlliance(*alliance)) : AllianceSimpleRecord{.alliId = id};
}

// The parameter is const, but the records behind its references are not: members and totals are
// updated in place. The result is the shared record, so a later call also changes what earlier
// callers still hold. The owner's fields come from the member whose ID is ownerId, and keep their
// old values if there is none.
Ref<AllianceRecord> DescribeSampleAlliance(const SampleAlliance& alliance) {
  AllianceRecord& record = *alliance.record;
  record.curNum = static_cast<int>(alliance.members.size());
  record.totalPower = 0;
  for (const auto& member : alliance.members) {
    Describe(*member);
    record.totalPower += member->power;
    if (member->memberId != record.ownerId) continue;
    record.ownerName = member->memberName;
    record.ownerLevel = member->level;
    record.ownerNation = member->nation;
    record.ownerPower = member->power;
    record.headIcon = member->headIcon;
    record.headFrame = member->headFrame;
  }
  return alliance.record;
}

Ref<AllianceRecord> JoinSampleAlliance(std::int64_t id) { return Admit(id); }

Ref<AllianceMemberRecord> FindOwnMember() {
  const SampleAlliance* own = FindSampleAlliance(sampleCorps.own);
  if (!own) return {};
  // For a player without an alliance, own is -1 or 0 and the search has already ended above.
  const auto member = std::ranges::find_if(own->members, [](const auto& entry) {
    return entry->memberId == server.player.id.value_or(0);
  });
  return member == own->members.end() ? Ref<AllianceMemberRecord>() : *member;
}

// Points to the entry in server.buildings, so what a caller changes through it is changed in the
// city.
TRBBuilding* FindHeadquarters() {
  constexpr std::int64_t kModel = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ArmyGroup;
  const auto found = std::ranges::find(server.buildings, kModel, &TRBBuilding::modelId);
  return found == server.buildings.end() ? nullptr : &*found;
}

// State 1 and shape 0 give {"armyGroupBuildingState":1,"armyGroupBuildingShapeType":0}. Both are
// numbers, so nothing needs escaping.
std::string DescribeHeadquarters(int state, int shape) {
  return "{\"armyGroupBuildingState\":" + std::to_string(state) +
         ",\"armyGroupBuildingShapeType\":" + std::to_string(shape) + "}";
}
