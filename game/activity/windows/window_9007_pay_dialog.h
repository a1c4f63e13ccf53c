// Window 9007 offers to pay in the store or on a page of the game's own.
#pragma once

#include <functional>
#include <string>

#include "host/ref.h"

struct StorePayReply;

struct PayDialogParam {
  static constexpr int kWindow = 9007;
  Ref<StorePayReply> resp;
  bool isSubscribe = false;
  std::function<void(const std::string& orderJson, bool isSubscribe)> callBack;  // pays in the store
  std::function<void()> onLost;  // the player has neither chosen nor closed it
};
