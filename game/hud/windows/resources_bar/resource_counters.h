// The five resources in the bar at the top right: their numbers, the pipes that show how full the stores are, and what
// flies to them.
#pragma once

#include <optional>
#include <random>
#include <string_view>
#include <vector>

#include "host/commands.h"
#include "host/ui/node.h"

// The counter with a button of this type: the part of the area that holds it.
Ref<Node> CounterAt(const Ref<Node>& area, std::string_view buttonType, std::string_view buttonID = "");

class ResourceCounters {
 public:
  void Build(const Ref<Node>& bar, const Ref<Node>& area);

  // What shows: these kinds from the right, or all that are unlocked.
  std::optional<std::vector<int>> resList;
  bool isDiamondHidden = false;  // its place stays free for another counter

  void UpdateResources();  // at once, and what moves stops
  void UpdateResourcesPos();
  // The host flies resources to where the icons are now.
  void RegisterResourceFlyEndPoint();
  void UpdateResPipeWithAnim(int resourcesType, bool withIconAnim);
  void OpenWorldMapBox(const event_world_box& box);  // its diamonds fly to their counter
  void FlipX(bool isForceNotFlipX);

  Ref<Node> GetIcon(int kind) const;

 private:
  struct Counter {
    int kind = 0, flyKind = 0;  // of ENUM_RSOURCE_PROP_TYPE and resourceFlyItemType
    Ref<Node> anim, icon, number;
    Ref<Node> pipe, fullPipe;  // none for diamonds
  };

  const Counter* Find(int kind) const;
  void SetResourcePipeWidth(const Counter& counter, double percentage);
  void StopResPipeAnim();
  void FlyDiamond(const Point& start, const Point& end, double wait);
  void CountDiamond(bool isNew);  // a refresh has counted those that were under way

  Ref<Node> bar_;
  std::vector<Counter> resourcesAnimCache_;
  double resourcesBarWidth_ = 0;
  int refreshes_ = 0;
  int arrived_ = 0;  // diamonds out of boxes that were opened since the latest roll began
  std::minstd_rand random_;
};
