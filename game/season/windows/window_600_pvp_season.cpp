// The season of attacks on other players' cities: its hero, the player's rank, the track of rewards for his stars, and
// the search for somebody to attack. Open it with OpenPvpUI.
#include <algorithm>
#include <cmath>
#include <string>
#include <utility>
#include <vector>

#include "game/battle/data_battle.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/logger.h"
#include "game/common/register_window.h"
#include "game/common/safe_area.h"
#include "game/common/server_timing.h"
#include "game/common/spine_figure.h"
#include "game/common/texture_pool.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/common/while_shown.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/guide/focus.h"
#include "game/heroes/windows/detail/window_411_hero_detail.h"
#include "game/icons/hero_icons.h"
#include "game/icons/item_icon.h"
#include "game/player/config_models.h"
#include "game/player/profile.h"
#include "game/season/data_season.h"
#include "game/season/windows/window_605_pvp_battle_shield.h"
#include "game/tips/hero_tips.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/ui/node.h"

namespace {

// The window draws one season from the store's record, its config row and a track of rewards.
// Opening it runs PrepareData, which fills the fields and rebuilds the track items, and then
// UpdateUI, which draws from them; a change of day requests the record anew and repeats both
// steps. The list's callbacks read the items by index, so the data has to be ready before the
// track is refreshed. UpdateTime runs on the update callback, moves the window from the fight to
// its settlement and drives the shield's label. Claimed rewards are noted in gBattleData, where
// the track looks them up again.
constexpr auto kStar = "{T=rich/star_icon_battle_11.png}";

// Rounds down, so 1500 ms ahead gives 1 and 1 ms past gives -1 instead of 0. UpdateTime relies on
// this to change phase as soon as the moment is over.
double GetSecondsLeft(double time) {  // until a time in ms; below 0 as soon as it has passed
  return std::floor((time - static_cast<double>(ServerMilliseconds())) / 1000);
}

// ---- The track of rewards ----

enum Prototype { kStart, kSegment, kEnd };
// ShowTrackItem uses the value as an index into its skins, so the order has to match there.
enum Fill { kEmpty, kHalf, kFull };

// One cell of the track. Only a segment has a star range and a reward; in the start and the end
// `reward` stays null.
struct TrackItem {
  // The list takes this value as the kind of the row, which selects the layout file and the
  // height.
  Prototype prototype = kStart;
  Fill status = kEmpty;
  int left = 0, mid = 0, right = 0;  // stars: the reward stands at `mid`
  Ref<ConfigRow> reward;             // of ct_seasons_active_reward
};

// The values are those of the column `type` in the reward's row.
enum RewardKind { kItem = 1, kHeroCard = 2 };
// Cast to an index into the looks of ShowHeroCard and the skins of ShowRewardIcon: a new state
// needs an entry in both, at the same position.
enum class RewardState { ahead, reached, claimed };

// A claim outranks the stars. An ID without an entry counts as not claimed, and find() adds none
// to the shared map. Exactly the required number of stars is enough: 20 stars reach a reward at
// 20.
RewardState GetRewardState(const ConfigRow& reward, int stars) {
  const auto state = gBattleData.pvpRewardState.find(reward.intValue("id"));
  if (state != gBattleData.pvpRewardState.end() && state->second == kPvpRewardClaimed) return RewardState::claimed;
  return stars >= reward.intValue("star") ? RewardState::reached : RewardState::ahead;
}

void ShowHeroCard(const Ref<Node>& icon, const ConfigRow& hero, RewardState state) {
  // One pair of animation and skin for each RewardState, in its order.
  static constexpr std::pair<const char*, const char*> kLooks[] = {
      {"Push", "ordinary"}, {"effects", "ordinary_effects"}, {"Push", "reward_complete"}};
  const auto& [animation, skin] = kLooks[static_cast<int>(state)];
  // The same icon node can hold a hero card or an item, so each branch loads its own layout before
  // it fills in the parts.
  icon->changeFile("popup_consume_material_hero_small_card_item.ani");
  ShowHeroHeadIcon(
      icon, {.heroModelId = hero.intValue("hero_id"),
             .star = hero.int32Value("init_star"),
             .level = 1,
             .animName = animation,
             .skinName = skin});
  icon->At("number_label")->setVisible(false);
}

// The type decides in which table the item_id is looked up, since heroes and items have separate
// IDs. If the row is missing, the icon is hidden and the ID logged, and the rest of the track
// still shows.
void ShowRewardIcon(const Ref<Node>& icon, const ConfigRow& reward, RewardState state) {
  static constexpr const char* kSkins[] = {"reward", "effects", "reward_complete"};
  const std::int64_t id = reward.intValue("item_id");
  const bool isHero = reward.intValue("type") == kHeroCard;
  const Ref<ConfigRow> row = isHero ? GetHeroCfgById(id) : GetItemById(id);
  // Set in both cases, so that an icon which was hidden for a missing row comes back for a valid
  // one.
  icon->setVisible(bool(row));
  if (!row) {
    logger.info("season reward %lld: there is no %s %lld", static_cast<long long>(reward.intValue("id")),
                isHero ? "hero" : "item", static_cast<long long>(id));
  } else if (isHero) {
    ShowHeroCard(icon, *row, state);
  } else {
    icon->changeFile("ui_package_prop.ani");
    icon->playAnimation("Push");
    UpdateItemIcon(
        icon, {.row = row, .count = reward.intValue("item_num"), .itemId = id}, false, kSkins[static_cast<int>(state)]);
  }
}

class WindowPvpSeason : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("ui_pvp_competition_season.ani");
    // The mask covers the whole screen, while the three groups below are placed within the safe
    // area, at its bottom left, right middle and top left.
    root->At("mask")->setContentSize(GetScreenSize());
    PlaceInSafeArea(root->At("left_bottom"), {0, 0});
    PlaceInSafeArea(root->At("right"), {1, 0.5});
    PlaceInSafeArea(root->At("left_top"), {0, 1});
    // Files and heights are listed in the order of Prototype: start, segment, end. The callbacks
    // read sliderdata_ when they are called, so a rebuilt track needs a refresh but no new list.
    track_ = CreateList(
        PartAt(root, "slider"),
        {.count = [this] { return Count(sliderdata_); },
         .files = {"season_reward_progress_start.ani", "season_reward_progress_middle.ani",
                   "season_reward_progress_end.ani"},
         .heights = {58, 76, 58},
         .kind = [this](int index) { return static_cast<int>(sliderdata_[index].prototype); },
         .show = [this](int index, const Ref<Node>& node) { ShowTrackItem(sliderdata_[index], node); },
         .click =
             [this](int index, const Ref<Node>& button) {
               // ClaimReward dereferences the item's reward, so a button of this type may stand
               // only in the layout of a segment.
               if (button->buttonType() == "prop") ClaimReward(index);
             },
         .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
    // Scrolling can bring the advertised reward into sight or out of it, so the bubble is checked
    // again whenever the track moves.
    track_->callbackSliderUpdatePosition = [this](const auto&, int, const auto&, double) { ShowBubble(); };
    root->OnClick([this](const Ref<Node>& button) { OnButton(button->buttonType()); });
    root->OnAnimationEnd("into", [] { PostEvent(EVENT_TYPE::e_event_trigger_event_enter_pvp_ui); });
    callbackOnUpdate = [this](double) { UpdateTime(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Starts from the fight on each opening. UpdateTime, at the end of the time setup in UpdateUI,
    // corrects this at once if the settlement has begun, and recolours the search button with it.
    isWindUp_ = false;
    root->playAnimation("into");
    PrepareData();
    UpdateUI();
    root->scheduleOnce(OpenPvpTierChangeUI, 0.01, "OpenPvpTierChangeUI");
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_task_focus_pvp_match_button: FocusOneButton(FindButton(root, "sousuo"), 0); break;
      case EVENT_TYPE::e_event_type_span_day_time_stamp:
        // The reply comes later and may bring another season, so the data is prepared again before
        // anything is drawn.
        RequestPvpSeasonInfo(WhileShown(this, [](auto& window) {
          window.PrepareData();
          window.UpdateUI();
        }));
        break;
      case EVENT_TYPE::e_event_type_replay_finishi_openlog: OpenPvpBattleReportUI(kPvpAttacks); break;
    }
    // The base class gets the events handled above as well, and the result is true whatever the
    // event was.
    WindowBase::OnDoEvent(event);
    return true;
  }

 private:
  void OnButton(const std::string& type) {
    // The number under which WindowPvpMilitaryRanking registers itself.
    constexpr int kRanks = 602;
    if (type == "fanhui") GoBack();
    if (type == "shuoming") OpenWindow(RuleTextParam{.title = tr("loc_intro"), .content = tr("loc_pvp_info")});
    if (type == "fangda" && heroId_ > 0) OpenWindow(HeroDetailParam{.modelId = heroId_});
    if (type == "rizhi") OpenPvpBattleReportUI(kPvpAttacks);
    if (type == "junxian") OpenWindow(kRanks);
    if (type == "box") OpenWindow(kPvpRankRewardWindow);
    // importantIdx_ is 0 when no reward is advertised, and then there is no row to go to.
    if (type == "tips" && importantIdx_ > 0) track_->jumpToRow(GetRowBefore(importantIdx_));
    if (type == "sousuo") BeginMatchPlayer();
    // shieldTime_ drops to 0 or below when the shield has run out, and then the button does
    // nothing.
    if (type == "tishi" && shieldTime_ > 0) {
      OpenWindow(PvpBattleShieldParam{ToWholeSeconds(shieldTime_)});
    }
  }

  // ---- Data ----

  void PrepareData() {
    // An empty record stands in until the store has one, so season_ is never null after this and
    // is used without a check. seasonCfg_ can be null and is checked at each use.
    season_ = gBattleData.pvpSeasonInfo ? gBattleData.pvpSeasonInfo : MakeRef<PvpSeasonRecord>();
    seasonCfg_ = TD.getTable("ct_seasons_config").row(season_->GetSeason());
    pvpRemainTimes_ = GetPvpRemainTimes(*season_);
    // A last update at 0 lies far more than a second back, so the next UpdateShield redraws the
    // label without waiting.
    shieldTime_ = lastUpdateTime_ = 0;
    PrepareTrack();
  }

  // Cuts the stars into adjoining segments whose borders lie halfway between two rewards. Rewards
  // at 10, 20 and 40 give 0-15, 15-30 and 30-40. With 17 stars the first is full, the second half
  // and the third empty, and curIdx_ becomes 3, as the start is item 1. The rows are taken in the
  // order of the table and need ascending stars.
  void PrepareTrack() {
    const auto rewards = TD.getTable("ct_seasons_active_reward").rowsInt("season_id", season_->GetSeason());
    const auto getStar = [&](std::size_t i) { return rewards[i]->int32Value("star"); };
    const int stars = season_->active;
    importantReward_ = {};
    importantIdx_ = curIdx_ = 0;
    sliderdata_ = {{.prototype = kStart}};
    int left = 0;
    for (std::size_t i = 0; i < rewards.size(); ++i) {
      const bool isLast = i + 1 == rewards.size();
      // The last segment ends at its own reward, as no further one follows. The division drops the
      // fraction: 10 and 25 meet at 17.
      const int star = getStar(i), right = isLast ? star : (star + getStar(i + 1)) / 2;
      // Adds a state of 0 for a reward that has none yet; a state that is already known, such as
      // claimed, is kept.
      gBattleData.pvpRewardState.try_emplace(rewards[i]->intValue("id"), 0);
      sliderdata_.push_back(
          {.prototype = kSegment,
           .status = stars < left    ? kEmpty
                     : stars < right ? kHalf
                                     : kFull,
           .left = std::exchange(left, right),
           .mid = star,
           .right = right,
           .reward = rewards[i]});
      // Taken after the push, so the count is the position of the new item, counted from 1 and
      // including the start.
      const int item = Count(sliderdata_);
      // Takes the first marked reward that is still ahead. Once the stars reach it, the next
      // preparation moves on to a later one, or to none.
      if (star > stars && !importantReward_ && rewards[i]->intValue("important") == 1) {
        importantReward_ = rewards[i];
        importantIdx_ = item;
      }
      // The first reward that is still ahead, or the last one if all are reached. Without any
      // rewards it stays 0, and UpdateUI doesn't jump.
      if (curIdx_ == 0 && (star > stars || isLast)) curIdx_ = item;
    }
    // Without rewards this is the start, whose status is empty, so the end is empty, too.
    const Fill last = sliderdata_.back().status;
    sliderdata_.push_back({.prototype = kEnd, .status = last});
  }

  // ---- The window ----

  void UpdateUI() {
    ShowSeason();
    ShowSearchButton();
    // Hidden until UpdateShield, which UpdateTime calls below, finds time left. After the
    // settlement UpdateTime returns earlier, and the shield stays hidden.
    GetShield()->setVisible(false);
    GetShield()->At("time_label")->setString(tr("loc_seasons_protect_time", {shieldTime_}));
    // No countdown that is drawn can be -1, so the label is written even if the number of seconds
    // is the same as before.
    shownLeft_ = -1;
    UpdateTime();

    const MilitaryRank rank = GetPlayerRankData(DataPlayer.GetBadge());
    const Ref<Node> rankAnim = GetButtonFace(ButtonAt(root, "junxian"));
    rankAnim->setSkin("not_ranking");
    if (rank.row) rankAnim->At("icon")->changeTextureName(rank.row->strValue("icon_name"));
    rankAnim->At("name_label")->setString(Local::GetRankName(rank.rank));
    rankAnim->At("number_label")->setString(ToText(DataPlayer.GetBadge()));
    // A player who has since lost a rank may have made more attacks than the new rank allows.
    PartAt(root, "number_label")->setString(tr("loc_seasons_match_times", {std::max(0.0, pvpRemainTimes_)}));
    for (const auto& [type, text] :
         {std::pair("rizhi", "loc_seasons_battle_log"), {"box", "loc_seasons_rank_rewards"}}) {
      const Ref<Node> button = ButtonAt(root, type);
      SetButtonText(button, tr(text));
      GetButtonMark(button)->setVisible(false);
    }
    PartAt(root, "title_label")->setString(tr("loc_seasons_active_title"));
    // This reward was chosen because the stars don't reach it yet, so its state needs no lookup.
    if (importantReward_) {
      ShowRewardIcon(GetBubble()->At("prop_anim"), *importantReward_, RewardState::ahead);
    }
    // The list has to know the new items before it can jump to one of them, and the bubble depends
    // on where the jump ends.
    track_->refresh();
    // Items 1 to 3 already show from the first row, so the track starts there instead of at the
    // item itself, which GetRowBefore would give.
    if (curIdx_ > 0) track_->jumpToRow(curIdx_ < kThirdItem ? 0 : GetRowBefore(curIdx_));
    ShowBubble();
  }

  // Works without a config row, too: the badges and the hero's ID become 0, and the hero is hidden
  // unless the table has one with that ID.
  void ShowSeason() {
    const int season = season_->GetSeason();
    PartAt(root, "bg")->changeTextureName("season_" + ToText(season) + "/bg.png");
    PartAt(root, "season_label")->setString(tr("loc_season_title", {season}));
    PartAt(root, "desc_label")
        ->setString(tr("loc_seasons_rewards_intro", {seasonCfg_ ? seasonCfg_->intValue("badge") : 0}));
    // Set before ShowSeasonHero, which uses it for the names; the button for the hero's details
    // reads it later.
    heroId_ = seasonCfg_ ? seasonCfg_->intValue("hero") : 0;
    const auto hero = GetHeroCfgById(heroId_);
    PartAt(root, "hero")->setVisible(bool(hero));
    if (hero) ShowSeasonHero(*hero);
  }

  void ShowSeasonHero(const ConfigRow& hero) {
    const std::string nation = GetNationName(hero.int32Value("nation"));
    const int quality = hero.int32Value("quality");
    PartAt(root, "nation_flag")->setSkin(nation);
    ShowFigure(hero);
    const Ref<Node> plate = PartAt(root, "hero/name_anim");
    plate->setSkin(GetHeroQualityBgSkinName(quality));
    plate->At("quality_frame_anim")->setSkin(GetHeroQualityBgSkinName(quality));
    plate->At("level_label_anim")->setSkin(GetHeroQualitySkinName(quality));
    plate->At("alias_label")->setString(Local::GetCommanderAlias(heroId_));
    plate->At("name_label")->setString(Local::GetCommanderName(heroId_));
    plate->At("type_anim")->setSkin("label" + hero.strValue("type"));
    plate->At("emblem_anim")->setSkin(nation);
  }

  // Shows the animated figure if the hero has one, otherwise the still portrait. Even while it is
  // hidden, the portrait serves as the pattern for the figure's depth, anchor and position, so
  // moving it in the layout moves both.
  void ShowFigure(const ConfigRow& hero) {
    const Ref<Node> place = PartAt(root, "hero"), still = place->At("portrait");
    const std::string& spine = hero.strValue("spine");
    still->setVisible(spine.empty());
    if (spine.empty()) {
      // A figure from an earlier drawing would otherwise remain beside the portrait.
      RemoveSpineFigure(place);
      return CommanderTexPool.ShowFrame(still, hero.strValue("portrait"));
    }
    const auto figure = ShowSpineFigure(place, spine, "idle1", still->getLocalZOrder());
    figure->setAnchorPoint(still->getAnchorPoint());
    figure->setPosition(still->getPosition());
    AddSpineTexture(spine + ".png");
  }

  // ---- The track ----

  static constexpr int kThirdItem = 4;  // the first behind three others

  // The row from which an item, counted from 1, is the third that shows; near the ends the item itself.
  int GetRowBefore(int item) const {
    // With 12 items, item 6 gives row 3: rows count from 0, so items 4, 5 and 6 come first. Item 3
    // has too few before it and gives its own row 2; item 11 has too few behind it and gives its
    // own row 10.
    return item >= kThirdItem && item <= Count(sliderdata_) - 3 ? item - 3 : item - 1;
  }

  void ShowTrackItem(const TrackItem& item, const Ref<Node>& node) {
    constexpr double kBar = 78;
    static constexpr const char* kSkins[] = {"empty", "half", "full"};
    if (item.prototype == kStart) return;
    // The end has no half look. It is full only once the stars have reached the last reward.
    if (item.prototype == kEnd) return node->setSkin(item.status == kFull ? "full" : "empty");
    node->setSkin(kSkins[item.status]);
    node->At("star_label")->setString(kStar + ToText(item.mid));
    ShowRewardIcon(node->At("prop_anim"), *item.reward, GetRewardState(*item.reward, season_->active));
    node->At("frame_anim")->playAnimation("idle");
    const int stars = season_->active;
    // The reward stands in the middle of the bar, whatever its stars, so both halves are scaled
    // separately. In a segment 15-30 with its reward at 20, 17 stars give 0.5 * 2 / 5 = 0.2, and
    // 24 stars give 0.5 + 0.5 * 4 / 10 = 0.7. Neither divisor can be 0: a half status means left
    // <= stars < right, so the half that is chosen has a length.
    double share = item.status == kFull ? 1 : 0;
    if (item.status == kHalf) {
      share = stars < item.mid ? 0.5 * (stars - item.left) / (item.mid - item.left)
                               : 0.5 + 0.5 * (stars - item.mid) / (item.right - item.mid);
    }
    ShowBar(node->At("progress_bar"), kBar, share);
    const Ref<Node> bubble = node->At("star_anim");
    // The segments adjoin without overlapping, so the player's stars are shown in one of them at
    // most, and in none when all are full.
    bubble->setVisible(item.status == kHalf);
    bubble->At("star_label")->setString(kStar + ToText(stars));
    // Measured from the middle of the bar: a share of 0.2 gives 15.6 - 39 = -23.4.
    bubble->setPositionX(kBar * share - kBar / 2);
  }

  Ref<Node> GetShield() const { return GetButtonFace(ButtonAt(root, "tishi")); }
  Ref<Node> GetBubble() const { return GetButtonFace(ButtonAt(root, "tips")); }

  // Advertises a reward for as long as it is out of sight.
  void ShowBubble() {
    bool isInSight = false;
    // importantIdx_ counts from 1 and the list from 0. If the list has no node for the item, the
    // reward counts as out of sight.
    if (const Ref<Node> item = importantIdx_ > 0 ? track_->GetItem(importantIdx_ - 1) : Ref<Node>()) {
      const Rect span = track_->GetWorldBoundingBox();
      // The icon's position is relative to its item, so the item converts it before it is compared
      // with the track. This one point decides, not the width of the icon.
      const double x = item->convertToWorldSpace(item->At("prop_anim")->getPosition()).x;
      isInSight = x >= span.x && x <= span.x + span.width;
    }
    GetBubble()->setVisible(importantReward_ && !isInSight);
  }

  // Claims a reward that is reached and not yet claimed. Otherwise, ahead or already claimed, a
  // tap just shows the tip of the hero or item.
  void ClaimReward(int index) {
    const ConfigRow& reward = *sliderdata_[index].reward;
    const Ref<Node> icon = track_->GetItem(index)->At("prop_anim");
    const std::int64_t id = reward.intValue("id"), thing = reward.intValue("item_id");
    if (GetRewardState(reward, season_->active) == RewardState::reached) {
      const auto refresh = [](auto& window) { window.track_->refresh(); };
      // The ID is captured by value, because the track may have been rebuilt when the reply
      // arrives. The claim is noted outside the part that is bound to the window, and before the
      // refresh, which reads it.
      RequestPvpReward(id, [id, show = WhileShown(this, refresh)] {
        gBattleData.pvpRewardState[id] = kPvpRewardClaimed;
        show();
        // The battle button and the combat hub also check again what is waiting.
        PostEvent(EVENT_TYPE::e_event_type_expedition_wipe_success);
      });
    } else if (reward.intValue("type") == kHeroCard) {
      ShowHeroTips(icon, thing);
    } else {
      ShowItemTips(icon, thing, reward.intValue("item_num"));
    }
  }

  // ---- The phases: the fight, its settlement, and the time after ----

  void ShowSearchButton() {
    const Ref<Node> button = ButtonAt(root, "sousuo");
    // Grey is only a look. The button still takes taps, and BeginMatchPlayer then tells why there
    // is no search.
    SetButtonLook(button, isWindUp_ || pvpRemainTimes_ <= 0 ? "grey_kc1" : "blue_kc1");
    SetButtonText(button, tr("loc_seasons_search"));
  }

  // The table's time is in seconds and the server clock in milliseconds. Without a config row the
  // result is 0, so both phases count as long past.
  double GetPhaseEnd(const char* column) const {
    return seasonCfg_ ? 1000 * static_cast<double>(seasonCfg_->Parsed(column, timeutils::ToUnixTimeStamp)) : 0;
  }

  // Counts down to the start of the settlement, and from then on to its end.
  void UpdateTime() {
    double left = GetSecondsLeft(GetPhaseEnd("balance_start"));
    // Acts on a change alone. The reset makes the label appear with its new wording even if both
    // countdowns show the same number.
    if (const bool isWindUp = left < 0; isWindUp != isWindUp_) {
      isWindUp_ = isWindUp;
      shownLeft_ = -1;
      ShowSearchButton();
    }
    if (isWindUp_) left = GetSecondsLeft(GetPhaseEnd("balance_over"));
    // The settlement is over as well: the label keeps its last text, and the shield is no longer
    // updated.
    if (left < 0) return;
    // Stores the new value and compares the old one, so the label is written once for each new
    // second, however often the update runs.
    if (std::exchange(shownLeft_, left) != left) {
      const Ref<Node> label = PartAt(root, "time_label");
      label->setString(tr(isWindUp_ ? "loc_seasons_settlement_countdown" : "loc_seasons_countdown_no_para") +
                       timeutils::FormatTimePeriod2(ToWholeSeconds(left)));
      AdjustNodePos(PartAt(root, "season_label"), label, 3);
    }
    UpdateShield();
  }

  void UpdateShield() {
    // Renewed on each call, ahead of the limit below, because the search and the shield's button
    // read it between two redraws. It can be negative here, so they compare with 0 instead of
    // testing for equality.
    shieldTime_ = GetSecondsLeft(static_cast<double>(season_->protectEndTime));
    // Limits the redrawing to once a second.
    if (MillisecondsSince(lastUpdateTime_) < 1000) return;
    lastUpdateTime_ = ServerMilliseconds();
    shieldTime_ = std::max(0.0, shieldTime_ - 1);
    const Ref<Node> shield = GetShield();
    shield->At("time_label")->setString(timeutils::FormatTimePeriod(ToWholeSeconds(shieldTime_)).text);
    shield->setVisible(shieldTime_ > 0);
    shield->At("deduct_label")->setString(tr("loc_seasons_protect_time_deduct", {GetReduceTime() / kHour}));
  }

  // In whole seconds, from milliseconds; a negative value counts as none.
  std::int64_t GetReduceTime() const { return std::max<std::int64_t>(0, season_->protectReduceTime / 1000); }

  // The checks go from the final to the avoidable: a season that is over, no attacks left, then
  // the shield. Without a shield the search starts at once; with one, only after the player has
  // confirmed the loss of protection time.
  void BeginMatchPlayer() {
    if (isWindUp_) return WarnKey("loc_seasons_over");
    if (pvpRemainTimes_ <= 0) return WarnKey("loc_pvp_no_times_tips");
    // The battle log passes the ID of a record here to strike back; 0 is a search without one.
    if (shieldTime_ <= 0) return RequestPvpBeginMatch(0);
    OpenWindow(ConfirmDialogParam{
        .title = tr("loc_title_tips"),
        .content = tr("loc_seasons_tips_1", {GetReduceTime() / kHour}),
        .buttons = {tr("loc_confirm"), tr("loc_cancel")},
        .onOK = [] { RequestPvpBeginMatch(0); },
        .onEvent = CloseWithQuestion});
  }

  Ref<PvpSeasonRecord> season_;  // the store's own record: a shield that is removed elsewhere falls here, too
  Ref<ConfigRow> seasonCfg_;
  std::int64_t heroId_ = 0;  // of ct_hero
  double pvpRemainTimes_ = 0;

  // The start, one segment for each reward, and the end. Positions in it counted from 1 are what
  // curIdx_ and importantIdx_ hold.
  std::vector<TrackItem> sliderdata_;
  Ref<GUIScrollSlider> track_;
  int curIdx_ = 0, importantIdx_ = 0;  // items from 1: the one to show, and that of the advertised reward; 0: none
  // Null exactly when importantIdx_ is 0.
  Ref<ConfigRow> importantReward_;

  bool isWindUp_ = false;                   // the fight is over
  double shownLeft_ = -1, shieldTime_ = 0;  // seconds
  std::int64_t lastUpdateTime_ = 0;         // of the shield's label, in ms
};

const RegisterWindow<WindowPvpSeason> kPvpSeason(kPvpSeasonWindow);

}  // namespace
