// Window 1014 shows one title of the capital: its holder, and what it brings him.
#pragma once

#include <map>

#include "host/ref.h"

struct TitleHolderRecord;

struct CapitalTitleParam {
  static constexpr int kWindow = 1014;
  int jobIndex = 1;                                 // the title that it shows first
  std::map<int, Ref<TitleHolderRecord>> positions;  // by title; the king's alliance counts
};
