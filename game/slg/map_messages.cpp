/*
 * Names the fields of each map message for the host's record layer. The capital and radar records
 * are included here because the header only forward-declares those types, which its Refs point to.
 */
#include "game/slg/map_messages.h"

#include "game/capital/data_capital.h"
#include "game/corps/data_corps.h"
#include "game/player/player_records.h"
#include "game/radar/data_radar.h"
#include "host/net/describe_record.h"

DESCRIBE_RECORD(SLGEnterReply, (),
                (mapId, mapDesc, freeMigrate, troop, march, kvkAlliInfo, capitalAlliInfo, member, flags, task, details,
                 selfCity, capitalAlliance, energy, assemblePower, selfShadowPoint, mapCapitalFreeMigrateCfgId))
DESCRIBE_RECORD(SLGEnterRequest, (), (first))
DESCRIBE_RECORD(SLGLeaveRequest, (), ())
DESCRIBE_RECORD(SLGViewArea, (), (p1, p2, p3, p4))
DESCRIBE_RECORD(SLGChangeViewReply, (), (alliance, unit, player, march, unitId, marchId, migrateCount))
DESCRIBE_RECORD(SLGChangeViewRequest, (), (area, layer))
