// The notices and the age warning that lie on the host's login window before the game starts.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "host/ui/node.h"

inline constexpr int kLoginWindow = 2;

struct NoticeRecord {
  double sort = 0;  // the order of the tabs, greatest first
  std::string tab, title, content;
  std::int64_t time = 0;  // seconds
};

extern std::vector<NoticeRecord> NoticeList;  // the latest from the web server

// Installs the callbacks by which the host asks for the notices and shows them.
void InstallNoticeCallbacks();

// A layer over the whole login window. It takes every touch until its close button is tapped.
class WindowNotice : public Node {
 public:
  static Ref<WindowNotice> CreateWarning(const std::string& channel);
  static Ref<WindowNotice> CreateNotices(const std::vector<NoticeRecord>& noticeList);

 private:
  void Cover(const std::string& file);
  void ShowWaringView(const std::string& channel);
  void ShowNoticeView();
  void ShowCurrent();
  void ShowTabs();

  Ref<Node> root_;
  std::vector<NoticeRecord> notices_;
  int tab_ = 1;
};
