// Window 466 lists the player's fights in the hero arena, as they were fetched last.
#pragma once

struct HeroArenaReportParam {
  int reportType = 1;  // the page: 1 attacks, 2 defences
};
