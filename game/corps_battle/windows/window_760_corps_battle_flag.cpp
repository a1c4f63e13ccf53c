// Marks a point of the legion war's map for the alliance.
#include "game/common/register_window.h"
#include "game/corps_battle/windows/war_views.h"
#include "game/panels/flag_dialog.h"
#include "host/config_table.h"

namespace {

// PointFlagDialog runs the dialog; this class tells it how a point of this war looks and how its
// mark is sent.
class WindowCorpsBattleFlag : public PointFlagDialog {
 public:
 private:
  void ShowPoint(int pointId) override {
    const auto row = TD.getTable("ct_corps_war_point").row(pointId);
    if (row) root->At("building_icon")->setSkin(row->strValue("model"));
    root->At("name_label")->setString(GetWarPlaceName(pointId));
    root->At("state_icon")->setSkin(GetWarPointColor(pointId));
  }
  // Passing false places the mark; window 761 passes true to remove one.
  void SetMark(int pointId, const MapMarkRecord& mark) override { RequestPointFlag(pointId, false, mark); }
};

const RegisterWindow<WindowCorpsBattleFlag> kFlag(760);

}  // namespace
