// Window 1018 lists what a title of the capital brings its holder.
#pragma once

struct CapitalTitleBuffsParam {
  int jobIndex = 1;  // the title
};
