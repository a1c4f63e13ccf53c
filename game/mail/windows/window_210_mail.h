// Window 210, the mails and the reports from the shared maps.
#pragma once

#include <functional>

#include "host/ui/window.h"

struct MailParam {
  static constexpr int kWindow = 210;
  enum Tab { slgBattle = 3 };  // the reports; the other tabs are the types of mails
  int mailType = 0;            // the tab that shows; absent: the first one
  int curSelectMailIndex = 1;  // the mail that is selected there, from 1
};

class MailView : public WindowBase {
 public:
  // What to do after each download that ends while the window is open. Only the latest call counts.
  virtual void AfterDownloads(std::function<void()> action) = 0;
};
