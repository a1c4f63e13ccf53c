/*
 * Fills the tab of lent bonuses: a title for each group, then a row for each bonus that somebody
 * lends, with its value and the lender's name. ShowBenefits flattens the groups and the benefits
 * into rows and hands them to a list; SetBenefitsCaptions fills the headings separately.
 */
#include "game/slg/windows/benefits_tab.h"

#include <fmt/format.h>

#include <string>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/heroes/hero_attributes.h"
#include "game/player/player_records.h"

namespace {

constexpr const char *kHeroes = "loc_slg_monster_assemble_info_14", *kSoldiers = "loc_slg_monster_assemble_info_15",
                     *kElite = "loc_slg_monster_assemble_info_16", *kBuildings = "loc_slg_monster_assemble_info_17";

struct Bonus {
  int buff;
  const char* name;
};
struct Group {
  const char* title;
  std::vector<Bonus> bonuses;
};
// The order here is the order on screen. The numbers are keys of the benefits map, which holds
// hero attributes and buffer types side by side.
const Group kGroups[] = {
    {"loc_slg_hp",
     {{kHeroHpAttr, kHeroes},
      {ENUM_BUFFER_TYPE::BUFFER_TYPE_ELITE_HP, kElite},
      {ENUM_BUFFER_TYPE::BUFFER_TYPE_ATTACK_HP, kSoldiers}}},
    {"loc_slg_attack",
     {{kHeroAtkAttr, kHeroes},
      {ENUM_BUFFER_TYPE::BUFFER_TYPE_ELITE_ATTACK, kElite},
      {ENUM_BUFFER_TYPE::BUFFER_TYPE_ATTACK, kSoldiers}}},
    {"loc_slg_sheild", {{ENUM_BUFFER_TYPE::BUFFER_TYPE_DEFINE_HP, kBuildings}}},
};

struct Row {
  std::string name, value, provider;  // a title has only a name
};

std::vector<Row> MakeRows(const std::map<int, SLGBenefit>& benefits, const SLGPeople& people, bool isFilled) {
  std::vector<Row> rows;
  for (const Group& group : kGroups) {
    rows.push_back({tr(group.title)});
    const std::size_t first = rows.size();
    for (const Bonus& bonus : group.bonuses) {
      const auto lent = benefits.find(bonus.buff);
      if (lent == benefits.end()) continue;
      // The lender may be absent from people or stand there as null; the bonus still shows,
      // without a name. A value of 0.125 reads "+12.50%".
      const auto player = people.player.find(lent->second.pid);
      const bool isKnown = player != people.player.end() && player->second;
      rows.push_back(
          {tr(bonus.name), fmt::format("+{:.2f}%", lent->second.value * 100), isKnown ? player->second->name : ""});
    }
    // first is the row after the title, so a larger size means that somebody lends something. One
    // lent bonus is enough to keep the zeros of the others away.
    if (!isFilled || rows.size() > first) continue;
    for (const Bonus& bonus : group.bonuses) rows.push_back({tr(bonus.name), "+0.00%", "无"});
  }
  return rows;
}

}  // namespace

void SetBenefitsCaptions(const Ref<Node>& root) {
  root->At("increase_label")->setString(tr("loc_slg_monster_assemble_info_10"));
  root->At("attribute_label")->setString(tr("loc_slg_monster_assemble_info_11"));
  root->At("bonus_label")->setString(tr("loc_slg_monster_assemble_info_12"));
  root->At("provider_label")->setString(tr("loc_slg_monster_assemble_info_13"));
}

void ShowBenefits(const Ref<Node>& root, const std::map<int, SLGBenefit>& benefits, const SLGPeople& people,
                  bool isFilled) {
  root->setSkin("increase");
  // Both callbacks share the rows, which have to outlive this call, as the list may ask for them
  // later.
  const auto rows = MakeRef<std::vector<Row>>(MakeRows(benefits, people, isFilled));
  ShowList(root->At("slider_increase"),
           {.count = [rows] { return Count(*rows); },
            .file = "slg_popup_corps_muster_details_increase.ani",
            .heights = {25},
            .show =
                [rows](int index, const Ref<Node>& node) {
                  const Row& row = (*rows)[index];
                  // Titles are told from bonuses by their empty value.
                  node->playLoop(row.value.empty() ? "name" : "add");
                  node->At("name_label")->setString(row.name);
                  node->At("number_label")->setString(row.value);
                  node->At("provider_label")->setString(row.provider);
                }});
}
