/*
 * Shows how far a march has come and lets the player shorten it with two kinds of items, or with
 * diamonds where the bag has none. The march is looked up again whenever an event reports a
 * change, while the time left and the bar are worked out on each update from its walking data. The
 * buttons are redrawn when the bag changes and after each reply, and the set of offered items is
 * rebuilt with them. A tap checks that set and the last computed time before anything is sent.
 */
#include <algorithm>
#include <cmath>
#include <set>

#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/icons/cost_text.h"
#include "game/icons/item_icon.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/march_way.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/window_630_slg_march_retreat.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/platform.h"

namespace {

constexpr std::int64_t kItems[] = {180140005, 180140006};

// Speeds a march up, for items or for diamonds, and shows how far it has come.
class WindowSLGMarchSpeed : public WindowBase {
 public:
  void InitUI() override {
    InitModal("slg_confirm_window_speed_up_march.ani");
    root->At("title/title_label")->setString(tr("loc_march_speedup_title"));
    root->At("desc_label")->setString(tr("loc_march_speedup_desc"));
    root->At("time_label")->setString("");
    NumberButtons(root, "btn");
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      const int row = GetButtonNumber(*button);
      // Row 1 stands for kItems[0]; a number outside the list does nothing.
      if (button->buttonType() == "btn" && row >= 1 && row <= std::ssize(kItems)) SpeedUp(kItems[row - 1]);
    });
    callbackOnUpdate = [this](double) { OnUpdate(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    march_ = ReadParam<SLGSelectMarchParam>(param)->selectMarch;
    if (!march_) return GoBack();
    totalDis_ = GetMarchLength(*march_);
    // The bar only grows while the window is open, so the progress of an earlier march has to be
    // cleared here.
    covered_ = 0;
    UpdateSpeedItems();
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_slg_update_march:
      case EVENT_TYPE::e_event_type_slg_own_marches_update:
      case EVENT_TYPE::e_event_type_slg_update_hud_team_state: UpdateMarch(); break;
      case EVENT_TYPE::e_event_type_slg_remove_march:
        // A removal may concern any march, so the window closes only if its own is in the list.
        if (march_ && Holds(gSLGData.marchRemoved, march_->id)) GoBack();
        break;
      case EVENT_TYPE::e_event_type_items_updated: UpdateSpeedItems(); break;
    }
    return true;
  }

 private:
  // Replaces the stored march by the current one with the same id. The window closes when there is
  // none, or when it is neither on its way out nor back. The length is measured again, because the
  // bar is a share of it.
  void UpdateMarch() {
    if (!march_) return;
    march_ = GetSLGMarchById(march_->id);
    if (!march_ || (march_->state != SLGTroopState::marching && march_->state != SLGTroopState::backing)) {
      return GoBack();
    }
    totalDis_ = GetMarchLength(*march_);
  }

  void OnUpdate() {
    // A march without walking data has nothing left to speed up.
    if (!march_ || !march_->walking) return GoBack();
    constexpr double kWidth = 320, kHeight = 13;
    const auto& [passed, speed, skipped, timing] = *march_->walking;
    const std::int64_t now = ServerSeconds(), start = timing.startTime / 1000;
    secondsLeft_ = timing.EndSecond() - now;
    // Zero seconds are still shown; the window closes one second later, or as soon as an event
    // reports the end.
    if (secondsLeft_ < 0) return GoBack();
    root->At("time_label")->setString(timeutils::FormatTimePeriod(secondsLeft_).text);
    // The distance is what was passed at the start of this stretch plus the speed times the
    // seconds since. With 45 passed, a speed of 2 and 15 seconds gone it is 75; of a length of 100
    // that fills 240 of the bar's 320. The maximum keeps the bar still when new data gives a
    // smaller distance.
    covered_ = std::max(covered_, passed + speed * static_cast<double>(now - start));
    root->At("progress_bar")->setContentSize({std::floor(GetShare(covered_, totalDis_) * kWidth), kHeight});
  }

  void UpdateSpeedItems() {
    // Rebuilt together with the buttons, so that the set matches what they show.
    itemsOffered_.clear();
    for (int row = 1; row <= std::ssize(kItems); ++row) UpdateSpeedItem(ToText(row), kItems[row - 1]);
  }

  void UpdateSpeedItem(const std::string& row, std::int64_t itemId) {
    const std::int64_t owned = GetItemNum(itemId);
    const std::string name =
        UpdateRewardIcon(root->At("prop_anim" + row), {.rewardId = itemId, .rewardCount = owned, .skin = "reward"});
    root->At("name_label" + row)->setString(name);
    root->At("desc_label" + row)->setString(Local::GetItemDesc(itemId));
    if (owned > 0) itemsOffered_.insert(itemId);
    const Ref<Node> button = ButtonAt(root, "btn", row);
    SetButtonLook(button, owned > 0 ? "green0" : "yellow0");
    SetButtonText(button, owned > 0 ? tr("loc_bag_use")
                                    : GetResShowTxt2(RESOURCE_CODE::DIAMOND, static_cast<double>(GetPrice(itemId))));
  }

  static std::int64_t GetPrice(std::int64_t itemId) {
    const auto item = GetItemById(itemId);
    // An item without a config row has a price of 0.
    return item ? item->intValue("item_price") : 0;
  }

  void SpeedUp(std::int64_t itemId) {
    constexpr std::int64_t kTooLate = 3;  // seconds
    if (!march_) return;
    // Refused with a message when 3 seconds or fewer are left; at 4 the request still goes out.
    // The time is the one from the last OnUpdate.
    if (secondsLeft_ <= kTooLate) return GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_slg_march_speedup_1"));
    const std::int64_t price = GetPrice(itemId);
    const bool hasItem = GetItemNum(itemId) > 0;
    // If the button offered an item and the last one has been used elsewhere, this tap only
    // redraws the row with its price. The next tap can then spend diamonds.
    if (!hasItem && itemsOffered_.contains(itemId)) return UpdateSpeedItems();  // gone: the price must be seen first
    if (!hasItem && !DataPlayer.IsEnoughtDiamond(static_cast<double>(price))) {
      OpenWindow(kDiamondsShortWindow);
      return;
    }
    // An item is sent with a price of 0 and diamonds with the full price; the flag before it tells
    // which of the two pays.
    RequestSLGSpeed(march_->id, itemId, !hasItem, hasItem ? 0 : price,
                    [show = WhileOpen([this] { UpdateSpeedItems(); })](bool success) {
                      if (success) GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_slg_march_speedup_2"));
                      show();
                    });
  }

  Ref<SLGMarchData> march_;
  double totalDis_ = 0;
  double covered_ = 0;  // the most that was seen: the bar never goes back
  std::int64_t secondsLeft_ = 0;
  std::set<std::int64_t> itemsOffered_;  // on the buttons; the others show a price
};

const RegisterWindow<WindowSLGMarchSpeed> kMarchSpeed(kMarchSpeedWindow);

}  // namespace
