/*
 * Shows and sends the two purchases that shards pay for: recruiting a commander, and raising him
 * by a stage. The Show methods look up the price and keep it in recruitItem, and Recruit and
 * StageUp then work with that price, so the matching Show method has to run before them. When the
 * server's reply brings the commander, the price is paid locally, his data is updated, and a
 * window presents the result.
 */
#include "game/commanders/windows/growth/commander_stages.h"

#include "game/commanders/commanders.h"
#include "game/commanders/windows/window_406_heroes_stage_up.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/logger.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/windows/window_405_heroes_show.h"
#include "game/icons/hero_parts.h"
#include "game/icons/item_icon.h"
#include "game/items/price.h"
#include "game/panels/commander_parts.h"
#include "game/player/config_models.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/ui/window.h"

// The row of a stage holds the price of reaching it: a commander at stage 2 needs the row of stage
// 3. A missing row gives item 0, which IsEnough never accepts.
CommanderShards GetShards(std::int64_t heroId, int stage) {
  const auto row = TD.getTable("ct_commander_stage").row(heroId, stage);
  if (!row) return {};
  const std::int64_t item = row->intValue("item_id");
  return {item, row->intValue("item_num"), GetItemNum(item)};
}

void CommanderStages::ShowShards(const CommanderShards& shards, const char* skin) {
  constexpr double kBarWidth = 152;
  const Ref<Node> root = window_.root, panel = root->At("right_anim");
  UpdateItemIcon(GetButtonFace(ButtonAt(root, "suipian")), {.row = GetItemById(shards.itemId)}, false, skin);
  ShowBar(panel->At("progress_bar"), kBarWidth,
          GetShare(static_cast<double>(shards.owned), static_cast<double>(shards.required), 1));
  // The label shows the plain counts, so 45 shards for a price of 30 read 45/30.
  panel->At("progress_label")->setString(ToText(shards.owned) + "/" + ToText(shards.required));
}

void CommanderStages::ShowShardTip(std::int64_t heroId) {
  const CommanderShards shards = GetShards(heroId, 0);
  ShowItemTips(GetButtonFace(ButtonAt(window_.root, "suipian")), shards.itemId, shards.owned);
}

// ---- Recruiting ----

void CommanderStages::ShowRecruit(std::int64_t heroId) {
  const CommanderShards shards = GetShards(heroId, 0);
  recruitable = shards.IsEnough();
  // Too few shards leave an older price in recruitItem. Recruit doesn't use it then, because
  // recruitable is false.
  if (recruitable) recruitItem = {shards.itemId, shards.required};
  window_.root->At("right_anim")->playAnimation(recruitable ? "recruitable" : "not_recruitable");
  // The two buttons differ in what the window does with them: the first calls Recruit, the second
  // can open the recruiting window.
  const Ref<Node> button = ButtonAt(window_.root, recruitable ? "zhaomu" : "bukezhaomu");
  SetButtonText(button, tr(recruitable ? "loc_commander_recruit" : "loc_button_get"));
  GetButtonMark(button)->setVisible(false);
  ShowShards(shards, recruitable ? "reward" : "hui");
}

void CommanderStages::Recruit(std::int64_t heroId) {
  // ShowStageUp leaves recruitable as it was, so the flag alone could date from another commander;
  // the second test rules out those already owned.
  if (!recruitable || GetHeroData(heroId)) return;
  // The price is copied into the callback, because selecting somebody else before the reply would
  // overwrite recruitItem. For the same reason the id is taken from the reply. Without a commander
  // in it, nothing is paid.
  SendRequest(HeroStarUpRequest{.heroId = heroId}, [cost = recruitItem](const HeroGrownReply* reply) {
    if (!reply || !reply->heroInfo) return;
    const std::int64_t heroId = reply->heroInfo->heroId;
    UpdateHeroData(reply->heroInfo);
    Pay({.items = {cost}});
    OpenWindow(HeroesShowParam{.heroId = heroId});
  });
}

// ---- The next stage ----

void CommanderStages::ShowStageUp(std::int64_t heroId, int heroStage) {
  const Ref<Node> root = window_.root, panel = root->At("right_anim");
  const Ref<Node> button = ButtonAt(root, "jinjie");
  SetButtonText(button, tr("loc_commander_stage_up"));
  GetButtonMark(button)->setVisible(false);
  panel->At("lv_label")
      ->setString(tr("loc_common_attribute_upgrade",
                     {tr("loc_commander_name", {Local::GetCommanderName(heroId), "+" + ToText(heroStage)}),
                      "+" + ToText(heroStage + 1)}));
  panel->At("cost_label")->setString(tr("loc_commander_stageup_cost"));
  // The row of the next stage is read without a check, so this must not be called at the top
  // stage. The window falls back to the details there.
  const std::int64_t skill = GetNewestSkill(*TD.getTable("ct_commander_stage").row(heroId, heroStage + 1));
  UpdateSkillIcon(FaceAt(root, "skill", 1), skill, true, {}, true);
  panel->At("skill_name_label")->setString(Local::GetCommanderSkillName(skill));
  panel->At("skill_desc_label")->setString(Local::GetCommanderSkillDesc(skill));
  const CommanderShards shards = GetShards(heroId, heroStage + 1);
  // StageUp checks and pays this price, and doesn't look it up again.
  recruitItem = {shards.itemId, shards.required};
  ShowShards(shards, "reward");
  if (!GetItemById(shards.itemId)) logger.error("no item %lld", static_cast<long long>(shards.itemId));
}

void CommanderStages::StageUp(std::int64_t heroId) {
  // The bag is counted anew, since it may have changed after the panel was drawn.
  if (GetItemNum(recruitItem.itemId) < recruitItem.itemNum) {
    return WarnKey("loc_commander_item_not_enough");
  }
  SendRequest(HeroStageUpRequest{.upCount = 0, .heroId = heroId}, [cost = recruitItem](const HeroStageUpReply* reply) {
    if (!reply || !reply->heroInfo) return;
    const Ref<CommanderRecord> commander = reply->heroInfo;
    Pay({.items = {cost}});
    UpdateHeroData(commander);
    OpenWindow(CommanderStageUpParam{commander});
  });
}
