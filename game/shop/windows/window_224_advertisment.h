// Window 224 offers a video for a free recruitment or a shorter building time, and the way to get rid of videos.
#pragma once

#include <cstdint>

struct AdvertWindowParam {
  static constexpr int kWindow = 224;
  std::int64_t advertismentId = 0;         // row of ct_advertisment_config
  int lastAdvertismentCount = 0;           // left today
  int maxAdvertismentCount = 0;            // a day
  std::int64_t advertismentSpeedTime = 0;  // the minutes that the building advert saves
  int advertismentWindowId = 0;            // who asks, and will spend the advert
};
