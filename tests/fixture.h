// The stage for tests: a booted layer in an empty world.
//
//   TEST_F(GameTest, ClaimingAMailBooksItsReward) {
//     Config("ct_item", "id,quality\n1001,3");              // rows that the test needs; all other tables are empty
//     Text("loc_confirm", "Confirm");                       // an English text; other keys show as they are
//     server.On<OptMailRequest>([](const OptMailRequest& request) { return OptMailReply{...}; });
//     Login();                                              // through the real road into the main city
//     const auto mail = Open(MailParam{.mailType = 1});
//     Tap("confirm");                                       // a button by its type
//     EXPECT_EQ(LabelOf(mail, "title/title_label"), "...");
//     EXPECT_EQ(server.Sent<OptMailRequest>().size(), 1u);
//   }
//
// A window is named as in game/startup/window_names.cpp: IsOpen("mail"). Those of a test's own have only a number.
//
// A test fails when a call into the layer ends with an unexpected exception (see ExpectFailure), when it taps something
// that isn't there, when a record was sent to a window or event that takes another, and when at its end a row of a list
// still shows parts of another entry.
#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "host/call.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/host.h"
#include "host/net/local_server.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/ui/layout.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/widgets.h"

// A window's number, or its name. Throws when no window is called so.
struct WindowKey {
  WindowKey(int id) : id(id) {}
  WindowKey(const char* name);
  int id;
};

// The line of a test that calls: a failure names it.
struct Caller {
  const char* file = __builtin_FILE();
  int line = __builtin_LINE();
};

// What a failed comparison shows of a place or size.
struct TilePoint;
void PrintTo(const TilePoint& tile, std::ostream* out);
void PrintTo(const Point& point, std::ostream* out);
void PrintTo(const Size& size, std::ostream* out);
void PrintTo(const Rect& rect, std::ostream* out);

class GameTest : public testing::Test {
 protected:
  GameTest();
  ~GameTest() override;

  // ---- The world ----
  void Config(const std::string& table, const std::string& csv) { TD.Define(table, csv); }
  void Text(const std::string& key, const std::string& text);
  void Layout(const std::string& json) { host::DefineLayouts(json, "test"); }
  // Logs in the way a player does, into the main city.
  void Login(Caller caller = {});
  // In the player's city, for the game and its server.
  static void SaveBuilding(const TRBBuilding& building);
  // The main city without a login load: for tests that need only a scene.
  void EnterScene(int type = SCENE_TYPE::SCENE_MAIN_CITY);

  // ---- Time ----
  void Step(int frames = 1);
  void Run(double seconds) { host::Run(seconds); }
  void Settle(Caller caller = {});  // until all replies have come and no scene changes

  // ---- The player ----
  template <class Param> Ref<WindowBase> Open(WindowKey window, Param param) {
    return WindowManager.GetCurrentWindowManager().OpenWindow(window.id, GetAddressFromTable(std::move(param)));
  }
  template <NamesWindow Param> Ref<WindowBase> Open(Param param) { return OpenWindow(std::move(param)); }
  Ref<WindowBase> Open(WindowKey window) { return WindowManager.GetCurrentWindowManager().OpenWindow(window.id); }
  Ref<WindowBase> Window(WindowKey window) const {
    return WindowManager.GetCurrentWindowManager().GetWindowByID(window.id);
  }
  void Close(WindowKey window) { WindowManager.CloseWindow(window.id); }
  bool IsOpen(WindowKey window) const { return WindowManager.GetCurrentWindowManager().IsWindowShow(window.id); }
  void Tap(const std::string& type, const std::string& id = "", Caller caller = {});
  void Tap(const Ref<Node>& button, Caller caller = {});
  void TapOutside() { host::TouchPoint({1, 1}); }
  void Type(const Ref<EditBox>& box, const std::string& text) { box->Type(text); }

  // ---- What it shows ----
  static std::string LabelOf(const Ref<WindowBase>& window, const std::string& path) {
    return window->root->At(path)->getString();
  }
  // The list in an area of a window's layout.
  static Ref<GUIScrollSlider> ListIn(const Ref<Node>& area) {
    return area->getChildren().empty() ? Ref<GUIScrollSlider>() : RefCast<GUIScrollSlider>(area->getChildren()[0]);
  }
  std::vector<std::string> Messages() const;  // on the message layer, in order
  int CountPosted(int event) const;           // since the test began, or since Forget
  void Forget();                              // what was posted, shown and asked so far

  // Takes the one exception that ended a call into the layer.
  void ExpectFailure(const std::string& partOfText, Caller caller = {});
};
