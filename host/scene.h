// Scenes: what lies under the windows, and the way from one to the next.
//
// ReplaceScene and ReplaceSceneNotLoading return at once and switch in a later frame; until then, callers can note what
// is to happen on arrival. The switch runs the loading commands, closes the old windows, makes the new scene current,
// opens its default windows, calls the city's init callback, and posts the scene's switch event and, last, the event
// that the caller passed.
//
// Loading commands belong to the replacing call that comes after them. Another replacing call during the loading drops
// those that are left, and the battle that they have created; otherwise a city scene would run a battle. A command that
// throws stops the loading, and the player stays where he is.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "host/event.h"
#include "host/ui/geometry.h"
#include "host/ui/window.h"

// A thing on a map that can be selected. What it is and does is in its building's record.
class SceneObject {
 public:
  SceneObject(std::int64_t objId, std::int64_t buildingId)
      : objId_(objId), buildingId_(buildingId), show_(Node::create()) {}

  std::int64_t GetObjID() const { return objId_; }
  std::int64_t GetBuildingId() const { return buildingId_; }
  std::string GetObjectData() const;  // its TRBBuilding; empty when the building has gone
  std::int64_t GetModelID() const;
  // Both of ENUM_OBJECT_TYPE; 0 for an ordinary building.
  int GetObjectType() const;
  int GetObjectCustomType() const;
  int GetState() const;              // of BUILDING_STATE
  int GetIconState() const;          // 1: its job can be ended for free
  int GetCurArmyGroupState() const;  // of the alliance's headquarters: 1 a ruin, 3 with a turret
  int GetAIType() const;             // of PATROL_AI_TYPE
  bool isBusy() const;               // being built or upgraded, or working
  bool IsCanBeMove() const;
  bool IsCityLayoutObject() const;
  bool IsPlayerResourcePointObject() const;

  Ref<Node> GetObjectShow() const;
  Point GetOrigin() const;
  Point GetAnimIconPoint() const;
  void SetOrigin(const Point& origin) { origin_ = origin; }  // moves what is shown, not the record
  void DoChangeEffect(int effect) { changeEffects.push_back(effect); }
  void setUnSelected();

  std::vector<int> changeEffects;  // that were played

 private:
  std::int64_t objId_, buildingId_;
  Ref<Node> show_;
  std::optional<Point> origin_;  // where it was moved to
};

// The game that runs in a scene.
class SceneGame {
 public:
  explicit SceneGame(int type);
  virtual ~SceneGame() = default;

  int GetGameType() const { return type_; }  // of ENUM_GAME_DEF
  bool IsPeaceGame() const;                  // false in battles and replays
  Ref<SceneObject> GetBuildingByGid(int group, std::int64_t buildingId);
  Ref<SceneObject> GetObjectByObjID(std::int64_t objId);
  Ref<SceneObject> GetObjectByObjType(int type);  // the first of that kind
  std::vector<Ref<SceneObject>> GetObjectList(int group);
  std::int64_t GetObjIdByBuildId(std::int64_t buildingId) const;  // 0: no such building
  // The building of a model whose level is nearest to the given one: 1000 asks for the highest.
  Ref<SceneObject> GetNearLevelObjectBuilding(std::int64_t modelId, int level);
  void SelectBuildingByObjId(std::int64_t objId);  // opens its menu; -1: none
  int GetPatrolNum() const;
  // What the host's tutorial shows.
  bool IsInAction() const { return inAction; }
  bool IsInDialog() const { return inDialog; }
  bool IsInFouceArrow() const { return inFouceArrow; }

  // ---- The camera ----
  // It looks at the render plane. There (0, 0) is the middle of a map; in a city it is the lower left corner of the
  // screen before the camera has moved. Commands move it by event_scene_camera and event_corps_battle_map_move. Each
  // change, also one to the same place, is answered in the next frame by event_scene_do_change_camera and
  // e_event_scene_camera_changed, and the end of a move by e_event_scene_camera_end.
  double GetCameraScale() const { return zoom_; }  // how much larger things look
  Point GetCameraCentre() const;
  Point WorldToRenderPosition(const Point& screen) const;
  LogicPoint WorldToLogicPosition(const Point& screen) const;  // x and z are those of the render plane
  Point GetRenderPosition(const LogicPoint& logic) const { return {logic.x, logic.z}; }
  Rect GetMapContentRect() const;                                        // the part of the plane that shows
  void SetCameraInputLock(bool locked) { cameraInputLocked_ = locked; }  // against the finger, not against commands
  bool IsCameraInputLocked() const { return cameraInputLocked_; }
  // Values that aren't given stay. A new move replaces the previous one.
  void SetCamera(std::optional<Point> centre, std::optional<double> zoom, double seconds);
  void StepCamera();  // for the host, once a frame

  std::int64_t selected = 0;
  std::set<std::int64_t> stored;  // buildings that the layout editor has taken out of the city
  bool inAction = false, inDialog = false, inFouceArrow = false;

 private:
  struct CameraMove {
    Point from, to;
    double fromZoom, toZoom;
    double begin, seconds;
  };

  void PlaceCamera(const Point& centre, double zoom);

  int type_;
  std::map<std::int64_t, Ref<SceneObject>> objects_;  // by building ID
  std::optional<Point> centre_;                       // absent: the middle of the screen, whatever its size
  double zoom_ = 1;
  std::optional<CameraMove> move_;
  bool cameraChanged_ = false, cameraInputLocked_ = false;
};

// A scene object whose functions the layer brings.
struct ScriptScene {
  static Ref<ScriptScene> create();

  std::function<int()> callbackGetSceneType;
  std::function<void()> callbackLoadCustomResource;
};

class Scene {
 public:
  explicit Scene(int type, Ref<SceneGame> game = {});

  int GetSceneType() const { return type_; }
  Ref<SceneGame> GetGame() const { return game_; }
  void TakeScreenshot(const std::string& file, const Size& size);  // a PNG in the writable path

 private:
  int type_;
  Ref<SceneGame> game_;
};

// What lies over the game while the next scene is loaded. The old windows are still open below its picture, and neither
// touches nor the back key reach them.
class LoadingScene {
 public:
  // What the next scene is built from.
  void SetSaveParam(const Event& command) { saved = command; }
  HostWindowManager& GetWindowManager() { return WindowManager; }

  Event saved;
};

class HostSceneManager {
 public:
  HostSceneManager& Instance() { return *this; }
  HostSceneManager* instance = nullptr;  // set by the layer's boot
  void ShowFirstScene();

  void LoadScene(int type);
  void UnloadScene(int type);  // the next scene of that type is built anew, as every scene is here
  void ShowScene(int type);
  // The command may be an object or its Make().
  void ReplaceScene(int type, const Event& command = {});
  void ReplaceScene(int type, const event_script& command) { ReplaceScene(type, command.Make()); }
  void ReplaceSceneNotLoading(int type, const Event& command = {}, bool = false);
  void ReplaceSceneNotLoading(int type, const event_script& command, bool = false) {
    ReplaceSceneNotLoading(type, command.Make());
  }
  // Adds a step to the next loading; steps run in ascending order. A step ends when the awaited event comes or, for -1,
  // when the function returns.
  void PushLoadingCommand(int order, const std::string& label, int awaitedEvent, std::function<void()> function);

  Ref<Scene> GetCurScene() const { return scene_; }
  Ref<LoadingScene> GetLoadingScene() const { return loading_; }  // from the replacing call until the switch
  WindowFactory& GetWindowFactory() { return factory_; }

  // ---- For the host, the tests and the terminal client ----
  void Step();  // at the start of a frame
  bool IsSwitching() const { return static_cast<bool>(loading_); }
  bool IsPictureShown() const { return loading_ && picture_; }
  void StopLoading(const std::string& why);
  const std::string& GetLoadingLabel() const { return label_; }  // what the loading screen says; empty without one
  std::map<int, std::vector<int>> defaultWindows;                // by scene type
  std::vector<std::weak_ptr<ScriptScene>> scriptScenes;

 private:
  struct LoadingCommand {
    int order;
    std::string label;
    int awaitedEvent;
    std::function<void()> function;
  };

  void Replace(int type, const Event& command, bool picture);
  void DropLoading();
  void StopWaiting();
  void Switch();

  Ref<Scene> scene_;
  WindowFactory factory_;
  Ref<LoadingScene> loading_;
  std::vector<LoadingCommand> pushed_;    // for the next replacing call
  std::vector<LoadingCommand> commands_;  // of the present one
  bool picture_ = false;
  HostEventManager::ListenerId waiting_ = 0;  // for the event that ends a loading command; 0: not waiting
  int next_ = 0;
  Event command_;
  std::string label_;
};

extern HostSceneManager SceneManager;

namespace host {

inline constexpr char kLoadingCommand[] = "loading command ";  // where a failure in one has happened, and its label

// Ends the loading, and tells the player why: a text or its key. When nothing is loading, it only shows the text.
void StopLoading(const std::string& why);
void ResetScenes();
void ConnectCamera();  // hears its commands from now on

}  // namespace host
