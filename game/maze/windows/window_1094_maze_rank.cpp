// The ranking of the maze (1094), and the rewards for its places (1095).
#include <algorithm>

#include "game/activity/config/config_activity_model.h"
#include "game/common/controls/list.h"
#include "game/common/controls/tabs.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/common/timeutils.h"
#include "game/corps/alliance_records.h"
#include "game/corps/data_corps.h"
#include "game/maze/data_maze.h"
#include "game/maze/windows/window_1092_maze_log.h"
#include "game/panels/rank_rewards.h"
#include "game/panels/rank_rows.h"
#include "game/player/player_icons.h"
#include "game/rank/data_rank.h"

namespace {

// The board's tab number is also passed on as rankType and used as the key into rankData, so the
// three must keep the same numbering.
constexpr int kZone = 1;

void PostBack() { PostEvent(EVENT_TYPE::e_event_type_lua_view_goback); }

// ---- The ranking ----

void UpdateRankItem(const RankRow& data, const Ref<Node>& row) {
  // Draws the list's rows and the player's own row alike. The own row may be a default RankRow, so
  // a missing player or alliance has to end in empty texts.
  row->setSkin("corps");
  ShowRankBadge(row->At("rank_anim"), data.rank);
  row->At("name_label")->setString(data.player ? data.player->name : "");
  UpdateAllianceIconAndName(row->At("alliance_anim"), row->At("corps_name_label"), data.alliance);
  row->At("member_label")
      ->setString(data.alliance ? ToText(data.alliance->allyCount) + "/" + ToText(data.alliance->allyCapacity) : "");
  // The score carries one of two things. Up to kHighestMazeLevel it is a level; above that it is a
  // time in milliseconds. If the limit were 100, a score of 12 would show level 12, and 5400000
  // would be formatted as 5400 seconds.
  row->At("integral_label")
      ->setString(data.score > kHighestMazeLevel
                      ? tr("loc_maze_ranking_time") + timeutils::FormatTimePeriod2(data.score / 1000)
                      : tr("loc_maze_level", {data.score}));
}

// Shows the ranking in two tabs from the replies held in gDataMaze.rankData. The board asks for
// counts, fetching and drawing through the callbacks given in InitUI, while rows_ holds the sorted
// rows of the tab counted last.
class WindowMazeRank : public WindowBase {
 public:
  void InitUI() override {
    InitModal("ranking_list_popup_common1.ani");
    root->At("self_anim")->changeFile("ranking_list_popup_common1_res.ani");
    ShowTabs(root, "tab", {tr("loc_rank_server"), tr("loc_rank_world")}, kZone);
    SetButtonText(ButtonAt(root, "jiangli"), tr("loc_rank_reward"));
    root->At("empty_label")->setString("");
    board_.Install(
        root->At("slider"),
        {.showTab = [this](int tab,
                           bool isSelected) { FaceAt(root, "tab", tab)->setSkin(isSelected ? "select" : "ordinary"); },
         .count =
             [this](int tab) {
               // No number, as opposed to zero, marks rows that have yet to be requested. The
               // zone's tab gives a number at once from what is held, and so does the other tab
               // after its request, even if nothing came.
               if (tab != kZone && !isFetched_) return std::optional<int>();
               // Counting also fills rows_, which show, click and showOwn then read, so it has to
               // run before them for the same tab.
               rows_ = GetRows(tab);
               return std::optional<int>(Count(rows_));
             },
         .fetch =
             [this](int, std::function<void()> done) {
               isFetched_ = true;  // once an opening, whatever comes of it
               RequestMazeRank(false, WhileOpen(std::move(done)));
             },
         .file = "ranking_list_popup_common1_res.ani",
         .show = [this](int, int i, const Ref<Node>& row) { UpdateRankItem(*rows_[i], row); },
         .click = [this](int, int i, const Ref<Node>&) { OpenAlliance(*rows_[i]); },
         .showOwn = [this](int tab) { ShowOwn(tab); }});
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "tab") board_.Select(GetButtonNumber(*button));
      if (type == "jiangli") {
        // A player without a row of their own passes rank 0, which the reward window takes as no
        // rank.
        const auto self = GetSelf(board_.GetTab());
        OpenWindow(MazeRankRewardParam{board_.GetTab(), self ? self->rank : 0});
      }
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // This has to come before the board opens, since the count reads it; a flag left from the last
    // visit would keep the world's ranking from being requested again.
    isFetched_ = false;
    board_.Open(kZone);
  }

  void GoBack() override {
    // Posting from the override rather than from the button covers each way of closing that goes
    // through GoBack.
    WindowBase::GoBack();
    PostBack();
  }

 private:
  static Ref<RankReply> GetRank(int tab) { return FindRecord(gDataMaze.rankData, tab); }
  static Ref<RankRow> GetSelf(int tab) {
    const auto rank = GetRank(tab);
    return rank ? rank->self : Ref<RankRow>();
  }
  static RankRows GetRows(int tab) {
    const auto rank = GetRank(tab);
    // The sort works on a copy of the list, so the order in the held reply stays as it came. Rows
    // of equal rank keep their order.
    RankRows rows = rank ? rank->rank : RankRows();
    std::ranges::stable_sort(rows, {}, [](const Ref<RankRow>& row) { return row->rank; });
    return rows;
  }

  void ShowOwn(int tab) {
    // The skin depends on the list and not on the own row, so a player without a rank still sees
    // the others.
    root->setSkin(rows_.empty() ? "empty" : "ordinary");
    const auto self = GetSelf(tab);
    UpdateRankItem(self ? *self : RankRow(), root->At("self_anim"));
  }

  void OpenAlliance(const RankRow& row) {
    // Rows without an alliance, or with an id of 0 or less, ignore the tap instead of asking the
    // server.
    if (!row.alliance || row.alliance->alliId <= 0) return;
    RequestCorpsInfo(row.alliance->alliId, WhileOpen(OpenCorpsInfo));
  }

  RankBoard board_;
  RankRows rows_;           // as last shown, by their ranks
  bool isFetched_ = false;  // the world's ranking
};

// ---- Its rewards ----

class WindowMazeRankReward : public WindowBase {
 public:
  void InitUI() override { rewards_.Install(*this, 46); }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<MazeRankRewardParam>(param);
    const auto own = GetMazeRankCfg(opened->rankType, opened->ownRank);
    // A rank that no configured row covers is passed on as 0, so the popup treats it like having
    // no rank.
    RankRewards rewards{.ownRank = own ? opened->ownRank : 0, .ownRewards = GetRewardListByCfg(own)};
    for (const auto& band : GetMazeRankCfgs(opened->rankType)) rewards.tiers.push_back(DescribeRankTier(band));
    rewards_.Show(std::move(rewards));
  }

  void GoBack() override {
    WindowBase::GoBack();
    PostBack();
  }

 private:
  RankRewardPopup rewards_;
};

const RegisterWindow<WindowMazeRank> kMazeRank(kMazeRankWindow);
const RegisterWindow<WindowMazeRankReward> kMazeRankReward(MazeRankRewardParam::kWindow);

}  // namespace
