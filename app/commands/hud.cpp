// What the campaign map adds to the resource bar.
#include "app/command.h"
#include "app/world/campaign_box.h"
#include "host/host.h"

namespace {

constexpr int kMost = 100;

std::string OpenBox(const CommandLine& line) {
  const int count = line.Whole(1, "how many diamonds?");
  if (count < 1 || count > kMost) throw Refusal("a box holds 1 to " + std::to_string(kMost) + " diamonds");
  OpenCampaignBox(count);
  LetGameAnswer();
  if (!isInHurry) host::Run(1.3 + 0.05 * count);  // the last one has arrived
  return "";
}

const RegisterCommand kBox({
    .usage = "box DIAMONDS",
    .purpose = "opens a box of the campaign map: its diamonds fly to their counter",
    .run = OpenBox,
    .any = [](Dice& dice) { return "box " + std::to_string(1 + dice.Roll(5)); },
    .isTool = true,
});

}  // namespace
