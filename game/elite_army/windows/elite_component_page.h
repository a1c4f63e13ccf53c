// The second page of window 520: the six components of the elite armies, and what the player does with one of them.
//
// Everything is redrawn from the records with each repaint; only the chosen slot and the material chosen for its
// research are kept.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "game/elite_army/data_elite_army.h"
#include "game/elite_army/elite_components.h"
#include "game/elite_army/windows/window_524_elite_army_compose.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/window.h"

enum class Elite_Component_Operate_Type {
  None,
  Not_Replace,  // a grey button: there is nothing to fit
  Replace,
  GetMore,
  SpeedAdd,
  Compose,
  LevelUp,
  Research,
};

class EliteComponentPage {
 public:
  // `updateUI` repaints the whole window, or the one that is open by then: it also runs when an answer comes.
  void Init(WindowBase& window, std::function<void()> updateUI);
  void Open(std::optional<int> slot);  // selects slot 1 unless it is given a number from 1 to 6
  void UpdateComponent();
  void OnButton(const Node& button);

 private:
  // ---- All slots ----
  void UpdateSlots();
  void PrepareComponentAttrData();

  // ---- The chosen slot ----
  void UpdatePanel(const EliteComponentRecord& component);
  void ShowEmpty(const Ref<ConfigRow>& row);
  void ShowReplace(const EliteComponentRecord& component, const Ref<ConfigRow>& row, const Ref<ConfigRow>& candidate);
  void ShowLevelUp(const EliteComponentRecord& component, const Ref<ConfigRow>& row);
  void ShowResearch(const EliteComponentRecord& component, const Ref<ConfigRow>& row);
  void ShowMaterials(const EliteComponentRecord& component, std::int64_t needed);

  void SetSkins(const char* upgradeSkin, char panelSkin);
  void ShowCell(const char* cell, const Ref<ConfigRow>& row, int level);
  void ShowComparison(const ComponentAttr& before, const ComponentAttr& after);
  void ShowCost(std::int64_t itemId, std::int64_t count);
  void ShowOwnedItems();
  void SetLeftButton(Elite_Component_Operate_Type type, const char* textKey);
  void SetRightButton(Elite_Component_Operate_Type type, const char* textKey, bool isGreen, bool isRed);

  // ---- What the buttons do ----
  void Operate(Elite_Component_Operate_Type type);
  void ComponentReplace();
  void ComponentLevelUp();
  void ComponentCompose();
  void ComponentResearch();
  void GetMoreComponentItem() const;
  void SpeedAddResearchMaterials();
  void ChooseMaterials();

  WindowBase* window_ = nullptr;
  std::function<void()> updateUI_;
  Ref<Node> root_, upgrade_, panel_;

  int curComponentIdx_ = 1;
  std::vector<ResearchItem> selectItems_;

  Elite_Component_Operate_Type leftOperateType_{}, rightOperateType_{};
  bool isCanCompose_ = false;
  std::int64_t costItem_ = 0;  // in the cost's cell
  ItemCounts levelUpCostItemMap_;
  std::vector<ComponentAttr> componentAttrList_;
  std::vector<ComponentItem> componentItemList_;
  Ref<GUIScrollSlider> attrList_, itemList_, materialList_;
};
