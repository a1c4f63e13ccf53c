/*
 * Opens short texts as tips beside a node. Both functions build a fresh node from a layout, fill
 * in its text and hand it to a floating window, and both do nothing without a parent. They differ
 * in who places the tip: ShowWordTips sizes the board and works out the world position itself,
 * while ShowBuildTips leaves that to OpenTip.
 */
#include "game/corps_battle4/windows/word_tips.h"

#include "game/common/windows/window_202_floating_window.h"
#include "game/tips/tip_placement.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

void ShowWordTips(const WordTipParam& param) {
  constexpr double kMargin = 32;
  if (!param.parent) return;
  const Ref<Node> tip = Node::createNodeFromFile("tips_skill_energy_corps_scuffle.ani");
  const Ref<Node> label = tip->At("desc_label"), board = tip->At("board");
  label->setString(param.str);
  // The text has to be set first, as its height decides the board's: a label 60 high gives a board
  // of 92. The width stays as the layout has it.
  board->setContentSize({board->getContentSize().width, label->getContentSize().height + kMargin});
  // Board and text grow alike from where the file anchors them; OpenTip would move the text with the board's corner.
  OpenWindow(FloatingWindowParam{
      .node = tip, .position = param.parent->convertToWorldSpace(param.offsetPos), .tipsBg = board});
}

void ShowBuildTips(const WordTipParam& param) {
  if (!param.parent) return;
  const Ref<Node> tip = Node::createNodeFromFile("tips_build_symbol_corps_scuffle.ani");
  tip->At("desc_label")->setString(param.str);
  OpenTip(tip, {.parent = param.parent, .offsetPos = param.offsetPos});
}
