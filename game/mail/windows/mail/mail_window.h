// Window 210: the player's mails, and what his troops have done on the shared maps. On one side is the list of a tab,
// on the other the content of the selected entry. Only this folder includes this header.
//
//   window_210_mail.cpp    building, tabs, the list, selecting, what is done with all mails
//   mail_body.cpp          a mail: its text, and what comes with it
//   reports.cpp            the entries of the third tab; battle_report.h and gathered.h show them
//
// The root's skin tells what the window shows ("word", "reward", "slg_battle" ...). Each repaint redraws the selected
// entry. The selection is a position in the list: when its mail is removed, the next one moves up.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/common/controls/request_lock.h"
#include "game/mail/data_mail.h"
#include "game/mail/windows/mail/battle_report.h"
#include "game/mail/windows/window_210_mail.h"
#include "host/ui/scroll_slider.h"

struct CalendarDate;
struct OtherPlayerInfoRecord;

class WindowMail final : public MailView {
 public:
  // ---- window_210_mail.cpp ----
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;
  void AfterDownloads(std::function<void()> action) override { afterDownloads = std::move(action); }
  void UpdateUI();

 private:
  using MailParam::slgBattle;

  void OnButton(const Ref<Node>& button);
  void ChooseTab(int tab);
  void UpdateTabButton(int tab);
  void UpdateMailList();
  void RefreshMailState(const Ref<Node>& cell, int position, const MailRecord& mail);
  void SelectRow(int position);
  void ShowSelected();
  void ClaimAll();
  void DeleteAll();
  void DeleteSelected();
  void FlipX();

  int mailType = MailType::system;
  int curSelectMailIndex = 1;         // from 1
  Ref<MailRecord> curSelectMailData;  // empty in the third tab, and when nothing is selected
  // The mail that was tapped, or is being marked as read. It stays the one that shows, even when new mails move it.
  std::optional<std::int64_t> awaitedMail;
  std::vector<Ref<MailRecord>> mailList;
  std::vector<Ref<SLGReportEntry>> reportList;
  Ref<GUIScrollSlider> mailSlider;
  RequestLock deletion;  // of the reports
  std::function<void()> afterDownloads;

  // ---- mail_body.cpp ----
  void ClearMailInfo();
  void RefreshMailInfo(const Ref<MailRecord>& mail);
  void ShowText(const std::string& area, const MailRecord& mail);
  Ref<Node> GetGotoBtn(const MailRecord& mail);
  void OpenLink(const MailRecord& mail);
  void RequestPlayerCard(const MailRecord& mail);
  void ShowPlayerInfo();
  void OpenPlayer();
  void ShowTech(const MailRecord& mail);
  void OpenTech();
  void ShowRecommendation(const MailRecord& mail);
  void OpenRecommended();
  void AnswerRecommendation(bool isAccepted);
  void Translate();
  void invadeResultReport(const MailRecord& mail);

  std::int64_t cardPlayerId = 0;          // whom the mail is about
  Ref<OtherPlayerInfoRecord> playerCard;  // empty until the answer

  // ---- reports.cpp ----
  void RefreshMailStateSLG(const Ref<Node>& cell, int index, const SLGReportEntry& entry);
  void ShowReport(const Ref<SLGReportEntry>& entry);

  BattleReport battle_{*this};
  Ref<GUIScrollSlider> resRportSlider;
};

std::string FormatDate(const CalendarDate& date);    // 2024-05-31
std::string CutMailTitle(const std::string& title);  // as long as a row of the list has room for
