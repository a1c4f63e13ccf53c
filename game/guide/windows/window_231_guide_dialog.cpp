/*
 * Runs the dialog as a small state machine driven by the ends of its animations. A touch locks the
 * input, advances page_ and starts an animation; OnAnimEnd then writes the next page, unlocks the
 * input or closes the window. The order for a new page is text out, write, text in, unlock. GoBack
 * runs the caller's callback once the window has really closed.
 */
#include "game/guide/windows/window_231_guide_dialog.h"

#include <utility>

#include "game/common/flip_x.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/spine_figure.h"
#include "host/data/player.h"

namespace {

struct DialogAnimations {
  // The four animations of one side; OnAnimEnd compares the finished name with these to learn
  // which step has ended.
  const char *entry, *textOut, *textIn, *exit;
};
constexpr DialogAnimations kLeft{"zuochuxian", "danduzixiaoshizuo", "danduzichuxianzuo", "zuoxiaoshi"};
constexpr DialogAnimations kRight{"youchuxian", "danduzixiaoshi", "danduzichuxian", "youxiaoshi"};

class WindowGuideDialog : public WindowBase {
 public:
  void InitUI() override {
    SetZOrderLayer(2);
    SetCloseableMask(false);
    setPosition(GetScreenCenter().x, 0);
    LoadLayout("ui_xinshoujiaocheng_dialog.ani");
    root->At("head/head")->setVisible(false);
    root->At("buttonAnim")->setVisible(false);
    // Child nodes may report here as well; their animations must not advance the dialog.
    root->callbackAnimEnd = [this](const Ref<Node>& node, const std::string& name) {
      if (node == root) OnAnimEnd(name);
    };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // A guide may start while another one is talking; the other one then still continues.
    const auto waiting = std::exchange(param_.callback, {});
    // The older callback was taken out above, because this assignment overwrites it.
    param_ = *ReadParam<GuideDialogParam>(param);
    if (waiting) {
      // Older first: if guide A's dialog is replaced by guide B's, closing it runs A's callback
      // and then B's.
      param_.callback = [waiting, callback = param_.callback] {
        waiting();
        if (callback) callback();
      };
    }
    page_ = 0;
    // Stays locked until the entry animation ends, so an early touch can't skip the first page.
    locked_ = true;
    animations_ = param_.isLeft ? kLeft : kRight;
    root->playAnimation(animations_.entry);
    root->At("shadow")->setVisible(param_.isShowShadow);
    DrawAdviser();
    const Ref<Node> text = root->At("text");
    text->SetRightToLeft(Is_FlipX);
    AdaptText();
    // WriteText changes nothing when dialogList is empty, so the text of the last dialog has to be
    // removed here.
    text->setString("");
    WriteText();
  }

  // Claims the touch wherever it lands, so that OnTouchEnded can turn the page.
  bool OnTouchBegan(const Touch&) override { return true; }

  void OnTouchEnded(const Touch&) override {
    if (locked_) return;
    locked_ = true;
    ++page_;
    // With two pages, the first touch makes page_ 1 and fades the text out; the second makes it 2,
    // which is past the end, and plays the exit.
    root->playAnimation(page_ < param_.dialogList.size() ? animations_.textOut : animations_.exit);
  }

  void GoBack() override {
    WindowBase::GoBack();
    // If the base class has not closed the window, the callback is kept for the real close.
    if (IsOpen()) return;
    // Taken out before it runs, so it can't run twice, and a callback that opens this dialog again
    // doesn't find itself still waiting.
    if (const auto callback = std::exchange(param_.callback, {})) callback();
  }

 private:
  void OnAnimEnd(const std::string& name) {
    if (name == animations_.textOut) {
      // The text changes between the two animations, while the old page is gone and the new one
      // has not come in.
      WriteText();
      root->playAnimation(animations_.textIn);
      AdaptText();
    } else if (name == animations_.entry || name == animations_.textIn) {
      locked_ = false;
    } else if (name == animations_.exit) {
      GoBack();
    }
  }

  void DrawAdviser() {
    const Ref<Node> head = root->At("head/head");
    const std::string name = "spine_npc_" + std::to_string(DataPlayer.GetNationType());
    // The layout's head node was hidden in InitUI and serves as a placeholder: the nation's figure
    // takes over its parent, anchor and position.
    const auto figure = ShowSpineFigure(head->getParent(), name + "/" + name, "npc");
    figure->setAnchorPoint(head->getAnchorPoint());
    figure->setPosition(head->getPosition());
  }

  void AdaptText() { LabelFlipXAdaptation(root->At("text"), {}, true); }

  void WriteText() {
    if (page_ < param_.dialogList.size()) root->At("text")->setString(tr(param_.dialogList[page_]));
  }

  GuideDialogParam param_;
  DialogAnimations animations_ = kRight;
  std::size_t page_ = 0;
  bool locked_ = true;  // an animation runs: touches don't count
};

const RegisterWindow<WindowGuideDialog> kGuideDialog(GuideDialogParam::kWindow);

}  // namespace
