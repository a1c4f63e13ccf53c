// The scrum war's map: its buildings with their holders, the skills that act on them, and the leaders' marks.
#include <array>
#include <cmath>
#include <set>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/map_marks.h"
#include "game/common/points.h"
#include "game/common/register_window.h"
#include "game/common/rounding.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/corps_battle4/windows/building_kinds.h"
#include "game/corps_battle4/windows/window_1202_corps_battle4_build_tips.h"
#include "game/player/config_models.h"
#include "game/player/player_icons.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/scene.h"
#include "host/ui/widgets.h"

namespace {

// Entries of a point's skill list beyond the fourth have no slot and aren't shown. kShield is
// compared with a skill's id.
constexpr int kSlots = 4, kShield = 4;

// Each kind of overlay lies above all of the kinds before it, across the whole map.
enum MapOrder { kBuilding = 1000, kSkillCount = 2000, kBadge = 3000, kNumber = 4000, kName = 5000, kWords = 6000 };

// The mask is a child of the icon and disappears with it. The count lies in an overlay of its own
// on the map, so it has to be shown and hidden separately.
struct SkillSlot {
  Ref<Node> icon, count;
  Ref<RadialFill> mask;
};
struct Unit {
  Ref<Node> building, badge, name, words;
  std::array<SkillSlot, kSlots> slots;
  std::map<int, std::vector<Ref<Node>>> loops;  // by skill; without nodes while it is being cast
  double nextEnd = 0;                           // server second after which the next skill has run out; 0: none does
};

bool IsActive(const ScrumWarPointSkillRecord& skill) {
  // At least one whole second must be left. With an end at 100, the skill is active at 99.0 and no
  // longer at 99.1, where the floor gives 0.
  return !skill.timing || std::floor(skill.timing->EndTime() - ExactServerSeconds()) > 0;
}

// The skills lie above each other in this order.
int GetSkillOrder(int skillId) {
  // The result serves as the drawing order and also as the tag by which Cast finds a running loop.
  switch (skillId) {
    case 1: return 4;
    case 2: return 2;
    case 3: return 1;
    default: return 3;
  }
}

// Builds one Unit for each config row, then paints the stored points over them. After that, events
// repaint just the points queued in the store, and a check on each update removes skills that have
// run out. While a skill is being aimed, a tap on a building uses it instead of opening the
// building's tip.
class WindowCorpsBattle4Map : public WindowScene {
 public:
  void InitUI() override {
    AlignCenter();
    root = GetUILayer();
    map_ = Node::createNodeFromFile("map_corps_scuffle_ui.ani");
    root->addChild(map_);
    // The units must exist before the points are painted, because UpdateUnitView skips a point
    // without a unit.
    for (const auto& row : TD.getTable("ct_activity_corps_scrum_map").m_rows) MakeUnit(*row);
    for (const auto& [id, point] : gCorpsBattle4Data.GetAllPoint()) UpdateUnitView(*point, true);
    callbackOnUpdate = [this](double) { EndSkills(); };
    map_->scheduleOnce([] { ChangeCamera({}, 0.42); }, 0.01, "corpsBattle4Map");
    // Marks that arrived before the window opened are still queued, so they are painted now.
    UpdateUnitFlag();
  }

  void OnOpenWindow(const WindowParam&) override {}

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_corps_battle4_skill_using: UsingSkill(); break;
      case EVENT_TYPE::e_event_scene_clicked: StopAiming(); break;
      case EVENT_TYPE::e_event_type_corps_battle4_update_unit:
        // The exchange empties the queue before painting starts, so an id queued meanwhile waits
        // for the next event instead of disturbing the loop.
        for (const int id : std::exchange(gCorpsBattle4Data.updatePoint, {})) {
          if (const auto point = gCorpsBattle4Data.GetPointById(id)) UpdateUnitView(*point, false);
        }
        break;
      case EVENT_TYPE::e_event_type_corps_battle4_update_flag: UpdateUnitFlag(); break;
      case EVENT_TYPE::e_event_type_corps_battle4_remove_flag:
        for (const int id : std::exchange(gCorpsBattle4Data.removeFlag, {})) {
          if (Unit* unit = FindUnit(id)) unit->building->At("bubble_symbol")->setVisible(false);
        }
        break;
      case EVENT_TYPE::e_event_type_corps_battle4_update_camera: GoToOwnStation(); break;
      default: break;
    }
    return true;
  }

 private:
  Unit* FindUnit(int pointId) {
    // A point from the server may have no row in the config table; callers get null for it and
    // skip it.
    const auto found = units_.find(pointId);
    return found == units_.end() ? nullptr : &found->second;
  }

  // ---- The buildings ----

  Ref<Node> CreateAnimByOrder(const char* file, MapOrder order, const Ref<Node>& target) {
    const Ref<Node> overlay = Node::createNodeFromFile(file);
    // Overlays are children of the map and not of their building, since the order that keeps all
    // badges above all buildings works among siblings. The target's origin therefore has to be
    // converted into the map's space.
    overlay->setPosition(map_->convertToNodeSpace(target->convertToWorldSpace({})));
    map_->addChild(overlay, order);
    return overlay;
  }

  void MakeUnit(const ConfigRow& row) {
    const int id = row.int32Value("id");
    Unit& unit = units_[id];
    unit.building = Node::createNodeFromFile(row.strValue("point_ani"));
    unit.building->setPosition(ReadPoint(row.strValue("pos")));
    // The building is placed and added before its overlays are made, as they read their position
    // from nodes inside it.
    map_->addChild(unit.building, kBuilding);
    for (const char* part : {"war_symbol", "bubble_symbol", "skill_select"}) unit.building->At(part)->setVisible(false);
    const Ref<Node> button = unit.building->At("build_btn");
    button->setSwallowTouches(false);
    button->setTag(id);
    unit.building->OnClick([this, id](const Ref<Node>& tapped) {
      if (tapped->buttonType() == "build") TapUnit(id, tapped->getParent());
    });

    const Ref<Node> corps = unit.building->At("corps_anim");
    CreateAnimByOrder("corps_scuffle_map_build_occupy_corps1.ani", kNumber, corps)
        ->At("number_label")
        ->setString(ToText(id));
    unit.badge = CreateAnimByOrder("corps_scuffle_map_build_occupy_corps3.ani", kBadge, corps)->At("badge_corps_anim");
    // The badge and the name start as those of an unheld building and stay so until a point with
    // an occupier is painted.
    UpdateAllianceIconAndName(unit.badge, {}, AllianceSimpleRecord());
    unit.name = CreateAnimByOrder("corps_scuffle_map_build_occupy_corps2.ani", kName, corps);
    unit.name->At("name_label")->setString(tr("loc_corps_scrum_no_one_station"));
    unit.words = CreateAnimByOrder("corps_scuffle_map_build_occupy_word.ani", kWords, unit.building);
    for (const char* label : {"fight_label", "destroy_label"}) unit.words->At(label)->setString("");
    // Decided once by the building's type. UpdateUnitView sets the text for other kinds too, but
    // it stays hidden there.
    unit.words->At("destroy_label")->setVisible(row.intValue("type") == kScrumFactory);
    for (int slot = 0; slot < kSlots; ++slot) {
      SkillSlot& shown = unit.slots[slot];
      // Slots count from 0 and the nodes from 1: slot 0 is "skill_1", slot 3 is "skill_4".
      shown.icon = corps->At("skill_" + ToText(slot + 1));
      shown.icon->setVisible(false);
      shown.count =
          CreateAnimByOrder("corps_scuffle_map_build_skill_num.ani", kSkillCount, shown.icon)->At("number_label");
      shown.count->setString("");
      shown.mask = RadialFill::create("corps_scuffle_skill_mask.png");
      shown.mask->setScale(0.75);
      shown.mask->setAnchorPoint({0, 0});
      shown.mask->setVisible(false);
      shown.icon->addChild(shown.mask);
    }
  }

  void UpdateUnitView(const ScrumWarPointRecord& point, bool isInitial) {
    Unit* unit = FindUnit(point.id);
    if (!unit) return;
    const bool isOwnStation = point.occupier && point.occupier->alliId == gCorpsData.corpsId &&
                              point.occupier->player && DataPlayer.GetPlayerID() == point.occupier->player->playerId;
    int& station = gCorpsBattle4Data.selfPlayerPoint;
    // The second test catches a station that was lost. If the player moves from 7 to 9, painting 7
    // first sets 0 and then 9; painting 9 first sets 9, and 7 no longer matches. Both orders end
    // at 9.
    if (isOwnStation || station == point.id) {
      station = isOwnStation ? point.id : 0;
      PostEvent(EVENT_TYPE::e_event_type_corps_battle4_update_head);
    }
    std::string skin = "white";
    if (point.occupier) {
      const auto holder = gCorpsBattle4Data.GetAlliancesById(point.occupier->alliId);
      // A holder whose alliance record isn't stored is shown with an empty record.
      UpdateAllianceIconAndName(
          unit->badge, unit->name->At("name_label"), holder ? holder->alliance : AllianceSimpleRecord(), true);
      unit->building->At("war_symbol")->setVisible(point.attackingBy != 0);
      unit->building->At("bubble_symbol")->setVisible(false);
      // Green is the player's own station, blue another point of his alliance, red a point of a
      // different one; white stays for a point without an occupier.
      skin = isOwnStation ? "green" : point.occupier->alliId == gCorpsData.corpsId ? "blue" : "red";
    }
    unit->building->At("bottom_anim")->setSkin(skin);
    unit->name->setSkin(skin);

    const Ref<Node> benefit = unit->words->At("fight_label");
    benefit->setVisible(point.benefit != 0);
    // Gives percent with up to four decimals: 0.12345678 becomes 123457 / 10,000 = 12.3457. The
    // sign is dropped because the choice of text already tells up from down; a benefit of 0 is
    // hidden above.
    benefit->setString(tr(point.benefit > 0 ? "loc_corps_scrum_buff_up" : "loc_corps_scrum_buff_down",
                          {std::abs(std::round(point.benefit * 1e6) / 1e4)}));
    unit->words->At("destroy_label")->setString(tr("loc_corps_scrum_destruction", {FormatDestruction(point.destroy)}));
    ShowSkills(*unit, point, isInitial);
  }

  void TapUnit(int id, const Ref<Node>& building) {
    const auto row = gCorpsBattle4Data.GetMapPointCfgById(id);
    // Outside aiming, a tap opens the building's tip. While aiming, it sends the skill or warns
    // about a wrong target; aiming itself ends in StopAiming.
    if (!isAiming_) {
      OpenWindow(ScrumBuildingTipParam{building->convertToWorldSpace({}), row});
    } else if (IsUnitUseSkill(id)) {
      RequestUseSkillPoint(gCorpsBattle4Data.useSkinId, id);
    } else {
      WarnKey("loc_corps_scrum_skill_target_wrong_tips");
    }
  }

  // ---- Skills that act on a building ----

  void ShowSkills(Unit& unit, const ScrumWarPointRecord& point, bool isInitial) {
    std::set<int> active;
    // Worked out anew from the skills still active, so an end that has passed doesn't trigger
    // EndSkills again.
    unit.nextEnd = 0;
    for (std::size_t i = 0; i < kSlots; ++i) {
      const bool isUsed = i < point.skill.size() && IsActive(point.skill[i]);
      unit.slots[i].icon->setVisible(isUsed);
      unit.slots[i].count->setVisible(isUsed);
      if (!isUsed) continue;
      const ScrumWarPointSkillRecord& skill = point.skill[i];
      active.insert(skill.cfgId);
      ShowSlot(unit.slots[i], skill);
      // An entry in `loops` means that the skill is already on show, so a repaint doesn't start it
      // again. When the window opens, running skills go straight to their loop; one that appears
      // later is cast first.
      if (!unit.loops.contains(skill.cfgId)) isInitial ? PlayLoop(point.id, skill.cfgId) : Cast(point.id, skill.cfgId);
      if (skill.timing) {
        const double end = skill.timing->EndTime() - 1;  // in its last second it doesn't show any more
        // 0 stands for "none yet" and must not enter the minimum, or it would win against any real
        // time.
        unit.nextEnd = unit.nextEnd == 0 ? end : std::min(unit.nextEnd, end);
      }
    }
    // Removes the animations of skills that are gone. erase returns the next entry, so the loop
    // moves on by itself only when it keeps one.
    for (auto loop = unit.loops.begin(); loop != unit.loops.end();) {
      if (active.contains(loop->first)) {
        ++loop;
        continue;
      }
      for (const Ref<Node>& node : loop->second) node->removeFromParent();
      loop = unit.loops.erase(loop);
    }
  }

  static void ShowSlot(const SkillSlot& slot, const ScrumWarPointSkillRecord& skill) {
    const auto row = GetBCorpsBattle4SkillById(skill.cfgId);
    slot.icon->changeTextureName(row ? row->strValue("icon") : "");
    // Runs after ShowSkills has made the count visible, and hides it again for skills whose row
    // has no layers.
    slot.count->setVisible(row && row->intValue("layer") != 0);
    slot.count->setString(ToText(skill.count));
    // A repaint starts a new tween, so the earlier one has to stop or both would set the
    // percentage.
    slot.mask->stopAllActions();
    slot.mask->setVisible(skill.timing.has_value());
    // A duration of 0 would divide by zero below.
    if (!skill.timing || skill.timing->duration <= 0) return;
    const double left = std::floor(skill.timing->EndTime() - ExactServerSeconds());
    // The share of the time already gone. With 45 of 60 seconds left it is 100 - 75 = 25, and the
    // tween then runs from 25 to 100 in those 45 seconds.
    const double from = RoundUp(100 - left / static_cast<double>(skill.timing->duration) * 100);
    slot.mask->setPercentage(from);
    // The tween runs on the mask itself, so it takes a plain pointer; a Ref would let the mask
    // hold itself through its own action.
    slot.mask->tween(left, [mask = slot.mask.get(), from](double share) {
      mask->setPercentage(from + (100 - from) * share);
    });
  }

  void Cast(int pointId, int skillId) {
    Unit& unit = units_.at(pointId);
    const auto row = GetBCorpsBattle4SkillById(skillId);
    const std::string files = row ? row->strValue("skill_cast") : "";
    // A skill without cast files goes straight to its loop.
    if (files.empty()) return PlayLoop(pointId, skillId);
    // Creates the entry before any animation ends, so a repaint during the cast finds the skill
    // and doesn't cast it twice.
    std::vector<Ref<Node>>& nodes = unit.loops[skillId];
    int order = GetSkillOrder(skillId);
    for (const std::string& file : split(files, ",")) {
      const Ref<Node> cast = Node::createNodeFromFile(file);
      // The cast's nodes start one step above the order of the skill's loop and get no tag, so the
      // search for a running loop can't find them.
      unit.building->At("build_anim")->addChild(cast, ++order);
      nodes.push_back(cast);
      cast->playAnimation("chuxian");
      cast->callbackAnimEnd = [this, pointId, skillId](const Ref<Node>& node, const std::string&) {
        Unit& shown = units_.at(pointId);
        const auto loop = shown.loops.find(skillId);
        // The skill may have run out before its cast ended. Then ShowSkills has already removed
        // the entry with its nodes, and no loop may start.
        if (loop == shown.loops.end() || std::erase(loop->second, node) == 0) return;
        node->removeFromParent();
        // With two cast files, the first to end starts the loop; the second finds the tagged child
        // and doesn't start another.
        if (!shown.building->At("build_anim")->getChildByTag(GetSkillOrder(skillId))) PlayLoop(pointId, skillId);
      };
    }
  }

  void PlayLoop(int pointId, int skillId) {
    Unit& unit = units_.at(pointId);
    // Makes the entry even if the skill has no loop files, so that ShowSkills doesn't start it
    // again at the next repaint.
    std::vector<Ref<Node>>& nodes = unit.loops[skillId];
    const auto row = GetBCorpsBattle4SkillById(skillId);
    const std::string files = row ? row->strValue("skill_during") : "";
    if (files.empty()) return;
    const int order = GetSkillOrder(skillId);
    for (const std::string& file : split(files, ",")) {
      const Ref<Node> loop = Node::createNodeFromFile(file);
      // The order is passed twice, the second time as the tag that Cast looks for.
      unit.building->At("build_anim")->addChild(loop, order, order);
      loop->playLoop("xunhuan");
      nodes.push_back(loop);
    }
  }

  void EndSkills() {
    for (auto& [id, unit] : units_) {
      // Matches IsActive: at exactly nextEnd one whole second is left and the skill still shows,
      // so the repaint waits until that moment has passed.
      if (unit.nextEnd == 0 || unit.nextEnd >= ExactServerSeconds()) continue;
      const auto point = gCorpsBattle4Data.GetPointById(id);
      // If the point is no longer stored, an empty record hides the slots and removes the loops.
      ShowSkills(unit, point ? *point : ScrumWarPointRecord(), false);
    }
  }

  // ---- Aiming one ----

  // On the player's own side, only the shield can be used.
  static bool IsUnitUseSkill(int pointId) {
    const auto row = gCorpsBattle4Data.GetMapPointCfgById(pointId);
    const auto skill = GetBCorpsBattle4SkillById(gCorpsBattle4Data.useSkinId);
    // Without a config row for the point or the skill, nothing can be targeted.
    if (!row || !skill) return false;
    const auto kinds = split(skill->strValue("target_type"), ",");
    // target_type is a list of building types compared as text: "1,3" allows camps and factories.
    if (std::ranges::count(kinds, row->strValue("type")) == 0) return false;
    const auto point = gCorpsBattle4Data.GetPointById(pointId);
    // A point that isn't stored or has no occupier counts as not the player's own, so skills other
    // than the shield are allowed on it.
    const bool isOwn = point && point->occupier && point->occupier->alliId == gCorpsData.corpsId;
    return !isOwn || skill->intValue("id") == kShield;
  }

  void UsingSkill() {
    isAiming_ = true;
    // Reads useSkinId through IsUnitUseSkill, so the skill must be set before the event is posted.
    for (const auto& [id, unit] : units_) unit.building->At("skill_select")->setVisible(IsUnitUseSkill(id));
  }

  void StopAiming() {
    // A click on the scene outside aiming ends here, without touching the chosen skill or posting
    // an event.
    if (!std::exchange(isAiming_, false)) return;
    for (const auto& [id, unit] : units_) unit.building->At("skill_select")->setVisible(false);
    gCorpsBattle4Data.useSkinId = 0;
    PostEvent(EVENT_TYPE::e_event_type_corps_battle4_update_skill);
  }

  // ---- Marks and the camera ----

  void UpdateUnitFlag() {
    for (const int id : std::exchange(gCorpsBattle4Data.updateUnitFlag, {})) {
      const auto mark = gCorpsBattle4Data.unitFlag.find(id);
      Unit* unit = FindUnit(id);
      // The queue is already empty at this point, so an id without a unit or a mark is dropped and
      // not tried again.
      if (!unit || mark == gCorpsBattle4Data.unitFlag.end()) continue;
      const Ref<Node> bubble = unit->building->At("bubble_symbol");
      bubble->At("symbol")->setSkin(GetFlagSymbolSkin(mark->second.flag));
      bubble->At("symbol_label")->setString(mark->second.msg);
      bubble->setVisible(true);
    }
  }

  static void ChangeCamera(const Point& position, double zoom) {
    event_scene_camera camera;
    camera.m_nModifyFlag = 3;
    camera.m_fCameraZoom = zoom;
    camera.m_posBase = position;
    PostEvent(camera.Make());
  }

  void GoToOwnStation() {
    const Unit* unit = FindUnit(gCorpsBattle4Data.selfPlayerPoint);
    // A station of 0, meaning none, has no unit unless the config table has a row 0, and the
    // camera then stays where it is.
    if (!unit) return;
    // The camera event takes logic coordinates, so the building's world position is converted
    // first; x and z of the result become the camera's position.
    const LogicPoint place =
        SceneManager.GetCurScene()->GetGame()->WorldToLogicPosition(unit->building->convertToWorldSpace({}));
    ChangeCamera({place.x, place.z}, 1.3);
  }

  Ref<Node> map_;
  // A map keeps its elements in place, so references to one Unit stay valid while others are
  // added.
  std::map<int, Unit> units_;  // by point
  bool isAiming_ = false;
};

const RegisterWindow<WindowCorpsBattle4Map> kMap(1200);

}  // namespace
