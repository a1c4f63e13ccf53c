// The sample player's mail: some of it holds rewards, and whoever has no alliance is invited to one.
#include <algorithm>
#include <map>
#include <memory>
#include <utility>
#include <vector>

#include "app/world.h"
#include "app/world/corps.h"
#include "app/world/items.h"
#include "game/mail/mail_messages.h"
#include "host/clock.h"

namespace {

constexpr std::int64_t kHour = 3'600'000;  // ms
constexpr std::int64_t kInvitation = 5;

using Mailbox = std::map<int, std::vector<MailRecord>>;  // by type

Mailbox WriteMails(const std::string& playerName) {
  const std::int64_t now = host::clocks.serverTime;
  const Award gift{.items = {{110120001, 3}}, .resources = {{TRBResourceType::DIAMOND, 20}}};
  const Award thanks{.items = {{120120001, 2}}};
  Mailbox mailbox;
  mailbox[MailType::system] = {
      {.mailId = 1, .templateId = 1, .param = {playerName}, .createTime = now - 90 * kHour},
      {.mailId = 2,
       .templateId = 2,
       .awardStatus = MailAwardStatus::waiting,
       .award = gift,
       .param = {"40"},
       .createTime = now - 20 * kHour},
      {.mailId = 3,
       .templateId = 100,
       .awardStatus = MailAwardStatus::waiting,
       .award = thanks,
       .createTime = now - 3 * kHour,
       .linkUrl = "https://example.com/opinion"},
  };
  mailbox[MailType::alliance] = {{.mailId = 4,
                                  .templateId = 20,
                                  .param = {"We attack on Saturday. Keep your troops at home until then!"},
                                  .title = {"Commander 50100"},
                                  .createTime = now - 8 * kHour}};
  return mailbox;
}

MailRecord Invite() {
  const AllianceRecord& alliance = *sampleCorps.alliances.at(502).record;
  return {.mailId = kInvitation,
          .templateId = 77,
          .param = {alliance.name},
          .title = {alliance.name},
          .createTime = host::clocks.serverTime,
          .alliRecommend = GetSimpleAlliance(alliance)};
}

// Reads the mail, and takes its reward into the award.
void Claim(MailRecord& mail, Award& award) {
  if (mail.status == MailStatus::unread) mail.status = MailStatus::read;
  if (mail.awardStatus != MailAwardStatus::waiting || (!mail.linkUrl.empty() && !mail.linkUrlClicked)) return;
  mail.awardStatus = MailAwardStatus::claimed;
  award.items.insert(award.items.end(), mail.award.items.begin(), mail.award.items.end());
  award.resources.insert(award.resources.end(), mail.award.resources.begin(), mail.award.resources.end());
}

OptMailReply Operate(LocalServer& server, std::vector<MailRecord>& mails, const OptMailRequest& request) {
  constexpr std::int64_t kLetter = 20;
  const auto award = MakeRef<Award>();
  const auto mail = std::ranges::find(mails, request.mailId.value_or(0), &MailRecord::mailId);
  const bool isFound = mail != mails.end();
  switch (request.optType) {
    case MailOperation::read:
      if (isFound && mail->status == MailStatus::unread) mail->status = MailStatus::read;
      break;
    case MailOperation::claimAll:
      for (MailRecord& held : mails) {
        if (held.templateId != kLetter) Claim(held, *award);
      }
      break;
    case MailOperation::remove:
      if (isFound) mails.erase(mail);
      break;
    case MailOperation::removeRead:
      std::erase_if(mails, [](const MailRecord& held) {
        return held.status == MailStatus::read && held.awardStatus != MailAwardStatus::waiting;
      });
      break;
    case MailOperation::claim:
      if (isFound) Claim(*mail, *award);
      break;
    case MailOperation::linkOpened:
      if (isFound) mail->linkUrlClicked = true;
      break;
    case MailOperation::answer:
      if (!isFound || !mail->alliRecommend) break;
      mail->status = request.accepted.value_or(false) ? MailStatus::accepted : MailStatus::refused;
      if (mail->status == MailStatus::accepted) JoinSampleAlliance(server.player, mail->alliRecommend->alliId);
      break;
    default: break;
  }
  GrantSampleAward(server, *award);
  return {award};
}

const SampleWorldPart kMail([](LocalServer& server) {
  const auto mailbox = std::make_shared<Mailbox>();
  server.On<MailLoadRequest>([mailbox, &server, isInvited = false](const MailLoadRequest& request) mutable {
    if (mailbox->empty()) *mailbox = WriteMails(server.player.name.value_or(""));
    if (sampleCorps.own <= 0 && !std::exchange(isInvited, true)) (*mailbox)[MailType::alliance].push_back(Invite());
    MailLoadReply reply;
    for (const auto& [type, mails] : *mailbox) {
      if (request.mailType != MailType::all && request.mailType != type) continue;
      MailListRecord& list = reply.mailList.emplace_back(MailListRecord{.mailType = type});
      for (const MailRecord& mail : mails) list.mails.push_back(MakeRef<MailRecord>(mail));
    }
    return reply;
  });
  server.On<OptMailRequest>([mailbox, &server](const OptMailRequest& request) {
    return Operate(server, (*mailbox)[request.mailType], request);
  });
});

}  // namespace
