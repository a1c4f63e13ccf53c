#include "game/top_pvp/windows/top_pvp_views.h"

#include <algorithm>
#include <utility>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/corps/alliance_records.h"
#include "game/heroes/data_hero.h"
#include "game/icons/hero_icons.h"
#include "game/icons/player_head.h"
#include "game/player/data_player.h"
#include "game/player/player_icons.h"
#include "game/tips/hero_tips.h"
#include "game/top_pvp/top_arena_records.h"
#include "host/data/player.h"

namespace {

constexpr int kCards = 5;

}  // namespace

std::string GetPowerText(std::int64_t power) { return "{T=rich/icon_fighting_capacity_12.png} " + ToText(power); }

bool IsMe(std::int64_t playerId) { return DataPlayer.GetPlayerID() == playerId; }

std::string GetEntrantName(const PlayerSimpleRecord& player, const std::string& otherColor) {
  return "{C=" + (IsMe(player.playerId) ? std::string("#64ff34") : otherColor) + "}" + player.name;
}

void ShowEntrant(const Ref<Node>& node, const PlayerCardRecord& card) {
  const PlayerSimpleRecord player = card.player ? *card.player : PlayerSimpleRecord();
  UpdatePlayerHead(node->At("player_head_anim"), player);
  node->At("name_label")->setString(player.name);
  node->At("fight_label")->setString(GetPowerText(player.power));
}

void ShowEntrantAndAlliance(const Ref<Node>& node, const PlayerCardRecord& card) {
  ShowEntrant(node, card);
  UpdateAllianceIconAndName(node->At("badge_anim"), node->At("corps_name_label"), AllianceEmblem(card.alliance));
}

// ---- Teams ----

std::vector<Ref<HeroRecord>> GetOwnTeam(const TopArenaRecord& topArena, int team) {
  std::vector<Ref<HeroRecord>> heroes;
  const auto found = topArena.form.find(team);
  if (found == topArena.form.end()) return heroes;
  for (const auto& [slot, heroId] : found->second.hero) {
    if (const auto hero = GetHeroDataByHeroId(heroId)) heroes.push_back(hero);
  }
  return heroes;
}

const TopPvpTeamResult* FindTeam(const TopPvpMatchSide& side, int team) {
  const auto found = side.form.find(team);
  return found == side.form.end() ? nullptr : &found->second;
}

std::vector<Ref<HeroRecord>> GetTeam(const TopPvpTeamResult* team) {
  std::vector<Ref<HeroRecord>> heroes;
  if (!team) return heroes;
  for (const auto& [slot, hero] : team->hero) heroes.push_back(MakeHeroRecord(hero));
  return heroes;
}

void ShowTeam(const Ref<Node>& cards, const Ref<Node>& emptyLabel, const std::vector<Ref<HeroRecord>>& heroes) {
  if (heroes.empty()) return HideTeam(cards, emptyLabel, "loc_toparena_lineup_none");
  emptyLabel->setString("");
  for (int i = 0; i < kCards; ++i) {
    const Ref<Node> card = CellAt(cards, "card", i + 1, kCards);
    card->setVisible(i < std::ssize(heroes));
    if (i >= std::ssize(heroes)) continue;
    const Ref<HeroRecord> hero = heroes[i];
    ShowHeroHeadIcon(
        card, {.heroModelId = hero->modelId, .star = hero->star, .level = hero->level, .weaponLvl = hero->weaponLvl});
    card->OnClick([card = card.weak(), hero](const Ref<Node>&) { ShowHeroTips(card, hero->modelId, hero); });
  }
}

void HideTeam(const Ref<Node>& cards, const Ref<Node>& emptyLabel, const char* text) {
  for (int i = 1; i <= kCards; ++i) CellAt(cards, "card", i, kCards)->setVisible(false);
  emptyLabel->setString(tr(text));
}

// ---- Drop-down lists ----

void ZoneMenu::Install(ZoneMenuParam param) {
  if (list_) list_->removeFromParent();  // each drawing brings its own
  param_ = std::move(param);
  list_ = CreateList(
      param_.panel,
      {.count = param_.count,
       .file = "btn_sort_pulldown_chiefcommander_battle_word.ani",
       .heights = {16},
       .show =
           [this](int index, const Ref<Node>& row) {
             row->At("name_label")->setString(param_.label(index + 1));
             const Ref<Node> head = row->At("player_head_anim");
             head->setVisible(param_.own() == index + 1);
             if (head->isVisible()) {
               UpdatePlayerHeadAndFrame(
                   head, gPlayerData.useHead.cfgId, gPlayerData.useFrame.cfgId, "", gPlayerData.playerInfo.nation);
             }
           },
       .click =
           [this](int index, const Ref<Node>& button) {
             if (button->buttonType() != "queren") return;
             if (!param_.staysOpen) Close();
             const auto pick = param_.pick;  // it may draw the view anew
             pick(index + 1);
           }});
  Show(false);
}

void ZoneMenu::Toggle() {
  if (!list_) return;  // without a tournament there is nothing to choose
  list_->refresh();
  Show(!isOpen_);
}

void ZoneMenu::Close() {
  if (isOpen_) Show(false);
}

void ZoneMenu::Show(bool isOpen) {
  isOpen_ = isOpen;
  param_.arrow->setSkin(isOpen ? "triangle_upward_white3" : "triangle_pulldown_white3");
  list_->setVisible(isOpen);
  isOpen ? param_.panel->playAnimation("Animation") : param_.panel->playAnimation("Animation", 0, true);
}

std::string GetZoneLabel(int zoneNumber) { return tr("loc_toparena_hall_5", {zoneNumber}); }

int GetZoneNumber(const TopArenaRecord& topArena, std::int64_t zoneId) {
  return FindRecord(topArena.groupIndex, zoneId);
}

std::int64_t GetZoneId(const TopArenaRecord& topArena, int zoneNumber) {
  const auto zone = std::ranges::find(topArena.groupIndex, zoneNumber, [](const auto& entry) { return entry.second; });
  return zone == topArena.groupIndex.end() ? 0 : zone->first;
}
