// How the chief's equipment and its gems are drawn: the player's own, another's, or a row of the tables.
//
// The painters fill a node that the caller has made from a layout, and may paint it again for something else.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "host/ref.h"

class Node;
struct ChiefBuffEntry;
struct ChiefEquipRecord;

std::string GetChiefEquipDefaultIconByPos(int pos);  // of a piece that isn't built
std::string GetChiefEquipQualityBg(int quality);     // 1 to 6; any other is grey

struct ChiefEquipIconParam {
  Ref<ChiefEquipRecord> chiefEquipData;  // decides the skin, and shows its gems
  std::int64_t chiefEquipCfgId = 0;      // without a record: a row of ct_chief_equip
  int pos = 0;                           // with that row: the position whose picture the skin "empty" shows
  std::string animName = "Push", skinName = "ordinary";
  bool isShowRedPoint = false, isShowSelect = false, isNotShowGem = false;
};
void ShowChiefEquipIcon(const Ref<Node>& icon, const ChiefEquipIconParam& param);

// The skins "empty" and "activation" tell that the gem has yet to be activated.
struct ChiefGemIconParam {
  std::int64_t chiefGemCfgId = 0;  // of ct_chief_gems; nothing is drawn without one
  std::string animName = "Push", skinName = "ordinary";
  std::optional<int> lv;
  bool isSelect = false;
};
void ShowChiefGemIcon(const Ref<Node>& icon, const ChiefGemIconParam& param);

// The three gems of a piece in its sockets; their levels where there is room for them.
void ShowChiefGemStrip(const Ref<Node>& strip, const ChiefEquipRecord& chiefEquip);

// A line that names a buff and its value.
void ShowChiefBuff(const Ref<Node>& line, const ChiefBuffEntry& buff);
