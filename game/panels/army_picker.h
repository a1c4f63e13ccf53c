// Windows 511 and 1235: the ordinary armies of the player's nation as cards, from which he chooses one for a barracks.
#pragma once

#include <cstdint>
#include <vector>

#include "host/ui/window.h"

class FocusLayer;
class GUIScrollSlider;
struct TRBBuilding;

class ArmyPickerWindow : public WindowBase {
 public:
  void InitUI() override;
  bool OnDoEvent(const Event& event) override;
  void GoBack() override;  // not while the tutorial points at an army

 protected:
  // The barracks, its group for the title, and the level that it is shown at.
  void ShowArmies(std::int64_t buildId, std::int64_t buildGroupID, int buildLevel);
  TRBBuilding GetBarrack() const;                  // its present record, but at buildLevel; empty once it is gone
  static std::int64_t GetLock(std::int64_t army);  // the headquarters level that the army still needs; 0: none
  bool IsGuided() const { return static_cast<bool>(focus_); }
  void FollowGuide();              // ends the tutorial's step, once the player has chosen
  static void CloseOlderWindow();  // 510, which may lie below

  virtual std::int64_t GetCount(std::int64_t army) const = 0;  // of soldiers that the choice gives
  // Sets the card's skin, and shows why the army can't be chosen ("up_level_tip") or what it costs.
  virtual void ShowState(std::int64_t army, const Ref<Node>& card) const = 0;
  virtual void Choose(std::int64_t army) = 0;

 private:
  void PrepareListData();
  void ShowArmy(std::int64_t army, const Ref<Node>& card) const;
  void OnCard(std::int64_t army, const Ref<Node>& button);
  void LookArmyInfo(std::int64_t army) const;
  void FocusOneSoldier(int number);  // from 1

  std::int64_t buildId_ = 0;
  int buildLevel_ = 0;
  std::vector<std::int64_t> armies_;
  Ref<GUIScrollSlider> list_;
  Ref<FocusLayer> focus_;  // while the tutorial points at an army
};
