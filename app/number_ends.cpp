/*
 * Hooks into the server's bytes and replaces the numbers of about one field in six by the highest
 * or lowest value of their type. The choice is a hash of field and seed, so a field is treated
 * alike in every message and a seed can be repeated.
 */
#include "app/number_ends.h"

#include <limits>
#include <map>

#include "host/net/messages.h"

namespace {

constexpr std::uint32_t kOneIn = 6;  // of the fields; with more of them hardly a window opens

std::uint32_t Mix(std::uint32_t value) {
  value = (value ^ value >> 16) * 0x45d9f3b;
  value = (value ^ value >> 16) * 0x45d9f3b;
  return value ^ value >> 16;
}

template <class Number> Number GetEnd(bool isMost) {
  return isMost ? std::numeric_limits<Number>::max() : std::numeric_limits<Number>::lowest();
}

}  // namespace

void HoldNumbersAtEnds(std::uint32_t seed) {
  const std::map<std::uint32_t, int> widths = host::GetNumberWidths();
  host::WriteZeros(true);
  host::changeOnTheWay = [=](const std::string& bytes) {
    return host::ChangeNumbers(bytes, [&](std::uint32_t field, host::WireNumber number) -> host::WireNumber {
      const auto width = widths.find(field);
      const std::uint32_t dice = Mix(field ^ Mix(seed));
      if (width == widths.end() || width->second == 0 || dice % kOneIn != 0) return number;
      // Dice is a multiple of 6 here and so always even; the quotient decides instead: 12 gives 2,
      // the highest, 18 gives 3, the lowest.
      const bool isMost = (dice / kOneIn) % 2 == 0;
      if (std::holds_alternative<double>(number)) return GetEnd<double>(isMost);
      return width->second == 64 ? GetEnd<std::int64_t>(isMost) : std::int64_t{GetEnd<int>(isMost)};
    });
  };
}
