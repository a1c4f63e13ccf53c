// The ranking of the servers in the player's group of the hero arena. Each unfolds to those who gained the most for it.
#include <set>
#include <vector>

#include "game/arena/windows/arena_views.h"
#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/panels/rank_rows.h"

namespace {

constexpr int kContributors = 3;

class WindowHeroArenaAreaRank : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_war_zone_show_arena.ani", Size{462, 326});
    root->At("title/title_label")->setString(tr("loc_commander_battle_server_ranking"));
    // The kind of a row picks both its file and its height: a server is kind 0 and 30 high, its
    // contributors are kind 1 and 142 high. The two arrays must keep the same order.
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(rows_); },
         .files = {"popup_war_zone_show_res1_arena.ani", "popup_war_zone_show_res2_btn_arena.ani"},
         .heights = {30, 142},
         .kind = [this](int index) { return rows_[index].isArea ? 0 : 1; },
         .show =
             [this](int index, const Ref<Node>& node) {
               const Row& row = rows_[index];
               row.isArea ? ShowServer(row, node) : ShowContributors(row.areaData, node);
             },
         .click =
             [this](int index, const Ref<Node>& button) {
               // Folding goes by the id of the server and not by the index of the row, which
               // shifts as other servers unfold.
               if (button->buttonType() == "jiantou") Fold(rows_[index].areaData.serverId);
             }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "xinxi") {
        OpenWindow(RuleTextParam{.content = tr("loc_commander_battle_server_ranking_rules")});
      }
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Every opening starts with all servers folded, whatever was unfolded before.
    unfolded_.clear();
    Update(true);
  }

 private:
  // A folded server takes one row, an unfolded one two: its own, and below it a single row for up
  // to three contributors. The second repeats the rank and data of the first.
  struct Row {
    bool isArea = true;  // else one of its contributors
    int rank = 0;
    HeroArenaZone areaData;
  };

  // Builds the rows anew from the group. The rank counts servers and not rows: with A, B and C, of
  // which B is unfolded, C is the fourth row but keeps rank 3. The order of the servers is taken
  // as it comes.
  void Update(bool fromTop) {
    rows_.clear();
    int rank = 0;
    for (const HeroArenaZone& server : gHeroArenaData.groupInfo.server) {
      rows_.push_back({true, ++rank, server});
      if (unfolded_.contains(server.serverId)) rows_.push_back({false, rank, server});
    }
    list_->refresh(fromTop);
  }

  void Fold(std::int64_t server) {
    // erase returns how many ids it removed. 0 means that the server was folded, so it is unfolded
    // now; otherwise the erasing has already folded it. Others keep their state, so several can be
    // unfolded at once.
    if (unfolded_.erase(server) == 0) unfolded_.insert(server);
    // Passes false so that the list doesn't jump to the top under the player's finger.
    Update(false);
  }

  void ShowServer(const Row& row, const Ref<Node>& node) const {
    node->setSkin(GetRankSkin(row.rank));
    node->At("rank_label")->setString(ToText(row.rank));
    node->At("server_label")->setString(tr("loc_commander_battle_server2", {row.areaData.serverId}));
    node->At("integral_label")->setString(ToText(row.areaData.score));
    const Ref<Node> arrow = node->At("arrow_anim");
    // The arrow points up while the server is unfolded and down while it is folded.
    arrow->setSkin(unfolded_.contains(row.areaData.serverId) ? "triangle_upward_white3" : "triangle_pulldown_white3");
    arrow->playLoop("Push");
  }

  static void ShowContributors(const HeroArenaZone& server, const Ref<Node>& node) {
    node->At("title_label")->setString(tr("loc_commander_battle_top3_win_score"));
    for (int i = 1; i <= kContributors; ++i) {
      const Ref<Node> place = node->At("player_anim" + ToText(i));
      // With one contributor, place 1 is filled and places 2 and 3 show that nobody is there.
      const bool isTaken = i <= Count(server.contrib);
      place->setSkin(isTaken ? "ordinary" : "empty");
      place->At("empty_label")->setString(tr("loc_commander_battle_nobody"));
      if (isTaken) {
        ShowArenaPlayer(place, *server.contrib[i - 1], false);
      } else {
        // ShowArenaPlayer isn't called for an empty place, so the head and its red dot are cleared
        // by hand.
        place->At("player_head_anim")->setSkin("empty");
        place->At("player_head_anim/reddot")->setVisible(false);
      }
    }
  }

  std::vector<Row> rows_;
  std::set<std::int64_t> unfolded_;  // servers
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowHeroArenaAreaRank> kAreaRank(467);

}  // namespace
