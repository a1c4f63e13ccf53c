/*
 * Shows the report of one battle in two tabs: the log, round by round, and a comparison of the
 * bonuses of both sides' leaders. OnOpenWindow stores the report and its details, and UpdateView
 * draws the chosen tab from them. The log is flattened into log_, one entry per list row, and
 * rebuilt in full whenever a round is opened or closed; lines of closed rounds stay in it with
 * height 0. LogActors turns the troop ids of the rounds into names and sides while the rows are
 * being built.
 */
#include "game/slg/windows/fronts/window_641_slg_king_war_report.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <set>

#include "game/common/controls/list.h"
#include "game/common/controls/tabs.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/corps/alliance_records.h"
#include "game/heroes/hero_attributes.h"
#include "game/player/player_records.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

// They double as the numbers of the tab buttons and as the tabIndex that callers pass in.
constexpr int kLog = 1, kBonuses = 2;
constexpr auto kLogFile = "event_building_fortrees_popup_muster_details_log.ani";

std::string Thousands(double number) { return GlobleFunc.FormatThousand(number); }
// A total of 900 with 250 lost reads "900(-250)"; the loss isn't taken off the first number.
std::string Loss(double total, double lost) { return Thousands(total) + "(-" + Thousands(lost) + ")"; }

// The troops in the log, by the IDs that its rounds use.
class LogActors {
 public:
  // Null players and alliances are left out, so what the maps hold can be used without a check.
  // Troops are kept by address: the profile must outlive this object and stay unchanged.
  LogActors(const SLGLogProfile& profile, bool ownSide) : ownSide_(ownSide) {
    for (const auto& player : profile.player) {
      if (player) players_[player->playerId] = player;
    }
    for (const auto& alliance : profile.alliance) {
      if (alliance) alliances_[alliance->alliId] = alliance;
    }
    for (const SLGLogTroop& troop : profile.troop) troops_[troop.troopId] = &troop;
  }

  // A troop that the log doesn't describe has no owner and counts as an enemy.
  bool IsFriend(std::int64_t troopId) const {
    const auto troop = troops_.find(troopId);
    return troop != troops_.end() && troop->second->atkSide == ownSide_;
  }
  std::string GetPlayer(std::int64_t troopId) const {
    const auto player = FindPlayer(troopId);
    return player ? player->name : "";
  }
  std::string GetCommander(std::int64_t troopId) const {
    const auto troop = troops_.find(troopId);
    if (troop == troops_.end() || troop->second->hero.empty()) return "";
    return Local::GetCommanderName(troop->second->hero.front().modelId);
  }
  // Alliance, player and commander, as the log's sentences name a troop.
  std::vector<TextArg> Describe(std::int64_t troopId) const {
    // Always three arguments, blank where something is unknown, so that whatever follows them
    // keeps its place in the sentence.
    const auto player = FindPlayer(troopId);
    const auto alliance = alliances_.find(player ? player->alliId : 0);
    return {alliance == alliances_.end() ? "" : alliance->second->name, GetPlayer(troopId), GetCommander(troopId)};
  }

 private:
  Ref<PlayerSimpleRecord> FindPlayer(std::int64_t troopId) const {
    const auto troop = troops_.find(troopId);
    // Unknown troops are looked up as player 0; callers have to expect null.
    return FindRecord(players_, troop == troops_.end() ? 0 : troop->second->playerId);
  }

  bool ownSide_;
  std::map<std::int64_t, Ref<PlayerSimpleRecord>> players_;
  std::map<std::int64_t, Ref<AllianceSimpleRecord>> alliances_;
  std::map<std::int64_t, const SLGLogTroop*> troops_;
};

// One row of the flat log. Hidden rows keep their place, so the list's index is the index in log_.
// Only the head of a round sets tick.
struct LogRow {
  std::string animation;
  int height = 0;  // 0: hidden
  std::vector<std::string> texts;
  int tick = 0;  // the round that its button opens
};

class WindowSLGKingWarReport : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("event_building_fortrees_popup_muster_details.ani");
    // The ruler is a hidden row from the same file, in the same animation as the lines, so that
    // text takes the same height in it as on screen.
    ruler_ = Node::createNodeFromFile(kLogFile);
    ruler_->setVisible(false);
    ruler_->playAnimation("log2", 0, true);
    root->addChild(ruler_);
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      // After closing, the test below still runs and returns, as the type isn't "tag".
      const int tab = GetButtonNumber(*button);
      if (button->buttonType() != "tag" || tab == tabIndex || (tab != kLog && tab != kBonuses)) return;
      tabIndex = tab;
      UpdateView();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<SLGKingWarReportParam>(param);
    // Checked before anything is stored, because the drawing code uses both without asking.
    if (!opened->reportDetails || !opened->report) return GoBack();
    tabIndex = opened->tabIndex == kBonuses ? kBonuses : kLog;
    details_ = opened->reportDetails;
    report_ = opened->report;
    // Rounds are remembered by tick, which would open the same ones in the next report.
    openRounds_.clear();
    UpdateView();
  }

 private:
  void UpdateView() {
    ShowTabs(root, "tag", {tr("loc_seasons_battle_log"), tr("loc_hero_waken_addition")}, tabIndex);
    root->At("title/title_label")
        ->setString(tr(tabIndex == kLog ? "loc_seasons_battle_log" : "loc_hero_waken_addition"));
    root->setSkin(tabIndex == kLog ? "log" : "increase");
    tabIndex == kLog ? UpdateLogView() : UpdateBuffView();
  }

  // ---- The log ----

  void UpdateLogView() {
    PrepareLogData();
    // The list is built once. Its callbacks read log_ through this window, so new rows only need a
    // refresh.
    if (list_) return list_->refresh();
    // A row's kind is its height, which is why .height hands its argument back; so each line can
    // be as tall as its text.
    list_ = CreateList(
        root->At("slider_log"),
        {.count = [this] { return Count(log_); },
         .file = kLogFile,
         .height = [](int height) { return height; },
         .kind = [this](int index) { return GetRow(index).height; },
         .show = [this](int index, const Ref<Node>& node) { ShowRow(GetRow(index), node); },
         .click =
             [this](int index, const Ref<Node>& button) {
               if (button->buttonType() == "chakan") ToggleRound(GetRow(index).tick);
             }});
    list_->refresh();
  }

  const LogRow& GetRow(int index) const { return log_[index]; }

  static void ShowRow(const LogRow& row, const Ref<Node>& node) {
    constexpr int kLabels = 5;
    node->setVisible(row.height > 0);
    node->playLoop(row.animation);
    // All five labels are written, the spare ones blank, so nothing is left over from a row that
    // the node showed before.
    for (int i = 0; i < kLabels; ++i) {
      node->At("label" + ToText(i + 1))->setString(i < std::ssize(row.texts) ? row.texts[i] : "");
    }
  }

  void ToggleRound(int tick) {
    // erase returns 0 when the round wasn't open, and only then is it added.
    if (!openRounds_.erase(tick)) openRounds_.insert(tick);
    UpdateLogView();
  }

  void PrepareLogData() {
    log_ = {{"log1", 17, {tr("loc_activity_slg_king_war_battle_log_title")}}};
    // This points into details_ and is needed only during the rebuild, as the rows copy their
    // texts.
    const LogActors actors(details_->profile, report_->selfAtkSide);
    AddSide(actors, true);
    AddSide(actors, false);
    for (const SLGLogRound& round : details_->round) AddRound(actors, round);
  }

  void AddSide(const LogActors& actors, bool isFriend) {
    log_.push_back(
        {isFriend ? "log3a" : "log3b",
         19,
         {tr(isFriend ? "loc_activity_slg_king_war_battle_log_alias" : "loc_activity_slg_king_war_battle_log_enemy"),
          tr("loc_hp_no_pic"), tr("loc_slg_monster_report_3"), tr("loc_slg_monster_report_4"),
          tr("loc_slg_monster_report_5")}});
    // With 1000 hit points at first and 300 lost, the last column shows 700.
    for (const SLGLogTroop& troop : details_->profile.troop) {
      if (actors.IsFriend(troop.troopId) != isFriend) continue;
      log_.push_back({"log3c",
                      22,
                      {actors.GetPlayer(troop.troopId), Thousands(troop.initHp), Thousands(troop.hurtHp),
                       Thousands(troop.lostHp), Thousands(troop.initHp - troop.lostHp)}});
    }
    log_.push_back({"log3d", 12});
  }

  // Head, troops and foot of a round always show; its lines are added in any case and differ only
  // in height. The head carries the tick that its button hands to ToggleRound.
  void AddRound(const LogActors& actors, const SLGLogRound& round) {
    log_.push_back(
        {"log4a",
         19,
         {tr("loc_activity_slg_king_war_battle_log_round", {round.tick}), tr("loc_slg_monster_report_2"),
          tr("loc_slg_hp"), tr("loc_slg_sheild")},
         round.tick});
    for (const SLGLogRoundTroop& troop : round.troop) {
      log_.push_back({actors.IsFriend(troop.troopId) ? "log4b" : "log4c",
                      22,
                      {actors.GetPlayer(troop.troopId), actors.GetCommander(troop.troopId),
                       Loss(troop.initHp, troop.lostHp), Loss(troop.initDef, troop.lostDef)}});
    }
    log_.push_back({"log4d", 12});
    const bool isOpen = openRounds_.contains(round.tick);
    for (const SLGLogAttack& attack : round.event) {
      AddLine(DescribeAttack(actors, attack), isOpen);
      for (const SLGLogTarget& target : attack.target) AddLine(DescribeDamage(actors, target), isOpen);
    }
  }

  static std::string DescribeAttack(const LogActors& actors, const SLGLogAttack& attack) {
    const std::string side = actors.IsFriend(attack.atkTroopId) ? "blue" : "red";
    std::vector<TextArg> args = actors.Describe(attack.atkTroopId);
    // Striking back names the striker alone, with three arguments. An attack takes six: the
    // attacker's and those of its first target, or blanks without one. Further targets show up in
    // their damage lines.
    if (attack.strike) return tr("loc_activity_slg_king_war_battle_log_" + side + "_fightback", args);
    const auto target = actors.Describe(attack.target.empty() ? 0 : attack.target.front().defTroopId);
    args.insert(args.end(), target.begin(), target.end());
    return tr("loc_activity_slg_king_war_battle_log_" + side + "_atk", args);
  }

  static std::string DescribeDamage(const LogActors& actors, const SLGLogTarget& target) {
    const std::string side = actors.IsFriend(target.defTroopId) ? "blue" : "red";
    std::vector<TextArg> args = actors.Describe(target.defTroopId);
    // Losses show without a sign: -250 and 250 read the same.
    args.emplace_back(Thousands(std::abs(target.hpLost)));
    args.emplace_back(Thousands(std::abs(target.defLost)));
    return tr("loc_activity_slg_king_war_battle_log_" + side + "_dmg", args);
  }

  // Only the visible lines are measured.
  void AddLine(std::string text, bool isOpen) {
    constexpr double kMargin = 10;
    int height = 0;
    if (isOpen) {
      const Ref<Node> label = ruler_->At("label1");
      // Measured after the text is set, as the height depends on it: 36 and the margin make 46.
      // Closed lines skip this and stay at 0.
      label->setString(text);
      height = static_cast<int>(label->getContentSize().height + kMargin);
    }
    log_.push_back({"log2", height, {std::move(text)}});
  }

  // ---- The bonuses of both sides' leaders ----

  const SLGFrontLeader* GetLeader(bool isFriend) const {
    // Takes the first leader of that side, or null. If our side defends, selfAtkSide is false, and
    // isFriend picks the first troop whose atk is false too. The pointer leads into report_.
    const auto leader = std::ranges::find_if(report_->troop, [&](const SLGFrontLeader& troop) {
      return (troop.atk == report_->selfAtkSide) == isFriend;
    });
    return leader == report_->troop.end() ? nullptr : &*leader;
  }

  void UpdateBuffView() {
    PrepareBuffData();
    ShowList(root->At("slider_increase"),
             {.count = [this] { return Count(bonuses_); },
              .file = "event_building_fortrees_popup_muster_details_increase.ani",
              .heights = {25},
              .show =
                  [this](int index, const Ref<Node>& node) {
                    const BonusRow& row = bonuses_[index];
                    node->playLoop(row.animation);
                    node->setSkin(row.skin);
                    node->At("name_label")->setString(row.name);
                    node->At("left_label")->setString(row.friendly);
                    node->At("right_label")->setString(row.enemy);
                  }});
  }

  void PrepareBuffData() {
    constexpr const char *kHeroes = "loc_slg_monster_assemble_info_14", *kSoldiers = "loc_slg_monster_assemble_info_15",
                         *kElite = "loc_slg_monster_assemble_info_16", *kBuildings = "loc_slg_monster_assemble_info_17";
    const auto nameOf = [](const SLGFrontLeader* leader) {
      return leader && leader->player ? leader->player->name : "";
    };
    // The first row names the leaders; a side without one stays blank.
    bonuses_ = {{"attribute", tr("loc_activity_slg_king_war_battle_log_compare"), nameOf(GetLeader(true)),
                 nameOf(GetLeader(false))}};
    AddSection("loc_hp_no_pic");
    AddBonus(kHeroes, kHeroHpAttr);
    AddBonus(kSoldiers, ENUM_BUFFER_TYPE::BUFFER_TYPE_ATTACK_HP);
    AddBonus(kElite, ENUM_BUFFER_TYPE::BUFFER_TYPE_ELITE_HP);
    AddSection("loc_hero_type_atk");
    AddBonus(kHeroes, kHeroAtkAttr);
    AddBonus(kSoldiers, ENUM_BUFFER_TYPE::BUFFER_TYPE_ATTACK);
    AddBonus(kElite, ENUM_BUFFER_TYPE::BUFFER_TYPE_ELITE_ATTACK);
    AddSection("loc_rank_def_expedition");
    AddBonus(kBuildings, ENUM_BUFFER_TYPE::BUFFER_TYPE_DEFINE_HP);
  }

  void AddSection(const char* name) { bonuses_.push_back({"name", tr(name)}); }

  void AddBonus(const char* name, int buff) {
    const auto valueOf = [buff](const SLGFrontLeader* leader) {
      // A side without a leader still gets its number in the row, as +0.00%.
      if (!leader) return 0.0;
      return FindRecord(leader->benefit, buff);
    };
    const auto write = [](double value) { return fmt::format("+{:.2f}%", value * 100); };
    // The skin compares the exact values, not the texts: 0.05001 against 0.05 reads "+5.00%" on
    // both sides and still gets "rise".
    const double own = valueOf(GetLeader(true)), enemy = valueOf(GetLeader(false));
    bonuses_.push_back(
        {"add", tr(name), write(own), write(enemy),
         own == enemy  ? "ordinary"
         : own > enemy ? "rise"
                       : "drop"});
  }

  struct BonusRow {
    std::string animation, name, friendly = {}, enemy = {}, skin = {};
  };

  int tabIndex = kLog;
  Ref<TRBMapPvpReportDetail> details_;
  Ref<SLGFrontReport> report_;
  std::set<int> openRounds_;  // whose lines show
  std::vector<LogRow> log_;
  std::vector<BonusRow> bonuses_;
  Ref<GUIScrollSlider> list_;
  Ref<Node> ruler_;  // a row that measures the lines
};

// Making this object registers the window, so it has to stay although nothing here refers to it.
const RegisterWindow<WindowSLGKingWarReport> kReport(SLGKingWarReportParam::kWindow);

}  // namespace
