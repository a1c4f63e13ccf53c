// Nodes by the thousand: their order, their timers and their moves.
#include "host/ui/node.h"

#include <algorithm>
#include <ctime>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "host/commands.h"
#include "host/files.h"
#include "host/scheduler.h"
#include "host/ui/widgets.h"
#include "tests/fixture.h"

namespace {

class NodeTest : public GameTest {
 protected:
  // Joins the names in the order of getChildren, so children with one-letter names spell out the
  // order in which they are drawn.
  std::string Order() const {
    std::string names;
    for (const auto& child : parent->getChildren()) names += child->getName();
    return names;
  }
  Ref<Node> Add(const std::string& name, int zOrder) {
    const auto node = Node::create();
    node->setName(name);
    parent->addChild(node, zOrder);
    return node;
  }
  Ref<Node> parent = Node::create();
};

TEST_F(NodeTest, ChildrenAreDrawnByZOrderThenByArrival) {
  // b and d have the lower order 1 and come first; within each order the earlier arrival leads,
  // which gives bdac.
  const auto a = Add("a", 5), b = Add("b", 1), c = Add("c", 5), d = Add("d", 1);
  EXPECT_EQ(Order(), "bdac");
  parent->removeChild(b);
  Add("e", 1);
  EXPECT_EQ(Order(), "deac");
  // A changed order counts as a new arrival: a was added before d and e, yet it now stands behind
  // them among the children of order 1.
  a->setLocalZOrder(1);
  EXPECT_EQ(Order(), "deac");
  // Coming back counts as an arrival too, so d now follows c, which has had order 5 all along.
  d->removeFromParent();
  parent->addChild(d, 5);
  EXPECT_EQ(Order(), "eacd");
  // Two children now share the name c and the tag 3. Both searches must give the one that is drawn
  // first, which is the new one with order 0.
  Add("c", 0)->setTag(3);
  c->setTag(3);
  EXPECT_EQ(parent->getChildByName("c"), parent->getChildByTag(3));
  EXPECT_EQ(parent->getChildByTag(3)->getLocalZOrder(), 0);
}

TEST_F(NodeTest, ThousandsOfNodesComeAndGoQuickly) {
  std::vector<Ref<Node>> nodes;
  for (int i = 0; i < 20'000; ++i) {
    // 7919 and 1000 have no common divisor, so the orders are scattered over 0 to 999 (0, 919, 838
    // and so on) and each occurs 20 times. The largest product, 19,999 * 7919, still fits an int.
    nodes.push_back(Add("", i * 7919 % 1000));
    nodes.back()->scheduleOnce([] {}, 0);
  }
  // The nodes leave before any step has run, so their timers are still waiting throughout the
  // rounds that are measured.
  for (const auto& node : nodes) node->removeFromParent();
  Step();
  const std::clock_t begin = std::clock();
  for (int round = 0; round < 10; ++round) {
    for (const auto& node : nodes) parent->addChild(node, round);
    for (const auto& node : nodes) node->removeFromParent();
  }
  Step(1000);
  // Searching for each child among its siblings, or for each timer in every frame, would take minutes.
  EXPECT_LT(std::clock() - begin, 20 * CLOCKS_PER_SEC);
}

TEST_F(NodeTest, TimersWaitUntilTheirNodeStandsSomewhere) {
  std::string heard;
  // The timers belong to inner, but it is the holder above it that comes and goes; a node has to
  // notice when an ancestor is taken away.
  const auto holder = Add("holder", 0), inner = Node::create();
  holder->addChild(inner);
  inner->scheduleOnce([&] { heard += "a"; }, 0.1);
  inner->scheduleOnce([&] { heard += "b"; }, 0.3, "key");
  holder->removeFromParent();
  Run(0.2);
  EXPECT_EQ(heard, "");
  // Timer a is overdue by now, yet adding the node must not call it on the spot; it fires in the
  // next step.
  parent->addChild(holder);
  EXPECT_EQ(heard, "");
  Step();
  EXPECT_EQ(heard, "a");
  holder->removeFromParent();
  Run(1);
  // b falls due while the node is away. Cancelling it by its key must work then too, or it would
  // be heard after the return.
  inner->unschedule("key");
  parent->addChild(holder);
  Run(1);
  EXPECT_EQ(heard, "a");
}

TEST_F(NodeTest, ATimerThatFailsTellsWhoHasSetIt) {
  host::timers.Once(0.1, [] { throw std::runtime_error("lost"); });
  Run(0.2);
  // Stops the test here if nothing was recorded, since the next line reads the first entry.
  ASSERT_EQ(host::failures.size(), 1u);
  EXPECT_NE(host::failures[0].where.find("ATimerThatFailsTellsWhoHasSetIt"), std::string::npos);
  ExpectFailure("lost");
}

TEST_F(NodeTest, MovesAndTweensRunFromFrameToFrame) {
  std::string heard;
  const auto node = Add("", 0);
  node->moveTo({100, 50}, 1, [&] {
    heard += "first ";
    // A move of length 0 that begins in the callback of another still waits for the next step, so
    // the node is seen at 100,50 in between.
    node->moveTo({0, 0}, 0, [&] { heard += "second "; });
  });
  Run(0.5);
  EXPECT_NEAR(node->getPosition().x, 50, 1e-6);
  EXPECT_NEAR(node->getPosition().y, 25, 1e-6);
  Run(0.5);
  EXPECT_EQ(node->getPosition(), (Point{100, 50}));
  EXPECT_EQ(heard, "first ");
  Step();
  EXPECT_EQ(node->getPosition(), (Point{}));
  EXPECT_EQ(heard, "first second ");

  const auto fill = RadialFill::create("ring.png");
  parent->addChild(fill);
  fill->tween(1, [&](double share) { fill->setPercentage(100 * share); }, [&] { heard += "full"; });
  Run(0.25);
  EXPECT_NEAR(fill->getPercentage(), 25, 1e-6);
  // A quarter of the second is used up at this point. The second spent outside does not count, so
  // the 0.75 after the return completes it.
  fill->removeFromParent();  // stands still meanwhile
  Run(1);
  parent->addChild(fill);
  Run(0.75);
  // Compared exactly, because the last call must pass a share of 1 and not a value just short of
  // it.
  EXPECT_EQ(fill->getPercentage(), 100);
  EXPECT_EQ(heard, "first second full");
}

TEST_F(NodeTest, MovesGoOnWhileTheDeviceSleepsAndNewOnesBeginWhenItWakes) {
  const auto old = Add("", 0), fresh = Add("", 0);
  old->moveTo({1000, 0}, 1000);
  // Falls due inside the long step below, so this move begins only when the device wakes.
  host::timers.Once(0, [&] { fresh->moveTo({1000, 0}, 1000); });
  host::Step(600);
  // Both moves cover one unit a second. The old one gets all 600 seconds, while the one begun in
  // this step is credited with a single second.
  EXPECT_NEAR(old->getPosition().x, 600, 1e-6);
  EXPECT_NEAR(fresh->getPosition().x, 1, 1e-6);
}

TEST_F(NodeTest, AReplacedOrStoppedActionEndsWithoutAWord) {
  int ended = 0;
  const auto node = Add("", 0);
  node->moveTo({100, 0}, 1, [&] { ++ended; });
  Run(0.5);
  // The new move starts where the first was stopped, at 50,0. Half a second later it is halfway to
  // 50,100.
  node->moveTo({50, 100}, 1);
  Run(0.5);
  EXPECT_NEAR(node->getPosition().x, 50, 1e-6);
  EXPECT_NEAR(node->getPosition().y, 50, 1e-6);
  // The very first call stops the tween itself along with the move towards 50,100, so y stays near
  // 50 and neither end is reported.
  node->tween(1, [&](double) { node->stopAllActions(); }, [&] { ++ended; });
  Run(2);
  EXPECT_LT(node->getPosition().y, 52);
  EXPECT_EQ(ended, 0);
}

TEST_F(NodeTest, AStillPoseAndAPartOfAPictureCanBeReadBack) {
  const Ref<Node> box = Node::create();
  box->playAnimation("open", -1, true);
  // Both -1 and 0 are real frames of a still pose; only a running animation has none. A plain test
  // for zero would confuse them.
  EXPECT_EQ(box->getStillFrame(), -1);
  box->playAnimation("open", 0, true);
  EXPECT_EQ(box->getStillFrame(), 0);
  box->playAnimation("open");
  EXPECT_FALSE(box->getStillFrame());

  box->changeTextureName("arrows.png");
  box->setTextureRect({0, 0, 66, 22});
  ASSERT_TRUE(box->getTextureRect());
  EXPECT_EQ(box->getTextureRect()->width, 66);
  EXPECT_EQ(box->getContentSize().width, 66);
  // The rectangle belongs to the old picture, so it must not be carried over to the new one.
  box->changeTextureName("line.png");
  EXPECT_FALSE(box->getTextureRect());
}

TEST_F(NodeTest, ALayoutTellsInWhichLooksItsPartsShow) {
  // The button needs the skin challenge on state, the label needs won. The empty name stands for
  // the root, so the label is also hidden while the root plays truce.
  Layout(R"({"duel.ani": {
      "animations": {"enter": 0.2, "truce": 0.5},
      "nodes": {
        "state": {"skins": ["challenge", "won"]},
        "row/fight_btn": {"button": "fight", "in": {"state": ["challenge"]}},
        "row/won_label": {"in": {"state": ["won"]}, "notIn": {"": ["truce"]}}}}})");
  const auto duel = Node::createNodeFromFile("duel.ani");
  const auto button = duel->At("row/fight_btn"), label = duel->At("row/won_label");
  const auto shown = [&] { return std::pair(button->isVisible(), label->IsShown()); };
  EXPECT_EQ(shown(), std::pair(true, true)) << "nobody has chosen a look";
  duel->At("state")->setSkin("challenge");
  EXPECT_EQ(shown(), std::pair(true, false));
  duel->At("state")->setSkin("won");
  EXPECT_EQ(shown(), std::pair(false, true));
  EXPECT_FALSE(host::FindButton(duel, "fight", ""));
  // state still wears won, but a look ruled out by notIn outweighs one that is asked for.
  duel->playAnimation("truce");
  EXPECT_EQ(shown(), std::pair(false, false));
  duel->setSkin("peace");
  EXPECT_EQ(shown(), std::pair(false, false)) << "its animation counts, not its skin";
  duel->playAnimation("enter");
  EXPECT_EQ(shown(), std::pair(false, true));
  // That also holds for another file in the part's place, and for one that begins anew.
  label->changeFile("badge.ani");
  EXPECT_EQ(shown(), std::pair(false, true));
  duel->At("state")->setSkin("challenge");
  EXPECT_EQ(shown(), std::pair(true, false));
  // Restoring brings back the label's own facts, but state still wears challenge, so the label has
  // to stay hidden.
  label->Restore();
  EXPECT_EQ(shown(), std::pair(true, false));
  duel->At("state")->setSkin("won");
  // The layout would show the label again now. A part hidden by hand stays hidden even so, as both
  // have to agree.
  label->setVisible(false);
  EXPECT_EQ(shown(), std::pair(false, false));
}

// A look that is misspelt there would hide a button for good.
TEST_F(NodeTest, LayoutsNameLooksThatTheirNodesHave) {
  for (const auto& path : host::FindDataFiles("layouts/", ".json")) {
    const auto layouts = nlohmann::json::parse(host::ReadFile(path));
    for (const auto& [file, json] : layouts.items()) {
      const auto layout = host::FindLayout(file);
      for (const auto& [name, facts] : layout->nodes) {
        for (const auto& [wearer, looks, shows] : facts.shownIn) {
          // The wearer is looked up among the parts of the same layout; an empty name means the
          // root and is not searched for.
          const auto found = std::ranges::find(layout->nodes, wearer, &std::pair<std::string, host::NodeFacts>::first);
          // Has to stop the test, because the next line would otherwise read through the end
          // iterator.
          ASSERT_TRUE(wearer.empty() || found != layout->nodes.end()) << file << ", " << name << ": " << wearer;
          const host::NodeFacts& worn = wearer.empty() ? layout->root : found->second;
          for (const std::string& look : looks) {
            // A look may be a skin or an animation of its wearer, and the empty look is accepted
            // for any.
            EXPECT_TRUE(look.empty() || std::ranges::count(worn.skins, look) > 0 ||
                        std::ranges::count(worn.animations, look, &host::AnimationFacts::name) > 0)
                << file << ", " << name << ": \"" << wearer << "\" has no look \"" << look << "\"";
          }
        }
      }
    }
  }
}

}  // namespace
