// Window 621, the tip beside what the player has tapped on a shared map: a city, a resource point, a monster, a box, a
// front. Its single layout has a panel for each kind; the animation playing on the root selects the visible one.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "game/icons/reward_box.h"
#include "game/slg/enums.h"
#include "game/slg/map_tips.h"
#include "game/slg/windows/tips/map_tip.h"
#include "game/slg/windows/troops/window_622_slg_team_list.h"

struct FrontScrambleRecord;

class WindowSLGUnionMapTip : public MapTip {
 public:
  // ---- The frame: window_621_slg_union_map_tip.cpp ----
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  void OnTouchedOutside() override;
  void GoBack() override;

 private:
  void ShowPanel(bool isReturn);
  void Set(std::string_view node, const std::string& text) { root->At(node)->setString(text); }
  void ShowInfo();
  void ShowInfoText(const std::string& animation, const std::string& area, const std::string& text);
  std::string GetNpcInfo() const;
  void ShowConfigRewards(const std::string& rewardText);
  void ShowRewards(std::vector<DropBagEntry> rewards);
  void Close();  // unless it has closed meanwhile

  // ---- What its buttons do: tip_actions.cpp ----
  void Click(const Ref<Node>& button);
  SLGMarchOrder MakeOrder(std::string_view attackType) const;
  void March(const SLGMarchOrder& order);  // closes the tip once the troop list is open
  void Attack() { March(MakeOrder(SLGAtkType::attack)); }
  void Recall();
  void RallyOnNpc();
  void RallyOnPlace();
  void ClickRally();
  bool IsAutoRally() const;  // the panel of a boss against which one rally follows the other
  void ClickFront(int button);
  void ChooseRallyTime(int number);
  void OpenSupport();

  // ---- Cities and resource points: city_panels.cpp ----
  void UpdateCityView(bool isReturn);
  void UpdateResourceView(bool isReturn);
  void ShowGatherButton(int relation);
  void ShowGathering(const SLGOccupier& occupier);

  // ---- Monsters and bosses: npc_panels.cpp ----
  void UpdateNpcView(bool isReturn);
  void UpdateAssembleView(bool isReturn);
  std::string UpdateBossAssembleView(int type);
  void LabelRally();
  void UpdateRebelsBossView(bool isReturn);

  // ---- Boxes, radar points, bare ground and fronts: place_panels.cpp ----
  void UpdateBoxView(bool isReturn);
  void UpdateRadarCollectView(bool isReturn);
  void UpdateLandView(bool isReturn);
  void UpdateBuildView(bool isReturn);
  void ShowOccupation(const SLGFront& front, double seconds);

  std::string viewType;
  SLGMapTipData data;
  std::int64_t marchId = 0;                  // the player's own march there
  bool timeOpen = false;                     // the list of rally times
  std::int64_t assembleTime = 5;             // minutes
  int assembleTimeType = 1;                  // its place in that list
  bool showsAmount_ = false;                 // of gathering, in place of the time left
  std::function<void(double now)> refresh_;  // what the panel counts, in each frame; seconds
  std::function<void()> shown_;              // once the panel has opened
};

// ---- For its files ----

void TellMonsterGuide();                              // a tip that the tutorial waits for has opened
std::vector<std::int64_t> GetBossAssembleTimeList();  // minutes
// The player's name in the colour of what he is to the viewer: himself, of his alliance, anyone else.
std::string ColourName(std::int64_t playerId, const char* const (&colours)[3]);
inline constexpr const char* kBossNameColours[] = {"{C=#47B03F}", "{C=#3991C4}", "{C=#D14949}"};
// The front's war; empty unless it is open.
Ref<FrontScrambleRecord> GetFrontWar(const SLGUnitData& unit);
