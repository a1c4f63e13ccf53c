// Window 321, the strip with the latest chat messages.
#pragma once

#include <string>

#include "game/common/enums.h"
#include "host/ui/window.h"

struct ChatPreviewParam {
  static constexpr int kWindow = 321;
  int chatType = CHAT_TYPE::world;  // its first channel
  double offsetX = 60;              // from the left edge of the safe area
  std::string animationName;
  bool isForceNotFlipX = false;
};

class ChatPreviewView : public WindowBase {
 public:
  virtual void UpdateChatView(int chatType) = 0;           // its first channel, of CHAT_TYPE
  virtual void UpdateUI(bool isKeepPosition = false) = 0;  // goes to the newest line unless told otherwise
};
