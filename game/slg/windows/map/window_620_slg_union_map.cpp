// The map window itself: how it is built with its scene, opened, and taken down when the player leaves.
#include "game/slg/windows/window_620_slg_union_map.h"

#include <algorithm>
#include <cmath>

#include "game/capital/windows/window_664_capital_building_remind.h"
#include "game/chat/windows/window_321_chat_preview.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/corps/data_corps.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/map/slg_map.h"
#include "host/data/player.h"
#include "host/platform.h"
#include "host/scene.h"

namespace {

// What sets one shared map apart from another: the scene it belongs to, its tile map, and the
// layout and scale of its corner pieces. TileNum counts the tiles along one side, so the valid
// indices on both axes run from 0 to TileNum - 1.
struct MapKind {
  int sceneType, TileNum;
  const char *file, *corners;
  double cornerScale;
};
constexpr const char* kPlainCorners = "slg_map_corner_decorate.ani";
// Stands outside kOtherMaps because GetMapKind falls back on it for a scene type that isn't listed
// there.
constexpr MapKind kUnionMap{SCENE_TYPE::SCENE_SLG_UNION, 110, "map_basetile_union.tmx", kPlainCorners, 1.98};
constexpr MapKind kOtherMaps[] = {
    {SCENE_TYPE::SCENE_SLG_KVK, 350, "map_basetile_kvk_2.tmx", "slg_map_corner_decorate_dust.ani", 6.02},
    {SCENE_TYPE::SCENE_SLG_CAPITAL, 410, "map_basetile_capital_2.tmx", kPlainCorners, 7.02},
};

// The reference points to a constant of this namespace, so a caller may keep it.
const MapKind& GetMapKind(int sceneType) {
  const auto found = std::ranges::find(kOtherMaps, sceneType, &MapKind::sceneType);
  return found == std::end(kOtherMaps) ? kUnionMap : *found;
}

// The frame around the map.
void AddCorners(const WindowSLGUnionMap& window, const MapKind& kind) {
  // Tile (0, 0) is the top of the map, (last, 0) its right end, (0, last) its left end and (last,
  // last) its bottom. With 110 tiles a side, last is 109.
  const int last = kind.TileNum - 1;
  const auto [right, block] = window.stage.TileToMapPos(last, 0);
  const Point top = window.stage.TileToMapPos(0, 0).position, left = window.stage.TileToMapPos(0, last).position;
  const Point bottom = window.stage.TileToMapPos(last, last).position;
  // The corner pieces go on the rectangle around these four ends, moved outwards by these
  // distances. Each position therefore takes its x from one end and its y from another; y grows
  // upwards.
  const double aside = 4 * block.width / 20, beyond = 5.1 * block.height / 20;  // in halves of a tile
  const struct {
    const char* animation;
    Point position;
  } corners[] = {{"up_right", {right.x + aside, top.y + beyond}},
                 {"up_left", {left.x - aside, top.y + beyond}},
                 {"down_left", {left.x - aside, bottom.y - beyond}},
                 {"down_right", {right.x + aside, bottom.y - beyond}}};
  for (const auto& [animation, position] : corners) {
    const Ref<Node> corner = Node::createNodeFromFile(kind.corners);
    corner->playAnimation(animation);
    corner->setScale(kind.cornerScale);
    corner->setPosition(position);
    // As children of the map, the pieces move with it and go away with its other children in
    // ClearAllObject. At 10 they lie far below the selection mark, which InitUI adds at 20,000.
    window.stage.GetMap()->addChild(corner, 10);
  }
}

const RegisterWindow<WindowSLGUnionMap> kUnionMapWindow(SLGUnionMapView::kWindow);

}  // namespace

// ---- Building ----

void WindowSLGUnionMap::InitUI() {
  // The scene decides which map is built, so it must be current before this window is initialised.
  const int scene = SceneManager.GetCurScene()->GetSceneType();
  const MapKind& kind = GetMapKind(scene);
  AlignCenter();
  callbackOnUpdate = [this](double delta) { OnUpdate(delta); };
  root = GetUILayer();
  const Ref<TiledMap> map = TiledMap::create(kind.file);
  root->addChild(map);
  // AddCorners asks the stage for tile positions and for the map node, so the stage has to be
  // opened first.
  stage.Open(scene, kind.TileNum, map);
  AddCorners(*this, kind);

  const auto add = [&map](const Ref<Node>& node, int zOrder) {
    map->addChild(node, zOrder);
    return node;
  };
  // One mark is made in advance and kept hidden; its two buttons get their texts here once.
  selectTilePos = add(Node::createNodeFromFile("slg_map_select_pos.ani"), 20'000);
  selectTilePos->setVisible(false);
  selectTilePos->At("btn_anim1/name_label")->setString(tr("loc_slg_map_button_relocation"));
  selectTilePos->At("btn_anim2/name_label")->setString(tr("loc_corps_set_assemble"));
  marches.Open();
}

// ---- Opening ----

void WindowSLGUnionMap::OnOpenWindow(const WindowParam&) {
  // The layout doubles as the sign that the opening has been done. The steps below would otherwise
  // add the flags and ask about the free move a second time.
  if (layout) return;  // it was open, and only comes to the front
  maxFps = GetSLGCfgNumberById(110);
  maxLimitTime = GetSLGCfgNumberById(111);
  DataSLGCreateUnit::ClearDecorationData();
  // Decorations and borders are both opened with this layout, so it has to be there before either
  // of them.
  layout = DataSLGCreateUnit::InitDecorationData();
  // The tile pool is made anew in the size of the current map, which differs between the scenes.
  spawnPoolObjTile = MapTiles(stage.GetTileNum());
  decorations.Open(layout);
  UpdateTileLayerVisible();
  UpdateUI();
  borders.Open(layout);
  UpdateChatView();
  // Flags that are already known when the map opens are put on it here, before the assembly tip is
  // brought up to date.
  for (const auto& [unitId, flag] : gSLGData.unitFlag) overlays.AddOneObjectFalg(flag);
  overlays.UpdateAssembleTip();
  OpenFreeMove();
}

// Marks all known marches as changed, by replacing the list of updates with a copy of the whole
// march table. UpdateMarch then has the full set to work on and not just the last batch.
void WindowSLGUnionMap::UpdateUI() {
  // Also what came in several batches while the map was loading.
  gSLGData.updateMarchMap = {gSLGData.march.begin(), gSLGData.march.end()};
  marches.UpdateMarch();
}

// Both answers are sent to the server, the refusal too. Without a corps, or without a free move on
// offer, the player isn't asked.
void WindowSLGUnionMap::OpenFreeMove() {
  if (!IsHasCorps() || !gSLGData.freeMigrate) return;
  // Runs when the server has answered, which may be after the player has begun to leave. The check
  // of quitSLG keeps the camera from moving over a map that ClearAllObject has taken down; an
  // empty city leaves the view where it is.
  const auto showCity = WhileOpen([this](const std::optional<TilePoint>& city) {
    if (city && !quitSLG) MoveCameraToPos(city->x, city->y, 0.5);
  });
  AskToConfirm(
      tr("loc_free_move_city_tips"), [showCity] { RequestSLGFreeMove(true, showCity); },
      [] { RequestSLGFreeMove(false); });
}

// An id of 0 or less means that there is nothing to remind of. An id without a building in the
// configuration opens no window either.
void WindowSLGUnionMap::CheckCapitalFreeMoveCity() {
  if (gSLGData.mapCapitalFreeMigrateCfgId <= 0) return;
  const auto building = GetSLGBuildingCfgById(gSLGData.mapCapitalFreeMigrateCfgId);
  if (building) OpenWindow(kCapitalMoveCityWindow, CapitalReminderParam{building});
}

// Players of several servers meet here, so the strip over the map shows their chat.
void WindowSLGUnionMap::UpdateChatView() {
  if (stage.GetSceneType() != SCENE_TYPE::SCENE_SLG_KVK) return;
  // Looks the strip up when the timer fires and captures nothing of this window. If there is no
  // strip by then, nothing happens.
  const auto show = [] {
    const auto strip =
        RefCast<ChatPreviewView>(WindowManager.GetCurrentWindowManager().GetWindowByID(ChatPreviewParam::kWindow));
    if (!strip) return;
    strip->UpdateChatView(CHAT_TYPE::chatKVK);
    strip->UpdateUI();
  };
  scheduleOnce(show, 0.01, "ChatUpdateKVK");  // it opens after the map
}

// The developers' menu can show the grid instead of the painted ground.
void WindowSLGUnionMap::UpdateTileLayerVisible() {
  const auto playerId = DataPlayer.GetPlayerID();
  // The setting is kept per player, with the id appended to the key; as long as no id is known,
  // the bare key is read.
  const bool isGrid = PreferencesStore.getBoolForKey("SLG_Show_Tile" + (playerId ? ToText(*playerId) : ""));
  constexpr int kLayers = 12, kGridLayers = 2;
  for (int number = 1; number <= kLayers; ++number) {
    const Ref<TiledLayer> layer = stage.GetMap()->getLayer("layer" + std::to_string(number));
    // With the grid on, layers 1 and 2 show and 3 to 12 are hidden; with it off, it is the other
    // way round. A map may lack some of the layers.
    if (layer) layer->setVisible(isGrid == (number <= kGridLayers));
  }
}

// ---- Leaving ----

void WindowSLGUnionMap::ClearAllObject() {
  // Set before anything is taken apart, because GetShownObjects and the answer to a free move test
  // it. Actions and marches are stopped while their nodes still exist, and the map node goes last,
  // since the steps before it still use it.
  quitSLG = true;
  root->stopAllActions();
  if (moveCity.anim) moveCity.anim->stopAllActions();
  marches.Leave();
  stage.ClearAnimCache();
  stage.GetMap()->removeAllChildren();
  root->removeChild(stage.GetMap());
}

// ---- What others see of it ----

std::vector<ShownMapObject> WindowSLGUnionMap::GetShownObjects() const {
  // After leaving, the nodes asked for below are no longer on the map.
  if (quitSLG) return {};
  std::vector<ShownMapObject> shown = marches.GetShown();
  for (const auto& [unitId, object] : unitMap) {
    // Leaves out entries without a unit record and those whose node isn't showing.
    if (!object.unit || !object.node->IsShown()) continue;
    const auto [x, y] = object.unit->point;
    shown.push_back({.unit = object.unit,
                     .tile = {static_cast<double>(x), static_cast<double>(y)},
                     .labels = overlays.GetLabels(unitId)});
  }
  // Sorts by distance from the middle of the screen, nearest first, and by id at equal distance,
  // so that the order doesn't depend on that of the tables. The 0.5 leads from a tile's corner to
  // its centre: with the middle at (10.5, 20.5), a unit on (10, 20) is at distance 0 and one on
  // (13, 24) at 5.
  const Point middle = stage.ScreenToTilePosFloat(GetScreenCenter());
  const auto rank = [&middle](const ShownMapObject& object) {
    // An entry without a unit must have a march, as its id is read without a check.
    const std::int64_t id = object.unit ? object.unit->id : object.march->id;
    return std::pair(std::hypot(object.tile.x + 0.5 - middle.x, object.tile.y + 0.5 - middle.y), id);
  };
  std::ranges::sort(shown, {}, rank);
  return shown;
}
