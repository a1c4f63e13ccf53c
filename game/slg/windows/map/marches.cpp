/*
 * Sets up the layers and the selection panel for marches on the map, finds marches by key or
 * place, and keeps their size and the panel up to date. It all works on marchMap, where the role
 * in the key keeps a march, its airplane and a radar flight apart. Open has to run first, because
 * it creates the nodes that the other methods use. UpdateMarchSelect chooses a march and fills the
 * panel; UpdateSelected then moves the panel to the march's anim on each call and ends the
 * selection once that anim is gone.
 */
#include "game/slg/windows/map/marches.h"

#include <algorithm>
#include <cmath>

#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/player/player_records.h"
#include "game/slg/enums.h"
#include "game/slg/windows/window_630_slg_march_retreat.h"

namespace {

// How much longer a march is on its way; empty for one that stays somewhere.
std::string GetTimeLeft(const SLGMarchData& march) {
  const bool isOnItsWay = march.state == SLGTroopState::marching || march.state == SLGTroopState::backing;
  if (!isOnItsWay || !march.walking) return "";
  // Stops at zero if the march's end has passed before its record changes: with an end at second
  // 100, second 103 still shows 0.
  const std::int64_t left = std::max<std::int64_t>(0, march.walking->timing.EndSecond() - ServerSeconds());
  return "{T=rich/btn_consume_11_time.png} " + timeutils::FormatTimePeriod(left).text;
}

}  // namespace

// ---- Opening and leaving ----

void MapMarches::Open() {
  const auto add = [this](const Ref<Node>& node, int zOrder) {
    stage.GetMap()->addChild(node, zOrder);
    return node;
  };
  // The order from bottom to top is circle, lines, anims, panel. The circle thus lies under the
  // troops and the buttons above them.
  lineNode = add(Node::create(), 21'999);
  marchNode = add(Node::create(), 22'000);
  marchSelectUI = add(Node::createNodeFromFile("slg_march_name_btn.ani"), 32'000);
  marchSelectBottomUI = add(Node::createNodeFromFile("slg_march_bottom_circle.ani"), 10'000);
  marchSelectTime = marchSelectUI->At("time_label");
  marchSelectTime->setString("");
  marchSelectUI->At("btn/btn_anim1/btn_label")->setString(tr("loc_slg_recall"));
  marchSelectUI->At("btn/btn_anim2/btn_label")->setString(tr("loc_speedup_title"));
  marchSelectUI->OnClick([this](const Ref<Node>& button) {
    if (button->buttonType() != "btn" || !selectMarchId) return;
    if (marchSelectUI->getSkin() == "time") return;  // somebody else's
    // Looked up at the click and not when the panel opened, since the march may have been removed
    // or got a new record in between.
    const MarchObject* selected = Find({*selectMarchId});
    if (!selected) return;
    const std::string& id = button->buttonID();
    // 0 stands for a button that opens nothing.
    const int window = id == "1" ? kMarchRetreatWindow : id == "2" ? kMarchSpeedWindow : 0;
    if (window != 0) OpenWindow(window, SLGSelectMarchParam{selected->march});
  });
  // Hides the two new panel nodes and starts without a selection.
  ClearSelectMarch();
}

void MapMarches::Leave() {
  // The moves have callbacks that use this object and would go on to the next leg or remove
  // marches, so they have to end here.
  for (const auto& [key, march] : marchMap) {
    if (march.anim) march.anim->stopAllActions();
    if (march.tip) march.tip->stopAllActions();
  }
  // Parked lines have no parent, and only this list holds them.
  parkedLines.clear();
}

// ---- Looking them up ----

const MarchObject* MapMarches::Find(const MarchKey& key) const {
  // The pointer leads into marchMap and must not be kept across anything that may erase the entry,
  // such as RemoveMarch or ForgetEmpty.
  const auto found = marchMap.find(key);
  return found == marchMap.end() ? nullptr : &found->second;
}

std::vector<ShownMapObject> MapMarches::GetShown() const {
  std::vector<ShownMapObject> shown;
  for (const auto& [key, march] : marchMap) {
    // Only a march's own entry is reported, so its airplane doesn't count as a second march. Radar
    // flights have no record and drop out too.
    if (key.role != MarchRole::March || !march.march) continue;
    // A march without an anim of its own is placed where its airplane is.
    const MarchObject* airplane = march.anim ? nullptr : Find({key.id, MarchRole::Invade});
    const Ref<Node> anim = airplane ? airplane->anim : march.anim;
    if (!anim || !anim->IsShown()) continue;
    const auto [x, y] = stage.ScreenToTilePosFloat(anim->convertToWorldSpace({}));
    // Half a tile is taken off both ways: an anim at 12.5, 7.5 is reported at 12, 7.
    shown.push_back({.march = march.march, .tile = {x - 0.5, y - 0.5}});
  }
  return shown;
}

std::vector<Ref<SLGMarchData>> MapMarches::FindAt(const Point& place) const {
  // Measured along each axis, so the reach is a square: a march 20 to the left and 20 above still
  // counts.
  constexpr double kReach = 20;
  // An invasion's airplane stands for its march, unless it has its own record.
  const auto getMarch = [this](const MarchKey& key, const MarchObject& object) {
    if (object.march || key.role == MarchRole::Radar) return object.march;
    const MarchObject* other = Find({key.id, key.role == MarchRole::March ? MarchRole::Invade : MarchRole::March});
    return other ? other->march : Ref<SLGMarchData>();
  };
  std::vector<Ref<SLGMarchData>> found;
  for (const auto& [key, object] : marchMap) {
    const auto march = object.anim ? getMarch(key, object) : Ref<SLGMarchData>();
    if (!march) continue;
    const Point& at = object.anim->getPosition();
    if (std::abs(at.x - place.x) <= kReach && std::abs(at.y - place.y) <= kReach) found.push_back(march);
  }
  // Sorted by id, so the result doesn't depend on the order of the entries.
  std::ranges::sort(found, {}, [](const Ref<SLGMarchData>& march) { return march->id; });
  return found;
}

void MapMarches::ForgetEmpty(const MarchKey& key) {
  const auto found = marchMap.find(key);
  if (found == marchMap.end()) return;
  const MarchObject& object = found->second;
  // An entry with a record stays even if it has no nodes, so a hidden march can be shown again at
  // another level. Callers must not use their iterators after this, nor call it while they loop
  // over marchMap.
  if (!object.march && !object.anim && !object.tip && object.line.empty()) marchMap.erase(found);
}

// ---- All of them ----

void MapMarches::UpdateMarchScale() {
  const double zoom = MapStage::GetZoom();
  if (std::exchange(scaledMarchZoom, zoom) == zoom) return;  // new ones already have the right size
  for (const auto& [key, march] : marchMap) {
    if (march.anim) march.anim->setScale(MapStage::GetScale(march.viewParam == "default"));
  }
}

void MapMarches::ForgetTips() {
  for (auto& [key, march] : marchMap) {
    // A march's name can be made again from its record. A radar airplane's is made only together
    // with its anim, so it has to stay.
    if (key.role == MarchRole::March) stage.RemoveAnim(std::exchange(march.tip, {}));
  }
}

// ---- The selected march ----

void MapMarches::UpdateMarchSelect(std::int64_t marchId) {
  // Also called by UpdateOneMarch whenever the selected march is updated, which turns following on
  // again. If the march or its sender isn't found, the earlier selection stays as it is.
  isFollow = true;
  const auto found = marchMap.find({marchId});
  const Ref<SLGMarchData> march = found == marchMap.end() ? Ref<SLGMarchData>() : found->second.march;
  const auto sender = march && march->player ? GetSLGPlayerById(march->senderId) : Ref<PlayerSimpleRecord>();
  if (!sender) return;
  selectMarchId = marchId;
  marchSelectUI->setVisible(true);
  marchSelectBottomUI->setVisible(true);
  marchSelectBottomUI->playLoop("hero");
  if (found->second.tip) found->second.tip->setVisible(false);  // the panel has the name

  const int relation = GetTargetState(sender);
  constexpr const char* kCircles[] = {"green", "blue", "red"};
  // The relation counts from 1, so 1 gives green and 3 gives red. Other values would reach outside
  // the array.
  marchSelectBottomUI->setSkin(kCircles[relation - 1]);
  // With this skin the click handler ignores the buttons, and the name, power and hero below
  // aren't filled in.
  if (relation != SLGRelation::own) return marchSelectUI->setSkin("time");

  const Ref<Node> buttons = marchSelectUI->At("btn");
  if (march->state == SLGTroopState::battling) {
    marchSelectUI->setSkin("callback");
    buttons->setSkin("callback");
  } else if (march->state == SLGTroopState::assembling ||
             (march->state == SLGTroopState::marching && march->action == SLGAtkType::rally)) {
    // A rally looks the same while it gathers and while it marches.
    marchSelectUI->setSkin("muster");
  } else {
    marchSelectUI->setSkin("common");
    if (march->state == SLGTroopState::marching) buttons->setSkin("btn2");
    if (march->state == SLGTroopState::backing) buttons->setSkin("speed");
  }
  marchSelectUI->At("hero_hpbar/name_label")->setString(sender->name);
  marchSelectUI->At("hero_hpbar/fighting_label")
      ->setString("{T=rich/icon_fighting_capacity_12.png} " + ToText(march->power));
  if (!march->hero.empty()) UpdateHeroHead(marchSelectUI->At("hero_hpbar/army_card"), march->hero.front());
}

void MapMarches::ClearSelectMarch() {
  selectMarchId.reset();
  marchSelectUI->setVisible(false);
  marchSelectBottomUI->setVisible(false);
}

void MapMarches::ShowSelectedTip() {
  // Needs selectMarchId, so it has to be called before ClearSelectMarch. The name of a march that
  // fights is left as it is.
  const MarchObject* selected = selectMarchId ? Find({*selectMarchId}) : nullptr;
  if (!selected || !selected->march || selected->march->state == SLGTroopState::battling) return;
  if (selected->tip) selected->tip->setVisible(true);
}

Ref<Node> MapMarches::UpdateSelected() {
  const MarchObject* selected = selectMarchId ? Find({*selectMarchId}) : nullptr;
  // RemoveMarch only hides the panel. The selection itself ends here, when the anim is found
  // missing.
  if (!selected || !selected->anim) {
    ClearSelectMarch();
    return {};
  }
  // The panel and the circle aren't children of the anim, so they have to be moved after it on
  // each call.
  marchSelectUI->setPosition(selected->anim->getPosition());
  marchSelectBottomUI->setPosition(selected->anim->getPosition());
  marchSelectTime->setString(selected->march ? GetTimeLeft(*selected->march) : "");
  // Empty while the view isn't following, though the panel still moves along.
  return isFollow ? selected->anim : Ref<Node>();
}
