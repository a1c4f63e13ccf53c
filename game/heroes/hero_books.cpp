/*
 * Stores the hero books in gHeroData, judges what can be done with each, and derives from the
 * activated stars the bonus that heroes share. The books of a reply pass through
 * UpdateHeroCollectionData or UpdateOneCollectionData, which bound the stars before storing.
 * UpdateHeroCollectionAddAttr has to follow, since the two bonus getters merely return what it
 * computed last; both requests call it before they post their events.
 */
#include "game/heroes/hero_books.h"

#include <algorithm>
#include <unordered_set>

#include "game/common/descending.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/level_bound.h"
#include "game/common/record_list.h"
#include "game/heroes/hero_messages.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/net/network.h"

namespace {

bool IsAwakened(const Ref<HeroBookRecord>& book) { return book && book->awakenState == HeroBookRecord::kAwakened; }

void BoundStars(HeroBookRecord& book) {
  for (HeroBookStar& step : book.states) step.star = BoundLevel(step.star);
}

}  // namespace

// ---- What the books are worth ----

const std::vector<Ref<ConfigRow>>& GetHeroCollectionList() {
  auto& list = gHeroData.booksConfigList;
  // Built once and then reused. An empty result isn't remembered, so the next call tries again.
  if (!list.empty()) return list;
  std::unordered_set<std::int64_t> listed;
  for (int star = 2; star <= 5; ++star) {
    for (const auto& row : TD.getTable("ct_hero_collection").rowsInt("star", star)) {
      // A model with rows for several stars is listed once, with the row of its lowest star from 2
      // to 5.
      if (listed.insert(row->intValue("hero_id")).second) list.push_back(row);
    }
  }
  return list;
}

std::vector<Ref<ConfigRow>> GetShownBooks() {
  std::vector<Ref<ConfigRow>> books;
  for (const auto& row : GetHeroCollectionList()) {
    const auto model = GetHeroCfgById(row->intValue("hero_id"));
    if (model && HeroIsShow(model)) books.push_back(row);
  }
  std::ranges::sort(books, {}, [](const auto& row) {
    const std::int64_t modelId = row->intValue("hero_id");
    // Equal qualities are ordered by ascending model id: ids 12 and 7 of quality 5 and id 3 of
    // quality 4 come out as 7, 12, 3. The config row exists for each, because the loop above let
    // no other model through.
    return std::pair(Descending(GetHeroCfgById(modelId)->intValue("quality")), modelId);
  });
  return books;
}

int GetCurHeroCollectionStarNum() {
  int total = 0;
  for (const auto& row : GetHeroCollectionList()) {
    total += GetActivatedStar(GetOneCollectionDataByModelId(row->intValue("hero_id")));
  }
  return total;
}

int GetHeroCollectionAwakeCount() {
  return static_cast<int>(std::ranges::count_if(GetHeroCollectionList(), [](const auto& row) {
    return IsAwakened(GetOneCollectionDataByModelId(row->intValue("hero_id")));
  }));
}

int GetHeroesAwakeCount() { return static_cast<int>(std::ranges::count_if(gHeroData.books, IsAwakened)); }

CollectionAttr GetCollectionAttrByStar(std::int64_t star) {
  const auto& rows = TD.getTable("ct_hero_handbook").rowsInt("star_level", star);
  // The number of stars must match a row exactly; the next lower row isn't used instead.
  if (rows.empty()) return {};
  return {rows[0]->doubleValue("hp_addition"), rows[0]->doubleValue("atk_addition")};
}

double GetHeroCollectionAddHpPro() { return gHeroData.booksAddHpPro; }
double GetHeroCollectionAddAtkPro() { return gHeroData.booksAddAtkPro; }

// ---- One book ----

BookPhase GetBookPhase(const Ref<HeroBookRecord>& book, const ConfigRow& model, int maxStar) {
  if (!book) return BookPhase::Missing;
  if (book->states.empty()) return BookPhase::Waiting;
  const HeroBookStar &first = book->states.front(), &last = book->states.back();
  // A model whose up_star is 0 can't gain stars, so its last step is the highest whatever maxStar
  // says.
  const bool isHighest = model.intValue("up_star") == 0 || last.star == maxStar;
  // A last star that is still ready falls through, so it is activated before awakening comes up.
  // With maxStar 5, a ready star 5 gives Raise, and once activated it gives Full or one of the
  // awakening phases.
  if (isHighest && last.state != HeroBookStar::kReady) {
    if (model.intValue("is_awake") != 1) return BookPhase::Full;
    if (book->awakenState == HeroBookRecord::kAsleep) return BookPhase::Asleep;
    return book->awakenState == HeroBookRecord::kReady ? BookPhase::Awaken : BookPhase::Awakened;
  }
  // Asked before the last step, because a book with a single ready step meets both conditions and
  // should give Activate.
  if (first.state == HeroBookStar::kReady) return BookPhase::Activate;
  return last.state == HeroBookStar::kReady ? BookPhase::Raise : BookPhase::Waiting;
}

bool IsBookClaimable(BookPhase phase) {
  return phase == BookPhase::Activate || phase == BookPhase::Raise || phase == BookPhase::Awaken;
}

int GetActivatedStar(const Ref<HeroBookRecord>& book) {
  int star = 0;
  for (const HeroBookStar& entry : book ? book->states : std::vector<HeroBookStar>()) {
    // The last activated step wins, so the steps must ascend: 2 and 3 activated and 4 ready give
    // 3.
    if (entry.state == HeroBookStar::kActivated) star = entry.star;
  }
  return star;
}

// ---- Storing them ----

Ref<HeroBookRecord> GetOneCollectionDataByModelId(std::int64_t modelId) {
  return FindRecord(gHeroData.booksCache, modelId);
}

void UpdateHeroCollectionData(std::vector<Ref<HeroBookRecord>> books) {
  if (books.empty()) return;  // books are never taken away, so the answer is about something else
  for (const auto& book : books) BoundStars(*book);
  StoreRecords(gHeroData.books, gHeroData.booksCache, &HeroBookRecord::modelId, std::move(books));
  // Only the complete list resets the new models; storing a single book leaves them alone.
  gHeroData.getNewHeroModelIdList.clear();
  gHeroData.getNewHeroModelIdCache.clear();
}

void UpdateOneCollectionData(const Ref<HeroBookRecord>& book) {
  if (!book) return;
  BoundStars(*book);
  StoreRecord(gHeroData.books, gHeroData.booksCache, &HeroBookRecord::modelId, book);
}

void UpdateHeroCollectionAddAttr() {
  const CollectionAttr attr = GetCollectionAttrByStar(GetCurHeroCollectionStarNum());
  gHeroData.booksAddHpPro = attr.hp;
  gHeroData.booksAddAtkPro = attr.atk;
}

// ---- Requests ----

void RequestHeroCollection(std::function<void()> callback) {
  SendRequest(HeroBooksRequest{}, [callback](HeroBooksReply& reply) {
    UpdateHeroCollectionData(std::move(reply.books));
    UpdateHeroCollectionAddAttr();
    PostEvent(EVENT_TYPE::e_event_type_update_hero_collection_data);
    if (callback) callback();
  });
}

void RequestUpgradeCollection(std::int64_t modelId, std::function<void()> callback) {
  SendRequest(HeroBookUpRequest{modelId}, [callback](const HeroBookUpReply& reply) {
    // Counted before the book is replaced, so that the comparison below shows whether this reply
    // has awakened one.
    const int awakened = GetHeroesAwakeCount();
    UpdateOneCollectionData(reply.book);
    UpdateHeroCollectionAddAttr();
    gHeroData.isShowCollectionTotalRedPoint = true;
    const bool areCapsRaised = GetHeroesAwakeCount() > awakened;
    PostEvent(EVENT_TYPE::e_event_type_hero_collection_upgrade_success);
    PostEvent(EVENT_TYPE::e_event_type_hero_redpoint_upgrade);
    if (callback) callback();
    // An awakened book raises the caps of the heroes, so they are fetched again, after listeners
    // and the callback have seen the new book.
    if (areCapsRaised) RequestHeroData();
  });
}
