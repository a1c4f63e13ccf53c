/*
 * Offers to fill the assembly areas for diamonds or for gold, and shows how many soldiers of each
 * type are to come. Both ways end in Finish, which posts one order and closes the window. Gold
 * goes through a resource check first; if there is too little, the check is given two events to
 * continue with, and OnDoEvent picks them up here.
 */
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/icons/cost_text.h"
#include "game/items/resource_check.h"
#include "game/player/resources.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/platform.h"

namespace {

// Fills all assembly areas at once. The host knows the price, and does the work.
class Window_AssemblyAreaArmySupply : public WindowBase {
 public:
  void InitUI() override {
    InitModal("confirm_window_quickly_replenish_soldier.ani", Size{290, 200});
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "zuanshi") UseDiamondComplete();
      if (type == "jinbi") UseGoldSupply();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    root->playAnimation("Animation");
    Show();
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      // The whole check runs again after an item is used, since the item may not have covered all
      // that was lacking.
      case EVENT_TYPE::e_event_type_use_item_continue_onekey_supply_soldier: UseGoldSupply(); break;
      case EVENT_TYPE::e_event_type_use_diamond_continue_onekey_supply_soldier:
        // The player has agreed to pay diamonds for the missing gold, so this order goes out
        // without another gold check.
        Finish(EVENT_TYPE::e_event_soldier_message_back_buy_resource_to_train_all);
        break;
    }
    return true;
  }

 private:
  void Show() {
    const double gold = DataBuilding.GetAttackBarracksSupplementGoldCost();
    diamonds_ = DataBuilding.getTrainSpeedupDirectCostDiamond();
    root->At("title/title_label")->setString(tr("loc_train_all_title"));
    root->At("consume_label")->setString(tr("loc_train_all_info", {gold}));
    ShowPrice("diamond_btn", RESOURCE_CODE::DIAMOND, static_cast<double>(diamonds_), "loc_train_all_diamond_enough",
              "loc_train_all_diamond_not_enough");
    ShowPrice("confirm_btn", RESOURCE_CODE::GOLD, gold, "loc_train_all_res_enough", "loc_train_all_res_not_enough");
    ShowSoldiers();
  }

  void ShowPrice(const std::string& button, int resource, double price, const char* enough, const char* lacking) {
    // Having exactly the price counts as enough. A lack changes only the wording; the button can
    // still be pressed.
    root->At(button + "/btn_label")
        ->setString(
            tr(GetPlayerResource(resource) >= price ? enough : lacking, {GetResourcesIconPathByIdx(resource), price}));
  }

  // In a row around the middle.
  void ShowSoldiers() {
    constexpr double kGap = 36;
    const Ref<Node> area = root->At("slider");
    // Show can run again while the window is open, and would otherwise add a second row of icons
    // over the first.
    area->removeAllChildren();
    const auto armies = DataBuilding.GetBuildingArmySupplyCount();
    // The first icon stands half the row's length left of the middle. In an area 200 wide, three
    // types start at (200 - 2 * 36) / 2 = 64 and continue at 100 and 136.
    Point place{(area->getContentSize().width - (Count(armies) - 1) * kGap) / 2, area->getContentSize().height / 2};
    for (const auto& army : armies) {
      if (const auto row = DataNation.GetConuntryDataByGroupId(army.id, DataPlayer.GetNationType())) {
        const Ref<Node> icon = Node::createNodeFromFile("ui_soldier_yijianneirong.ani");
        icon->At("numberLabel")->setString(ToText(army.count));
        DataLibrary.changeModelSkin(icon->At("iconAnim/tex"), row->strValue("icon"), DataPlayer.getModelSkin(army.id));
        icon->setPosition(place);
        area->addChild(icon);
      }
      // The place moves on even for a type without a row in the config, because the centring above
      // has counted it too.
      place.x += kGap;
    }
  }

  // The barracks may have answered an order since the window opened. Then the player sees what it costs more first.
  void UseDiamondComplete() {
    // Only a rise holds the order back: if 50 was shown and it is 60 now, Show paints 60 and
    // stores it in diamonds_, so the next press goes through unless the price has risen again. A
    // lower price is accepted at once.
    if (DataBuilding.getTrainSpeedupDirectCostDiamond() > diamonds_) return Show();
    Finish(EVENT_TYPE::e_event_soldier_message_back_direct_to_apeedup_all);
  }

  void UseGoldSupply() {
    // The gold price is asked for anew on each attempt, so the check uses the present one and not
    // the one painted on the button.
    const auto check = CheckResourceEnough(
        {.costResType = RESOURCE_CODE::GOLD,
         .costResNum = DataBuilding.GetAttackBarracksSupplementGoldCost(),
         .eventId = EVENT_TYPE::e_event_type_use_diamond_continue_onekey_supply_soldier,
         .useItemEventId = EVENT_TYPE::e_event_type_use_item_continue_onekey_supply_soldier});
    if (check.enough) Finish(EVENT_TYPE::e_event_soldier_message_back_train_all);
  }

  void Finish(int operation) {
    event_soldier_message_back order;
    order.SetOperationId(operation);
    // The order is for all areas together, so it names no building and no troop type.
    order.SetbuildingId(0);
    order.SetsoldierModelId(0);
    PostEvent(order.Make());
    GoBack();
  }

  std::int64_t diamonds_ = 0;  // the price that is shown
};

const RegisterWindow<Window_AssemblyAreaArmySupply> kArmySupply(513);

}  // namespace
