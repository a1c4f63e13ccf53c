// The camera of the scene's game.

#include "host/clock.h"
#include "host/commands.h"
#include "host/scene.h"

namespace {

// Bits of m_nModifyFlag; 3 changes both.
constexpr int kModifiesPosition = 1, kModifiesZoom = 2;

// Lets events of one command type steer the camera of the current scene's game. The target
// function turns a command into a centre and is asked only if the position bit is set. What isn't
// flagged stays empty, which SetCamera takes as "keep it".
template <class Command, class Target> void Listen(Target target) {
  EventManager.Listen(Command::kEvent, [target](const Event& event) {
    const auto* command = event.As<Command>();
    const auto scene = SceneManager.GetCurScene();
    if (!command || !scene) return;
    std::optional<Point> centre;
    std::optional<double> zoom;
    if (command->m_nModifyFlag & kModifiesPosition) centre = target(*scene->GetGame(), *command);
    if (command->m_nModifyFlag & kModifiesZoom) zoom = command->m_fCameraZoom;
    scene->GetGame()->SetCamera(centre, zoom, command->m_fTransitionTime);
  });
}

}  // namespace

// Until the camera has been placed, the centre is that of the screen, so at zoom 1 screen and
// world points are the same.
Point SceneGame::GetCameraCentre() const {
  return centre_.value_or(Point{host::screen.size.width / 2, host::screen.size.height / 2});
}

// The distance from the middle of the screen shrinks with the zoom: on a screen 1000 wide, with
// the centre at 500 and zoom 2, x = 1000 becomes 500 + 500 / 2 = 750.
Point SceneGame::WorldToRenderPosition(const Point& screen) const {
  const Point centre = GetCameraCentre();
  return {centre.x + (screen.x - host::screen.size.width / 2) / zoom_,
          centre.y + (screen.y - host::screen.size.height / 2) / zoom_};
}

LogicPoint SceneGame::WorldToLogicPosition(const Point& screen) const {
  const Point point = WorldToRenderPosition(screen);
  return {point.x, 0, point.y};
}

Rect SceneGame::GetMapContentRect() const {
  const Point corner = WorldToRenderPosition({0, 0});
  return {corner.x, corner.y, host::screen.size.width / zoom_, host::screen.size.height / zoom_};
}

void SceneGame::SetCamera(std::optional<Point> centre, std::optional<double> zoom, double seconds) {
  // Written this way round, the test also drops NaN. Positions are divided by the zoom, so it has
  // to stay above 0.
  if (zoom && !(*zoom > 0)) zoom.reset();
  const Point from = GetCameraCentre();
  // Replaces a move that is under way and starts from where the camera is now, so it doesn't jump.
  move_ = CameraMove{from, centre.value_or(from), zoom_, zoom.value_or(zoom_), host::clocks.frameTime, seconds};
  // Without a duration the camera is there at once, but move_ stays, so that the next StepCamera
  // still sends the end event.
  if (!(seconds > 0)) PlaceCamera(move_->to, move_->toZoom);
  cameraChanged_ = true;
}

void SceneGame::PlaceCamera(const Point& centre, double zoom) {
  centre_ = centre;
  zoom_ = zoom;
  cameraChanged_ = true;
  for (const auto& window : WindowManager.GetCurrentWindowManager().InOpeningOrder()) {
    if (const auto map = RefCast<WindowScene>(window)) map->FollowCamera();
  }
}

void SceneGame::StepCamera() {
  constexpr double kRounding = 1e-9;
  bool ended = false;
  if (move_) {
    const CameraMove& move = *move_;
    // Summed frame times may fall a hair short of the duration; without the allowance the move
    // would take one more frame.
    const double passed = host::clocks.frameTime - move.begin + kRounding;
    ended = !(move.seconds > passed);
    if (move.seconds > 0) {
      const double share = ended ? 1 : passed / move.seconds;
      // The last step returns the target itself, because the formula could miss it by a rounding
      // error.
      const auto between = [share](double from, double to) { return share == 1 ? to : from + (to - from) * share; };
      PlaceCamera({between(move.from.x, move.to.x), between(move.from.y, move.to.y)},
                  between(move.fromZoom, move.toZoom));
    }
    // Cleared before the events go out, so a move that a listener starts isn't lost.
    if (ended) move_.reset();
  }
  if (!std::exchange(cameraChanged_, false)) return;
  event_scene_do_change_camera changed;
  changed.m_fCurScale = zoom_;
  EventManager.PushEvent_Immiditly(changed.Make());
  EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_scene_camera_changed);
  if (ended) EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_scene_camera_end);
}

void host::ConnectCamera() {
  Listen<event_scene_camera>([](const SceneGame&, const event_scene_camera& command) {
    const Point& base = command.m_posBase;  // on a strategy map: how far the map has to move
    return command.m_bInSLG ? Point{-base.x, -base.y} : base;
  });
  Listen<event_corps_battle_map_move>([](const SceneGame& game, const event_corps_battle_map_move& command) {
    return game.WorldToRenderPosition(command.m_posTarget);  // what is there now
  });
}
