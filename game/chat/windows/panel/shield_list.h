// The list of the players whom this one has blocked. It covers whatever page shows.
#pragma once

#include "game/chat/windows/panel/page.h"

class ChatShieldList {
 public:
  explicit ChatShieldList(WindowBase& chat) : chat_(chat) {}

  void UpdateShieldList();

 private:
  void PrepareShieldData();

  WindowBase& chat_;
  std::vector<Ref<ChatShieldRecord>> shieldList_;
  Ref<GUIScrollSlider> shieldScrollSlider_;
};
