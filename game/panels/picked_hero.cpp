/*
 * Fills a panel with a hero's card, skills and attributes, or resets it when there is no hero to
 * show. Show keeps the hero, his skills and the skill group, and ShowSkillTip reads them later, so
 * a tip belongs to the hero shown last. Skills and attributes are numbered from 1, as in the names
 * of the labels.
 */
#include "game/panels/picked_hero.h"

#include <string>
#include <utility>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_stats.h"
#include "game/icons/hero_parts.h"
#include "game/player/config_models.h"
#include "game/tips/skill_tips.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/ui/node.h"

namespace {

constexpr int kAttributes = 5;

void ShowAttribute(const Ref<Node>& root, int number, const std::string& name, const std::string& value) {
  root->At("attribute_label" + ToText(number))->setString(name);
  root->At("number_label" + ToText(number))->setString(value);
}

void ShowAttributes(const Ref<Node>& root, const Ref<ConfigRow>& model, const Ref<HeroRecord>& hero) {
  // The order here is the order on the panel: the first pair goes to "attribute_label1" and
  // "number_label1". Health and attack are worked out from the hero's growth and weapon level; the
  // other three come straight from his model's row.
  const std::pair<const char*, std::string> attributes[kAttributes] = {
      {"loc_hero_hp", ToText(GetHeroTotalHpValue(model, hero->GetGrowth(), hero, hero->weaponLvl))},
      {"loc_hero_dps", ToText(GetHeroTotalSecondAtk(model, hero->GetGrowth(), hero, hero->weaponLvl))},
      {"loc_hero_atk_cd", ToText(model->doubleValue("true_cd"))},
      {"loc_hero_range", DataArmy.GetGunRangeStr(model->doubleValue("range_max"))},
      {"loc_hero_speed", DataArmy.GetSpeedStr(model->doubleValue("speed"))}};
  int number = 0;
  for (const auto& [name, value] : attributes) ShowAttribute(root, ++number, tr(name), value);
}

}  // namespace

void PickedHeroPanel::Show(const Ref<Node>& root, const Ref<HeroRecord>& hero,
                           const std::function<void(const HeroRecord& hero, const Ref<Node>& card)>& showCard) {
  const Ref<Node> card = root->At("card_anim");
  const Ref<ConfigRow> model = hero ? GetHeroCfgById(hero->modelId) : Ref<ConfigRow>();
  // A hero whose model has no config row counts as no hero. A hero_ that is set therefore had a
  // row, which ShowSkillTip relies on when it reads the quality.
  hero_ = model ? hero : Ref<HeroRecord>();
  // Emptied before the early return below, so that no skill of the previous hero can still open a
  // tip.
  skills_.clear();
  skillAnim_ = GroupAt(root, "skill");
  if (!model) {
    card->setSkin("unlocked");
    card->RestoreChildren({"name_label", "lv_label", "head_card_icon", "healing_label2"});
    for (const char* part : {"card_bottom", "quality_frame_anim"}) card->At(part)->setSkin("grey");
    card->At("level_label_anim")->playAnimation("grey");
    UpdateSkillIcons(skillAnim_, {});
    // Blank texts replace the attributes of the hero shown before.
    for (int number = 1; number <= kAttributes; ++number) ShowAttribute(root, number, "", "");
    return;
  }
  showCard(*hero, card);
  skills_ = GetHeroShowSkills(model, hero->GetGrowth(), hero);
  // The skin is named after the number of skills: three of them select "skill3".
  skillAnim_->setSkin("skill" + ToText(Count(skills_)));
  UpdateSkillIcons(skillAnim_, skills_);
  ShowAttributes(root, model, hero);
}

void PickedHeroPanel::ShowSkillTip(int number) const {
  // Covers a tap before any hero is shown, on an empty panel, or on a number without a skill;
  // nothing opens then.
  if (!hero_ || number < 1 || number > Count(skills_)) return;
  HeroSkillTipParam tip = GetHeroSkillTipParam(skills_[number - 1]);
  // The same number picks the skill and its icon: number 2 reads skills_[1] and places the tip at
  // icon 2.
  tip.parent = GetSkillIcon(skillAnim_, number);
  tip.heroConfig = GetHeroCfgById(hero_->modelId);
  tip.heroQuality = tip.heroConfig->int32Value("quality");
  tip.heroLevel = hero_->level;
  tip.heroStage = hero_->stage;
  tip.heroStar = hero_->star;
  tip.heroData = hero_;
  tip.modelId = hero_->modelId;
  tip.weaponLvl = hero_->weaponLvl;
  tip.offsetPos = {-25, -23};
  ShowHeroSkillTips(tip);
}
