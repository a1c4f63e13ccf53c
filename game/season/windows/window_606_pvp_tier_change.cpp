// The player's military rank has risen or fallen within the season. Open it with OpenPvpTierChangeUI.
#include "game/battle/data_battle.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/season/windows/rank_parts.h"
#include "host/platform.h"

namespace {

class WindowPvpTierChange : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("ui_junxianshengji.ani");
    SetClickBoundBox({});  // any touch closes it
    root->OnClick([this](const Ref<Node>&) { GoBack(); });
  }

  // The tiers come from gBattleData and not from the parameter, so both must be set before the
  // window opens.
  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const std::optional<int> from = gBattleData.pvpFromTier;
    const int to = gBattleData.pvpToTier;
    // Only a known and higher former tier is a fall: 5 to 4 is one, while 4 to 4 or no former tier
    // counts as a rise.
    const bool isDown = from && *from > to;
    root->playAnimation(!from ? "rankup1" : isDown ? "rankdown" : "rankup");
    root->At("title_label")->setString(tr(isDown ? "loc_military_rank_demote_desc" : "loc_military_rank_promote_desc"));
    root->At("name_label")->setString(Local::GetRankName(to));
    // Without a former tier both icons show the new one, and "rankup1" plays instead of "rankup".
    ShowRankIcon(root->At("former_icon"), from.value_or(to));
    ShowRankIcon(root->At("new_icon"), to);
    SoundManager.PlayEffect(isDown ? ENUM_SOUND_INDEX::MUSIC_RANK_DOWN : ENUM_SOUND_INDEX::MUSIC_RANK_UP);
  }
};

const RegisterWindow<WindowPvpTierChange> kPvpTierChange(606);

}  // namespace
