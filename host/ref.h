// References to objects that may be missing.
//
// A look-up that may find nothing returns a Ref. It shares ownership of the object, which therefore lives as long as it
// is referred to. Using an empty Ref throws: a missing hero ends one step, not the process.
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

[[noreturn]] void ThrowEmptyRef(const std::type_info& type);

namespace host {

// What a Ref holds. Its destructor is compiled once, not wherever a Ref ends.
struct Held : std::shared_ptr<void> {
  using shared_ptr::shared_ptr;
  Held() = default;
  Held(const Held&) = default;
  Held(Held&&) = default;
  Held& operator=(const Held&) = default;
  Held& operator=(Held&&) = default;
  ~Held();
};

}  // namespace host

template <class From, class To>
concept PointsTo = requires(From* from, void (&take)(To*)) { take(from); };

// Only the Ref knows its type; what it holds is untyped. So the code for holding is compiled once, not for each of a
// thousand types.
template <class T> class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  template <PointsTo<T> U> Ref(std::shared_ptr<U> pointer) {
    T* const object = pointer.get();
    held_ = host::Held(std::move(pointer), Untyped(object));
  }
  template <PointsTo<T> U> Ref(const Ref<U>& other) : Ref(other, other.get()) {}
  template <PointsTo<T> U> Ref(const std::weak_ptr<U>& weak) : Ref(weak.lock()) {}
  // Refers to a part of what another Ref holds, and keeps the whole alive.
  template <class U> Ref(const Ref<U>& whole, T* part) : held_(whole.held_, Untyped(part)) {}

  T& operator*() const { return *Checked(); }
  T* operator->() const { return Checked(); }
  T* get() const { return static_cast<T*>(held_.get()); }
  explicit operator bool() const { return held_ != nullptr; }

  std::shared_ptr<T> shared() const { return {held_, get()}; }
  std::weak_ptr<T> weak() const { return shared(); }
  void reset() { held_.reset(); }

  template <class U> friend bool operator==(const Ref& a, const Ref<U>& b) { return a.get() == b.get(); }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

 private:
  template <class U> friend class Ref;

  static void* Untyped(T* object) { return const_cast<std::remove_const_t<T>*>(object); }
  T* Checked() const {
    if (!held_) ThrowEmptyRef(typeid(T));
    return get();
  }

  host::Held held_;
};

template <class T, class... Args> Ref<T> MakeRef(Args&&... args) {
  return std::make_shared<T>(std::forward<Args>(args)...);
}
// For a record that is made on the spot: MakeRef(Award{.id = 5}).
template <class T> Ref<T> MakeRef(T record) { return std::make_shared<T>(std::move(record)); }

// The same object as another type; empty when it isn't one.
template <class To, class From> Ref<To> RefCast(const Ref<From>& from) {
  To* const object = dynamic_cast<To*>(from.get());
  return object ? Ref<To>(from, object) : Ref<To>();
}

template <class T> struct std::hash<Ref<T>> {
  std::size_t operator()(const Ref<T>& ref) const noexcept { return std::hash<T*>()(ref.get()); }
};
