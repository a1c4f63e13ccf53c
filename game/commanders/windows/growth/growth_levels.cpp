// How commanders rise by experience items.
#include <algorithm>

#include "game/commanders/windows/growth/growth_window.h"
#include "game/common/controls/effect.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/logger.h"
#include "game/common/undo.h"
#include "game/common/warnings.h"
#include "game/heroes/hero_messages.h"
#include "game/items/exp_books.h"
#include "game/items/taken_items.h"
#include "game/player/config_models.h"
#include "game/player/services.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/platform.h"

// The small items go first, as many as the next level needs. What they give beyond it counts for the level after.
ChosenExpItems WindowHeroGrowth::CalcItemUsed(bool isAuto) const {
  const CommanderRecord& commander = *userHero;
  // The bindings below are references into chosen, so the loop moves its level and exp forward as
  // it picks items.
  ChosenExpItems chosen{.level = commander.level, .exp = commander.exp};
  auto& [items, level, exp] = chosen;
  // Automatic means up to the top level in the commander's row; otherwise one level is enough.
  const int target = isAuto ? TD.getTable("ct_new_commander").row(commander.heroId)->int32Value("level") : level + 1;
  for (const std::int64_t itemId : kExpBooks) {
    const auto row = GetItemById(itemId);
    const std::int64_t worth = row ? row->intValue("item_para1") : 0;
    std::int64_t left = GetItemNum(itemId);
    // A worth of zero would divide by zero further down.
    if (left <= 0 || worth <= 0) continue;
    if (level >= target) break;
    ItemRecord used{.itemId = itemId};
    while (left > 0 && level < target) {
      const auto next = TD.getTable("ct_commander_level").row(commander.heroId, level);
      if (!next) break;
      // Experience carried over may already cover a level. Missing is then 0, no item is used, and
      // the level still rises.
      const std::int64_t missing = std::max<std::int64_t>(0, next->intValue("levelup_exp") - exp);
      // Rounded up: with 100 needed, 30 there and items worth 20, 70 are missing and 4 items are
      // wanted. They make 110, so 10 remain for the level after.
      const std::int64_t wanted = (missing + worth - 1) / worth, count = std::min(wanted, left);
      used.count += count;
      left -= count;
      exp += count * worth;
      // This kind has run out before the level was full. The experience gained so far stays in
      // exp, and the next kind fills the rest.
      if (count < wanted) break;
      exp -= next->intValue("levelup_exp");
      ++level;
    }
    items.push_back(used);
  }
  return chosen;
}

// The items leave the bag at once, and come back if the server refuses. When its answer is lost or tells nothing, it
// has used them.
void WindowHeroGrowth::UpgradeHero(bool isAuto) {
  if (!userHero) return;
  if (!IsHaveExpBook()) return WarnKey("loc_commander_item_not_enough");
  // Kept from before the request, as the reply is compared with it and the effect shows the rise
  // from this level.
  const int oldLevel = userHero->level;
  const ChosenExpItems chosen = CalcItemUsed(isAuto);
  // The calculation only chooses the items and feeds this log; the level that counts comes with
  // the reply.
  logger.debug("level %d with %lld exp expected", chosen.level, static_cast<long long>(chosen.exp));
  const auto taken = TakeItems(chosen.items);
  const auto repaint = WhileOpen([this] { UpdateUI(); });
  const auto showEffect = WhileOpen([this, oldLevel] { AddCommanderUpgradeEffect(oldLevel); });
  // A refusal gives back just what was taken. Any other end handled here leaves the items spent
  // and redraws the window.
  const UndoIfRefused undo([taken, repaint](host::RequestEnd end) {
    end == host::RequestEnd::kRefused ? GiveBackItems(taken) : repaint();
  });
  SendRequest(HeroLevelUpRequest{userHero->heroId, chosen.items},
              undo.Unless([oldLevel, repaint, showEffect](const HeroReply& reply) {
                if (!reply.heroInfo) return repaint();
                const int newLevel = reply.heroInfo->level;
                UpdateHeroData(reply.heroInfo);
                // The items may have added experience without filling a level, and then there is
                // nothing to celebrate.
                if (newLevel > oldLevel) showEffect();
                if (!IsHaveExpBook()) RequestUIParam("expBookNull");
              }));
}

void WindowHeroGrowth::AddCommanderUpgradeEffect(int oldLevel) {
  SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_HERO_LEVELUP);
  PlayEffectOnce(root, Node::createNodeFromFile("eff_role_upgrade_commander.ani"), "eff");
  std::vector<int> risen;  // the attributes of the level, 1 and 2
  // The row of the old level names the attributes, matching the old level given to
  // UpdateHeroAttribute below.
  const auto level = TD.getTable("ct_commander_level").row(heroId, oldLevel);
  for (const int index : {1, 2}) {
    if (level && level->intValue("ability" + ToText(index) + "_type") != 0) risen.push_back(index);
  }
  // The sound and the first effect have already started; just the tip is left out.
  if (risen.empty()) return;
  const Ref<Node> tip = Node::createNodeFromFile("tips_skill_upgrade_commander.ani");
  // The skin goes by the number of risen attributes, and the lines fill from the top. If only
  // attribute 2 rises, the skin is skill1 and attribute_anim1 shows attribute 2.
  tip->setSkin("skill" + ToText(risen.size()));
  tip->At("title_label")->setString(tr("loc_commander_levelup_title"));
  for (std::size_t line = 0; line < risen.size(); ++line) {
    UpdateHeroAttribute(tip->At("attribute_anim" + ToText(line + 1)), heroId, oldLevel, true, risen[line]);
  }
  PlayEffectOnce(root, tip, "upgrade");
}
