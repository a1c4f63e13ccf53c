/*
 * Shows the hero arena and spends challenges on its rivals. RunArena first has FetchArena bring
 * gHeroArenaData up to date, and then reads rivals, rank and free challenges from that shared
 * record. Without a number it prints them; with one it goes through its refusals before it sends
 * the challenge, and the window for the fight opens only from that request's callback.
 */
#include "app/command.h"
#include "game/arena/data_hero_arena.h"
#include "game/arena/windows/window_465_hero_arena_select_rival.h"
#include "game/common/localization.h"
#include "game/items/items.h"
#include "host/console.h"
#include "host/enums.h"
#include "host/ui/window.h"

namespace {

// A new offer takes back the last one, which a window may still show.
void FetchArena(bool isNewOffer) {
  // The list is judged inside the callback, so that it is the one the answer left and not an older
  // one.
  RequestHeroArenaData([isNewOffer] {
    if (isNewOffer || gHeroArenaData.rivalInfo.empty()) RequestHeroArenaRefreshRival();
  });
  LetGameAnswer();
}

std::string RunArena(const CommandLine& line) {
  RequireFunction(FUNC_UNLOCK_TYPE::heroArena);
  // "arena 2" must meet the rivals that were printed before, so only the bare command asks for new
  // ones.
  FetchArena(line.words.size() == 1 && !WindowManager.IsWindowShow(HeroArenaRivalsView::kWindow));
  if (line.words.size() > 1) {
    RequirePeace();
    const int card = line.LastWhole(1, "which of the three?");
    // An empty list refuses every number here.
    if (card < 1 || card > std::ssize(gHeroArenaData.rivalInfo)) throw Refusal("there is no such rival; see: arena");
    if (WindowManager.IsWindowShow(kHeroArenaReadyWindow)) {
      throw Refusal("you have challenged somebody already: tap Fight, or tap back");
    }
    if (gHeroArenaData.challengeFree <= 0 && GetItemNum(Hero_Arena_ItemId) <= 0) {
      throw Refusal("you have no free challenge left today, and no ticket");
    }
    // Kinds run against the list: card 1 is kind 3 and rivalInfo[0], card 3 is kind 1 and
    // rivalInfo[2].
    const int kind = 4 - card;  // the strongest comes first
    RequestHeroArenaChallengeRival(kind, gHeroArenaData.rivalInfo[card - 1], [] {
      host::Console("a challenge is spent");
      OpenWindow(kHeroArenaReadyWindow);
    });
    LetGameAnswer();
    return {};
  }
  const HeroArenaSelf& self = gHeroArenaData.selfInfo;
  std::string text =
      (self.selfRank > 0 ? "rank " + ToText(self.selfRank) : "not ranked yet") + ", score " + ToText(self.score) +
      ", " + CountThings(gHeroArenaData.challengeFree, "free challenge", "free challenges") + "\n";
  for (std::size_t i = 0; i < gHeroArenaData.rivalInfo.size(); ++i) {
    const auto& player = gHeroArenaData.rivalInfo[i]->player;
    const PlayerSimpleRecord rival = player ? *player : PlayerSimpleRecord{.name = "nobody"};
    text += "  " + std::to_string(i + 1) + "  " + rival.name + ", power " + ToText(rival.power) + "\n";
  }
  return text;
}

const RegisterCommand kArena({
    .usage = "arena [RIVAL]",
    .purpose = "the hero arena; challenge one of the three rivals",
    .run = RunArena,
    .any = [](Dice& dice) { return std::string("arena") + dice.Pick({"", "", " 1", " 3"}); },
});

}  // namespace
