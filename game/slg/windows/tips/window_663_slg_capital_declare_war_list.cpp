/*
 * Shows the declarations of war passed in by the opener as a list, oldest first, next to a point
 * on the screen. Opening copies and sorts the records, starts the Push animation and places the
 * body on the side of the point that faces the middle of the screen. The area that counts as the
 * tip for clicks is measured only when the animation ends, using the side chosen during placing.
 */
#include "game/slg/windows/tips/window_663_slg_capital_declare_war_list.h"

#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps/alliance_records.h"
#include "game/player/player_icons.h"
#include "game/slg/data_slg.h"
#include "game/slg/windows/tips/map_tip.h"

namespace {

class WindowSLGCapitalDeclareWarList : public MapTip {
 public:
  void InitUI() override {
    constexpr double kRow = 18;
    InitTip("tips_slg_capital_war_building_declarewar_list.ani");
    root->OnAnimationEnd("Push", [this] { UpdateClickBoundBox(); });
    list_ = CreateList(
        PartAt(root, "slider"),
        {.count = [this] { return Count(declarations_); },
         .file = "tips_slg_capital_war_building_declarewar_list_res.ani",
         .heights = {kRow},
         .show = [this](int index, const Ref<Node>& row) { ShowDeclaration(declarations_[index], row); }});
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<CapitalDeclareWarListParam>(param);
    declarations_ = opened->declareWarList;
    // The sort is stable, so declarations with equal times keep the order in which they were
    // passed.
    std::ranges::stable_sort(declarations_, {}, &DeclarationRecord::markTime);
    // Clears the area of the last opening until Push ends and the board can be measured.
    SetClickBoundBox({});
    root->playAnimation("Push");
    PartAt(root, "name_label")->setString(tr("loc_kvk_2_declarewar_list"));
    list_->refresh(true);
    Place(opened->worldPos);
  }

 private:
  static void ShowDeclaration(const DeclarationRecord& declaration, const Ref<Node>& row) {
    const auto alliance = GetSLGUnionById(declaration.alliId);
    // No name node is passed, because the name is written below together with the declaration's
    // word.
    UpdateAllianceIconAndName(row->At("badge_corps_anim"), {}, alliance, true);
    const std::string name = alliance ? alliance->name : tr("loc_guild_none");
    row->At("corps_label")->setString("【" + name + "】" + declaration.word);
  }

  // The tip lies towards the middle of the screen.
  void Place(Point point) {
    constexpr double kMargin = 25, kRight = 15, kLeft = -22;
    const Size screen = GetScreenSize();
    const bool isHigh = point.y > screen.height / 2;
    isLeftOfPoint_ = point.x > screen.width / 2;
    root->setSkin(isHigh ? (isLeftOfPoint_ ? "skin2" : "skin1") : (isLeftOfPoint_ ? "skin4" : "skin3"));
    // Keeps the tip 25 away from the nearer edge: on a screen 720 high, 710 becomes 695 and 10
    // becomes 25.
    point.y = isHigh ? std::min(point.y, screen.height - kMargin) : std::max(point.y, kMargin);
    const Ref<Node> body = root->At("node");
    const Point place = body->getParent()->convertToNodeSpace(point);
    body->setPosition(place.x + (isLeftOfPoint_ ? kLeft : kRight), place.y);
  }

  // On the left side the background is mirrored, so it starts at its right edge.
  void UpdateClickBoundBox() {
    const Ref<Node> board = PartAt(root, "board");
    const Point corner = board->convertToWorldSpace({0, 0});
    const Size& size = board->getContentSize();
    // For a corner at 300 and a width of 200, the mirrored box starts at 100.
    SetClickBoundBox({isLeftOfPoint_ ? corner.x - size.width : corner.x, corner.y, size.width, size.height});
  }

  std::vector<DeclarationRecord> declarations_;  // the oldest first
  bool isLeftOfPoint_ = false;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowSLGCapitalDeclareWarList> kList(CapitalDeclareWarListParam::kWindow);

}  // namespace
