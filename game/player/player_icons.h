// Draws players and alliances: heads with their frames, and emblems with names.
#pragma once

#include <cstddef>
#include <cstdint>
#include <string>

#include "host/ref.h"

class Node;

// Paints a player's head and frame, rows of ct_player_head and ct_player_frame; 0 stands for none. An empty skin name
// means "ordinary". The nation only matters for the default head: with 0 that head keeps its own picture.
void UpdatePlayerHeadAndFrame(const Ref<Node>& headAnim, std::int64_t headId = 0, std::int64_t frameId = 0,
                              const std::string& skinName = "", int nation = 0);
void UpdatePlayerHeadIcon(const Ref<Node>& headAnim, std::int64_t headId, const std::string& skinName = "",
                          int nation = 0);

// The portrait of a nation's commander, the default head.
std::string GetDefaultCommanderHeadIcon(int nation);
void UpdateDefaultCommanderHeadIcon(const Ref<Node>& headIcon, int nation);  // nothing for nation 0

// Name and emblem of an alliance. Every record with these fields converts to it, also when held in a Ref or an
// optional. An absent or nameless one stands for "no alliance".
struct AllianceEmblem {
  AllianceEmblem() = default;
  AllianceEmblem(std::nullptr_t) {}
  template <class Alliance>
    requires requires(const Alliance& alliance) { alliance.flagBack, alliance.flagFront; }
  AllianceEmblem(const Alliance& alliance)
      : name(alliance.name), flagBack(alliance.flagBack), flagFront(alliance.flagFront) {}
  template <class Holder>
    requires requires(const Holder& holder) { (*holder).flagBack, static_cast<bool>(holder); }
  AllianceEmblem(const Holder& holder) : AllianceEmblem(holder ? AllianceEmblem(*holder) : AllianceEmblem()) {}

  std::string name;
  std::int64_t flagBack = 0, flagFront = 0;  // rows of ct_corps
};

// Paints an alliance's emblem and, when there is a label, its name. The label's font size is made to fit, unless
// notFixFontSize is set.
void UpdateAllianceIconAndName(const Ref<Node>& allianceAnim, const Ref<Node>& allianceNameLabel,
                               const AllianceEmblem& corpsInfo, bool notFixFontSize = false);
