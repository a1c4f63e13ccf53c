/*
 * Drives the cached mails of gMailData through a scripted server and checks what loads, pushes and
 * operations leave behind. Load, Do and Push start an exchange, let it settle, and States then
 * turns the cache into a short string that a test can compare. The tests share global data, so the
 * fixture empties the mails and forgets earlier events before each one. Replies that matter to a
 * test have to be queued before the call that asks for them.
 */
#include "game/mail/data_mail.h"

#include "game/common/enums.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/items/items.h"
#include "game/items/windows/window_203_custom_reward.h"
#include "game/mail/mail_messages.h"
#include "game/player/resources.h"
#include "host/data/player.h"
#include "tests/fixture.h"
#include "tests/push_mutations.h"

namespace {

constexpr int kSystem = MailType::system, kAlliance = MailType::alliance;

struct MailTest : GameTest {
  MailTest() {
    // The second column is the type that decides how claimAll treats a mail. Template 20 is of
    // type 1, which it passes over, 2 is of type 2, which it claims, and 6 is of type 6, which
    // waits for a link.
    Config("ct_mail", "id,type\n1,1\n2,2\n6,6\n20,1\n77,5");
    Config("ct_item", "ID,item_para2\n1001,3");
    // The scene is entered first, so that whatever this posts is forgotten before a test begins to
    // count events.
    EnterScene();
    ClearMailData();
    Forget();
  }

  static Ref<MailRecord> Mail(std::int64_t id, int status = MailStatus::unread, int award = MailAwardStatus::none,
                              std::int64_t templateId = 2) {
    return MakeRef(MailRecord{.mailId = id, .templateId = templateId, .status = status, .awardStatus = award});
  }
  void Load(const std::vector<MailListRecord>& mails) {
    // The reply must be queued before the request. The callback has to run exactly once, even when
    // the list is empty.
    server.Reply<MailLoadRequest>({mails});
    int called = 0;
    RequestAllMailData(MailType::all, [&] { ++called; });
    Settle();
    EXPECT_EQ(called, 1);
  }
  void Do(MailOperation operation, std::optional<std::int64_t> id) {
    int called = 0;
    // The ID is empty for claimAll and removeRead, which concern the whole type. No reply is
    // queued here, so a test that needs an award queues it first.
    OptMail(kSystem, operation, id, [&] { ++called; });
    Settle();
    EXPECT_EQ(called, 1);
  }
  void Push(const MailListRecord& mails) {
    server.Push(MailPush{mails});
    Settle();
  }
  // The states of all mails of a type: "1:10" is mail 1, read, without a reward.
  static std::string States(int type = kSystem) {
    std::string text;
    // Indexing creates an entry for a type that has none, so absence has to be tested with
    // contains() before States is asked about that type.
    for (const auto& mail : gMailData.mailDataCache[type]) {
      // The first digit is the status (0 unread, 1 read, 2 accepted, 3 refused), the second the
      // reward (0 none, 1 waiting, 2 claimed). "2:12" is mail 2, read and claimed.
      text += (text.empty() ? "" : " ") + std::to_string(mail->mailId) + ":" + std::to_string(mail->status) +
              std::to_string(mail->awardStatus);
    }
    return text;
  }
};

TEST_F(MailTest, ALoadReplacesAllAndAnEmptyOneNothing) {
  const auto rich = Mail(1, MailStatus::unread, MailAwardStatus::waiting);
  // Sent as DIAMOND and GOLD, these must be found in the cache under 11 and 1, the latter being
  // the code by which GetPlayerResource finds gold.
  rich->award.resources = {{TRBResourceType::DIAMOND, 5}, {TRBResourceType::GOLD, 7}};
  Load({{kSystem, {rich, Mail(2, MailStatus::read)}}, {kAlliance, {Mail(1)}}});
  EXPECT_EQ(States(), "1:01 2:10");
  EXPECT_EQ(gMailData.mailDataCache[kSystem][0]->award.resources[0].type, 11);
  EXPECT_EQ(gMailData.mailDataCache[kSystem][0]->award.resources[1].type, 1);
  EXPECT_EQ(GetMailRedDotNum(kSystem), 1);
  EXPECT_EQ(GetMailRewardNum(kSystem), 1);
  EXPECT_EQ(GetMailRewardNum(kAlliance), 0);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_mail_data_modify), 1);
  // Events are not forgotten in between, so the count staying at 1 shows that neither the empty
  // nor the garbled reply posted anything.
  Load({});
  EXPECT_EQ(States(), "1:01 2:10");
  server.Garble<MailLoadRequest>();
  RequestAllMailData(MailType::all);
  Settle();
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_mail_data_modify), 1);
  // A load that names just one type drops the others as well, instead of merging into them.
  Load({{kSystem, {Mail(3)}}});
  EXPECT_FALSE(gMailData.mailDataCache.contains(kAlliance));
}

TEST_F(MailTest, PushedMailsTakeTheirPlace) {
  // Before the first load a push is ignored, since the load will contain the mail anyway.
  Push({kSystem, {Mail(9)}});
  EXPECT_EQ(States(), "") << "the load brings it";
  Load({{kSystem, {Mail(1), Mail(2)}}});
  Forget();
  // Mail 1 is known and gets its new state without a second entry, while mail 3 is added. The
  // order becomes 1, 2, 3 although the push had 3 first.
  Push({kSystem, {Mail(3), Mail(1, MailStatus::read)}});
  EXPECT_EQ(States(), "1:10 2:00 3:00");
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_mail_data_modify), 1);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_mail_update), 0);
  Push({kAlliance, {Mail(1)}});
  EXPECT_EQ(States(kAlliance), "1:00") << "the first mail of its type";
}

TEST_F(MailTest, APlayerWithoutMailGetsHisFirstOne) {
  // An empty load still counts as loaded. Otherwise the push that follows would be ignored like
  // one that comes too early.
  Load({});
  Push({kSystem, {Mail(1)}});
  EXPECT_EQ(GetMailRedDotNum(kSystem), 1);
}

TEST_F(MailTest, OperationsAreRepeatedHere) {
  const auto linked = [](std::int64_t id, bool clicked) {
    const auto mail = Mail(id, MailStatus::unread, MailAwardStatus::waiting, 6);
    mail->linkUrl = "https://example.com";
    mail->linkUrlClicked = clicked;
    return mail;
  };
  // claimAll leaves mail 3 alone because of its type, and reads mail 4 but keeps its reward until
  // the link is opened. Mail 7 goes from 30 to 32, so a refusal stays a refusal. removeRead drops
  // 6 and 8 but keeps 9, whose reward still waits. The unknown ID 99 changes no mail, yet both
  // events are posted.
  const struct {
    MailOperation operation;
    std::optional<std::int64_t> id;
    const char* states;
  } cases[] = {
      {MailOperation::read, 1, "1:10 2:01 3:01 4:01 5:01 6:10 7:30 8:12 9:11"},
      {MailOperation::claimAll, {}, "1:12 2:12 3:01 4:11 5:12 6:12 7:32 8:12 9:12"},
      {MailOperation::remove, 2, "1:00 3:01 4:01 5:01 6:10 7:30 8:12 9:11"},
      {MailOperation::removeRead, {}, "1:00 2:01 3:01 4:01 5:01 7:30 9:11"},
      {MailOperation::claim, 2, "1:00 2:12 3:01 4:01 5:01 6:10 7:30 8:12 9:11"},
      {MailOperation::read, 99, "1:00 2:01 3:01 4:01 5:01 6:10 7:30 8:12 9:11"},
  };
  for (const auto& [operation, id, states] : cases) {
    // Operations change the cached mails, so each case loads the same nine afresh. The events of
    // that load are forgotten before the operation.
    Load(
        {{kSystem,
          {Mail(1), Mail(2, MailStatus::unread, MailAwardStatus::waiting),
           Mail(3, MailStatus::unread, MailAwardStatus::waiting, 20), linked(4, false), linked(5, true),
           Mail(6, MailStatus::read), Mail(7, MailStatus::refused, MailAwardStatus::none, 77),
           Mail(8, MailStatus::read, MailAwardStatus::claimed), Mail(9, MailStatus::read, MailAwardStatus::waiting)}}});
    Forget();
    Do(operation, id);
    EXPECT_EQ(States(), states) << "operation " << static_cast<int>(operation);
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_mail_update), 1);
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_mail_data_modify), 1);
  }
  // The last case changed nothing, so mail 4 is still 01 here. With its link opened, claimAll now
  // takes it to 12 instead of 11.
  Do(MailOperation::linkOpened, 4);
  Do(MailOperation::claimAll, {});
  EXPECT_EQ(States(), "1:12 2:12 3:01 4:12 5:12 6:12 7:32 8:12 9:12") << "the link has been opened";
}

TEST_F(MailTest, ClaimAllLeavesWhatItsTemplateTiesToALink) {
  const auto mail = [](std::int64_t id, std::int64_t templateId, const char* link, bool clicked) {
    const auto made = Mail(id, MailStatus::unread, MailAwardStatus::waiting, templateId);
    made->linkUrl = link;
    made->linkUrlClicked = clicked;
    made->award.resources = {{TRBResourceType::GOLD, id}};
    return made;
  };
  constexpr auto kLink = "https://example.com";
  // Type 2 is claimed with or without a link (1 and 3), type 6 just with an opened one (2). Mail 4
  // shows that type 6 waits even when its link is empty.
  Load({{kSystem,
         {mail(1, 2, kLink, false), mail(2, 6, kLink, true), mail(3, 2, "", false), mail(4, 6, "", false),
          mail(5, 6, kLink, false)}}});
  // Each mail holds as much gold as its ID, so mails 1, 2 and 3 give 6. The sum has to be taken
  // before claimAll marks them as claimed.
  std::int64_t sum = 0;
  for (const AwardResource& resource : GetClaimAllResources(kSystem)) sum += resource.count;
  EXPECT_EQ(sum, 1 + 2 + 3);
  Do(MailOperation::claimAll, {});
  EXPECT_EQ(States(), "1:12 2:12 3:12 4:11 5:11");
}

TEST_F(MailTest, ARewardIsShownAndBookedOnce) {
  Load({{kSystem, {Mail(1, MailStatus::unread, MailAwardStatus::waiting)}}});
  const double gold = GetPlayerResource(1);
  // What is booked is the award in the reply: the mail itself carries none, yet three items and 50
  // gold arrive.
  server.Reply<OptMailRequest>({MakeRef(Award{.items = {{1001, 3}}, .resources = {{TRBResourceType::GOLD, 50}}})});
  Do(MailOperation::claim, 1);
  EXPECT_TRUE(IsOpen("custom_reward"));
  EXPECT_EQ(GetItemNum(1001), 3);
  EXPECT_EQ(GetPlayerResource(1), gold + 50);
  // Left open, the window of the first claim would be mistaken for one opened by the empty award.
  Close("custom_reward");
  server.Reply<OptMailRequest>({MakeRef<Award>()});
  Do(MailOperation::claim, 1);
  EXPECT_FALSE(IsOpen("custom_reward")) << "an empty award";
  // A refusal leaves everything as it was.
  Load({{kSystem, {Mail(1, MailStatus::unread, MailAwardStatus::waiting)}}});
  server.Refuse<OptMailRequest>();
  // Called directly, because Do insists that the callback has run once.
  OptMail(kSystem, MailOperation::claim, 1);
  Settle();
  EXPECT_EQ(States(), "1:01");
}

TEST_F(MailTest, AcceptingARecommendedAllianceJoinsIt) {
  const auto alliance = MakeRef(AllianceSimpleRecord{.alliId = 500, .name = "Wolves"});
  Text("loc_guild_join_successful_tips", "joined {0}");
  server.Reply<CorpsInfoRequest>({.alliance = MakeRef(AllianceRecord{.id = 500, .name = "Wolves"})});
  Load({{kAlliance, {Mail(1, 0, 0, 77), Mail(2, 0, 0, 77)}}});
  // The third argument accepts or refuses. A refusal ends in status 30 without joining, an
  // acceptance in 20, after which the alliance is taken from the queued CorpsInfoRequest reply.
  OptMail2(kAlliance, 2, false, alliance);
  Settle();
  EXPECT_EQ(States(kAlliance), "1:00 2:30");
  EXPECT_FALSE(IsHasCorps());
  OptMail2(kAlliance, 1, true, alliance);
  Settle();
  EXPECT_EQ(States(kAlliance), "1:20 2:30");
  EXPECT_EQ(gCorpsData.corpsId, 500);
  EXPECT_EQ(DataPlayer.allianceId, 500);
  EXPECT_EQ(Messages(), std::vector<std::string>{"joined Wolves"});
  EXPECT_TRUE(IsOpen("corps_main"));
  EXPECT_EQ(GetMailRedDotNum(kAlliance), 0);
}

TEST_F(MailTest, DamagedPushesDoNoHarm) {
  // Without a load first, pushes would be ignored and the damaged mails would not get as far as
  // the cache.
  Load({{kSystem, {Mail(1)}}});
  const auto mail = Mail(2, MailStatus::unread, MailAwardStatus::waiting, 77);
  // Award, parameters and alliance are filled, so that the mutations have these parts to damage
  // too.
  mail->award = {.items = {{1001, 3}}, .resources = {{TRBResourceType::OIL, 5}}};
  mail->param = {"a", "b"};
  mail->alliRecommend = MakeRef(AllianceSimpleRecord{.alliId = 5});
  SendMutations(MailPush{MailListRecord{kSystem, {mail}}});
}

}  // namespace
