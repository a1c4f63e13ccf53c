/*
 * Drives the corps donation window and its reward bubble against a scripted server and checks
 * prices, limits, boxes and balances. The constructor fills the config tables, the player's
 * balances and a handler that counts donations in today_, so the count in the replies grows from
 * one donation to the next. Donated puts client and server on the same count; assigning today_
 * alone lets them differ, which is how the tests play midnight. Answers take effect once time has
 * run, hence the Settle or Run before balances are read.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/corps/corps_messages.h"
#include "game/corps/corps_services.h"
#include "game/corps/windows/services/window_715_corps_donate_bubble.h"
#include "game/items/award.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

using Texts = std::vector<std::string>;

class CorpsDonateWindowsTest : public GameTest {
 protected:
  CorpsDonateWindowsTest() {
    // Row 12 caps gold donations at 20, row 13 prices each at 1000 gold and row 14 caps diamond
    // donations at 3. Rows 15 and 19 are lists indexed by the diamond donations already made:
    // after two, the next costs 60 and gains 71.
    Config("ct_corps_config",
           "id,value\n12,20\n13,1000\n14,3\n15,\"20,40,60\"\n16,10\n17,50\n18,5\n19,\"51,61,71\"\n28,5000");
    // res is compared with todayMaterialNum: the 2600 set below reach boxes 11 and 12, but not 13
    // with its 5000.
    Config("ct_corps_donate",
           "id,res,reward\n11,1000,\"11,1|1,2|2,3|3,4\"\n12,2500,\"11,2\"\n13,5000,\"11,3\"\n14,9000,");
    Text("loc_guild_donate_succ_tips", "{0} {1}");
    EnterScene();
    ClearCorpsData();
    SetCorpsInfo(MakeRef(AllianceRecord{.id = 500}));
    DataPlayer.gold = 50'000;
    DataPlayer.maxGold = 100'000;
    DataPlayer.diamond = 200;
    SetCorpsAllianceDonateInfo(AllianceDonateRecord{.totalMaterialNum = 12'000, .todayMaterialNum = 2600});
    SetCorpsMemberDonateInfo(MemberDonateRecord{});
    // donateType 1 counts as gold, any other value as diamonds. The raised count goes back in the
    // reply, and the client prices the next donation by it.
    server.On<CorpsDonateRequest>([this](const CorpsDonateRequest& request) {
      ++(request.donateType == 1 ? today_.ordinaryDonate : today_.seniorDonate);
      return CorpsDonateReply{AllianceDonateRecord{.todayMaterialNum = 2600}, today_, critical_};
    });
    Forget();
  }

  void Donated(int gold, int diamonds) {
    today_ = {.ordinaryDonate = gold, .seniorDonate = diamonds};
    SetCorpsMemberDonateInfo(today_);
  }
  // Sends press and release as separate events, so that a test can let time pass between them. It
  // wants the full node name, jinbi_button, where Tap takes jinbi.
  static void Touch(const Ref<WindowBase>& window, const char* button, YXButtonEvent event) {
    window->root->At(button)->SendButtonEvent(event);
  }

  MemberDonateRecord today_;
  std::optional<double> critical_;
};

TEST_F(CorpsDonateWindowsTest, TheNextDonationOfDiamondsIsPricedAndRewarded) {
  const struct {
    int made;
    const char *skin, *price, *gain;
  } cases[] = {{0, "yellow_kc1", "20", "51"}, {2, "yellow_kc1", "60", "71"}, {3, "grey_kc1", "60", "71"}};
  // After 3 of 3 donations the count points past the end of both lists. Price and gain then stay
  // at the last entries, 60 and 71, and the button turns grey.
  for (const auto& entry : cases) {
    Donated(20, entry.made);
    const auto window = Open("corps_donate");
    EXPECT_EQ(window->root->At("zuanshi_button")->getSkin(), entry.skin);
    EXPECT_EQ(LabelOf(window, "zuanshi_button/btn_label"),
              "loc_guild_donate (" + std::to_string(entry.made) + "/3){T=rich/btn_consume_12_diamond.png}{C=#ffffff}" +
                  entry.price);
    EXPECT_EQ(LabelOf(window, "diamond_number_label2"), entry.gain);
    EXPECT_EQ(window->root->At("jinbi_button")->getSkin(), "grey_kc1");
  }
  // The last case has used up both limits, so each tap brings a message and no request.
  Tap("jinbi");
  Tap("zuanshi");
  Settle();
  EXPECT_EQ(Messages(), (Texts{"loc_guild_donate_failed_tips", "loc_guild_donate_failed_tips"}));
  EXPECT_EQ(server.CountSent<CorpsDonateRequest>(), 0);
}

TEST_F(CorpsDonateWindowsTest, ALuckyDonationCountsSeveralTimes) {
  const struct {
    std::optional<double> critical;
    const char* gains;
    bool isShown;
  } cases[] = {{{}, "51 50", false}, {3, "183 150", false}, {2, "142 100", true}};
  const auto window = Open("corps_donate");
  const auto children = window->root->getChildren().size();
  // today_ runs on between the rounds, so the base gain climbs through 51, 61 and 71. A critical
  // factor multiplies both numbers: 61 * 3 = 183 and 50 * 3 = 150, then 71 * 2 = 142 and 50 * 2 =
  // 100.
  for (const auto& entry : cases) {
    critical_ = entry.critical;
    Forget();
    Tap("zuanshi");
    Settle();
    EXPECT_EQ(Messages(), Texts{entry.gains});
    // The factor 2 adds a child to the root, the factor 3 doesn't. The child is gone again after
    // the two seconds run below.
    EXPECT_EQ(window->root->getChildren().size(), children + (entry.isShown ? 1 : 0));
  }
  EXPECT_EQ(DataPlayer.diamond, 200 - 20 - 40 - 60);
  Run(2);
  EXPECT_EQ(window->root->getChildren().size(), children);
}

TEST_F(CorpsDonateWindowsTest, AfterMidnightDiamondsCostWhatTheServerTakes) {
  Donated(0, 2);
  Open("corps_donate");
  // The client still believes in two donations and would ask 60 for the next. The reply counts
  // one, so the first price is charged: 200 - 20 = 180.
  today_ = {};
  Tap("zuanshi");
  Settle();
  EXPECT_EQ(DataPlayer.diamond, 180);
}

TEST_F(CorpsDonateWindowsTest, WhatWasUsedUpIsFreeAgainFromMidnightOn) {
  Donated(20, 3);
  Open("corps_donate");
  today_ = {};
  server.Reply<CorpsDonateInfoRequest>({AllianceDonateRecord{}, today_});
  // Makes the client request the donation info again, so the reply has to be in place before. Its
  // zero counts lift both limits.
  PostEvent(EVENT_TYPE::e_event_type_span_day_time_stamp);
  Settle();
  for (const char* button : {"zuanshi", "jinbi"}) {
    Tap(button);
    Settle();
  }
  EXPECT_EQ(today_.seniorDonate, 1);
  EXPECT_EQ(today_.ordinaryDonate, 1);
}

TEST_F(CorpsDonateWindowsTest, AHeldButtonDonatesAgainAndAgain) {
  const auto window = Open("corps_donate");
  Touch(window, "jinbi_button", YXButtonEventTouchDown);
  // 1.1 seconds of holding make five donations in all, release included: 50,000 - 5 * 1000 =
  // 45,000.
  Run(1.1);
  Touch(window, "jinbi_button", YXButtonEventTouchUpInside);
  Run(1);
  EXPECT_EQ(server.CountSent<CorpsDonateRequest>(), 5);
  EXPECT_EQ(DataPlayer.gold, 45'000);
  Touch(window, "jinbi_button", YXButtonEventTouchDown);
  // A press too short to repeat still donates once.
  Run(0.1);
  Touch(window, "jinbi_button", YXButtonEventTouchUpInside);
  Run(1);
  EXPECT_EQ(server.CountSent<CorpsDonateRequest>(), 6);
  // While answers are late, gold is still donated, but the price of the next diamonds isn't known.
  server.Hold<CorpsDonateRequest>();
  Touch(window, "jinbi_button", YXButtonEventTouchDown);
  Run(0.9);
  Touch(window, "jinbi_button", YXButtonEventTouchUpInside);
  EXPECT_EQ(server.CountSent<CorpsDonateRequest>(), 10);
  Touch(window, "zuanshi_button", YXButtonEventTouchDown);
  // Held just as long as the gold button, which took the count from 6 to 10, this one adds a
  // single request.
  Run(0.9);
  Touch(window, "zuanshi_button", YXButtonEventTouchUpOutside);
  EXPECT_EQ(server.CountSent<CorpsDonateRequest>(), 11);
  window->GoBack();
  server.Release<CorpsDonateRequest>();
  Settle();
  EXPECT_EQ(DataPlayer.diamond, 180);  // booked without the window
  EXPECT_EQ(gCorpsData.memberDonateInfo->seniorDonate, 1);
}

TEST_F(CorpsDonateWindowsTest, DiamondsPayForMissingGold) {
  // 400 gold are less than the price of 1000, so holding the button opens the question in place of
  // a request.
  DataPlayer.gold = 400;
  const auto window = Open("corps_donate");
  Touch(window, "jinbi_button", YXButtonEventTouchDown);
  Run(0.5);
  EXPECT_TRUE(IsOpen("resource_not_enough"));
  Close("resource_not_enough");
  Touch(window, "jinbi_button", YXButtonEventTouchUpInside);
  Run(0.5);
  EXPECT_FALSE(IsOpen("resource_not_enough"));  // it asks once
  EXPECT_EQ(server.CountSent<CorpsDonateRequest>(), 0);
  // This event carries the consent: the request goes out with useDiamond, the 400 gold are used up
  // and diamonds cover the rest.
  PostEvent(EVENT_TYPE::e_event_type_use_diamond_continue_corps_gold_donate);
  Settle();
  EXPECT_TRUE(server.Sent<CorpsDonateRequest>().at(0).useDiamond);
  EXPECT_EQ(DataPlayer.gold, 0);
  EXPECT_LT(DataPlayer.diamond, 200);
  // A refused donation must leave the 5000 gold alone; the accepted one after it takes 1000.
  server.Refuse<CorpsDonateRequest>();
  DataPlayer.gold = 5000;
  Tap("jinbi");
  Settle();
  EXPECT_EQ(DataPlayer.gold, 5000);
  server.Reply<CorpsDonateRequest>({});
  Tap("jinbi");  // the refusal didn't lock the buttons
  Settle();
  EXPECT_EQ(DataPlayer.gold, 4000);
}

TEST_F(CorpsDonateWindowsTest, BoxesAreClaimedOrPreviewed) {
  AddCorpsDonateBoxId(11);
  const auto window = Open("corps_donate");
  const auto box = [&](int i) { return window->root->At("box_anim" + std::to_string(i)); };
  const double bar = window->root->At("progress")->getPosition().x;
  // Gives the animation, "held" if it stands still, and the distance from the progress bar, so the
  // numbers don't depend on where the bar lies.
  const auto describe = [&](int i) {
    return box(i)->getCurrentAnimation() + (box(i)->IsPlaying() ? " " : " held ") +
           std::to_string(static_cast<int>(box(i)->getPosition().x - bar));
  };
  EXPECT_EQ(describe(1), "received held 80");
  EXPECT_EQ(describe(2), "available 200");
  EXPECT_EQ(describe(3), "not_available 380");
  Tap("jiangli", "3");
  EXPECT_TRUE(IsOpen("corps_donate_bubble"));
  TapOutside();
  EXPECT_FALSE(IsOpen("corps_donate_bubble"));
  // The reply lists the claimed boxes as a whole, so 11 has to be in it again. The award raises
  // the diamonds from 200 to 202.
  server.Reply<CorpsDonateBoxRequest>({MakeRef(Award{.resources = {{TRBResourceType::DIAMOND, 2}}}), {11, 12}});
  Tap("jiangli", "2");
  Settle();
  EXPECT_EQ(server.Sent<CorpsDonateBoxRequest>().at(0).boxId, 12);
  EXPECT_EQ(describe(1), "received held 80");
  // A box claimed just now plays its animation; after the push below it stands still like box 1.
  EXPECT_EQ(describe(2), "received 200");
  EXPECT_EQ(DataPlayer.diamond, 202);
  EXPECT_TRUE(IsOpen("custom_reward"));
  PostEvent(EVENT_TYPE::e_event_type_corps_receive_donate_push);
  EXPECT_EQ(describe(2), "received held 200");
}

TEST_F(CorpsDonateWindowsTest, ABoxTakesItsButtonAlong) {
  // Chest positions are converted from the bar to their own parent: 25 + 80 - 10 = 95. touch1
  // names chest1 as its face and adds its own 3, which makes 98.
  Layout(R"({"popup_contribute_corps.ani": {"nodes": {
      "progress": {"anchor": [0, 0.5], "position": [25, 180]}, "boxes": {"anchor": [0, 0], "position": [10, 0]},
      "boxes/chest1": {},
      "boxes/touch1": {"button": "jiangli", "id": "1", "face": "boxes/chest1", "position": [3, 0]}}}})");
  const Ref<Node> boxes = Open("corps_donate")->root->At("boxes");
  EXPECT_EQ(boxes->At("chest1")->getPosition().x, 95);
  EXPECT_EQ(boxes->At("touch1")->getPosition().x, 98);
}

TEST_F(CorpsDonateWindowsTest, TheBubbleStaysOnTheScreen) {
  // Asked for at y 20, the root ends up at 142, exactly the height of the bubble with its four
  // rewards.
  const auto window = Open(CorpsDonateBubbleParam{"11,1|1,2|2,3|3,4", {10, 20}});
  EXPECT_EQ(window->root->At("bubble_bg")->getContentSize().height, 142);
  EXPECT_EQ(window->root->At("res_node")->getChildren().size(), 4u);
  EXPECT_EQ(window->root->getSkin(), "right");
  EXPECT_EQ(window->root->convertToWorldSpace({0, 0}).y, 142);
  const double width = window->GetScreenSize().width;
  // Opening again refills the same window, so the old handle sees one reward in place of four.
  // Near the right edge the skin changes to left.
  EXPECT_EQ(Open(CorpsDonateBubbleParam{"11,1", {width - 124, 200}})->root->getSkin(), "left");
  EXPECT_EQ(window->root->At("res_node")->getChildren().size(), 1u);
}

}  // namespace
