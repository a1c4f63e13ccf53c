// Window 466 lists the player's fights in the hero arena, as they were fetched last.
#pragma once

struct HeroArenaReportParam {
  static constexpr int kWindow = 466;
  int reportType = 1;  // the page: 1 attacks, 2 defences
};
