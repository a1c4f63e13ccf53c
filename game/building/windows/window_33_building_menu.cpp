// Window 33, the menu over the selected building: its name and level, and the buttons for what can be done with it. The
// host says which object is selected, and performs most of the operations.
#include <algorithm>
#include <map>
#include <optional>

#include "game/building/building_operations.h"
#include "game/building/data_build_task.h"
#include "game/building/data_building.h"
#include "game/building/data_city_layout.h"
#include "game/building/garrison_heroes.h"
#include "game/building/speedup_advert.h"
#include "game/building/speedup_requests.h"
#include "game/building/windows/window_310_building_info.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/logger.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/elite_army/windows/window_520_elite_army_list.h"
#include "game/equip/data_equip.h"
#include "game/equip/windows/workshop/window_350_equip_make.h"
#include "game/guide/focus.h"
#include "game/guide/guide.h"
#include "game/guide/scenes.h"
#include "game/guide/windows/window_232_guide_arrow.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/windows/roster/window_402_heroes_recruit.h"
#include "game/heroes/windows/window_430_hero_garrison_list.h"
#include "game/icons/hero_icons.h"
#include "game/items/price.h"
#include "game/items/windows/window_301_item_speedup.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/enemy_city.h"
#include "host/data/player.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/script_handler.h"
#include "host/ui/focus_layer.h"

namespace {

using namespace BUILDING_MENU_OPERATION;
using namespace EVENT_TYPE;

// Keeps a menu of operations over the selected building. A selection event reaches Select, which
// decodes the object's record, asks for the operations it allows and lays them out as slots; op_
// holds them in slot order and leads from a tapped button back to its operation. A tap has to pass
// the tutorial's gate, then the layer does its own part and usually reports the choice to the host
// by an event. While the menu is visible, updates keep it at the building and renew a few
// pictures. focusLayer_ marks a focus of the tutorial, whose end must also release the menu lock.
constexpr std::int64_t kNothing = -1;
constexpr double kBelowObject = 12;  // how far below the object's place the menu stands

// In other kinds of scene UpdateBuildingMenu and UpdateMenuPosition return early, so the menu is
// neither filled nor moved.
bool IsCityGame(const SceneGame& game) {
  const int type = game.GetGameType();
  return type == ENUM_GAME_DEF::GAME_CITY || type == ENUM_GAME_DEF::GAME_RESOURCE_POINT ||
         type == ENUM_GAME_DEF::GAME_CITY_LAYOUT;
}

// When the camera zooms in, the menu grows by only part of that.
double calcScaleReduce(double scale, double mid, double rate) {
  // The result is a correction on top of the camera's own scale. With mid 1 and rate 0.7, a camera
  // at 2 gives 1.7 / 2 = 0.85, so the menu appears at 2 * 0.85 = 1.7 times its size. A scale of 0
  // is answered with 0 to avoid dividing by it.
  return scale == 0 ? 0 : (mid + (scale - mid) * rate) / scale;
}

class WindowBuildingMenu : public WindowScene {
 public:
  void InitUI() override {
    callbackOnUpdate = [this](double) { OnUpdate(); };
    root = GetUILayer();
    menu_ = Node::createNodeFromFile("ui_building_menu.ani");
    // The comparison with menu_ keeps the end of another node's animation from counting as the
    // menu's own. A menu hidden before its animation ends isn't reported either.
    menu_->callbackAnimEnd = [this](const Ref<Node>& node, const std::string&) {
      if (node == menu_ && menu_->isVisible()) TellShown();
    };
    menu_->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "operation") OnClickSlot(button);
    });
    root->addChild(menu_, 1'000'001);
    menu_->setVisible(false);
    // The layout's size is kept because ShowInfo resizes the frame. Read later, it would give the
    // width left by an earlier name and not the minimum.
    nameFrame_ = menu_->At("info/name_frame")->getContentSize();
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case e_event_select_build:
        if (const auto* chosen = event.As<event_select_build>()) Select(chosen->m_nBuildID);
        break;
      case e_event_scene_do_change_camera:
        if (const auto* camera = event.As<event_scene_do_change_camera>()) {
          setUIScale(calcScaleReduce(camera->m_fCurScale, 1.0, 0.7));
        }
        break;
      case e_event_trigger_action_focus_building_operation_button:
        if (const auto* focus = event.As<event_trigger_action_focus_building_operation_button>()) {
          FocusSlot(focus->m_buttonId);
        }
        break;
      case e_event_trigger_action_focus_ui_node:
        if (const auto* focus = event.As<event_trigger_action_focus_ui_node>()) FocusNode(*focus);
        break;
      case e_event_scene_exit:
        if (const auto object = FindSelected()) object->setUnSelected();
        break;
      // RebuildCorpsBuilding names this event and the next as the ways to resume a rebuild that
      // couldn't be paid at once. The flag says whether diamonds are to be used.
      case e_event_type_use_item_continue_rebuild_corps_building: RebuildCorpsBuilding(false); break;
      case e_event_type_use_diamond_continue_rebuild_corps_building: RebuildCorpsBuilding(true); break;
      case e_event_type_watched_func_advertisment:
        if (IsSpeedupAdvertWatched(GetWindowId())) UseAdvertismentSpeed();
        break;
      case e_event_type_update_func_advertisment:
        // Rebuilding is needed only if the advert button is on show and no advert is left; the
        // operations are then asked for afresh.
        if (!FindFace(kBuildingOperation_advertismentSpeedUp) || GetSpeedupAdvert()) break;
        UpdateBuildingMenu();  // today's last advert has been spent
        UpdateMenuPosition();
        break;
      case e_event_click_repair_army_group_icon: RepairArmyGroup(); break;
      default: break;
    }
    return true;
  }

  // Undoes what reaches beyond this object: the menu lock of a running focus, the node added to
  // the UI layer and the building record shared through gBuildTasks.
  void OnClose() override {
    if (focusLayer_) EndFocus();
    op_.clear();
    selectBuildingId_ = kNothing;
    menu_->removeFromParent();
    gBuildTasks.buildingData.reset();
  }

 private:
  // ---- The selection ----

  Ref<SceneObject> FindSelected() const {
    // Callers must expect an empty result, be it for want of a game, of a selection or of an
    // object with that id in the scene.
    const auto game = GetCurGame();
    return game && selectBuildingId_ != kNothing ? game->GetObjectByObjID(selectBuildingId_) : Ref<SceneObject>();
  }

  void Select(std::int64_t objId) {
    const auto game = GetCurGame();
    // Outside peace the call changes nothing, so the earlier selection and its menu stay as they
    // are.
    if (game && !game->IsPeaceGame()) return;
    selectBuildingId_ = objId;
    constexpr int kRemoving = 2;
    const bool isLayout = game && game->GetGameType() == ENUM_GAME_DEF::GAME_CITY_LAYOUT;
    if (isLayout && gCityLayoyutData.viewState == kRemoving) return menu_->setVisible(false);
    // Cleared before UpdateBuildingMenu, which can return early. Otherwise the visible menu would
    // still run the operations of the building selected before.
    op_.clear();
    menu_->setVisible(objId != kNothing);
    if (objId == kNothing) return;
    UpdateBuildingMenu();
    UpdateMenuPosition();
    // Both guides search op_, so they come after the rebuild. The trigger guide gets its turn only
    // if the unforced one found no button here.
    if (!CheckUnforcedGuide()) CheckTriggerGuide();
  }

  void UpdateBuildingMenu() {
    const auto game = GetCurGame();
    const auto object = FindSelected();
    if (!object || !IsCityGame(*game)) return;
    const auto record = MessageCodec::Decode<TRBBuilding>(object->GetObjectData());
    if (!record) return;
    // Reached only with a decoded record; before that, a failure leaves the members as they were.
    // From here building_, buildingData_ and op_ change together, because skins and clicks combine
    // them.
    building_ = object;
    buildingData_ = gBuildTasks.buildingData = MakeRef<TRBBuilding>(*record);
    op_ = GetBuildingOperations(*game, *object, *record);
    ShowSlots(game->IsPeaceGame());
    ShowInfo(*game);
    QWEnergyManager.beginHighUsage("ui", 3);
  }

  // ---- The buttons. Slots count from 1 ----

  Ref<Node> GetFace(int slot) const { return menu_->At("button" + ToText(slot)); }
  // A slot has two nodes: the face carries picture and label, and this area is what the tutorial
  // points at.
  Ref<Node> GetClickArea(int slot) const { return menu_->At("event" + ToText(slot)); }

  void ShowSlots(bool isPeaceGame) {
    const bool isNew = buildingData_->id.value_or(0) <= kNewBuildingId;
    // The animation arranges the buttons: "1" outside peace, "new2" for an id up to
    // kNewBuildingId, otherwise the number of operations, so five of them play "5".
    menu_->playAnimation(!isPeaceGame ? "1" : isNew ? "new2" : ToText(op_.size()));
    for (const Ref<Node>& node : {GetFace(1), GetClickArea(1)}) node->setVisible(isPeaceGame);
    for (int slot = 1; slot <= Count(); ++slot) SetButtonSkin(op_[slot - 1], GetFace(slot));
    buttons_.clear();
    for (int slot = 1; slot <= Count(); ++slot) buttons_[slot] = GetClickArea(slot);
    // The tutorial's numbers were written for a layout with these two the other way round.
    if (isNew && op_.empty()) buttons_ = {{1, GetClickArea(2)}, {2, GetClickArea(1)}};
  }

  void SetButtonSkin(int operation, const Ref<Node>& face) {
    const auto [skin, label] = GetButtonSkin(operation, *building_);
    face->setSkin(skin);
    face->At("label")->setString(label);
  }

  // The pictures of these buttons change while the menu is open; their labels stay until it is shown anew.
  void UpdateSlots() {
    for (int slot = 1; slot <= Count(); ++slot) {
      const int operation = op_[slot - 1];
      const bool isLive =
          operation == kBuildingOperation_resource_gather || operation == kBuildingOperation_switch_patrol_ai ||
          operation == kBuildingOperation_confirmBuild;
      if (!isLive) continue;
      const Ref<Node> face = GetFace(slot);
      // Runs on each update of a visible menu, so the skin is set only when it differs from the
      // one shown.
      if (const std::string skin = GetButtonSkin(operation, *building_).skin; skin != face->getSkin()) {
        face->setSkin(skin);
      }
    }
  }

  // ---- The plate with name and level ----

  struct NameAndLevel {
    std::string name;
    std::int64_t level = 0;
  };
  // Goes from the special to the general: a super weapon takes name and level from its set, a
  // removable obstacle gets a name by model and nation, with the player's nation as fallback, and
  // the rest use the namekey of their row. If the set or the row is missing, the name is empty and
  // the level is the building's own.
  NameAndLevel GetNameAndLevel(const Ref<ConfigRow>& row) const {
    const std::int64_t level = buildingData_->level.value_or(0);
    if (const std::int64_t weapon = DataBuilding.getSuperWeaponModelId(buildingData_->id.value_or(0)); weapon > 0) {
      const Ref<ConfigRow> set = DataBuilding.getSuperWeaponSetById(weapon);
      return set ? NameAndLevel{tr(set->strValue("namekey")), set->intValue("level")} : NameAndLevel{"", level};
    }
    if (!row) return {"", level};
    if (row->intValue("sub_type") == ENUM_BUILDING_SUBTYPE::EBS_REMOVABLE) {
      return {DataBuilding.getObstacleName(
                  buildingData_->modelId.value_or(0), buildingData_->nation.value_or(DataPlayer.GetNationType())),
              level};
    }
    return {tr(row->strValue("namekey")), level};
  }

  void ShowInfo(const SceneGame& game) {
    constexpr double kNameMargin = 80, kLevelMargin = 5, kAboveIcon = 12;
    const std::int64_t model = buildingData_->modelId.value_or(0);
    const Ref<Node> info = menu_->At("info");
    const bool isHired = model == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_EMPLOYATTACKBARRCK;
    info->playAnimation(isHired ? "shuzishengjichuxian1" : "shuzishengjichuxian");

    const Ref<ConfigRow> row = DataBuilding.GetSelfBuildingDataByGroupID(model, buildingData_->level.value_or(0));
    const auto [name, level] = GetNameAndLevel(row);
    const Ref<Node> nameLabel = info->At("name_label"), levelLabel = info->At("lv_label");
    nameLabel->setString(name);
    // An obstacle shows the hq_level of its row in place of a level of its own, or 0 if there is
    // no row.
    const bool isObstacle = building_->GetObjectCustomType() == ENUM_OBJECT_TYPE::OBJECT_OBSTACLE;
    levelLabel->setString(
        isObstacle ? tr("loc_clean_level_info", {row ? row->intValue("hq_level") : 0}) : tr("loc_level_num", {level}));
    // The frame grows with the name but doesn't fall below the layout's width. If that is 200, a
    // name 150 wide gives 230, while one 100 wide would need 180 and leaves it at 200.
    info->At("name_frame")
        ->setContentSize(
            {std::max(nameFrame_.width, nameLabel->getContentSize().width + kNameMargin), nameFrame_.height});
    const Ref<Node> levelFrame = info->At("level_frame");
    levelFrame->setContentSize(
        {levelLabel->getContentSize().width + kLevelMargin, levelFrame->getContentSize().height});
    ShowHero(info->At("hero_card"));

    const Point object = GetPlace(game, *building_), shown = building_->GetObjectShow()->getPosition();
    const Point icon = building_->GetAnimIconPoint();
    // The difference between icon and object is the icon's offset from the building, which suits a
    // plate placed relative to the menu. With object (100, 200), icon (110, 260) and shown (0, 0),
    // the plate goes to (10, 72).
    info->setPosition(icon.x - object.x + shown.x, icon.y - object.y + shown.y + kAboveIcon);
  }

  void ShowHero(const Ref<Node>& card) {
    const std::int64_t needed = GetGarrisonOpenLevel(buildingData_->modelId.value_or(0));
    // A needed level of 0 or less means no garrison here. If 5 is needed, level 4 hides the card,
    // and level 5 shows it provided GetGarrisonHero finds a hero.
    const bool isOpen = needed > 0 && buildingData_->level.value_or(0) >= needed;
    const Ref<HeroRecord> hero = isOpen ? GetGarrisonHero(*buildingData_) : Ref<HeroRecord>();
    card->setVisible(static_cast<bool>(hero));
    if (!hero) return;
    card->setSkin("ordinary");
    ShowHeroHeadIcon(card->At("hero_head"), DescribeHero(*hero));
  }

  // ---- The place over the building ----

  static Point GetPlace(const SceneGame& game, const SceneObject& object) {
    const Point origin = object.GetOrigin();
    // The origin lies on the ground plane, so its y becomes the third coordinate and the height
    // between them is 0.
    return game.GetRenderPosition({origin.x, 0, origin.y});
  }

  void UpdateMenuPosition() {
    constexpr double kHeight = 95;  // that the buttons reach down
    const auto game = GetCurGame();
    if (selectBuildingId_ < 0 || !game || !IsCityGame(*game)) return;
    const auto object = FindSelected();
    if (!object) return;
    const Point place = GetPlace(*game, *object);
    const double scale = getScaleX(), y = place.y - kBelowObject;
    // Tells how far the buttons would reach under the lower edge of the map. At scale 1, with that
    // edge at 0 and place.y at 60, y is 48, below is 95 - 48 = 47 and the menu is raised to 95, so
    // the buttons end at the edge. A negative value means there is room and y stays.
    const double below = game->GetMapContentRect().y - (y - kHeight * scale);
    menu_->setPosition(place.x, below > 0 ? y + below * scale : y);
  }

  void setUIScale(double scale) {
    // The layer keeps the scale too, because UpdateMenuPosition reads it back through getScaleX.
    setScale(scale);
    menu_->setScale(scale);  // its layer follows the camera alone
  }

  void OnUpdate() {
    // A focus can also end without a tap on its button, and the menu lock would then stay on. The
    // test stands before the check for visibility so that it works for a hidden menu as well.
    if (focusLayer_ && !IsFocusHere(focusLayer_, menu_)) EndFocus();
    if (selectBuildingId_ < 0 || !menu_->isVisible()) return;
    UpdateSlots();
    UpdateMenuPosition();
  }

  // ---- The guides ----

  void TellShown() {
    // The menu can become visible for an object whose record couldn't be read, and then there may
    // be no model or level to report.
    if (!buildingData_) return;
    event_trigger_event_building_operation_show shown;
    shown.m_buildingModelId = buildingData_->modelId.value_or(0);
    shown.m_buildingLevel = buildingData_->level.value_or(0);
    PostEvent(shown.Make());
  }

  // The face of the first slot with the operation; empty when it isn't offered.
  Ref<Node> FindFace(std::optional<int> operation) const {
    // op_ counts from 0 and slots from 1, so the operation at op_[2] has its face in slot 3. An
    // empty operation is treated like one that isn't offered.
    const auto found = operation ? std::ranges::find(op_, *operation) : op_.end();
    return found == op_.end() ? Ref<Node>() : GetFace(static_cast<int>(found - op_.begin()) + 1);
  }

  // The result says whether this guide pointed at a button, and with that whether Select goes on
  // to the trigger guide.
  bool CheckUnforcedGuide() {
    if (!GetIsInUnforcedGuide() || !GetUnforcedGuideBuildingObjId()) return false;
    const Ref<Node> face = FindFace(GetUnforcedGuideBuildingOperationType());
    if (face) FocusOneButton(face);
    return static_cast<bool>(face);
  }

  bool CheckTriggerGuide() {
    if (!GetIsTriggerGuide() || !GetTriggerGuideBuildingObjId()) return false;
    const Ref<Node> face = FindFace(GetTriggerGuideBuildingOperationType());
    if (!face) return false;
    OpenWindow(GuideArrowParam{.focusNode = face, .arrowText = tr("loc_guide_tactics_click_7"), .isForce = true});
    return true;
  }

  static void PointAt(const Ref<Node>& node) {
    event_trigger_layer_focus_button focus;
    focus.m_pButtonNode = node;
    PostEvent(focus.Make());
  }

  // The tutorial lets the player tap one slot only.
  void FocusSlot(int slot) {
    // The search goes through buttons_ and not op_, since a new building without operations still
    // has two areas to point at.
    const auto found = buttons_.find(slot);
    if (found == buttons_.end()) {
      return logger.info("the tutorial points at button %d of a building that has %d", slot, Count());
    }
    PointAt(found->second);
    // Looked up after PointAt has posted the event that asks for the focus. If no such layer is
    // found, focusLayer_ is empty and the menu isn't locked.
    focusLayer_ = RefCast<FocusLayer>(WindowManager.GetCurrentWindowManager().GetWindowByID(FocusLayer::kWindowId));
    if (focusLayer_) GameScriptHandler.setLockBuildingMenu(true);
  }

  void FocusNode(const event_trigger_action_focus_ui_node& focus) {
    // The event names its window, and one meant for another is ignored. This kind of focus isn't
    // stored in focusLayer_, so it adds no restriction in PassFocus.
    if (focus.m_windowId != GetWindowId()) return;
    if (const Ref<Node> node = menu_->Find(focus.m_nodePathName)) PointAt(node);
  }

  // Pointer and lock are cleared together: a set focusLayer_ is this class's only record that it
  // holds the lock.
  void EndFocus() {
    focusLayer_ = nullptr;
    GameScriptHandler.setLockBuildingMenu(false);
  }

  // Whether the guide lets a click through.
  bool PassFocus(const Ref<Node>& button) {
    // With no focus set, taps work outside the tutorial and are dropped while it runs.
    if (!focusLayer_) return !DataPlayer.IsInGuideStatus();
    if (button != focusLayer_->getFocusButtonNode()) return false;
    if (DataPlayer.IsInGuideStatus()) DataCountRecord.saveGuideStepValue();
    focusLayer_->cleanFocusState();
    focusLayer_->setLockScreen(true);
    // Comes last because it clears focusLayer_, which the calls above still use.
    EndFocus();
    return true;
  }

  // ---- The operations ----

  int Count() const { return static_cast<int>(op_.size()); }

  void OnClickSlot(const Ref<Node>& button) {
    const int slot = GetButtonNumber(*button);
    // Slots count from 1, so button 2 runs op_[1]. The check keeps a number without an operation
    // from indexing past op_.
    if (slot < 1 || slot > Count()) return logger.error("no operation for button %d of the building menu", slot);
    const int operation = op_[slot - 1];
    if (PassFocus(button)) OnClickMenu(operation);
  }

  // Does the layer's part first and then reports the operation together with the building it was
  // chosen for.
  void OnClickMenu(int operation) {
    const Ref<SceneObject> object = building_;  // windows that open here may select another
    if (!RunOperation(operation)) return;
    event_building_operation_back chosen;
    chosen.m_pSender = object;
    chosen.m_iOperationId = operation;
    PostEvent(chosen.Make());
  }

  // The layer's part of it. False: the host doesn't have to be told.
  bool RunOperation(int operation) {
    const std::int64_t id = buildingData_->id.value_or(0);
    // A case that ends in break is still reported to the host, even if it has opened a window or
    // shown a warning, and so is an operation without a case. Returning false is what holds the
    // event back, as for a change of nation refused during an upgrade.
    switch (operation) {
      case kBuildingOperation_ChangeNationUI:
        if (!DataPlayer.IsLevelUpSth()) break;
        WarnKey("loc_change_nation_limited");
        return false;
      case kBuildingOperation_commander_center: OpenWindow(HeroesRecruitParam{}); return false;
      case kBuildingOperation_speedUpItem: OpenWindow(SpeedupWindowParam{.id = id}); break;
      case kBuildingOperation_advertismentSpeedUp:
        // The window's id goes along so that the event for a watched advert can be matched to this
        // layer with IsSpeedupAdvertWatched. The callback and that event both end in
        // UseAdvertismentSpeed.
        UseSpeedupAdvert(GetWindowId(), GetSpeedupAdvertMinutes(GetBuildingJobSeconds(*buildingData_)), [this] {
          UseAdvertismentSpeed();
        });
        break;
      case kBuildingOperation_rebuilding: RepairArmyGroup(); break;
      case kBuildingOperation_open_army_group: OpenCorps(); break;
      case kBuildingOperation_heroCamp: OpenWindow(HeroGarrisonListParam{.buildId = id, .onlyShowDefend = true}); break;
      case kBuildingOperation_eliteArmy: OpenWindow(EliteArmyListParam{.buildId = id, .onlyShowDefend = true}); break;
      case kBuildingOperation_equipMake: OpenWindow(EquipMakeParam{}); break;
      case kBuildingOperation_equipDevelop: RequestOpenEquipUradeUI(); break;
      case kBuildingOperation_buildingGarrison: OpenWindow(BuildingGarrisonParam{id}); break;
      case kBuildingOperation_buildingGarrisonLock:
        WarnKey("loc_building_garrison_unlock", {GetGarrisonOpenLevel(buildingData_->modelId.value_or(0))});
        break;
      case kBuildingOperation_buildingGarrisonTotal: OpenWindow(kGarrisonTotalWindow); break;
      case kBuildingOperation_not_putBack: WarnKey("loc_base_composition_tips1"); break;
      default: break;
    }
    return true;
  }

  // ---- The advert that shortens a job ----

  void UseAdvertismentSpeed() {
    if (!buildingData_) return;
    // The menu is rebuilt in the callback because a shortened job can change which operations are
    // offered.
    RequestAdvertSpeedup(buildingData_->id.value_or(0), WhileOpen([this] {
                           UpdateBuildingMenu();
                           UpdateMenuPosition();
                         }));
  }

  // ---- The alliance's ruined headquarters ----

  static double GetRebuildCost() { return GetCorpsConstValue(CORPS_CONST_KEY::rebuild_cost_gold).value_or(0); }

  void RepairArmyGroup() {
    if (!CheckCorpsLevel()) return;
    const double gold = GetRebuildCost();
    // Red shows that the gold falls short. The button can be pressed all the same, and the
    // shortfall is left to Cover.
    const std::string colour = GetPlayerResource(RESOURCE_CODE::GOLD) >= gold ? "{C=#ffffff}" : "{C=#ff0000}";
    OpenWindow(ConfirmDialogParam{
        .title = tr("loc_guild_rebuild_title"),
        .content = tr("loc_guild_rebuild_content", {gold}),
        .buttons = {tr("loc_confirm") + "{N}{T=rich/consume_gold_09.png} " + colour + ToText(gold)},
        .buttonSkins = {"blue_kc1"},
        .onOK = WhileOpen([] { RebuildCorpsBuilding(false); })});
  }

  // Uses no member, so the dialog and both resume events can call it alike. Without a payment
  // nothing is requested, and a later attempt enters again through OnDoEvent.
  static void RebuildCorpsBuilding(bool isUseDiamond) {
    const auto payment =
        Cover({.gold = GetRebuildCost(),
               .resume = {.useDiamond = e_event_type_use_diamond_continue_rebuild_corps_building,
                          .useItem = e_event_type_use_item_continue_rebuild_corps_building}},
              isUseDiamond);
    if (!payment) return;
    RequestRebuildCorpsBuilding([payment] {
      // The payment is booked in the request's callback and not when the request is sent. The
      // lambda holds its own copy, as the local one is gone by then.
      payment->Book();
      PostEvent(e_event_type_corps_update_red_point);
    });
  }

  std::int64_t selectBuildingId_ = kNothing;  // an object of the scene
  std::vector<int> op_;                       // the operations offered, in the order of the slots
  std::map<int, Ref<Node>> buttons_;          // the slots' click areas, as the tutorial numbers them
  // This and the record stay set after the building is deselected. It is the emptied op_ that
  // leaves nothing to run.
  Ref<SceneObject> building_;
  Ref<TRBBuilding> buildingData_;
  Ref<FocusLayer> focusLayer_;  // while the tutorial lets the player tap one slot only
  Ref<Node> menu_;
  Size nameFrame_;  // in the layout
};

const RegisterWindow<WindowBuildingMenu> kBuildingMenu(WINDOW_TYPE::LAYER_CITY_BUILDING_MENU);

}  // namespace
