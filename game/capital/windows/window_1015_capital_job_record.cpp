/*
 * Shows those who have held a title, each with portrait, name, alliance and the date on which the
 * term began. Opening the window takes over the history from the parameter, drops the entries that
 * cannot be shown and redraws the list. The order stays as it was given, and the window listens to
 * no events, so the rows do not change while it is open.
 */
#include "game/capital/windows/window_1015_capital_job_record.h"

#include "game/activity/event_records.h"
#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/timeutils.h"
#include "game/corps/alliance_records.h"
#include "game/icons/player_head.h"
#include "game/player/player_icons.h"

namespace {

class WindowActivityCapitalJobRecord : public WindowBase {
 public:
  void InitUI() override {
    InitModal("slg_popup_capital_war_hero_job_history.ani");
    root->At("title/title_label")->setString(tr("loc_kvk_2_appoint_record"));
    root->At("empty_label")->setString(tr("loc_kvk_2_appoint_record_desc_1"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(holders_); },
         .file = "slg_popup_capital_war_hero_job_history_res.ani",
         .heights = {55},
         .show = [this](int index, const Ref<Node>& row) { ShowHolder(*holders_[index], row); }});
    list_->setContentSize({350, 208});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    holders_ = ReadParam<CapitalJobRecordParam>(param)->positionHistory;
    // ShowHolder dereferences the player without a check, so records lacking one must go before
    // the list is drawn. This also has to precede the choice of skin: a history made up only of
    // such records counts as empty.
    std::erase_if(holders_, [](const auto& holder) { return !holder->player; });
    root->setSkin(holders_.empty() ? "empty" : "ordinary");
    list_->refresh();
  }

 private:
  static void ShowHolder(const TitleHolderRecord& holder, const Ref<Node>& row) {
    UpdatePlayerHead(row->At("player_head_anim"), *holder.player);
    row->At("player_name_label")->setString(holder.player->name);
    UpdateAllianceIconAndName(row->At("badge_anim"), row->At("corps_name_label"), holder.alliance);
    // The start time is in milliseconds and the conversion takes seconds; the date is in UTC.
    const CalendarDate date = timeutils::TimeStampToUTCDate(holder.startTime / 1000);
    row->At("time_label")->setString(timeutils::FormatDateAndTime(date));
  }

  std::vector<Ref<TitleHolderRecord>> holders_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowActivityCapitalJobRecord> kCapitalJobRecord(CapitalJobRecordParam::kWindow);

}  // namespace
