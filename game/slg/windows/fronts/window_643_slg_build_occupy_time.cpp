// How long each alliance has held a front, as it was when the window opened.
#include "game/slg/windows/fronts/window_643_slg_build_occupy_time.h"

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/timeutils.h"
#include "game/corps/alliance_records.h"
#include "game/slg/map_names.h"
#include "host/ui/window.h"

namespace {

// InitUI sets the captions that are the same for every front; the title and the rows depend on the
// parameter and are set at each opening. The parameter is used without a test, so the window has
// to be opened with an SLGOccupyTimeParam.
class WindowSLGBuildOccupyTime : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("event_building_fortrees_popup_time.ani");
    root->At("corps_label")->setString(tr("loc_activity_slg_occupation_details_1"));
    root->At("time_label")->setString(tr("loc_activity_slg_occupation_details_2"));
    root->At("desc_label")->setString(tr("loc_activity_slg_occupation_details_3"));
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<SLGOccupyTimeParam>(param);
    root->At("title/title_label")->setString(GetSLGBuildingName(opened->cfgId));
    // The callbacks hold on to the parameter, because rows may be drawn after OnOpenWindow has
    // returned.
    ShowList(
        root->At("slider"),
        {.count = [opened] { return Count(opened->occupyTime); },
         .file = "event_building_fortrees_popup_time_res.ani",
         .heights = {26},
         .show =
             [opened](int index, const Ref<Node>& row) {
               const SLGOccupyTime& hold = opened->occupyTime[index];
               row->setSkin(hold.occupyNow ? "occupy" : "ordinary");
               // The rank is just the place in the list, so index 0 shows 1. Nothing is sorted
               // here: the records must arrive with the longest time first.
               row->At("rank_label")->setString(ToText(index + 1));
               // A record without an alliance keeps its row, rank and time, but its name stays
               // empty.
               row->At("name_label")
                   ->setString(hold.alliance ? GetNameAddServerID(hold.alliance->zoneId, hold.alliance->name) : "");
               row->At("time_label")->setString(timeutils::FormatTimePeriod2(hold.duration));
             }});
  }
};

const RegisterWindow<WindowSLGBuildOccupyTime> kOccupyTime(SLGOccupyTimeParam::kWindow);

}  // namespace
