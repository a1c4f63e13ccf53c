// Window 701 founds an alliance, or changes the settings of the player's own one.
#pragma once

struct AllianceSettingsParam {
  static constexpr int kWindow = 701;
  bool isCreate = false;
};
