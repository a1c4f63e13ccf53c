/*
 * Takes what the server pushes about the chat and carries it into the shared chat data, with the
 * handler chosen by the kind of record that the push holds.
 */
#include "game/chat/chat_messages.h"
#include "game/chat/data_chat.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/push_rows.h"
#include "game/player/services.h"

namespace {

void Take(const ChatPush& push) { UpdateOneChatMsg(push.channel, push.newMsg, true, push.targetId); }

void Take(const TransferApplicationPush& push) {
  if (!push.migrateIn) return;
  const TransferApplicationRecord& application = *push.migrateIn;
  AddTransferZoneApprove(application);
  // Marks the conversation under the chatId in base when base is present, otherwise under the
  // record's own chatId.
  gChatData.chatTransferZoneRed[application.base ? application.base->chatId : application.chatId] = 1;
  PostEvent(EVENT_TYPE::e_event_type_chat_add_one_msg);
}

void HearCustomerService() {
  RequestCustomerChatList([] { RequestCustomerChatById(); });
}

}  // namespace

void ChatPushHandler(int type, int, std::string_view data) {
  ReadPush(type, data,
           {
               On<ChatPush>(Take),
               On<TransferApplicationPush>(Take),
               On<CustomerAnsweredPush>(HearCustomerService),
           });
}
