/*
 * Checks that text and pictures stay readable when a window is mirrored, by walking the whole
 * chain of scales above them. The fixture switches the global flag on, logs in, opens a window and
 * mirrors it; the test then adds nodes below it and repeats its checks over three frames, as later
 * repainting must not undo or double the turn.
 */
#include "game/common/flip_x.h"

#include "tests/fixture.h"

namespace {

class FlipXTest : public GameTest {
 protected:
  FlipXTest() {
    Is_FlipX = true;
    Login();
    window = Open("hud_gradient");
    NodeFlipXAdaptation(window);
  }
  // The flag is global and outlives the fixture, so it must be off again for other tests.
  ~FlipXTest() override { Is_FlipX = false; }

  Ref<Node> AddText(const Ref<Node>& parent, double anchor) {
    const auto text = Node::create();
    text->setString("text");
    text->setAnchorPoint({anchor, 0.5});
    parent->addChild(text);
    return text;
  }
  // Its scales from the window down, and its own letters.
  static bool IsReadable(const Ref<Node>& text) {
    bool isMirrored = text->IsRightToLeft();
    // Each negative scale flips the result, so two mirrors cancel out, as do one mirror and
    // right-to-left letters.
    for (Ref<Node> node = text; node; node = node->getParent()) isMirrored ^= node->getScaleX() < 0;
    return !isMirrored;
  }
  Ref<WindowBase> window;
};

TEST_F(FlipXTest, WhatIsReadStandsUprightWhateverItsPartsAre) {
  const auto row = Node::create(), turned = Node::create();
  window->addChild(row);
  window->addChild(turned);
  // A second mirror below the window's own, so twice reads correctly with its anchor left at 0.
  NodeFlipXAdaptation(turned);
  const auto plain = AddText(row, 0), twice = AddText(turned, 0), letters = AddText(row, 1),
             inner = AddText(plain, 0.5);
  letters->SetRightToLeft(true);
  const auto head = Node::create(), ring = Node::create();
  row->addChild(head);
  head->changeTextureName("head.png");
  head->setContentSize({40, 40});
  head->setAnchorPoint({0, 0.5});
  const double left = head->GetWorldBoundingBox().x;
  ring->changeTextureName("ring.png");
  ring->setScaleX(-1);
  Open("second_floating_window")->addChild(ring);
  for (int frame = 0; frame < 3; ++frame) {
    Step();
    for (const auto& node : {plain, twice, letters, inner, head}) EXPECT_TRUE(IsReadable(node));
    EXPECT_EQ(plain->getAnchorPoint().x, 1) << "it begins where it began, seen from the other side";
    EXPECT_EQ(twice->getAnchorPoint().x, 0);
    EXPECT_EQ(letters->getAnchorPoint().x, 1);
    EXPECT_EQ(plain->getHAlignment(), 2);
    EXPECT_EQ(twice->getHAlignment(), 0);
    EXPECT_EQ(ring->getScaleX(), -1) << "its painter wants it so";
    EXPECT_EQ(head->GetWorldBoundingBox().x, left) << "it is turned where it stands";
    if (frame == 0) plain->setScale(1);           // painted anew
    if (frame == 1) LabelFlipXAdaptation(plain);  // turned by its window after all
  }
}

}  // namespace
