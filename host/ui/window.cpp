/*
 * Keeps the list of open windows and gives them their common behaviour. OpenWindow builds a window
 * once through Create and Build, puts it at the end of opened_ and calls OnOpenWindow; CloseWindow
 * takes it out before calling OnClose. m_WindowList finds windows by id while opened_ holds their
 * order, and the two must change together. Handlers may open and close windows, so loops over the
 * open windows that call them run on copies and test open_ again. Stacking goes by layer first,
 * then by order of opening.
 */
#include "host/ui/window.h"

#include <algorithm>
#include <utility>

#include "host/call.h"
#include "host/enums.h"
#include "host/place.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/script_handler.h"
#include "host/ui/campaign_map.h"
#include "host/ui/debug_layer.h"
#include "host/ui/focus_layer.h"

HostWindowManager WindowManager;

namespace host {

Screen screen;

namespace {

class LoginWindow : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    SetAcceptBackKey(false);
    LoadLayout("login.ani");
    root->OnClick([](const Ref<Node>& button) {
      if (button->buttonType() == "gonggao") Tell("notice", GameScriptHandler.callbackOnOpenNotice);
      if (button->buttonType() == "shiling") {
        Tell("age warning", GameScriptHandler.callbackOnOpenWarning, ClientVersion.getChannelName());
      }
    });
  }
};

}  // namespace

// An id that comes back empty goes on to the script's factory in Create. That includes the debug
// id when the publish version is set and isn't 0.
Ref<WindowBase> CreateHostWindow(int id) {
  if (id == 2) return MakeRef<LoginWindow>();
  if (id == FocusLayer::kWindowId) return MakeRef<FocusLayer>();
  if (id == kCampaignMap) return CreateCampaignMap();
  const bool isDevelopment = ClientVersion.getPublishVersion().value_or(0) == 0;
  return id == WINDOW_TYPE::LAYER_DEBUG_UI && isDevelopment ? CreateDebugLayer() : Ref<WindowBase>();
}

}  // namespace host

// ---- WindowBase ----

WindowBase::WindowBase() = default;
WindowBase::~WindowBase() = default;

// The start of the touch counts: a drag that begins inside the box and ends outside doesn't close
// the window.
void WindowBase::OnTouchEnded(const Touch& touch) {
  if (CloseableMask && !RectUtils::containsPoint(ClickBoundBox, touch.startLocation)) GoBack();
}

// The lookup by id rules out a window that is still being built or has already been taken off the
// list, where another window may hold the same id by now.
void WindowBase::GoBack() {
  if (open_ && WindowManager.GetWindowByID(id_).get() == this) WindowManager.CloseWindow(id_);
}

void WindowBase::CloseAfter(const std::function<void()>& callback) {
  // The callback may open this window again, which raises openings_; the window then stays open.
  const int opening = openings_;
  if (callback) callback();
  if (openings_ == opening) WindowBase::GoBack();
}

void WindowBase::LoadLayout(std::string_view file) {
  root = createNodeFromFile(file);
  addChild(root);
}

void WindowBase::InitPopup(std::string_view file) {
  AlignCenter();
  LoadLayout(file);
  SetCloseableMask(true);
  // Needs the root, so the layout must be loaded first.
  SetClickBoundBoxSizeCenter(root->getContentSize());
}

void WindowBase::InitPopup(std::string_view file, const Size& box) {
  InitPopup(file);
  SetClickBoundBoxSizeCenter(box);
}

void WindowBase::InitModal(std::string_view file) {
  InitPopup(file);
  SetNeedMask(true);
}

void WindowBase::InitModal(std::string_view file, const Size& box) {
  InitPopup(file, box);
  SetNeedMask(true);
}

void WindowBase::InitScreen(std::string_view file) {
  AlignCenter();
  LoadLayout(file);
  SetCoversScreen(true);
}

std::function<void(const Ref<Node>& button)> WindowBase::GoBackOn(std::string buttonType) {
  // Holds a bare pointer to the window, so the handler must not outlive it.
  return [this, type = std::move(buttonType)](const Ref<Node>& button) {
    if (button->buttonType() == type) GoBack();
  };
}

void WindowBase::SetZOrderLayer(int layer) { zOrderLayer_ = layer; }

void WindowBase::AlignCenter() { setPosition(GetScreenCenter()); }

void WindowBase::SetClickBoundBoxSizeCenter(const Size& size) {
  const Point centre = GetScreenCenter();
  ClickBoundBox = {centre.x - size.width / 2, centre.y - size.height / 2, size.width, size.height};
}

Point WindowBase::GetScreenCenter() const { return {host::screen.size.width / 2, host::screen.size.height / 2}; }
Size WindowBase::GetScreenSize() const { return host::screen.size; }
Size WindowBase::GetSafeAreaSize() const { return {host::screen.safe.width, host::screen.safe.height}; }
void WindowBase::AddSpineTexture(const std::string&) {}  // nothing is drawn here

Ref<Node> WindowScene::GetUILayer() {
  if (uiLayer_) return uiLayer_;
  uiLayer_ = Node::create();
  uiLayer_->setName("ui_layer");
  uiLayer_->onScreen_ = true;
  addChild(uiLayer_, 1);
  FollowCamera();
  return uiLayer_;
}

void WindowScene::FollowCamera() {
  const auto scene = SceneManager.GetCurScene();
  if (!uiLayer_ || !scene) return;
  const double zoom = scene->GetGame()->GetCameraScale();
  const Point centre = scene->GetGame()->GetCameraCentre(), middle = GetScreenCenter();
  uiLayer_->setScale(zoom);
  // Puts the camera's centre in the middle of the screen: zoom 2, centre 300 and middle 500 give
  // -100, and 300 * 2 - 100 = 500.
  uiLayer_->setPosition(middle.x - centre.x * zoom, middle.y - centre.y * zoom);
}

// ---- The manager ----

namespace {

bool areAllClosing = false;  // what opens then would stand in the next scene

}  // namespace

Ref<WindowBase> HostWindowManager::Create(int id) {
  if (auto own = host::CreateHostWindow(id)) {
    own->SetWindowType(id);
    return own;
  }
  const auto& factory = SceneManager.GetWindowFactory().callbackOnCreateWindow;
  return host::Ask("create window " + std::to_string(id), factory, Ref<WindowBase>(), id);
}

Ref<WindowBase> HostWindowManager::Build(int id) {
  const Ref<WindowBase> window = Create(id);
  if (!window) return {};
  // InitUI runs with the id and open_ already set; when it fails, open_ is taken back and the
  // window never enters the lists.
  window->id_ = id;
  window->open_ = true;
  if (host::Guarded("build window " + std::to_string(id), [&] { window->InitUI(); })) return window;
  window->open_ = false;
  return {};
}

Ref<WindowBase> HostWindowManager::OpenWindow(int id, const WindowParam& param) {
  const host::CallScope call;
  // Whatever opens windows also drops a parameter that none has taken.
  const std::int64_t registration = host::RegistrationOf(param.tableAddress);
  if (areAllClosing || !host::AdmitWindow(id)) {
    host::DropRegistration(registration);
    return {};
  }
  const auto before = GetTopWindow();
  const int top = before ? before->id_ : 0;

  Ref<WindowBase> window = GetWindowByID(id);
  std::vector<WindowParam> waiting;
  if (window) {
    // An open window isn't built again: it moves to the end of the order, and so above the others
    // of its layer, and gets the new parameter.
    opened_.erase(std::find(opened_.begin(), opened_.end(), window));
  } else {
    // InitUI may ask for its own window. Such a request finds the entry taken, leaves its
    // parameter there and returns empty; it is served below once the window is open.
    const auto [building, isFirst] = building_.try_emplace(id);
    if (!isFirst) {
      building->second.push_back(param);
      return {};
    }
    window = Build(id);
    waiting = std::move(building_.extract(id).mapped());
    if (!window) {
      host::DropRegistration(registration);
      for (const WindowParam& other : waiting) host::DropRegistration(host::RegistrationOf(other.tableAddress));
      return {};
    }
    m_WindowList[id] = window;
    window->isDefault_ = host::BelongsToScene(id);
  }
  opened_.push_back(window);

  ++window->openings_;
  host::Guarded("open window " + std::to_string(id), [&] { window->OnOpenWindow(param); });
  // Until its first OnOpenWindow has run, Deliver and Update pass the window over.
  window->ready_ = true;
  host::DropRegistration(registration);
  TellTop(top);
  for (const WindowParam& next : waiting) {
    if (window->open_) {
      OpenWindow(id, next);
    } else {
      host::DropRegistration(host::RegistrationOf(next.tableAddress));
    }
  }
  return window;
}

void HostWindowManager::CloseWindow(int id) {
  const host::CallScope call;
  const auto found = m_WindowList.find(id);
  if (found == m_WindowList.end()) return;
  const auto before = GetTopWindow();
  const int top = before ? before->id_ : 0;

  const Ref<WindowBase> window = found->second;
  // Off both lists first: a CloseWindow for the same id from OnClose then finds nothing, and
  // opening that id builds a new window.
  m_WindowList.erase(found);
  opened_.erase(std::find(opened_.begin(), opened_.end(), window));
  host::KeepUntilReturn(window.shared());
  host::Guarded("close window " + std::to_string(id), [&] { window->OnClose(); });
  window->open_ = false;
  host::Tell("window closed", GameScriptHandler.callbackOnWindowClosed, id);
  TellTop(top);
}

void HostWindowManager::TellTop(int before) {
  const auto now = GetTopWindow();
  // Silent when no window is left or the top one has the same id as before.
  if (now && now->id_ != before) host::Tell("top window", GameScriptHandler.callbackOnTopWindow, now->id_);
}

void HostWindowManager::ToggleWindow(int id, const WindowParam& param) {
  if (IsWindowShow(id)) {
    CloseWindow(id);
    host::DropRegistration(host::RegistrationOf(param.tableAddress));
  } else {
    OpenWindow(id, param);
  }
}

Ref<WindowBase> HostWindowManager::GetWindowByID(int id) const {
  const auto found = m_WindowList.find(id);
  return found == m_WindowList.end() ? Ref<WindowBase>() : found->second;
}

void HostWindowManager::ResetWindow() {
  const host::CallScope call;
  // CloseWindow changes opened_, and a handler may close windows that come later in the copy,
  // hence the test of open_. Windows that handlers open meanwhile stay.
  for (const auto& window : std::vector(opened_)) {
    if (window->open_ && !window->isDefault_) CloseWindow(window->id_);
  }
}

void HostWindowManager::CloseAll() {
  const host::CallScope call;
  // From here OpenWindow refuses every request, also those made by OnClose.
  areAllClosing = true;
  for (const auto& window : std::vector(opened_)) {
    if (window->open_) CloseWindow(window->id_);  // which catches what its end throws
  }
  areAllClosing = false;
}

// Drops the windows without OnClose and without telling the script.
void HostWindowManager::Abandon() {
  for (const auto& window : opened_) window->open_ = false;
  m_WindowList.clear();
  hidden_.clear();
  // Empties the member before the windows are released, so that code run by their destructors sees
  // no half-cleared list.
  std::exchange(opened_, {}).clear();
}

void HostWindowManager::OpenDefaultWindows(const std::vector<int>& ids) {
  for (const int id : ids) {
    if (const auto window = OpenWindow(id)) window->isDefault_ = true;
  }
}

void HostWindowManager::Deliver(const Event& event) {
  for (const auto& window : std::vector(opened_)) {
    if (!window->open_ || !window->ready_) continue;
    host::Guarded("event " + std::to_string(event.GetEvent()) + " in window " + std::to_string(window->id_), [&] {
      window->OnDoEvent(event);
    });
  }
}

void HostWindowManager::Update(double delta) {
  for (const auto& window : std::vector(opened_)) {
    if (window->open_ && window->ready_) host::Tell("frame", window->callbackOnUpdate, delta);
  }
}

std::vector<Ref<WindowBase>> HostWindowManager::FromTop() const {
  std::vector<Ref<WindowBase>> windows;
  // The reversed copy puts later windows first, and the stable sort keeps that within a layer: A
  // on 0, B on 1 and C on 0, opened in this order, give B, C, A.
  std::copy_if(opened_.rbegin(), opened_.rend(), std::back_inserter(windows), [](const Ref<WindowBase>& window) {
    return window->isVisible();
  });
  std::stable_sort(windows.begin(), windows.end(), [](const Ref<WindowBase>& a, const Ref<WindowBase>& b) {
    return a->GetZOrderLayer() > b->GetZOrderLayer();
  });
  return windows;
}

Ref<WindowBase> HostWindowManager::GetTopWindow() const {
  Ref<WindowBase> top;
  for (const auto& window : opened_) {
    // The >= lets the later window win a tie, in line with the front of FromTop.
    if (window->isVisible() && (!top || window->zOrderLayer_ >= top->zOrderLayer_)) top = window;
  }
  return top;
}

bool HostWindowManager::PressBack() {
  if (SceneManager.IsPictureShown()) return false;
  for (const auto& window : FromTop()) {
    if (!window->AnswersBackKey()) continue;
    if (!window->acceptBackKey_) {
      // A window that takes all touches also keeps the key from those below; others that refuse it
      // let it pass down.
      if (window->TakesAllTouches()) return false;
      continue;
    }
    host::Guarded("back key", [&] { window->GoBack(); });
    return true;
  }
  return false;
}

void HostWindowManager::freshAllLayerVisibleForCitylayoutScreenshot() {
  for (const auto& window : opened_) {
    if (!window->isVisible()) continue;
    window->setVisible(false);
    // Only what was visible is noted, so windows hidden before stay hidden afterwards. The weak
    // pointers don't keep closed windows alive.
    hidden_.push_back(window->weak_from_this());
  }
}

void HostWindowManager::recoverAllLayerVisibleAfterCityLayoutScreenshot() {
  for (const auto& weak : std::exchange(hidden_, {})) {
    if (const Ref<Node> window = weak) window->setVisible(true);
  }
}
