/*
 * Maps a quality number to its colours, rich text tag and backdrop through one table. Numbers
 * outside 1 to 6 share a neutral entry, so the lookups need no checks by their callers.
 */
#include "game/icons/quality.h"

namespace {

struct Quality {
  std::uint32_t color, newColor;
  const char *tag, *backdrop;
};

// Ordered by quality, as Find uses the place: quality 3 reads index 2, purple. A further entry
// also needs the upper bound in Find raised.
constexpr Quality kQualities[] = {
    {0x8AD653FF, 0x91C66AFF, "{C=#8AD653}", "green"},  {0x65B1FFFF, 0x7DBDDEFF, "{C=#65B1FF}", "blue"},
    {0xC088FFFF, 0xCF72FFFF, "{C=#C088FF}", "purple"}, {0xFF8E29FF, 0xFF7011FF, "{C=#ff8e29}", "orange"},
    {0xFF5B4AFF, 0xFF5C5CFF, "{C=#ff5b4a}", "red"},    {0xFFE746FF, 0xFFCE25FF, "{C=#ffe746}", "gold"}};

constexpr Quality kNone = {0xFFFFFFFF, 0xFFFFFFFF, "", ""};

const Quality& Find(int quality) { return quality >= 1 && quality <= 6 ? kQualities[quality - 1] : kNone; }

}  // namespace

std::uint32_t GetItemQualityColorValue(int quality) { return Find(quality).color; }
std::uint32_t GetNewItemQualityColorValue(int quality) { return Find(quality).newColor; }
std::string GetItemQualityColorValue2(int quality) { return Find(quality).tag; }
std::string GetItemQualityBgSkinName(int quality) { return Find(quality).backdrop; }
