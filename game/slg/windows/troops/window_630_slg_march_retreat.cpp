/*
 * Offers to call one march back, paid with a recall item or, when the bag holds none, with
 * diamonds. Opening the window stores the id of the march and the item's price, then draws the
 * button and notes which payment it offers. A tap compares that offer with the bag as it is now
 * before it sends a request, so a player doesn't pay diamonds without having seen the price. The
 * window closes once the march is listed as removed.
 */
#include "game/slg/windows/window_630_slg_march_retreat.h"

#include <algorithm>

#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/icons/cost_text.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_requests.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/data/player.h"

namespace {

// Calls a march back, for an item or for diamonds.
class WindowSLGMarchRetreat : public WindowBase {
 public:
  void InitUI() override {
    InitModal("slg_popup_army_callback.ani");
    root->At("title/title_label")->setString(tr("loc_slg_recall"));
    root->At("desc_label")->setString(Local::GetItemDesc(kRecallItem));
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "daoju") ShowRewardItemView(GetButtonFace(button), GetItem());
      if (button->buttonType() == "buy") Recall();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto march = ReadParam<SLGSelectMarchParam>(param)->selectMarch;
    // Leaves before the id and the price are set, so nothing is drawn for a missing march.
    if (!march) return GoBack();
    marchId_ = march->id;
    const auto item = GetItemById(kRecallItem);
    price_ = item ? item->intValue("item_price") : 0;
    Show();
  }

  bool OnDoEvent(const Event& event) override {
    const bool hasEnded = event.GetEvent() == EVENT_TYPE::e_event_type_slg_remove_march ||
                          event.GetEvent() == EVENT_TYPE::e_event_type_slg_own_marches_update;
    // The events don't say which march they are about, so the list of removed ids is searched for
    // this one.
    if (hasEnded && std::ranges::count(gSLGData.marchRemoved, marchId_) > 0) GoBack();
    return true;
  }

 private:
  static RewardEntry GetItem() {
    return {.rewardId = kRecallItem, .rewardCount = GetItemNum(kRecallItem), .skin = "reward"};
  }

  void Show() {
    // The flag is set together with the button's look and text, because Recall relies on it to
    // know what the player last saw.
    isItemOffered_ = GetItemNum(kRecallItem) > 0;
    UpdateRewardIcon(GetButtonFace(ButtonAt(root, "daoju")), GetItem());
    const Ref<Node> button = ButtonAt(root, "buy");
    SetButtonLook(button, isItemOffered_ ? "green_xc1" : "yellow_xc1");
    SetButtonText(button, isItemOffered_ ? tr("loc_bag_use")
                                         : GetResShowTxt2(RESOURCE_CODE::DIAMOND, static_cast<double>(price_)));
  }

  void Recall() {
    const bool hasItem = GetItemNum(kRecallItem) > 0;
    if (isItemOffered_ && !hasItem) return Show();  // the last one has gone: the price has to be seen first
    // Copied before GoBack, so that nothing after the closing reads the window's members.
    const std::int64_t marchId = marchId_, price = price_;
    GoBack();
    if (hasItem) {
      // With an item the price sent is 0. This also happens when diamonds were shown but an item
      // has come into the bag since.
      RequestSLGRetreat(marchId, 0, false);
    } else if (DataPlayer.IsEnoughtDiamond(static_cast<double>(price))) {
      RequestSLGRetreat(marchId, price, false);
    } else {
      OpenWindow(kDiamondsShortWindow);
    }
  }

  std::int64_t marchId_ = 0, price_ = 0;  // in diamonds
  bool isItemOffered_ = false;            // on the button
};

const RegisterWindow<WindowSLGMarchRetreat> kMarchRetreat(kMarchRetreatWindow);

}  // namespace
