/*
 * Draws the knockout bracket of a group or of the finals, and opens a match when its button is
 * tapped. Keep stores the brackets by zone, and GetBracket picks one by the step, zone and group
 * on view. UpdatePlayerCheer is the way in when the view changes: it fetches the player's cheers
 * if the step can have them, then calls UpdateBracket, which draws. Drawing also fills matches_,
 * from which TapMatch later takes the match, so a button without an entry there does nothing.
 * Replies are checked against the view, which may have changed meanwhile.
 */
#include "game/top_pvp/windows/main/brackets.h"

#include <algorithm>
#include <array>

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/icons/player_head.h"
#include "game/player/player_icons.h"
#include "game/tips/simple_tips.h"
#include "game/top_pvp/windows/window_1228_top_pvp_cheer.h"
#include "game/top_pvp/windows/window_1231_top_pvp_see.h"
#include "host/ui/window.h"

namespace {

// Buttons are numbered along the bracket: 1 to 4 the quarter-finals, 5 and 6 the semi-finals, then
// these two.
constexpr int kFinalButton = 7, kThirdPlaceButton = 8;
constexpr const char* kOtherName = "#899ab2";

void ShowLine(const Ref<Node>& view, const std::string& name, bool isWon) {
  view->At(name)->playAnimation(isWon ? "activation" : "ordinary");
}

// A bracket may be incomplete.
const TopPvpMatch* GetMatch(const std::vector<TopPvpMatch>& matches, std::size_t place) {
  return place < matches.size() ? &matches[place] : nullptr;
}

}  // namespace

// A part that the record lacks leaves the one kept earlier in place, so a bracket already received
// can still be shown. The finals count as present once they have a quarter-final.
void TopPvpBrackets::Keep(const TopArenaRecord& record, std::int64_t zone) {
  Brackets& brackets = brackets_[zone];
  if (!record.groupStage.empty()) brackets.groups = record.groupStage;
  if (!record.groupFinal.quarter.empty()) brackets.finals = record.groupFinal;
}

// A player without a group has 0 and sees group 1.
void TopPvpBrackets::SelectOwnGroup() { group_ = std::max(shown_.own->selfSubGrpId, 1); }

// A group that isn't there gives an empty bracket, which is drawn with empty slots and grey
// buttons. kNone is static because a reference to it is returned.
const TopPvpBracket& TopPvpBrackets::GetBracket() {
  static const TopPvpBracket kNone;
  const auto& [groups, finals] = brackets_[shown_.zone];
  if (shown_.IsFinals()) return finals;
  const auto group = groups.find(group_);
  return group == groups.end() ? kNone : group->second;
}

// The bracket is drawn with the player's own cheers; for past steps there are none to mark.
void TopPvpBrackets::UpdatePlayerCheer() {
  if (shown_.IsOver() || shown_.step < shown_.clock.maxStage) {
    ownCheers_.clear();
    return UpdateBracket();
  }
  // No subGrpIndex is given, so it stays 0 and the reply covers the whole stage. The step, zone
  // and group are captured by value to tell later whether the answer still fits the view.
  RequestTopPvpCheer2(
      {.actId = shown_.actId, .groupId = shown_.zone, .subGrpId = group_}, shown_.step,
      window_.WhileOpen([this, step = shown_.step, zone = shown_.zone, group = group_](const TopPvpCheerReply& reply) {
        const bool isWanted =
            shown_.tab == ShownTournament::kCourse && step == shown_.step && zone == shown_.zone && group == group_;
        if (!isWanted) return;  // he looks at something else now
        ownCheers_ = reply.self;
        UpdateBracket();
      }));
}

void TopPvpBrackets::UpdateBracket() {
  showCourse_(shown_.IsFinals() ? "finals" : "group", shown_.IsFinals() ? "competition_finals" : "competition_group");
  const Ref<Node> view = window_.root->At(shown_.view);
  ShowBracketPanel(view);
  ShowBracket(view, GetBracket());
  if (shown_.IsFinals()) return;
  const auto getLabel = [](int group) {
    const auto letter = group >= 1 && group < std::ssize(TopGroup) ? TopGroup[group] : "";
    return tr("loc_toparena_course_group_1", {std::string(letter)});
  };
  view->At("group_label")->setString(getLabel(group_));
  view->At("group_btn")->OnClick([this](const Ref<Node>&) { groups_.Toggle(); });
  // The size and the player's own group are passed as functions, so they are read when asked for,
  // not fixed at this drawing.
  groups_.Install(
      {.panel = view->At("group_anim"),
       .arrow = view->At("group_arrow"),
       .count = [this] { return static_cast<int>(brackets_[shown_.zone].groups.size()); },
       .label = getLabel,
       .own = [this] { return shown_.own->selfSubGrpId; },
       .pick =
           [this, getLabel](int group) {
             group_ = group;
             // The label changes at once, while the bracket itself may wait for the cheers.
             window_.root->At("group/group_label")->setString(getLabel(group));
             UpdatePlayerCheer();
           }});
}

// ---- The bracket. The winners decide who advances ----

void TopPvpBrackets::ShowBracket(const Ref<Node>& view, const TopPvpBracket& bracket) {
  std::array<std::int64_t, 4> semiFinalists{};
  std::array<std::int64_t, 2> finalists{};
  matches_.clear();
  const auto playsForThird = [&](std::int64_t player) {
    return bracket.last2 && (bracket.last2->left.pid == player || bracket.last2->right.pid == player);
  };
  for (std::size_t i = 0; i < 8; ++i) {
    const TopPvpMatch* match = GetMatch(bracket.quarter, i / 2);
    const std::int64_t player = !match ? 0 : i % 2 == 0 ? match->left.pid : match->right.pid;
    // Id 0 has to be ruled out: a missing player and an undecided match are both 0 and would
    // otherwise count as a win.
    const bool isWon = match && player != 0 && match->winner == player;
    if (isWon) semiFinalists[i / 2] = player;
    // Whoever plays for the third place is not marked here; his cheer is shown at slot 9 or 10
    // instead.
    ShowSlot(view->At("player" + ToText(i + 1)), player, !playsForThird(player));
    ShowLine(view, "quarter_line" + ToText(i + 1), isWon);
  }
  const bool hasSemiFinalists = std::ranges::any_of(semiFinalists, [](std::int64_t player) { return player != 0; });
  for (std::size_t i = 0; i < 4; ++i) {
    const TopPvpMatch* match = GetMatch(bracket.semi, i / 2);
    const bool isWon = match && semiFinalists[i] != 0 && match->winner == semiFinalists[i];
    if (isWon) finalists[i / 2] = semiFinalists[i];
    ShowLine(view, "semi_line" + ToText(i + 1), isWon);
  }
  for (int i = 0; i < 4; ++i) ShowMatchButton(view, i + 1, GetMatch(bracket.quarter, i));
  for (int i = 0; i < 2; ++i) {
    // Semi-finals stay grey until at least one quarter-final has a winner, even if the bracket
    // already lists them.
    ShowMatchButton(view, i + 5, hasSemiFinalists ? GetMatch(bracket.semi, i) : nullptr);
  }
  ShowMatchButton(view, kFinalButton, bracket.last ? &*bracket.last : nullptr);

  const std::int64_t champion = bracket.last ? bracket.last->winner : 0;
  // Without the test for 0, an undecided final would match an empty place in finalists.
  for (std::size_t i = 0; i < 2; ++i)
    ShowLine(view, "final_line" + ToText(i + 1), champion != 0 && champion == finalists[i]);
  ShowLine(view, "champion_line", champion != 0);
  // The champion's name and head come from the record's entrants; if he isn't among them, the
  // place stays empty although champion_line is lit.
  const auto winner = shown_.record->mass.find(champion);
  const bool isKnown = champion != 0 && winner != shown_.record->mass.end() && winner->second.player.player;
  view->At("champion/name_label")->setString(isKnown ? GetEntrantName(*winner->second.player.player, kOtherName) : "");
  if (isKnown) {
    UpdatePlayerHead(view->At("champion/player_head_anim"), *winner->second.player.player);
  } else {
    UpdatePlayerHeadAndFrame(view->At("champion/player_head_anim"), 0, 0, "empty");
  }
  if (shown_.IsFinals()) ShowThirdPlace(view, bracket);
}

void TopPvpBrackets::ShowThirdPlace(const Ref<Node>& view, const TopPvpBracket& bracket) {
  // The match may be known earlier, but it appears only at the step of the final. Hidden, its
  // button gets no match and so no entry in matches_.
  const bool isShown = bracket.last2 && shown_.step == ShownTournament::kFinal;
  for (const char* part : {"player9", "player10", "third_line1", "third_line2"}) view->At(part)->setVisible(isShown);
  ShowButton(ButtonAt(view, "chakan", ToText(kThirdPlaceButton)), isShown);
  view->At("third_label")->setString(isShown ? tr("loc_toparena_course_text3") : "");
  ShowMatchButton(view, kThirdPlaceButton, isShown ? &*bracket.last2 : nullptr);
  if (!isShown) return;
  const TopPvpMatch& match = *bracket.last2;
  ShowSlot(view->At("player9"), match.left.pid, true);
  ShowSlot(view->At("player10"), match.right.pid, true);
  ShowLine(view, "third_line1", match.winner != 0 && match.winner == match.left.pid);
  ShowLine(view, "third_line2", match.winner != 0 && match.winner == match.right.pid);
}

void TopPvpBrackets::ShowSlot(const Ref<Node>& slot, std::int64_t playerId, bool canBeMarked) {
  const auto entrant = shown_.record->mass.find(playerId);
  const bool isKnown = entrant != shown_.record->mass.end() && entrant->second.player.player;
  // An unknown player gets an empty record, because card.player is dereferenced below whether he
  // is known or not.
  const PlayerCardRecord card = isKnown ? entrant->second.player : PlayerCardRecord{MakeRef<PlayerSimpleRecord>(), {}};
  const auto cheer = ownCheers_.find(playerId);
  slot->setSkin(canBeMarked && cheer != ownCheers_.end() && cheer->second > 0 ? "thumbs" : "ordinary");
  UpdatePlayerHead(slot->At("player_head_anim"), *card.player);
  slot->At("fight_label")->setString(isKnown ? GetPowerText(card.player->power) : "");
  slot->At("name_label")->setString(isKnown ? GetEntrantName(*card.player, kOtherName) : "");
  slot->At("server_label")->setString(isKnown ? tr("loc_commander_battle_server2", {card.player->serverId}) : "");
  slot->OnClick([card, isKnown](const Ref<Node>& button) {
    if (button->buttonType() != "player" || !isKnown || IsMe(card.player->playerId)) return;
    ShowPlayerBubble({.parent = button->getParent(), .playerInfo = card.player, .alliance = card.alliance});
  });
}

// ---- The matches' buttons ----

// A tap opens the match on display, even while the next view is still on its way.
void TopPvpBrackets::ShowMatchButton(const Ref<Node>& view, int button, const TopPvpMatch* match) {
  const Ref<Node> shown = ButtonAt(view, "chakan", ToText(button));
  if (!match) return SetButtonLook(shown, "thumbs_grey1");
  const bool canBeWatched = match->winner != 0 || shown_.clock.stateNum == TopPvpClock::kBattle;
  SetButtonLook(shown, canBeWatched ? "magnifier_blue1" : "thumbs_yellow1");
  // Turns the button into a round and an index from 1 within it: button 6 is round 1, index 2;
  // button 7 is round 2, index 1; button 8 is round 2, index 2, the match for the third place. The
  // round is added to the first stage of the finals or of the groups. The match and address are
  // stored as copies, so a later change of step or group doesn't alter what a tap opens.
  const int round = button <= 4 ? 0 : button <= 6 ? 1 : 2;
  const int index = round == 0 ? button : round == 1 ? button - 4 : button - kFinalButton + 1;
  matches_[button] = {
      *match,
      {shown_.actId, shown_.zone, group_, index},
      (shown_.IsFinals() ? ShownTournament::kQuarter : ShownTournament::kGroupQuarter) + round,
      shown_.record};
}

void TopPvpBrackets::TapMatch(int button) {
  const auto found = matches_.find(button);
  if (found == matches_.end()) return;
  const ShownMatch& shown = found->second;
  // A winner decides what opens: the report of the fights, or else the cheering window. That also
  // holds while the fights run, and the window learns of it through stateNum.
  if (shown.match.winner != 0) {
    RequestTopPvpBattleReport(
        shown.address, shown.stage, window_.WhileOpen([actId = shown_.actId](const TopPvpMatchReport& report) {
          OpenWindow(TopPvpSeeParam{actId, report});
        }));
    return;
  }
  TopPvpCheerParam param{.match = shown.match, .address = shown.address, .stage = shown.stage, .topArena = shown_.own};
  for (const std::int64_t player : {shown.match.left.pid, shown.match.right.pid}) {
    param.mass[player] = FindRecord(shown.topArena->mass, player);
  }
  RequestTopPvpCheer2(shown.address, shown.stage, window_.WhileOpen([this, param](const TopPvpCheerReply& reply) {
    TopPvpCheerParam opened = param;
    opened.reply = reply;
    opened.stateNum = shown_.clock.stateNum;  // the fights may have begun meanwhile
    OpenWindow(opened);
  }));
}

void TopPvpBrackets::ShowBracketPanel(const Ref<Node>& view) {
  const Ref<Node> cheers = ButtonAt(view, "zhuwei"), fight = ButtonAt(view, "zhandou");
  SetButtonText(cheers, tr("loc_toparena_button_2"));
  SetButtonText(fight, tr("loc_toparena_button_1"));
  // skin2 needs a player who takes part and looks at his own stage while it is the current one;
  // past steps give skin1.
  const bool isOwnStage = shown_.step == shown_.GetOwnStage() && shown_.step == shown_.clock.maxStage;
  GroupAt(view, {cheers, fight})->setSkin(shown_.record->matched && isOwnStage ? "skin2" : "skin1");
  ShowFightMark();
}

void TopPvpBrackets::ShowFightMark() {
  constexpr int kFights = 3;
  const bool isBattle = shown_.record->matched && !shown_.IsOver() && shown_.clock.stateNum == TopPvpClock::kBattle;
  // The third fight of heroes begins three intervals after playEnd, counted as in
  // ShowWaitingFight: with 60 seconds each, 180 seconds after it. From then on the mark is hidden,
  // even if the record still lacks results. Sieges have no such limit, and there the mark lasts
  // while the phase is kBattle and a team has no result.
  const double lastFight =
      static_cast<double>(shown_.clock.playEnd) + kFights * GetFightSeconds(FightInterval::kBracket);
  const bool hasEnded = shown_.isHero && lastFight < ExactServerSeconds();
  GetButtonMark(ButtonAt(window_.root->At(shown_.view), "zhandou"))
      ->setVisible(isBattle && !hasEnded && HasOwnFightLeft(*shown_.record));
}
