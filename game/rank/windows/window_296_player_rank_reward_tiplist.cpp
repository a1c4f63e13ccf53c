// The first five players who reached a milestone, beside the button that was tapped.
#include <algorithm>
#include <array>
#include <cstdio>

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/timeutils.h"
#include "game/player/player_icons.h"
#include "game/rank/windows/window_296_rank_achievers.h"
#include "host/ui/window.h"

namespace {

std::string GetAchieverTime(std::int64_t time) {
  const CalendarDate date = timeutils::TimeStampToDate(time);
  // Date parts are padded with zeros and time parts with spaces: 9:05:03 on 7 March 2024 gives
  // "2024-03-07  9: 5: 3". The buffer has room for six 32-bit numbers of any size.
  std::array<char, 80> text{};
  std::snprintf(text.data(), text.size(), "%02d-%02d-%02d %2d:%2d:%2d", date.year, date.month, date.day, date.hour,
                date.min, date.sec);
  return text.data();
}

class WindowRewardTipsList : public WindowBase {
 public:
  void InitUI() override {
    LoadLayout("tips_reward_ranking_list.ani");
    SetCloseableMask(true);
    root->At("title_label")->setString(tr("loc_rank_top5_player"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<RankAchieversParam>(param);
    Place(opened->pos);
    // Fills all five slots. With two achievers, slots 3 to 5 get an empty one and say that nobody
    // is there; achievers after the fifth are left out.
    for (int place = 1; place <= 5; ++place) {
      const bool isThere = place <= Count(opened->playerList);
      ShowSlot(place, isThere ? opened->playerList[place - 1] : RankAchiever());
    }
  }

 private:
  // Follows the tap sideways only, while the height is fixed. For a tap at (400, 120) and a size
  // of 200 by 250, the root stands at (420, 300) and the click box starts at (300, 300). A tap
  // above 300 moves the box up, but not the root.
  void Place(const Point& pos) {
    constexpr double kHeight = 300;
    const Size size = root->getContentSize();
    root->setPosition(pos.x + 20, kHeight);
    SetClickBoundBox({pos.x - size.width / 2, std::max(pos.y, kHeight), size.width, size.height});
  }

  // The place must be 1 to 5, as it picks both the node and the skin. Places 4 and 5 share a skin,
  // so only they show a number.
  void ShowSlot(int place, const RankAchiever& achiever) {
    static constexpr const char* kSkins[] = {"first", "second", "third", "other", "other"};
    const Ref<Node> slot = root->At("player_anim" + ToText(place));
    slot->setSkin(kSkins[place - 1]);
    slot->At("rank_label")->setString(place > 3 ? ToText(place) : "");
    // May be null for a real achiever, too, when only the alliance or the time is known; the slot
    // then says nobody.
    const Ref<PlayerSimpleRecord>& player = achiever.player;
    if (player) {
      UpdatePlayerHeadAndFrame(
          slot->At("player_head_anim"), player->headIcon.cfgId, player->headFrame.cfgId, "world_chat", player->nation);
    } else {
      UpdatePlayerHeadAndFrame(slot->At("player_head_anim"));
    }
    slot->At("name_label")->setString(player ? player->name : tr("loc_commander_battle_nobody"));
    slot->At("lv_label")->setString(player ? tr("loc_hero_level", {player->level}) : "");
    slot->At("time_label")->setString(player ? GetAchieverTime(achiever.time) : "");
  }
};

const RegisterWindow<WindowRewardTipsList> kRewardTipsList(RankAchieversParam::kWindow);

}  // namespace
