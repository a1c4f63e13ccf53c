/*
 * Keeps a map button in step with the progress of the air command. Opening the window and two
 * events, one for the air command and one for items, lead to UpdateUI, which works out the red
 * dot, the previewed part and the text afresh from the current chapter. A tap reads isPass at that
 * moment to choose between the finished popup and the main window.
 */
#include "game/air_command/windows/air_parts.h"
#include "game/common/enums.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/safe_area.h"
#include "host/data/world_map.h"
#include "host/ui/window.h"

namespace {

// The air command's button on the world map, with what the next part brings.
class WindowAirCommandEntrance : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    SetAcceptBackKey(false);
    LoadLayout("btn_airport_anim_map_hud.ani");
    root->OnClick([](const Ref<Node>& button) {
      if (button->buttonType() != "queren") return;
      OpenWindow(gAirCommandData.isPass ? kAirCommandFinishedWindow : kAirCommandWindow);
    });
  }

  void OnOpenWindow(const WindowParam&) override {
    root->playAnimation("idle");
    root->setVisible(DataWorldMap.AirCommandPointIsUnlock());
    UpdateUI();
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_air_command_update:
      case EVENT_TYPE::e_event_type_items_updated: UpdateUI(); break;
    }
    return true;
  }

 private:
  void UpdateUI() {
    const int chapter = gAirCommandData.chapterId;
    AirPart preview;
    const char* weaponColumn = "model_icon";
    bool isRed = false;
    // The first open part with a row becomes the preview, but the loop runs on, because a built
    // part further along must still raise the red dot. Being payable counts for the previewed part
    // alone: if parts 2 and 3 are both open, only part 2 is asked.
    for (int number = 1; number <= kAirParts; ++number) {
      const AirPart part = GetAirPart(chapter, number);
      if (part.task.state == AirCommandTask::kBuilt) isRed = true;
      if (!part.row || !part.IsOpen() || preview.row) continue;
      preview = part;
      if (part.IsPayable()) isRed = true;
    }
    // With no open part left in this chapter, the first part of the next one is shown, its picture
    // taken from another column. If that has no row either, the skin becomes "max" and no reward
    // is drawn.
    if (!preview.row) {
      preview = GetAirPart(chapter + 1, 1);
      weaponColumn = "icon";
    }
    const Ref<Node> airport = root->At("airport"), reward = airport->At("prop_anim");
    const Ref<Node> mark = FindPart(root, "reddot");
    (mark ? mark : airport->At("reddot"))->setVisible(isRed);
    airport->setSkin(preview.row ? "ordinary" : "max");
    airport->At("desc_label")
        ->setString(tr(!preview.row    ? "loc_unavailable"
                       : preview.isOil ? "loc_air_command_oil_preview"
                                       : "loc_air_command_fix_preview"));
    if (preview.row) ShowAirReward(reward, preview, weaponColumn, "reward", "Push");
    FlipX();
  }

  void FlipX() {
    NodeFlipXAdaptation(root);
    PlaceInSafeArea(root, {Is_FlipX ? 1.0 : 0.0, 0});
    NodeFlipXAdaptation(root->At("airport/prop_anim"));
    ButtonFlipXAdaptation(root->At("airport_btn"));
  }
};

const RegisterWindow<WindowAirCommandEntrance> kAirCommandEntrance(452);

}  // namespace
