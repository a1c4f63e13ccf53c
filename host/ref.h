// References to objects that may be missing.
//
// A look-up that may find nothing returns a Ref. It shares ownership of the object, which therefore lives as long as it
// is referred to, and it throws when an empty one is used: a missing hero ends one step, not the process.
#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>
#include <utility>

struct EmptyRefError : std::logic_error {
  using std::logic_error::logic_error;
};

[[noreturn]] void ThrowEmptyRef(const char* typeName);

template <class T> class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
  Ref(std::shared_ptr<U> pointer) : pointer_(std::move(pointer)) {}
  template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
  Ref(const Ref<U>& other) : pointer_(other.shared()) {}
  template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
  Ref(const std::weak_ptr<U>& weak) : pointer_(weak.lock()) {}

  T& operator*() const { return *Checked(); }
  T* operator->() const { return Checked(); }
  T* get() const { return pointer_.get(); }
  explicit operator bool() const { return pointer_ != nullptr; }

  const std::shared_ptr<T>& shared() const { return pointer_; }
  std::weak_ptr<T> weak() const { return pointer_; }
  void reset() { pointer_.reset(); }

  template <class U> friend bool operator==(const Ref& a, const Ref<U>& b) { return a.get() == b.get(); }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

 private:
  T* Checked() const {
    if (!pointer_) ThrowEmptyRef(typeid(T).name());
    return pointer_.get();
  }

  std::shared_ptr<T> pointer_;
};

template <class T, class... Args> Ref<T> MakeRef(Args&&... args) {
  return std::make_shared<T>(std::forward<Args>(args)...);
}

// The same object as another type; empty when it isn't one.
template <class To, class From> Ref<To> RefCast(const Ref<From>& from) {
  return std::dynamic_pointer_cast<To>(from.shared());
}

template <class T> struct std::hash<Ref<T>> {
  std::size_t operator()(const Ref<T>& ref) const noexcept { return std::hash<T*>()(ref.get()); }
};
