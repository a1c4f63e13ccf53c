// The rows of rallies that are still gathering: folded, they show who has joined; unfolded, also with what.
#include <cmath>

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/points.h"
#include "game/common/timeutils.h"
#include "game/icons/hero_icons.h"
#include "game/icons/player_head.h"
#include "game/icons/rally_target.h"
#include "game/player/player_icons.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/troops/military.h"

using namespace military;

namespace {

// The leader counts as being in the rally. Empty entries among the joiners are skipped, but the
// rally's own march must exist.
bool IsIn(const SLGMilitaryData& military) {
  for (const auto& joiner : military.joiner) {
    if (joiner && IsOwnMarch(*joiner)) return true;
  }
  return IsOwnMarch(*military.march);
}

// What the button in a member's line does: the leader calls the rally off or sends others back, a member leaves.
const char* GetButtonSkin(const SLGMilitaryData& military, int slot, const SLGMarchData& member) {
  // Slot 1 is the leader's own line, because ListMembers puts the leader first. A null skin makes
  // ShowMember hide the button.
  if (IsOwnMarch(*military.march)) return slot == 1 ? "close_red5" : "delete_1";
  return IsOwnMarch(member) ? "return4" : nullptr;
}

void ShowHead(const Ref<Node>& head, const Ref<PlayerSimpleRecord>& player) {
  player ? UpdatePlayerHead(head, *player) : UpdatePlayerHeadAndFrame(head);
}

void ShowHeroes(const Ref<Node>& line, const SLGMarchData& march) {
  constexpr int kHeroes = 5;
  for (int i = 0; i < kHeroes; ++i) {
    const Ref<Node> card = line->At("hero_card/card" + ToText(i + 1));
    // The card is emptied first, so a reused line does not keep the hero of another member. Heroes
    // after the fifth are not shown.
    card->setSkin("empty");
    if (i < Count(march.hero)) ShowHeroHeadIcon(card, DescribeHero(march.hero[i]));
  }
}

}  // namespace

void windowSlgMapMilitary::UpdateMilitaryAssemble(const SLGMilitaryEntry& entry, const Ref<Node>& row) {
  const SLGMilitaryData& military = *entry.military;
  const SLGMarchData& march = *military.march;
  const bool isFolded = entry.militaryState == kFolded;
  row->setSkin(isFolded ? "initiate" : "initiate_pulldown");
  row->At("initiate_pulldown_btn")->setSkin(isFolded ? "down" : "up");
  row->At("attack_label")->setString(tr("loc_corps_table_button_attack"));
  const TilePoint from = GetStart(march), to = GetGoal(march);
  const double distance = GetTwoPointDistance({double(from.x), double(from.y)}, {double(to.x), double(to.y)});
  // The distance is cut to whole tiles: 5.8 is shown as 5. A march without a line has the same
  // default point at both ends.
  row->At("distance_label")->setString(tr("loc_kvk_2_distance", {static_cast<std::int64_t>(std::floor(distance))}));
  const bool isLeader = IsOwnMarch(march);
  row->At("player_name")
      ->setString(isLeader ? tr("loc_gve_my_team")
                           : tr("loc_slg_monster_assemble_info_2", {GetName(GetSender(military, march))}));
  const auto members = ListMembers(military);
  // All six places are painted on each pass, members first and free places after them. Slots count
  // from 1 and the vector from 0, so slot 3 shows members[2].
  for (int slot = 1; slot <= kSlots; ++slot) {
    if (slot <= Count(members)) {
      ShowMember(military, slot, *members[slot - 1], row);
    } else {
      ShowFreePlace(military, slot, row);
    }
  }
  const Ref<Node> corner = row->At("initiate_corner_btn");
  // Everyone in the rally sees this button, but TapRally calls the rally off only for its leader.
  corner->setVisible(IsIn(military));
  corner->setSkin(isLeader ? "close_red5" : "peoples1");
  UpdateMilitaryTargetHead(row->At("initiate_icon_anim"), row->At("initiate_name"), military);
  const Ref<Node> time = row->At("initiate_time");
  time->setString("00:00:00");
  // The zero time stays if the march has no gathering time. Otherwise ShowRow runs the tickers
  // right after painting, so the real time replaces it at once.
  if (march.assembling) ShowCountdown(row, time, march.assembling->timing.EndSecond(), "");
}

void windowSlgMapMilitary::ShowFreePlace(const SLGMilitaryData& military, int slot, const Ref<Node>& row) {
  const Ref<Node> head = row->At("initiate_player" + ToText(slot)), line = row->At("player_anim" + ToText(slot));
  // Both heads are painted whether the row is folded or not: one belongs to the short form, the
  // other to the member's line.
  for (const Ref<Node>& empty : {head, line->At("player_anim")}) {
    UpdatePlayerHeadAndFrame(empty);
    empty->setSkin("join");
    // A player who is already in the rally gets no handler for joining again.
    if (IsIn(military)) continue;
    // The captured Ref keeps the march alive for the handler, even if the list has meanwhile been
    // replaced.
    empty->OnClick([this, rally = military.march](const Ref<Node>& button) {
      if (button->buttonType() == "player") InitiateClick2(*rally);
    });
  }
  line->At("empty_label")->setString(tr("loc_gve_wait_for_join"));
  line->setSkin("empty");
  line->At("btn_anim")->setVisible(false);
}

void windowSlgMapMilitary::ShowMember(const SLGMilitaryData& military, int slot, const SLGMarchData& march,
                                      const Ref<Node>& row) {
  const Ref<Node> head = row->At("initiate_player" + ToText(slot)), line = row->At("player_anim" + ToText(slot));
  const auto player = GetSender(military, march);
  ShowHead(head, player);
  ShowHead(line->At("player_anim"), player);
  line->setSkin(IsOwnMarch(march) ? "own" : "ordinary");
  line->At("name_label")->setString(GetName(player));
  line->At("fight_label")->setString(GetPower(march.power));
  ShowHeroes(line, march);

  const Ref<Node> button = line->At("btn_anim");
  const char* const skin = GetButtonSkin(military, slot, march);
  button->setVisible(skin != nullptr);
  if (skin) {
    button->setSkin(skin);
    // The id is that of the member's march, so one request serves the three cases. In slot 1 it is
    // the rally's own id, and the request equals the one in TapRally.
    button->OnClick([id = march.id](const Ref<Node>&) { RequestSLGRetreat(id, 0, true); });
  }

  const Ref<Node> tag = line->At("labe_anim");
  if (slot == 1) {
    tag->setSkin("captain");
    tag->At("name_label")->setString(tr("loc_gve_leader"));
  } else {
    ShowArrival(march, tag, row);
  }
}

void windowSlgMapMilitary::ShowArrival(const SLGMarchData& march, const Ref<Node>& tag, const Ref<Node>& row) {
  tag->At("name_label")->setString(tr("loc_gve_join_already"));
  tag->setSkin(march.walking ? "time" : "arrive");
  if (!march.walking) return;
  const auto arrival = march.walking->timing.EndSecond();
  // The ticker is stored under the row, not the tag, because ShowRow erases by row when it
  // repaints. It turns the tag to "arrive" by itself once the time is reached, without new data
  // from the server.
  tickers_[row.get()].push_back([tag, arrival](std::int64_t now) {
    if (arrival > now) {
      tag->At("time_label")->setString(timeutils::FormatTimePeriod(arrival - now).text);
    } else {
      tag->setSkin("arrive");
    }
  });
}

void windowSlgMapMilitary::TapRally(int index, const Ref<Node>& button) {
  const std::string& type = button->buttonType();
  const auto military = militarList[index].military;
  const SLGMarchData& rally = *military->march;
  if (type == "zhankai") {
    // This refers into militarList, so it must not be used after UpdateWarView, which may change
    // the list.
    int& state = militarList[index].militaryState;
    state = state == kFolded ? kUnfolded : kFolded;
    // The choice is also kept under the march's key, which does not depend on the row's index.
    militaryStateMap[GetMapKey(rally)] = state;
    UpdateWarView();
  } else if ((type == "corner" || type == "btn") && IsOwnMarch(rally)) {
    RequestSLGRetreat(rally.id, 0, true);
  }
}
