/*
 * Paints the smaller parts of hero displays: star rows, skill icons, and the model and health bar
 * on formation grids. Star rows are painted one place at a time, with the look and the lit state
 * worked out from the star count. Skill icons share one picture helper, and the preview of a star
 * or stage upgrade chooses its skin and text in GetOutlook before the node is changed. The nodes
 * belong to the caller and may be painted repeatedly.
 */
#include "game/icons/hero_parts.h"

#include <algorithm>

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/texture_pool.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_skins.h"
#include "game/heroes/hero_stats.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "game/player/player_icons.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// The number of places in a star row, and so also the number of stars after which its look
// changes.
constexpr int kPositions = 5;
constexpr int kSkillIcons = 4;

std::string LevelText(int level) { return tr("loc_hero_level", {level}); }

void ShowSkillPicture(const Ref<Node>& skillNode, std::int64_t skillId) {
  // The picture is restored first, because a skill without a row of ct_hero_skill doesn't set one.
  skillNode->RestoreChildren({"skill_icon"});
  const auto row = TD.getTable("ct_hero_skill").row(skillId);
  if (row) CommanderTexPool.ShowFrame(skillNode->At("skill_icon"), row->strValue("icon"));
}

// What the next star or stage does to a skill.
struct SkillOutlook {
  const char* skin;
  std::optional<std::string> text;  // absent: the layout's
};

// The order of the tests matters. A locked skill is settled first, and after that the first flag
// that is set decides; with no flag the text is absent.
SkillOutlook GetOutlook(const StarSkillPreview& skill) {
  const auto rise = [](int from) {
    // Starting from level 3, this writes level 3, an arrow, and level 4 in green.
    return LevelText(from) + "{T=rich/arrow_left_yellow_13.png}{C=#83f735}" + LevelText(from + 1);
  };
  // The line for a level gained at the given star or stage.
  const auto next = [&](const std::optional<int>& at, int now, const char* later) {
    // No further star or stage means that the skill is at its highest level. Otherwise, with the
    // next gain at 5, a hero at 4 sees the rise itself, and one at 2 sees that 3 are missing.
    if (!at) return tr("loc_hero_skill_max");
    return *at == now + 1 ? rise(skill.skillLevel) : tr(later, {*at - now});
  };
  const int missingStars = skill.unlockStar - skill.curStar;
  if (!skill.isUnlock) {
    if (skill.isBeforeUpStage) return {"unlocked", tr("loc_hero_skill_levelup_star_tips", {missingStars})};
    if (missingStars == 1) return {"activation", tr("loc_hero_skill_will_unlock")};
    return {"unlocked", tr("loc_hero_skill_unlock_star", {missingStars})};
  }
  if (skill.isBeforeUpStar) {
    return {"skill", next(skill.nextSkillLevelStar, skill.curStar, "loc_hero_skill_levelup_star")};
  }
  if (skill.isAfterUpStar) {
    // After the upgrade `skillLevel` is already the new level, so the rise starts one below: level
    // 4 is shown as 3 to 4. If the star reached is the very one that unlocks the skill, the unlock
    // text is shown instead.
    return {"skill", missingStars == 0 ? tr("loc_hero_skill_unlock") : rise(skill.skillLevel - 1)};
  }
  if (skill.isBeforeUpStage) {
    return {"skill", next(skill.nextSkillLevelStage, skill.curStage, "loc_hero_skill_unlock_stage")};
  }
  if (skill.isAfterUpStage) return {"skill", rise(skill.skillLevel - 1)};
  return {"skill", {}};
}

}  // namespace

// ---- Stars ----

void UpdateHeroStars(const Ref<Node>& parent, int upStar, int star, bool isGrey) {
  for (int position = 1; position <= kPositions; ++position) {
    UpdateHeroStarAnim(parent->At("star_anim" + ToText(position)), upStar, star, position, isGrey);
  }
}

void UpdateHeroStarAnim(const Ref<Node>& starNode, int upStar, int star, int position, bool isGrey) {
  // Every five stars the row starts over with a different look.
  constexpr const char* kTiers[] = {"rhomb", "gold", "red", "senior"};
  // Stars 1 to 5 give tier 0, 6 to 10 tier 1, 11 to 15 tier 2, and 16 or more tier 3. The clamp
  // keeps stars above 20 within the array.
  const int tier = std::clamp((std::max(star, 1) - 1) / kPositions, 0, 3);
  // The position is counted on from the earlier tiers: with 7 stars, places 1 and 2 stand for
  // stars 6 and 7 and are lit, and place 3 stands for 8 and isn't.
  const bool isLit = position + tier * kPositions <= star;
  starNode->setSkin(kTiers[tier]);
  starNode->playAnimation(!isLit ? "star_di" : isGrey ? "star_grey" : "star");
  // Unless `upStar` is 1, places above the star count are hidden: 3 stars show three places. From
  // 5 stars on all places show, whether lit or not.
  starNode->setVisible(upStar == 1 || position <= star);
}

// ---- Skills ----

void UpdateSkillIcon(const Ref<Node>& skillNode, std::int64_t skillId, bool isUnlock, std::optional<int> skillLevel,
                     bool isNew, bool isAwakeSkill) {
  // Both texts are written only in some of the cases below, so they are restored before anything
  // else is decided.
  skillNode->RestoreChildren({"lv_label", "wenzi"});
  skillNode->At("new")->setVisible(isNew);
  if (isNew) skillNode->At("wenzi")->setString(tr("loc_base_upgrade_new"));
  skillNode->setVisible(skillId != 0);
  if (skillId == 0) return;
  ShowSkillPicture(skillNode, skillId);
  skillNode->setSkin(isUnlock ? "skill" : "skill_gray");
  // An unlocked awakening skill gets an empty level text even if a level was passed. For a locked
  // skill the label isn't written.
  if (isUnlock) skillNode->At("lv_label")->setString(skillLevel && !isAwakeSkill ? LevelText(*skillLevel) : "");
  const Ref<Node> awake = skillNode->At("awaken_anim");
  awake->setVisible(isAwakeSkill);
  if (isAwakeSkill) awake->setSkin(isUnlock ? "ordinary" : "gray");
}

void UpdateSkillIcon(const Ref<Node>& skillNode, const HeroSkillEntry& skill) {
  // Level 0 is turned into an absent level, so that the icon doesn't show a level of 0.
  const auto level = skill.skillLevel > 0 ? std::optional(skill.skillLevel) : std::nullopt;  // commanders' have none
  UpdateSkillIcon(skillNode, skill.skillId, skill.isUnlock, level, false, skill.isAwakeSkill);
}

// A part named "skill_anim" with the number is preferred; layouts without one have the icon as the
// face of a button "skill".
Ref<Node> GetSkillIcon(const Ref<Node>& parent, int number) {
  const Ref<Node> icon = FindPart(parent, "skill_anim" + ToText(number));
  return icon ? icon : FaceAt(parent, "skill", number);
}

// The layout has four places, counted from 1, while the list counts from 0. Places beyond the list
// are hidden, and skills after the fourth aren't drawn.
void UpdateSkillIcons(const Ref<Node>& parent, const std::vector<HeroSkillEntry>& skills) {
  for (int i = 0; i < kSkillIcons; ++i) {
    const Ref<Node> icon = GetSkillIcon(parent, i + 1);
    const bool hasSkill = i < static_cast<int>(skills.size());
    icon->setVisible(hasSkill);
    if (hasSkill) UpdateSkillIcon(icon, skills[i]);
  }
}

void UpdateStarSkillIcon(const Ref<Node>& skillNode, const StarSkillPreview& skill) {
  // The label is restored because the outlook may bring no text; otherwise a reused icon would
  // keep the line of the skill before.
  skillNode->RestoreChildren({"name_label"});
  ShowSkillPicture(skillNode, skill.skillId);
  skillNode->At("lv_label")->setString(LevelText(skill.skillLevel));
  const SkillOutlook outlook = GetOutlook(skill);
  skillNode->setSkin(outlook.skin);
  if (outlook.text) skillNode->At("name_label")->setString(*outlook.text);
}

// ---- On formation grids ----

void UpdateHeroModelIcon(const Ref<Node>& modelNode, const Ref<HeroRecord>& heroData, const std::string& direction) {
  modelNode->changeFile(GetHeroSkinAni(heroData));
  // This is asked after changeFile, because it depends on the new model. The answer also decides
  // below how the model is turned.
  const bool canAim = modelNode->hasAnimation("aim");
  modelNode->playAnimation(canAim ? "aim" : "idle");
  std::string facing;
  if (direction == "rightTop") facing = "F0";
  // Models that can aim use "F4" for this direction and the others "F8". Any direction other than
  // these two leaves the skins as they are.
  if (direction == "leftBottom") facing = canAim ? "F4" : "F8";
  if (facing.empty()) return;
  modelNode->At("body")->setSkin(facing);
  // Only models without the aim animation have their turret turned separately, and only if they
  // have one.
  if (const auto turret = canAim ? Ref<Node>() : modelNode->Find("turret")) turret->setSkin(facing);
}

// `heroData` must be present, since its level, stage and stars are read without a test. The
// model's row may be missing.
void UpdateHeroHpBar(const Ref<Node>& barNode, std::int64_t heroModelId, const Ref<HeroRecord>& heroData,
                     const std::string& animName) {
  barNode->playAnimation(animName);
  barNode->setSkin("green");
  barNode->At("hpbar_hero_hud")->setContentSize({58, 10});
  const Ref<Node> head = barNode->At("hero_head");
  UpdatePlayerHeadAndFrame(head, heroModelId, 0, "world_chat");
  head->At("lv_label")->setString(LevelText(heroData->level));
  barNode->At("name_label")->setString(Local::GetCommanderName(heroModelId) + "+" + ToText(heroData->stage));
  const auto model = GetHeroCfgById(heroModelId);
  // For an unknown model 0 is passed, so places above the hero's star count are hidden.
  UpdateHeroStars(barNode, model ? model->int32Value("up_star") : 0, heroData->star);
  UpdateWeaponIcon(heroData->weaponLvl, barNode->At("plus_lv_anim"));
}
