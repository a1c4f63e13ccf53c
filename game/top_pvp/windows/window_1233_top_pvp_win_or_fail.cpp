/*
 * Announces whether the player has advanced, names the stages concerned and plays the matching
 * animation. The parameter is kept in param_ because its callback is needed once more on closing,
 * when the overridden GoBack hands it to CloseAfter.
 */
#include "game/top_pvp/windows/window_1233_top_pvp_win_or_fail.h"

#include "game/common/localization.h"
#include "game/common/register_window.h"

namespace {

// Stages up to 2 share one text; after that the text's number is one behind the stage, so stage 3
// uses substage_2.
std::string GetStageText(int stage) {
  return tr(stage <= 2 ? "loc_toparena_course_stage_1" : "loc_toparena_course_substage_" + ToText(stage - 1));
}

class WindowTopPvpWinOrFail : public WindowBase {
 public:
  void InitUI() override {
    constexpr int kDialogs = 11;
    SetZOrderLayer(kDialogs);
    AlignCenter();
    LoadLayout("ui_battle_settle_accounts_advancement.ani");
    SetNeedMask(true);
    SetCloseableMask(true);
    SetClickBoundBox({});  // any touch closes it
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<TopPvpWinOrFailParam>(param);
    root->At("title_label")->setString(tr(param_.isWin ? "loc_toparena_advance1" : "loc_toparena_advance2"));
    // A win names the step taken: with maxStage 4 these are the texts of stages 3 and 4. A defeat
    // names only selfHighStage.
    root->At("desc_label")
        ->setString(
            param_.isWin
                ? tr("loc_toparena_advance3", {GetStageText(param_.maxStage - 1), GetStageText(param_.maxStage)})
                : tr("loc_toparena_advance4", {GetStageText(param_.selfHighStage)}));
    root->playAnimation(param_.isWin ? "win" : "fail");
  }

  void GoBack() override { CloseAfter(param_.callBack); }

 private:
  TopPvpWinOrFailParam param_;
};

const RegisterWindow<WindowTopPvpWinOrFail> kWinOrFail(TopPvpWinOrFailParam::kWindow);

}  // namespace
