// The energy for attacks on the shared maps: how much there is, when it will be full, and the items that add more.
#include <algorithm>

#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/icons/cost_text.h"
#include "game/icons/item_icon.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_requests.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// The position in this list is the slot on the window: slot 1 is prop_anim1 and buy_anim1 and uses
// entry 0. Another item therefore needs another pair of numbered nodes in the layout.
constexpr std::int64_t kEnergyItems[] = {180150001, 180150002, 180150003};

// Until all of it has come back, in seconds.
std::int64_t GetTimeToFull(const SLGEnergy& energy) {
  // Seconds for one point to come back.
  constexpr std::int64_t kPerPoint = 60;
  const std::int64_t now = ServerSeconds(), next = energy.recoverAt / 1000;
  // The next point comes at recoverAt, which is in milliseconds, and every point after it takes a
  // full minute. With 97 of 100 and the next point due in 20 seconds, that is 2 * 60 + 20 = 140
  // seconds. A recoverAt in the past counts as 0. Call this only while the energy is below its
  // maximum, since the first term turns negative otherwise.
  return (std::int64_t{energy.maxValue} - energy.value - 1) * kPerPoint + std::max<std::int64_t>(next - now, 0);
}

class WindowSLGPowerBuy : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("slg_popup_buy_brawn.ani", Size{288, 200});
    root->At("title/title_label")->setString(tr("loc_slg_energy_desc_3"));
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      const int slot = GetButtonNumber(*button);
      if (type == "guanbi") GoBack();
      // Buttons without a slot number, such as the one that closes the window, end here, so the
      // index below stays within the list.
      if (slot < 1 || slot > std::ssize(kEnergyItems)) return;
      const std::int64_t itemId = kEnergyItems[slot - 1];
      if (type == "daoju") ShowItemTips(root->At("prop_anim" + ToText(slot)), itemId, GetItemNum(itemId));
      if (type == "buy") UseEnergyItem(itemId);
    });
    // Redraws the progress between events too, so that the time to full counts down while the
    // window is open.
    callbackOnUpdate = [this](double) { UpdateEnergyProgress(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    UpdateUI();
  }

  // The button shows whether a tap spends an item or diamonds, depending on the bag.
  bool OnDoEvent(const Event& event) override {
    const int change = event.GetEvent();
    const bool isEnergy = change == EVENT_TYPE::e_event_type_slg_update_energy;
    if (isEnergy || change == EVENT_TYPE::e_event_type_items_updated) UpdateUI();
    return true;
  }

 private:
  void UpdateUI() {
    UpdateEnergyProgress();
    for (int slot = 1; slot <= std::ssize(kEnergyItems); ++slot) ShowItem(slot);
  }

  void UpdateEnergyProgress() {
    constexpr double kWidth = 232;
    const SLGEnergy energy = gSLGData.energyData.value_or(SLGEnergy());
    // The value can be above the maximum. With 120 of 100 the energy counts as full, the share is
    // clamped to 1, and the label still reads 120/100.
    const bool isFull = energy.value >= energy.maxValue;
    root->At("desc_label")
        ->setString(!gSLGData.energyData ? ""
                    : isFull             ? tr("loc_slg_energy_desc_5")
                             : tr("loc_slg_energy_desc_4", {timeutils::FormatTimePeriod2(GetTimeToFull(energy))}));
    // The factor 1.0 makes this a floating-point division: 30 of 100 gives 0.3, not 0. A maximum
    // of 0 gives an empty bar instead of a division by zero.
    const double share = energy.maxValue > 0 ? std::clamp(1.0 * energy.value / energy.maxValue, 0.0, 1.0) : 0;
    ShowBar(root->At("progress_bar"), kWidth, share);
    root->At("number_label")->setString(ToText(energy.value) + "/" + ToText(energy.maxValue));
  }

  void ShowItem(int slot) {
    const std::int64_t itemId = kEnergyItems[slot - 1], owned = GetItemNum(itemId);
    const Ref<ConfigRow> row = GetItemById(itemId);
    UpdateItemIcon(root->At("prop_anim" + ToText(slot)), {.row = row, .count = owned}, false, "reward");
    const Ref<Node> button = root->At("buy_anim" + ToText(slot));
    button->setSkin(owned > 0 ? "green0" : "yellow0");
    // An item without a config row is shown with a price of 0.
    SetButtonText(
        ButtonAt(button, "buy"), owned > 0 ? tr("loc_bag_use") : GetPriceText(row ? row->intValue("item_price") : 0));
  }

  static std::string GetPriceText(std::int64_t price) {
    const bool isEnough = GetPlayerResource(RESOURCE_CODE::DIAMOND) >= static_cast<double>(price);
    return "{T=" + GetResourcesIconPathByIdx(RESOURCE_CODE::DIAMOND) + "}" +
           (isEnough ? "{C=#FFFFFF} " : "{C=#FF6D5A} ") + ToText(price);
  }

  // Uses one item at a time. The last argument is true when the bag holds none, which is the case
  // in which ShowItem puts a price on the button.
  void UseEnergyItem(std::int64_t itemId) { RequestSLGBuyEnergy(itemId, 1, {}, GetItemNum(itemId) <= 0); }
};

const RegisterWindow<WindowSLGPowerBuy> kPowerBuy(kBuyEnergyWindow);

}  // namespace
