// The selected battle beside the list: an overview, and a page for each round (game/mail/report_rows.h).
#pragma once

#include <cstdint>
#include <vector>

#include "game/mail/report_rows.h"
#include "host/ui/scroll_slider.h"

class WindowBase;

class BattleReport {
 public:
  explicit BattleReport(WindowBase& window) : window_(window) {}

  // Begins with its first page. After a replay the player comes back to `position` in the list.
  void RefreshSLGMailInfo(const Ref<SLGReportEntry>& entry, int position);
  void Hide() const;

 private:
  void ShowRows(std::vector<SLGReportViewRow> rows, int first = 0);
  void ShowRound(int round);
  void OnButton(int index, const Ref<Node>& button);
  void Replay(std::int64_t reportId) const;

  WindowBase& window_;
  Ref<SLGReportEntry> curSLGMailData;
  int position_ = 1;
  std::vector<SLGReportViewRow> SLGPvpData;
  int curSLGMailTag = 1;         // the tab of a round's page
  int slgMailViewDataIndex = 0;  // the row in the overview from which it was opened
  Ref<GUIScrollSlider> reportSlider;
};

// Fills a row of its pages (report_rows.cpp). `tab` is the selected one of a round's page.
void ShowReportRow(const Ref<Node>& item, const SLGReportViewRow& row, const Ref<SLGReportEntry>& report, int tab);
