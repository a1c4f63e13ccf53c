/*
 * Connects a window with two tabs to a RankBoard whose rows live outside this class, in
 * param_.lists, by leaderboard id and then by model id. Install hands the board its callbacks;
 * Open sets the model, builds the list that maps tabs to leaderboards and opens the right tab. The
 * callbacks turn a tab into an id through GetRankId and look the rows up anew, so no pointer to
 * them is kept. Install must come before Open, because the board draws its tabs with the functions
 * given there.
 */
#include "game/panels/model_rank.h"

#include <algorithm>
#include <utility>

#include "game/common/controls/list.h"
#include "game/common/controls/tabs.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "host/config_table.h"
#include "host/ui/window.h"

void ModelRank::Install(WindowBase& window, ModelRankParam param) {
  param_ = std::move(param);
  ShowTabs(window.root, "tab", {tr("loc_rank_server"), tr("loc_rank_world")}, 1);
  window.root->At("ranking_label")->setString(tr("loc_rank_hero_ce_ranking"));
  window.root->At("owner_label")->setString(tr("loc_rank_hero_ce_owner"));
  // The callbacks hold this object and the window by plain pointer or reference, so both must
  // outlive their use by the board.
  board_.Install(
      window.root->At("slider"),
      {.showTab =
           [&window](int tab, bool isSelected) {
             const Ref<Node> button = FaceAt(window.root, "tab", tab);
             button->playAnimation(isSelected ? "Release" : "Push", 0, true);
             button->setSkin(isSelected ? "select" : "ordinary");
           },
       .count =
           [this](int tab) {
             const RankRows* rows = FindRows(tab);
             // No value makes the board fetch the rows; a fetched but empty list gives 0 and isn't
             // fetched again.
             return rows ? std::optional(Count(*rows)) : std::nullopt;
           },
       .fetch =
           [this, &window](int tab, std::function<void()> done) {
             // Without a leaderboard or a model nothing is requested and done is never called, so
             // the board keeps the rows it had.
             if (GetRankId(tab) == 0 || modelId_ == 0) return;
             param_.fetch(GetRankId(tab), modelId_, window.WhileOpen(std::move(done)));
           },
       .file = param_.file,
       .show = [this](int tab, int index, const Ref<Node>& row) { param_.show(row, *GetRow(tab, index), false); },
       .click = [this](int tab, int index, const Ref<Node>& button) { param_.click(*GetRow(tab, index), button); },
       .showOwn = [this, &window](int) { param_.show(window.root->At("own_anim"), *GetOwnRow(), true); }});
}

void ModelRank::Open(std::int64_t rankId, std::int64_t modelId, int rankType) {
  modelId_ = modelId;
  if (rankId == 0) return;
  rankIdList_.clear();
  for (const auto& row : TD.getTable("ct_rank").rowsInt("rank_type", rankType)) {
    rankIdList_.push_back(row->intValue("id"));
  }
  // Adding a missing id guarantees that the search below finds it. Tabs count from 1: with the ids
  // 11 and 12, opening 12 gives index 1 and so tab 2.
  if (std::ranges::count(rankIdList_, rankId) == 0) rankIdList_.push_back(rankId);
  board_.Open(static_cast<int>(std::ranges::find(rankIdList_, rankId) - rankIdList_.begin()) + 1);
}

void ModelRank::SelectTab(int tab) {
  if (GetRankId(tab) != 0) board_.Select(tab);
}

std::int64_t ModelRank::GetRankId(int tab) const {
  return tab >= 1 && tab <= Count(rankIdList_) ? rankIdList_[tab - 1] : 0;
}

const RankRows* ModelRank::FindRows(int tab) const {
  const auto lists = param_.lists->find(GetRankId(tab));
  if (lists == param_.lists->end()) return nullptr;
  const auto rows = lists->second.find(modelId_);
  return rows == lists->second.end() ? nullptr : &rows->second;
}

// The rows may be gone: each of these leaderboards drops all rows when it closes.
Ref<RankRow> ModelRank::GetRow(int tab, int index) const {
  const RankRows* rows = FindRows(tab);
  // An empty row takes the place of null, because the callbacks in Install dereference the result
  // without a check.
  return rows && index < Count(*rows) ? (*rows)[index] : MakeRef<RankRow>();
}

Ref<RankRow> ModelRank::GetOwnRow() const {
  // The board calls showOwn once its shown tab equals the chosen one, so GetTab() matches the rows
  // on display.
  const auto own = gRankData.selfRankData.find(GetRankId(board_.GetTab()));
  return own == gRankData.selfRankData.end() || !own->second ? MakeRef<RankRow>() : own->second;
}
