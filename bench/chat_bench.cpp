// Chat: the history of a login, and one more message while the channel is on the screen.
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <string>

#include "bench/limit.h"
#include "game/chat/data_chat.h"
#include "game/common/enums.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

// The messages come from fifty senders in turn, 1000 to 1049: message 123 is from 1023. The id
// also stands in the text, so no two texts are the same.
Ref<ChatMessageRecord> Write(std::int64_t id) {
  const auto message = MakeRef<ChatMessageRecord>();
  message->baseChat = {.id = id, .senderId = 1000 + id % 50, .sendTime = host::clocks.serverTime};
  message->content = "text";
  message->text = ChatTextRecord{.content = "Who wants to join me against the rebels in the north? We start in " +
                                            std::to_string(id) + " minutes."};
  return message;
}

void StoreAHistory(benchmark::State& state) {
  Limit(state, 700us);
  constexpr int kMessages = 500;
  TD.Reset(false);
  for (auto _ : state) {
    // Emptying the store and writing the messages isn't timed. Each pass has to start empty, or
    // the history would grow by 500 messages a pass.
    state.PauseTiming();
    ClearChatData();
    std::vector<Ref<ChatMessageRecord>> messages;
    for (int id = 0; id < kMessages; ++id) messages.push_back(Write(id));
    state.ResumeTiming();
    for (const auto& message : messages) {
      DropChatMsg(ChatType::world, message->baseChat.id, 0);
      AddOneChatMsg(ChatType::world, message, false, 0, true);
    }
  }
}

void ShowOneMore(benchmark::State& state) {
  Limit(state, 6us);
  ClearChatData();
  std::int64_t id = 0;
  // The loop leaves id at 200 and the next one raises it before use, so the first timed message is
  // 201 and no id comes twice.
  for (; id < 200; ++id) AddOneChatMsg(ChatType::world, Write(id), false, 0, true);
  for (auto _ : state) {
    AddOneChatMsg(ChatType::world, Write(++id), true, 0, true);
    // The list is requested after each message, as part of the measured work, and must not fall
    // below the 200 stored before.
    if (GetChatMsgListByType(CHAT_TYPE::world, true).size() < 200) std::abort();
  }
}

BENCHMARK(StoreAHistory)->Unit(benchmark::kMicrosecond);
BENCHMARK(ShowOneMore)->Unit(benchmark::kMicrosecond);

}  // namespace
