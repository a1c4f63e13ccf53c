/*
 * Runs the developers' checks of skill texts, elite army texts and models against small tables,
 * and compares the messages they leave. Findings are reported as messages in a fixed order, so the
 * tests compare whole lists. Messages pile up between runs, which is why Forget comes before the
 * next check in the same test. The model check also builds nodes under a holder, and these are
 * inspected directly.
 */
#include "game/panels/developer_checks.h"

#include "host/data/models.h"
#include "tests/fixture.h"

namespace {

using Texts = std::vector<std::string>;

class ContentCheckTest : public GameTest {};

TEST_F(ContentCheckTest, TheFirstHeroSkillWithoutATextIsNamed) {
  // Skill 999 has no row in ct_hero_skill. It is reported first in each run below, and the check
  // still goes on to the other skills.
  Config("ct_hero",
         "hero_id,quality,is_show,is_awake,skill1_id,skill2_id,skill3_id\n1,1,1,0,101,999,102\n2,1,1,1,103,0,0\n");
  Config("ct_hero_skill", "id,type\n101,0\n102,0\n103,0\n");
  Config("ct_hero_awake", "id,hero_id,type,level,desc\n1,2,4,1,loc_awake\n");
  for (const char* key : {"loc_hero_skill_desc_101", "loc_hero_skill_desc_102", "loc_hero_skill_desc_103"}) {
    Text(key, "data = 'text'");
  }
  // A text whose data is an empty string passes; one that can't be evaluated, like nobody.knows
  // below, doesn't.
  Text("loc_awake", "data = ''");
  TestHeroSkillDesc();
  EXPECT_EQ(Messages(), (Texts{"技能Id不存在", "当前语言技能描述检测通过"}));
  Forget();

  Text("loc_awake", "data = nobody.knows");
  TestHeroSkillDesc();
  EXPECT_EQ(Messages(), (Texts{"技能Id不存在", "觉醒技能描述异常：loc_awake"}));
  Forget();

  // The awake text is still broken, but skill 102 comes earlier and the check stops at the first
  // bad text.
  Text("loc_hero_skill_desc_102", "");
  TestHeroSkillDesc();
  EXPECT_EQ(Messages(), (Texts{"技能Id不存在", "技能描述异常：loc_hero_skill_desc_102"}));
}

TEST_F(ContentCheckTest, EliteArmiesAreCheckedNationByNation) {
  Config("ct_country_model",
         "id,type,soldier_type,usa_data_id,usa_army_country_id,deu_data_id,deu_army_country_id,eng_data_id,"
         "eng_army_country_id\n"
         "301,5,1,6001,1,6001,2,6001,3\n302,5,2,6001,3,6001,3,6001,3\n");
  // The message names the text key, so the nation's column leads to this table and from there
  // through note to the text.
  Config("ct_new_elite_army", "id\n6001\n");
  Config("ct_new_army_country", "id,note\n1,loc_usa\n2,loc_deu\n3,loc_bad\n");
  Text("loc_usa", "data = 'text'");
  Text("loc_deu", "data = 'text'");
  Text("loc_bad", "");
  // Neither the third nation nor troops of another kind are part of the check.
  TestEliteArmySkillDesc();
  EXPECT_EQ(Messages(), Texts{"当前语言精锐部队技能描述检测通过"});
  Forget();
  Text("loc_deu", "");
  TestEliteArmySkillDesc();
  EXPECT_EQ(Messages(), Texts{"精锐部队技能描述异常：loc_deu"});
}

TEST_F(ContentCheckTest, AllModelsAreLaidOut) {
  Config("ct_country_model", "id,type\n12,2\n11,2\n201,1\n301,5\n401,3\n13,2\n");
  gGameLibrary.models[12] = MakeRef(ShowModel{{{"any", {"bu_depot", "idle", "snow"}}}});
  for (const int group : {11, 201, 301, 401})
    gGameLibrary.models[group] = MakeRef(ShowModel{{{"any", {"missing", "idle", "snow"}}}});
  Layout(R"({"bu_depot.ani": {"nodes": {"qizi": {}}}})");
  const auto holder = Node::create();
  BuildingAnimTest(holder);
  ASSERT_EQ(holder->getChildren().size(), 15u);  // three groups for five nations
  EXPECT_TRUE(Messages().empty());
  // Children come nation by nation, three at a time, so 3 and 4 are the first two groups of the
  // second nation, deu.
  const Ref<Node> building = holder->getChildren()[3], army = holder->getChildren()[4];
  EXPECT_EQ(building->getCurrentAnimation(), "idle");
  EXPECT_EQ(building->getSkin(), "snow");
  // The flag is put on the model's qizi node, which exists because the layout above declares it.
  EXPECT_EQ(building->At("qizi")->getFile(), "bu_flag_deu.ani");
  EXPECT_EQ(building->At("qizi")->getSkin(), "deu");
  EXPECT_EQ(army->getSkin(), "");

  // Group 13 had no model until now. Its file has no layout, which gives one message for each of
  // the five nations.
  gGameLibrary.models[13] = MakeRef(ShowModel{{{"any", {"missing", "idle", ""}}}});
  BuildingAnimTest(holder);
  EXPECT_EQ(Messages(), Texts(5, "动画缺失：missing.ani"));
}

}  // namespace
