// How the server names the fields of its messages, and the order of the words that travel as numbers.
//
// The program's command "fields" lists all fields with their numbers. Those from 20000 on are made up here: a real
// server neither reads nor sends them. Answers and records within messages go by their names in the code, inherited
// fields by the heir's. Where two answers share a record here, but not their numbers on your server, one gets an heir,
// which its request names as `Reply` and the sample server returns: struct MazeRankReply : RankReply {}, described
// beside RankReply.
#include <algorithm>

#include "host/data/models.h"
#include "host/net/codec.h"

namespace host {

namespace {

// The numbers that are known of a server's.
constexpr struct {
  std::string_view message, field;
  std::uint32_t number;
} kFieldNumbers[] = {{"Protocol1516", "pveType", 1}, {"Protocol1516", "passId", 2}, {"Protocol1516", "rallyId", 3}};

constexpr std::string_view kMarchActions = "attack reinforce rally join encamp gather";
constexpr std::string_view kMarchStates = "idling marching battling garrisoning backing treating assembling";
constexpr std::string_view kMarchResults = "- loser retreat";
constexpr std::string_view kVotes = "accept reject";
constexpr std::string_view kTournamentStages =
    "INVALID GROUPING MASS_ELECTION GROUP_QUARTER_FINAL GROUP_SEMI_FINAL GROUP_LAST_FINAL QUARTER_FINAL SEMI_FINAL "
    "LAST_FINAL FINISHED";
constexpr std::string_view kReachedStages =
    "- GROUPING MASS_ELECTION GROUP_QUARTER_FINAL GROUP_SEMI_FINAL GROUP_LAST_FINAL QUARTER_FINAL SEMI_FINAL "
    "LAST_FINAL FINISHED";

// From 0 on; "-" is the empty text.
constexpr struct {
  std::string_view message, field, words;
} kFieldWords[] = {
    {"SLGMarchData", "action", kMarchActions},
    {"Protocol6004", "action", kMarchActions},
    {"SLGMarchData", "state", kMarchStates},
    {"SLGTroopData", "state", kMarchStates},
    {"SLGMarchData", "display", "- none"},
    {"SLGMarchData", "result", kMarchResults},
    {"SLGBattleResult", "result", kMarchResults},
    {"SLGMapDesc", "type", "union kvk capital"},
    {"CorpsBattleOccupier", "type", "alliance npc"},
    {"ScrumWarReportReply", "type", "scrum_war_view scrum_war_report scrum_war_log"},
    {"PrivateChatRecord", "type", "CHAT_FRIEND CHAT_SCRUM_GROUP CHAT_KVK"},
    {"TransferZoneRecord", "type", "direct audit reject"},
    {"TransferApplicationRecord", "vote", kVotes},
    {"Protocol1168", "vote", kVotes},
    {"Protocol1169", "vote", kVotes},
    {"TransferIntoReply", "defaultVote", kVotes},
    {"AllianceHelpRecord", "helpType", "ALLIANCE_HELP_BUILDING ALLIANCE_HELP_TECHNOLOGY"},
    {"HeroArenaGroup", "groupType", "- server"},
    {"TopArenaRecord", "stage", kTournamentStages},
    {"TopPvpCheerRecord", "stage", kTournamentStages},
    {"TopArenaRecord", "selfHighStage", kReachedStages},
    {"ScrumWarActivityRecord", "state", "APPLYING MATCHING FIGHTING FINISHED"},
    {"ResourceWarRecord", "state", "NOT_OPEN FIGHTING FINISHED"},
    {"InvasionRecord", "state", "NOT_OPEN TIMED INVADING"},
    {"FrontScrambleRecord", "state", "idle match fight settle"},
    {"MazeState", "state", "- FINISHED"},
    {"SLGKvkRecord", "stage", "- FIGHTING"},
};

}  // namespace

std::vector<std::string> FieldWords(std::string_view message, std::string_view field) {
  std::vector<std::string> words;
  for (const auto& row : kFieldWords) {
    if (row.message != message || row.field != field) continue;
    for (std::size_t start = 0; start < row.words.size();) {
      const std::size_t end = std::min(row.words.find(' ', start), row.words.size());
      const std::string_view word = row.words.substr(start, end - start);
      words.emplace_back(word == "-" ? "" : word);
      start = end + 1;
    }
  }
  return words;
}

std::vector<std::pair<std::string_view, std::string_view>> KnownFields() {
  std::vector<std::pair<std::string_view, std::string_view>> fields;
  for (const auto& row : kFieldNumbers) fields.emplace_back(row.message, row.field);
  for (const auto& row : kFieldWords) fields.emplace_back(row.message, row.field);
  return fields;
}

std::uint32_t FieldNumber(std::string_view message, std::string_view field) {
  for (const auto& known : kFieldNumbers) {
    if (known.message == message && known.field == field) return known.number;
  }
  // 19000 to 19999 are reserved by the wire format, and 2^29 - 1 is the last number.
  constexpr std::uint32_t kFirst = 20'000, kLast = (1u << 29) - 1;
  std::uint64_t hash = 14695981039346656037ull;
  for (const char c : field) hash = (hash ^ static_cast<unsigned char>(c)) * 1099511628211ull;
  return static_cast<std::uint32_t>(kFirst + (hash ^ hash >> 32) % (kLast - kFirst + 1));
}

}  // namespace host

void LoadSchemas() {}
