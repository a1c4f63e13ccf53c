// What goes to the server, and what must not go twice.
#include "host/net/network.h"

#include <thread>

#include "host/net/connection.h"
#include "tests/fixture.h"
#include "tests/host/net/coded_records.h"

namespace {

class NetworkTest : public GameTest {
 protected:
  // Returns whether the request went out; false means that the same deed is still under way. The
  // callback takes a pointer, so it runs for an unreadable answer as well, but not for a refusal.
  bool Give(std::int64_t to) {
    return SendRequestQuietly(CodedGift{to, 1}, [this](const CodedItem*) {
      ++answers;
      // The exchange clears next before the nested call, so the second answer doesn't ask a third
      // time.
      if (next != 0) Give(std::exchange(next, 0));
    });
  }
  int CountSent() { return static_cast<int>(server.Sent<CodedGift>().size()); }

  int answers = 0;
  std::int64_t next = 0;  // to whom the answer gives again
};

TEST_F(NetworkTest, ADeedIsAskedForOnceAtATime) {
  server.On<CodedGift>([](const CodedGift&) { return CodedItem{7, 1}; });
  EXPECT_TRUE(Give(1));
  EXPECT_FALSE(Give(1));
  EXPECT_TRUE(Give(2)) << "another deed has nothing to do with it";
  // The count differs from the 1 that was sent, but CodedGift::Once names a deed by its receiver
  // alone, so this is still the same one.
  EXPECT_TRUE(IsUnderWay(CodedGift{1, 5}));
  next = 1;
  Settle();
  EXPECT_EQ(answers, 3) << "the answer may ask for the same again";
  EXPECT_FALSE(IsUnderWay(CodedGift{1}));

  // What was taken ahead comes back when the request is held back.
  Give(3);
  int undone = 0;
  {
    // The first gift to 3 went out before this scope, so the waiter belongs to the held-back
    // request alone and is told exactly once.
    const host::WaiterScope scope(std::make_shared<host::Waiter>([&] { ++undone; }));
    EXPECT_FALSE(Give(3));
  }
  EXPECT_EQ(undone, 1);
  Settle();
  EXPECT_EQ(CountSent(), 4);
}

TEST_F(NetworkTest, ACallbackSaysWhatItIsCalledFor) {
  std::string called;
  const auto ask = [&] {
    called.clear();
    SendRequestQuietly(CodedGift{1}, [&](const CodedItem& item) { called += std::to_string(item.itemId) + " "; });
    SendRequestQuietly(CodedGift{2}, [&] { called += "answered "; });
    SendRequestQuietly(CodedGift{3}, [&](const CodedItem* item) { called += item ? "item " : "none "; });
    SendRequestQuietly(CodedGift{4}, std::function<void(const CodedItem&)>());
    Settle();
    return called;
  };
  server.On<CodedGift>([](const CodedGift&) { return CodedItem{7, 1}; });
  EXPECT_EQ(ask(), "7 answered item ");
  server.Garble<CodedGift>();
  // For garbled bytes the callback with a reference is left out, as there is no item to give it;
  // the one without arguments still runs, and the pointer is null.
  EXPECT_EQ(ask(), "answered none ");
  server.Refuse<CodedGift>(12);
  EXPECT_EQ(ask(), "");
}

TEST_F(NetworkTest, WhoWaitsIsToldHowTheRequestEnded) {
  using host::RequestEnd;
  const std::pair<std::function<void()>, RequestEnd> cases[] = {
      {[] { server.Refuse<CodedGift>(12); }, RequestEnd::kRefused},
      {[] { server.Refuse<CodedGift>(-1); }, RequestEnd::kRefused},  // whatever the server's codes are
      {[] { server.Lose<CodedGift>(); }, RequestEnd::kTimedOut},
      {[] { server.Garble<CodedGift>(); }, RequestEnd::kUnreadable}};
  for (const auto& [spoil, expected] : cases) {
    spoil();
    std::vector<RequestEnd> ends;
    {
      const host::WaiterScope scope(std::make_shared<host::Waiter>([&](RequestEnd end) { ends.push_back(end); }));
      SendRequestQuietly(CodedGift{1}, [](const CodedItem&) {});
    }
    // One second past the timeout, so that the lost request ends too.
    Run(host::kRequestTimeout + 1);
    EXPECT_EQ(ends, std::vector{expected});
  }
}

TEST_F(NetworkTest, ADeedEndsWithWhateverEndsItsRequest) {
  const auto tryAll = [this](double seconds) {
    EXPECT_TRUE(Give(1));
    Run(seconds);
    // Going out a second time proves that the failure has released the deed; EndSession must then
    // release this one, too.
    EXPECT_TRUE(Give(1));
    host::EndSession();
    EXPECT_FALSE(IsUnderWay(CodedGift{1}));
  };
  server.Refuse<CodedGift>(12);
  tryAll(0.1);
  server.On<CodedGift>([](const CodedGift&) -> CodedItem { throw LocalServer::Refused{12}; });
  tryAll(0.1);
  EXPECT_EQ(answers, 0) << "a handler may refuse, too";
  server.Garble<CodedGift>();
  tryAll(0.1);
  server.Lose<CodedGift>();
  EXPECT_TRUE(Give(1));
  host::Step(600);   // in the background, where no answer can come in
  host::Step(-600);  // the device's clock is set back
  // Had the jump of 600 seconds counted, the deed would be free already; had the step back
  // counted, it would still be held after the timeout. Two seconds short it is held, and two more
  // end it.
  Run(host::kRequestTimeout - 2);
  EXPECT_FALSE(Give(1));
  Run(2);
  EXPECT_TRUE(Give(1));
}

// A connection may hear of an answer on a thread of its own, and pass it on from there.
TEST_F(NetworkTest, WhatComesOnAnotherThreadIsToldAndChangesNothing) {
  server.On<CodedGift>([](const CodedGift&) { return CodedItem{7, 1}; });
  // Numbers run on one by one, so this is the one that the gift in the next line gets, and the
  // reply and refusal below aim at a request that is really waiting.
  const std::int64_t number = host::NextNumber() + 1;
  Give(1);
  const std::function<void()> calls[] = {
      [=] { host::TakeReply(number, ""); },
      [=] { host::TakeRefusal(number, 12); },
      [] { host::TakePush("Protocol11101", ""); },
      [] { EventManager.PushEvent(EVENT_TYPE::e_event_reload_game); },
      [] { EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_reload_game); },
      host::InThisSession([this] { ++answers; }),
  };
  for (const auto& call : calls) {
    std::thread(call).join();
    host::ClaimThread();
    ExpectFailure("another thread");
  }
  EXPECT_EQ(answers, 0);
  Settle();
  EXPECT_EQ(answers, 1);
}

}  // namespace
