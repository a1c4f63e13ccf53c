/*
 * Lets the player pick one of several things on the map when a tap could mean more than one. The
 * opening copies the candidates, sizes the board and the list to their number, and has each row
 * drawn by the function that suits its march or unit. Choosing a row closes the tip and opens that
 * candidate at the same position on the map. The functions for the rows are free of the window's
 * state: they get the row's node and the data to show.
 */
#include "game/slg/windows/window_629_slg_union_select_tip.h"

#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/texture_pool.h"
#include "game/heroes/data_hero.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "game/player/player_icons.h"
#include "game/player/player_records.h"
#include "game/slg/data_slg_create_unit.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "game/slg/unit_kinds.h"
#include "game/slg/windows/tips/map_tip.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"

namespace {

// The height of one row, used both by the list and for the growth of the board.
constexpr double kRow = 65;

// ---- What a row shows ----

void ShowName(const Ref<Node>& look, const std::string& name) { look->At("name_label")->setString(name); }

void ShowCity(const Ref<Node>& look, const SLGMapTipData& city) {
  look->setSkin("city");
  // Without player data an empty record stands in, so the row is still drawn, with an empty name
  // and default values.
  const PlayerSimpleRecord owner = city.playerData ? *city.playerData : PlayerSimpleRecord();
  ShowName(look, tr("loc_slg_castle_name", {owner.name}));
  UpdatePlayerHeadAndFrame(look->At("player_anim"), owner.headIcon.cfgId, owner.headFrame.cfgId, "world_chat");
  look->At("player_anim/lv_label")->setString(tr("loc_hero_level", {owner.baseLevel}));
}

// The row may be null, for a march as well as for a unit; the name and the icon are then empty.
// The level is part of the name here, so the separate label for it is cleared.
void ShowNpc(const Ref<Node>& look, const Ref<ConfigRow>& row) {
  look->setSkin("npc");
  ShowName(look, row ? tr(row->strValue("name"), {row->intValue("level")}) : "");
  CommanderTexPool.ShowFrame(look->At("npc_anim/npc_icon"), row ? row->strValue("icon") : "");
  look->At("npc_anim/lv_label")->setString("");
}

// The frame shows whether the player's own hero of that kind is awakened.
void ShowMarch(const Ref<Node>& look, const SLGClickCandidate& candidate) {
  const SLGMarchData& march = *candidate.march;
  // A march without a player belongs to an NPC and is drawn from its table row. Everything below
  // may therefore rely on march.player.
  if (!march.player) return ShowNpc(look, GetSLGMarchNpcCfg(march));
  const bool isGathering = march.action == SLGAtkType::gather;
  look->setSkin(isGathering ? "car" : "army");
  // The candidate's own player data comes first; the name stored in the march is the fallback.
  ShowName(look, tr("loc_slg_troop_name", {candidate.playerData ? candidate.playerData->name : march.player->name}));
  // A gathering march is shown as a car without a hero's card. The check for an empty list also
  // protects front() below.
  if (isGathering || march.hero.empty()) return;
  const BattleHeroRecord& hero = march.hero.front();
  ShowSquareHead(look->At("army_card"), hero.modelId, hero.star, GetHeroIsAwake(hero.heroId));
}

// Buildings of the alliance's own map look as they do there, others as in their windows.
void ShowBuilding(const Ref<Node>& look, const Ref<ConfigRow>& row, bool isFront) {
  look->setSkin("build");
  ShowName(look, row ? tr(row->strValue("name")) : "");
  if (!row) return;
  const Ref<Node> picture = look->At("build_anim");
  picture->changeFile(row->strValue(isFront ? "res_slg" : "res_ui"));
  // The two files are used differently: the one from the map gets ui_build_ui1 as a skin, the
  // other plays it as an animation.
  isFront ? picture->setSkin("ui_build_ui1") : picture->playAnimation("ui_build_ui1");
}

void ShowResource(const Ref<Node>& look, const Ref<ConfigRow>& row) {
  look->setSkin("resource");
  ShowName(look, row ? tr(row->strValue("name"), {row->intValue("level")}) : "");
  // Without a table row there is no model to load, so only the skin and an empty name are set.
  if (!row) return;
  look->At("resource_anim")->changeFile(row->strValue("model"));
  look->At("resource_anim")->setSkin("ui_build_ui1");
}

// Boxes, also those of the radar.
void ShowBox(const Ref<Node>& look, const Ref<ConfigRow>& row) {
  // Boxes share the look of buildings, but their picture comes from the column "ani" and keeps its
  // own skin.
  look->setSkin("build");
  ShowName(look, row ? tr(row->strValue("name")) : "");
  if (row) look->At("build_anim")->changeFile(row->strValue("ani"));
}

// The order of the checks matters. Marches and cities are handled before the unit is dereferenced,
// so every other candidate must have one. Monsters are recognized by the kind of their unit,
// before the object type is considered. An empty type counts as a box, and what is left is drawn
// as a building.
void ShowCandidate(const Ref<Node>& look, const SLGClickCandidate& candidate) {
  const std::string& type = candidate.objectType;
  if (candidate.march) return ShowMarch(look, candidate);
  if (type == SLGObjectType::city) return ShowCity(look, candidate.data);
  const SLGUnitData& unit = *candidate.data.unit;
  const auto row = DataSLGCreateUnit::GetUnitCfg(unit);
  if (GetSLGUnitKind(unit).monster) return ShowNpc(look, row);
  if (type == SLGObjectType::resource) return ShowResource(look, row);
  if (type == SLGObjectType::box || type.empty()) return ShowBox(look, row);
  ShowBuilding(look, row, type == SLGObjectType::front || type == SLGObjectType::alliFront);
}

class WindowSLGUnionSelectTip : public MapTip {
 public:
  void InitUI() override {
    InitTip("slg_tips_all_listing.ani");
    root->callbackAnimEnd = {};  // a touch that the rows don't take closes it
  }

  // Calls the handler of WindowBase directly, past that of MapTip.
  bool OnTouchBegan(const Touch& touch) override { return WindowBase::OnTouchBegan(touch); }

  // The list stays as it was when the player tapped.
  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<SLGSelectTipParam>(param);
    // The sizes are based on two rows. Two give a board of 160 and a list of 130; three add 65,
    // which makes 225 and 195; four would need 290 and 260, so the limits of 256 and 230 apply and
    // the rest has to be scrolled. A single row gives 95 and 65.
    const double more = (Count(param_.tipsList) - 2) * kRow;
    const Ref<Node> board = root->At("board_node"), area = root->At("slider");
    MoveWithBoard(board, [&] { board->setContentSize({board->getContentSize().width, std::min(160 + more, 256.0)}); });
    const auto list = ShowList(
        area,
        {.count = [this] { return Count(param_.tipsList); },
         .file = "slg_tips_all_listing_res_btn.ani",
         .heights = {kRow},
         .show = [this](int index, const Ref<Node>& row) { ShowCandidate(row->At("res_anim"), Get(index)); },
         .click =
             [this](int index, const Ref<Node>& button) {
               if (button->buttonType() == "res") Choose(Get(index));
             }});
    // The list's height changes after ShowList has built it, so it is refreshed for the new size.
    // The board is placed last, when its size is final.
    list->setContentSize({area->getContentSize().width, std::min(130 + more, 230.0)});
    list->refresh();
    PlaceBoard(param_.worldPos, false);
  }

 private:
  const SLGClickCandidate& Get(int index) const { return param_.tipsList[index]; }

  // The candidate is taken by value and the position is copied first, because Get returns a
  // reference into param_. Neither then depends on this window once GoBack has closed it, and the
  // tip is gone before the next window opens.
  void Choose(SLGClickCandidate candidate) {
    const Point worldPos = param_.worldPos;
    GoBack();
    OpenSLGClickCandidate(candidate, worldPos);
  }

  SLGSelectTipParam param_;
};

const RegisterWindow<WindowSLGUnionSelectTip> kSelectTip(SLGSelectTipParam::kWindow);

}  // namespace
