// The ranking of the maze (1094), and what its places win (1095).
#include <algorithm>

#include "game/activity/config/config_activity_model.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/corps/alliance_records.h"
#include "game/corps/data_corps.h"
#include "game/corps/windows/window_707_corps_info.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "game/maze/windows/window_1092_maze_log.h"
#include "game/panels/rank_rows.h"
#include "game/player/player_icons.h"
#include "game/rank/data_rank.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"

namespace {

constexpr int kZone = 1;

void PostBack() { EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_type_lua_view_goback); }

// ---- The ranking ----

void UpdateRankItem(const RankRow& data, const Ref<Node>& row) {
  constexpr std::int64_t kHighestLevel = 1000;  // what lies above is the time that the whole maze took, in ms
  row->setSkin("corps");
  ShowRankBadge(row->At("rank_anim"), data.rank);
  row->At("name_label")->setString(data.player ? data.player->name : "");
  UpdateAllianceIconAndName(row->At("alliance_anim"), row->At("alliance_label"), data.alliance);
  row->At("member_label")
      ->setString(data.alliance ? ToText(data.alliance->allyCount) + "/" + ToText(data.alliance->allyCapacity) : "");
  row->At("score_label")
      ->setString(data.score > kHighestLevel
                      ? tr("loc_maze_ranking_time") + timeutils::FormatTimePeriod2(data.score / 1000)
                      : tr("loc_maze_level", {data.score}));
}

class WindowMazeRank : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("ranking_list_popup_common1.ani");
    root->At("tab_anim1/tab_label")->setString(tr("loc_rank_server"));
    root->At("tab_anim2/tab_label")->setString(tr("loc_rank_world"));
    root->At("reward_anim/btn_label")->setString(tr("loc_rank_reward"));
    root->At("empty_label")->setString("");
    board_.Install(root->At("slider"),
                   {.showTab =
                        [this](int tab, bool isSelected) {
                          root->At("tab_anim" + ToText(tab))->setSkin(isSelected ? "select" : "ordinary");
                        },
                    .count =
                        [this](int tab) {
                          return tab == kZone || hasWorld_ ? std::optional<int>(Count(GetRows(tab))) : std::nullopt;
                        },
                    .fetch =
                        [this](int, std::function<void()> done) {
                          if (std::exchange(isFetching_, true)) return;  // once an opening
                          RequestMazeRank(false, WhileOpen([this, done = std::move(done)] {
                                            hasWorld_ = true;
                                            done();
                                          }));
                        },
                    .file = "ranking_list_popup_common1_res.ani",
                    .show = [](int tab, int i, const Ref<Node>& row) { UpdateRankItem(*GetRows(tab)[i], row); },
                    .click = [this](int tab, int i, const Ref<Node>&) { OpenAlliance(*GetRows(tab)[i]); },
                    .showOwn = [this](int tab) { ShowOwn(tab); }});
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "tab") board_.Select(GetButtonNumber(*button));
      if (type == "jiangli") {
        const auto self = GetSelf(board_.GetTab());
        ::OpenWindow(1095, MazeRankRewardParam{board_.GetTab(), self ? self->rank : 0});
      }
    });
  }

  int OnGetWindowType() const override { return 1094; }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    hasWorld_ = isFetching_ = false;
    board_.Open(kZone);
  }

  void GoBack() override {
    WindowBase::GoBack();
    PostBack();
  }

 private:
  static Ref<RankReply> GetRank(int tab) {
    const auto found = gDataMaze.rankData.find(tab);
    return found == gDataMaze.rankData.end() ? Ref<RankReply>() : found->second;
  }
  static Ref<RankRow> GetSelf(int tab) {
    const auto rank = GetRank(tab);
    return rank ? rank->self : Ref<RankRow>();
  }
  static RankRows GetRows(int tab) {
    const auto rank = GetRank(tab);
    RankRows rows = rank ? rank->rank : RankRows();
    std::ranges::stable_sort(rows, {}, [](const Ref<RankRow>& row) { return row->rank; });
    return rows;
  }

  void ShowOwn(int tab) {
    root->setSkin(GetRows(tab).empty() ? "empty" : "ordinary");
    const auto self = GetSelf(tab);
    UpdateRankItem(self ? *self : RankRow(), root->At("self_anim"));
  }

  void OpenAlliance(const RankRow& row) {
    if (!row.alliance || row.alliance->alliId <= 0) return;
    RequestCorpsInfo(row.alliance->alliId, WhileOpen([](const Ref<AllianceRecord>& alliance) {
                       ::OpenWindow(707, AllianceInfoParam{alliance});
                     }));
  }

  RankBoard board_;
  bool hasWorld_ = false, isFetching_ = false;
};

// ---- Its rewards ----

// The last reward comes first, and of more than six the last six show.
constexpr int kSlots = 6;

void ShowRewards(const Ref<Node>& area, const std::vector<RewardEntry>& rewards) {
  for (int slot = 1; slot <= kSlots; ++slot) {
    const Ref<Node> icon = area->At("item" + ToText(slot));
    icon->setVisible(slot <= Count(rewards));
    if (icon->isVisible()) UpdateRewardIcon(icon, rewards[rewards.size() - static_cast<std::size_t>(slot)]);
  }
}

void ShowTip(const Ref<Node>& button, const std::vector<RewardEntry>& rewards) {
  const int slot = GetButtonNumber(*button);
  if (slot >= 1 && slot <= std::min(kSlots, Count(rewards)))
    ShowRewardItemView(button, rewards[rewards.size() - static_cast<std::size_t>(slot)]);
}

class WindowMazeRankReward : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("ranking_list_popup_common1_reward_show.ani");
    root->At("title/title_label")->setString(tr("loc_rank_reward"));
    root->At("tips_label")->setString("");
    for (const char* tab : {"tab_anim1", "tab_anim2"}) root->At(tab)->setVisible(false);
    list_ = CreateList(root->At("slider"), {.count = [this] { return Count(bands_); },
                                            .file = "ranking_list_popup_common1_reward_show_res.ani",
                                            .heights = {46},
                                            .show = [this](int i, const Ref<Node>& row) { ShowBand(bands_[i], row); },
                                            .click =
                                                [this](int i, const Ref<Node>& button) {
                                                  if (button->buttonType() == "item")
                                                    ShowTip(button, GetRewardListByCfg(bands_[i]));
                                                }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "daoju") ShowTip(button, own_);
    });
  }

  int OnGetWindowType() const override { return 1095; }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<MazeRankRewardParam>(param);
    UpdateSelfRank(*opened);
    bands_ = GetMazeRankCfgs(opened->rankType);
    list_->refresh(true);
  }

  void GoBack() override {
    WindowBase::GoBack();
    PostBack();
  }

 private:
  void UpdateSelfRank(const MazeRankRewardParam& opened) {
    const auto band = GetMazeRankCfg(opened.rankType, opened.ownRank);
    own_ = band ? GetRewardListByCfg(band) : std::vector<RewardEntry>();
    const std::string rank = band ? ToText(opened.ownRank) : tr("loc_commander_battle_no_rank");
    root->At("rank_label")->setString(tr("loc_commander_battle_my_rank", {rank}));
    root->At("reward_label")
        ->setString(tr(band ? "loc_commander_battle_reward_preview" : "loc_activity_loop_no_rank_reward"));
    root->At("prop_anim")->setSkin("prop_" + ToText(Count(own_)));
    ShowRewards(root->At("prop_anim"), own_);
  }

  static void ShowBand(const Ref<ConfigRow>& band, const Ref<Node>& row) {
    static constexpr const char* kSkins[] = {"first", "second", "third"};
    const auto places = split(band->strValue("rank"), ",");
    const auto first = static_cast<std::int64_t>(places.empty() ? 0 : ToNumber(places[0]).value_or(0));
    row->setSkin(first >= 1 && first <= 3 ? kSkins[first - 1] : "other");
    row->At("rank_label")->setString(places.size() > 1 ? places[0] + "~" + places[1] : band->strValue("rank"));
    ShowRewards(row, GetRewardListByCfg(band));
  }

  std::vector<RewardEntry> own_;
  std::vector<Ref<ConfigRow>> bands_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowMazeRank> kMazeRank(1094);
const RegisterWindow<WindowMazeRankReward> kMazeRankReward(1095);

}  // namespace
