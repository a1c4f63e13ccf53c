// Plays a video: here nothing shows, and it ends after a few seconds.
//
// Yours plays getFileName() where the node lies, and tells by Tell that it has paused or ended. It also ends once the
// node IsStopped(), as the player may skip it.
#include "host/ui/widgets.h"

void VideoPlayer::play() {
  playing_ = true;
  scheduleOnce([this] { Tell(PLAYING); }, 0, "playing");
  scheduleOnce(
      [this] {
        playing_ = false;
        Tell(COMPLETED);
      },
      length, "completed");
}

void VideoPlayer::pause() {
  if (!playing_) return;
  playing_ = false;
  unschedule("completed");
  scheduleOnce([this] { Tell(PAUSED); }, 0, "paused");
}

void VideoPlayer::resume() {
  if (!playing_) play();
}

void VideoPlayer::stop() {
  playing_ = false;
  unschedule("completed");
  scheduleOnce([this] { Tell(STOPPED); }, 0, "stopped");
}
