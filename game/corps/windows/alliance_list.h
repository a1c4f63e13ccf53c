// What windows 703 and 706 have in common: the alliances that the server recommends, and a search by name.
#pragma once

#include <vector>

#include "game/corps/alliance_records.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/widgets.h"
#include "host/ui/window.h"

class AllianceListWindow : public WindowBase {
 public:
  explicit AllianceListWindow(const char* rowFile) : rowFile_(rowFile) {}
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;

 protected:
  // The list has changed, or nothing was found and the previous list stays.
  virtual void ShowCorpsList(bool isEmpty) = 0;
  virtual void ShowRow(int index, const Ref<Node>& row) = 0;
  virtual void Click(const Ref<Node>& button) = 0;
  virtual void ClickRow(int index, const Ref<Node>& button) = 0;

  bool IsShowRecommend() const { return isShowRecommend; }
  // Of a row: in the panel that has its skin, or beside it.
  static Ref<Node> PartOf(const Ref<Node>& row, const char* path);
  static void ShowAlliance(const Ref<Node>& row, const Ref<AllianceRecord>& alliance);
  static void ShowLanguage(const Ref<Node>& row, const Ref<AllianceRecord>& alliance);

  std::vector<Ref<AllianceRecord>>* showCorpsList = &recommendList;  // the one on display
  Ref<GUIScrollSlider> list;

 private:
  void ShowRecommended();
  void SearchCorps();

  const char* rowFile_;
  std::vector<Ref<AllianceRecord>> recommendList, searchCorpsList;
  bool isShowRecommend = true;
  Ref<EditBox> search_;
};
