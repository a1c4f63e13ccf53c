// The sample player's mail: some of it holds rewards, and a player without an alliance is invited to one.
#include "app/world/mail.h"

#include <algorithm>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "app/world.h"
#include "app/world/corps.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/people.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/corps/data_corps.h"
#include "game/mail/mail_messages.h"
#include "game/mail/mail_texts.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/event.h"

namespace {

// Keeps the sample player's mail in memory, one list per type, and answers the game's requests
// about it. The first load writes the starting mails; each load trims the lists it returns and
// sends copies. Operations then change the held mails themselves and gather claimed rewards into
// one award, which goes out with the reply. Other parts of the world deliver through the functions
// at the end, which store a mail and push it at once. Lists are in order of delivery, and trimming
// relies on that.
std::map<int, std::vector<MailRecord>> mailbox;  // by type
// IDs run across all types and start at 1. Zero therefore means that no mail was stored yet, which
// is how the load handler knows to write the first ones.
std::int64_t lastId = 0;
bool isInvited = false;

// A reward waits for 30 days; then its mail goes. A box that is too full loses its oldest mails, but no waiting reward.
// The game can't be told that a mail has gone, so they go when it loads them.
void MakeRoom(std::vector<MailRecord>& mails) {
  constexpr std::int64_t kPatience = 30 * kDay * kMs;
  constexpr std::ptrdiff_t kMost = 100;
  std::erase_if(mails, [](const MailRecord& mail) {
    return mail.awardStatus == MailAwardStatus::waiting && mail.createTime + kPatience <= host::clocks.serverTime;
  });
  // Signed on purpose: 103 mails give 3 to drop, while 40 give -60 and nothing goes.
  std::ptrdiff_t tooMany = std::ssize(mails) - kMost;
  std::erase_if(mails, [&](const MailRecord& mail) {
    // The count falls only for mails without a waiting reward, as && stops before it for the
    // others. With 103 mails of which the first two wait, the third to the fifth go. If nearly all
    // wait, the list stays above the limit. The count is captured by reference, so copies of the
    // predicate share it.
    return mail.awardStatus != MailAwardStatus::waiting && tooMany-- > 0;
  });
}

// Overwrites any ID and time the mail came with. The reference returned points into the list, so
// it holds only until that list next grows or shrinks.
const MailRecord& Keep(int mailType, MailRecord mail, std::int64_t hoursAgo = 0) {
  mail.mailId = ++lastId;
  mail.createTime = host::clocks.serverTime - hoursAgo * kHour * kMs;
  return mailbox[mailType].emplace_back(std::move(mail));
}

// The mail waiting for the player at his first login.
void WriteMails() {
  Keep(MailType::system, {.templateId = 1, .param = {server.player.name.value_or("")}}, 90);
  Keep(MailType::system,
       {.templateId = 2,
        .awardStatus = MailAwardStatus::waiting,
        .award = {.items = {{110120001, 3}}, .resources = {{TRBResourceType::DIAMOND, 20}}},
        .param = {"40"}},
       20);
  Keep(MailType::system,
       {.templateId = 100,
        .awardStatus = MailAwardStatus::waiting,
        .award = {.items = {{120120001, 2}}},
        .linkUrl = "https://example.com/opinion"},
       3);
  // Without an alliance the first mails end here, and the alliance list stays empty until
  // something is delivered to it.
  if (sampleCorps.own <= 0) return;
  Keep(MailType::alliance,
       {.templateId = 20,
        .param = {"We attack on Saturday. Keep your troops at home until then!"},
        .title = {NameSamplePlayer(50'100)}},
       8);
  Keep(MailType::alliance, {.templateId = 60, .param = {"50103", NameSamplePlayer(50'103), "a scout"}}, 30);
  Keep(MailType::alliance, {.templateId = 61, .param = {"10100", "1"}}, 40);
  MailRecord invasion{.templateId = 80, .invasion = MakeRef<MailInvasionRecord>()};
  for (const std::int64_t id : {50'102, 50'103}) {
    invasion.invasion->players.push_back(MakeRef<PlayerSimpleRecord>(DescribeSamplePerson(id)));
    // The score comes from the last digit of the ID: 50'102 gets 600 and 50'103 gets 900.
    invasion.invasion->score[id] = 300 * (id % 10);
  }
  Keep(MailType::alliance, std::move(invasion), 50);
}

// A player who never had an alliance, as soon as he may join one.
void Invite() {
  // A negative value means never in an alliance, so 0 doesn't qualify. The exchange stands last
  // because it sets the flag: earlier, a building upgrade that came too soon would use up the only
  // invitation.
  if (sampleCorps.own >= 0 || !CorpsBuildingIsCanRebuild().first || std::exchange(isInvited, true)) return;
  const AllianceRecord& alliance = *sampleCorps.alliances.at(kNorthernGuard).record;
  SendSampleMail(
      MailType::alliance,
      {.templateId = 77,
       .param = {alliance.name},
       .title = {alliance.name},
       .alliRecommend = GetSimpleAlliance(alliance)});
}

void Read(MailRecord& mail) {
  // Changes unread mails only, so an invitation that was accepted or refused keeps its answer.
  if (mail.status == MailStatus::unread) mail.status = MailStatus::read;
}

// Reads the mail, and takes its reward into the award.
void Claim(MailRecord& mail, Award& award) {
  Read(mail);
  if (mail.awardStatus != MailAwardStatus::waiting) return;
  // Marked before the goods are copied; a second claim stops at the check above and brings
  // nothing.
  mail.awardStatus = MailAwardStatus::claimed;
  award.items.insert(award.items.end(), mail.award.items.begin(), mail.award.items.end());
  award.resources.insert(award.resources.end(), mail.award.resources.begin(), mail.award.resources.end());
  for (const auto& hero : mail.award.heroes) award.heroes.push_back(AddSampleHero(hero->modelId, hero->star));
}

OptMailReply Operate(std::vector<MailRecord>& mails, const OptMailRequest& request) {
  Award award;
  // A request without an ID looks for 0, which no mail has, so it finds nothing. Most operations
  // then do nothing and still reply.
  const auto mail = std::ranges::find(mails, request.mailId.value_or(0), &MailRecord::mailId);
  const bool isFound = mail != mails.end();
  switch (request.optType) {
    case MailOperation::read:
      if (isFound) Read(*mail);
      break;
    case MailOperation::claimAll:
      for (MailRecord& held : mails) {
        // A player's letter stays unread here, unless it is claimed with the rest, since Claim
        // reads it too.
        if (!IsPlayerLetter(held)) Read(held);
        if (IsClaimedWithAll(held)) Claim(held, award);
      }
      break;
    case MailOperation::remove:
      // Removes the mail even if its reward still waits, unlike removeRead below.
      if (isFound) mails.erase(mail);
      break;
    case MailOperation::removeRead:
      std::erase_if(mails, [](const MailRecord& held) {
        return held.status == MailStatus::read && held.awardStatus != MailAwardStatus::waiting;
      });
      break;
    case MailOperation::claim:
      if (isFound && !WaitsForLink(*mail)) Claim(*mail, award);
      break;
    case MailOperation::linkOpened:
      if (isFound) mail->linkUrlClicked = true;
      break;
    case MailOperation::answer:
      if (!isFound || !mail->alliRecommend) break;
      // The first answer counts, even if the player never heard that it arrived.
      if (mail->status == MailStatus::accepted || mail->status == MailStatus::refused) throw LocalServer::Refused();
      // Checked before the status changes, so the invitation stays open for a later answer.
      if (request.accepted.value_or(false) && GetSampleAllianceId() > 0) throw LocalServer::Refused();
      // A request that doesn't say counts as a refusal.
      mail->status = request.accepted.value_or(false) ? MailStatus::accepted : MailStatus::refused;
      if (mail->status == MailStatus::accepted) JoinSampleAlliance(mail->alliRecommend->alliId);
      break;
    default: break;
  }
  return {GiveSampleAward(std::move(award))};
}

const SampleWorldPart kMail([] {
  mailbox.clear();
  lastId = 0;
  isInvited = false;
  EventManager.Listen(EVENT_TYPE::e_event_building_upgrade_complete, [](const Event&) { Invite(); });
  server.On<MailLoadRequest>([](const MailLoadRequest& request) {
    if (lastId == 0) WriteMails();
    MailLoadReply reply;
    // By reference, so that MakeRoom trims the stored list and not a copy.
    for (auto& [type, mails] : mailbox) {
      if (request.mailType != MailType::all && request.mailType != type) continue;
      MakeRoom(mails);
      MailListRecord& list = reply.mailList.emplace_back(MailListRecord{.mailType = type});
      for (const MailRecord& mail : mails) list.mails.push_back(MakeRef<MailRecord>(mail));
    }
    return reply;
  });
  server.On<OptMailRequest>([](const OptMailRequest& request) { return Operate(mailbox[request.mailType], request); });
});

}  // namespace

Ref<MailRecord> FindSampleMail(int mailType, std::int64_t mailId) {
  // Looking up a type that has no list yet adds an empty one.
  const auto mail = std::ranges::find(mailbox[mailType], mailId, &MailRecord::mailId);
  return mail == mailbox[mailType].end() ? Ref<MailRecord>() : MakeRef<MailRecord>(*mail);
}

void SendSampleMail(int mailType, MailRecord mail) {
  // Pushes the stored mail, not the argument, because only the stored one has its ID and time.
  const MailRecord& sent = Keep(mailType, std::move(mail));
  server.Push(MailPush{MailListRecord{mailType, {MakeRef<MailRecord>(sent)}}});
}

void MailSampleNews(int templateId, std::vector<std::string> param, const std::string& reward) {
  MailRecord mail{.templateId = templateId, .param = std::move(param)};
  AddSampleRewards(SplitItemRewards(reward), mail.award);
  // Without goods the mail stays a plain one: there is nothing to claim, and trimming may drop it.
  if (mail.award.HasGoods()) mail.awardStatus = MailAwardStatus::waiting;
  SendSampleMail(MailType::system, std::move(mail));
}

void MailSampleLeftovers(int templateId, std::int64_t of, const std::function<void()>& claim) {
  MailRecord mail{.templateId = templateId,
                  .awardStatus = MailAwardStatus::waiting,
                  .award = CollectSampleAwards(claim),
                  .param = {ToText(of)}};
  if (mail.award.HasGoods()) SendSampleMail(MailType::system, std::move(mail));
}

void MailSamplePlace(const std::string& mode, const std::string& ranking, std::int64_t place,
                     const std::vector<Ref<ConfigRow>>& rewards) {
  constexpr std::int64_t kPlace = 94;
  for (const auto& reward : rewards) {
    const auto places = SplitNumberArray(reward->strValue("rank"));
    const auto held = static_cast<double>(place);
    // The first and last numbers bound the places, both included: with 4 and 10, place 7 fits and
    // 11 doesn't. A single number is a range of one place. The loop goes on after a match, so each
    // fitting row sends its own mail.
    if (places.empty() || held < places.front() || held > places.back()) continue;
    MailRecord mail{.templateId = kPlace,
                    .awardStatus = MailAwardStatus::waiting,
                    .param = {ranking, std::to_string(place)},
                    .title = {mode}};
    for (const char* column : {"item_reward", "res_reward"}) {
      AddSampleRewards(SplitItemRewards(reward->strValue(column)), mail.award);
    }
    SendSampleMail(MailType::system, std::move(mail));
  }
}
