/*
 * Keeps the offers and the chosen model for the hero pop-ups, while derived windows do the drawing
 * in Show. Opening the window reads the parameter, then the offers, and only then calls Show,
 * which can therefore rely on both. Confirm turns the chosen model back into its offer, sends that
 * offer's id and records it locally when the request calls back.
 */
#include "game/activity/windows/daily_hero_window.h"

#include <algorithm>

#include "game/activity/activity_requests.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

// Without the activity nothing is stored; a missing choice record is created first, so the first
// choice of all can be kept too.
void StoreChoice(std::int64_t actId, std::int64_t id) {
  const Ref<ActivityRecord> activity = GetActivityByActId(actId);
  if (!activity) return;
  if (!activity->dailyOptionHero) activity->dailyOptionHero = MakeRef<DailyOptionHeroRecord>();
  activity->dailyOptionHero->selectId = id;
}

}  // namespace

void DailyHeroWindow::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  param_ = *ReadParam<DailyHeroChoiceParam>(param);
  heroModelId_ = param_.heroModelId;
  offers_ = GetDailyOptionalHero(param_.actId);
  Show();
}

bool DailyHeroWindow::OnDoEvent(const Event& event) {
  // A new day may unlock more heroes. The event comes just before the server's age goes up, so wait a frame.
  if (event.GetEvent() == EVENT_TYPE::e_event_type_span_day_time_stamp) {
    root->scheduleOnce([this] { ShowOffers(); }, 0, "newDay");
  }
  return true;
}

void DailyHeroWindow::ShowOffers() {
  offers_ = GetDailyOptionalHero(param_.actId);
  Show();
}

bool DailyHeroWindow::IsChosen(const ConfigRow& offer) const { return heroModelId_ == offer.intValue("hero_id"); }

// Nothing is found both when no hero is chosen, as an empty optional equals no id, and when the
// chosen one is no longer on offer. Confirm treats the two alike.
Ref<ConfigRow> DailyHeroWindow::FindChosen() const {
  for (const ConfigRows* rows : {&offers_.unlocked, &offers_.locked}) {
    const auto found = std::ranges::find_if(*rows, [this](const auto& offer) { return IsChosen(*offer); });
    if (found != rows->end()) return *found;
  }
  return {};
}

void DailyHeroWindow::Confirm() {
  const Ref<ConfigRow> offer = FindChosen();
  if (!offer) return GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_choose_reward_empty"));
  const std::int64_t actId = param_.actId, id = offer->intValue("id");
  // The answer works on copies of the ids and the callback; closing is the one step that needs the
  // window, hence WhileOpen.
  RequestActivityChangeHero(
      {{.activityId = actId, .id = id}},
      [actId, id, callBack = param_.callBack, close = WhileOpen([this] { GoBack(); })] {
        StoreChoice(actId, id);
        if (callBack) callBack();
        close();
      });
}

int GetInitStar(std::int64_t heroModelId) {
  const auto hero = GetHeroCfgById(heroModelId);
  return hero ? hero->int32Value("init_star") : 0;
}
