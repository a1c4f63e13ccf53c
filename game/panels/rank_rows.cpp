/*
 * Draws leaderboard entries and runs a board that switches one list between tabs. Open sets tab_
 * at once, but shownTab_ follows only in ShowRows, when the rows are there. The list's callbacks
 * use shownTab_, so the old rows keep matching their own tab while another is being fetched. The
 * board stores no rows and gets them through the functions in param_, so Install must come before
 * Open.
 */
#include "game/panels/rank_rows.h"

#include <utility>

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/corps/alliance_records.h"
#include "game/player/player_icons.h"
#include "game/rank/data_rank.h"
#include "host/data/player.h"
#include "host/ui/node.h"

namespace {

constexpr int kMedals = 3, kLastNumber = 200;

}  // namespace

const char* GetRankSkin(std::int64_t rank) {
  static constexpr const char* kSkins[] = {"first", "second", "third"};
  return rank >= 1 && rank <= kMedals ? kSkins[rank - 1] : "other";
}

void ShowRankBadge(const Ref<Node>& badge, int rank, int lastShown) {
  const Ref<Node> label = badge->At("rank_label");
  const bool hasMedal = rank >= 1 && rank <= kMedals;
  // With a limit of 200, place 200 still shows its number and 201 gets the text for no rank, as
  // does any place below 1.
  const bool hasPlace = rank >= 1 && (lastShown == 0 || rank <= lastShown);
  badge->setSkin(GetRankSkin(rank));
  label->setVisible(!hasMedal);
  if (!hasMedal) label->setString(hasPlace ? ToText(rank) : tr("loc_commander_battle_no_rank"));
}

std::string GetRankNameColor(const RankRow& row, bool isOwn, bool hasPlaces) {
  constexpr auto kPlain = "{C=#3f1500}";
  if (isOwn) return "";
  // From here on the entry is the player's own, found in the list; entries of others and those
  // without a player stay plain.
  if (!row.player || row.player->playerId != DataPlayer.GetPlayerID()) return kPlain;
  if (!hasPlaces) return "{C=#3ead01}";
  // Outside 1 to 200 the badge shows no place, and the entry isn't highlighted either.
  if (row.rank < 1 || row.rank > kLastNumber) return kPlain;
  return row.rank <= kMedals ? "{C=#91e143}" : "{C=#3ead01}";
}

void ShowRankedPlayer(const Ref<Node>& row, const RankRow& data, bool isOwn, bool hasNation) {
  const Ref<PlayerSimpleRecord>& player = data.player;
  // An entry without a player is still drawn in full, with a head given no player data, no level
  // and the text for nobody, so a reused row keeps nothing of its last player.
  ShowRankBadge(isOwn ? row->At("rank_anim") : row, data.rank, kLastNumber);
  const Ref<Node> head = row->At("player_head_anim");
  if (player) {
    UpdatePlayerHeadAndFrame(head, player->headIcon.cfgId, player->headFrame.cfgId, "", hasNation ? player->nation : 0);
  } else {
    UpdatePlayerHeadAndFrame(head);
  }
  row->At("lv_label")->setString(player ? tr("loc_hero_level", {player->level}) : "");
  row->At("name_label")
      ->setString(GetRankNameColor(data, isOwn) + (player ? player->name : tr("loc_commander_battle_nobody")));
  UpdateAllianceIconAndName(row->At("alliance_anim"), row->At("corps_name_label"), data.alliance);
}

// ---- The board ----

void RankBoard::Install(const Ref<Node>& area, RankBoardParam param) {
  param_ = std::move(param);
  list_ = CreateList(
      area,
      {.count = [this] { return shownTab_ == 0 ? 0 : param_.count(shownTab_).value_or(0); },
       .file = param_.file,
       .heights = {param_.height},
       .show = [this](int index, const Ref<Node>& row) { param_.show(shownTab_, index, row); },
       .click =
           [this](int index, const Ref<Node>& button) {
             if (param_.click) param_.click(shownTab_, index, button);
           }});
}

void RankBoard::Open(int tab) {
  tab_ = tab;
  ShowTabs();
  // A count of 0 also means fetched; only a missing value leads to a request.
  if (param_.count(tab)) return ShowRows();
  param_.fetch(tab, [this, tab] {
    // A late answer for a tab that was left in the meantime must not redraw the tab chosen since.
    if (tab == tab_) ShowRows();
  });
}

void RankBoard::Select(int tab) {
  // Only the tab buttons are drawn again; the rows are neither fetched nor rebuilt.
  if (tab == tab_) return ShowTabs();
  Open(tab);
}

void RankBoard::ShowTabs() {
  for (int tab = 1; tab <= param_.tabs; ++tab) param_.showTab(tab, tab == tab_);
}

void RankBoard::ShowRows() {
  // Has to precede the refresh, since the list's count and rows are read through shownTab_.
  shownTab_ = tab_;
  if (param_.prepare) {
    param_.prepare(tab_);
    // Comes after prepare, which may have resized the area, so that the list takes the new size
    // before it is refreshed.
    list_->setContentSize(list_->getParent()->getContentSize());
  }
  list_->refresh(true);
  param_.showOwn(tab_);
}
