/*
 * Lists the areas handed over by the opener, each with a button that leads to its training.
 * Opening stores the areas and refreshes the list, whose callbacks read them by index. A click
 * passes the area's id to GotoTrain, which closes this window and those that may lie beneath
 * before it moves on.
 */
#include "game/elite_army/windows/window_516_assembly_area_train_list.h"

#include "game/activity/activity_pages.h"
#include "game/arena/windows/window_460_arena.h"
#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/elite_army/windows/assembly_area.h"
#include "game/heroes/windows/window_899_embattle.h"
#include "game/maze/data_ore.h"
#include "game/season/data_season.h"
#include "host/data/building.h"

namespace {

class Window_AssemblyAreaTrainList : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_army_supplement.ani", Size{366, 248});
    root->At("title/title_label")->setString(tr("loc_army_deficiency"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(areas_); },
         .file = "popup_army_supplement_res.ani",
         .heights = {65},
         .show = [this](int i, const Ref<Node>& row) { ShowArea(At(i), row); },
         .click =
             [this](int i, const Ref<Node>& button) {
               if (button->buttonType() == "queren") GotoTrain(At(i).id.value_or(0));
             }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // The areas must be replaced before the refresh, because the list asks for their number and
    // contents through areas_.
    areas_ = ReadParam<AssemblyAreaTrainListParam>(param)->barrackList;
    list_->refresh(true);
  }

 private:
  const TRBBuilding& At(int index) const { return areas_[index]; }

  static void ShowArea(const TRBBuilding& area, const Ref<Node>& row) {
    ShowSoldierIcon(row->At("army_anim"), area.armyModelId.value_or(0));
    // The index counts from 0 and the name from 1: the area at index 0 is shown with the number 1.
    row->At("name_label")
        ->setString(tr("loc_staging_area") + ToText(DataBuilding.GetAttackBarracksIndexByUID(area.id.value_or(0)) + 1));
    row->At("confirm_anim/btn_label")->setString(tr("loc_goto_training"));
  }

  // Closes the windows that have asked for soldiers, and goes to the city.
  void GotoTrain(std::int64_t buildId) {
    constexpr int kMineWindow = 771;
    GoBack();
    // The parameter doesn't say which window opened the list, so each of these is closed by its
    // id. A new window that opens the list and should make way for the city belongs here, too.
    for (const int id : {EmbattleWindowParam::kWindow, kPvpSeasonWindow, ArenaHubParam::kWindow, kMineWindow,
                         OreMainParam::kWindow, kSecondHubWindow, kActivityHubWindow}) {
      WindowManager.GetCurrentWindowManager().CloseWindow(id);
    }
    GoToTraining(buildId);
  }

  std::vector<TRBBuilding> areas_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<Window_AssemblyAreaTrainList> kTrainList(AssemblyAreaTrainListParam::kWindow);

}  // namespace
