// The alliance's rallies and wars, the marches on the player's own city, and the alliance's activities on the map.
#include "game/slg/windows/window_635_slg_map_military.h"

#include "game/activity/data_activity.h"
#include "game/activity/event_records.h"
#include "game/common/controls/list.h"
#include "game/common/controls/tabs.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/corps/corps_services.h"
#include "game/corps/enums.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/troops/military.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// Fills the state part of one activity's row: energy and remaining count, levels, or the stage of
// an invasion. An activity with another id is left as it is.
void ShowActivity(AllianceActivities& list, const AllianceActivityRecord& activity, const Ref<Node>& cell) {
  const auto write = [&](const char* skin, const std::string& first, const std::string& second = "") {
    cell->setSkin(skin);
    cell->At("name_label2")->setString(first);
    cell->At("name_label3")->setString(second);
  };
  if (activity.id == CORPS_ACTIVITY_TYPE::eventArtillery) {
    // Set before the data is checked, so that the row has its skin even while there is no boss
    // record.
    cell->setSkin("skin2");
    if (const auto& boss = activity.mapBoss1) {
      write("skin2", tr("loc_corps_activity_tips_11", {boss->energy, GetSLGCfgNumberById(403)}),
            tr("loc_corps_activity_tips_12", {boss->remain}));
    }
  } else if (activity.id == CORPS_ACTIVITY_TYPE::northBattlefield) {
    cell->setSkin("skin2");
    if (const auto& boss = activity.mapBoss2) {
      write("skin2", tr("loc_corps_activity_tips_13", {boss->lvl}), tr("loc_corps_activity_tips_14", {boss->totalLvl}));
    }
  } else if (activity.id == CORPS_ACTIVITY_TYPE::invade) {
    const auto& invasion = activity.invasion;
    // A missing record is treated like an invasion that isn't open.
    if (!invasion || invasion->state == "NOT_OPEN") {
      write("skin1", tr("loc_corps_activity_tips_7"));
    } else if (invasion->state == "TIMED") {
      // Clears both lines first; the countdown then takes over the first one, and the second stays
      // empty. The start time is in milliseconds and the countdown takes seconds.
      write("skin1", "");
      list.CountDown(cell->At("name_label2"), "loc_corps_activity_tips_8", invasion->timing.startTime / 1000);
    } else {
      // Reached in every state other than NOT_OPEN and TIMED.
      write("skin2", tr("loc_corps_activity_tips_9", {invasion->personalScore}),
            tr("loc_corps_activity_tips_10", {invasion->defeated, 2}));
    }
  }
}

}  // namespace

void windowSlgMapMilitary::InitUI() {
  InitModal("slg_popup_corps_muster.ani");
  root->At("title/title_label")->setString("");
  root->At("empty_label")->setString(tr("loc_expedition_record_null"));
  SetButtonText(ButtonAt(root, "jijie"), "");
  activities_.Install(
      root->At("slider_activity"),
      {.type = kActivitiesOnMap,
       .showState = [this](const AllianceActivityRecord& activity,
                           const Ref<Node>& cell) { ShowActivity(activities_, activity, cell); },
       .open =
           [this](const AllianceActivityRecord&, const ConfigRow& row) {
             const std::int64_t module = row.intValue("module_id");
             // An activity without a module has no view to open, so the tap does nothing and this
             // window stays.
             if (module <= 0) return;
             OpenActivityMainView(static_cast<int>(module));
             GoBack();
           }});
  root->OnClick([this](const Ref<Node>& button) {
    if (button->buttonType() == "guanbi") GoBack();
    if (button->buttonType() == "jijie") OpenWindow(kAutoJoinWindow, AutoJoinParam{.resp = initParam.resp});
    if (button->buttonType() == "tag") UpdateTabView(GetButtonNumber(*button));
  });
  // The animation is only started when the window was opened with isMsg, so the event is tied to
  // that way of opening.
  root->OnAnimationEnd("Animation", [] { PostEvent(EVENT_TYPE::e_event_trigger_event_enter_slg_assemble_detail_ui); });
  callbackOnUpdate = [this](double) { OnUpdate(); };
}

void windowSlgMapMilitary::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  initParam = *ReadParam<MilitaryListParam>(param);
  // 0 means that no tab is chosen yet. It makes UpdateTabView accept the first tab even if it was
  // the last one open before, and OnDoEvent leaves the views alone until then. It has to be reset
  // before ShowTabs.
  tabIndex = 0;
  militaryStateMap.clear();
  activities_.Unfold();
  TakeAutoJoinState(initParam.resp);
  // The lists are drawn at once from the data at hand, and again when the update event comes.
  RequestSLGMilitary();
  if (initParam.isMsg) root->playAnimation("Animation");
  ShowTabs();
}

// The war and the activities are those of his alliance.
void windowSlgMapMilitary::ShowTabs() {
  const bool hasCorps = IsHasCorps();
  for (int tab = kWar; tab <= kActivities; ++tab) ShowButton(ButtonAt(root, "tag", tab), hasCorps);
  // Without an alliance the tab buttons are hidden and only the marches on his own city are left
  // to show. This runs again when he joins or leaves one while the window is open.
  UpdateTabView(hasCorps ? kWar : kAlert);
}

void windowSlgMapMilitary::TakeAutoJoinState(const Ref<AutoJoinState>& state) {
  initParam.resp = state;
  // Without a state or a timing the end is 0, which OnUpdate treats as switched off.
  endTime = state && state->timing ? state->timing->EndSecond() : 0;
  // Makes the next OnUpdate redraw the button at once instead of waiting for the second to change.
  shownAt_ = 0;
}

bool windowSlgMapMilitary::OnDoEvent(const Event& event) {
  WindowBase::OnDoEvent(event);
  if (tabIndex == 0) return true;
  switch (event.GetEvent()) {
    case EVENT_TYPE::e_event_type_slg_update_military: UpdateView(); break;
    // Keeps the scroll position, since the player may be reading the list when the data changes.
    case EVENT_TYPE::e_event_type_corps_activity_update: UpdateView(true); break;
    // The activities are asked for again when the day changes.
    case EVENT_TYPE::e_event_type_span_day_time_stamp: RequestCorpsActivity(kActivitiesOnMap); break;
    case EVENT_TYPE::e_event_type_is_has_corps_change:
      RequestSLGMilitary();
      ShowTabs();
      break;
  }
  return true;
}

void windowSlgMapMilitary::UpdateTabView(int id) {
  // The open tab isn't built twice, and other numbers are refused because titles below is read at
  // id - 1: the tabs have to be numbered from 1 to 3.
  if (id == tabIndex || id < kWar || id > kActivities) return;
  tabIndex = id;
  ::ShowTabs(root, "tag", {tr("loc_intelligence_warfare"), tr("loc_intelligence_alert"), tr("loc_activity")}, id);
  const char* const titles[] = {
      "loc_intelligence_warfare", "loc_intelligence_alert", "loc_corps_main_ui_title_activity"};
  root->At("title/title_label")->setString(tr(titles[id - 1]));
  if (id == kActivities) RequestCorpsActivity(kActivitiesOnMap);
  UpdateView();
}

void windowSlgMapMilitary::UpdateView(bool isKeepPosition) {
  tickers_.clear();
  // Hidden for each tab; only the branch for the activities shows them again.
  activities_.Hide();
  if (tabIndex == kActivities) {
    root->setSkin("activity");
    activities_.Show(isKeepPosition);
    return UpdateTabRed();
  }
  if (tabIndex == kWar) {
    militarList = GetSLGMilitary();
    for (SLGMilitaryEntry& entry : militarList) {
      // A freshly fetched list has lost what the player unfolded. Folded entries get back the
      // state remembered under the key of their march; entries in another state keep it. The
      // memory lasts until the window is opened again.
      if (entry.militaryState != kFolded) continue;
      const auto remembered = militaryStateMap.find(military::GetMapKey(*entry.military->march));
      if (remembered != militaryStateMap.end()) entry.militaryState = remembered->second;
    }
    root->At("reward_label")->setString(tr("loc_slg_monster_assemble_info_1") + ToText(gSLGData.remainJoinReward));
    root->setSkin(militarList.empty() ? "empty" : "ordinary");
  } else {
    militarList = GetSLGMilitary2();
    root->setSkin(militarList.empty() ? "empty_alarm" : "alarm");
  }
  UpdateWarView();
  UpdateTabRed();
}

// The list is made on first use and kept. Its callbacks read militarList each time, so after a
// change of that list a refresh is enough.
void windowSlgMapMilitary::UpdateWarView() {
  if (!militarySlider) {
    constexpr auto kRow = "slg_popup_corps_muster_res_btn.ani", kRally = "slg_popup_corps_muster_newres.ani";
    militarySlider = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(militarList); },
         .files = {kRow, kRow, kRow, kRow, kRally, kRally},
         .heights = {114, 114, 114, 90, 90, 250},
         .kind = [this](int index) { return militarList[index].militaryState - 1; },
         .show = [this](int index, const Ref<Node>& row) { ShowRow(index, row); },
         .click = [this](int index, const Ref<Node>& button) { TapRow(index, button); }});
  }
  // Taken again on each update, so that the list follows the size its frame has under the skin
  // just set.
  militarySlider->setContentSize(root->At("slider")->getContentSize());
  militarySlider->refresh();
}

void windowSlgMapMilitary::UpdateTabRed() {
  // Counted from the sources and not from militarList, which holds only the list of one tab. The
  // order has to follow the tab numbers.
  const int counts[] = {
      Count(GetSLGMilitary()), Count(GetSLGMilitary2()), GetCorpsActivityRedPointNum(kActivitiesOnMap)};
  for (int tab = kWar; tab <= kActivities; ++tab) {
    const Ref<Node> face = FaceAt(root, "tag", tab);
    face->At("num")->setString(ToText(counts[tab - 1]));
    face->At("notify")->setVisible(counts[tab - 1] > 0);
  }
}

// Everything on the rows and the button changes every second.
void windowSlgMapMilitary::OnUpdate() {
  // Runs on every update; the rest of this method goes on only once a second.
  activities_.Update();
  const std::int64_t now = ServerSeconds();
  if (now == shownAt_) return;
  shownAt_ = now;
  UpdateTimes();
  // With an end at 1000 and the clock at 940, the button counts down from 60 seconds. At 0 or
  // below it shows the plain caption.
  const std::int64_t left = endTime - now;
  SetButtonText(ButtonAt(root, "jijie"),
                left > 0 ? tr("loc_slg_monster_assemble_Auto_2") + timeutils::FormatTimePeriod(left).text
                         : tr("loc_slg_monster_assemble_Auto_1"));
}

namespace {
const RegisterWindow<windowSlgMapMilitary> kMilitary(kMilitaryListWindow);
}
