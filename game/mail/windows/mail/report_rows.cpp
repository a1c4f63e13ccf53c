/*
 * Fills the rows of a battle report. ShowReportRow picks a function by the row's prototypeType,
 * and that function writes into the nodes of the row's item. Rows about players and marches number
 * their sides 1 and 2 and go through GetSide and On; ShowLeader draws their heads and OnHeads
 * makes them clickable. Rows that compare heroes or soldiers pass a lambda to ShowSides, which
 * runs it for the left and the right. The formation and round rows also need the report itself,
 * for the heads of their heroes.
 */
#include <algorithm>
#include <functional>
#include <string_view>
#include <vector>

#include "game/common/controls/tabs.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/rounding.h"
#include "game/common/texture_pool.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/corps/alliance_records.h"
#include "game/equip/data_equip.h"
#include "game/heroes/hero_skins.h"
#include "game/icons/equip_icons.h"
#include "game/icons/hero_icons.h"
#include "game/icons/item_icon.h"
#include "game/icons/player_head.h"
#include "game/items/award.h"
#include "game/mail/data_mail.h"
#include "game/mail/windows/mail/battle_report.h"
#include "game/player/player_icons.h"
#include "game/player/profile.h"
#include "game/tips/equip_tips.h"
#include "game/tips/slg_tips.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

constexpr std::uint32_t kEnemyColor = 0xcb2121ff, kOwnColor = 0x80522bff;
constexpr int kSlots = 6, kHeroes = 5;

// Side 1 is the left; another number gives the right. The reference points into the row, so code
// that may outlive the row has to copy, as OnSides does.
const SLGReportSide& GetSide(const SLGReportViewRow& row, int side) { return side == 1 ? row.leftData : row.rightData; }

// The nodes of the two sides end with 1 and 2.
std::string On(std::string_view name, int side) { return std::string(name) + ToText(side); }

// Gives the left button of a type and the right one their sides' data.
void OnSides(const Ref<Node>& item, const char* type, const SLGReportViewRow& row,
             const std::function<void(const Ref<Node>& button, const SLGReportSide& side)>& tap) {
  NumberButtons(item, type);
  for (const int side : {1, 2}) {
    // The initialiser makes data a copy, not a reference, so a later tap doesn't depend on the row
    // still being there. tap is copied too.
    ButtonAt(item, type, side)->OnClick([tap, data = GetSide(row, side)](const Ref<Node>& pressed) {
      tap(pressed, data);
    });
  }
}

// A tap on a head shows the player's profile.
void OnHeads(const Ref<Node>& item, const SLGReportViewRow& row) {
  OnSides(item, "player", row, [](const Ref<Node>&, const SLGReportSide& side) {
    // A robot side has a player as well, from which ShowLeader takes the name, so the null test
    // alone wouldn't keep monsters out.
    if (side.player && !side.IsRobot()) OpenOtherPlayerInfoWindow(side.player->playerId);
  });
}

// Head and name, in a colour that tells friend from foe. Monsters have a picture of their own.
void ShowLeader(const Ref<Node>& card, const SLGReportSide& side, const SLGMailNpcData& npc) {
  const Ref<Node> name = card->At("name_label");
  card->setSkin(side.IsRobot() ? "npc" : "player");
  card->At("player_head_anim")->setVisible(!side.IsRobot());
  card->At("npc_icon")->setVisible(side.IsRobot());
  name->setTextColor(side.IsRobot() || side.isEnemy ? kEnemyColor : kOwnColor);
  if (side.IsRobot()) {
    // A robot side must come with a player: its name is a text key here, filled in with the
    // monster's level, while a real player's name is shown as it is.
    name->setString(tr(side.player->name, {npc.level}));
    CommanderTexPool.ShowFrame(card->At("npc_icon"), npc.npcIcon);
  } else {
    name->setString(side.player ? side.player->name : "");
    if (side.player) UpdatePlayerHead(card->At("player_head_anim"), *side.player);
  }
}

void SLGMailSliderItemPlayerHead(const Ref<Node>& card, const SLGReportSide& side, const SLGMailNpcData& npc) {
  ShowLeader(card, side, npc);
  for (const char* part : {"corps_anim", "corps_name_label"}) card->At(part)->setVisible(!side.IsRobot());
  // A record whose alliId is 0 counts as no alliance, just like a missing one, and the emblem
  // passed on is null.
  const bool hasAlliance = side.alliance && side.alliance->alliId > 0;
  if (!side.IsRobot()) {
    UpdateAllianceIconAndName(
        card->At("corps_anim"), card->At("corps_name_label"), hasAlliance ? AllianceEmblem(side.alliance) : nullptr);
  }
  const double power = side.player ? static_cast<double>(side.player->power) : 0;
  card->At("fight_label")->setString(tr("loc_player_ce", {GlobleFunc.FormatThousand(power)}));
  // The default point merely lets x and y be named below: without a point the label is empty and
  // the default isn't shown.
  const TilePoint point = side.point.value_or(TilePoint());
  card->At("coordinate_label")->setString(side.point ? tr("loc_slg_map_coordinate", {point.x, point.y}) : "");
}

void SLGMailSliderItemPlayer(const Ref<Node>& item, const SLGReportViewRow& row) {
  item->setSkin(row.isWin ? "win" : "fail");
  item->At("result_label")->setString(tr(row.isWin ? "loc_mail_report_result_win" : "loc_mail_report_result_lose"));
  ShowButton(ButtonAt(item, "fanhui"), row.isBack);
  // row.time is divided down to what the date function takes: 90000 becomes 90.
  item->At("time_label")->setString(timeutils::FormatDateAndTime(timeutils::TimeStampToUTCDate(row.time / 1000)));
  for (const int side : {1, 2}) SLGMailSliderItemPlayerHead(item->At(On("player", side)), GetSide(row, side), row.npc);
  OnHeads(item, row);
}

void ShowPowerTitle(const Ref<Node>& item, const SLGReportViewRow& row) {
  item->At("title_label")->setString(row.title);
  OnSides(item, "fight", row, [](const Ref<Node>& button, const SLGReportSide& data) {
    // The pointer is taken from the handler's own copy of the side, which OnSides has made.
    // Without a round form the tap does nothing.
    if (data.roundForm) ShowSLGMailHeroAndEliteFight({.parent = button, .mailData = &*data.roundForm});
  });
  for (const int side : {1, 2}) {
    item->At(On("fight_label", side))->setString(GetSide(row, side).text1);
    // Without its text: the power stays.
    const Ref<Node> button = ButtonAt(item, "fight", side);
    for (const auto& part : {button, GetButtonFace(button)}) {
      part->setVisible(row.isShow && !GetSide(row, side).IsRobot());
    }
  }
}

void ShowCaptions(const Ref<Node>& item, const SLGReportViewRow& row) {
  item->At("label1")->setString(row.leftData.text1);
  item->At("label2")->setString(row.leftData.text2);
  item->At("label3")->setString(row.rightData.text1);
  item->At("label4")->setString(row.rightData.text2);
}

// The labels are named as in ShowCaptions, but a total has one number a side, so labels 2 and 4
// are emptied.
void ShowTotal(const Ref<Node>& item, const SLGReportViewRow& row) {
  item->At("title_label")->setString(row.title);
  item->At("label1")->setString(ToText(row.leftData.num));
  item->At("label2")->setString("");
  item->At("label3")->setString(ToText(row.rightData.num));
  item->At("label4")->setString("");
}

void ShowTitle(const Ref<Node>& item, const SLGReportViewRow& row) {
  item->At("title_label")->setString(row.title);
  ShowButton(ButtonAt(item, "info"), row.isShow);
}

// Losses are what is missing from the troops that set out. Two troops with 80 of 100 and 50 of 50
// left give 150 sent and 150 - 130 = 20 dead. An empty army gives 0 for both, and a side without a
// march hides the card.
void SLGMailSliderItemQueueList(const Ref<Node>& card, const SLGReportSide& side, const SLGMailNpcData& npc) {
  card->setVisible(static_cast<bool>(side.march));
  if (!side.march) return;
  ShowLeader(card, side, npc);
  double sent = 0, left = 0;
  for (const auto& [bid, troop] : side.march->army) {
    sent += troop.maxCount;
    left += troop.count;
  }
  card->At("sent_label")->setString(tr("loc_mail_report_army_num", {sent}));
  card->At("dead_label")->setString(tr("loc_mail_report_army_dead_num", {sent - left}));
}

void SLGMailSliderItemReward(const Ref<Node>& item, const SLGReportViewRow& row) {
  constexpr int kIcons = 6;
  const std::vector<RewardEntry> rewards = convertRewardData(row.reward);
  const int count = static_cast<int>(rewards.size());
  // The skin is named after the number of rewards. With three it is "prop3", prop_anim1 to
  // prop_anim3 are filled and the other three hidden; those must skip UpdateRewardIcon, as
  // rewards[i] would lie past the end.
  item->setSkin("prop" + ToText(count));
  for (int i = 0; i < kIcons; ++i) {
    const Ref<Node> icon = item->At(On("prop_anim", i + 1));
    icon->setVisible(i < count);
    if (i < count) UpdateRewardIcon(icon, rewards[i]);
  }
}

void SLGMailSliderItemTag(const Ref<Node>& item, const SLGReportViewRow& row, int tab) {
  constexpr int kMostTabs = 3;
  ShowTabs(item, "tag", row.tagStr, tab);
  // tagStr may hold fewer names than the item has buttons: with two of them the third button is
  // hidden.
  for (int i = 1; i <= kMostTabs; ++i) ShowButton(ButtonAt(item, "tag", i), i <= std::ssize(row.tagStr));
}

// The formation is keyed by slot number from 1, and a slot without an entry is empty. An entry
// that isn't a hero is taken as elite soldiers. With a hero under 1 and soldiers under 4, slots 1
// and 4 play "hero" and "army" and the other four "empty".
void SLGMailSliderItemArraying1(const Ref<Node>& formation, const SLGReportSide& data,
                                const Ref<SLGReportEntry>& report) {
  for (int slot = 1; slot <= kSlots; ++slot) {
    const Ref<Node> place = formation->At(On("slot", slot));
    const auto held = data.formation.find(slot);
    const bool isHero = held != data.formation.end() && held->second.isHero;
    const bool isElite = held != data.formation.end() && !isHero;
    place->playLoop(isHero ? "hero" : isElite ? "army" : "empty");
    if (isHero) {
      const Ref<Node> hero = place->At("hero");
      UpdateSLGMailHeroHead(hero, held->second.heroBase, "green", data.IsRobot(), report);
      UpdateSLGMailHeroHp(hero, held->second.heroRound, held->second.heroBase);
    }
    if (isElite) UpdateArmyItemProgress(place->At("army"), held->second.eliteData);
  }
}

void SLGMailSliderItemArraying(const Ref<Node>& item, const SLGReportViewRow& row, const Ref<SLGReportEntry>& report) {
  for (const int side : {1, 2}) SLGMailSliderItemArraying1(item->At(On("arraying", side)), GetSide(row, side), report);
  // Publish version 0 is taken as development, where a fight against monsters gets the skin "play"
  // too; elsewhere that skin is kept for pvp.
  const bool isDevelopment = ClientVersion.getPublishVersion() == 0;
  item->setSkin(isDevelopment || row.isPvp ? "play" : "vs");
  // mailBg decides the background: an empty name means the "arraying" skin, another one "npc". The
  // report is dereferenced here, so it must not be null.
  const std::string picture = GetSLGMailNpcCfgById(*report).mailBg;
  const Ref<Node> background = item->At("background");
  background->setSkin(picture.empty() ? "arraying" : "npc");
  CommanderTexPool.ShowFrame(background, picture);
}

void SLGMailSliderItemRotateList(const Ref<Node>& item, const SLGReportViewRow& row,
                                 const Ref<SLGReportEntry>& report) {
  item->setSkin(row.isWin ? "win" : "fail");
  item->At("title_label")->setString(tr("loc_corps_table_round", {row.roundNum}));
  SetButtonText(ButtonAt(item, "specifics"), tr("loc_slg_map_button_details"));
  item->At("win_label")->setString(tr("loc_mail_report_result_win"));
  item->At("fail_label")->setString(tr("loc_mail_report_result_lose"));
  OnHeads(item, row);
  for (const int side : {1, 2}) {
    const SLGReportSide& data = GetSide(row, side);
    const Ref<Node> card = item->At(On("player", side));
    ShowLeader(card, data, row.npc);
    for (int i = 0; i < kHeroes; ++i) {
      const Ref<Node> head = card->At(On("hero", i + 1));
      const bool isThere = data.roundForm && i < std::ssize(data.roundForm->heroes);
      head->setVisible(isThere);
      if (!isThere) continue;
      const SLGRoundHero& fought = data.roundForm->heroes[i];
      // The round form tells how a hero fought, the march holds his record, and the bid joins the
      // two. Without a march an empty record is used.
      const SLGReportHero hero = data.march ? FindRecord(data.march->hero, fought.bid) : SLGReportHero();
      UpdateSLGMailHeroHead(head, hero, "green", data.IsRobot(), report);
      UpdateSLGMailHeroHp(head, fought, hero);
    }
  }
}

// ---- Those that compare heroes and soldiers ----

// Each side of a row has its own node, "side1" on the left and "side2" on the right.
template <class Show> void ShowSides(const Ref<Node>& item, const SLGReportViewRow& row, Show show) {
  // show has finished for both sides when this returns, which lets the callers' lambdas capture
  // locals by reference.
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
  // Stable, so that the order of the config is kept among the owned and among the others: 11, 12,
  // 13 with 13 owned becomes 13, 11, 12. SLGMailSliderItemSkin1 shows the first four, so owned
  // skins get the places before others.
  std::stable_partition(skins.begin(), skins.end(), [](const SkinEntry& skin) { return skin.isUnlocked; });
  return skins;
}

// The value itself, in percent; the bar is full for the side that has more.
void UpdateProgressView(const Ref<Node>& bar, const Ref<Node>& label, double value, double full) {
  constexpr double kBarWidth = 144;
  ShowBar(bar, kBarWidth, GetShare(value, full));
  label->setString(ToText(PercentDown(value)) + "%");
}

void SLGMailSliderItemEquip(const Ref<Node>& item, const SLGReportViewRow& row) {
  constexpr int kEquips = 5;
  ShowSides(item, row, [](const Ref<Node>& side, const SLGReportSide& data) {
    side->setVisible(data.hero.has_value());
    if (!data.hero) return;
    ShowHero(side->At("hero_card"), *data.hero);
    const auto& equips = data.hero->equips;
    for (int i = 0; i < kEquips; ++i) {
      const Ref<Node> icon = side->At("equip_anim" + ToText(i + 1));
      // A missing piece is either past the end of the list or a null in it, and both come out as
      // an empty Ref. The index in the list decides the place: a null first entry leaves place 1
      // empty and doesn't move the others up.
      const Ref<HeroEquipRecord> equip = i < std::ssize(equips) ? equips[i] : Ref<HeroEquipRecord>();
      icon->setSkin(equip ? "ordinary" : "empty");
      icon->At("equip_icon")->setVisible(static_cast<bool>(equip));
      icon->At("lv_label")->setString(equip ? "Lv." + ToText(equip->lvl) : "");
      // The handler holds its own Ref to the piece, as the local is gone after this pass of the
      // loop.
      icon->OnClick([equip](const Ref<Node>& button) {
        ShowEquipTips({.parent = button, .equipData = equip, .skinName = "chat", .anchorPoint = Point{1, 1}});
      });
      if (!equip) continue;
      // ExtendEquipData works on the record before DescribeEquip reads it, so the order matters.
      // Both need a piece, hence the skip above.
      ExtendEquipData(equip);
      ShowEquipIcon2(icon->At("equip_icon"), DescribeEquip(*equip));
    }
  });
}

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
      // Unused places are hidden by now and must be left before skins[i] is read.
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
    // A side without a round form counts as 0, so its bars are still drawn next to the other
    // side's.
    const double hp = data.roundForm ? data.roundForm->heroHpUp : 0,
                 atk = data.roundForm ? data.roundForm->heroAtkUp : 0;
    UpdateProgressView(side->At("hp_bar"), side->At("hp_number"), hp, row.maxHp);
    UpdateProgressView(side->At("atk_bar"), side->At("atk_number"), atk, row.maxAtk);
    // The test includes equality, so two sides that both hold the row's maximum both get an arrow.
    side->At("hp_arrow")->setVisible(hp >= row.maxHp);
    side->At("atk_arrow")->setVisible(atk >= row.maxAtk);
  });
}

void SLGMailSliderItemArmy(const Ref<Node>& item, const SLGReportViewRow& row) {
  item->At("title_label")->setString(row.title);
  ShowSides(item, row, [&](const Ref<Node>& side, const SLGReportSide& data) {
    // A side without soldiers isn't hidden as one without a hero is in the other rows: it keeps
    // its place with the empty skin and zeros.
    const bool isThere = data.soldier.has_value();
    side->setSkin(isThere ? "ordinary" : "ordinary_empty");
    if (isThere) UpdateArmyItem(side->At("army_card"), *data.soldier);
    side->At("number_label")->setString(ToText(isThere ? data.num : 0));
    // The same function draws both army rows; dead_label is written for armyLoss alone.
    if (row.prototypeType == SLGReportRow::armyLoss) {
      side->At("dead_label")->setString(ToText(isThere ? data.lose : 0));
    }
  });
}

void SLGMailSliderItemHero1(const Ref<Node>& item, const SLGReportViewRow& row, const SLGReportEntry& report) {
  constexpr double kBarWidth = 134;
  // The skin doubles as the choice of measure: "red" compares what the heroes suffered, another
  // skin what they dealt. It also decides which of the two bars shows.
  const bool isTaken = row.skin == "red";
  // Looked up once for the row, as both sides use it. It may be null, which gives an empty picture
  // name below, and then the monster's icon and level stay untouched.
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
    const double value = isTaken ? data.heroRound.hurt : data.heroRound.damage;
    side->At("red_bar")->setVisible(isTaken);
    side->At("blue_bar")->setVisible(!isTaken);
    // Both bars are measured against row.fragment, so their lengths can be compared; when it is 0
    // or less, the number is "0" whatever the value.
    ShowBar(side->At(isTaken ? "red_bar" : "blue_bar"), kBarWidth, GetShare(value, row.fragment));
    side->At("number_label")->setString(row.fragment > 0 ? GlobleFunc.FormatThousand(value) : "0");
  });
}

}  // namespace

// The report must not be null for arraying and heroOutput rows, which dereference it; tab matters
// to the tabs row alone. A type without a case leaves the item untouched.
void ShowReportRow(const Ref<Node>& item, const SLGReportViewRow& row, const Ref<SLGReportEntry>& report, int tab) {
  switch (row.prototypeType) {
    case SLGReportRow::tabs: return SLGMailSliderItemTag(item, row, tab);
    case SLGReportRow::powerTitle: return ShowPowerTitle(item, row);
    case SLGReportRow::arraying: return SLGMailSliderItemArraying(item, row, report);
    case SLGReportRow::equip: return SLGMailSliderItemEquip(item, row);
    case SLGReportRow::skin: return SLGMailSliderItemSkin1(item, row);
    case SLGReportRow::addition: return SLGMailSliderItemAddition(item, row);
    case SLGReportRow::countCaptions:
    case SLGReportRow::lossCaptions: return ShowCaptions(item, row);
    case SLGReportRow::total: return ShowTotal(item, row);
    case SLGReportRow::armyCount:
    case SLGReportRow::armyLoss: return SLGMailSliderItemArmy(item, row);
    case SLGReportRow::title: return ShowTitle(item, row);
    case SLGReportRow::heroOutput: return SLGMailSliderItemHero1(item, row, *report);
    case SLGReportRow::pvpHeader:
    case SLGReportRow::npcHeader: return SLGMailSliderItemPlayer(item, row);
    case SLGReportRow::marches:
      for (const int side : {1, 2}) {
        SLGMailSliderItemQueueList(item->At(On("player", side)), GetSide(row, side), row.npc);
      }
      // The heads are wired here because SLGMailSliderItemQueueList sees one side at a time, while
      // OnHeads needs the whole row.
      return OnHeads(item, row);
    case SLGReportRow::round: return SLGMailSliderItemRotateList(item, row, report);
    case SLGReportRow::reward: return SLGMailSliderItemReward(item, row);
    case SLGReportRow::energy:
      item->At("title_label")->setString(row.title);
      return item->At("reward_label")->setString(row.title2);
    case SLGReportRow::damage: return item->At("title_label")->setString(row.title);
    default: return;
  }
}
