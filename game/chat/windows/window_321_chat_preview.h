// Window 321, the strip with the latest chat messages.
#pragma once

#include <string>

struct ChatPreviewParam {
  double offsetX = 0;
  std::string animationName;
  bool isForceNotFlipX = false;
};
