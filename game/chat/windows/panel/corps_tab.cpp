/*
 * Draws the alliance page of the chat panel, which has two halves, messages and notices, chosen by
 * corpsPageIdx_. WindowChat calls UpdateUI, whose answer says whether the window should go on to
 * fill the list of messages or whether the page is finished, as with notices or without an
 * alliance. Nodes are looked up under the window's root, whose skin selects the view. Changes to
 * notices go to the server first, and the screen follows when an answer or an event brings a
 * redraw.
 */
#include "game/chat/windows/panel/corps_tab.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <functional>

#include "game/chat/chat_messages.h"
#include "game/common/controls/list.h"
#include "game/common/controls/scroll_text.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/common/windows/window_222_custom_input.h"
#include "game/corps/alliance_records.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"

namespace {

void UpdateOneCorpsNotice(const Ref<Node>& item, const AllianceNoticeRecord& notice) {
  item->At("name_label")->setString(tr("loc_corps_notice"));
  item->At("player_name_label")->setString(notice.sender.name);
  // createdAt is divided down from milliseconds to seconds: 1,700,000,000,000 becomes
  // 1,700,000,000.
  const CalendarDate date = timeutils::TimeStampToDate(notice.createdAt / 1000);
  std::array<char, 80> time{};
  std::snprintf(time.data(), time.size(), "%02d-%02d-%02d %02d:%02d:%02d", date.year, date.month, date.day, date.hour,
                date.min, date.sec);
  item->At("tiame_label")->setString(time.data());
  // A stored translation makes the button look done, and the same field then takes the place of
  // the original text below.
  IsShowTranslateBtn(item->At("translate_anim"), notice.content2.has_value());
  const auto text = ShowScrollText(
      item->At("slider"), "corps_notice_chat_word.ani", "desc_label", notice.content2.value_or(notice.content), 4, 2);
  text->setScrollEnabled(false);
}

void TranslateNotice(const Ref<AllianceNoticeRecord>& notice, const Ref<Node>& button) {
  // No label is passed, since the text goes into the record and the redraw reads it from there.
  // The callback holds the record, so it is still there for the answer even if the list has
  // dropped it.
  OverSeasTranslateStr({.alliAnnounce = TranslateAlliAnnounce{gCorpsData.corpsId, notice->id}}, button, {},
                       [notice](const PlayerText& text, const PlayerText&) {
                         if (!text.empty()) notice->content2 = text;
                         RedrawChat(true);
                       });
}

void OpenCorpsNotice() {
  if (!GetAuthorityByType(CORPS_AUTHORITY_TYPE::notice)) return;
  const int longest = static_cast<int>(GetCorpsConstValue(63).value_or(100));
  const auto send = [longest](const std::string& text) {
    const int width = GetStringCharCount(text).width;
    // A refused text gets a warning and returns before the request, so the event that closes the
    // input isn't posted; for a valid one it follows the server's reply. With the fallback limit
    // of 100, a width of 100 passes and 101 is refused.
    if (width == 0 || width > longest) {
      const char* problem = width == 0 ? "loc_chat_empty_massage" : "loc_corps_notice_too_long_tips";
      return WarnKey(problem);
    }
    RequestCorpsOperation({.send = text}, [] { PostEvent(EVENT_TYPE::e_event_type_close_input_window); });
  };
  OpenWindow(TextInputParam{
      .title = tr("loc_corps_notice"),
      .maxLength = longest,
      .defaultText = tr("loc_corps_notice_type_in_tips"),
      .confirmCallback = send});
}

}  // namespace

bool ChatCorpsTab::UpdateUI(bool isKeepPosition) {
  if (!IsHasCorps()) {
    chat_.root->setSkin("corps_unlocked");
    PartAt(chat_.root, "unlock_label")->setString(tr("loc_chat_no_corps"));
    PartAt(chat_.root, "unlock_btn/btn_label")->setString(tr("loc_chat_join_button"));
    return false;
  }
  ShowCorpsView();
  if (IsChat()) return true;
  PrepareCorpsNoticeData();
  UpdateCorpsNoticeList(isKeepPosition);
  return false;
}

// Needs a player with an alliance, which UpdateUI checks first, because corpsInfo is read without
// a test.
void ChatCorpsTab::ShowCorpsView() {
  const AllianceRecord& corps = *gCorpsData.corpsInfo;
  const bool canWrite = GetAuthorityByType(CORPS_AUTHORITY_TYPE::notice);
  chat_.root->setSkin(IsChat() ? "corps" : canWrite ? "corps_notice_leader" : "corps_notice_member");
  PartAt(chat_.root, "corps_btn/btn_label")->setString(corps.name);
  const Ref<Node> badge = PartAt(chat_.root, "corps_btn/badge_anim");
  badge->At("emblem_mid")->changeTextureName(GetCorpsFlagBack(corps.flagBack));
  badge->At("emblem_front")->changeTextureName(GetCorpsFlagFront(corps.flagFront));

  // Indexed by page - 1, so the order must follow the values of kChat and kNotices.
  const int counts[] = {GetChatChannelRedPointNumType(CHAT_TYPE::alliance), GetUnReadCorpsNoticeNum()};
  for (const int page : {kChat, kNotices}) {
    const Ref<Node> tag = PartAt(chat_.root, "corps_tag_anim" + ToText(page));
    const int count = counts[page - 1];
    SetButtonText(ButtonAt(chat_.root, "tag", page), tr(page == kChat ? "loc_chat_corps" : "loc_corps_notice"));
    tag->setSkin(page == corpsPageIdx_ ? "select" : "ordinary");
    tag->At("num_label")->setString(ToText(count));
    for (const char* part : {"notice", "num_label"}) tag->At(part)->setVisible(page != corpsPageIdx_ && count > 0);
  }
  ShowCorpsOnlineNum();
  PartAt(chat_.root, "announce_notice_anim")->setVisible(canWrite);

  // OnButton uses this record to unpin and to translate, so it must match what is drawn. The half
  // with the notices empties it and hides the pinned one.
  topCorpsNoticeData_ = IsChat() ? GetTopCorpsNoticeData() : Ref<AllianceNoticeRecord>();
  const Ref<Node> pinned = PartAt(chat_.root, "notice_res_anim");
  pinned->setVisible(static_cast<bool>(topCorpsNoticeData_));
  if (topCorpsNoticeData_) UpdateOneCorpsNotice(pinned, *topCorpsNoticeData_);
}

// Asks for the members to refresh the number online; until they arrive, the number drawn from the
// data at hand stays.
void ChatCorpsTab::UpdateCorpsOnlineNum() {
  if (!IsHasCorps()) return;
  RequestCorpsMemberList(gCorpsData.corpsId, chat_.WhileOpen([this] { ShowCorpsOnlineNum(); }), true);
}

void ChatCorpsTab::ShowCorpsOnlineNum() const {
  PartAt(chat_.root, "number_on_line")
      ->setString(tr("loc_chat_corps_online", {gCorpsData.onlineMemberNum, gCorpsData.corpsInfo->curNum}));
}

void ChatCorpsTab::PrepareCorpsNoticeData() {
  // Sorts a copy, newest first, so the shared list keeps its own order; notices with equal times
  // stay in the order they had there.
  noticeList_ = gCorpsData.noticeList;
  std::ranges::stable_sort(noticeList_, std::greater(), [](const auto& notice) { return notice->createdAt; });
}

void ChatCorpsTab::UpdateCorpsNoticeList(bool isKeepPosition) {
  // Made once. The callbacks index noticeList_ when they run, so the slider must be refreshed
  // after that list changes.
  if (!noticeScrollSlider_) {
    noticeScrollSlider_ = CreateList(
        PartAt(chat_.root, "slider_corps_notice"),
        {.count = [this] { return Count(noticeList_); },
         .file = "corps_notice_chat_res.ani",
         .heights = {120},
         .show =
             [this](int index, const Ref<Node>& row) {
               row->setSkin(GetAuthorityByType(CORPS_AUTHORITY_TYPE::notice) ? "delete" : "ordinary");
               UpdateOneCorpsNotice(row, *noticeList_[index]);
             },
         .click =
             [this](int index, const Ref<Node>& button) {
               const Ref<AllianceNoticeRecord> notice = noticeList_[index];
               if (button->buttonType() == "fanyi") {
                 TranslateNotice(notice, noticeScrollSlider_->GetItem(index)->At("translate_anim"));
               }
               // The right is tested again at the click, since it may have been lost after the row
               // was drawn.
               if (button->buttonType() != "delete" || !GetAuthorityByType(CORPS_AUTHORITY_TYPE::notice)) return;
               // The notice leaves the list when the server tells everybody.
               OpenWindow(ConfirmDialogParam{
                   .title = tr("loc_corps_notice_delete_title"),
                   .content = tr("loc_corps_notice_delete_content"),
                   .buttons = {tr("loc_confirm"), tr("loc_cancel")},
                   .onOK = [id = notice->id] { RequestCorpsOperation({.delete_ = id}); }});
             }});
  }
  // The meaning is reversed here: keeping the position is refresh(false).
  noticeScrollSlider_->refresh(!isKeepPosition);
}

void ChatCorpsTab::OnButton(const Ref<Node>& button) {
  const std::string& type = button->buttonType();
  const int id = GetButtonNumber(*button);
  if (type == "tag" && (id == kChat || id == kNotices)) {
    corpsPageIdx_ = id;
    // Draws at once with the notices at hand; the request below draws once more when the fresh
    // list arrives.
    RedrawChat();
    if (id == kNotices) RequestCorpsNoticeList(true, [] { RedrawChat(); });
  }
  if (type == "jiesuo") {
    chat_.GoBack();
    TryOpenAsMember();  // or he gets to choose an alliance
  }
  if (type == "juntuan") {
    chat_.GoBack();
    if (TryOpenCorps() && IsHasCorps()) OpenCorps();
  }
  if (type == "youyizhan") RequestShareSLGPoint({.type = ShareSLGType::friendWar, .channel = ChatType::alliance});
  if (type == "fabu") OpenCorpsNotice();

  // The types below act in the half with the messages alone. Notices have skins of their own, and
  // a click on fanyi in one of their rows is handled by the slider.
  const std::string skin = chat_.root->getSkin();
  if (skin != "corps" && skin != "corps_plus") return;
  if (type == "zhankai") chat_.root->setSkin(skin == "corps" ? "corps_plus" : "corps");
  if (const auto pinned = topCorpsNoticeData_) {
    if (type == "close") RequestCorpsOperation({.untop = pinned->id}, [] { RedrawChat(true); });
    if (type == "fanyi") TranslateNotice(pinned, PartAt(chat_.root, "notice_res_anim/translate_anim"));
  }
}
