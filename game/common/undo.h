// For changes that are shown before the server has answered, and undone when it refuses or doesn't answer.
//
//   ModifyItemNum(itemId, -1);
//   const UndoIfRefused undo([itemId] { ModifyItemNum(itemId, 1); });
//   SendRequest(request, undo.Unless([](const UseItemReply& reply) { ... }));
//
// It applies to the request sent during its lifetime. Once the held callback has begun, there is nothing left to undo.
// The function may take a host::RequestEnd: only after a refusal is it certain that the server has changed nothing.
#pragma once

#include <memory>
#include <utility>

#include "host/if_takes.h"
#include "host/net/current_waiter.h"
#include "host/net/network.h"

class UndoIfRefused {
 public:
  template <class Function>
  explicit UndoIfRefused(Function undo)
      : undo_(std::make_shared<host::Waiter>(std::move(undo))),
        scope_(std::make_shared<host::Waiter>([undo = undo_, before = host::GetCurrentWaiter()](host::RequestEnd end) {
          undo->Complete(end);
          if (before) before->Complete(end);
        })) {}

  template <class Function> auto Unless(Function function) const {
    return
        [undo = undo_, function = std::move(function)](auto&&... args) -> host::IfTakes<Function, decltype(args)...> {
          undo->Drop();
          function(std::forward<decltype(args)>(args)...);
        };
  }

 private:
  std::shared_ptr<host::Waiter> undo_;
  host::WaiterScope scope_;
};
