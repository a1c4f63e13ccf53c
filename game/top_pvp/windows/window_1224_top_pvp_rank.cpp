/*
 * Shows the best players of one zone and lets the user switch to another zone. The opener supplies
 * the first list within the parameter, so nothing is requested on opening. A pick in the zone menu
 * sends a request, and its answer replaces the list inside param_, from which the rows are drawn.
 */
#include "game/top_pvp/windows/window_1224_top_pvp_rank.h"

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/icons/player_head.h"
#include "game/panels/rank_rows.h"
#include "game/top_pvp/data_top_pvp.h"
#include "game/top_pvp/windows/top_pvp_views.h"
#include "host/ui/node.h"

namespace {

class WindowTopPvpRank : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_chiefcommander_battle_ranking_list.ani");
    root->At("head_label")->setString(tr("loc_toparena_rank2"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(param_.playerList); },
         .file = "popup_chiefcommander_battle_ranking_list_res.ani",
         .heights = {45},
         .show = [this](int index, const Ref<Node>& row) { ShowPlayer(index, row); }});
    // The menu works with zone numbers, not ids, so the player's own zone is translated first. It
    // is set to stay open after a pick because PickZone toggles it itself when the answer arrives.
    zones_.Install(
        {.panel = root->At("zone_anim"),
         .arrow = root->At("zone_arrow"),
         .count = [this] { return static_cast<int>(param_.groupIndex.size()); },
         .label = GetZoneLabel,
         .own = [this] { return GetNumber(param_.ownZone); },
         .pick = [this](int number) { PickZone(number); },
         .staysOpen = true});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "zone") zones_.Toggle();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // A copy of its own, which PickZone can overwrite without changing what the opener passed.
    param_ = *ReadParam<TopPvpRankParam>(param);
    root->At("title/title_label")->setString(tr("loc_toparena_rank1", {param_.stateSeason}));
    ShowZone(GetNumber(param_.zone));
    list_->refresh(true);
  }

  void GoBack() override {
    WindowBase::GoBack();
    PostEvent(EVENT_TYPE::e_event_type_lua_view_goback);
  }

 private:
  // Zones have an id and a number: param_ names them by id, while labels and requests take the
  // number. With groupIndex {70: 2}, zone 70 gives 2, and GetZoneLabel(2) names it.
  int GetNumber(std::int64_t zone) const { return FindRecord(param_.groupIndex, zone); }

  void ShowZone(int number) { root->At("zone_label")->setString(GetZoneLabel(number)); }

  // The label changes at once; the rows follow when the answer comes.
  void PickZone(int number) {
    ShowZone(number);
    // The new players must be stored before the refresh, as the list takes its count and rows from
    // param_.playerList.
    RequestTopPvpRank8(
        param_.actId, param_.stateSeason, number, WhileOpen([this](const std::vector<PlayerCardRecord>& players) {
          param_.playerList = players;
          zones_.Toggle();
          list_->refresh(true);
        }));
  }

  void ShowPlayer(int index, const Ref<Node>& row) const {
    const PlayerCardRecord& card = param_.playerList[index];
    row->setSkin(GetRankSkin(index + 1));
    // The first three ranks get no text. Index 3 shows "4", and from index 4 on the rows share one
    // text, so ranks 5 and 8 read the same.
    if (index >= 3) row->At("rank_label")->setString(index == 3 ? "4" : tr("loc_toparena_course_substage_4"));
    ShowEntrantAndAlliance(row, card);
    if (card.player) UpdatePlayerHead(row->At("player_head_anim"), *card.player, "ordinary");
    // A card without a player shows level 0 and server 0, and its head is left as it was.
    row->At("lv_label")->setString(tr("loc_hero_level", {card.player ? card.player->level : 0}));
    row->At("server_label")->setString(tr("loc_commander_battle_server2", {card.player ? card.player->serverId : 0}));
  }

  TopPvpRankParam param_;
  ZoneMenu zones_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowTopPvpRank> kRank(TopPvpRankParam::kWindow);

}  // namespace
