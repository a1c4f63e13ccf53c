/*
 * Checks the windows for an alliance's technologies: the tree, the details with voting and
 * upgrading, and the list of effects. The fixture defines three small technologies, and Has gives
 * the client and the server the same state of them. Tests then open the tree, tap an item to reach
 * its details, and compare the labels once Settle or Run has let replies or time pass. Levels,
 * votes and the end of an upgrade come from the technology records, while the material that pays
 * for upgrades belongs to the alliance in gCorpsData.
 */
#include "game/corps/corps_messages.h"
#include "game/corps/corps_services.h"
#include "game/corps/windows/services/corps_tech.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kMe = 7;
constexpr std::int64_t kNow = 1'767'268'800;  // seconds
using Texts = std::vector<std::string>;

class CorpsTechWindowsTest : public GameTest {
 protected:
  // A level's row has the id of the technology plus the level, so 10102 is level 2 of 10100.
  // Technology 20100 needs two of these rows, 10102 and 10201, parted by a bar. Title 1 may
  // upgrade and title 4 may not.
  CorpsTechWindowsTest() {
    Config("ct_corps_authority", "id,upgrade\n1,1\n4,0");
    Config("ct_corps_tech",
           "id,level,preid,ability_type,name,type,number:float,cost_goods,time\n"
           "10100,0,-1,0,a,1,0,0,0\n10101,1,-1,0,a,1,5,100,60\n10102,2,-1,0,a,1,7.5,200,60\n"
           "10200,0,-1,0,b,0,0,0,0\n10201,1,-1,0,b,0,12.7,100,60\n"
           "20100,0,10102|10201,-1,c,0,0,0,0\n20101,1,-1,-1,c,0,0,300,60");
    for (const char* key : {"loc_guild_tech_someone_vote_update", "loc_guild_tech_num_up"}) Text(key, "{0} {1}");
    Text("loc_guild_tech_unlock_20100", "{0}{1} {2}{3}");
    host::clocks.serverTime = kNow * 1000;
    DataPlayer.id = kMe;
    EnterScene();
    ClearCorpsData();
    SetCorpsInfo(MakeRef(AllianceRecord{.id = 500, .curNum = 30, .materialNum = 200}));
    gCorpsData.selfTitle = 1;
    Has(1, 0);
    Forget();
  }

  // An end of 0 means that no upgrade is running. The seven voters leave out the player, whose id
  // is 7, so that he can still vote.
  void Has(int levelOfA, std::int64_t secondsLeft) {
    const std::int64_t end = secondsLeft == 0 ? 0 : host::clocks.serverTime + secondsLeft * 1000;
    const std::vector<Ref<AllianceTechRecord>> techs = {
        MakeRef(AllianceTechRecord{10100, levelOfA, {1, 2, 3, 4, 5, 6, 8}, end}),
        MakeRef(AllianceTechRecord{10200, 1, {}, 0})};
    SetCorpsTechList(techs);
    server.Reply<CorpsTechListRequest>({techs});
  }
  static Ref<Node> Item(const Ref<WindowBase>& window, int index) {
    return ListIn(window->root->At("slider"))->ShowRow(index);
  }
};

TEST_F(CorpsTechWindowsTest, TheTreeShowsWhatTheAllianceHas) {
  const auto window = Open("corps_tech");
  const auto first = Item(window, 0)->At("node/icon_anim1"), second = Item(window, 0)->At("node/icon_anim2");
  EXPECT_EQ(first->At("tech_level_label")->getString(), "1/2");
  EXPECT_TRUE(first->At("upgrade_icon")->isVisible());
  // Seven votes among 30 members are 23.3 percent; just the digits before the point are compared.
  EXPECT_EQ(first->At("praise_anim/recommend_label")->getString().substr(0, 2), "23");
  EXPECT_EQ(second->At("tech_level_label")->getString(), "loc_guild_tech_level_max");
  EXPECT_FALSE(second->At("upgrade_icon")->isVisible());
  EXPECT_FALSE(second->At("praise_anim")->isVisible());
  // Locked, because it needs level 2 of the first technology, which has level 1. Row 1 between
  // them holds the connecting lines.
  EXPECT_EQ(Item(window, 2)->At("node/icon_anim1")->getSkin(), "dim");
  std::string lines;
  for (const auto& line : Item(window, 1)->getChildren()) {
    lines += line->getSkin() + " " + line->getCurrentAnimation() + " " +
             std::to_string(static_cast<int>(line->getPosition().y - 95)) + "|";
  }
  // Heights are taken from the middle at 95, so the two branches mirror each other. The first
  // branch is dim because its condition isn't met, the second is lit since level 1 is all it
  // needs.
  EXPECT_EQ(lines,
            "dim short_transverse 68|light short_transverse -68|dim middle_vertical 34|light middle_vertical -34|"
            "dim short_transverse 0|light short_transverse 0|");
}

// The upgrade ends after 5 of the 15 seconds. One answer is enough, while refusals lead to further
// requests, four in that time. After a sleep of 30 seconds the end lies 25 seconds back, and none
// is sent.
TEST_F(CorpsTechWindowsTest, TheEndOfAnUpgradeIsAskedForWithinASecond) {
  const struct {
    double sleep;  // of the app, in seconds
    bool isRefused;
    int asked;
  } cases[] = {{0, false, 1}, {0, true, 4}, {30, false, 0}};
  for (const auto& [sleep, isRefused, asked] : cases) {
    Has(1, 5);
    const auto window = Open("corps_tech");
    EXPECT_EQ(Item(window, 0)->At("node/icon_anim1/tech_level_label")->getString(), "00:00:05");
    // Set after the window has opened, so that it starts with the countdown and hears of level 2
    // only by asking.
    server.Reply<CorpsTechListRequest>({{MakeRef(AllianceTechRecord{10100, 2, {}, 0})}});
    if (isRefused) server.Refuse<CorpsTechListRequest>();
    Forget();
    host::clocks.serverTime += static_cast<std::int64_t>(sleep * 1000);
    Run(15);
    EXPECT_EQ(server.CountSent<CorpsTechListRequest>(), asked) << sleep;
    const bool isKnown = asked == 1 && !isRefused;
    EXPECT_EQ(Item(window, 0)->At("node/icon_anim1/tech_level_label")->getString(),
              isKnown ? "loc_guild_tech_level_max" : "00:00:00");
    window->GoBack();
  }
}

TEST_F(CorpsTechWindowsTest, MembersVoteAndLeadersUpgrade) {
  const auto tree = Open("corps_tech");
  Tap(Item(tree, 0)->At("node/icon_anim1/keji_button"));
  const auto window = Window("corps_tech_detail");
  // The second number is the value of the next level itself, 7.5, and not the gain of 2.5.
  EXPECT_EQ(LabelOf(window, "raise_label"), "5.0% +7.5%");
  server.Reply<CorpsTechVoteRequest>({{MakeRef(AllianceTechRecord{10100, 1, {kMe}, 0})}});
  Tap("toupiao");
  Settle();
  EXPECT_EQ(LabelOf(window, "poll_btn/btn_label"), "loc_guild_tech_voted");
  // Title and material are both checked before anything is sent: title 4 has no right to upgrade,
  // and 199 falls one short of the 200 that level 2 costs. With exactly 200 it works and leaves 0.
  gCorpsData.selfTitle = 4;
  Tap("shengji");
  gCorpsData.selfTitle = 1;
  gCorpsData.corpsInfo->materialNum = 199;
  Tap("shengji");
  EXPECT_EQ(server.CountSent<CorpsTechUpgradeRequest>(), 0);
  gCorpsData.corpsInfo->materialNum = 200;
  server.Reply<CorpsTechUpgradeRequest>({MakeRef(AllianceTechRecord{10100, 1, {}, host::clocks.serverTime + 60'000})});
  Tap("shengji");
  Settle();
  EXPECT_EQ(gCorpsData.corpsInfo->materialNum, 0);
  EXPECT_EQ(window->root->getSkin(), "upgrading_maxed");
  EXPECT_EQ(Messages(), (Texts{"loc_guild_tech_suggest_tips", "loc_guild_tech_cant_update",
                               "loc_server_guild_manage_msg_20022", "loc_guild_tech_update_tips"}));
  Tap("jiacheng");
  const auto levels = ListIn(Window("corps_tech_effect")->root->At("slider"));
  // Level 0 isn't listed, so the second row is level 2.
  ASSERT_EQ(levels->GetRowCount(), 2);
  EXPECT_EQ(levels->ShowRow(1)->At("addition_label")->getString(), "+7.5%");
}

TEST_F(CorpsTechWindowsTest, ALockedTechNamesWhatItNeeds) {
  const auto tree = Open("corps_tech");
  Tap(Item(tree, 2)->At("node/icon_anim1/keji_button"));
  const auto window = Window("corps_tech_detail");
  EXPECT_EQ(window->root->getSkin(), "unlocked");
  // Both conditions are named, each as name and level, although the one for b is already met.
  EXPECT_EQ(LabelOf(window, "unlock_prompt_label"), "a2 b1");
  EXPECT_FALSE(window->root->At("raise_label")->isVisible());
  EXPECT_EQ(window->root->At("corps_number_label")->getTextColor(), 0xff0000ffu);
  window->GoBack();
  // Opened without a technology, these windows have nothing to show and must close by themselves
  // within two steps.
  for (const int id : {713, 714}) {
    Open(id, CorpsTechParam{});
    Step(2);
    EXPECT_FALSE(IsOpen(id)) << id;
  }
}

}  // namespace
