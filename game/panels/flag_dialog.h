// The dialog in which a leader marks a place of a war's map: one of seven symbols and a few words.
#pragma once

#include <string>
#include <utility>

#include "game/common/map_marks.h"
#include "host/ui/widgets.h"
#include "host/ui/window.h"

class FlagDialog : public WindowBase {
 public:
  explicit FlagDialog(std::string file = "popup_symbol_corps_battle.ani") : file_(std::move(file)) {}

  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;

 protected:
  // Keeps the place, and shows its name, picture and owner. False when there is nothing to mark.
  virtual bool ShowPlace(const WindowParam& param) = 0;
  virtual void SetMark(const MapMarkRecord& mark) = 0;

 private:
  void ShowSymbols();
  void CutText();
  void SetFlag();

  std::string file_;
  bool hasPlace_ = false;
  int flag_ = 0;
  Ref<EditBox> box_;
};

// The same for the wars whose places are numbered points.
struct MarkPointParam {
  int curPointId = 0;
};

class PointFlagDialog : public FlagDialog {
 protected:
  virtual void ShowPoint(int pointId) = 0;
  virtual void SetMark(int pointId, const MapMarkRecord& mark) = 0;

 private:
  bool ShowPlace(const WindowParam& param) override;
  void SetMark(const MapMarkRecord& mark) override { SetMark(pointId_, mark); }

  int pointId_ = 0;
};
