/*
 * Shows one trial as a road of levels that scrolls sideways, under a header with the best player,
 * the next star reward and the sweeps left. OnOpenWindow takes the type from its parameter, and
 * the rest reads the player's progress through it. The levels must be chosen before the list is
 * refreshed, because the list's callbacks count from them. A tap on a station opens a small menu,
 * which leads to the records or to the attack window. Events refresh the header alone; the road is
 * drawn anew with the next opening. The type is also left in gExpeditionData, from where the
 * entrance window can open the trial again.
 */
#include "game/expedition/windows/window_481_expedition_chapter.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <string>
#include <utility>

#include "game/battle/data_battle.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/safe_area.h"
#include "game/common/stringutils.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_202_floating_window.h"
#include "game/expedition/data_expedition.h"
#include "game/expedition/windows/window_484_expedition_record.h"
#include "game/expedition/windows/window_485_expedition_attack.h"
#include "game/icons/item_icon.h"
#include "game/player/config_models.h"
#include "game/player/player_icons.h"
#include "game/rank/data_rank.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// The map is a list of segments, each with room for five levels. The last one ends behind its last level.
constexpr int kStations = 5;
constexpr double kSegmentWidth = 669, kMapHeight = 306, kRoomBehind = 50;

// A full segment keeps its whole width; a shorter one gets a fifth of it for each station and some
// room behind the last. Three stations give 3 * 669 / 5 + 50 = 451.4, rounded down to 451.
double GetSegmentWidth(int stations) {
  return stations == kStations ? kSegmentWidth : std::floor(stations * kSegmentWidth / kStations + kRoomBehind);
}

class WindowExpeditionChapter : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("expedition_barrier_map_ui.ani");
    // Added with order -2 and so drawn before children of a higher order, as a backdrop for the
    // rest.
    root->addChild(Node::createNodeFromFile("expedition_barrier_map_bottom.ani"), -2);
    root->At("mask")->setContentSize(GetScreenSize());
    const Ref<Node> band = PartAt(root, "band");
    band->setContentSize({GetScreenSize().width, band->getContentSize().height});
    PlaceInSafeArea(root->At("left_top"), {0, 1});
    PlaceInSafeArea(root->At("right_top"), {1, 1});
    PlaceInSafeArea(root->At("left_bottom"), {0, 0});
    PlaceInSafeArea(root->At("right_bottom"), {1, 0});
    // Takes the action by value and moves it into the handler, which outlives this call.
    const auto install = [this](const char* name, std::function<void()> tapped) {
      PartAt(root, name)->OnClick([tapped = std::move(tapped)](const Ref<Node>&) { tapped(); });
    };
    install("back_btn", [this] { GoBack(); });
    install("player_head_anim", [this] { OpenRank(GetExpeditionRankId(type_)); });
    install("star_anim", [this] { OpenWindow(kExpeditionStarRewardWindow, ExpeditionTrialParam{type_}); });
    install("sweep_btn", [this] { OpenSweep(); });

    const Ref<Node> area = PartAt(root, "map_area");
    area->setLocalZOrder(-1);
    area->setContentSize({GetScreenSize().width, kMapHeight});
    enum Kind { kFull, kNarrow };
    map_ = CreateList(
        area,
        {.count = [this] { return CountSegments(); },
         .file = "expedition_barrier_map_circulate.ani",
         .height =
             [this](int kind) {
               // The list asks for the size of a kind, not of a segment. That is enough, because
               // only the last segment can be short: with 12 levels the segments hold 5, 5 and 2,
               // and the narrow kind is 2 * 669 / 5 + 50, so 317 wide. The list runs to the right,
               // so its "height" is a width here.
               return GetSegmentWidth(kind == kFull ? kStations : CountStations(CountSegments() - 1));
             },
         .kind = [this](int segment) { return CountStations(segment) == kStations ? kFull : kNarrow; },
         .show = [this](int segment, const Ref<Node>& cell) { ShowSegment(segment, cell); },
         .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
    map_->setBounceEnabled(false);
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    type_ = ReadParam<ExpeditionTrialParam>(param)->expeditionType;
    // Shared with the entrance window, which opens this trial again on the chapter event.
    gExpeditionData.curExpeditionType = type_;
    UpdateHeader();
    ChooseLevels();
    map_->refresh(true);
    // With fewer than five levels cleared the road starts at its beginning, otherwise at its last
    // segment. On a screen no wider than a segment, 7 cleared levels of a long trial give 9 on the
    // map, so 2 segments and a jump to row 1, where level 8 stands.
    map_->jumpToRow(GetExpeditiontPassNumByType(type_) < kStations ? 0 : CountSegments() - 1);
    OfferNextLevel();
    root->playAnimation("enter");
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_expedition_receive_star_reward_success:
      case EVENT_TYPE::e_event_type_expedition_wipe_success:
      case EVENT_TYPE::e_event_type_rank_reward_red_point: UpdateHeader(); break;
      default: break;
    }
    return true;
  }

 private:
  // After a fight the player may have asked for the next level. This request outlives the trial's window, but doesn't
  // apply to another trial.
  void OfferNextLevel() {
    if (!gExpeditionData.isOpenNextArraying) return;
    const auto level = TD.getTable("ct_expedition_information").row(gExpeditionData.nextAttackLevelId);
    // A request for another trial is left as it is, so that trial can still offer it when it
    // opens.
    if (!level || level->intValue("type") != type_) return;
    // The request isn't cleared here. WindowExpeditionAttack does that when it closes, whether the
    // player attacks or not.
    const auto open = [this, level] { OpenWindow(kExpeditionAttackWindow, ExpeditionLevelParam{type_, level}); };
    // Put off for a moment, so that the attack window opens after this window's own opening has
    // run through and not in the middle of it.
    root->scheduleOnce(open, 0.01, "next");
  }

  // ---- What it shows of the trial ----

  void UpdateHeader() {
    const auto trial = TD.getTable("ct_expedition").row(type_);
    const auto pass = GetExpeditiontPassDataByType(type_);
    PartAt(root, "back_btn/btn_label")->setString(trial ? tr(trial->strValue("name")) : "");
    ShowBestPlayer(pass->top1);
    // Without a row for the trial the title stays empty, and the rewards don't count as all
    // claimed.
    ShowStarReward(trial && std::ssize(pass->claimed) >= trial->intValue("max"));
    PartAt(root, "sweep_label")->setString(tr("loc_expedition_swap_times", {pass->sweep}));
    PartAt(root, "sweep_btn/btn_label")->setString(tr("loc_button_swap"));
    PartAt(root, "sweep_btn/reddot")->setVisible(pass->sweep > 0);
  }

  // The record may be missing, or be there without a player; both show the empty head and the text
  // for nobody. The head is also the button to the leaderboard, which is why it carries the red
  // dot of the rankings.
  void ShowBestPlayer(const Ref<PlayerCardRecord>& best) {
    const auto player = best ? best->player : Ref<PlayerSimpleRecord>();
    const Ref<Node> head = PartAt(root, "player_head_anim");
    if (player) {
      UpdatePlayerHeadAndFrame(head, player->headIcon.cfgId, player->headFrame.cfgId, "ordinary", player->nation);
    } else {
      UpdatePlayerHeadAndFrame(head, 0, 0, "empty");
    }
    PartAt(root, "name_label")->setString(player ? player->name : tr("loc_commander_battle_nobody"));
    PartAt(root, "rank_label")->setString(tr("loc_expedition_look_rank"));
    head->At("reddot")->setVisible(HasRankRed(GetExpeditionRankId(type_)));
  }

  // A reward that can be claimed now takes precedence over the next one for the icon, the text and
  // the number. With 12 stars, a claimable reward at 10 shows a full bar and "12/10". With nothing
  // to claim and the next reward at 15, the text says that 3 are lacking, the number is "12/15"
  // and the bar gets the share of 12 in 15.
  void ShowStarReward(bool isAllClaimed) {
    constexpr double kBarWidth = 138;
    const NearlyStarReward reward = GetNearlyStarRewardByType(type_);
    const Ref<Node> box = PartAt(root, "star_anim");
    box->setVisible(static_cast<bool>(reward.next));
    if (!reward.next) return;

    const Ref<Node> icon = box->At("prop_anim");
    const auto& items = (reward.claimable ? reward.claimable : reward.next)->Parsed("item_reward", SplitItemRewards);
    // One icon stands for the whole reward, so the first item of the list is shown. An empty list
    // or an unknown item hides the icon.
    const auto item = items.empty() ? Ref<ConfigRow>() : GetItemById(items.front().id.value_or(0));
    icon->setVisible(static_cast<bool>(item));
    if (item) UpdateItemIcon(icon, {.row = item, .count = items.front().count}, false, "reward");
    icon->At("reddot")->setVisible(static_cast<bool>(reward.claimable));

    const int stars = GetExpeditiontStarNumByType(type_);
    std::int64_t threshold = reward.next->intValue("star");
    // Stays full unless the player still lacks stars for the next reward.
    double share = 1;
    std::string text;
    // The last reward always remains the next one: once it has been reached and nothing is left to claim, all have been
    // claimed.
    if (isAllClaimed || (!reward.claimable && stars >= threshold)) {
      text = tr("loc_expedition_receive_all");
    } else if (reward.claimable) {
      text = tr("loc_expedition_star_receive");
      threshold = reward.claimable->intValue("star");
    } else {
      text = tr("loc_expedition_star_lack", {threshold - stars});
      share = GetShare(stars, static_cast<double>(threshold), 1);
    }
    box->At("desc_label")->setString(text);
    ShowBar(box->At("bar"), kBarWidth, share);
    box->At("number_label")->setString(ToText(stars) + "/" + ToText(threshold));
  }

  // ---- The map ----

  // The levels up to the second one ahead, and at least as many as fill the screen.
  void ChooseLevels() {
    // On a screen 1000 wide, 331 lie beyond one segment. Divided by 669 / 5 + 50 = 183.8 and
    // rounded up, that makes 2 more levels, so at least 7. With 3 cleared the map shows these 7,
    // with 20 cleared it shows 22, in both cases no more than the trial has.
    levels_ = GetExpeditionLevels(type_);
    const double beyond = std::max(GetScreenSize().width - kSegmentWidth, 0.0);
    const int least = kStations + static_cast<int>(std::ceil(beyond / (kSegmentWidth / kStations + kRoomBehind)));
    const int shown = std::min(Count(levels_), std::max(least, GetExpeditiontPassNumByType(type_) + 2));
    levels_.resize(shown);
  }

  // Rounds up, so that a started segment counts: 12 levels give (12 + 4) / 5 = 3.
  int CountSegments() const { return (Count(levels_) + kStations - 1) / kStations; }
  int CountStations(int segment) const { return std::clamp(Count(levels_) - segment * kStations, 0, kStations); }

  void ShowSegment(int segment, const Ref<Node>& cell) {
    const int first = segment * kStations, stations = CountStations(segment);
    const int cleared = GetExpeditiontPassNumByType(type_);
    const bool isLast = segment == CountSegments() - 1;
    const Ref<Node> map = cell->At("map");
    // Half the difference in width moves the map within its narrower cell: with 3 stations it is
    // placed at 334.5 - 225.5 = 109.
    if (stations < kStations) map->setPositionX(kSegmentWidth / 2 - GetSegmentWidth(stations) / 2);
    // Each leads to the station of its number, the last one out of the segment.
    for (int i = 1; i <= kStations + 1; ++i) {
      const Ref<Node> connector = map->At("line" + ToText(i));
      // The first segment has nothing that leads into it, and the last one nothing that leads out.
      // Connectors past a short segment's end have no station to reach.
      const bool isHidden = (i == 1 && segment == 0) || i > stations + 1 || (i == stations + 1 && isLast);
      connector->setVisible(!isHidden);
      // Green up to the level that can be played next. With 7 cleared, the second segment starts
      // behind level 5, so connectors 1 to 3 are green, the third leading to level 8. The last
      // connector of a segment and the first of the next lead to the same level and follow the
      // same condition, so their colours agree at the seam.
      connector->playLoop((cleared >= first + i - 1 ? "green" : "white") + ToText(i));
    }
    for (int i = 1; i <= kStations; ++i) {
      const Ref<Node> station = map->At("station" + ToText(i));
      station->setVisible(i <= stations);
      if (i <= stations) ShowStation(first + i, station);
    }
  }

  // Levels are counted from 1.
  const Ref<ConfigRow>& GetLevel(int place) const { return levels_.at(place - 1); }
  // Stars are kept by the level's ID, which need not equal its place on the road.
  int GetStars(int place) const { return GetExpeditiontLevelStarNum(type_, GetLevel(place)->intValue("id")); }

  void ShowStation(int place, const Ref<Node>& station) {
    const ConfigRow& level = *GetLevel(place);
    const int stars = GetStars(place);
    // Stars outside this range would ask for a skin by a number that isn't meant; such a level
    // shows its name instead.
    const bool hasStars = stars >= 1 && stars <= kAllStars;
    station->At("build")->setSkin(level.strValue("skin") + (stars == kAllStars ? "_grey" : ""));
    station->At("star_anim")->setVisible(hasStars);
    if (hasStars) station->At("star_anim")->setSkin("star" + ToText(stars));
    const Ref<Node> name = station->At("name_label");
    name->setVisible(!hasStars);
    name->setString(hasStars ? "" : tr(level.strValue("level_name"), {place}));
    // The reward is shown as a lure only until the level has been won.
    const auto item = stars > 0 ? Ref<ConfigRow>() : GetItemById(level.intValue("show_reward"));
    station->At("prop_anim")->setVisible(static_cast<bool>(item));
    if (item) UpdateItemIcon(station->At("prop_anim"), {.row = item}, false, "reward");
    station->At("prop_anim")->OnClick([item = level.intValue("show_reward")](const Ref<Node>& button) {
      ShowItemTips(button, item);
    });
    // The handler keeps the place, not the row, and looks the level up when tapped. The anchor is
    // a plain pointer because it is a part of the station that holds the handler.
    station->OnClick([this, place, anchor = station->At("menu_anchor").get()](const Ref<Node>&) {
      OnStation(place, *anchor);
    });
  }

  // The level after the last cleared one can be played too: with 7 cleared, level 8 opens the menu
  // and level 9 warns. The road shows up to two levels ahead, so a locked station is normally in
  // sight.
  void OnStation(int place, const Node& anchor) {
    if (place > GetExpeditiontPassNumByType(type_) + 1) return WarnKey("loc_expedition_previous_complete_tips");
    ShowLevelMenu(place, anchor);
  }

  void ShowLevelMenu(int place, const Node& anchor) {
    const Ref<Node> menu = Node::createNodeFromFile("expedition_barrier_build_btn_push.ani");
    menu->setSkin(GetStars(place) == kAllStars ? "btn1" : "btn2");
    menu->playAnimation("out");
    // The records come with a later reply, so the callback carries its own copy of the type.
    const auto showRecord =
        WhileOpen([type = type_](const auto& record) { OpenWindow(ExpeditionRecordParam{record, type}); });
    const auto install = [&menu](const std::string& name, const char* text, std::function<void()> tapped) {
      menu->At(name + "/btn_label")->setString(tr(text));
      // The action is stored in the handler of a button on this menu. It runs first, because the
      // event then closes the menu that holds it.
      menu->At(name)->OnClick([tapped = std::move(tapped)](const Ref<Node>&) {
        tapped();
        PostEvent(EVENT_TYPE::e_event_type_close_floating_window);
      });
    };
    // Made while the place is known; both buttons keep copies, so they don't depend on levels_
    // once the menu is open.
    const ExpeditionLevelParam level{type_, GetLevel(place)};
    install("record_btn", "loc_expedition_record",
            [=] { RequestExpeditionRecord(level.chapterCfg->intValue("id"), showRecord); });
    install("attack_btn", "loc_expedition_button_attack", [level] { OpenWindow(kExpeditionAttackWindow, level); });
    // The menu lies in a window of its own, so the anchor's place has to be given in world
    // coordinates.
    OpenWindow(FloatingWindowParam{.node = menu, .position = anchor.convertToWorldSpace({0, 0})});
  }

  // A sweep repeats the last cleared level, so a player without one gets that reason first,
  // whatever the number of sweeps left.
  void OpenSweep() {
    if (GetExpeditiontPassNumByType(type_) <= 0) {
      WarnKey("loc_expedition_sweep_tips");
    } else if (GetExpeditiontPassDataByType(type_)->sweep <= 0) {
      WarnKey("loc_expedition_sweep_not_enough");
    } else {
      OpenWindow(kExpeditionSweepWindow, ExpeditionTrialParam{type_});
    }
  }

  int type_ = 0;                        // of ExpeditionType
  std::vector<Ref<ConfigRow>> levels_;  // on the map
  Ref<GUIScrollSlider> map_;
};

const RegisterWindow<WindowExpeditionChapter> kExpeditionChapter(kExpeditionTrialWindow);

}  // namespace
