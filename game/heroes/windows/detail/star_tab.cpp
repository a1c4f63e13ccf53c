// What the next star of a hero brings, and what it costs.
#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_growth.h"
#include "game/heroes/hero_stats.h"
#include "game/heroes/windows/detail/hero_detail.h"
#include "game/heroes/windows/detail/shard_price.h"
#include "game/heroes/windows/growth/growth_views.h"
#include "game/heroes/windows/growth/window_413_hero_star_success.h"
#include "game/tips/skill_tips.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/platform.h"

namespace {

// Draws the step from the hero's present star to the next and sends the request for it. Each
// UpdateRight refills heroStarSkills_, and with a next star it also sets window.operateType.
// OnClick reads both, so a click is judged by what was drawn last.
class StarTab : public HeroDetailTab {
 public:
  using HeroDetailTab::HeroDetailTab;

  void UpdateRight(bool) override {
    const auto next = GetNextStar();
    window.root->At("right")->setSkin(next ? "star" : "full");
    if (next) {
      constexpr int kStars = 5;
      const int upStar = window.heroConfig->int32Value("up_star");
      // Every star gets the star about to be reached, not the present one: at starNum 2 all five
      // calls receive 3.
      for (int i = 1; i <= kStars; ++i) UpdateHeroStarAnim(At("stars" + ToText(i)), upStar, window.starNum + 1, i);
      ShowCost(*next);
    } else {
      At("max_label")->setString(tr("loc_hero_max_star"));
    }
    // The callback takes the star as its argument so that ShowValue can work out the present and
    // the next value from the same hero data and weapon level.
    ShowValue("attribute_anim1", "loc_hero_hp", static_cast<bool>(next), [this](int star) {
      return GetHeroHpValue(
          window.heroConfig, window.GetGrowth().AtStar(star), window.heroData, window.heroWeaponLevel);
    });
    ShowValue("attribute_anim2", "loc_hero_dps", static_cast<bool>(next), [this](int star) {
      return GetHeroSecondAtkValue(
          window.heroConfig, window.GetGrowth().AtStar(star), window.heroData, window.heroWeaponLevel);
    });
    ShowSkills();
  }

  void OnClick(const Ref<Node>& button) override {
    const int number = GetButtonNumber(*button);
    if (button->buttonType() == "consume") {
      // Button 1 has two meanings. While the base is too low it leads to the base; otherwise its
      // number goes on to HeroStarUp2 as the way to pay.
      if (number == 1 && window.operateType == Hero_Operate_Type::GotoBase) return window.OperateHero();
      HeroStarUp2(number);
    } else if (button->buttonType() == "jineng" && number >= 1 && number <= Count(heroStarSkills_)) {
      // Button numbers start at 1 and follow the drawn list, not the hero's skill numbers. Once
      // the second skill is unlocked, button 1 stands for the third one, so the real index comes
      // from the entry.
      const auto& [skillIdx, skill] = heroStarSkills_[number - 1];
      window.ShowSkillTip(
          GetButtonFace(button),
          {.skillId = skill.skillId,
           .skillIdx = skillIdx,
           .skillLevel = skill.skillLevel,
           .isUnlock = skill.isUnlock,
           .unlockStar = skill.unlockStar});
    }
  }

 private:
  Ref<ConfigRow> GetStar(int star) const { return TD.getTable("ct_hero_star").row(window.quality, star); }
  // Empty at the highest star.
  Ref<ConfigRow> GetNextStar() const {
    // The row is the one for the star to be reached, so its base_level and self_fragment_num are
    // the terms of this step.
    return window.starNum < GetHeroMaxStar() ? GetStar(window.starNum + 1) : Ref<ConfigRow>();
  }

  template <class Value> void ShowValue(const char* path, const char* name, bool hasNext, Value valueAt) {
    const auto format = [&](int star) { return GlobleFunc.FormatThousand(valueAt(star).value); };
    const Ref<Node> row = At(path);
    row->At("name_label")->setString(tr(name));
    // valueAt runs for the next star only when there is one. At star 3 the label joins the values
    // of stars 3 and 4; at the highest star it holds the present value alone.
    row->At("number_label")
        ->setString(format(window.starNum) +
                    (hasNext ? "{T=rich/arrow_left_yellow_8.png}{C=#83f735}" + format(window.starNum + 1) : ""));
  }

  void ShowCost(const ConfigRow& next) {
    At("cost_label")->setString(tr("loc_hero_star_up_cost"));
    const Ref<Node> right = window.root->At("right"), price = GroupAt(right, "consume");
    const auto baseLevel = next.intValue("base_level");
    const bool isBaseTooLow = DataBuilding.GetPlayerHQLevel() < baseLevel;
    // Set on each draw, so that GotoBase goes away again as soon as the base has reached the
    // required level.
    window.operateType = isBaseTooLow ? Hero_Operate_Type::GotoBase : Hero_Operate_Type::Star;
    if (!isBaseTooLow) {
      return ShowShardPrice(
          right, GetShardPrice(window.heroConfig, next.intValue("self_fragment_num")), tr("loc_hero_star_up"));
    }
    price->setSkin("skin4");
    price->At("desc_label")->setString("{C=#ff6d5a}" + tr("loc_goto_base_tips", {baseLevel}));
    SetButtonText(ButtonAt(right, "consume", "1"), tr("loc_goto_base"));
  }

  // ---- The skills that grow with the stars: the second one until it is unlocked, and the third ----

  void ShowSkills() {
    // Emptied first because the list is rebuilt on each draw, also after the window has moved on
    // to another hero.
    heroStarSkills_.clear();
    const ConfigRow& hero = *window.heroConfig;
    const int star = window.starNum;
    const auto second = GetGrownSkill(hero, 2, star, GetStageSkillLevel(hero, window.stage));
    if (second && !second->preview.isUnlock) heroStarSkills_.push_back(*second);
    if (auto third = GetGrownSkill(hero, 3, star, GetStarSkillLevel(hero, star))) {
      // A locked third skill gets no next star, as its own unlocking comes first.
      if (third->preview.isUnlock) third->preview.nextSkillLevelStar = FindNextLevel(third->preview.skillLevel);
      heroStarSkills_.push_back(*third);
    }
    // Done after both pushes, since the list holds copies and the flag has to be on those that are
    // drawn and tapped.
    for (GrownSkill& skill : heroStarSkills_) skill.preview.isBeforeUpStar = true;

    const Ref<Node> area = At("skill_star");
    area->setVisible(!heroStarSkills_.empty());
    area->At("skill_label")->setString(tr("loc_hero_skill"));
    ShowGrownSkills(window.root, heroStarSkills_);
  }

  std::optional<int> FindNextLevel(int level) const {
    // Walks up from the next star until the table has no row. If the skill is at level 2, and
    // stars 4 and 5 give levels 2 and 3, the result is 5. It is empty when no later star raises
    // the skill.
    for (int star = window.starNum + 1; const auto row = GetStar(star); ++star) {
      if (row->intValue("skill3_level") > level) return star;
    }
    return {};
  }

  // ---- The step. costFragmentType: 1 own shards, 2 with universal ones ----

  void HeroStarUp2(int costFragmentType) {
    const auto next = GetNextStar();
    // A hero at the highest star or one the player doesn't own can't take the step.
    if (!next || !window.heroData) return;
    const auto cost =
        PayShardPrice(GetShardPrice(window.heroConfig, next->intValue("self_fragment_num")), costFragmentType);
    if (!cost) return;
    // The hero's id and star are copied, because the window may show another hero when the answer
    // comes. The callback reaches the window only through the function made by WhileOpen.
    RequestHeroStarUpNew(
        window.heroId, *cost, [heroId = window.heroId, star = window.starNum, show = window.WhileOpen([this] {
          window.UpdateUI();
        })](const Ref<Award>& award) {
          show();
          const auto hero = GetHeroDataByHeroId(heroId);
          // Exactly one path gets this: it runs here when there is no success window, or that
          // window receives it as a parameter.
          const auto takeBack = [award] { TakeReturnedMaterial(award); };
          // Compares with the star before the request: if that was 3 and the record still says 3,
          // the hero hasn't risen.
          if (!hero || hero->star <= star) return takeBack();                   // nothing to celebrate
          if (!OpenWindow(HeroStarSuccessParam{heroId, takeBack})) takeBack();  // the player has left
        });
  }

  std::vector<GrownSkill> heroStarSkills_;
};

}  // namespace

std::unique_ptr<HeroDetailTab> CreateStarTab(WindowHeroDetail& window) { return std::make_unique<StarTab>(window); }
