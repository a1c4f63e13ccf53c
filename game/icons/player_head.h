// The head of a player in lists: picture, frame and level.
#pragma once

#include <cstdint>
#include <string>

#include "game/player/player_records.h"
#include "host/ref.h"

class Node;

// What a head shows. Every record with these fields converts to it.
struct PlayerHead {
  PlayerHead(const CosmeticRecord& headIcon, const CosmeticRecord& headFrame, int level, int nation = 0)
      : headIcon(headIcon.cfgId), headFrame(headFrame.cfgId), level(level), nation(nation) {}
  template <class Player>
    requires requires(const Player& player) { player.headIcon, player.headFrame, player.level; }
  PlayerHead(const Player& player) : PlayerHead(player.headIcon, player.headFrame, player.level) {
    if constexpr (requires { player.nation; }) nation = player.nation;
  }

  std::int64_t headIcon, headFrame;  // rows of ct_player_head and ct_player_frame; 0: the picture stays
  int level;
  int nation;  // whose commander the default head shows; 0: unknown
};

PlayerHead GetOwnPlayerHead();
void UpdatePlayerHead(const Ref<Node>& headNode, const PlayerHead& player, const std::string& skin = "world_chat");
