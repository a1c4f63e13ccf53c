/*
 * Shows a commander's experience and the items that raise it, and spends those items on one level
 * or on as many as they allow. CalcItemUsed chooses the items, UpgradeHero takes them from the bag
 * and sends them, and the reply, not the calculation, decides which level is stored and whether
 * the effect plays. UpdateHeroAttribute draws the attribute lines both in the panel and in the tip
 * that follows a rise. The answer may come much later, so the callbacks work on copies of the id
 * and the old level.
 */
#include "game/commanders/windows/growth/commander_levels.h"

#include <algorithm>
#include <string>
#include <vector>

#include "game/commanders/commanders.h"
#include "game/common/controls/effect.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/logger.h"
#include "game/common/undo.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/heroes/hero_messages.h"
#include "game/icons/item_icon.h"
#include "game/items/items.h"
#include "game/items/taken_items.h"
#include "game/panels/commander_parts.h"
#include "game/player/config_models.h"
#include "game/player/services.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

// The experience items chosen for a commander, and the level that they bring him to.
struct ChosenExpItems {
  // These are sent to the server; the level and experience below are only what is expected and go
  // to the log.
  std::vector<ItemRecord> items;
  int level = 0;
  std::int64_t exp = 0;  // within that level
};

// The small items go first, as many as the next level needs. What they give beyond it counts for the level after.
ChosenExpItems CalcItemUsed(const CommanderRecord& commander, bool isAuto) {
  ChosenExpItems chosen{.level = commander.level, .exp = commander.exp};
  // The names refer to the members of `chosen`, so changing them changes the result.
  auto& [items, level, exp] = chosen;
  // Automatic levelling aims at the level in the commander's config row, which must exist;
  // otherwise the aim is one level more.
  const int target = isAuto ? TD.getTable("ct_new_commander").row(commander.heroId)->int32Value("level") : level + 1;
  for (const std::int64_t itemId : kExpBooks) {
    const auto row = GetItemById(itemId);
    const std::int64_t worth = row ? row->intValue("item_para1") : 0;
    std::int64_t left = GetItemNum(itemId);
    if (left <= 0 || worth <= 0) continue;
    if (level >= target) break;
    ItemRecord used{.itemId = itemId};
    while (left > 0 && level < target) {
      // Without a row for this level there is no price to reach, so the loop ends.
      const auto next = TD.getTable("ct_commander_level").row(commander.heroId, level);
      if (!next) break;
      // The experience may already exceed the price, and then nothing is missing.
      const std::int64_t missing = std::max<std::int64_t>(0, next->intValue("levelup_exp") - exp);
      // Rounded up to whole items. With a price of 300, 50 experience and items worth 100, 250 are
      // missing and (250 + 99) / 100 = 3 items are wanted. They bring the experience to 350, and
      // the 50 above the price stay for the next level.
      const std::int64_t wanted = (missing + worth - 1) / worth, count = std::min(wanted, left);
      used.count += count;
      left -= count;
      exp += count * worth;
      // This kind has run out before the level was reached. What it gave stays in exp, so the next
      // kind has less to fill: with only 2 items in the example above, 50 are still missing.
      if (count < wanted) break;
      exp -= next->intValue("levelup_exp");
      ++level;
    }
    items.push_back(used);
  }
  return chosen;
}

}  // namespace

void CommanderLevels::ShowLevelUp(const CommanderRecord& commander) {
  constexpr double kBarWidth = 198;
  const std::int64_t heroId = commander.heroId, exp = commander.exp;
  const int heroLevel = commander.level;
  const Ref<Node> root = window_.root, panel = root->At("right_anim");
  panel->At("lv_label")
      ->setString(tr("loc_common_attribute_upgrade", {tr("loc_commander_level", {heroLevel}), heroLevel + 1}));
  const auto level = TD.getTable("ct_commander_level").row(heroId, heroLevel);
  // Without a row for the level the price shows as 0.
  const std::int64_t needed = level ? level->intValue("levelup_exp") : 0;
  ShowBar(panel->At("exp_bar"), kBarWidth, GetShare(static_cast<double>(exp), static_cast<double>(needed), 1));
  panel->At("exp_label")->setString(ToText(exp) + "/" + ToText(needed));
  for (int i = 0; i < std::ssize(kExpBooks); ++i) {
    const std::int64_t count = GetItemNum(kExpBooks[i]);
    // The icons are numbered from 1 and the array from 0. A kind that the player has none of stays
    // in view with another look.
    UpdateItemIcon(FaceAt(root, "exp", i + 1), {.row = GetItemById(kExpBooks[i]), .count = count}, false,
                   count > 0 ? "reward" : "hui");
  }
  const char* skin = IsHaveExpBook() ? "bluex2" : "greyx2";  // the grey ones say what is missing
  for (const auto& once : FindButtons(root, "shengji")) {
    if (!once->IsShown()) continue;  // the other mode's keeps its look
    SetButtonLook(once, skin);
    SetButtonText(once, tr("loc_commander_level_up_once"));
    GetButtonMark(once)->setVisible(false);
  }
  const Ref<Node> all = ButtonAt(root, "zidongshengji");
  SetButtonLook(all, skin);
  SetButtonText(all, tr("loc_commander_auto_level_up"));
  for (const int index : {1, 2}) {
    UpdateHeroAttribute(panel->At("attribute_anim" + ToText(index)), heroId, heroLevel, true, index);
  }
}

void CommanderLevels::ShowExpItemTip(int number) {
  // The number comes from outside and becomes an index below, so it is checked against the array
  // first.
  if (number < 1 || number > std::ssize(kExpBooks)) return;
  const std::int64_t item = kExpBooks[number - 1];
  ShowItemTips(FaceAt(window_.root, "exp", number), item, GetItemNum(item));
}

// The items leave the bag at once, and come back if the server refuses. When its answer is lost or tells nothing, it
// has used them.
void CommanderLevels::UpgradeHero(const CommanderRecord& commander, bool isAuto) {
  if (!IsHaveExpBook()) return WarnKey("loc_commander_item_not_enough");
  const std::int64_t heroId = commander.heroId;
  // Kept from before the request, because the reply replaces the stored record and the rise is
  // measured against this level.
  const int oldLevel = commander.level;
  const ChosenExpItems chosen = CalcItemUsed(commander, isAuto);
  logger.debug("level %d with %lld exp expected", chosen.level, static_cast<long long>(chosen.exp));
  const auto taken = TakeItems(chosen.items);
  const auto repaint = window_.WhileOpen(updateUI_);
  const auto showEffect = window_.WhileOpen([=, this] { AddCommanderUpgradeEffect(heroId, oldLevel); });
  // Only a refusal gives the items back. Other ends that arrive here just repaint, since the items
  // stay spent.
  const UndoIfRefused undo([taken, repaint](host::RequestEnd end) {
    end == host::RequestEnd::kRefused ? GiveBackItems(taken) : repaint();
  });
  SendRequest(
      HeroLevelUpRequest{heroId, chosen.items}, undo.Unless([oldLevel, repaint, showEffect](const HeroReply& reply) {
        // A reply without a commander leaves the stored record as it was, and the items are not
        // returned.
        if (!reply.heroInfo) return repaint();
        const int newLevel = reply.heroInfo->level;
        // The record is stored before the effect starts, so the window behind it can already show
        // the new level.
        UpdateHeroData(reply.heroInfo);
        // The items may have added experience without completing a level, and then there is
        // nothing to celebrate.
        if (newLevel > oldLevel) showEffect();
        // The bag was already reduced when the request was sent, so this tells whether the last
        // items are gone.
        if (!IsHaveExpBook()) RequestUIParam("expBookNull");
      }));
}

void CommanderLevels::AddCommanderUpgradeEffect(std::int64_t heroId, int oldLevel) {
  SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_HERO_LEVELUP);
  PlayEffectOnce(window_.root, Node::createNodeFromFile("eff_role_upgrade_commander.ani"), "eff");
  std::vector<int> risen;  // the attributes of the level, 1 and 2
  const auto level = TD.getTable("ct_commander_level").row(heroId, oldLevel);
  for (const int index : {1, 2}) {
    // An attribute of type 0 is unused at this level. A missing row leaves the list empty, so the
    // sound and the first effect play without a tip.
    if (level && level->intValue("ability" + ToText(index) + "_type") != 0) risen.push_back(index);
  }
  if (risen.empty()) return;
  const Ref<Node> tip = Node::createNodeFromFile("tips_skill_upgrade_commander.ani");
  tip->setSkin("skill" + ToText(risen.size()));
  tip->At("title_label")->setString(tr("loc_commander_levelup_title"));
  for (std::size_t line = 0; line < risen.size(); ++line) {
    UpdateHeroAttribute(tip->At("attribute_anim" + ToText(line + 1)), heroId, oldLevel, true, risen[line]);
  }
  PlayEffectOnce(window_.root, tip, "upgrade");
}

// Fills one line with an attribute at the given level and, if asked, at the next. Kind 0 ends it
// early, and the row for this level is read further down only after that check. On the last level
// there is no next row, so the line keeps what ShowAttribute put there. Otherwise 5 and 6 are
// shown as +5%, an arrow and +6%.
void CommanderLevels::UpdateHeroAttribute(const Ref<Node>& line, std::int64_t heroId, int level, bool withNextLevel,
                                          int index) {
  const ConfigTable& levels = TD.getTable("ct_commander_level");
  const auto now = levels.row(heroId, level), next = levels.row(heroId, level + 1);
  const std::int64_t kind = ShowAttribute(line, now, index);
  if (kind == 0) return;
  line->At("name_label")->setString(Local::GetCommanderAttributeName(kind));
  line->setSkin(withNextLevel ? "raise" : "recruitable");
  if (!withNextLevel || !next) return;
  const std::string column = "ability" + ToText(index) + "_number";
  line->At("number_label")
      ->setString("+" + ToText(now->doubleValue(column)) + "%{T=rich/arrow_left_yellow_13.png}+" +
                  ToText(next->doubleValue(column)) + "%");
}
