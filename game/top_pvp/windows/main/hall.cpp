/*
 * Shows the winners of one season in one zone on their pedestals, and opens the top eight and the
 * store. A choice changes season_ or zone_ at once, but winners_ and seasonTiming_ change only
 * through TakeHistory, so the earlier winners stay until the answer comes. Answers about winners
 * are checked against the present choice and dropped if it has moved on.
 */
#include "game/top_pvp/windows/main/hall.h"

#include <algorithm>

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/spine_figure.h"
#include "game/common/timeutils.h"
#include "game/player/config_models.h"
#include "game/shop/data_shop.h"
#include "game/top_pvp/windows/top_pvp_views.h"
#include "game/top_pvp/windows/window_1220_top_pvp_main.h"
#include "game/top_pvp/windows/window_1224_top_pvp_rank.h"
#include "host/ui/widgets.h"
#include "host/ui/window.h"

namespace {

constexpr int kPedestals = 3;

std::string GetFigure(int nation) {
  // Nations without a figure of their own get the usa one. For "me" the result is
  // spine_chiefcommander_arab/spine_chiefcommander_arab, to which the caller adds the file ending.
  std::string name = GetNationName(nation);
  if (name == "me") name = "arab";
  const bool hasFigure = name == "deu" || name == "jap" || name == "sov" || name == "arab";
  const std::string figure = "spine_chiefcommander_" + (hasFigure ? name : "usa");
  return figure + "/" + figure;
}

}  // namespace

void TopPvpHall::TakeHistory(const ServerTiming& season) {
  seasonTiming_ = season;
  // The winners are taken from shared data, so this must run while that data still belongs to the
  // answer whose timing is passed in.
  winners_ = gTopPvpData.rankHistory;
}

bool TopPvpHall::SelectOwn() {
  const std::pair before(season_, zone_);
  season_ = shown_.own->periodId;
  zone_ = shown_.own->gid;
  return before != std::pair(season_, zone_);
}

void TopPvpHall::PickZone(std::int64_t zone) {
  zone_ = zone;
  AskHistory();
}

void TopPvpHall::UpdateHall(bool isFirst) {
  showView_(isFirst);
  const Ref<Node> view = window_.root->At("hall");
  // The start comes in milliseconds and is divided down; EndSecond is used as it is.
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

void TopPvpHall::UpdateHallRole() {
  for (int i = 0; i < kPedestals; ++i) {
    const Ref<Node> pedestal = window_.root->At("hall/role" + ToText(i + 1));
    // The pedestals are drawn again and again, so the former figure has to go first, also where
    // the place is now empty.
    RemoveSpineFigure(pedestal);
    // With two winners the third pedestal fails the first test, which also guards the index; an
    // entry without a player counts as empty too.
    const bool isKnown = i < std::ssize(winners_) && winners_[i].player;
    pedestal->At("empty_anim")->setVisible(!isKnown);
    if (!isKnown) {
      pedestal->At("name_label")->setString(tr("loc_toparena_hall_10"));
      continue;
    }
    const PlayerSimpleRecord& player = *winners_[i].player;
    const std::string file = GetFigure(player.nation);
    window_.AddSpineTexture(file + ".png");
    ShowSpineFigure(pedestal, file, "idle1")->setAnchorPoint({0.5, 0});
    pedestal->At("name_label")->setString(player.name);
  }
}

void TopPvpHall::ChangeSeasonRole(int by) {
  // In period 5 a step forward from season 5 gives 5 again and ends here without a request. The
  // inner std::max keeps the bounds in order for a period below 1.
  const int season = std::clamp(season_ + by, 1, std::max(shown_.own->periodId, 1));
  if (season == season_) return;
  season_ = season;
  UpdateHall(false);
  AskHistory();
}

void TopPvpHall::AskHistory() {
  RequestTopPvpRankHistory(
      shown_.actId, season_, GetZoneNumber(*shown_.own, zone_),
      window_.WhileOpen([this, season = season_, zone = zone_](const ServerTiming& timing) {
        // If he goes from season 5 to 4 and on to 3, the answer for 4 finds 3 in season_ and is
        // dropped.
        if (season != season_ || zone != zone_) return;  // he looks at something else now
        TakeHistory(timing);
        if (shown_.IsInHall()) UpdateHall(false);
      }));
}

void TopPvpHall::OpenTopEight() {
  const TopPvpRankParam param{
      .groupIndex = shown_.own->groupIndex,
      .ownZone = shown_.own->gid,
      .zone = zone_,
      .actId = shown_.actId,
      .stateSeason = season_};
  RequestTopPvpRank8(shown_.actId, season_, GetZoneNumber(*shown_.own, zone_),
                     window_.WhileOpen([this, param](const std::vector<PlayerCardRecord>& players) {
                       const bool isWanted = shown_.IsInHall() && param.zone == zone_ && param.stateSeason == season_;
                       if (!isWanted) return;  // he looks at something else now
                       // The captured param is const inside the lambda, so the players go into a
                       // copy.
                       TopPvpRankParam shown = param;
                       shown.playerList = players;
                       OpenWindow(shown);
                     }));
}

void TopPvpHall::OpenStore() {
  RequestShopList(
      window_.WhileOpen([actId = shown_.actId] { OpenWindow(kTopPvpStoreWindow, TopPvpMainParam{.actId = actId}); }));
}
