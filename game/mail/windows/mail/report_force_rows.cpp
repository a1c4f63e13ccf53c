/*
 * Fills the rows of a battle report that set the two sides' heroes and soldiers against each
 * other: equipment, skins, bonuses, troops and damage. The row functions hand a lambda to
 * ShowSides, which runs it for the left and the right data. Where a row is about a hero, a side
 * without one is hidden; the bonus and army rows show zeros instead. Bars are scaled by a maximum
 * that comes with the row, so both sides share one measure.
 */
#include <algorithm>
#include <vector>

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/rounding.h"
#include "game/common/texture_pool.h"
#include "game/common/utils.h"
#include "game/equip/data_equip.h"
#include "game/heroes/hero_skins.h"
#include "game/icons/equip_icons.h"
#include "game/icons/hero_icons.h"
#include "game/mail/data_mail.h"
#include "game/mail/windows/mail/battle_report.h"
#include "game/tips/equip_tips.h"
#include "game/tips/slg_tips.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

// Each side of a row has its own node, "side1" on the left and "side2" on the right.
template <class Show> void ShowSides(const Ref<Node>& item, const SLGReportViewRow& row, Show show) {
  // Both calls are over when ShowSides returns, which is why the lambdas may capture locals by
  // reference.
  show(item->At("side1"), row.leftData);
  show(item->At("side2"), row.rightData);
}

void ShowHero(const Ref<Node>& card, const SLGReportHero& hero) {
  ShowHeroHeadIcon(card, {.heroModelId = hero.modelId, .star = hero.star, .level = hero.level, .isAwake = hero.awaken});
}

// The skins for sale for a hero's model, starting with those he has.
struct SkinEntry {
  Ref<ConfigRow> cfg;
  bool isUnlocked = false;
};
std::vector<SkinEntry> GetSkins(const SLGReportHero& hero) {
  std::vector<SkinEntry> skins;
  for (const auto& cfg : GetHeroSkinCfgsById(hero.modelId)) {
    if (cfg->intValue("is_initial") == 1) continue;
    skins.push_back({cfg, std::ranges::count(hero.unlockedSkinIds, cfg->intValue("id")) > 0});
  }
  // A stable partition keeps the order of the config within both groups: 11, 12, 13 with 12 owned
  // becomes 12, 11, 13.
  std::stable_partition(skins.begin(), skins.end(), [](const SkinEntry& skin) { return skin.isUnlocked; });
  return skins;
}

// The value itself, in percent; the bar is full for the side that has more.
void UpdateProgressView(const Ref<Node>& bar, const Ref<Node>& label, double value, double full) {
  constexpr double kBarWidth = 144;
  // full scales the bar alone; the label is made from value.
  ShowBar(bar, kBarWidth, GetShare(value, full));
  label->setString(ToText(PercentDown(value)) + "%");
}

}  // namespace

void SLGMailSliderItemEquip(const Ref<Node>& item, const SLGReportViewRow& row) {
  constexpr int kEquips = 5;
  ShowSides(item, row, [](const Ref<Node>& side, const SLGReportSide& data) {
    side->setVisible(data.hero.has_value());
    if (!data.hero) return;
    ShowHero(side->At("hero_card"), *data.hero);
    const auto& equips = data.hero->equips;
    for (int i = 0; i < kEquips; ++i) {
      const Ref<Node> icon = side->At("equip_anim" + ToText(i + 1));
      // An index past the end of the list gives an empty Ref, the same as a null entry, so both
      // are drawn as an empty place. With two pieces, places 3 to 5 are empty.
      const Ref<HeroEquipRecord> equip = i < std::ssize(equips) ? equips[i] : Ref<HeroEquipRecord>();
      icon->setSkin(equip ? "ordinary" : "empty");
      icon->At("equip_icon")->setVisible(static_cast<bool>(equip));
      icon->At("lv_label")->setString(equip ? "Lv." + ToText(equip->lvl) : "");
      icon->OnClick([equip](const Ref<Node>& button) {
        ShowEquipTips({.parent = button, .equipData = equip, .skinName = "chat", .anchorPoint = Point{1, 1}});
      });
      if (!equip) continue;
      // ExtendEquipData works on the record before DescribeEquip reads it; keep this order.
      ExtendEquipData(equip);
      ShowEquipIcon2(icon->At("equip_icon"), DescribeEquip(*equip));
    }
  });
}

// Four places at most are filled, and GetSkins puts the owned skins first. Of six skins with one
// owned, the row shows that one and the first three others.
void SLGMailSliderItemSkin1(const Ref<Node>& item, const SLGReportViewRow& row) {
  constexpr int kSkins = 4;
  ShowSides(item, row, [](const Ref<Node>& side, const SLGReportSide& data) {
    side->setVisible(data.hero.has_value());
    if (!data.hero) return;
    ShowHero(side->At("hero_card"), *data.hero);
    const std::vector<SkinEntry> skins = GetSkins(*data.hero);
    for (int i = 0; i < kSkins; ++i) {
      const Ref<Node> icon = side->At("skin_anim" + ToText(i + 1));
      icon->setVisible(i < std::ssize(skins));
      if (i >= std::ssize(skins)) continue;
      icon->setSkin(skins[i].isUnlocked ? "unlocked" : "ordinary");
      CommanderTexPool.ShowFrame(icon->At("icon"), skins[i].cfg->strValue("battle_report_small"));
    }
  });
}

void SLGMailSliderItemAddition(const Ref<Node>& item, const SLGReportViewRow& row) {
  item->At("hp_label")->setString(tr("loc_collection_all_hero_hp_addition"));
  item->At("atk_label")->setString(tr("loc_collection_all_hero_dps_addition"));
  ShowSides(item, row, [&](const Ref<Node>& side, const SLGReportSide& data) {
    // Without a round form both bonuses count as 0, and the bars are still drawn.
    const double hp = data.roundForm ? data.roundForm->heroHpUp : 0,
                 atk = data.roundForm ? data.roundForm->heroAtkUp : 0;
    UpdateProgressView(side->At("hp_bar"), side->At("hp_number"), hp, row.maxHp);
    UpdateProgressView(side->At("atk_bar"), side->At("atk_number"), atk, row.maxAtk);
    // Reaching the row's maximum is enough for an arrow, so two sides that both hold it get one
    // each.
    side->At("hp_arrow")->setVisible(hp >= row.maxHp);
    side->At("atk_arrow")->setVisible(atk >= row.maxAtk);
  });
}

void SLGMailSliderItemArmy(const Ref<Node>& item, const SLGReportViewRow& row) {
  item->At("title_label")->setString(row.title);
  ShowSides(item, row, [&](const Ref<Node>& side, const SLGReportSide& data) {
    // Without soldiers the side stays visible with the empty skin and a 0, but the card isn't
    // filled, as there is nothing to read.
    const bool isThere = data.soldier.has_value();
    side->setSkin(isThere ? "ordinary" : "ordinary_empty");
    if (isThere) UpdateArmyItem(side->At("army_card"), *data.soldier);
    side->At("number_label")->setString(ToText(isThere ? data.num : 0));
    // The function also draws armyCount rows, for which dead_label isn't touched.
    if (row.prototypeType == SLGReportRow::armyLoss) {
      side->At("dead_label")->setString(ToText(isThere ? data.lose : 0));
    }
  });
}

void SLGMailSliderItemHero1(const Ref<Node>& item, const SLGReportViewRow& row, const SLGReportEntry& report) {
  constexpr double kBarWidth = 134;
  const bool isTaken = row.skin == "red";
  // One lookup serves both sides. A null row gives an empty picture name below, and then the
  // monster's icon and level are left as they are.
  const Ref<ConfigRow> monster = GetSLGMailNpcCfgById(report).cfg;
  ShowSides(item, row, [&](const Ref<Node>& side, const SLGReportSide& data) {
    side->setVisible(data.hero.has_value());
    if (!data.hero) return;
    const Ref<Node> card = side->At("hero_card"), npc = side->At("npc_small_icon2");
    card->setVisible(!data.IsRobot());
    npc->setVisible(data.IsRobot());
    if (!data.IsRobot()) {
      ShowHero(card, *data.hero);
    } else if (const std::string head = monster ? monster->strValue("mail_head") : ""; !head.empty()) {
      CommanderBGTexPool.ShowFrame(npc->At("npc_icon"), head);
      npc->At("lv_label")->setString(tr("loc_hero_level", {data.hero->level}));
    }
    // The row's skin chooses the measure: "red" compares what the heroes suffered, another skin
    // what they dealt.
    const double value = isTaken ? data.heroRound.hurt : data.heroRound.damage;
    side->At("red_bar")->setVisible(isTaken);
    side->At("blue_bar")->setVisible(!isTaken);
    ShowBar(side->At(isTaken ? "red_bar" : "blue_bar"), kBarWidth, GetShare(value, row.fragment));
    // A fragment of 0 or less means there is nothing to compare, and the number is "0" whatever
    // the value.
    side->At("number_label")->setString(row.fragment > 0 ? GlobleFunc.FormatThousand(value) : "0");
  });
}
