// Events: how the host and the windows communicate.
//
// An event is an ID, and it may carry a command: an object with fields of its own. Commands are posted with Make():
//
//   event_remove_hero command;
//   command.buildId = id;
//   EventManager.PushEvent_Immiditly(command.Make());
//
// Every open window receives every event, hidden ones too, in the order in which they were opened.
#pragma once

#include <concepts>
#include <deque>
#include <functional>
#include <memory>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "host/event_type.h"
#include "host/handles.h"
#include "host/ref.h"

class Event {
 public:
  Event(int id = 0) : id_(id) {}
  template <class Command>
  Event(int id, std::shared_ptr<const Command> command)
      : id_(id), command_(std::move(command)), type_(&typeid(Command)) {}

  int GetEvent() const { return id_; }
  // The fields of the command; null when the event carries another one, or none.
  template <class Command> const Command* As() const {
    return type_ && *type_ == typeid(Command) ? static_cast<const Command*>(command_.get()) : nullptr;
  }

  bool HasCommand() const { return type_ != nullptr; }

  int tableAddress = 0;  // the handle of its payload

 private:
  int id_;
  std::shared_ptr<const void> command_;
  const std::type_info* type_ = nullptr;
};

// An event with a payload; also the parameter of a window.
struct event_script {
  int m_Event = 0;
  int tableAddress = 0;

  Event Make() const {
    Event event(m_Event);
    event.tableAddress = tableAddress;
    return event;
  }
};

// An event that is delivered once the new scene is up.
struct event_cache_script : event_script {};

template <class T>
concept HostCommand = requires { T::kEvent; };

// What a window is opened with: a record, the handle of a record, a command with its fields, or named values from
// config text.
//
//   OpenWindow(MailParam{.mailType = type});
struct WindowParam {
  WindowParam() = default;
  WindowParam(int handle) : tableAddress(handle) {}
  WindowParam(const event_script& script) : tableAddress(script.tableAddress) {}
  template <HostCommand Command> WindowParam(const Command& command) : command(command.Make()) {}
  template <class Record>
    requires(std::is_aggregate_v<Record> && !HostCommand<Record> && !std::derived_from<Record, event_script>)
  WindowParam(Record record) : tableAddress(GetAddressFromTable(std::move(record))) {}
  template <class Record> WindowParam(const Ref<Record>& record) : tableAddress(GetAddressFromTable(record)) {}
  WindowParam(std::vector<NamedValue> values) : tableAddress(GetAddressFromTable(std::move(values))) {}

  explicit operator bool() const { return tableAddress != 0 || command.GetEvent() != 0; }

  int tableAddress = 0;
  Event command;
};

// The parameter, however it was passed. Never null, like TakeTableFromAddress.
template <class T> Ref<T> ReadParam(const WindowParam& param) {
  if (const T* command = param.command.As<T>()) return MakeRef<T>(*command);
  return TakeTableFromAddress<T>(param.tableAddress);
}

class HostEventManager {
 public:
  // Delivers before it returns. The second argument is ignored.
  void PushEvent_Immiditly(const Event& event, int = 0);
  // Delivers in the next frame, in order.
  void PushEvent(const Event& event);

  // For receivers that aren't windows; they hear an event before the windows do.
  using ListenerId = int;
  ListenerId Listen(int event, std::function<void(const Event&)> function);
  void StopListening(ListenerId id);

  void DeliverQueued();  // once a frame

  // The latest posted events, for tests and debugging.
  std::deque<Event> posted;

 private:
  struct Listener {
    ListenerId id;
    int event;
    std::function<void(const Event&)> function;
  };

  std::vector<Event> queue_;
  std::vector<Listener> listeners_;
  ListenerId lastId_ = 0;
  int nesting_ = 0;
};

extern HostEventManager EventManager;
