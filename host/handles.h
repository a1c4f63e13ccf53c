// Window parameters and event payloads travel through the host as an integer: the sender registers its record and gets
// a handle, the receiver exchanges the handle for the record, once.
//
//   const int handle = GetAddressFromTable(MailParam{.mailType = 3});
//   const Ref<MailParam> param = TakeTableFromAddress<MailParam>(handle);
//
// The registry holds the record itself, not a copy: the sender of a Ref sees the receiver's changes. Records that
// weren't taken are dropped once the opening or delivery is over.
#pragma once

#include <cstdint>
#include <memory>
#include <typeinfo>
#include <vector>

#include "host/net/codec.h"
#include "host/ref.h"

namespace host {

int RegisterHandle(std::shared_ptr<void> table, const std::type_info& type);
// Null when the handle refers to nothing, or to a record of another type. Such a record stays there for its receiver,
// and the mismatch is a failure.
std::shared_ptr<void> TakeHandle(int handle, const std::type_info& type);
// Takes whatever the handle names.
struct AnyTable {
  std::shared_ptr<void> table;
  const std::type_info* type = nullptr;
};
AnyTable TakeAnyHandle(int handle);
// Takes named values that were registered in place of a record. False when the handle names something else.
bool TakeNamedValues(int handle, std::vector<NamedValue>& values);
void FillRecord(const std::type_info& type, const std::vector<NamedValue>& values, void* record);

// The result of the latest named values that were taken as a record.
struct Filling {
  std::vector<std::string> fields;  // that the record takes
  std::string problem;              // a name or value that didn't fit; empty when all did
};
extern Filling lastFilling;
inline constexpr std::string_view kValuesAreLost = ": its named values are lost";  // how the console's line ends then

// A registration by its own number: by the time a delivery is over, its handle may name another table.
std::int64_t RegistrationOf(int handle);
void DropRegistration(std::int64_t registration);
int CountHandles();
void ResetHandles();

}  // namespace host

// A record by value gets a handle of its own; the same Ref gives the same handle until it is taken.
template <class T> int GetAddressFromTable(const Ref<T>& table) {
  return host::RegisterHandle(table.shared(), typeid(T));
}
template <class T> int GetAddressFromTable(T table) {
  return host::RegisterHandle(std::make_shared<T>(std::move(table)), typeid(T));
}

// Never null: returns a new, empty record when the handle refers to none. Names and numbers from config text fill the
// fields that T's description knows.
template <class T> Ref<T> TakeTableFromAddress(int handle) {
  std::vector<NamedValue> values;
  if (host::TakeNamedValues(handle, values)) {
    auto table = MakeRef<T>();
    host::FillRecord(typeid(T), values, table.get());
    return table;
  }
  if (auto table = std::static_pointer_cast<T>(host::TakeHandle(handle, typeid(T)))) return table;
  return MakeRef<T>();
}
