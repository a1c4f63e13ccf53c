// The layout of the largest shared map, with 12 decorations in each chunk of 10 by 10 tiles, or a multiple of that.
#pragma once

#include <string>

#include "host/config_table.h"

inline constexpr int kLargestSide = 410;

inline void DefineLargestLayout(int scale = 1) {
  constexpr int kChunk = 10, kDecorations = 12;
  constexpr const char* kKinds[] = {"101", "102", "201"};  // of ct_slg_map_decoration
  const auto tile = [](int x, int y) { return std::to_string(x) + "|" + std::to_string(y); };
  std::string csv = "id,level,start,end,plants,building";
  int id = 0;
  for (int y = 0; y < kLargestSide; y += kChunk) {
    for (int x = 0; x < kLargestSide; x += kChunk) {
      csv += "\n" + std::to_string(++id) + ",1," + tile(x, y) + "," + tile(x + 9, y + 9) + ",\"";
      for (int i = 0; i < kDecorations * scale; ++i) {
        const int column = i % 4 * 2 + i / kDecorations, row = i / 4 % 3 * 3;
        csv += (i == 0 ? "" : "|") + std::to_string(column) + "," + std::to_string(row) + "," + kKinds[i % 3];
      }
      csv += "\",";
    }
  }
  TD.Define("ct_slg_map_new_kvk_2", csv);
}
