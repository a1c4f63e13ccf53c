/*
 * Shortens one running job, of a building or a symbiosis slot, with items, diamonds or an advert,
 * and counts its time down. UpdateUI looks the job up by param_ and derives lists, skin and price
 * from it, while OnUpdate moves the clock and leaves when the time is up. Items pass through
 * Spend, which may ask first, to UseItem, which takes them from the bag before the server answers
 * and returns them if it refuses. A slot handles one request at a time; items confirmed meanwhile
 * wait in next_ until the success event.
 */
#include "game/items/windows/window_301_item_speedup.h"

#include <algorithm>
#include <functional>
#include <optional>
#include <utility>
#include <vector>

#include "game/building/speedup_advert.h"
#include "game/building/speedup_requests.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/undo.h"
#include "game/common/while_shown.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/hero_symbiosis.h"
#include "game/icons/cost_text.h"
#include "game/items/price.h"
#include "game/items/speedup_job.h"
#include "game/items/taken_items.h"
#include "game/items/windows/supply_lists.h"
#include "game/player/resources.h"
#include "game/player/services.h"
#include "game/tips/explain_tips.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/platform.h"

namespace {

constexpr std::int64_t kFreeTime = 240;  // seconds at the end of a building's job that cost nothing

// In seconds, limited to a lifetime, because the bag may hold more pieces than can be calculated with.
std::int64_t GetWorth(std::int64_t itemId, std::int64_t count) {
  constexpr std::int64_t kLifetime = 3'000'000'000;
  const std::int64_t each = GetSpeedupSeconds(itemId);
  // For pieces of 60 seconds the count stops at 50,000,001, so the product stays far below
  // overflow. The + 1 makes a limited worth exceed the lifetime instead of falling short of it
  // through the division. Items without a worth give 0 and are kept away from that division.
  return each > 0 ? each * std::min(count, kLifetime / each + 1) : 0;
}

std::int64_t GetWorth(const std::vector<ItemRecord>& items) {
  std::int64_t seconds = 0;
  for (const ItemRecord& item : items) seconds += GetWorth(item.itemId, item.count);
  return seconds;
}

// Whether the host is reporting the end of a job, this one or another.
bool IsJobEnd(const Event& event) {
  using namespace EVENT_TYPE;
  if (const auto* building = event.As<event_building_message_back>()) {
    switch (building->GetOperationId()) {
      case e_event_building_message_back_cancel_upgrade:
      case e_event_building_message_back_remove_building:
      case e_event_building_message_back_speedup_upgrade:
      case e_event_building_message_back_speedup_build: return true;
      default: return false;
    }
  }
  if (const auto* soldier = event.As<event_soldier_message_back>()) {
    return soldier->GetOperationId() == e_event_soldier_message_back_cancel_train ||
           soldier->GetOperationId() == e_event_soldier_message_back_speedup_train;
  }
  const auto* army = event.As<event_army_technology_message_back>();
  return army && (army->operationID == e_event_army_upgrade_message_back_cancel_upgrade ||
                  army->operationID == e_event_army_upgrade_message_back_speedup_upgrade);
}

class WindowItemSpeedup : public WindowBase {
 public:
  void InitUI() override {
    InitModal("confirm_window_speed_up.ani");
    root->At("title/title_label")->setString(tr("loc_speedup_title"));
    itemSlider_ = CreateSupplyList(
        root->At("slider_prop"),
        {.count = [this] { return Count(showItems_); },
         .item = [this](int i) { return Describe(showItems_[i]); },
         .click = [this](int i, const Ref<Node>& cell) { UseOne(showItems_[i], cell); }});
    gotoSlider_ = CreateSourceList(*this, root->At("slider_jump"), gotoList_);
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "zuanshi") UseDiamand();
      if (type == "shiyong") OneKeyUseItems();
      // The button does something just while an advert is offered; advert_ is emptied when the
      // offer is gone.
      if (type == "ad" && advert_) {
        UseSpeedupAdvert(GetWindowId(), GetAdvertMinutes(), [this] { UseAdvertismentSpeed(); });
      }
    });
    callbackOnUpdate = [this](double) { OnUpdate(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<SpeedupWindowParam>(param);
    RequestUIParam(SpeedupWindowParam::kWindow);
    UpdateUI();
  }

  bool OnDoEvent(const Event& event) override {
    if (IsJobEnd(event)) {
      Leave();
    } else if (event.GetEvent() == EVENT_TYPE::e_event_fetch_player_data_done) {
      // This also follows a refusal in UseItem, which fetches all player data to bring back a job
      // that was already shown as finished.
      UpdateUI();
    } else if (event.GetEvent() == EVENT_TYPE::e_event_type_hero_symbiosis_slot_speed_success && IsSlot()) {
      UpdateUI();
      // The success event and the end of the request may come apart, hence the check. If the job
      // is over, UpdateUI has left and emptied next_, so UseItem gets an empty list and sends
      // nothing.
      if (!IsSlotUnderWay()) UseItem(std::exchange(next_, {}));
    } else if (event.GetEvent() == EVENT_TYPE::e_event_type_watched_func_advertisment && isVisible() &&
               IsSpeedupAdvertWatched(GetWindowId())) {
      // The window's id was handed over when the advert was started, so an advert watched for
      // another window isn't claimed here.
      UseAdvertismentSpeed();
    } else if (event.GetEvent() == EVENT_TYPE::e_event_type_update_func_advertisment) {
      UpdateAdvert();  // the answer to a claim comes before the new counts
    }
    return true;
  }

 private:
  bool IsSlot() const { return job_.type == SPEEDUP_TYPE::SYMBIOSIS; }
  std::int64_t GetBuildingId() const { return job_.building.id.value_or(0); }

  void UpdateUI() {
    const auto job = GetSpeedupJob(param_);
    if (!job) return Leave();
    job_ = *job;
    // After a refusal the job goes on, and FollowHelp has to follow it again.
    isEnding_ = false;
    showItems_ = GetSpeedupItems(job_.type);
    gotoList_.clear();
    if (showItems_.empty()) PrepareGotoData();
    // It also picks the skin, which depends on showItems_, so the items have to be read before.
    UpdateAdvert();
    itemSlider_->refresh(true);
    gotoSlider_->refresh(true);
    costDiamond_ = GetPrice();
    UpdateButton();
    // With 0 the next OnUpdate sees a new second and writes the countdown at once; otherwise the
    // label could show the former value for up to a second.
    lastUpdateTime_ = 0;
    OnUpdate();
    ReportShortage();
  }

  // Allies may shorten the job meanwhile, or end it. The lists stay as they are, under the player's finger.
  void FollowHelp() {
    if (isEnding_) return;  // the answer will close the window
    // A job that can't be found any more is replaced by an empty one, instead of being passed
    // over.
    const SpeedupJob job = GetSpeedupJob(param_).value_or(SpeedupJob());
    // An earlier end is taken over, a later one is not: 900,000 ms replaces 1,200,000 ms, but not
    // the other way round.
    if (job.finishTime < job_.finishTime) job_ = job;
  }

  void UpdateAdvert() {
    // A symbiosis slot gets no advert, even while one is offered for buildings.
    advert_ = job_.IsOfBuilding() ? GetSpeedupAdvert() : std::nullopt;
    ShowSkin();
  }

  void ShowSkin() {
    const bool hasItems = !showItems_.empty();
    // With items the skin is "ad" or "prop", without them "jump2" or "jump"; the first of each
    // pair has the advert button, whose label is filled below.
    root->setSkin(hasItems ? advert_ ? "ad" : "prop" : advert_ ? "jump2" : "jump");
    if (!advert_) return;
    root->At("ad_anim/btn_label")
        ->setString(
            tr("loc_adv_button_" + ToText(kSpeedupAdvert), {GetAdvertMinutes(), advert_->left, advert_->limit}));
  }

  static SupplyItemView Describe(const SpeedupItem& item) {
    return {.row = item.row, .hasItemNum = item.item->count, .costItemNum = item.costItemCount};
  }

  // Where general speed-ups can be got.
  void PrepareGotoData() {
    const auto& rows = TD.getTable("ct_item").rowsStr("item_type", "all_speedup");
    // The first row that matches is enough. Without one the list stays empty, as UpdateUI has
    // cleared it.
    if (!rows.empty()) gotoList_ = JumpRebuildCfg(rows.front());
  }

  // The server wants to know when the player can't shorten a job to its end.
  void ReportShortage() const {
    std::int64_t held = 0;
    for (const SpeedupItem& item : showItems_) held += GetWorth(item.item->itemId, item.item->count);
    // For a building job with 1000 seconds left, 760 have to be paid for. Items worth 700 seconds
    // are reported as too few, items worth 800 are not.
    if (GetPaidSeconds() > held) RequestUIParam("timeNull");
  }

  // ---- The clock ----

  std::int64_t GetRestSeconds() const { return (job_.finishTime - ServerMilliseconds()) / 1000; }
  // Without the seconds that a building gets for free.
  std::int64_t GetPaidSeconds() const { return GetRestSeconds() - (job_.IsOfBuilding() ? kFreeTime : 0); }

  std::int64_t GetPrice() const {
    if (job_.IsOfBuilding()) return DataBuilding.getBuildingOperationSpeedupDiamond(GetBuildingId());
    // The job's times are in milliseconds, and this price is calculated from seconds. The host
    // looks up a building's job by itself, so the id is enough there.
    return DataPlayer.getDiamondForSpeedupCost(job_.finishTime / 1000, job_.totalTime / 1000);
  }

  void OnUpdate() {
    constexpr double kLeastWidth = 5, kWidth = 332, kHeight = 16;
    const bool isNewSecond = MillisecondsSince(lastUpdateTime_) >= 1000;
    // This comes before the rest is worked out, so that an end brought about by allies closes the
    // window in this same call.
    if (isNewSecond) FollowHelp();
    const std::int64_t now = ServerMilliseconds(), rest = job_.finishTime - now;
    if (rest <= 0) return Leave();
    // The text changes once a second, while the bar and the price below follow on each update.
    if (isNewSecond) {
      lastUpdateTime_ = now;
      root->At("exp_label")->setString(timeutils::FormatTimePeriod2(rest / 1000));
    }
    const double total = static_cast<double>(job_.totalTime), done = static_cast<double>(now - job_.startTime);
    // A job that started at 0 and takes 200,000 ms has a share of 0.25 at 50,000 ms, which makes
    // the bar 5 + 332 * 0.25 = 88 wide. A total of 0 would otherwise divide by zero.
    const double share = total > 0 ? std::clamp(done / total, 0.0, 1.0) : 0;
    root->At("exp_progress")->setContentSize({kLeastWidth + kWidth * share, kHeight});
    if (std::exchange(costDiamond_, GetPrice()) != costDiamond_) UpdateButton();
  }

  void UpdateButton() {
    SetButtonText(
        ButtonAt(root, "zuanshi"),
        costDiamond_ > 0
            ? "{T=" + GetResourcesIconPathByIdx(RESOURCE_CODE::DIAMOND) + "}{C=#FFFFFF}" + ToText(costDiamond_)
            : tr("loc_free"));
    SetButtonText(ButtonAt(root, "shiyong"), tr("loc_speedup_once"));
  }

  // The job has ended: there is nothing left to ask about, either.
  void Leave() {
    // Emptied first, so that a slot's success event that arrives later finds nothing to send.
    next_.clear();
    GoBack();
    PostEvent(EVENT_TYPE::e_event_type_close_confirm_dialog);
  }

  // ---- What is spent ----

  void UseOne(const SpeedupItem& tapped, const Ref<Node>& cell) {
    // The id is copied because tapped refers into showItems_, which the next line hands over to be
    // worked on.
    const std::int64_t itemId = tapped.item->itemId, each = GetSpeedupSeconds(itemId);
    ChooseSpeedupItems(showItems_, job_.type, GetPaidSeconds());
    // An item that shortens nothing isn't spent, and the division below needs a divisor above 0.
    if (each <= 0) return;
    // With 20 held, 60 seconds each and 610 seconds left, 10 fit without waste. The tapped one is
    // spent right away, so at most 9 more are offered. Rounding down keeps these pieces from
    // overshooting the end.
    const std::int64_t more = LimitSpeedupCount(itemId, std::min(GetItemNum(itemId), GetRestSeconds() / each) - 1);
    if (more > 1) {
      ShowTimesSpeedUseBubble(
          {.parent = cell, .count = more}, WhileOpen([this, itemId, more] { UseMore({{itemId, more}}); }));
    }
    // The tapped piece doesn't wait for the bubble, which is about further ones.
    Spend({{itemId, 1}});
  }

  // The answer to the first one may still be on its way.
  void UseMore(const std::vector<ItemRecord>& items) {
    if (!IsSlotUnderWay()) return UseItem(items);
    // A later choice replaces the waiting one; they don't add up.
    next_ = items;
  }

  void OneKeyUseItems() {
    // At a price of 0 the job can be ended for free, so no item is touched.
    if (costDiamond_ <= 0) return UseDiamand();
    // The choice is made anew, because time has passed since the list was drawn and fewer pieces
    // may do. It leaves its result in costItemCount.
    ChooseSpeedupItems(showItems_, job_.type, GetPaidSeconds());
    std::vector<ItemRecord> chosen;
    for (const SpeedupItem& item : showItems_) {
      if (item.costItemCount > 0) chosen.push_back({item.item->itemId, item.costItemCount});
    }
    if (!chosen.empty()) Spend(chosen);
  }

  // Asks first when much of it would be wasted.
  void Spend(const std::vector<ItemRecord>& items) {
    constexpr std::int64_t kMostOverTime = 300;
    // An item of 3600 seconds on a job with 3000 left wastes 600, so the player is asked. With
    // 3400 left it wastes 200 and is used without a question.
    const std::int64_t overTime = GetWorth(items) - GetRestSeconds();
    if (overTime <= kMostOverTime) return UseItem(items);
    OpenWindow(ConfirmDialogParam{
        .title = tr("loc_over_time_tips_title"),
        .content = tr("loc_over_time_tips_content", {Local::FormatRestTime(overTime, Local::TIME_PRECISION::MIN)}),
        .buttons = {tr("loc_confirm"), tr("loc_cancel")},
        .onOK = WhileOpen([this, items] { UseItem(items); }),
        .onEvent = CloseWithQuestion});
  }

  // ---- Paying. A slot has one request at a time ----

  bool IsSlotUnderWay() const { return IsSlot() && IsUnderWay(SymbiosisSpeedRequest{.slot = param_.symbiosisSlot}); }

  // The items leave the bag at once, and a job that they finish is shown as finished. When the server refuses, they
  // come back and the job goes on.
  void UseItem(std::vector<ItemRecord> items) {
    if (IsSlotUnderWay()) return;
    next_.clear();
    for (ItemRecord& item : items) {
      // The counts are limited again here, because the bag may have shrunk while a bubble or a
      // question was open.
      item.count = std::min(LimitSpeedupCount(item.itemId, item.count), GetItemNum(item.itemId));
    }
    std::erase_if(items, [](const ItemRecord& item) { return item.count <= 0; });
    if (items.empty()) return;
    // Worked out before the job is ended on screen, after which the remaining time might no longer
    // be the real one.
    const bool isEnough = GetWorth(items) >= GetRestSeconds();
    // Keeps FollowHelp from reacting to the end that is shown early; UpdateUI takes it back.
    isEnding_ = isEnough;
    if (isEnough) EndOnScreen();
    // By the time of a refusal the window may be showing another slot, whose waiting items must
    // not be dropped.
    const std::function<void()> show = WhileShown(this, [slot = param_.symbiosisSlot](auto& window) {
      if (window.param_.symbiosisSlot == slot) window.next_.clear();  // what was to follow the refused ones
      window.UpdateUI();
    });
    // TakeItems runs while this function is being built, so the items are gone before the request
    // is sent, and taken remembers what to give back.
    const UndoIfRefused undo([taken = TakeItems(items), isEnough, show](host::RequestEnd end) {
      // Without a readable answer, the items may or may not have been spent; the next login will show the correct bag.
      const bool isRefused = end == host::RequestEnd::kRefused;
      if (isRefused) GiveBackItems(taken);
      // If the job was shown as finished, the window can't draw the true state yet. The player
      // data are fetched instead, and their event leads to UpdateUI.
      if (!isEnough) show();
      if (isEnough || !isRefused) GameNetRequest.requestAllPlayerData();
    });
    const std::function<void()> done = undo.Unless(WhileOpen([this, isEnough] { isEnough ? GoBack() : UpdateUI(); }));
    switch (job_.type) {
      case SPEEDUP_TYPE::TRAIN:
        RequestTrainingSpeedup(GetBuildingId(), job_.building.modelId.value_or(0), items, done);
        break;
      case SPEEDUP_TYPE::RESEARCH:
        RequestResearchSpeedup(GetBuildingId(), job_.tech.modelId.value_or(0), items, done);
        break;
      case SPEEDUP_TYPE::SYMBIOSIS:
        // The false stands for payment with items; UseDiamand passes true and an empty list.
        RequestHeroSymbiosisSlotSpeed(param_.symbiosisSlot, false, items, [done] {
          done();
          SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_ITEM_SPEEDUP);
        });
        break;
      // Building and upgrading share this request.
      default: RequestBuildingSpeedup(GetBuildingId(), SPEEDUP_OPT_TYPE::ITEMS, items, done);
    }
  }

  // Runs before the server has agreed, and just when the items cover all the time left. A slot
  // falls through to the default, so nothing is shown early for it.
  void EndOnScreen() const {
    const std::int64_t buildingId = GetBuildingId();
    switch (job_.type) {
      case SPEEDUP_TYPE::BUILD: DataBuilding.buildingBuildEndClientHandle(buildingId); break;
      case SPEEDUP_TYPE::UPGRADE: DataBuilding.buildingUpdateEndClientHandle(buildingId); break;
      case SPEEDUP_TYPE::TRAIN: {
        SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_RECRUIT_SINGLE_ARMY);
        DataBuilding.clientHandleTrainSoldierFinish(buildingId);
        event_training_new_unit trained;
        trained.setBuildingId(buildingId);
        PostEvent(trained.Make());
        DataBuilding.updateBuildingProgressPipe();
        DataBuilding.saveBuildingDataVersion(buildingId);
        break;
      }
      case SPEEDUP_TYPE::RESEARCH: DataArmyTechnology.technologyUpLevel(job_.tech.modelId.value_or(0)); break;
      default: break;
    }
  }

  // Based on the full length of the job instead of what is left, so the number on the button
  // doesn't shrink with the clock.
  std::int64_t GetAdvertMinutes() const { return GetSpeedupAdvertMinutes(static_cast<double>(job_.totalTime) / 1000); }

  void UseAdvertismentSpeed() {
    RequestAdvertSpeedup(GetBuildingId(), WhileOpen([this] { UpdateUI(); }));
  }

  void UseDiamand() {
    const std::int64_t buildingId = GetBuildingId();
    // The price is asked for again, because the one on the button is as old as the last update.
    const std::int64_t price = IsSlot() ? GetPrice() : DataBuilding.getBuildingOperationSpeedupDiamond(buildingId);
    const auto payment = Cover({.diamonds = static_cast<double>(price)});
    // Without a payment no request goes out, and the window stays open.
    if (!payment) return;
    const std::function<void()> close = WhileOpen([this] { GoBack(); });
    switch (job_.type) {
      case SPEEDUP_TYPE::BUILD: DataBuilding.speedupBuildOperation(buildingId); break;
      case SPEEDUP_TYPE::UPGRADE: DataBuilding.speedupUpgradeOperation(buildingId); break;
      case SPEEDUP_TYPE::TRAIN: DataBuilding.speedupTrainSoldier(buildingId); break;
      case SPEEDUP_TYPE::RESEARCH: DataArmyTechnology.speedupUpgrade(); break;
      default:
        // The diamonds for a slot are booked when the answer comes, before the window closes.
        RequestHeroSymbiosisSlotSpeed(param_.symbiosisSlot, true, {}, [payment, close] {
          payment->Book();
          close();
        });
    }
    if (price <= 0) close();  // otherwise the host's event or the answer closes it
  }

  SpeedupWindowParam param_;
  // A copy, renewed by UpdateUI and FollowHelp; its times are in milliseconds.
  SpeedupJob job_;
  bool isEnding_ = false;  // items that end the job are on their way
  std::vector<SpeedupItem> showItems_;
  std::vector<SourceJumpEntry> gotoList_;  // while the bag has nothing that fits
  std::optional<SpeedupAdvert> advert_;    // while one is offered
  std::int64_t costDiamond_ = 0;           // of ending the job now
  std::int64_t lastUpdateTime_ = 0;        // of the countdown, ms
  std::vector<ItemRecord> next_;           // for the slot, after the answer to those that are on their way
  Ref<GUIScrollSlider> itemSlider_, gotoSlider_;
};

const RegisterWindow<WindowItemSpeedup> kItemSpeedup(SpeedupWindowParam::kWindow);

}  // namespace
