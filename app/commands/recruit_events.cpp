// The SS and SSS recruitment events.
#include "game/activity/recruit_events.h"

#include "app/command.h"
#include "app/commands/activities.h"
#include "game/activity/activity_requests.h"
#include "game/activity/data_activity_server.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/items/price.h"
#include "game/task/war_tasks.h"
#include "host/config_table.h"

namespace {

// A row that asks for points tells how many in the column `needed`.
std::string Print(const std::vector<ActivityRewardRow>& rewards, const char* name, const char* column,
                  const char* needed = nullptr) {
  constexpr const char* kStates[] = {"", "to claim", "not reached", "claimed"};
  std::string text = std::string("  ") + name + ":";
  for (const ActivityRewardRow& reward : rewards) {
    text += " " + reward.cfg->strValue(column) + " (" + (needed ? reward.cfg->strValue(needed) + " points, " : "") +
            kStates[static_cast<int>(reward.state)] + ")";
  }
  return text + "\n";
}

std::string PrintPoints(std::int64_t points) {
  return "  you have " + ToText(points) + " points; claimed daily and weekly tasks bring more\n";
}

std::string Print(const std::vector<EventGift>& gifts) {
  std::string text = "  gifts:";
  for (const EventGift& gift : gifts) {
    const std::string price = DescribeCost(SplitItemRewards(gift.cfg->strValue("price")));
    text +=
        " " + gift.cfg->strValue("id") + (gift.state == EventGiftState::SoldOut ? " (sold out)" : " (" + price + ")");
  }
  return text + "\n";
}

std::string Print(const Ref<SRecruitRecord>& recruit) {
  if (!recruit) return "  nothing is known of the draws\n";
  return "  " + CountThings(recruit->progress, "draw", "draws") + (recruit->isFree ? ", the next is free\n" : "\n");
}

std::string Describe(std::int64_t id, const ActivityRecord& activity) {
  if (activity.ssGift) {
    return Print(GetActivitySSRecruitData(id)) + Print(GetActivitySSLogin(id), "days", "days") +
           Print(GetActivitySSTask(id), "tasks", "id", "activation") + PrintPoints(activity.ssGift->task.value) +
           Print(GetActivitySSGift(id));
  }
  return Print(GetActivitySSSRecruitData(id)) + Print(GetActivitySSSTask(id), "tasks", "id", "para2") +
         PrintPoints(activity.sssGift->task.value) + Print(GetActivitySSSGift(id)) +
         "  \"shop 5\" sells the event's goods, some for points that SSS recruitment brings\n";
}

Ref<ActivityRecord> Load(std::int64_t id) {
  const auto activity = FetchActivity(id);
  if (!activity->ssGift && !activity->sssGift) throw Refusal("that isn't a recruitment event; try 4101 or 4201");
  return activity;
}

// The rewards for draws, of the present round.
std::string PrintProgress(std::int64_t id, bool isSS) {
  const auto recruit = isSS ? GetActivitySSRecruitData(id) : GetActivitySSSRecruitData(id);
  if (!recruit) return "";
  std::string needed;
  std::vector<ActivityRewardRow> steps;
  for (const auto& row : (isSS ? GetActivitySSProgress : GetActivitySSSProgress)(id, recruit->round)) {
    const bool isReached = recruit->progress >= row->intValue("times");
    steps.push_back({.cfg = row, .state = GetReachedState(isReached, Holds(recruit->claimed, row->intValue("id")))});
    needed += (needed.empty() ? "" : ", ") + row->strValue("times");
  }
  return Print(steps, ("progress, for " + needed + " draws").c_str(), "id");
}

Price GetGiftPrice(bool isSS, int gift) {
  const auto row = TD.getTable(isSS ? "ct_recharge_ss_gift" : "ct_activity_universal_gift").row(gift);
  return row ? Price().Add(SplitItemRewards(row->strValue("price"))) : Price();
}

Price GetDrawPrice(std::int64_t id, bool isSS, std::size_t draw) {
  const auto recruit = isSS ? GetActivitySSRecruitData(id) : GetActivitySSSRecruitData(id);
  const auto draws = isSS ? GetActivitySSRecruit(id) : GetActivitySSSRecruit(id);
  const bool isFree = draw == 0 && recruit && recruit->isFree;
  return isFree || draw >= draws.size() ? Price() : Price().Add(SplitItemRewards(draws[draw]->strValue("cost")));
}

// As on their page, the client records what was granted and what it has cost.
void Act(std::int64_t id, bool isSS, const std::string& what, int number) {
  const auto done = [id] { SetActivityShowRed(id); };
  if (what == "login" && isSS) {
    RequestActivitySSLoginReward({.activityId = id, .days = number}, [=](const ActivityAwardReply& reply) {
      if (reply.award) UpdateActivitySSLogin(id, number);
      done();
    });
  } else if (what == "task") {
    RequestActivitySSTaskReward({{.activityId = id, .id = number}}, [=](const ActivityAwardReply& reply) {
      if (reply.award) (isSS ? UpdateActivitySSTask : UpdateActivitySSSTask)(id, number);
      done();
    });
  } else if (what == "gift") {
    RequestActivitySSGiftReward({{.activityId = id, .id = number}}, [=](const ActivityAwardReply& reply) {
      if (reply.award) {
        Pay(GetGiftPrice(isSS, number));
        (isSS ? UpdateActivitySSGift : UpdateActivitySSSGift)(id, number, 1);
      }
      done();
    });
  } else if (what == "progress") {
    RequestActivitySSProgressReward({{.activityId = id, .id = number}}, [=](const auto&) { RequestActivityById(id); });
  } else if (what == "draw") {
    const int draw = number > 1 ? 1 : 0;
    RequestActivitySSRecruit(
        {.activityId = id, .recruitType = draw},
        [=, price = GetDrawPrice(id, isSS, draw)](const ActivityAwardReply& reply) {
          if (reply.award) {
            Pay(price);
            ShowReward(reply.award);
          }
          RequestActivityById(id);
        });
  } else {
    throw Refusal("\"" + what + "\" isn't something you can do there; see: help event");
  }
}

std::string Run(const CommandLine& line) {
  const std::int64_t id =
      line.Whole(1, "which event? 4101 or 4201, the recruitment events; \"activities\" lists all others");
  const bool isSS = static_cast<bool>(Load(id)->ssGift);
  const auto list = [=] { return Describe(id, *Load(id)) + PrintProgress(id, isSS); };
  if (line.words.size() < 3) return list();
  const std::string& what = line.words[2];
  const bool isDraw = what == "draw";
  const int number = line.Whole(3, isDraw ? "draw 1, or 10?" : "which one? See: event " + ToText(id));
  if (isDraw && number != 1 && number != 10) throw Refusal("draw 1, or 10?");
  return DoAndList([&] { Act(id, isSS, what, number); }, list,
                   isDraw           ? "you don't have enough tickets"
                   : what == "gift" ? "it is sold out, or too expensive"
                                    : "there is nothing to claim");
}

const RegisterCommand kRecruitEvent({
    .usage = "event ID [login DAYS | task ROW | gift ROW | progress ROW | draw 1 | draw 10]",
    .purpose = "the recruitment events 4101 (SS) and 4201 (SSS)",
    .run = Run,
    .any =
        [](Dice& dice) {
          const std::string event = std::string("event ") + dice.Pick({"4101", "4201"});
          if (dice.OneIn(3)) return event;
          if (dice.OneIn(5)) return event + dice.Pick({" draw 1", " draw 10"});
          return event + " " + dice.Pick({"login", "task", "gift", "progress"}) + " " +
                 std::to_string(1 + dice.Roll(4));
        },
});

}  // namespace
