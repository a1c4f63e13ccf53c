/*
 * Weak definitions of chat functions: at link time an ordinary definition of the same function
 * takes precedence over them. Each one reports its name through NotBuilt, and those with a
 * completion callback hand that over as well.
 */
#include "game/common/unbuilt.h"

#include "game/chat/data_chat.h"

[[gnu::weak]] void ChatPushHandler(int, int, std::string_view) { NotBuilt("ChatPushHandler"); }
[[gnu::weak]] void AddOneChatMsg(int, const Ref<ChatMessageRecord>&, bool, std::int64_t, bool, int) {
  NotBuilt("AddOneChatMsg");
}
[[gnu::weak]] void ClearChatMsgByType(int) { NotBuilt("ClearChatMsgByType"); }
[[gnu::weak]] void RequestChatData(const ChatHistoryParam&, std::function<void()> callback) {
  NotBuilt("RequestChatData", callback);
}
[[gnu::weak]] void RequestSendChatMsg(int, const std::string&, std::int64_t, std::function<void()> callback) {
  NotBuilt("RequestSendChatMsg", callback);
}
[[gnu::weak]] void PrivateChatTarget(const PrivateChatTargetParam&) { NotBuilt("PrivateChatTarget"); }
[[gnu::weak]] void RequestPrivateChatList(std::function<void()> callback) {
  NotBuilt("RequestPrivateChatList", callback);
}
[[gnu::weak]] void RequestShieldList(bool, std::function<void()> callback) { NotBuilt("RequestShieldList", callback); }
[[gnu::weak]] void OverSeasTranslateStr(const TranslateParam&, const Ref<Node>&, const Ref<Node>&,
                                        std::function<void(const std::string&, const std::string&)> callback) {
  // NotBuilt gets a callback without arguments, so this wrapper supplies two empty texts, which
  // callers such as TranslateNotice take as no translation.
  NotBuilt("OverSeasTranslateStr", [callback] {
    if (callback) callback("", "");
  });
}
