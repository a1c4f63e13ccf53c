/*
 * Offers the corps' open business and the player's unused chances as keys for a single tap, and
 * does what a tapped key stands for. UpdateFastKeys builds the whole list anew from the global
 * game data and then paints it onto the buttons of the layout. ClickFastKey turns a position back
 * into an entry of that same list, so list and buttons have to change together. All reminders
 * share the last key: GetReminders collects them, the key shows their number, and a tap shows the
 * first one and builds the keys again.
 */
#include "game/hud/windows/hud/fast_keys.h"

#include <cmath>

#include "game/chat/windows/window_322_chat.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/corps_battle/windows/window_765_corps_battle_reminder.h"
#include "game/expedition/data_expedition.h"
#include "game/expedition/windows/window_489_expedition_reminder.h"
#include "game/guide/guide.h"
#include "game/gve/data_gve.h"
#include "game/maze/data_maze.h"
#include "game/maze/windows/window_777_ore_reminder.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/ui/window.h"

using namespace FUNCTION_REMINDER_TYPE;

namespace {

constexpr int kKeys = 5;  // that the layout has

const char* GetSkin(int key) {
  switch (key) {
    case HUD_FAST_KEY::Corps_Help: return "hlep";
    case HUD_FAST_KEY::Corps_RedBag: return "gift";
    case HUD_FAST_KEY::Corps_Rally: return "assemble";
    case HUD_FAST_KEY::Corps_Notice: return "notice";
    default: return "reminder";
  }
}

bool IsRunning(const RallyRecord& rally) {
  const std::int64_t now = ServerSeconds();
  // The start belongs to the rally, the end doesn't: with startAt 100 and endAt 200 it runs at 100
  // and at 199, but no longer at 200.
  return rally.state == RallyRecord::kStarted && rally.gve.startAt <= now && now < rally.gve.endAt;
}

// ---- Reminders ----

bool IsRemindedOf(int function) { return IsFuncOpen(function) && IsFuncReminderUnlock(function); }

// A limit of 0 isn't known yet.
bool IsHalfFull(double held, double most) { return most > 0 && held >= std::floor(most / 2); }

// Either attacks or moves are enough. Half is rounded down, so with a limit of 5 the reminder
// begins at 2.
bool CanEnterMaze() {
  const MazeMemberRecord& energy = gDataMaze.mineData;
  return IsHalfFull(static_cast<double>(energy.attackValue), GetBattelCfgNumberById(BattleCfg::kMazeAttacks)) ||
         IsHalfFull(static_cast<double>(energy.moveValue), GetBattelCfgNumberById(BattleCfg::kMazeMoves));
}

// The counters are those of the last reply; refreshes have come back since then.
bool HasOreTimes() {
  const OreCounter& refresh = gOreData.refresh;
  if (IsHalfFull(gOreData.gather.remain, gOreData.gather.max) || IsHalfFull(refresh.remain, refresh.max)) return true;
  // Positive once nextTime has passed, and negative while it is still ahead.
  const std::int64_t late = -MillisecondsUntil(refresh.nextTime);
  // The interval is the divisor below, so 0 has to leave here.
  if (refresh.interval <= 0 || late < 0) return false;
  // A begun interval counts as a whole refresh. With an interval of 60000 and 90000 of lateness,
  // 1.5 becomes 2; a remain of 1 grows to 3, which is half of a max of 6. The sum may exceed max,
  // which makes no difference to the comparison.
  return IsHalfFull(
      refresh.remain + std::ceil(static_cast<double>(late) / static_cast<double>(refresh.interval)), refresh.max);
}

void AddOreReminders(std::vector<HudFunctionReminder>& reminders) {
  constexpr int kStrongest = 3;  // the mine that asks for the most power
  const auto mine = TD.getTable("ct_mine").row(kStrongest);
  // Without the table row the threshold is 0, so a player without any power already counts as
  // strong.
  const bool isStrong = gPlayerData.maxPower >= (mine ? mine->intValue("max_power") : 0);
  // Weak players are told of unused times, strong ones of the double reminder, so these two never
  // appear together. An attack is reported to both.
  if (!isStrong && !FunctionIsHasReminder(Ore_Action_Times) && HasOreTimes()) reminders.push_back({Ore_Action_Times});
  if (isStrong && gOreData.isHasDoubleReminder) reminders.push_back({Ore_Double});
  if (gOreData.beAttackedReminder) reminders.push_back({Ore_Be_Attacked});
}

// The first one is what a tap shows.
std::vector<HudFunctionReminder> GetReminders() {
  // The order of the blocks is the order in which taps work them off: maze, ore, expedition, corps
  // battle. Reminders computed from counters are held back by FunctionIsHasReminder once shown;
  // the pushed ones end when ShowReminder clears their source.
  std::vector<HudFunctionReminder> reminders;
  if (IsHasCorps() && IsRemindedOf(FUNC_UNLOCK_TYPE::maze) && !FunctionIsHasReminder(Maze) && CanEnterMaze()) {
    reminders.push_back({Maze});
  }
  if (IsRemindedOf(FUNC_UNLOCK_TYPE::ore)) AddOreReminders(reminders);
  if (IsRemindedOf(FUNC_UNLOCK_TYPE::expedition) && !FunctionIsHasReminder(Expedition_Sweep_Times)) {
    for (const int type : {ExpeditionType::hero, ExpeditionType::soldier}) {
      if (!IsShowExpeditionRedPointByType(type)) continue;
      reminders.push_back({Expedition_Sweep_Times, type});
      // One expedition reminder at most, with hero before soldier; its type goes along for the
      // window.
      break;
    }
  }
  if (IsHasCorps() && IsRemindedOf(FUNC_UNLOCK_TYPE::CorpsBattle)) {
    const CorpsBattleData& war = gCorpsBattleData;
    if (war.isHasReadyStageReminder) reminders.push_back({Corps_Battle_Ready_Stage});
    if (war.fightStageReminderData) reminders.push_back({Corps_Battle_Fight_Stage, 0, war.fightStageReminderData});
    if (war.matchEndReminderData) reminders.push_back({Corps_Battle_Match_End, 0, war.matchEndReminderData});
  }
  return reminders;
}

void OpenOreReminder(const OreReminderParam& param) { OpenWindow(param); }

// A reminder raised by a push is done once it has been shown.
void ShowReminder(const HudFunctionReminder& reminder) {
  const int type = reminder.functionReminderType;
  switch (type) {
    case Maze: OpenWindow(kMazeReminderWindow); break;
    case Ore_Action_Times: OpenOreReminder({.reminderType = type}); break;
    case Ore_Be_Attacked:
      // The exchange hands over the report and clears it in one step, so the rebuild after the tap
      // no longer finds it.
      OpenOreReminder({.reminderType = type, .plundered = std::exchange(gOreData.beAttackedReminder, {})});
      break;
    case Ore_Double:
      // Cleared before the request and not in its reply: ClickFuncReminder rebuilds the keys right
      // after this returns, and the reminder would still be there.
      gOreData.isHasDoubleReminder = false;
      RequestOreDoubleInfo([type](const OreDoubleInfo& info) {
        OpenOreReminder({.reminderType = type, .doubleInfo = info});
      });
      break;
    case Expedition_Sweep_Times: OpenWindow(ExpeditionReminderParam{reminder.expeditionType}); break;
    case Corps_Battle_Ready_Stage:
    case Corps_Battle_Fight_Stage:
    case Corps_Battle_Match_End:
      // Clearing the source doesn't harm reminderData, as the caller passes a copy that was made
      // when the reminder was collected.
      if (type == Corps_Battle_Ready_Stage) gCorpsBattleData.isHasReadyStageReminder = false;
      if (type == Corps_Battle_Fight_Stage) gCorpsBattleData.fightStageReminderData.reset();
      if (type == Corps_Battle_Match_End) gCorpsBattleData.matchEndReminderData.reset();
      OpenWindow(CorpsBattleReminderParam{type, reminder.reminderData});
      break;
  }
}

}  // namespace

void HudFastKeys::UpdateFastKeys() {
  using namespace HUD_FAST_KEY;
  std::vector<HudFastKey> keys;
  const auto addOfCorps = [&keys](int type, int count) {
    if (IsHasCorps() && count > 0) keys.push_back({type, count});
  };
  addOfCorps(Corps_Help, GetCorpsRedPointByType(CORPS_RED_POINT_TYPE::help));
  addOfCorps(Corps_RedBag, GetCanReceiveCorpsGiftNum());
  // Each running rally gets a key of its own, even with no new records, because the key is also
  // the way to its map.
  for (const std::int64_t id : GetMyJoinRallys()) {
    const auto rally = GetRallyDataById(id);
    if (rally && IsRunning(*rally)) keys.push_back({Corps_Rally, GetNewRecordNumByRallyId(id), id});
  }
  addOfCorps(Corps_Notice, GetUnReadCorpsNoticeNum());
  // In the tutorial the old reminders stay in their list, but without a key no tap leads to them.
  if (!IsInNewbieGuide()) {
    functionReminders = GetReminders();
    if (!functionReminders.empty()) keys.push_back({Function_Reminder, Count(functionReminders)});
  }
  fastKeys = std::move(keys);

  for (int i = 0; i < kKeys; ++i) {
    const Ref<Node> button = FindPart(hud_.root, "fast_btn" + ToText(i + 1));
    if (!button) continue;
    // With 3 entries, buttons 1 to 3 show and the others hide. Entries beyond the fifth stay in
    // the list without a button. The test also guards the access to fastKeys[i] below.
    button->setVisible(i < Count(fastKeys));
    if (!button->isVisible()) continue;
    const HudFastKey& key = fastKeys[i];
    button->setSkin(GetSkin(key.fastKeyType));
    button->At("amount")->setString(ToText(key.redPointNum));
    // Only a rally's key can have a count of 0; it then shows without the dot.
    button->At("reddot")->setVisible(key.fastKeyType != Corps_Rally || key.redPointNum > 0);
    NodeFlipXAdaptation(button);
  }
}

void HudFastKeys::ClickFastKey(int position) {
  if (position < 1 || position > Count(fastKeys)) return;
  // A copy, because a tap on the reminders replaces the list while this method is still running.
  const HudFastKey key = fastKeys[position - 1];
  switch (key.fastKeyType) {
    case HUD_FAST_KEY::Corps_Help:
      SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_HELP);
      RequestCorpsHelpAll();
      break;
    case HUD_FAST_KEY::Corps_RedBag:
      // One tap receives one gift. The key's number comes from a separate count, so the list is
      // checked again before front().
      if (!gCorpsData.canReceiveGiftIdList.empty()) RequestReceiveCorpsGift(gCorpsData.canReceiveGiftIdList.front());
      break;
    case HUD_FAST_KEY::Corps_Rally: EnterCorpsRallyMap(key.rallyId); break;
    case HUD_FAST_KEY::Corps_Notice:
      RequestCorpsNoticeList(true, [] { OpenWindow(ChatWindowParam{.pageIdx = 2, .corpsPageIdx = 2}); });
      break;
    case HUD_FAST_KEY::Function_Reminder: ClickFuncReminder(); break;
  }
}

void HudFastKeys::ClickFuncReminder() {
  if (functionReminders.empty()) return;
  // Copied as well: UpdateFastKeys replaces the list that front() refers to.
  const HudFunctionReminder reminder = functionReminders.front();
  // Marking comes before the rebuild, so that a reminder computed from counters drops out at once:
  // of two waiting, the key then shows 1, and the next tap brings the other.
  SetFunctionHasReminder(reminder.functionReminderType);
  ShowReminder(reminder);
  UpdateFastKeys();
}
