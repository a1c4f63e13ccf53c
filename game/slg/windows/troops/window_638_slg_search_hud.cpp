// The kinds of targets that the server can search the map for, shown instead of the map's HUD. The chosen one has its
// own window, 639, above its icon.
#include "game/capital/data_capital.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/corps/data_corps.h"
#include "game/guide/scenes.h"
#include "game/player/resources.h"
#include "game/slg/data_slg.h"
#include "game/slg/data_slg_create_unit.h"
#include "game/slg/windows/troops/window_638_slg_search.h"
#include "host/enums.h"
#include "host/ui/window.h"

namespace {

constexpr const char* kSkins[] = {"npc", "boss", "gold", "wood", "oil", "iron"};  // by kind
constexpr int kKinds = std::size(kSkins);

bool IsLocked(int kind) { return kind >= SLGSearchType::Gold && !IsPlayerResourceUnlocked(GetSearchedResource(kind)); }

// On the maps of several alliances: whether the player's city stands outside their own zone.
bool IsCityAbroad() {
  const int scene = GetCurSceneType();
  if (scene != SCENE_TYPE::SCENE_SLG_KVK && scene != SCENE_TYPE::SCENE_SLG_CAPITAL) return false;
  const SLGMapDesc* map = GetCurrentSLGMapDesc();
  const auto cityZone = map && map->coord ? DataSLGCreateUnit::GetMapTileLevelByPos(*map->coord) : std::nullopt;
  if (!cityZone) return false;
  std::int64_t ownZone = 0;
  if (scene == SCENE_TYPE::SCENE_SLG_CAPITAL) {
    ownZone = gCapitalData.capitalInfo.zone;
  } else if (const SLGMapAlliance* alliance = GetSLGKVKAlliInfoByAlliId(gCorpsData.corpsId)) {
    ownZone = alliance->zone;
  }
  return ownZone == 0 || ownZone != *cityZone;
}

class WindowSLGSearchHud : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    LoadLayout("ui_hud_slg_search.ani");
    SetCloseableMask(true);
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "fanhui") GoBack();
      if (button->buttonType() == "icon") Choose(GetButtonNumber(*button) - 1);
    });
    root->OnAnimationEnd("enter", [] { PostEvent(EVENT_TYPE::e_event_trigger_event_enter_slg_search_ui); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    kind_ = ReadParam<SLGSearchParam>(param)->searchType.value_or(SLGSearchType::AssembleMonster);
    Show();
    root->playAnimation("enter");
  }

  bool OnDoEvent(const Event&) override { return true; }

  // A touch that no button takes ends the search, and goes on to the map.
  bool OnTouchBegan(const Touch&) override {
    GoBack();
    return false;
  }

  void GoBack() override {
    WindowBase::GoBack();
    OpenSLGSearchView(false);
  }

 private:
  Ref<Node> GetIcon(int kind) const { return FaceAt(root, "icon", kind + 1); }

  void Show() {
    for (int kind = 0; kind < kKinds; ++kind) ShowIcon(kind);
    WindowManager.GetCurrentWindowManager().CloseWindow(SLGSearchDetailParam::kWindow);
    OpenSearchView(kind_, GetIcon(kind_)->convertToWorldSpace({0, 0}));
  }

  void ShowIcon(int kind) {
    const Ref<Node> icon = GetIcon(kind);
    icon->setSkin(kSkins[kind]);
    icon->playAnimation(IsLocked(kind) ? "unlocked" : kind == kind_ ? "select" : "ordinary");
    const bool isOtherMonster = kind == SLGSearchType::Monster && IsCityAbroad();
    SetButtonText(ButtonAt(root, "icon", kind + 1),
                  tr(isOtherMonster ? "loc_slg_monster_name_200" : "loc_slg_searcher_name_" + ToText(kind + 1)));
  }

  void Choose(int kind) {
    if (kind < 0 || kind >= kKinds) return;
    if (IsLocked(kind)) return TellLock(kind);
    kind_ = kind;
    Show();
  }

  // Gold and wood are never locked for long.
  static void TellLock(int kind) {
    constexpr int kOilLevel = 6, kSteelLevel = 9;  // of the headquarters
    if (kind != SLGSearchType::Oil && kind != SLGSearchType::Steel) return;
    const int level = kind == SLGSearchType::Oil ? kOilLevel : kSteelLevel;
    WarnKey("loc_upgradehq_unlock", {level});
  }

  int kind_ = 0;  // of SLGSearchType
};

const RegisterWindow<WindowSLGSearchHud> kSearchHud(SLGSearchParam::kWindow);

}  // namespace
