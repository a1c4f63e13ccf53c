// The page of the SS pool or of the SSS pool within the recruitment window: draws for tickets, the hero whom the player
// wishes for, and rewards for the number of draws.
#pragma once

#include <optional>
#include <vector>

#include "host/ui/node.h"

class ConfigRow;
class GUIScrollSlider;

class SpecialRecruitPage {
 public:
  // Lives as long as the window. panel: the page's part of its layout.
  void InitView(const Ref<Node>& panel, int poolId);
  // isPush: the player has just come to the page.
  void UpdateView(bool skipAnimation, bool isPush);
  void ClearView();  // another page shows, or none

 private:
  void OnClick(const Ref<Node>& button);
  void Show();
  void ShowHero(const ConfigRow& hero, const Ref<Node>& row);
  void ShowReward(const ConfigRow& reward, const Ref<Node>& row);

  void StartDraw(int recruitType);
  void SendDraw(int recruitType);
  void ChooseHero(const ConfigRow& hero);

  Ref<Node> panel_;
  int poolId_ = 0;
  bool skipAnimation_ = false;
  std::optional<int> playedDraw_;                 // of RecruitType; sent when the box has opened
  std::vector<Ref<ConfigRow>> heroes_, rewards_;  // of ct_hero_recruit_sp_unlock and ct_hero_recruit_sp_progress
  Ref<GUIScrollSlider> heroList_, rewardList_;
};
