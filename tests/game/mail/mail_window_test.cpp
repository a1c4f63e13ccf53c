/*
 * Opens the mail window on hand-made mails, taps its buttons and checks labels, skins, messages
 * and the requests sent. Most tests fill the cache with Add, open the window and call Settle where
 * a reply has to arrive; what is checked before Settle is the state while the request is under
 * way. The later tests also call the text functions directly, which turn a template and its
 * parameters into titles and content.
 */
#include "game/chat/chat_messages.h"
#include "game/common/layout_parts.h"
#include "game/common/server_timing.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/corps/alliance_records.h"
#include "game/corps/data_corps.h"
#include "game/mail/data_mail.h"
#include "game/mail/mail_messages.h"
#include "game/mail/mail_texts.h"
#include "game/mail/windows/window_210_mail.h"
#include "game/player/data_player.h"
#include "game/player/profile.h"
#include "game/player/resources.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

constexpr int kSystem = MailType::system, kAlliance = MailType::alliance;

class MailWindowTest : public GameTest {
 protected:
  MailWindowTest() {
    // Templates 19, 20, 41, 46, 80 and 86 share type 1 and differ in how their parameters are
    // used. Template 80 has no content of its own, since its report is drawn from the invasion
    // record.
    Config("ct_mail",
           "id,type,title,sender,content\n1,1,t1,s,c1\n2,2,t2,s,c2\n3,3,t3,s,c3\n6,6,t6,s,c6\n8,8,t8,s,c8\n"
           "19,1,t19,s,c19\n20,1,t20,s,c20\n41,1,t41,s,c41\n46,1,t46,s,c46\n77,5,t77,s,c77\n80,1,t80,s,\n"
           "86,1,t86,s,c86");
    // A key without a text comes out as itself, which is why some cases below expect plain "c41"
    // or "loc_x".
    for (const char* key : {"t19", "t20", "t41", "t46", "t77"}) Text(key, std::string(key) + " {0}");
    Text("c1", "c1 {0}");
    Text("c3", "{0} {1}");
    Text("c20", "{0}");
    Text("c86", "{0}{1}{2}");
    EnterScene();
    ClearMailData();
    // The mails are put straight into the cache, so it is marked as loaded without any request.
    gMailData.isLoaded = true;
    // This reply answers all operations of a test until another Reply or a Refuse takes its place.
    server.Reply<OptMailRequest>({});
    Forget();
  }

  // The result is the cached mail itself, so a test sees through it what operations change. Adding
  // posts no event, and an open window learns of the mail only when it next looks at the cache.
  static Ref<MailRecord> Add(int type, MailRecord mail) {
    return gMailData.mailDataCache[type].emplace_back(MakeRef<MailRecord>(std::move(mail)));
  }
  static Ref<GUIScrollSlider> List(const Ref<WindowBase>& window) { return ListIn(window->root->At("slider_mail")); }
  static std::string Body(const Ref<WindowBase>& window, const char* area) {
    // The text node may be missing or have no children while nothing is shown. Both count as an
    // empty body.
    const auto text = window->root->At(area)->getChildByName("scroll_text");
    return text && !text->getChildren().empty() ? text->getChildren()[0]->At("word_label")->getString() : "";
  }
  std::vector<MailOperation> Operations() {
    std::vector<MailOperation> operations;
    for (const auto& request : server.Sent<OptMailRequest>()) operations.push_back(request.optType);
    return operations;
  }
};

TEST_F(MailWindowTest, AnUnreadMailShowsItsTextOnceItIsRead) {
  // Newest first, and by falling ID at equal times, the rows are mails 3, 2 and 1.
  Add(kSystem, {.mailId = 1, .templateId = 1, .status = 1, .param = {"old"}, .createTime = 1000});
  Add(kSystem, {.mailId = 2, .templateId = 1, .param = {"a"}, .createTime = 5000});
  Add(kSystem, {.mailId = 3, .templateId = 1, .param = {"b"}, .createTime = 5000});
  const auto window = Open("mail");
  // The text waits for the server to confirm the reading, so the body is still empty before
  // Settle.
  EXPECT_EQ(Body(window, "slider_word"), "");
  Settle();
  EXPECT_EQ(Body(window, "slider_word"), "c1 b") << "of two with the same time the later ID comes first";
  EXPECT_EQ(Operations(), std::vector{MailOperation::read});
  // Opening has read mail 3 alone. Mail 2 is the one still counted as unread.
  EXPECT_EQ(window->root->At("tag_anim1/num_label")->getString(), "1");

  Tap(ButtonAt(List(window)->ShowRow(0), "youjian"));  // is selected
  Settle();
  EXPECT_EQ(server.CountSent<OptMailRequest>(), 1);
  // Mail 1 was read before, so its text appears at once, without a request or Settle.
  Tap(ButtonAt(List(window)->ShowRow(2), "youjian"));
  EXPECT_EQ(Body(window, "slider_word"), "c1 old");

  // The last one is removed, and nothing replaces it.
  Tap("delete");
  Settle();
  EXPECT_EQ(Body(window, "slider_word"), "");
  Tap(ButtonAt(List(window)->ShowRow(0), "youjian"));
  Tap("delete");
  // This one Settle covers two exchanges: the removal of mail 3, and then the reading of mail 2,
  // which has moved up into its row.
  Settle();
  EXPECT_EQ(Body(window, "slider_word"), "c1 a") << "the next one moves up, and is read";
  EXPECT_EQ(LabelOf(window, "capacity_label"), "loc_mail_capacity1/100");
  Tap("delete");
  Settle();
  EXPECT_EQ(window->root->getSkin(), "empty");
  Tap("guanbi");
  EXPECT_FALSE(IsOpen("mail"));
}

TEST_F(MailWindowTest, ARefusedReadingShowsNothingAndIsTriedAgain) {
  Add(kSystem, {.mailId = 1, .templateId = 1, .param = {"a"}});
  // The refusal stays in force until the Reply below, so the first reading fails and the body
  // remains empty.
  server.Refuse<OptMailRequest>(7);
  const auto window = Open("mail");
  Settle();
  EXPECT_EQ(Body(window, "slider_word"), "");
  server.Reply<OptMailRequest>({});
  // Leaving the tab and coming back selects the first mail again, and that repeats the reading.
  Tap("tag", "2");
  Tap("tag", "1");
  Settle();
  EXPECT_EQ(Body(window, "slider_word"), "c1 a");

  Add(kSystem, {.mailId = 2, .templateId = 1, .status = 1, .param = {"b"}});
  Tap("tag", "2");
  Tap("tag", "1");
  Add(kSystem, {.mailId = 3, .templateId = 1, .param = {"c"}});  // came while the player looked
  // The list still shows mails 2 and 1, while the cache would now sort as 3, 2, 1. Looking up row
  // 1 in the cache would give mail 2 and "c1 b".
  Tap(ButtonAt(List(window)->ShowRow(1), "youjian"));
  EXPECT_EQ(Body(window, "slider_word"), "c1 a") << "the mail that was tapped";
  // The previous tap has brought the list up to date, so row 0 is mail 3 by now. Mail 4 arrives
  // before the answer and must not take over its text.
  Tap(ButtonAt(List(window)->ShowRow(0), "youjian"));
  Add(kSystem, {.mailId = 4, .templateId = 1, .param = {"d"}});  // before it is read
  Settle();
  EXPECT_EQ(Body(window, "slider_word"), "c1 c");
}

TEST_F(MailWindowTest, LongTitlesAreCut) {
  // A title may fill 14 columns, and a Chinese character takes two. Eight of them make 16, so
  // seven remain, followed by two dots.
  const struct {
    const char *title, *shown;
  } cases[] = {{"12345678901234", "12345678901234"},
               {"123456789012345", "12345678901234.."},
               {"中中中中中中中中", "中中中中中中中.."}};
  for (const auto& [title, shown] : cases) {
    Text("t1", title);
    gMailData.mailDataCache.clear();
    Add(kSystem, {.mailId = 1, .templateId = 1, .status = 1});
    EXPECT_EQ(List(Open("mail"))->ShowRow(0)->At("title_label")->getString(), shown);
  }
}

TEST_F(MailWindowTest, ARewardBehindALinkWaitsForIt) {
  Config("ct_item", "id,item_quality\n1001,3");
  // Type 6 ties the reward to the link, which has not been opened yet. The time of 1000 puts this
  // mail above mail 2, whose time is 0.
  const auto mail = Add(
      kSystem,
      {.mailId = 1,
       .templateId = 6,
       .status = 1,
       .awardStatus = MailAwardStatus::waiting,
       .award = {.items = {{1001, 2}}},
       .createTime = 1000,
       .linkUrl = "https://example.com"});
  Add(kSystem, {.mailId = 2, .templateId = 8, .status = 1});
  const auto window = Open("mail");
  const auto button = [&] { return ButtonAt(window->root, "confirm"); };
  EXPECT_TRUE(button()->isVisible());
  Tap(ButtonAt(List(window)->ShowRow(1), "youjian"));
  EXPECT_FALSE(button()->isVisible()) << "a letter without a reward has nothing to claim";
  Tap(ButtonAt(List(window)->ShowRow(0), "youjian"));
  EXPECT_EQ(button()->getSkin(), "grey0");
  // While the link is unopened, the claim button, the reward in the list and the delete button
  // each answer with a message. None of them sends an operation, as the list of operations below
  // confirms.
  Tap(button());
  Tap(ButtonAt(List(window)->ShowRow(0), "jiangli"));
  Tap("delete");
  EXPECT_EQ(
      Messages(),
      (std::vector<std::string>{"loc_mail_rewards_tips", "loc_mail_rewards_tips", "loc_mail_delete_rewards_tips"}));
  // The link has a confirm button of its own inside slider_reward, apart from the one that claims.
  const auto follow = [&] {
    Tap(ButtonAt(window->root->At("slider_reward"), "confirm"));
    Settle();
  };
  // Following the link twice opens the page twice, but the server is told just the first time.
  follow();
  follow();
  EXPECT_EQ(PlatformHelper.openedUrls.size(), 2u);
  EXPECT_EQ(Operations(), std::vector{MailOperation::linkOpened});
  EXPECT_EQ(button()->getSkin(), "green0");
  Tap(button());
  Settle();
  EXPECT_EQ(mail->awardStatus, MailAwardStatus::claimed);
  EXPECT_FALSE(button()->isVisible());
}

TEST_F(MailWindowTest, OnlyWhatPlayersWriteIsTranslated) {
  ClientVersion.isOverSeas = true;
  Layout(R"({"popup_mail.ani": {"nodes": {"language": {}, "language/btn": {"button": "fanyi"}}}})");
  // The content of template 20 is "{0}", nothing but the words of the player. Template 1 has a
  // text of its own around the parameter, and its mail hides the control.
  Add(kSystem, {.mailId = 1, .templateId = 20, .status = 1, .param = {"Hallo"}, .createTime = 2000});
  Add(kSystem, {.mailId = 2, .templateId = 1, .status = 1, .createTime = 1000});
  server.Reply<TranslateParam>({.mail = TranslatedText{"Hello"}});
  const auto window = Open("mail");
  const Ref<Node> control = window->root->At("language");
  EXPECT_TRUE(control->isVisible());
  Tap("fanyi");
  // Checked before Settle: the circle stands there while the translation is awaited.
  EXPECT_EQ(control->getSkin(), "circle");
  Settle();
  EXPECT_EQ(Body(window, "slider_word"), "Hello");
  Tap(ButtonAt(List(window)->ShowRow(1), "youjian"));
  EXPECT_FALSE(control->isVisible());
}

TEST_F(MailWindowTest, FullStoresAreAskedAboutFirst) {
  DataPlayer.id = 7;
  const double room = GetPlayerMaxResource(RESOURCE_CODE::IRON) - GetPlayerResource(RESOURCE_CODE::IRON);
  // Each mail fits alone but both together do not: with room for 1000, each holds 501 and the two
  // make 1002.
  const auto half = static_cast<std::int64_t>(room / 2) + 1;
  for (const int id : {1, 2}) {
    Add(kSystem,
        {.mailId = id,
         .templateId = 2,
         .status = 1,
         .awardStatus = MailAwardStatus::waiting,
         .award = {.resources = {{RESOURCE_CODE::IRON, half}, {RESOURCE_CODE::LISTED_DIAMOND, 1'000'000'000}}}});
  }
  Open("mail");
  Tap("shouqu");  // together they are too much
  ASSERT_TRUE(IsOpen("confirm_dialog"));
  // Cancelling must send nothing. The second attempt confirms and sends a single claimAll for both
  // mails.
  Tap("quxiao");
  Settle();
  EXPECT_EQ(server.CountSent<OptMailRequest>(), 0);
  Tap("shouqu");
  Tap("confirm");
  Settle();
  EXPECT_EQ(Operations(), std::vector{MailOperation::claimAll});
  // Everything has been claimed by now, and tab 3 has no mails at all. Both give the same message
  // instead of a request.
  Tap("shouqu");
  Tap("tag", "3");
  Tap("shouqu");
  EXPECT_EQ(Messages(), (std::vector<std::string>{"loc_mail_no_rewards", "loc_mail_no_rewards"}));
}

TEST_F(MailWindowTest, AnInvitationExpiresAfterTwoHours) {
  const auto alliance = MakeRef(AllianceSimpleRecord{.alliId = 5, .name = "Wolves"});
  // Creation times are in milliseconds, so the limit is 7,200,000. An invitation of exactly that
  // age can still be answered, one a second older has expired. An answer already given keeps its
  // look at any age, as the refusal after four hours shows.
  constexpr std::int64_t kLimit = 2 * kHour * kMs;
  const struct {
    int status;
    std::int64_t age;
    const char* look;
  } cases[] = {{1, kLimit, "btn"}, {1, kLimit + 1000, "expire"}, {2, 0, "agree"}, {3, kLimit * 2, "refuse"}};
  for (const auto& [status, age, look] : cases) {
    gMailData.mailDataCache.clear();
    Add(kAlliance,
        {.mailId = 1,
         .templateId = 77,
         .status = status,
         .createTime = ServerMilliseconds() - age,
         .alliRecommend = alliance});
    EXPECT_EQ(Open(MailParam{.mailType = 2})->root->At("card/corps")->getSkin(), look) << age;
  }
  // The mail left by the last case is old and refused, so it is made fresh and open again before
  // the buttons are tried.
  gMailData.mailDataCache[kAlliance][0]->status = 1;
  gMailData.mailDataCache[kAlliance][0]->createTime = ServerMilliseconds();
  gMailData.mailDataCache[kAlliance][0]->alliRecommend = nullptr;  // only he who accepts needs to know whom
  Open(MailParam{.mailType = 2});
  Tap("btn", "1");
  Settle();
  EXPECT_EQ(gMailData.mailDataCache[kAlliance][0]->status, MailStatus::refused);

  gMailData.mailDataCache[kAlliance][0]->status = 1;
  gMailData.mailDataCache[kAlliance][0]->alliRecommend = alliance;
  gCorpsData.corpsId = 9;  // he has joined another one in the meantime
  // When the server refuses the acceptance, the player stays in alliance 9, the alliance window
  // does not open and the invitation can still be answered.
  server.Refuse<OptMailRequest>();
  Open(MailParam{.mailType = 2});
  Tap("btn", "2");
  Settle();
  EXPECT_EQ(gCorpsData.corpsId, 9);
  EXPECT_FALSE(IsOpen("corps_main"));
  EXPECT_EQ(gMailData.mailDataCache[kAlliance][0]->status, 1);
}

TEST_F(MailWindowTest, APlayersCardComesWithTheMailAboutHim) {
  // The first parameter is the ID of the player, by which the card is requested. The second is his
  // name, here with a colour tag that must not take effect.
  Add(kSystem, {.mailId = 2, .templateId = 3, .status = 1, .param = {"8", "{C=#ff0000}Leo", "x"}, .createTime = 9000});
  Add(kSystem, {.mailId = 1, .templateId = 3, .status = 1, .param = {"9", "Ida", "y"}});
  // The answer depends on the requested ID, so a card filled for the wrong player would show the
  // wrong name.
  server.On<OtherPlayerInfoRequest>([](const OtherPlayerInfoRequest& request) {
    OtherPlayerInfoRecord player;
    player.playerId = request.playerId;
    player.name = request.playerId == 8 ? "Leo" : "Ida";
    return player;
  });
  // Filled beforehand, so that the check below can tell that the window has dropped it.
  gPlayerData.otherPlayerInfo = MakeRef<OtherPlayerInfoRecord>();
  const auto window = Open("mail");
  EXPECT_NE(Body(window, "slider_reward"), "{C=#ff0000}Leo x") << "names are no tags";
  Settle();
  EXPECT_EQ(LabelOf(window, "card/player/name_label"), "Leo");
  EXPECT_FALSE(gPlayerData.otherPlayerInfo) << "a visit to somebody else asks for his bonuses anew";
  Tap(ButtonAt(List(window)->ShowRow(1), "youjian"));
  // The card is emptied at once, so the name of the previous player does not stand beside the new
  // mail while the request runs.
  EXPECT_EQ(LabelOf(window, "card/player/name_label"), "") << "it is asked for";
  Settle();
  EXPECT_EQ(LabelOf(window, "card/player/name_label"), "Ida");
  Tap("wanjia");
  EXPECT_TRUE(IsOpen("playerInfo_main"));
  Close("playerInfo_main");
  Tap(ButtonAt(List(window)->ShowRow(0), "youjian"));
  // The window closes right after the tap, so that Settle delivers whatever is still under way
  // when there is no window left to show it.
  Close("mail");
  Settle();
}

TEST_F(MailWindowTest, ATechOfAbsurdNumbersIsNoTech) {
  // The ID is the sum of both parameters, 10100 + 2 = 10102. The largest 64-bit number plus 1
  // would overflow, so the result is capped at 10 to the power of 18.
  EXPECT_EQ(GetMailTechId({.param = {"9223372036854775807", "1"}}), 1'000'000'000'000'000'000);
  EXPECT_EQ(GetMailTechId({.param = {"10100", "2"}}), 10102);
}

TEST_F(MailWindowTest, AnInvasionListsTheBestFirst) {
  Config("ct_slg_invasion_difficulty", "id,unlock_score\n1,0\n2,80\n3,81");
  Text("loc_mail_content_invasion_report_end", "{0} {1}");
  const auto invasion = MakeRef<MailInvasionRecord>();
  for (const auto& [id, name] : {std::pair(1, "Ann"), std::pair(2, "Bob"), std::pair(3, "Cleo")}) {
    invasion->players.push_back(MakeRef(PlayerSimpleRecord{.playerId = id, .name = name}));
  }
  // Player 3 has no score, so she is listed last with 0. The total of 30 + 50 = 80 just reaches
  // the unlock score of difficulty 2 and misses the 81 of difficulty 3, hence "80 2".
  invasion->score = {{1, 30}, {2, 50}};
  Add(kSystem, {.mailId = 1, .templateId = 80, .status = 1, .invasion = invasion});
  const auto window = Open("mail");
  const auto list = ListIn(window->root->At("slider_aaslt"));
  ASSERT_EQ(list->GetRowCount(), 3);
  EXPECT_EQ(list->ShowRow(0)->At("name_label")->getString(), "Bob");
  EXPECT_EQ(list->ShowRow(2)->At("integral_label")->getString(), "0");
  EXPECT_EQ(LabelOf(window, "aaslt/end_label"), "80 2");
}

TEST_F(MailWindowTest, TemplatesFillTheirTexts) {
  Config("ct_activity", "activity_id,module_id,name_mail\n5,1,act\n6,32,card");
  // The duration is in seconds and shown in days: 604800 / 86400 = 7.
  Config("ct_recharge_card", "id,name,duration_time\n2,week,604800");
  Config("ct_function_unlock", "id,func_name_mail\n4,func");
  Text("card", "card {0}");
  Text("week", "week {0}");
  Text("c19", "c {0}");
  const auto alliance = MakeRef(AllianceSimpleRecord{.alliId = 5, .name = "Wolves"});
  // Template 19 names an activity by its ID. Template 41 takes activity 6 for the list but card 2
  // for the title, both with the 7 days. Template 46 has the bare name as its title, and 77
  // prefers the name of the alliance to its parameter. In template 20 a word joiner (U+2060) after
  // the brace keeps "{N}" from working as a tag. An unknown template gives empty texts.
  const struct {
    MailRecord mail;
    const char *inList, *title, *content;
  } cases[] = {
      {{.templateId = 19, .param = {"5"}}, "t19 act", "t19 act", "c act"},
      {{.templateId = 41, .param = {"0", "6", "2"}}, "t41 card 7", "t41 week 7", "c41"},
      {{.templateId = 46, .param = {"4"}}, "t46 func", "func", "c46"},
      {{.templateId = 77, .param = {"x"}, .alliRecommend = alliance}, "t77 Wolves", "t77 Wolves", "c77"},
      {{.templateId = 20, .param = {"hi"}, .title = {"loc_x"}}, "t20 loc_x", "t20 loc_x", "hi"},
      {{.templateId = 20, .param = {"{N}"}, .title = {"{N}"}}, "t20 {\u2060N}", "t20 {\u2060N}", "{\u2060N}"},
      {{.templateId = 86, .param = {"a", "b", "c"}}, "t86", "t86", "abc"},
      {{.templateId = 999}, "", "", ""},
  };
  for (const auto& [mail, inList, title, content] : cases) {
    EXPECT_EQ(GetMailListTitle(mail), inList) << mail.templateId;
    EXPECT_EQ(GetMailTitle(mail), title) << mail.templateId;
    EXPECT_EQ(GetMailContent(mail), content) << mail.templateId;
  }
}

TEST_F(MailWindowTest, ATabIsPushedInWhereverItsLayoutDrawsIt) {
  // Each tab names the page that is its face, and both pages have a Push animation, so a tap has
  // to find the right one through the layout.
  Layout(R"({"popup_mail.ani": {"nodes": {
      "page1": {"animations": {"Push": 0.1}}, "b1": {"button": "tag", "id": "1", "face": "page1"},
      "page2": {"animations": {"Push": 0.1}}, "b2": {"button": "tag", "id": "2", "face": "page2"}}}})");
  const auto window = Open("mail");
  Tap("tag", "2");
  // Checked right after the tap: page1 rests at frame 0, while page2 has no still frame because
  // its animation is running.
  EXPECT_EQ(window->root->At("page1")->getStillFrame(), 0);
  EXPECT_EQ(window->root->At("page2")->getStillFrame(), -1);
}

}  // namespace
