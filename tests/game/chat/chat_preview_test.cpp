/*
 * Checks the small chat strip of the main screen: it follows the newest lines, turns between
 * channels on a swipe, opens the full chat on a tap, and hides or shifts with the rest of the
 * screen. The fixture enters the scene, which brings up the strip, and messages then arrive as
 * pushes from the fake server. Gestures go through real touch points computed from the strip's
 * place on the screen, so layout and touch order are tested along with the logic.
 */
#include "game/chat/chat_messages.h"
#include "game/chat/windows/window_321_chat_preview.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/corps/alliance_records.h"
#include "game/corps/data_corps.h"
#include "host/city.h"
#include "host/commands.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kSelf = 7, kAnna = 21, kCorps = 70;

// EnterScene and Settle have to come last, after the texts and the player's id, because the strip
// is open from then on and the tests address it by name.
struct ChatPreviewTest : GameTest {
  ChatPreviewTest() {
    Text("loc_chat_preview_player", "{0}: ");
    Text("loc_chat_corps_notice_1", "{0} has joined");
    Text("loc_chat_new_massage", "{0} new");
    DataPlayer.id = kSelf;
    EnterScene();
    Settle();
  }

  // The content string names the kind of the message and has to agree with the part that is
  // filled, here text. Tests that want another kind change both.
  static Ref<ChatMessageRecord> Write(std::int64_t id, std::int64_t sender = kAnna, const std::string& text = "Hi") {
    const auto message = MakeRef<ChatMessageRecord>();
    message->baseChat = {.id = id, .senderId = sender, .senderName = "P" + std::to_string(sender)};
    message->baseChat.sendTime = host::clocks.serverTime;
    message->content = "text";
    message->text = ChatTextRecord{.content = text};
    return message;
  }
  void Push(ChatType channel, const Ref<ChatMessageRecord>& message) {
    server.Push(ChatPush{channel, message, 0});
    Settle();
  }
  // Looks the window up anew, so it can't return a node of a strip that has been closed and opened
  // again.
  Ref<Node> Part(const char* path) const { return Window("chat_preview")->root->At("left_bottom")->At(path); }
  Ref<GUIScrollSlider> Lines() const { return ListIn(Part("slider")); }
  std::string Line(int row) const { return Lines()->ShowRow(row)->At("chat_label")->getString(); }
  // Drags from the middle of the strip, with a positive distance to the right. In these tests 40
  // is enough to turn the page, while 15 still counts as a tap.
  void Swipe(double distance) {
    const Rect area = Part("slider")->GetWorldBoundingBox();
    const Point middle{area.x + area.width / 2, area.y + area.height / 2};
    host::Drag(middle, {middle.x + distance, middle.y});
  }
  // The event comes after id and info, so that the strip finds the alliance in place when it
  // reacts.
  void Join() {
    SetCorpsId(kCorps);
    SetCorpsInfo(MakeRef(AllianceRecord{.id = kCorps}));
    PostEvent(EVENT_TYPE::e_event_type_is_has_corps_change);
  }
};

TEST_F(ChatPreviewTest, ItShowsTheNewestLines) {
  for (int id = 1; id <= 9; ++id) Push(ChatType::world, Write(id));
  // Nine messages fill rows 0 to 8, and the last is on show without scrolling.
  EXPECT_TRUE(Lines()->GetItem(8));
  EXPECT_EQ(Line(8), "P21: Hi");
  // Away from the end, a new message must not move the list. It is counted in the tip instead.
  Lines()->jumpToRow(0);
  Push(ChatType::world, Write(10, kAnna, "{C=#ff0000}"));
  EXPECT_TRUE(Part("tips_down")->isVisible());
  EXPECT_EQ(Part("tips_down/number_label2")->getString(), "1 new");
  EXPECT_TRUE(Lines()->GetItem(0));
  Tap("tishi", "2");
  EXPECT_FALSE(Part("tips_down")->isVisible());
  EXPECT_TRUE(Lines()->GetItem(9));
  // An invisible word joiner after the brace keeps text typed by a player from being read as a
  // colour tag.
  EXPECT_EQ(Line(9), "P21: {\u2060C=#ff0000}");
  EXPECT_FALSE(IsOpen("chat"));
}

TEST_F(ChatPreviewTest, ASwipeTurnsThePageAndATapOpensTheChat) {
  const auto isAlliance = [this] { return Part("cut_anim2")->getCurrentAnimation() == "Release"; };
  // Without an alliance there is no second page to turn to, and the page marks stay hidden.
  Swipe(40);
  EXPECT_FALSE(Part("cut_anim1")->isVisible());
  Join();
  EXPECT_TRUE(Part("cut_anim1")->isVisible());
  const auto joined = Write(1);
  joined->content = "cfg";
  // A message made from a config text has no typed text, so the text part is emptied when content
  // changes to "cfg".
  joined->text.reset();
  joined->cfg = ChatCfgRecord{"loc_chat_corps_notice_1", {"Anna"}};
  Push(ChatType::alliance, joined);
  Swipe(-40);
  EXPECT_TRUE(isAlliance());
  // The prefix key has no text in this test and appears as it is. The sender's name isn't put
  // before such a notice.
  EXPECT_EQ(Line(0), "loc_chat_preview_corpsAnna has joined");
  Swipe(15);
  EXPECT_TRUE(isAlliance());
  ASSERT_TRUE(IsOpen("chat")) << "too short for a swipe";
  EXPECT_EQ(Window("chat")->root->getSkin(), "corps");
  Run(1);
  // A touch beside the chat panel closes it again, and the strip below has to keep its page.
  host::TouchPoint({500, 200});
  EXPECT_TRUE(isAlliance());
  Open(ChatPreviewParam{.chatType = CHAT_TYPE::scrumGroup});
  EXPECT_FALSE(isAlliance()) << "a war begins on its own chat";
  Swipe(40);
  Swipe(-40);
  EXPECT_FALSE(isAlliance());
  Swipe(40);
  // Losing the alliance has to take the strip off its page and hide the page marks at once.
  ClearCorpsInfo();
  EXPECT_FALSE(isAlliance());
  EXPECT_FALSE(Part("cut_anim1")->isVisible());
}

TEST_F(ChatPreviewTest, ATapOnItReachesNothingBelowEvenBeforeTheFirstMessage) {
  SaveBuilding({.id = 1, .modelId = 101, .level = 1, .state = BUILDING_STATE::kBuildingState_Normal});
  host::Select(1);
  const auto strip = Part("slider"), button = host::FindButton(Window("building_menu"), "operation", "1");
  // A button of the building's menu in the city is to be brought exactly under the strip, so that
  // both could take the same touch.
  const auto middle = [](const Ref<Node>& node) {
    const Rect box = node->GetWorldBoundingBox();
    return Point{box.x + box.width / 2, box.y + box.height / 2};
  };
  const auto city = SceneManager.GetCurScene()->GetGame();
  const Point centre = city->GetCameraCentre(), from = middle(button), to = middle(strip);
  // Moving the camera shifts the city the other way. With the button at x 300 and the strip at
  // 100, the camera goes 200 to the right and the button lands on 300 - 200 = 100.
  city->SetCamera(Point{centre.x + from.x - to.x, centre.y + from.y - to.y}, {}, 0);
  // One frame lets the menu follow the camera before the touch.
  Step();
  const auto tap = [&] {
    host::TouchPoint(to);
    return CountPosted(event_building_operation_back::kEvent);
  };
  EXPECT_EQ(tap(), 0);
  EXPECT_TRUE(IsOpen("chat"));
  Close("chat");
  Close("chat_preview");
  // With the chat and the strip closed, the same touch reaches the button. That proves the zero
  // above came from the strip and not from a button standing elsewhere.
  EXPECT_EQ(tap(), 1);
}

TEST_F(ChatPreviewTest, ItHidesWithTheHud) {
  const auto window = Window("chat_preview");
  const auto post = [](int event) { PostEvent(event); };
  post(EVENT_TYPE::e_event_type_hide_hud_ui);
  // Hiding and showing in quick succession must end visible, so a hide that is still waiting may
  // not win later.
  post(EVENT_TYPE::e_event_type_show_hud_ui);
  Run(0.1);
  EXPECT_TRUE(window->root->isVisible());
  post(EVENT_TYPE::e_event_type_hide_hud_ui);
  Run(0.1);
  EXPECT_FALSE(window->root->isVisible());
  event_trigger_action_set_chat_visible command;
  command.m_bVisible = true;
  PostEvent(command.Make());
  // The scripted command works at once, without any time passing, and also after the strip was
  // hidden by the event.
  EXPECT_TRUE(window->root->isVisible());
}

TEST_F(ChatPreviewTest, ItStandsWhereTheScreenHasRoom) {
  EXPECT_TRUE(Part("decorat")->isVisible());
  const double usual = Part("slider")->GetWorldBoundingBox().x;
  Open(ChatPreviewParam{.offsetX = 0});
  EXPECT_FALSE(Part("decorat")->isVisible());
  // An offset of 0 drops the ornament and puts the strip 60 further left than its usual place.
  EXPECT_EQ(Part("slider")->GetWorldBoundingBox().x, usual - 60);
}

}  // namespace
