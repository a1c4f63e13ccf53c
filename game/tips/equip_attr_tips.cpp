/*
 * Opens the tips that explain the attributes and additions of hero equipment. Each public function
 * checks its parameters, fills a node tree made from a layout file, and calls OpenTip last, when
 * the contents and the size of the background are settled. Lines that name an addition are shared:
 * ShowLine fills them both for the list of a bag and for a hero's totals, and a tap on one opens
 * ShowEquipAdditionAttrTips beside the word. The tip of resonances and that of the totals work out
 * their vertical layout here, from text heights or from a fixed line height.
 */
#include "game/tips/equip_attr_tips.h"

#include <fmt/format.h>

#include <algorithm>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_attributes.h"
#include "game/heroes/hero_attributes.h"
#include "game/icons/equip_icons.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"
#include "host/ui/node.h"
#include "host/ui/widgets.h"

namespace {

// Used for the rows of the scrolling list, for the room that AddRoom makes and for the step
// between the lines placed in it. The last two have to agree, or the lines won't fit the room.
constexpr double kLineHeight = 20;
const std::vector<TipEdgeRule> kHeld{{TipEdge::Left, TipWhen::Always}, {TipEdge::Bottom, TipWhen::Always}};

// A line of a tip that names an addition, and explains it when tapped.
void ShowLine(const Ref<Node>& line, const HeroEquipAddition& addition, const Point& offsetPos) {
  // The count appears only from two upwards: a buffNum of 3 adds "  X3", a buffNum of 1 nothing.
  ShowEquipAddition(
      line->At("word_anim"), *addition.additionCfg, addition.buffNum > 1 ? "  X" + ToText(addition.buffNum) : "");
  // A Ref to the line, held by the line's own handler, would keep the node alive through itself.
  // The raw pointer avoids that, and it is used only while the line handles a tap.
  line->OnClick([line = line.get(), cfg = addition.additionCfg, offsetPos](const Ref<Node>& button) {
    if (button->buttonType() != "word") return;
    ShowEquipAdditionAttrTips({.parent = line->At("word_anim"), .additionCfg = cfg, .offsetPos = offsetPos});
  });
}

// Both bounds are already percentages, not fractions: 1.5 and 2 give "+1.500%~2.000%".
std::string GetRangeText(double lowest, double highest) { return fmt::format("+{:.3f}%~{:.3f}%", lowest, highest); }

// Makes room for this many lines at the bottom of the tip.
void AddRoom(const Ref<Node>& tip, const Ref<Node>& board, std::size_t count) {
  // The board grows by the height of the lines, and the tip's other children move up by the same
  // amount. Two lines make 40. Call this before adding the lines to the tip, since it shifts
  // whatever children are there, and the new lines would move as well.
  const double height = kLineHeight * static_cast<double>(count);
  const Size size = board->getContentSize();
  board->setContentSize({size.width, size.height + height});
  for (const auto& part : tip->getChildren()) {
    if (part != board) part->setPositionY(part->getPosition().y + height);
  }
}

}  // namespace

void ShowEquipAdditionAttrTips(const EquipAdditionTipParam& param) {
  if (!param.parent || !param.additionCfg) return;
  const Ref<Node> tip = Node::createNodeFromFile("tips_commander_equip_addition_describe.ani");
  ShowEquipAddition(tip, *param.additionCfg);
  tip->At("desc_label")->setString(GetEquipAdditionDesc(*param.additionCfg));
  OpenTip(tip, {.parent = param.parent,
                .offsetPos = param.offsetPos,
                .background = tip->At("board_node"),
                .edges = kHeld,
                .levels = 3,
                .isKeepOpen = true});
}

void ShowEquipTotalAdditionAttrTips(const EquipAdditionListTipParam& param) {
  if (!param.parent || param.additionBagId == 0) return;
  const auto rows = TD.getTable("ct_hero_equipment_addition").rowsInt("addition_bag_id", param.additionBagId);
  const Ref<Node> tip = Node::createNodeFromFile("tips_commander_equip_addition.ani");
  tip->At("title_label")->setString(param.title);
  // Both callbacks hold their own copy of the rows, as they run after this function has returned.
  // Each line gets a count of 1, so no multiplier is shown.
  CreateList(tip->At("slider"),
             {.count = [rows] { return Count(rows); },
              .file = "tips_commander_equip_addition_word_btn.ani",
              .heights = {kLineHeight},
              .show = [rows](int index, const Ref<Node>& line) { ShowLine(line, {rows[index], 1}, {-11, 10}); }})
      ->refresh();
  OpenTip(tip, {.parent = param.parent,
                .offsetPos = param.offsetPos,
                .background = tip->At("board_node"),
                .edges = kHeld,
                .isKeepOpen = true});
}

void ShowEquipForgeAttrTips(const EquipForgeTipParam& param) {
  if (!param.parent || !param.equipData) return;
  constexpr int kLowestForged = 4, kHighest = 6;  // qualities
  // The order matters: the first entry fills attribute_anim1 with the values at level 1, the
  // second attribute_anim2 with those at maxLevel.
  const struct {
    const char* name;
    int level;
  } rows[] = {{"loc_hero_equipment_init_attribute", 1}, {"loc_hero_equipment_max_level", param.maxLevel}};
  const Ref<Node> tip = Node::createNodeFromFile("tips_attribute_equip_upgrade_forge.ani");
  int number = 0;
  for (const auto& [name, level] : rows) {
    const Ref<Node> row = tip->At("attribute_anim" + ToText(++number));
    row->At("name_label")->setString(tr(name));
    for (int quality = kLowestForged; quality <= kHighest; ++quality) {
      const EquipAttrRange range = GetEquipForgeBaseAttrValue(*param.equipData, quality, level);
      // The labels count from 1, so quality 4 goes to number_label1, 5 to number_label2 and 6 to
      // number_label3. An attrIdx of 1 picks hit points, any other number attack.
      row->At("number_label" + ToText(quality - kLowestForged + 1))
          ->setString(
              param.attrIdx == 1 ? GetRangeText(range.minHp, range.maxHp) : GetRangeText(range.minAtk, range.maxAtk));
    }
  }
  OpenTip(tip, {.parent = param.parent,
                .offsetPos = param.offsetPos,
                .background = tip->At("board"),
                .levels = 2,
                .isKeepOpen = true});
}

void ShowEquipAttrQualityTips(const EquipQualityTipParam& param) {
  if (!param.parent) return;
  const Ref<Node> tip = Node::createNodeFromFile(param.file);
  tip->At("title_label")->setString(tr("loc_hero_equipment_evolution_tips"));
  const std::string prefix = "loc_hero_equipment_tips_";
  int number = 0;
  for (const std::string kind : {"_pt", "_gj"}) {
    const Ref<Node> table = tip->At("quality_anim" + ToText(++number));
    table->At("title_label")->setString(tr(prefix + "quality" + kind));
    int row = 0;
    // The order of the suffixes decides the row: "_s" fills the labels ending in 1, "_ss" those in
    // 2, "_sss" those in 3.
    for (const std::string quality : {"_s", "_ss", "_sss"}) {
      ++row;
      for (const std::string column : {"score", "quality"}) {
        table->At(column + "_label")->setString(tr(prefix + column + "_title"));
        // The text key is put together from four parts. The column "score", the quality "_ss" and
        // the kind "_pt" give loc_hero_equipment_tips_score_ss_pt, which goes to score_label2 of
        // the first table.
        table->At(column + "_label" + ToText(row))->setString(tr(prefix + column + quality + kind));
      }
    }
  }
  OpenTip(tip, {.parent = param.parent,
                .offsetPos = param.offsetPos,
                .background = tip->At("board"),
                .edges = {{TipEdge::Left, TipWhen::Always}, {TipEdge::Top}},
                .isKeepOpen = true});
}

void ShowEquipResonanceTips(const HeroEquipTipParam& param) {
  if (!param.parent || !param.heroData) return;
  constexpr int kResonances = 6;
  constexpr double kTop = 4, kGap = 6;
  const Ref<Node> tip = Node::createNodeFromFile("tips_commander_equip_resonate.ani");
  tip->At("title_label")->setString(tr("loc_hero_equipment_resonance"));

  const int reached = GetHeroEquipResonanceLevel(param.heroData);
  // Two passes are needed: the lines stand from the top down, but the top is known only when the
  // heights of all texts have been added up. This pass makes the lines and measures them, the
  // second one places them.
  std::vector<Ref<Node>> lines;
  double height = kTop;
  for (int level = 1; level <= kResonances; ++level) {
    const auto row = TD.getTable("ct_hero_equipment_resonance").row(level);
    // A level without a row is left out and takes up no room.
    if (!row) continue;
    const Ref<Node> line = lines.emplace_back(Node::createNodeFromFile("tips_commander_equip_resonate_word.ani"));
    line->setSkin("ordinary");
    const Ref<Node> label = line->At("word_label");
    // Levels up to the one reached are green, the later ones light grey. The colour tag is part of
    // the string, so it has to come before the text.
    label->setString((level <= reached ? "{C=#71d02b}" : "{C=#d2d2d2}") +
                     tr(row->strValue("desc"), {row->doubleValue("buff_para")}));
    // Anchored at its top edge, so a text of several lines grows downwards from its place.
    label->setAnchorPoint({0.5, 1});
    // Texts 20 and 30 high make 4 + 26 + 36 = 66.
    height += label->getContentSize().height + kGap;
  }

  const Ref<Node> area = tip->At("slider");
  const Size size = area->getContentSize();
  const Ref<ScrollView> view = ScrollView::create(size);
  area->addChild(view);
  // The inner area is at least as high as the view, so a short list starts at the top. With 66 of
  // content in a view of 100, inner is 100 and the lines stand at 96 and 70; with an inner height
  // of 66 the first would stand at 62.
  const double inner = std::max(size.height, height);
  view->setInnerContainerSize({size.width, inner});
  double y = inner - kTop;
  for (const auto& line : lines) {
    view->addChild(line);
    line->setPosition(size.width / 2, y);
    // The same step as in the measuring pass; if one changes, the other has to follow.
    y -= line->At("word_label")->getContentSize().height + kGap;
  }

  const Ref<Node> board = tip->At("board");
  if (param.anchorPoint) board->setAnchorPoint(*param.anchorPoint);
  OpenTip(tip, {.parent = param.parent, .offsetPos = param.offsetPos, .background = board, .isKeepOpen = true});
}

void ShowHeroEquipTotalAttrTips(const HeroEquipTipParam& param) {
  if (!param.parent || !param.heroData) return;
  const Ref<Node> tip = Node::createNodeFromFile("tips_commander_equip_add_overview.ani");
  const HeroEquipAttr hp = GetHeroEquipAddAttr(param.heroData, kHeroHpAttr);
  const HeroEquipAttr atk = GetHeroEquipAddAttr(param.heroData, kHeroAtkAttr);
  tip->At("title_label")->setString(tr("loc_hero_equipment_total"));
  ShowEquipAttributes(tip, "loc_hero_equipment_total_attribute", fmt::format("+{:.3f}%", hp.percent),
                      fmt::format("+{:.3f}%", atk.percent));
  tip->At("addition_label")->setString(tr("loc_hero_equipment_total_addition"));

  const Ref<Node> board = tip->At("board_node");
  // The additions are taken from the attack result alone; the one for hit points supplies only its
  // percentage.
  if (atk.additions.empty()) {
    tip->setSkin("empty");
    tip->At("empty_label")->setString(tr("loc_recommend_label3_7"));
  } else {
    tip->setSkin("ordinary");
    constexpr double kMargin = 8;
    // Has to come before the loop: it moves the children that are there, and the loop reads the
    // board's size.
    AddRoom(tip, board, atk.additions.size());
    // Starts one step too high, because y is lowered before each use. Three additions start at 8 +
    // 60 = 68 and stand at 48, 28 and 8, so the last keeps the margin.
    double y = kMargin + kLineHeight * static_cast<double>(atk.additions.size());
    for (const auto& [id, addition] : atk.additions) {
      const Ref<Node> line = Node::createNodeFromFile("tips_commander_equip_addition_word_btn.ani");
      tip->addChild(line);
      PlaceOnTip(line, board, (board->getContentSize().width - line->getContentSize().width) / 2, y -= kLineHeight);
      ShowLine(line, addition, {-6, 10});
    }
  }
  if (param.anchorPoint) board->setAnchorPoint(*param.anchorPoint);
  OpenTip(
      tip,
      {.parent = param.parent, .offsetPos = param.offsetPos, .background = board, .edges = kHeld, .isKeepOpen = true});
}
