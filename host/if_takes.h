// The result of a function that wraps another one: it can be called with what the other takes, and with nothing else.
// So whoever gets it can tell what it is made for, as SendRequest does:
//
//   return [function = std::move(function)](auto&&... args) -> host::IfTakes<Function, decltype(args)...> { ... };
#pragma once

#include <concepts>
#include <type_traits>

namespace host {

template <class Function, class... Args> using IfTakes = std::enable_if_t<std::invocable<const Function&, Args...>>;

}  // namespace host
