// For changes that are shown before the server has answered, and undone when it refuses or doesn't answer.
//
//   ModifyItemNum(itemId, -1);
//   const UndoIfRefused undo([itemId] { ModifyItemNum(itemId, 1); });
//   SendRequest(request, undo.Unless([](const UseItemReply& reply) { ... }));
//
// It applies to the request sent during its lifetime. Once the held callback has begun, there is nothing left to undo.
#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "host/if_takes.h"
#include "host/net/current_waiter.h"
#include "host/net/network.h"

class UndoIfRefused {
 public:
  explicit UndoIfRefused(std::function<void()> undo)
      : undo_(std::make_shared<std::function<void()>>(std::move(undo))),
        scope_(std::make_shared<host::Waiter>([held = undo_, before = host::GetCurrentWaiter()] {
          if (const auto undo = std::exchange(*held, nullptr)) undo();
          if (before) before->Complete();
        })) {}

  template <class Function> auto Unless(Function function) const {
    return
        [held = undo_, function = std::move(function)](auto&&... args) -> host::IfTakes<Function, decltype(args)...> {
          *held = nullptr;
          function(std::forward<decltype(args)>(args)...);
        };
  }

 private:
  std::shared_ptr<std::function<void()>> undo_;
  host::WaiterScope scope_;
};
