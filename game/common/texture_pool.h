// Sprite sheets that are loaded when one of their pictures is about to be shown.
//
// A pool keeps a limited number of sheets, and drops the oldest one when another would be too many. The sheet stands in
// the picture's name: "commander_bg_usa/commander_bg_usa.png" lies in "commander_bg_usa".
#pragma once

#include <string>
#include <vector>

#include "host/ref.h"

class Node;

class TexturePool {
 public:
  explicit TexturePool(int poolSize) : poolSize_(poolSize) {}

  // Shows a picture on a node, after loading its sheet. An empty name changes nothing.
  void ShowFrame(const Ref<Node>& image, const std::string& frame);

  void LoadTextureFromFrame(const std::string& frame);  // for pictures that are shown in another way
  void LoadTextureFile(const std::string& sheet);
  void setPoolSize(int poolSize);
  void clean();

 private:
  void CheckSize();

  int poolSize_;
  std::vector<std::string> textureIndex_;  // the loaded sheets, the oldest first
};

inline TexturePool CommanderTexPool(10);   // heroes, armies, emblems, and most icons
inline TexturePool CommanderBGTexPool(4);  // the backgrounds of the hero windows, and the pictures of items
inline TexturePool RecruitTexPool(5);      // recruitment

// Part of the boot: the pools start empty, as the host's sheets do.
void CreateTexturePools();
