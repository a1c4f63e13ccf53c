/*
 * Fills one list row, which can change between two states: a march with its sender, power and
 * heroes, or a free place with an invitation. The skin selects the state, and ShowArrival adds the
 * time to a row that shows a march. The functions keep nothing themselves; a running countdown
 * lives in the CountdownLabels that the caller passes in.
 */
#include "game/slg/windows/march_rows.h"

#include "game/common/controls/countdown_labels.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/timeutils.h"
#include "game/icons/hero_icons.h"
#include "game/player/player_icons.h"
#include "game/player/player_records.h"
#include "game/slg/slg_records.h"
#include "host/ui/node.h"

namespace {
constexpr int kHeroes = 5;
}

void ShowMarchRow(const Ref<Node>& row, const SLGMarchData& march, const Ref<PlayerSimpleRecord>& sender,
                  const std::string& power, int nation) {
  row->setSkin("ordinary");
  row->At("name_label")->setString(tr("loc_slg_monster_assemble_info_2", {sender ? sender->name : ""}));
  row->At("fight_label")->setString("{T=rich/icon_fighting_capacity_12.png}" + power);
  const Ref<Node> head = row->At("player_anim");
  // The sender's record may be missing; the row then has an empty name and the default head.
  if (sender) {
    UpdatePlayerHeadAndFrame(head, sender->headIcon.cfgId, sender->headFrame.cfgId, "ordinary", nation);
  } else {
    UpdatePlayerHeadAndFrame(head);
  }
  for (int i = 0; i < kHeroes; ++i) {
    const Ref<Node> icon = row->At("hero_anim" + ToText(i + 1));
    // Set both ways, because the row may have shown another march before. With three heroes, icons
    // 1 to 3 show and 4 and 5 are hidden; a sixth hero would have no icon.
    icon->setVisible(i < std::ssize(march.hero));
    // Only a visible icon has a hero at this index.
    if (icon->isVisible()) ShowHeroHeadIcon(icon, DescribeHero(march.hero[i]));
  }
}

void ShowArrival(const Ref<Node>& row, const SLGMarchData& march, CountdownLabels& countdowns) {
  const auto describe = [](std::int64_t left) {
    return left > 0 ? timeutils::FormatTimePeriod(left).text : tr("loc_slg_monster_assemble_info_8");
  };
  const Ref<Node> label = row->At("time_label");
  // A march that isn't walking has arrived: describe(0) gives the same text that the countdown
  // ends with.
  if (!march.walking) return label->setString(describe(0));
  countdowns.Set(label, {march.walking->timing.EndSecond(), describe});
  // Brings the new label up to date right away.
  countdowns.Update();
}

void ShowFreeRow(const Ref<Node>& row, const std::string& invitation) {
  row->setSkin("empty");
  UpdatePlayerHeadAndFrame(row->At("player_anim"));
  // Comes after the default head, so that "join" is the last skin set on the node.
  row->At("player_anim")->setSkin("join");
  row->At("join_label")->setString(invitation);
  ShowButton(ButtonAt(row, "close"), false);
}
