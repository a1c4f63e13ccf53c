// The requests and pushes of the shops (game/shop/data_shop.h).
#pragma once

#include "game/shop/data_shop.h"

struct Award;

struct ShopListReply {
  std::vector<Ref<ShopRecord>> shops;
  int pvpTier = 0;
  bool adFree = false;
};
struct ShopListRequest {
  static constexpr auto kMessage = "Protocol2400";
  using Reply = ShopListReply;
};

struct SingleShopReply {
  Ref<ShopRecord> shopInfo;
};
struct SingleShopRequest {
  static constexpr auto kMessage = "Protocol2401";
  using Reply = SingleShopReply;
  int shopId = 0;
};

// Carries the award but no shop record, so whoever claims must bring the cached shop up to date:
// the advert reward window adds the claimed ids to adClaimed itself.
struct ShopAwardReply {
  Ref<Award> award;
};
struct ShopBuyRequest {
  static constexpr auto kMessage = "Protocol2402";
  using Reply = ShopAwardReply;
  int shopId = 0;
  std::int64_t goodsId = 0, buyCount = 0;
  int useDiamondForRes = 0;  // 1: diamonds pay for what is missing of the resource
};
struct ShopClaimAllRequest {
  static constexpr auto kMessage = "Protocol2403";
  using Reply = ShopAwardReply;
  int shopId = 0;
};
struct AdvertRewardRequest {
  static constexpr auto kMessage = "Protocol2404";
  using Reply = ShopAwardReply;
  // Preset, so that a claim of advert rewards needs to set no more than taskId.
  int shopId = ShopType::AdShop;
  std::int64_t taskId = 0;  // 0: all that can be claimed
};

struct AdvertInfoRecord {
  std::map<std::int64_t, AdvertCounts> funcInfo;
};
// Answers both advert requests and is the base of AdvertInfoPush. The push handler replaces the
// stored map with this one, so an advert that is absent from it loses its stored counts.
struct AdvertInfoReply {
  AdvertInfoRecord adInfo;
};
struct AdvertInfoRequest {
  static constexpr auto kMessage = "Protocol2405";
  using Reply = AdvertInfoReply;
};
struct AdvertWatchedRequest {
  static constexpr auto kMessage = "Protocol2406";
  using Reply = AdvertInfoReply;
  std::int64_t type = 0;  // the advert
};

struct ShopRedPointPush {
  static constexpr auto kMessage = "Protocol12490";
  // Holds several shops despite its name; an empty list changes nothing.
  std::vector<int> shopId;
};
struct AdvertInfoPush : AdvertInfoReply {
  static constexpr auto kMessage = "Protocol22406";
};
