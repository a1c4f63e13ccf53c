// The expedition: three trials, each a row of levels with up to three stars, open on certain weekdays.
#pragma once

#include <functional>

struct ExpeditionData {
  int weekDay = 1, nextStartDay = 1;  // as the server names them
  bool isFirstUnlock = false;         // shows a red point until the expedition is opened
};
extern ExpeditionData gExpeditionData;

void ClearExpeditionData();

void RequestExpeditionData(std::function<void()> callback = {});
// The callback runs when the expedition's window is open.
void RequestOpenExpedition(std::function<void()> callback = {});
