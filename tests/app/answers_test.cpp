// The sample server answers every request of the layer.
#include "host/net/messages.h"
#include "tests/app/sample_game.h"

namespace {

struct AnswersTest : SampleGameTest {};

TEST_F(AnswersTest, EveryRequestHasOne) {
  const auto messages = host::GetRequestMessages();
  std::vector<std::string> unanswered = host::GetUnansweredRequests();
  std::erase_if(unanswered, [&](const std::string& request) {
    return messages.at(request).starts_with("Protocol999");  // of the tests themselves
  });
  EXPECT_EQ(unanswered, std::vector<std::string>());
}

}  // namespace
