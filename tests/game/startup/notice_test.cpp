// Notices before the login, and the notices about an account.
#include "game/startup/notice.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include "game/player/windows/window_1002_addiction.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/script_handler.h"
#include "tests/fixture.h"

namespace {

// Answers every request on a port of this machine with the same text. It works only while Step is called.
class WebServer {
 public:
  // Leaves the port at 0 so that the system picks a free one, then reads it back with getsockname
  // to build the url. The socket doesn't block, because server and client take turns on one
  // thread.
  WebServer() : socket_(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof(address);
    EXPECT_EQ(bind(socket_, reinterpret_cast<sockaddr*>(&address), size), 0);
    EXPECT_EQ(listen(socket_, 8), 0);
    getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
    url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
  }
  ~WebServer() {
    for (const auto& [client, text] : clients_) close(client);
    close(socket_);
  }

  // Takes at most one new connection, then looks at each open one. A request may arrive in pieces,
  // so its text is collected until the blank line that ends the headers; a GET has no body after
  // it. Returning true drops the client from the list, and it has to be closed before that.
  void Step() {
    const int client = accept4(socket_, nullptr, nullptr, SOCK_NONBLOCK);
    if (client >= 0) clients_.emplace_back(client, "");
    std::erase_if(clients_, [this](auto& entry) {
      auto& [client, text] = entry;
      char buffer[4096];
      const ssize_t size = read(client, buffer, sizeof(buffer));
      // With nothing to read the result is -1, and 0 when the other side has closed. Neither may
      // reach append as a length.
      if (size > 0) text.append(buffer, size);
      // When silent, the connection stays open without an answer, so the client sees neither data
      // nor an end.
      if (!text.ends_with("\r\n\r\n") || silent) return false;
      lastRequest = text;
      const std::string answer =
          "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) +
          "\r\nConnection: close\r\n\r\n" + body;
      EXPECT_EQ(write(client, answer.data(), answer.size()), static_cast<ssize_t>(answer.size()));
      close(client);
      return true;
    });
  }

  std::string url, status = "200 OK", body, lastRequest;
  bool silent = false;

 private:
  int socket_;
  // The descriptor of each open connection and what it has sent so far.
  std::vector<std::pair<int, std::string>> clients_;
};

class NoticeTest : public GameTest {
 protected:
  // The request made by the boot has to be over before the url is set, or it would mix with those
  // of the tests. The member web is already built when this body runs, so its url is known.
  NoticeTest() {
    Run(0.2);
    while (host::IsHttpBusy()) Wait();  // the boot has asked already, where nobody answers
    ClientVersion.publishVersion = 2;
    ClientVersion.serverURL = web.url;
  }

  // Lets server and game each do a little, then sleeps 200 microseconds of real time, since the
  // sockets don't follow the game's clock.
  void Wait() {
    web.Step();
    Step();
    usleep(200);
  }
  void Ask() {
    GameScriptHandler.callbackOnRequestNotice();
    // Gives the request time to begin; otherwise the loop below could find nothing busy and end at
    // once.
    Run(0.2);
    while (host::IsHttpBusy()) Wait();
  }
  Ref<Node> Layer(const std::string& name) { return Window(2) ? Window(2)->getChildByName(name) : Ref<Node>(); }

  WebServer web;
};

// Four entries in mixed order: sorts 1, 3 and 2, and one without. The number as a title and the
// time of 1e300 check that odd values don't spoil the rest.
constexpr char kThree[] =
    R"({"notices": [{"sort": 1, "tab": "c", "title": "C", "content": "cc", "time": 1714550400},
                    {"tab": "d", "title": 5}, {"sort": 3, "tab": "a", "title": "A"}, {"sort": 2, "tab": "b", "time": 1e300}]})";

TEST_F(NoticeTest, NoticesAreShownByTheirOrder) {
  ClientVersion.channelName = "zaro";
  web.body = kThree;
  Ask();
  EXPECT_TRUE(web.lastRequest.starts_with("GET /api/notice "));
  EXPECT_NE(web.lastRequest.find("Channel: zaro\r\n"), std::string::npos);
  ClientVersion.channelName = "";
  Ask();
  // An empty channel is still sent, as a header without a value.
  EXPECT_NE(web.lastRequest.find("Channel:\r\n"), std::string::npos);
  EXPECT_FALSE(Layer("notice"));
  GameScriptHandler.callbackOnOpenNotice();
  const Ref<Node> layer = Layer("notice");
  ASSERT_TRUE(layer);
  const Ref<Node> view = layer->getChildren()[0];
  // The highest sort comes first: a with 3, b with 2, c with 1, and then d, which has none.
  EXPECT_EQ(view->At("tag_anim1/name_label")->getString(), "a");
  EXPECT_EQ(view->At("tag_anim4/name_label")->getString(), "d");  // without an order it is the last
  EXPECT_EQ(view->At("title_label")->getString(), "A");
  const Rect box = view->GetWorldBoundingBox();
  EXPECT_EQ(box.x + box.width / 2, host::screen.size.width / 2);
  EXPECT_EQ(box.y + box.height / 2, host::screen.size.height / 2);
  EXPECT_EQ(host::TouchPoint({300, 160}), 2);  // nothing below gets a touch
  Tap("tag", "2");
  // Tab 2 is b, whose time lies far beyond any calendar date; it is held at the year 9999.
  EXPECT_EQ(view->At("time_label")->getString().substr(0, 4), "9999");
  Tap("tag", "3");
  EXPECT_EQ(view->At("title_label")->getString(), "C");
  // 1714550400 is 08:00 UTC on 1 May 2024, far enough from midnight to give the same day in most
  // time zones.
  EXPECT_EQ(view->At("time_label")->getString(), "2024loc_year5loc_month1loc_day1");
  EXPECT_EQ(view->At("tag_anim3")->getSkin(), "select");
  EXPECT_EQ(view->At("tag_anim1")->getSkin(), "ordinary");
  Tap("guanbi");
  EXPECT_FALSE(Layer("notice"));
}

TEST_F(NoticeTest, ABadAnswerKeepsTheNotices) {
  web.body = kThree;
  Ask();
  // A failed status, something that isn't JSON, JSON that is no object, and an empty body: each
  // must leave the four notices of the first answer in place.
  for (const auto& [status, body] : std::initializer_list<std::pair<const char*, const char*>>{
           {"500 Broken", "{}"}, {"200 OK", "<html>"}, {"200 OK", "[]"}, {"200 OK", ""}}) {
    web.status = status;
    web.body = body;
    Ask();
    EXPECT_EQ(NoticeList.size(), 4u) << status << body;
  }
  // A proper object without notices does clear the list. With nothing to show, the alert opens no
  // layer.
  web.body = R"({"alert": true})";
  Ask();
  EXPECT_TRUE(NoticeList.empty());
  EXPECT_FALSE(Layer("notice"));
}

TEST_F(NoticeTest, AnAlertOpensTheNoticesWhileThePlayerIsAtTheLogin) {
  web.body = R"({"alert": true, "notices": [{"tab": "one"}]})";
  Ask();
  EXPECT_TRUE(Layer("notice"));
  web.body = R"({"alert": true, "notices": [{"tab": "two"}]})";
  Ask();
  // The layer is already open, so the second alert doesn't redraw it under the player's eyes: it
  // still shows "one".
  EXPECT_EQ(Layer("notice")->getChildren()[0]->At("tag_anim1/name_label")->getString(), "one");

  // With the login window closed there is nowhere to put a layer, but the answer must still
  // replace the list.
  Close(2);
  web.body = R"({"alert": true, "notices": []})";
  Ask();
  EXPECT_TRUE(NoticeList.empty());
}

TEST_F(NoticeTest, AServerThatIsSilentIsGivenUp) {
  web.silent = true;
  // -1 means that the callback hasn't come yet; 0 is what it reports when no answer arrived within
  // the 0.05 seconds. The loop is bounded so that a missing callback fails the test instead of
  // hanging it.
  int status = -1;
  host::HttpGet(web.url, {}, 0.05, [&](const HttpResponse& response) { status = response.status; });
  for (int i = 0; i < 5000 && status < 0; ++i) Wait();
  EXPECT_EQ(status, 0);
}

TEST_F(NoticeTest, TheAgeWarningFollowsTheChannelAndOpensOnce) {
  GameScriptHandler.callbackOnOpenWarning("quick_vantor");
  GameScriptHandler.callbackOnOpenWarning("");
  // The second call adds no second warning, so one tap on its button is enough to be rid of it.
  EXPECT_EQ(Window(2)->getChildren().size(), 2u);
  Tap("guanbi");
  EXPECT_FALSE(Layer("warning"));
  GameScriptHandler.callbackOnOpenWarning("");
  EXPECT_TRUE(Layer("warning"));

  // When there are two layers, the upper one closes first.
  NoticeList = {{.tab = "news"}};
  GameScriptHandler.callbackOnOpenNotice();
  Tap("guanbi");
  EXPECT_TRUE(Layer("warning"));
  Tap("guanbi");
  EXPECT_FALSE(Layer("warning"));
  EXPECT_FALSE(Layer("notice"));
}

TEST_F(NoticeTest, OneChannelHasAPrivacyPageOfItsOwn) {
  EnterScene();
  Open("privacy");
  Tap("chakan", "2");
  PreferencesStore.setStringForKey("userChannelKey", "quick_vantor");
  // Button 2 normally opens page index 1. With this channel stored it opens index 5 instead, while
  // button 5 keeps its usual index 4.
  Tap("chakan", "2");
  Tap("chakan", "5");
  EXPECT_EQ(PlatformHelper.openedUrls,
            (std::vector<std::string>{
                ClientVersion.legalPages[1], ClientVersion.legalPages[5], ClientVersion.legalPages[4]}));
  EXPECT_TRUE(IsOpen("privacy"));
}

TEST_F(NoticeTest, ADeletionIsReadBeforeItIsConfirmed) {
  Text("loc_second", "s");
  EnterScene();
  const auto window = Open("logout");
  EXPECT_EQ(LabelOf(window, "confirm_btn/btn_label"), "loc_confirm(9s)");
  // Taps confirm once a second until the text changes or the window closes, and returns the
  // seconds that took. The limit of 20 keeps a stuck page from looping forever.
  const auto tapThrough = [&] {  // the seconds until a page lets the player go on
    int seconds = 0;
    const auto text = [&] { return ListIn(window->root->At("slider"))->GetItem(0)->getSkin(); };
    const std::string before = text();
    while (IsOpen("logout") && seconds < 20) {
      Tap("confirm");
      if (!IsOpen("logout") || text() != before) break;
      Run(1);
      ++seconds;
    }
    return seconds;
  };
  // The first page holds the player for about 9 seconds and the second for about 10; the third
  // lets go at the first tap and closes the window. The tolerance allows for a tap falling just
  // before or after the full second.
  EXPECT_NEAR(tapThrough(), 9, 1);
  EXPECT_NEAR(tapThrough(), 10, 1);
  EXPECT_EQ(tapThrough(), 0);
  EXPECT_FALSE(IsOpen("logout"));

  ClientVersion.publisherName = "pelm_overseas";
  Open("logout");
  // For this publisher a single tap is enough, with no countdown and no further pages.
  Tap("confirm");
  EXPECT_FALSE(IsOpen("logout"));
}

TEST_F(NoticeTest, APlayerWhoHasToRestHasOneWayOut) {
  EnterScene();
  Open(AddictionParam{.warning = true});
  // Neither a tap beside the window nor the back key may close it, and a change of scene must not
  // lose it. Only its own button ends it.
  TapOutside();
  WindowManager.GetCurrentWindowManager().PressBack();
  EXPECT_TRUE(IsOpen("addiction"));
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  EXPECT_TRUE(IsOpen("addiction"));
  EXPECT_EQ(LabelOf(Window("addiction"), "infoLabel"), "loc_addiction_warning_content");
  SceneManager.ShowFirstScene();  // who logs in next may play
  Run(0.1);
  EXPECT_FALSE(IsOpen("addiction"));
  EnterScene();
  EXPECT_TRUE(IsOpen("addiction"));
  // With warning set, the button only acknowledges: the window stays away in later scenes and the
  // game runs on. Without it, the same button at the end of this test exits the game.
  Tap("queren");
  EnterScene();
  EXPECT_FALSE(IsOpen("addiction"));
  EXPECT_FALSE(DataLibrary.exited);
  Open(AddictionParam{});
  Close("addiction");
  // The window belongs to the player it was opened for, so it must not come back for another id.
  DataPlayer.id = 2;  // somebody else plays now
  Run(0.1);
  EXPECT_FALSE(IsOpen("addiction"));
  Open(AddictionParam{});
  Tap("queren");
  EXPECT_TRUE(DataLibrary.exited);
}

}  // namespace
