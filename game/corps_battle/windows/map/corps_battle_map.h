// Window 752, the legion war's map: its points with their menus, the marches between them, and the camera. It belongs
// to the war's scene.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/corps_battle/data_corps_battle.h"
#include "game/corps_battle/windows/map/marches.h"
#include "host/ui/window.h"

class WindowCorpsBattleMap : public WindowScene {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;
  void OnClose() override;

 private:
  // ---- Points ----
  struct Place {
    Ref<Node> point, menu;
  };
  enum Operation { kOccupy = 1, kGarrison = 2, kMarch = 3, kDefend = 4, kGoBack = 5, kGiveUp = 6 };

  void UpdateUI();
  void InitPoints();
  void RefreshPoint(int pointId);
  void ShowHolder(int pointId, const CorpsBattlePointRecord& point, const Place& place);
  void RequestOpenPoint(int pointId);
  void ShowPoint(int pointId);
  void RefreshPointMenu(int pointId);
  std::vector<Operation> ChooseOperations(int pointId, const CorpsBattlePointRecord& point) const;
  void TapOperation(int pointId, int operation);
  void OpenOperationUI(int operation);
  void EndProtections();

  std::map<int, Place> places_;
  std::map<int, Point> positions_;                 // on the map's picture
  std::map<int, std::int64_t> protectFinishTime_;  // server time in seconds
  int curSelectPointId_ = 0;
  bool opened_ = false;
  std::int64_t lastUpdateTime_ = 0;
  std::optional<int> marchPoints_;  // of the way to the point that was opened last
  std::int64_t marchDuration_ = 0;
  CorpsBattleMarches marches_{positions_};

  // ---- The camera ----
  Point GetWorldPosition(int pointId) const;
  void ShowOverview();
  void FocusSelfPos();
  void FocusCameraToPoint(int pointId);
  void DeletePointDelayAction();

  bool isFocusPending_ = false;

  Ref<Node> map_, picture_;
};
