// Symbiosis: heroes in slots have the level that the player's strongest ones give.
#include <algorithm>
#include <iterator>

#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/heroes/hero_symbiosis.h"
#include "game/heroes/windows/detail/window_411_hero_detail.h"
#include "game/heroes/windows/roster/hero_list.h"
#include "game/heroes/windows/roster/window_410_hero_list.h"
#include "game/heroes/windows/roster/window_425_hero_symbiosis_select_card.h"
#include "game/heroes/windows/roster/window_426_hero_symbiosis_remove.h"
#include "game/heroes/windows/roster/window_427_hero_symbiosis_success.h"
#include "game/icons/hero_icons.h"
#include "game/items/price.h"
#include "game/items/windows/window_301_item_speedup.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/ui/node.h"

namespace {

// The place is the index, the value the card's number: the third hero, index 2, stands on card 5.
// UpdateSymbiosisHeroes goes from place to card, OnClickSymbiosisHero back from card to place.
constexpr int kSourceCards[] = {1, 2, 5, 3, 4};  // where the strongest heroes stand, in the server's order

struct SymbiosisSlot {
  int slotId = 0, unlockLevel = 0;
  bool isCanUnlock = false;           // now, for diamonds: the first one beyond the player's level
  Ref<SymbiosisSlotRecord> slotInfo;  // empty while it is closed
};

// Whether the server has sent the slots; perhaps none is open yet.
bool IsLoaded() {
  const SymbiosisInfoRecord& info = gHeroData.symbiosisInfo;
  return info.level || !info.slots.empty();
}

// Gives both the first text of a cooling slot and the later ones from the countdown, so they look
// alike.
std::string GetCooldownText(std::int64_t seconds) {
  return tr("loc_hero_symbiosis_cd", {timeutils::FormatTimePeriod(seconds).text});
}

class SymbiosisTab : public HeroListTab {
 public:
  using HeroListTab::HeroListTab;

  // The answer comes back as an event, and OnDoEvent repaints the tab.
  void OnEnter() override { RequestHeroSymbiosisInfo(); }
  void OnUpdate() override { countdowns_.Update(); }

  void UpdateUI(bool isKeepPosition) override {
    // The slots are rebuilt first, because the list's callbacks read them by index.
    UpdateSymbiosisSlotsData();
    UpdateSymbiosisSlotsList(isKeepPosition);
    UpdateSymbiosisHeroes();
  }

  void OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_hero_request_symbiosis_info_success:
      case EVENT_TYPE::e_event_type_hero_symbiosis_slot_speed_success:
        // An answer can arrive after the player has gone to another tab; then nothing is
        // repainted.
        if (window.IsShown(*this)) window.UpdateUI(true);
        break;
      default: break;
    }
  }

  void OnClick(const Ref<Node>& button) override {
    if (button->buttonType() == "tishi") OpenWindow(RuleTextParam{.content = tr("loc_hero_symbiosis_info")});
    if (button->buttonType() == "symbiosis") OnClickSymbiosisHero(GetButtonNumber(*button));
  }

 private:
  // ---- The slots ----

  void UpdateSymbiosisSlotsData() {
    symbiosisSlotList_.clear();
    if (!IsLoaded()) return;
    // Set by the first closed slot beyond the player's level, so at most one slot is for sale. At
    // player level 50 with closed slots for 40, 60 and 80, the one for 60 is offered and 80 isn't.
    // This takes the table to run from low levels to high.
    bool isOffered = false;
    for (const auto& row : TD.getTable("ct_hero_symbiosis").m_rows) {
      SymbiosisSlot slot{.slotId = row->int32Value("id"), .unlockLevel = row->int32Value("unlock_level")};
      slot.slotInfo = GetHeroSymbiosisSlotInfoById(slot.slotId);
      slot.isCanUnlock = !isOffered && !slot.slotInfo && slot.unlockLevel > DataPlayer.GetPlayerLevel();
      isOffered = isOffered || slot.isCanUnlock;
      symbiosisSlotList_.push_back(slot);
    }
  }

  void UpdateSymbiosisSlotsList(bool isKeepPosition) {
    if (!list_) {
      list_ = CreateList(
          root->At("slider_symbiosis"),
          {.count = [this] { return Count(symbiosisSlotList_); },
           .file = "popup_consume_material_hero_card_item_line.ani",
           .heights = {76},
           .columns = 3,
           .cell = "card_anim",
           .show = [this](int i, const Ref<Node>& cell) { ShowSlot(symbiosisSlotList_[i], cell); },
           .click = [this](int i, const Ref<Node>&) { TapSlot(symbiosisSlotList_[i]); }});
    }
    list_->refresh(!isKeepPosition);
  }

  void ShowSlot(const SymbiosisSlot& slot, const Ref<Node>& cell) {
    const Ref<Node> label = cell->At("desc_label");
    // Cleared for each state, then lit for an open slot that waits for a hero.
    cell->At("reddot")->setVisible(false);
    // The tests go from full to closed to ready to cooling, and each relies on those before:
    // slotInfo may be read once the closed case is gone.
    if (const auto hero = GetHero(slot)) return ShowPlainCard(cell, *hero, "card");
    cell->At("card_bottom")->setSkin("blue");
    cell->At("quality_frame_anim")->setSkin("grey");
    const std::int64_t now = ServerMilliseconds();
    if (!slot.slotInfo) {
      cell->setSkin(slot.isCanUnlock ? "unlocked" : "locked_up");
      label->setString(tr("loc_hero_symbiosis_unlock", {slot.unlockLevel}));
    } else if (slot.slotInfo->endTime < now) {
      cell->setSkin("insertion");
      cell->At("reddot")->setVisible(true);
    } else {
      // endTime and the clock are in milliseconds, the label counts seconds. With endTime 90500
      // and now 60200, it starts at 90 - 60 = 30.
      const std::int64_t end = slot.slotInfo->endTime / 1000;
      cell->setSkin("cooling");
      label->setString(GetCooldownText(end - now / 1000));
      // OnUpdate drives this label from now on. At the end the cell takes the skin of a ready slot
      // without a repaint of the list.
      countdowns_.Set(label, {.endTime = end,
                              .text = GetCooldownText,
                              .ended = [cell] { cell->setSkin("insertion"); },
                              .showsZero = true});
    }
  }

  // Empty for a closed slot and for an open one without a hero; ShowSlot and TapSlot both ask this
  // first.
  static Ref<HeroRecord> GetHero(const SymbiosisSlot& slot) {
    return slot.slotInfo ? GetHeroDataByHeroId(slot.slotInfo->heroId) : Ref<HeroRecord>();
  }

  // By value: the answers repaint the list.
  void TapSlot(SymbiosisSlot slot) {
    // Asks the same questions in the same order as ShowSlot, so a tap does what the slot's look
    // promises. The callbacks keep the slot's id alone.
    if (const auto hero = GetHero(slot)) {
      OpenWindow(SymbiosisRemoveParam{hero->heroId, window.WhileOpen([this, slot = slot.slotId] {
                                        RequestHeroSymbiosisSlotDown(slot, ThenUpdate());
                                      })});
    } else if (!slot.slotInfo) {
      if (slot.isCanUnlock) return UnlockHeroSymbiosisSlot(slot.slotId);
      WarnKey("loc_function_unlock_player_level", {slot.unlockLevel});
    } else if (ServerMilliseconds() < slot.slotInfo->endTime) {
      constexpr int kSymbiosis = 5;
      // This answer doesn't come through ThenUpdate but as the speed event in OnDoEvent.
      OpenWindow(SpeedupWindowParam{.id = -1, .speedupType = kSymbiosis, .symbiosisSlot = slot.slotId});
    } else {
      OpenWindow(SymbiosisPickParam{window.WhileOpen([this, slot = slot.slotId](std::int64_t heroId) {
        RequestHeroSymbiosisSlotUp(slot, heroId, ThenUpdate([heroId] { OpenWindow(SymbiosisSuccessParam{heroId}); }));
      })});
    }
  }

  // What each answer changes here.
  std::function<void()> ThenUpdate(std::function<void()> next = {}) {
    // Makes the callback for a slot's answer. The repaint is wrapped in WhileOpen; next runs after
    // it whether or not the window is still there. The cards of the strongest heroes aren't
    // redrawn.
    return [update = window.WhileOpen([this] {
      UpdateSymbiosisSlotsData();
      UpdateSymbiosisSlotsList(true);
      window.UpdateTabButtonOfType(Hero_List_Btn_Type::HeroSymbiosis);
    }),
            next] {
      update();
      if (next) next();
    };
  }

  void UnlockHeroSymbiosisSlot(int slotId) {
    // A price that doesn't parse counts as 0.
    const double price = ToNumber(GetHeroCommonCfg(HeroCfg::kSymbiosisPrice)).value_or(0);
    // Decides the colour of the price alone. The dialog opens either way, and Cover has the last
    // word when the player confirms.
    const bool isEnough = GetPlayerResource(RESOURCE_CODE::DIAMOND) >= price;
    const auto unlock = [this, slotId, price] {
      // An empty payment ends it: no request goes out.
      const auto payment = Cover({.diamonds = price});
      if (!payment) return;
      RequestUnlockSymbiosisSlot(slotId, [payment, update = ThenUpdate()] {
        // Booked in the answer, not at the press, and before the repaint.
        payment->Book();
        update();
      });
    };
    OpenWindow(ConfirmDialogParam{
        .title = tr("loc_title_tips"),
        .content = tr("loc_hero_symbiosis_open_pos", {price}),
        .buttons = {"{T=rich/diamond_12.png}" + std::string(isEnough ? "{C=#FFFFFF}" : "{C=#FF6D5A}") + ToText(price)},
        .onOK = window.WhileOpen(unlock)});
  }

  // ---- The heroes who give level and stage ----

  void UpdateSymbiosisHeroes() {
    const SymbiosisInfoRecord& info = gHeroData.symbiosisInfo;
    root->At("lv_label")->setString(info.level ? tr("loc_hero_symbiosis_level", {*info.level}) : "");
    root->At("desc_label")->setString(tr("loc_hero_symbiosis_tips"));
    for (int i = 0; i < std::ssize(kSourceCards); ++i) {
      const Ref<Node> card = FaceAt(root, "symbiosis", kSourceCards[i]);
      card->setVisible(IsLoaded());
      // Fewer heroes than cards: the rest show as empty places.
      if (i >= Count(info.heroId)) {
        card->setSkin("symbiosis_no");
      } else if (const auto hero = GetHeroDataByHeroId(info.heroId[i])) {
        ShowPlainCard(card, *hero, "symbiosis");
      }
    }
  }

  void OnClickSymbiosisHero(int number) {
    const auto place = std::ranges::find(kSourceCards, number) - kSourceCards;
    const auto& heroes = GetHeroSymbiosisHeroIdList();
    // With three heroes, card 3 is place 3 and past the end, so the tap does nothing. A number
    // that isn't in kSourceCards gives place 5.
    const auto hero = place < std::ssize(heroes) ? GetHeroDataByHeroId(heroes[place]) : Ref<HeroRecord>();
    if (hero) OpenWindow(HeroDetailParam{.modelId = hero->modelId, .heroId = hero->heroId});
  }

  std::vector<SymbiosisSlot> symbiosisSlotList_;  // all, also those that are closed
  CountdownLabels countdowns_;
  Ref<GUIScrollSlider> list_;
};

}  // namespace

std::unique_ptr<HeroListTab> CreateSymbiosisTab(WindowHeroList& window) {
  return std::make_unique<SymbiosisTab>(window);
}
