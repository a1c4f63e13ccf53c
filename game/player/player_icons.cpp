/*
 * Paints heads, frames and emblems by looking up texture names in the config tables and setting
 * them on named parts of a node. A missing ID or row falls back to a fixed picture or, for emblem
 * parts, to an empty name. Nodes may be painted again for somebody else, so the functions also set
 * back what an earlier call has changed, such as skin, visibility and font size.
 */
#include "game/player/player_icons.h"

#include "game/common/localization.h"
#include "game/common/texture_pool.h"
#include "game/player/config_models.h"
#include "game/player/player_records.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

constexpr auto kNoHead = "player_head_icons/head_empty.png";

std::string TextureOf(const char* table, std::int64_t id, const char* column, const char* otherwise) {
  // ID 0 skips the lookup. The fallback covers a missing row only; an empty cell in an existing
  // row is returned as it is.
  const auto row = id == 0 ? Ref<ConfigRow>() : TD.getTable(table).row(id);
  return row ? row->strValue(column) : otherwise;
}

}  // namespace

// ---- Heads ----

void UpdatePlayerHeadAndFrame(const Ref<Node>& headAnim, std::int64_t headId, std::int64_t frameId,
                              const std::string& skinName, int nation) {
  if (!headAnim) return;
  if (const auto redPoint = headAnim->Find("reddot")) redPoint->setVisible(false);
  UpdatePlayerHeadIcon(headAnim, headId, skinName, nation);
  // Has to follow UpdatePlayerHeadIcon, which sets a skin itself and would replace this one.
  if (headId == 0) headAnim->setSkin("empty");

  constexpr auto kTable = "ct_player_frame";
  headAnim->At("frame_below")
      ->changeTextureName(TextureOf(kTable, frameId, "icon", "player_head_frame/frame_10000.png"));
  headAnim->At("frame_upper")
      ->changeTextureName(TextureOf(kTable, frameId, "hanging", "player_head_frame/hanging_10000.png"));
}

void UpdatePlayerHeadIcon(const Ref<Node>& headAnim, std::int64_t headId, const std::string& skinName, int nation) {
  if (!headAnim) return;
  headAnim->setSkin(skinName.empty() ? "ordinary" : skinName);
  const bool isCommander = headId == kDefaultHead && nation != 0;
  headAnim->At("player_head")
      ->changeTextureName(
          isCommander ? GetDefaultCommanderHeadIcon(nation) : TextureOf("ct_player_head", headId, "icon", kNoHead));
}

std::string GetDefaultCommanderHeadIcon(int nation) {
  const std::string key = GetNationName(nation);
  // Nations without a portrait of their own here get the one of "usa".
  std::string portrait = "usa";
  if (key == "deu" || key == "jap" || key == "sov") portrait = key;
  if (key == "me") portrait = "arab";
  return "player_head_icons/head_chiefcommander_" + portrait + ".png";
}

void UpdateDefaultCommanderHeadIcon(const Ref<Node>& headIcon, int nation) {
  if (headIcon && nation != 0) headIcon->changeTextureName(GetDefaultCommanderHeadIcon(nation));
}

// ---- Emblems ----

void UpdateAllianceIconAndName(const Ref<Node>& allianceAnim, const Ref<Node>& allianceNameLabel,
                               const AllianceEmblem& corpsInfo, bool notFixFontSize) {
  allianceAnim->setVisible(true);
  const auto middle = allianceAnim->At("emblem_mid"), front = allianceAnim->At("emblem_front");
  const bool hasAlliance = !corpsInfo.name.empty();
  // Shown again as well as hidden, because the node may last have stood for a player without an
  // alliance.
  front->setVisible(hasAlliance);
  if (!hasAlliance) {
    middle->changeTextureName("ui_personrank/ui_paihangbang_wugonghui.png");
    if (allianceNameLabel) allianceNameLabel->setString(tr("loc_guild_none"));
    return;
  }

  const auto show = [](const Ref<Node>& part, std::int64_t id) {
    const std::string texture = TextureOf("ct_corps", id, "SWF", "");
    // Loaded before the part is switched to it.
    CommanderTexPool.LoadTextureFromFrame(texture);
    part->changeTextureName(texture);
  };
  show(middle, corpsInfo.flagBack);
  show(front, corpsInfo.flagFront);

  if (!allianceNameLabel) return;
  allianceNameLabel->setString(corpsInfo.name);
  if (notFixFontSize) return;
  constexpr double kWidest = 120;
  // Back to 11 before measuring; otherwise a label shrunk for an earlier, longer name would be
  // measured at 9 and stay small. A name 130 wide at 11 drops to 9, one exactly 120 wide keeps 11.
  allianceNameLabel->setFontSize(11);
  if (allianceNameLabel->getContentSize().width > kWidest) allianceNameLabel->setFontSize(9);
}
