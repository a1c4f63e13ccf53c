/*
 * Shows the maze's log and the members' statistics as two tabs over the data handed in at opening.
 * Opening sorts the statistics and rewrites the log entries in the window's own copy; afterwards
 * UpdateUI draws whichever tab tab_ names. The update event draws the same copy again and fetches
 * nothing new.
 */
#include "game/maze/windows/window_1092_maze_log.h"

#include <algorithm>
#include <functional>
#include <map>
#include <utility>

#include "game/common/controls/list.h"
#include "game/common/controls/tabs.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/panels/war_reports.h"
#include "game/player/config_models.h"
#include "game/player/player_records.h"
#include "host/config_table.h"

namespace {

constexpr int kLog = 1, kStats = 2;

// An entry about a cell shows its first texts and then the cell's kind, which comes last. Other entries only show their
// own text.
void NameCellKind(LogEntryRecord& log) {
  // The numbers say how many texts are kept from the front. An entry with the key
  // loc_maze_destroy_rock_log and the texts A, B and "5" becomes A, B and the name of kind 5. This
  // may run just once per entry, since a second run would read the name as a number.
  static const std::map<std::string, std::size_t> kTextsBefore = {
      {"loc_maze_pickup_log", 1},
      {"loc_maze_destroy_block_log", 2},
      {"loc_maze_destroy_rock_log", 2},
      {"loc_maze_atk_monster_log", 2}};
  // Emptying the entry first means that one with an unlisted key leaves without arguments.
  const std::vector<PlayerText> told = std::exchange(log.logArgs, {});
  const auto texts = kTextsBefore.find(log.logKey);
  if (texts == kTextsBefore.end() || told.empty()) return;
  log.logArgs = told;
  // Growing is possible too: an entry with too few texts is filled up, so the kind keeps its place
  // in the sentence.
  log.logArgs.resize(texts->second);
  const auto kind = GetMazeCellTypeCfgById(static_cast<int>(ToWholeNumber(told.back()).value_or(0)));
  // An unknown kind still adds an empty text, so the number of arguments stays the same.
  log.logArgs.push_back(kind ? tr(kind->strValue("name")) : "");
}

class WindowMazeLog : public WindowBase {
 public:
  void InitUI() override {
    InitModal("reichtreasure_popup_battle_report.ani");
    const std::pair<const char*, const char*> labels[] = {
        {"head_label1", "loc_guild_member"},
        {"head_label2", "loc_maze_act_cost"},
        {"head_label3", "loc_maze_atk_cost"},
        {"head_label4", "loc_maze_total_cost"},
        {"empty_label", "loc_recommend_label3_7"}};
    for (const auto& [label, text] : labels) root->At(label)->setString(tr(text));
    // The callbacks read param_ when they are called, so the list made here serves every later
    // opening.
    statList_ = CreateList(
        root->At("slider_count"),
        {.count = [this] { return Count(param_.stats); },
         .file = "reichtreasure_popup_battle_report_res_count.ani",
         .show = [this](int i, const Ref<Node>& row) { ShowStat(param_.stats[i], row); }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      const int tab = GetButtonNumber(*button);
      // The tab number is checked before the exchange, so other buttons can't overwrite tab_. The
      // exchange returns the former tab, so tapping the one already shown draws nothing.
      if (button->buttonType() == "tag" && (tab == kLog || tab == kStats) && std::exchange(tab_, tab) != tab) {
        UpdateUI(true);
      }
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<MazeLogParam>(param);
    tab_ = kLog;
    // Highest consumption first; equal values keep the order they came in, so 30, 50, 30 becomes
    // 50 and then the two 30s as they stood.
    std::ranges::stable_sort(param_.stats, std::greater(), &MazeStatEntry::consumeStat);
    // This works because param_ was freshly read above, so no entry has been rewritten before.
    std::ranges::for_each(param_.logs, NameCellKind);
    UpdateUI();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_maze_update_ui) UpdateUI(true);
    return true;
  }

 private:
  void UpdateUI(bool isRefresh = false) {
    const bool isLog = tab_ == kLog, isEmpty = isLog ? param_.logs.empty() : param_.stats.empty();
    ShowTabs(root, "tag", {tr("loc_maze_log"), tr("loc_maze_statistics")}, tab_);
    root->At("title/title_label")->setString(tr(isLog ? "loc_maze_log" : "loc_maze_statistics"));
    root->setSkin(isEmpty ? "empty" : isLog ? "log" : "count");
    // The statistics list holds its callbacks and needs just a refresh, while the log is grouped
    // anew from the entries on each drawing.
    if (!isLog) return statList_->refresh();
    ShowWarLog(root->At("slider_log"), "reichtreasure_popup_battle_report_res_log.ani", GroupWarLog(param_.logs, false),
               isRefresh);
  }

  static void ShowStat(const MazeStatEntry& stat, const Ref<Node>& row) {
    row->At("name_label")->setString(stat.playerInfo ? stat.playerInfo->name : "");
    row->At("move_label")->setString(ToText(stat.moveValue) + "/" + GetBattelCfgValueById(BattleCfg::kMazeMoves));
    row->At("attack_label")->setString(ToText(stat.attackValue) + "/" + GetBattelCfgValueById(BattleCfg::kMazeAttacks));
    row->At("total_label")->setString(ToText(stat.consumeStat));
  }

  MazeLogParam param_;
  int tab_ = kLog;
  Ref<GUIScrollSlider> statList_;
};

const RegisterWindow<WindowMazeLog> kMazeLog(MazeLogParam::kWindow);

}  // namespace
