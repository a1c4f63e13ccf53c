/*
 * Keeps the player's heads, frames, castle skins, name boards and march skins, which all work
 * alike. One table describes where each kind has its config, records, record in use and update
 * event, and the helpers take a kind and go through that table to gPlayerData. Server replies and
 * updates are written there, and the getters, star sums and requests share this state. Expiry is
 * judged at the time of reading, so an expired record stays stored but is filtered out where
 * validity matters.
 */
#include "game/player/cosmetics.h"

#include <algorithm>
#include <array>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/items/price.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/platform.h"

namespace {

using CosmeticList = std::vector<Ref<CosmeticRecord>>;
using CosmeticIndex = std::map<std::int64_t, Ref<CosmeticRecord>>;

// Pointers to members of PlayerData, so one function can serve all kinds:
// `gPlayerData.*cosmetics.list` is the list of the kind at hand.
struct Cosmetics {
  const char* table;
  CosmeticList PlayerData::* list;
  CosmeticIndex PlayerData::* cache;
  CosmeticRecord PlayerData::* inUse;
  int updateEvent;
};

// By the icon type of a request; the tabs of the red points count from 1.
enum CosmeticKind { kHead, kFrame, kCastle, kNameBoard, kMarch };
// The order must match CosmeticKind, since the kind is the index here. It also fixes the numbers
// of icon types and tabs: castles are icon type 2 and tab 3.
const std::array<Cosmetics, 5> kCosmetics = {{
    {"ct_player_head", &PlayerData::heads, &PlayerData::headsCache, &PlayerData::useHead,
     EVENT_TYPE::e_event_type_player_head_update},
    {"ct_player_frame", &PlayerData::frames, &PlayerData::framesCache, &PlayerData::useFrame,
     EVENT_TYPE::e_event_type_player_frame_update},
    {"ct_skin_castle", &PlayerData::castleSkins, &PlayerData::castleSkinsCache, &PlayerData::useCastleSkin,
     EVENT_TYPE::e_event_type_player_castle_skin_update},
    {"ct_skin_name_board", &PlayerData::nameBoardSkins, &PlayerData::nameBoardSkinsCache, &PlayerData::useNameBoardSkin,
     EVENT_TYPE::e_event_type_player_name_board_skin_update},
    {"ct_skin_march", &PlayerData::marchSkins, &PlayerData::marchSkinsCache, &PlayerData::useMarchSkin,
     EVENT_TYPE::e_event_type_player_march_skin_update},
}};

// List and index are stored together, keyed by cfgId, so that they agree. No event is posted here,
// unlike in ReplaceOne; whoever needs one posts it.
void Replace(CosmeticKind kind, CosmeticList list) {
  const Cosmetics& cosmetics = kCosmetics[kind];
  StoreRecords(gPlayerData.*cosmetics.list, gPlayerData.*cosmetics.cache, &CosmeticRecord::cfgId, std::move(list));
}

// What the server leaves out hasn't changed.
void ReplaceIfTold(CosmeticKind kind, CosmeticList list) {
  // The UpdatePlayer functions for whole lists don't make this check and pass on even an empty
  // list.
  if (!list.empty()) Replace(kind, std::move(list));
}

void ReplaceOne(CosmeticKind kind, const Ref<CosmeticRecord>& record) {
  const Cosmetics& cosmetics = kCosmetics[kind];
  StoreRecord(gPlayerData.*cosmetics.list, gPlayerData.*cosmetics.cache, &CosmeticRecord::cfgId, record);
  PostEvent(cosmetics.updateEvent);
}

Ref<CosmeticRecord> GetOwned(CosmeticKind kind, std::int64_t id) {
  return FindRecord(gPlayerData.*kCosmetics[kind].cache, id);
}

// An expiry of 0 means forever. Otherwise the record ends with that very second: at expireAt 1000
// it counts at 999, but not at 1000.
bool IsValid(const CosmeticRecord& record) { return record.expireAt == 0 || record.expireAt > ServerSeconds(); }

Ref<CosmeticRecord> GetValid(CosmeticKind kind, std::int64_t id) {
  const auto record = GetOwned(kind, id);
  return record && IsValid(*record) ? record : Ref<CosmeticRecord>();
}

// Needed for every attribute of a hero, building or army.
int CountStars(CosmeticKind kind) {
  const ConfigTable& table = TD.getTable(kCosmetics[kind].table);
  int stars = 0;
  // Goes through the index, in which an ID occurs once, so no cosmetic counts twice. Expired ones
  // and those without a config row add nothing.
  for (const auto& [id, record] : gPlayerData.*kCosmetics[kind].cache) {
    const Ref<ConfigRow> row = IsValid(*record) ? table.row(id) : nullptr;
    if (row) stars += row->int32Value("star");
  }
  return stars;
}

}  // namespace

// ---- What the player owns ----

void UpdatePlayerHeads(CosmeticList list) { Replace(kHead, std::move(list)); }
void UpdatePlayerFrames(CosmeticList list) { Replace(kFrame, std::move(list)); }
void UpdatePlayerCastleSkins(CosmeticList list) { Replace(kCastle, std::move(list)); }
void UpdatePlayerNameBoardSkins(CosmeticList list) { Replace(kNameBoard, std::move(list)); }
void UpdatePlayerMarchSkins(CosmeticList list) { Replace(kMarch, std::move(list)); }
void UpdatePlayerHeadData(const Ref<CosmeticRecord>& record) { ReplaceOne(kHead, record); }
void UpdatePlayerFrameData(const Ref<CosmeticRecord>& record) { ReplaceOne(kFrame, record); }

// Returns a head even after it has expired; the four getters below give an empty Ref then.
Ref<CosmeticRecord> GetPlayerHeadData(std::int64_t headId) { return GetOwned(kHead, headId); }
Ref<CosmeticRecord> GetPlayerFrameData(std::int64_t id) { return GetValid(kFrame, id); }
Ref<CosmeticRecord> GetPlayerCastleSkinData(std::int64_t id) { return GetValid(kCastle, id); }
Ref<CosmeticRecord> GetPlayerNameBoardSkinData(std::int64_t id) { return GetValid(kNameBoard, id); }
Ref<CosmeticRecord> GetPlayerMarchSkinData(std::int64_t id) { return GetValid(kMarch, id); }
Ref<ConfigRow> GetMarchSkinById(std::int64_t skinId) { return TD.getTable("ct_skin_march").row(skinId); }

// ---- Stars ----

int GetSkinTotalStar() {
  // Heads aren't part of the sum.
  return GetHeadFrameTotalStar() + GetCastleSkinTotalStar() + GetNameBoardSkinTotalStar() + GetMarchSkinTotalStar();
}
int GetHeadFrameTotalStar() { return CountStars(kFrame); }
int GetCastleSkinTotalStar() { return CountStars(kCastle); }
int GetNameBoardSkinTotalStar() { return CountStars(kNameBoard); }
int GetMarchSkinTotalStar() { return CountStars(kMarch); }

// ---- Red points ----

bool IsShowSkinRedPoint() {
  for (int tab = 1; tab <= static_cast<int>(kCosmetics.size()); ++tab) {
    if (IsShowSkinPointByTab(tab)) return true;
  }
  return false;
}

bool IsShowSkinPointByTab(int tab) {
  // Tabs count from 1 and the table from 0, hence the check at both ends before the index is
  // taken.
  if (tab < 1 || tab > static_cast<int>(kCosmetics.size())) return false;
  const auto& rows = TD.getTable(kCosmetics[tab - 1].table).m_rows;
  return std::any_of(rows.begin(), rows.end(), [tab](const auto& row) { return IsShowSkinPointByCfg(tab, row); });
}

bool IsShowSkinPointByCfg(int tab, const Ref<ConfigRow>& row) {
  // A new row has its point until a flag is stored under the key below. For tab 2, row 15 and
  // player 77 that is "Skin_Page_21577", and the code that stores the flag must build the same
  // key. Without a player ID the key ends after the row's.
  if (row->intValue("is_new") != 1) return false;
  const auto playerId = DataPlayer.GetPlayerID();
  return !PreferencesStore.getBoolForKey(
      "Skin_Page_" + ToText(tab) + ToText(row->intValue("id")) + (playerId ? ToText(*playerId) : ""));
}

// ---- Requests ----

void RequestHeadAndFrameList(std::function<void()> callback) {
  SendRequest(CosmeticListRequest{}, [callback = std::move(callback)](CosmeticListReply* reply) {
    if (reply) {
      ReplaceIfTold(kHead, std::move(reply->headIcons));
      ReplaceIfTold(kFrame, std::move(reply->headFrames));
      ReplaceIfTold(kCastle, std::move(reply->castleSkin));
      ReplaceIfTold(kNameBoard, std::move(reply->nameSkin));
      ReplaceIfTold(kMarch, std::move(reply->marchSkin));
      // Posted once, after all five lists are stored, so that a listener finds them all up to
      // date.
      PostEvent(EVENT_TYPE::e_event_type_player_frame_update);
    }
    // Runs after a failed request as well, so the caller can't take it as a sign of new data.
    if (callback) callback();
  });
}

void RequestUseIcon(int iconType, std::int64_t cfgId) {
  // An unknown icon type throws here, before anything is sent. The reference may outlive this call
  // because the table is a constant of the whole program.
  const Cosmetics& cosmetics = kCosmetics.at(iconType);
  SendRequest(UseIconRequest{iconType, cfgId}, [&cosmetics, cfgId](const UseIconReply* reply) {
    // The choice changes only once the server has agreed; until then, or after a refusal, the old
    // one stays in use.
    if (!reply || !reply->ok) return;
    (gPlayerData.*cosmetics.inUse).cfgId = cfgId;
    PostEvent(cosmetics.updateEvent);
  });
}

void RequestExchangeSkin(std::int64_t skinId, std::function<void()> callback) {
  SendRequest(ExchangeSkinRequest{skinId}, [skinId, callback = std::move(callback)](const EmptyReply* reply) {
    // Read when the reply comes, not when the request is sent, so no row is held in between.
    const auto row = TD.getTable("ct_skin").row(skinId);
    if (reply && row) {
      // The first item of "param" is the price, so the column must name at least one.
      const ItemCount cost = row->Parsed("param", SplitItemRewards).at(0);
      if (cost.id && cost.count) Pay({.items = {{*cost.id, *cost.count}}});
    }
    // The lists are fetched again whether or not the exchange succeeded, and the callback runs
    // only after that second reply.
    RequestHeadAndFrameList(callback);
  });
}
