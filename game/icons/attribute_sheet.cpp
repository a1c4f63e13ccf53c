/*
 * Turns a model group and a level into rows of attribute values and draws them in one of three
 * layouts. An entry point first builds the sheet: the group ID gives the kind of model, its config
 * row lists the attribute IDs, and each ID is looked up at the level and, for an upgrade, at the
 * next one too. The numbers are then made into texts and written to named child nodes. A tap leads
 * back to its attribute through the button's tag or, in the building layout, through an ID kept in
 * the click handler.
 */
#include "game/icons/attribute_sheet.h"

#include <algorithm>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "game/building/data_attribute_buff.h"
#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/rounding.h"
#include "game/common/stringutils.h"
#include "game/common/utils.h"
#include "game/elite_army/data_elite_army.h"
#include "game/elite_army/elite_components.h"
#include "game/heroes/hero_stats.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/building.h"
#include "host/enums.h"
#include "host/platform.h"
#include "host/ui/node.h"

namespace {

using namespace ENUM_INFOTIP_TYPE;

// What differs between the three forms, apart from the position of their rows.
struct SheetForm {
  int statKind = 2;             // for the buffs: 1 building, 2 soldier
  bool isBuildingInfo = false;  // for one building: its next level is looked up like its current one, and it has caps
  const char *name = "icon_name", *value = "number_label", *extra = "add_label";
};
constexpr SheetForm kRowsOfArmies;
constexpr SheetForm kRowsOfABuilding{1, true, "nameLabel", "prop1NumLabel", "prop1AddLabel"};

// An upgrade fills nextNum and leaves buffAddNum at 0; without an upgrade it is the other way
// round.
struct AttributeRow {
  int infoId = 0;
  double curNum = 0, nextNum = 0;  // at the level, and at the next one
  double buffAddNum = 0;           // what bonuses add

  // The difference is rounded, not its two ends: 10.6 to 12.2 is 1.6 and gives 1, where rounding
  // first would give 12 - 10 = 2.
  double GetGain() const { return RoundDown(nextNum - curNum); }
};

struct AttributeSheet {
  int infoCount = 0;  // listed for the model; not all of them have a row
  std::vector<AttributeRow> rows;
};

template <class... Ids> bool IsOneOf(int infoId, Ids... ids) { return ((infoId == ids) || ...); }

// These rows show what the next level brings as their main value, so they stay in an upgrade even
// when nothing is gained.
bool IsExperience(int infoId) { return IsOneOf(infoId, INFOTIP_BUILD_EXP, INFOTIP_UNIT_EXP, INFOTIP_BULLET_EXP); }

// ---- Values ----

std::vector<int> SplitInfoIds(const std::string& text) {
  std::vector<int> ids;
  for (const std::string& part : split(text, "|")) {
    // Parts that aren't numbers are skipped, so "1|x|3" gives 1 and 3.
    if (const auto id = ToNumber(part)) ids.push_back(static_cast<int>(*id));
  }
  return ids;
}

// An elite army's row doesn't depend on the level, and a super weapon is found by its own ID
// instead of group and level. Any other kind gives an empty reference, from which MakeSheet makes
// an empty sheet.
Ref<ConfigRow> FindModel(const AttributeSheetInfo& info, int kind) {
  switch (kind) {
    case ENUM_COUNTRY_GID_GROUP::COUNTRY_GID_GROUP_ARMY:
      return DataArmy.GetArmyDataByGroupID(info.groupId, info.playerNation, info.level);
    case ENUM_COUNTRY_GID_GROUP::COUNTRY_GID_GROUP_ELITE_ARMY:
      return GetEntityDataModel(info.groupId, info.playerNation);
    case ENUM_COUNTRY_GID_GROUP::COUNTRY_GID_GROUP_BUILDING:
      return info.sWeaponId > 0 ? DataBuilding.getSuperWeaponSetById(info.sWeaponId)
                                : DataBuilding.GetBuildingDataByGroupID(info.groupId, info.playerNation, info.level);
    case ENUM_COUNTRY_GID_GROUP::COUNTRY_GID_GROUP_SUPPORTWEAPON:
      return DataSupportWeapon.GetWeaponDataByGroupID(info.groupId, info.playerNation, info.level);
    default: return {};
  }
}

using Lookup = std::function<double(int infoId)>;

// The function owns the table, so the values of a level are fetched once and stay valid for as
// long as the lookup is kept.
Lookup InTable(std::map<int, double> values) {
  return [values = std::move(values)](int infoId) { return FindRecord(values, infoId); };
}

// The attributes of an army, elite army or weapon at a level.
Lookup GetValues(const AttributeSheetInfo& info, int kind, int level) {
  // The captures copy info and level, so the lookup may outlive the arguments. Armies are asked
  // for one attribute at a time, weapons for the whole table at once. MakeSheet handles buildings
  // itself and doesn't send them here.
  switch (kind) {
    case ENUM_COUNTRY_GID_GROUP::COUNTRY_GID_GROUP_ARMY:
      return [=](int infoId) { return DataArmy.getArmyDataByInfoIndex(info.groupId, level, infoId); };
    case ENUM_COUNTRY_GID_GROUP::COUNTRY_GID_GROUP_ELITE_ARMY:
      return
          [=](int infoId) { return GetEliteArmyDataByInfoIndex(info.groupId, level, infoId, info.eliteArmyIsUnlock); };
    default: return InTable(DataSupportWeapon.getWeaponInfoData(info.groupId, info.playerNation, level));
  }
}

// What equipment, skills, components and buffs add on top of row.curNum, which must be filled in
// before the call. The result is the addition, not the new total.
double GetEliteBonus(const AttributeSheetInfo& info, const AttributeRow& row) {
  if (IsOneOf(row.infoId, INFO_ELITE_ARMY_PERSECOND_DAMAGE, INFO_ELITE_ARMY_PERSECOND_HEAL)) {
    // Bonuses raise the attack, and the rate follows from it.
    const double attack =
        GetEliteArmyDataByInfoIndex(info.groupId, info.level, row.infoId, info.eliteArmyIsUnlock, true);
    const double rate = ExchangeEliteArmySecondDamage(info.groupId, GetEliteArmyEquipBuffValue(row.infoId, attack));
    // A rate of 120 over a current 100 adds 20. Without the check, a rate of 0 would come out as
    // minus the whole current value.
    return rate > 0 ? rate - row.curNum : 0;
  }
  // Each source is held at 0 or above on its own, so one can't cancel another: 30, -5 and 10 add
  // up to 40, not 35. Skills and components count for hit points alone.
  double bonus = std::max(0.0, GetEliteArmyEquipAddition(row.curNum, row.infoId, true));
  if (row.infoId == INFO_ELITE_ARMY_HP) {
    bonus += std::max(0.0, GetEliteArmySkinHpAddition(row.curNum, true));
    bonus += std::max(0.0, GetComponentAttrAdditionByAttrId(row.curNum, row.infoId, true));
  }
  return bonus + std::max(0.0, RoundUp(GetInfoTrunBuffValue(row.curNum, row.infoId)));
}

// Rows keep the order in which the model lists its attributes. The form matters for buildings and
// for the kind of bonus; the texts are made later, in GetTexts.
AttributeSheet MakeSheet(const AttributeSheetInfo& info, const SheetForm& form, int shape, std::int64_t buildingId) {
  constexpr int kHeroLevelCap = 2028, kHeroStageCap = 2029, kTopQuality = 6;
  const int kind = DataNation.GetTypeByGroupID(info.groupId);
  const Ref<ConfigRow> model = FindModel(info, kind);
  if (!model) return {};
  const bool isBuilding = kind == ENUM_COUNTRY_GID_GROUP::COUNTRY_GID_GROUP_BUILDING;
  const auto getValues = [&](int level, bool isNext) {
    if (!isBuilding) return GetValues(info, kind, level);
    // With the super weapon's ID the next level is looked up like the current one, which the
    // building form wants. The other forms pass 0 for the next level, so that it is looked up
    // without the weapon.
    const std::int64_t weapon = isNext && !form.isBuildingInfo ? 0 : info.sWeaponId;
    return InTable(DataBuilding.getBuildingInfoData(info.groupId, info.playerNation, level, shape, weapon, buildingId));
  };
  // Without an upgrade, next holds no function and calling it would throw, so it may be used only
  // under info.isUpgrade.
  const Lookup now = getValues(info.level, false), next = info.isUpgrade ? getValues(info.level + 1, true) : Lookup();

  const auto& ids = model->Parsed(info.isUpgrade ? "level_info" : "content_info", SplitInfoIds);
  // Counted before the loop, which may leave rows out.
  AttributeSheet sheet{.infoCount = Count(ids)};
  for (const int infoId : ids) {
    AttributeRow row{.infoId = infoId, .curNum = now(infoId)};
    if (isBuilding && form.isBuildingInfo) {
      // For these two IDs the building form shows the hero limits at the top quality in place of
      // the looked-up value.
      if (infoId == kHeroLevelCap) row.curNum = GetHeroLimitLevel(kTopQuality);
      if (infoId == kHeroStageCap) row.curNum = GetHeroLimitStage(kTopQuality);
    }
    if (info.isUpgrade) {
      row.nextNum = next(infoId);
      // A building's upgrade lists just what improves by a whole point: 100 to 100.5 is left out,
      // 100 to 101 stays. Other kinds of model keep all their rows.
      if (isBuilding && row.GetGain() < 1 && !IsExperience(infoId)) continue;
    } else {
      row.buffAddNum = static_cast<double>(getBuildOrArmyInfoBuff(row.curNum, infoId, form.statKind));
      const bool isElite = kind == ENUM_COUNTRY_GID_GROUP::COUNTRY_GID_GROUP_ELITE_ARMY;
      // Comes after the general bonus and adds to it. GetEliteBonus reads curNum from the row, so
      // the row has to be filled by now.
      if (isElite && info.eliteArmyIsUnlock) row.buffAddNum += GetEliteBonus(info, row);
    }
    sheet.rows.push_back(row);
  }
  return sheet;
}

// ---- Texts ----

struct AttributeTexts {
  std::string value, extra;
};

// 5 becomes "+5", -5 keeps its own minus sign, and 0 gives an empty text so that the label stays
// blank.
std::string GetSigned(double number) { return (number > 0 ? "+" : "") + (number != 0 ? ToText(number) : ""); }

// Works in layers: a plain number with its gain, then what the attribute needs instead, then the
// corrections at the end. The order matters, because the last steps overwrite what the switch has
// put into extra.
AttributeTexts GetTexts(const AttributeRow& row, bool isUpgrade) {
  const double gain = row.GetGain();
  // The duration of a bullet keeps its fraction; other numbers are rounded down and formatted by
  // FormatThousand.
  AttributeTexts texts{
      .value = row.infoId == INFOTIP_BULLET_TIMECONTINUE ? ToText(row.curNum)
                                                         : GlobleFunc.FormatThousand(RoundDown(row.curNum)),
      .extra = gain > 0 ? GetSigned(gain) : ""};
  const auto addUnit = [&](const std::string& unit) {
    texts.value += unit;
    // Without this check, a row that gains nothing would show a lone unit.
    if (!texts.extra.empty()) texts.extra += unit;
  };
  switch (row.infoId) {
    case INFOTIP_BUILD_EXP:
    case INFOTIP_UNIT_EXP:
    case INFOTIP_BULLET_EXP: texts = {"+" + ToText(RoundDown(row.nextNum)), ""}; break;
    case INFOTIP_BULLET_TIMECONTINUE:
    case INFOTIP_UNIT_TRAINTIME:
    case INFO_BUILDING_BLAST_KEEP_TIME:
    case INFOTIP_BUILD_TIME_INTERVAL:
    case INFOTIP_BUILD_FIRST_OUT_ARMY_TIME: addUnit(tr("loc_second")); break;
    case INFOTIP_BUILD_PROTECTED:
    case INFOTIP_STAY_ARMY_GROUP_RESOUCE: addUnit("%"); break;
    // Speed and range are put into words, so extra holds the next level's own text and not a
    // difference.
    case INFOTIP_UNIT_MOVESPEED: texts = {DataArmy.GetSpeedStr(row.curNum), DataArmy.GetSpeedStr(row.nextNum)}; break;
    case INFOTIP_BULLET_FIRERANGE:
    case INFOTIP_BULLET_FIRERANGE_MINI:
      texts = {DataArmy.GetGunRangeStr(row.curNum), DataArmy.GetGunRangeStr(row.nextNum)};
      break;
    case INFO_BUILDING_DURING_TIME: {
      // The value is in hours: 1.5 becomes 5400 seconds before it is formatted.
      const auto format = [](double hours) { return StringFunc.formateRestTime(ToCount(hours * 3600)); };
      texts = {format(row.curNum), format(gain)};
      break;
    }
    default: break;
  }
  // Speed, range and duration fill extra without looking at the gain, so it has to be cleared
  // here.
  if (row.nextNum == 0 && row.curNum != 0) texts.extra.clear();  // there is no next level
  // Without an upgrade the bonus replaces whatever extra held, including any unit added above.
  if (!isUpgrade) texts.extra = GetSigned(row.buffAddNum);
  return texts;
}

void ShowRow(const Ref<Node>& node, const AttributeRow& row, const SheetForm& form, bool isUpgrade) {
  const AttributeTexts texts = GetTexts(row, isUpgrade);
  node->At(form.name)->setString(tr(DataArmy.getInfoKeyByID(row.infoId)));
  node->At(form.value)->setString(texts.value);
  node->At(form.extra)->setString(texts.extra);
}

// A display and its button, "info_anim1" and "info_btn1", whose tags identify their attribute.
void ShowSlot(const Ref<Node>& parent, int number, const AttributeRow& row, bool isUpgrade) {
  const Ref<Node> display = parent->At("info_anim" + ToText(number));
  display->setTag(row.infoId);
  // OnSlotClick reads this tag at the time of the tap. It must be set again whenever the slot gets
  // another row, or the tip would explain the old attribute.
  parent->At("info_btn" + ToText(number))->setTag(row.infoId);
  ShowRow(display, row, kRowsOfArmies, isUpgrade);
}

// Buttons of any other type under the node are ignored.
void OnSlotClick(const Ref<Node>& button, int sheetId) {
  if (button->buttonType() == "queren") ShowInfoTips(button->getParent(), button->getTag(), sheetId);
}

}  // namespace

void ShowInfoItems(const Ref<Node>& parent, const AttributeSheetInfo& info, int sheetId, int shape) {
  if (!parent) return;
  const AttributeSheet sheet = MakeSheet(info, kRowsOfArmies, shape, 0);
  // Rows fill the slots from 1 without gaps, whatever was left out of the sheet. The node needs a
  // display and a button for each of them.
  for (int i = 0; i < Count(sheet.rows); ++i) ShowSlot(parent, i + 1, sheet.rows[i], info.isUpgrade);
  // The animation is named after the number of attributes listed, which can be higher than the
  // number of rows.
  parent->playAnimation(ToText(sheet.infoCount));
  parent->OnClick([sheetId](const Ref<Node>& button) { OnSlotClick(button, sheetId); });
}

void ShowInfoItems2(const Ref<Node>& parent, const AttributeSheetInfo& info, int sheetId, int shape) {
  if (!parent) return;
  // The list of an earlier call is found through this field and taken away first; otherwise the
  // new one would be laid over it.
  if (const auto* shown = parent->GetField<Ref<GUIScrollSlider>>("infoSlider")) (*shown)->removeFromParent();
  const auto rows = MakeSheet(info, kRowsOfArmies, shape, 0).rows;
  // The callbacks run after this function has returned, so they hold copies of the rows and of the
  // count instead of references.
  const auto list = CreateList(
      parent,
      {.count = [count = Count(rows)] { return count; },
       .file = "addition_info_icon_specifics_btn.ani",
       .heights = {28},
       .show =
           [rows, isUpgrade = info.isUpgrade](int index, const Ref<Node>& item) {
             // Each list item has a single slot, hence the fixed number 1; the index picks the
             // row.
             ShowSlot(item, 1, rows[index], isUpgrade);
             item->playAnimation("Animation");
           },
       .click = [sheetId](int, const Ref<Node>& button) { OnSlotClick(button, sheetId); }});
  parent->SetField("infoSlider", list);
  list->refresh();
}

void ShowInfoItems3(const Ref<Node>& parent, const AttributeSheetInfo& info, int sheetId, int shape,
                    std::int64_t buildingId) {
  if (!parent) return;
  constexpr double kItemHeight = 16;
  // Done before the sheet is made, so a model that can't be found leaves the node empty.
  parent->removeAllChildren();
  const auto rows = MakeSheet(info, kRowsOfABuilding, shape, buildingId).rows;
  const bool hasBonus = std::any_of(rows.begin(), rows.end(), [](const auto& row) { return row.buffAddNum != 0; });
  // Centres the rows around 0: three without a bonus lie at 16, 0 and -16. If any row has a bonus,
  // the whole column moves up by half a row, to 24, 8 and -8.
  double y = (Count(rows) - (hasBonus ? 0 : 1)) * kItemHeight * 0.5;
  for (const AttributeRow& row : rows) {
    const Ref<Node> item = Node::createNodeFromFile("ui_leveup_rescouce_new_button.ani");
    ShowRow(item->At("resAnim"), row, kRowsOfABuilding, info.isUpgrade);
    // This layout sets no tags, so the handler keeps the attribute's ID itself, and it answers to
    // any button of the item.
    item->OnClick([infoId = row.infoId, sheetId](const Ref<Node>& button) {
      ShowInfoTips(button->getParent(), infoId, sheetId);
    });
    item->setPosition(0, y);
    parent->addChild(item);
    y -= kItemHeight;
  }
}
