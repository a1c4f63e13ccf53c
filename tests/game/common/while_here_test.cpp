// Answers that arrive when the player has moved on.
#include "game/common/while_here.h"

#include "game/arena/data_hero_arena.h"
#include "game/common/enums.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/corps_card/data_corps_card.h"
#include "game/equip/data_equip.h"
#include "game/expedition/data_expedition.h"
#include "game/gve/data_gve.h"
#include "game/player/func_unlock.h"
#include "game/player/profile.h"
#include "game/rank/data_rank.h"
#include "game/season/data_season.h"
#include "game/shop/data_shop.h"
#include "tests/fixture.h"

namespace {

TEST_F(GameTest, ALateAnswerOpensNothingWhereThePlayerIsByThen) {
  std::string functions = "ID,open,unlock";
  for (const int function : {FUNC_UNLOCK_TYPE::pvp, FUNC_UNLOCK_TYPE::expedition, FUNC_UNLOCK_TYPE::CorpsBattle}) {
    functions += "\n" + std::to_string(function) + ",1,1";
  }
  Config("ct_function_unlock", functions);
  Login();
  gCorpsData.corpsId = 5;
  const struct {
    const char* what;
    std::function<void()> ask;
  } cases[] = {{"a profile", [] { OpenOtherPlayerInfoWindow(77); }},
               {"the workshop", [] { RequestOpenEquipUradeUI(); }},
               {"the hero arena", [] { RequestOpenHeroArenaWindow(); }},
               {"a rally's map", [] { EnterCorpsRallyMap(1); }},
               {"the legion war", [] { OpenCorpsBattleMainWindow(); }},
               {"the shops", [] { OpenShopList(); }},
               {"a single shop", [] { OpenSingleShopByType(ShopType::ExpeditionShop); }},
               {"the season", [] { OpenPvpUI(); }},
               {"the season's battle log", [] { OpenPvpBattleReportUI(1); }},
               {"the expedition", [] { RequestOpenExpedition(); }},
               {"a leaderboard", [] { OpenRank(1); }}};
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

TEST_F(GameTest, AWarIsEnteredOnlyByWhoStillWaitsForIt) {
  Login();
  const struct {
    const char* what;
    std::function<void()> ask;
    int scene;
  } wars[] = {{"the table war", OpenCorpsCardScene, SCENE_TYPE::SCENE_CORPS_CARD},
              {"the scrum war", [] { gCorpsBattle4Data.EnterCorpBattle4Map(1); }, SCENE_TYPE::SCENE_CORPS_BATTLE4}};
  enum { kWaits, kHasGoneOn, kIsPutOut };
  for (const auto& [what, ask, scene] : wars) {
    for (const int player : {kWaits, kHasGoneOn, kIsPutOut}) {
      gCorpsData.corpsId = 5;
      EnterScene(SCENE_TYPE::SCENE_MAIN_CITY);
      ask();
      if (player == kHasGoneOn) SceneManager.ReplaceSceneNotLoading(SCENE_TYPE::SCENE_SLG_UNION);
      if (player == kIsPutOut) gCorpsData.corpsId = 0;
      Settle();
      const int expected[] = {scene, SCENE_TYPE::SCENE_SLG_UNION, SCENE_TYPE::SCENE_MAIN_CITY};
      EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), expected[player]) << what << ", " << player;
    }
  }
}

}  // namespace
