// The opening video, over the whole screen. It ends by itself or is skipped.
#include <algorithm>

#include "game/common/register_window.h"
#include "game/startup/opening.h"
#include "host/files.h"
#include "host/platform.h"
#include "host/ui/widgets.h"

namespace {

constexpr Size kVideoSize{1440, 720};

class WindowStartAnimation : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("ui_opening_animation_skip_btn.ani");
    SetAcceptBackKey(false);
    const auto black = Node::create();
    black->setName("black");
    black->setColor(0x000000);
    black->setContentSize(GetScreenSize());
    PlaceInMiddle(black);
    // Lies behind the video, which is added at -1, and fills the screen while no picture is there.
    root->addChild(black, -10);
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() != "tiaoguo") return;
      // The player goes first, so that an event of the video arriving later finds no player_ and
      // can't hand over a second time.
      RemovePlayer();
      DataLibrary.GameLogAction("click_game_cg_skip_button", "click_game_cg_skip_button");
      HandOver();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    DataLibrary.GameLogAction("game_cg_appear", "game_cg_appear");
    // Opening again must not leave a second player under root.
    RemovePlayer();
    player_ = VideoPlayer::create();
    // Covers the screen; what reaches over its edges is cut off.
    const Size screen = GetScreenSize();
    // The smaller ratio makes the video large enough in both directions. On a screen of 2400 x
    // 1080 the ratios are 0.6 and 0.67; 0.6 gives 2400 x 1200, and 120 of the height are cut off.
    const double ratio = std::min(kVideoSize.width / screen.width, kVideoSize.height / screen.height);
    player_->setContentSize({kVideoSize.width / ratio, kVideoSize.height / ratio});
    PlaceInMiddle(player_);
    player_->style = 1;
    player_->fullScreen = false;
    player_->keepAspectRatio = true;
    player_->swallowTouches = false;
    player_->userInput = PlatformHelper.getPlatform() == "android";
    root->addChild(player_, -1);
    player_->callbackVideo = WhileOpen([this](int event) { OnVideo(event); });
    player_->setFileName((host::DataFolder() / "cg.mp4").string());
    player_->play();
  }

 private:
  void OnVideo(int event) {
    // Outside iOS a paused video counts as finished, just like one that has run to its end.
    const bool paused = event == VideoPlayer::PAUSED && PlatformHelper.getPlatform() != "ios";
    if (!player_ || (!paused && event != VideoPlayer::COMPLETED)) return;
    RemovePlayer();
    HandOver();
  }

  void HandOver() {
    GoBack();
    OpenSelectNation();
  }

  void RemovePlayer() {
    if (!player_) return;
    player_->removeFromParent();
    player_.reset();
  }

  // The centre is given in screen coordinates and has to be turned into those of root, the parent
  // of both nodes placed here.
  void PlaceInMiddle(const Ref<Node>& node) { node->setPosition(root->convertToNodeSpace(GetScreenCenter())); }

  Ref<VideoPlayer> player_;
};

const RegisterWindow<WindowStartAnimation> kStartAnimation(214);

}  // namespace
