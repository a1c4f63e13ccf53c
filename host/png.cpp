/*
 * Turns a grid of 0xRRGGBB colours into the bytes of a PNG file. EncodePng lays out the rows,
 * packs them with zlib and wraps header, picture data and end mark as chunks; it throws when zlib
 * reports a failure.
 */
#include "host/png.h"

#include <zlib.h>

#include <algorithm>
#include <stdexcept>

namespace host {

namespace {

// Writes the highest byte first, as PNG wants its numbers: 258 becomes 0, 0, 1, 2.
void AddNumber(std::string& text, std::uint32_t number) {
  for (int shift = 24; shift >= 0; shift -= 8) text += static_cast<char>(number >> shift);
}

void AddChunk(std::string& png, const char* type, const std::string& bytes) {
  // The length counts the data alone, while the checksum also covers the type's letters.
  AddNumber(png, static_cast<std::uint32_t>(bytes.size()));
  const std::string checked = type + bytes;
  png += checked;
  AddNumber(png, static_cast<std::uint32_t>(
                     crc32(0, reinterpret_cast<const Bytef*>(checked.data()), static_cast<uInt>(checked.size()))));
}

}  // namespace

void Picture::Fill(int x, int y, int w, int h, std::uint32_t color) {
  // The bounds cut the rectangle to the picture: x = -5 with w = 8 fills columns 0 to 2.
  for (int row = std::max(0, y); row < std::min(height, y + h); ++row) {
    for (int column = std::max(0, x); column < std::min(width, x + w); ++column) pixels[row * width + column] = color;
  }
}

std::string EncodePng(const Picture& picture) {
  std::string rows;
  for (int y = 0; y < picture.height; ++y) {
    rows += '\0';  // no filter
    for (int x = 0; x < picture.width; ++x) {
      const std::uint32_t pixel = picture.pixels[y * picture.width + x];
      for (const int shift : {16, 8, 0}) rows += static_cast<char>(pixel >> shift);
    }
  }
  uLongf size = compressBound(static_cast<uLong>(rows.size()));
  std::string packed(size, '\0');
  // Going in, size is the room in packed; coming back, it is the length used.
  if (compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(rows.data()),
               static_cast<uLong>(rows.size())) != Z_OK) {
    throw std::runtime_error("the picture can't be packed");
  }
  packed.resize(size);

  std::string header;
  AddNumber(header, static_cast<std::uint32_t>(picture.width));
  AddNumber(header, static_cast<std::uint32_t>(picture.height));
  header += {8, 2, 0, 0, 0};  // eight bits for each of red, green and blue
  std::string png = "\x89PNG\r\n\x1a\n";
  AddChunk(png, "IHDR", header);
  AddChunk(png, "IDAT", packed);
  AddChunk(png, "IEND", "");
  return png;
}

}  // namespace host
