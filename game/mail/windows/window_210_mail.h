// Window 210, the mails and the reports from the shared maps.
#pragma once

struct MailParam {
  static constexpr int kWindow = 210;
  int mailType = 0;            // the tab that shows; absent: the first one
  int curSelectMailIndex = 1;  // the mail that is selected there, from 1
};
