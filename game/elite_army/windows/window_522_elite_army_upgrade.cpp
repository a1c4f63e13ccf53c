/*
 * Shows an elite army's next level with its price and carries out the upgrade. UpdateUI redraws
 * the whole window on opening, after an upgrade and when items change, and it reads the level anew
 * each time. The button starts EliteArmyUpgrade; if the price isn't covered at once, the payment's
 * resume events bring the control back through OnDoEvent for another try. At the highest level
 * there is no next row, so costs and upgrade fall away.
 */
#include <cmath>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/elite_army/data_elite_army.h"
#include "game/elite_army/windows/army_sheet.h"
#include "game/elite_army/windows/window_520_elite_army_list.h"
#include "game/elite_army/windows/window_521_elite_army_info.h"
#include "game/icons/attribute_sheet.h"
#include "game/icons/cost_text.h"
#include "game/items/price.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "host/config_table.h"
#include "host/data/player.h"

namespace {

constexpr char kTextFile[] = "army_specifics_popup_word.ani";

class WindowEliteArmyUpgrade : public ArmySheetWindow {
 public:
  void InitUI() override {
    InitSheet("popup_army_elite_upgrade.ani", {EliteArmyListParam::kWindow});
    // A row that nobody sees tells how high the text is.
    measure_ = Node::createNodeFromFile(kTextFile);
    measure_->setVisible(false);
    root->addChild(measure_);
    // The single row takes its height and text from descHeight_ and skillText_, so both must be
    // set before a refresh.
    desc_ = CreateList(
        root->At("slider"),
        {.count = [] { return 1; },
         .file = kTextFile,
         .height = [this](int) { return descHeight_; },
         .show = [this](int, const Ref<Node>& row) { row->At("specifics_label")->setString(skillText_); }});
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<EliteArmyWindowParam>(param);
    UpdateUI();
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      // The two events differ in the means of payment: after items the upgrade is tried again
      // without diamonds, after diamonds with them.
      case EVENT_TYPE::e_event_type_use_item_continue_elite_upgrade: EliteArmyUpgrade(false); break;
      case EVENT_TYPE::e_event_type_use_diamond_continue_elite_upgrade: EliteArmyUpgrade(true); break;
      case EVENT_TYPE::e_event_type_elite_army_upgrade_success:
      case EVENT_TYPE::e_event_type_items_updated: UpdateUI(); break;
    }
    return true;
  }

 private:
  void OnButton(const std::string& type) override {
    if (type == "shengji") EliteArmyUpgrade(false);
  }

  // What the next level costs; nothing at the highest.
  std::vector<ItemCount> GetCosts() const {
    const auto next = GetNextLevel();
    return next ? next->Parsed("cost_res", SplitItemRewards) : std::vector<ItemCount>();
  }
  int GetLevel() const { return GetEliteArmyLevel(param_.modelId); }
  // The level is looked up on each call, so after an upgrade this already gives the row beyond the
  // new level. An empty result means that the highest is reached, which GetCosts, UpdateUI and
  // EliteArmyUpgrade rely on.
  Ref<ConfigRow> GetNextLevel() const {
    return GetEntityDataModel(param_.modelId, DataPlayer.GetNationType(), GetLevel() + 1);
  }

  void UpdateUI() {
    const int level = GetLevel(), nation = DataPlayer.GetNationType();
    const bool hasNext = static_cast<bool>(GetNextLevel());
    ShowArmy(param_.modelId, level, "loc_hero_level");
    root->At("title/title_label")
        ->setString(hasNext ? tr("loc_diamond_upgrade_title", {GetArmyName(param_.modelId), level + 1})
                            : tr("loc_level_up_to_roof"));
    root->At("flag")->setSkin(GetNationName(nation));
    ShowInfoItems2(
        root->At("slider_info"),
        {.groupId = param_.modelId,
         .level = level,
         .playerNation = nation,
         .isUpgrade = true,
         .eliteArmyIsUnlock = param_.isUnlock},
        ENUM_SHEET_ID::SHEET_ID_CT_INFO);
    skillText_ = GetEliteSkillText(param_.modelId, level);
    const Ref<Node> text = measure_->At("specifics_label");
    // The hidden row has to hold the new text before it is measured, and the list is refreshed
    // after that. A height of 57.8 becomes 57.
    text->setString(skillText_);
    descHeight_ = std::floor(text->getContentSize().height);
    desc_->refresh();
    root->setSkin(hasNext ? "upgrade" : "max");
    if (!hasNext) return root->At("max_label")->setString(tr("loc_level_up_to_roof"));
    ShowCosts();
  }

  void ShowCosts() {
    constexpr std::uint32_t kShort = 0xff6d5aff, kEnough = 0x603f28ff;
    root->At("cost_label")->setString(tr("loc_elite_levelup_required"));
    SetButtonText(ButtonAt(root, "shengji"), tr("loc_hero_level_up"));
    const auto costs = GetCosts();
    const Ref<Node> block = root->At("cost_anim");
    // The skin is named after the number of costs: two costs select the skin 2 and fill res_anim1
    // and res_anim2. The layout needs a skin for each number that can occur.
    block->setSkin(ToText(costs.size()));
    for (int number = 0; const ItemCount& cost : costs) {
      const Ref<Node> entry = block->At("res_anim" + ToText(++number));
      const int resource = static_cast<int>(cost.id.value_or(0));
      const auto amount = static_cast<double>(cost.count.value_or(0));
      entry->setSkin(GetResourcesSkinName(resource));
      entry->At("number_label")->setString(ToText(amount));
      // Having exactly the amount is enough: 500 against a price of 500 shows the colour for
      // enough, 499 the one for short.
      entry->At("number_label")->setTextColor(GetPlayerResource(resource) >= amount ? kEnough : kShort);
    }
  }

  void EliteArmyUpgrade(bool useDiamond) {
    // A resume event may arrive when the highest level is already reached; nothing is then paid or
    // sent.
    if (!GetNextLevel()) return;
    Price price{.resume = {.useDiamond = EVENT_TYPE::e_event_type_use_diamond_continue_elite_upgrade,
                           .useItem = EVENT_TYPE::e_event_type_use_item_continue_elite_upgrade}};
    const auto payment = Cover(price.Add(GetCosts()), useDiamond);
    // Without a payment no request goes out. The callback holds its own reference to the payment,
    // so it outlives this method and is booked with the answer, not when the request is sent.
    if (payment) RequestEliteArmyUpgrade(param_.modelId, useDiamond, [payment] { payment->Book(); });
  }

  EliteArmyWindowParam param_;
  std::string skillText_;
  double descHeight_ = 0;
  Ref<GUIScrollSlider> desc_;
  Ref<Node> measure_;
};

const RegisterWindow<WindowEliteArmyUpgrade> kEliteUpgrade(kEliteArmyUpgradeWindow);

}  // namespace
