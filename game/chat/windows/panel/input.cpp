/*
 * Carries what the player types from the saved texts to the server. InitUI builds both boxes and
 * fills them from gChatData, so it has to run before the other methods, which use the boxes
 * unchecked. SendChatMsg tests and sends the text but does not empty the box; Clear does that.
 * OnClose writes both boxes back to gChatData.
 */
#include "game/chat/windows/panel/input.h"

#include <utility>

#include "game/common/controls/edit_box.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/corps/data_corps.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/data/player.h"

namespace {

// Falls back to 40 when the row is missing or its value is not a number.
int GetLongestText() {
  constexpr std::int64_t kRow = 277;
  const Ref<ConfigRow> row = TD.getTable("ct_battle_config").row(kRow);
  return static_cast<int>((row ? ToNumber(row->strValue("value")) : std::nullopt).value_or(40));
}

// The style node only supplies the font and is hidden, since the edit box draws the text itself.
Ref<EditBox> CreateInput(WindowBase& chat, const char* area, const char* style) {
  const Ref<Node> font = PartAt(chat.root, style);
  font->setVisible(false);
  const Ref<EditBox> box =
      CreateEditBox(chat, PartAt(chat.root, area), font, {.maxLength = GetLongestText(), .keyboard = kPlainKeyboard});
  box->setPlaceHolder(tr("loc_chat_type_in"));
  return box;
}

}  // namespace

void ChatInput::InitUI() {
  chatInputBox_ = CreateInput(chat_, "word_bg_world", "word_world");
  corpsChatInputBox_ = CreateInput(chat_, "word_bg_corps", "word_corps");
  chatInputBox_->setText(gChatData.typedText);
  corpsChatInputBox_->setText(gChatData.typedCorpsText);
}

void ChatInput::OnClose() const {
  gChatData.typedText = chatInputBox_->getText();
  gChatData.typedCorpsText = corpsChatInputBox_->getText();
}

const Ref<EditBox>& ChatInput::GetBox(int pageType) const {
  return pageType == CHAT_TYPE::alliance ? corpsChatInputBox_ : chatInputBox_;
}

void ChatInput::Clear(int pageType) const { GetBox(pageType)->setText(""); }

// Checks run from silent refusals (no alliance, no receiver) to those that warn the player. `sent`
// is called without a test for emptiness, so it must hold a function.
void ChatInput::SendChatMsg(const ChatPage& page, std::function<void()> sent) const {
  constexpr std::int64_t kCooldown = 230;  // row of ct_battle_config, in seconds
  if (page.type == CHAT_TYPE::alliance && !IsHasCorps()) return;
  const auto [channel, target] = GetAddress(page);
  // On a list of conversations there is nobody to send it to.
  if ((channel == ChatType::transfer || channel == ChatType::private_) && target == 0) return;

  const std::string text = GetBox(page.type)->getText();
  if (page.type == CHAT_TYPE::world && DataPlayer.GetPlayerLevel() < kWorldChatLevel) {
    return WarnKey("loc_chat_level_limited_tips");
  }
  if (GetStringCharCount(text).width == 0) return WarnKey("loc_chat_empty_massage");
  const bool isPrivate = page.type == CHAT_TYPE::private_;
  const auto since = static_cast<double>(MillisecondsSince(gChatData.lastSendTime));
  // Private messages skip the cooldown and do not start it. With a configured 5, a message after
  // 4999 ms is refused and one after 5000 ms passes.
  if (!isPrivate && since < GetBattelCfgNumberById(kCooldown) * 1000) return WarnKey("loc_chat_in_cd_tips");

  RequestSendChatMsg(channel, text, target, [isPrivate, sent = std::move(sent)] {
    if (!isPrivate) gChatData.lastSendTime = ServerMilliseconds();
    gChatData.typedText = gChatData.typedCorpsText = "";
    sent();
  });
}
