// Answers that come when the player has gone on.
#include "game/common/while_here.h"

#include "game/common/enums.h"
#include "game/corps/data_corps.h"
#include "game/equip/data_equip.h"
#include "game/expedition/data_expedition.h"
#include "game/gve/data_gve.h"
#include "game/player/profile.h"
#include "tests/fixture.h"

namespace {

TEST_F(GameTest, ALateAnswerOpensNothingWhereThePlayerIsByThen) {
  Config("ct_function_unlock", "id\n1\n2\n3\n4\n5\n6\n7\n8\n9\n10\n11\n12\n13\n14\n15\n16\n17\n18\n19\n20");
  Login();
  gCorpsData.corpsId = 5;
  const struct {
    const char* what;
    std::function<void()> ask;
  } cases[] = {{"a profile", [] { OpenOtherPlayerInfoWindow(77); }},
               {"the workshop", [] { RequestOpenEquipUradeUI(); }},
               {"the expedition", [] { RequestOpenExpedition(); }},
               {"a rally's map", [] { EnterCorpsRallyMap(1); }}};
  for (const auto& [what, ask] : cases) {
    EnterScene(SCENE_TYPE::SCENE_MAIN_CITY);
    ask();
    const auto asked = server.requests.size();
    ASSERT_GT(asked, 0u) << what;
    SceneManager.ReplaceSceneNotLoading(SCENE_TYPE::SCENE_SLG_UNION);  // he goes on before the answer
    Settle();
    const auto open = WindowManager.m_WindowList;
    for (const auto& [id, window] : open) EXPECT_TRUE(window->IsDefaultShow()) << what << " opened window " << id;
  }
}

}  // namespace
