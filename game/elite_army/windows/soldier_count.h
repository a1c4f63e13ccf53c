// Windows 514 and 515: the player chooses with a slider how many soldiers of an assembly area train, fight or march.
#pragma once

#include <string>

#include "game/common/controls/count_slider.h"
#include "host/ui/window.h"

class FocusLayer;

class SoldierCountWindow : public WindowBase {
 public:
  bool OnDoEvent(const Event& event) override;

 protected:
  void InitCount(const std::string& file);
  // Any count, even above the maximum. Until it is set, the slider doesn't respond.
  void SetCount(int count, int least, int most);
  void HideCount() { isSet_ = false; }
  int GetCount() const { return slider_.GetCount(); }
  int GetMost() const { return most_; }

  // Ends the guide's focus when the player has followed it.
  bool FollowGuide(const Ref<Node>& button);

  virtual std::int64_t GetBuildId() const = 0;
  virtual void ShowCount() = 0;  // repaints what depends on the count
  virtual void Add() { slider_.Step(1); }
  virtual void TakeAway() { slider_.Step(-1); }
  virtual void OnButton(const Ref<Node>& button) = 0;  // all but those of the slider
  virtual bool IsBlocked(const Ref<Node>&, YXButtonEvent) { return false; }

  Ref<FocusLayer> focusLayer;  // while the guide points at a button

 private:
  void OnEvent(const Ref<Node>& button, YXButtonEvent event);
  void Drag(YXButtonEvent event);

  CountSlider slider_;
  int most_ = 1;
  bool isSet_ = false;
};
