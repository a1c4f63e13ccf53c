/*
 * Explains a maze cell or a held item in a small popup and, outside the held-item state, offers a
 * button to act on it. Opening copies the parameter, sets the slider and then fills in the texts,
 * the place and the animation. The height is worked out last, because it is measured from labels
 * that must already hold their texts. The chosen count runs from the slider into the button's text
 * and, on confirming, through callBack to whoever opened the window.
 */
#include "game/maze/windows/window_1091_maze_tip.h"

#include <algorithm>
#include <limits>

#include "game/common/controls/count_slider.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/maze/data_maze.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"

namespace {

class WindowMazeTip : public WindowBase {
 public:
  void InitUI() override {
    SetZOrderLayer(2);
    LoadLayout("reichtreasure_tips.ani");
    SetCloseableMask(true);
    SetClickBoundBox({});
    root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) {
      if (button->buttonType() == "tuodong") slider_.OnButton(event);
      if (button->buttonType() == "queren" && event == YXButtonEventClick) Confirm();
    };
  }

  void OnOpenWindow(const WindowParam& param) override {
    constexpr std::int64_t kMost = std::numeric_limits<int>::max();
    constexpr double kTrack = 136;
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<MazeTipParam>(param);
    // The steps below read cfg without asking again, so a missing row has to end the opening here.
    if (!param_.cfg) return GoBack();
    kind_ = param_.cfg->int32Value("id");
    // The lower bound leaves the slider at least one step, and the upper one keeps the cast to int
    // below from overflowing: 0 becomes 1, and 3000000000 becomes 2147483647.
    param_.maxHp = std::clamp<std::int64_t>(param_.maxHp, 1, kMost);
    slider_.Set(
        {.knob = ButtonAt(root, "tuodong")->getParent(),
         .bar = root->At("tips_bg/slider_anim/bar"),
         .length = kTrack,
         .max = static_cast<int>(param_.maxHp),
         .isFromMin = true,
         .changed = [this](int) { UpdateUI(); }},
        1);
    UpdateUI();
    UpdatePos();
    UpdateAnim();
  }

  bool OnDoEvent(const Event& event) override {
    // Just the texts follow this event; the slider's maximum stays as it was set at opening.
    if (event.GetEvent() == EVENT_TYPE::e_event_type_maze_update_ui) UpdateUI();
    return true;
  }

 private:
  // Both range tests rely on the enumerators between their ends being contiguous and of the same
  // sort, so a new cell type placed inside a range joins it.
  bool IsMonster() const { return kind_ >= MazeCellType::monster1 && kind_ <= MazeCellType::monster3; }
  bool IsItem() const { return kind_ >= MazeCellType::shovel && kind_ <= MazeCellType::map; }
  // UpdateAnim and AdjustTipsSize both ask this, so that the animation and the height agree. Kinds
  // without a slider confirm the count of 1 set at opening.
  bool HasSlider() const {
    return param_.tipState == MazeTipParam::kOpenCell && (IsMonster() || kind_ == MazeCellType::rock);
  }

  // Each state needs more parts than the one before, hence the early returns: a held item has name
  // and description, a slab adds the button, and an open cell adds the amounts.
  void UpdateUI() {
    const std::string count = ToText(slider_.GetCount());
    std::vector<TextArg> args;
    if (IsMonster()) args.emplace_back(param_.cfg->intValue("reduce_boss_hp"));
    root->At("tips_bg/name_label")->setString(tr(param_.cfg->strValue("name")));
    root->At("tips_bg/desc_label")->setString(tr(param_.cfg->strValue("des"), args));
    if (param_.tipState == MazeTipParam::kItem) return;
    const char* energy =
        param_.cfg->intValue("cost_type") == kAttackEnergy
            ? "{T=rich/btn_consume_12_boom.png}x"
            : "{T=rich/btn_consume_12_shovel.png}x";
    // Picking up shows no cost. For other kinds the count follows the energy's icon, so a count of
    // 3 ends in "x3".
    SetButtonText(ButtonAt(root, "queren"), IsItem() ? tr("loc_maze_pickup") : energy + count);
    if (param_.tipState == MazeTipParam::kSlab) return;
    root->At("tips_bg/number_label")->setString(tr("loc_maze_multi_act") + count + "/" + ToText(param_.maxHp));
    root->At("tips_bg/slider_anim/number_label")->setString(count);
  }

  // Away from the board's right and upper edge.
  void UpdatePos() {
    // An anchor of 1 puts the right or upper edge at the point, so the board extends to the left
    // or downwards. A cell with pos_x 8 and pos_y 1 gives {1, 1}, one with pos_x 3 and pos_y 4
    // gives {0, 0}.
    Point anchor{1, 0};
    if (param_.tipState != MazeTipParam::kItem && param_.cellCfg) {
      constexpr int kLastLeftColumn = 7, kLastUpperRow = 1;
      anchor = {param_.cellCfg->intValue("pos_x") > kLastLeftColumn ? 1.0 : 0.0,
                param_.cellCfg->intValue("pos_y") <= kLastUpperRow ? 1.0 : 0.0};
    }
    root->setAnchorPoint(anchor);  // which edges of the screen hold it
    const Ref<Node> board = root->At("tips_bg");
    MoveWithBoard(board, [&] { board->setAnchorPoint(anchor); });
    if (!param_.parent) return;
    // The root's anchor is read here, so it must have been set above.
    root->setPosition(HoldTipOnScreen(param_.parent->convertToWorldSpace({0, 0}), root->getContentSize(),
                                      root->getAnchorPoint(), {{TipEdge::Left}, {TipEdge::Top}}));
  }

  void UpdateAnim() {
    root->playAnimation(param_.tipState == MazeTipParam::kItem ? "desc" : HasSlider() ? "multiple" : "single");
    SetButtonLook(ButtonAt(root, "queren"), IsItem() ? "green0" : "blue0");
    AdjustTipsSize();
  }

  // The parts stand below each other. Labels hang from their upper edge, the others are held in their middle.
  void AdjustTipsSize() {
    // The edge constants are the sum of the gaps. With name 20, description 40 and button 30 the
    // total is 125: the name hangs from 110, the description from 85, and the button is centred at
    // 25, which leaves 10 below it. A slider adds its knob and the amount label, and 50 replaces
    // 35 for their extra gaps.
    constexpr double kGap = 5, kTop = 15, kEdges = 35, kEdgesWithSlider = 50;
    const Ref<Node> background = root->At("tips_bg");
    const Ref<Node> confirm = GetButtonFace(ButtonAt(root, "queren"));
    const auto height = [&](const char* part) { return background->At(part)->getContentSize().height; };
    const double name = height("name_label"), desc = height("desc_label"),
                 knob = ButtonAt(root, "tuodong")->getContentSize().height, button = confirm->getContentSize().height,
                 amount = height("number_label");
    double total = name + desc + kEdges;
    if (param_.tipState != MazeTipParam::kItem) total += button;
    if (HasSlider()) total += knob + amount + kEdgesWithSlider - kEdges;
    background->setContentSize({background->getContentSize().width, total});

    double y = total - kTop;
    background->At("name_label")->setPositionY(y);
    y -= name + kGap;
    background->At("desc_label")->setPositionY(y);
    y -= desc;
    if (HasSlider()) {
      y -= knob / 2 + kGap;
      background->At("slider_anim")->setPositionY(y);
      y -= knob / 2;
    }
    y -= button / 2 + kGap;
    confirm->setPositionY(y);
    background->At("number_label")->setPositionY(y - button / 2 - kGap);
  }

  void Confirm() {
    const int count = slider_.GetCount();
    // A count that fails its check leaves the tip open, so the player can choose again.
    if (IsMonster() && !IsMazeAttValue(count)) return;
    if (kind_ == MazeCellType::rock && !IsMazeMoveValue(count)) return;
    // Callback and count are captured by value, so the lambda needs nothing from this window when
    // it runs.
    CloseAfter([callBack = param_.callBack, count] {
      if (callBack) callBack(count);
    });
  }

  MazeTipParam param_;
  int kind_ = 0;  // MazeCellType
  CountSlider slider_;
};

const RegisterWindow<WindowMazeTip> kMazeTip(MazeTipParam::kWindow);

}  // namespace
