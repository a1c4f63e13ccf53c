// The HUD of a replay: the way out of it.
#include "game/battle/replays.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "host/ui/node.h"

namespace {

class WindowReplayHud : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    LoadLayout("ui_replay.ani");
    SetButtonText(ButtonAt(root, "chetui"), tr("loc_battle_leave"));
    root->OnClick(GoBackOn("chetui"));
  }

  bool AnswersBackKey() const override { return true; }
  // The button and the back key both end here. Leaving the replay replaces the usual GoBack, so
  // the player isn't just rid of the HUD with the replay still there.
  void GoBack() override { LeaveReplay(); }
};

const RegisterWindow<WindowReplayHud> kReplayHud(919);

}  // namespace
