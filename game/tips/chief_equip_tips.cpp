/*
 * Builds four tips about the chief's equipment from layout files: one piece with its gems, the
 * resonance of a set, and two scrolling handbooks. Each entry point checks its parameters, creates
 * the node tree, fills it from the piece or from the config tables, and hands it to Open, which
 * passes it on to OpenTip. The handbooks read their tables once into a shared vector that the
 * list's callbacks capture, so the data outlives the function that made it. Only the tip of a
 * piece has buttons here, and they lead on to the equipment window.
 */
#include "game/tips/chief_equip_tips.h"

#include <algorithm>
#include <map>
#include <utility>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/equip/data_chief_equip.h"
#include "game/equip/equip_quality.h"
#include "game/equip/windows/window_359_chief_equip.h"
#include "game/icons/chief_equip_icons.h"
#include "game/player/config_models.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

namespace {

// The four tips share these options and differ only in their edge rules; a caller that gives none
// passes an empty list. The anchor is set on the same node that OpenTip receives as the
// background, and before that call.
void Open(const Ref<Node>& tip, const ChiefEquipTipParam& param, std::vector<TipEdgeRule> edges = {}) {
  const Ref<Node> board = tip->At("board");
  if (param.anchorPoint) board->setAnchorPoint(*param.anchorPoint);
  OpenTip(tip, {.parent = param.parent,
                .offsetPos = param.offsetPos,
                .background = board,
                .edges = std::move(edges),
                .levels = 2,
                .isKeepOpen = true});
}

// Shows one buff a line; the lines left over stay empty.
void ShowBuffs(const Ref<Node>& panel, const std::string& line, int lines, const std::vector<ChiefBuffEntry>& buffs) {
  for (int number = 1; number <= lines; ++number) {
    const Ref<Node> node = panel->At(line + ToText(number));
    if (number <= Count(buffs)) {
      ShowChiefBuff(node, buffs[number - 1]);
    } else {
      for (const char* label : {"name_label", "number_label"}) node->At(label)->setString("");
    }
  }
}

// ---- A piece ----

// The buffs of all its gems together; an inactive gem doesn't count yet.
std::vector<ChiefBuffEntry> SumGemBuffs(const ChiefEquipRecord& piece) {
  // Keyed by buff id, so the same buff from several gems becomes one entry, and the result comes
  // out in ascending order of id.
  std::map<int, ChiefBuffEntry> sum;
  for (int slot = 1; slot <= kChiefGems; ++slot) {
    const int level = GetChiefGemLevel(piece, slot);
    // A gem at level 0 is looked up as level 1, which still tells what buffs it would give. They
    // get an entry with the value 0 instead of being left out.
    for (const ChiefBuffEntry& buff : ListChiefBuffs(GetChiefGemCfg(piece, std::max(level, 1)))) {
      // An existing total is left as it is, so the zero start applies only when an id is first
      // met. Two active gems that give 5 and 7 of one buff make 12; if the second is at level 0,
      // the total stays 5.
      ChiefBuffEntry& total =
          sum.try_emplace(buff.buffId, ChiefBuffEntry{buff.buffId, ChiefBuffEntry::kPercentage, 0}).first->second;
      if (level > 0) total.buffValue += buff.buffValue;
    }
  }
  std::vector<ChiefBuffEntry> buffs;
  for (const auto& [id, buff] : sum) buffs.push_back(buff);
  return buffs;
}

// ---- Sets ----

void ShowResonance(const Ref<Node>& section, const char* heading, int num, int level, const ChiefResonance& info) {
  const auto row = TD.getTable("ct_chief_equip_resonance").row(level, num);
  // The count filed under this level is capped at the size of the set: 5 pieces against a set of 3
  // put 3 and 3 into the text, not 5 and 3.
  const int pieces = std::min(FindRecord(info.counts, level), num);
  section->At("title_label")->setString(tr(heading));
  section->At("suit_label")->setString(row ? tr(row->strValue("desc"), {pieces, num}) : "");
  ShowBuffs(section, "attribute_anim", 3, ListChiefBuffs(row));
}

// ---- The handbook of the pieces ----

struct Grade {
  int quality = 0, tierLevel = 0, star = 0;
  // The defaulted comparison takes the fields in the order of their declaration: quality first,
  // then tier level, then star. So {2, 0, 0} ranks above {1, 3, 3}. Reordering the fields would
  // change which skin GetGradeSkin picks.
  auto operator<=>(const Grade&) const = default;
};
Grade GetGrade(const ConfigRow& row) {
  return {row.int32Value("quality"), row.int32Value("tier_level"), row.int32Value("star")};
}

struct GradeEntry {
  Grade grade;
  // A position without an entry has no piece of this grade, and ShowGrade hides its icon.
  std::map<int, std::int64_t> rows;  // of ct_chief_equip, by position
};

// From the lowest grade up. Grades after a gap aren't open to players yet.
std::vector<GradeEntry> ListGrades() {
  // The highest star that is listed; rows above it, or with a negative star, are filed but skipped
  // below.
  constexpr int kStars = 3;
  // Ordered maps, so the walk below goes upwards whatever the order of the table's rows.
  std::map<int, std::map<int, std::map<int, GradeEntry>>> filed;  // by quality, tier level and star
  for (const auto& row : TD.getTable("ct_chief_equip").m_rows) {
    const Grade grade = GetGrade(*row);
    GradeEntry& entry = filed[grade.quality][grade.tierLevel][grade.star];
    entry.grade = grade;
    // If two rows share grade and position, the later one in the table replaces the earlier.
    entry.rows[row->int32Value("position")] = row->intValue("id");
  }
  std::vector<GradeEntry> grades;
  // Quality counts from 1 and tier level from 0, and each stops at the first number that is
  // missing. With the qualities 1, 2 and 4 filed, 4 isn't reached, and a quality without tier
  // level 0 adds nothing. Stars are walked as they are filed, so a gap among them leaves out only
  // itself.
  for (int quality = 1; filed.contains(quality); ++quality) {
    const auto& tiers = filed[quality];
    for (int tier = 0; tiers.contains(tier); ++tier) {
      for (const auto& [star, entry] : tiers.at(tier)) {
        if (star >= 0 && star <= kStars) grades.push_back(entry);
      }
    }
  }
  return grades;
}

// How a grade looks compared with the piece that the player has there.
const char* GetGradeSkin(int pos, const Grade& grade) {
  const auto own = GetChiefEquipDataByPos(pos);
  // No piece, a level of 0 or less, or a piece without its config row all count as having reached
  // nothing.
  if (!own || own->lv <= 0 || !own->chiefEquipCfg) return "unlocked";
  const Grade reached = GetGrade(*own->chiefEquipCfg);
  // The skin "unlocked" is for grades above the player's own, "grey" for those below and
  // "ordinary" for the same one. With an own piece of {3, 1, 2}, the grade {3, 2, 0} gets
  // "unlocked", because the tier level decides before the star.
  return reached < grade ? "unlocked" : grade < reached ? "grey" : "ordinary";
}

void ShowGrade(const Ref<Node>& row, const GradeEntry& entry) {
  row->At("title_label")->setString(tr("loc_cheif_equip_gear_name", {entry.grade.quality, entry.grade.star}));
  for (int pos = 1; pos <= kChiefPieces; ++pos) {
    const Ref<Node> icon = row->At("equip_anim" + ToText(pos));
    const auto piece = entry.rows.find(pos);
    // Set both ways, so the icon doesn't depend on what the row showed before.
    icon->setVisible(piece != entry.rows.end());
    if (piece == entry.rows.end()) continue;
    ShowChiefEquipIcon(
        icon, {.chiefEquipCfgId = piece->second, .pos = pos, .skinName = GetGradeSkin(pos, entry.grade)});
  }
}

// ---- The handbook of the gems ----

// The rows of each level, by kind.
std::vector<std::vector<Ref<ConfigRow>>> ListGemLevels() {
  std::vector<std::vector<Ref<ConfigRow>>> levels;
  const auto& table = TD.getTable("ct_chief_gems");
  // There is no upper bound but the first level without rows, so the table has to number its
  // levels from 1 without gaps: if level 4 were missing, the handbook would end at 3. Index i
  // holds level i + 1.
  for (int level = 1;; ++level) {
    auto rows = SortRows(table.rowsInt("level", level), "type");
    if (rows.empty()) return levels;
    levels.push_back(std::move(rows));
  }
}

void ShowGemLevel(const Ref<Node>& row, int level, const std::vector<Ref<ConfigRow>>& gems) {
  row->At("title_label")->setString(tr("loc_guild_tech_level_up_max", {level}));
  for (int number = 1; number <= kChiefGems; ++number) {
    // Gems go to the icons by their order after sorting, not by their type number. A level that
    // lacked a kind would move the later kinds one icon forward.
    const Ref<Node> icon = row->At("gem_anim" + ToText(number));
    icon->setVisible(number <= Count(gems));
    if (number <= Count(gems)) {
      ShowChiefGemIcon(icon, {.chiefGemCfgId = gems[number - 1]->intValue("id"), .skinName = "icon"});
    }
  }
}

}  // namespace

void ShowChiefEquipTips(const ChiefEquipTipParam& param) {
  // Both the piece and its config row are dereferenced below, so the tip doesn't open without
  // them.
  if (!param.parent || !param.chiefEquipData || !param.chiefEquipData->chiefEquipCfg) return;
  const ChiefEquipRecord& piece = *param.chiefEquipData;
  const ConfigRow& cfg = *piece.chiefEquipCfg;
  const Ref<Node> tip = Node::createNodeFromFile("tips_chiefcommander_equip_specifics.ani");
  ShowChiefEquipIcon(tip->At("icon_anim"), {.chiefEquipData = param.chiefEquipData, .isNotShowGem = true});
  const std::string quality = GetEquipGearQualityIconPath(cfg.int32Value("quality"));
  const std::pair<const char*, std::string> labels[] = {
      {"name_label", tr(cfg.strValue("name"))},
      {"quality_label", tr("loc_cheif_equip_quality", {"{T=" + quality + "}"})},
      {"equip_label", tr("loc_cheif_equip_stats")},
      {"gem_label", tr("loc_cheif_gem_stats")}};
  for (const auto& [label, text] : labels) tip->At(label)->setString(text);
  ShowBuffs(tip, "equip_attribute_anim", 2, ListChiefBuffs(param.chiefEquipData->chiefEquipCfg));
  ShowChiefGemStrip(tip->At("gem_anim"), piece);
  const auto gemBuffs = SumGemBuffs(piece);
  // The number of lines is capped by the number of buffs, so lines without a gem buff keep what
  // the layout gives them. One buff touches one line; three buffs fill two lines with those of the
  // lowest ids.
  ShowBuffs(tip, "gem_attribute_anim", std::min(2, Count(gemBuffs)), gemBuffs);
  // The buttons are told apart only by the order in which FindButtons returns them: the first
  // leads to the gems, later ones to the upgrade page.
  for (int number = 0; const Ref<Node>& button : FindButtons(tip, "btn")) {
    const bool isOfGems = ++number == 1;
    SetButtonText(button, tr(isOfGems ? "loc_cheif_gem_upgrade" : "loc_cheif_equip_upgrade"));
    const int page = isOfGems ? Commander_Equip_Page::Gem : Commander_Equip_Page::Upgrade;
    // Captures copies, because param is only a reference to the caller's object, which may be gone
    // when the tap comes.
    button->OnClick([page, equipIdx = param.equipIdx](const Ref<Node>&) {
      PostEvent(EVENT_TYPE::e_event_type_close_floating_window);
      OpenWindow(ChiefEquipWindowParam{.pageIdx = page, .equipIdx = equipIdx});
    });
  }
  Open(tip, param, {{TipEdge::TopCentred, TipWhen::Always}, {TipEdge::BottomCentred, TipWhen::Always}});
}

void ShowChiefEquipResonanceTips(const ChiefEquipTipParam& param) {
  if (!param.parent) return;
  constexpr int kGreat = 5;  // from here on the tip looks finished
  const int num = param.idx == 1 ? 3 : 6;
  const ChiefResonance info = GetChiefEquipResonanceInfo(num, param.isSelf);
  const Ref<Node> tip = Node::createNodeFromFile("tips_chiefcommander_equip_resonate_suit.ani");
  // Level 0 plays skin1, levels 1 to 4 skin2, and 5 upwards skin3.
  tip->playAnimation(info.level == 0 ? "skin1" : info.level >= kGreat ? "skin3" : "skin2");
  // At level 0 this section shows level 1, the first one to reach.
  ShowResonance(tip->At("current_anim"), "loc_cheif_equip_resonance_current", num, std::max(info.level, 1), info);
  // At level 0 the section above already shows the next goal, and from kGreat on there is none. At
  // level 2 the tip shows the levels 2 and 3. Without a next level, next_anim isn't filled.
  const bool hasNext = info.level > 0 && info.level < kGreat;
  if (hasNext) ShowResonance(tip->At("next_anim"), "loc_cheif_equip_resonance_next", num, info.level + 1, info);
  Open(tip, param);
}

void ShowChiefEquipHandbookTips(const ChiefEquipTipParam& param) {
  if (!param.parent) return;
  const Ref<Node> tip = Node::createNodeFromFile("tips_chiefcommander_equip_illustrated.ani");
  const auto grades = std::make_shared<const std::vector<GradeEntry>>(ListGrades());
  CreateList(tip->At("slider"),
             {.count = [grades] { return Count(*grades); },
              .file = "tips_chiefcommander_equip_illustrated_res.ani",
              .heights = {120},
              .show = [grades](int index, const Ref<Node>& row) { ShowGrade(row, (*grades)[index]); }})
      ->refresh();
  Open(tip, param);
}

void ShowChiefEquipGemHandbookTips(const ChiefEquipTipParam& param) {
  if (!param.parent) return;
  const Ref<Node> tip = Node::createNodeFromFile("tips_chiefcommander_equip_quality_illustrated.ani");
  const auto levels = std::make_shared<const std::vector<std::vector<Ref<ConfigRow>>>>(ListGemLevels());
  // The list counts from 0 and gem levels from 1, hence index + 1 for the title.
  CreateList(tip->At("slider"),
             {.count = [levels] { return Count(*levels); },
              .file = "tips_chiefcommander_equip_quality_illustrated_res.ani",
              .heights = {70},
              .show = [levels](int index, const Ref<Node>& row) { ShowGemLevel(row, index + 1, (*levels)[index]); }})
      ->refresh();
  Open(tip, param);
}
