/*
 * Lets the player choose which soldiers a barracks sends to a siege team. The base window lists
 * the armies, and the overrides here supply their count, their look and what a choice does.
 */
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/heroes/data_embattle.h"
#include "game/panels/army_picker.h"
#include "game/top_pvp/windows/siege/window_1235_siege_pickers.h"

namespace {

class WindowTopPvpCityArmyList : public ArmyPickerWindow {
 public:
  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<SiegeArmyPickerParam>(param);
    ShowArmies(param_.buildId, param_.buildGroupID, param_.buildLevel);
  }

 private:
  std::int64_t GetCount(std::int64_t army) const override { return GetBarrackRoom(GetBarrack(), army); }

  // A locked army and the current one look alike, but their tips differ. The lock is tested first,
  // so its level shows if both apply.
  void ShowState(std::int64_t army, const Ref<Node>& card) const override {
    const std::int64_t lock = GetLock(army);
    const bool isCurrent = army == param_.armyId;
    card->setSkin(lock > 0 || isCurrent ? "huise" : "expedition");
    if (lock > 0) {
      card->At("up_level_tip")->setString(tr("loc_plevel_need_01", {lock}));
    } else if (isCurrent) {
      card->At("up_level_tip")->setString(tr("loc_currenttroops"));
    }
  }

  // A locked army is ignored. Any other goes to the formation with the barracks' full room as its
  // count, and the window closes.
  void Choose(std::int64_t army) override {
    if (GetLock(army) > 0) return;
    if (param_.callback) param_.callback({.bid = param_.buildId, .modelId = army, .count = GetCount(army)});
    FollowGuide();
    GoBack();
  }

  SiegeArmyPickerParam param_;
};

const RegisterWindow<WindowTopPvpCityArmyList> kArmyList(SiegeArmyPickerParam::kWindow);

}  // namespace
