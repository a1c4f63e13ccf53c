/*
 * Offers the heroes that can be the target of a rebirth, marks the present one and sends the
 * player's new choice. Each opening takes the marked model from the parameter, reads the targets
 * from the config anew and refreshes the list, whose callbacks look both up again by row index. A
 * tap on a hero sends the request and closes the window. The mark isn't moved here, so the next
 * opening shows whatever its parameter then says.
 */
#include "game/heroes/windows/roster/window_421_hero_reborn_select_hero.h"

#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/heroes/hero_growth.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "host/config_table.h"

namespace {

// Splits one config cell at "|". "30|x|12" gives {12, 30} if both models exist; a number given
// twice stays twice. Without the row there are no targets.
std::vector<std::int64_t> GetTargets() {
  std::vector<std::int64_t> targets;
  const auto row = TD.getTable("ct_hero_reborn").row(1);
  if (!row) return targets;
  for (const std::string& text : split(row->strValue("reborn_goal"), "|")) {
    const auto modelId = ToWholeNumber(text);
    // ShowTarget reads the model's row without asking whether there is one, so an id without a row
    // must not get into the list.
    if (modelId && GetHeroCfgById(*modelId)) targets.push_back(*modelId);
  }
  std::ranges::sort(targets);
  return targets;
}

class WindowHeroRebornSelectHero : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("ui_reborn_change_target_hero.ani", Size{580, 300});
    root->At("title/title_label")->setString(tr("loc_hero_reborn_choose_target"));
    root->At("tips_label")->setString(tr("loc_hero_reborn_choose_material"));
    root->OnClick(GoBackOn("fanhui"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(targets_); },
         .file = "hero_card_show_item_line_illustrated_handbook.ani",
         .heights = {126},
         .show = [this](int i, const Ref<Node>& row) { ShowTarget(targets_[i], row); },
         .click =
             [this](int i, const Ref<Node>& button) {
               if (button->buttonType() == "hero") Choose(targets_[i]);
             },
         .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
  }

  void OnOpenWindow(const WindowParam& param) override {
    constexpr int kThird = 3;  // a choice further down the list is scrolled to the third place in view
    WindowBase::OnOpenWindow(param);
    // The mark and the targets must both be set before the refresh, because ShowTarget compares
    // each row with selected_.
    selected_ = ReadParam<RebornTargetParam>(param)->selectRebornTargetId;
    targets_ = GetTargets();
    list_->refresh(true);
    const auto place = std::ranges::find(targets_, selected_) - targets_.begin();
    // Place 4 jumps to row 2, so that rows 2, 3 and 4 follow each other and the choice comes
    // third. Places 0 to 2 need no jump, and a choice that isn't among the targets has place ==
    // size and is passed over.
    if (place < std::ssize(targets_) && place >= kThird) list_->jumpToRow(static_cast<int>(place) - kThird + 1);
    root->playAnimation("idle");
  }

 private:
  void ShowTarget(std::int64_t modelId, const Ref<Node>& row) {
    row->setSkin("reborn_change");
    const int star = GetHeroCfgById(modelId)->int32Value("init_star");
    ShowHeroPortraitCard(
        GetButtonFace(ButtonAt(row, "hero")), modelId, star, modelId == selected_ ? "select" : "ordinary");
  }

  void Choose(std::int64_t modelId) {
    RequestSelectRebortTarget(modelId);
    GoBack();
  }

  std::int64_t selected_ = 0;
  std::vector<std::int64_t> targets_;  // models
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowHeroRebornSelectHero> kSelectHero(RebornTargetParam::kWindow);

}  // namespace
