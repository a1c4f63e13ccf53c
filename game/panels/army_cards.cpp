/*
 * Turns the units of one side of a fight into a flat list of cards and draws that list as a
 * scrolling strip. The cards come in a fixed order: the heroes, then the elite army if there is
 * one, then the troops. Each card carries its kind, which picks both the skin of the layout and
 * the branch that fills it. The strip's callbacks can run long after the call that set it up, so
 * they share one object that holds the parameters.
 */
#include "game/panels/army_cards.h"

#include <utility>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/texture_pool.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/platform.h"

namespace {

constexpr auto kHead = "head_card_anim";

}  // namespace

// Goes down through wrappers that hold a single part with hero buttons, and stops at the first
// level that has several or none. The result is therefore never one node, but it can be empty, so
// check its size before taking a left and a right side.
std::vector<Ref<Node>> FindSides(const Ref<Node>& row) {
  std::vector<Ref<Node>> sides{row};
  while (sides.size() == 1) sides = FindPartsWithButtons(sides.front(), "hero");
  return sides;
}

// Without a row for this troop type and nation the icon keeps the picture it had.
void ShowArmyIcon(const Ref<Node>& icon, std::int64_t modelId, int nation) {
  const auto row = DataArmy.GetArmyCountryData(modelId, nation);
  if (!row) return;
  const std::string& picture = row->strValue("battle_icon");
  CommanderTexPool.LoadTextureFromFrame(picture);
  DataLibrary.changeModelSkin(icon, picture, "");
}

std::vector<ArmyCard> MakeArmyCards(const BattleSideRecord& side, const std::vector<BattleTroopRecord>& troops) {
  // A side without a player gets nation 0.
  return MakeArmyCards(side.heroes, side.elite, side.player ? side.player->nation : 0, troops);
}

std::vector<ArmyCard> MakeArmyCards(const std::vector<BattleHeroRecord>& heroes, const BattleEliteRecord& elite,
                                    int nation, const std::vector<BattleTroopRecord>& troops) {
  std::vector<ArmyCard> cards;
  for (const BattleHeroRecord& hero : heroes) cards.push_back({.kind = ArmyCard::kHero, .hero = hero});
  // A model ID of 0 means that the side brought no elite army, so no card is made.
  if (elite.modelId > 0) {
    cards.push_back({.kind = ArmyCard::kElite,
                     .modelId = elite.modelId,
                     .nation = nation,
                     .count = static_cast<double>(elite.fightCount)});
  }
  for (const BattleTroopRecord& troop : troops) {
    cards.push_back(
        {.kind = ArmyCard::kTroop, .modelId = troop.ctArmyId, .nation = troop.nation, .count = troop.count});
  }
  return cards;
}

void ShowArmyCard(const Ref<Node>& node, const ArmyCard& card) {
  // Indexed by ArmyCard::Kind, so the order must follow that enum: kElite is 1 and gives "elite".
  static constexpr const char* kSkins[] = {"hero", "elite", "army"};
  node->setSkin(kSkins[card.kind]);
  if (card.kind == ArmyCard::kHero) return ShowHeroHeadIcon(node->At(kHead), DescribeHero(card.hero));
  const bool isElite = card.kind == ArmyCard::kElite;
  const Ref<Node> part = node->At(isElite ? "elite_card_anim" : "army_card_anim");
  if (isElite) {
    part->At("elite")->setVisible(true);
    part->At("emblem_anim")->setSkin(GetNationName(card.nation));
  }
  ShowArmyIcon(part->At("card_icon"), card.modelId, card.nation);
  part->At("number_label")->setString("x" + ToText(card.count));
}

void ShowArmyStrip(const Ref<Node>& area, ArmyStripParam param) {
  // Shared by all the callbacks below, which outlive this call and the caller's param.
  const auto strip = MakeRef<ArmyStripParam>(std::move(param));
  // The strip scrolls to the right, so its "heights" are widths. Kind 0 is a hero's card, kind 1
  // any other; with the defaults, 48 and 0, both are 48 wide.
  ListParam list{
      .count = [strip] { return Count(strip->cards); },
      .file = strip->file,
      .heights = {strip->width, strip->troopWidth > 0 ? strip->troopWidth : strip->width},
      .kind = [strip](int index) { return strip->cards[index].kind == ArmyCard::kHero ? 0 : 1; },
      .show =
          [strip](int index, const Ref<Node>& node) {
            const ArmyCard& card = strip->cards[index];
            // Awakening is hidden on a copy, so that tapHero still receives the hero as he was
            // recorded.
            ArmyCard shown = card;
            if (!strip->showsAwakening) shown.hero.awaken = false;
            ShowArmyCard(node, shown);
            if (card.kind != ArmyCard::kHero || !strip->tapHero) return;
            // The head is held weakly, so the handler doesn't keep that part alive.
            node->OnClick([strip, hero = card.hero, head = node->At(kHead).weak()](const Ref<Node>& button) {
              if (button->buttonType() == "hero") strip->tapHero(hero, head);
            });
          },
      .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT};
  ShowList(area, std::move(list));
}
