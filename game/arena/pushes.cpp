/*
 * Takes in the hero arena's pushes. A state push overwrites three fields of gHeroArenaData and
 * posts the red point event, on which the arena's windows redraw from those fields. A new-group
 * push has no fields, so it only triggers a request, whose reply is kept as newGroupInfo.
 */
#include "game/arena/data_hero_arena.h"
#include "game/arena/hero_arena_messages.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/push_rows.h"
#include "game/player/func_unlock.h"
#include "host/net/network.h"

namespace {

void Take(const HeroArenaStatePush& push) {
  gHeroArenaData.challengeFree = push.challenge;
  gHeroArenaData.isHasScoreReward = push.reward;
  gHeroArenaData.notReadDefendReport = push.report;
  PostEvent(EVENT_TYPE::e_event_type_hero_arena_red_point_update);
}

void RequestNewGroup() {
  if (!IsFuncOpen(FUNC_UNLOCK_TYPE::heroArena)) return;
  SendRequestQuietly(HeroArenaRequest{.tips = true}, [](HeroArenaReply& reply) {
    // A reply without a player leaves the server ID at 0.
    const std::int64_t serverId = reply.player.player ? reply.player.player->serverId : 0;
    gHeroArenaData.newGroupInfo = HeroArenaNewGroup{std::move(reply.group), serverId};
  });
}

}  // namespace

void HeroArenaPushHandler(int type, int, std::string_view data, int state) {
  // With a state other than 0 the push is dropped unread.
  if (state == 0) ReadPush(type, data, {On<HeroArenaStatePush>(Take), On<HeroArenaNewGroupPush>(RequestNewGroup)});
}
