// The tips of things on the shared maps. The caller describes what the player has tapped, and the right window opens
// once its data have been fetched.
#pragma once

#include <cstdint>
#include <string>

#include "game/slg/slg_records.h"
#include "host/ui/geometry.h"

struct SLGMapTipData {
  TilePoint tilePos;
  Point worldPos;          // of the tapped tile on the screen: the tip stands beside it
  Ref<SLGUnitData> unit;   // empty on bare ground
  std::string viewType;    // of SLGMapTipType
  std::int64_t cfgId = 0;  // the row of its kind; 0 for cities

  // For cities and their shadows: the owner, his alliance if known, and how much defence is left.
  Ref<PlayerSimpleRecord> playerData;
  Ref<AllianceSimpleRecord> unionData;
  double defense = 0;
};

inline constexpr int kMapTipWindow = 621;
inline constexpr int kServersTipWindow = 646;  // for buildings of several servers' maps
inline constexpr int kFrontTipWindow = 654;    // for fronts of the alliance
inline constexpr int kCapitalTipWindow = 660;  // for buildings of the capital's map

// For all of them.
struct SLGMapTipParam {
  std::string viewType;
  SLGMapTipData data;
  std::int64_t marchId = 0;  // the player's own march that helps there; 0: none
};

void OpenSLGMapTip(const SLGMapTipData& data);
void OpenSLGMapTip2(SLGMapTipData data, std::int64_t marchId = 0);  // as it is, without a request
// These first fetch the event that the thing belongs to, if it is running: the first one of its kind, or the front's
// own.
void SLGOpenTipSendMsg(int activityType, const SLGMapTipData& data);
void SLGOpenTipSendMsg2(const SLGMapTipData& data);

// An invasion's march, which no player has sent.
void OpenSLGMapInvadeTip(const Ref<SLGMarchData>& marchData, const Point& worldPos);
