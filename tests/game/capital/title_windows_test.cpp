// The windows of the capital's titles.
#include "game/capital/capital_messages.h"
#include "game/capital/windows/window_1012_capital_job.h"
#include "game/capital/windows/window_1014_capital_set_job.h"
#include "game/capital/windows/window_1015_capital_job_record.h"
#include "game/common/layout_parts.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kOwn = 5, kOwnAlliance = 10;

// Six titles with their buffs. The third number of a buff is its kind, 1 for a percentage and 2
// for a plain number, and the operator at the same place gives the sign, 2 for plus and 1 for
// minus. So "8,10,1" with 2 reads +10%, and "9,3,2" with 1 reads -3.
struct TitleWindowsTest : GameTest {
  TitleWindowsTest() {
    Config("ct_slg_kvk_2_position",
           "id,name,icon,buff,operator\n1,king,king.png,\"8,10,1|9,3,2\",2|1\n2,marshal,marshal.png,\"8,5,1\",2\n"
           "3,c,c.png,,\n4,d,d.png,,\n5,e,e.png,,\n6,outlaw,outlaw.png,\"7,2,3\",1");
    Text("loc_player_ce", "power {0}");
    Text("loc_day", "d");
    server.player.id = kOwn;
    Login();
    gCorpsData.corpsId = kOwnAlliance;
  }

  // startTime is in milliseconds. An alliance of 0 leaves the record without one, as for a player
  // who belongs to none.
  static Ref<TitleHolderRecord> Holder(std::int64_t id, const std::string& name, std::int64_t startTime = 1000,
                                       std::int64_t alliance = kOwnAlliance) {
    const auto holder = MakeRef<TitleHolderRecord>();
    holder->player = MakeRef(PlayerSimpleRecord{.playerId = id, .name = name, .level = 7, .power = 1'234'567});
    if (alliance != 0) {
      holder->alliance = MakeRef(AllianceSimpleRecord{.alliId = alliance, .name = "Wolves"});
    }
    holder->startTime = startTime;
    return holder;
  }
  // Turns a time spent in office into the moment it began, so that the expected label doesn't
  // depend on the clock.
  static std::int64_t InOffice(std::int64_t seconds) { return host::clocks.serverTime - seconds * 1000; }
};

TEST_F(TitleWindowsTest, ThePlayerTurnsTheTitlesPages) {
  std::map<int, Ref<TitleHolderRecord>> positions{
      {1, Holder(6, "Anna", InOffice(kDay + 7384))}, {6, Holder(7, "Ben", InOffice(59))}};
  UpdateCapitalJobData(positions);
  const auto all = Open(CapitalTitlesParam{positions});
  EXPECT_EQ(LabelOf(all, "hero_job_anim1/player_name_label"), "Anna");
  EXPECT_EQ(all->root->At("hero_job_anim1")->getSkin(), "player3");
  // Title 3 has no holder, so it shows its icon where title 1 shows a player.
  EXPECT_EQ(all->root->At("hero_job_anim3")->getSkin(), "icon3");
  EXPECT_EQ(all->root->At("hero_job_anim3/flag_anim")->getSkin(), "skin2");
  EXPECT_EQ(LabelOf(all, "hero_job_anim3/take_office_label"), "loc_activity_capital_war_no_preson");

  Tap("job", "6");
  const auto one = Window("capital_set_job");
  // Step lets the window write the time in office before it is read. A vacant title leaves that
  // field empty.
  const auto page = [&] {
    Step();
    return LabelOf(one, "title/title_label") + "|" + one->root->getSkin() + "|" + LabelOf(one, "time_label");
  };
  EXPECT_EQ(page(), "outlaw|ordinary|00:00:59");
  const auto buffs = ListIn(one->root->At("slider"));
  EXPECT_EQ(buffs->ShowRow(0)->At("number_label")->getString(), "");  // of no known kind
  // The pages run in a ring: from 6 on to 1 and 2, then back over 1 to 6. The time 1d 02:03:04 is
  // kDay + 7,384 seconds, as 7,384 = 2 * 3,600 + 3 * 60 + 4.
  Tap("xiayige");
  EXPECT_EQ(page(), "king|ordinary|1d 02:03:04");
  ASSERT_EQ(buffs->GetRowCount(), 2);
  EXPECT_EQ(buffs->ShowRow(0)->At("number_label")->getString(), "+10%");
  EXPECT_EQ(buffs->ShowRow(0)->At("name_label")->getString(), "loc_kvk_2_position_buff_8");
  EXPECT_EQ(buffs->ShowRow(1)->At("number_label")->getString(), "-3");
  Tap("xiayige");
  EXPECT_EQ(page(), "marshal|empty|");
  Tap("shangyiye");
  Tap("shangyiye");
  EXPECT_EQ(page(), "outlaw|ordinary|00:00:59");
}

TEST_F(TitleWindowsTest, TheKingDismissesAndAppoints) {
  std::map<int, Ref<TitleHolderRecord>> positions{{1, Holder(kOwn, "Me")}, {2, Holder(6, "Anna")}};
  UpdateCapitalJobData(positions);
  // Members 5 and 6 are king and marshal already, which leaves Ben.
  server.Reply<CorpsMembersRequest>(
      {.members = {MakeRef(AllianceMemberRecord{.memberId = kOwn}), MakeRef(AllianceMemberRecord{.memberId = 6}),
                   MakeRef(AllianceMemberRecord{.memberId = 7, .memberName = "Ben", .power = 90'000})}});
  // The lambda has to be mutable: its own copy of the positions carries over from one request to
  // the next. Operate 0 appoints the player, and another value just clears the title.
  server.On<CapitalJobManageRequest>([positions](const CapitalJobManageRequest& request) mutable {
    positions.erase(request.order);
    if (request.operate == 0) positions[request.order] = Holder(request.playerId, "Ben");
    return CapitalJobReply{.positions = positions};
  });
  const auto all = Open(CapitalTitlesParam{positions});
  Tap("job", "2");
  Tap("btn", "2");
  Settle();
  const auto window = Window("capital_job_appoint");
  ASSERT_TRUE(window);
  const auto members = ListIn(window->root->At("slider"));
  ASSERT_EQ(members->GetRowCount(), 1);  // who holds a title already isn't offered
  EXPECT_EQ(members->ShowRow(0)->At("fight_label")->getString(), "power 90,000");
  EXPECT_EQ(LabelOf(window, "fight_label"), "power 1,234,567");

  const auto appoint = [&] { Tap(ButtonAt(members->ShowRow(0), "renming")); };
  // Anna still holds the title, and it has to be vacated before another can be appointed, so a
  // message comes instead of a request.
  appoint();
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_kvk2_have_someone"});
  EXPECT_EQ(server.CountSent<CapitalJobManageRequest>(), 0);
  // Two taps in a row must make one dismissal: the second comes before Settle has brought the
  // answer.
  Tap("bamian");
  Tap("bamian");  // the answer is on its way
  Settle();
  EXPECT_EQ(server.CountSent<CapitalJobManageRequest>(), 1);
  EXPECT_EQ(window->root->getSkin(), "empty");
  // The list keeps its single row, though Anna holds no title now.
  EXPECT_EQ(members->GetRowCount(), 1);
  // With the title vacant there is nobody to dismiss, and the count stays at 1.
  Tap("bamian");
  Settle();
  EXPECT_EQ(server.CountSent<CapitalJobManageRequest>(), 1);

  // A refused appointment must not report success: the one message counted below is the earlier
  // one.
  server.Refuse<CapitalJobManageRequest>();
  appoint();
  Settle();
  EXPECT_EQ(Messages().size(), 1u);
  // Takes the place of the refusal with a fixed answer in which Ben holds the title.
  server.Reply<CapitalJobManageRequest>({.positions = {{1, Holder(kOwn, "Me")}, {2, Holder(7, "Ben")}}});
  appoint();
  Settle();
  EXPECT_EQ(server.Sent<CapitalJobManageRequest>().back().playerId, 7);
  EXPECT_EQ(Messages().back(), "loc_kvk2_appointment_success");
  // Three open windows show this title, and the one reply brings each of them up to date.
  EXPECT_EQ(LabelOf(window, "player_name_label"), "Ben");
  EXPECT_EQ(LabelOf(Window("capital_set_job"), "hero_job_anim/player_name_label"), "Ben");
  EXPECT_EQ(LabelOf(all, "hero_job_anim2/player_name_label"), "Ben");
}

TEST_F(TitleWindowsTest, OnlyTheKingGetsToTheMembers) {
  // The cases in turn: no king, a king of another alliance, one without an alliance, another
  // player of the own alliance, and the player himself as king, looking at title 2 and then at
  // title 1. The button to the members shows in the last two.
  const struct {
    std::map<int, Ref<TitleHolderRecord>> positions;
    // asked is the number of member requests expected and, when above 0, also says that the button
    // is visible. title is 1 unless a case gives another.
    int asked, title = 1;
  } cases[] = {
      {{}, 0},
      {{{1, Holder(6, "Anna", 1, 11)}}, 0},
      {{{1, Holder(6, "Anna", 1, 0)}}, 0},
      {{{1, Holder(6, "Anna")}}, 0},
      {{{1, Holder(kOwn, "Me")}}, 1, 2},
      {{{1, Holder(kOwn, "Me")}}, 1}};
  for (const auto& [positions, asked, title] : cases) {
    // The server goes on counting from case to case, so each is measured by the difference.
    const auto before = server.CountSent<CorpsMembersRequest>();
    UpdateCapitalJobData(positions);
    const Ref<Node> members = ButtonAt(Open(CapitalTitleParam{title, positions})->root, "btn", "2");
    ASSERT_EQ(members->isVisible(), asked > 0);
    if (asked > 0) members->SendButtonEvent(YXButtonEventClick);
    Settle();
    EXPECT_EQ(server.CountSent<CorpsMembersRequest>() - before, asked);
  }
  // This window was opened by the last case, for title 1.
  EXPECT_FALSE(ButtonAt(Window("capital_job_appoint")->root, "bamian")->isVisible());  // nobody dismisses the king
}

TEST_F(TitleWindowsTest, ATitlesFormerHolders) {
  // The 900 milliseconds are dropped and not rounded up, so the time still reads 18:05:09. Ben's
  // alliance of 0 gives the text for having none.
  server.Reply<CapitalJobHistoryRequest>({{Holder(6, "Anna", 1'709'834'709'900), Holder(7, "Ben", 1000, 0)}});
  OpenCapitalJobRecord(1);
  Settle();
  const auto rows = ListIn(Window("capital_job_record")->root->At("slider"));
  ASSERT_EQ(rows->GetRowCount(), 2);
  EXPECT_EQ(rows->ShowRow(0)->At("time_label")->getString(), "2024/03/07  18:05:09");
  EXPECT_EQ(rows->ShowRow(0)->At("corps_name_label")->getString(), "Wolves");
  EXPECT_EQ(rows->ShowRow(1)->At("corps_name_label")->getString(), "loc_guild_none");
  EXPECT_EQ(Window("capital_job_record")->root->getSkin(), "ordinary");
  EXPECT_EQ(Open(CapitalJobRecordParam{})->root->getSkin(), "empty");
}

// ---- The king's window ----

struct KingsWordTest : TitleWindowsTest {
  // The window as the server's answer opens it.
  Ref<WindowBase> OpenWith(std::map<int, Ref<TitleHolderRecord>> positions, const std::string& notice) {
    // Goes through the request instead of opening the window directly, so that positions and
    // notice arrive by way of the reply.
    server.Reply<CapitalJobRequest>({.positions = std::move(positions), .notice = notice});
    OpenCapitalJobView();
    Settle();
    label = Window("capital_job_manage")->root->At("declaration_label");
    const auto& children = Window("capital_job_manage")->root->At("input_bg")->getChildren();
    // The edit box is the last child of input_bg and is there for the king alone. For others
    // input_bg has no children and box stays null, which OthersReadIt checks.
    box = children.empty() ? Ref<EditBox>() : RefCast<EditBox>(children.back());
    return Window("capital_job_manage");
  }
  std::vector<std::string> Declared() const {
    // The notices sent so far, oldest first. Requests aren't cleared in between, so the list grows
    // over a test.
    std::vector<std::string> texts;
    for (const auto& request : server.Sent<CapitalNoticeRequest>()) texts.push_back(request.notice);
    return texts;
  }

  Ref<Node> label;
  Ref<EditBox> box;
};

TEST_F(KingsWordTest, OthersReadIt) {
  const auto window = OpenWith({{1, Holder(6, "Anna")}}, "Peace");
  EXPECT_EQ(label->getString(), "Peace");
  EXPECT_FALSE(box);
  EXPECT_EQ(LabelOf(window, "name_label"), "king");
  EXPECT_EQ(LabelOf(window, "fight_label"), "power 1,234,567");
  // The open window follows the data: once the positions are empty it turns to its vacant look
  // without being opened again.
  UpdateCapitalJobData({});
  EXPECT_EQ(window->root->getSkin(), "empty");
  EXPECT_EQ(LabelOf(window, "name_label"), "loc_activity_capital_war_no_president");
  EXPECT_EQ(window->root->At("hero_job_anim")->getSkin(), "icon1");
  Tap("chakan");
  EXPECT_EQ(Window("capital_job_check_buff")->root->getSkin(), "empty");
  // The two rows are the king's buffs from the table, listed though nobody holds the title.
  EXPECT_EQ(ListIn(Window("capital_job_check_buff")->root->At("slider"))->GetRowCount(), 2);
}

TEST_F(KingsWordTest, TheKingWritesIt) {
  const auto window = OpenWith({{1, Holder(kOwn, "Me")}}, "");
  // With no notice yet, the label prompts the king to write one.
  EXPECT_EQ(label->getString(), "loc_corps_notice_type_in_tips");
  // The cases fit a limit of 20 in which a letter counts 1 and a Chinese character 2, and in which
  // one more is taken as long as the sum so far is below 20. 25 letters are cut to 20 and 12
  // characters to 10, while 9 letters and 6 characters stay whole: 9 + 5 * 2 = 19 still lets in
  // the sixth.
  const struct {
    const char *typed, *kept;
  } cases[] = {{"abcdefghijklmnopqrstuvwxy", "abcdefghijklmnopqrst"},
               {"abcdefghi和平和平和平", "abcdefghi和平和平和平"},
               {"和平和平和平和平和平和平", "和平和平和平和平和平"},
               {"", ""}};
  std::vector<std::string> declared;
  for (const auto& [typed, kept] : cases) {
    // While he types the label is hidden and CloseableMask is off; it comes back on after the text
    // has been sent.
    box->BeginEditing();
    EXPECT_FALSE(label->isVisible());
    EXPECT_FALSE(window->CloseableMask);
    box->ChangeText(typed);
    box->PressReturn();
    EXPECT_EQ(Declared(), declared);  // a moment later
    Run(0.2);
    Settle();
    // An empty text is declared like the others, and the label then shows again.
    declared.push_back(kept);
    EXPECT_EQ(Declared(), declared);
    EXPECT_EQ(box->getText(), kept);
    EXPECT_EQ(label->isVisible(), *kept == 0);
    EXPECT_TRUE(window->CloseableMask);
  }
}

TEST_F(KingsWordTest, ItIsntLostWhenTheWindowCloses) {
  OpenWith({{1, Holder(kOwn, "Me")}}, "War");
  EXPECT_EQ(label->getString(), "");
  // A notice that exists stands in the box, and the label is left empty so that the two don't show
  // at once.
  EXPECT_EQ(box->getText(), "War");
  Type(box, "Peace");
  // Closes the window before the sending delay has been run through: the pending text must still
  // go out, and just once.
  Tap("guanbi");
  Settle();
  EXPECT_EQ(Declared(), std::vector<std::string>{"Peace"});
}

}  // namespace
