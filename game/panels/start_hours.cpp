/*
 * Lets the player pick one of the full hours left in the UTC day and passes it to a callback.
 * Install wires the window and must run before Offer, which uses the list it makes. Offer fixes
 * the moment that the rows are counted from, so row i stands for first_ + i. The handlers keep
 * this object and the window by reference, so both must outlive them.
 */
#include "game/panels/start_hours.h"

#include <fmt/format.h>

#include <utility>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "host/ui/window.h"

void StartHours::Install(WindowBase& window, StartHoursParam param) {
  // Also the end of the list: with first_ at 20 it has the four rows 20 to 23, and at 24 none.
  constexpr int kHoursOfDay = 24;
  window.InitPopup("confirm_window_select_time.ani");
  window.root->At("title/title_label")->setString(tr(param.titleKey));
  SetButtonText(ButtonAt(window.root, "queren"), tr(param.confirmKey));
  list_ = CreateList(
      window.root->At("slider"),
      {.count = [this] { return kHoursOfDay - first_; },
       .file = "confirm_window_select_time_res_btn.ani",
       .heights = {45},
       .show = [this](int i, const Ref<Node>& row) { ShowHour(i, row); },
       .click =
           [this](int index, const Ref<Node>& button) {
             if (button->buttonType() != "tick") return;
             chosen_ = first_ + index;
             list_->refresh();
           }});
  window.root->OnClick([this, &window, start = std::move(param.start)](const Ref<Node>& button) {
    if (button->buttonType() == "guanbi") window.GoBack();
    if (button->buttonType() != "queren") return;
    window.GoBack();
    start(chosen_);
  });
}

void StartHours::Offer() {
  now_ = ServerSeconds();
  first_ = chosen_ = timeutils::TimeStampToUTCDate(now_).hour + 1;
  list_->refresh(true);
}

void StartHours::ShowHour(int index, const Ref<Node>& row) const {
  // Whole division drops the minutes: at 14:20 UTC row 0 is 15:00 UTC, the same hour that first_
  // gives, and a device two hours ahead shows 17:00.
  const CalendarDate local = timeutils::TimeStampToDate((now_ / kHour + index + 1) * kHour);
  const int hour = first_ + index;
  row->At("time_label")->setString(tr("loc_activity_slg_invasion_time_list", {fmt::format("{:02}:00:00", hour)}));
  row->At("local_label")
      ->setString(tr("loc_activity_slg_invasion_local_time",
                     {fmt::format("{:04}/{:02}/{:02} {:02}:{:02}:{:02}", local.year, local.month, local.day, local.hour,
                                  local.min, local.sec)}));
  SetButtonLook(ButtonAt(row, "tick"), hour == chosen_ ? "activation" : "not_activation");
}
