// Windows that are unusual in how they take touches or the back key, or in their layer, in one table.
//
// A pop-up closes at a touch outside it; a modal one also dims what lies behind; a locked one has buttons to close it.
// A screen covers everything. Such windows need no entry. A strip lets touches through to the scene.
#include <map>
#include <set>

#include "game/common/register_window.h"
#include "game/startup/window_factory.h"
#include "tests/fixture.h"

namespace {

const std::set<std::string> kUsual = {"modal", "locked modal", "pop-up", "screen"};
const std::map<std::string, std::set<std::string>> kUnusual = {
    {"locked modal, no back key",
     {"hero_arena_battle_result", "expedition_battle_result", "corps_card_battle_result", "corps_card4_battle_result"}},
    {"modal, layer 11",
     {"confirm_dialog", "confirm_dialog2", "share_confirm_dialog", "diamond_not_nough_window", "topPvp_win_or_fail"}},
    {"modal, layer 2", {"hero_skill_upgrade", "hero_awake_skill_success"}},
    {"pop-up, layer 2",
     {"slg_search_detail", "maze_tip", "calendar_tip", "corps_card_tip", "corps_battle4_build_tips"}},
    {"screen, layer 20, no back key", {"switch_scene_cloud"}},
    {"screen, no back key", {"start_animation", "heroes_recruit", "heroes_reward", "heroes_show", "addiction"}},
    {"strip",
     {"building_menu", "cg_animation", "nation_box", "hud_gradient", "task_preview", "battle_hud",
      "hero_arena_battle_hud", "slg_union_map", "corps_battle_map", "corps_battle_hud", "corps_battle_point_info",
      "playerInfo_visit_hud", "replay_hud", "corps_card_map", "corps_card_hud", "corps_card_Clear", "corps_battle4_map",
      "corps_battle4_hud"}},
    {"strip, layer 10", {"second_floating_window", "third_floating_window"}},
    {"strip, layer 2", {"floating_window", "guide_dialog", "guide_arrow"}},
    {"strip, layer 2, no back key", {"update_player_fight"}},
    {"strip, layer 20, no back key", {"skip_guide"}},
    {"strip, no back key",
     {"hud", "resources_bar", "battle_hero_army", "world_map_bubble", "world_map_point_bubble", "world_map_area_btn",
      "chat_preview", "air_command_entrance", "slg_hud_mask", "slg_fail_mask"}},
};

const char* DescribeTouches(const WindowBase& window) {
  if (window.IsNeedMask()) return window.CloseableMask ? "modal" : "locked modal";
  if (window.CloseableMask) return "pop-up";
  return window.TakesAllTouches() ? "screen" : "strip";
}

std::string Describe(const WindowBase& window) {
  std::string kind = DescribeTouches(window);
  if (window.GetZOrderLayer() != 1) kind += ", layer " + std::to_string(window.GetZOrderLayer());
  if (!window.IsAcceptBackKey()) kind += ", no back key";
  return kind;
}

std::string FindUnusual(const std::string& name) {
  for (const auto& [kind, names] : kUnusual) {
    if (names.contains(name)) return kind;
  }
  return {};
}

TEST_F(GameTest, EachWindowIsOfAUsualKindOrOfTheOneThatTheTableTells) {
  Login();
  constexpr int kRebate = 953;  // the test of the login's offers brings a page for it
  for (int id = 1; id < 10'000; ++id) {
    if (id == kRebate || !window_factory::Has(id)) continue;
    const auto window = window_factory::Create(id);
    window->InitUI();
    const char* own = GetWindowName(id);  // that of a defence has none: it opens in place of the battle's HUD
    const std::string name = own ? own : "battle_hud", kind = Describe(*window), unusual = FindUnusual(name);
    EXPECT_TRUE(unusual.empty() ? kUsual.contains(kind) : kind == unusual)
        << "Window " << id << ", " << name << ", is a \"" << kind << "\" now. If you want that, "
        << (kUsual.contains(kind) ? "take it out of" : "name it under that kind in") << " the table in " << __FILE__;
  }
}

}  // namespace
