#include "game/chat/data_chat.h"

#include "host/platform.h"

ChatData gChatData;

void ClearChatData() { gChatData = {}; }

bool IsShowTranslateAni() {
  constexpr int kTrialVersion = 1313;  // offers it everywhere
  return ClientVersion.getMajorVersion() == kTrialVersion || ClientVersion.getIsOverSeas();
}
