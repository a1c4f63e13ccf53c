/*
 * Builds two small bubbles and opens them in floating windows. showGameTips takes its text, width,
 * place and arrow direction from a config row, fits the frame to the text and gives its position
 * straight to the window. ShowTransferServerAgree fills two rows of a pulldown layout and goes
 * through OpenTip with its edge rules.
 */
#include "game/tips/window_bubbles.h"

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/windows/window_202_floating_window.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

namespace {

// The text to show while no action point of the legion war is on its way.
const char* GetRecoveryText() {
  // The full text needs a stage after the preparation, a configured cap and at least that many
  // points; missing points count as 0. With a cap of 10, 10 points are full and 9 aren't.
  const auto cap = GetCorpsConstValue(CORPS_CONST_KEY::corps_battle_mobility_max);
  const bool isFull = gCorpsBattleData.stage > CorpsBattleStage::Stage_Battle_PrePare && cap &&
                      gCorpsBattleData.player.actValue.value_or(0) >= *cap;
  return isFull ? "loc_corps_war_battle_act_tips_max" : "loc_corps_war_battle_act_tips_no_recovery";
}

}  // namespace

void showGameTips(const GameTipParam& param) {
  const auto row = TD.getTable("ct_tips").row(param.tipsId);
  if (!param.parent || !row) return;
  const Ref<Node> tip = Node::createNodeFromFile("tips_arrow_bubble.ani");
  tip->playAnimation("arrow");
  const Ref<Node> label = PartAt(tip, "tips_label"), frame = tip->At("node"), arrow = PartAt(tip, "arrow");
  label->setAnchorPoint({0.5, 1});
  label->setString(tr(row->strValue("tips_key"), {tr(GetRecoveryText()), 0}));
  // The text must be set before this, as the label's height depends on it: 60 high gives a frame
  // of 100.
  const Size size{row->doubleValue("ui_width"), label->getContentSize().height + 40};
  frame->setContentSize(size);

  const int direction = row->int32Value("arrow_direction");
  const double along = row->doubleValue("arrow_deviation"), away = arrow->getContentSize().height / 2;
  arrow->setRotation(90.0 * direction);
  Point position = param.parent->convertToWorldSpace({0, 0});
  position.x += row->doubleValue("arrow_top_x");
  position.y += row->doubleValue("arrow_top_y");
  // The anchor point hangs the frame below the position for 0, left of it for 1, above for 2 and
  // right for 3; the deviation is the share along that side.
  switch (direction) {
    case 0: frame->setAnchorPoint({along, 1}); break;
    case 1: frame->setAnchorPoint({1, along}); break;
    case 2: frame->setAnchorPoint({along, 0}); break;
    case 3: frame->setAnchorPoint({0, along}); break;
    default: break;
  }
  // Its place counts from the frame's corner, and it may stand beside the frame.
  const Rect box = label->getParent() == frame ? Rect() : frame->getBoundingBox();
  // The label hangs from its top centre, 10 under the frame's top, so 30 of the added 40 remain
  // below the text.
  label->setPosition(box.x + size.width / 2 + 3, box.y + size.height - 10);
  if (direction == 3) {
    position.x += away;
  } else {
    position.y += direction == 2 ? away : -away;
  }
  OpenWindow(FloatingWindowParam{.node = tip, .position = position, .tipType = param.tipType});
}

void ShowTransferServerAgree(const TransferAgreeParam& param) {
  if (!param.parent) return;
  const Ref<Node> tip = Node::createNodeFromFile("btn_sort_pulldown_popup_chat.ani");
  tip->setSkin(param.skin);
  tip->playAnimation("Push");
  // A row that the layout calls otherwise is found by its button.
  const auto labelOf = [&tip](int choice) {
    Ref<Node> row = tip->Find("label" + ToText(choice));
    // The climb from the button stops just below the tip: from the tip itself both choices would
    // find the same sort_label.
    if (!row) row = FaceAt(tip, "sort", choice);
    while (!row->Find("sort_label") && row->getParent() != tip) row = row->getParent();
    return row->At("sort_label");
  };
  labelOf(1)->setString(tr("loc_chat_trans_application_agree"));
  labelOf(2)->setString(tr("loc_chat_trans_application_disagree"));
  // The callback is copied, because param may be gone when a button is tapped.
  tip->OnClick([callback = param.callback](const Ref<Node>& button) {
    if (button->buttonType() != "sort") return;
    // Closed first, so that a callback which opens another tip in this window doesn't have it
    // closed again.
    WindowManager.GetCurrentWindowManager().CloseWindow(FloatingWindowParam::kWindow);
    if (callback) callback(GetButtonNumber(*button));
  });
  OpenTip(tip, {.parent = param.parent, .offsetPos = param.offsetPos, .edges = {{TipEdge::Left}, {TipEdge::Top}}});
}
