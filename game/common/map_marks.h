// What players draw on the maps: marks with a text.
#pragma once

#include <string>

struct MapMarkRecord {
  int flag = 0;  // the symbol
  std::string msg;
};
