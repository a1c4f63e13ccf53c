// What the pages of some events order beside claiming and choosing.
#include "app/command.h"
#include "app/commands/activities.h"
#include "game/activity/activity_requests.h"
#include "game/activity/config/config_activity_model.h"
#include "game/activity/data_activity_server.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/corps_card/data_corps_card.h"
#include "host/config_table.h"
#include "host/enums.h"

namespace {

constexpr int kWishingPool = 52, kFronts = 53;  // kinds that the layer never asks for

struct Order {
  int activityType;
  std::string_view name;
  void (*send)(std::int64_t actId, int number);
};
constexpr Order kOrders[] = {
    {ActivityType::rockoverBattle, "signup", [](std::int64_t, int) { RequestCorpsCardSignUp(1); }},
    {ActivityType::corpsBattle4, "signup", [](std::int64_t, int) { RequestCorpsBattle4Applying(); }},
    {ActivityType::corpsBattle4, "reward", [](std::int64_t, int) { RequestCorpsBat4ResultReward(); }},
    {kWishingPool, "wish",
     [](std::int64_t actId, int number) { RequestActivityWishReward({.actId = actId, .count = number}); }},
    {ActivityType::sevenHapply, "buy",
     [](std::int64_t actId, int number) { RequestSevenTaskBuy({{.activityId = actId, .id = number}}); }},
    {ActivityType::dailyLoop, "round",
     [](std::int64_t actId, int number) { RequestLoopRoundReward({{.activityId = actId, .id = number}}); }},
    {kFronts, "book", [](std::int64_t actId, int) { RequestSLGCorpsStartReservation({.activityId = actId}); }},
};

std::string Run(const CommandLine& line) {
  const int actId = line.Whole(1, "in which event? \"activities\" names them");
  const std::string& name = line.Word(2, "what?");
  const int number = line.words.size() > 3 ? line.Whole(3, "which one, or how many?") : 1;
  FetchActivity(actId);
  const auto kind = GetActivityCfgById(actId)->intValue("module_id");
  for (const Order& order : kOrders) {
    if (order.activityType != kind || order.name != name) continue;
    const auto list = [actId] {
      const Ref<ActivityRecord> activity = GetActivityByActId(actId);
      return activity ? MessageCodec::Dump(*activity) + "\n" : std::string("It is over.\n");
    };
    const auto act = [&] {
      order.send(actId, number);
      LetGameAnswer();
      RequestActivityById(actId);
    };
    return DoAndList(act, list, "the server grants nothing");
  }
  throw Refusal("\"" + name + "\" is nothing to do there");
}

const RegisterCommand kEvent({
    .usage = "order EVENT signup|reward|wish N|buy TASK|round|book",
    .purpose =
        "orders of events: sign the alliance up for the wars 3801 and 1401, and the reward for the second; wish\n"
        "in the pool 5201; buy a task of 3901; end the round of 1701; take part in the fronts of 5301",
    .run = Run,
    .any =
        [](Dice& dice) {
          return std::string("order ") + dice.Pick({"3801 signup", "1401 signup", "1401 reward", "5201 wish 2",
                                                    "3901 buy 2", "1701 round", "5301 book"});
        },
});

}  // namespace
