// What a trial's stars bring: claimed one by one or all at once.
#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/expedition/data_expedition.h"
#include "game/expedition/windows/window_481_expedition_chapter.h"
#include "game/panels/reward_strip.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// Rows are read from the table with each opening, but their states are worked out again after each
// successful claim. The list finds rows by their index in rows_, so a change of their order has to
// be followed by a refresh, as in UpdateUI.
class WindowExpeditionStarReward : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("expedition_popup_reward_preview.ani", Size{460, 326});
    root->At("title/title_label")->setString(tr("loc_expedition_reward_show"));
    root->At("claim_all_btn/btn_label")->setString(tr("loc_claim_all"));
    root->OnClick(GoBackOn("guanbi"));
    root->At("claim_all_btn")->OnClick([this](const Ref<Node>&) { ClaimAll(); });
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(rows_); },
         .file = "expedition_popup_reward_preview_res.ani",
         .heights = {72},
         .show = [this](int i, const Ref<Node>& cell) { ShowRow(rows_[i], cell); },
         .click = [this](int i, const Ref<Node>&) { OnButton(rows_[i]); }});
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    type_ = ReadParam<ExpeditionTrialParam>(param)->expeditionType;
    rows_.clear();
    for (const auto& config : TD.getTable("ct_expedition_star_reward").rowsInt("type", type_)) {
      Row row{.star = config->intValue("star")};
      // Items and resources stand in separate columns but go into one strip, items first. An entry
      // without an ID is dropped, and one without a count gets 0.
      for (const char* rewards : {"item_reward", "res_reward"}) {
        for (const ItemCount& reward : config->Parsed(rewards, SplitItemRewards)) {
          if (reward.id) row.rewards.push_back({.rewardId = *reward.id, .rewardCount = reward.count.value_or(0)});
        }
      }
      rows_.push_back(std::move(row));
    }
    UpdateUI();
    root->playAnimation("Push");
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_expedition_receive_star_reward_success) UpdateUI();
    return true;
  }

 private:
  // The numbers matter twice: UpdateUI sorts by them, highest first, and ShowRow uses them, less
  // kClaimed, as an index into its looks. A new state has to suit both.
  enum State { kClaimed = 1, kNotReached = 2, kClaimable = 3 };
  struct Row {
    std::int64_t star = 0;  // that it asks for
    std::vector<RewardEntry> rewards;
    State state = kNotReached;
  };

  // Claimed is tested first, because the stars still reach the threshold after the claim and the
  // reward would otherwise look claimable again.
  State GetState(std::int64_t star) const {
    if (GetExpeditiontStarRewardIsClaimed(type_, star)) return kClaimed;
    return GetExpeditiontStarNumByType(type_) >= star ? kClaimable : kNotReached;
  }

  void UpdateUI() {
    for (Row& row : rows_) row.state = GetState(row.star);
    // Claimable rows come first, then those not reached, then the claimed ones, each group by
    // rising stars. With 12 stars and the reward at 5 claimed, rewards at 5, 10, 15 and 20 get the
    // keys (-1, 5), (-3, 10), (-2, 15) and (-2, 20), which gives the order 10, 15, 20, 5.
    std::ranges::stable_sort(rows_, {}, [](const Row& row) { return std::pair(-row.state, row.star); });
    list_->refresh(true);
  }

  void ShowRow(const Row& row, const Ref<Node>& cell) {
    struct Look {
      const char *skin, *label;
    };
    // In the order of State, starting with kClaimed.
    static constexpr Look kLooks[] = {
        {"receive", "loc_growth_fund_state_already_get"},
        {"unlocked", "loc_task_button_goto"},
        {"ordinary", "loc_growth_fund_dimond_back"}};
    const Look& look = kLooks[row.state - kClaimed];
    cell->setSkin(look.skin);
    // The colour tag turns the count green as soon as the stars suffice, also for rewards already
    // claimed.
    cell->At("title_label")
        ->setString(tr("loc_expedition_star_total", {row.star}) + (row.state == kNotReached ? "" : "{C=#2f8e10}") +
                    "(" + ToText(GetExpeditiontStarNumByType(type_)) + "/" + ToText(row.star) + ")");
    const Ref<Node> button = cell->At("claim_btn");
    cell->At(row.state == kClaimed ? "claimed_label" : "claim_btn/btn_label")->setString(tr(look.label));
    if (row.state == kClaimable) {
      button->playLoop("effect");
    } else {
      button->playAnimation("effect", 0, true);
    }
    ShowRewardStrip(
        cell->At("slider"), {.rewards = row.rewards, .file = "btn_package_prop_single.ani", .icon = "", .width = 50});
  }

  // A claimed row ignores the tap.
  void OnButton(const Row& row) {
    if (row.state == kClaimable) Claim(row.star);
    if (row.state == kNotReached) GoBack();  // to the levels that bring the stars
  }

  void ClaimAll() {
    // The request takes a star threshold; 0 stands for all rewards at once.
    constexpr std::int64_t kAll = 0;
    if (std::ranges::count(rows_, kClaimable, &Row::state) > 0) return Claim(kAll);
    WarnKey("loc_claim_all_no_reward_tips");
  }

  // The reply only shows what was won, and nothing if the award is empty. The rows change through
  // the success event in OnDoEvent. The callback holds nothing of this window, so it doesn't
  // matter if the window has closed by then.
  void Claim(std::int64_t star) {
    RequestExpeditionStarReward(type_, star, [](const Ref<Award>& award) {
      if (award->HasGoods()) ShowReward(award);
    });
  }

  int type_ = 0;  // of ExpeditionType
  std::vector<Row> rows_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowExpeditionStarReward> kExpeditionStarReward(kExpeditionStarRewardWindow);

}  // namespace
