// The map window itself: how it is built with its scene, opened, and taken down when the player leaves.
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
#include "game/slg/windows/window_630_slg_march_retreat.h"
#include "host/data/player.h"
#include "host/platform.h"
#include "host/scene.h"

namespace {

struct MapKind {
  int sceneType, TileNum;
  const char *file, *corners;
  double cornerScale;
};
constexpr const char* kPlainCorners = "slg_map_corner_decorate.ani";
constexpr MapKind kUnionMap{SCENE_TYPE::SCENE_SLG_UNION, 110, "map_basetile_union.tmx", kPlainCorners, 1.98};
constexpr MapKind kOtherMaps[] = {
    {SCENE_TYPE::SCENE_SLG_KVK, 350, "map_basetile_kvk_2.tmx", "slg_map_corner_decorate_dust.ani", 6.02},
    {SCENE_TYPE::SCENE_SLG_CAPITAL, 410, "map_basetile_capital_2.tmx", kPlainCorners, 7.02},
};

const MapKind& GetMapKind(int sceneType) {
  const auto found = std::ranges::find(kOtherMaps, sceneType, &MapKind::sceneType);
  return found == std::end(kOtherMaps) ? kUnionMap : *found;
}

// The frame around the map.
void AddCorners(const WindowSLGUnionMap& window, const MapKind& kind) {
  const int last = kind.TileNum - 1;
  const auto [right, block] = window.TileToMapPos(last, 0);
  const Point top = window.TileToMapPos(0, 0).position, left = window.TileToMapPos(0, last).position;
  const Point bottom = window.TileToMapPos(last, last).position;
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
    window.map->addChild(corner, 10);
  }
}

const RegisterWindow<WindowSLGUnionMap> kUnionMapWindow(620);

}  // namespace

WindowSLGUnionMap::~WindowSLGUnionMap() = default;

// ---- Building ----

void WindowSLGUnionMap::InitUI() {
  sceneType = SceneManager.GetCurScene()->GetSceneType();
  const MapKind& kind = GetMapKind(sceneType);
  TileNum = kind.TileNum;
  SetZOrderLayer(1);
  AlignCenter();
  callbackOnUpdate = [this](double delta) { OnUpdate(delta); };
  root = GetUILayer();
  map = TiledMap::create(kind.file);
  root->addChild(map);
  AddCorners(*this, kind);

  const auto add = [this](const Ref<Node>& node, int zOrder) {
    map->addChild(node, zOrder);
    return node;
  };
  const auto addHidden = [&](const char* file, int zOrder) {
    const Ref<Node> node = add(Node::createNodeFromFile(file), zOrder);
    node->setVisible(false);
    return node;
  };
  selectTilePos = addHidden("slg_map_select_pos.ani", 20'000);
  selectTilePos->At("btn_anim1/name_label")->setString(tr("loc_slg_map_button_relocation"));
  selectTilePos->At("btn_anim2/name_label")->setString(tr("loc_corps_set_assemble"));
  kvkAlliLineNode = add(Node::create(), 20);
  lineNode = add(Node::create(), 21'999);
  marchNode = add(Node::create(), 22'000);
  marchSelectUI = addHidden("slg_march_name_btn.ani", 32'000);
  marchSelectBottomUI = addHidden("slg_march_bottom_circle.ani", 10'000);
  marchSelectUI->At("btn/btn_anim1/btn_label")->setString(tr("loc_slg_recall"));
  marchSelectUI->At("btn/btn_anim2/btn_label")->setString(tr("loc_speedup_title"));
  marchSelectTime = marchSelectUI->At("time_label");
  marchSelectTime->setString("");
  marchSelectUI->OnClick([this](const Ref<Node>& button) {
    if (button->buttonType() != "btn" || !selectMarchId) return;
    if (marchSelectUI->getSkin() == "time") return;  // somebody else's
    const auto selected = marchMap.find({*selectMarchId});
    if (selected == marchMap.end()) return;
    const std::string& id = button->buttonID();
    const int window = id == "1" ? kMarchRetreatWindow : id == "2" ? kMarchSpeedWindow : 0;
    if (window != 0) OpenWindow(window, SLGSelectMarchParam{selected->second.march});
  });
}

// ---- Opening ----

void WindowSLGUnionMap::OnOpenWindow(const WindowParam&) {
  if (mapMaxViewCfg) return;  // it was open, and only comes to the front
  const ConfigTable& levels = TD.getTable("ct_slg_hv_setting");
  mapViewCfg = mapMaxViewCfg = levels.row(1);
  mapMinViewCfg = levels.row(static_cast<std::int64_t>(levels.count()));
  maxFps = GetSLGCfgNumberById(110);
  maxLimitTime = GetSLGCfgNumberById(111);
  InitDecorationData();
  UpdateTileLayerVisible();
  UpdateUI();
  UpdateKVKAlliOccupyLine(gSLGData.slgChunkMap);
  UpdateChatView();
  for (const auto& [unitId, flag] : gSLGData.unitFlag) AddOneObjectFalg(flag);
  UpdateAssembleTip();
  OpenFreeMove();
}

void WindowSLGUnionMap::UpdateUI() {
  // Also what came in several batches while the map was loading.
  gSLGData.updateMarchMap = {gSLGData.march.begin(), gSLGData.march.end()};
  UpdateMarch();
}

void WindowSLGUnionMap::OpenFreeMove() {
  if (!IsHasCorps() || !gSLGData.freeMigrate) return;
  const auto showCity = WhileOpen([this](const std::optional<TilePoint>& city) {
    if (city && !quitSLG) MoveCameraToPos(city->x, city->y, 0.5);
  });
  AskToConfirm(
      tr("loc_free_move_city_tips"), [showCity] { RequestSLGFreeMove(true, showCity); },
      [] { RequestSLGFreeMove(false); });
}

void WindowSLGUnionMap::CheckCapitalFreeMoveCity() {
  if (gSLGData.mapCapitalFreeMigrateCfgId <= 0) return;
  const auto building = GetSLGBuildingCfgById(gSLGData.mapCapitalFreeMigrateCfgId);
  if (building) OpenWindow(kCapitalMoveCityWindow, CapitalReminderParam{building});
}

void WindowSLGUnionMap::UpdateUnitFlag() {
  for (const auto& [unitId, flag] : gSLGData.addUnitFlag) AddOneObjectFalg(flag);
  for (const std::int64_t unitId : gSLGData.removeUnitFlag) RemoveOverlay(Overlay::unitFlag, unitId);
}

// Players of several servers meet here, so the strip over the map shows their chat.
void WindowSLGUnionMap::UpdateChatView() {
  if (sceneType != SCENE_TYPE::SCENE_SLG_KVK) return;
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
  const bool isGrid = PreferencesStore.getBoolForKey("SLG_Show_Tile" + (playerId ? ToText(*playerId) : ""));
  constexpr int kLayers = 12, kGridLayers = 2;
  for (int number = 1; number <= kLayers; ++number) {
    const Ref<TiledLayer> layer = map->getLayer("layer" + std::to_string(number));
    if (layer) layer->setVisible(isGrid == (number <= kGridLayers));
  }
}

// ---- Leaving ----

void WindowSLGUnionMap::ClearAllObject() {
  quitSLG = true;
  root->stopAllActions();
  if (moveCity.anim) moveCity.anim->stopAllActions();
  for (const auto& [key, march] : marchMap) {
    if (march.anim) march.anim->stopAllActions();
    if (march.tip) march.tip->stopAllActions();
  }
  ClearAnimCache();
  map->removeAllChildren();
  root->removeChild(map);
}

// ---- What others see of it ----

std::vector<ShownMapObject> WindowSLGUnionMap::GetShownObjects() const {
  if (quitSLG) return {};
  std::vector<ShownMapObject> shown;
  for (const auto& [unitId, object] : unitMap) {
    if (!object.unit || !object.node->IsShown()) continue;
    const auto [x, y] = object.unit->point;
    ShownMapObject& entry = shown.emplace_back(
        ShownMapObject{.unit = object.unit, .tile = {static_cast<double>(x), static_cast<double>(y)}});
    for (const auto& nodes : overlays) {
      const auto label = nodes.find(unitId);
      if (label != nodes.end()) entry.labels.push_back(label->second);
    }
  }
  for (const auto& [key, march] : marchMap) {
    if (key.role != MarchRole::March || !march.march) continue;
    const auto airplane = marchMap.find({key.id, MarchRole::Invade});
    const Ref<Node> anim = march.anim || airplane == marchMap.end() ? march.anim : airplane->second.anim;
    if (!anim || !anim->IsShown()) continue;
    const auto [x, y] = ScreenToTilePosFloat(anim->convertToWorldSpace({}));
    shown.push_back({.march = march.march, .tile = {x - 0.5, y - 0.5}});
  }
  const Point middle = ScreenToTilePosFloat(GetScreenCenter());
  const auto rank = [&middle](const ShownMapObject& object) {
    const std::int64_t id = object.unit ? object.unit->id : object.march->id;
    return std::pair(std::hypot(object.tile.x + 0.5 - middle.x, object.tile.y + 0.5 - middle.y), id);
  };
  std::ranges::sort(shown, {}, rank);
  return shown;
}
