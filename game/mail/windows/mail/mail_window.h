// Window 210: the player's mails, and what his troops have done on the shared maps. On one side is the list of a tab,
// on the other the content of the selected entry. Only this folder includes this header.
//
//   window_210_mail.cpp  building, the bar of tabs, the list
//   letter_tab.cpp       the first two tabs: mails
//   report_tab.cpp       the third one: reports, which battle_report.h and gathered.h show
//
// The root's skin tells what the window shows ("word", "reward", "slg_battle" ...). Each repaint redraws the selected
// entry. The selection is a position in the list: when its mail is removed, the next one moves up.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "game/mail/data_mail.h"
#include "game/mail/windows/window_210_mail.h"
#include "host/ui/scroll_slider.h"

class WindowMail;

// What the list holds, and what shows beside it. Positions in the list count from 1. A tab lives as long as the window,
// so its callbacks are wrapped in window.WhileOpen.
class MailTab {
 public:
  explicit MailTab(WindowMail& window) : window(window) {}
  virtual ~MailTab() = default;

  virtual void Enter(int mailType, int position) = 0;  // the player comes to it; the entry there is selected
  virtual void ReadList() = 0;                         // before each repaint
  virtual int GetCount() const = 0;
  virtual void ShowRow(int position, const Ref<Node>& row) = 0;
  virtual void OnRowClick(int position, const Ref<Node>& button) = 0;
  virtual void ShowSelected() = 0;                    // beside the list
  virtual void OnClick(const Ref<Node>& button) = 0;  // of all buttons that the window doesn't handle itself
  virtual bool IsWaiting() const { return false; }    // for an answer; until then no event repaints it

  int GetSelected() const { return curSelectMailIndex; }  // behind the last entry when nothing is selected

 protected:
  WindowMail& window;
  int curSelectMailIndex = 1;
};

std::unique_ptr<MailTab> CreateLetterTab(WindowMail& window);
std::unique_ptr<MailTab> CreateReportTab(WindowMail& window);

class WindowMail final : public MailView {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;
  void AfterDownloads(std::function<void()> action) override { afterDownloads = std::move(action); }

  void UpdateUI();        // everything
  void UpdateMailList();  // the list, and the content of the selected entry

 private:
  using MailParam::slgBattle;

  MailTab& GetTab() const { return mailType == slgBattle ? *reports_ : *letters_; }
  void OnButton(const Ref<Node>& button);
  void ChooseTab(int tab);
  void UpdateTabButton(int tab);
  void ClearMailInfo();
  void FlipX();

  int mailType = MailType::system;  // the tab that shows
  const std::unique_ptr<MailTab> letters_ = CreateLetterTab(*this), reports_ = CreateReportTab(*this);
  Ref<GUIScrollSlider> mailSlider;
  std::function<void()> afterDownloads;
};

std::string CutMailTitle(const std::string& title);  // as long as a row of the list has room for
