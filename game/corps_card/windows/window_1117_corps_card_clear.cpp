// Announces how often the enemy's board was cleared, and then closes.
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps_card/data_corps_card.h"

namespace {

class WindowCorpsCardClear : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    LoadLayout("corps_rockover_battle_which_round_show.ani");
    // The animation closes the window when it ends, so no timer is needed. The handler is set up
    // here and OnOpenWindow starts the animation, after the label already holds the text built
    // from clearNum.
    root->OnAnimationEnd("Animation", [this] { GoBack(); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    root->At("desc_label")->setString(tr("loc_corps_table_round", {gCorpsCard.clearNum}));
    root->playAnimation("Animation");
  }
};

const RegisterWindow<WindowCorpsCardClear> kClear(1117);

}  // namespace
