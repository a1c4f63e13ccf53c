/*
 * Lists the player's mails and reads, claims, deletes or answers them. RunMail picks the operation
 * by its word; without an ID, claim and delete go to OperateOnAll, which serves the system and
 * alliance boxes. With an ID, FindMail gives the mail and the type it is filed under, as a request
 * needs both, and what can't be done is refused before anything is sent. The mails come from
 * gMailData.mailDataCache, and LetGameAnswer runs before they are listed again.
 */
#include <algorithm>
#include <map>
#include <utility>

#include "app/command.h"
#include "app/screen.h"
#include "game/common/localization.h"
#include "game/corps/data_corps.h"
#include "game/items/windows/window_203_custom_reward.h"
#include "game/mail/data_mail.h"
#include "game/mail/mail_texts.h"
#include "host/ui/window.h"

namespace {

std::string Describe(const MailRecord& mail) {
  constexpr const char* kStates[] = {" (new)", "", " (accepted)", " (refused)"};
  std::string text = ToText(mail.mailId) + " " + GetMailListTitle(mail);
  // The status is an index into kStates; one outside of it adds no mark instead of reading past
  // the end.
  if (mail.status >= 0 && mail.status < std::ssize(kStates)) text += kStates[mail.status];
  if (mail.awardStatus == MailAwardStatus::waiting) text += ", with a reward";
  if (!mail.linkUrl.empty()) text += ", " + mail.linkUrl + (mail.linkUrlClicked ? " (opened)" : "");
  return text;
}

std::string ListMails() {
  std::string text;
  for (const auto& [type, mails] : gMailData.mailDataCache) {
    for (const auto& mail : mails) text += Describe(*mail) + "\n";
  }
  return text.empty() ? "You have no mail.\n" : text;
}

// The type and the mail with a given number.
std::pair<int, Ref<MailRecord>> FindMail(std::int64_t id) {
  for (const auto& [type, mails] : gMailData.mailDataCache) {
    const auto found = std::ranges::find_if(mails, [=](const auto& mail) { return mail->mailId == id; });
    if (found != mails.end()) return {type, *found};
  }
  throw Refusal("there is no mail " + ToText(id) + "; see: mail");
}

// Some have no text: their window draws them. There the latest one comes first.
std::string Read(int type, const MailRecord& mail) {
  if (const std::string content = GetMailContent(mail); !content.empty()) return content + "\n";
  // The time decides, and the ID breaks a tie between mails of the same time.
  const auto getAge = [](const MailRecord& each) { return std::pair(each.createTime, each.mailId); };
  // One more than the number of later mails: of those made at 300, 200 and 100, the one at 200 is
  // in row 2.
  const auto row = 1 + std::ranges::count_if(gMailData.mailDataCache.at(type), [&](const auto& each) {
                     return getAge(*each) > getAge(mail);
                   });
  return "see its window: open mail mailType=" + ToText(type) + " curSelectMailIndex=" + ToText(row) + "\n";
}

// Whether "claim all" brings any.
bool HoldsRewards(int type) {
  const auto mails = gMailData.mailDataCache.find(type);
  // A type may be missing from the cache, which counts as no rewards. A waiting reward isn't
  // enough either: IsClaimedWithAll has to agree.
  return mails != gMailData.mailDataCache.end() && std::ranges::any_of(mails->second, [](const auto& mail) {
           return mail->awardStatus == MailAwardStatus::waiting && IsClaimedWithAll(*mail);
         });
}

// Both boxes. Their rewards come in the same pop-up, so the first one is read out and closed before the second comes.
std::string OperateOnAll(MailOperation operation) {
  std::string told;
  bool isClaimed = false;
  for (const int type : {MailType::system, MailType::alliance}) {
    // False for any other operation, so deleting never closes a pop-up here.
    const bool isClaim = operation == MailOperation::claimAll && HoldsRewards(type);
    const auto popup = WindowManager.GetCurrentWindowManager().GetWindowByID(RewardPopupParam::kWindow);
    if (popup && isClaim) {
      if (isClaimed) told += PrintWindow(popup);  // otherwise it tells of something earlier
      popup->GoBack();
    }
    // Set once a claim goes out, so the second round knows that the open pop-up is from the first.
    // That of the last claim isn't closed here.
    isClaimed = isClaimed || isClaim;
    OptMail(type, operation, {});
    // The game answers for the first box before the second round looks for its pop-up.
    LetGameAnswer();
  }
  return told;
}

std::string RunMail(const CommandLine& line) {
  if (line.words.size() < 2) return ListMails();
  // Accept and refuse share one operation; the word itself tells them apart later.
  static const std::map<std::string, MailOperation> operations = {
      {"read", MailOperation::read},       {"claim", MailOperation::claim},   {"delete", MailOperation::remove},
      {"link", MailOperation::linkOpened}, {"accept", MailOperation::answer}, {"refuse", MailOperation::answer}};
  const std::string& what = line.words[1];
  const auto operation = operations.find(what);
  if (operation == operations.end()) throw Refusal("read, claim, delete, link, accept or refuse?");
  // Only claim and delete can do without an ID; for the others, LastWhole below asks for it.
  if (line.words.size() == 2 && (what == "claim" || what == "delete")) {
    const bool isClaim = what == "claim";
    std::string told;
    const std::string mails = DoAndList(
        [&] { told = OperateOnAll(isClaim ? MailOperation::claimAll : MailOperation::removeRead); }, ListMails,
        isClaim ? "no reward is waiting, or its link has to be opened first"
                : "only read mails without a reward can go");
    // The text in told is filled while DoAndList runs, so it can be added only after that call.
    return told + mails;
  }
  const auto [type, mail] = FindMail(line.LastWhole(2, "which mail? See: mail"));
  if (operation->second == MailOperation::answer) {
    // An answer is possible only once: accepted and any higher status are taken as answered.
    if (!mail->alliRecommend || mail->status >= MailStatus::accepted) throw Refusal("it isn't waiting for an answer");
    if (what == "accept" && IsHasCorps()) throw Refusal("you already have an alliance");
    OptMail2(type, mail->mailId, what == "accept", mail->alliRecommend);
  } else if (what == "claim" && mail->awardStatus != MailAwardStatus::waiting) {
    throw Refusal("it holds no reward");
  } else if (what == "claim" && WaitsForLink(*mail)) {
    throw Refusal("first open its link: mail link " + ToText(mail->mailId));
  } else if (what == "link" && mail->linkUrl.empty()) {
    throw Refusal("it has no link");
  } else if (what == "delete" && mail->awardStatus == MailAwardStatus::waiting) {
    throw Refusal(tr("loc_mail_delete_rewards_tips"));
  } else {
    OptMail(type, operation->second, mail->mailId);
  }
  LetGameAnswer();
  if (what == "read") return Read(type, *mail);
  return what == "claim" ? "" : ListMails();
}

const RegisterCommand kMail({
    .usage = "mail [read|claim|delete|link|accept|refuse [ID]]",
    .purpose = "your mails; claim and delete without an ID mean all; accept and refuse answer an alliance",
    .run = RunMail,
    .any = [](Dice& dice) -> std::string {
      std::vector<std::int64_t> ids;
      for (const auto& [type, mails] : gMailData.mailDataCache) {
        for (const auto& mail : mails) ids.push_back(mail->mailId);
      }
      // One line in four leaves out the ID although there are mails, so the forms for all get
      // their turn too.
      if (ids.empty() || dice.OneIn(4)) return dice.Pick({"mail", "mail claim", "mail delete"});
      const std::string id = ToText(ids[dice.Roll(static_cast<int>(ids.size()))]);
      return dice.Pick({"mail read ", "mail claim ", "mail delete ", "mail link ", "mail accept ", "mail refuse "}) +
             id;
    },
});

}  // namespace
