/*
 * Passes a push's mail list to UpdateMailList; a push without one changes nothing here.
 */
#include "game/common/push_rows.h"
#include "game/mail/data_mail.h"
#include "game/mail/mail_messages.h"

namespace {

void Take(const MailPush& push) {
  if (push.mailList) UpdateMailList(*push.mailList);
}

}  // namespace

void MailPushHandler(int type, int, std::string_view data) { ReadPush(type, data, {On<MailPush>(Take)}); }
