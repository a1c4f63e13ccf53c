/*
 * Shows the resources at the top right, with extra counters for the window that uses the bar.
 * Windows open it in turn, and every opening pushes the look it wants onto skinList_; the top
 * entry is what shows, and ownLook_ stands in when the list is empty. Requests from windows change
 * an entry through SetLook, while events refresh the numbers, start the rolls in counters_ or take
 * entries off again. ShowLook has to come before UpdateUI, because the item counters are chosen by
 * the skin that root has by then.
 */
#include "game/hud/windows/window_204_resources_bar.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/activity/data_activity.h"
#include "game/arena/data_hero_arena.h"
#include "game/building/data_building.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/common/utils.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/corps_card/data_corps_card.h"
#include "game/guide/focus.h"
#include "game/guide/guide.h"
#include "game/guide/jump_func.h"
#include "game/guide/scenes.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/recruit.h"
#include "game/hud/hud.h"
#include "game/hud/hud_messages.h"
#include "game/hud/windows/resources_bar/resource_counters.h"
#include "game/items/award.h"
#include "game/player/data_player.h"
#include "game/task/data_task.h"
#include "game/tips/item_tips.h"
#include "game/tips/simple_tips.h"
#include "game/tips/window_bubbles.h"
#include "host/commands.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/data/world_map.h"
#include "host/net/network.h"
#include "host/platform.h"

using namespace EVENT_TYPE;

namespace {

const std::string kOrdinary = "hud";  // the skin with the resources alone

// What a plus button sells: the tag of the node in which it lies.
enum Plus { kNoPlus, kDiamonds, kArenaTickets, kMarches, kSSTickets, kSSSTickets, kRareTickets, kRiceNoodles };

// ---- The counters beside the resources ----

template <std::int64_t kItem> std::string CountItems() { return ToText(GetItemNum(kItem)); }

// Clamped to the range from 0 to the maximum: 12 held with a maximum of 10 reads as 10 of 10, and
// missing values count as 0.
std::string CountMarches() {
  const double max = GetCorpsConstValue(CORPS_CONST_KEY::corps_battle_mobility_max).value_or(0);
  const double held = gCorpsBattleData.player.actValue.value_or(0);
  return ToText(std::max(0.0, std::min(held, max))) + "/" + ToText(max);
}

bool CanBuyMarches() {
  const auto stage = TD.getTable("ct_corps_war_stage").row(gCorpsBattleData.stage);
  return stage && stage->intValue("cost_act") > 0;
}

bool HasRarePool() { return static_cast<bool>(GetRecruitInfo(RecruitPool::kSenior)); }

// One row for each counter that a skin adds. UpdateItem fills the rows whose skin is on; InitUI
// puts the plus as a tag on its node, where OnButton reads it later.
struct FeatureCounter {
  const char *skin, *part;  // the skin that shows it; the type of its button, or its name
  std::string (*count)();   // null: the bar's own choice of an item
  Plus plus = kNoPlus;
  bool (*canBuy)() = nullptr;  // whether the plus button shows; null: always
};

const FeatureCounter kCounters[] = {
    {"arena", "tiaozhan", CountItems<Hero_Arena_ItemId>, kArenaTickets},
    {"ss_unbox", "ss_ticket_anim", CountItems<SS_Recruit_ItemId>, kSSTickets},
    {"sss_unbox", "sss_ticket_anim", CountItems<SSS_Recruit_ItemId>, kSSSTickets},
    {"sss_unbox", "sss_point_anim", CountItems<ITEM_TYPES::item_sss_point>},
    {"corps", "march", CountMarches, kMarches, CanBuyMarches},
    {"recruit", "gaochou", CountItems<ITEM_TYPES::item_commander_recruit_rare>, kRareTickets, HasRarePool},
    {"recruit2", "common_recruit_anim", CountItems<ITEM_TYPES::item_commander_recruit_common>},
    {"rockover", "rockover_anim", [] { return ToText(GetCorpsCardAtkCount()); }},
    {"mall", "token_anim", [] { return GlobleFunc.FormatThousand(gPlayerData.tokenCoin); }},
    {"rice_noodles", "mifen", CountItems<Rice_Noddle_ItemId>, kRiceNoodles},
    {"millionaire_dice", "dice_anim", nullptr},
    {"warmerit_reset", "remake_anim", CountItems<140750001>},
    {"expedition", "expedition",
     [] { return GlobleFunc.FormatThousand(static_cast<double>(GetItemNum(ITEM_TYPES::item_expedition_medal))); }},
    {"munition_sfactory", "munition_anim", [] { return GlobleFunc.FormatThousand(gPlayerData.munitionNum); }},
    {"warmerit_unpack1", "decompose_anim", CountItems<ITEM_TYPES::item_scrap>},
    {"warmerit_unpack2", "decompose_anim", CountItems<ITEM_TYPES::item_scrap>},
};

// The skins whose counters come as a list of items.
constexpr const char* kItemSkins[] = {"skin1", "skin2", "skin3", "skin4", "skin5"};
constexpr std::size_t kItemCounters = 5;

bool HidesDiamonds(const std::string& skin) {
  return skin == "rice_noodles" || skin == "warmerit_unpack1" || skin == "skin1";
}

// ---- Tips about the resources ----

struct ResourceTip {
  const char* button;
  int kind;
  int (HostDataWorldMap::*countIslands)() const;
  // For a player with a vault and islands, a vault alone, islands alone, and neither.
  std::array<int, 4> tips;
};

using namespace ENUM_RSOURCE_PROP_TYPE;
using namespace ENUM_TIP_TYPE;
// Diamonds have no row: a tap on them leads to the shop instead of a tip.
constexpr ResourceTip kResourceTips[] = {
    {"jinbi",
     RESOURCE_PROP_TYPE_GOLD,
     &HostDataWorldMap::GetGoldIslandSize,
     {TIP_TYPE_1004, TIP_TYPE_1007, TIP_TYPE_1010, TIP_TYPE_1013}},
    {"mucai",
     RESOURCE_PROP_TYPE_WOOD,
     &HostDataWorldMap::GetWoodIslandSize,
     {TIP_TYPE_1005, TIP_TYPE_1008, TIP_TYPE_1011, TIP_TYPE_1014}},
    {"shiyou",
     RESOURCE_PROP_TYPE_OIL,
     &HostDataWorldMap::GetOilIslandSize,
     {TIP_TYPE_1006, TIP_TYPE_1009, TIP_TYPE_1012, TIP_TYPE_1015}},
    {"gangcai",
     RESOURCE_PROP_TYPE_IRON,
     &HostDataWorldMap::GetIronIslandSize,
     {TIP_TYPE_1016, TIP_TYPE_1017, TIP_TYPE_1018, TIP_TYPE_1019}},
};

void ShowResourceTip(const ResourceTip& tip, const Ref<Node>& icon) {
  const bool hasVault = DataBuilding.IsHaveBuildingByTypeID(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Shelter);
  const bool hasIslands = (DataWorldMap.*tip.countIslands)() > 0;
  // The vault chooses the half and the islands the place in it: no vault but islands gives 2 + 0,
  // the third tip, which for gold is TIP_TYPE_1010.
  GlobleFunc.AddGameTip(tip.tips[(hasVault ? 0 : 2) + (hasIslands ? 0 : 1)], icon, 0);
}

void ShowTextTip(const Ref<Node>& icon, const char* key) {
  ShowDescTips({.parent = icon, .desc = tr(key), .bgWidth = 208, .bgAnchorPoint = Point{0.5, 1}});
}

// ---- What it does for the scenes as a whole ----

// Moves the campaign map to where the guide or the tasks lead the player.
void FocusWorldMap() {
  const auto area = GetUnforcedGuideWorldMapAreaId();
  if (!area) return WorldSelectPoint();
  // Read and cleared before the map moves, so that the point leads there once.
  const auto point = GetAutoGvePointIdId();
  SetAutoGvePointIdId({});
  FocusOneWorldMapHistoryBattle(*area, point);
}

void ClaimArmyGroupResource() {
  constexpr int kLastWithout = 821;  // hosts up to that version claim it themselves
  if (!CheckUpVersion(kLastWithout)) return;
  SendRequestQuietly(ArmyGroupResourceRequest{}, [](const ArmyGroupResourceReply* reply) {
    // A failed request or a reply without a building changes nothing and posts nothing.
    if (!reply || !reply->building) return;
    // Before the event, so that whoever listens finds the new state.
    UpdateBuilding(*reply->building);
    PostEvent(e_event_army_group_change_shape_success);
  });
}

// Two lists grow with each opening, one for the looks and one for the mirroring, because they are
// undone by different events: RestoreSkin takes off a look alone, ForgetFrontWindow works on both.
class WindowResourcesBar : public ResourcesBarView {
 public:
  void InitUI() override {
    AlignCenter();
    SetAcceptBackKey(false);  // it lies over a window, and the key is meant for that one
    LoadLayout("res_collect_icon_hud_line.ani");
    area_ = FindArea(root, "rockover_anim");
    area_->setPosition(GetHome());
    counters_.Build(root, area_);
    // The tag sits on the parent of the button, the same node that OnButton asks when a plus is
    // tapped.
    GetPlus("zuanshi")->setTag(kDiamonds);
    GetPlus("zuanshi")->setVisible(true);  // also where the counters share a part that hides it
    for (const FeatureCounter& counter : kCounters) {
      if (counter.plus != kNoPlus) GetPlus(counter.part)->setTag(counter.plus);
    }
    root->OnClick([this](const Ref<Node>& button) { OnButton(button); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    const auto bar = ReadParam<ResourceBarParam>(param);
    const std::string& animation = bar->animationName;
    // These two run once; any other named animation loops, and an empty name leaves the current
    // one alone.
    if (animation == "enter" || animation == "out") {
      root->playAnimation(animation);
    } else if (!animation.empty()) {
      root->playLoop(animation);
    }
    forceNotFlipXList_.push_back({bar->isForceNotFlipX || !IsInCityOrOnMap(), bar->frontWindowId});
    // The item list is inherited from the look below, since the opener passes a skin alone.
    skinList_.push_back({bar->frontWindowId, bar->skinName, {bar->skinName, GetLook().itemList, {}}});
    if (bar->frontWindowId != 0) setVisible(true);  // also over the mini-map, which hides it
    ShowLook();
    UpdateUI();
  }

  void UpdateViewSkin(const std::string& skinName, std::vector<std::string> itemList,
                      std::int64_t frontWindowId) override {
    SetLook({skinName, std::move(itemList), {}}, frontWindowId);
  }

  // An empty list isn't the same as an unset one: it hides all five resources.
  void UpdateHudSkin(std::vector<int> resList, std::int64_t frontWindowId) override {
    SetLook({kOrdinary, GetLook().itemList, std::move(resList)}, frontWindowId);
  }

  void UpdateItemByID(std::int64_t itemID) override {
    diceId_ = itemID;
    if (root->getSkin() == "millionaire_dice") UpdateItem();
  }

  void GoBack() override {}

  bool OnDoEvent(const Event& event) override;

 private:
  // An entry of itemList is an item's number as text and at the same time the name of the skin for
  // its counter.
  struct Look {
    std::string skin;
    std::vector<std::string> itemList;
    std::optional<std::vector<int>> resList;
  };
  // Each window that opens the bar has its own look for it, which disappears with the window and needn't be reset.
  struct SkinEntry {
    // Zero stands for an opener that gave no number. ForgetFrontWindow passes over such entries.
    std::int64_t frontWindowId = 0;
    // RestoreSkin goes back to this for an entry without a number, whatever its look has changed
    // to since.
    std::string skin;  // that it was opened with
    Look look;         // that the window wants by now
  };
  struct FlipEntry {
    bool isForceNotFlipX = false;
    std::int64_t frontWindowId = 0;
  };

  // The upper right corner.
  Point GetHome() const { return {GetSafeAreaSize().width / 2, GetSafeAreaSize().height / 2}; }

  // ---- What shows ----

  Look& GetLook() { return skinList_.empty() ? ownLook_ : skinList_.back().look; }
  // Both forms give the top of the stack or, if it is empty, the bar's own look. The reference may
  // dangle once skinList_ grows or shrinks, so don't keep it across such a change.
  const Look& GetLook() const { return skinList_.empty() ? ownLook_ : skinList_.back().look; }

  // A number picks the window's own entry, which may lie below the top and then stays out of sight
  // unless the tidying below brings it up. Number 0 changes whatever is on top.
  void SetLook(Look look, std::int64_t frontWindowId) {
    const auto isAsking = [frontWindowId](const SkinEntry& entry) { return entry.frontWindowId == frontWindowId; };
    // From the end, because a window that opened the bar more than once has several entries, and
    // the latest counts.
    const auto entry = std::find_if(skinList_.rbegin(), skinList_.rend(), isAsking);
    if (frontWindowId != 0 && entry == skinList_.rend()) return;  // it hasn't asked for the bar yet
    (frontWindowId != 0 ? entry->look : GetLook()) = std::move(look);
    if (frontWindowId != 0 && IsLatestWindow(frontWindowId)) {
      // Openers that have used the bar since, without a number, are gone.
      const auto isNobodys = [](const SkinEntry& other) { return other.frontWindowId == 0; };
      // base() of a reverse iterator points just behind the entry found, so that entry and all
      // below it stay. With windows 7, 0, 9, 0 and a call for 7, the list becomes 7, 9.
      skinList_.erase(std::remove_if(entry.base(), skinList_.end(), isNobodys), skinList_.end());
    }
    ShowLook();
    UpdateUI();
  }

  bool IsLatestWindow(std::int64_t windowId) const {
    const auto opened = WindowManager.GetCurrentWindowManager().InOpeningOrder();
    // The bar is a window itself and may well be the latest, so it is left out of the search.
    const auto isOther = [this](const Ref<WindowBase>& window) { return window.get() != this; };
    const auto latest = std::find_if(opened.rbegin(), opened.rend(), isOther);
    return latest != opened.rend() && (*latest)->GetWindowId() == windowId;
  }

  void ShowLook() {
    counters_.resList = GetLook().resList;
    const std::string& skin = GetLook().skin;
    root->setSkin(skin);
    // Set both ways each time, because the node would otherwise stay hidden after leaving the
    // recruit skin.
    area_->At("common_recruit_anim")->setVisible(skin != "recruit");
    counters_.isDiamondHidden = HidesDiamonds(skin);
    counters_.UpdateResourcesPos();
  }

  std::size_t CountItemCounters() const {
    const std::string& skin = root->getSkin();
    if (!Holds(kItemSkins, skin)) return 0;
    // skin1 shows one item however long the list is; with the others, seven items are cut to five
    // and three stay three.
    return std::min(GetLook().itemList.size(), skin == "skin1" ? 1 : kItemCounters);
  }

  void UpdateUI() {
    counters_.UpdateResources();
    UpdateItem();
    FlipX();
  }

  void UpdateItem() {
    for (const FeatureCounter& counter : kCounters) {
      // No early exit after a match, as a skin can have more than one counter: sss_unbox has two.
      if (counter.skin != root->getSkin()) continue;
      const Ref<Node> node = GetCounter(counter.part);
      // A row without a function counts the item that UpdateItemByID chose last, at first
      // item_dice.
      node->At("numLabel")->setString(counter.count ? counter.count() : ToText(GetItemNum(diceId_)));
      if (counter.plus != kNoPlus) GetPlus(counter.part)->setVisible(!counter.canBuy || counter.canBuy());
    }
    // The count is 0 for skins outside kItemSkins and doesn't exceed the length of the list, so
    // the index below is valid.
    for (std::size_t i = 0; i < CountItemCounters(); ++i) {
      const Ref<Node> node = GetItemCounter(i);
      node->setSkin(GetLook().itemList[i]);
      node->At("numLabel")->setString(ToText(GetItemNum(GetListedItem(i))));
    }
  }

  std::int64_t GetListedItem(std::size_t index) const { return ToWholeNumber(GetLook().itemList[index]).value_or(0); }

  // Mirrors the bar as the latest opening requires, and mirrors back whatever must be readable.
  void FlipX() {
    const bool isForceNotFlipX = !forceNotFlipXList_.empty() && forceNotFlipXList_.back().isForceNotFlipX;
    NodeFlipXAdaptation(root, isForceNotFlipX);
    counters_.FlipX(isForceNotFlipX);
    for (const Ref<Node>& button : FindButtons(area_, "res")) ButtonFlipXAdaptation(button);
  }

  // ---- Stacks: one entry for each opening, with its own way back ----

  void RestoreSkin() {
    if (skinList_.empty()) return;
    skinList_.pop_back();
    // A window that has given its number gets the look that it last asked for.
    if (skinList_.empty() || skinList_.back().frontWindowId == 0) {
      // The skin goes back to the one at the opening, or to the ordinary one if the stack is
      // empty. The item list stays, the list of resources is dropped.
      GetLook() = {skinList_.empty() ? kOrdinary : skinList_.back().skin, GetLook().itemList, {}};
    }
    ShowLook();
  }

  // The number of the closed window comes from gPlayerData, which has to be set before the event
  // arrives; without it, nothing is forgotten.
  void ForgetFrontWindow() {
    const int closed = gPlayerData.closeWindowId.value_or(0);
    if (closed == 0) return;
    const auto isOfClosed = [closed](const auto& entry) { return entry.frontWindowId == closed; };
    // Asked before the erasing, after which the top may be another entry.
    const bool wasInFront = !skinList_.empty() && isOfClosed(skinList_.back());
    const bool hasAsked = std::erase_if(skinList_, isOfClosed) > 0;
    const bool isWanted = std::ranges::any_of(skinList_, [](const auto& entry) { return entry.frontWindowId != 0; });
    // The mini-map is left uncovered once no numbered window needs the bar; OnOpenWindow shows it
    // again for the next one.
    if (hasAsked && !isWanted && IsMiniMapShown()) setVisible(false);
    if (wasInFront) {
      ShowLook();
      UpdateUI();
    }
    const auto flip = std::find_if(forceNotFlipXList_.rbegin(), forceNotFlipXList_.rend(), isOfClosed);
    if (flip == forceNotFlipXList_.rend()) return;
    // Turns the reverse iterator into a forward one to the same entry: base() alone would point
    // one further and remove the wrong one.
    forceNotFlipXList_.erase(std::next(flip).base());
    FlipX();
  }

  // ---- The guide moves it out of sight ----

  void HideShowPartOfUI(int partId, bool isHide, bool isWithAnim) {
    constexpr int kTopRight = 5;
    constexpr double kRaise = 74, kSpeed = 300;  // units, and units a second
    if (partId != kTopRight) return;
    // Measured from home and not from where it is now, so hiding it twice doesn't raise it twice.
    Point target = GetHome();
    if (isHide) target.y += kRaise;
    // An earlier move that is still running would otherwise go on pulling at the area.
    area_->stopAllActions();
    if (!isWithAnim) return area_->setPosition(target);
    const Point from = area_->getPosition();
    // The time follows the distance: the full 74 units take about 0.25 seconds, and turning back
    // halfway takes half of that.
    area_->moveTo(target, std::hypot(target.x - from.x, target.y - from.y) / kSpeed);
  }

  // ---- Taps ----

  void OnButton(const Ref<Node>& button) {
    PostEvent(e_event_corps_battle_map_cancel_camera_move);
    const std::string& type = button->buttonType();
    const auto tip = std::ranges::find(kResourceTips, type, &ResourceTip::button);
    if (tip != std::end(kResourceTips)) return ShowResourceTip(*tip, counters_.GetIcon(tip->kind));
    if (type == "zuanshi") OnClickDiamond();
    // The plus buttons share one type, so the tag that InitUI put on the parent tells them apart.
    if (type == "goumai") OnPlus(button->getParent()->getTag());
    if (type == "gaochou") OnPlus(kRareTickets);
    if (type == "mifen") OnPlus(kRiceNoodles);
    if (type == "tiaozhan") ShowTextTip(GetIcon("tiaozhan"), "loc_commander_battle_ticket");
    if (type == "rockover") ShowTextTip(GetIcon("rockover_anim"), "loc_corps_table_today_attack_times");
    if (type == "march") {
      showGameTips({.parent = GetIcon("march"), .tipsId = 11007, .tipType = RecoverTimeType::corps_battle_march});
    }
    if (type == "expedition") {
      ShowItemTips(GetCounter("expedition"), ITEM_TYPES::item_expedition_medal,
                   GetItemNum(ITEM_TYPES::item_expedition_medal));
    }
    if (type == "res") ShowListedItem(GetButtonNumber(*button));
  }

  Ref<Node> GetCounter(const char* part) const {
    // part may be the type of a button or the name of a node; the button is tried first.
    return FindButton(area_, part) ? CounterAt(area_, part) : area_->At(part);
  }
  Ref<Node> GetItemCounter(std::size_t index) const { return CounterAt(area_, "res", ToText(index + 1)); }
  Ref<Node> GetPlus(const char* counter) const { return ButtonAt(GetCounter(counter), "goumai")->getParent(); }
  Ref<Node> GetIcon(const char* counter) const { return GetCounter(counter)->At("icon_anim"); }

  void OnPlus(int plus) {
    constexpr int kJumpToSSTickets = 59;
    switch (plus) {
      case kDiamonds:
      case kSSSTickets: OnClickDiamond(); break;
      case kArenaTickets: OpenBuyChallengeWindow(); break;
      case kMarches: OpenBuyMarchWindow(); break;
      case kSSTickets: JumpToManager(kJumpToSSTickets); break;
      case kRareTickets:
        // Asked again, because a tap on the counter itself arrives here even while its plus button
        // is hidden.
        if (HasRarePool()) OpenWindow(kBuyTicketsWindow);
        break;
      case kRiceNoodles: OpenRiceNoddlesExchangeView(); break;
    }
  }

  void OnClickDiamond() {
    if (DataPlayer.IsInGuideStatus()) return;
    if (DataLibrary.GetIsAuditVersion()) {
      OpenPayShopView(ActivityType::diamondShop);
    } else {
      OpenPayShopView();
    }
  }

  void ShowListedItem(int position) {
    // position counts from 1. Values below that are turned away first, as the cast would make a
    // negative one huge; the list may also be shorter than the row of buttons.
    if (position < 1 || static_cast<std::size_t>(position) > GetLook().itemList.size()) return;
    const std::int64_t item = GetListedItem(position - 1);
    ShowRewardItemView(GetItemCounter(position - 1), {.rewardId = item, .rewardCount = GetItemNum(item)});
  }

  Ref<Node> area_;
  ResourceCounters counters_;
  std::vector<SkinEntry> skinList_;
  std::vector<FlipEntry> forceNotFlipXList_;
  Look ownLook_{kOrdinary, {}, {}};  // while no window asks for another
  std::int64_t diceId_ = ITEM_TYPES::item_dice;
};

bool WindowResourcesBar::OnDoEvent(const Event& event) {
  // These changes roll the number without the collecting animation; a resource that has flown in
  // plays it.
  const auto change = [this](int resource) { counters_.UpdateResPipeWithAnim(resource, false); };
  switch (event.GetEvent()) {
    case e_event_switch_recorder_mode:
      if (GameConfig.IsForRecorder()) area_->setVisible(GameConfig.IsShowRecorderUI());
      break;

    case e_event_system_refresh_window:
    case e_event_change_name_end:
    case e_event_ctype_refresh_maincity_ui:
      counters_.UpdateResources();
      UpdateItem();
      break;
    case e_event_type_items_updated: UpdateUI(); break;
    case e_event_type_corps_battle_player_refresh:
    case e_event_type_shop_resource_update: UpdateItem(); break;

    case e_event_refresh_huodong:
    case e_event_building_upgrade_complete:
    case e_event_building_build_start:
    case e_event_update_buildOrUpgrade_state:
      // A change in what is unlocked moves the counters, so the end points of the flights are
      // registered again afterwards.
      counters_.UpdateResourcesPos();
      counters_.RegisterResourceFlyEndPoint();
      break;
    case e_event_game_init: counters_.RegisterResourceFlyEndPoint(); break;

    // A change in what is held and one in the size of the store both alter the share, so they
    // start the same roll.
    case e_event_resource_gold_reduce:
    case e_event_resource_max_gold_change: change(RESOURCE_PROP_TYPE_GOLD); break;
    case e_event_resource_wood_reduce:
    case e_e_event_resource_max_wood_change: change(RESOURCE_PROP_TYPE_WOOD); break;
    case e_event_resource_oil_reduce:
    case e_event_resource_max_oil_change: change(RESOURCE_PROP_TYPE_OIL); break;
    case e_e_event_resource_iron_reduce:
    case e_event_resource_max_iron_change: change(RESOURCE_PROP_TYPE_IRON); break;
    case e_event_resource_diamond_reduce: change(RESOURCE_PROP_TYPE_DIAMOND); break;
    case e_event_fly_resource_item_move_end:
      if (const auto* flown = event.As<event_fly_resource_item_move_end>()) {
        counters_.UpdateResPipeWithAnim(flown->m_resourceType, true);
      }
      break;
    case e_event_world_box:
      if (const auto* box = event.As<event_world_box>()) counters_.OpenWorldMapBox(*box);
      break;

    case e_event_trigger_action_hide_show_main_city_ui_by_part:
      if (const auto* part = event.As<event_trigger_action_hide_show_main_city_ui_by_part>()) {
        HideShowPartOfUI(part->m_iUIPartId, part->m_bHide, part->m_bWithAnim);
      }
      break;

    case e_event_type_res_bar_restore: RestoreSkin(); break;
    case e_event_maincity_scene_switch_head:
      // The look on show becomes the bar's own before the list is cleared, so the bar keeps its
      // appearance as the scene switches. The list for the mirroring stays.
      ownLook_ = GetLook();
      skinList_.clear();
      break;
    case e_event_type_close_resource_bar_window: ForgetFrontWindow(); break;

    case e_event_worldmap_scene_switch_head: FocusWorldMap(); break;
    case e_event_build_army_group_resource_update: ClaimArmyGroupResource(); break;
  }
  // True for every event, also for those without a case.
  return true;
}

const RegisterWindow<WindowResourcesBar> kResourcesBar(ResourceBarParam::kWindow);

}  // namespace
