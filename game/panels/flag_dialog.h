// The dialog in which a leader marks a place of a war's map: one of seven symbols and a few words.
#pragma once

#include "game/common/map_marks.h"
#include "host/ui/widgets.h"
#include "host/ui/window.h"

struct MarkPointParam {
  int curPointId = 0;
};

class FlagDialog : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;

 protected:
  virtual void ShowPoint(int pointId) = 0;  // its name, its picture and whose it is
  virtual void SetMark(int pointId, const MapMarkRecord& mark) = 0;

 private:
  void ShowSymbols();
  void CutText();
  void SetFlag();

  int pointId_ = 0, flag_ = 0;
  Ref<EditBox> box_;
};
