/*
 * Lets the player set how many soldiers of one area join a troop, and previews what they add.
 * Opening first works out the power, attack and load of a single soldier, then sets the count;
 * ShowCount multiplies the stored values, so they have to be ready before it runs. Confirm puts
 * the count into a copy of the troop's form and sends that, and the window closes with the answer.
 */
#include "game/elite_army/windows/window_515_assembly_area_change_army_new2.h"

#include <algorithm>
#include <array>

#include "game/building/data_attribute_buff.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/utils.h"
#include "game/elite_army/windows/assembly_area.h"
#include "game/elite_army/windows/soldier_count.h"
#include "game/player/config_models.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_requests.h"
#include "game/slg/troop_strength.h"
#include "game/slg/windows/troops/window_623_slg_team_formation.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/enums.h"

namespace {

class Window_AssemblyAreaChangeArmyNew2 : public SoldierCountWindow {
 public:
  void InitUI() override {
    InitCount("popup_army_slg_troop.ani");
    root->At("title/title_label")->setString(tr("loc_train_all_title"));
    SetButtonText(ButtonAt(root, "xunlian"), tr("loc_goto_training"));
    SetButtonText(ButtonAt(root, "queren"), tr("loc_base_composition_save_edit"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<AssemblyAreaSLGArmyParam>(param);
    focusLayer.reset();
    const int home = getCityUseArmyNumByBuildingId(param_.buildId);
    root->At("count_label")->setString(tr("loc_assembly_area_army_tips_usable", {home}));
    ShowSoldierIcon(root->At("curren_army_icon_anim"), param_.armyModelId);
    ShowAttributes();
    const int room =
        GetMostTeamSoldiers({.modelId = param_.modelId, .level = param_.buildLevel, .armyModelId = param_.armyModelId});
    // The smaller limit wins: with 80 soldiers at home and room for 120 in the troop, the count
    // ends at 80.
    SetCount(param_.armyNum, kLeast, std::min(home, room));
  }

 private:
  static constexpr int kLeast = 1;  // of a drag; the button goes down to none

  std::int64_t GetBuildId() const override { return param_.buildId; }
  // The layout numbers its rows from 1, so index 0 is res_anim1.
  Ref<Node> GetRow(std::size_t index) const { return root->At("res_anim" + ToText(index + 1)); }

  // What one soldier contributes. His stats depend on the level of his barracks.
  void ShowAttributes() {
    constexpr int kSoldier = 2;
    const std::int64_t id = GetEntityDataModelId(param_.armyModelId, DataPlayer.GetNationType(), param_.buildLevel).id;
    // The row may be missing for this troop, nation and level; attack and load then start from 0
    // instead of reading through a null reference.
    const auto row = GetArmyEntityDataModel(id);
    const auto attack =
        static_cast<double>(row ? getBuildOrArmyInfoBase(row, ENUM_INFOTIP_TYPE::INFOTIP_BULLET_DAMAGE, kSoldier) : 0);
    // The buff is an amount added to the base, not the new total: a base of 200 with a buff of 30
    // gives 230. The order of the three values must match kLooks below and the rows of the layout.
    values_ = {static_cast<double>(getBuildOrArmyFight(id, kSoldier)),
               attack + getBuildOrArmyInfoBuff2(attack, ENUM_BUFFER_TYPE::BUFFER_TYPE_ATTACK),
               row ? row->doubleValue("gather_burden") : 0};
    constexpr const char* kLooks[][2] = {
        {"ce", "loc_rank_corp_ce"}, {"damage", "loc_hero_type_atk"}, {"collect", "loc_slg_train_troops_load"}};
    for (std::size_t i = 0; i < values_.size(); ++i) {
      GetRow(i)->setSkin(kLooks[i][0]);
      GetRow(i)->At("name_label")->setString(tr(kLooks[i][1]));
    }
  }

  void ShowCount() override {
    constexpr double kBar = 92;
    for (std::size_t i = 0; i < values_.size(); ++i) {
      // Value and maximum grow from the same figure, so a bar shows the share of soldiers: 25 of
      // 100 fill a quarter in each row whose value isn't 0. The last argument of GetShare sets a
      // count of none apart from a small one.
      const double value = GetCount() * values_[i];
      GetRow(i)->At("number_label")->setString(ToText(value));
      ShowBar(GetRow(i)->At("progress_bar"), kBar, GetShare(value, GetMost() * values_[i], value > 0 ? 1 : 0));
    }
  }

  // The new count may lie below the lower limit that goes with it: from 1 this passes 0 with a
  // limit of 1. That is how the player takes all soldiers out of the troop.
  void TakeAway() override { SetCount(std::max(0, GetCount() - 1), kLeast, GetMost()); }

  void OnButton(const Ref<Node>& button) override {
    if (button->buttonType() == "queren") Confirm();
    if (button->buttonType() == "xunlian") {
      // Leaving for the training drops the chosen count; nothing is sent.
      GoBack();
      WindowManager.GetCurrentWindowManager().CloseWindow(SLGFormationParam::kWindow);
      GoToTraining(param_.buildId);
    }
  }

  // The troop itself only changes with the answer, so a refused form leaves no trace.
  void Confirm() {
    const auto troop = GetSLGTroopById(param_.curSelectTab);
    if (!troop) return;
    // The form is copied with the entries of the other areas, which are sent back unchanged
    // together with this one. A troop without a form starts from an empty one.
    SLGTroopForm form = troop->form.value_or(SLGTroopForm());
    BarrackTroopRecord& soldiers = form.armies[param_.buildId];
    // An area that wasn't in the form yet gets a new entry here, so its id and troop are filled in
    // as well as the count.
    soldiers.bid = param_.buildId;
    soldiers.modelId = param_.armyModelId;
    soldiers.count = GetCount();
    RequestSLGCreateTeam(param_.curSelectTab, form, false, WhileOpen([this](const Ref<SLGTroopData>&) { GoBack(); }));
  }

  AssemblyAreaSLGArmyParam param_;
  std::array<double, 3> values_{};  // of one soldier: power, attack, load
};

const RegisterWindow<Window_AssemblyAreaChangeArmyNew2> kChangeArmyNew2(AssemblyAreaSLGArmyParam::kWindow);

}  // namespace
