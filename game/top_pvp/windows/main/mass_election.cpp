/*
 * Draws the mass election in two views, a grid of the entrants and a ranking with their results.
 * Both copy the record's entrants into the shared mass_, and the lists' callbacks read it by
 * index, so mass_ must be filled, and for the ranking sorted, before a refresh. Each list is
 * created at its first drawing and only refreshed later. ShowMassPanel serves both views with the
 * fight button and the panel around it.
 */
#include "game/top_pvp/windows/main/mass_election.h"

#include <algorithm>
#include <tuple>

#include "game/common/controls/list.h"
#include "game/common/descending.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/icons/player_head.h"
#include "game/panels/rank_rows.h"
#include "game/tips/simple_tips.h"
#include "game/top_pvp/windows/top_pvp_views.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/window.h"

void TopPvpMassElection::UpdateList() {
  const Ref<Node> view = window_.root->At("list");
  ShowMassPanel(view);
  view->At("list_label")->setString(tr("loc_toparena_course_rank_title2"));
  // This also restores the record's order, which UpdateIntel may have changed in mass_.
  mass_.assign(shown_.record->mass.begin(), shown_.record->mass.end());
  // The callbacks reach mass_ through this, so the list made once shows the new entrants after
  // each refresh.
  if (!entrants_) {
    entrants_ = CreateList(
        view->At("slider"),
        {.count = [this] { return Count(mass_); },
         .file = "chiefcommander_battle_selection_list_res.ani",
         .heights = {50},
         .columns = 4,
         .cell = "player_anim",
         .show =
             [this](int index, const Ref<Node>& cell) {
               const auto& card = mass_[index].second.player;
               cell->setSkin("zone");
               ShowEntrant(cell, card);
               cell->At("server_label")
                   ->setString(tr("loc_commander_battle_server2", {card.player ? card.player->serverId : 0}));
             }});
  }
  entrants_->refresh();
}

void TopPvpMassElection::UpdateIntel() {
  const Ref<Node> view = window_.root->At("intel");
  ShowMassPanel(view);
  for (int column = 1; column <= 7; ++column) {
    std::string title = "loc_toparena_course_rank_title" + ToText(column);
    // Columns 5 and 6 head number_label2 and number_label3 below, which show stars and destruction
    // instead of killed and hurt in this kind; titles and values must change together.
    if (!shown_.isHero && column == 5) title = "loc_topsiege_title_total_star";
    if (!shown_.isHero && column == 6) title = "loc_topsiege_title_total_destroy";
    view->At("title_label" + ToText(column))->setString(tr(title));
  }
  mass_.assign(shown_.record->mass.begin(), shown_.record->mass.end());
  // More wins come first, then more killed, then the smaller time. With 3 wins and 10 killed each,
  // a time of 40 stands before 50. Full ties keep the record's order, so they don't swap places
  // between drawings.
  std::ranges::stable_sort(mass_, [](const auto& a, const auto& b) {
    const TopPvpMassStat &first = a.second.massStat, &second = b.second.massStat;
    return std::tuple(Descending(first.winCount), Descending(first.killed), first.time) <
           std::tuple(Descending(second.winCount), Descending(second.killed), second.time);
  });
  if (!ranking_) {
    ranking_ = CreateList(
        view->At("slider"),
        {.count = [this] { return Count(mass_); },
         .file = "chiefcommander_battle_selection_intel_res.ani",
         .heights = {40},
         .show =
             [this](int index, const Ref<Node>& row) {
               const TopPvpEntrant& entrant = mass_[index].second;
               // An entrant without a player still gets his row, filled from an empty record, so
               // the ranks after him stay right.
               const PlayerSimpleRecord player = entrant.player.player ? *entrant.player.player : PlayerSimpleRecord();
               const TopPvpMassStat& stat = entrant.massStat;
               row->setSkin(GetRankSkin(index + 1));
               UpdatePlayerHead(row->At("player_head_anim"), player);
               row->At("rank_label")->setString(ToText(index + 1));
               row->At("fight_label")->setString(GetPowerText(player.power));
               row->At("name_label")->setString(GetEntrantName(player));
               row->At("server_label")->setString(tr("loc_commander_battle_server2", {player.serverId}));
               row->At("number_label1")->setString(ToText(stat.winCount));
               row->At("number_label2")->setString(shown_.isHero ? ToText(stat.killed) : ToText(stat.battleStar));
               row->At("number_label3")->setString(shown_.isHero ? ToText(stat.hurt) : ToText(stat.destroy));
               row->At("number_label4")->setString(ToText(stat.time));
             },
         .click =
             [this](int index, const Ref<Node>& button) {
               const PlayerCardRecord& card = mass_[index].second.player;
               // The bubble opens only for another player who is known; a tap on oneself does
               // nothing.
               if (button->buttonType() != "player" || !card.player || IsMe(card.player->playerId)) return;
               ShowPlayerBubble({.parent = button->getParent(), .playerInfo = card.player, .alliance = card.alliance});
             }});
  }
  ranking_->refresh();
}

void TopPvpMassElection::ShowMassPanel(const Ref<Node>& view) {
  const Ref<Node> fight = ButtonAt(view, "zhandou"), face = GetButtonFace(fight);
  // The panel is the part around that button which has its looks.
  Ref<Node> panel = face;
  while (panel != view && !panel->hasSkin("skin2")) panel = panel->getParent();
  // The climb ends at the view if no part has that skin, and then the button's own face serves as
  // the panel. Otherwise the lines below would change the skin of the whole view.
  if (panel == view) panel = face;
  const bool isWaiting = std::ranges::any_of(shown_.record->massOpponent, [](const auto& opponent) {
    return !opponent.second.IsFought();
  });
  // Once the tournament has gone past the ranking, button and panel are both hidden, though the
  // view can still be looked at.
  for (const auto& part : {fight, panel}) part->setVisible(shown_.clock.maxStage <= ShownTournament::kRanking);
  panel->setSkin(shown_.record->matched ? "skin2" : "skin1");
  panel->At("tips_label")->setString(tr("loc_toparena_course_text4"));
  panel->At("number_label")->setVisible(false);
  SetButtonText(fight, tr("loc_toparena_button_1"));
  // The mark needs all of these at once: the tournament still runs, the player has reached the
  // current stage, it is the battle phase, and at least one opponent is unfought. An empty list of
  // opponents gives no mark.
  GetButtonMark(fight)->setVisible(!shown_.IsOver() && shown_.GetOwnStage() >= shown_.clock.maxStage &&
                                   shown_.clock.stateNum == TopPvpClock::kBattle && isWaiting);
}
