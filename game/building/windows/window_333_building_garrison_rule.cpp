// What guards add, by their stars and quality.
#include <cmath>

#include "game/building/data_building.h"
#include "game/building/garrison_heroes.h"
#include "game/building/windows/window_310_building_info.h"
#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "host/config_table.h"

namespace {

// Shows, for one building model, a table of the bonus its garrison gives, with a row per star and
// a column per quality. Opening the window stores the model id, collects the stars from
// ct_garrison and refreshes the list, which calls back for the number, kind and content of its
// rows. Those callbacks read stars_, so it has to be complete before the refresh.
constexpr char kTextFile[] = "popup_build_info_hero_arraying_explain_word.ani",
               kTableFile[] = "popup_build_info_hero_arraying_explain_number.ani";

class WindowBuildingGarrisonRule : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("popup_build_info_hero_arraying_explain.ani");
    root->At("title/title_label")->setString(tr("loc_intro"));
    const auto measured = Node::createNodeFromFile(kTextFile);
    measured->At("infoLabel")->setString(tr("loc_building_garrison_info"));
    // The list needs the height of the text row up front, so the text is laid out once in a node
    // of its own. A label 100.5 high gives floor(120.5) = 120.
    const double textHeight = std::floor(measured->At("infoLabel")->getContentSize().height + 20);
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(stars_) + 3; },
         .files = {kTextFile, kTableFile, kTableFile, kTableFile},
         .heights = {textHeight, 21, 21, 14},
         .kind = [this](int index) { return KindOf(index); },
         .show = [this](int index, const Ref<Node>& row) { ShowRow(index, row); }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    modelId_ = ReadParam<BuildingGarrisonRuleParam>(param)->modelId;
    stars_.clear();
    for (const auto& row : TD.getTable("ct_garrison").rowsInt("model_id", modelId_)) {
      stars_.push_back(row->int32Value("star"));
    }
    list_->refresh(true);
  }

 private:
  // The values pick from the files and heights given to CreateList, so those lists must keep this
  // order.
  enum Kind { kText, kHeader, kStar, kFooter };

  // With 6 stars there are 9 rows: 0 is the text, 1 the header, 2 to 7 the stars and 8 the footer.
  int KindOf(int index) const { return index <= kHeader ? index : index < Count(stars_) + 2 ? kStar : kFooter; }

  void ShowRow(int index, const Ref<Node>& row) {
    const auto set = [&](int column, const std::string& text) { row->At("label" + ToText(column))->setString(text); };
    switch (KindOf(index)) {
      case kText: return row->At("infoLabel")->setString(tr("loc_building_garrison_info"));
      case kHeader:
        row->playAnimation("title");
        set(1, tr("loc_collection_addition_star"));
        // Qualities 3 to 6 go to label2 to label5, as label1 belongs to the star. The star rows
        // use the same shift, which keeps the figures under their headings.
        for (int quality = 3; quality <= 6; ++quality) {
          set(quality - 1, tr("loc_building_garrison_info_class_" + ToText(quality)));
        }
        return;
      case kFooter: return row->playAnimation("bottom");
    }
    // Text and header take the first two rows, so row 2 shows stars_[0].
    const int star = stars_[index - 2];
    // A star of 0 or less stands for the awakened state and is shown as a word instead of a
    // number.
    const bool isAwake = star <= 0;
    row->playAnimation("number");
    set(1, isAwake ? tr("loc_hero_waken") : ToText(star));
    for (int quality = 3; quality <= 6; ++quality) {
      set(quality - 1, GetGarrisonBonusText(GetGarrisonAttrAdd(modelId_, star, isAwake, quality, 1)));
    }
  }

  std::int64_t modelId_ = 0;
  std::vector<int> stars_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowBuildingGarrisonRule> kGarrisonRule(BuildingGarrisonRuleParam::kWindow);

}  // namespace
