/*
 * Shows how long the shield of the player's city still lasts and lets him give it up early.
 * Opening the window takes the remaining seconds from its parameter, and the update callback
 * counts them down by the server's clock. Removal first goes through a confirm dialog, and the
 * window closes by the callback handed to the removal request.
 */
#include "game/season/windows/window_605_pvp_battle_shield.h"

#include <algorithm>

#include "game/common/controls/countdown_steps.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/player/profile.h"
#include "game/season/data_season.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/ui/node.h"

namespace {

class WindowPvpBattleShield : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_explain_shield_competition_season.ani");
    root->At("title/title_label")->setString(tr("loc_protect_rules_title"));
    root->At("rules_label")->setString(tr("loc_protect_rules_content_1"));
    SetButtonText(ButtonAt(root, "yichu"), tr("loc_pop_button_clean"));
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "yichu") AskToRemove();
    });
    callbackOnUpdate = [this](double) { UpdateTime(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    shieldTime_ = ReadParam<PvpBattleShieldParam>(param)->shieldTime;
    // Clears the stamp of an earlier opening. Otherwise UpdateTime, when called below within a
    // second of the last update, would return early and leave the old time on the label.
    lastUpdateTime_ = 0;
    const auto rank = GetPlayerRankData(DataPlayer.GetBadge()).row;
    // A badge without a rank row shows 0.
    root->At("get_label")->setString(tr("loc_protect_rules_get_time", {rank ? rank->intValue("protect_get") : 0}));
    UpdateTime();
  }

 private:
  // The first second passes at once, as on the season's own label.
  void UpdateTime() {
    // Once the count has reached 0 this returns at once, and the label keeps its last text.
    if (shieldTime_ <= 0 || MillisecondsSince(lastUpdateTime_) < 1000) return;
    // More steps may have passed than seconds are left: 3 seconds and 5 steps give 0, not -2.
    shieldTime_ = std::max<std::int64_t>(shieldTime_ - CountSteps(lastUpdateTime_), 0);
    lastUpdateTime_ = ServerMilliseconds();
    root->At("time_label")->setString(timeutils::FormatTimePeriod(shieldTime_).text);
  }

  void AskToRemove() {
    // The request may finish after this window has closed, and the lambda uses `this`, so GoBack
    // is passed on through WhileOpen.
    OpenWindow(ConfirmDialogParam{
        .title = tr("loc_title_tips"),
        .content = tr("loc_seasons_tips_2"),
        .buttons = {tr("loc_confirm"), tr("loc_cancel")},
        .onOK = [close = WhileOpen([this] { GoBack(); })] { RequestPvpRemoveShield(close); },
        .onEvent = CloseWithQuestion});
  }

  std::int64_t shieldTime_ = 0, lastUpdateTime_ = 0;  // seconds; ms
};

const RegisterWindow<WindowPvpBattleShield> kPvpBattleShield(PvpBattleShieldParam::kWindow);

}  // namespace
