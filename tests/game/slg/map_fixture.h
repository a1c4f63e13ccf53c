// The stage for tests on the shared maps: the player stands on one whose server knows what the test has put there.
//
//   TEST_F(MapTest, ...) {
//     EnterMap("kvk", {city, monster}, {march});  // by the road of a player
//     LookAt({5, 5});                             // what the map window does by itself as it moves
//     StepReply();
//   }
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "game/slg/map_messages.h"
#include "game/slg/windows/map/stage.h"
#include "tests/fixture.h"

class MapTest : public GameTest {
 protected:
  // Enters the map. Its views answer from `units` and `marches`, which the test may change at any time.
  void EnterMap(const std::string& type, std::vector<Ref<SLGUnitData>> units = {},
                std::vector<Ref<SLGMarchData>> marches = {});
  void LookAt(const TilePoint& middle);
  // Runs until the next view reply is handled.
  void StepReply();
  void TapTile(int x, int y);

  SLGEnterReply snapshot;  // that the next entry gets
  std::vector<Ref<SLGUnitData>> units;
  std::vector<Ref<SLGMarchData>> marches;
};

Ref<SLGUnitData> Unit(std::int64_t id, std::string_view type, const TilePoint& point);

// Zooms to a detail level.
void ZoomTo(MapStage& stage, int level);
// The first node on the map that shows a file; empty: none.
Ref<Node> FindOnMap(const MapStage& stage, std::string_view file);

// Replaces a window, and keeps the parameter that it is opened with.
template <class Param> class Stage {
 public:
  explicit Stage(int id) : id_(id), before_(SceneManager.GetWindowFactory().callbackOnCreateWindow) {
    SceneManager.GetWindowFactory().callbackOnCreateWindow = [this](int window) -> Ref<WindowBase> {
      return window == id_ ? Ref<WindowBase>(MakeRef<Actor>(*this)) : before_(window);
    };
  }
  ~Stage() {
    WindowManager.CloseWindow(id_);
    SceneManager.GetWindowFactory().callbackOnCreateWindow = before_;
  }
  std::vector<Param> seen;

 private:
  struct Actor : WindowBase {
    explicit Actor(Stage& stage) : stage(stage) {}
    void OnOpenWindow(const WindowParam& param) override { stage.seen.push_back(*ReadParam<Param>(param)); }
    Stage& stage;
  };
  int id_;
  std::function<Ref<WindowBase>(int id)> before_;
};
