/*
 * Offers to end the healing of one elite army at once for diamonds. OnUpdate runs on opening and
 * from the update callback. It derives the remaining time from the wound record and redraws the
 * time and the price when the second changes. Paying only sends the request; the window closes
 * through OnUpdate, once the record is gone or its time has run out.
 */
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/elite_army/data_elite_army.h"
#include "game/elite_army/windows/window_520_elite_army_list.h"
#include "game/heroes/data_hero.h"
#include "game/icons/cost_text.h"
#include "game/items/price.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "game/slg/heal_cost.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/player.h"
#include "host/ui/node.h"

namespace {

// Heals a wounded elite army at once, for diamonds. The price is the same as for wounded heroes.
class WindowEliteHeal : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("confirm_window_elite_healing.ani", Size{290, 200});
    root->At("title/title_label")->setString(tr("loc_troops_setting_heal_hero_all_tital"));
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "zuanshi") Heal();
    });
    callbackOnUpdate = [this](double) { OnUpdate(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    eliteId_ = ReadParam<EliteHealParam>(param)->eliteId;
    const auto country = DataArmy.GetArmyCountryData(eliteId_, DataPlayer.GetNationType());
    root->At("name_label")->setString(GetArmyName(eliteId_));
    root->At("icon")->changeTextureName(country ? country->strValue("model_icon") + ".png" : "");
    OnUpdate();
  }

 private:
  std::int64_t GetRestSeconds() const {
    const auto wound = GetEliteArmyWoundedDataById(eliteId_);
    // A wound that started at 1000 and lasts 600 has 150 seconds left at 1450. Without a record
    // the rest is 0, which closes the window just like a healing that has run its course.
    return wound ? wound->startAt + wound->duration - ServerSeconds() : 0;
  }
  std::int64_t GetPrice() const { return GetSLGHealCost(static_cast<double>(GetRestSeconds())).diamonds; }

  // Closes when the healing ends, whatever has ended it.
  void OnUpdate() {
    const std::int64_t seconds = GetRestSeconds();
    // Called far more often than the second changes, so the texts are only built for a new value.
    if (seconds == shown_) return;
    // Stored before GoBack, so that another call with the same rest doesn't go back twice.
    shown_ = seconds;
    if (seconds <= 0) return GoBack();
    root->At("time_label")->setString(timeutils::FormatTimePeriod(seconds).text);
    SetButtonText(ButtonAt(root, "zuanshi"), GetResShowTxt2(RESOURCE_CODE::DIAMOND, static_cast<double>(GetPrice())));
  }

  void Heal() {
    // Read once, because the price follows the clock: the amount covered and the amount sent must
    // be the same.
    const std::int64_t price = GetPrice();
    const auto payment = Cover({.diamonds = static_cast<double>(price)});
    // Without a payment nothing is sent. The diamonds are booked when the answer arrives.
    if (payment) RequestHealWoundHero({}, {eliteId_}, price, [payment] { payment->Book(); });
  }

  // shown_ starts at -1, so a rest of 0 on opening still counts as new and closes the window.
  std::int64_t eliteId_ = 0, shown_ = -1;
};

const RegisterWindow<WindowEliteHeal> kEliteHeal(EliteHealParam::kWindow);

}  // namespace
