/*
 * Founds an alliance, changes its settings and emblem, and views and joins another one, by tapping
 * through the windows as a player would. Corps and player data are globals, so the constructor
 * clears or sets them, and it calls Forget last to keep the setup out of later counts. A test
 * opens a window with a param, picks values in the lists opened from it, sends the form and
 * compares the request, the globals and the windows left open.
 */
#include "game/common/enums.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/corps/windows/window_701_corps_create.h"
#include "game/corps/windows/window_707_corps_info.h"
#include "game/player/data_player.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

using Texts = std::vector<std::string>;

class CorpsFoundingTest : public GameTest {
 protected:
  CorpsFoundingTest() {
    // Row 3 is the price of founding and row 25 that of an emblem. Row 7 holds the medal limits
    // that medalLimitIndex points into: 0, 1 and 2 stand for 0, 100 and 300.
    Config("ct_corps_config", "id,value\n3,500\n4,8\n5,40\n7,\"0,100,300\"\n25,200");
    Config("ct_corps", "ID,Type,SWF\n1,Middle,m1.png\n2,Middle,m2.png\n101,Foreground,f1.png");
    Config("ct_corps_nation", "ID,nation,pic\n1,UN,un.png\n3,DE,de.png");
    Config("ct_local_title", "id,type,name,is_open,order\n1,de,Deutsch,1,2\n2,en,English,1,1\n3,fr,Old,0,0");
    EnterScene();
    ClearCorpsData();
    // Exactly the price of founding, so success leaves 0.
    DataPlayer.diamond = 500;
    Forget();
  }
  static Ref<AllianceRecord> Alliance(bool examine = false) {
    return MakeRef(AllianceRecord{
        .id = 500,
        .name = "Wolves",
        .curNum = 12,
        .maxNum = 50,
        .examine = examine,
        .medalLimitIndex = 1,
        .zoneId = 4});
  }
  // Takes the last child of the area, so the edit box must be the one added last.
  static Ref<EditBox> BoxIn(const Ref<WindowBase>& window, const char* area) {
    return RefCast<EditBox>(window->root->At(area)->getChildren().back());
  }
};

TEST_F(CorpsFoundingTest, AnAllianceIsFounded) {
  const auto window = Open(AllianceSettingsParam{true});
  const auto box = BoxIn(window, "name_bg");
  const auto state = [&] { return LabelOf(window, "name_state/error_label"); };
  const struct {
    const char *name, *problem;
  } cases[] = {{"", "loc_guild_create_tip_no_name"},
               {"狼狼狼狼狼", "loc_guild_create_tip_name_too_long"},
               {"a{b}", "loc_guild_create_tip_name_special"},
               {"狼狼狼狼", ""}};
  // Four wide characters pass and five don't, which fits the 8 of config row 4 if each counts as
  // two. Braces are refused as special characters.
  for (const auto& [name, problem] : cases) {
    Type(box, name);
    EXPECT_EQ(state(), problem) << name;
  }
  // An answer is applied to whatever name is in the box by then.
  server.On<CorpsNameRequest>([](const CorpsNameRequest& request) {
    return CorpsNameReply{request.allianceName == "Old"};
  });
  Type(box, "Old");
  // The handler would call "New" free, so the error expected next can come only from the answer
  // for "Old".
  box->ChangeText("New");
  Settle();
  EXPECT_EQ(state(), "loc_guild_create_tip_name_repeat");
  Forget();
  Tap("chuangjian");
  EXPECT_EQ(Messages(), Texts{"loc_guild_create_tip_name_repeat"});

  // Typing the name again brings a fresh answer, which must clear the error before the alliance
  // can be founded.
  Type(box, "New");
  Settle();
  Tap("shang", "2");
  Tap(window->root->At("xia_button"));
  Tap("yuyan");
  Tap(ListIn(Window("floating_window")->root->At("slider"))->ShowRow(1)->At("queren_button"));
  EXPECT_FALSE(IsOpen("floating_window"));
  EXPECT_EQ(LabelOf(window, "language_label_2"), "English");
  Tap("qiehuan");
  Tap(ListIn(Window("corps_select_country")->root->At("slider"))->ShowRow(0)->At("flag_anim2/flag_button"));
  Tap("xiugai");
  Tap(ListIn(Window("corps_select_badge")->root->At("bg_slider"))->ShowRow(0)->At("2/xuanze_button"));
  Tap("confirm");
  EXPECT_EQ(window->root->At("emblem/emblem_mid")->getTextureName(), "m2.png");
  Tap("chuangjian");
  // A refused founding must keep the window, its choices and the 500 diamonds: nothing is picked
  // again before the second try.
  server.Refuse<CorpsFoundRequest>();
  Tap("confirm");
  Settle();
  EXPECT_TRUE(IsOpen("corps_create"));
  EXPECT_EQ(DataPlayer.diamond, 500);
  server.Reply<CorpsFoundRequest>({Alliance()});
  Tap("chuangjian");
  Tap("confirm");
  Settle();
  // The last request is the accepted one. Its values come from the tables: English is en, DE is 3
  // and m2.png is 2. The foreground was never picked, so 101, the single one there is, goes out.
  const CorpsFoundRequest sent = server.Sent<CorpsFoundRequest>().back();
  EXPECT_EQ(sent.name, "New");
  EXPECT_TRUE(sent.examine);
  EXPECT_EQ(sent.medalLimitIndex, 2);
  EXPECT_EQ(sent.languageCode, "en");
  EXPECT_EQ(sent.countryId, 3);
  EXPECT_EQ(sent.flagBack, 2);
  EXPECT_EQ(sent.flagFront, 101);
  EXPECT_EQ(DataPlayer.diamond, 0);
  EXPECT_TRUE(IsOpen("corps_main"));
  EXPECT_FALSE(IsOpen("corps_create"));
  EXPECT_EQ(gCorpsData.selfTitle, CORPS_JOB_TYPE::leader);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_is_has_corps_change), 1);
}

TEST_F(CorpsFoundingTest, SettingsAndEmblemOfAnAllianceChange) {
  SetCorpsInfo(Alliance());
  const auto window = Open(AllianceSettingsParam{false});
  EXPECT_EQ(LabelOf(window, "cup_value_label"), "100");
  Tap("xiugai");
  Tap("confirm");
  Settle();
  EXPECT_EQ(DataPlayer.diamond, 300);  // for the same emblem, too
  EXPECT_FALSE(IsOpen("corps_select_badge"));
  Type(BoxIn(window, "name_bg"), "Bears");
  Tap("chuangjian");
  Settle();
  EXPECT_EQ(gCorpsData.corpsInfo->name, "Bears");
  EXPECT_FALSE(IsOpen("corps_create"));

  Open(AllianceSettingsParam{false});
  Tap("qiehuan");
  // One tap has to close both the country list and the settings beneath it.
  Tap("guanbi");
  EXPECT_FALSE(IsOpen("corps_select_country"));
  EXPECT_FALSE(IsOpen("corps_create"));

  // A position beyond the list requires nothing, and stays until an arrow leads back to either end.
  gCorpsData.corpsInfo->medalLimitIndex = 9;
  Open(AllianceSettingsParam{false});
  Tap("chuangjian");
  Settle();
  EXPECT_EQ(server.Sent<CorpsSettingsRequest>().back().medalLimitIndex, 9);
  const auto settings = Open(AllianceSettingsParam{false});
  Tap("shang", "2");
  EXPECT_EQ(LabelOf(settings, "cup_value_label"), "300");
  // Opening again refills the same window from gCorpsData: the 300 just chosen was never sent, so
  // the index is back at 9 and shows "0". Two taps on xia then reach index 1, which is 100.
  Open(AllianceSettingsParam{false});
  EXPECT_EQ(LabelOf(settings, "cup_value_label"), "0");
  Tap("xia", "2");
  Tap("xia", "2");
  EXPECT_EQ(LabelOf(settings, "cup_value_label"), "100");

  for (const char* lying : {"xiugai", "qiehuan", "yuyan"}) {  // who is put out has nothing to set
    // Each round leaves another window lying on the settings: the emblems, the countries or the
    // languages. CloseCorpsWindows has to take it down together with the settings.
    Open(AllianceSettingsParam{false});
    Tap(lying);
    CloseCorpsWindows();
    for (const char* window : {"corps_create", "corps_select_badge", "corps_select_country", "floating_window"}) {
      EXPECT_FALSE(IsOpen(window)) << lying << " opens " << window;
    }
  }
}

TEST_F(CorpsFoundingTest, AnAllianceIsLookedAtAndJoined) {
  // The alliance belongs to zone 4. From zone 5 it can just be viewed, from its own zone the skin
  // offers joining.
  gPlayerData.zoneId = 5;
  EXPECT_EQ(Open(AllianceInfoParam{Alliance()})->root->getSkin(), "see_specifics");
  gPlayerData.zoneId = 4;
  const auto window = Open(AllianceInfoParam{Alliance(true)});
  EXPECT_EQ(window->root->getSkin(), "join_specifics");
  EXPECT_EQ(LabelOf(window, "node_corps/member_num_label_2"), "12/50");
  // Index 1 requires 100 medals, so 99 fail and 100 pass. The number is read at the tap, since it
  // changes here while the window is open.
  DataPlayer.badge = 99;
  Tap("jiaru");
  DataPlayer.badge = 100;
  Tap("jiaru");
  Settle();
  EXPECT_EQ(Messages(), (Texts{"loc_guild_join_tips_lackofmedal", "loc_guild_join_request"}));
  EXPECT_TRUE(IsOpen("corps_info"));
  Tap("chengyuan");
  Settle();
  EXPECT_TRUE(IsOpen("corps_member"));
  Window("corps_member")->GoBack();

  server.Reply<CorpsApplyRequest>({true});  // admitted at once
  // Admission is followed by a request for the alliance's data, so this answer has to be ready too
  // before corps_main can replace corps_info.
  server.Reply<CorpsInfoRequest>({.alliance = Alliance()});
  Tap("jiaru");
  Settle();
  EXPECT_TRUE(IsHasCorps());
  EXPECT_TRUE(IsOpen("corps_main"));
  EXPECT_FALSE(IsOpen("corps_info"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_is_has_corps_change), 1);
}

}  // namespace
