/*
 * Tests three corps windows: mutual help, the shape of the headquarters and the ranking of
 * leaders. Help and ranking draw what they are given beforehand, while the shape window opens
 * empty and fills when the lists of techs and members have arrived. Rows are read as skin plus
 * labels, so order, state and wording are checked together. The player 7 and the alliance 500 set
 * in the constructor decide what counts as the player's own.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/corps/corps_messages.h"
#include "game/corps/corps_services.h"
#include "game/corps/windows/window_1300_corpsLeader_rank.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/ui/node.h"
#include "tests/fixture.h"

namespace {

using Texts = std::vector<std::string>;
constexpr std::int64_t kMe = 7, kOwn = 500;

class CorpsHelpAndShapeTest : public GameTest {
 protected:
  CorpsHelpAndShapeTest() {
    // Ten helps complete a request; the labels and bars below are measured against this.
    Config("ct_corps_config", "id,value\n22,10");
    DataPlayer.id = kMe;
    EnterScene();
    ClearCorpsData();
    SetCorpsInfo(MakeRef(AllianceRecord{.id = kOwn, .name = "Wolves"}));
    Forget();
  }
};

// ---- Help ----

Ref<AllianceHelpRecord> Help(std::int64_t id, std::int64_t sender, int level, int count) {
  const auto help = MakeRef<AllianceHelpRecord>();
  help->helpId = id;
  help->sender.senderId = sender;
  help->sender.name = "M" + std::to_string(id);
  help->sender.nation = 1;
  help->helpType = kHelpBuilding;
  help->tgtLvl = level;
  help->helpCount = count;
  // A higher id means an earlier request: 4 gets 96 and 1 gets 99. This tells sorting by time from
  // sorting by id.
  help->createTime = 100 - id;
  return help;
}

TEST_F(CorpsHelpAndShapeTest, HelpIsGivenToEverybody) {
  const auto window = Open("corps_help");
  EXPECT_TRUE(window->root->At("empty_label")->isVisible());
  EXPECT_FALSE(window->root->At("bangzhu_button")->isVisible());
  window->GoBack();

  // The player's own requests stand first, and within each group the oldest: M4 (96) before M2
  // (98), then M3 (97) before M1 (99). A target level of 1 is worded as building, level 2 as an
  // upgrade.
  gCorpsData.helpInfo = {Help(1, 20, 1, 2), Help(2, kMe, 2, 15), Help(3, 21, 2, 0), Help(4, kMe, 1, 5)};
  const auto open = Open("corps_help");
  const auto list = ListIn(open->root->At("slider"));
  const auto read = [&] {
    Texts rows;
    for (int i = 0; i < list->GetRowCount(); ++i) {
      const auto row = list->ShowRow(i);
      rows.push_back(row->getSkin() + " " + row->At("name_label")->getString() + " " +
                     row->At("number_label")->getString() + " " + row->At("desc_label")->getString());
    }
    return rows;
  };
  EXPECT_EQ(
      read(),
      (Texts{"oneself M4 5/10 loc_guild_help_build_application", "oneself M2 15/10 loc_guild_help_upgrade_application",
             "other M3 0/10 loc_guild_help_upgrade_by_someone", "other M1 2/10 loc_guild_help_build_by_someone"}));
  // 135 is the full width. 15 of 10 is capped there, though the label shows the plain count, and 5
  // of 10 gives half, 67.5.
  EXPECT_EQ(list->ShowRow(1)->At("progress_bar")->getContentSize().width, 135);
  EXPECT_EQ(list->ShowRow(0)->At("progress_bar")->getContentSize().width, 67.5);

  // Somebody has helped: the row is updated in place.
  UpdateOneHelp(Help(4, kMe, 1, 6));
  PostEvent(EVENT_TYPE::e_event_type_corps_receive_help_push);
  EXPECT_EQ(list->ShowRow(0)->At("number_label")->getString(), "6/10");

  // A refusal must keep the rows. After success those of others go and the player's own two stay;
  // with nobody left to help, the button is hidden.
  server.Refuse<CorpsHelpAllRequest>();
  Tap("bangzhu");
  Settle();
  EXPECT_EQ(list->GetRowCount(), 4);
  server.Reply<CorpsHelpAllRequest>({});
  Tap("bangzhu");
  Settle();
  EXPECT_EQ(list->GetRowCount(), 2);
  EXPECT_FALSE(open->root->At("bangzhu_button")->isVisible());
}

// ---- The headquarters' shape ----

TEST_F(CorpsHelpAndShapeTest, TheHeadquartersTakesAnotherShape) {
  // tech_level is a tech's id plus the level needed, so 201 means tech 200 at level 1. Type 1 has
  // a row for each of two building levels; the headquarters below is at level 2, so the price is
  // 250 and not 900.
  Config("ct_trans",
         "id,type,tech_level,level,tans_contribute_cost\n1,0,101,2,100\n2,1,201,2,250\n3,1,201,3,900\n4,2,301,2,50");
  Config("ct_corps_tech", "id,level,name\n100,0,plain\n200,0,tower\n300,0,wall");
  Text("loc_guild_tech_unlock_tips", "Needs {0}");
  // The shape travels as JSON text inside the building. The server's handler uses this lambda too,
  // so its reply carries the shape that was asked for.
  const auto building = [](int shape) {
    TRBBuilding building;
    building.id = 90;
    building.modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ArmyGroup;
    building.level = 2;
    building.jsonExtData =
        "{\"armyGroupBuildingState\":2,\"armyGroupBuildingShapeType\":" + std::to_string(shape) + "}";
    return building;
  };
  GameScriptDataCenter.UpdateBuilding(MessageCodec::Encode(building(0)), false);
  // Tech 300 is left out, which keeps the third shape out of reach.
  server.Reply<CorpsTechListRequest>({{MakeRef(AllianceTechRecord{.techId = 100, .level = 1}),
                                       MakeRef(AllianceTechRecord{.techId = 200, .level = 1})}});
  server.Reply<CorpsMembersRequest>(
      {{MakeRef(AllianceMemberRecord{.memberId = kMe, .title = 4, .contributionNum = 300})}});
  server.On<CorpsShapeRequest>([building](const CorpsShapeRequest& request) {
    return CorpsShapeReply{building(request.shapeType)};
  });

  const auto window = Open("corps_change_build");
  const auto list = ListIn(window->root->At("slider"));
  EXPECT_EQ(list->GetRowCount(), 0);
  // The items need both replies; until they arrive the list has no rows.
  Settle();
  const auto read = [&] {
    Texts items;
    for (int i = 0; i < list->GetRowCount(); ++i) {
      const auto item = list->ShowRow(i);
      items.push_back(item->getSkin() + " " + item->At("tips_label")->getString());
    }
    return items;
  };
  // Despite its name, the skin "unlocked" marks the shape whose tech is still missing; the hint
  // takes that tech's name from ct_corps_tech.
  EXPECT_EQ(read(), (Texts{"activation loc_transform_selected", "upgrade ", "unlocked Needs wall"}));
  const auto price = [&] { return list->ShowRow(1)->At("queren_button/btn_label")->getString(); };
  EXPECT_EQ(price(), "{C=#FFFFFF}250 {T=rich/btn_consume_12_contribution.png}");

  // Pays from the member's contribution, 300 - 250 = 50, and the two available shapes swap their
  // states.
  Tap(list->ShowRow(1)->At("queren_button"));
  Settle();
  EXPECT_EQ(LabelOf(window, "number_label"), "{T=rich/btn_consume_12_contribution.png}50");
  EXPECT_EQ(read(), (Texts{"upgrade ", "activation loc_transform_selected", "unlocked Needs wall"}));

  Forget();
  Tap(list->ShowRow(0)->At("queren_button"));  // 100, and he has 50
  EXPECT_EQ(Messages(), Texts{"loc_server_guild_manage_msg_20020"});
  // The price is checked before anything is sent, so the message appears without a request.
  EXPECT_EQ(server.CountSent<CorpsShapeRequest>(), 0);
  Forget();
  Tap("guanbi");
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_lua_view_goback), 1);
}

// ---- The ranking of leaders ----

TEST_F(CorpsHelpAndShapeTest, LeadersAreRanked) {
  EXPECT_EQ(Open(LeaderRankParam())->root->getSkin(), "empty");
  constexpr std::int64_t kEvening = 1'767'222'000;  // 2025-12-31 23:00 UTC, in seconds
  LeaderRankParam param;
  // startTime is in milliseconds but duration in seconds: 23:00 plus 7200 seconds is 01:00 on the
  // next day. Taken as milliseconds, the duration would end on the first day and the label would
  // show one date twice.
  param.rankTiming = {.startTime = kEvening * 1000, .duration = 7200};
  // Alliance 500 is the player's own. It goes in last, so that the pop_back below removes just
  // this entry and leaves the player unranked.
  for (const auto& [rank, id] : {std::pair(1, 600), std::pair(4, 500)}) {
    AllianceSimpleRecord alliance;
    alliance.alliId = id;
    alliance.name = "A" + std::to_string(id);
    param.rankList.push_back({.rank = rank, .score = 10, .alliance = alliance});
  }
  const auto window = Open(param);
  EXPECT_EQ(LabelOf(window, "time_label"), "2025/12/31 - 2026/01/01");
  const auto list = ListIn(window->root->At("slider"));
  EXPECT_EQ(list->ShowRow(0)->getSkin(), "first");
  // The skin goes with a rank of 4 here, although the entry is second in the list.
  EXPECT_EQ(list->ShowRow(1)->getSkin(), "other");
  Forget();
  Tap("guanbi");
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_lua_view_goback), 1);
  EXPECT_EQ(list->ShowRow(1)->At("number_label")->getString(), "0");
  EXPECT_EQ(LabelOf(window, "own_anim/corps_name_label"), "A500");

  // Without an entry for the own alliance, own_anim has to switch to its empty skin and say that
  // there is no rank.
  param.rankList.pop_back();
  const auto unranked = Open(param);
  EXPECT_EQ(unranked->root->At("own_anim")->getSkin(), "empty");
  EXPECT_EQ(LabelOf(unranked, "own_anim/rank_label"), "loc_commander_battle_no_rank");
}

}  // namespace
