// Window 621, the tip beside what the player has tapped on a shared map. Each kind of thing has a panel, which tells
// what the tip shows of it and what its buttons do. All share one layout; the animation playing on its root selects
// what is visible. The window places the board, and brings the panel taps and frames.
//
//   city_panels.cpp   cities, resource points
//   npc_panels.cpp    monsters, those that take a rally, the rebels' boss
//   place_panels.cpp  boxes, radar points, bare ground, fronts
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "game/slg/map_tips.h"
#include "game/slg/windows/tips/map_tip.h"

class WindowSLGUnionMapTip;
struct DropBagEntry;

// What the tip shows of one thing, and what its buttons do. Each opening of the tip makes a new one, where nothing is
// chosen yet.
class MapTipPanel {
 public:
  explicit MapTipPanel(WindowSLGUnionMapTip& tip);
  virtual ~MapTipPanel() = default;

  virtual void Show(bool isReturn) = 0;                 // isReturn: again, after the information text
  virtual void ShowInfo() {}                            // that text
  virtual void OnClick(const Ref<Node>& /*button*/) {}  // of the buttons that only this panel has
  virtual void OnAnimationEnd(const Ref<Node>& /*node*/) {}
  void Click(const Ref<Node>& button);  // of any button
  void OnUpdate() const;                // each frame

 protected:
  void Set(std::string_view node, const std::string& text) const { root->At(node)->setString(text); }
  void Play(const std::string& animation, bool isReturn) const;
  void ShowInfoText(const std::string& animation, const std::string& area, const std::string& text) const;
  void ShowConfigRewards(const std::string& rewardText) const;
  void ShowRewards(std::vector<DropBagEntry> rewards) const;

  void March(std::string_view attackType) const;  // closes the tip once the troop list is open
  void RallyOnPlace() const;                      // closes it at once, whatever happens to the order
  void Recall(std::int64_t marchId) const;        // asks first
  void OpenSupport() const;

  static void TellMonsterGuide();  // a tip that the tutorial waits for has opened
  // The player's name in the colour of what he is to the viewer: himself, of his alliance, anyone else.
  static std::string ColourName(std::int64_t playerId, const char* const (&colours)[3]);
  static constexpr const char* kBossNameColours[] = {"{C=#47B03F}", "{C=#3991C4}", "{C=#D14949}"};

  const SLGMapTipParam opened;  // what the tip was opened for
  const SLGMapTipData& data = opened.data;
  const Ref<Node> root;
  const std::function<void()> close;        // the tip, unless it has closed meanwhile
  std::function<void(double now)> refresh;  // what the panel counts, in each frame; seconds

 private:
  WindowSLGUnionMapTip& tip_;
};

class WindowSLGUnionMapTip : public MapTip {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  void OnTouchedOutside() override;
  void GoBack() override;

  // For its panels
  void Show(const Ref<MapTipPanel>& panel);
  const SLGMapTipParam& GetOpened() const { return opened_; }
  using MapTip::Play;

 private:
  SLGMapTipParam opened_;
  Ref<MapTipPanel> panel_;  // empty when there is nothing to show
};

// Each shows one kind of thing.
void UpdateCityView(WindowSLGUnionMapTip& tip);
void UpdateResourceView(WindowSLGUnionMapTip& tip);
void UpdateNpcView(WindowSLGUnionMapTip& tip);
void UpdateRebelsBossView(WindowSLGUnionMapTip& tip);
void UpdateAssembleView(WindowSLGUnionMapTip& tip);
void UpdateBuildView(WindowSLGUnionMapTip& tip);
void UpdateBoxView(WindowSLGUnionMapTip& tip);
void UpdateRadarCollectView(WindowSLGUnionMapTip& tip);
void UpdateLandView(WindowSLGUnionMapTip& tip);
