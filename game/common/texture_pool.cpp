/*
 * Loads sprite sheets on demand and releases them first in, first out. A picture's name is cut
 * down to its sheet's name, a sheet not yet held is loaded and appended to textureIndex_, and
 * CheckSize then releases from the front until the limit is met.
 */
#include "game/common/texture_pool.h"

#include <algorithm>

#include "game/common/record_list.h"
#include "host/platform.h"
#include "host/ui/node.h"

namespace {

constexpr char kSheetLetters[] = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ_abcdefghijklmnopqrstuvwxyz";

}  // namespace

void TexturePool::ShowFrame(const Ref<Node>& image, const std::string& frame) {
  if (frame.empty()) return;
  LoadTextureFromFrame(frame);
  image->changeTextureName(frame);
}

void TexturePool::LoadTextureFromFrame(const std::string& frame) {
  // Takes the first unbroken run of these characters, so "a_b/c.png" gives "a_b".
  const std::size_t start = frame.find_first_of(kSheetLetters);
  if (start == frame.npos) return;
  LoadTextureFile(frame.substr(start, frame.find_first_not_of(kSheetLetters, start) - start));
}

void TexturePool::LoadTextureFile(const std::string& sheet) {
  // A repeated request doesn't move the sheet back in line: age counts from loading, not from last
  // use.
  if (Holds(textureIndex_, sheet)) return;
  YXAnimManager.useSpriteframesFromPath(sheet);
  textureIndex_.push_back(sheet);
  CheckSize();
}

void TexturePool::setPoolSize(int poolSize) {
  poolSize_ = poolSize;
  CheckSize();
}

void TexturePool::clean() {
  for (const std::string& sheet : textureIndex_) YXAnimManager.unuseSpriteframesFromPath(sheet);
  textureIndex_.clear();
}

void TexturePool::CheckSize() {
  // A negative limit counts as 0, or the loop would go on with an empty list.
  while (static_cast<int>(textureIndex_.size()) > std::max(poolSize_, 0)) {
    YXAnimManager.unuseSpriteframesFromPath(textureIndex_.front());
    textureIndex_.erase(textureIndex_.begin());
  }
}

void CreateTexturePools() {
  CommanderTexPool = TexturePool(10);
  CommanderBGTexPool = TexturePool(4);
  RecruitTexPool = TexturePool(5);
}
