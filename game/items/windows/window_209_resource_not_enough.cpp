// Window 209 opens when an action costs more than the player holds. It is opened with the host's command
// event_message_box_resource_not_enough and answers with the events that the command names; the opener then repeats the
// action.
#include <algorithm>
#include <functional>
#include <map>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/icons/cost_text.h"
#include "game/items/award.h"
#include "game/items/item_messages.h"
#include "game/items/price.h"
#include "game/items/resource_check.h"
#include "game/items/resource_supply.h"
#include "game/items/windows/supply_lists.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "game/player/services.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/ui/window.h"

namespace {

// Opening turns the command into shortfalls, and UpdateUI turns those into suggested items, a
// diamond price and, if the bag has nothing to offer, other sources. Using items shrinks the
// shortfalls and runs UpdateUI again. Once nothing is lacking, Answer closes the window with
// useItemEventId; paying with diamonds closes it with eventId.
class Window_Resource_Not_Enough : public WindowBase {
 public:
  void InitUI() override {
    InitModal("confirm_window_insufficient_resource.ani", Size{366, 248});
    itemSlider_ = CreateSupplyList(
        root->At("slider_prop"),
        {.count = [this] { return Count(itemList_); },
         .item = [this](int i) { return Describe(itemList_[i]); },
         .click = [this](int i, const Ref<Node>&) { ClickItem(itemList_[i]); }});
    // gotoList_ is still empty here. The list keeps a reference to it and shows what
    // PrepareGotoData adds after the next refresh.
    gotoSlider_ = CreateSourceList(*this, root->At("slider_jump"), gotoList_);
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") ClickClose();
      if (type == "zuanshi") UseDiamand();
      if (type == "shiyong") OneKeyUseItems();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    cmd_ = *ReadParam<event_message_box_resource_not_enough>(param);
    // Reset on opening and not in UpdateUI, so once set it holds until the window is opened again.
    sendMsgResNull_ = false;
    PrepareResInfo();
    UpdateUI();
  }

 private:
  void PrepareResInfo() {
    // The order has to follow the resource codes from GOLD to IRON, since the loop reads
    // costs[resType - 1]. A cost that the command leaves out counts as 0.
    const std::optional<double> costs[] = {cmd_.costGold, cmd_.costWood, cmd_.costOil, cmd_.costIron};
    resInfo_.clear();
    for (int resType = RESOURCE_CODE::GOLD; resType <= RESOURCE_CODE::IRON; ++resType) {
      const double cost = costs[resType - 1].value_or(0), held = GetPlayerResource(resType);
      // With a cost of 500 and 320 held, 180 are lacking. A resource that is sufficient gets no
      // entry.
      if (cost > 0 && held < cost) resInfo_.push_back({resType, cost, cost - held});
    }
  }

  void UpdateUI() {
    root->At("title/title_label")->setString(tr("loc_clean_diamond_title"));
    root->At("desc_label")->setString(tr("loc_res_required"));
    if (resInfo_.empty()) return;
    ShowShortfalls();
    itemList_ = SuggestResourceItems(resInfo_);
    // UpdateUI runs again after items have been used, so the price is summed afresh from what is
    // still lacking.
    totalCostDiamond_ = 0;
    for (const ResourceShortfall& shortfall : resInfo_) {
      totalCostDiamond_ += CalcResourceCostDiamond(shortfall.resType, shortfall.lackResNum, shortfall.costResNum);
      if (!IsCoveredByOneOfEach(shortfall, itemList_)) sendMsgResNull_ = true;
    }
    const bool isBagEmpty = itemList_.empty();
    gotoList_.clear();
    // Sources are gathered only when there is no item to show, and the skin chosen below switches
    // between the two lists by the same condition.
    if (isBagEmpty) PrepareGotoData();
    root->setSkin(isBagEmpty ? "jump" : "prop");
    itemSlider_->refresh(true);
    gotoSlider_->refresh(true);
    const bool isSuggested = std::ranges::any_of(itemList_, [](const auto& item) { return item.costItemNum > 0; });
    SetButtonText(
        ButtonAt(root, "zuanshi"),
        "{T=" + GetResourcesIconPathByIdx(RESOURCE_CODE::DIAMOND) + "}{C=#FFFFFF}" + ToText(totalCostDiamond_));
    const Ref<Node> use = ButtonAt(root, "shiyong");
    SetButtonText(use, tr("loc_res_supply"));
    // Only the look changes here; with nothing suggested, a tap ends in OneKeyUseItems at its
    // check for an empty map.
    SetButtonLook(use, isSuggested ? "blue_xc1" : "grey_xc1");
    if (sendMsgResNull_) RequestUIParam("resNull");
  }

  void ShowShortfalls() {
    const Ref<Node> cells = root->At("res_anim");
    // The skin is chosen by the number of shortfalls, 1 to 4: two of them use "res2" and fill the
    // cells res1 and res2.
    cells->setSkin("res" + ToText(Count(resInfo_)));
    for (int i = 0; i < Count(resInfo_); ++i) {
      const Ref<Node> cell = cells->At("res" + ToText(i + 1));
      cell->setSkin(GetResourcesSkinName(resInfo_[i].resType));
      cell->At("number_label")->setString(ToText(resInfo_[i].lackResNum));
    }
  }

  // ---- Items ----

  static SupplyItemView Describe(const ResourceSupplyItem& item) {
    return {.row = item.row, .hasItemNum = item.hasItemNum, .costItemNum = item.costItemNum};
  }

  void ClickItem(const ResourceSupplyItem& item) {
    // Copied because `item` refers into itemList_, which UpdateUI may have replaced by the time
    // the reply arrives.
    const std::int64_t itemId = item.itemId;
    // Only this part touches the window, so only this part is wrapped in WhileOpen. The reply
    // handler captures no members and books the award and the used item on its own.
    const std::function<void(const Ref<Award>&)> take =
        WhileOpen([this](const Ref<Award>& award) { TakeAward(award); });
    AskBeforeOverflow(item.resType, item.row->doubleValue("item_para1"), [=] {
      SendRequest(UseItemRequest{.itemId = itemId, .useCount = 1}, [=](const UseItemReply* reply) {
        // Without a reply or an award nothing is booked and the item isn't deducted.
        if (!reply || !reply->award) return;
        HandleRewardData(reply->award);
        Pay({.items = {{itemId, 1}}});
        // Comes last because it leads to new suggestions, which should be made after the award and
        // the used item have been booked.
        take(reply->award);
      });
    });
  }

  void OneKeyUseItems() {
    std::map<std::int64_t, std::int64_t> useItems;
    for (const ResourceSupplyItem& item : itemList_) {
      // Items that are listed but not suggested stay out: suggestions of 2, 0 and 5 send two
      // entries, with 2 and 5.
      if (item.costItemNum > 0) useItems[item.itemId] = item.costItemNum;
    }
    if (useItems.empty()) return;
    const std::function<void(const Ref<Award>&)> take =
        WhileOpen([this](const Ref<Award>& award) { TakeAward(award); });
    SendRequest(UseItemsRequest{useItems}, [=](const ItemAwardReply* reply) {
      if (!reply || !reply->award) return;
      HandleRewardData(reply->award);
      Pay(Price().Add(useItems));
      take(reply->award);
    });
  }

  // Items have brought something: the shortfalls shrink by that alone, whatever else the player's resources do.
  void TakeAward(const Ref<Award>& award) {
    for (const AwardResource& resource : award->resources) {
      for (ResourceShortfall& shortfall : resInfo_) {
        if (shortfall.resType != GetResourceCode(resource.type) || resource.count <= 0) continue;
        // The lack stops at 0: if 180 are lacking and items bring 100 twice, it goes to 80 and
        // then to 0. The entry stays in resInfo_, so its cell shows 0.
        shortfall.lackResNum = std::max(0.0, shortfall.lackResNum - static_cast<double>(resource.count));
      }
    }
    // This must precede the check, as Answer passes on totalCostDiamond_, which is recalculated
    // here.
    UpdateUI();
    CheckResIsAllEnough();
  }

  void CheckResIsAllEnough() {
    const bool isEnough =
        std::ranges::all_of(resInfo_, [](const auto& shortfall) { return shortfall.lackResNum <= 0; });
    // Without a useItemEventId the window stays open even when nothing is lacking any more.
    if (isEnough && cmd_.useItemEventId != 0) Answer(cmd_.useItemEventId);
  }

  // ---- Diamonds ----

  void UseDiamand() {
    // Nothing is deducted here; the check only decides whether to answer. If the diamonds don't
    // suffice, the player is asked about buying some and this window stays open.
    if (totalCostDiamond_ > 0 && GetPlayerResource(RESOURCE_CODE::DIAMOND) < static_cast<double>(totalCostDiamond_)) {
      DataPlayer.askPlayerWhetherBuyDiamond();
      return;
    }
    Answer(cmd_.eventId);
  }

  // ---- Other sources ----

  void PrepareGotoData() {
    for (const ResourceShortfall& shortfall : resInfo_) {
      const auto& rows = TD.getTable("ct_item").rowsInt("item_effect", shortfall.resType);
      if (rows.empty()) continue;
      // The first item that yields the resource stands for all of them. Two resources may share a
      // source, so a gotoType already in the list is skipped.
      for (const SourceJumpEntry& source : JumpRebuildCfg(rows.front())) {
        const auto isSame = [&](const auto& entry) { return entry.gotoType == source.gotoType; };
        if (std::ranges::none_of(gotoList_, isSame)) gotoList_.push_back(source);
      }
    }
  }

  // ---- The answer ----

  // The answer to the host's question about a building, research or training says which one it was.
  void Answer(int eventId) {
    // The command and the price are captured by value, so the closing action doesn't depend on
    // members that another opening may overwrite.
    CloseAfter([cmd = cmd_, diamonds = totalCostDiamond_, eventId] {
      // `agreed` has to exist before the event is posted and lives until the posting is done. With
      // an eventId of 0 the window closes without an event.
      const AgreedShortfall agreed(cmd, diamonds);
      if (eventId != 0) PostEvent(MakeAnswer(cmd, eventId));
    });
  }

  // An event that has to carry ids must be listed here; others go out as a bare number. Army
  // upgrades and technology share one form, with the subject in soldierID, while training needs
  // building, soldier and number.
  static Event MakeAnswer(const event_message_box_resource_not_enough& cmd, int eventId) {
    switch (eventId) {
      case EVENT_TYPE::e_event_building_message_back_use_diamond_to_upgrade:
      case EVENT_TYPE::e_event_building_message_back_use_diamond_to_build:
      case EVENT_TYPE::e_event_building_message_use_item_back_to_upgrade:
      case EVENT_TYPE::e_event_building_message_use_item_back_to_build: {
        event_building_message_back answer;
        answer.SetOperationId(eventId);
        answer.SetbuildingId(cmd.buildingId);
        return answer.Make();
      }
      case EVENT_TYPE::e_event_army_upgrade_message_back_use_diamond_buy_resource_to_upgrade:
      case EVENT_TYPE::e_event_technology_message_use_item_back_to_upgrade: {
        event_army_technology_message_back answer;
        answer.operationID = eventId;
        answer.soldierID = cmd.soldierID;
        return answer.Make();
      }
      case EVENT_TYPE::e_event_soldier_message_back_use_diamond_to_train:
      case EVENT_TYPE::e_event_soldier_message_use_item_back_to_train: {
        event_soldier_message_back answer;
        answer.SetOperationId(eventId);
        answer.SetbuildingId(cmd.buildingId);
        answer.SetsoldierModelId(cmd.soldierID);
        answer.SettrainNum(cmd.trainNum);
        return answer.Make();
      }
      default: return Event(eventId);
    }
  }

  void ClickClose() {
    // Only an abandoned construction is reported, with its building; otherwise closing just goes
    // back.
    if (cmd_.cancelEventId == EVENT_TYPE::e_event_cancel_create_building) {
      event_cancel_create_building cancel;
      cancel.m_lBuildingId = cmd_.buildingId;
      PostEvent(cancel.Make());
    }
    GoBack();
  }

  event_message_box_resource_not_enough cmd_;
  std::vector<ResourceShortfall> resInfo_;
  std::vector<ResourceSupplyItem> itemList_;
  std::vector<SourceJumpEntry> gotoList_;
  // The price of what is still lacking, shown on the diamond button and handed on by Answer.
  std::int64_t totalCostDiamond_ = 0;
  bool sendMsgResNull_ = false;  // one item of each kind wouldn't be enough
  Ref<GUIScrollSlider> itemSlider_, gotoSlider_;
};

const RegisterWindow<Window_Resource_Not_Enough> kResourceNotEnough(kResourcesShortWindow);

}  // namespace
