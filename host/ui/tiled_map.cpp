#include "host/ui/tiled_map.h"

#include <charconv>
#include <pugixml.hpp>
#include <stdexcept>

#include "host/files.h"

namespace {

constexpr int kLargestSide = 1000;

[[noreturn]] void Fail(const std::string& file, const std::string& why) {
  throw std::runtime_error("map " + file + ": " + why);
}

// One number per tile, 0 where there is none; the upper bits tell how the picture is turned.
std::vector<bool> ReadTiles(std::string_view text, std::size_t count, const std::string& file) {
  std::vector<bool> tiles;
  tiles.reserve(count);
  constexpr std::string_view kBetween = ", \t\r\n";
  while (true) {
    const std::size_t start = text.find_first_not_of(kBetween);
    if (start == text.npos) break;
    text.remove_prefix(start);
    std::uint32_t tile = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), tile);
    if (error != std::errc()) Fail(file, "a tile isn't a number");
    tiles.push_back((tile & 0x0fffffff) != 0);
    text.remove_prefix(static_cast<std::size_t>(end - text.data()));
  }
  if (tiles.size() != count) Fail(file, "a layer has " + std::to_string(tiles.size()) + " tiles");
  return tiles;
}

}  // namespace

Point TiledLayer::getPositionAt(int x, int y) const {
  return {block_.width / 2 * (height_ + x - y - 1), block_.height / 2 * (width_ + height_ - x - y - 2)};
}

bool TiledLayer::HasTile(int x, int y) const {
  return x >= 0 && y >= 0 && x < width_ && y < height_ && tiles_[y * width_ + x];
}

Ref<TiledMap> TiledMap::create(const std::string& file) {
  std::string text;
  for (const auto& path : host::FindDataFiles("maps/", ".tmx")) {
    if (path.filename() == file) text = host::ReadFile(path);
  }
  if (text.empty()) Fail(file, "there is no such file");
  pugi::xml_document document;
  if (const auto result = document.load_string(text.c_str()); !result) Fail(file, result.description());
  const pugi::xml_node root = document.child("map");
  if (std::string_view(root.attribute("orientation").value()) != "isometric") Fail(file, "isn't isometric");
  const int width = root.attribute("width").as_int(), height = root.attribute("height").as_int();
  const Size block{root.attribute("tilewidth").as_double(), root.attribute("tileheight").as_double()};
  if (width < 1 || height < 1 || width > kLargestSide || height > kLargestSide) Fail(file, "has no valid size");
  if (!(block.width > 0 && block.height > 0)) Fail(file, "has no valid tile size");

  auto map = MakeRef<TiledMap>();
  map->mapSize_ = {static_cast<double>(width), static_cast<double>(height)};
  map->setContentSize({(width + height) * block.width / 2, (width + height) * block.height / 2});
  for (const pugi::xml_node node : root.children("layer")) {
    const pugi::xml_node data = node.child("data");
    if (std::string_view(data.attribute("encoding").value()) != "csv")
      Fail(file, "its tiles aren't written as numbers");
    const auto layer = MakeRef<TiledLayer>();
    layer->setName(node.attribute("name").value());
    layer->setAnchorPoint({0, 0});
    layer->setVisible(node.attribute("visible").as_bool(true));
    layer->width_ = width;
    layer->height_ = height;
    layer->block_ = block;
    layer->tiles_ = ReadTiles(data.text().get(), static_cast<std::size_t>(width) * height, file);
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
