// Heads, frames and skins that the player owns and uses. How players are drawn stands in player_icons.h.
//
// Expired frames and skins are left out of all answers; heads always count as owned.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "game/player/player_records.h"
#include "host/net/records.h"
#include "host/ref.h"

class ConfigRow;

// ---- What the player owns ----

Ref<ConfigRow> GetMarchSkinById(std::int64_t skinId);

// ---- Stars: their total selects the skin bonus, row total + 1 of ct_skin_buff ----

int GetSkinTotalStar();
int GetHeadFrameTotalStar();
int GetCastleSkinTotalStar();
int GetNameBoardSkinTotalStar();
int GetMarchSkinTotalStar();

// ---- Requests ----

struct CosmeticListReply {
  std::vector<Ref<CosmeticRecord>> headIcons, headFrames, castleSkin, nameSkin, marchSkin;
};
struct CosmeticListRequest {
  static constexpr auto kMessage = "Protocol1115";
  using Reply = CosmeticListReply;
};
struct UseIconReply {
  bool ok = false;
};
struct UseIconRequest {
  static constexpr auto kMessage = "Protocol1116";
  using Reply = UseIconReply;
  int type = 0;
  std::int64_t cfgId = 0;
};
struct ExchangeSkinRequest {
  static constexpr auto kMessage = "Protocol3305";
  using Reply = EmptyReply;
  std::int64_t skinId = 0;
};

void RequestHeadAndFrameList(std::function<void()> callback = {});
// Pays items for a skin; `skinId` is a row of ct_skin. The callback finds the new lists.
void RequestExchangeSkin(std::int64_t skinId, std::function<void()> callback = {});

// ---- Given by the game's interfaces; nothing here calls them yet ----

void UpdatePlayerHeads(std::vector<Ref<CosmeticRecord>> list);
void UpdatePlayerFrames(std::vector<Ref<CosmeticRecord>> list);
void UpdatePlayerCastleSkins(std::vector<Ref<CosmeticRecord>> list);
void UpdatePlayerNameBoardSkins(std::vector<Ref<CosmeticRecord>> list);
void UpdatePlayerMarchSkins(std::vector<Ref<CosmeticRecord>> list);

// Add or replace one, and tell the windows.
void UpdatePlayerHeadData(const Ref<CosmeticRecord>& record);
void UpdatePlayerFrameData(const Ref<CosmeticRecord>& record);

Ref<CosmeticRecord> GetPlayerHeadData(std::int64_t headId);
Ref<CosmeticRecord> GetPlayerFrameData(std::int64_t id);
Ref<CosmeticRecord> GetPlayerCastleSkinData(std::int64_t id);
Ref<CosmeticRecord> GetPlayerNameBoardSkinData(std::int64_t id);
Ref<CosmeticRecord> GetPlayerMarchSkinData(std::int64_t id);

// Red points of what is new. Tabs: 1 heads, 2 frames, 3 castles, 4 name boards, 5 marches.
bool IsShowSkinRedPoint();
bool IsShowSkinPointByTab(int tab);
bool IsShowSkinPointByCfg(int tab, const Ref<ConfigRow>& row);

void RequestUseIcon(int iconType, std::int64_t cfgId);  // 0 head, 1 frame, 2 castle, 3 name board, 4 march
