// The terminal program, used as a person does: what a line shows, and what it refuses.
#include "app/client.h"

#include <gtest/gtest.h>

#include "game/startup/bootstrap.h"
#include "host/host.h"

namespace {

class ClientTest : public testing::Test {
 protected:
  ClientTest() { EXPECT_EQ(StartSampleGame(), ""); }
  ~ClientTest() override {
    host::Reset();
    bootstrap::Exit();
  }

  std::string Do(const std::string& line) {
    const Client::Result result = client.Execute(line);
    EXPECT_TRUE(result.ok) << line << "\n" << result.text;
    return result.text;
  }

  Client client;
};

TEST_F(ClientTest, EachCommandTellsWhatItChanged) {
  EXPECT_EQ(Do("open confirm_today \"title=Delete?\" content=007"),
            "--- 207 confirm_today_not_prompt ---\nDelete?\n007\n[xuanze]\nDon't ask again today\n(not_activation)\n"
            "[confirm] Confirm\n[quxiao] Cancel\n[guanbi]\n");
  EXPECT_EQ(Do("tap xuanze"), "changed: 207 confirm_today_not_prompt\n  (activation)\n");
  EXPECT_EQ(Do("tap quxiao"), "closed: 207 confirm_today_not_prompt\n");
  EXPECT_EQ(Do("reward 110120001,3"),
            "--- 203 custom_reward ---\nYou have received\n[daoju 1]  3  1,000  {gold_1}  Gold pouch\n"
            "Tap beside the rewards to go on\n");
  EXPECT_EQ(Do("scene world map"), "=== scene 5 world map ===\nclosed: 33 building_menu, 203 custom_reward\n");
}

TEST_F(ClientTest, ANewPlayerChoosesANationAndIsThenLedByTheTutorial) {
  ASSERT_EQ(StartSampleGame(true), "");
  Client newcomer;
  const std::pair<const char*, const char*> steps[] = {
      {"tap nation 2", "[nation 2] Soviet Union (Selected)"},
      {"tap normalBtn", "--- 125 nation_box ---"},
      {"tap yes", "Welcome, commander!"},
      {"touch 10 10", "Touch the screen to go on"},
      {"touch 10 10", "This is your headquarters"},
      {"touch 10 300", "closed: 232 guide_arrow"},
      {"login", ""},
  };
  for (const auto& [line, shown] : steps) {
    const Client::Result result = newcomer.Execute(line);
    EXPECT_TRUE(result.ok) << line << "\n" << result.text;
    EXPECT_NE(result.text.find(shown), std::string::npos) << line << "\n" << result.text;
  }
  EXPECT_FALSE(WindowManager.IsWindowShow(231)) << "it leads a player once";
}

TEST_F(ClientTest, WhatCannotBeDoneIsRefusedWithItsReason) {
  const std::pair<const char*, const char*> cases[] = {
      {"tapp x", "\"tapp\" is no command"},
      {"open", "open what?"},
      {"open nothing_like_it", "no window is called \"nothing_like_it\""},
      {"open confirm", "may be 201 confirm_dialog, 207"},
      {"open 0", "there is no window 0"},
      {"open 201 titel=x", "takes no value \"titel\", but title, content"},
      {"open 955 id=soon", "as its \"id\""},
      {"close 201", "window 201 confirm_dialog isn't open"},
      {"show 205 @x-3", "names no rows"},
      {"tap nowhere", "no open window has a button \"nowhere\""},
      {"type abc", "there is no edit box"},
      {"battle", "there is no battle"},
      {"wait soon", "\"soon\" is no number"},
      {"scene 6", "there is no scene \"6\""},
      {"reward 110120001,0", "\"0\" is no count"},
      {"reward 110120001,many", "\"many\" is no count"},
      {"reward 5", "there is no such resource"},
  };
  for (const auto& [line, reason] : cases) {
    const Client::Result result = client.Execute(line);
    EXPECT_FALSE(result.ok) << line;
    EXPECT_NE(result.text.find(reason), std::string::npos) << line << "\n" << result.text;
  }
  EXPECT_EQ(Do("show").find("confirm"), std::string::npos) << "a refused window stays closed";
}

}  // namespace
