/*
 * Builds floating tips for the map and its battle mails, and fills the hero and army cards used
 * there. A strength breakdown and the special units' bubble both put a list into a tip: the data
 * becomes a view, the board is sized from its rows, and OpenTip comes last. The list's handlers
 * run after the opening call has returned, so they hold the view and the countdown by copy or
 * shared pointer. Opening or closing a bonus flips a flag in gSLGData and fetches the rows again.
 */
#include "game/tips/slg_tips.h"

#include <algorithm>
#include <functional>
#include <memory>

#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/rounding.h"
#include "game/common/server_timing.h"
#include "game/common/texture_pool.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/windows/window_202_floating_window.h"
#include "game/icons/hero_icons.h"
#include "game/mail/data_mail.h"
#include "game/player/config_models.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_report.h"
#include "game/slg/troop_strength.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

namespace {

constexpr int kTipWindow = kSecondFloatingWindow;  // always this one, whatever else is open

// ---- What a strength is made of ----

constexpr double kTitleHeight = 15, kRowHeight = 14;

// Kinds of rows.
enum ViewType { kTitle = 1, kSum = 2, kLoad = 3, kPower = 10, kHpBonus = 20, kAtkBonus = 21, kBonusPart = 30 };

struct Breakdown {
  SLGTeamView view;
  const char* totalKey;
  std::string (*format)(double number);
  std::function<SLGTeamView()> fetch;  // for rows that open and close others
  Node* tip = nullptr;                 // the handlers live in the tip and its list, so plain pointers will do
  GUIScrollSlider* list = nullptr;
};

std::string WithThousands(double number) { return GlobleFunc.FormatThousand(number); }
std::string Plain(double number) { return ToText(number); }

std::string BonusText(double share) { return "+" + ToText(PercentDown(share)) + "%"; }

void ShowBreakdownRow(const Ref<Node>& row, const SLGTeamViewRow& entry, std::string (*format)(double)) {
  const auto show = [&](const std::string& animation, const std::string& number) {
    // The animation's name also begins the names of its labels: "add2" fills "add2_label" and
    // "add2_number". An empty number leaves the number label alone, as for titles.
    row->playAnimation(animation);
    row->At(animation + "_label")->setString(entry.name);
    if (!number.empty()) row->At(animation + "_number")->setString(number);
  };
  const bool isHpBonus = entry.viewType == kHpBonus, isBonus = isHpBonus || entry.viewType == kAtkBonus;
  if (isBonus) {
    // The triangle has to agree with the flags that OpenOrClosePart flips, so it is read from them
    // at each showing and not kept with the row.
    const bool isOpen = isHpBonus ? gSLGData.slgFightHpPop : gSLGData.slgFightAtkPop;
    row->At("pulldown_anim")->setSkin(isOpen ? "triangle_upward_white3" : "triangle_pulldown_white3");
  }
  switch (entry.viewType) {
    case kTitle: show("title", ""); break;
    case kSum: show("fighting1", format(entry.value)); break;
    case kPower:
    case kLoad: show("fighting2", format(entry.value)); break;
    case kHpBonus:
    case kAtkBonus: show("add2", BonusText(entry.value)); break;
    case kBonusPart: show("add3", BonusText(entry.value)); break;
    default: break;
  }
}

// Fills the list, which is as high as its rows; two of them are titles. Returns the size of the background.
Size FillBreakdown(const Breakdown& breakdown) {
  constexpr double kFrame = 40;
  // With 10 rows this is 8 * 14 + 2 * 15 = 142, and the frame makes the background 182 high. The
  // sum doesn't look at the rows' kinds, so a view with another number of titles needs it changed.
  const double height = (Count(breakdown.view.rows) - 2) * kRowHeight + 2 * kTitleHeight;
  breakdown.list->setContentSize({210, height});
  breakdown.list->refresh();
  return {214, height + kFrame};
}

void OpenOrClosePart(Breakdown& breakdown, int viewType) {
  if (viewType == kHpBonus) gSLGData.slgFightHpPop = !gSLGData.slgFightHpPop;
  if (viewType == kAtkBonus) gSLGData.slgFightAtkPop = !gSLGData.slgFightAtkPop;
  // Fetched after the flag is flipped, so that the new rows can follow it. Only the rows are
  // replaced; the total written at the opening stays.
  breakdown.view.rows = breakdown.fetch().rows;
  const Ref<Node> board = breakdown.tip->At("board_node");
  MoveWithBoard(board, [&] { board->setContentSize(FillBreakdown(breakdown)); });
}

void OpenBreakdown(const Ref<Node>& parent, const Point& anchor, const Point& offsetPos, Breakdown breakdown) {
  const Ref<Node> tip = Node::createNodeFromFile("tips_hero_army_arraying_fighting_capacity.ani");
  tip->At("fighting_capacity_label")->setString(tr(breakdown.totalKey, {breakdown.format(breakdown.view.total)}));
  const Ref<Node> background = tip->At("board_node");
  background->setAnchorPoint(anchor);

  // Each of the list's functions holds this pointer, so the view lives as long as they do, and new
  // rows are seen by all of them.
  const auto shown = std::make_shared<Breakdown>(std::move(breakdown));
  const auto list = CreateList(
      tip->At("slider"),
      {.count = [shown] { return Count(shown->view.rows); },
       .file = "tips_hero_army_arraying_fighting_capacity_res.ani",
       .height = [](int viewType) { return viewType == kTitle ? kTitleHeight : kRowHeight; },
       .kind = [shown](int index) { return shown->view.rows[index].viewType; },
       .show =
           [shown](int index, const Ref<Node>& row) { ShowBreakdownRow(row, shown->view.rows[index], shown->format); },
       .click =
           [shown](int index, const Ref<Node>& button) {
             // Without `fetch` the press does nothing. The row's kind is passed by value, because
             // the rows are replaced during the call.
             if (button->buttonType() == "pulldown" && shown->fetch) {
               OpenOrClosePart(*shown, shown->view.rows.at(index).viewType);
             }
           }});
  // `list` must be set before FillBreakdown, which sizes and refreshes it; `tip` is needed later
  // by OpenOrClosePart.
  shown->tip = tip.get();
  shown->list = list.get();
  background->setContentSize(FillBreakdown(*shown));
  OpenTip(
      tip,
      {.parent = parent, .offsetPos = offsetPos, .background = background, .windowId = kTipWindow, .isKeepOpen = true});
}

// ---- Cards ----

void ShowShare(const Ref<Node>& card, double share, double percent) {
  constexpr double kBarWidth = 46;
  ShowBar(card->At("progress_bar"), kBarWidth, share);
  card->At("number_label")->setString(ToText(percent) + "%");
}

// ---- Special units ----

constexpr auto kUnitRowFile = "bubble_slg_radar_task_icon_hud_res.ani";

// What the bubble says: each unit's text, and then how long it lasts.
struct UnitView {
  std::vector<std::string> texts;
  std::string countdownKey;
  std::int64_t endTime = 0;        // seconds
  std::optional<TilePoint> point;  // where a button leads
};

std::string GetCountdown(const std::string& key, std::int64_t seconds) {
  return tr(key, {timeutils::FormatTimePeriod2(seconds)});
}

UnitView MakeUnitView(const std::vector<Ref<RadarUnitDetails>>& units) {
  const RadarUnitDetails& first = *units.front();
  // The first unit stands for the whole group: its type, end and place are used. Endless timing
  // becomes 0, which ShowUnitRow takes as no countdown.
  UnitView view{.endTime = first.timing.IsEndless() ? 0 : first.timing.EndSecond()};
  if (first.type == RadarUnitDetails::kCannon) view.point = first.point;
  view.countdownKey = view.point ? "loc_slg_disappear_countdown" : "loc_slg_refresh_countdown";
  // Only boxes are listed one by one, numbered from 1: three boxes give three texts plus the
  // countdown, while three units of another type give one plus the countdown.
  const int count = first.type == RadarUnitDetails::kBox ? Count(units) : 1;
  for (int i = 0; i < count; ++i) view.texts.push_back(SetSLGSpecialUnitStr(*units[i], i + 1));
  // This last text gives the countdown its row and its width; ShowUnitRow doesn't write it but
  // hands the label to `countdown`. An end that has passed, or the 0 of endless timing, would give
  // a negative time, hence the clamp.
  const std::int64_t left = view.endTime - ServerSeconds();
  view.texts.push_back(GetCountdown(view.countdownKey, std::max<std::int64_t>(0, left)));
  return view;
}

void ShowUnitRow(const Ref<Node>& row, int index, const UnitView& view, CountdownLabels& countdown) {
  // A cannon has two texts and a button: row 0 is the status, row 1 the countdown, and row 2, past
  // the last text, the button.
  const int last = Count(view.texts) - 1;
  const Ref<Node> label = row->At("name_label");
  row->playLoop(index > last ? "btn" : "word");
  if (index > last) {
    row->At("confirm_anim/btn_label")->setString(tr("loc_task_button_goto"));
  } else if (index < last) {
    label->setString(view.texts[index]);
  } else if (view.endTime > 0) {
    countdown.Set(label, view.endTime);
  }
}

void GoToTile(const TilePoint& point) {
  // `point` refers to the value kept by the click handler, so it is used before the window with
  // that handler is closed.
  MoveSLGCamera(point);
  WindowManager.GetCurrentWindowManager().CloseWindow(kTipWindow);  // it would stand still over the moving map
}

}  // namespace

void ShowSLGTeamHeroFight(const SLGTeamTipParam& param) {
  if (!param.parent) return;
  // Called at once for the first view, and again by OpenOrClosePart. It copies the team's index,
  // as `param` may be gone by then.
  const auto fetch = [teamIndex = param.teamIndex] { return GetSLGTeamHeroFightViewData(teamIndex); };
  OpenBreakdown(
      param.parent, param.point, param.offsetPos, {fetch(), "loc_arraying_total_power", WithThousands, fetch});
}

void ShowSLGTeamHeroGather(const SLGTeamTipParam& param) {
  if (!param.parent) return;
  OpenBreakdown(param.parent, param.point, param.offsetPos,
                {GetSLGTeamHeroGatherViewData(param.teamIndex), "loc_kvk2_set_up_trops_info_total_load", Plain, {}});
}

void ShowSLGMailHeroAndEliteFight(const SLGMailFightTipParam& param) {
  if (!param.parent || !param.mailData) return;
  OpenBreakdown(param.parent, param.point, param.offsetPos,
                {GetSLGMailHeroAndElitePowerData(*param.mailData), "loc_slg_mai_tips_team_power", WithThousands, {}});
}

void ShowSLGDefTips(const Ref<Node>& node) {
  const Ref<Node> tip = Node::createNodeFromFile("tips_skill_energy_corps_scuffle.ani");
  tip->At("desc_label")->setString(tr("loc_slg_king_war_hp_tips"));
  OpenTip(tip, {.parent = node,
                .background = tip->At("board"),
                .edges = {{TipEdge::JumpRight, TipWhen::Always}, {TipEdge::Top, TipWhen::Always}},
                .windowId = FloatingWindowParam::kWindow});
}

void UpdateArmyItem(const Ref<Node>& card, const BattleTroopRecord& army) {
  card->setSkin("ordinary");
  card->RestoreChildren({"unhicon"});
  if (const auto row = GetArmyCountryConfig(GetEntityDataArmyCountryId(army.ctArmyId, army.nation))) {
    CommanderTexPool.ShowFrame(card->At("unhicon"), row->strValue("icon") + ".png");
  }
  card->At("number_label")->setVisible(false);
  card->At("lv_label")->setString("Lv." + ToText(army.techLevel));
}

void UpdateArmyItemProgress(const Ref<Node>& card, const BattleTroopRecord& army) {
  const double share = GetShare(army.count, army.maxCount);
  ShowShare(card, share, PercentDown(share));
  UpdateArmyItem(card->At("army_card"), army);
}

void UpdateSLGMailHeroHead(const Ref<Node>& card, const SLGReportHero& hero, const std::string& skin, bool isRobot,
                           const Ref<SLGReportEntry>& mailData) {
  card->setSkin(skin.empty() ? "green" : skin);
  ShowHeroHeadIcon(
      card->At("hero_card"),
      {.heroModelId = hero.modelId,
       .star = hero.star,
       .level = hero.level,
       .isAwake = hero.awaken,
       .weaponLvl = hero.weaponLvl});
  // Only a robot with mail data is looked up, and even then there may be no row or an empty
  // `mail_head`. In each of these cases `head` is empty and the card plays "idle".
  const Ref<ConfigRow> monster = isRobot && mailData ? GetSLGMailNpcCfgById(*mailData).cfg : Ref<ConfigRow>();
  const std::string head = monster ? monster->strValue("mail_head") : "";
  if (!head.empty()) {
    CommanderBGTexPool.ShowFrame(card->At("npc_small_icon2/npc_icon"), head);
    card->At("npc_small_icon2/lv_label")->setString(tr("loc_hero_level", {hero.level}));
  }
  card->playLoop(head.empty() ? "idle" : "npc");
}

void UpdateSLGMailHeroHp(const Ref<Node>& card, const SLGRoundHero& roundHero, const SLGReportHero& hero) {
  // A share of 0.004 is rounded up and one of 0.996 down, so neither is shown as the end it is
  // close to. Exactly 0 and 1 go to PercentUp.
  const double share = GetShare(roundHero.curHp, hero.maxHp);
  // A living hero never shows 0 %, and a wounded one never 100 %.
  ShowShare(card, share, share > 0.1 && share < 1 ? PercentDown(share) : PercentUp(share));
}

void ShowSLGSpecialUnit(const SLGSpecialUnitTipParam& param) {
  // MakeUnitView reads the first unit without checking, so an empty list has to be turned away
  // here.
  if (!param.parent || param.unit.empty()) return;
  constexpr double kTextHeight = 12, kButtonHeight = 40, kLeastWidth = 140, kFrame = 20;
  const UnitView view = MakeUnitView(param.unit);
  const int textCount = Count(view.texts);
  // A cannon has two texts and the button, so 2 * 12 + 40 = 64, and the board is 84 high. Two
  // boxes have three texts and no button, so 36 and 56.
  Size size{kLeastWidth, textCount * kTextHeight + (view.point ? kButtonHeight : 0)};
  for (const std::string& text : view.texts) size.width = SetSLGSpecialUnitWidthMax(text, size.width).width;

  const Ref<Node> tip = Node::createNodeFromFile("bubble_slg_radar_task_icon_hud.ani"), area = tip->At("slider");
  const Ref<Node> board = tip->At("board");
  board->setContentSize({size.width, size.height + kFrame});
  area->setContentSize(size);
  // Shared by the rows, which register their label when shown, and by onUpdate, which writes the
  // remaining time.
  const auto countdown = std::make_shared<CountdownLabels>();
  const auto list = CreateList(
      area,
      {.count = [count = textCount + (view.point ? 1 : 0)] { return count; },
       .file = kUnitRowFile,
       .heights = {kTextHeight, kButtonHeight},
       .kind = [textCount](int index) { return index < textCount ? 0 : 1; },
       .show = [=](int index, const Ref<Node>& row) { ShowUnitRow(row, index, view, *countdown); },
       .click =
           [point = view.point](int, const Ref<Node>& button) {
             if (button->buttonType() == "queren" && point) GoToTile(*point);
           }});
  list->refresh();
  OpenTip(tip, {.parent = param.parent,
                .offsetPos = param.offsetPos,
                .background = board,
                .windowId = kTipWindow,
                .onUpdate = [countdown, key = view.countdownKey] {
                  countdown->Update([&](std::int64_t seconds) { return GetCountdown(key, seconds); });
                }});
}

std::string SetSLGSpecialUnitStr(const RadarUnitDetails& unit, int boxNumber) {
  const auto count = [&](const std::string& key) { return tr(key, {unit.curCount, RadarGetUnitDetailsMax(unit)}); };
  switch (unit.type) {
    case RadarUnitDetails::kBox: return count("loc_slg_box_" + ToText(boxNumber) + "_count");
    case RadarUnitDetails::kTransport: return count("loc_slg_monster_transport_count");
    case RadarUnitDetails::kCannon:
      // While any are left, deleteType doesn't matter. After that 1 leads to status 3 and 2 to
      // status 2; another value gives an empty text, which still takes up a row in the bubble.
      if (unit.curCount > 0) return tr("loc_slg_boss_giantcannon_status_1");
      if (unit.deleteType == 1) return tr("loc_slg_boss_giantcannon_status_3");
      if (unit.deleteType == 2) return tr("loc_slg_boss_giantcannon_status_2");
      return "";
    default: return "";
  }
}

double SetSLGSpecialUnitWidth(const std::string& text) {
  constexpr double kMargin = 20;
  // This row is created only to be measured, in the same "word" animation that ShowUnitRow plays.
  // Each call costs a new node, so it suits the opening of a tip and not every frame.
  const Ref<Node> row = Node::createNodeFromFile(kUnitRowFile);
  row->playAnimation("word");
  const Ref<Node> label = row->At("name_label");
  label->setString(text);
  return label->getContentSize().width + kMargin;
}

// Called in turn with the width so far: from 140, a text of 130 gives 150 with the margin, and a
// later one of 90 leaves it at 150.
SLGSpecialUnitText SetSLGSpecialUnitWidthMax(const std::string& text, double width) {
  return {std::max(width, SetSLGSpecialUnitWidth(text)), text};
}
