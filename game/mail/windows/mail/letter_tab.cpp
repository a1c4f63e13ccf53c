// The tabs of the mails that the system and the alliance sent. Beside the list stands the text of a mail, and what
// comes with it, such as a reward, a player's card or an alliance's invitation.
#include <algorithm>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string_view>
#include <tuple>
#include <utility>
#include <vector>

#include "game/activity/data_activity.h"
#include "game/chat/data_chat.h"
#include "game/common/controls/list.h"
#include "game/common/controls/scroll_text.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/texture_pool.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "game/mail/mail_texts.h"
#include "game/mail/windows/mail/mail_rewards.h"
#include "game/mail/windows/mail/mail_window.h"
#include "game/panels/corps_panel.h"
#include "game/player/player_icons.h"
#include "game/player/profile.h"
#include "game/player/windows/window_901_playerInfo_main.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/wrapping_sum.h"

namespace {

std::string GetMailDate(const MailRecord& mail) {  // 2024-05-31
  // createTime is in milliseconds and the calendar works in seconds. The padding turns month 5
  // into "05" and leaves 12 as it is.
  const CalendarDate date = timeutils::TimeStampToDate(mail.createTime / 1000);
  const auto twoDigits = [](int number) { return (number < 10 ? "0" : "") + ToText(number); };
  return twoDigits(date.year) + "-" + twoDigits(date.month) + "-" + twoDigits(date.day);
}

bool IsRewardKind(int kind) {
  return kind == MailKind::reward || kind == MailKind::rewardWithLink || kind == MailKind::webGoods;
}

bool IsExpired(const MailRecord& recommendation) {
  constexpr std::int64_t kTwoHours = 2 * kHour;
  // Both sides are in seconds once createTime is divided. The comparison is strict, so at exactly
  // two hours the invitation still stands.
  return ServerSeconds() > recommendation.createTime / 1000 + kTwoHours;
}

// ---- What comes with a mail ----

void ShowTech(const Ref<Node>& root, const MailRecord& mail) {
  const Ref<Node> card = root->At("card/technology");
  card->At("name_label")->setString(GetMailTechText(mail));
  SetButtonText(ButtonAt(root, "keji"), tr("loc_guild_join_info_button"));
  // A tech id that the table lacks leaves the icon as it was; the name and the button are already
  // set by then.
  if (const Ref<ConfigRow> tech = TD.getTable("ct_corps_tech").row(GetMailTechId(mail))) {
    CommanderTexPool.ShowFrame(card->At("icon"), tech->strValue("icon") + ".png");
  }
}

void OpenTech(WindowMail& window) {
  if (!IsHasCorps()) {
    OpenWindow(kJoinAllianceWindow);
  } else {
    // The answer comes later, when the window may be closed or the player may have left the
    // alliance, so opening the tech window is tied to both conditions.
    RequestCorpsTech(WhileInCorps(window.WhileOpen([] { OpenWindow(kCorpsTechWindow); })));
  }
}

void ShowRecommendation(const Ref<Node>& root, const MailRecord& mail) {
  // A mail without alliance data falls back to a default record, so the card can still be filled.
  // An alliId of 0 or less gives no emblem, and a countryId of 0 is shown as country 1.
  const AllianceSimpleRecord alliance = mail.alliRecommend ? *mail.alliRecommend : AllianceSimpleRecord();
  const Ref<Node> card = root->At("card/corps");
  UpdateAllianceIconAndName(card->At("corps_anim"), {}, alliance.alliId > 0 ? AllianceEmblem(alliance) : nullptr);
  ShowCorpsCountry(card->At("flag"), std::max<std::int64_t>(alliance.countryId, 1));
  card->At("name_label")->setString(alliance.name);
  card->At("desc_label")->setString(tr("loc_mail_content_corps_recommend", {alliance.name}));
  SetButtonText(ButtonAt(root, "info"), tr("loc_mail_invite_legion"));

  // The order matters: a given answer wins over the deadline, so an invitation accepted in time
  // still reads as accepted days later. Only an unanswered one can expire, and only an unexpired
  // one gets the "btn" look, which has no state text.
  const auto [look, key] =
      mail.status == MailStatus::accepted  ? std::pair("agree", "loc_mail_corps_recommend_accept")
      : mail.status == MailStatus::refused ? std::pair("refuse", "loc_mail_corps_recommend_reject")
      : IsExpired(mail)                    ? std::pair("expire", "loc_mail_corps_recommend_expired")
                                           : std::pair("btn", "");
  card->setSkin(look);
  card->At("state_label")->setString(std::string_view(key).empty() ? "" : tr(key));
  // These ids come back through GetButtonNumber in OnClick, where 2 means acceptance and any other
  // number a refusal.
  for (const auto& [id, label] :
       {std::pair("1", "loc_guild_button_refuse"), std::pair("2", "loc_guild_button_agree")}) {
    SetButtonText(ButtonAt(root, "btn", id), tr(label));
  }
}

void OpenRecommended(WindowMail& window, const MailRecord& mail) {
  if (mail.alliRecommend) RequestCorpsInfo(mail.alliRecommend->alliId, window.WhileOpen(OpenCorpsInfo));
}

void invadeResultReport(const Ref<Node>& root, const MailRecord& mail) {
  using Row = std::pair<std::int64_t, std::string>;  // the score, the player's name
  root->setSkin("slg_aaslt");
  root->At("title_label")->setString(GetMailTitle(mail));
  root->At("time_label")->setString(GetMailDate(mail));
  const Ref<Node> panel = root->At("aaslt");
  panel->At("rank_label")->setString(tr("loc_rank_hero_ce_ranking"));
  panel->At("begin_label")->setString(tr("loc_mail_content_invasion_report_begin"));
  panel->At("name_label")->setString(tr("loc_corps_war_member_list"));
  panel->At("integral_label")->setString(tr("loc_activity_slg_invasion_person_score"));

  // Shared, because the list calls its handlers after this function has returned; they keep the
  // rows alive between them.
  const auto rows = std::make_shared<std::vector<Row>>();
  std::int64_t total = 0;
  if (mail.invasion) {
    for (const auto& player : mail.invasion->players) {
      // Names and scores stand in separate lists of the report and are joined by the player's id.
      rows->emplace_back(FindRecord(mail.invasion->score, player->playerId), player->name);
      // The sum wraps round on overflow, where plain signed addition would be undefined.
      total = WrappingSum(total, rows->back().first);
    }
  }
  // Highest score first, and equal scores keep the order of the mail. Scores of 50, 80 and 50
  // become 80, 50, 50 with ranks 1, 2 and 3, as the rank is just the row's index plus one and ties
  // don't share it.
  std::ranges::stable_sort(*rows, std::greater(), &Row::first);
  panel->At("end_label")->setString(tr("loc_mail_content_invasion_report_end", {total, GetInvasionDifficulty(total)}));
  ShowList(root->At("slider_aaslt"),
           {.count = [rows] { return Count(*rows); },
            .file = "slg_mail_settle_accounts_air_assault.ani",
            .heights = {20},
            .show =
                [rows](int index, const Ref<Node>& row) {
                  const auto& [score, name] = rows->at(index);
                  row->At("rank_label")->setString(ToText(index + 1));
                  row->At("name_label")->setString(name);
                  row->At("integral_label")->setString(ToText(score));
                }});
}

// Shows one type of mail at a time. Enter chooses the type and position, ReadList rebuilds the
// list and settles the selection, and ShowRow and ShowSelected paint from that state. Positions
// count from 1, while mailList counts from 0. The records are shared with the cache, so a change
// to one, such as its translation, is seen there too.
class LetterTab final : public MailTab {
 public:
  using MailTab::MailTab;

  void Enter(int type, int position) override;
  void ReadList() override;
  int GetCount() const override { return Count(mailList); }
  void ShowRow(int position, const Ref<Node>& row) override {
    RefreshMailState(row, position, *mailList.at(position - 1));
  }
  void OnRowClick(int position, const Ref<Node>& button) override;
  void ShowSelected() override;
  void OnClick(const Ref<Node>& button) override;

 private:
  void RefreshMailState(const Ref<Node>& cell, int position, const MailRecord& mail) const;

  void RefreshMailInfo(const Ref<MailRecord>& mail);
  void ShowText(const std::string& area, const MailRecord& mail);
  Ref<Node> GetGotoBtn(const MailRecord& mail);
  void OpenLink(const MailRecord& mail);
  void RequestPlayerCard(const MailRecord& mail);
  void ShowPlayerInfo();

  void ClaimAll() const;
  void Delete(const MailRecord& mail) const;
  void AnswerRecommendation(const MailRecord& mail, bool isAccepted) const;
  void Translate(const Ref<MailRecord>& mail);

  int mailType = MailType::system;
  // Rebuilt by each ReadList; a position is only valid against the list of the latest one.
  std::vector<Ref<MailRecord>> mailList;
  Ref<MailRecord> curSelectMailData;  // empty when nothing is selected
  // The mail that was tapped, or is being marked as read. It stays the one that shows, even when new mails move it.
  std::optional<std::int64_t> awaitedMail;
  // Compared with the id in an answer, so that a late one for another player is dropped. 0 when
  // the mail names nobody.
  std::int64_t cardPlayerId = 0;          // whom the mail is about
  Ref<OtherPlayerInfoRecord> playerCard;  // empty until the answer
};

void LetterTab::Enter(int type, int position) {
  mailType = type;
  curSelectMailIndex = position;
  // A mail still awaited from before would override the given position in the next ReadList if it
  // were found there.
  awaitedMail.reset();
}

void LetterTab::ReadList() {
  mailList.clear();
  if (const auto held = gMailData.mailDataCache.find(mailType); held != gMailData.mailDataCache.end()) {
    // Sorts the cached list itself, newest first. The mailId settles equal times, so the order
    // stays the same from one reading to the next.
    std::ranges::sort(held->second, std::greater(), [](const auto& mail) {
      return std::tuple(mail->createTime, mail->mailId);
    });
    mailList = held->second;
  }
  // An empty awaitedMail equals no id, so the search then ends at the end and the position stays.
  // When it is found, say at offset 2, the selection moves to position 3.
  const auto awaited = std::ranges::find(mailList, awaitedMail, [](const auto& mail) { return mail->mailId; });
  if (awaited != mailList.end()) curSelectMailIndex = static_cast<int>(awaited - mailList.begin()) + 1;
  // Good for one reading only. From here on the position decides, unless a tap or ShowSelected
  // sets the mail again.
  awaitedMail.reset();
  // A position past the end selects nothing: after the last of 5 mails is removed, position 5
  // exceeds the count of 4. The position has to be at least 1, since it is lowered by one for the
  // index.
  curSelectMailData = curSelectMailIndex <= GetCount() ? mailList[curSelectMailIndex - 1] : Ref<MailRecord>();
}

void LetterTab::RefreshMailState(const Ref<Node>& cell, int position, const MailRecord& mail) const {
  cell->setSkin("ordinary");
  cell->At("title_label")->setString(CutMailTitle(GetMailListTitle(mail)));
  cell->At("state_label")->setString("");
  cell->At("time_label")->setString(GetMailDate(mail));
  // Drives the dot, the box and its animation together, so all three vanish once the reward is no
  // longer waiting.
  const bool hasReward = mail.awardStatus == MailAwardStatus::waiting;
  cell->At("reddot")->setVisible(hasReward);
  const Ref<Node> box = ButtonAt(cell, "jiangli"), envelope = cell->At("envelope");
  ShowButton(box, hasReward);
  if (hasReward) GetButtonFace(box)->playLoop("Animation");
  envelope->playLoop("idle");
  const bool isSelected = position == curSelectMailIndex;
  // The selection comes before the status, so the selected row looks the same whether it was read
  // or not.
  envelope->setSkin(isSelected ? "select" : mail.status == MailStatus::read ? "read" : "unread");
  if (isSelected) cell->setSkin("select");
}

void LetterTab::OnRowClick(int position, const Ref<Node>& button) {
  const Ref<MailRecord> mail = mailList.at(position - 1);
  // The box claims without selecting, so the page beside the list stays on its mail.
  if (button->buttonType() == "jiangli") ClaimReward(mailType, *mail);
  if (button->buttonType() != "youjian" || position == curSelectMailIndex) return;
  curSelectMailIndex = position;
  // Has to be set before the update: should a new mail arrive on top, the reading finds the tapped
  // one by its id at its new position.
  awaitedMail = mail->mailId;
  window.UpdateMailList();
}

// ---- The selected one ----

void LetterTab::ShowSelected() {
  // Needs a selected mail, as it is used without a check.
  const Ref<MailRecord> mail = curSelectMailData;
  // The answer repaints the window, and then the text shows.
  if (mail->status == MailStatus::unread) {
    // ReadList has just cleared this, so it is set again to carry the selection over to the
    // repaint that follows the answer.
    awaitedMail = mail->mailId;
    return OptMail(mailType, MailOperation::read, mail->mailId);
  }
  constexpr std::int64_t kInvasionResult = 80;
  // The invasion's result has a layout of its own and skips the banner, card and text of the
  // others.
  if (mail->templateId == kInvasionResult) {
    invadeResultReport(window.root, *mail);
  } else {
    RefreshMailInfo(mail);
  }
}

void LetterTab::RefreshMailInfo(const Ref<MailRecord>& mail) {
  const Ref<Node>& root = window.root;
  const int kind = GetMailKind(*mail);
  // A reward mail that never had an award is shown as plain text. With any other award status it
  // keeps its card, so a claimed reward still has one.
  const bool isText = kind < MailKind::reward || (IsRewardKind(kind) && mail->awardStatus == MailAwardStatus::none);
  root->setSkin(isText ? "word" : kind == MailKind::recommendation ? "corps_invite" : "reward");
  CommanderTexPool.ShowFrame(
      root->At("banner"), mailType == MailType::system ? "ui_popup_common_big_bg/bunner_mail_common.png"
                                                       : "ui_popup_common_big_bg/bunner_mail_alliance.png");
  // Written back into the record before the title, the text and the player's id are read from it.
  // As this happens at each repaint, RefactorMailParam also gets its own earlier result and has to
  // cope with it.
  mail->param = RefactorMailParam(mail->param);
  root->At("title_label")->setString(GetMailTitle(*mail));
  root->At("sender_label")->setString(GetMailSender(*mail));
  root->At("time_label")->setString(GetMailDate(*mail));
  if (!isText) {
    const Ref<Node> card = root->At("card");
    card->setVisible(true);
    switch (kind) {
      case MailKind::player:
        card->playLoop("player");
        RequestPlayerCard(*mail);
        break;
      case MailKind::tech:
        card->playLoop("technology");
        ShowTech(root, *mail);
        break;
      case MailKind::recommendation: ShowRecommendation(root, *mail); break;
      // Reward kinds show their list here. Any other kind that reaches this point has no card, so
      // the one made visible above is hidden again.
      default:
        card->setVisible(IsRewardKind(kind));
        if (!IsRewardKind(kind)) break;
        card->playLoop("reward");
        ShowRewardList(root, mail);
    }
  }
  ShowText(isText ? "slider_word" : "slider_reward", *mail);
  if (IsPlayerLetter(*mail)) IsShowTranslateBtn(ButtonAt(root, "fanyi"));
}

// ---- The text, and the link below it ----

void LetterTab::ShowText(const std::string& area, const MailRecord& mail) {
  constexpr double kButtonRoom = 40;
  // Fetched before the text is laid out, because its presence decides whether 40 units are kept
  // free below.
  const Ref<Node> button = GetGotoBtn(mail);
  const auto view = ShowScrollText(window.root->At(area), "word_anim_mail_popup.ani", "word_label",
                                   GetMailContent(mail), button ? kButtonRoom : 0, 0);
  if (!button) return;
  view->addChild(button);
  // Centred across the view and in the middle of the free room, at a height of 20.
  button->setPosition(view->getContentSize().width / 2, kButtonRoom / 2);
}

Ref<Node> LetterTab::GetGotoBtn(const MailRecord& mail) {
  if (mail.linkUrl.empty()) return {};
  const Ref<Node> button = Node::createNodeFromFile("btn_collect_reward_common_ui.ani");
  button->playLoop("confirm");
  SetButtonText(ButtonAt(button, "confirm"), tr("loc_task_button_goto"));
  // Reads the selection at the time of the tap. The mail passed in is a reference that may have
  // ended by then.
  button->OnClick([this](const Ref<Node>&) {
    if (curSelectMailData) OpenLink(*curSelectMailData);
  });
  return button;
}

void LetterTab::OpenLink(const MailRecord& mail) {
  PlatformHelper.openURL(mail.linkUrl);
  // The address opens at each tap, but the server is told only as long as the record isn't marked
  // as clicked.
  if (!mail.linkUrlClicked) OptMail(mailType, MailOperation::linkOpened, mail.mailId);
}

// ---- A player ----

void LetterTab::RequestPlayerCard(const MailRecord& mail) {
  // The first parameter holds the player's id. A missing or unreadable one becomes 0, which leaves
  // the card empty and sends no request.
  cardPlayerId = mail.param.empty() ? 0 : ToWholeNumber(mail.param.front()).value_or(0);
  // Another player's card is dropped before painting, so his name doesn't show under this mail. A
  // card of the same player stays up while a fresh one is fetched.
  if (playerCard && playerCard->requestedId != cardPlayerId) playerCard.reset();
  ShowPlayerInfo();
  if (cardPlayerId == 0) return;
  RequestProfile(cardPlayerId, window.WhileOpen([this](const Ref<OtherPlayerInfoRecord>& player) {
    if (player->requestedId != cardPlayerId) return;  // another mail shows by now
    playerCard = player;
    ShowPlayerInfo();
  }));
}

// Runs once before the answer and once after it, so it has to work without a card: the labels are
// then blank and the head is left alone.
void LetterTab::ShowPlayerInfo() {
  const Ref<Node> card = window.root->At("card/player");
  card->At("name_label")->setString(playerCard ? playerCard->name : "");
  card->At("lv_label")->setString(playerCard ? tr("loc_hero_level", {playerCard->level}) : "");
  SetButtonText(ButtonAt(window.root, "wanjia"), tr("loc_guild_join_info_button"));
  if (!playerCard) return;
  UpdatePlayerHeadAndFrame(
      card->At("player_head_anim"), playerCard->headIcon.cfgId, playerCard->headFrame.cfgId, "", playerCard->nation);
}

// ---- What the player does ----

void LetterTab::OnClick(const Ref<Node>& button) {
  const std::string& type = button->buttonType();
  // The buttons down to the tech one work without a selected mail; those after the check below
  // need one.
  if (type == "shouqu") ClaimAll();
  if (type == "shanchu") OptMail(mailType, MailOperation::removeRead, {});
  if (type == "wanjia" && playerCard) OpenWindow(PlayerCardParam{playerCard});
  if (type == "keji") OpenTech(window);
  // A reference of its own keeps the record alive even if a handler reads the list again and
  // replaces the selection.
  const Ref<MailRecord> mail = curSelectMailData;
  if (!mail) return;
  if (type == "delete") Delete(*mail);
  if (type == "fanyi") Translate(mail);
  if (type == "confirm") ClaimReward(mailType, *mail);
  if (type == "info") OpenRecommended(window, *mail);
  if (type == "btn") AnswerRecommendation(*mail, GetButtonNumber(*button) == 2);
}

void LetterTab::ClaimAll() const {
  if (GetMailRewardNum(mailType) == 0) return WarnKey("loc_mail_no_rewards");
  // The callback takes the type by value, so it still claims for the tab on which the button was
  // pressed.
  CheckRewardResIsOver(GetClaimAllResources(mailType), [type = mailType] {
    OptMail(type, MailOperation::claimAll, {});
  });
}

void LetterTab::Delete(const MailRecord& mail) const {
  // A waiting reward would be lost with its mail, so it has to be claimed first.
  if (mail.awardStatus == MailAwardStatus::waiting) return WarnKey("loc_mail_delete_rewards_tips");
  OptMail(mailType, MailOperation::remove, mail.mailId);
}

void LetterTab::AnswerRecommendation(const MailRecord& mail, bool isAccepted) const {
  // Accepting needs an alliance to join; a refusal goes out without one.
  if (isAccepted && !mail.alliRecommend) return;
  OptMail2(mailType, mail.mailId, isAccepted, mail.alliRecommend);
}

void LetterTab::Translate(const Ref<MailRecord>& mail) {
  // The translation is already in the record, so a repaint is enough and no second request is
  // sent.
  if (mail->isTranslate) return window.UpdateMailList();
  // The callback holds the record itself, so a translation that arrives after the window has
  // closed is still kept. Only the repaint depends on the window.
  OverSeasTranslateStr(
      {.mail = TranslateMail{mail->mailId, mailType}}, ButtonAt(window.root, "fanyi"), {},
      [mail,
       show = window.WhileOpen([this] { window.UpdateMailList(); })](const PlayerText& text, const PlayerText& title) {
        if (!text.empty()) {  // else the letter stays as it was
          mail->isTranslate = true;
          mail->translateInfo = text;
          mail->translateTitle = title;
        }
        show();
      });
}

}  // namespace

// The one name here that is visible outside; callers know the tab only as a MailTab.
std::unique_ptr<MailTab> CreateLetterTab(WindowMail& window) { return std::make_unique<LetterTab>(window); }
