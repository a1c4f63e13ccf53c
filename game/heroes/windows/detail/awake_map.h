// The map of a hero's awakening: three talent lines of seven nodes, and behind them the node of his first skill. It is
// larger than the screen, and can be dragged.
#pragma once

#include <functional>

#include "host/ref.h"
#include "host/ui/geometry.h"

class ConfigRow;
class Node;

struct AwakeNode {
  int type = 0;  // talent line 1 to 3, or the skill; 0: none
  int level = 0;
  friend bool operator==(const AwakeNode&, const AwakeNode&) = default;
};
Ref<ConfigRow> GetAwakeRow(const Ref<ConfigRow>& heroConfig, const AwakeNode& node);  // empty when there is none
void ShowAwakeIcon(const Ref<Node>& anim, const Ref<ConfigRow>& row);  // without a row, the layout's icon

class AwakeMap {
 public:
  // `select` is called when a node is tapped.
  AwakeMap(const Ref<Node>& area, const Size& screen, std::function<void(const AwakeNode& node)> select);
  ~AwakeMap();
  AwakeMap(const AwakeMap&) = delete;

  // getLevel: how many nodes of a type are active.
  void Show(const Ref<ConfigRow>& heroConfig, const std::function<int(int type)>& getLevel, const AwakeNode& selected);
  void Centre();                             // at once
  void MoveAwakeMap(const AwakeNode& node);  // glides until the node is in the middle, as far as the map reaches

 private:
  Ref<Node> Find(const AwakeNode& node) const;
  Point Hold(const Point& position) const;  // so that the map covers the screen

  Size screen_;
  Ref<Node> awakenAnim_;
  Point start_;          // where the map was when the finger came
  bool isDrag_ = false;  // the last touch was a drag, which selects nothing
};
