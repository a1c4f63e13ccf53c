// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/heroes/data_hero.h"
#include "game/items/award.h"
#include "game/items/item_messages.h"
#include "game/items/items.h"
#include "game/items/windows/window_203_custom_reward.h"
#include "game/items/windows/window_225_resource_limited.h"
#include "game/items/windows/window_301_item_speedup.h"
#include "game/items/windows/window_302_item_use_fragment.h"
#include "host/net/describe_record.h"

// Tells the codec which fields to handle in window parameters, awards, bag items, and the requests
// and replies that move them. Each entry gives a type, then a list of other records, then the
// type's own fields. ItemsCollectedPush is the only entry to fill the middle list: it names Award
// and adds no fields, so its content is that of an award. BackpackRequest leaves both lists empty,
// because asking for the bag needs no arguments.
DESCRIBE_RECORD(ResourcesLimitedParam, (), (resTypeList))
DESCRIBE_RECORD(SpeedupWindowParam, (), (id, speedupType, symbiosisSlot))
DESCRIBE_RECORD(ItemUseFragmentParam, (), (itemId))
DESCRIBE_RECORD(RewardPopupParam, (), (rewardUiType, rewardData, activityId))
DESCRIBE_RECORD(AwardResource, (), (type, count))
DESCRIBE_RECORD(Award, (), (items, resources, heroes, exp, actExp))
DESCRIBE_RECORD(RewardEntry, (), (rewardId, rewardCount, withStatus, skin))
DESCRIBE_RECORD(ItemRecord, (), (itemId, count, status))
DESCRIBE_RECORD(CorpsItemRecord, (), (id, itemId, count, status, expireTime))
DESCRIBE_RECORD(ItemsCollectedPush, (Award), ())

DESCRIBE_RECORD(ItemAwardReply, (), (award))
DESCRIBE_RECORD(BackpackReply, (), (items, corpsItems, heroEquips))
DESCRIBE_RECORD(BackpackRequest, (), ())
DESCRIBE_RECORD(UseItemReply, (), (award, mapPoint))
DESCRIBE_RECORD(UseItemRequest, (), (itemId, useCount, index, useDiamond))
DESCRIBE_RECORD(ClearItemFlagsRequest, (), (label))
DESCRIBE_RECORD(UseItemsRequest, (), (useItems))
DESCRIBE_RECORD(BuyItemRequest, (), (itemId, count))
DESCRIBE_RECORD(GiftCodeRequest, (), (cdKey))
