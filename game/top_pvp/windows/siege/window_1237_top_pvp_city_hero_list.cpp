/*
 * Lets the player choose the hero of each camp for one siege team, moving from camp to camp
 * without leaving the window. ShowCamp sets the camp, and UpdateUI then collects the heroes on
 * offer, refreshes the list and shows the camp's hero in the panel. The chosen hero isn't stored
 * here: GetCurrent reads him from the tournament's record every time. A pick therefore goes
 * through the callback into the record first and shows with the next UpdateUI, and so does an
 * undo.
 */
#include <algorithm>
#include <tuple>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/windows/roster/window_402_heroes_recruit.h"
#include "game/icons/hero_icons.h"
#include "game/panels/picked_hero.h"
#include "game/player/config_models.h"
#include "game/top_pvp/data_top_pvp.h"
#include "game/top_pvp/windows/siege/window_1235_siege_pickers.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/ui/node.h"

namespace {

constexpr int kSkills = 4;

class WindowTopPvpCityHeroList : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("topsiege_hero_list.ani");
    root->At("tag2_anim")->setVisible(false);
    root->At("tips_label")->setString(tr("loc_hero_base_tips"));
    root->At("empty_label")->setString(tr("loc_hero_none"));
    root->At("choose_label")->setString(tr("loc_hero_base_choose_one"));
    const Ref<Node> recruit = ButtonAt(root, "zhaomu");
    SetButtonText(recruit, tr("loc_quick_recruit_button"));
    ShowButton(recruit, true);
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(heroes_); },
         .file = "popup_consume_material_hero_card_item_line.ani",
         .heights = {76},
         .columns = 3,
         .cell = "card_anim",
         .show = [this](int i, const Ref<Node>& card) { ShowHero(*At(i), card); },
         .click = [this](int i, const Ref<Node>&) { Pick(At(i)->heroId); }});
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi" || type == "zhaomu") GoBack();
      if (type == "zhaomu") OpenWindow(HeroesRecruitParam{});
      // Both arrows may step past either end, as ShowCamp wraps the position around.
      if (type == "shang") ShowCamp(position_ + 1);
      if (type == "xia") ShowCamp(position_ - 1);
    });
    for (int skill = 1; skill <= kSkills; ++skill) {
      root->At("skill_anim/skill_anim" + ToText(skill))->OnClick([this, skill](const Ref<Node>&) {
        panel_.ShowSkillTip(skill);
      });
    }
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<SiegeHeroPickerParam>(param);
    root->playAnimation("Push");
    root->At("tag1_anim/tag_label")
        ->setString(tr(param_.emBattleType == kSiegeAttack ? "loc_player_hero_in_atk" : "loc_player_hero_in_def"));
    // 0 means that no camp is on display. ShowCamp leaves it so if the list is empty or the first
    // camp is being built. The window is then painted anyway, with no hero counted as free.
    campId_ = 0;
    ShowCamp(param_.curSelectCampIndex - 1);
    if (campId_ == 0) UpdateUI();  // that camp isn't ready
  }

  bool OnDoEvent(const Event& event) override {
    // A refused choice doesn't stay.
    if (event.GetEvent() == EVENT_TYPE::e_event_type_top_arena_update_view) UpdateUI(true);
    return true;
  }

 private:
  const Ref<HeroRecord>& At(int index) const { return heroes_[index]; }

  // Camps that are being built are skipped; what is then picked still goes to the one on display.
  void ShowCamp(int position) {
    const int count = Count(param_.campDataList);
    if (count == 0) return;
    // Wraps around at both ends. With 3 camps, -1 becomes 2 and 3 becomes 0; the added count is
    // needed because % keeps the minus sign. The position moves even if the camp turns out to be
    // under construction, so that the next tap gets past it.
    position_ = (position % count + count) % count;
    const TRBBuilding& camp = param_.campDataList[position_];
    if (camp.state == BUILDING_STATE::kBuildingState_Build) {
      WarnKey("loc_troops_setting_in_build_tips", {tr("loc_herobase")});
      return;
    }
    campId_ = camp.id.value_or(0);
    root->At("title/title_label")->setString(tr("loc_hero_base_title", {position_ + 1}));
    UpdateUI();
  }

  // Gives 0 if the activity or the team isn't found. It depends on campId_, which must be set
  // before anything is drawn.
  std::int64_t GetCurrent() const {
    const auto topArena = GetTopArena(param_.actId);
    if (!topArena) return 0;
    const auto team = topArena->form.find(param_.team);
    if (team == topArena->form.end()) return 0;
    return FindRecord(team->second.hero, campId_);
  }

  void UpdateUI(bool isKeepPosition = false) {
    // Has to run first, because the search below and the list both use heroes_.
    SortHeroData();
    const auto current = std::ranges::find(heroes_, GetCurrent(), [](const auto& hero) { return hero->heroId; });
    // False for a camp without a hero and for a hero whom the player no longer has. The panel then
    // gets an empty hero.
    const bool isListed = current != heroes_.end();
    root->setSkin(isListed ? "ordinary" : heroes_.empty() ? "empty" : "unselected");
    root->At("empty_label")->setVisible(heroes_.empty());
    list_->refresh(!isKeepPosition);
    panel_.Show(root, isListed ? *current : Ref<HeroRecord>(), [this](const HeroRecord& hero, const Ref<Node>& card) {
      ShowHero(hero, card);
    });
  }

  // Offers the camp's own hero, and those who aren't in any team of the same side.
  void SortHeroData() {
    heroes_.clear();
    for (const auto& hero : gHeroData.heroes) {
      const bool isFree = campId_ != 0 && !TopPvpcheckJoinHero(param_.actId, param_.emBattleType, hero->modelId);
      // The camp's own hero is in a team already and so doesn't count as free. The first test
      // keeps him in the list.
      if (hero->heroId == GetCurrent() || isFree) heroes_.push_back(hero);
    }
    // The current hero comes first, because false sorts before true. Stars, level and quality are
    // negated to put the highest first: 5 stars at level 10 come before 4 stars at level 60, as -5
    // is less than -4. A hero without a model entry counts as quality 0, and the model ID settles
    // what is left.
    std::ranges::stable_sort(heroes_, {}, [this](const Ref<HeroRecord>& hero) {
      const auto model = GetHeroCfgById(hero->modelId);
      return std::tuple(hero->heroId != GetCurrent(), -hero->star, -hero->level,
                        model ? -model->intValue("quality") : 0, hero->modelId);
    });
  }

  void ShowHero(const HeroRecord& hero, const Ref<Node>& card) const {
    ShowPlainCard(card, hero, hero.heroId == GetCurrent() ? "card_select" : "card");
    card->At("lock")->setVisible(hero.isLock);
  }

  // A tap on the hero who is already there sends nothing. Otherwise the callback must come before
  // the repaint, which reads the new hero from the record and moves him to the top of the list.
  void Pick(std::int64_t heroId) {
    if (heroId == GetCurrent()) return;
    if (param_.callback) param_.callback(campId_, heroId);
    UpdateUI();
  }

  SiegeHeroPickerParam param_;
  // The index in campDataList where the arrows stand. It can differ from the camp of campId_ after
  // a stop at one that is being built.
  int position_ = 0;
  std::int64_t campId_ = 0;  // whose hero shows
  std::vector<Ref<HeroRecord>> heroes_;
  Ref<GUIScrollSlider> list_;
  PickedHeroPanel panel_;
};

const RegisterWindow<WindowTopPvpCityHeroList> kHeroList(SiegeHeroPickerParam::kWindow);

}  // namespace
