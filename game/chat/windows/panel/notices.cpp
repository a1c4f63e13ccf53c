// The notices of the alliance's leaders.
#include <algorithm>
#include <array>
#include <cstdio>
#include <functional>

#include "game/chat/windows/panel/chat_window.h"
#include "game/common/controls/list.h"
#include "game/common/controls/scroll_text.h"
#include "game/common/enums.h"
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
#include "host/ui/node.h"

// Sorts a copy, so the order in gCorpsData stays untouched, while the records themselves are
// shared. Creation times 100, 300, 200 become 300, 200, 100; equal times keep their given order.
void WindowChat::PrepareCorpsNoticeData() {
  noticeList_ = gCorpsData.noticeList;
  std::ranges::stable_sort(noticeList_, std::greater(), [](const auto& notice) { return notice->createdAt; });
}

// The list is built once and reads noticeList_ through its callbacks, so PrepareCorpsNoticeData
// has to run before the refresh below for new notices to appear.
void WindowChat::UpdateCorpsNoticeList(bool isKeepPosition) {
  if (!noticeScrollSlider_) {
    noticeScrollSlider_ = CreateList(
        PartAt(root, "slider_corps_notice"),
        {.count = [this] { return Count(noticeList_); },
         .file = "corps_notice_chat_res.ani",
         .heights = {120},
         .show =
             [this](int index, const Ref<Node>& row) {
               // Chosen on each draw, so a change of the player's rights shows after the next
               // refresh.
               row->setSkin(GetAuthorityByType(CORPS_AUTHORITY_TYPE::notice) ? "delete" : "ordinary");
               UpdateOneCorpsNotice(row, *noticeList_[index]);
             },
         .click =
             [this](int index, const Ref<Node>& button) {
               const Ref<AllianceNoticeRecord> notice = noticeList_[index];
               if (button->buttonType() == "fanyi") {
                 TranslateNotice(notice, noticeScrollSlider_->GetItem(index)->At("translate_anim"));
               }
               // The right is tested again here, since it may have been lost after the row was
               // drawn with its delete button.
               if (button->buttonType() != "delete" || !GetAuthorityByType(CORPS_AUTHORITY_TYPE::notice)) return;
               // The notice leaves the list when the server tells everybody.
               OpenWindow(ConfirmDialogParam{
                   .title = tr("loc_corps_notice_delete_title"),
                   .content = tr("loc_corps_notice_delete_content"),
                   .buttons = {tr("loc_confirm"), tr("loc_cancel")},
                   .onOK = [id = notice->id] { RequestCorpsOperation({.delete_ = id}); }});
             }});
  }
  noticeScrollSlider_->refresh(!isKeepPosition);
}

void WindowChat::UpdateOneCorpsNotice(const Ref<Node>& item, const AllianceNoticeRecord& notice) {
  item->At("name_label")->setString(tr("loc_corps_notice"));
  item->At("player_name_label")->setString(notice.sender.name);
  // createdAt is in milliseconds and the conversion takes seconds: 90500 becomes 90.
  const CalendarDate date = timeutils::TimeStampToDate(notice.createdAt / 1000);
  std::array<char, 80> time{};
  // Pads each part to at least two digits, as in 2024-03-05 07:08:09.
  std::snprintf(time.data(), time.size(), "%02d-%02d-%02d %02d:%02d:%02d", date.year, date.month, date.day, date.hour,
                date.min, date.sec);
  item->At("tiame_label")->setString(time.data());
  IsShowTranslateBtn(item->At("translate_anim"), notice.content2.has_value());
  // The translation replaces the original text whenever there is one.
  const auto text = ShowScrollText(
      item->At("slider"), "corps_notice_chat_word.ani", "desc_label", notice.content2.value_or(notice.content), 4, 2);
  text->setScrollEnabled(false);
}

// The callback keeps the record itself and not its index, as the list may be sorted anew before
// the answer comes. An empty answer leaves content2 unset, so the original text stays; the chat is
// redrawn either way.
void WindowChat::TranslateNotice(const Ref<AllianceNoticeRecord>& notice, const Ref<Node>& button) {
  OverSeasTranslateStr({.alliAnnounce = TranslateAlliAnnounce{gCorpsData.corpsId, notice->id}}, button, {},
                       [notice](const PlayerText& text, const PlayerText&) {
                         if (!text.empty()) notice->content2 = text;
                         RedrawChat(true);
                       });
}

void WindowChat::OpenCorpsNotice() {
  if (!GetAuthorityByType(CORPS_AUTHORITY_TYPE::notice)) return;
  // The limit falls back to 100 when the constant is not configured.
  const int longest = static_cast<int>(GetCorpsConstValue(63).value_or(100));
  const auto send = [longest](const std::string& text) {
    // Counts by text width and not by bytes. With a limit of 100, a width of 100 is sent, while 0
    // and 101 each get their own warning and send nothing.
    const int width = GetStringCharCount(text).width;
    if (width == 0 || width > longest) {
      const char* problem = width == 0 ? "loc_chat_empty_massage" : "loc_corps_notice_too_long_tips";
      return WarnKey(problem);
    }
    // The event that closes the input window is posted from the request's callback, so a refused
    // text does not trigger it.
    RequestCorpsOperation({.send = text}, [] { PostEvent(EVENT_TYPE::e_event_type_close_input_window); });
  };
  OpenWindow(TextInputParam{
      .title = tr("loc_corps_notice"),
      .maxLength = longest,
      .defaultText = tr("loc_corps_notice_type_in_tips"),
      .confirmCallback = send});
}
