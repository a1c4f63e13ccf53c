/*
 * Takes the player where a jump from the table ct_jump leads; an unknown ID or a missing nation is
 * dealt with before the game's own jump runs.
 */
#include "app/command.h"
#include "game/guide/jump_func.h"
#include "host/call.h"
#include "host/config_table.h"

namespace {

std::string Jump(const CommandLine& line) {
  const int id = line.Whole(1, "where? Give the ID of a jump");
  if (!GetJumpCfg(id)) throw Refusal("there is no jump " + line.words[1]);
  RequireNation();
  host::Guarded("jump", [id] { JumpToManager(id); });
  LetGameAnswer();
  return {};
}

std::string JumpAnywhere(Dice& dice) {
  const auto& rows = TD.getTable("ct_jump").m_rows;
  // An empty table gives an empty line, as there is no row to pick.
  return rows.empty() ? "" : "jump " + std::to_string(dice.Pick(rows)->intValue("id"));
}

const RegisterCommand kJump({
    .usage = "jump ID",
    .purpose = "go where a button with this jump leads",
    .run = Jump,
    .any = JumpAnywhere,
    .often = 3,
    .isTool = true,
});

}  // namespace
