/*
 * Paints one title slot: the job index decides flag, icon and name, while the holder decides the
 * head, the alliance badge and the look of the slot. Both branches, held and vacant, set the same
 * parts, so a slot can be painted again for another holder.
 */
#include "game/icons/capital_title.h"

#include "game/activity/event_records.h"
#include "game/capital/data_capital.h"
#include "game/common/localization.h"
#include "game/corps/alliance_records.h"
#include "game/player/player_icons.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

Ref<ConfigRow> GetTitle(int jobIndex) { return TD.getTable("ct_slg_kvk_2_position").row(jobIndex); }

std::string GetFlagSkin(int jobIndex) {
  // The tests go from the highest rank down, and the first that fits wins.
  if (jobIndex <= kKingTitle) return "skin1";
  return jobIndex <= 3 ? "skin2" : "skin3";
}

}  // namespace

std::string GetCapitalTitleName(int jobIndex) {
  const auto row = GetTitle(jobIndex);
  return row ? tr(row->strValue("name")) : "";
}

void UpdateCapitalJobVIew(const Ref<Node>& ani, int jobIndex, const Ref<TitleHolderRecord>& jobData, int skinNum) {
  ani->At("flag_anim")->setSkin(GetFlagSkin(jobIndex));
  // An index without a row in the table leaves the icon as it was, while the name becomes empty.
  if (const auto row = GetTitle(jobIndex)) ani->At("icon")->changeTextureName(row->strValue("icon"));
  ani->At("job_label")->setString(GetCapitalTitleName(jobIndex));

  const Ref<Node> head = ani->At("player_head_anim");
  // A record without a player counts as vacant too.
  if (jobData && jobData->player) {
    const PlayerSimpleRecord& player = *jobData->player;
    ani->At("player_name_label")->setString(player.name);
    // Clears the notice that a vacant title may have left here.
    ani->At("take_office_label")->setString("");
    UpdatePlayerHeadAndFrame(head, player.headIcon.cfgId, player.headFrame.cfgId, "corps_chat", player.nation);
    UpdateAllianceIconAndName(head->At("badge_anim"), {}, jobData->alliance);
    ani->setSkin("player" + ToText(skinNum));
  } else {
    ani->At("player_name_label")->setString("");
    UpdatePlayerHeadAndFrame(head);
    UpdateAllianceIconAndName(head->At("badge_anim"), {}, nullptr);
    ani->At("take_office_label")
        ->setString(tr(
            jobIndex == kKingTitle ? "loc_activity_capital_war_no_president" : "loc_activity_capital_war_no_preson"));
    // A size of 2 gives "icon2" here and "player2" for a held title.
    ani->setSkin("icon" + ToText(skinNum));
  }
}
