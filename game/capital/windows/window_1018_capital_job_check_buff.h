// Window 1018 lists what a title of the capital brings its holder.
#pragma once

struct CapitalTitleBuffsParam {
  static constexpr int kWindow = 1018;
  int jobIndex = 1;  // the title
};
