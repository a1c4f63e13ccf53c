/*
 * Shows one title at a time, with its holder, its buffs and the time the holder has spent in
 * office. title_ decides what is on display: UpdateUI looks up its holder and stores the start
 * time, from which ShowTimeInOffice works out the label again on each update. Paging and the job
 * event both go through UpdateUI. The king's alliance is read once on opening, for the window that
 * appoints.
 */
#include "game/capital/windows/window_1014_capital_set_job.h"

#include <algorithm>

#include "game/activity/event_records.h"
#include "game/capital/data_capital.h"
#include "game/capital/windows/title_buffs.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/corps/alliance_records.h"
#include "game/icons/capital_title.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

namespace {

class WindowActivityCapitalSetJob : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_capital_war_hero_job_current_player.ani");
    SetButtonText(ButtonAt(root, "btn", "1"), tr("loc_kvk_2_appoint_record"));
    SetButtonText(ButtonAt(root, "btn", "2"), tr("loc_guild_member_list"));
    root->At("time_label")->setString("");
    root->OnClick([this](const Ref<Node>& button) { OnClick(*button); });
    callbackOnUpdate = [this](double) { ShowTimeInOffice(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<CapitalTitleParam>(param);
    const auto king = FindRecord(opened->positions, 1);
    // Without a king the alliance is an empty Ref, and is passed on as such.
    kingsAlliance_ = king ? king->alliance : Ref<AllianceSimpleRecord>();
    title_ = opened->jobIndex;
    UpdateUI();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_capital_update_job) UpdateUI();
    return true;
  }

 private:
  void OnClick(const Node& button) {
    const std::string& type = button.buttonType();
    if (type == "guanbi") GoBack();
    if (type == "xiayige") TurnPage(1);
    if (type == "shangyiye") TurnPage(-1);
    if (type != "btn") return;
    // Both buttons have the type "btn" and differ only in their id.
    if (button.buttonID() == "1") OpenCapitalJobRecord(title_);
    if (button.buttonID() == "2") OpenCapitalJobAppoint(title_, kingsAlliance_);
  }

  void TurnPage(int step) {
    title_ += step;
    // The titles form a ring: a step past the last leads to 1, and a step back from 1 gives 0,
    // which becomes the last. This holds for steps of one.
    if (title_ > kCapitalTitles) title_ = 1;
    if (title_ < 1) title_ = kCapitalTitles;
    UpdateUI();
  }

  void UpdateUI() {
    const Ref<TitleHolderRecord> holder = GetCapitalJobData(title_);
    GroupAt(root, "btn")->setSkin(IsCapitalKing2() ? "skin2" : "skin1");
    root->setSkin(holder ? "ordinary" : "empty");
    startTime_ = holder ? holder->startTime : 0;
    // ShowTimeInOffice leaves the label alone when there is no start time, so the previous
    // holder's time would stay on display without this.
    if (startTime_ == 0) root->At("time_label")->setString("");
    UpdateCapitalJobVIew(root->At("hero_job_anim"), title_, holder, 3);
    root->At("title/title_label")->setString(GetCapitalTitleName(title_));
    ShowTitleBuffs(root->At("slider"), "popup_capital_war_hero_job_current_player_res.ani", title_);
    ShowTimeInOffice();
  }

  void ShowTimeInOffice() {
    if (startTime_ == 0) return;
    // The server's clock may have been set back since.
    const std::int64_t elapsed = std::max<std::int64_t>(-MillisecondsUntil(startTime_), 0) / 1000;
    // A start 90500 ms ago gives 90 seconds; one that lies 500 ms ahead gives 0 and not a negative
    // time.
    root->At("time_label")->setString(timeutils::FormatTimePeriod2(elapsed));
  }

  int title_ = 1;
  Ref<AllianceSimpleRecord> kingsAlliance_;
  std::int64_t startTime_ = 0;  // ms, of the holder on display; 0: there is none
};

const RegisterWindow<WindowActivityCapitalSetJob> kCapitalSetJob(CapitalTitleParam::kWindow);

}  // namespace
