// What the player puts on the map: his city on another tile, or a boss that an event has given him. It shows as it will
// stand, over its nine tiles in green or red. He drags it, and confirms on the bar below it.
#include <algorithm>
#include <cmath>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/points.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_202_floating_window.h"
#include "game/icons/cost_text.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/map/slg_map.h"
#include "host/data/player.h"
#include "host/scene.h"
#include "host/ui/node.h"

namespace {

constexpr std::int64_t kMoveItem = 180140009;
// A delay just long enough to put work off until the current touch or call is over.
constexpr double kMoment = 0.01;  // seconds

void LockCamera(bool isLocked) { SceneManager.GetCurScene()->GetGame()->SetCameraInputLock(isLocked); }

void Hide(WindowSLGUnionMap& window, const PlacementPreview& preview) {
  if (preview.anim) preview.anim->setVisible(false);
  // The node is hidden, not destroyed, so that Show can use it again. Both previews share one
  // camera lock: if the city is hidden and the boss opens within the moment, the boss is up when
  // this runs and the camera stays locked.
  const auto unlock = [&window] {
    if (!window.moveCity.IsUp() && !window.moveBoss.IsUp()) LockCamera(false);  // another may have opened meanwhile
  };
  window.root->scheduleOnce(unlock, kMoment, "unlockCamera");
}

// ---- Where it may stand ----

void CheckTiles(const WindowSLGUnionMap& window, PlacementPreview& preview, const TilePoint& middle) {
  // Starts as true and turns false at the first tile that isn't free, but the loop goes on so that
  // all nine get their colour. For a middle of (10, 20) it covers x from 9 to 11 and y from 19 to
  // 21.
  preview.isMove = true;
  int number = 0;
  TileRect{middle.x - 1, middle.y - 1, 3, 3}.ForEach([&](int x, int y) {
    const bool isFree = window.IsTileFree(x, y);
    preview.anim->At("tile_anim/tile_anim" + ToText(++number))->setSkin(isFree ? "green" : "red");
    preview.isMove = preview.isMove && isFree;
  });
}

// ---- The bar ----

void OpenBar(const PlacementPreview& preview, const std::string& confirm,
             std::function<void(bool isConfirmed)> choose) {
  constexpr double kBelow = 30;
  const Ref<Node> bar = Node::createNodeFromFile("slg_build_btn_push.ani");
  bar->playAnimation("out");
  bar->setSkin("btn2");
  bar->At("btn_anim1/btn_label")->setString(tr("loc_pop_button_cancel"));
  bar->At("btn_anim2/btn_label")->setString(confirm);
  // Button 2 confirms, and another button of type btn cancels. The numbers match the labels set
  // above: btn_anim1 says cancel, btn_anim2 carries the text for confirming.
  bar->OnClick([choose = std::move(choose)](const Ref<Node>& button) {
    if (button->buttonType() == "btn") choose(button->buttonID() == "2");
  });
  const Point place = preview.anim->convertToWorldSpace({0, 0});
  OpenWindow(FloatingWindowParam{.node = bar, .position = Point{place.x, place.y - kBelow}});
}

void WarnOfPlace() { WarnKey("loc_migrate_location_invalid"); }

void MoveCity(bool hasItem, double price) {
  if (!hasItem && !DataPlayer.IsEnoughtDiamond(price)) {
    OpenWindow(kDiamondsShortWindow);
    return;
  }
  RequestSLGMoveCity(
      {.mapId = gSLGData.mapId, .itemId = kMoveItem, .useDiamond = !hasItem, .position = gSLGData.prepareMoveCityPos},
      1);
}

void ShowMoveCityBtnTips(WindowSLGUnionMap& window) {
  // One item pays for the move if the player has any, otherwise diamonds do. Both hasItem and the
  // price are captured when the bar opens, so MoveCity goes by what the bar has shown. An item
  // that isn't found gives a price of 0.
  const bool hasItem = GetItemNum(kMoveItem) > 0;
  const auto item = GetItemById(kMoveItem);
  const double price = item ? item->doubleValue("item_price") : 0;
  const std::string cost =
      hasItem ? "{T=" + GetResourcesIconPath(kMoveItem) + "} 1" : GetResShowTxt2(RESOURCE_CODE::LISTED_DIAMOND, price);
  OpenBar(window.moveCity, cost, window.WhileOpen([&window, hasItem, price](bool isConfirmed) {
    const bool isFree = window.moveCity.isMove;
    // The city's preview and bar go away whatever he chose, even when the place is refused with a
    // warning. The boss's bar stays in that case.
    window.HideMoveCityAnim();
    PostEvent(EVENT_TYPE::e_event_type_close_floating_window);
    if (isConfirmed) isFree ? MoveCity(hasItem, price) : WarnOfPlace();
  }));
}

void ShowBossBtnTips(WindowSLGUnionMap& window) {
  OpenBar(window.moveBoss, tr("loc_activity_slg_boss_call"), window.WhileOpen([&window](bool isConfirmed) {
    if (isConfirmed && !window.moveBoss.isMove) return WarnOfPlace();  // he can still drag it
    PostEvent(EVENT_TYPE::e_event_type_close_floating_window);
    window.HideMoveBossAnim();
    if (!isConfirmed || !gSLGData.prepareMoveBossPos) return;
    RequestSLGSendPlaceBoss({.activityId = gSLGData.bossActId.value_or(0),
                             .cfgId = gSLGData.actBossCfgId.value_or(0),
                             .point = *gSLGData.prepareMoveBossPos});
  }));
}

void ShowBar(WindowSLGUnionMap& window, const PlacementPreview& preview) {
  preview.isBoss ? ShowBossBtnTips(window) : ShowMoveCityBtnTips(window);
}

// ---- The finger ----

// The camera slowly follows the boss.
void FollowWithCamera(WindowSLGUnionMap& window, const TilePoint& finger, const TilePoint& tile) {
  constexpr double kNear = 0.5, kStep = 0.1;  // tiles
  const Point from = window.m_posBase;
  // The camera rests while it is within half a tile of the boss on both axes: 0.4 and 0.3 leave it
  // still, 0.6 and 0.3 move it. The distance is taken to the boss's corrected tile, but the step
  // heads for the finger's own.
  if (std::abs(from.x - tile.x) <= kNear && std::abs(from.y - tile.y) <= kNear) return;
  const Point next = GetTwoPointDisPos(from, {static_cast<double>(finger.x), static_cast<double>(finger.y)}, kStep);
  window.SendCamera(next.x, next.y);
}

void Drag(WindowSLGUnionMap& window, PlacementPreview& preview, const Touch& touch) {
  constexpr double kThreshold = 10;
  const double across = std::abs(touch.location.x - touch.startLocation.x);
  const double up = std::abs(touch.location.y - touch.startLocation.y);
  // Small movements don't count as a drag. The city follows once either axis passes 10, the boss
  // once both have: 30 across and 4 up moves the city but not the boss. Distances are from where
  // the touch began, not from the last event.
  if (!preview.isDragged || (preview.isBoss ? std::min(across, up) : std::max(across, up)) <= kThreshold) return;
  const TilePoint finger = window.stage.ScreenToTilePos(touch.location);
  const TilePoint tile{window.stage.CheckTileXValid(finger.x, 1), window.stage.CheckTileYValid(finger.y, 1)};
  preview.anim->setPosition(window.stage.TileToMapPos(tile).position);
  CheckTiles(window, preview, tile);
  (preview.isBoss ? gSLGData.prepareMoveBossPos : gSLGData.prepareMoveCityPos) = tile;
  if (preview.isBoss) FollowWithCamera(window, finger, tile);
}

void EndTouch(WindowSLGUnionMap& window, PlacementPreview& preview) {
  // isDragged is set by the press on the body, not by movement, so pressing the preview and
  // letting go brings its bar back. A touch that began elsewhere hides the preview. The flag is
  // reset even if the map is being left.
  const bool wasDragged = std::exchange(preview.isDragged, false);
  if (window.stage.IsLeaving() || !preview.IsUp()) return;
  wasDragged ? ShowBar(window, preview) : Hide(window, preview);
}

// ---- The preview ----

Ref<Node> Show(WindowSLGUnionMap& window, PlacementPreview& preview, const TilePoint& tile) {
  constexpr int kZOrder = 50'000;
  LockCamera(true);
  if (!preview.anim) {
    preview.anim = Node::createNodeFromFile(preview.isBoss ? "slg_map_event_boss.ani" : "slg_map_city.ani");
    window.stage.GetMap()->addChild(preview.anim, kZOrder);
    preview.anim->callbackButton = [&preview](const Ref<Node>& button, YXButtonEvent event) {
      const char* type = preview.isBoss ? "boss" : "city";
      if (event == YXButtonEventTouchDown && button->buttonType() == type) preview.isDragged = true;
    };
    // A moment later, because the touch that opened the preview isn't a touch on it.
    const auto listen = [&window, &preview] {
      const auto end = window.WhileOpen([&window, &preview](const Touch&) { EndTouch(window, preview); });
      // Set up once, with the node, and used each time the preview is shown again. It doesn't
      // swallow touches, because the same touch must also reach the body's button, whose callback
      // sets isDragged. A cancelled touch ends like a finished one.
      preview.anim->SetTouchListener(
          {.began = [](const Touch&) { return true; },
           .moved = [&window, &preview](const Touch& touch) { Drag(window, preview, touch); },
           .ended = end,
           .cancelled = end,
           .swallow = false});
    };
    preview.anim->scheduleOnce(listen, kMoment, "listen");
  }
  // Clears a press left over from an earlier showing, which would make the next touch anywhere
  // drag the preview.
  preview.isDragged = false;
  preview.anim->setVisible(true);
  preview.anim->setPosition(window.stage.TileToMapPos(tile).position);
  return preview.anim;
}

void ShowTiles(WindowSLGUnionMap& window, PlacementPreview& preview, const TilePoint& tile) {
  constexpr double kScale = 0.4;
  preview.anim->At("body_btn")->setSwallowTouches(false);
  preview.anim->At("body_btn")->setVisible(true);
  preview.anim->At("tile_anim")->setVisible(true);
  preview.anim->At("tile_anim")->setScale(kScale);
  CheckTiles(window, preview, tile);
  // The preview may be hidden again before the moment is over, and a bar without its preview would
  // then open.
  const auto showBar = [&window, &preview] {
    if (preview.IsUp()) ShowBar(window, preview);
  };
  preview.anim->scheduleOnce(showBar, kMoment, "bar");
}

}  // namespace

void WindowSLGUnionMap::HideMoveCityAnim() { Hide(*this, moveCity); }
void WindowSLGUnionMap::HideMoveBossAnim() { Hide(*this, moveBoss); }

bool WindowSLGUnionMap::IsTileFree(int x, int y) const {
  // The bounds are tested first, since the lookups below take the tile as an index. Whatever
  // stands on the tile blocks it, be it a unit or a decoration, and so does a chunk filled in
  // layer1. Without a layout no tile is free; with one, a negative entry closes the tile.
  const bool isInside = x >= 0 && y >= 0 && x < stage.GetTileNum() && y < stage.GetTileNum();
  if (!isInside || spawnPoolObjTile.At(x, y)) return false;
  const Ref<TiledLayer> closed = stage.GetMap()->getLayer("layer1");
  if (closed && closed->HasTile(x / kChunk, y / kChunk)) return false;
  return layout && layout->mapPosCfg.At(x, y) >= 0;
}

void WindowSLGUnionMap::PrepareMoveCity() {
  if (!gSLGData.prepareMoveCityPos) return;
  const TilePoint tile = *gSLGData.prepareMoveCityPos;
  const Ref<Node> city = Show(*this, moveCity, tile);
  Ref<SLGUnitData> unit = GetSLGUnitById(gSLGData.selfUnitId.value_or(0));
  if (!unit) {
    unit = MakeRef<SLGUnitData>();
    unit->city = MakeRef(SLGCity{.pid = DataPlayer.GetPlayerID().value_or(0)});
  }
  DataSLGCreateUnit::UpdateCitySkin(city, *unit);
  ShowTiles(*this, moveCity, tile);
}

void WindowSLGUnionMap::PrepareBossCity() {
  std::optional<TilePoint> start;
  if (const SLGMapDesc* desc = GetCurrentSLGMapDesc()) start = desc->coord;
  if (const auto unit = GetSLGUnitById(gSLGData.selfUnitId.value_or(0))) {
    gSLGData.selfShadowPoint = unit->city ? unit->city->shadowPoint : std::nullopt;
  }
  const auto& shadow = gSLGData.selfShadowPoint;
  // The shadow's place wins over the map's own coordinate, unless either of its parts is 0. So (0,
  // 35) is passed over, while (12, 35) becomes the start.
  if (shadow && shadow->x != 0 && shadow->y != 0) start = shadow;
  // Stored even when empty, so that no place from an earlier call is left for the bar to send.
  gSLGData.prepareMoveBossPos = start;
  if (!start) return;
  MoveCameraToPos(start->x, start->y);
  const Ref<Node> boss = Show(*this, moveBoss, *start);
  if (const auto row = GetAssembleMonsterById(gSLGData.actBossCfgId.value_or(0))) {
    boss->At("body")->changeFile(row->strValue("model"));
  }
  boss->setSkin("F20");
  boss->playLoop("summon");
  ShowTiles(*this, moveBoss, *start);
  // Red until he drags it, whatever the check has found.
  for (int number = 1; number <= 9; ++number) boss->At("tile_anim/tile_anim" + ToText(number))->setSkin("red");
}
