/*
 * Holds the player's mails by type in gMailData and applies loads, pushes and answered operations
 * to them. Arriving records pass through TransFormStatus before they are stored, so code that
 * reads an award here sees resource codes. Status changes go through ChangeMails, which finds the
 * mails and posts the events, while the function passed to it decides what changes. The counts and
 * the claim-all list are worked out from the stored statuses on each call, so no totals have to be
 * kept in step.
 */
#include "game/mail/data_mail.h"

#include <algorithm>

#include "game/building/data_city_layout.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/mail/mail_texts.h"

MailData gMailData;

namespace {

// A mail already read still counts while its reward waits, so the red dot stays until it is
// claimed.
bool IsOpen(const Ref<MailRecord>& mail) {
  return mail->status == MailStatus::unread || mail->awardStatus == MailAwardStatus::waiting;
}

int CountMails(int mailType, bool (*counts)(const Ref<MailRecord>& mail)) {
  const auto found = gMailData.mailDataCache.find(mailType);
  if (found == gMailData.mailDataCache.end()) return 0;
  return static_cast<int>(std::ranges::count_if(found->second, counts));
}

void TellChange() {
  PostEvent(EVENT_TYPE::e_event_type_mail_update);
  PostEvent(EVENT_TYPE::e_event_mail_data_modify);
}

// Runs the function on the mail, or on all mails of the type, and posts the events.
template <class Function> void ChangeMails(int mailType, std::optional<std::int64_t> mailId, Function change) {
  const auto found = gMailData.mailDataCache.find(mailType);
  if (found != gMailData.mailDataCache.end()) {
    for (const auto& mail : found->second) {
      if (mailId && mail->mailId != *mailId) continue;
      change(*mail);
      if (mailId) break;
    }
  }
  // The events go out even when the type or the mail isn't held.
  TellChange();
}

}  // namespace

void ClearMailData() { gMailData = {}; }

// ---- Questions ----

int GetMailRedDotNum(int mailType) { return CountMails(mailType, IsOpen); }

int GetMailRewardNum(int mailType) {
  return CountMails(mailType, [](const Ref<MailRecord>& mail) {
    return mail->awardStatus == MailAwardStatus::waiting;
  });
}

bool WaitsForLink(const MailRecord& mail) { return !mail.linkUrl.empty() && !mail.linkUrlClicked; }

bool IsClaimedWithAll(const MailRecord& mail) {
  if (IsPlayerLetter(mail)) return false;
  // A mail of the link kind counts only after its link was opened; one without a URL never does.
  return GetMailKind(mail) != MailKind::rewardWithLink || (!mail.linkUrl.empty() && mail.linkUrlClicked);
}

// Once UpdateMailState has marked these rewards as claimed, they are no longer found here, so a
// caller who wants to show them asks before. Equal resource types from several mails stay separate
// entries.
std::vector<AwardResource> GetClaimAllResources(int mailType) {
  std::vector<AwardResource> resources;
  const auto found = gMailData.mailDataCache.find(mailType);
  if (found == gMailData.mailDataCache.end()) return resources;
  for (const auto& mail : found->second) {
    if (mail->awardStatus != MailAwardStatus::waiting || !IsClaimedWithAll(*mail)) continue;
    resources.insert(resources.end(), mail->award.resources.begin(), mail->award.resources.end());
  }
  return resources;
}

bool CheckMailIconShow() {
  if (IsCityLayoutScene()) return false;
  return std::ranges::any_of(gMailData.mailDataCache, [](const auto& mails) {
    return GetMailRedDotNum(mails.first) > 0;
  });
}

// ---- Changes ----

void TransFormStatus(MailRecord& mail) {
  // Overwrites the type in place, so a second run on the same record would convert a converted
  // code.
  for (AwardResource& resource : mail.award.resources) resource.type = ChangeServerResEnumToPropId(resource.type);
}

void InitMailListData(const std::vector<MailListRecord>& mailList) {
  if (mailList.empty()) return;
  gMailData.mailDataCache.clear();
  for (const auto& [mailType, mails] : mailList) {
    for (const auto& mail : mails) TransFormStatus(*mail);
    gMailData.mailDataCache[mailType] = mails;
  }
  PostEvent(EVENT_TYPE::e_event_mail_data_modify);
}

void UpdateMailList(const MailListRecord& newMailData) {
  const auto& [mailType, newMails] = newMailData;
  if (newMails.empty()) return;
  // Until the load has been answered they are dropped, because it brings them as well.
  if (gMailData.isLoaded || gMailData.mailDataCache.contains(mailType)) {
    std::vector<Ref<MailRecord>>& mails = gMailData.mailDataCache[mailType];
    for (const auto& mail : newMails) {
      TransFormStatus(*mail);
      const auto held = std::ranges::find_if(mails, [&](const auto& entry) { return entry->mailId == mail->mailId; });
      if (held == mails.end()) {
        mails.push_back(mail);
      } else {
        *held = mail;
      }
    }
  }
  PostEvent(EVENT_TYPE::e_event_mail_data_modify);
}

void UpdateMailState(int mailType, std::optional<std::int64_t> mailId, int readState, std::optional<int> rewardState) {
  ChangeMails(mailType, mailId, [&](MailRecord& mail) {
    if (!mailId && IsPlayerLetter(mail)) return;  // each is opened by itself
    // An answered recommendation stays answered.
    if (mail.status == MailStatus::unread) mail.status = readState;
    // A claim-all also marks as read the mails whose reward it has to leave waiting, such as one
    // with an unopened link.
    if (rewardState && (mailId || IsClaimedWithAll(mail))) mail.awardStatus = *rewardState;
  });
}

void UpdateMailLinkClickState(int mailType, std::int64_t mailId, bool clicked) {
  // Once true, the flag stays true, whatever a later call passes.
  ChangeMails(mailType, mailId, [=](MailRecord& mail) { mail.linkUrlClicked |= clicked; });
}

void UpdateMailAlliRecommendState(int mailType, std::int64_t mailId, int state) {
  ChangeMails(mailType, mailId, [=](MailRecord& mail) { mail.status = state; });
}

void DeleteMail(int mailType, std::optional<std::int64_t> mailId) {
  if (const auto found = gMailData.mailDataCache.find(mailType); found != gMailData.mailDataCache.end()) {
    std::erase_if(found->second, [&](const auto& mail) {
      if (mailId) return mail->mailId == *mailId;
      // Accepted and refused recommendations have statuses of their own and so survive the removal
      // of read mails.
      return mail->status == MailStatus::read && mail->awardStatus != MailAwardStatus::waiting;
    });
  }
  TellChange();
}
