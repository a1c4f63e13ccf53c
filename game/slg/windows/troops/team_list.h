// Window 622: the player chooses the troop that marches.
//
//   window_622_slg_team_list.cpp   the list of troops, the orders to the server
//   march_tip.cpp                  the tip beside a troop: what the march costs and brings, the button that sends it
#pragma once

#include <functional>
#include <optional>
#include <set>
#include <string_view>
#include <vector>

#include "game/common/controls/count_slider.h"
#include "game/slg/slg_records.h"
#include "game/slg/troop_strength.h"
#include "game/slg/windows/troops/march_tip_cards.h"
#include "game/slg/windows/troops/window_622_slg_team_list.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/window.h"

struct SLGMarchReply;

// What the goal requires of a troop.
struct SLGMarchGoal {
  std::int64_t cost = 0;  // energy for one attack
  double power = 1;
  bool canRepeat = false;  // one march may attack it several times
};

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
  // With calcDuration the troop doesn't set out.
  void AtkSendMsg(bool calcDuration, int attackTimes, std::function<void(const SLGMarchReply& reply)> callback);

  // ---- The tip ----
  void ShowTeamTips(int index);
  void ShowCreateTip(int index);
  void ShowMarchTip(int index, const SLGMarchReply& reply);
  void PlaceTip(int index);
  void ShowGather(int index, double gatherRate);
  void ShowBox();
  void ShowSlider();
  void ShowAttackCount();
  void ShowEvaluation(const SLGTroopData& troop);
  void OnTipButton(int index, const Ref<Node>& button);
  void Go();
  void Send();

  SLGMarchOrder order_;
  std::vector<Row> rows_;
  Ref<GUIScrollSlider> list_;
  std::set<int> painted_;  // the rows that the list has shown so far: only they get a tip
  int troopId_ = 0;        // whose tip was asked for last
  int tipRow_ = 0;         // the row with the arrow: the last one whose troop's tip has opened

  Ref<Node> tip_;
  SLGMarchGoal goal_;
  int energy_ = 0, attackCount_ = 1, maxCount_ = 1;
  double gatherNum_ = 0;
  CountSlider slider_;
  MarchTipCards cards_;
};
