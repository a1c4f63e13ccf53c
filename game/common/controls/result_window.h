// What the windows that celebrate progress have in common: no touch closes them before their opening animation has
// ended, and their caller is told when they close, whatever closes them.
#pragma once

#include <functional>
#include <string>
#include <utility>

#include "host/ui/window.h"

class GrowthResultWindow : public WindowBase {
 public:
  void GoBack() override {
    if (!isShown_ && waitsForAnimation_) return;
    CloseAfter([this] {
      TellCaller();
      OnQuit();
    });
  }

  void OnClose() override { TellCaller(); }

 protected:
  bool waitsForAnimation_ = true;  // the back key has to wait for it, too

  // For InitUI: a touch anywhere closes it.
  void InitResult(const std::string& file) {
    InitModal(file, Size{});
    closesByTouch_ = true;
  }

  // For OnOpenWindow: the root plays the animation.
  void Appear(const std::string& animation, std::function<void()> callback) {
    // Another result may already be shown; the caller waiting for it to close is told all the same.
    callback_ = [waiting = std::exchange(callback_, {}), callback = std::move(callback)] {
      if (waiting) waiting();
      if (callback) callback();
    };
    isShown_ = false;
    SetCloseableMask(false);
    root->OnAnimationEnd(animation, [this] {
      isShown_ = true;
      SetCloseableMask(closesByTouch_);
    });
    root->playAnimation(animation);
  }

  virtual void OnQuit() {}  // the player closes it

 private:
  void TellCaller() {
    if (const auto callback = std::exchange(callback_, {})) callback();
  }

  std::function<void()> callback_;
  bool isShown_ = false, closesByTouch_ = false;
};
