/*
 * Shows players ranked by a kind of equipment in a popup. InitUI hands a ModelRank the store of
 * lists, the request that fills it, the layout of a row and two callbacks; OnOpenWindow then tells
 * it which ranking to open, and the tab buttons switch inside it. The model is given
 * RefreshRankData to fill a row and OnRowClick to answer a tap on one. Both are static and work
 * from the RankRow alone, so they share no state with the window.
 */
#include "game/equip/windows/window_354_equip_rank.h"

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/equip/data_equip.h"
#include "game/icons/equip_icons.h"
#include "game/panels/model_rank.h"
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
  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<EquipRankParam>(param);
    rank_.Open(opened->rankId, opened->equipCfgId, opened->rankType);
  }
  void OnClose() override {
    // The model was given the address of a store that lives outside this window, so closing the
    // window doesn't empty it by itself.
    DropRankDataByEquip();
    WindowBase::OnClose();
  }

 private:
  static void RefreshRankData(const Ref<Node>& node, const RankRow& row, bool isOwn);
  static void OnRowClick(const RankRow& row, const Ref<Node>& button);

  ModelRank rank_;
};

void WindowEquipRank::InitUI() {
  InitPopup("popup_equip_score_ranking_list.ani");
  root->At("title/title_label")->setString(tr("loc_rank_equipment"));
  root->At("equip_label")->setString(tr("loc_function_name_hero_equipment"));
  root->At("score_label")->setString(tr("loc_equipment_score"));
  rank_.Install(*this, {.lists = &gRankDataByEquip,
                        .fetch = RequestRankDataByEquip,
                        .file = "popup_equip_score_ranking_list_res.ani",
                        .show = RefreshRankData,
                        .click = OnRowClick});
  root->OnClick([this](const Ref<Node>& button) {
    if (button->buttonType() == "guanbi") GoBack();
    if (button->buttonType() == "tab") rank_.SelectTab(GetButtonNumber(*button));
  });
  // Tabs 1 and 2 also get handlers of their own. The number is captured by value, because the loop
  // variable is gone by the time of a tap.
  for (const int tab : {1, 2}) {
    FaceAt(root, "tab", tab)->OnClick([this, tab](const Ref<Node>&) { rank_.SelectTab(tab); });
  }
}

void WindowEquipRank::RefreshRankData(const Ref<Node>& node, const RankRow& row, bool isOwn) {
  ShowRankedPlayer(node, row, isOwn, false);
  const Ref<Node> piece = node->At("equip_anim");
  // A ranked player may come without a piece. Then the empty skin and its label are shown and no
  // icon is drawn, while the score below is written in both cases.
  piece->setSkin(row.heroEquip ? "score" : "empty");
  if (!row.heroEquip) {
    piece->At("empty_label")->setString(tr("loc_rank_equipment_none"));
  } else {
    const HeroEquipRecord& equip = *ExtendEquipData(row.heroEquip);
    const auto design = TD.getTable("ct_hero_equipment").row(equip.cfgId);
    EquipIconParam icon = DescribeEquip(equip);
    // If the design isn't in the table the type falls back to 0 and the icon is still drawn.
    icon.equipType = design ? design->int32Value("type") : 0;
    ShowEquipIcon3(piece->At("icon_anim"), icon);
  }
  node->At("score_label")->setString(tr("loc_rank_equipment_score", {row.score}));
}

// The head tells who he is; any other button explains his piece.
void WindowEquipRank::OnRowClick(const RankRow& row, const Ref<Node>& button) {
  if (button->buttonType() == "tips") {
    // The viewer's own row and a row without a player open no bubble.
    if (!row.player || row.player->playerId == DataPlayer.GetPlayerID()) return;
    return ShowPlayerBubble(
        {.parent = button->getParent(), .playerInfo = row.player, .alliance = row.alliance, .offsetPos = {-70, 0}});
  }
  // Climbs from the button to the nearest node that has a layout file of its own, beginning with
  // the button itself, because the path to the icon is given from there. The climb also ends at a
  // node without a parent, so it can't run past the top.
  Ref<Node> node = button;
  while (node->getFile().empty() && node->getParent()) node = node->getParent();
  ShowEquipTips({.parent = node->At("equip_anim/icon_anim"),
                 .equipData = row.heroEquip,
                 .skinName = "chat",
                 .anchorPoint = Point{1, 1},
                 .offsetPos = {-22, 0}});
}

const RegisterWindow<WindowEquipRank> kEquipRank(EquipRankParam::kWindow);

}  // namespace
