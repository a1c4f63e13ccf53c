/*
 * Fills the panel of troops that are away on a shared map, one slot a troop, and runs their
 * countdowns. UpdateSLGTeamState collects the marching troops, adds an offer if more can be
 * bought, and hands each slot to ShowTroop or ShowOffer. ShowTroop turns the troop's state into
 * skins and texts, and enters what ends by itself into slgTroopMarch, which OnUpdate then counts
 * down. InitUI has to run first, since the other steps use the panel it finds.
 */
#include "game/hud/windows/hud/troops.h"

#include <algorithm>
#include <cmath>

#include "game/activity/config/config_recharge.h"
#include "game/activity/data_activity.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/guide/jump_func.h"
#include "game/guide/scenes.h"
#include "game/heroes/data_hero.h"
#include "game/icons/hero_icons.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/map_names.h"
#include "game/slg/slg_requests.h"
#include "game/slg/troop_strength.h"
#include "game/slg/windows/window_630_slg_march_retreat.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

using namespace EVENT_TYPE;

namespace {

struct TroopLook {
  // The timing is borrowed from the march, so a look must not be kept longer than the march it was
  // made from.
  const char *skin = "", *icon = "", *card = "card_state";  // an empty text leaves its part as it is
  std::string name, tips;
  const ServerTiming* timing = nullptr;  // of what ends by itself
};

// A march that is not walking gives null, which ShowTroop takes as no countdown.
const ServerTiming* GetTiming(const std::optional<SLGWalking>& walking) { return walking ? &walking->timing : nullptr; }
const ServerTiming* GetTiming(const std::optional<SLGStay>& stay) { return stay ? &stay->timing : nullptr; }

// For troops that have arrived. Gathering is the only case with an end to count down to;
// reinforcing names its target in the tips. For any other action only the name is set, and the
// slot's skin stays, and with it what its button does.
TroopLook GetStationLook(const SLGMarchData& march, const std::string& goal) {
  if (march.action == SLGAtkType::gather) {
    return {"skin2", "collect", "card", tr("loc_kvk2_queue_gaher_tips"), "", GetTiming(march.garrisoning)};
  }
  if (march.action != SLGAtkType::reinforce) return {.name = goal};
  const std::string target = GetMarchTargetName(march);
  if (march.target == "city") return {"skin3", "defend", "card", tr("loc_activity_slg_reinforcement"), target};
  return {"skin3", "defend", "card_state", tr("loc_corps_war_point_button_2"), target};
}

// Turns a state into what the slot shows. Garrisoning and marching need the march; without it they
// end at the last line, where the goal is empty and so changes nothing. The other states can be
// shown without one, but then have no time.
TroopLook GetLook(std::string_view state, const Ref<SLGMarchData>& march) {
  using namespace SLGTroopState;
  std::string goal;
  if (march && !march->line.empty()) {
    // The goal is the line's last point, so a line through 10,10 to 30,52 gives "X:30 Y:52".
    goal = "X:" + ToText(march->line.back().x) + " Y:" + ToText(march->line.back().y);
  }
  const ServerTiming* walk = march ? GetTiming(march->walking) : nullptr;
  if (state == garrisoning && march) return GetStationLook(*march, goal);
  if (state == marching && march) return {"skin1", "move", "card_state", goal, "", walk};
  if (state == backing) return {"skin1", "move", "card_state", tr("loc_kvk_2_queue_return"), "", walk};
  if (state == battling) return {"skin4", "attack", "card_state", tr("loc_kvk_2_queue_battle")};
  if (state == idling) return {"skin4", "", "card", tr("loc_gve_idel")};
  if (state == assembling) {
    const ServerTiming* timing = march ? GetTiming(march->assembling) : nullptr;
    return {"skin5", "", "card", tr("loc_kvk_2_queue_assemble"), "", timing};
  }
  if (state == treating) return {"skin4", "hurt", "card_unlocked", tr("loc_kvk2_queue_treatment")};
  return {.name = goal};
}

// The card is a button, and skin, scale and mirroring belong to its face, so everything here that
// changes the card goes through this.
Ref<Node> GetCard(const Ref<Node>& slot) { return GetButtonFace(ButtonAt(slot, "card")); }

void ShowLeader(const Ref<Node>& slot, const SLGTroopData& troop) {
  const auto hero = GetHeroDataByHeroId(GetSLGTeamTroopHeroes(troop));
  if (hero) ShowSquareHead(GetCard(slot), hero->modelId, hero->star, GetHeroIsAwake(hero->heroId));
}

// Room for another troop is for sale.
void ShowOffer(const Ref<Node>& slot) {
  // A fighting troop wears skin4 too, so the skin does not mark an offer; OnTroopButton knows it
  // by the empty troop.
  slot->setSkin("skin4");
  GetCard(slot)->setSkin("unlocked");
  slot->At("name_label")->setString(tr("loc_kvk2_queue_new_team"));
}

void AskForRecall(std::int64_t marchId) {
  // The request goes out only after the player agrees, so the id is copied into the callback and
  // does not depend on the slot.
  AskToConfirm(tr("loc_slg_march_recall"), [marchId] { RequestSLGRetreat(marchId, 0, true); });
}

// Tells the slot's two buttons apart by type. The card leads to the troop, or to the shop for an
// offer. The other one acts by the slot's skin: skin1 is on its way and can be sped up, skin2 and
// skin3 are stationed and can be called back.
void OnTroopButton(const Node& slot, const Ref<SLGTroopData>& troop, const std::string& type) {
  if (!troop) {
    if (type == "card") JumpToManager(kJumpToMonthCards);
    return;
  }
  if (troop->marchId <= 0) return;
  const std::string& skin = slot.getSkin();
  if (type == "card") {
    gSLGData.jumpTroopId = troop->troopId;
    PostEvent(e_event_type_slg_move_camera_to_troop);
  } else if (skin == "skin1") {
    // The march is looked up again at the click, since it may have ended after the slot was drawn;
    // then nothing opens.
    if (const auto march = GetSLGMarchById(troop->marchId)) OpenWindow(kMarchSpeedWindow, SLGSelectMarchParam{march});
  } else if (skin == "skin2" || skin == "skin3") {
    AskForRecall(troop->marchId);
  }
}

}  // namespace

void HudTroops::InitUI() {
  panel_ = GroupAt(hud_.root, "card");
  // Hidden until UpdateSLGTeamState has found a troop to show.
  panel_->setVisible(false);
}

void HudTroops::UpdateSLGTeamState() {
  if (!IsOnSLGMap()) return;
  std::vector<Ref<SLGTroopData>> slgMarchTeamList;  // an empty one offers another troop
  for (const auto& [id, troop] : gSLGData.troop) {
    if (troop && troop->marchId > 0) slgMarchTeamList.push_back(troop);
  }
  // One card still to buy is enough for the offer; with both bought there is nothing left to sell.
  const bool canHaveMore = !IsCardIsBuy(MonthCardId::kMarch) || !IsCardIsBuy(MonthCardId::kMarchForGood);
  if (!slgMarchTeamList.empty() && canHaveMore) slgMarchTeamList.emplace_back();
  panel_->setVisible(!slgMarchTeamList.empty());
  if (slgMarchTeamList.empty()) return;
  // The skin is chosen by the number of entries, the offer included, and before the slots are
  // looked up.
  panel_->setSkin("skin" + ToText(slgMarchTeamList.size()));

  const auto slots = FindPartsWithButtons(panel_, "card");  // without the panel's handle
  // Stops at the shorter of the two, so a troop beyond the layout's slots is left out instead of
  // reading past the end.
  for (int i = 0; i < std::min(Count(slgMarchTeamList), Count(slots)); ++i) {
    const Ref<Node> slot = slots[i];
    const Ref<SLGTroopData> troop = slgMarchTeamList[i];
    GetCard(slot)->setScale(1.1);
    // Cleared for the offer's sake: ShowOffer leaves the tips alone, and the slot may have shown a
    // troop before.
    slot->At("tips_label")->setString("");
    if (troop) {
      ShowTroop(slot, *troop);
    } else {
      ShowOffer(slot);
    }
    NodeFlipXAdaptation(GetCard(slot));
    // The callback lives in the slot, so it holds the slot by plain pointer; a handle would make
    // the slot keep itself alive.
    slot->OnClick([slot = slot.get(), troop](const Ref<Node>& button) {
      OnTroopButton(*slot, troop, button->buttonType());
    });
  }
}

void HudTroops::ShowTroop(const Ref<Node>& slot, const SLGTroopData& troop) {
  const auto march = GetSLGMarchById(troop.marchId);
  const std::string state = GetSLGTroopState(troop).state;
  const TroopLook look = GetLook(state, march);
  const Ref<Node> button = ButtonAt(slot, "btn"), time = slot->At("time_label");
  GetCard(slot)->setSkin(look.card);
  // This skin is also what OnTroopButton reads later, so a look without one leaves the button's
  // former action in place.
  if (*look.skin) slot->setSkin(look.skin);
  if (*look.icon) slot->At("state_anim")->setSkin(look.icon);
  if (!look.name.empty()) slot->At("name_label")->setString(look.name);
  slot->At("tips_label")->setString(look.tips);
  const bool isInRally = march && (march->action == SLGAtkType::rally || march->action == SLGAtkType::join);
  // Troops marching to a rally, as its leader or joining it, get no button; once they do something
  // else it is back.
  ShowButton(button, state != SLGTroopState::marching || !isInRally);
  NodeFlipXAdaptation(GetButtonFace(button));
  slot->At("number_label")->setString(ToText(troop.troopId));
  ShowLeader(slot, troop);
  if (!look.timing) return;
  // Entered under the label's address, so a slot drawn again overwrites its old countdown.
  slgTroopMarch[time.get()] = {
      slot->At("progress_bar"), time, look.timing->EndTime(), static_cast<double>(look.timing->duration)};
}

void HudTroops::Toggle() {
  const std::string& animation = panel_->getCurrentAnimation();
  // "idle" counts as open as well as "open" itself; any other animation, "retraction" among them,
  // makes the next press open the panel.
  const bool isOpen = animation == "open" || animation == "idle";
  panel_->playAnimation(isOpen ? "retraction" : "open");
  UpdateSLGTeamState();
}

void HudTroops::OnUpdate(std::int64_t now) {
  constexpr double kFullBar = 80;
  // Removes the finished countdowns in the same pass that draws the others; returning true drops
  // the entry.
  std::erase_if(slgTroopMarch, [now](const auto& entry) {
    const Timing& march = entry.second;
    const double left = std::floor(march.endTime - now);
    // Zero is still drawn, and only less than that ends it: with an end at 1000.6, second 1000
    // leaves 0, and second 1001 gives -0.4, rounded down to -1.
    if (left < 0) return true;
    march.label->setString(timeutils::FormatTimePeriod2(ToWholeSeconds(left)));
    // The bar shows the time gone by, not the time left: with a duration of 100 and 25 left it
    // stands at 75 of 100.
    ShowBar(march.bar, kFullBar, GetShare(march.duration - left, march.duration, 1));
    return false;
  });
}
