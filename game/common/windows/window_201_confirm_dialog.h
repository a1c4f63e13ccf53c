// Window 201, the yes/no question.
#pragma once

#include <functional>
#include <string>
#include <vector>

class Event;
class WindowBase;

// The same question, as OpenWindow(kScrollingConfirmWindow, WindowParam(question)).
inline constexpr int kScrollingConfirmWindow = 221;  // for long texts
inline constexpr int kLastingConfirmWindow = 223;    // no other question replaces it

// One of onOK and onCancel runs, before the dialog closes. An unanswered question runs neither: another one has
// replaced it, or its scene has ended.
struct ConfirmDialogParam {
  static constexpr int kWindow = 201;
  std::string title;
  std::string content;                   // rich text
  std::vector<std::string> buttons;      // the labels: confirm, then cancel; one or two, rich text
  std::vector<std::string> buttonSkins;  // in the same order; without one a button keeps its look
  std::function<void()> onOK;
  std::function<void()> onCancel;  // when the player closes it in any other way
  std::function<void()> onLost;    // it wasn't answered; for callers who have to ask again
  // Sees every event; its result is the dialog's answer. Closes the dialog from outside with window.GoBack().
  std::function<bool(WindowBase& window, const Event& event)> onEvent;
  bool hasOnlyButtons = false;  // neither the cross, the back key nor a touch outside answers for the player
};

// For onEvent: the question closes when e_event_type_close_confirm_dialog says that it is settled.
bool CloseWithQuestion(WindowBase& window, const Event& event);

// The usual question: "confirm" and "cancel" below the text.
void AskToConfirm(const std::string& question, std::function<void()> onOK, std::function<void()> onCancel = {});
