// The head of a player in lists: picture, frame and level.
#pragma once

#include <cstdint>
#include <string>

#include "host/ref.h"

class Node;

// What a head shows. Every record with these fields converts to it.
struct PlayerHead {
  PlayerHead() = default;
  template <class Cosmetic>
  PlayerHead(const Cosmetic& headIcon, const Cosmetic& headFrame, int level, int nation = 0)
      : headIcon(GetCfgId(headIcon)), headFrame(GetCfgId(headFrame)), level(level), nation(nation) {}
  template <class Player>
  requires requires(const Player& player) {
    player.headIcon;
    player.headFrame;
    player.level;
  }
  PlayerHead(const Player& player) : PlayerHead(player.headIcon, player.headFrame, player.level) {
    if constexpr (requires { player.nation; }) nation = player.nation;
  }

  std::int64_t headIcon = 0, headFrame = 0;  // rows of ct_player_head and ct_player_frame; 0: the picture stays
  int level = 0;
  int nation = 0;  // whose commander the default head shows; 0: not told

 private:
  template <class Cosmetic> static std::int64_t GetCfgId(const Cosmetic& cosmetic) {
    if constexpr (requires { cosmetic.cfgId; }) {
      return cosmetic.cfgId;
    } else {
      return cosmetic ? cosmetic->cfgId : 0;
    }
  }
};

void UpdatePlayerHead(const Ref<Node>& headNode, const PlayerHead& player, const std::string& skin = "world_chat");
