// Window 418 shows a hero's book, and what its next star is worth.
#pragma once

#include "host/ref.h"

class ConfigRow;

struct HeroCollectionUpgradeParam {
  static constexpr int kWindow = 418;
  Ref<ConfigRow> collectionConfig;  // the book's row of ct_hero_collection
};
