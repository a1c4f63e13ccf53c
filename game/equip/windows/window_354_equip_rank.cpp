#include "game/equip/windows/window_354_equip_rank.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/utils.h"
#include "game/equip/data_equip.h"
#include "game/icons/equip_icons.h"
#include "game/panels/rank_rows.h"
#include "game/rank/data_rank.h"
#include "game/tips/equip_tips.h"
#include "game/tips/simple_tips.h"
#include "host/config_table.h"
#include "host/data/player.h"

namespace {

class WindowEquipRank : public WindowBase {
 public:
  void InitUI() override;
  int OnGetWindowType() const override { return 354; }
  void OnOpenWindow(const WindowParam& param) override;
  void OnClose() override {
    DropRankDataByEquip(rankIdList_);
    WindowBase::OnClose();
  }

 private:
  // Of a tab; 0 for one that has no leaderboard.
  std::int64_t GetRankId(int tab) const { return tab >= 1 && tab <= Count(rankIdList_) ? rankIdList_[tab - 1] : 0; }
  // Null until they are fetched.
  const RankRows* FindRows(int tab) const;
  Ref<RankRow> GetRow(int tab, int index) const;
  Ref<RankRow> GetOwnRow() const;
  void RefreshRankData(const Ref<Node>& node, const RankRow& row, bool isOwn) const;
  void OnRowClick(const Ref<Node>& node, const RankRow& row, const Ref<Node>& button) const;

  EquipRankParam param_;
  std::vector<std::int64_t> rankIdList_;  // of the tabs: the leaderboards of the same kind
  RankBoard board_;
};

void WindowEquipRank::InitUI() {
  InitPopup("popup_equip_score_ranking_list.ani");
  const std::pair<const char*, const char*> texts[] = {
      {"title/title_label", "loc_rank_equipment"}, {"tab_anim1/tab_label", "loc_rank_server"},
      {"tab_anim2/tab_label", "loc_rank_world"},   {"ranking_label", "loc_rank_hero_ce_ranking"},
      {"owner_label", "loc_rank_hero_ce_owner"},   {"equip_label", "loc_function_name_hero_equipment"},
      {"score_label", "loc_equipment_score"}};
  for (const auto& [label, text] : texts) root->At(label)->setString(tr(text));
  board_.Install(
      root->At("slider"),
      {.showTab =
           [this](int tab, bool isSelected) {
             const Ref<Node> button = root->At("tab_anim" + ToText(tab));
             button->playAnimation(isSelected ? "Release" : "Push", 0, true);
             button->setSkin(isSelected ? "select" : "ordinary");
           },
       .count =
           [this](int tab) {
             const RankRows* rows = FindRows(tab);
             return rows ? std::optional(Count(*rows)) : std::nullopt;
           },
       .fetch =
           [this](int tab, std::function<void()> done) {
             if (GetRankId(tab) == 0 || param_.equipCfgId == 0) return;
             RequestRankDataByEquip(GetRankId(tab), param_.equipCfgId, WhileOpen(std::move(done)));
           },
       .file = "popup_equip_score_ranking_list_res.ani",
       .show = [this](int tab, int index, const Ref<Node>& row) { RefreshRankData(row, *GetRow(tab, index), false); },
       .click =
           [this](int tab, int index, const Ref<Node>& button) {
             const Ref<Node> row = button->getParent();
             OnRowClick(row, *GetRow(tab, index), button);
           },
       .showOwn = [this](int) { RefreshRankData(root->At("own_anim"), *GetOwnRow(), true); }});
  root->OnClick([this](const Ref<Node>& button) {
    if (button->buttonType() == "guanbi") GoBack();
    if (button->buttonType() == "tab") board_.Select(GetButtonNumber(*button));
    if (button->buttonType() == "equip") OnRowClick(root->At("own_anim"), *GetOwnRow(), button);
  });
}

void WindowEquipRank::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  param_ = *ReadParam<EquipRankParam>(param);
  if (param_.rankId == 0) return;
  rankIdList_.clear();
  for (const auto& row : TD.getTable("ct_rank").rowsInt("rank_type", param_.rankType)) {
    rankIdList_.push_back(row->intValue("id"));
  }
  if (std::ranges::count(rankIdList_, param_.rankId) == 0) rankIdList_.push_back(param_.rankId);
  const auto found = std::ranges::find(rankIdList_, param_.rankId);
  board_.Open(static_cast<int>(found - rankIdList_.begin()) + 1);
}

const RankRows* WindowEquipRank::FindRows(int tab) const {
  const auto lists = gRankDataByEquip.find(GetRankId(tab));
  if (lists == gRankDataByEquip.end()) return nullptr;
  const auto rows = lists->second.find(param_.equipCfgId);
  return rows == lists->second.end() ? nullptr : &rows->second;
}

// The leaderboards beneath may have closed and taken all rows with them.
Ref<RankRow> WindowEquipRank::GetRow(int tab, int index) const {
  const RankRows* rows = FindRows(tab);
  return rows && index < Count(*rows) ? (*rows)[index] : MakeRef<RankRow>();
}

Ref<RankRow> WindowEquipRank::GetOwnRow() const {
  const auto own = gRankData.selfRankData.find(GetRankId(board_.GetTab()));
  return own == gRankData.selfRankData.end() || !own->second ? MakeRef<RankRow>() : own->second;
}

void WindowEquipRank::RefreshRankData(const Ref<Node>& node, const RankRow& row, bool isOwn) const {
  ShowRankedPlayer(node, row, isOwn);
  const Ref<Node> piece = node->At("equip_anim");
  piece->setSkin(row.heroEquip ? "score" : "empty");
  piece->At("icon_anim")->setVisible(static_cast<bool>(row.heroEquip));
  piece->At("empty_label")->setString(row.heroEquip ? "" : tr("loc_rank_equipment_none"));
  if (row.heroEquip) {
    const HeroEquipRecord& equip = *ExtendEquipData(row.heroEquip);
    const auto design = TD.getTable("ct_hero_equipment").row(equip.cfgId);
    ShowEquipIcon3(piece->At("icon_anim"), {.equipModelId = equip.cfgId,
                                            .quality = equip.quality,
                                            .level = equip.lvl,
                                            .equipType = design ? static_cast<int>(design->intValue("type")) : 0,
                                            .isForge = equip.forge});
  }
  node->At("score_label")->setString(tr("loc_rank_equipment_score", {row.score}));
}

void WindowEquipRank::OnRowClick(const Ref<Node>& node, const RankRow& row, const Ref<Node>& button) const {
  if (button->buttonType() == "tips" && row.player && row.player->playerId != DataPlayer.GetPlayerID()) {
    ShowPlayerBubble(
        {.parent = button->getParent(), .playerInfo = row.player, .alliance = row.alliance, .offsetPos = {-70, 0}});
  }
  if (button->buttonType() == "equip") {
    ShowEquipTips({.parent = node->At("equip_anim/icon_anim"),
                   .equipData = row.heroEquip,
                   .skinName = "chat",
                   .anchorPoint = Point{1, 1},
                   .offsetPos = {-22, 0}});
  }
}

const RegisterWindow<WindowEquipRank> kEquipRank(354);

}  // namespace
