/*
 * Keeps the moving parts of the cards: the bars and countdowns of buildings in work, and the
 * health of heroes who are healing. Painting a card registers a timer, and OnUpdate then moves the
 * texts and bars of those timers. When a timer runs out, OnUpdate asks for a full repaint, which
 * has to call Clear before it registers timers again, or old and new ones would write to the same
 * nodes.
 */
#include "game/slg/windows/troops/formation_cards.h"

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/while_here.h"
#include "game/guide/scenes.h"
#include "game/items/windows/window_301_item_speedup.h"
#include "game/panels/formation_units.h"
#include "game/slg/data_slg.h"
#include "game/slg/troop_strength.h"
#include "host/data/building.h"
#include "host/enums.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

namespace {

// The share is not limited here, so callers keep it within 0 and 1; 0.5 makes the bar 35 wide.
void ShowWork(const Ref<Node>& bar, double share) {
  constexpr Size kFull{70, 10};
  bar->setContentSize({kFull.width * share, kFull.height});
}

// The part of the card that is there for the button that heals, with the texts beside it.
Ref<Node> GetHealPanel(const Ref<Node>& card) {
  // Starts at the button's face, or at the button itself if its face is the whole card. From there
  // it climbs until it holds the time label, but stops below the card and below a parent with
  // several parts with buttons, so that hiding the panel does not hide another button.
  const Ref<Node> button = ButtonAt(card, "huifu"), face = GetButtonFace(button);
  Ref<Node> panel = face == card ? button : face;
  while (!panel->Find("time_label") && panel->getParent() != card &&
         FindPartsWithButtons(panel->getParent()).size() == 1) {
    panel = panel->getParent();
  }
  return panel;
}

}  // namespace

void FormationCards::Clear() {
  inWork_.clear();
  buildTimers_.clear();
  woundTimers_.clear();
}

void FormationCards::ShowBuildTimer(const Ref<Node>& card, int code, const TRBBuilding& building,
                                    std::int64_t seconds) {
  // Noted even when the work is due already, so that the speed-up button still finds its building.
  inWork_[code] = building.id.value_or(0);
  // The start is worked out backwards: work of 60 seconds that finishes at 100000 ms began at
  // 40000, so at 70000 the bar is half full. A missing finish counts as 0 and gets no timer.
  const std::int64_t total = seconds * 1000, finish = building.completeTime.value_or(0);
  const Ref<Node> panel = card->At("time_panel");
  panel->At("time_label")->setString(timeutils::FormatTimePeriod2(0));
  ShowWork(panel->At("progress_bar"), 1);
  // Work that should be ready waits for the server.
  if (finish <= ServerMilliseconds()) return;
  buildTimers_.push_back({panel->At("time_label"), panel->At("progress_bar"), finish - total, total, finish});
}

void FormationCards::GotoSpeedUp(int code) const {
  const auto building = inWork_.find(code);
  if (building != inWork_.end()) OpenWindow(SpeedupWindowParam{.id = building->second});
}

void FormationCards::ShowWound(const Ref<Node>& card, const std::optional<SLGTreatingHero>& wound) {
  if (wound) {
    card->setSkin(wound->isBadly ? "serious_hurt" : "minor_hurt");
    const Ref<Node> panel = GetHealPanel(card);
    panel->At("hurt_label")->setString(tr(wound->isBadly ? "loc_slg_monster_report_9" : "loc_slg_monster_report_3"));
    // Only a healing that has begun needs a timer; otherwise the health stands still and is
    // painted once.
    if (wound->startAt > 0) {
      woundTimers_.push_back({card, *wound});
    } else {
      panel->At("time_label")->setString("");
      ShowHealth(card->At("hp_hero"), GetSLGHeroHealth(*wound));
    }
  }
  ButtonAt(card, "huifu")->setVisible(wound.has_value());  // it may lie beside the panel
  GetHealPanel(card)->setVisible(wound.has_value());
}

void FormationCards::ShowHealth(const Ref<Node>& bar, double share) {
  constexpr Size kFull{58, 10};
  bar->setSkin(share >= 0.5 ? "green" : "red");
  bar->At("hpbar_hero_hud")->setContentSize({kFull.width * share, kFull.height});
}

void FormationCards::OnUpdate() {
  if (buildTimers_.empty() && woundTimers_.empty()) return;
  const std::int64_t now = ServerMilliseconds(), second = now / 1000;
  // A building is done at its finish, but a hero only after his last second has passed: with an
  // end at 100 he still shows zero at 100 and leaves at 101.
  const auto built = std::erase_if(buildTimers_, [=](const BuildTimer& timer) { return timer.finish <= now; });
  const auto healed = std::erase_if(woundTimers_, [=](const WoundTimer& timer) {
    return timer.hero.GetHealing().EndSecond() < second;
  });
  if (built + healed > 0) {
    // The repaint refills the very lists that the loops below walk through, so this call must not
    // go on to them.
    repaint_();  // which calls OnUpdate again for the other timers
    if (built > 0) PostEvent(EVENT_TYPE::e_event_type_embattle_red_point_refresh);
    return;
  }
  for (BuildTimer& timer : buildTimers_) {
    const std::int64_t left = (timer.finish - now) / 1000;
    // The text is set only when the second changes, while the bar moves each frame; -1 makes the
    // first pass write it.
    if (std::exchange(timer.shown, left) != left) timer.label->setString(timeutils::FormatTimePeriod2(left));
    ShowWork(timer.bar, GetShare(static_cast<double>(now - timer.start), static_cast<double>(timer.total), 1));
  }
  for (WoundTimer& timer : woundTimers_) {
    const SLGTreatingHero& hero = timer.hero;
    const std::int64_t left = hero.GetHealing().EndSecond() - second;
    if (std::exchange(timer.shown, left) != left) {
      GetHealPanel(timer.card)
          ->At("time_label")
          ->setString(tr("loc_troops_setting_hero_recovering") + " " + timeutils::FormatTimePeriod2(left));
    }
    ShowHealth(timer.card->At("hp_hero"), GetSLGHeroHealth(hero));
  }
}

void FormationCards::GotoBuildNew(std::int64_t modelId) {
  if (GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY) return PointAtBuildingList(modelId);
  // The city is entered only in the answer to the request, so the model is captured by value.
  RequestSLGLeaveMap(WhileHere([modelId] { EnterCityToBuild(modelId); }));
}
