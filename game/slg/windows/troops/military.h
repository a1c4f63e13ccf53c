// The parts of window 635: the window with its tabs, the rows of marches, and the rows of rallies that are still
// gathering.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "game/panels/alliance_activities.h"
#include "game/slg/data_slg.h"
#include "game/slg/windows/window_635_slg_map_military.h"
#include "host/ui/window.h"

class windowSlgMapMilitary : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;
  void TakeAutoJoinState(const Ref<AutoJoinState>& state);  // the rest stays as the player has left it

 private:
  enum Tab { kWar = 1, kAlert = 2, kActivities = 3 };
  using enum SLGMilitaryEntry::State;
  // Updates a row's times; gets the server's time in seconds.
  using Ticker = std::function<void(std::int64_t now)>;

  void ShowTabs();
  void UpdateTabView(int id);
  void UpdateView(bool isKeepPosition = false);
  void UpdateWarView();
  void UpdateTabRed();
  void OnUpdate();

  // ---- Rows (military_rows.cpp) ----
  void ShowRow(int index, const Ref<Node>& row);
  void UpdateBossMilitary(const BossRallyData& boss, const Ref<Node>& row);
  void UpdateMilitaryAssembleWarking(const SLGMilitaryData& military, const Ref<Node>& row);
  void ShowTarget(const SLGMilitaryData& military, const Ref<Node>& row);
  void UpdateMilitaryJoin(const SLGMilitaryData& military, const Ref<Node>& row);
  void UpdateInvadeAttack(const SLGMilitaryData& military, const Ref<Node>& row);
  void UpdateCapitalBuilding(const SLGMilitaryEntry& entry, const Ref<Node>& row);
  void ShowWalk(const SLGMarchData& march, const Ref<Node>& row, const std::string& name, double width);
  void ShowCountdown(const Ref<Node>& row, const Ref<Node>& label, std::int64_t endTime, const std::string& keyStr);
  void UpdateTimes() const;

  void TapRow(int index, const Ref<Node>& button);
  void JumpPosition(const SLGMilitaryEntry& entry);
  void SpeedClick(const SLGMilitaryEntry& entry);
  void InitiateClick1(const BossRallyData& boss);
  void InitiateClick2(const SLGMarchData& rally);
  void reinforceClick(const SLGMilitaryData& military);
  void ItemClick(const SLGMilitaryEntry& entry);

  // ---- Rallies that gather (military_rally.cpp) ----
  void UpdateMilitaryAssemble(const SLGMilitaryEntry& entry, const Ref<Node>& row);
  void ShowMember(const SLGMilitaryData& military, int slot, const SLGMarchData& march, const Ref<Node>& row);
  void ShowArrival(const SLGMarchData& march, const Ref<Node>& tag, const Ref<Node>& row);
  void ShowFreePlace(const SLGMilitaryData& military, int slot, const Ref<Node>& row);
  void TapRally(int index, const Ref<Node>& button);

  MilitaryListParam initParam;
  int tabIndex = 0;
  std::int64_t endTime = 0;  // when troops stop joining on their own, in seconds; 0: off
  std::vector<SLGMilitaryEntry> militarList;
  std::map<std::string, int> militaryStateMap;          // rallies that the player has folded or unfolded
  std::map<const Node*, std::vector<Ticker>> tickers_;  // by row
  std::int64_t shownAt_ = 0;
  Ref<GUIScrollSlider> militarySlider;
  AllianceActivities activities_;
};

namespace military {

constexpr int kSlots = 6;  // of a rally

std::vector<Ref<SLGMarchData>> ListMembers(const SLGMilitaryData& military);  // the leader first; only the visible ones
Ref<PlayerSimpleRecord> GetSender(const SLGPeople& people, const SLGMarchData& march);
std::string GetName(const Ref<PlayerSimpleRecord>& player);
std::string GetCoordinate(const TilePoint& tile);
std::string GetPower(double power);
TilePoint GetStart(const SLGMarchData& march);
TilePoint GetGoal(const SLGMarchData& march);
std::string GetMapKey(const SLGMarchData& march);

}  // namespace military
