// Pictures as PNG files.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace host {

struct Picture {
  Picture(int width, int height, std::uint32_t color) : width(width), height(height), pixels(width * height, color) {}

  void Fill(int x, int y, int w, int h, std::uint32_t color);  // what lies outside is cut

  int width, height;
  std::vector<std::uint32_t> pixels;  // 0xRRGGBB, from the top left
};

std::string EncodePng(const Picture& picture);

}  // namespace host
