/*
 * Fills four fixed rows and a total from the scores in the activity's details, which are looked up
 * once, on opening. Going back also posts an event, so that code elsewhere can react to it.
 */
#include "game/activity/windows/window_1101_activity_boss_score.h"

#include "game/activity/activity_details.h"
#include "game/activity/activity_records.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "host/wrapping_sum.h"

namespace {

class WindowActivityBossScore : public WindowBase {
 public:
  void InitUI() override {
    InitModal("boss_challenge_own_integral_popup_activity.ani");
    root->At("title/title_label")->setString(tr("loc_activity_boss_rank_detail"));
    root->At("times_label")->setString(tr("loc_activity_boss_times"));
    root->At("integral_label")->setString(tr("loc_rank_corp_score"));
    root->At("total_label")->setString(tr("loc_test_return_total"));
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    constexpr std::size_t kChallenges = 4;
    WindowBase::OnOpenWindow(param);
    const auto& scores = GetDetails(ReadParam<BossScoreParam>(param)->actId, &ActivityRecord::bossChallenge).score;
    std::int64_t total = 0;
    // Runs over the rows of the layout, not over the scores. With the scores 120 and 80, rows 3
    // and 4 show "-" and the total is 200; a fifth score would be neither shown nor added.
    for (std::size_t i = 0; i < kChallenges; ++i) {
      const std::string number = ToText(i + 1);
      root->At("number_label" + number)->setString(number);
      root->At("integral_label" + number)->setString(i < scores.size() ? ToText(scores[i]) : "-");
      if (i < scores.size()) total = WrappingSum(total, scores[i]);
    }
    root->At("total_num")->setString(ToText(total));
  }

  // The event goes out after the base class has gone back, so listeners don't get ahead of the
  // closing.
  void GoBack() override {
    WindowBase::GoBack();
    PostEvent(EVENT_TYPE::e_event_type_lua_view_goback);
  }
};

const RegisterWindow<WindowActivityBossScore> kActivityBossScore(BossScoreParam::kWindow);

}  // namespace
