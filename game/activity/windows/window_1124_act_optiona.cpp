/*
 * Turns an activity's reward pool into a flat list of rows: a title, rows of up to nine icons, a
 * second title, and one line of text with the chance of each reward. Opening the window filters
 * the pool, builds these rows once and refreshes the list, whose callbacks then read only the
 * built rows. Icons carry their place in the row as a tag, which a click turns back into the
 * reward it belongs to.
 */
#include "game/activity/windows/window_1124_act_optiona.h"

#include <array>
#include <cstdio>

#include "game/activity/config/config_events.h"
#include "game/activity/reward_choice.h"
#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/text_height.h"
#include "game/panels/reward_choice.h"
#include "game/player/config_models.h"
#include "host/config_table.h"

namespace {

constexpr auto kRow = "popup_activity_ss_unbox_word.ani";
constexpr int kSlots = 9;  // in a row of icons
constexpr int kHero = 1;   // the pool's type of a hero

struct PreviewRow {
  const char* kind;  // a form of the row's layout: "title", "prop2" or "word"
  int height;
  std::string text;
  std::vector<RewardChoiceEntry> rewards;
};

// Drops the optional rows except the chosen one. An empty optionId differs from every id, so
// without a choice no optional row is left. Chances are worked out after this, so dropped rows
// don't count in the total.
ConfigRows GetPool(const RewardPoolPreviewParam& param) {
  ConfigRows pool = GetActDesentCfgById(param.actId);
  std::erase_if(pool, [&](const auto& row) {
    return row->intValue("is_optional") == 1 && row->intValue("id") != param.optionId;
  });
  return pool;
}

bool IsHero(const ConfigRow& row) { return row.intValue("type") == kHero; }

RewardChoiceEntry GetEntry(const ConfigRow& row) {
  const std::int64_t id = row.intValue("reward_id");
  // Other rewards keep their id and count; a hero is named by its model and starting star, or star
  // 0 if it has no config row.
  if (!IsHero(row)) return {.rewardId = id, .rewardCount = row.intValue("reward_num")};
  const Ref<ConfigRow> hero = GetHeroCfgById(id);
  return {.optional = "hero", .heroModelId = id, .star = hero ? hero->int32Value("init_star") : 0};
}

// The chance is the row's share of the total weight: 5 of 200 gives 2.50%. A total of 0 gives
// 0.00% instead of a division by zero.
std::string DescribeChance(const ConfigRow& row, double totalWeight) {
  const std::int64_t id = row.intValue("reward_id");
  std::array<char, 32> chance{};
  std::snprintf(
      chance.data(), chance.size(), "%.2f%%", totalWeight > 0 ? row.doubleValue("show_weight") / totalWeight * 100 : 0);
  return (IsHero(row) ? Local::GetCommanderName(id) + " x1"
                      : Local::GetItemName(id) + " x" + row.strValue("reward_num")) +
         "  :    {C=#419305}" + chance.data();
}

class WindowActOptionaTipsLayer : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_activity_ss_unbox.ani");
    root->setSkin("preview");
    root->At("title/title_label")->setString("");
    root->At("time_label")->setString("");
    for (const char* mark : {"tag_anim1", "tag_anim2"}) root->At(mark)->setVisible(false);
    // A row's kind is its height in numbers, so the height callback can return the kind unchanged.
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(rows_); },
         .file = kRow,
         .height = [](int height) { return height; },
         .kind = [this](int index) { return rows_[index].height; },
         .show = [this](int index, const Ref<Node>& row) { ShowPreviewRow(rows_[index], row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               const auto& rewards = rows_[index].rewards;
               const int slot = button->getTag();
               // Tags count from 1; one that matches no reward of this row is ignored.
               if (slot < 1 || slot > Count(rewards)) return;
               ShowRewardChoiceTip(button, rewards[slot - 1]);
             }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    BuildRows(GetPool(*ReadParam<RewardPoolPreviewParam>(param)));
    list_->refresh(true);
  }

 private:
  void BuildRows(const ConfigRows& pool) {
    constexpr int kTitleHeight = 30, kIconsHeight = 60;
    rows_ = {{"title", kTitleHeight, tr("loc_activity_reward_show_title_ss"), {}}};
    double totalWeight = 0;
    for (int i = 0; i < Count(pool); ++i) {
      // A new row starts at 0, 9, 18 and so on, so 20 rewards fill rows of 9, 9 and 2. As index 0
      // starts one too, back() is never the title here.
      if (i % kSlots == 0) rows_.push_back({"prop2", kIconsHeight, "", {}});
      rows_.back().rewards.push_back(GetEntry(*pool[i]));
      totalWeight += pool[i]->doubleValue("show_weight");
    }
    rows_.push_back({"title", kTitleHeight, tr("loc_activity_weight_show_title_ss"), {}});
    // A spare node in the form of a text row, used only to measure how high each text will be.
    const Ref<Node> measure = Node::createNodeFromFile(kRow);
    measure->playAnimation("word");
    // A second pass, because a chance needs the weight of the whole pool.
    for (const auto& row : pool) {
      const std::string text = DescribeChance(*row, totalWeight);
      rows_.push_back({"word", GetTextRowHeight(measure->At("desc_label"), text), text, {}});
    }
  }

  // Rows of the same height share items, whatever their kind.
  static void ShowPreviewRow(const PreviewRow& data, const Ref<Node>& row) {
    row->playAnimation(data.kind);
    row->At("desc_label")->setString(data.text);
    // Items are reused, so unused slots have to be hidden again: a text row hides all nine.
    for (int i = 0; i < kSlots; ++i) {
      const Ref<Node> slot = row->At("item" + ToText(i + 1));
      slot->setVisible(i < Count(data.rewards));
      if (!slot->isVisible()) continue;
      ShowRewardChoice(slot, data.rewards[i]);
      // The tag goes on after the reward is shown, on the buttons of both forms, and is the slot's
      // number from 1 as the click handler expects.
      for (const char* type : {"prop", "hero"}) {
        for (const auto& button : FindButtons(slot, type)) button->setTag(i + 1);
      }
    }
  }

  std::vector<PreviewRow> rows_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowActOptionaTipsLayer> kActOptionaTipsLayer(RewardPoolPreviewParam::kWindow);

}  // namespace
