#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/utils.h"
#include "game/guide/focus.h"
#include "game/heroes/data_embattle.h"
#include "game/panels/formation_units.h"
#include "game/player/config_models.h"
#include "game/top_pvp/windows/siege/window_1235_siege_pickers.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/building.h"
#include "host/data/enemy_city.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/ui/focus_layer.h"

namespace {

constexpr Size kBox{522, 322};
constexpr int kMost = 7;

class WindowTopPvpCityArmyList : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_assembly_area_ordinary.ani", kBox);
    list_ = CreateList(root->At("slider"), {.count = [this] { return Count(armies_); },
                                            .file = "popup_assembly_area_ordinary_item_btn.ani",
                                            .heights = {150},
                                            .show = [this](int i, const Ref<Node>& card) { ShowArmy(At(i), card); },
                                            .click = [this](int i, const Ref<Node>& button) { OnCard(At(i), button); },
                                            .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
    root->OnClick([this](const Ref<Node>& button) {
      if (focus_) return;
      if (button->buttonType() == "guanbi") WindowManager.GetCurrentWindowManager().CloseWindow(510);
      if (button->buttonType() == "guanbi" || button->buttonType() == "fanhui") GoBack();
    });
    root->callbackAnimEnd = [this](const Ref<Node>& node, const std::string& name) {
      if (node != root || name != "Animation") return;
      list_->setScrollEnabled(!focus_);
      EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_trigger_event_enter_soldier_train_list);
    };
  }

  int OnGetWindowType() const override { return 1235; }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<SiegeArmyPickerParam>(param);
    focus_.reset();
    SetCloseableMask(true);
    UseNationSprites();
    const auto barrack = GetBarrack();
    root->At("title")->setSkin(barrack.armyModelId.value_or(0) > 0 ? "big_res_btn" : "big_res");
    root->At("title/title_label")->setString(DataBuilding.GetBuildingName(param_.buildGroupID));
    PrepareListData();
    list_->refresh(true);
    list_->setScrollEnabled(false);  // until it has come in
    root->playAnimation("Animation");
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_soldier_message_back:
      case EVENT_TYPE::e_event_type_resource_not_enough_close:
        if (!focus_) GoBack();
        break;
      case EVENT_TYPE::e_event_trigger_action_focus_soldier_in_soldier_list:
        if (const auto* focus = event.As<event_trigger_action_focus_soldier_in_soldier_list>())
          FocusOneSoldier(focus->m_soldierIndex);
        break;
    }
    return true;
  }

 private:
  std::int64_t At(int index) const { return armies_[static_cast<std::size_t>(index)]; }

  TRBBuilding GetBarrack() const {
    const auto barrack = MessageCodec::Decode<TRBBuilding>(DataBuilding.getBuildingDataByBuildingId(param_.buildId));
    return barrack ? *barrack : TRBBuilding();
  }

  // The nation's ordinary armies, in their order.
  void PrepareListData() {
    std::vector<std::pair<std::int64_t, std::int64_t>> found;  // place and army
    for (const std::int64_t army : DataNation.GetGroupDataIDsByType(ENUM_COUNTRY_GID_GROUP::COUNTRY_GID_GROUP_ARMY)) {
      const auto group = DataNation.GetGroupDataByGroupID(army),
                 row = GetEntityDataModel(army, DataPlayer.GetNationType());
      const bool isNormal =
          group && group->intValue("soldier_type") == ENUM_COUNTRY_MODEL_ARMY_TYPE::kCountryModelArmyType_Normal;
      if (isNormal && row && row->intValue("sequence") != -1 && row->intValue("is_elite") == 0)
        found.emplace_back(row->intValue("sequence"), army);
    }
    std::ranges::sort(found);
    if (Count(found) > kMost) found.resize(kMost);
    armies_.clear();
    for (const auto& [place, army] : found) armies_.push_back(army);
  }

  // Which headquarters allow the army; 0: any.
  static std::int64_t GetUnlockLevel(std::int64_t army) {
    const auto row = DataArmy.GetSelfArmyDataByGroupID(army, DataArmyTechnology.getTechnologyLevelByGroupID(army));
    return row ? row->intValue("unlock_level") : 0;
  }
  std::int64_t GetCount(std::int64_t army) const {
    TRBBuilding barrack = GetBarrack();
    barrack.level = param_.buildLevel;
    return GetBarrackRoom(barrack, army);
  }

  void ShowArmy(std::int64_t army, const Ref<Node>& card) const {
    if (const auto country = DataArmy.GetArmyCountryData(army, DataPlayer.GetNationType())) {
      card->At("icon")->changeTextureName(country->strValue("model_icon") + ".png");
      card->At("name_label")
          ->setString(tr("loc_hero_level", {DataArmyTechnology.getTechnologyLevelByGroupID(army)}) + " " +
                      tr(country->strValue("namekey")));
    }
    card->At("number_label")->setString(ToText(GetCount(army)) + "X");
    const std::int64_t unlock = GetUnlockLevel(army);
    const bool isLocked = DataBuilding.GetPlayerHQLevel() < unlock, isCurrent = army == param_.armyId;
    card->setSkin(isLocked || isCurrent ? "huise" : "expedition");
    card->At("tips_label")
        ->setString(isLocked    ? tr("loc_plevel_need_01", {unlock})
                    : isCurrent ? tr("loc_currenttroops")
                                : "");
  }

  void OnCard(std::int64_t army, const Ref<Node>& button) {
    if (button->buttonType() == "info" && !focus_) {
      event_soldier_info info;
      info.m_iSoldierID = army;
      info.buildId = param_.buildId;
      info.buildGroupID = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy;
      info.buildLevel = param_.buildLevel;
      ::OpenWindow(512, info);
    }
    if (button->buttonType() != "item" || DataBuilding.GetPlayerHQLevel() < GetUnlockLevel(army)) return;
    if (focus_) {
      FollowFocus(focus_, button, false);
      focus_.reset();
      DataCountRecord.saveGuideStepValue();
    }
    if (param_.callback) param_.callback({.bid = param_.buildId, .modelId = army, .count = GetCount(army)});
    GoBack();
  }

  void FocusOneSoldier(int index) {
    const Ref<Node> row = index >= 0 && index < Count(armies_) ? list_->GetItem(index) : Ref<Node>();
    if (!row) return;
    list_->setScrollEnabled(false);
    SetCloseableMask(false);
    focus_ = HoldFocus(row);
  }

  SiegeArmyPickerParam param_;
  std::vector<std::int64_t> armies_;
  Ref<GUIScrollSlider> list_;
  Ref<FocusLayer> focus_;  // while the tutorial points at an army
};

const RegisterWindow<WindowTopPvpCityArmyList> kArmyList(1235);

}  // namespace
