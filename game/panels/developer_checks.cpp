/*
 * Walks through config tables and reports by warning, so that broken translations and animations
 * show up in the running game. The two description tests run the translated snippets with the
 * numbers of the skills, stop at the first one that gives no text, and otherwise end with a
 * warning that the test has passed. The animation test goes through a model table once per nation,
 * finds the model and outfit of a row, and adds a node at a random position to the parent. Between
 * calls, nothing is kept but the random generator.
 */
#include "game/panels/developer_checks.h"

#include <random>
#include <string>

#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/logger.h"
#include "game/common/warnings.h"
#include "game/elite_army/data_elite_army.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_attributes.h"
#include "game/player/config_models.h"
#include "game/tips/skill_desc.h"
#include "game/tips/skill_desc_script.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/models.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

namespace {

// Whether a snippet returned a text. If not, a warning names its key.
bool CheckText(const std::optional<std::string>& text, const char* problem, const std::string& key) {
  if (text) {
    logger.debug("%s: %s", key.c_str(), text->c_str());
  } else {
    Warn(problem + key);
  }
  return text.has_value();
}

// The awakenings are looked up by skill, then by level, and the text key is taken from the row of
// level 1. A hero without that skill or that level gives an empty key.
std::string GetAwakeDescKey(const Ref<ConfigRow>& hero) {
  constexpr int kFirstLevel = 1;
  const auto& awakenings = GetHeroAwakeCfg(hero);
  const auto levels = awakenings.find(kAwakeSkill);
  if (levels == awakenings.end()) return "";
  const auto row = levels->second.find(kFirstLevel);
  return row == levels->second.end() ? "" : row->second->strValue("desc");
}

// False ends the whole test, so it is returned just for a description without a text. An id that
// the skill table lacks is warned about and passed over, and the hero can still pass. Slots with
// an id of 0 or less are empty.
bool CheckHeroSkills(const Ref<ConfigRow>& hero) {
  constexpr int kSlots = 3;
  for (int slot = 1; slot <= kSlots; ++slot) {
    const std::int64_t skillId = hero->intValue("skill" + ToText(slot) + "_id");
    if (skillId <= 0) continue;
    if (!TD.getTable("ct_hero_skill").row(skillId)) {
      Warn("技能Id不存在");
      continue;
    }
    const SkillDescParam numbers = GetHeroSkillDescParam(hero, {}, slot);
    const auto check = [&](const char* problem, const std::string& key) {
      return CheckText(ExcuteHeroSkillDescScript(tr(key), numbers), problem, key);
    };
    // The awakened text belongs to the first slot and uses the same numbers as the ordinary one.
    // It is tested first, so if both are broken, the warning names the awakened one.
    if (slot == 1 && hero->intValue("is_awake") == 1 && !check("觉醒技能描述异常：", GetAwakeDescKey(hero)))
      return false;
    if (!check("技能描述异常：", "loc_hero_skill_desc_" + ToText(skillId))) return false;
  }
  return true;
}

bool IsNormalEliteArmy(std::int64_t groupId) {
  const Ref<ConfigRow> group = DataNation.GetGroupDataByGroupID(groupId);
  return group && group->intValue("soldier_type") == ENUM_COUNTRY_MODEL_ARMY_TYPE::kCountryModelArmyType_Normal;
}

// Tests the skill with the numbers for level 1. If the troop has no row for this nation, the key
// stays empty and still goes through the same check.
bool CheckEliteSkill(std::int64_t groupId, int nation) {
  const Ref<ConfigRow> troop = DataArmy.GetArmyCountryData(groupId, nation);
  const std::string key = troop ? troop->strValue("note") : "";
  return CheckText(ExcuteEliteSkillDescScript(tr(key), GetEliteArmySkillDescParam(groupId, 1, nation)),
                   "精锐部队技能描述异常：", key);
}

// A whole number between two others, inclusive.
double GetRandom(double from, double to) {
  // Static, so the seed is drawn once and later calls continue the same sequence. The limits lose
  // their fractions: 0 to 99.5 gives 0 to 99.
  static std::minstd_rand generator{std::random_device()()};
  return std::uniform_int_distribution<int>(static_cast<int>(from), static_cast<int>(to))(generator);
}

// A missing file is named in a warning, but the node is still created from that name. Positions
// run from 0 to the full screen size.
Ref<Node> CreateBuilding(const AnimationSet& set, int nation) {
  const std::string file = set.fileBaseName + ".ani";
  if (!Node::HasFile(file)) Warn("动画缺失：" + file);
  const Ref<Node> building = Node::createNodeFromFile(file);
  building->playAnimation(set.animationName);
  if (!set.skinName.empty()) building->setSkin(set.skinName);
  // Not each building has a flag. Where there is one, both its file and its skin depend on the
  // nation.
  if (const Ref<Node> flag = building->Find("qizi")) {
    flag->changeFile("bu_flag_" + GetNationName(nation) + ".ani");
    flag->setSkin(GetNationName(nation));
  }
  const Size& screen = host::screen.size;
  building->setPosition(GetRandom(0, screen.width), GetRandom(0, screen.height));
  return building;
}

// Positions lie on both sides of the origin, by half a screen each way: a width of 1000 gives -500
// to 500.
Ref<Node> CreateArmy(const AnimationSet& set) {
  const Ref<Node> army = Node::createNodeFromFile(set.fileBaseName + ".ani");
  const double width = host::screen.size.width / 2, height = host::screen.size.height / 2;
  army->setPosition(GetRandom(-width, width), GetRandom(-height, height));
  return army;
}

// Empty for something that isn't shown on a map.
Ref<Node> CreateModel(std::int64_t groupId, int type, int nation) {
  // The type decides which function names the outfit, and the outfit then selects the animation
  // set of the model. An entity without a model, a type other than these three, or a missing set
  // gives an empty node, which the caller skips.
  const Ref<ShowModel> model = GetEntityShowModel(groupId);
  if (!model) return {};
  std::string outfit;
  switch (type) {
    case ENUM_COUNTRY_GID_GROUP::COUNTRY_GID_GROUP_BUILDING: outfit = GetBuildingOutfit(groupId, nation, 1); break;
    case ENUM_COUNTRY_GID_GROUP::COUNTRY_GID_GROUP_ARMY: outfit = GetArmyOutfit(groupId, nation); break;
    case ENUM_COUNTRY_GID_GROUP::COUNTRY_GID_GROUP_ELITE_ARMY: outfit = GetEliteArmyOutfit(groupId, nation); break;
    default: return {};
  }
  const Ref<AnimationSet> set = GetAnimationSet(model, outfit);
  if (!set) return {};
  return type == ENUM_COUNTRY_GID_GROUP::COUNTRY_GID_GROUP_BUILDING ? CreateBuilding(*set, nation) : CreateArmy(*set);
}

}  // namespace

void TestHeroSkillDesc() {
  for (const auto& hero : TD.getTable("ct_hero").m_rows) {
    // Heroes that aren't shown are left out. The first failure returns at once, so the message
    // below appears just when no description failed.
    if (HeroIsShow(hero) && !CheckHeroSkills(hero)) return;
  }
  Warn("当前语言技能描述检测通过");
}

void TestEliteArmySkillDesc() {
  for (const int nation : {1, 2, 4, 5, 7}) {
    for (const auto groupId : DataNation.GetGroupDataIDsByType(ENUM_COUNTRY_GID_GROUP::COUNTRY_GID_GROUP_ELITE_ARMY)) {
      // An elite army that has no data for this nation is no error: it is skipped, as are those
      // whose soldier type isn't the normal one.
      if (!IsNormalEliteArmy(groupId) || !GetEntityDataModel(groupId, nation)) continue;
      if (!CheckEliteSkill(groupId, nation)) return;
    }
  }
  Warn("当前语言精锐部队技能描述检测通过");
}

void BuildingAnimTest(const Ref<Node>& parent) {
  if (!parent) return;
  for (const int nation : {1, 2, 5, 7, 4}) {
    for (const auto& group : TD.getTable("ct_country_model").m_rows) {
      const std::int64_t groupId = group->intValue("id");
      if (groupId == 3 || groupId == 6 || groupId == 11 || groupId == 10003) continue;  // left out of the test
      if (const auto model = CreateModel(groupId, group->int32Value("type"), nation)) {
        parent->addChild(model);
      }
    }
  }
}
