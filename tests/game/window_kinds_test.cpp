// Windows that are unusual in how they take touches or the back key, or in their layer, in one table.
//
// A pop-up closes at a touch outside it; a modal one also dims what lies behind; a locked one has buttons to close it.
// A screen covers everything. Such windows need no entry. A strip lets touches through to the scene.
#include <map>
#include <set>

#include "game/common/register_window.h"
#include "tests/fixture.h"

namespace {

const std::set<std::string> kUsual = {"modal", "locked modal", "pop-up", "screen"};
const std::map<std::string, std::set<int>> kUnusual = {
    {"locked modal, no back key", {471, 488, 1116, 1205}},
    {"modal, layer 11", {201, 221, 223, 667, 934, 1233}},
    {"modal, layer 2", {422, 432}},
    {"pop-up, layer 2", {639, 1091, 1100, 1112, 1202}},
    {"screen, layer 20, no back key", {970}},
    {"screen, no back key", {214, 402, 404, 405, 1002}},
    {"strip", {33, 41, 125, 205, 215, 455, 470, 620, 752, 753, 761, 909, 910, 919, 1110, 1111, 1117, 1200, 1201}},
    {"strip, layer 10", {206, 932}},
    {"strip, layer 2", {202, 231, 232}},
    {"strip, layer 2, no back key", {948}},
    {"strip, layer 20, no back key", {230}},
    {"strip, no back key", {200, 204, 211, 240, 241, 242, 243, 321, 452, 632, 633}},
};

const char* DescribeTouches(const WindowBase& window) {
  if (window.IsNeedMask()) return window.CloseableMask ? "modal" : "locked modal";
  if (window.CloseableMask) return "pop-up";
  return window.TakesAllTouches() ? "screen" : "strip";
}

std::string Describe(const WindowBase& window) {
  std::string kind = DescribeTouches(window);
  if (window.GetZOrderLayer() != 1) kind += ", layer " + std::to_string(window.GetZOrderLayer());
  if (!window.IsAcceptBackKey()) kind += ", no back key";
  return kind;
}

std::string FindUnusual(int id) {
  for (const auto& [kind, ids] : kUnusual) {
    if (ids.contains(id)) return kind;
  }
  return {};
}

TEST_F(GameTest, EachWindowIsOfAUsualKindOrOfTheOneThatTheTableTells) {
  Login();
  constexpr int kRebate = 953;  // the test of the login's offers brings a page for it
  for (int id = 1; id < 10'000; ++id) {
    if (id == kRebate || !window_factory::Has(id)) continue;
    const auto window = window_factory::Create(id);
    window->InitUI();
    const std::string kind = Describe(*window), unusual = FindUnusual(id);
    EXPECT_TRUE(unusual.empty() ? kUsual.contains(kind) : kind == unusual) << "window " << id << " is now: " << kind;
  }
}

}  // namespace
