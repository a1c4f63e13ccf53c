// What some events' pages can order, besides claiming and choosing.
#include "app/command.h"
#include "app/commands/activities.h"
#include "game/activity/activity_requests.h"
#include "game/activity/config/config_activity_model.h"
#include "game/activity/data_activity_server.h"
#include "game/common/enums.h"
#include "game/corps/data_corps.h"
#include "host/config_table.h"

namespace {

constexpr int kWishingPool = 52, kFronts = 53;  // kinds that the layer never asks for

// An order is found by kind and name together, so two kinds of events could use the same name for
// different requests.
struct Order {
  int activityType;
  std::string_view name;
  void (*send)(std::int64_t actId, int number);
  const char* hindrance;  // why it may have no effect
};
// What the number means depends on the order: how many wishes for wish, which one for buy and
// round, and nothing for book, which ignores it.
constexpr Order kOrders[] = {
    {kWishingPool, "wish",
     [](std::int64_t actId, int number) { RequestActivityWishReward({.actId = actId, .count = number}); },
     "each wish costs 10 diamonds, and 10 are the most at once"},
    {ActivityType::sevenHapply, "buy",
     [](std::int64_t actId, int number) { RequestSevenTaskBuy({{.activityId = actId, .id = number}}); },
     "only tasks that are open and not yet done are sold, for 20 diamonds each"},
    {ActivityType::dailyLoop, "round",
     [](std::int64_t actId, int number) { RequestLoopRoundReward({{.activityId = actId, .id = number}}); },
     "all tasks of the round have to be claimed first"},
    {kFronts, "book",
     [](std::int64_t actId, int) {
       RequireAlliance();
       RequestSLGCorpsStartReservation({.activityId = actId});
     },
     "you already take part, or it has begun"},
};

std::string Run(const CommandLine& line) {
  const int actId = line.Whole(1, "which event? \"activities\" lists them");
  const std::string& name = line.Word(2, "what? See: help order");
  // The number may be left out and is then 1, so "order 5201 wish" makes one wish.
  const int number = line.words.size() > 3 ? line.Whole(3, "which one, or how many?") : 1;
  // The event is fetched first, because the next line reads its config without a check.
  FetchActivity(actId);
  const auto kind = GetActivityCfgById(actId)->intValue("module_id");
  for (const Order& order : kOrders) {
    if (order.activityType != kind || order.name != name) continue;
    // The order can be what ends the event, so it is looked up again before its page is described.
    const auto list = [actId] {
      return GetActivityByActId(actId) ? DescribePage(actId) : std::string("It is over.\n");
    };
    // The order has to be answered before the event and the possessions are fetched again;
    // otherwise the page could show how things were before it.
    const auto act = [&] {
      order.send(actId, number);
      LetGameAnswer();
      RequestActivityById(actId);
      FetchPossessions();
    };
    return DoAndList(act, list, order.hindrance);
  }
  // Also reached by a known name at the wrong kind of event, such as wish at 1701.
  throw Refusal("\"" + name + "\" isn't something you can do there; see: help order");
}

const RegisterCommand kEvent({
    .usage = "order EVENT wish N|buy TASK|round|book",
    .purpose = "orders of events; make N wishes in the pool 5201, 10 at most, buy a task of 3901, end the round of\n"
               "1701, take part in the war 5301",
    .run = Run,
    .any =
        [](Dice& dice) {
          return std::string("order ") + dice.Pick({"5201 wish 2", "3901 buy 2", "1701 round", "5301 book"});
        },
});

}  // namespace
