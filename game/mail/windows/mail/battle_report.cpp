/*
 * Shows a battle report as a list and moves between its overview and the pages of its rounds. Each
 * move builds new rows, stores them in SLGPvpData and refreshes the one list, whose callbacks read
 * from there. A click is resolved through the row it belongs to, which supplies the round or
 * replay to open.
 */
#include "game/mail/windows/mail/battle_report.h"

#include <utility>

#include "game/battle/replays.h"
#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/slg/data_slg.h"
#include "host/ui/window.h"

namespace {

constexpr int kDamageRules = 1020;

ListParam MakeReportList() {
  ListParam param;
  // An unused entry 0 lets a row's kind serve directly as the index.
  param.files = {""};  // the kinds of rows count from 1
  param.heights = {0};
  for (int kind = 1; kind <= SLGReportRow::last; ++kind) {
    // Used without a test, since each kind from 1 to `last` has a prototype.
    const auto prototype = GetSLGMailItemPrototype(kind);
    param.files.push_back(prototype->aniName);
    param.heights.push_back(prototype->itemHeight);
  }
  return param;
}

}  // namespace

void BattleReport::RefreshSLGMailInfo(const Ref<SLGReportEntry>& entry, int position) {
  curSLGMailData = entry;
  position_ = position;
  window_.root->setSkin("slg_battle");
  // Created once and reused for later reports: the callbacks read the members anew on each call.
  if (!reportSlider) {
    ListParam param = MakeReportList();
    param.count = [this] { return Count(SLGPvpData); };
    param.kind = [this](int index) { return SLGPvpData.at(index).prototypeType; };
    param.show = [this](int index, const Ref<Node>& item) {
      ShowReportRow(item, SLGPvpData.at(index), curSLGMailData, curSLGMailTag);
    };
    param.click = [this](int index, const Ref<Node>& button) { OnButton(index, button); };
    reportSlider = CreateList(window_.root->At("slg_battle"), std::move(param));
  }
  reportSlider->setVisible(true);
  curSLGMailTag = 1;
  if (GetSLGMailViewRound(*curSLGMailData)) {
    ShowRows(GetSLGMailViewData(*curSLGMailData));
  } else {
    ShowRows(GetSLGMailViewDataOne(*curSLGMailData, 1, "hero"));
  }
}

void BattleReport::Hide() const {
  if (reportSlider) reportSlider->setVisible(false);
}

void BattleReport::ShowRows(std::vector<SLGReportViewRow> rows, int first) {
  SLGPvpData = std::move(rows);
  reportSlider->refresh(true);
  // Jumps only after the refresh, when the list has the new rows. Row 0 needs no jump.
  if (first > 0) reportSlider->jumpToRow(first);
}

void BattleReport::ShowRound(int round) {
  const std::vector<std::string> tagNames = GetSLGMailTagNames(*curSLGMailData);
  // Tabs count from 1, names from 0.
  ShowRows(GetSLGMailViewDataOne(*curSLGMailData, round, tagNames.at(curSLGMailTag - 1)));
}

void BattleReport::OnButton(int index, const Ref<Node>& button) {
  const std::string& type = button->buttonType();
  const int id = GetButtonNumber(*button);
  const SLGReportViewRow row = SLGPvpData.at(index);  // the list changes under it
  if (type == "guanbi") window_.GoBack();
  if (type == "fanhui") ShowRows(GetSLGMailViewData(*curSLGMailData), slgMailViewDataIndex);
  if (type == "info") OpenWindow(kDamageRules);
  if (type == "bofang") Replay(row.reportId);
  // Ignores the tab already open and numbers the row has no tab for.
  if (type == "tag" && id != curSLGMailTag && id >= 1 && id <= Count(row.tagStr)) {
    curSLGMailTag = id;
    ShowRound(row.roundNum);
  }
  if (type == "specifics") {
    // Remembers the clicked row, so that "fanhui" returns to the same place in the overview.
    slgMailViewDataIndex = index;
    ShowRound(row.roundNum);
  }
}

void BattleReport::Replay(std::int64_t reportId) const {
  if (reportId <= 0) return;
  gSLGData.MailBattleBackIndex = position_;
  RequestBattleReplayByID(reportId, {.returnEvent = EVENT_TYPE::e_event_type_slg_battle_back});
}
