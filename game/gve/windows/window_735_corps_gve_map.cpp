// A rally's map: the plant's buildings, which the members attack, and the log of their attacks.
#include <algorithm>

#include "game/activity/activity_requests.h"
#include "game/battle/data_battle.h"
#include "game/building/data_attribute_buff.h"
#include "game/chat/windows/window_321_chat_preview.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/safe_area.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/undo.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/common/windows/window_202_floating_window.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/elite_army/data_elite_army.h"
#include "game/gve/data_gve.h"
#include "game/gve/windows/rally_views.h"
#include "game/gve/windows/window_211_battle_army.h"
#include "game/gve/windows/window_735_rally_map.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/windows/window_899_embattle.h"
#include "game/hud/windows/window_900_player_info_hud.h"
#include "game/panels/army_cards.h"
#include "game/player/resources.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/scene.h"

namespace {

// These are compared with RallyMapPoint::state. A value other than 1 or 2 is treated as idle.
enum BuildingState { kIdle = 0, kUnderAttack = 1, kDestroyed = 2 };

void CloseTip() { WindowManager.GetCurrentWindowManager().CloseWindow(FloatingWindowParam::kWindow); }

// ---- Attempts ----

std::int64_t GetMostPurchases() { return GetCorpsLimit(38); }
// The limit itself is excluded: with a limit of 3, the third purchase is allowed at a count of 2,
// and at 3 there are no more.
bool CanBuy() { return gGVEData.rallyMapData.profile.boughtCount < GetMostPurchases(); }

// The last price in the list applies to all further purchases.
std::int64_t GetNextPrice() {
  const auto row = TD.getTable("ct_corps_config").row(CORPS_CONST_KEY::rally_attack_cost_diamond);
  const auto prices = split(row ? row->strValue("value") : "", ",");
  // This has to come before the index is computed, since size() - 1 would wrap around for an empty
  // list.
  if (prices.empty()) return 0;
  // A negative count is read as 0, because the cast to an unsigned type would turn it into a huge
  // index. With prices "0,50,100", no purchase so far gives 0, one gives 50, and five give min(5,
  // 2) = 2, so 100.
  const auto bought = static_cast<std::size_t>(std::max(gGVEData.rallyMapData.profile.boughtCount, 0));
  return ToWholeNumber(prices[std::min(bought, prices.size() - 1)]).value_or(0);  // the first may be free
}

// SecondsUntil is negative for a past time, so its negation is the age; a time slightly ahead of
// the server's counts as age 0. An age of 2 hours and 5 minutes shows both parts, and one of 30
// seconds shows as 1 minute.
std::string GetAge(std::int64_t time) {
  const auto age = timeutils::FormatTimePeriod(std::max<std::int64_t>(-SecondsUntil(time), 0));
  if (age.hour > 0) return ToText(age.hour) + tr("loc_hour_long") + ToText(age.min) + tr("loc_minute_long");
  return ToText(std::max<std::int64_t>(age.min, 1)) + tr("loc_minute_long");
}

// The window draws from two sources. detail_ is fixed at opening and supplies the plant and its
// end, while buildings, attempts and records are read from gGVEData.rallyMapData, which changes
// while the window is open. Update events redraw the part concerned. An attack runs from
// TapBuilding through the bubble to either the line-up and StartBattle or straight to Sweep, with
// a purchase in between when no attempts are left.
class Window_Corps_GVE_Map : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("ui_hud_battle_gve.ani");
    CoverScreen(root->At("mask"));
    PlaceInSafeArea(root->At("left_center"), {0, 0.5});
    PlaceInSafeArea(root->At("right_center"), {1, 0.5});
    PlaceInSafeArea(root->At("left_bottom"), {0, 0});
    PlaceInSafeArea(root->At("right_bottom"), {1, 0});
    log_ = CreateList(
        PartAt(root, "fight_log_anim/slider"),
        {.count = [this] { return Count(records_); },
         .file = "fight_log_res_btn_gve_corps.ani",
         .heights = {52},
         .show = [this](int index, const Ref<Node>& row) { ShowRecord(GetRecord(index), row->At("res_anim")); },
         .click =
             [this](int index, const Ref<Node>& button) {
               if (button->buttonType() == "queren") ShowRecordTip(GetRecord(index));
             }});
    // This callback receives other button events besides clicks. KeepDestroyed must react to each
    // of them, as any may change the pose, whereas OnButton acts on the click alone.
    root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) {
      if (button->buttonType() == "jianzhu") KeepDestroyed(button->getParent());
      if (event == YXButtonEventClick) OnButton(button);
    };
    callbackOnUpdate = [this](double) { UpdateLastTime(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    rallyId_ = ReadParam<RallyMapParam>(param)->rallyId;
    const auto detail = GetRallyDetailDataById(rallyId_);
    detail_ = detail && detail->rally ? detail : Ref<RallyDetail>();
    // Without a detail nothing is drawn, and OnDoEvent, ShowLog and UpdateLastTime check for it
    // too, because UpdateRecordInfo reads detail_->rally.
    if (!detail_) return;
    UpdateUI();
    root->playAnimation("enter");
  }

  bool OnDoEvent(const Event& event) override {
    if (!detail_) return true;
    if (event.GetEvent() == EVENT_TYPE::e_event_type_gve_rally_update_map_point) UpdateMapInfo();
    // The list's position is asked for before UpdateRecordInfo replaces the records, so the answer
    // is about what the player was looking at.
    if (event.GetEvent() == EVENT_TYPE::e_event_type_gve_rally_add_new_record) UpdateRecordInfo(IsLogAtTop());
    return true;
  }

  // In the main city this is an ordinary step back. From another scene the whole scene is
  // replaced, which leads to the main city.
  void GoBack() override {
    if (SceneManager.GetCurScene()->GetSceneType() == SCENE_TYPE::SCENE_MAIN_CITY) return WindowBase::GoBack();
    SceneManager.ReplaceScene(SCENE_TYPE::SCENE_MAIN_CITY);
  }

  void OnClose() override {
    // The log changes the state of these companion windows, so closing the map opens the HUD and
    // chat with their usual settings and closes the army window that ShowLog opened.
    OpenWindow(PlayerInfoHudParam{.skinName = "hud", .animationName = "Push"});
    OpenWindow(ChatPreviewParam{.offsetX = 60, .animationName = "idle"});
    WindowManager.GetCurrentWindowManager().CloseWindow(BattleArmyParam::kWindow);
  }

 private:
  // This refers to the live data. An index or iterator into it holds only until the next map data,
  // which is why delayed steps go through CheckStanding first.
  static const std::vector<RallyMapPoint>& Buildings() { return gGVEData.rallyMapData.point; }
  static Ref<ConfigRow> GetLevel(std::int64_t level) { return TD.getTable("ct_h3o_levels").row(level); }

  void OnButton(const Ref<Node>& button) {
    const std::string& type = button->buttonType();
    // The tag on the button's parent is the building's level, put there by UpdateMapInfo; it is
    // not the place's index.
    if (type == "jianzhu") TapBuilding(button->getParent()->getTag());
    if (type == "huicheng") GoBack();
    // The plus button buys without a follow-up, so the empty callback leaves just the counter to
    // update.
    if (type == "jia") BuyAttackTimes({});
    if (type == "rizhi") ShowLog(true);
    if (type == "guanbi") ShowLog(false);
  }

  // ---- The map ----

  void UpdateUI() {
    UpdateAttackTimes();
    UpdateMapInfo();
    UpdateRecordInfo(true);
  }

  // The server reports attacks only with the map's next data; until then they are counted here.
  static int GetAttacksLeft() { return gGVEData.rallyMapData.profile.attackRemain - gGVEData.attacksSinceMapData; }

  // The counter shows what is left after attacks not yet reported: attackRemain 5 and
  // attacksSinceMapData 2 show as 3.
  void UpdateAttackTimes() {
    const Ref<Node> label = PartAt(root, "progress_anim/number_label");
    label->setString(tr("loc_h3o_times_left", {GetAttacksLeft()}));
    // The plus follows the text at a distance of 10, so it has to be placed after setString, once
    // the label has its new width.
    PartAt(root, "progress_anim/plus_anim")->setPositionX(label->getPosition().x + label->getContentSize().width + 10);
  }

  void UpdateMapInfo() {
    // The layout has places for the largest plant.
    for (std::size_t i = 1; const Ref<Node> place = FindPart(root, "build" + ToText(i)); ++i) {
      // Places are numbered from 1 and the loop ends at the first number without a node. With 4
      // buildings, build1 to build4 are visible and the rest are hidden.
      place->setVisible(i <= Buildings().size());
    }
    int destroyed = 0;
    for (std::size_t i = 0; i < Buildings().size(); ++i) {
      const RallyMapPoint& point = Buildings()[i];
      const auto level = GetLevel(point.level);
      // The building at index i stands in place i + 1, and ShowAttackBubbleTips and ShowRecordTip
      // count the same way.
      const Ref<Node> node = PartAt(root, "build" + ToText(i + 1)), building = node->At("building_anim");
      building->setSkin(level ? level->strValue("skin") : "");
      // Taps and button events find their building again through this tag, so it must remain the
      // level that they search for.
      building->setTag(static_cast<int>(point.level));
      const bool isDestroyed = point.state == kDestroyed, isAttacked = point.state == kUnderAttack;
      if (isDestroyed) ++destroyed;
      node->setSkin(isDestroyed ? "die" : isAttacked ? "attacking" : "ordinary");
      building->playAnimation(isDestroyed ? "dead2" : "push", 0, true);
      node->At("destroy_label")
          ->setString(tr(isDestroyed  ? "loc_gve_destroy_already"
                         : isAttacked ? "loc_gve_under_attack"
                                      : "loc_gve_idel"));
      const Ref<Node> map = PartAt(root, "map");
      // The point is given in the map's own coordinates. It goes through world space into those of
      // the map's parent, so the map's offset and scale are taken into account.
      node->setPosition(map->getParent()->convertToNodeSpace(map->convertToWorldSpace({point.posX, point.poxY})));
      const Ref<Node> name = node->At("name_label");
      name->setString(level ? tr(level->strValue("loc_name")) : "");
      node->At("lv_label")->setString(level ? level->strValue("level") : "");
      // The level sits 12 to the left of the name's left edge, taking the name as centred on its
      // position. At x 100 with a width of 80 that is 100 - 40 - 12 = 48. The name's text must be
      // set first.
      node->At("lv")->setPositionX(name->getPosition().x - name->getContentSize().width / 2 - 12);
    }
    // The count of destroyed buildings was gathered in the loop above, so both labels show the
    // same state as the buildings.
    const std::string share = tr("loc_gve_destroy_schedule", {destroyed, Count(Buildings())});
    PartAt(root, "progress_anim/progress_label")->setString(share);
    PartAt(root, "fight_log_anim/desc_label")->setString(share);
    PartAt(root, "city_anim/reddot")->setVisible(false);
  }

  // A touched button shows its own pose, but a ruin stays a ruin.
  void KeepDestroyed(const Ref<Node>& building) {
    const auto point = std::ranges::find(Buildings(), building->getTag(), &RallyMapPoint::level);
    if (point != Buildings().end() && point->state == kDestroyed) building->playAnimation("dead2", 0, true);
  }

  void TapBuilding(int level) {
    const auto point = std::ranges::find(Buildings(), level, &RallyMapPoint::level);
    // The tag may be from before the latest map data, so its level need not be found any more.
    if (point == Buildings().end()) return;
    if (point->state == kDestroyed) return GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_gve_tips_destroyed"));
    if (point->state == kUnderAttack) return WarnKey("loc_gve_tips_under_attack");
    // Just a building that is neither destroyed nor under attack gets here. The iterator becomes a
    // 0-based index, which the attack methods use from now on.
    ShowAttackBubbleTips(point - Buildings().begin());
  }

  // ---- Attacks ----

  void ShowAttackBubbleTips(std::size_t index) {
    const Ref<Node> node = PartAt(root, "build" + ToText(index + 1) + "/building_anim");
    const Ref<Node> bubble = Node::createNodeFromFile("popup_bubble_building_attack_gve.ani");
    // The answer is asked for once and captured by the click handler, so the bubble's skin and
    // what its sweep button does agree while it is open.
    const bool canSweep = GetVipFuncIsopen(ENUM_BUFFER_TYPE::BUFFER_TYPE_ASSEMBLE_QUICK).isOpen;
    bubble->setSkin(canSweep ? "btn2" : "btn1");
    Point place = node->convertToWorldSpace({0, 25});
    // The bubble goes above the building unless three times its board's height would pass the top
    // of the screen. On a screen 640 high with a board of 100, a point at y 300 reaches 600 and
    // stays above, while one at 400 reaches 700 and moves below.
    const bool isLow = place.y + 3 * bubble->At("board")->getContentSize().height > GetScreenSize().height;
    if (isLow) place = node->convertToWorldSpace({0, -10});
    bubble->playAnimation(isLow ? "down" : "upper");
    // There are three cases: with attempts left the labels are plain, with none left but purchases
    // open they show the price, and with neither the buttons turn grey.
    const bool isEmpty = GetAttacksLeft() <= 0, mustBuy = isEmpty && CanBuy();
    const struct {
      const char *anim, *label, *purchase;
    } buttons[] = {
        {"btn_anim1", "loc_attack", "loc_gve_attack_buy_button"}, {"btn_anim2", "loc_swap", "loc_gve_swap_buy_button"}};
    for (const auto& [anim, label, purchase] : buttons) {
      if (isEmpty && !mustBuy) bubble->At(anim)->setSkin("grey_kc1");
      bubble->At(std::string(anim) + "/btn_label")->setString(mustBuy ? tr(purchase, {GetNextPrice()}) : tr(label));
    }
    bubble->OnClick(WhileOpen([this, index, canSweep](const Ref<Node>& button) {
      // AttackRallyPoint leads on to the line-up window, so the bubble is closed here. A sweep
      // leaves it open until the answer arrives.
      if (button->buttonType() == "queren") {
        AttackRallyPoint(index);
        PostEvent(EVENT_TYPE::e_event_type_close_floating_window);
      }
      if (button->buttonType() == "saodang" && canSweep) AttackRallyPointMop(index);
    }));
    OpenWindow(FloatingWindowParam{.node = bubble, .position = place});
  }

  // Others may have destroyed the building since the player tapped it.
  static bool CheckStanding(std::size_t index) {
    // New map data may hold fewer buildings than when the index was taken.
    if (index >= Buildings().size()) return false;
    if (Buildings()[index].state != kDestroyed) return true;
    CloseTip();
    GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_gve_tips_destroyed"));
    return false;
  }

  // This opens the line-up only. The battle itself starts from the window's callback, which may
  // come much later.
  void AttackRallyPoint(std::size_t index) {
    if (!CheckStanding(index)) return;
    OpenEmbattleWindow(EmbattleWindowParam{.callback = WhileOpen([this, index] { StartBattle(index); })});
  }

  void StartBattle(std::size_t index) {
    // The battle is refused only if all three checks find nothing: heroes, trained troops and
    // elite troops. One of them is enough to go on.
    if (!CheckHeroCampHaveAttackHero(true) && !DataBuilding.hasArmyAvailableAttack() &&
        !CheckEliteArmyAttackFormation(true)) {
      return WarnKey("loc_no_army");
    }
    // The building is checked again, because time has passed in the line-up window.
    if (!CheckStanding(index)) return;
    // After the purchase the way starts over at AttackRallyPoint, so the player sees the line-up
    // again before the battle.
    if (GetAttacksLeft() <= 0) return BuyFirst([this, index] { AttackRallyPoint(index); });
    // The troop counts have to be recorded before the request, while the battle has not yet
    // changed them.
    DataBuilding.recordArmyTrainCountBeforeBattle();
    // The server is told the building's level as passId, not its index in the list.
    RequestPveStartBattle(
        PveStartParam{.pveType = BattlePveType::GVE, .passId = Buildings()[index].level, .rallyId = rallyId_});
    CloseTip();
  }

  void AttackRallyPointMop(std::size_t index) {
    if (!CheckStanding(index)) return;
    // Sweep checks the building once more, since it may fall while the player is deciding on the
    // purchase.
    if (GetAttacksLeft() <= 0) return BuyFirst([this, index] { Sweep(index); });
    Sweep(index);
  }

  void Sweep(std::size_t index) {
    if (!CheckStanding(index)) return;
    RequestVipMop({.pveType = BattlePveType::GVE, .passId = Buildings()[index].level, .rallyId = rallyId_},
                  [show = WhileOpen([this] { UpdateUI(); })](auto&&...) {
                    // A sweep is taken off attackRemain directly on its answer, and a count
                    // already at 0 stays there. This is done outside WhileOpen, because the data
                    // must be right even when this window no longer needs redrawing.
                    int& left = gGVEData.rallyMapData.profile.attackRemain;
                    if (left > 0) --left;
                    CloseTip();
                    show();
                  });
  }

  // The question comes once the button has been dealt with.
  void BuyFirst(std::function<void()> then) {
    if (!CanBuy()) return WarnKey("loc_gve_tips_buy_limited");
    root->scheduleOnce([this, then = std::move(then)] { BuyAttackTimes(then); }, 0.01, "buy");
  }

  void BuyAttackTimes(std::function<void()> callback) {
    // BuyFirst has tested this already, but the plus button comes here directly, and the count may
    // change during the short delay.
    if (!CanBuy()) return WarnKey("loc_gve_tips_buy_limited");
    const std::int64_t price = GetNextPrice();
    // The result is fixed when the dialog opens. It picks the price's colour and also decides in
    // onOK between buying and offering diamonds, so the two match.
    const bool canPay = GetPlayerResource(RESOURCE_CODE::DIAMOND) >= static_cast<double>(price);
    // The counter is updated first; then the callback resumes the attack or sweep for which the
    // attempts were bought.
    const auto bought = WhileOpen([this, callback = std::move(callback)] {
      UpdateAttackTimes();
      if (callback) callback();
    });
    OpenWindow(ConfirmDialogParam{
        .title = tr("loc_gve_attack_buy_title"),
        .content = tr("loc_gve_attack_buy_content", {price}),
        .buttons = {"{T=rich/diamond_12.png}" + std::string(canPay ? "{C=#FFFFFF}" : "{C=#FF6D5A}") + ToText(price)},
        .onOK = [canPay, bought, rally = rallyId_, show = WhileOpen([this] { UpdateUI(); })] {
          if (!canPay) return DataPlayer.askPlayerWhetherBuyDiamond();
          const UndoIfRefused askAgain([rally, show](host::RequestEnd end) {
            // Without an answer he may have bought it all the same.
            if (end == host::RequestEnd::kTimedOut) RequestRallyMapData(rally, show);
          });
          RequestBuyRallyAttackTimes(rally, askAgain.Unless(bought));
        }});
  }

  // ---- The log ----

  const RallyBattleRecord& GetRecord(int index) const { return records_[index]; }
  // A new record brings the list back to its first row, unless the player reads further down.
  bool IsLogAtTop() const {
    constexpr double kFurther = 42;
    // With fewer than two records there is nothing to scroll away from. Otherwise the offset must
    // be below 42, less than one row of 52: an offset of 30 still counts as the top, and 52 does
    // not.
    return Count(records_) < 2 || std::abs(log_->getMainNode()->getPosition().y) < kFurther;
  }

  void UpdateRecordInfo(bool fromTop) {
    const auto plant = TD.getTable("ct_corps_h3o").row(detail_->rally->gve.cfgId);
    // The dot depends on the number of unseen records, which ShowLog clears.
    PartAt(root, "fight_log/reddot")->setVisible(GetNewRecordNumByRallyId(rallyId_) > 0);
    PartAt(root, "fight_log_anim/title_label")->setString(tr("loc_gve_attack_log"));
    PartAt(root, "fight_log_anim/name_label")->setString(GetPlantName(plant.get()));
    // The data is copied in reverse, so records a, b, c are listed as c, b, a. Rows and clicks use
    // this copy, so their indexes stay valid until the next refresh.
    records_.assign(gGVEData.rallyMapData.record.rbegin(), gGVEData.rallyMapData.record.rend());
    PartAt(root, "fight_log_anim/number_label")->setString(tr("loc_gve_attack_times", {Count(records_)}));
    log_->refresh(fromTop);
    UpdateLastTime();
  }

  void UpdateLastTime() {
    const Ref<Node> label = PartAt(root, "fight_log_anim/time_label");
    // The update callback also runs when no detail was found, so the label gets an empty time
    // then.
    if (!detail_) return label->setString(tr("loc_badarmy_time_left", {""}));
    const std::int64_t left = SecondsUntil(detail_->rally->gve.endAt);
    // After the plant's end the label keeps its last text.
    if (left < 0) return;
    const auto period = timeutils::FormatTimePeriod(left);
    label->setString(tr("loc_badarmy_time_left", {period.text, period.day, period.hour, period.min, period.sec}));
  }

  static std::string Describe(const RallyBattleRecord& record) {
    const auto level = GetLevel(record.attackWhat);
    // A record with all stars reads as a destroyed building, one with fewer as a mere attack.
    return tr(record.star == kAllStars ? "loc_gve_destroy" : "loc_gve_attack",
              {record.who.name, level ? tr(level->strValue("loc_name")) : ""});
  }

  static void ShowRecord(const RallyBattleRecord& record, const Ref<Node>& row) {
    const auto level = GetLevel(record.attackWhat);
    row->At("building_icon")->setSkin(level ? level->strValue("skin") : "");
    row->At("desc_label")->setString(Describe(record));
    row->At("time_label")->setString(GetAge(record.time));
    row->At("new")->setVisible(false);
  }

  void ShowLog(bool isOpen) {
    if (!detail_) return;
    const std::string animation = isOpen ? "out" : "enter";
    root->playAnimation(animation);
    // The unseen count must be cleared before UpdateRecordInfo, which otherwise would show the red
    // dot again.
    ClearNewRecordNumByRallyId(rallyId_);
    UpdateRecordInfo(true);
    PartAt(root, "fight_log_anim")->setVisible(isOpen);
    if (isOpen) PartAt(root, "fight_log_anim")->playAnimation("Push");
    // The HUD, army and chat windows are given the same animation name as this window, so they
    // change together when the log opens or closes.
    OpenWindow(PlayerInfoHudParam{.animationName = animation, .isForceNotFlipX = true});
    OpenWindow(BattleArmyParam{{4, 49}, animation});
    OpenWindow(ChatPreviewParam{.offsetX = 0, .animationName = animation, .isForceNotFlipX = true});
  }

  // Beside the building, with what the attacker had.
  void ShowRecordTip(const RallyBattleRecord& record) const {
    const auto level = GetLevel(record.attackWhat);
    const auto point = std::ranges::find(Buildings(), record.attackWhat, &RallyMapPoint::level);
    // The tip needs both the level's config and a place to stand beside; without either it is not
    // opened.
    if (!level || point == Buildings().end()) return;
    const Ref<Node> tip = Node::createNodeFromFile("popup_dispatch_army_building_gve.ani");
    tip->playAnimation("Push");
    tip->At("building_icon")->setSkin(level->strValue("skin"));
    tip->At("lv_label")->setString(level->strValue("level"));
    tip->At("name_label")->setString(Describe(record));
    tip->At("army_specifics")->setString(tr("loc_report_eventTips_text_troopRes"));
    // The cards are split over two strips: this one has the heroes alone, the next has elite and
    // ordinary troops, which need the attacker's nation.
    ShowArmyStrip(
        tip->At("slider_hero"),
        {.cards = MakeArmyCards(record.hero, {}, 0, {}), .file = "card_hero_army_item_common.ani", .width = 62});
    ShowArmyStrip(tip->At("slider_army"),
                  {.cards = MakeArmyCards({}, record.elite, record.who.nation, record.armies),
                   .file = "card_hero_army_item_common.ani",
                   .width = 53});
    tip->At("btn_anim/btn_label")->setString(tr("loc_report_common_btn_review"));
    tip->OnClick([](const Ref<Node>& button) {
      if (button->buttonType() == "chakan") WarnKey("loc_unavailable");
    });
    const Ref<Node> building = PartAt(root, "build" + ToText(point - Buildings().begin() + 1));
    // This is the width lost on both sides together, so the right edge keeps half of it. A screen
    // of 800 with a safe width of 740 gives 60, and a margin of 30.
    const double unsafe = GetScreenSize().width - GetSafeAreaSize().width;
    OpenTip(tip, {.parent = building,
                  .background = tip->At("board_node"),
                  .edges = {{TipEdge::Right, TipWhen::Always, unsafe / 2}, {TipEdge::Bottom, TipWhen::Always}},
                  .isKeepOpen = true});
  }

  std::int64_t rallyId_ = 0;
  // Null if the rally was unknown at opening. Later events do not replace it.
  Ref<RallyDetail> detail_;
  std::vector<RallyBattleRecord> records_;  // the newest first
  Ref<GUIScrollSlider> log_;
};

const RegisterWindow<Window_Corps_GVE_Map> kMap(RallyMapParam::kWindow);

}  // namespace
