/*
 * Lets PlayRandomly draw commands for a given seed and number of steps and checks the findings it
 * hands to a callback. Some extra commands, registered here for the whole program, end the process
 * or tap a button in vain. Flags at namespace level switch them on, so a test raises its flag just
 * before the run and lowers it right after. The remaining tests play the sample game itself, where
 * any finding counts as a failure.
 */
#include "app/random_player.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "app/client.h"
#include "app/command.h"
#include "game/startup/bootstrap.h"
#include "host/host.h"

namespace {

class RandomPlayerTest : public testing::Test {
 protected:
  RandomPlayerTest() { EXPECT_EQ(StartSampleGame(), ""); }
  ~RandomPlayerTest() override {
    host::Reset();
    bootstrap::Exit();
  }
};

// A trap: setting it and then stepping on it ends the program.
bool hasTrap = false, isSet = false;

const RegisterCommand kSetTrap({
    .usage = "set_trap",
    .purpose = "a test's",
    .run = [](const CommandLine&) { return isSet = true, ""; },
    .any = [](Dice&) { return hasTrap ? "set_trap" : ""; },
    .often = 10,
});
// The conditional binds tighter than the comma, so both of its branches are void, and the text
// behind the comma is answered unless abort() has ended the process.
const RegisterCommand kStepOnTrap({
    .usage = "step_on_trap",
    .purpose = "a test's",
    .run = [](const CommandLine&) { return isSet ? std::abort() : void(), ""; },
    .any = [](Dice&) { return hasTrap ? "step_on_trap" : ""; },
    .often = 10,
});

bool hasDeadButton = false;
// The return type is spelled out because the body only throws; without it the lambda would return
// void.
const RegisterCommand kTapInVain({
    .usage = "tap_in_vain",
    .purpose = "a test's",
    .run = [](const CommandLine&) -> std::string {
      const Ref<Node> root = Node::createNodeFromFile("ui_junxianshengji.ani");
      throw Refusal(host::Tap(root->At("guanbi_button")));
    },
    .any = [](Dice&) { return hasDeadButton ? "tap_in_vain" : ""; },
    .often = 10,
});

TEST_F(RandomPlayerTest, AButtonThatNobodyHandlesIsTold) {
  hasDeadButton = true;
  std::vector<Finding> findings;
  PlayRandomly(3, 200, [&](const Finding& finding) { findings.push_back(finding); });
  // Lowered before the assertions, since a failing ASSERT leaves the test at once and later tests
  // share the flag.
  hasDeadButton = false;
  ASSERT_FALSE(findings.empty());
  EXPECT_EQ(findings[0].lines, std::vector<std::string>{"tap_in_vain"});
}

TEST_F(RandomPlayerTest, ACrashIsToldOnceWithTheFewestLinesThatLeadToIt) {
  hasTrap = true;
  std::vector<Finding> findings;
  PlayRandomly(3, 600, [&](const Finding& finding) { findings.push_back(finding); });
  hasTrap = false;
  ASSERT_EQ(findings.size(), 1u);
  EXPECT_EQ(findings[0].lines, (std::vector<std::string>{"set_trap", "step_on_trap"}));
}

// Longer, or from another seed: build/test/game_client --random STEPS [SEED]
class RandomGameTest : public RandomPlayerTest, public testing::WithParamInterface<int> {};

TEST_P(RandomGameTest, NothingThatAPlayerDoesBreaksTheGame) {
  PlayRandomly(GetParam(), 200, [](const Finding& finding) { ADD_FAILURE() << Print(finding); }, {},
               {.watchesHome = true});
}

// Range leaves out its end, so the seeds are 1 to 5.
INSTANTIATE_TEST_SUITE_P(Seeds, RandomGameTest, testing::Range(1, 6));

TEST_F(RandomPlayerTest, WhatIsPaidAndWonIsTheSameForTheServer) {
  PlayRandomly(1, 200, [](const Finding& finding) { ADD_FAILURE() << Print(finding); }, {}, {.keepsBooks = true});
}

}  // namespace
