// The pushes of a feature, in its pushes.cpp: a row for each record, which knows the number of its message.
//
//   void Take(const MailPush& push) { ... }
//
//   void MailPushHandler(int type, int, std::string_view data) {
//     ReadPush(type, data, {On<MailPush>(Take)});
//   }
#pragma once

#include <functional>
#include <initializer_list>
#include <string_view>

#include "host/net/codec.h"

struct PushRow {
  int number = 0;
  std::function<void(std::string_view data)> read;
};

inline bool isPushTaken = false;  // set by each row that runs, for DispatchPush

// Runs the rows for this message, in order. A message without a row belongs to another feature.
inline void ReadPush(int type, std::string_view data, std::initializer_list<PushRow> rows) {
  for (const PushRow& row : rows) {
    if (row.number != type) continue;
    isPushTaken = true;
    row.read(data);
  }
}

// 12250 for "Protocol12250". Another name doesn't compile.
consteval int GetPushNumber(std::string_view message) {
  constexpr std::string_view kPrefix = "Protocol";
  if (!message.starts_with(kPrefix)) throw "a push is named Protocol and its number";
  int number = 0;
  for (const char digit : message.substr(kPrefix.size())) {
    if (digit < '0' || digit > '9') throw "a push is named Protocol and its number";
    number = number * 10 + (digit - '0');
  }
  return number;
}

// The number under which a refusal of this request is reported: its own plus 10000.
template <class Request> constexpr int kRefusalOf = 10'000 + GetPushNumber(Request::kMessage);

// Takes the decoded push. Bytes that don't decode change nothing.
template <class Push> PushRow On(void (*take)(const Push& push)) {
  return {GetPushNumber(Push::kMessage), [take](std::string_view data) {
            if (const auto push = MessageCodec::Decode<Push>(data)) take(*push);
          }};
}
// For a message whose arrival says everything.
template <class Push> PushRow On(void (*hear)()) {
  return {GetPushNumber(Push::kMessage), [hear](std::string_view) { hear(); }};
}
// For a message that is decoded onto existing data, or that matters even when it is damaged.
template <class Push> PushRow On(void (*read)(std::string_view data)) { return {GetPushNumber(Push::kMessage), read}; }
