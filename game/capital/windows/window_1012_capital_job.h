// Window 1012 shows the capital's titles side by side.
#pragma once

#include <map>

#include "host/ref.h"

struct TitleHolderRecord;

struct CapitalTitlesParam {
  static constexpr int kWindow = 1012;
  std::map<int, Ref<TitleHolderRecord>> positions;  // by title, as the server told them last
};
