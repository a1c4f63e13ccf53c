// A player who has gathered for years: 5,000 kinds of items, 8,000 pieces of equipment, 300 heroes and 500 mails. Twice
// as much may cost twice as much.
#include <stdexcept>
#include <string>
#include <vector>

#include "app/client.h"
#include "bench/frames.h"
#include "bench/limit.h"
#include "game/common/enums.h"
#include "game/equip/data_equip.h"
#include "game/heroes/data_hero.h"
#include "game/items/item_messages.h"
#include "game/mail/mail_messages.h"
#include "game/startup/bootstrap.h"
#include "game/startup/gameinit.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/event.h"
#include "host/files.h"
#include "host/host.h"
#include "host/ui/window.h"

namespace {

// Gives the sample player a large bag, many heroes and many mails, then measures the login and
// three uses of the bag window. StartRich starts the game, defines the items and sets the replies
// to the bag, hero and mail requests, so it has to come before host::Login. The login benchmark
// runs its frames through the measurement, while the window benchmarks log in with PlayRich,
// outside it. Each measured round ends with Leave.
constexpr std::int64_t kFirstItem = 900'000'000;
constexpr int kBag = 300;  // the window

// Adds them to the sample world's items, which other code looks for.
void DefineItems(int count) {
  for (const auto& path : host::FindDataFiles("ct_item", ".csv")) {
    // Only a file with exactly this stem is read, whatever else the search finds.
    if (path.stem() == "ct_item") TD.Define("ct_item", host::ReadFile(path));
  }
  std::string csv = "ID,item_label,item_rank,item_quality,item_icon,item_effect,item_type,button_status";
  for (int i = 0; i < count; ++i) {
    // 7919 is a prime that divides neither 5,000 nor 10,000, so the ranks all differ and don't
    // follow the IDs: the first three of 5,000 items get 0, 2919 and 838.
    csv += "\n" + std::to_string(kFirstItem + i) + "," + std::to_string(1 + i % 4) + "," +
           std::to_string(i * 7919 % count) + "," + std::to_string(1 + i % 6) + ",item/gold_1.png,1,resource,1";
  }
  TD.Define("ct_item", csv);
}

void StartRich(int scale) {
  if (const std::string problem = StartSampleGame(); !problem.empty()) throw std::runtime_error(problem);
  DefineItems(5000 * scale);
  BuildConfigIndices();  // the game has already read the old tables
  BackpackReply bag;
  for (int i = 0; i < 5000 * scale; ++i) {
    bag.items.push_back(MakeRef(ItemRecord{.itemId = kFirstItem + i, .count = 1 + i % 90, .status = i % 2}));
  }
  // IDs start at 1, so the piece with ID n lies at index n - 1; the loop over the slots below
  // relies on that.
  for (int i = 1; i <= 8000 * scale; ++i) {
    bag.heroEquips.push_back(MakeRef(HeroEquipRecord{
        .id = i,
        .cfgId = 1001 + i % 6,
        .lvl = 1 + i % 50,
        .hpGear = 1 + i % 29,
        .atkGear = 1 + i % 23,
        .addition = {1 + i % 9, 2, 3}}));
  }
  HeroesReply heroes{.capacity = 1000};
  // The heroes take the rows in turn, so the table needs at least one: with none, i %
  // models.size() would divide by zero.
  const auto& models = TD.getTable("ct_hero").m_rows;
  for (int i = 0; i < 300 * scale; ++i) {
    const auto hero = MakeRef(HeroRecord{
        .heroId = 70'000 + i,
        .modelId = models[i % models.size()]->intValue("id"),
        .level = 1 + i % 60,
        .star = i % 15,
        .stage = i % 10});
    for (int slot = 1; slot <= 6; ++slot) {
      // Both ends of the link are set: the piece names its hero, and the hero's slot names the
      // piece. For i = 1, slot 2 holds ID 8, at index 7. At scale 1 the heroes wear 1,800 of the
      // 8,000 pieces, and 6,200 belong to nobody.
      bag.heroEquips[i * 6 + slot - 1]->heroId = hero->heroId;
      hero->equips[slot] = i * 6 + slot;
    }
    heroes.heroes.push_back(hero);
  }
  MailLoadReply mails{.mailList = {{.mailType = MailType::system}}};
  // The awards name items from the first 500 * scale after kFirstItem, all of which DefineItems
  // has defined. Each mail is older than the one before.
  for (int i = 1; i <= 500 * scale; ++i) {
    mails.mailList[0].mails.push_back(MakeRef(MailRecord{
        .mailId = i,
        .templateId = 2,
        .awardStatus = MailAwardStatus::waiting,
        .award = {.items = {{kFirstItem + i, 3}}},
        .param = {"40"},
        .createTime = host::clocks.serverTime - i}));
  }
  // The handlers capture copies, because these local replies are gone by the time a request comes.
  Frames::Answer<BackpackRequest>([bag](const BackpackRequest&) { return bag; });
  Frames::Answer<HeroesRequest>([heroes](const HeroesRequest&) { return heroes; });
  Frames::Answer<MailLoadRequest>([mails](const MailLoadRequest&) { return mails; });
}

void PlayRich(const benchmark::State& state) {
  StartRich(static_cast<int>(state.range(0)));
  host::Login();
  host::Run(1);
}

void Leave() {
  host::Reset();
  bootstrap::Exit();
}

void LogRichPlayerIn(benchmark::State& state) {
  Limit(state, 8ms * state.range(0));
  Frames::Measure(state, [&](Frames& frames) {
    StartRich(static_cast<int>(state.range(0)));
    host::Login();
    frames.Run(1);
    // SkipWithError marks the benchmark as failed but doesn't return, so Leave still ends the
    // game.
    if (!host::IsInGame()) state.SkipWithError("the login doesn't end");
    Leave();
  });
}

void OpenRichBag(benchmark::State& state) {
  Limit(state, 500us * state.range(0));
  Frames::Measure(state, [&](Frames& frames) {
    PlayRich(state);
    for (int i = 0; i < 10; ++i) {
      // Only the opening is timed; closing stays outside, and lets each of the ten rounds open the
      // window again.
      frames.Time([] { WindowManager.OpenWindow(kBag); });
      WindowManager.CloseWindow(kBag);
    }
    Leave();
  });
}

void UpdateRichBag(benchmark::State& state) {
  Limit(state, 800us * state.range(0));
  Frames::Measure(state, [&](Frames& frames) {
    PlayRich(state);
    WindowManager.OpenWindow(kBag);
    for (int i = 0; i < 10; ++i) {
      // The bag's contents stay the same: the event alone sets its listeners to work, with the
      // window open.
      frames.Time([] { EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_type_items_updated); });
    }
    Leave();
  });
}

void ShowRichEquips(benchmark::State& state) {
  Limit(state, 1500us * state.range(0));
  Frames::Measure(state, [&](Frames& frames) {
    PlayRich(state);
    WindowManager.OpenWindow(kBag);
    for (int i = 0; i < 10; ++i) {
      frames.Time([&] {
        if (const std::string problem = host::TapButton("tab", "4"); !problem.empty())
          state.SkipWithError(problem.c_str());
      });
      // Back to the first tab, untimed, so that the next tap on tab 4 switches again.
      host::TapButton("tab", "1");
    }
    Leave();
  });
}

BENCHMARK(LogRichPlayerIn)->Apply(Frames::Configure)->ArgName("scale")->Arg(1)->Arg(2);
BENCHMARK(OpenRichBag)->Apply(Frames::Configure)->ArgName("scale")->Arg(1)->Arg(2);
BENCHMARK(UpdateRichBag)->Apply(Frames::Configure)->ArgName("scale")->Arg(1)->Arg(2);
BENCHMARK(ShowRichEquips)->Apply(Frames::Configure)->ArgName("scale")->Arg(1)->Arg(2);

}  // namespace
