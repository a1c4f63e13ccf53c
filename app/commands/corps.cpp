/*
 * Registers the "alliance" command, which shows the player's own alliance or lists those to join,
 * and turns words such as join, help or gift into requests to the game. Where fresh figures are
 * needed, the request goes out first, LetGameAnswer waits, and then gCorpsData or a counting
 * function is read, so that order must stay. Commands for a player without an alliance are handled
 * before RequireAlliance, the others after it. What can't be done is thrown as a Refusal with the
 * text for the player.
 */
#include "app/world/corps.h"

#include <algorithm>
#include <memory>

#include "app/command.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/corps/windows/window_1300_corpsLeader_rank.h"
#include "host/enums.h"
#include "host/scene.h"
#include "host/ui/window.h"

namespace {

// One line for an alliance, used both for the list and for the player's own. The ID stands in
// front because "alliance join" takes it: "7 Wolves, 12 of 50 members, led by Ann, on
// application".
std::string Describe(const AllianceRecord& alliance) {
  return ToText(alliance.id) + " " + alliance.name + ", " + ToText(alliance.curNum) + " of " + ToText(alliance.maxNum) +
         " members, led by " + alliance.ownerName + (alliance.examine ? ", on application" : "");
}

// RunAlliance calls this only for a player without an alliance. The heading depends on the same
// building check that "alliance join" makes, so the list doesn't invite to a join that would be
// refused.
std::string ListAlliances() {
  const auto [isHighEnough, level] = CorpsBuildingIsCanRebuild();
  const std::string way =
      isHighEnough ? "Join one with \"alliance join ID\"" : tr("loc_guild_create_tip_level_not_enough", {level});
  // Shared, because a late answer arrives after this has returned.
  const auto text = std::make_shared<std::string>("You have no alliance. " + way + ":\n");
  // The callback holds its own share of the string, so appending is valid even when ListAlliances
  // is long done.
  RequestCorpsList([text](const auto& list) {
    for (const auto& alliance : list) *text += "  " + Describe(*alliance) + "\n";
  });
  LetGameAnswer();
  // Returns a copy. Without an answer in time it is just the heading, and lines that arrive later
  // change only the shared string.
  return *text;
}

// Sends its four requests together and waits once for all of them. It needs an alliance, since it
// uses corpsId and dereferences corpsInfo; RunAlliance checks IsHasCorps() first.
std::string PrintAlliance() {
  RequestCorpsInfo(gCorpsData.corpsId);
  RequestCorpsMemberList(gCorpsData.corpsId);
  RequestCorpsHelp();
  RequestCorpsTech();
  LetGameAnswer();
  std::string text = Describe(*gCorpsData.corpsInfo) + "\n";
  for (const auto& member : gCorpsData.memberList) {
    // A title is an index into CORPS_JOB_NAME, so the last valid one is a step below its size.
    // Anything outside the range gets an empty name instead of reading past the array.
    const bool hasTitle = member->title >= 0 && member->title < std::ssize(CORPS_JOB_NAME);
    const std::string_view title = hasTitle ? CORPS_JOB_NAME[member->title] : "";
    text += "  " + member->memberName + ", " + tr(std::string(title)) + ", level " + ToText(member->level) + "\n";
  }
  text += "asking for help: " + ToText(GetCorpsHelpExceptSelfNum()) + ", techs: " + ToText(gCorpsData.techList.size()) +
          ", gifts to claim: " + ToText(GetCanReceiveCorpsGiftNum()) +
          ", new notices: " + ToText(GetUnReadCorpsNoticeNum()) + "\n";
  return text;
}

// Only the server knows the ranking of a recruitment season; this is what it might send.
std::string ShowLeaders() {
  // The window opens inside the callback, because the list exists only there; the command itself
  // prints nothing.
  RequestCorpsList([](const auto& list) {
    LeaderRankParam param;
    // The season began two days ago and lasts a week, so five days are left. The start is in
    // milliseconds, while the duration isn't multiplied by kMs.
    param.rankTiming = {.startTime = ServerMilliseconds() - 2 * kDay * kMs, .duration = kWeek};
    // A copy, as the list is const and the player's own alliance may have to be added. It goes to
    // the end and so gets the lowest rank.
    auto alliances = list;
    if (IsHasCorps()) alliances.push_back(gCorpsData.corpsInfo);
    for (const auto& alliance : alliances) {
      // The size before the insertion gives the rank, so the first is 1. Scores fall by whole
      // division: 12000, 6000, 4000, 3000. Tokens are 30, 20 and 10 for the first three ranks, and
      // from rank 4 on there is none.
      const int rank = static_cast<int>(param.rankList.size()) + 1;
      param.rankList.push_back(
          {.rank = rank,
           .score = 12'000 / rank,
           .token = rank <= 3 ? std::optional<std::int64_t>(40 - rank * 10) : std::nullopt,
           .alliance = *GetSimpleAlliance(*alliance)});
    }
    OpenWindow(param);
  });
  LetGameAnswer();
  return "";
}

bool IsInAllianceWar() {
  using namespace SCENE_TYPE;
  const auto scene = SceneManager.GetCurScene();
  // Without a current scene the player counts as being in the main city, so not at war.
  const int type = scene ? scene->GetSceneType() : SCENE_MAIN_CITY;
  return type == SCENE_CORPS_BATTLE || type == SCENE_CORPS_BATTLE4 || type == SCENE_CORPS_CARD;
}

// The bare command, leaders and join work without an alliance and so return before
// RequireAlliance; a new action that needs one belongs below that call.
std::string RunAlliance(const CommandLine& line) {
  const std::string what = line.words.size() < 2 ? "" : line.words[1];
  if (what.empty()) return IsHasCorps() ? PrintAlliance() : ListAlliances();
  if (what == "leaders") return ShowLeaders();
  if (what == "join") {
    // A missing ID becomes 0 and goes the same way as a given one.
    const int id = line.words.size() < 3 ? 0 : line.Whole(2, "which alliance?");
    if (IsHasCorps()) throw Refusal("you already have an alliance");
    if (const auto [isHighEnough, level] = CorpsBuildingIsCanRebuild(); !isHighEnough) {
      throw Refusal(tr("loc_guild_create_tip_level_not_enough", {level}));
    }
    RequestCorpsList([id](const auto& list) {  // some take anybody, others want an application
      const auto alliance = std::ranges::find(list, id, [](const auto& one) { return one->id; });
      // An ID that isn't in the list still goes to RequestJoinCorps, so the game decides about it.
      if (alliance != list.end() && (*alliance)->examine) return RequestApplyCorps(id);
      RequestJoinCorps(id);
    });
    LetGameAnswer();
    // Success is read from the state after the wait, not from an answer to the request.
    if (!IsHasCorps()) throw Refusal("there is no alliance with that number that takes you; see: alliance");
    return "";
  }
  RequireAlliance();
  if (what == "help") {
    RequestCorpsHelp();
    LetGameAnswer();
    if (GetCorpsHelpExceptSelfNum() == 0) throw Refusal("nobody is asking for help");
    RequestCorpsHelpAll();
  } else if (what == "gift") {
    RequestCorpsGiftData();
    LetGameAnswer();
    if (GetCanReceiveCorpsGiftNum() <= 0) throw Refusal("there is no gift to claim");
    // Claims only the first gift, so three gifts take three commands. front() needs a list with
    // something in it; a count of zero has been refused above.
    RequestReceiveCorpsGift(gCorpsData.canReceiveGiftIdList.front());
  } else if (what == "expel") {
    if (gCorpsData.selfTitle == CORPS_JOB_TYPE::leader) throw Refusal("you lead it");
    if (IsInAllianceWar()) throw Refusal("your alliance is fighting here; first go home");
    ExpelFromSampleAlliance();
  } else {
    throw Refusal("join, leaders, help, gift or expel? Donations, techs and rallies: tap Alliance");
  }
  // The shared wait for help, gift and expel.
  LetGameAnswer();
  return "";
}

const RegisterCommand kAlliance({
    .usage = "alliance [join ID | leaders | help | gift | expel]",
    .purpose = "your alliance, or those you can join, with their IDs in front; leaders ranks the best, help helps all\n"
               "members who ask for it, gift claims one, and expel has the leader throw you out",
    .run = RunAlliance,
    .any =
        [](Dice& dice) {
          if (!IsHasCorps()) return "alliance join";
          // The count is tested before the die is rolled. With a gift waiting, a third of the
          // picks claim it and a sixth of the rest, one in nine, are expel; without one, expel
          // comes up one time in six.
          if (GetCanReceiveCorpsGiftNum() > 0 && dice.OneIn(3)) return "alliance gift";
          if (dice.OneIn(6)) return "alliance expel";
          return dice.Pick({"alliance", "alliance help", "alliance leaders"});
        },
});

}  // namespace
