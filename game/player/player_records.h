// Players as the server's messages describe them.
#pragma once

#include <cstdint>
#include <map>

#include "game/common/player_text.h"
#include "host/ref.h"

struct AllianceSimpleRecord;

// A head, a frame or a skin that a player owns or uses.
struct CosmeticRecord {
  std::int64_t cfgId = 0;     // the row in the table of its kind; 0: none
  std::int64_t expireAt = 0;  // seconds since the epoch; 0: never
};

// The kinds that can be worn on the maps, numbered as in `type` of ct_skin.
namespace SKIN_TYPE {
inline constexpr int FRAME = 1;
inline constexpr int CASTLE = 2;
inline constexpr int NAME_BOARD = 3;
inline constexpr int MARCH = 4;
}  // namespace SKIN_TYPE

inline constexpr std::int64_t kDefaultHead = 101;    // drawn as the commander of the player's nation
inline constexpr std::int64_t kDefaultSkin = 10000;  // of frames, castles, name boards and marches

// The skins that a player wears.
struct CurSkinsRecord {
  std::map<int, CosmeticRecord> skins;  // by SKIN_TYPE

  // The skin in use; the default one when the player wears none.
  CosmeticRecord Get(int skinType) const {
    const auto found = skins.find(skinType);
    return found == skins.end() || found->second.cfgId == 0 ? CosmeticRecord{.cfgId = kDefaultSkin} : found->second;
  }
};

// What everybody may see about a player: in lists, chats, reports and on the maps. Each message fills the fields that
// its readers need.
struct PlayerSimpleRecord {
  std::int64_t playerId = 0;
  PlayerText name;
  int level = 0;
  int baseLevel = 0;  // of the headquarters
  int nation = 0;     // 1 to 8; 0: not told
  std::int64_t power = 0;
  std::int64_t serverId = 0;
  std::int64_t alliId = 0;  // 0: no alliance
  CosmeticRecord headIcon, headFrame;
  CurSkinsRecord curSkins;
  bool isRobot = false;
};

// A player with his alliance: in rankings, chats, reports and tournaments.
struct PlayerCardRecord {
  Ref<PlayerSimpleRecord> player;
  Ref<AllianceSimpleRecord> alliance;  // empty for players without one
};

// The player's own record, which the login push brings.
struct PlayerInfoRecord : PlayerSimpleRecord {
  std::int64_t zoneId = 0;
  int zoneDay = 0;              // since the server has opened
  std::int64_t createTime = 0;  // of the role, in ms
  std::int64_t townsNum = 0;
  std::int64_t maxPower = 0;
  double ammo = 0, tokenCoin = 0, maxTokenCoin = 0;
  int vipLv = 0;
  int guideValue = 0;
  int historyMaxRank = 0, historyMaxTier = 0;  // the best ones; 0: never ranked
};
