// The alliance's activities, two to a line, under two folding bars: the open ones, and those still to come.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/request_lock.h"
#include "host/ui/scroll_slider.h"

class ConfigRow;
struct AllianceActivityRecord;

// The functions run while the window is open and may capture it.
struct AllianceActivitiesParam {
  int type = 1;                 // see GetCorpsActivityByType
  bool isComingSorted = false;  // by their start, else as they come
  // Writes the state of an open one into its cell: a skin, "name_label2" and "name_label3". They are empty before.
  std::function<void(const AllianceActivityRecord& activity, const Ref<Node>& cell)> showState;
  std::function<void(const AllianceActivityRecord& activity, const ConfigRow& row)> open;
};

class AllianceActivities {
 public:
  void Install(const Ref<Node>& area, AllianceActivitiesParam param);
  void Unfold() { folded_.clear(); }
  void Show(bool isKeepPosition);
  void Update();  // in each frame
  void Hide();    // nothing counts down until they are shown again
  // A line in a cell counts down the time left. At its end the activities are requested again.
  void CountDown(const Ref<Node>& label, const std::string& key, std::int64_t endTime);
  void CountDown(const Ref<Node>& label, Countdown countdown) { countdowns_.Set(label, std::move(countdown)); }

 private:
  struct Row {
    int bar = 0;                                          // 1 above those that are open, 2 above the others
    std::vector<Ref<AllianceActivityRecord>> activities;  // none: the bar itself
  };
  void Prepare();
  void ShowBar(int bar, const Ref<Node>& node);
  void ShowCell(int bar, const Ref<AllianceActivityRecord>& activity, const Ref<Node>& cell);
  void Tap(const Row& row, const Ref<Node>& button);

  AllianceActivitiesParam param_;
  Ref<GUIScrollSlider> list_;
  std::vector<Ref<AllianceActivityRecord>> shown_;
  std::int64_t cameAt_ = 0;  // ms, when those came
  std::vector<Row> rows_;
  std::map<int, bool> folded_;  // by bar
  CountdownLabels countdowns_;
  RequestLock lock_;
  bool isOutdated_ = false;   // something has begun since they came
  std::int64_t askedAt_ = 0;  // seconds
};
