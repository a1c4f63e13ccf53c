/*
 * Shows the game's reward pop-up for rewards made up on the command line. ShowRewards passes each
 * piece of the line to AddReward, which checks it and sorts it into the heroes, resources or items
 * of one Award. The window opens only after the whole line has been read, so one bad reward means
 * no pop-up.
 */
#include "app/command.h"
#include "game/common/stringutils.h"
#include "game/heroes/data_hero.h"
#include "game/items/award.h"
#include "game/items/windows/window_203_custom_reward.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/host.h"

namespace {

// The server's name for a resource code; empty when the player has no such resource.
std::optional<int> GetServerKind(std::int64_t code) {
  // The conversion at hand goes from kind to code, so it is run backwards by trying each kind; the
  // first that fits wins.
  for (int kind = 0; kind <= TRBResourceType::TOKEN; ++kind) {
    if (ChangeServerResEnumToPropId(kind) == code) return kind;
  }
  return {};
}

// Adds a reward in the form "ID,COUNT" or "hero MODEL,STAR".
void AddReward(const std::string& text, Award& award) {
  // Has to throw: the lines after each check use id, count and kind without asking again.
  const auto refuse = [&](const std::string& why) { throw Refusal("\"" + text + "\" isn't a reward: " + why); };
  const bool isHero = text.starts_with("hero ");
  const std::vector<std::string> parts = split(isHero ? text.substr(5) : text, ",");
  const auto id = ReadWhole(parts[0]);
  if (!id || *id < 0 || parts.size() > 2) refuse(isHero ? "write \"hero MODEL,STAR\"" : "write ID,COUNT");
  const auto count = parts.size() > 1 ? ReadWhole(parts[1]) : std::optional<int>(isHero ? 0 : 1);
  // Without a second part the count is 1, or star 0 for a hero; both pass this check, so parts[1]
  // is read only if it exists.
  if (!count || *count < (isHero ? 0 : 1)) refuse("\"" + parts[1] + "\" isn't a " + (isHero ? "star" : "count"));
  if (isHero) {
    if (!GetHeroCfgById(*id)) refuse("there is no such hero");
    award.heroes.push_back(MakeRef(HeroRecord{.modelId = *id, .star = *count}));
  } else if (*id < 100) {
    const auto kind = GetServerKind(*id);
    if (!kind) refuse("there is no such resource");
    award.resources.push_back({*kind, *count});
  } else {
    if (!TD.getTable("ct_item").row(*id)) refuse("there is no such item");
    award.items.push_back({*id, *count});
  }
}

std::string ShowRewards(const CommandLine& line) {
  line.Word(1, "what? Give an item's ID and a count: 110120001,3");
  const auto award = MakeRef<Award>();
  for (std::size_t i = 1; i < line.words.size(); ++i) {
    const bool isHero = line.words[i] == "hero" && i + 1 < line.words.size();
    AddReward(isHero ? "hero " + line.words[++i] : line.words[i], *award);
  }
  OpenWindow(RewardPopupParam{.rewardData = award});
  host::Run(2);  // until it is revealed
  LetGameAnswer();
  return {};
}

const RegisterCommand kReward({
    .usage = "reward ID,COUNT|hero MODEL,STAR ...",
    .purpose = "show the reward pop-up; with resources, items and heroes",
    .run = ShowRewards,
    .any =
        [](Dice& dice) {
          std::string line = "reward";
          // Counts down to 0 inclusive, so a roll of 0 to 11 gives 1 to 12 rewards.
          for (int i = dice.Roll(12); i >= 0; --i) {
            line +=
                dice.Pick({" 110120001,3", " 11,50", " 1,1000", " \"hero 3006,3\"", " \"hero 4007,0\"", " 150130001"});
          }
          return line;
        },
    .isTool = true,
});

}  // namespace
