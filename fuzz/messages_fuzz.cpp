// Throws messages at the codec and at the layer's push handlers: well-formed ones with any content, and damaged ones.
//
//   cmake --preset test && cmake --build --preset fuzz && build/test/fuzz/fuzz -max_total_time=60
//
// The first byte of an input chooses the push, the others are its message. It writes findings into a file; `fuzz
// -runs=20000 FILE` tries such a file again, in every scene.
#include <algorithm>
#include <cstdlib>
#include <iostream>
#include <random>

#include "app/client.h"
#include "app/screen.h"
#include "game/startup/modules.h"
#include "host/call.h"
#include "host/host.h"
#include "host/net/describe_record.h"
#include "host/net/messages.h"
#include "host/script_handler.h"

extern "C" std::size_t LLVMFuzzerMutate(std::uint8_t* data, std::size_t size, std::size_t room);

namespace {

constexpr int kDeepest = 4, kPushesInAGame = 1000;

// The number of a push; 0 for requests and for records that are no message.
int PushNumber(const host::RecordTable& table) {
  const int number = table.message.starts_with("Protocol") ? ServerRequest{table.message, {}}.Number() : 0;
  return number >= 10'000 ? number : 0;
}

// Each record that a push is read as, and one with members of every kind.
const std::vector<const host::RecordTable*>& Records() {
  static const auto records = [] {
    auto tables = host::GetTables();
    std::erase_if(tables, [](const auto* table) { return !PushNumber(*table) && table->typeName != "CodedAll"; });
    return tables;
  }();
  return records;
}

class Composer {
 public:
  explicit Composer(unsigned seed) : random_(seed) {}

  std::string Compose(const host::RecordTable& table) {
    std::string room;
    host::FieldWriter writer(room);
    Write(writer, table, 0);
    return std::string(writer.Written());
  }
  std::size_t Below(std::size_t limit) { return random_() % limit; }

 private:
  void Write(host::FieldWriter& writer, const host::RecordTable& table, int depth) {
    for (const host::FieldTable& field : table.fields) {
      if (Below(3) == 0) continue;
      if (field.tag.type == host::kVarint) {
        writer.Varint(field.tag, Number());
      } else if (field.tag.type == host::kFixed64) {
        writer.Double(field.tag, static_cast<double>(static_cast<std::int64_t>(Number())) / (1 + Below(3)));
      } else if (field.coder->inner) {
        for (std::size_t count = depth < kDeepest ? 1 + Below(3) : 0; count > 0; --count) {
          writer.Inside(field.tag, [&](host::FieldWriter& inner) { WriteInner(inner, field, depth + 1); });
        }
      } else if (Below(2) == 0) {
        writer.Inside(field.tag, [&](host::FieldWriter& inner) { inner.Packed(Number()); });
      } else {
        writer.Bytes(field.tag, std::to_string(Number()));
      }
    }
  }
  // A record, or an entry of a map: its key and the record.
  void WriteInner(host::FieldWriter& writer, const host::FieldTable& field, int depth) {
    static const host::FieldTag kKey(1, host::kVarint), kValue(2, host::kBytes);
    if (Below(4)) return Write(writer, field.coder->inner(), depth);
    writer.Varint(kKey, Number());
    writer.Inside(kValue, [&](host::FieldWriter& inner) { Write(inner, field.coder->inner(), depth); });
  }
  // Mostly one that the sample world may know.
  std::uint64_t Number() {
    static constexpr std::int64_t kNumbers[] = {
        0, -1, 1'767'225'600'000, 1'767'225'700, INT32_MAX, INT32_MIN, INT64_MAX, INT64_MIN};
    return Below(4) ? Below(Below(2) ? 10 : 2000) : kNumbers[Below(std::size(kNumbers))];
  }

  std::mt19937 random_;
};

// Each game is in another scene: a map's windows hear more than the city's.
void Start() {
  static std::size_t games = 0;
  const std::string problem = StartSampleGame();
  if (!problem.empty()) {
    std::cerr << problem << "\n";
    std::exit(1);
  }
  const auto scenes = GetScenes();
  Client().Execute("scene " + std::to_string(scenes[games++ % scenes.size()].first));
}

}  // namespace

// What a push leaves in the game's data is no leak.
extern "C" const char* __asan_default_options() { return "detect_leaks=0"; }

extern "C" int LLVMFuzzerInitialize(int*, char***) {
  Start();
  return 0;
}

// Random bytes would hardly ever hit the number of a field.
extern "C" std::size_t LLVMFuzzerCustomMutator(std::uint8_t* data, std::size_t size, std::size_t room, unsigned seed) {
  Composer composer(seed);
  if (size > 1 && composer.Below(2) == 0) return 1 + LLVMFuzzerMutate(data + 1, size - 1, room - 1);
  const std::size_t chosen = composer.Below(Records().size());
  const std::string message = composer.Compose(*Records()[chosen]);
  if (message.size() >= room) return size;
  *data = static_cast<std::uint8_t>(chosen);
  std::ranges::copy(message, data + 1);
  return 1 + message.size();
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  if (size == 0) return 0;
  const host::RecordTable& table = *Records()[data[0] % Records().size()];
  const std::string_view bytes(reinterpret_cast<const char*>(data) + 1, size - 1);
  const auto record = table.make(), again = table.make();
  if (MessageCodec::Read(table, bytes, record.get())) {
    const std::string encoded = MessageCodec::Encode(table, record.get());
    if (!MessageCodec::Read(table, encoded, again.get()) || MessageCodec::Encode(table, again.get()) != encoded) {
      std::cerr << "not the same when it is read again: " << MessageCodec::Dump(table, record.get()) << "\n";
      std::abort();
    }
  }
  const int number = PushNumber(table);
  if (!number) return 0;
  // Pushes take things away, too: the player leaves his alliance, buildings go.
  static int pushes = 0;
  if (++pushes % kPushesInAGame == 0) Start();
  DispatchPush(number, 1, bytes, 0);
  host::Step();
  for (const auto& failure : host::failures) {
    std::cerr << "error in " << failure.where << ": " << failure.what << "\n"
              << table.message << " " << MessageCodec::Dump(table, record.get()) << "\n";
  }
  if (!host::failures.empty()) std::abort();
  return 0;
}
