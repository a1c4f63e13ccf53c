/*
 * Shares the unit record and the player's actions among the tips of buildings. TakeUnit has to
 * succeed first, because the marks, marches and other actions read data.unit without a check;
 * TakeNews later replaces that record when the map reports a newer one. The actions hand the unit
 * to another window or to a request and close the tip, some of them only after an answer.
 */
#include "game/slg/windows/tips/building_tip.h"

#include <algorithm>
#include <utility>

#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/panels/reward_strip.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/fronts/window_642_slg_support.h"
#include "game/slg/windows/fronts/window_649_slg_seting_unit_flag.h"
#include "game/slg/windows/troops/window_622_slg_team_list.h"
#include "host/ui/node.h"

bool BuildingTip::TakeUnit(const SLGMapTipParam& opened) {
  viewType = opened.viewType;
  data = opened.data;
  if (!data.unit) GoBack();
  // The caller has to stop on false: the tip is closing and has no unit to draw.
  return static_cast<bool>(data.unit);
}

bool BuildingTip::TakeNews(const Event& event) {
  if (event.GetEvent() != EVENT_TYPE::e_event_type_slg_update_part_units || !data.unit) return false;
  // Matched by id, since the news bring a new record for the same unit. True tells the caller that
  // what it has drawn may be out of date.
  const auto unit = std::ranges::find(gSLGData.updateUnits, data.unit->id, &SLGUnitData::id);
  if (unit == gSLGData.updateUnits.end()) return false;
  data.unit = *unit;
  return true;
}

void BuildingTip::ShowFirstReward(const std::string& reward, const char* heading) {
  root->At("reward_label")->setString(tr(heading));
  std::vector<RewardEntry> rewards;
  for (const ItemCount& item : SplitItemRewards(reward)) {
    // An entry whose id or count can't be read counts as 0 and still takes a place in the strip.
    rewards.push_back({.rewardId = item.id.value_or(0), .rewardCount = item.count.value_or(0)});
  }
  ShowRewardStrip(root->At("slider_reward"), {.rewards = std::move(rewards), .width = 42, .isCentred = true});
}

void BuildingTip::ShowMarkButton() {
  const Ref<Node> button = root->At("btn_symbol_anim");
  button->setVisible(GetAuthorityByType(CORPS_AUTHORITY_TYPE::kvkMark));
  // The skin tells what a tap will do: "cancel" when the unit already has a flag, "confirm" when
  // it can get one. ToggleMark makes the same distinction.
  button->setSkin(gSLGData.unitFlag.contains(data.unit->id) ? "cancel" : "confirm");
}

void BuildingTip::March(std::string_view attackType) {
  OpenSLGBattleCoverTip({data.unit, std::string(attackType)}, WhileOpen([this] { GoBack(); }));
}

void BuildingTip::Recall() {
  const auto close = WhileOpen([this] { GoBack(); });
  // The position is copied into the question, so the answer doesn't depend on the tip's data at
  // that time.
  AskToConfirm(tr("loc_activity_slg_king_war_tips_5"), [point = data.unit->point, close] {
    // The troop may have come after the tip had opened, and be gone again.
    const std::int64_t march = GetKVKGarrisonMarch(point);
    // 0 means that no march is found there; then no request is sent, and the tip stays open.
    if (march != 0) RequestSLGRetreat(march, 0, true, close);
  });
}

void BuildingTip::ToggleMark() {
  // Asked again on the tap, because the button shows the rights as they were when it was drawn.
  if (!GetAuthorityByType(CORPS_AUTHORITY_TYPE::kvkMark)) {
    return WarnKey("loc_corps_scrum_mark_tips");
  }
  // Held in a local variable because it is needed after GoBack has closed the tip.
  const auto unit = data.unit;
  GoBack();
  // Taking a flag away needs only a request; setting one leads to the window for it.
  if (gSLGData.unitFlag.contains(unit->id)) {
    RequestSetPointFlag({.mapId = unit->mapId, .objId = unit->id, .cancel = true});
  } else {
    OpenWindow(SLGUnitFlagParam{unit});
  }
}

void BuildingTip::OpenGarrison() {
  OpenSLGKVKSupportView(data.unit, SLGSupportState::building);
  GoBack();
}

void BuildingTip::Share() {
  OpenShareViewByUnit(data.unit);
  GoBack();
}
