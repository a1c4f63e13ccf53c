// What the two pop-ups for the hero of the day share: who is on offer, the player's choice, and sending it to the
// server.
#pragma once

#include <cstdint>
#include <optional>

#include "game/activity/config/config_events.h"
#include "game/activity/windows/window_1055_daily_optional_hero.h"
#include "host/ui/window.h"

class DailyHeroWindow : public WindowBase {
 public:
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;

 protected:
  virtual void Show() = 0;
  void ShowOffers();  // as they are now
  bool IsChosen(const ConfigRow& offer) const;
  void Confirm();

  DailyOptionalHeroCfg offers_;
  std::optional<std::int64_t> heroModelId_;  // the choice

 private:
  Ref<ConfigRow> FindChosen() const;

  DailyHeroChoiceParam param_;
};

// The star at which a model begins.
int GetInitStar(std::int64_t heroModelId);
