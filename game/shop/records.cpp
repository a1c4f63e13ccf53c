// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/shop/data_shop.h"
#include "host/net/record.h"

DESCRIBE_RECORD(AdvertCounts, (), (watched, claimed))
