// The codec compared with protoc's classes for the same messages: it should take less time.
#include <benchmark/benchmark.h>

#include <cstdlib>

#include "bench/limit.h"
#include "host/net/codec.h"
#include "host/net/describe_record.h"
#include "messages.pb.h"

struct BenchReward {
  std::int64_t rewardId = 0, rewardCount = 0;
};
struct BenchSender {
  std::int64_t playerId = 0;
  std::string name;
  int level = 0;
};
// MakeMails fills this by position, so a change in the order of the members must be made there
// too.
struct BenchMail {
  std::int64_t mailId = 0;
  int mailType = 0;
  std::string title, content;
  BenchSender sender;
  std::int64_t sendTime = 0, expireTime = 0;
  bool isRead = false, isClaimed = false;
  std::vector<BenchReward> rewards;
  int templateId = 0;
  std::vector<std::string> params;
};
struct BenchMailList {
  std::vector<BenchMail> mails;
};
struct BenchOptMail {
  int mailType = 0, optType = 0;
  std::optional<std::int64_t> mailId;
};
// The classes of protoc read what these records encode, so both must describe the same messages.
// MakeMails checks this only in part.
DESCRIBE_RECORD(BenchReward, (), (rewardId, rewardCount))
DESCRIBE_RECORD(BenchSender, (), (playerId, name, level))
DESCRIBE_RECORD(BenchMail, (),
                (mailId, mailType, title, content, sender, sendTime, expireTime, isRead, isClaimed, rewards, templateId,
                 params))
DESCRIBE_RECORD(BenchMailList, (), (mails))
DESCRIBE_RECORD(BenchOptMail, (), (mailType, optType, mailId))

namespace {

std::string MakeMails() {
  BenchMailList list;
  for (int i = 0; i < 200; ++i) {
    // The values vary with i, so that flags and types are mixed. Every fourth mail is claimed, and
    // these are read as well: mail 4 is both, mail 2 only read.
    BenchMail mail{
        1'000'000 + i,
        1 + i % 3,
        "Title of mail " + std::to_string(i),
        "The commander thanks you for your help in the battle and sends a few things.",
        {5000 + i, "Player " + std::to_string(i), i % 30},
        1'767'225'600'000 + i,
        1'767'830'400'000 + i,
        i % 2 == 0,
        i % 4 == 0,
        {{1001, 5}, {150130001, 2}, {11, 100}},
        i % 50,
        {"12", "Alex"}};
    list.mails.push_back(mail);
  }
  std::string bytes = MessageCodec::Encode(list);
  // Both sides read the same message.
  bench::MailList same;
  // Aborts unless protoc's class finds all 200 mails and, in mail 7, the second reward with its
  // count of 2. Otherwise the two decoders would be timed on different work.
  if (!same.ParseFromString(bytes) || same.mails_size() != 200 || same.mails(7).rewards(1).rewardcount() != 2)
    std::abort();
  return bytes;
}

void DecodeMails(benchmark::State& state) {
  Limit(state, 100us);
  // Encoded once, before the loop, so only decoding is timed.
  const std::string bytes = MakeMails();
  for (auto _ : state) benchmark::DoNotOptimize(MessageCodec::Decode<BenchMailList>(bytes));
}

void DecodeMailsProtoc(benchmark::State& state) {
  Limit(state, 200us);
  const std::string bytes = MakeMails();
  for (auto _ : state) {
    // A new list in each pass, since Decode also makes a new one: both sides pay for their memory.
    bench::MailList list;
    // The result needs no check here, because MakeMails has already parsed the same bytes.
    list.ParseFromString(bytes);
    benchmark::DoNotOptimize(list);
  }
}

void EncodeRequest(benchmark::State& state) {
  Limit(state, 40ns);
  // The request is built inside the loop, as in the benchmark for protoc, and has the same three
  // values, with the optional mailId set. So both times cover filling in and encoding.
  for (auto _ : state) benchmark::DoNotOptimize(MessageCodec::Encode(BenchOptMail{1, 4, 1'000'007}));
}

void EncodeRequestProtoc(benchmark::State& state) {
  Limit(state, 60ns);
  for (auto _ : state) {
    bench::OptMail request;
    request.set_mailtype(1);
    request.set_opttype(4);
    request.set_mailid(1'000'007);
    benchmark::DoNotOptimize(request.SerializeAsString());
  }
}

BENCHMARK(DecodeMails);
BENCHMARK(DecodeMailsProtoc);
BENCHMARK(EncodeRequest);
BENCHMARK(EncodeRequestProtoc);

}  // namespace
