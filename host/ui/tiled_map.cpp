/*
 * Loads an isometric TMX map into a node with one child node per layer, and answers where a block
 * lies and which tile it holds. TiledMap::create finds the file, parses the XML, checks the header
 * and then fills each layer through ReadTiles, which turns CSV, base64 or tile elements into one
 * flat list of numbers. A failed check throws through Fail, so the caller gets no half-read map.
 * The lookups of a layer rely on the checked length of its list.
 */
#include "host/ui/tiled_map.h"

#include <charconv>
#include <cstring>
#include <pugixml.hpp>
#include <stdexcept>

#include "host/bytes.h"
#include "host/files.h"

namespace {

// Bounds a layer to 1000 * 1000 tiles, which keeps products such as y * width_ + x within int.
constexpr int kLargestSide = 1000;

[[noreturn]] void Fail(const std::string& file, const std::string& why) {
  throw std::runtime_error("map " + file + ": " + why);
}

constexpr std::uint32_t kTurned = 0xf0000000;  // these bits of a tile's number tell how its picture is turned

std::vector<std::uint32_t> ReadNumbers(std::string_view text, const std::string& file) {
  std::vector<std::uint32_t> tiles;
  constexpr std::string_view kBetween = ", \t\r\n";
  while (true) {
    const std::size_t start = text.find_first_not_of(kBetween);
    if (start == text.npos) return tiles;
    text.remove_prefix(start);
    // Reading stops at the first character that isn't a digit: "12x" gives 12, and the next round
    // fails at the x. A number beyond 32 bits fails too.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), tiles.emplace_back());
    if (error != std::errc()) Fail(file, "a tile isn't a number");
    text.remove_prefix(static_cast<std::size_t>(end - text.data()));
  }
}

std::vector<std::uint32_t> ReadTiles(const pugi::xml_node& data, const std::string& file) {
  const std::string_view encoding = data.attribute("encoding").value(), packing = data.attribute("compression").value();
  if (encoding == "csv") return ReadNumbers(data.text().get(), file);
  std::vector<std::uint32_t> tiles;
  if (encoding == "base64") {
    if (packing == "zstd") Fail(file, "its tiles are packed by zstd; save it with zlib");
    std::string bytes = host::DecodeBase64(data.text().get());
    if (!packing.empty()) bytes = host::Inflate(bytes);
    for (std::size_t i = 0; i + 4 <= bytes.size(); i += 4) {
      std::memcpy(&tiles.emplace_back(), &bytes[i], 4);  // the lowest byte comes first, as on all phones
    }
  }
  // Without an encoding each tile is an element of its own; one without a gid counts as 0, an
  // empty block.
  for (const pugi::xml_node tile : data.children("tile")) tiles.push_back(tile.attribute("gid").as_uint());
  return tiles;
}

}  // namespace

Point TiledLayer::getPositionAt(int x, int y) const {
  // With 10 by 10 blocks of 100 by 50, block (0, 0) gets 50 * 9 = 450 and 25 * 18 = 450, so its
  // upper edge touches the map's height of 500.
  return {block_.width / 2 * (height_ + x - y - 1), block_.height / 2 * (width_ + height_ - x - y - 2)};
}

std::uint32_t TiledLayer::GetTile(int x, int y) const {
  return x >= 0 && y >= 0 && x < width_ && y < height_ ? tiles_[y * width_ + x] : 0;
}

bool TiledLayer::HasTile(int x, int y) const { return (GetTile(x, y) & ~kTurned) != 0; }

Ref<TiledMap> TiledMap::create(const std::string& file) {
  std::string text;
  for (const auto& path : host::FindDataFiles("maps/", ".tmx")) {
    // When several folders hold a file of this name, the last one found wins.
    if (path.filename() == file) text = host::ReadFile(path);
  }
  if (text.empty()) Fail(file, "there is no such file");
  pugi::xml_document document;
  if (const auto result = document.load_string(text.c_str(), pugi::parse_default | pugi::parse_trim_pcdata); !result)
    Fail(file, result.description());
  const pugi::xml_node root = document.child("map");
  if (std::string_view(root.attribute("orientation").value()) != "isometric") Fail(file, "isn't isometric");
  const int width = root.attribute("width").as_int(), height = root.attribute("height").as_int();
  const Size block{root.attribute("tilewidth").as_double(), root.attribute("tileheight").as_double()};
  if (width < 1 || height < 1 || width > kLargestSide || height > kLargestSide) Fail(file, "has no valid size");
  // Written as a negation so that NaN fails as well.
  if (!(block.width > 0 && block.height > 0)) Fail(file, "has no valid tile size");

  auto map = MakeRef<TiledMap>();
  map->setName(file);
  map->mapSize_ = {static_cast<double>(width), static_cast<double>(height)};
  map->setContentSize({(width + height) * block.width / 2, (width + height) * block.height / 2});
  for (const pugi::xml_node node : root.children("layer")) {
    const auto layer = MakeRef<TiledLayer>();
    layer->setName(node.attribute("name").value());
    layer->setAnchorPoint({0, 0});
    layer->setVisible(node.attribute("visible").as_bool(true));
    layer->width_ = width;
    layer->height_ = height;
    layer->block_ = block;
    layer->tiles_ = ReadTiles(node.child("data"), file);
    // GetTile indexes without looking at the list's size, so a short list must not get through.
    if (layer->tiles_.size() != static_cast<std::size_t>(width) * height) {
      Fail(file, "a layer has " + std::to_string(layer->tiles_.size()) + " tiles");
    }
    map->addChild(layer);
    map->layers_.push_back(layer);
  }
  return map;
}

Ref<TiledLayer> TiledMap::getLayer(const std::string& name) const {
  for (const auto& layer : layers_) {
    if (layer->getName() == name) return layer;
  }
  return {};
}
