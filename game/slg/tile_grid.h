// What lies on the tiles of a map: a value for each tile, and who stands there.
#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "game/slg/slg_records.h"

inline constexpr int kChunk = 10;  // tiles a side: the map is loaded, coloured and closed by such squares

// Tiles from (x, y) on.
struct TileRect {
  int x = 0, y = 0, width = 0, height = 0;
  friend bool operator==(const TileRect&, const TileRect&) = default;

  bool Contains(int tileX, int tileY) const {
    return tileX >= x && tileX < x + width && tileY >= y && tileY < y + height;
  }
  // Row by row, each from left to right.
  template <class Function> void ForEach(Function function) const {
    for (int row = y; row < y + height; ++row) {
      for (int column = x; column < x + width; ++column) function(column, row);
    }
  }
};

inline std::size_t hash_value(const TilePoint& tile) {
  return static_cast<std::uint32_t>(tile.y) * 65'536u + static_cast<std::uint32_t>(tile.x);
}

// A value for each tile of a square map. Tiles outside the map are empty.
template <class T> class TileGrid {
 public:
  TileGrid() = default;
  explicit TileGrid(int side, T empty = {})
      : side_(side), empty_(std::move(empty)), values_(static_cast<std::size_t>(side) * side, empty_) {}

  int GetSide() const { return side_; }
  bool IsInside(int x, int y) const { return x >= 0 && y >= 0 && x < side_ && y < side_; }
  const T& At(int x, int y) const { return IsInside(x, y) ? values_[Index(x, y)] : empty_; }
  T* Find(int x, int y) { return IsInside(x, y) ? &values_[Index(x, y)] : nullptr; }  // null outside
  void Set(int x, int y, T value) {
    if (IsInside(x, y)) values_[Index(x, y)] = std::move(value);
  }

 private:
  std::size_t Index(int x, int y) const { return static_cast<std::size_t>(y) * side_ + x; }

  int side_ = 0;
  T empty_{};
  std::vector<T> values_;
};

// What somebody has claimed of the map.
struct TileClaim {
  std::uint32_t slot = 0, serial = 0;  // 0: nothing
};

// Who stands on each tile. The last one to claim a tile has it, and freeing a tile works no matter who has it.
template <class Holder> class TileOccupancy {
 public:
  TileOccupancy() = default;
  explicit TileOccupancy(int side) : tiles_(side) {}

  TileClaim Claim(const TileRect& rect, Holder holder) {
    const TileClaim claim = Open(std::move(holder));
    rect.ForEach([&](int x, int y) { Take(claim, x, y); });
    return Close(claim);
  }
  TileClaim Claim(const std::vector<TilePoint>& tiles, Holder holder) {
    const TileClaim claim = Open(std::move(holder));
    for (const TilePoint& tile : tiles) Take(claim, tile.x, tile.y);
    return Close(claim);
  }
  void Free(const TileRect& rect) {
    rect.ForEach([this](int x, int y) { Leave(x, y); });
  }

  // Null where nobody stands, and outside.
  const Holder* At(int x, int y) const {
    const std::uint32_t slot = tiles_.At(x, y);
    return slot == 0 ? nullptr : &slots_[slot].holder;
  }
  // Whether none of the claim's tiles has been claimed or freed since.
  bool HoldsAll(const TileClaim& claim) const {
    const bool isKnown = claim.slot != 0 && claim.slot < slots_.size();
    return isKnown && slots_[claim.slot].serial == claim.serial &&
           slots_[claim.slot].held == slots_[claim.slot].claimed;
  }

 private:
  struct Slot {
    Holder holder{};
    std::uint32_t serial = 0;
    int claimed = 0, held = 0;  // tiles
  };

  TileClaim Open(Holder holder) {
    std::uint32_t slot = 0;
    if (free_.empty()) {
      slot = static_cast<std::uint32_t>(slots_.size());
      slots_.emplace_back();
    } else {
      slot = free_.back();
      free_.pop_back();
    }
    slots_[slot] = {std::move(holder), ++serial_, 0, 0};
    return {slot, serial_};
  }
  TileClaim Close(const TileClaim& claim) {
    if (slots_[claim.slot].held > 0) return claim;
    slots_[claim.slot] = {};
    free_.push_back(claim.slot);
    return {};
  }
  void Take(const TileClaim& claim, int x, int y) {
    if (!tiles_.IsInside(x, y) || tiles_.At(x, y) == claim.slot) return;
    Leave(x, y);
    tiles_.Set(x, y, claim.slot);
    ++slots_[claim.slot].claimed;
    ++slots_[claim.slot].held;
  }
  void Leave(int x, int y) {
    const std::uint32_t slot = tiles_.At(x, y);
    if (slot == 0) return;
    tiles_.Set(x, y, 0);
    if (--slots_[slot].held > 0) return;
    slots_[slot] = {};  // which ends the claim
    free_.push_back(slot);
  }

  TileGrid<std::uint32_t> tiles_;  // the slot of who stands there
  std::vector<Slot> slots_ = std::vector<Slot>(1);
  std::vector<std::uint32_t> free_;
  std::uint32_t serial_ = 0;
};
