/*
 * Registers the "equipment" command, which prints the pieces, the upgrade queues and what the
 * chief wears, or shows one of the game's tips. The printed list is made from gEquipData and
 * gChiefEquipData as they stand, without a request. For a tip, the number is looked up first and
 * an unknown piece or hero refused, and then a parameter struct goes to one of the Show functions
 * with a node from Tapped() as parent. Nothing here puts a piece on; the player does that in the
 * tip.
 */
#include <algorithm>

#include "app/command.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/equip/data_chief_equip.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_attributes.h"
#include "game/equip/equip_guides.h"
#include "game/equip/equip_quality.h"
#include "game/guide/guide.h"
#include "game/guide/scenes.h"
#include "game/heroes/data_hero.h"
#include "game/tips/chief_equip_tips.h"
#include "game/tips/equip_attr_tips.h"
#include "game/tips/equip_tips.h"
#include "host/config_table.h"
#include "host/data/center.h"
#include "host/enums.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

namespace {

// Gives "?" for an ID without a row, so that one unknown piece doesn't spoil a whole list.
std::string GetName(const char* table, std::int64_t id) {
  const Ref<ConfigRow> row = TD.getTable(table).row(id);
  return row ? tr(row->strValue("name")) : "?";
}

// "1 Field rifle"
std::string NamePiece(const HeroEquipRecord& equip) {
  return ToText(equip.id) + " " + GetName("ct_hero_equipment", equip.cfgId);
}

std::string PrintEquipment() {
  std::string text;
  for (const auto& equip : gEquipData.equips) {
    const EquipBaseAttrInfo info = GetEquipBaseAttrValue(*equip);
    // Empty when nobody wears the piece, and then the line ends without "worn by".
    const auto hero = GetHeroDataByHeroId(equip->heroId);
    text += NamePiece(*equip) + ", level " + ToText(equip->lvl) + ", " + GetEquipNameQualitySkin(equip->quality) +
            ", score " + ToText(equip->score) + ", hit points +" + ToText(info.curHp) + "%, attack +" +
            ToText(info.curAtk) + "%" + (equip->lock ? ", locked" : "") +
            (hero ? ", worn by " + ToText(hero->heroId) + " " + Local::GetCommanderName(hero->modelId) : "") + "\n";
  }
  for (const auto& [slot, queue] : gEquipData.equipsUpgradeMap) {
    const auto equip = GetEquipDataById(queue.equipId);
    // A queue whose piece can't be found is skipped, as there would be nothing to name.
    if (!equip) continue;
    const EquipLevelExp now = GetEquipUpgradeExp(queue);
    text += "queue " + ToText(slot) + ": " + NamePiece(*equip) + ", experience " + ToText(now.exp) + " of " +
            ToText(now.maxExp) + "\n";
  }
  std::string worn;
  for (const auto& piece : gChiefEquipData.chiefEquips) {
    // Positions at level 0 or without a config row hold nothing to show. Each name brings its own
    // leading space, so the colon below needs none.
    if (piece->lv > 0 && piece->chiefEquipCfg) {
      worn += " " + tr(piece->chiefEquipCfg->strValue("name")) + " (level " + ToText(piece->lv) + ")";
    }
  }
  return text + "The chief wears" + (worn.empty() ? " nothing" : ":" + worn) + "\n";
}

// ---- Tips ----

// Stands in for what the player has tapped, in the middle of the screen.
Ref<Node> Tapped() {
  const Ref<Node> node = Node::create();
  // On a screen of 720 by 1280, the node stands at 360, 640.
  node->setPosition(host::screen.size.width / 2, host::screen.size.height / 2);
  return node;
}

// Never returns an empty reference, so callers use the result unchecked.
Ref<HeroEquipRecord> FindPiece(std::int64_t id) {
  const auto equip = GetEquipDataById(id);
  if (!equip) throw Refusal("there is no piece " + ToText(id) + "; see: equipment");
  return equip;
}

// The hero's map leads from slot to piece, so this searches by value: with 40 in slot 1 and 52 in
// slot 3, piece 52 gives 3. The result 0 means that the hero doesn't wear it, as slots start at 1.
int GetSlot(const HeroRecord& hero, std::int64_t equipId) {
  const auto slot = std::ranges::find(hero.equips, equipId, [](const auto& entry) { return entry.second; });
  return slot == hero.equips.end() ? 0 : slot->first;
}

// Shows a piece, with what can be done to it: a worn one can be taken off, one in a queue can stop growing, and any
// other can start to.
void Look(std::int64_t pieceId) {
  // The operator type starts as the default and is overwritten by what is found below. The order
  // sets the priority: being worn is checked last and wins over being in a queue.
  EquipTipParam param{.parent = Tapped(), .equipData = FindPiece(pieceId), .operatorType = "upgrade_on"};
  for (const auto& [slot, queue] : gEquipData.equipsUpgradeMap) {
    if (queue.equipId != pieceId) continue;
    param.operatorType = "upgrade_off";
    param.upgradeSlotIdx = slot;
  }
  // The tip needs hero and slot to take the piece off, so both are filled in only here.
  if (const auto hero = GetHeroDataByHeroId(param.equipData->heroId)) {
    param.operatorType = "off";
    param.heroId = hero->heroId;
    param.slot = GetSlot(*hero, pieceId);
  }
  ShowEquipTips(param);
}

Ref<HeroRecord> FindHero(std::int64_t id) {
  const auto hero = GetHeroDataByHeroId(id);
  if (!hero) throw Refusal("there is no hero " + ToText(id) + "; see: heroes");
  return hero;
}

// Shows a piece beside the one that the hero wears in its slot.
void Wear(std::int64_t pieceId, std::int64_t heroId, int slot) {
  RequireFunction(FUNC_UNLOCK_TYPE::heroEquip);
  // Checked before the lookups, so a slot outside 1 to 6 is refused whatever the hero and piece
  // are.
  if (slot < 1 || slot > 6) throw Refusal("a hero's slots are 1 to 6");
  const auto hero = FindHero(heroId);
  const auto worn = hero->equips.find(slot);
  EquipTipParam param{.parent = Tapped(), .equipData = FindPiece(pieceId), .operatorType = "on"};
  param.heroId = heroId;
  param.slot = slot;
  // The slot may be empty, or the ID in it may lead to no piece. Both leave this empty, which is
  // why the test below looks at the piece and not at the slot.
  param.compareEquipData = worn == hero->equips.end() ? Ref<HeroEquipRecord>() : GetEquipDataById(worn->second);
  if (param.compareEquipData) {
    ShowEquipCompareTips(param);
  } else {
    ShowEquipTips(param);
  }
}

void LookAtChief(int pos) {
  const auto piece = GetChiefEquipDataByPos(pos);
  // The lookup finds nothing for a wrong position, so the range needs no check of its own.
  if (!piece) throw Refusal("the chief's positions are 1 to 6");
  ShowChiefEquipTips({.parent = Tapped(), .chiefEquipData = piece, .equipIdx = pos});
}

// The guide shows the way once.
void GuideToWorkshop() {
  // The checks run from the most lasting hindrance to the one that is easiest to remove: a locked
  // function, a workshop that stands already, a guide that was shown before, and last being in the
  // wrong scene.
  RequireFunction(FUNC_UNLOCK_TYPE::heroEquip);
  constexpr std::int64_t kWorkshop = 1038;
  const auto workshop = std::ranges::find(GameScriptDataCenter.buildings, kWorkshop, &TRBBuilding::modelId);
  if (workshop != GameScriptDataCenter.buildings.end()) {
    // A building's ID is optional; without one the hint says 0.
    throw Refusal("you have a workshop; see: city select " + ToText(workshop->id.value_or(0)));
  }
  if (GetTriggerGuideValue(TRIGGER_GUIDE::Hero_Equip_Unlock) == 1) {
    throw Refusal("it has led you there before; see: city build workshop");
  }
  if (GetCurSceneType() != SCENE_TYPE::SCENE_MAIN_CITY) throw Refusal("you aren't in your city; \"home\" leads there");
  ShowBuildEquipBuildingGuide();
}

std::string Equipment(const CommandLine& line) {
  if (line.words.size() == 1) return PrintEquipment();
  const std::string& action = line.words[1];
  // A lambda, so that the second word is read only by the actions that want it. Guide takes none,
  // and chief and set ask for theirs in their own words.
  const auto id = [&] { return line.Whole(2, "which? Give its number"); };
  if (action == "look") {
    Look(id());
  } else if (action == "wear") {
    Wear(id(), line.Whole(3, "which hero? Give his number"), line.Whole(4, "in which slot, 1 to 6?"));
  } else if (action == "share") {
    // Only the ID is passed on, but FindPiece makes sure that the piece exists.
    ShowEquipShareTips({.parent = Tapped(), .equipId = FindPiece(id())->id});
  } else if (action == "forge") {
    ShowEquipForgeAttrTips({.parent = Tapped(), .equipData = FindPiece(id()), .maxLevel = 20});
  } else if (action == "extras") {
    // This number is a bag's and not a piece's, so FindPiece doesn't apply, and it is passed on
    // unchecked.
    ShowEquipTotalAdditionAttrTips(
        {.parent = Tapped(), .additionBagId = id(), .title = tr("loc_hero_equipment_addition_list")});
  } else if (action == "total") {
    ShowHeroEquipTotalAttrTips({.parent = Tapped(), .heroData = FindHero(id())});
  } else if (action == "resonance") {
    ShowEquipResonanceTips({.parent = Tapped(), .heroData = FindHero(id())});
  } else if (action == "chief") {
    LookAtChief(line.Whole(2, "which position, 1 to 6?"));
  } else if (action == "set") {
    const int pieces = line.Whole(2, "of how many pieces, 3 or 6?");
    if (pieces != 3 && pieces != 6) throw Refusal("a set has 3 or 6 pieces");
    // The tip wants an index instead of the number of pieces: 3 becomes 1, and 6 becomes 2.
    ShowChiefEquipResonanceTips({.parent = Tapped(), .idx = pieces == 3 ? 1 : 2, .isSelf = true});
  } else if (action == "guide") {
    GuideToWorkshop();
  } else {
    throw Refusal("look, wear, share, forge, extras, total, resonance, chief, set or guide?");
  }
  LetGameAnswer();
  return {};
}

std::string AnyEquipment(Dice& dice) {
  // Picking needs at least one piece and one hero; without either, only the plain list is left.
  if (gEquipData.equips.empty() || gHeroData.heroes.empty()) return "equipment";
  const std::string piece = " " + ToText(dice.Pick(gEquipData.equips)->id);
  const std::string hero = " " + ToText(dice.Pick(gHeroData.heroes)->heroId);
  // Rolls run from 0 to 10. Nine of them have a case, and 9 and 10 both fall to "look", which
  // makes it twice as likely as any other.
  switch (dice.Roll(11)) {
    case 0: return "equipment wear" + piece + hero + " " + ToText(1 + dice.Roll(6));
    case 1: return "equipment share" + piece;
    case 2: return "equipment forge" + piece;
    case 3: return "equipment extras " + ToText(1 + dice.Roll(3));
    case 4: return "equipment total" + hero;
    case 5: return "equipment resonance" + hero;
    case 6: return "equipment chief " + ToText(1 + dice.Roll(6));
    case 7: return dice.Roll(2) == 0 ? "equipment set 3" : "equipment set 6";
    case 8: return "equipment guide";
    default: return "equipment look" + piece;
  }
}

const RegisterCommand kEquipment({
    .usage = "equipment [ACTION ID]",
    .purpose =
        "the equipment of the heroes and the chief; look or share PIECE, total or resonance HERO, extras BAG, chief\n"
        "POSITION, set 3 or 6; wear PIECE HERO SLOT shows the piece, and then tap \"Put on\" puts it on; forge PIECE\n"
        "shows what forging could give, and guide leads to the workshop, where pieces are made",
    .run = Equipment,
    .any = AnyEquipment,
    .often = 3,
});

}  // namespace
