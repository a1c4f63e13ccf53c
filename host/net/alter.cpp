// Well-formed messages with unexpected numbers and texts.
#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <protozero/pbf_reader.hpp>
#include <protozero/pbf_writer.hpp>

#include "host/net/local_server.h"
#include "host/net/messages.h"

namespace host {

namespace {

using protozero::pbf_wire_type;

// Only our own messages have such field numbers, apart from 1 and 2 in a map's entry, so a text is never taken for a
// message by chance.
constexpr std::uint32_t kFirstField = 20'000;

bool IsMessage(std::string_view bytes) {
  if (bytes.empty()) return false;
  try {
    for (protozero::pbf_reader reader(bytes.data(), bytes.size()); reader.next(); reader.skip()) {
      if (reader.tag() < kFirstField && reader.tag() > 2) return false;
    }
    return true;
  } catch (const protozero::exception&) {
    return false;
  }
}

// Copies a message. The functions may replace each number and each text in it.
using Change = std::function<std::optional<double>()>;
using TextChange = std::function<std::string(std::uint32_t field, std::string_view text)>;
std::string Rewrite(std::string_view bytes, const Change& change, const TextChange& changeText) {
  std::string copy;
  protozero::pbf_writer writer(copy);
  for (protozero::pbf_reader reader(bytes.data(), bytes.size()); reader.next();) {
    const auto tag = reader.tag();
    switch (reader.wire_type()) {
      case pbf_wire_type::varint: {
        const std::int64_t held = reader.get_int64();
        const auto other = change();
        writer.add_int64(tag, other ? static_cast<std::int64_t>(*other) : held);
        break;
      }
      case pbf_wire_type::fixed64: {
        const double held = reader.get_double();
        writer.add_double(tag, change().value_or(held));
        break;
      }
      case pbf_wire_type::length_delimited: {
        const auto view = reader.get_view();
        const std::string_view inner(view.data(), view.size());
        writer.add_bytes(tag, IsMessage(inner) ? Rewrite(inner, change, changeText) : changeText(tag, inner));
        break;
      }
      default: reader.skip();
    }
  }
  return copy;
}

}  // namespace

std::string AlterNumbers(const std::string& bytes, std::mt19937& random) {
  if (!IsMessage(bytes)) return bytes;
  const auto keepText = [](std::uint32_t, std::string_view text) { return std::string(text); };
  int count = 0;
  Rewrite(
      bytes, [&count]() -> std::optional<double> { return ++count, std::nullopt; }, keepText);
  if (count == 0) return bytes;
  constexpr std::array kNumbers = {0.0, -1.0, 1e6, 1e9, -1e9, 2147483647.0, -2147483648.0, 1e12, 9e15, -9e15, 9.2e18};
  int left = static_cast<int>(random() % static_cast<unsigned>(count));
  const double number = kNumbers[random() % kNumbers.size()];
  return Rewrite(
      bytes, [&] { return left-- == 0 ? std::optional(number) : std::nullopt; }, keepText);
}

std::string ChangeTexts(const std::string& bytes, const TextChange& change) {
  return IsMessage(bytes) ? Rewrite(
                                bytes, [] { return std::nullopt; }, change)
                          : bytes;
}

}  // namespace host
