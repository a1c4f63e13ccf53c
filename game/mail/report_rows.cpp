/*
 * Turns one battle report into a flat list of rows, in the order in which they are shown. Both
 * page builders start with AddHeader and append section after section, each taking what it needs
 * from the report. The order matters: AddReward writes into the row before it, and the overview
 * takes the attacker from the header to sort the marches. A round holds only ids and its own
 * numbers, so Fighter joins it with the march that it names. Where data is absent, a row is left
 * out or a side keeps its defaults.
 */
#include "game/mail/report_rows.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/mail/data_mail.h"
#include "game/slg/slg_config.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

using Rows = std::vector<SLGReportViewRow>;

// The areas always get four rows, even if both sides have fewer; of the five hero places, those
// without a hero on either side are dropped.
constexpr int kAreas = 4, kHeroes = 5;

std::string PowerText(double power) { return tr("loc_player_ce", {GlobleFunc.FormatThousand(power)}); }

// The reference points into the vector, so the next row added may invalidate it. Finish filling a
// row before adding another.
SLGReportViewRow& AddRow(Rows& rows, int prototypeType, std::string title = "") {
  SLGReportViewRow& row = rows.emplace_back();
  row.prototypeType = prototypeType;
  row.title = std::move(title);
  return row;
}

// The entry of a list from 0, for lists that may be shorter.
template <class T> const T* GetEntry(const std::vector<T>& list, int index) {
  // Only the upper end is checked, so the index must not be negative. With three entries, 2 gives
  // the last one and 3 gives null.
  return index < std::ssize(list) ? &list[index] : nullptr;
}

// ---- Who stands on a side ----

SLGReportSide DescribePlayer(const SLGBattleReport& report, const PlayerCardRecord& who) {
  SLGReportSide side;
  side.player = who.player;
  side.alliance = who.alliance;
  side.isEnemy = IsSLGMailEnemy(report, who.player);
  return side;
}

// The player shown is the march's leader. The march itself may stay empty, which is why AddHeader
// tests it before taking its point.
SLGReportSide DescribeMarch(const SLGBattleReport& report, std::int64_t marchId) {
  SLGReportSide side = DescribePlayer(report, GetSLGMailLeader(report, marchId));
  side.march = FindRecord(report.march, marchId);
  return side;
}

// The round's side is copied into the row, so the row needs no reference to the round.
SLGReportSide DescribeSide(const SLGBattleReport& report, const SLGBattleSide& roundForm) {
  SLGReportSide side = DescribeMarch(report, roundForm.marchId);
  side.roundForm = roundForm;
  return side;
}

// One side of a round, as it marched and as it fought.
struct Fighter {
  // Keeps a reference to the round's side, so the report must outlive the Fighter.
  Fighter(const SLGBattleReport& report, const SLGBattleSide& round)
      : round(round),
        march(FindRecord(report.march, round.marchId)),
        player(GetSLGMailLeader(report, round.marchId).player) {
    // An empty march stands in for one that isn't found. The methods here and the sections below
    // can then use `march` without testing it; lookups in it simply find nothing.
    if (!march) march = MakeRef<SLGReportMarch>();
  }

  // Shows the hero at a place in the round's list; nothing when the list is shorter.
  void ShowHero(int index, SLGReportSide& side) const {
    // The place counts within the round's list, while the hero's record is looked up in the march
    // by `bid`. A side without a hero here keeps its empty player too.
    const SLGRoundHero* hero = GetEntry(round.heroes, index);
    if (!hero) return;
    side.player = player;
    side.hero = FindRecord(march->hero, hero->bid);
    side.heroRound = *hero;
  }
  // Shows the soldiers in an area, likewise.
  void ShowArmy(int index, SLGReportSide& side) const {
    const SLGRoundTroop* troop = GetEntry(round.armies, index);
    if (!troop) return;
    // Only the soldier's record depends on the march. The counts below come from the round, so
    // they are filled even when the march doesn't hold this `bid`.
    if (const auto held = march->army.find(troop->bid); held != march->army.end()) side.soldier = held->second;
    side.num = troop->count;
    side.lose = troop->lose;
  }
  // Model and level come from the march, the nation from the player (0 without one). The counts
  // are passed in because the formation and the loss table take them from different places.
  BattleTroopRecord GetElite(double count, double maxCount) const {
    const SLGReportElite elite = march->elite.value_or(SLGReportElite());
    return {.ctArmyId = elite.modelId,
            .nation = player ? player->nation : 0,
            .techLevel = elite.level,
            .count = count,
            .maxCount = maxCount};
  }

  const SLGBattleSide& round;
  Ref<SLGReportMarch> march;
  Ref<PlayerSimpleRecord> player;
};

// Joins both sides once for a tab. It refers to the round it was built from, so it must not
// outlive the report.
struct Fight {
  Fight(const SLGBattleReport& report, const SLGBattleRound& round)
      : attacker(report, round.attacker), defender(report, round.defender) {}
  Fighter attacker, defender;
};

// ---- What both pages begin with ----

void AddHeader(Rows& rows, const SLGReportEntry& entry, const SLGBattleRound* round, bool isWin) {
  const SLGBattleReport& report = *entry.report;
  const bool isPvp = entry.pageType == "pvp";
  SLGReportViewRow& row = AddRow(rows, isPvp ? SLGReportRow::pvpHeader : SLGReportRow::npcHeader);
  // Without a round, the left side is the march of the attackers' captain, and the right side is a
  // player alone, with no march or round data.
  row.leftData = round ? DescribeSide(report, round->attacker) : DescribeMarch(report, report.attackerCaptainId);
  row.rightData =
      round ? DescribeSide(report, round->defender) : DescribePlayer(report, GetSLGMailDefNilPlayer(report));
  // The march's own point comes first. The point of the whole report only fills the gap, for
  // instance for a defender who has no march.
  for (SLGReportSide* side : {&row.leftData, &row.rightData}) {
    if (side->march) side->point = side->march->point;
    if (!side->point && entry.serverData) side->point = entry.serverData->point;
  }
  row.npc = GetSLGMailNpcData(entry);
  row.time = entry.time;
  row.reportId = entry.reportId;
  row.isWin = isWin;
}

void AddEnergy(Rows& rows, const SLGReportEntry& entry) {
  // This tests whether a cost is present, not how large it is: a stored cost of 0 still gets a
  // row.
  if (!entry.serverData || !entry.serverData->costEnergy) return;
  AddRow(rows, SLGReportRow::energy, "{T=rich/icon_slg_brawn_9.png}-" + ToText(*entry.serverData->costEnergy));
}

// The row above carries the caption.
void AddReward(Rows& rows, const SLGReportEntry& entry) {
  if (!entry.serverData || entry.serverData->awardOrNot != "award") return;
  // Needs at least one row, which AddHeader provides. The caption lands on the energy row if there
  // is one, otherwise on the header, and must be set before the reward's row becomes the last.
  rows.back().title2 = tr("loc_mail_report_reward");
  AddRow(rows, SLGReportRow::reward).reward = entry.serverData->award;
}

// Adds the elite's damage to that of the heroes: 500 from the elite and 300 and 200 from two
// heroes make 1000. The entries in `armies` are not counted.
double GetDamage(const SLGBattleSide& side) {
  double damage = side.elite ? side.elite->damage : 0;
  for (const SLGRoundHero& hero : side.heroes) damage += hero.damage;
  return damage;
}

// Some bosses count the damage dealt to them, in one round or in all.
void GetSLGMailViewState20(const SLGReportEntry& entry, Rows& rows, const SLGBattleRound* round) {
  constexpr int kDamageCounts = 3;
  if (entry.pageType != "gve") return;
  const Ref<ConfigRow> monster = GetSLGMailNpcCfgById(entry).cfg;
  if (!monster || monster->intValue("type") != kDamageCounts) return;
  double damage = 0;
  // Null means all rounds. Otherwise rounds are compared by address, so `round` must point into
  // this report's list and not to a copy. If the attackers dealt 100 and then 250, the overview
  // shows 350 and the second round's page 250.
  for (const SLGBattleRound& fought : entry.report->round) {
    if (!round || round == &fought) damage += GetDamage(fought.attacker);
  }
  AddRow(rows, SLGReportRow::damage, tr("loc_mail_attack_damage", {GlobleFunc.FormatThousand(damage)}));
}

// ---- The overview ----

// All marches, those of the attackers on the left.
void AddMarches(Rows& rows, const SLGReportEntry& entry, const Ref<PlayerSimpleRecord>& attacker) {
  std::vector<SLGReportSide> left, right;
  for (const auto& [marchId, march] : entry.report->march) {
    SLGReportSide side = DescribeMarch(*entry.report, marchId);
    // A march goes left only if both players are known and they are not enemies. One whose leader
    // is unknown therefore goes right, and so do all marches when the attacker is unknown.
    const bool isWithAttacker = attacker && side.player && !CompareSLGMailIsEnemy(*attacker, *side.player);
    (isWithAttacker ? left : right).push_back(std::move(side));
  }
  // The longer column sets the number of rows. Three marches against five make five rows, the last
  // two with an empty left side.
  const std::size_t count = std::max(left.size(), right.size());
  if (count == 0) return;
  AddRow(rows, SLGReportRow::title, tr("loc_rank_army_expedition"));
  for (std::size_t i = 0; i < count; ++i) {
    SLGReportViewRow& row = AddRow(rows, SLGReportRow::marches);
    if (i < left.size()) row.leftData = std::move(left[i]);
    if (i < right.size()) row.rightData = std::move(right[i]);
    row.npc = GetSLGMailNpcData(entry);
  }
}

void AddRounds(Rows& rows, const SLGReportEntry& entry) {
  int number = 0;
  for (const SLGBattleRound& round : entry.report->round) {
    SLGReportViewRow& row = AddRow(rows, SLGReportRow::round);
    // Counts from 1, as GetSLGMailViewDataOne expects: the window hands this number back to open
    // the round's page.
    row.roundNum = ++number;
    row.leftData = DescribeSide(*entry.report, round.attacker);
    row.rightData = DescribeSide(*entry.report, round.defender);
    row.isWin = round.winner == round.attacker.marchId;
    row.npc = GetSLGMailNpcData(entry);
  }
}

// ---- The tabs of a round ----

// A side's formation. Its power is added to `power`.
std::map<int, SLGFormationEntry> GetFormation(const Fighter& side, double& power) {
  // Heroes and the elite share one map keyed by `bid`, so an elite would replace a hero with the
  // same key. Heroes with 100 and 150 power and an elite with 50 add 300 to `power`.
  std::map<int, SLGFormationEntry> formation;
  for (const SLGRoundHero& hero : side.round.heroes) {
    formation[hero.bid] = {.isHero = true, .heroBase = FindRecord(side.march->hero, hero.bid), .heroRound = hero};
    power += hero.power;
  }
  if (const auto& elite = side.round.elite; elite && elite->bid != 0) {
    // The full strength is what is left plus what was lost in this round: 80 left and 20 lost show
    // as 80 of 100.
    formation[elite->bid] = {.eliteData = side.GetElite(elite->count, elite->count + elite->lose)};
    power += elite->power;
  }
  return formation;
}

// A row for each pair of heroes, as far as one side has them.
void AddHeroPairs(Rows& rows, int prototypeType, const Fight& fight) {
  // With three heroes against five, all five rows appear, the last two with an empty left side.
  // With three against two, the places 3 and 4 are skipped.
  for (int i = 0; i < kHeroes; ++i) {
    SLGReportViewRow row{.prototypeType = prototypeType};
    fight.attacker.ShowHero(i, row.leftData);
    fight.defender.ShowHero(i, row.rightData);
    if (row.leftData.hero || row.rightData.hero) rows.push_back(std::move(row));
  }
}

void GetSLGMailViewDataOneHero(Rows& rows, const Fight& fight, const SLGBattleRound& round, bool isPvp) {
  // Built before the title although it stands below it: GetFormation also sums up the power that
  // the title shows. It is appended only once the title is filled, since adding it may invalidate
  // that reference.
  SLGReportViewRow arraying{.prototypeType = SLGReportRow::arraying, .isPvp = isPvp, .reportId = round.reportId};
  double leftPower = 0, rightPower = 0;
  arraying.leftData.player = fight.attacker.player;
  arraying.leftData.formation = GetFormation(fight.attacker, leftPower);
  arraying.rightData.player = fight.defender.player;
  arraying.rightData.formation = GetFormation(fight.defender, rightPower);

  SLGReportViewRow& title = AddRow(rows, SLGReportRow::powerTitle, tr("loc_mail_report_battle_overview"));
  title.isShow = true;
  title.leftData.player = fight.attacker.player;
  title.leftData.roundForm = round.attacker;
  title.leftData.text1 = PowerText(leftPower);
  title.rightData.player = fight.defender.player;
  title.rightData.roundForm = round.defender;
  title.rightData.text1 = PowerText(rightPower);
  rows.push_back(std::move(arraying));

  // Equipment and skins are compared only between players; other battles end with the formations.
  if (!isPvp) return;
  AddRow(rows, SLGReportRow::title, tr("loc_hero_equipment_tips_quality_pt"));
  AddHeroPairs(rows, SLGReportRow::equip, fight);
  AddRow(rows, SLGReportRow::title, tr("loc_hero_skin"));
  AddHeroPairs(rows, SLGReportRow::skin, fight);
}

void AddCaptions(Rows& rows, int prototypeType, const char* first, const char* second) {
  SLGReportViewRow& row = AddRow(rows, prototypeType);
  for (SLGReportSide* side : {&row.leftData, &row.rightData}) {
    side->text1 = tr(first);
    side->text2 = tr(second);
  }
}

void GetSLGMailViewDataOneSoldier(Rows& rows, const Fight& fight, const SLGBattleRound& round) {
  SLGReportViewRow& bonus = AddRow(rows, SLGReportRow::addition);
  bonus.leftData.roundForm = round.attacker;
  bonus.rightData.roundForm = round.defender;
  // Each maximum is taken over both sides, so that they share one scale: bonuses of 12 and 20 give
  // 20 for the row.
  bonus.maxHp = std::max(round.attacker.heroHpUp, round.defender.heroHpUp);
  bonus.maxAtk = std::max(round.attacker.heroAtkUp, round.defender.heroAtkUp);

  // Adds up one field over the same four areas that get rows below, so the totals agree with the
  // rows. Missing areas add nothing: counts of 10, 20 and 30 give 60.
  const auto sum = [](const SLGBattleSide& side, double SLGRoundTroop::* value) {
    double total = 0;
    for (int i = 0; i < kAreas; ++i) {
      if (const SLGRoundTroop* troop = GetEntry(side.armies, i)) total += troop->*value;
    }
    return total;
  };
  SLGReportViewRow& title = AddRow(rows, SLGReportRow::powerTitle, tr("loc_rank_army_expedition"));
  title.leftData.text1 = PowerText(sum(round.attacker, &SLGRoundTroop::power));
  title.rightData.text1 = PowerText(sum(round.defender, &SLGRoundTroop::power));

  AddCaptions(rows, SLGReportRow::countCaptions, "loc_rank_army_expedition", "loc_mail_report_team_army_num");
  for (int i = 0; i < kAreas; ++i) {
    SLGReportViewRow& area = AddRow(rows, SLGReportRow::armyCount, tr("loc_mail_report_area_num", {i + 1}));
    fight.attacker.ShowArmy(i, area.leftData);
    fight.defender.ShowArmy(i, area.rightData);
  }
  SLGReportViewRow& total = AddRow(rows, SLGReportRow::total, tr("loc_task_content_type_task_2"));
  total.leftData.num = sum(round.attacker, &SLGRoundTroop::count);
  total.rightData.num = sum(round.defender, &SLGRoundTroop::count);

  SLGReportViewRow& buildings = AddRow(rows, SLGReportRow::powerTitle, tr("loc_mail_report_desc_build"));
  buildings.leftData.text1 = PowerText(fight.attacker.march->buildingPower);
  buildings.rightData.text1 = PowerText(fight.defender.march->buildingPower);
}

// The round must have an elite on this side; the callers check that. The troop's strength comes
// from the march (100 that fought less 30 lost gives 70), while the row's numbers are those of the
// round.
void ShowElite(const Fighter& fighter, SLGReportSide& side) {
  const SLGReportElite elite = fighter.march->elite.value_or(SLGReportElite());
  side.soldier = fighter.GetElite(elite.fightCount - elite.lostCount, elite.maxCount);
  side.num = fighter.round.elite->count;
  side.lose = fighter.round.elite->lose;
}

void AddHeroOutput(Rows& rows, const Fight& fight, const std::string& skin, double SLGRoundHero::* value) {
  // The highest value on either side goes into every row, so that all can be drawn to one scale:
  // with 400, 900 and 600, each row carries 900. It stays 0 if no hero has any.
  double most = 0;
  for (const auto* heroes : {&fight.attacker.round.heroes, &fight.defender.round.heroes}) {
    for (const SLGRoundHero& hero : *heroes) most = std::max(most, hero.*value);
  }
  // Unlike the hero pairs, these rows aren't limited to five places; the longer list decides.
  const auto count = std::max(std::ssize(fight.attacker.round.heroes), std::ssize(fight.defender.round.heroes));
  for (int i = 0; i < count; ++i) {
    SLGReportViewRow& row = AddRow(rows, SLGReportRow::heroOutput);
    fight.attacker.ShowHero(i, row.leftData);
    fight.defender.ShowHero(i, row.rightData);
    row.skin = skin;
    row.fragment = most;
  }
}

void GetSLGMailViewDataOneBattle(Rows& rows, const Fight& fight) {
  const auto addTitle = [&](const char* key, bool isShow) {
    AddRow(rows, SLGReportRow::title, tr(key)).isShow = isShow;
    AddCaptions(rows, SLGReportRow::lossCaptions, "loc_mail_report_army_dead", "loc_mail_report_army_remaining");
  };
  addTitle("loc_rank_army_expedition", true);
  for (int i = 0; i < kAreas; ++i) {
    SLGReportViewRow& area = AddRow(rows, SLGReportRow::armyLoss, tr("loc_mail_report_area_num", {i + 1}));
    fight.attacker.ShowArmy(i, area.leftData);
    fight.defender.ShowArmy(i, area.rightData);
  }
  addTitle("loc_elite_army", false);
  SLGReportViewRow& elites = AddRow(rows, SLGReportRow::armyLoss);
  if (const auto& elite = fight.attacker.round.elite; elite && elite->bid > 0) {
    ShowElite(fight.attacker, elites.leftData);
  }
  if (const auto& elite = fight.defender.round.elite; elite && elite->count != 0) {
    ShowElite(fight.defender, elites.rightData);
  }
  AddRow(rows, SLGReportRow::title, tr("loc_mail_report_dps"));
  // The same heroes are listed twice, first by the damage they dealt and then by what they took,
  // each list with its own maximum.
  AddHeroOutput(rows, fight, "blue", &SLGRoundHero::damage);
  AddRow(rows, SLGReportRow::title, tr("loc_hero_type_def"));
  AddHeroOutput(rows, fight, "red", &SLGRoundHero::hurt);
}

}  // namespace

std::optional<SLGMailItemPrototype> GetSLGMailItemPrototype(int prototype) {
  // The order must follow the numbers of SLGReportRow, as kind 1 is entry 0 and kind 13,
  // heroOutput, is entry 12. The assertion below notices a missing entry, but not two that are
  // swapped.
  static constexpr SLGMailItemPrototype kPrototypes[] = {
      {28, "slg_mail_battle_report_res_tag.ani"},        {25, "slg_mail_battle_report_res_title2.ani"},
      {200, "slg_mail_battle_report_res_arraying.ani"},  {36, "slg_mail_battle_report_res_equip1.ani"},
      {36, "slg_mail_battle_report_res_skin1.ani"},      {46, "slg_mail_battle_report_res_addition.ani"},
      {14, "slg_mail_battle_report_res_name2.ani"},      {14, "slg_mail_battle_report_res_name3.ani"},
      {36, "slg_mail_battle_report_res_army2.ani"},      {25, "slg_mail_battle_report_res_title1.ani"},
      {14, "slg_mail_battle_report_res_name1.ani"},      {36, "slg_mail_battle_report_res_army1.ani"},
      {36, "slg_mail_battle_report_res_hero1.ani"},      {82, "slg_mail_battle_report_res_pvp1.ani"},
      {48, "slg_mail_battle_report_res_queue_list.ani"}, {110, "slg_mail_battle_report_res_rotate_list.ani"},
      {45, "slg_mail_battle_report_res_reward.ani"},     {18, "slg_mail_battle_report_res_brawn.ani"},
      {82, "slg_mail_battle_report_res_pve1.ani"},       {25, "slg_mail_battle_report_res_hurt1.ani"}};
  static_assert(std::size(kPrototypes) == SLGReportRow::last);
  if (prototype < 1 || prototype > SLGReportRow::last) return {};
  return kPrototypes[prototype - 1];
}

SLGMailNpcData GetSLGMailNpcData(const SLGReportEntry& entry) {
  // Without a monster the level stays 0 and the icon empty. The column with the picture depends on
  // the page type.
  const Ref<ConfigRow> monster = GetSLGMailNpcCfgById(entry).cfg;
  if (!monster) return {};
  return {.level = monster->int32Value("level"),  // which the names of all of them take
          .npcIcon = monster->strValue(entry.pageType == "monster" ? "ui_model" : "icon")};
}

std::vector<std::string> GetSLGMailTagNames(const SLGReportEntry& entry) {
  // The order must match the captions in GetSLGMailViewDataOne, because the window picks a name by
  // the tab's position: the second tab is "army" between players and "record" otherwise.
  if (entry.pageType == "pvp") return {"hero", "army", "record"};
  return {"hero", "record"};
}

bool GetSLGMailViewRound(const SLGReportEntry& entry) {
  constexpr std::size_t kOneEach = 2;
  // One round is enough for an overview. Without rounds it takes more than one march for each
  // side: two marches give the single page, three the overview.
  return entry.report && (!entry.report->round.empty() || entry.report->march.size() > kOneEach);
}

std::vector<SLGReportViewRow> GetSLGMailViewData(const SLGReportEntry& entry) {
  Rows rows;
  if (!entry.report) return rows;
  const int winState = GetSLGMailPvpWinState(entry.report).winState;
  const bool hasRounds = !entry.report->round.empty();
  // The first round stands for the whole battle in the header, if there is one.
  AddHeader(rows, entry, hasRounds ? &entry.report->round.front() : nullptr,
            winState == SLGWinState::attackWon || winState == SLGWinState::defenceWon);
  // Taken now, while the header is known to be the first row, and held as a Ref of its own, so
  // that growing the list can't disturb it.
  const Ref<PlayerSimpleRecord> attacker = rows.front().leftData.player;
  AddEnergy(rows, entry);
  AddReward(rows, entry);
  GetSLGMailViewState20(entry, rows, nullptr);
  AddMarches(rows, entry, attacker);
  AddRounds(rows, entry);
  return rows;
}

std::vector<SLGReportViewRow> GetSLGMailViewDataOne(const SLGReportEntry& entry, int round,
                                                    const std::string& tagName) {
  Rows rows;
  if (!entry.report) return rows;
  const SLGBattleReport& report = *entry.report;
  // A round of 0 or past the end gives null. The page then stops after the header and energy, and
  // the report's overall winner decides `isWin`.
  const SLGBattleRound* fought = round > 0 ? GetEntry(report.round, round - 1) : nullptr;
  AddHeader(rows, entry, fought,
            fought ? fought->winner == fought->attacker.marchId : report.winnerId == report.attackerCaptainId);
  rows.front().isBack = GetSLGMailViewRound(entry);
  AddEnergy(rows, entry);
  // With several rounds the reward isn't repeated on their pages; the overview shows it.
  if (report.round.size() == 1) AddReward(rows, entry);
  if (!fought) return rows;

  const bool isPvp = entry.pageType == "pvp";
  SLGReportViewRow& tabs = AddRow(rows, SLGReportRow::tabs);
  tabs.roundNum = round;
  tabs.tagStr = {tr("loc_bag_lable_commander"), tr("loc_mail_report_battle_count")};
  // Put between the two others, to keep the captions in step with GetSLGMailTagNames.
  if (isPvp) tabs.tagStr.insert(tabs.tagStr.begin() + 1, tr("loc_rank_army_expedition"));
  GetSLGMailViewState20(entry, rows, fought);
  const Fight fight(report, *fought);
  // A name other than these three adds nothing below the tabs.
  if (tagName == "hero") GetSLGMailViewDataOneHero(rows, fight, *fought, isPvp);
  if (tagName == "army") GetSLGMailViewDataOneSoldier(rows, fight, *fought);
  if (tagName == "record") GetSLGMailViewDataOneBattle(rows, fight);
  return rows;
}
