// The shields that protect the player's city on the shared maps: he can use one of his own, or buy one.
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "game/slg/data_slg.h"
#include "host/config_table.h"

namespace {

// Lists each item that the config marks as a city shield, owned or not. The rows are rebuilt on
// opening and whenever the player's items change, so the number owned and the button's offer
// follow a use or a purchase.
class WindowUseCover : public WindowBase {
 public:
  void InitUI() override {
    InitModal("slg_popup_city_shield_use.ani", Size{460, 266});
    root->At("title/title_label")->setString(tr("loc_corps_scrum_skill_name_4"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(shields_); },
         .file = "slg_popup_city_shield_use_res.ani",
         .heights = {60},
         .show = [this](int i, const Ref<Node>& row) { Show(*shields_[i], row); },
         .click =
             [this](int i, const Ref<Node>& button) {
               // One button serves for both using and buying. UserCoverItem is given the number
               // owned at the moment of the click, the same figure by which Show labels the
               // button.
               if (button->buttonType() != "btn") return;
               const std::int64_t itemId = shields_[i]->intValue("ID");
               UserCoverItem(itemId, GetItemNum(itemId));
             }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    Refresh();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_items_updated) Refresh();
    return true;
  }

 private:
  void Refresh() {
    // The list's callbacks index shields_ directly, so the list is refreshed as soon as the rows
    // are replaced.
    shields_ = TD.getTable("ct_item").rowsStr("item_type", "city_protect");
    list_->refresh();
  }

  static void Show(const ConfigRow& shield, const Ref<Node>& row) {
    const std::int64_t itemId = shield.intValue("ID"), owned = GetItemNum(itemId);
    row->At("name_label")->setString(Local::GetItemName(itemId));
    row->At("desc_label")->setString(Local::GetItemDesc(itemId));
    row->At("own_label")->setString(tr("loc_bag_owned", {owned}));
    UpdateRewardIcon(row->At("prop_anim"), {.rewardId = itemId, .rewardCount = owned, .skin = "reward"});
    const Ref<Node> button = ButtonAt(row, "btn");
    // With 3 owned the button is green and offers to use one; with 0 it is yellow and carries the
    // price from the config.
    SetButtonLook(button, owned > 0 ? "green0" : "yellow0");
    SetButtonText(button, owned > 0 ? tr("loc_bag_use") : tr("loc_zero_buy", {shield.intValue("item_price")}));
  }

  std::vector<Ref<ConfigRow>> shields_;  // of ct_item
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowUseCover> kUseCover(1024);

}  // namespace
