/*
 * Two windows share one way of choosing and differ in how they treat a full choice. The base class
 * keeps the chosen positions, which the grid reads to draw its cells and changes through Click.
 * Add decides what one more choice does, and IsComplete whether Confirm may hand the result to the
 * caller.
 */
#include "game/activity/windows/window_1051_common_select_hero.h"

#include <algorithm>

#include "game/activity/windows/choice_grid.h"
#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "host/platform.h"

namespace {

class RewardChoiceWindow : public WindowBase {
 public:
  explicit RewardChoiceWindow(std::string heroSkin) : heroSkin_(std::move(heroSkin)) {}

  void InitUI() override {
    grid_.Install(*this, {.titleKey = "loc_choose_reward_title",
                          .heroSkin = heroSkin_,
                          .isChosen = [this](int index) { return std::ranges::count(choice_, index) > 0; },
                          .click = [this](int index) { Click(index); },
                          .confirm = [this] { Confirm(); }});
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<RewardChoiceParam>(param);
    // The player works on a copy, so cancelling leaves the earlier choice in the parameter as it
    // was.
    choice_ = param_.itemIndexList;
    grid_.Show(param_.rewardList, param_.maxNum);
  }

 protected:
  virtual void Add(int index) = 0;
  virtual bool IsComplete() const { return true; }

  RewardChoiceParam param_;
  std::vector<int> choice_;

 private:
  void Click(int index) {
    // Clicking a chosen entry takes it back; only when nothing was erased is the entry added.
    if (std::erase(choice_, index) == 0) Add(index);
  }

  void Confirm() {
    if (!IsComplete()) return GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_choose_reward_empty"));
    const auto callBack = param_.callBack;
    if (callBack) callBack(choice_, WhileOpen([this] { GoBack(); }));
  }

  std::string heroSkin_;
  ChoiceGrid grid_;
};

class WindowTurnTableWidget : public RewardChoiceWindow {
 public:
  WindowTurnTableWidget() : RewardChoiceWindow("ordinary") {}

 protected:
  void Add(int index) override {
    // With a maximum of 2 and the choice 4, 1, clicking 7 drops 4 and leaves 1, 7. The check for
    // an empty choice guards the erase when the maximum is 0.
    if (!choice_.empty() && Count(choice_) >= param_.maxNum) choice_.erase(choice_.begin());
    choice_.push_back(index);
  }
  bool IsComplete() const override { return Count(choice_) == param_.maxNum; }
};

class WindowCommonSelectReward : public RewardChoiceWindow {
 public:
  WindowCommonSelectReward() : RewardChoiceWindow("reward") {}

 protected:
  void Add(int index) override {
    // At the maximum a further click changes nothing.
    if (Count(choice_) < param_.maxNum) choice_.push_back(index);
  }
};

const RegisterWindow<WindowTurnTableWidget> kTurnTableWidget(kExactRewardChoiceWindow);
const RegisterWindow<WindowCommonSelectReward> kCommonSelectReward(kCappedRewardChoiceWindow);

}  // namespace
