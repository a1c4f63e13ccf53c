// A draw: what can prevent it, the book that opens, and the result.
#include <algorithm>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/guide/jump_func.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/recruit.h"
#include "game/heroes/windows/roster/recruit_window.h"
#include "game/heroes/windows/roster/window_404_heroes_reward.h"
#include "game/items/award.h"
#include "game/items/items.h"
#include "game/items/price.h"
#include "game/player/config_models.h"
#include "game/shop/data_shop.h"
#include "game/shop/windows/window_224_advertisment.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/platform.h"

// Settles what the draw costs before anything moves on the page. A draw for an advert and a free
// single draw leave cost empty, so they skip the check here and the payment in SendDraw. Ten draws
// have a price even while the free draw is ready.
void WindowHeroesRecruit::RecruitHeroes(int recruitType) {
  const auto pool = GetPool();
  if (!pool || !IsBookPage()) return;
  Draw draw{.recruitType = recruitType};
  if (recruitType == RecruitType::advert) {
    // False means that another window or the advert's answer takes over, so the page is left as it
    // is.
    if (!SpendAdvert()) return;
  } else if (recruitType == RecruitType::ten || !freeDraw_->IsFree(*pool)) {
    draw.cost = GetRecruitCost(*pool, recruitType);
  }
  if (draw.cost && !draw.cost->sufficient) {
    TellItemsShort(*draw.cost);
    return ReturnToIdle();
  }
  StartDraw(draw);
}

// True lets the caller go on at once, for example when no advert is known or one is watched and
// unclaimed. With limit 5, watched 2 and claimed 2, none is ready, and the advert window gets 3
// left of 5. When gShopData.adFree is set, that window is skipped: the watch is requested directly
// and its answer starts the draw.
bool WindowHeroesRecruit::SpendAdvert() {
  if (!advert_ || advert_->IsReady()) return true;
  const Advert advert = *advert_;
  if (!gShopData.adFree) {
    OpenWindow(AdvertWindowParam{.advertismentId = advert.id,
                                 .lastAdvertismentCount = advert.limit - advert.watched,
                                 .maxAdvertismentCount = advert.limit});
    return false;
  }
  if (advert.watched >= advert.limit) return true;
  RequestWatchFuncAdvertisment(advert.id, WhileOpen([this] { StartDraw({.recruitType = RecruitType::advert}); }));
  return false;
}

// On the ordinary pool the warning is the fallback for an item with no source view to open.
void WindowHeroesRecruit::TellItemsShort(const RecruitCost& cost) {
  if (selectPoolId_ == RecruitPool::kSenior) {
    OpenWindow(kBuyTicketsWindow);
  } else if (selectPoolId_ != RecruitPool::kOrdinary) {
    WarnKey("loc_commander_item_not_enough");
  } else if (!OpenSourceJumpView(SourceCfgType::item, cost.itemId)) {
    WarnKey("loc_hero_reborn_item_not_enough", {Local::GetItemName(cost.itemId)});
  }
}

// A pool that isn't in the list has a cap of 0.
bool WindowHeroesRecruit::IsWithinDailyCap(int draws) const {
  constexpr int kDailyCaps = 233;  // "pool,draws|pool,draws"
  const auto record = GetRecruitInfo(selectPoolId_);
  if (!record || !record->limitTimes) return true;
  const auto caps = SplitItemRewards(GetBattelCfgValueById(kDailyCaps));
  const auto cap = std::ranges::find(caps, selectPoolId_, [](const ItemCount& entry) { return entry.id.value_or(0); });
  // The draws to come count too: at a cap of 50 with 45 made today, a single draw gives 46 and
  // passes, ten give 55 and don't.
  return record->todayRecruitTimes + draws <= (cap == caps.end() ? 0 : cap->count.value_or(0));
}

void WindowHeroesRecruit::StartDraw(const Draw& draw) {
  if (!IsBookPage()) return;  // the player has moved on while his advert was counted
  const int draws = CountDraws(draw.recruitType);
  if (!HasRoomForHeroes(draws)) return ReturnToIdle();
  if (!IsWithinDailyCap(draws)) {
    WarnKey("loc_server_recruit_times_limit");
    return ReturnToIdle();
  }
  const Ref<Node> book = mainPage_->At("book_anim");
  if (skipAnimation_) {
    // An earlier draw still waiting for its animation would otherwise be sent as well as this one.
    playedDraw_.reset();
    root->playLoop("book_anim");
    book->playLoop(GetLook().book);
    SendDraw(draw);
  } else {
    // Kept until the book has opened; no request has gone out and nothing is paid yet.
    playedDraw_ = draw;
    root->playAnimation("book_anim");
    book->playAnimation(GetLook().book);
    SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_RECRUIT_BOOKOPEN);
  }
  UpdateFlipX();
}

void WindowHeroesRecruit::SendDraw(const Draw& draw) {
  const RecruitRequest request{selectPoolId_, draw.recruitType};
  const std::function<void()> idle = WhileOpen([this] { ReturnToIdle(); });
  const std::function<void()> update = WhileOpen([this] {
    BuildPoolList();
    UpdateUI();
  });
  // The payment and the records are booked outside the wrapped callbacks, so they don't depend on
  // this window still being open.
  SendRequest(request, [=, cost = draw.cost](const RecruitReply* reply) {
    // A failed draw ends here, before Pay: it costs nothing.
    if (!reply || !reply->award) return idle();
    if (reply->recruitInfo) UpdateRecruitInfo(reply->recruitInfo);
    UpdateRecruitScore(reply->scoreInfo);
    if (cost) Pay({.items = {{cost->itemId, cost->requireNum}}});
    update();
    PostEvent(EVENT_TYPE::e_event_trigger_event_hero_recruit_success);
    // The window books what it shows. In another scene it doesn't open.
    const auto shown = OpenWindow(HeroesRewardParam{static_cast<int>(request.id), reply->award});
    if (!shown) HandleRewardData(reply->award);
  });
}

void WindowHeroesRecruit::ReturnToIdle() {
  // Drops a draw that waits for the book, so that going idle also cancels it.
  playedDraw_.reset();
  root->playAnimation(GetLook().idle);
  PostEvent(EVENT_TYPE::e_event_trigger_event_hero_recruit_reward_return);
  UpdateFlipX();
}
