// The maze itself: its board, the player's energies, and the ways to its log, ranking and rewards.
#include <algorithm>
#include <array>

#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/safe_area.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/corps/data_corps.h"
#include "game/guide/scenes.h"
#include "game/maze/data_maze.h"
#include "game/maze/maze_messages.h"
#include "game/maze/windows/maze_board.h"
#include "game/maze/windows/window_1091_maze_tip.h"
#include "game/maze/windows/window_1092_maze_log.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/wrapping_sum.h"

namespace {

// The player's energies come back one by one up to a cap. Periods (in minutes) and caps are rows of ct_battle_config.
struct Energy {
  // Pointers to members, so that one piece of code serves both energies: the units held, and the
  // time in seconds from which the next unit counts.
  std::int64_t MazeMemberRecord::*held, MazeMemberRecord::*since;
  int period, cap;
  const char *button, *text, *fullText;  // its number stands beside the button that sells more
};
constexpr Energy kEnergies[] = {
    {&MazeMemberRecord::attackValue, &MazeMemberRecord::attackCd, BattleCfg::kMazeAttackMinutes,
     BattleCfg::kMazeAttacks, "detonator", "loc_maze_atk_power", "loc_maze_atk_power_max"},
    {&MazeMemberRecord::moveValue, &MazeMemberRecord::moveLastCd, BattleCfg::kMazeMoveMinutes, BattleCfg::kMazeMoves,
     "shovel", "loc_maze_act_power", "loc_maze_act_power_max"}};

// Turns minutes into seconds, and cuts off fractions only after multiplying: 2.5 minutes make 150
// seconds, not 120.
std::int64_t GetPeriod(const Energy& energy) {
  return static_cast<std::int64_t>(60 * GetBattelCfgNumberById(energy.period));
}

// Shows the maze window and sends the player's actions to the server. OnDoEvent redraws it from
// gDataMaze when the data has changed; CountDown runs every frame for the timers and energies in
// between. A tap on a cell comes from board_, passes the checks in TapSlab or TapObstacle, and in
// most cases opens a tip window whose callback sends the request. The cost is shown only when the
// answer arrives. InitUI has to run first, since it installs the board that OnOpenWindow opens.
class WindowMazeMain : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    SetNeedMask(true);
    LoadLayout("reichtreasure_ui.ani");
    board_.Install(
        *this, PartAt(root, "map_anim"), [this](const Ref<Node>& button, const Ref<ConfigRow>& cell, bool isSlab) {
          // Its strength is known again when the server has answered.
          if (IsUnderWay(MazeOperateCellRequest{.dataId = cell->intValue("id")})) return;
          isSlab ? TapSlab(button, cell) : TapObstacle(button, cell);
        });

    // In the audit version, rewards, ranking, log and the way back are off, and the two buttons
    // that sell energy are on. Click checks the flag again for the way back and the energy
    // buttons.
    const bool isAudit = DataLibrary.GetIsAuditVersion();
    SetButtonText(ButtonAt(root, "fanhui"), "");
    PartAt(root, "cost_anim")->setVisible(false);
    for (const auto& [type, text] : {std::pair("jiangli", "loc_maze_reward"), std::pair("ranking", "loc_maze_rank"),
                                     std::pair("log", "loc_maze_log")}) {
      const Ref<Node> button = ButtonAt(root, type);
      SetButtonText(button, tr(text));
      GetButtonMark(button)->setVisible(false);
      ShowButton(button, !isAudit);
    }
    GetButtonFace(ButtonAt(root, "fanhui"))->At("arrow_anim")->setVisible(!isAudit);
    // They lie over the energies, which always show.
    for (const char* type : {"detonator", "shovel"}) ButtonAt(root, type)->setVisible(isAudit);
    root->OnClick([this](const Ref<Node>& button) { Click(button); });
    callbackOnUpdate = [this](double) { CountDown(); };

    root->At("mask")->setContentSize(GetScreenSize());
    PlaceInSafeArea(root->At("left_top"), {0, 1});
    PlaceInSafeArea(root->At("left_bottom"), {0, 0});
    PlaceInSafeArea(root->At("right_center"), {1, 0.5});
    PlaceInSafeArea(root->At("right_bottom"), {1, 0});
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Before UpdateUI, whose paint then binds the cells afresh at the board's home position.
    board_.Open();
    SoundManager.PlaySoundEffect(ENUM_SOUND_INDEX::sound_maze_bg);
    UpdateUI();
    ShowFirstOpenMazeGuide1();
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_maze_update_ui: UpdateUI(); break;
      case EVENT_TYPE::e_event_type_maze_push_update:
        UpdateUI();
        // After the repaint, which would otherwise reset the animations that this starts and hide
        // what is dying.
        board_.PlayChanges();
        break;
      case EVENT_TYPE::e_event_type_maze_reset_ui:
        // The board forgets its cells only once the new layer's data has been answered, so until
        // then repaints can still use the old ones.
        RequestMazeData(WhileOpen([this] {
          board_.Forget();
          UpdateUI();
        }));
        break;
      default: break;
    }
    WindowBase::OnDoEvent(event);
    return true;
  }

  void OnClose() override { PlayCityBgMusic(); }

 private:
  // ---- What it shows ----

  void UpdateUI() {
    constexpr int kSlots = 3;
    constexpr double kInfoGap = 40;
    for (int slot = 1; slot <= kSlots; ++slot) {
      const Ref<Node> button = ButtonAt(root, "icon", slot), node = GetButtonFace(button);
      // Slots count from 1, the list from 0. With two items held, slot 3 gets kind 0, and its
      // button is hidden if the table has no such row.
      const bool isHeld = slot <= std::ssize(gDataMaze.itemId);
      const int kind = isHeld ? gDataMaze.itemId[slot - 1] : 0;
      const auto item = GetMazeCellTypeCfgById(kind);
      ShowButton(button, static_cast<bool>(item));
      if (!item) continue;
      node->At("name_label")->setString(tr(item->strValue("name")));
      node->setSkin(item->strValue("item_skin"));
      node->setTag(kind);
    }
    GetButtonMark(ButtonAt(root, "jiangli"))->setVisible(MazeUpdateTaskRed());
    const Ref<Node> layer = GetButtonLabel(ButtonAt(root, "fanhui"));
    layer->setString(tr("loc_maze_layer", {gDataMaze.levelId}));
    AdjustNodePos(layer, ButtonAt(root, "xinxi"), kInfoGap);
    UpdateMapUI();
    UpdateValueStr();
    if (const Ref<Node> cost = PartAt(root, "cost_anim"); !cost->IsPlaying()) cost->setVisible(false);
  }

  void UpdateMapUI() {
    const MazePhase phase = IsMazePass();
    root->At("right_bottom")->setVisible(phase.state != MazePhase::kSettling);
    // A 0 lies far in the past for CountDown, which then leaves pass_label alone; so the text set
    // below for a cleared maze isn't overwritten.
    endTime_ = phase.state == MazePhase::kSettling ? phase.endTime : 0;
    root->setSkin(phase.state == MazePhase::kInPlay ? "ordinary" : "pass");
    if (phase.state == MazePhase::kCleared) {
      PartAt(root, "pass_label")
          ->setString(tr("loc_maze_complete", {timeutils::FormatTimePeriod2(gDataMaze.passTime)}));
    }
    board_.Paint();
  }

  void UpdateValueStr() {
    const MazeMemberRecord& member = gDataMaze.mineData;
    for (std::size_t i = 0; i < std::size(kEnergies); ++i) {
      const Energy& energy = kEnergies[i];
      const std::int64_t held = member.*energy.held, cap = GetCap(energy);
      // An energy that is full has no due time, and CountDown passes it over. Otherwise the next
      // unit is due one period after the last: since 1000 with a period of 300 gives 1300. Its
      // text is left to CountDown, which writes it with the time remaining.
      dueTimes_[i].reset();
      if (held >= cap) {
        GetNumber(energy)->setString(tr(energy.fullText, {held, cap}));
      } else {
        dueTimes_[i] = WrappingSum(member.*energy.since, GetPeriod(energy));
      }
    }
  }

  Ref<Node> GetNumber(const Energy& energy) const {
    const Ref<Node> button = ButtonAt(root, energy.button);
    return button->buttonLabel().empty() ? GetButtonFace(button)->At("number_label") : GetButtonLabel(button);
  }

  static std::int64_t GetCap(const Energy& energy) {
    return static_cast<std::int64_t>(GetBattelCfgNumberById(energy.cap));
  }

  // Called every frame. Energy gained while away is added one unit per frame.
  void CountDown() {
    const double now = ExactServerSeconds();
    const auto left = [now](std::int64_t time) { return ToWholeSeconds(static_cast<double>(time) - now); };
    if (left(endTime_) > 0) {
      PartAt(root, "pass_label")->setString(tr("loc_maze_settlement", {timeutils::FormatTimePeriod2(left(endTime_))}));
    }
    // Changes the shared data itself, without asking the server, so TapObstacle counts the
    // regained units at once.
    MazeMemberRecord& member = gDataMaze.mineData;
    bool isRegained = false;
    for (std::size_t i = 0; i < std::size(kEnergies); ++i) {
      const Energy& energy = kEnergies[i];
      if (!dueTimes_[i]) continue;
      const std::int64_t seconds = left(*dueTimes_[i]);
      if (seconds > 0) {
        GetNumber(energy)->setString(
            tr(energy.text, {member.*energy.held, GetCap(energy), timeutils::FormatTimePeriod2(seconds), 1}));
      } else {
        // Say 3 of 5 units are held, since is 1000, the period 300 and the time 1700. The unit due
        // at 1300 makes 4 held and since 1300; in the next frame the one due at 1600 makes 5, and
        // the energy is full.
        ++(member.*energy.held);
        // Moved by one period and not to the present time, so that the time already passed counts
        // towards the next unit.
        member.*energy.since = WrappingSum(member.*energy.since, GetPeriod(energy));
        isRegained = true;
      }
    }
    // Works out the new due times. With the old ones left, a unit would be added in every frame.
    if (isRegained) UpdateValueStr();
  }

  // ---- Buttons ----

  void Click(const Ref<Node>& button) {
    const bool isAudit = DataLibrary.GetIsAuditVersion();
    const std::string& type = button->buttonType();
    if (type == "fanhui" && !isAudit) GoBack();
    if (type == "xinxi") OpenWindow(RuleTextParam{.title = tr("loc_intro"), .content = tr("loc_maze_intro")});
    if (type == "icon") {
      OpenWindow(MazeTipParam{.parent = button, .cfg = GetMazeCellTypeCfgById(GetButtonFace(button)->getTag())});
    }
    if (type == "log") {
      RequestMazeLog(WhileOpen([](const MazeLogReply& reply) { OpenWindow(MazeLogParam{reply.logs, reply.stats}); }));
    }
    if (type == "ranking") RequestMazeRank(true, WhileOpen([] { OpenWindow(kMazeRankWindow); }));
    if (type == "jiangli") OpenWindow(kMazeTasksWindow);
    if (type == "detonator" && isAudit) OpenBuyEnergyWindow(RecoverTimeType::maze_detonator_energy - 1);
    if (type == "shovel" && isAudit) OpenBuyEnergyWindow(RecoverTimeType::maze_shovel_energy - 1);
  }

  // ---- Cells ----

  void TapSlab(const Ref<Node>& button, const Ref<ConfigRow>& cell) {
    const std::int64_t id = cell->intValue("id");
    const std::string skin = GetMazeCellUnlockSkin(id);
    // Only a green slab can be opened. Other skins get the warning, and red also the sound of
    // failure.
    if (skin != "green") {
      if (skin == "red") SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_DROP_BUILD_FAIL);
      WarnKey("loc_maze_position_locked_tips");
      return;
    }
    // All slabs take their name and cost from the row of block1, whatever lies under them.
    const auto slab = GetMazeCellTypeCfgById(MazeCellType::block1);
    if (!slab) return;
    OpenWindow(MazeTipParam{
        .parent = button,
        .tipState = MazeTipParam::kSlab,
        .cfg = slab,
        .cellCfg = cell,
        .callBack = [id, slab, show = ShowCostLater()](int) {
          RequestOpenCell(id, [slab, show] {
            GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_maze_remove_succ_tips", {tr(slab->strValue("name"))}));
            show("loc_maze_act_cost_tips", slab->intValue("cost_hp"));
          });
        }});
  }

  void TapObstacle(const Ref<Node>& button, const Ref<ConfigRow>& cell) {
    const std::int64_t id = cell->intValue("id");
    const int kind = cell->int32Value("npc_id");
    const auto state = GetMazeCellDataById(id);
    if (!state || kind == MazeCellType::enter) return;
    if (kind == MazeCellType::exit) {
      const auto& boss = board_.GetBoss();
      // The exit takes no amount and no tip window; it needs a boss who is uncovered and has no
      // strength left.
      if (boss && boss->cellRemainHp <= 0) return RequestOperateCell(id);
      return WarnKey("loc_maze_kill_boss_tips");
    }
    const auto row = GetMazeCellTypeCfgById(kind);
    if (!row || state->clear) return;  // beaten a moment ago
    // What may be spent at once is the smaller of the cell's strength and the energy held: a
    // monster with 50 and 12 attacks held gives 12, one with 5 left gives 5. For kinds other than
    // rocks and monsters, the strength alone is the limit.
    std::int64_t most = state->cellRemainHp;
    if (kind == MazeCellType::rock) most = std::min(most, gDataMaze.mineData.moveValue);
    if (kind >= MazeCellType::monster1 && kind <= MazeCellType::monster3) {
      most = std::min(most, gDataMaze.mineData.attackValue);
    }
    const char* text =
        row->intValue("cost_type") == kAttackEnergy ? "loc_maze_atk_cost_tips" : "loc_maze_act_cost_tips";
    // This range needs the ids of the three item kinds to stay adjacent, as the monsters' check
    // above needs theirs.
    const bool isItem = kind >= MazeCellType::shovel && kind <= MazeCellType::map;
    if (isItem && row->intValue("cost_type") == 0) text = nullptr;  // it is free
    OpenWindow(MazeTipParam{
        .parent = button,
        .tipState = MazeTipParam::kOpenCell,
        .cfg = row,
        .cellCfg = cell,
        .maxHp = most,
        .callBack = [id, text, show = ShowCostLater()](int count) {
          RequestOperateCell(id, count, [=] {
            if (text) show(text, count);
          });
        }});
  }

  // Beside the energies, until it has played.
  std::function<void(const char* text, std::int64_t cost)> ShowCostLater() {
    // The answer may come after the window has closed, and the callback uses this window, hence
    // WhileOpen.
    return WhileOpen([this](const char* text, std::int64_t cost) {
      const Ref<Node> label = PartAt(root, "cost_anim");
      label->setVisible(true);
      label->At("number_label")->setString(tr(text, {cost}));
      label->playAnimation("Animation");
    });
  }

  MazeBoard board_;
  std::int64_t endTime_ = 0;                                                // of the settling, in seconds; 0: in play
  // In the order of kEnergies; empty while that energy is full.
  std::array<std::optional<std::int64_t>, std::size(kEnergies)> dueTimes_;  // of the next units, in seconds
};

const RegisterWindow<WindowMazeMain> kMazeMain(kMazeWindow);

}  // namespace
