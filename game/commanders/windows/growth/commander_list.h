// The left half of window 400: all commanders, how they are sorted, and who of them is selected.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <utility>
#include <vector>

#include "host/ref.h"

class ConfigRow;
class GUIScrollSlider;
class Node;
class WindowBase;
struct CommanderRecord;

struct CommanderListEntry {
  Ref<CommanderRecord> data;  // empty when the player doesn't own him
  Ref<ConfigRow> row;
  std::int64_t require = 0, userNum = 0;  // the shards that recruit him, and how many there are

  std::int64_t GetId() const;
};

struct CommanderListRow {
  int prototype = 0;  // 0 a section's header, 1 a line of heads
  int section = 1;    // 1 owned, 2 recruitable, 3 the others
  int rowIndex = 0;   // of the line in its section, from 1
  std::vector<CommanderListEntry> children;
};

class CommanderList {
 public:
  // The function shows the window anew, after the player has selected somebody or chosen an order.
  CommanderList(WindowBase& window, std::function<void()> updateUI) : window_(window), updateUI_(std::move(updateUI)) {}

  void InitUI();
  void Select(std::optional<std::int64_t> heroId) { selectHeroId = heroId; }  // nobody: the first of the next list
  std::int64_t GetSelected() const { return selectHeroId.value_or(0); }
  void PrepareData();  // reads them anew, and scrolls to the selected one
  void Refresh();      // how many the player owns, and the selected one's highlight
  void OpenSortMenu();

 private:
  void ShowLine(const CommanderListRow& line, const Ref<Node>& node);
  void ShowHead(const CommanderListEntry& entry, int section, const Ref<Node>& button);
  void UpdateSelectedButton(Node& head, std::int64_t heroId) const;
  void UpdateSortMenu();

  WindowBase& window_;
  std::function<void()> updateUI_;
  Ref<GUIScrollSlider> list_;
  std::vector<CommanderListRow> sliderdata;
  std::optional<std::int64_t> selectHeroId;
  int sortOrder = 1;  // 1 by level, else by quality
};
