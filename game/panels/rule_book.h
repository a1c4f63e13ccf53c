// The rule books of the wars: tabs with pages of text, or with pictures and buildings to step through.
//
// A war brings its table of pages and the buildings that they explain:
//
//   class WindowX : public RuleBook { public: WindowX() : RuleBook({.title = "loc_war", .table = "ct_war_intro", ...})
//   {} };
#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "host/ref.h"
#include "host/ui/window.h"

class ConfigRow;
class GUIScrollSlider;

struct RuleBookParam {
  std::string title;                                           // translation key
  std::string table;                                           // a row is a page
  std::vector<std::pair<std::string, std::string>> buildings;  // each with the translation key of its explanation
  std::string buildingFile;
  double buildingHeight = 72;
  std::string file = "popup_info_corps_battle";  // the layouts' names begin with it
  bool isStill = false;                          // its parts don't move
  // Draws one of the buildings; absent: they are skins.
  std::function<void(const Ref<Node>& icon, const std::string& building)> showBuilding;
};

class RuleBook : public WindowBase {
 public:
  explicit RuleBook(RuleBookParam param) : param_(std::move(param)) {}

  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;

 private:
  void Pose(const Ref<Node>& part, const std::string& animation) const;
  void ShowPage();
  void ShowSubPage();
  void ShowPicture(const std::string& picture, const std::string& text);
  void ShowBuildings(const std::string& text);

  RuleBookParam param_;
  std::vector<Ref<ConfigRow>> pages_;
  std::vector<std::string> kinds_;  // of the page's sub-pages
  std::size_t page_ = 0, subPage_ = 0;
  std::vector<Ref<Node>> dots_;
  Ref<GUIScrollSlider> tabs_, buildings_;
  Ref<Node> text_, picture_;
  std::string buildingsText_;
};
