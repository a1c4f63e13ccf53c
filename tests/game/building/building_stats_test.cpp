// The stats of buildings and soldiers, and what raises them.
#include "game/activity/data_activity.h"
#include "game/building/building_messages.h"
#include "game/building/data_attribute_buff.h"
#include "game/common/enums.h"
#include "game/equip/data_chief_equip.h"
#include "game/heroes/hero_books.h"
#include "game/items/items.h"
#include "game/player/data_player.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "tests/fixture.h"
#include "tests/push_mutations.h"

namespace {

using namespace ENUM_BUFFER_TYPE;
using namespace ENUM_INFOTIP_TYPE;

// The kind picks the table that a row number is looked up in: 701 is found in ct_new_buildings as
// a building, 801 in ct_new_army as a soldier. Kind 3 answers 0.
constexpr int kBuilding = 1, kSoldier = 2;

// Two questions are asked of these small tables. Base gives a stat with the share of a guarding
// hero and the hero books already in it. Buff gives just the extra that nation, alliance, chips,
// VIP and the rest bring to a base. The tests rely on nation 1 and level 5 unless they set others.
struct StatsTest : GameTest {
  StatsTest() {
    Config("ct_function_unlock", "ID,open,unlock,unlock_para\n10,1,1,1\n4,1,1,1");
    // A chip's value is a percentage whatever its type: row 2 of type 2 adds 10 percent, row 5 of
    // type 1 adds 3. The type comes back as the bubble's state instead. cost_item is the price of
    // the step to the next level, so the top rows have none.
    Config("ct_equip_chip",
           "id,position,level,type,cost_item,attribute_type,attribute_value\n"
           "1,1,1,1,\"901,5\",1007|1002,5|1\n2,1,2,2,\"901,9\",1007,10\n3,1,3,1,,1007,20\n"
           "4,2,1,2,\"902,1\",1007,2\n5,2,2,1,,1007,3");
    Config("ct_country_gift", "id,country_id,buff_id\n1,1,70\n2,2,71");
    Config("ct_new_buff", "id,buff_type,value\n70,1007|1005|1007,50|5|10\n71,1007,1");
    Config("ct_vip", "id\n1\n2\n3\n4\n5");
    // Entries of one VIP level and one type add up: 4 and 2 make 6 percent for 1007, 2 and 1 make
    // 3 for 1088.
    Config(
        "ct_vip_level",
        "id,vip,order,buff\n1,3,1,\"1007,4\"\n2,3,2,\"1007,2\"\n3,3,3,\"1088,2\"\n4,3,4,\"1088,1\"\n5,5,1,\"1090,0\"");
    Config("ct_hero_config", "id,value\n17,\"1007,1\"\n20,\"1009,2\"");
    Config("ct_hero_collection", "hero_id,star\n50,2\n51,2");
    Config("ct_country_model", "id,type,garrison_on,usa_data_id\n7,2,3,701\n8,2,0,701\n115,2,0,701");
    Config("ct_garrison",
           "model_id,star,addition_para_1,addition_para_2,a_class_para,sss_class_para\n"
           "7,6,10,4,1.25,2\n7,-1,30,9,1,1\n8,6,10,10,1,1");
    Config(
        "ct_new_buildings",
        "id,hp,atk,atk_count,atk_speed,cd,hp_para,atk_para\n701,1000,-120,2,1.5,0.5,0.5,1.2\n702,1000,-120,-2,1.5,0.5\n"
        "703,1000,50,1,0,0");
    Config("ct_new_army", "id,hp,atk,atk_count,atk_speed,cd,hp_para,atk_para\n801,100,-50.1,2,1,0,1,-2");
    Config("ct_trans", "id,hp,dps\n901,70,-33");
    DataPlayer.nation = 1;
    DataPlayer.level = 5;
  }

  static double Buff(double base, int type) { return GameScriptHandler.getBuildOrArmyInfoBuff2(base, type); }
  // The order differs from the handler's: info stands before isTrans here, so that the rarer
  // arguments can be left out. A building without its model gets no guard's share.
  static std::int64_t Base(std::int64_t row, int kind, int info, bool isTrans = false, std::int64_t building = 0,
                           std::int64_t model = 0) {
    return GameScriptHandler.getBuildOrArmyInfoBase(row, kind, isTrans, info, building, model);
  }
  static void Awaken(std::int64_t modelId) {
    UpdateOneCollectionData(MakeRef(HeroBookRecord{.modelId = modelId, .awakenState = 2}));
  }
  static void Hold(std::int64_t itemId, std::int64_t count) {
    UpdateOneItem(MakeRef(ItemRecord{.itemId = itemId, .count = count}));
  }
};

TEST_F(StatsTest, BaseValues) {
  // Damage per second for 701 is 120 times 2 attacks over 1.5 + 0.5 seconds, so 120. Fractions are
  // rounded up once, at the end: 50.1 times 2 is 100.2 and gives 101, where the rounded 51 would
  // have given 102. Negative attack marks a healer and is shown without its sign. With isTrans the
  // row comes from ct_trans, which has its dps ready.
  const struct {
    std::int64_t row;
    int kind, info;
    bool isTrans;
    std::int64_t value;
  } cases[] = {
      {701, kBuilding, INFOTIP_BUILD_HP, false, 1000},
      {701, kBuilding, INFOTIP_BULLET_DAMAGE, false, 120},
      {701, kBuilding, INFOTIP_BULLET_PERSECOND_DAMAGE, false, 120},
      {702, kBuilding, INFOTIP_BULLET_PERSECOND_DAMAGE, false, 0},  // a negative count
      {703, kBuilding, INFOTIP_BULLET_PERSECOND_DAMAGE, false, 0},  // attacks that take no time
      {701, kBuilding, INFOTIP_BUILD_PERHOUR_GOLD, false, 0},       // the host's own
      {901, kBuilding, INFOTIP_BUILD_HP, true, 70},
      {901, kBuilding, INFOTIP_BULLET_PERSECOND_HEAL, true, 33},
      {801, kSoldier, INFOTIP_UNIT_HP, false, 100},
      {801, kSoldier, INFOTIP_BULLET_DAMAGE, false, 51},
      {801, kSoldier, INFOTIP_BULLET_PERSECOND_DAMAGE, false, 101},  // 100.2
      {801, kSoldier, INFOTIP_BULLET_PERSECOND_DAMAGE, true, 0},
      {799, kBuilding, INFOTIP_BUILD_HP, false, 0},  // no such row
      {701, 3, INFOTIP_BUILD_HP, false, 0},
  };
  for (const auto& [row, kind, info, isTrans, value] : cases) {
    EXPECT_EQ(Base(row, kind, info, isTrans), value) << row << " " << info;
  }
}

TEST_F(StatsTest, AHeroWhoGuardsABuildingRaisesIt) {
  auto& buildings = GameScriptDataCenter.buildings;
  // Each call replaces the whole list with one building, and the questions between two calls are
  // about the building that the last call left.
  const auto guard = [&](int level, TRBGarrisonHero hero) {
    buildings = {TRBBuilding{.id = 40, .modelId = 7, .level = level, .garrisonHero = hero}};
    return Base(701, kBuilding, INFOTIP_BUILD_HP, false, 40, 7);
  };
  // The star's row gives 10 percent and quality 3 multiplies it by 1.25, so 12.5 percent of 1000
  // is added.
  EXPECT_EQ(guard(3, {.heroId = 1, .star = 6, .quality = 3}), 1125);
  EXPECT_EQ(Base(701, kBuilding, INFOTIP_BULLET_DAMAGE, false, 40, 7), 135);            // takes the hit points' share
  // Damage per second has a column of its own, addition_para_2: 4 times 1.25.
  EXPECT_EQ(Base(701, kBuilding, INFOTIP_BULLET_PERSECOND_DAMAGE, false, 40, 7), 126);  // 5 percent
  EXPECT_EQ(Base(701, kBuilding, INFOTIP_BULLET_PERSECOND_HEAL, false, 40, 7), 120);
  EXPECT_EQ(Base(701, kBuilding, INFOTIP_BUILD_HP, false, 40), 1000);
  EXPECT_EQ(guard(2, {.heroId = 1, .star = 6, .quality = 3}), 1000);  // too low
  EXPECT_EQ(guard(3, {.heroId = 0, .star = 6, .quality = 3}), 1000);
  EXPECT_EQ(guard(3, {.heroId = 1, .star = 5, .quality = 3}), 1000);  // a star without a row
  // An awakened hero takes the row of star -1 in place of his own star's, so 30 percent, and
  // quality 1 brings no factor.
  EXPECT_EQ(guard(3, {.heroId = 1, .star = 5, .quality = 1, .awake = true}), 1300);

  // A battle has records of its own.
  buildings = {TRBBuilding{.id = 40, .modelId = 7, .level = 3}};
  GameScriptDataCenter.enemyBuildings = {
      TRBBuilding{.id = 40, .modelId = 7, .level = 3, .garrisonHero = TRBGarrisonHero{.heroId = 1, .star = 6}}};
  EnterScene(SCENE_TYPE::SCENE_BATTLE);
  // In a battle the building is named by its object in the scene, not by the id of its record. The
  // player's own building 40 has no guard, so the 1100 can come from the enemy's record alone.
  const std::int64_t object = SceneManager.GetCurScene()->GetGame()->GetObjIdByBuildId(40);
  EXPECT_EQ(Base(701, kBuilding, INFOTIP_BUILD_HP, false, object, 7), 1100);
}

TEST_F(StatsTest, AllThatRaisesTheOwnCity) {
  // Buff row 70 lists 1007 twice, with 50 and 10. The 10 counts, as a percentage; the 50 would
  // have given 1000.
  EXPECT_DOUBLE_EQ(Buff(2000, BUFFER_TYPE_DEFINE_HP), 200);  // the talent's last entry of a type counts
  // This type is a plain amount: 5 percent of the base would be 100.
  EXPECT_DOUBLE_EQ(Buff(2000, BUFFER_TYPE_BUILD_DEAD_ENERGY), 5);
  // The middle number tells how a benefit is read: 0 adds the value as it is, 1 takes it as a
  // fraction of the base. So 30 and 0.1 times 2000 are added.
  DispatchPush(21183, 1, MessageCodec::Encode(AllianceBenefitPush{{{1007, 0, 30}, {1007, 1, 0.1}, {1006, 0, 1}}}), 0);
  EXPECT_DOUBLE_EQ(Buff(2000, BUFFER_TYPE_DEFINE_HP), 200 + 30 + 200);
  // A shorter list overwrites from the front and leaves the rest: 30 becomes 10, while the second
  // entry's 200 stays.
  DispatchPush(21183, 1, MessageCodec::Encode(AllianceBenefitPush{{{1007, 0, 10}}}), 0);
  EXPECT_DOUBLE_EQ(Buff(2000, BUFFER_TYPE_DEFINE_HP), 200 + 10 + 200);  // by its place in the list

  // This takes the first place in the list for one check of the rounding, and the push after it
  // puts the 10 back for the sums below.
  DispatchPush(21183, 1, MessageCodec::Encode(AllianceBenefitPush{{{BUFFER_TYPE_ATTACK_HP, 1, 0.07}}}), 0);
  EXPECT_EQ(GameScriptHandler.getBuildOrArmyInfoBuff(100, INFOTIP_UNIT_HP, kSoldier), 8);  // 7.000000000000001
  DispatchPush(21183, 1, MessageCodec::Encode(AllianceBenefitPush{{{1007, 0, 10}}}), 0);

  // A chip at level 0 works from the first research institute on.
  DispatchPush(11101, 1, MessageCodec::Encode(ChipLoginPush{{{1, 2}, {2, 0}}}), 0);
  // Chip 1 at level 2 adds 10 percent. Chip 2 is at level 0 and adds nothing yet.
  EXPECT_DOUBLE_EQ(Buff(2000, BUFFER_TYPE_DEFINE_HP), 410 + 200);
  // A building of model 115 lifts chip 2 to level 1, whose 2 percent are 40. The stored level
  // changes as well, not just the sum.
  GameScriptDataCenter.buildings = {TRBBuilding{.id = 1, .modelId = 115, .level = 1}};
  EXPECT_DOUBLE_EQ(Buff(2000, BUFFER_TYPE_DEFINE_HP), 610 + 40);
  EXPECT_EQ(gAttributeBuff.techEquipList.at(2), 1);

  gPlayerData.vipLv = 3;
  EXPECT_DOUBLE_EQ(Buff(2000, BUFFER_TYPE_DEFINE_HP), 650 + 120);
  // The chief's 5 is a whole percentage, unlike the alliance's fraction of 0.1.
  gChiefEquipData.addAttr = {{1007, {1007, 1, 5}}};
  EXPECT_DOUBLE_EQ(Buff(2000, BUFFER_TYPE_DEFINE_HP), 770 + 100);
  Config("ct_skin_buff", "id,building_hp\n1,2.5");
  EXPECT_DOUBLE_EQ(Buff(2000, BUFFER_TYPE_DEFINE_HP), 870 + 50);

  // The percentages are 10 for the nation, 10 for the alliance, 12 for the chips, 6 for VIP, 5 for
  // the chief and 2.5 for the skin. Their 45.5 percent of 2001 are 910.455, and the alliance's
  // plain 10 comes on top.
  EXPECT_EQ(GameScriptHandler.getBuildOrArmyInfoBuff(2001, INFOTIP_BUILD_HP, kBuilding), 921);  // 920.455
  // A stat of soldiers gets nothing when it is asked for a building.
  EXPECT_EQ(GameScriptHandler.getBuildOrArmyInfoBuff(2000, INFOTIP_UNIT_HP, kBuilding), 0);
}

TEST_F(StatsTest, AVisitedCityHasItsOwnersBuffs) {
  // The player's own chip and chief would add 200 and 5 to the hit points, so a mix-up of the two
  // cities would show in the sums below.
  DispatchPush(11101, 1, MessageCodec::Encode(ChipLoginPush{{{1, 3}}}), 0);
  gChiefEquipData.addAttr = {{1007, {1007, 0, 5}}, {1085, {1085, 0, 5}}};
  EnterScene(SCENE_TYPE::SCENE_VISIT_CITY);
  EXPECT_EQ(Buff(1000, BUFFER_TYPE_DEFINE_HP), 0);  // before anything is known of him
  EXPECT_EQ(Buff(1000, 1085), 5);                   // always the player's own
  const VisitedBuffPush visited{.nation = 2, .vipLv = 3, .alncBenefits = {{1007, 0, 7}}, .techEquipList = {{2, 2}}};
  DispatchPush(11122, 1, MessageCodec::Encode(visited), 0);
  // Nation 2 gives 1 percent, the alliance a plain 7, chip 2 at level 2 gives 3 percent and VIP
  // level 3 gives 6.
  EXPECT_DOUBLE_EQ(Buff(1000, BUFFER_TYPE_DEFINE_HP), 10 + 7 + 30 + 60);
  // Nation and lists are unset in this push, and unset fields don't wipe what an earlier one
  // brought.
  DispatchPush(11122, 1, MessageCodec::Encode(VisitedBuffPush{.vipLv = 3}), 0);
  EXPECT_DOUBLE_EQ(Buff(1000, BUFFER_TYPE_DEFINE_HP), 10 + 7 + 30 + 60) << "the others stay";
  // Since pushes merge, the next city would start with this owner's 107 if nothing were cleared
  // between visits.
  ForgetVisitedBuffs();
  EXPECT_EQ(Buff(1000, BUFFER_TYPE_DEFINE_HP), 0) << "the last one's buffs are his";
  EXPECT_TRUE(gAttributeBuff.alncBenefits.empty());
  SendMutations(visited);
}

TEST_F(StatsTest, PowerAndTheHeroBooks) {
  // Without a nation there is no talent, which leaves the bare table values.
  DataPlayer.nation = 0;
  // Power is hit points times hp_para plus damage times atk_para: 1000 times 0.5 and 120 times
  // 1.2.
  EXPECT_EQ(GameScriptHandler.getBuildOrArmyFight(701, kBuilding, 0, 0), 500 + 144);
  // The weight applies to the damage of one hit, 51, and not to the 101 per second.
  EXPECT_EQ(GameScriptHandler.getBuildOrArmyFight(801, kSoldier, 0, 0), 100 + 102);  // a healer's weight is negative
  EXPECT_EQ(GameScriptHandler.getBuildOrArmyFight(799, kBuilding, 0, 0), 0);
  Awaken(50);
  Awaken(51);
  Awaken(52);  // isn't listed
  // Two listed heroes are awake, and each brings the 1 percent that ct_hero_config has for 1007.
  EXPECT_DOUBLE_EQ(GetHeroCollectionValue(2000, BUFFER_TYPE_DEFINE_HP), 40);
  EXPECT_EQ(GetHeroCollectionValue(2000, BUFFER_TYPE_DEFINE), 0);
  EXPECT_EQ(Base(701, kBuilding, INFOTIP_BUILD_HP), 1020);
  // Soldiers' hit points go by type 1009: 2 percent for each of the two heroes makes 104 of 100.
  EXPECT_EQ(GameScriptHandler.getBuildOrArmyFight(801, kSoldier, 0, 0), 104 + 102);
  Config("ct_hero_config", "id,value\n18,\"" + std::to_string(BUFFER_TYPE_DEFINE) + ",3\"");
  EXPECT_DOUBLE_EQ(GetHeroCollectionValue(2000, BUFFER_TYPE_DEFINE), 120) << "each question looks it up";
}

TEST_F(StatsTest, VipLevels) {
  EXPECT_DOUBLE_EQ(GetVipBuffValue(1000, BUFFER_TYPE_DEFINE_HP, 3), 60);
  EXPECT_EQ(GetVipBuffValue(1000, BUFFER_TYPE_DEFINE, 3), 0);
  EXPECT_EQ(GetVipBuffValue(0, BUFFER_TYPE_PVP_TIMES, 3), 3);
  // The table's value is 0 here, yet the answer is 1: for a switch, having the entry is what
  // counts.
  EXPECT_EQ(GetVipBuffValue(0, BUFFER_TYPE_BATTLE_SPEED, 5), 1);  // whatever its number

  Text("loc_vip_unlock_tips", "VIP {0}");
  gPlayerData.vipLv = 3;
  const struct {
    bool isTips, isReturn;
    int level;
    std::vector<std::string> messages;
  } cases[] = {{false, false, 0, {}}, {true, false, 0, {"VIP 5"}}, {false, true, 5, {}}, {true, true, 0, {"VIP 5"}}};
  for (const auto& [isTips, isReturn, level, messages] : cases) {
    Forget();
    const VipFunction answer = GetVipFuncIsopen(BUFFER_TYPE_BATTLE_SPEED, isTips, isReturn);
    EXPECT_FALSE(answer.isOpen);
    EXPECT_EQ(answer.needLevel, level);
    EXPECT_EQ(Messages(), messages);
  }
  // No VIP level in the table grants this one, so there is no level to name.
  EXPECT_EQ(GetVipFuncIsopen(BUFFER_TYPE_LEAVE_MESSAGE, false, true).needLevel, 0);
  gPlayerData.vipLv = 5;
  EXPECT_TRUE(GetVipFuncIsopen(BUFFER_TYPE_BATTLE_SPEED).isOpen);
}

TEST_F(StatsTest, TheMonthCardRaisesProduction) {
  Config("ct_activity", "activity_id,module_id\n3," + std::to_string(ActivityType::monthCard));
  Config("ct_recharge_card", "id,buff_reward\n11,\"1012,20\"");
  const auto activity = MakeRef(ActivityRecord{.activityId = 3, .duration = -1, .endTime = -1});
  activity->monthCard = MakeRef<MonthCardRecord>();
  // The card counts while its time runs. Expiry is checked at each question, so moving the clock
  // past it is enough to end the bonus, with no push in between.
  activity->monthCard->detail = {{.cardId = 11, .isShow = true, .expireTime = host::clocks.serverTime + 1000}};
  gActivityData.activities[3] = activity;
  // 20 percent of 500.
  EXPECT_DOUBLE_EQ(Buff(500, BUFFER_TYPE_OIL_CREATE), 100);
  EXPECT_EQ(GetCardBuff(BUFFER_TYPE_DEFINE, 500, 11), 0);
  host::clocks.serverTime += 2000;
  EXPECT_EQ(Buff(500, BUFFER_TYPE_OIL_CREATE), 0);
}

TEST_F(StatsTest, ChipsShowWhatCanBePaid) {
  // With nothing to pay for, the position falls back to the first.
  EXPECT_EQ(GetTechEquipBubbleState().state, 0);
  EXPECT_EQ(GetTechEquipBubbleState().position, 1);
  // A chip without a record is priced as level 1, so 5 of item 901 are needed and 8 will do. The
  // state is that row's type, 1.
  Hold(901, 8);
  EXPECT_EQ(GetOneTechEquipBubbleState(1), 1);
  Hold(902, 1);
  // Both positions can be paid now, and the one with the higher state is named.
  EXPECT_EQ(GetTechEquipBubbleState().state, 2);
  EXPECT_EQ(GetTechEquipBubbleState().position, 2);

  server.Reply<EquipChipUpRequest>({TechEquipRecord{1, 2}});
  int calls = 0;
  RequestEquipChipUp({.pos = 1}, [&] { ++calls; });
  Settle();
  EXPECT_EQ(GetTechEquipLevelByPos(1), 2);
  // Level 2 asks for 9 and the stock is still 8, as the reply carried chips and no items.
  EXPECT_EQ(GetOneTechEquipBubbleState(1), 0);  // one short
  Hold(901, 9);
  EXPECT_EQ(GetOneTechEquipBubbleState(1), 2);
  // An answer without chips leaves the levels alone but still runs the callback.
  server.Reply<EquipChipUpRequest>({});
  RequestEquipChipUp({.pos = 1}, [&] { ++calls; });
  Settle();
  EXPECT_EQ(calls, 2);
  EXPECT_EQ(GetTechEquipLevelByPos(1), 2);
  gAttributeBuff.techEquipList[1] = 3;  // the top
  EXPECT_EQ(GetOneTechEquipBubbleState(1), 0);
  // Position 2 can still be paid, so it is the player's level that hides the red point.
  DataPlayer.level = 0;
  EXPECT_FALSE(IsShowTechEquipRedPoint());
}

}  // namespace
