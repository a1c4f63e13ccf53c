// The requests about mails.
#include "game/activity/data_activity_server.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/corps/data_corps.h"
#include "game/items/windows/window_203_custom_reward.h"
#include "game/mail/data_mail.h"
#include "game/mail/mail_messages.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

void TakeReward(const Ref<Award>& award) {
  if (!award) return;
  // An award without experience or goods opens no popup but is still handed to HandleRewardData.
  if (award->exp > 0 || award->HasGoods()) {
    OpenWindow(RewardPopupParam{
        .rewardUiType = REWARD_UI_TYPES::reward_ui_custom, .rewardData = award, .callback = [] { OpenViewList(); }});
  }
  HandleRewardData(award);
}

// Repeats here what the server has done.
void MirrorOperation(int mailType, MailOperation optType, std::int64_t mailId, const Ref<Award>& award) {
  switch (optType) {
    case MailOperation::read: return UpdateMailState(mailType, mailId, MailStatus::read);
    case MailOperation::claimAll:
      // The empty ID stands for all mails of the type; OptMail turns an absent ID into 0, which
      // would be looked up as a mail.
      UpdateMailState(mailType, {}, MailStatus::read, MailAwardStatus::claimed);
      return TakeReward(award);
    case MailOperation::claim:
      UpdateMailState(mailType, mailId, MailStatus::read, MailAwardStatus::claimed);
      return TakeReward(award);
    case MailOperation::remove: return DeleteMail(mailType, mailId);
    case MailOperation::removeRead: return DeleteMail(mailType, {});
    case MailOperation::linkOpened: return UpdateMailLinkClickState(mailType, mailId, true);
    // An answer is repeated by OptMail2, which also needs the alliance.
    default: return;
  }
}

void JoinRecommendedCorps(const AllianceSimpleRecord& alliance) {
  // The ID goes into both the corps data and the player's data before EnterJoinedCorps runs.
  SetCorpsId(alliance.alliId);
  DataPlayer.SetAllianceId(alliance.alliId);
  GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_guild_join_successful_tips", {alliance.name}));
  EnterJoinedCorps();
  SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_CROPS_JOIN);
}

}  // namespace

void RequestAllMailData(int type, std::function<void()> callback) {
  SendRequest(MailLoadRequest{type}, [callback](const MailLoadReply* reply) {
    if (reply) {
      // Set even when the reply holds no mails, where InitMailListData changes nothing; from then
      // on pushes are stored.
      gMailData.isLoaded = true;
      InitMailListData(reply->mailList);
    }
    if (callback) callback();
  });
}

void OptMail(int mailType, MailOperation optType, std::optional<std::int64_t> mailId, std::function<void()> callback) {
  SendRequest(OptMailRequest{mailType, optType, mailId}, [=](const OptMailReply* reply) {
    // Without a reply the stored mails stay as they were, and the caller is still called back.
    if (reply) MirrorOperation(mailType, optType, mailId.value_or(0), reply->award);
    if (callback) callback();
  });
}

void OptMail2(int mailType, std::int64_t mailId, bool accepted, const Ref<AllianceSimpleRecord>& alliRecommend,
              std::function<void()> callback) {
  // The copy is taken before sending, so the answer doesn't depend on what becomes of the caller's
  // record meanwhile. alliRecommend must be set when accepting; a refusal never reads it.
  const AllianceSimpleRecord alliance = accepted ? *alliRecommend : AllianceSimpleRecord();
  SendRequest(OptMailRequest{mailType, MailOperation::answer, mailId, accepted}, [=] {
    // Membership comes first, so windows that react to the mail events posted by the next call
    // already find the new alliance.
    if (accepted) JoinRecommendedCorps(alliance);
    UpdateMailAlliRecommendState(mailType, mailId, accepted ? MailStatus::accepted : MailStatus::refused);
    if (callback) callback();
  });
}
