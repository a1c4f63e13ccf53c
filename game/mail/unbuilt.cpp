/*
 * Weak fallbacks: an ordinary definition of the same function takes their place when linking.
 */
#include "game/common/unbuilt.h"

#include "game/mail/data_mail.h"

[[gnu::weak]] void MailPushHandler(int, int, std::string_view) { NotBuilt("MailPushHandler"); }
[[gnu::weak]] void RequestAllMailData(int, std::function<void()> callback) { NotBuilt("RequestAllMailData", callback); }
