// Answers that come when the player has gone on.
#include "game/common/while_here.h"

#include "game/arena/data_hero_arena.h"
#include "game/common/enums.h"
#include "game/corps/data_corps.h"
#include "game/equip/data_equip.h"
#include "game/gve/data_gve.h"
#include "game/player/profile.h"
#include "tests/fixture.h"

namespace {

TEST_F(GameTest, ALateAnswerOpensNothingWhereThePlayerIsByThen) {
  Login();
  gCorpsData.corpsId = 5;
  const struct {
    const char* what;
    std::function<void()> ask;
  } cases[] = {{"a profile", [] { OpenOtherPlayerInfoWindow(77); }},
               {"the workshop", [] { RequestOpenEquipUradeUI(); }},
               {"the hero arena", [] { RequestOpenHeroArenaWindow(); }},
               {"a rally's map", [] { EnterCorpsRallyMap(1); }}};
  for (const auto& [what, ask] : cases) {
    EnterScene(SCENE_TYPE::SCENE_MAIN_CITY);
    const auto before = server.requests.size();
    ask();
    ASSERT_GT(server.requests.size(), before) << what;
    SceneManager.ReplaceSceneNotLoading(SCENE_TYPE::SCENE_SLG_UNION);  // he goes on before the answer
    Settle();
    const auto open = WindowManager.m_WindowList;
    for (const auto& [id, window] : open) EXPECT_TRUE(window->IsDefaultShow()) << what << " opened window " << id;
  }
}

}  // namespace
