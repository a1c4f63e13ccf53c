// The alliance's activities, two to a line, under two folding bars: the open ones, and those still to come.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/request_lock.h"
#include "game/common/layout_parts.h"
#include "host/ui/scroll_slider.h"

class ConfigRow;
struct AllianceActivityRecord;

// The functions run while the window is open and may capture it.
struct AllianceActivitiesParam {
  int type = 1;                 // see GetCorpsActivityByType
  bool isComingSorted = false;  // lists those still to come by start time; false: in the order received
  // Shows the state of an open activity in its cell: a skin, "name_label2" and "name_label3". Both labels start empty.
  std::function<void(const AllianceActivityRecord& activity, const Ref<Node>& cell)> showState;
  std::function<void(const AllianceActivityRecord& activity, const ConfigRow& row)> open;
};

class AllianceActivities {
 public:
  void Install(const Ref<Node>& area, AllianceActivitiesParam param);
  void Unfold() { folded_.clear(); }
  void Show(bool isKeepPosition);
  void Update();  // in each frame
  void Hide();    // stops the countdowns until the next Show
  // A line in a cell counts down the time left. At its end the activities are requested again.
  void CountDown(const Ref<Node>& label, const std::string& key, std::int64_t endTime);
  void CountDown(const Ref<Node>& label, Countdown countdown) { countdowns_.Set(label, std::move(countdown)); }

 private:
  struct Row {
    int bar = 0;                                          // its bar: 1 open activities, 2 those still to come
    std::vector<Ref<AllianceActivityRecord>> activities;  // none: the bar itself
  };
  void Prepare();
  void ShowBar(int bar, const Ref<Node>& node);
  void ShowCell(int bar, const Ref<AllianceActivityRecord>& activity, const Ref<Node>& cell);
  void Tap(const Row& row, const Ref<Node>& button);

  AllianceActivitiesParam param_;
  Ref<GUIScrollSlider> list_;
  std::vector<Ref<AllianceActivityRecord>> shown_;
  std::int64_t cameAt_ = 0;  // ms, when shown_ arrived
  std::vector<Row> rows_;
  std::map<int, bool> folded_;  // by bar
  CountdownLabels countdowns_;
  RequestLock lock_;
  bool isOutdated_ = false;   // an activity has begun since shown_ arrived
  std::int64_t askedAt_ = 0;  // seconds
};
