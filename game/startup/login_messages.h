// What the login load itself asks the server. All other requests of the load belong to their features.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/equip/data_equip.h"
#include "game/heroes/data_hero.h"
#include "game/player/items.h"
#include "game/player/recruit.h"
#include "host/records.h"

// The server notes which application a player of an overseas build has.
struct PackageNameRequest {
  static constexpr auto kMessage = "Protocol1170";
  using Reply = EmptyReply;
  std::string bundle_id;
};

struct BackpackReply {
  std::vector<Ref<ItemRecord>> items;
  std::vector<Ref<CorpsItemRecord>> corpsItems;
  std::vector<Ref<HeroEquipRecord>> heroEquips;
};
struct BackpackRequest {
  static constexpr auto kMessage = "Protocol3300";
  using Reply = BackpackReply;
};

struct HeroesRequest {
  static constexpr auto kMessage = "Protocol3400";
  using Reply = HeroesReply;
};

struct RecruitStateReply {
  std::vector<Ref<RecruitPoolRecord>> recruitInfo;
  RecruitScoreRecord scoreInfo;
  std::vector<Ref<SRecruitRecord>> sRecruitInfo;
};
struct RecruitStateRequest {
  static constexpr auto kMessage = "Protocol3500";
  using Reply = RecruitStateReply;
};
