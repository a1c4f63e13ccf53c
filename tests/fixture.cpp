/*
 * Builds a fresh game around each test and turns whatever went wrong in it into test failures. The
 * constructor clears the host, the layouts and the config tables before it boots the layer; the
 * destructor reads what the host and the tables have gathered and then takes the game down. In
 * between, the helpers drive the host frame by frame or tap for the player, and report trouble at
 * the line of the test that called them.
 */
#include "tests/fixture.h"

#include <algorithm>
#include <stdexcept>

#include "app/row_check.h"
#include "game/slg/slg_records.h"
#include "game/startup/bootstrap.h"
#include "game/startup/window_factory.h"
#include "host/console.h"
#include "host/data/center.h"
#include "host/handles.h"
#include "host/net/network.h"

// The number 0 stands for an unknown name. Throwing here ends the test at a misspelt window
// instead of letting IsOpen answer false for it.
WindowKey::WindowKey(const char* name) : id(FindWindowId(name)) {
  if (id == 0) throw std::invalid_argument("no window is called \"" + std::string(name) + "\"");
}

void PrintTo(const TilePoint& tile, std::ostream* out) { *out << tile.x << "," << tile.y; }
void PrintTo(const Point& point, std::ostream* out) { *out << "(" << point.x << ", " << point.y << ")"; }
void PrintTo(const Size& size, std::ostream* out) { *out << size.width << " x " << size.height; }
void PrintTo(const Rect& rect, std::ostream* out) {
  *out << rect.width << " x " << rect.height << " at (" << rect.x << ", " << rect.y << ")";
}

GameTest::GameTest() {
  host::Reset();
  host::ResetLayouts();
  TD.Reset(false);
  host::Boot(kGameLayer);
  host::StartGame();
  // Comes last, so that the events, messages and requests of the start itself don't count in the
  // test.
  Forget();
}

GameTest::~GameTest() {
  // The reports come before host::Reset, while the game of this test still stands.
  for (const auto& failure : host::failures) ADD_FAILURE() << "in " << failure.where << ": " << failure.what;
  for (const std::string& leftover : FindLeftovers()) ADD_FAILURE() << leftover;
  for (const std::string& line : host::consoleLines) {
    if (line.ends_with(host::kValuesAreLost)) ADD_FAILURE() << line;
  }
  for (const std::string& problem : TD.problems) ADD_FAILURE() << "config table " << problem;
  host::Reset();
  bootstrap::Exit();
}

void GameTest::Text(const std::string& key, const std::string& text) { DataLocal.texts[key] = text; }

void GameTest::Login(Caller caller) {
  host::Login();
  // The limit on frames turns a load that never ends into a failure instead of a test that hangs.
  for (int i = 0; i < 10'000 && !host::IsInGame(); ++i) host::Step();
  if (!host::IsInGame()) ADD_FAILURE_AT(caller.file, caller.line) << "the login load doesn't end";
}

void GameTest::SaveBuilding(const TRBBuilding& building) {
  for (auto* city : {&GameScriptDataCenter.buildings, &server.buildings}) {
    const auto held = std::ranges::find(*city, building.id, &TRBBuilding::id);
    // A building with the same id is replaced, a new one is appended. The cast to void gives both
    // branches the same type, as push_back returns nothing.
    held == city->end() ? city->push_back(building) : void(*held = building);
  }
}

void GameTest::EnterScene(int type) {
  SceneManager.ReplaceSceneNotLoading(type);
  Step(2);
}

void GameTest::Step(int frames) {
  for (int i = 0; i < frames; ++i) host::Step();
}

void GameTest::Settle(Caller caller) {
  if (!host::Settle()) ADD_FAILURE_AT(caller.file, caller.line) << "something is still on its way";
}

static void ReportTap(const std::string& problem, const Caller& caller) {
  if (problem.empty()) return;
  // A button may be missing merely because a reply is outstanding, so the message then points to
  // Settle().
  const char* hint = host::IsBusy() ? ": an answer is on its way, and Settle() waits for it" : "";
  ADD_FAILURE_AT(caller.file, caller.line) << problem << hint;
}

void GameTest::Tap(const std::string& type, const std::string& id, Caller caller) {
  ReportTap(host::TapButton(type, id), caller);
}

void GameTest::Tap(const Ref<Node>& button, Caller caller) { ReportTap(host::Tap(button), caller); }

std::vector<std::string> GameTest::Messages() const {
  std::vector<std::string> texts;
  for (const ShownMessage& message : GlobleFunc.messages) texts.push_back(message.text);
  return texts;
}

int GameTest::CountPosted(int event) const {
  return static_cast<int>(std::count_if(EventManager.posted.begin(), EventManager.posted.end(),
                                        [event](const Event& posted) { return posted.GetEvent() == event; }));
}

void GameTest::Forget() {
  EventManager.posted.clear();
  GlobleFunc.messages.clear();
  server.requests.clear();
}

void GameTest::ExpectFailure(const std::string& partOfText, Caller caller) {
  // Exactly one failure with the given text is accepted and cleared, which keeps the destructor
  // from reporting it. Otherwise the failures stay, and the destructor lists them in addition to
  // this one.
  if (host::failures.size() == 1 && host::failures[0].what.find(partOfText) != std::string::npos) {
    host::failures.clear();
  } else {
    ADD_FAILURE_AT(caller.file, caller.line) << "expected one failure: " << partOfText;
  }
}
