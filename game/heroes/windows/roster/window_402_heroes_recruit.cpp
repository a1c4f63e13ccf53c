/*
 * Drives the recruiting screen, where tabs pick a pool and selectPoolId_ decides which art,
 * prices, free draw and advert the page shows. Handlers change a field and then call UpdateUI,
 * which redraws the page from the current state. A draw that waits in playedDraw_ goes out when
 * the book animation ends, and the event of the finished recruitment either starts the next draw
 * or returns the page to idle. The two event pools have views of their own, ssPage_ and sssPage_,
 * which are cleared while another pool is selected.
 */
#include "game/heroes/windows/roster/window_402_heroes_recruit.h"

#include <algorithm>
#include <iterator>

#include "game/activity/activity_requests.h"
#include "game/activity/data_activity_server.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/safe_area.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/texture_pool.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/guide/focus.h"
#include "game/heroes/recruit.h"
#include "game/heroes/windows/roster/recruit_window.h"
#include "game/heroes/windows/roster/window_404_heroes_reward.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "game/shop/data_shop.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/ui/node.h"
#include "host/ui/scroll_slider.h"

using namespace EVENT_TYPE;

namespace {

constexpr int kWishList = 950, kActivity = 951, kScoreShop = 952;

// The ordinary pool must stay first, because GetLook falls back to the first row for an id that
// has none. The null entries belong to the event pools: UpdateUI reads the book and broadcast
// skins in its book page branch, so a new book page needs both strings.
constexpr RecruitPoolLook kLooks[] = {
    {RecruitPool::kOrdinary, "idle", "book_ordinary1", "recruit2", "skin2"},
    {RecruitPool::kSenior, "idle", "book_senior1", "recruit", "skin1"},
    {RecruitPool::kLimited, "idle", "book_activity1", "recruit", "skin2"},
    {RecruitPool::kSSEvent, "ss", nullptr, "ss_unbox", nullptr},
    {RecruitPool::kSSSEvent, "sss", nullptr, "sss_unbox", nullptr},
};

// Whether a pool is open now, and so has a tab.
bool IsListed(const ConfigRow& pool) {
  // The dated pools follow their configured period, while the event pools follow a function
  // unlock. An id outside these five gets no tab, even if the table has a row for it.
  switch (pool.intValue("id")) {
    case RecruitPool::kOrdinary:
    case RecruitPool::kSenior:
    case RecruitPool::kLimited: {
      const std::string& start = pool.strValue("start_date");
      // A start of "0" means no time limit, and over_date isn't read then. Otherwise both ends
      // count as open: with a period from 1000 to 2000, the pool is listed at 1000 and at 2000 but
      // not at 2001.
      if (start == "0") return true;
      const std::int64_t now = timeutils::GetCurrentTime();
      return timeutils::ToUnixTimeStamp(start) <= now && now <= timeutils::ToUnixTimeStamp(pool.strValue("over_date"));
    }
    case RecruitPool::kSSEvent: return IsFuncOpen(FUNC_UNLOCK_TYPE::funcSS);
    case RecruitPool::kSSSEvent: return IsFuncOpen(FUNC_UNLOCK_TYPE::funcSSS);
    default: return false;
  }
}

}  // namespace

// ---- Opening and closing ----

void WindowHeroesRecruit::InitUI() {
  InitScreen("ui_commander_recruit.ani");
  SetAcceptBackKey(false);
  PlaceInSafeArea(root->At("left_top"), {0, 1});
  PlaceInSafeArea(root->At("right_top"), {1, 1});
  mainPage_ = PanelAt(root, "yici", "fanhui");
  previewPage_ = PanelAt(root, "fanhui", "yici");
  SetButtonText(ButtonAt(root, "back"), tr("loc_hud_recruit_button"));
  SetButtonText(ButtonAt(root, "reward"), tr("loc_commander_recruit_reward"));
  previewPage_->At("title_label")->setString(tr("loc_commander_recruit_reward"));
  PartAt(root, "broadcast_anim/title_label")->setString(tr("loc_commander_recruit_show"));
  SetButtonText(ButtonAt(root, "skip"), tr("loc_commander_recruit_skip"));
  previewPage_->setVisible(false);
  // UpdateFreeDraw, UpdateButtons and OnUpdate use this timer without testing it, so it has to
  // exist before the first UpdateUI.
  freeDraw_.emplace(mainPage_->At("time_label"));
  CreateLists();
  ssPage_.InitView(PartAt(root, "ss_anim"), RecruitPool::kSSEvent);
  sssPage_.InitView(PartAt(root, "sss_anim"), RecruitPool::kSSSEvent);

  root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) { OnButton(button, event); };
  root->callbackAnimEnd = [this](const Ref<Node>& node, const std::string& animation) {
    if (node != root) return;
    if (animation == "idle") UpdateFlipX();
    // The exchange empties playedDraw_ before SendDraw runs, so the same draw can't go out twice
    // if the animation ends again.
    if (animation == "book_anim" && playedDraw_) SendDraw(*std::exchange(playedDraw_, {}));
  };
  callbackOnUpdate = [this](double) { OnUpdate(); };
}

// The window object is used again for later openings, so a focus or a waiting draw left from the
// last one is dropped before anything is shown.
void WindowHeroesRecruit::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  focusLayer_.reset();
  playedDraw_.reset();
  selectPoolId_ = ReadParam<HeroesRecruitParam>(param)->selectPoolId;
  // For an unknown id GetLook returns the ordinary row, whose poolId then differs from the id
  // asked for. If 99 has no row, the comparison fails and the ordinary pool is selected.
  if (GetLook().poolId != selectPoolId_) selectPoolId_ = RecruitPool::kOrdinary;  // no pool that this version knows
  BuildPoolList();
  BuildPreview();
  // UpdateUI starts the idle animation itself for the event pools, but merely resumes or pauses it
  // on a book page, so here it has to be started.
  if (IsBookPage()) root->playAnimation(GetLook().idle);
  UpdateUI();
  // This runs slightly after the opening. The resource bar is opened first and looked up
  // afterwards to give it the skin of the selected pool, and the lookup is tested because it can
  // come back empty.
  const auto enter = [this] {
    PostEvent(e_event_trigger_event_enter_hero_recruit_ui);
    OpenWindow(ResourceBarParam{.isForceNotFlipX = true, .frontWindowId = OnGetWindowType()});
    if (const auto bar = GetResourcesBar()) bar->UpdateViewSkin(GetLook().resourceBar, {}, OnGetWindowType());
  };
  scheduleOnce(enter, 0.01, "enter");
}

void WindowHeroesRecruit::GoBack() {
  WindowBase::GoBack();
  ssPage_.ClearView();
  sssPage_.ClearView();
}

// ---- Pools ----

const RecruitPoolLook& WindowHeroesRecruit::GetLook() const {
  const auto look = std::ranges::find(kLooks, selectPoolId_, &RecruitPoolLook::poolId);
  return look == std::end(kLooks) ? kLooks[0] : *look;
}

// The result is null when the table has no row for the pool, so callers test it before they read
// prices.
Ref<ConfigRow> WindowHeroesRecruit::GetPool() const { return TD.getTable("ct_hero_recruit").row(selectPoolId_); }

// Keeps the order of the table's rows. The dates are checked at this moment, so a pool that runs
// out later stays in pools_ until the list is built again.
void WindowHeroesRecruit::BuildPoolList() {
  pools_.clear();
  for (const auto& pool : TD.getTable("ct_hero_recruit").m_rows) {
    if (IsListed(*pool)) pools_.push_back(pool->int32Value("id"));
  }
}

void WindowHeroesRecruit::ShowTab(int poolId, const Ref<Node>& row) {
  row->setSkin(ToText(poolId));
  row->playAnimation(poolId == selectPoolId_ ? "Push" : "Release", -1, true);
  // The id is captured by value and the callback is set on each call, so a row that is filled
  // again for another pool answers for the new one.
  row->callbackButton = [this, poolId](const Ref<Node>&, YXButtonEvent event) { TapTab(poolId, event); };
  row->At("name_label")->setString(Local::GetCommanderRecruitPoolName(poolId));
  // The comparison relies on the ids of the book pools not exceeding kLimited and on those of the
  // event pools lying above it.
  const bool isRed = poolId <= RecruitPool::kLimited ? IsShowRecruitPageRedPoint(poolId) : GetSRecruitRed(poolId);
  row->At("reddot")->setVisible(isRed);
}

void WindowHeroesRecruit::TapTab(int poolId, YXButtonEvent event) {
  if (event == YXButtonEventTouchUpOutside) return tabs_->refresh();  // it looked pressed
  if (event != YXButtonEventClick) return;
  // While the guide holds the focus, a tap must not change the pool. The refresh takes back the
  // pressed look.
  if (IsFocusHere(focusLayer_, root)) return tabs_->refresh();
  selectPoolId_ = poolId;
  // A draw may still be waiting for the book animation. Without this reset it would be sent after
  // the player has moved to another pool.
  playedDraw_.reset();
  if (IsBookPage()) {
    BuildPreview();
    root->playAnimation(GetLook().idle);
  }
  UpdateUI(true);
}

// ---- The page ----

void WindowHeroesRecruit::UpdateUI(bool isPush) {
  // isPreview_ survives a visit to an event pool, but it counts only on a book page, so the
  // preview is back when the player returns to one.
  const bool isBookPage = IsBookPage(), isPreview = isBookPage && isPreview_;
  mainPage_->setVisible(!isPreview);
  previewPage_->setVisible(isPreview);
  ButtonAt(root, "uibound")->setEnabled(isPreview);
  SetButtonLook(ButtonAt(root, "skip"), skipAnimation_ ? "activation" : "not_activation");
  tabs_->refresh();
  if (isBookPage) {
    UpdateButtons();
    PartAt(root, "broadcast_anim")->setSkin(GetLook().broadcast);
    UpdateBroadcast();
    if (isPreview) {
      previewList_->refresh(true);
      // The book stands still behind the preview and goes on from the same place once the preview
      // is closed.
      root->pauseAnimation();
      previewPage_->playAnimation("Push");
    } else {
      root->resumeAnimation();
    }
  } else {
    root->playAnimation(GetLook().idle);
  }
  // At most one of the two pages matches, and the other is cleared on each UpdateUI. ClearView
  // must therefore bear being called on a page that is already empty.
  for (const auto& [pool, page] : {std::pair{RecruitPool::kSSEvent, &ssPage_}, {RecruitPool::kSSSEvent, &sssPage_}}) {
    if (selectPoolId_ == pool) {
      page->UpdateView(skipAnimation_, isPush);
    } else {
      page->ClearView();
    }
  }
  if (const auto bar = GetResourcesBar()) bar->UpdateViewSkin(GetLook().resourceBar, {}, OnGetWindowType());
  mainPage_->At("special_label")->setVisible(selectPoolId_ == RecruitPool::kSenior);
  UpdateFlipX();
}

void WindowHeroesRecruit::UpdateFlipX() { NodeFlipXAdaptation(root); }

// Without a record the free draw stays as it was.
void WindowHeroesRecruit::UpdateFreeDraw() {
  const auto record = GetRecruitInfo(selectPoolId_);
  if (!record) return;
  mainPage_->At("special_label")->setString(tr("loc_commander_recruit_normal_special_count", {record->specialTimes}));
  freeDraw_->Start(*record);
}

// Settles what the single draw button offers, in this order: a free draw, then an advert that is
// ready, then the normal price. OnButton later relies on isAdvertSpent_ as it was set here.
void WindowHeroesRecruit::UpdateButtons() {
  const auto pool = GetPool();
  if (!pool) return;
  // The timer has to take over the newest record before IsFree is asked below.
  UpdateFreeDraw();
  const bool isFree = freeDraw_->IsFree(*pool);
  // A free draw hides the advert. With an advert that is ready and adFree unset, the single button
  // turns green and the separate advert button isn't offered; with adFree set, the same advert
  // stays on its own button, which also gets a mark.
  advert_ = isFree ? std::nullopt : FindAdvert();
  isAdvertSpent_ = advert_ && !gShopData.adFree && advert_->IsReady();
  const bool looksFree = isFree || isAdvertSpent_, offersAdvert = advert_ && !isAdvertSpent_;

  const Ref<Node> one = ButtonAt(root, "yici"), ten = ButtonAt(root, "duoci"), ad = ButtonAt(root, "ad");
  const Ref<Node> buttons = GroupAt(root, {one, ten});
  buttons->setSkin(offersAdvert ? "skin2" : "skin1");
  SetButtonLook(one, looksFree ? "green_xc1" : "yellow_xc1");
  SetButtonText(one, looksFree ? tr("loc_commander_recruit_free")
                               : GetRecruitCostText(GetRecruitCost(*pool, RecruitType::single)));
  GetButtonMark(one)->setVisible(looksFree);
  if (offersAdvert) {
    SetButtonLook(ad, "green_xc1");
    // The text counts down by adverts watched, whereas FindAdvert decides by adverts claimed. With
    // a limit of 5 and 2 watched it gets 3 and 5.
    SetButtonText(ad, tr("loc_adv_button_" + ToText(advert_->id), {advert_->limit - advert_->watched, advert_->limit}));
    GetButtonMark(ad)->setVisible(gShopData.adFree);
    buttons->At("ad_tips_label")->setString("");
  }
  const RecruitCost cost = GetRecruitCost(*pool, RecruitType::ten);
  SetButtonText(ten, GetRecruitCostText(cost));
  GetButtonMark(ten)->setVisible(cost.sufficient);

  RecruitTexPool.ShowFrame(mainPage_->At("bg"), pool->strValue("bg_img"));
  mainPage_->At("static_book")->setSkin(GetLook().book);
  mainPage_->At("number_label")->setString(tr("loc_commander_recruit_times", {pool->intValue("multi_times")}));
}

// Returns nothing unless the pool is ordinary or senior, its advert is configured and may be
// shown, and claims are left. With a limit of 3, the advert is offered at 2 claims and gone at 3.
std::optional<WindowHeroesRecruit::Advert> WindowHeroesRecruit::FindAdvert() const {
  if (selectPoolId_ != RecruitPool::kOrdinary && selectPoolId_ != RecruitPool::kSenior) return {};
  // The advert's id is derived from the pool's: pool 2 would give 10002. The same number completes
  // the text key of the advert button.
  Advert advert{.id = 10'000 + selectPoolId_};
  const auto row = TD.getTable("ct_advertisment_config").row(advert.id);
  if (!row || !AdvertismentIsShow(row)) return {};
  const AdvertCounts counts = GetFuncAdvertismentById(advert.id);
  advert.watched = counts.watched;
  advert.claimed = counts.claimed;
  advert.limit = row->int32Value("daily_limited");
  return advert.claimed < advert.limit ? std::optional(advert) : std::nullopt;
}

void WindowHeroesRecruit::OnUpdate() {
  if (!IsBookPage()) return;
  ReportActivityEnd();
  // The end of the wait changes the button from a price to a free draw, so the page is drawn again
  // without any input.
  if (freeDraw_->HasEnded()) UpdateUI();
}

// ---- Buttons ----

void WindowHeroesRecruit::OnButton(const Ref<Node>& button, YXButtonEvent event) {
  const std::string& type = button->buttonType();
  if (event != YXButtonEventClick) return;
  // While the guide points at a button, clicks on others stop here.
  if (IsFocusHere(focusLayer_, root) && !FollowFocus(focusLayer_, button)) return;
  if (type == "back") {
    GoBack();
    PostEvent(e_event_trigger_event_hero_recruit_close);
  }
  if (type == "reward" || type == "fanhui") {
    isPreview_ = type == "reward";
    UpdateUI();
  }
  if (type == "skip") {
    skipAnimation_ = !skipAnimation_;
    UpdateUI();
  }
  // The same button stands for two kinds of draw. It must send the advert type when UpdateButtons
  // made it look free because of an advert, and the single type otherwise.
  if (type == "yici") RecruitHeroes(isAdvertSpent_ ? RecruitType::advert : RecruitType::single);
  if (type == "duoci") RecruitHeroes(RecruitType::ten);
  if (type == "ad") RecruitHeroes(RecruitType::advert);
  if (type == "leiji") OpenActivity();
  if (type == "jifen") OpenWindow(kScoreShop);
  if (type == "card") OpenWishList();
  if (type == "xinxi") {
    const std::string text = tr("loc_commander_recruit_info_" + ToText(selectPoolId_));
    OpenWindow(RuleTextParam{.title = tr("loc_intro"), .content = text});
  }
}

void WindowHeroesRecruit::OpenWishList() {
  // This is the key of the setting that holds the number of draws, not the number itself. If the
  // setting reads 30 and the player has drawn 12 times, the warning names 18.
  constexpr int kDrawsThatOpenIt = 8;
  const auto record = GetRecruitInfo(selectPoolId_);
  if (!record) return;
  if (record->wish) {
    OpenWindow(kWishList);
    return;
  }
  const std::int64_t needed = ToWholeNumber(GetHeroCommonCfg(kDrawsThatOpenIt)).value_or(0);
  WarnKey("loc_recruit_wishlist_open_tips", {needed - record->totalTimes});
}

// ---- The activity that rewards the number of draws ----

void WindowHeroesRecruit::OpenActivity() {
  const auto activity = GetActivityByModuleId(ActivityType::recruitLimit);
  if (!activity) return;
  RequestActivityById(activity->activityId, WhileOpen([] { OpenWindow(kActivity); }));
}

// Keeps the local record at once so that ReportActivityEnd has something to work with, then looks
// it up again when the request is answered. activity_ can be empty after that.
void WindowHeroesRecruit::TakeActivity() {
  activity_ = GetActivityByModuleId(ActivityType::recruitLimit);
  if (!activity_) return;
  RequestActivityById(
      activity_->activityId, WhileOpen([this] { activity_ = GetActivityByModuleId(ActivityType::recruitLimit); }));
}

void WindowHeroesRecruit::ReportActivityEnd() {
  if (!activity_ || isActivityEndReported_ || activity_->endTime == ActivityRecord::kEndless) return;
  // endTime is in seconds and the server clock in milliseconds. An end of 1700 becomes 1700000 and
  // is reported from that millisecond on.
  if (activity_->endTime * 1000 > static_cast<double>(ServerMilliseconds())) return;
  // Set before the request, because OnUpdate comes back here again and again and would otherwise
  // send it repeatedly until the answer arrives.
  isActivityEndReported_ = true;
  RequestActivityOverSendReward({.activityId = activity_->activityId}, WhileOpen([this] { UpdateUI(); }));
}

// ---- Events ----

bool WindowHeroesRecruit::OnDoEvent(const Event& event) {
  // If the button can't be found, the focus stays as it was and the page isn't blocked by a layer
  // that points at nothing.
  const auto point = [this](const char* type) {
    if (const Ref<Node> button = FindButton(root, type)) focusLayer_ = HoldFocus(button);
  };
  switch (event.GetEvent()) {
    case e_event_type_commander_recruit_updated:
    case e_event_type_lua_view_goback:
    case e_event_type_activity_chanage_hero_update:
    case e_event_type_update_func_advertisment: UpdateUI(); break;
    case e_event_type_commander_recruit_finish: {
      // The reward window sends the type of the draw that the player asked for there. The default
      // of -1 is negative and means that no further draw follows.
      const int next = TakeTableFromAddress<RecruitFinishedParam>(event.tableAddress)->recruitType;
      if (next < 0) {
        ReturnToIdle();
      } else {
        RecruitHeroes(next);
      }
      // Done after either outcome, since the draws just made may have changed the activity's
      // progress.
      TakeActivity();
      break;
    }
    case e_event_type_hero_recruit_error: ReturnToIdle(); break;
    case e_event_type_res_bar_restore:
      if (const auto bar = GetResourcesBar()) bar->UpdateViewSkin(GetLook().resourceBar, {}, OnGetWindowType());
      break;
    case e_event_ss_recruit_log:
      if (selectPoolId_ <= RecruitPool::kSenior) UpdateBroadcast();
      break;

    // ---- The guide ----
    case e_event_trigger_action_focus_recruit_one_button: point("yici"); break;
    case e_event_trigger_action_focus_recruit_close_button: point("back"); break;
    case e_event_trigger_action_guide_end: focusLayer_.reset(); break;
    default: break;
  }
  return true;
}

namespace {
const RegisterWindow<WindowHeroesRecruit> kHeroesRecruit(HeroesRecruitParam::kWindow);
}
