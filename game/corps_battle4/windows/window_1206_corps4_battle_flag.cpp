// Marks a building of the scrum war's map for the alliance.
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/corps_battle4/windows/building_kinds.h"
#include "game/panels/flag_dialog.h"
#include "host/config_table.h"

namespace {

// PointFlagDialog runs the dialog; this class supplies what differs for the scrum war, namely how
// a point looks and which request sets its mark.
class WindowCorpsBattleFlag : public PointFlagDialog {
 public:
 private:
  void ShowPoint(int pointId) override {
    const auto row = gCorpsBattle4Data.GetMapPointCfgById(pointId);
    // An unknown point leaves icon, name and colour as they were.
    if (!row) return;
    root->At("building_icon")->setSkin(GetScrumBuildingSkin(*row));
    root->At("name_label")->setString(tr(row->strValue("point_name")));
    const auto point = gCorpsBattle4Data.GetPointById(pointId);
    const char* colour = "yellow";  // nobody holds it
    // Blue is the player's own alliance, red another one. A point that the store has no state for
    // stays yellow, like one without an occupier.
    if (point && point->occupier) colour = point->occupier->alliId == gCorpsData.corpsId ? "blue" : "red";
    root->At("state_icon")->setSkin(colour);
  }
  // Only sends the request; the stored marks are not touched here.
  void SetMark(int pointId, const MapMarkRecord& mark) override { RequestUnitFlag(pointId, mark); }
};

const RegisterWindow<WindowCorpsBattleFlag> kFlag(1206);

}  // namespace
