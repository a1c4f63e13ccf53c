// Allows one query at a time, for a window that waits for the answer: to show it, or because a countdown has ended.
// Requests that pay, give or change something don't need it: they say what they are about (host/net/deed.h).
//
//   if (asking_.IsBusy()) return;
//   RequestSingleShopData(shopId, asking_.Hold(WhileOpen([this] { UpdateUI(); })));
//
// The held callback is the lock. It opens when the callback begins, or when nothing can call it any more: the request
// was refused, went unanswered, or was never sent.
#pragma once

#include <memory>
#include <utility>

#include "host/if_takes.h"

class RequestLock {
 public:
  bool IsBusy() const {
    const auto held = held_.lock();
    return held && *held;
  }

  template <class Function> auto Hold(Function function) {
    const auto held = std::make_shared<bool>(true);
    held_ = held;
    return [held, function = std::move(function)](auto&&... args) -> host::IfTakes<Function, decltype(args)...> {
      *held = false;
      function(std::forward<decltype(args)>(args)...);
    };
  }
  auto Hold() {
    return Hold([](auto&&...) {});
  }

 private:
  std::weak_ptr<bool> held_;
};
