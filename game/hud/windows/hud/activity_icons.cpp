/*
 * Fills two rows of icons with the functions that are open and have something to show, and opens
 * what lies behind a tapped one. UpdateActivityIcon picks the configuration rows, keeps them in
 * hudFunction and draws them. ClickActivityIcon turns a slot number back into an entry of the same
 * lists, so a tap means what was drawn even if the data has changed since. Labels of conditional
 * gifts go into countDownList, which OnUpdate counts down; when the gifts have run out it has the
 * icons drawn afresh.
 */
#include "game/hud/windows/hud/activity_icons.h"

#include <algorithm>

#include "game/activity/activity_pages.h"
#include "game/activity/config/config_recharge.h"
#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/common/enums.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/guide/jump_func.h"
#include "game/hud/hud.h"
#include "game/hud/windows/hud/look.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "game/player/services.h"
#include "game/top_pvp/data_top_pvp.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/ui/window.h"

using namespace FUNC_UNLOCK_TYPE;

namespace {

// Slots 1 to 9 form the first line and 10 to 18 the second. Both drawing and tapping depend on
// this split.
constexpr int kPerLine = 9;

int GetFunction(const ConfigRow& row) { return row.int32Value("ID"); }

// ---- Which icons there are ----

// What else an open function needs, so that a tap on its icon leads somewhere.
bool HasContent(int function) {
  // Functions not listed here need nothing beyond being open. A new one that can run out of
  // content needs a case, or its icon stays when there is nothing behind it.
  switch (function) {
    case conditionGift: return !GetConditionGiftData().empty();
    case firstPay: {
      const auto activity = GetFirstPayCfg(true);
      return activity && GetFirstActivityIsOpen(activity);
    }
    case payRebateReceive:
      // Either part is enough: diamonds still to be had, or the common reward not yet claimed. The
      // icon goes once both are used up.
      return gPlayerData.isPayRebatOpen && (gPlayerData.payRebatDiamond > 0 || !gPlayerData.commonClaimed);
    case accLogin:
    case payRoom:
    case activity:
    case welfare:
    case activityMain2:
    case ticket:
    case crazywheel:
    case specialOfferGift:
    case newServer:
    case limitTime:
    case carnaval:
    case offline: return !GetActivityByFuncId(function).empty();
    case iosSub: return !IsMonthSubCard() && PlatformHelper.getPlatform() == "ios";
    case zeroBuy: return static_cast<bool>(GetActivityByModuleId(ActivityType::zeroBuy));
    case vipContect: return static_cast<bool>(GetActivityByModuleId(ActivityType::vipContect));
    case appointMent: return gPlayerData.appointMentIsShow;
    case topPvp:
    case topPvpCity: return static_cast<bool>(TopPvpActivityByFuncId(function));
    default: return true;
  }
}

std::vector<Ref<ConfigRow>> GetLine(int line) {
  std::vector<Ref<ConfigRow>> rows;
  for (const auto& row : TD.getTable("ct_function_unlock").rowsInt("line", line)) {
    // An order of zero or less keeps a row out of the HUD altogether. The place in the sorted
    // result decides the slot, so a closed function leaves no gap.
    if (row->intValue("order") > 0 && IsFuncOpen(GetFunction(*row)) && HasContent(GetFunction(*row))) {
      rows.push_back(row);
    }
  }
  return SortRows(std::move(rows), "order");
}

// ---- How they look ----

std::string GetSkin(const ConfigRow& row) {
  // The first payment takes its skin from its own configuration, as its look depends on the
  // current offer. Without one it falls back to the skin of the function's row.
  const auto recharge = GetFunction(row) == firstPay ? GetFirstPayCfg(true) : Ref<ConfigRow>();
  return (recharge ? recharge->strValue("param1") : row.strValue("skin"));
}

void ShowName(const Ref<Node>& icon, const std::string& name) {
  constexpr double kSize = 8, kWidth = 56;
  constexpr int kCentred = 1;
  const Ref<Node> layoutLabel = icon->At("name_label");
  const Ref<Node> label = GetHudCaption(layoutLabel, kSize);
  // A caption that replaces the layout's label gets its width and alignment here; the layout's own
  // label keeps what the layout gave it.
  if (label != layoutLabel) {
    label->setLineWidth(kWidth);
    label->setHAlignment(kCentred);
  }
  label->setString(name);
}

// The stage of a tournament.
void ShowStage(const Ref<Node>& label, int function) {
  // Relies on the caller having hidden the label: for other functions, or when the tournament or
  // its arena data is absent, it returns without touching it.
  if (function != topPvp && function != topPvpCity) return;
  const auto tournament = TopPvpActivityByFuncId(function);
  if (!tournament || !tournament->topArena) return;
  const std::string stage = GetTopPvpStageLabel(tournament->topArena->stage);
  label->setVisible(true);
  label->setString(stage.empty() ? "" : tr(stage));
}

// ---- What is behind them ----

void OpenWithBar(int id, const char* skin) {
  OpenWindow(id);
  // The bar opens second and is told the id of the window it belongs to.
  OpenWindow(ResourceBarParam{.skinName = skin, .isForceNotFlipX = true, .frontWindowId = id});
}

// Opens the window once the activity's details are up to date. False when it has ended.
bool OpenActivity(int function, std::function<void()> open) {
  // Takes the first activity of the function. True means that the request went out, not that the
  // window is open yet, since opening is left to the function passed along.
  const auto activities = GetActivityByFuncId(function);
  if (activities.empty()) return false;
  RequestActivityById(activities.front().activityId, std::move(open));
  return true;
}

bool OpenFunction(int function) {
  // Just the three cases that go through OpenActivity can report false; the others count as
  // opened.
  switch (function) {
    case payRoom: OpenPayShopView(); break;
    case welfare: OpenWelfareMainView(); break;
    case activity: OpenActivityMainView(); break;
    case activityMain2: OpenActivityMainView2(); break;
    case firstPay: OpenFirstPayWindow(true); break;
    case conditionGift: OpenConditionGiftWindow(true); break;
    case payRebate: OpenPayRebateWindow(true); break;
    case payRebateReceive: OpenPayRebateReceiveWindow(); break;
    case iosSub: JumpToManager(kJumpToMonthCards); break;
    case appointMent: OpenAppointMentView(); break;
    case offline: OpenOffLineWindow(true); break;
    case topPvp:
    case topPvpCity: OpenTopPvpMainView(function); break;
    case accLogin: return OpenActivity(function, [] { OpenWindow(kAccLoginWindow); });
    case ssActivity: return OpenActivity(function, [] { OpenWithBar(kSsActivityWindow, "ss_unbox"); });
    case sssActivity: return OpenActivity(function, [] { OpenWithBar(kSssActivityWindow, "sss_unbox"); });
    default: OpenActivityMainView3(function); break;
  }
  return true;
}

}  // namespace

Ref<Node> FindArea(const Ref<Node>& root, std::string_view part) {
  // Searches level by level, so the match nearest the root wins, and returns the parent of the
  // named node, not the node itself. The list grows during the loop, which is why it runs by index
  // and holds its own reference to the node: an insertion may move the elements.
  std::vector<Ref<Node>> nodes{root};
  for (std::size_t i = 0; i < nodes.size(); ++i) {
    const Ref<Node> node = nodes[i];
    if (node->getChildByName(part)) return node;
    const auto& children = node->getChildren();
    nodes.insert(nodes.end(), children.begin(), children.end());
  }
  return root;
}

void HudActivityIcons::UpdateActivityIcon() {
  // The old entries hold labels and gifts of the previous drawing and must go before new ones are
  // added, or a label would be counted down twice.
  countDownList.clear();
  hudFunction = {GetLine(1), GetLine(2)};
  const Ref<Node> icons = FindArea(hud_.root, "icon_anim1");
  const auto buttons = FindButtons(hud_.root, "huodong");
  for (int slot = 0; slot < 2 * kPerLine; ++slot) {
    const Ref<Node> icon = icons->Find("icon_anim" + ToText(slot + 1));
    if (!icon) continue;
    const auto& line = hudFunction[slot / kPerLine];
    const std::size_t position = slot % kPerLine;
    icon->setVisible(position < line.size());
    if (!icon->isVisible()) continue;
    const ConfigRow& row = *line[position];
    const int function = GetFunction(row);
    icon->setSkin(GetSkin(row));
    NodeFlipXAdaptation(icon);
    // Buttons are matched by the slot number in their id, not by their order in the layout. A slot
    // without a button is still drawn.
    const auto button = std::ranges::find(buttons, ToText(slot + 1), [](const auto& held) { return held->buttonID(); });
    if (button != buttons.end()) ButtonFlipXAdaptation(*button);
    ShowName(icon, tr(row.strValue("func_name")));
    const Ref<Node> time = icon->At("time_label");
    // Hidden first, because a slot can change its function between drawings and would keep the old
    // time or stage. For gifts it stays hidden until the next OnUpdate.
    time->setVisible(false);
    ShowStage(time, function);
    icon->At("reddot")->setVisible(GetActivityHUDRed(function));
    if (function == conditionGift) countDownList.push_back({function, time, GetConditionGiftData()});
  }
}

void HudActivityIcons::ClickActivityIcon(int slot) {
  const int line = slot > kPerLine ? 1 : 0, position = slot - 1 - line * kPerLine;
  const auto& rows = hudFunction[line];
  const bool isHeld = position >= 0 && position < std::min(kPerLine, static_cast<int>(rows.size()));
  if (isHeld && OpenFunction(GetFunction(*rows[position]))) return;
  // Reached for a slot without an entry as well as for an activity that has ended. The redraw
  // removes icons that no longer apply.
  UpdateActivityIcon();
  WarnKey("loc_server_act_is_end");
}

void HudActivityIcons::OnUpdate(std::int64_t now) {
  bool isOver = false;
  for (const Countdown& countdown : countDownList) {
    if (countdown.funcitonType != conditionGift) continue;
    std::int64_t left = 0;  // of the last one that still runs
    for (const auto& gift : countdown.gfit) {
      const auto seconds = ToWholeSeconds(gift->endTime - now);
      // Ended gifts are passed over and later ones overwrite earlier ones: with 50, 0 and 20
      // seconds left the label shows 20.
      if (seconds > 0) left = seconds;
    }
    if (left > 0) {
      countdown.time_lable->setVisible(true);
      countdown.time_lable->setString(timeutils::FormatTimePeriod2(left));
    } else {
      isOver = true;
    }
  }
  // Done after the loop because it clears and refills the very list that the loop walks through.
  if (isOver) UpdateActivityIcon();  // rebuilds the list
}
