// Sends the map's camera to a tile that the player enters. Until he does, the boxes show where it is looking.
#include <algorithm>
#include <cmath>

#include "game/common/controls/edit_box.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/slg/data_slg.h"
#include "game/slg/data_slg_create_unit.h"
#include "host/scene.h"

namespace {

// Tiles count from 0, so 349 means 350 tiles on a side.
int GetLastTile() {
  switch (SceneManager.GetCurScene()->GetSceneType()) {
    case SCENE_TYPE::SCENE_SLG_KVK: return 349;
    case SCENE_TYPE::SCENE_SLG_CAPITAL: return 409;
    default: return 109;
  }
}

// Zones around the throne.
bool IsNearThrone(const std::optional<TilePoint>& tile) {
  // A missing tile or an unknown zone leaves this empty, and an empty optional equals neither
  // number, so the answer is then no.
  const auto zone = tile ? DataSLGCreateUnit::GetMapTileLevelByPos(*tile) : std::nullopt;
  return zone == 5 || zone == 6;
}

// jumpX and jumpY hold the destination, and the boxes are only a way to edit it. Both values pass
// through Clamp whenever they are set, so Jump can use them without another check.
class WindowSLGPointJump : public WindowBase {
 public:
  void InitUI() override {
    // Clamp needs this limit, so it is set before the boxes exist and can report a change.
    TileMax = GetLastTile();
    InitModal("slg_popup_coordinate_goto.ani", Size{288, 200});
    root->At("info_anim")->setVisible(false);
    AddBox("1", boxX_, jumpX);
    AddBox("2", boxY_, jumpY);
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "qianwang") Jump();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    UpdateUI();
  }

  // When the camera's middle tile changes, both boxes are filled again, and this replaces what the
  // player has typed.
  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_slg_update_center_tile_pos) UpdateCurPoint();
    return true;
  }

 private:
  // The callbacks keep references to the box and the number, so both must live as long as the
  // window; here they are its members.
  void AddBox(const std::string& number, Ref<EditBox>& box, int& tile) {
    const Ref<Node> label = root->At("number_label" + number);
    label->setVisible(false);
    // Typing changes the number at once, but the box is corrected only when the input ends. With a
    // last tile of 349, typing 400 sets 349 while the box still reads 400, and then it shows 349.
    // A text that is no number counts as 0, and 12.7 becomes 12.
    box = CreateEditBox(
        *this, root->At("input_bg" + number), label,
        {.keyboard = kNumberKeyboard,
         .changed = [this, &box, &tile] { tile = Clamp(std::floor(ToNumber(box->getText()).value_or(0))); },
         .returned = [&box, &tile] { box->setText(ToText(tile)); }});
    box->setHAlignment(1);
  }

  // The limits are applied before the conversion, because a very large number typed by the player
  // wouldn't fit into an int.
  int Clamp(double tile) const { return static_cast<int>(std::clamp<double>(tile, 0, TileMax)); }

  void UpdateUI() {
    const char* map = IsNearThrone(gSLGData.centerTile) ? "loc_mapname_kingwar" : "loc_mapname_union";
    root->At("title/title_label")->setString(tr("loc_slg_coordinate_desc_1"));
    root->At("desc_label")->setString(tr("loc_slg_coordinate_desc_2", {tr(map)}));
    root->At("coordinate1")->setString("X：");
    root->At("coordinate2")->setString("Y：");
    root->At("goto_anim/btn_label")->setString(tr("loc_slg_coordinate_desc_3"));
    UpdateCurPoint();
  }

  void UpdateCurPoint() {
    const SLGMapDesc* map = GetCurrentSLGMapDesc();
    // Falls back from the camera's middle tile to the coordinates of the map's description, and
    // then to the default tile if there are none.
    const auto [x, y] = gSLGData.centerTile.value_or(map ? map->coord.value_or(TilePoint{}) : TilePoint{});
    jumpX = Clamp(x);
    jumpY = Clamp(y);
    boxX_->setText(ToText(jumpX));
    boxY_->setText(ToText(jumpY));
  }

  // Uses the numbers and not the texts, so a tile that was typed without ending the input counts
  // too.
  void Jump() {
    MoveSLGCamera({jumpX, jumpY}, JumpTileParam::kSeconds);
    GoBack();
  }

  int TileMax = 0;           // the last one on both sides
  int jumpX = 0, jumpY = 0;  // where the button leads
  Ref<EditBox> boxX_, boxY_;
};

const RegisterWindow<WindowSLGPointJump> kPointJump(627);

}  // namespace
