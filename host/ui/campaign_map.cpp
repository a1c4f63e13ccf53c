/*
 * Draws the points of DataWorldMap and the standing plants of GameScriptDataCenter as buttons, and
 * keeps the bubble windows over them in step. Refresh rebuilds the point nodes and the selected
 * point's bubble, while ShowAreas picks the areas with a bubble; both open and close windows
 * through Show, which records the ids in shown_. TellPlaces turns those ids into screen positions,
 * so it runs after Show and again when the camera moves. The selection lives in selected_ and in
 * DataWorldMap, and Select writes both. A separate listener counts newly reachable areas until the
 * window opens and resets the count.
 */
#include "host/ui/campaign_map.h"

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "host/call.h"
#include "host/clock.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/data/world_map.h"
#include "host/scene.h"
#include "host/script_handler.h"

namespace host {

namespace {

constexpr int kAreaRewards[] = {240, 241}, kPointReward = 242, kWayToRadar = 243;

std::string Translate(const std::string& key, const std::vector<std::string>& args = {}) {
  return GameScriptHandler.translate(key, args);
}

// An area without a row counts as level 0, so ShowAreas treats it as within reach of a radar at
// level 0 or above.
std::int64_t RadarLevelOf(std::int64_t areaId) {
  const Ref<ConfigRow> area = DataWorldMap.GetArea(areaId);
  return area ? area->intValue("radar_level") : 0;
}

// Points without a given position stand in a row.
Point PlaceOf(const WorldMapLevel& level) {
  // The level has to be an element of m_pLevel_Data itself, not a copy, because the fallback takes
  // its index from its address: the third element lands at {160, 0}. An empty x, tested as text,
  // marks a missing position, so a written 0 still counts as one.
  const Ref<ConfigRow> row = TD.getTable("ct_worldmap_point").row(level.ctCloudId);
  if (row && !row->strValue("x").empty()) return {row->doubleValue("x"), row->doubleValue("y")};
  return {80.0 * static_cast<double>(&level - DataWorldMap.m_pLevel_Data.data()), 0};
}

std::string NameOf(const WorldMapLevel& level) {
  const Ref<ConfigRow> row = TD.getTable("ct_worldmap_point").row(level.ctCloudId);
  // The name takes two lookups, from the point's row to its entity's row. If either is missing,
  // the level's own levelName is used.
  const Ref<ConfigRow> entity =
      row ? TD.getTable("ct_map_entity").row(row->intValue("map_entity_id")) : Ref<ConfigRow>();
  return entity ? Translate(entity->strValue("level_name")) : level.levelName;
}

// The middle of an area's points.
Point PlaceOfArea(std::int64_t areaId) {
  Point sum;
  int count = 0;
  for (const WorldMapLevel& level : DataWorldMap.m_pLevel_Data) {
    if (level.areaId != areaId) continue;
    const Point place = PlaceOf(level);
    sum = {sum.x + place.x, sum.y + place.y};
    ++count;
  }
  // An area without points gives {0, 0} and avoids a division by zero. Points at x 0 and 80 give
  // 40.
  return count == 0 ? sum : Point{sum.x / count, sum.y / count};
}

// The end is exclusive: with startAt 100 and endAt 200 a plant stands from 100 to 199. A missing
// start counts as already begun, a missing end as already over.
bool Stands(const TRBGvePoint& plant) {
  const std::int64_t now = clocks.serverTime / 1000;
  return plant.startAt.value_or(0) <= now && now < plant.endAt.value_or(0);
}

class CampaignMap : public WindowScene {
 public:
  void InitUI() override {
    LoadLayout("campaign_map.ani");
    root->At("home_btn/label")->setString(Translate("loc_campaign_home"));
    // The loop goes over the fields' addresses because it assigns the new nodes to them. Points
    // and plants get separate groups, so that either can be cleared without touching the other.
    for (Ref<Node>* group : {&points_, &plants_}) {
      *group = Node::create();
      GetUILayer()->addChild(*group);
    }
    // Runs with the window's updates, since a plant can appear or expire by time alone, without an
    // event.
    callbackOnUpdate = [this](double) { ShowPlants(); };
    OnClick([this](const Ref<Node>& button) { OnButton(button->buttonType(), button->buttonID()); });
  }

  void OnOpenWindow(const WindowParam&) override {
    // Opening the map marks the present radar level as seen. The next count in ConnectCampaignMap
    // starts from it, so areas up to this level are no longer new.
    DataWorldMap.seenRadarLevel = DataBuilding.GetRadarLevel();
    DataWorldMap.newAreaNum = 0;
    // Taken before Refresh, which shows the attack button and the reward for selected_.
    selected_ = DataWorldMap.getSelectLevel().ctCloudId;
    Refresh();
    ShowAreas();
  }

  bool OnDoEvent(const Event& event) override {
    using namespace EVENT_TYPE;
    switch (event.GetEvent()) {
      // A camera move changes where the bubbles belong on screen but not which ones show, so
      // nothing is rebuilt.
      case e_event_scene_camera_changed: TellPlaces(); break;
      case e_event_fetch_worldmap_done:
        Refresh();
        ShowAreas();
        break;
      case e_event_map_move_level:
        // The selection was changed in DataWorldMap, so it is copied from there; Select redraws
        // before the camera moves to the point.
        Select(DataWorldMap.getSelectLevel().ctCloudId);
        if (const WorldMapLevel* level = Find(selected_)) LookAt(PlaceOf(*level));
        break;
      case e_event_trigger_action_move_world_map_to_point_by_levelId:
        if (const auto* move = event.As<event_trigger_action_move_world_map_to_point_by_levelId>()) {
          // m_levelId is used as an area's id here: the camera goes to the middle of that area's
          // points.
          LookAt(PlaceOfArea(move->m_levelId));
        }
        break;
      case e_event_trigger_focus_world_map_history_battle:
        // m_mapPointId is matched against areaId in PointAt, not against a point's own id.
        if (const auto* focus = event.As<event_trigger_focus_world_map_history_battle>()) PointAt(focus->m_mapPointId);
        break;
      default: break;
    }
    return true;
  }

  // The layer handles the way home: clouds cover the map.
  void GoBack() override {
    EndUnforcedGuide();
    Tell("the way home", GameScriptHandler.callbackMainSceneOpenCloud);
  }
  bool AnswersBackKey() const override { return true; }

 private:
  // The player has done what a task's go-to pointed at here.
  static void EndUnforcedGuide() { Tell("end of the guide", GameScriptHandler.callbackOnClearUnforceGuide); }

  // The pointer leads into m_pLevel_Data, as PlaceOf needs, and holds only until that vector
  // changes. An unknown id gives null.
  static const WorldMapLevel* Find(std::int64_t point) {
    const auto& levels = DataWorldMap.m_pLevel_Data;
    const auto found = std::ranges::find(levels, point, &WorldMapLevel::ctCloudId);
    return found == levels.end() ? nullptr : &*found;
  }

  static void LookAt(const Point& place) {
    if (const auto scene = SceneManager.GetCurScene()) scene->GetGame()->SetCamera(place, {}, 0);
  }

  void OnButton(const std::string& type, const std::string& id) {
    // Answered before the id is read as a number, because stoll throws on an empty or non-numeric
    // text.
    if (type == "huicheng") return GoBack();
    const std::int64_t number = std::stoll(id);
    if (type == "dian") Select(number);
    if (type == "jingong") Attack(number);
    if (type == "gongchang") OpenPlant(number);
  }

  void Select(std::int64_t point) {
    selected_ = point;
    DataWorldMap.SetSelectLevelKey(point);
    Refresh();
  }

  void Attack(std::int64_t point) {
    EndUnforcedGuide();
    // The callback is given no point, so the selection has to be stored before it is called.
    DataWorldMap.SetSelectLevelKey(point);
    Tell("attack", GameScriptHandler.callbackOnPVEBattle);
  }

  // Opens the team of a plant's rally or, when there is none yet, the window that calls one.
  static void OpenPlant(std::int64_t plantId) {
    constexpr int kCall = 731, kTeam = 732;
    const auto plant = std::ranges::find(GameScriptDataCenter.gvePoints, plantId, &TRBGvePoint::pointId);
    // The plant may have left the list since its button was made; the tap then does nothing.
    if (plant == GameScriptDataCenter.gvePoints.end()) return;
    WindowManager.GetCurrentWindowManager().OpenWindow(
        plant->rallyId.value_or(0) > 0 ? kTeam : kCall, std::vector<NamedValue>{{"key", std::to_string(plantId)}});
  }

  // Points the guide's arrow at the first point of an area that still has to be won.
  void PointAt(std::int64_t areaId) {
    // First means first in the order of m_pLevel_Data. When the whole area is won, no event is
    // sent.
    for (const WorldMapLevel& level : DataWorldMap.m_pLevel_Data) {
      if (level.areaId != areaId || level.isOccupied) continue;
      event_trigger_layer_focus_button focus;
      // The path repeats the name that AddButton gives: point 12 is found as "point12/btn". It
      // needs the nodes that Refresh has made.
      focus.m_pButtonNode = points_->Find("point" + std::to_string(level.ctCloudId) + "/btn");
      return EventManager.PushEvent_Immiditly(focus.Make());
    }
  }

  // ---- What shows ----

  static Ref<Node> AddButton(const Ref<Node>& group, const std::string& name, const char* type, std::int64_t id,
                             const Point& place) {
    const Ref<Node> node = Node::createNodeFromFile("campaign_point.ani");
    node->setName(name + std::to_string(id));
    node->setPosition(place);
    // The type and id set here are what OnButton gets back on a tap, so a new type needs a branch
    // there.
    node->At("btn")->SetButton(type, std::to_string(id));
    group->addChild(node);
    return node;
  }

  // Replaces every point node, so a node kept from before no longer belongs to the map. The area
  // bubbles are left alone, because a new selection doesn't change them; callers with new map data
  // call ShowAreas as well.
  void Refresh() {
    points_->removeAllChildren();
    for (const WorldMapLevel& level : DataWorldMap.m_pLevel_Data) AddPoint(level);
    ShowReward();
  }

  // They come and go while the player looks.
  void ShowPlants() {
    std::vector<std::int64_t> standing;
    for (const TRBGvePoint& plant : GameScriptDataCenter.gvePoints) {
      if (Stands(plant)) standing.push_back(plant.pointId.value_or(0));
    }
    // Without this check the buttons would be rebuilt at every update. The comparison includes the
    // order, so a reordered list is drawn anew too.
    if (standing == shownPlants_) return;
    shownPlants_ = standing;
    plants_->removeAllChildren();
    constexpr double kApart = 60;
    // The plants stand in a row of their own at y 120, with x at 0, 60, 120 and so on.
    Point place{0, 2 * kApart};
    for (const std::int64_t id : standing) {
      AddButton(plants_, "plant", "gongchang", id, place)->At("btn/label")->setString(Translate("loc_campaign_plant"));
      place.x += kApart;
    }
  }

  void AddPoint(const WorldMapLevel& level) {
    const std::int64_t id = level.ctCloudId;
    // Decides both the label and the attack button. A held point says so whether or not it is
    // open; one that is neither names the radar level of its area.
    const bool isOpen = DataWorldMap.checkPointCanAttack(level.areaId, id);
    const Ref<Node> node = AddButton(points_, "point", "dian", id, PlaceOf(level));
    node->At("btn/label")->setString(NameOf(level));
    node->At("state_label")
        ->setString(level.isOccupied ? Translate("loc_campaign_held")
                    : isOpen         ? ""
                             : Translate("loc_campaign_beyond_radar", {std::to_string(RadarLevelOf(level.areaId))}));
    const Ref<Node> attack = node->At("attack_btn");
    // Selecting another point moves the button by way of Refresh, which builds the nodes again.
    attack->setVisible(isOpen && id == selected_);
    attack->SetButton("jingong", std::to_string(id));
    attack->At("label")->setString(Translate("loc_campaign_attack"));
  }

  // What shows already stays where it is, behind the windows that the player has opened since.
  void Show(int window, const char* field, std::int64_t id) {
    auto& windows = WindowManager.GetCurrentWindowManager();
    // exchange stores the new id and returns the old one; a window not yet in shown_ starts at 0.
    // Asking for id 5 twice leaves an open window alone, but opens it again if it was closed in
    // between. Id 0 means no bubble and closes the window.
    const bool isSame = std::exchange(shown_[window], id) == id;
    if (isSame && windows.IsWindowShow(window) == (id != 0)) return;
    if (id == 0) return windows.CloseWindow(window);
    windows.OpenWindow(window, std::vector<NamedValue>{{field, std::to_string(id)}});
  }

  void ShowReward() {
    const WorldMapLevel* level = Find(selected_);
    const Ref<ConfigRow> row = TD.getTable("ct_worldmap_point").row(selected_);
    const Ref<ConfigRow> entity =
        row ? TD.getTable("ct_map_entity").row(row->intValue("map_entity_id")) : Ref<ConfigRow>();
    // The reward shows only while the point is still to be won and its entity lists something in
    // show_item.
    const bool hasReward = level && !level->isOccupied && entity && !entity->strValue("show_item").empty();
    Show(kPointReward, "pointId", hasReward ? selected_ : 0);
    TellPlaces();
  }

  // Two contested areas show their rewards, and the first one out of the radar's reach shows the way to the radar.
  void ShowAreas() {
    // The set drops duplicates and sorts by id, so the areas with the lowest ids come first. With
    // radar level 3 and unconquered areas 1, 2, 4 and 5 that need levels 1, 2, 4 and 5, areas 1
    // and 2 show rewards and area 4 shows the way to the radar.
    std::set<std::int64_t> areas;
    for (const WorldMapLevel& level : DataWorldMap.m_pLevel_Data) {
      if (!level.isOccupied) areas.insert(level.areaId);
    }
    std::vector<std::int64_t> open;
    std::int64_t beyond = 0;
    for (const std::int64_t area : areas) {
      if (RadarLevelOf(area) <= DataBuilding.GetRadarLevel()) {
        open.push_back(area);
      } else if (beyond == 0) {
        beyond = area;
      }
    }
    // Slots without an area get 0, which closes a bubble left from before.
    for (int i = 0; i < 2; ++i) Show(kAreaRewards[i], "areaId", i < std::ssize(open) ? open[i] : 0);
    Show(kWayToRadar, "areaId", beyond);
    TellPlaces();
  }

  // The bubbles' current positions.
  void TellPlaces() {
    constexpr double kAbove = 50;
    const auto onScreen = [this](const Point& place) {
      // The offset is added in map coordinates, before the conversion, so it goes through the same
      // transformation as the place itself.
      return GetUILayer()->convertToWorldSpace({place.x, place.y + kAbove});
    };
    const auto scene = SceneManager.GetCurScene();
    const WorldMapLevel* level = Find(selected_);
    event_world_map_scale_pos places;
    // A bubble that doesn't show has id 0 here, and its position is then of no use to it.
    places.m_areaPos1 = onScreen(PlaceOfArea(shown_[kAreaRewards[0]]));
    places.m_areaPos2 = onScreen(PlaceOfArea(shown_[kAreaRewards[1]]));
    places.m_areaBtnPos = onScreen(PlaceOfArea(shown_[kWayToRadar]));
    places.m_pointPos = onScreen(level ? PlaceOf(*level) : Point{});
    places.m_fZoom = scene ? scene->GetGame()->GetCameraScale() : 1;
    EventManager.PushEvent_Immiditly(places.Make());
  }

  Ref<Node> points_, plants_;
  // What ShowPlants drew last; it starts empty, like the group.
  std::vector<std::int64_t> shownPlants_;
  std::int64_t selected_ = 0;
  std::map<int, std::int64_t> shown_;  // the area or point of each bubble, by its window
};

}  // namespace

Ref<WindowBase> CreateCampaignMap() { return MakeRef<CampaignMap>(); }

void ConnectCampaignMap() {
  EventManager.Listen(EVENT_TYPE::e_event_building_upgrade_complete, [](const Event&) {
    const int radar = DataBuilding.GetRadarLevel();
    // Counted afresh from the table rather than added up, so several upgrades don't count an area
    // twice. With level 2 seen and the radar now at 4, areas of levels 3 and 4 count, those of 2
    // and 5 don't.
    DataWorldMap.newAreaNum =
        static_cast<int>(std::ranges::count_if(TD.getTable("ct_worldmap_area").m_rows, [radar](const auto& area) {
          const std::int64_t level = area->intValue("radar_level");
          return level > DataWorldMap.seenRadarLevel && level <= radar;
        }));
  });
}

}  // namespace host
