// Tips with little content: a text, troops, a comment, a player, experience.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "game/common/player_text.h"
#include "host/ref.h"
#include "host/ui/geometry.h"

class Node;
struct AllianceSimpleRecord;
struct LeaveMessageRecord;
struct PlayerSimpleRecord;

// A text. The background takes the text's height; most callers make it 208 wide.
struct DescTipParam {
  Ref<Node> parent;
  std::string desc;
  std::optional<double> bgWidth;         // the layout's when absent
  double addWidth = 22, addHeight = 32;  // the background's size beyond the text's
  Point offsetPos;
  std::optional<Point> bgAnchorPoint;
};
void ShowDescTips(const DescTipParam& param);

// The troops of a building in the assembly area.
struct ArmyTipParam {
  Ref<Node> parent;
  std::string name;
  std::int64_t armyCount = 0, outArmyCount = 0, canUseCount = 0;
  Point offsetPos;
};
void ShowArmyTips(const ArmyTipParam& param);

// The comment that somebody left on a battle, to be read, reported and translated.
struct LeaveMessageTipParam {
  Ref<Node> parent;
  PlayerText message;
  int pvpType = 0;  // of BattlePvpType
  std::int64_t reportId = 0;
  Point offsetPos;
};
void ShowBattleLeaveMessageTips(const LeaveMessageTipParam& param);
// The same from a report's badge. The first look marks the comment as read, on the badge and for the server.
void ShowLeaveMessage(const Ref<Node>& badge, LeaveMessageRecord& message, int pvpType, std::int64_t reportId);
// The badge's button, which is hidden without a comment.
void ShowLeaveMessageButton(const Ref<Node>& button, const std::optional<LeaveMessageRecord>& message, bool isOffered);

// Another player: look up, visit, see the alliance, talk. Don't open it for the player's own record.
struct PlayerBubbleParam {
  Ref<Node> parent;
  Ref<PlayerSimpleRecord> playerInfo;  // nothing opens without one
  Ref<AllianceSimpleRecord> alliance;
  Point offsetPos;
};
void ShowPlayerBubble(const PlayerBubbleParam& param);

void ShowExpTips(const Ref<Node>& icon, std::int64_t count);
// Empty texts mean those of the battle pass's points.
void ShowBattlePassExpTips(const Ref<Node>& icon, std::int64_t count, const std::string& iconPath = "",
                           const std::string& name = "", const std::string& desc = "");
