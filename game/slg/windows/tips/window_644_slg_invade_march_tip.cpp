// The tip of an invasion's march: who is coming, for whom, and when.
#include "game/slg/windows/tips/window_644_slg_invade_march_tip.h"

#include <algorithm>

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/texture_pool.h"
#include "game/common/timeutils.h"
#include "game/player/config_models.h"
#include "game/player/player_records.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "game/slg/windows/tips/map_tip.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// Shows one march out of the record it was opened with and then keeps only the remaining time
// moving. OnOpenWindow stores that record in march_, after which UpdateView fills in the texts and
// OnUpdate rewrites the time, so march_ has to be set before UpdateView runs. The back button goes
// through UpdateView again with isReturn set, while the reinforce button moves the camera along
// the same record's line.
class WindowSLGInvadeMarchTip : public MapTip {
 public:
  void InitUI() override {
    constexpr double kTouchShare = 0.8;
    InitTip("slg_popup_invader_airplane_state_details.ani", kTouchShare);
    SetButtonText(ButtonAt(root, "jijie"), tr("loc_slg_map_button_reinforce"));
    root->At("fighting_label1")->setString(tr("loc_ce_no_pic"));
    root->At("target_label1")->setString(tr("loc_activity_slg_invasion_Tips1"));
    root->At("integral_label1")->setString(tr("loc_rank_corp_score"));
    root->At("info_anim")->setVisible(false);
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "jijie") GoToTarget();
      if (button->buttonType() == "fanhui") UpdateView(true);
    });
    // Installed before there is a march, which is why OnUpdate tests march_ itself.
    callbackOnUpdate = [this](double) { OnUpdate(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<SLGInvadeTipParam>(param);
    march_ = opened->marchData;
    // Without a march the tip closes at once, since UpdateView reads march_ without a check.
    if (!march_) return GoBack();
    PlaceBoard(opened->worldPos, false);
    UpdateView();
    root->At("time_label")->setString("");  // of a march that fights already
    OnUpdate();
  }

 private:
  // A march in neither state starts no animation here, but its texts are still filled in.
  void UpdateView(bool isReturn = false) {
    if (march_->state == SLGTroopState::battling) Play("fight", isReturn);
    if (march_->state == SLGTroopState::marching) Play("succor", isReturn);
    const auto wave = GetSLGInvasionWave(march_->senderId);
    // Either configuration row may be missing; its texts are then set to empty rather than left as
    // they were.
    const auto invader = GetSLGMarchNpcCfg(*march_);
    CommanderTexPool.ShowFrame(root->At("npc_anim/npc_icon"), invader ? invader->strValue("ui_model") : "");
    root->At("name_label")->setString(invader ? tr(invader->strValue("name"), {invader->intValue("level")}) : "");
    root->At("fighting_label2")->setString(invader ? ToText(invader->intValue("power")) : "");
    const auto owner = march_->city ? GetSLGPlayerById(march_->city->pid) : Ref<PlayerSimpleRecord>();
    root->At("target_label2")->setString(owner ? owner->name : "");
    root->At("integral_label2")->setString(wave ? ToText(wave->intValue("score")) : "");
  }

  void GoToTarget() {
    // The last point of the line is where the march ends; with an empty line the camera stays put.
    if (!march_->line.empty()) MoveSLGCamera(march_->line.back(), JumpTileParam::kSeconds);
  }

  void OnUpdate() {
    if (!march_ || !march_->walking) return;
    const ServerTiming& timing = march_->walking->timing;
    const std::int64_t now = ServerSeconds();
    // Held at zero, so a march that ended at second 100 shows 0 at second 103, not -3.
    const std::int64_t left = std::max<std::int64_t>(0, timing.EndSecond() - now);
    root->At("time_label")->setString(tr("loc_slg_march_tips_1", {timeutils::FormatTimePeriod(left).text}));
  }

  Ref<SLGMarchData> march_;  // as it was when it was tapped
};

const RegisterWindow<WindowSLGInvadeMarchTip> kInvadeMarchTip(SLGInvadeTipParam::kWindow);

}  // namespace
