/*
 * Paints the selected mail beside the list and carries out what its buttons ask for.
 * RefreshMailInfo picks the layout by the mail's kind, fills the matching card and then the text,
 * while an invasion's result gets a layout of its own. The handlers of the buttons read
 * curSelectMailData when they are pressed and stop if nothing usable is selected. Answers that
 * repaint are bound to the open window, and cardPlayerId tells whether a player's answer still
 * belongs to the mail on show.
 */
#include <algorithm>
#include <memory>
#include <string_view>
#include <utility>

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
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "game/mail/mail_texts.h"
#include "game/mail/windows/mail/mail_rewards.h"
#include "game/mail/windows/mail/mail_window.h"
#include "game/panels/corps_panel.h"
#include "game/player/data_player.h"
#include "game/player/player_icons.h"
#include "game/player/profile.h"
#include "game/player/windows/window_901_playerInfo_main.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/wrapping_sum.h"

namespace {

// The kinds that can show a reward list; whether one does also depends on its award status.
bool IsRewardKind(int kind) {
  return kind == MailKind::reward || kind == MailKind::rewardWithLink || kind == MailKind::webGoods;
}

bool IsExpired(const MailRecord& recommendation) {
  constexpr std::int64_t kTwoHours = 2 * kHour;
  // Server time is in seconds and createTime in milliseconds, hence the division.
  return ServerSeconds() > recommendation.createTime / 1000 + kTwoHours;
}

}  // namespace

// Clears the previous entry completely, because the next one may have to be read first.
void WindowMail::ClearMailInfo() {
  for (const char* label : {"title_label", "sender_label", "time_label"}) root->At(label)->setString("");
  for (const char* area : {"slider_word", "slider_reward"}) {
    // Only the contents go and the view itself stays. Without such a child there is no text to
    // remove.
    if (const auto text = root->At(area)->getChildByName("scroll_text")) text->removeAllChildren();
  }
  root->At("slider")->setVisible(false);  // the rewards and their button, which not every letter has
  ShowButton(ButtonAt(root, "confirm"), false);
  ShowButton(ButtonAt(root, "fanyi"), false);
}

void WindowMail::RefreshMailInfo(const Ref<MailRecord>& mail) {
  const int kind = GetMailKind(*mail);
  // Reward kinds count as text when there is no award at all, which also sends their text to the
  // larger word layout instead of the reward one.
  const bool isText = kind < MailKind::reward || (IsRewardKind(kind) && mail->awardStatus == MailAwardStatus::none);
  root->setSkin(isText ? "word" : kind == MailKind::recommendation ? "corps_invite" : "reward");
  CommanderTexPool.ShowFrame(
      root->At("banner"), mailType == MailType::system ? "ui_popup_common_big_bg/bunner_mail_common.png"
                                                       : "ui_popup_common_big_bg/bunner_mail_alliance.png");
  // The changed parameters stay in the record, and the calls below rely on them, so this has to
  // come before the title and the card.
  mail->param = RefactorMailParam(mail->param);
  root->At("title_label")->setString(GetMailTitle(*mail));
  root->At("sender_label")->setString(GetMailSender(*mail));
  root->At("time_label")->setString(FormatDate(timeutils::TimeStampToDate(mail->createTime / 1000)));
  if (!isText) {
    const Ref<Node> card = root->At("card");
    // Shown for every kind with a card; the default branch hides it again for kinds that have
    // none.
    card->setVisible(true);
    switch (kind) {
      case MailKind::player:
        card->playLoop("player");
        RequestPlayerCard(*mail);
        break;
      case MailKind::tech:
        card->playLoop("technology");
        ShowTech(*mail);
        break;
      case MailKind::recommendation: ShowRecommendation(*mail); break;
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

void WindowMail::ShowText(const std::string& area, const MailRecord& mail) {
  constexpr double kButtonRoom = 40;
  const Ref<Node> button = GetGotoBtn(mail);
  // The last but one argument keeps 40 units free for the link's button, or 0 when the mail has no
  // link.
  const auto view = ShowScrollText(
      root->At(area), "word_anim_mail_popup.ani", "word_label", GetMailContent(mail), button ? kButtonRoom : 0, 0);
  if (!button) return;
  view->addChild(button);
  // Half of the 40 units puts the button's position at a height of 20, inside the free room.
  button->setPosition(view->getContentSize().width / 2, kButtonRoom / 2);
}

Ref<Node> WindowMail::GetGotoBtn(const MailRecord& mail) {
  // An empty node tells ShowText that no room and no button are needed.
  if (mail.linkUrl.empty()) return {};
  const Ref<Node> button = Node::createNodeFromFile("btn_collect_reward_common_ui.ani");
  button->playLoop("confirm");
  SetButtonText(ButtonAt(button, "confirm"), tr("loc_task_button_goto"));
  button->OnClick([this](const Ref<Node>&) {
    // The selection is checked at the tap, because it may have changed or emptied since the button
    // was made.
    if (curSelectMailData) OpenLink(*curSelectMailData);
  });
  return button;
}

void WindowMail::OpenLink(const MailRecord& mail) {
  PlatformHelper.openURL(mail.linkUrl);
  // Sent after the page is opened, and left out once the record says that the link was used.
  if (!mail.linkUrlClicked) OptMail(mailType, MailOperation::linkOpened, mail.mailId);
}

// ---- A player ----

void WindowMail::RequestPlayerCard(const MailRecord& mail) {
  // An id of 0 stands for no player, whether the parameter is missing or isn't a number.
  cardPlayerId = mail.param.empty() ? 0 : ToWholeNumber(mail.param.front()).value_or(0);
  // Has to precede ShowPlayerInfo, which would otherwise paint the previous player's name and
  // head.
  if (playerCard && playerCard->requestedId != cardPlayerId) playerCard.reset();
  ShowPlayerInfo();
  if (cardPlayerId == 0) return;
  auto show = WhileOpen([this](const Ref<OtherPlayerInfoRecord>& player) {
    if (player->requestedId != cardPlayerId) return;  // another mail shows by now
    playerCard = player;
    ShowPlayerInfo();
  });
  // His bonuses come along and replace those of the profile held, so a visit has to ask anew.
  gPlayerData.otherPlayerInfo = {};
  // The id is captured by value, since cardPlayerId may belong to another mail when the answer
  // comes. The reply is copied and stamped with that id, which is what the check in `show`
  // compares: with 7 requested and 9 now on show, the answer for 7 is dropped.
  SendRequest(
      OtherPlayerInfoRequest{cardPlayerId}, [show, playerId = cardPlayerId](const OtherPlayerInfoRecord& reply) {
        const auto player = MakeRef<OtherPlayerInfoRecord>(reply);
        player->requestedId = playerId;
        show(player);
      });
}

void WindowMail::ShowPlayerInfo() {
  const Ref<Node> card = root->At("card/player");
  card->At("name_label")->setString(playerCard ? playerCard->name : "");
  card->At("lv_label")->setString(playerCard ? tr("loc_hero_level", {playerCard->level}) : "");
  SetButtonText(ButtonAt(root, "wanjia"), tr("loc_guild_join_info_button"));
  // Without a card the labels above are blanked, but the head and frame keep what they had.
  if (!playerCard) return;
  UpdatePlayerHeadAndFrame(
      card->At("player_head_anim"), playerCard->headIcon.cfgId, playerCard->headFrame.cfgId, "", playerCard->nation);
}

void WindowMail::OpenPlayer() {
  // Before the answer has come there is nothing to open, so the tap does nothing.
  if (playerCard) OpenWindow(PlayerCardParam{playerCard});
}

// ---- One of the alliance's techs ----

void WindowMail::ShowTech(const MailRecord& mail) {
  const Ref<Node> card = root->At("card/technology");
  card->At("name_label")->setString(GetMailTechText(mail));
  SetButtonText(ButtonAt(root, "keji"), tr("loc_guild_join_info_button"));
  // The icon changes only if the table knows the tech; otherwise the card shows the text with the
  // icon it had.
  if (const Ref<ConfigRow> tech = TD.getTable("ct_corps_tech").row(GetMailTechId(mail))) {
    CommanderTexPool.ShowFrame(card->At("icon"), tech->strValue("icon") + ".png");
  }
}

void WindowMail::OpenTech() {
  // Someone without an alliance has no techs to look at and is led to the window for joining one.
  if (!IsHasCorps()) {
    OpenWindow(kJoinAllianceWindow);
  } else {
    RequestCorpsTech(WhileInCorps(WhileOpen([] { OpenWindow(kCorpsTechWindow); })));
  }
}

// ---- An alliance that invites the player ----

void WindowMail::ShowRecommendation(const MailRecord& mail) {
  const AllianceSimpleRecord alliance = mail.alliRecommend ? *mail.alliRecommend : AllianceSimpleRecord();
  const Ref<Node> card = root->At("card/corps");
  // A default record, used when the mail carries no alliance, can have no valid id, and then no
  // emblem is passed.
  UpdateAllianceIconAndName(card->At("corps_anim"), {}, alliance.alliId > 0 ? AllianceEmblem(alliance) : nullptr);
  ShowCorpsCountry(card->At("flag"), std::max<std::int64_t>(alliance.countryId, 1));
  card->At("name_label")->setString(alliance.name);
  card->At("desc_label")->setString(tr("loc_mail_content_corps_recommend", {alliance.name}));
  SetButtonText(ButtonAt(root, "info"), tr("loc_mail_invite_legion"));

  // Checked from the answer to the deadline: accepted and refused come first, so the two hours
  // matter only while no answer was given. The last case keeps the two answer buttons.
  const auto [look, key] =
      mail.status == MailStatus::accepted  ? std::pair("agree", "loc_mail_corps_recommend_accept")
      : mail.status == MailStatus::refused ? std::pair("refuse", "loc_mail_corps_recommend_reject")
      : IsExpired(mail)                    ? std::pair("expire", "loc_mail_corps_recommend_expired")
                                           : std::pair("btn", "");
  card->setSkin(look);
  card->At("state_label")->setString(std::string_view(key).empty() ? "" : tr(key));
  for (const auto& [id, label] :
       {std::pair("1", "loc_guild_button_refuse"), std::pair("2", "loc_guild_button_agree")}) {
    SetButtonText(ButtonAt(root, "btn", id), tr(label));
  }
}

void WindowMail::OpenRecommended() {
  // Both the mail and its alliance are needed, as the request takes the alliance's id.
  if (!curSelectMailData || !curSelectMailData->alliRecommend) return;
  RequestCorpsInfo(curSelectMailData->alliRecommend->alliId, WhileOpen(OpenCorpsInfo));
}

void WindowMail::AnswerRecommendation(bool isAccepted) {
  // Only acceptance requires the alliance's data; a refusal may pass it on empty.
  if (!curSelectMailData || (isAccepted && !curSelectMailData->alliRecommend)) return;
  OptMail2(mailType, curSelectMailData->mailId, isAccepted, curSelectMailData->alliRecommend);
}

// ---- Translating ----

void WindowMail::Translate() {
  // Held by the callback as well, so the result goes to the letter that was sent for translation,
  // even if another is selected by then.
  const Ref<MailRecord> mail = curSelectMailData;
  if (!mail) return;
  if (mail->isTranslate) return UpdateMailList();
  // Text and title are stored before `show` runs, because the repaint reads them from the record.
  // An empty text changes nothing but still repaints.
  OverSeasTranslateStr(
      {.mail = TranslateMail{mail->mailId, mailType}}, ButtonAt(root, "fanyi"), {},
      [mail, show = WhileOpen([this] { UpdateMailList(); })](const PlayerText& text, const PlayerText& title) {
        if (!text.empty()) {  // else the letter stays as it was
          mail->isTranslate = true;
          mail->translateInfo = text;
          mail->translateTitle = title;
        }
        show();
      });
}

// ---- The result of an invasion ----

void WindowMail::invadeResultReport(const MailRecord& mail) {
  using Row = std::pair<std::int64_t, std::string>;  // the score, the player's name
  root->setSkin("slg_aaslt");
  root->At("title_label")->setString(GetMailTitle(mail));
  root->At("time_label")->setString(FormatDate(timeutils::TimeStampToDate(mail.createTime / 1000)));
  const Ref<Node> panel = root->At("aaslt");
  panel->At("rank_label")->setString(tr("loc_rank_hero_ce_ranking"));
  panel->At("begin_label")->setString(tr("loc_mail_content_invasion_report_begin"));
  panel->At("name_label")->setString(tr("loc_corps_war_member_list"));
  panel->At("integral_label")->setString(tr("loc_activity_slg_invasion_person_score"));

  // Both list handlers share these rows, which must live on after this function ends.
  const auto rows = std::make_shared<std::vector<Row>>();
  std::int64_t total = 0;
  if (mail.invasion) {
    for (const auto& player : mail.invasion->players) {
      // The player's score is found by id in the report's score list, so the two lists needn't
      // have the same order.
      rows->emplace_back(FindRecord(mail.invasion->score, player->playerId), player->name);
      total = WrappingSum(total, rows->back().first);
    }
  }
  // Sorted after the summing, which doesn't depend on the order. With scores of 10, 30 and 30, the
  // two with 30 take ranks 1 and 2 in the mail's order and 10 takes rank 3.
  std::ranges::stable_sort(*rows, std::greater(), &Row::first);
  // The difficulty is worked out from the total of all players, not from a single score.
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
