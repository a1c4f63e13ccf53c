/*
 * Checks how layouts written in JSON are defined, looked up and applied to nodes. Most tests
 * define a small layout, create a node from its name and read its parts back through At.
 * Definitions are shared between calls: a name may be defined only once, until ResetLayouts
 * forgets it and a lookup reads it again.
 */
#include "host/ui/layout.h"

#include "host/console.h"
#include "host/files.h"
#include "tests/fixture.h"

namespace {

using LayoutTest = GameTest;

// The game reads a layout when it is first shown; here all of them are read as a whole.
TEST_F(LayoutTest, TheSampleWorldsFactsAreSound) {
  const auto files = host::FindDataFiles("layouts/", ".json");
  // Without this count, a search that finds no files would let the loop pass unchecked.
  EXPECT_GT(files.size(), 20u);
  for (const auto& file : files) EXPECT_NO_THROW(host::DefineLayouts(host::ReadFile(file), file.string()));
  const auto eager = host::FindLayout("popup_mail.ani");
  host::ResetLayouts();
  const auto lazy = host::FindLayout("popup_mail.ani");
  ASSERT_TRUE(eager);
  ASSERT_TRUE(lazy);
  EXPECT_EQ(lazy->nodes.size(), eager->nodes.size());
}

TEST_F(LayoutTest, WhatIsWrongNamesItsSource) {
  // Returns the error's message, or an empty string if the text was accepted.
  const auto define = [](const std::string& json) {
    try {
      host::DefineLayouts(json, "a.json");
      return std::string();
    } catch (const std::runtime_error& error) {
      return std::string(error.what());
    }
  };
  EXPECT_EQ(define(R"({"x.ani": {"size": [1, 2]}})"), "");
  // Relies on the line before, which has already defined x.ani.
  EXPECT_EQ(define(R"({"x.ani": {}})"), "a.json: \"x.ani\" already has facts, in a.json");
  EXPECT_EQ(define(R"({"y.ani": {"sise": 1}})"), "a.json: unknown fact \"sise\"");
  EXPECT_FALSE(host::FindLayout("y.ani"));
}

TEST_F(LayoutTest, AHostThatDrawsDressesTheParts) {
  Layout(R"({"letter.ani": {"nodes": {"text_label": {"text": "Hello"}}}})");
  const auto letter = Node::createNodeFromFile("letter.ani");
  const double width = letter->At("text_label")->getContentSize().width;
  // Layouts are handed out as const, hence the cast. Index 0 is text_label, the only part; Restore
  // applies its facts again and so calls dress.
  const_cast<host::NodeFacts&>(host::FindLayout("letter.ani")->nodes[0].second).dress = [](Node& label) {
    label.setFontSize(2 * label.getFontSize());
  };
  letter->Restore();
  EXPECT_EQ(letter->At("text_label")->getContentSize().width, 2 * width);
}

TEST_F(LayoutTest, TheLogTellsOnceWhatALayoutLacks) {
  Layout(R"({"letter.ani": {"nodes": {"from": {}}}})");
  // The whole log is compared below, so earlier lines have to go.
  host::consoleLines.clear();
  for (int i = 0; i < 2; ++i) {
    const auto letter = Node::createNodeFromFile("letter.ani"), stamp = Node::create();
    letter->At("from/name");
    letter->Find("seal");
    letter->addChild(stamp);
    stamp->At("head");  // no part of the layout
  }
  EXPECT_EQ(host::consoleLines, std::deque<std::string>{"letter.ani has no part from/name"});
}

TEST_F(LayoutTest, ATextKeepsTheSizeThatItsLayoutGives) {
  Layout(R"({"letter.ani": {"nodes": {"from_label": {"size": [80, 20]}, "text_label": {}}}})");
  const auto letter = Node::createNodeFromFile("letter.ani");
  // Both get the same text: the fixed size stays at 80, while the label without a size grows with
  // its words.
  for (const char* label : {"from_label", "text_label"}) letter->At(label)->setString("A long way from home");
  EXPECT_EQ(letter->At("from_label")->getContentSize().width, 80);
  EXPECT_GT(letter->At("text_label")->getContentSize().width, 80);
}

}  // namespace
