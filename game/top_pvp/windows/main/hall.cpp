#include <algorithm>

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/spine_figure.h"
#include "game/common/timeutils.h"
#include "game/player/config_models.h"
#include "game/shop/data_shop.h"
#include "game/top_pvp/windows/main/top_pvp_main.h"
#include "game/top_pvp/windows/window_1220_top_pvp_main.h"
#include "game/top_pvp/windows/window_1224_top_pvp_rank.h"
#include "host/ui/widgets.h"

namespace {

constexpr int kPedestals = 3;

std::string GetFigure(int nation) {
  std::string name = GetNationName(nation);
  if (name == "me") name = "arab";
  const bool hasFigure = name == "deu" || name == "jap" || name == "sov" || name == "arab";
  const std::string figure = "spine_chiefcommander_" + (hasFigure ? name : "usa");
  return figure + "/" + figure;
}

}  // namespace

void WindowTopPvpMain::UpdateHall(bool isFirst) {
  ShowView("hall", "hall", isFirst);
  const Ref<Node> view = root->At("hall");
  view->At("time_label")
      ->setString(tr("loc_toparena_hall_4", {season_, timeutils::FormatUTCDate(seasonTiming_.startTime / 1000),
                                             timeutils::FormatUTCDate(seasonTiming_.EndSecond())}));
  view->At("season_label")->setString(tr("loc_toparena_hall_9", {season_}));
  SetButtonText(ButtonAt(view, "paihyang"), tr("loc_toparena_hall_7"));
  SetButtonText(ButtonAt(view, "jiangli"), tr("loc_toparena_hall_8"));
  SetButtonText(ButtonAt(view, "shangdian"), tr("loc_toparena_hall_6"));
  ShowButton(ButtonAt(view, "shang"), season_ != 1);
  ShowButton(ButtonAt(view, "xia"), season_ != shown_.own->periodId);
  UpdateHallRole();
}

void WindowTopPvpMain::UpdateHallRole() {
  for (int i = 0; i < kPedestals; ++i) {
    const Ref<Node> pedestal = root->At("hall/role" + ToText(i + 1));
    RemoveSpineFigure(pedestal);
    const bool isKnown = i < std::ssize(winners_) && winners_[i].player;
    pedestal->At("empty_anim")->setVisible(!isKnown);
    if (!isKnown) {
      pedestal->At("name_label")->setString(tr("loc_toparena_hall_10"));
      continue;
    }
    const PlayerSimpleRecord& player = *winners_[i].player;
    const std::string file = GetFigure(player.nation);
    AddSpineTexture(file + ".png");
    ShowSpineFigure(pedestal, file, "idle1")->setAnchorPoint({0.5, 0});
    pedestal->At("name_label")->setString(player.name);
  }
}

void WindowTopPvpMain::ChangeSeasonRole(int by) {
  const int season = std::clamp(season_ + by, 1, std::max(shown_.own->periodId, 1));
  if (season == season_) return;
  season_ = season;
  UpdateHall(false);
  AskHistory();
}

void WindowTopPvpMain::AskHistory() {
  RequestTopPvpRankHistory(
      shown_.actId, season_, GetZoneNumber(*shown_.own, hallZone_),
      WhileOpen([this, season = season_, zone = hallZone_](const ServerTiming& timing) {
        if (season != season_ || zone != hallZone_) return;  // he looks at something else now
        seasonTiming_ = timing;
        winners_ = gTopPvpData.rankHistory;
        if (IsInHall()) UpdateHall(false);
      }));
}

void WindowTopPvpMain::PickZone(int number) {
  const std::int64_t zone = GetPickedZone() = GetZoneId(*shown_.own, number);
  root->At(shown_.view + "/zone_label")->setString(GetZoneLabel(number));
  if (IsInHall()) return AskHistory();
  RequestTopPvpChangeArea(shown_.actId, zone, WhileOpen([this, zone](const Ref<TopArenaRecord>& record) {
                            if (zone != courseZone_) return;  // he looks at something else now
                            ShowRecord(record, zone);
                            UpdateClock(false);
                            if (shown_.tab == kCourse) UpdateUI();
                          }));
}

void WindowTopPvpMain::OpenTopEight() {
  const TopPvpRankParam param{
      .groupIndex = shown_.own->groupIndex,
      .ownZone = shown_.own->gid,
      .zone = hallZone_,
      .actId = shown_.actId,
      .stateSeason = season_};
  RequestTopPvpRank8(shown_.actId, season_, GetZoneNumber(*shown_.own, hallZone_),
                     WhileOpen([this, param](const std::vector<PlayerCardRecord>& players) {
                       const bool isWanted = IsInHall() && param.zone == hallZone_ && param.stateSeason == season_;
                       if (!isWanted) return;  // he looks at something else now
                       TopPvpRankParam shown = param;
                       shown.playerList = players;
                       OpenWindow(shown);
                     }));
}

void WindowTopPvpMain::OpenStore() {
  RequestShopList(
      WhileOpen([actId = shown_.actId] { OpenWindow(kTopPvpStoreWindow, TopPvpMainParam{.actId = actId}); }));
}
