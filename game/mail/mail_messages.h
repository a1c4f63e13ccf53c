// The requests and pushes of the player's mail (game/mail/data_mail.h).
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/mail/data_mail.h"

struct MailLoadReply {
  std::vector<MailListRecord> mailList;
};
struct MailLoadRequest {
  static constexpr auto kMessage = "Protocol2200";
  using Reply = MailLoadReply;
  int mailType = 0;
};

struct OptMailReply {
  Ref<Award> award;  // with the server's kinds of resources
};
struct OptMailRequest {
  static constexpr auto kMessage = "Protocol2201";
  using Reply = OptMailReply;
  int mailType = 0;
  MailOperation optType = MailOperation::read;
  std::optional<std::int64_t> mailId;  // absent for the operations on all mails
  std::optional<bool> accepted;        // the answer to a recommended alliance
};

struct MailPush {
  static constexpr auto kMessage = "Protocol12250";
  std::optional<MailListRecord> mailList;  // one
};
