// Windows and their manager.
//
// A window is a class derived from WindowBase. The host asks the layer's factory for it by its ID, calls InitUI (which
// builds the layout), then OnOpenWindow(param). From then on the window gets events and frames. A closed window is
// released, and the next opening builds a new one.
//
// A callback that outlives the call that created it (of a reply, a timer, a dialog's button) must not hold a window. It
// changes data in any case, and only wraps what it does to the window:
//
//   SendRequest(request, [=, show = WhileOpen([this] { ShowMails(); })](const MailReply* reply) {
//     if (reply) UpdateMailList(*reply);
//     show();
//   });
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "host/event.h"
#include "host/if_takes.h"
#include "host/ui/node.h"

// A parameter that belongs to one window names it, and opens it:
//
//   struct MailParam {
//     static constexpr int kWindow = 210;
//     int mailType = 0;
//   };
//
//   OpenWindow(MailParam{.mailType = 3});
//
// So it can't be passed to another window by mistake: with a number beside it the call doesn't compile. The few windows
// that take another one's parameter get it as OpenWindow(kScrollingConfirmWindow, WindowParam(record)).
template <class Record>
concept NamesWindow = requires {
  { Record::kWindow } -> std::convertible_to<int>;
};

class WindowBase : public Node {
 public:
  WindowBase();
  ~WindowBase() override;

  // ---- The life of a window, in this order ----
  virtual void InitUI() {}
  // Windows call the base's first: a host of one's own may have something to do in each of them.
  virtual void OnOpenWindow(const WindowParam&) {}
  virtual bool OnDoEvent(const Event&) { return true; }
  virtual bool OnTouchBegan(const Touch&) { return TakesAllTouches(); }
  // Asks to close when the touch started outside the click box of a closeable mask.
  virtual void OnTouchEnded(const Touch& touch);
  virtual void GoBack();  // a close request; the base closes
  virtual void OnClose() {}

  // Runs every frame while set; the time in seconds.
  std::function<void(double delta)> callbackOnUpdate;

  // ---- Services ----
  void LoadLayout(std::string_view file);  // makes it the root
  // For most pop-ups: a layout in the middle of the screen, closed by a touch outside its box. Without a box, the
  // layout's own size is used.
  void InitPopup(std::string_view file);
  void InitPopup(std::string_view file, const Size& box);
  // The same in front of a dimmed screen.
  void InitModal(std::string_view file);
  void InitModal(std::string_view file, const Size& box);
  // For windows that cover the screen, or stay in front of it until one of their own buttons closes them: touches
  // outside the buttons are ignored.
  void InitScreen(std::string_view file);
  // A root's click handler where it only has to close the window: root->OnClick(GoBackOn("guanbi"));
  std::function<void(const Ref<Node>& button)> GoBackOn(std::string buttonType);
  void SetZOrderLayer(int layer);  // 1 windows (default), 2 tips and guides, 10 second tip, 11 dialogs, 20 skip-guide
  int GetZOrderLayer() const { return zOrderLayer_; }
  void AlignCenter();
  // Calls back, then closes, unless the callback has opened this very window again: the answer to one question may lead
  // to the next. For any callback that a window calls before it closes.
  void CloseAfter(const std::function<void()>& callback);
  void SetNeedMask(bool need) { needMask_ = need; }  // a screen mask behind
  bool IsNeedMask() const { return needMask_; }
  void SetCloseableMask(bool closeable) { CloseableMask = closeable; }
  void SetClickBoundBox(const Rect& box) { ClickBoundBox = box; }  // in window space
  void SetClickBoundBoxSizeCenter(const Size& size);               // centred on the screen
  Point GetScreenCenter() const;
  Size GetScreenSize() const;
  Size GetSafeAreaSize() const;
  void SetAcceptBackKey(bool accept) { acceptBackKey_ = accept; }
  bool IsAcceptBackKey() const { return acceptBackKey_; }
  // For windows that fill the screen, or lie in front of everything without a visible mask: nothing behind them can be
  // touched.
  void SetCoversScreen(bool covers) { coversScreen_ = covers; }
  // True for such a window, and for one with a mask: neither touches nor gestures of two fingers reach what lies below.
  // If it refuses the back key, the windows below don't get that either.
  bool TakesAllTouches() const { return needMask_ || CloseableMask || coversScreen_; }
  // The scene's default windows leave the key to windows that can be closed. A battle's HUD asks whether to quit.
  virtual bool AnswersBackKey() const { return !isDefault_; }
  void AddSpineTexture(const std::string& path);
  virtual bool IsDefaultShow() const { return isDefault_; }  // one of the scene's default windows

  bool IsOpen() const { return open_; }
  int GetWindowId() const { return id_; }         // the ID that it was opened under
  int OnGetWindowType() const { return type_; }   // that of its class, which may serve several
  void SetWindowType(int type) { type_ = type; }  // for whoever creates it
  bool IsStopped() const override { return !open_; }
  int CountOpenings() const { return openings_; }

  // Wraps a function, which then runs only while this window is open.
  template <class Function> auto WhileOpen(Function function) {
    return [weak = weak_from_this(),
            function = std::move(function)](auto&&... args) -> host::IfTakes<Function, decltype(args)...> {
      const Ref<Node> held = weak;
      if (held && static_cast<WindowBase&>(*held).IsOpen()) function(std::forward<decltype(args)>(args)...);
    };
  }

  Ref<Node> root;  // the layout
  bool CloseableMask = false;
  Rect ClickBoundBox;

 private:
  friend class HostWindowManager;

  int id_ = 0, type_ = 0, zOrderLayer_ = 1;
  bool open_ = false, ready_ = false, isDefault_ = false;
  bool needMask_ = false, coversScreen_ = false, acceptBackKey_ = true;
  int openings_ = 0;  // how often it was opened since it was built
};

// A window that lies in the scene: a map, or what belongs to things on it.
class WindowScene : public WindowBase {
 public:
  // The plane that the scene's camera looks at; such windows use it as their root. It moves and grows with the camera,
  // so what hangs there knows its place on the screen.
  Ref<Node> GetUILayer();
  void FollowCamera();  // for the host: the camera has changed

 private:
  Ref<Node> uiLayer_;
};

class HostWindowManager {
 public:
  // Request it each time, because a scene may have its own manager.
  HostWindowManager& GetCurrentWindowManager() { return *this; }

  // Opens the window, or raises the open one and gives it the new parameter. Empty when this window doesn't exist, or
  // is still being built: it is then opened again once it is ready.
  Ref<WindowBase> OpenWindow(int id, const WindowParam& param = {});
  template <NamesWindow Record> Ref<WindowBase> OpenWindow(Record record) {
    return OpenWindow(Record::kWindow, WindowParam(std::move(record)));
  }
  template <NamesWindow Record> Ref<WindowBase> OpenWindow(int, Record) = delete;
  void CloseWindow(int id);
  void ToggleWindow(int id, const WindowParam& param = {});
  template <NamesWindow Record> void ToggleWindow(Record record) {
    ToggleWindow(Record::kWindow, WindowParam(std::move(record)));
  }
  template <NamesWindow Record> void ToggleWindow(int, Record) = delete;
  bool IsWindowShow(int id) const { return m_WindowList.contains(id); }
  Ref<WindowBase> GetWindowByID(int id) const;
  void ResetWindow();  // closes all but the scene's default windows

  std::map<int, Ref<WindowBase>> m_WindowList;  // the open windows by ID

  // ---- For the host, the tests and the terminal client ----
  void CloseAll();
  void Abandon();  // drops all windows without telling the layer
  void OpenDefaultWindows(const std::vector<int>& ids);
  void Deliver(const Event& event);
  void Update(double delta);
  std::vector<Ref<WindowBase>> InOpeningOrder() const { return opened_; }
  std::vector<Ref<WindowBase>> FromTop() const;  // visible ones, the uppermost first
  Ref<WindowBase> GetTopWindow() const;
  // The device's back key: the uppermost window that takes it is asked to close. False when there is none; windows that
  // belong to the scene don't take it.
  bool PressBack();

  // Hides the interface for a screenshot, and shows again what was shown.
  void freshAllLayerVisibleForCitylayoutScreenshot();
  void recoverAllLayerVisibleAfterCityLayoutScreenshot();

 private:
  Ref<WindowBase> Create(int id);
  Ref<WindowBase> Build(int id);
  void TellTop(int before);

  std::vector<Ref<WindowBase>> opened_;               // in opening order
  std::map<int, std::vector<WindowParam>> building_;  // by ID, with the openings that wait
  std::vector<std::weak_ptr<Node>> hidden_;
};

extern HostWindowManager WindowManager;

// In the current window manager.
inline Ref<WindowBase> OpenWindow(int id, const WindowParam& param = {}) {
  return WindowManager.GetCurrentWindowManager().OpenWindow(id, param);
}
template <NamesWindow Record> Ref<WindowBase> OpenWindow(Record record) {
  return OpenWindow(Record::kWindow, WindowParam(std::move(record)));
}
template <NamesWindow Record> Ref<WindowBase> OpenWindow(int, Record) = delete;

// The layer's factory, a part of SceneManager.
struct WindowFactory {
  std::function<Ref<WindowBase>(int id)> callbackOnCreateWindow;
};

namespace host {

// The visible size of the screen and the safe rectangle in it.
struct Screen {
  Size size{610, 324};
  Rect safe{0, 0, 610, 324};
  double smallestZoom = 0.1, largestZoom = 3;  // that the finger reaches
};
extern Screen screen;

// The host's own windows: 2 (login), 37 (campaign_map.h), 38 (focus_layer.h) and 99 (debug_layer.h).
Ref<WindowBase> CreateHostWindow(int id);

}  // namespace host
