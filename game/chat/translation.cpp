// The translation of what players write, in the chat and elsewhere.
#include "game/chat/chat_messages.h"
#include "game/chat/data_chat.h"
#include "game/common/layout_parts.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/ui/node.h"

namespace {

// The skins of a translate button.
constexpr auto kOffered = "translate", kWaiting = "circle", kDone = "complete";

// Returns the first text present in the listed order and turns to the first chat entry when there
// is none; a reply without any of them gives an empty text. The mail's title is left out, since
// RequestTranslateData passes it on separately.
PlayerText GetTranslation(const TranslateReply& reply) {
  for (const auto* text : {&reply.slgMarkMsg, &reply.alliAnnounce, &reply.reportMsg, &reply.mail, &reply.alliNotice}) {
    if (*text) return (*text)->translated;
  }
  return reply.chat.empty() ? "" : reply.chat.front().translated;
}

}  // namespace

bool IsShowTranslateAni() {
  constexpr int kTrialVersion = 1313;  // offers it everywhere
  return ClientVersion.getMajorVersion() == kTrialVersion || ClientVersion.getIsOverSeas();
}

void IsShowTranslateBtn(const Ref<Node>& btn, bool isTranslated) {
  ShowButton(btn, IsShowTranslateAni());
  SetButtonLook(btn, isTranslated ? kDone : kOffered);
}

// The callback gets two texts, the translation and that of the mail's title; a text that the reply
// lacks arrives empty.
void RequestTranslateData(const TranslateParam& param, TranslateCallback callback) {
  SendRequest(param, [callback](const TranslateReply& reply) {
    if (callback) callback(GetTranslation(reply), reply.mailTitle ? reply.mailTitle->translated : "");
  });
}

void OverSeasTranslateStr(const TranslateParam& param, const Ref<Node>& button, const Ref<Node>& label,
                          TranslateCallback callback) {
  const Ref<Node> face = GetButtonFace(button);
  // The skin holds the state of the button, so a click while waiting or after success sends no
  // second request.
  if (face->getSkin() == kWaiting || face->getSkin() == kDone) return;
  face->setSkin(kWaiting);
  // Both may be gone when the answer arrives. If it has no translation, the button offers it again.
  const auto offerAgain = [weak = face.weak()] {
    // Acts only while the button still waits, so one that the answer has set to done keeps that
    // look.
    if (const Ref<Node> shown = weak; shown && shown->getSkin() == kWaiting) shown->setSkin(kOffered);
  };
  const host::WaiterScope scope(std::make_shared<host::Waiter>(offerAgain));
  RequestTranslateData(
      param, [face = face.weak(), label = label.weak(), callback](const PlayerText& text, const PlayerText& title) {
        if (const Ref<Node> shown = face) shown->setSkin(kDone);
        if (const Ref<Node> shown = label; shown && !text.empty()) shown->setString(text);
        // Runs even when the button and the label are gone, so it must not count on them.
        if (callback) callback(text, title);
      });
}
