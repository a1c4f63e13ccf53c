// The hero of the day, in the form of the other choices: only those who can be chosen.
#include "game/activity/windows/choice_grid.h"
#include "game/activity/windows/daily_hero_window.h"
#include "game/activity/windows/window_1055_daily_optional_hero.h"
#include "game/common/register_window.h"
#include "host/config_table.h"

namespace {

class WindowDailyOptionalHeroNew : public DailyHeroWindow {
 public:
  void InitUI() override {
    grid_.Install(*this, {.titleKey = "loc_choose_title",
                          .isChosen = [this](int index) { return IsChosen(*offers_.unlocked[index]); },
                          .click = [this](int index) { Choose(*offers_.unlocked[index]); },
                          .confirm = [this] { Confirm(); }});
    SetClickBoundBoxSizeCenter({366, 248});
  }

 private:
  void Show() override {
    offers_.locked.clear();  // a hero who isn't shown can't be confirmed
    std::vector<RewardChoiceEntry> heroes;
    for (const auto& offer : offers_.unlocked) {
      const std::int64_t heroId = offer->intValue("hero_id");
      heroes.push_back({.optional = "hero", .heroModelId = heroId, .star = GetInitStar(heroId)});
    }
    grid_.Show(std::move(heroes), 1);
  }

  void Choose(const ConfigRow& offer) {
    if (IsChosen(offer)) {
      heroModelId_.reset();
    } else {
      heroModelId_ = offer.intValue("hero_id");
    }
  }

  ChoiceGrid grid_;
};

const RegisterWindow<WindowDailyOptionalHeroNew> kDailyOptionalHeroNew(kDailyHeroGridWindow);

}  // namespace
