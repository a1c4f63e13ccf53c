/*
 * Keeps one scroll view in each area, found again by its name, and builds the piece in it anew at
 * each call. The text last shown is stored on the view, to tell a new text from a repaint.
 */
#include "game/common/controls/scroll_text.h"

#include <algorithm>

Ref<ScrollView> ShowScrollText(const Ref<Node>& area, const std::string& pieceFile, const std::string& labelPath,
                               const std::string& text, double margin, std::optional<double> top) {
  const Size size = area->getContentSize();
  Ref<ScrollView> view = RefCast<ScrollView>(area->getChildByName("scroll_text"));
  if (!view) {
    view = ScrollView::create(size);
    view->setName("scroll_text");
    view->KeepForReuse();
    area->addChild(view);
  }
  view->setVisible(true);
  const std::string* shown = view->GetField<std::string>("text");
  if (!shown || *shown != text) {  // the same text is only painted anew, and stays where the player has scrolled it
    view->SetField("text", text);
    view->jumpToTop();
  }
  view->removeAllChildren();
  const Ref<Node> piece = Node::createNodeFromFile(pieceFile);
  view->addChild(piece);
  const Ref<Node> label = piece->At(labelPath);
  label->setString(text);
  // A label 300 high with a margin of 20 in an area of 200 gives 320, which scrolls; one 100 high
  // gives 200, and the view doesn't bounce.
  const double inner = std::max(label->getContentSize().height + margin, size.height);
  view->setInnerContainerSize({size.width, inner});
  view->setBounceEnabled(inner > size.height);
  label->setAnchorPoint({0.5, 1});
  // The label hangs from its upper edge: with 320 and a margin of 20, that edge lies at 310.
  label->setPosition(size.width / 2, inner - top.value_or(margin / 2));
  return view;
}
