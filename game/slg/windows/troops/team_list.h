// Window 622: the player chooses the troop that marches. The window lists the troops and sends the orders; the tip
// beside a troop is a part of its own.
#pragma once

#include <functional>
#include <optional>
#include <set>
#include <string_view>
#include <vector>

#include "game/slg/slg_records.h"
#include "game/slg/troop_strength.h"
#include "game/slg/windows/troops/march_tip.h"
#include "game/slg/windows/troops/window_622_slg_team_list.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/window.h"

struct SLGMarchReply;

class WindowSLGTeamList : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;

 private:
  static bool CanMarch(const SLGTroopData& troop);

  // The row's index is the number of its troop; the title is row 0.
  struct Row {
    enum Kind { kTitle, kCustom, kEmpty, kLock } kind = kTitle;
    Ref<SLGTroopData> troop;
    SLGTroopLock lock;
    std::optional<std::string_view> icon;  // of its troop's state, as it was painted
  };

  void OnUpdate();
  void UpdateUI();
  void PrePareTeamData();
  void ShowRow(int index, const Ref<Node>& item);
  void ShowTroop(Row& row, const Ref<Node>& card) const;
  void TapRow(int index);
  void CheackDefaultTips();
  void HealingTeam(int index);
  void OpenFormView(int index);
  const Row* FindRow(int index) const;
  void Send(int attackTimes);
  // With calcDuration the troop doesn't set out.
  void AtkSendMsg(bool calcDuration, int attackTimes, std::function<void(const SLGMarchReply& reply)> callback);

  // ---- The tip beside a troop. A trial request gets the march's duration before it opens. ----
  void ShowTeamTips(int index);
  void ShowCreateTip(int index);
  void ShowMarchTip(int index, const SLGMarchReply& trial);
  void PlaceTip(int index, const Ref<Node>& tip);

  SLGMarchOrder order_;
  std::vector<Row> rows_;
  Ref<GUIScrollSlider> list_;
  std::set<int> painted_;  // the rows that the list has shown so far: only they get a tip
  int troopId_ = 0;        // whose tip was asked for last
  int tipRow_ = 0;         // the row with the arrow: the last one whose troop's tip has opened
  bool hasTip_ = false;    // one has opened for this order
  MarchTip marchTip_{*this, [this](int troopId) { OpenFormView(troopId); }, [this](int times) { Send(times); }};
};
