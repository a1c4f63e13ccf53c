// The board of the table war: the cities of both alliances' members.
#include <map>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps_card/data_corps_card.h"
#include "game/corps_card/windows/window_1112_corps_card_tip.h"
#include "game/player/config_models.h"
#include "game/player/cosmetics.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/enums.h"

namespace {

constexpr int kPoints = 50;  // of a side

// What stands over a point, each in a layer of its own.
struct Overlays {
  Ref<Node> attack, empty, plate, words;
};

// InitUI numbers the buildings, UpdateBoard draws each point of both sides from
// GetCorpsCardPlayers, and OpenTip turns a tapped building's number back into a side and a point.
class WindowCorpCardMap : public WindowScene {
 public:
  void InitUI() override {
    AlignCenter();
    root = GetUILayer();
    map_ = Node::createNodeFromFile("corps_card_map.ani");
    root->addChild(map_);
    for (const bool isOwn : {true, false}) {
      // One number holds side and point: the player's own side has 1 to 50, the other 51 to 100,
      // so the enemy's point 7 gets 57. OpenTip and overlays_ count the same way and must change
      // together with this.
      for (int i = 1; i <= kPoints; ++i) GetPoint(isOwn, i)->At("build_anim")->setTag(isOwn ? i : i + kPoints);
    }
    map_->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "build") OpenTip(button);
    });
    map_->scheduleOnce(
        [] {
          event_scene_camera camera;
          camera.m_nModifyFlag = 3;
          camera.m_fCameraZoom = 0.42;
          PostEvent(camera.Make());
        },
        0.01);
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    UpdateBoard(true);
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_corps_card_update_map) UpdateBoard(false);
    return true;
  }

 private:
  Ref<Node> GetPoint(bool isOwn, int pointId) const {
    return map_->At((isOwn ? "build_state_blue" : "build_state_red") + ToText(pointId));
  }
  static const CorpsCardAllianceRecord& GetSide(bool isOwn) {
    return isOwn ? GetCorpsCardMineAlli() : GetCorpsCardOtherAlli();
  }

  // isFirst is true only for the drawing at opening, when a point without score shows just the end
  // of its collapse.
  void UpdateBoard(bool isFirst) {
    for (const bool isOwn : {true, false}) {
      const auto& held = GetCorpsCardPlayers(GetSide(isOwn).simple.alliId);
      for (int i = 1; i <= kPoints; ++i) {
        const Ref<Node> place = GetPoint(isOwn, i);
        Overlays& overlays = overlays_[isOwn ? i : i + kPoints];
        const auto point = held.find(i);
        // Held means that the point is listed and its record has a player, which ShowPoint then
        // dereferences without asking again.
        const bool isHeld = point != held.end() && point->second->player;
        place->setVisible(isHeld);
        if (isHeld) {
          ShowPoint(place->At("build_anim"), *point->second, overlays, isOwn, isFirst);
        } else if (overlays.words) {
          // The overlays are children of map_, so hiding the place doesn't hide them. Asking for
          // words alone is enough, because ShowPoint makes these three together. The empty overlay
          // isn't touched and stays.
          for (const auto& overlay : {overlays.attack, overlays.plate, overlays.words}) overlay->setVisible(false);
        }
        // Built once for each point, whether held or not.
        if (!overlays.empty) {
          overlays.empty = AddOverlay("corps_rockover_battle_build_state_bottom_empty.ani", 2000, place);
        }
      }
    }
  }

  Ref<Node> AddOverlay(const char* file, int zOrder, const Ref<Node>& over) {
    const Ref<Node> overlay = Node::createNodeFromFile(file);
    overlay->setScale(1.5);
    // The node's origin goes through world space into map_'s coordinates, since the overlay
    // becomes a child of map_. With that common parent the zOrder sorts the overlays of all points
    // by layer: any plate at 3000 lies over any war symbol at 1000.
    overlay->setPosition(map_->convertToNodeSpace(over->convertToWorldSpace({})));
    map_->addChild(overlay, zOrder);
    return overlay;
  }

  void ShowPoint(const Ref<Node>& building, CorpsCardPointRecord& point, Overlays& overlays, bool isOwn, bool isFirst) {
    const PlayerSimpleRecord& holder = *point.player;
    // Taken before ShowCity, which may change the building's file and lose the button; the
    // reference keeps it alive until it is put back.
    const Ref<Node> button = FindButton(building, "build");
    ShowCity(building, holder);
    if (button && !FindButton(building, "build")) building->addChild(button);  // the city's own file has none
    if (point.currScore > 0) {
      building->playAnimation("idle");
    } else if (isFirst || point.isDead) {
      building->playAnimation("dead", -1, true);  // it was down before: only the end of the animation
    } else {
      building->playAnimation("dead");
    }
    // Marks the record, so that drawing the same one again doesn't play the whole collapse a
    // second time.
    point.isDead = point.currScore <= 0;

    if (!overlays.words) {
      overlays.attack = AddOverlay("corps_rockover_battle_build_war_symbol.ani", 1000, building);
      overlays.plate = AddOverlay("corps_rockover_battle_build_state_word_bottom.ani", 3000, building);
      overlays.words = AddOverlay("corps_rockover_battle_build_state_word.ani", 4000, building);
    }
    const bool isPlayer = DataPlayer.GetPlayerID() == holder.playerId;
    overlays.attack->setVisible(point.attackedBy != 0);
    overlays.plate->setVisible(true);
    overlays.words->setVisible(true);
    overlays.plate->setSkin(!isOwn ? "red" : isPlayer ? "green" : "blue");
    overlays.words->At("build_name_label")->setString(holder.name);
    overlays.words->At("integral_label")
        ->setString(tr("loc_corps_table_score", {ToText(point.currScore) + "/" + ToText(point.maxScore)}));
    overlays.words->At("number_label")->setString(ToText(point.pointId));
  }

  // The castle skin that the member wears, or his headquarters.
  static void ShowCity(const Ref<Node>& building, const PlayerSimpleRecord& holder) {
    constexpr std::int64_t kHeadquarters = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base;
    const std::int64_t skin = holder.curSkins.Get(SKIN_TYPE::CASTLE).cfgId;
    if (skin != kDefaultSkin) {
      const auto row = TD.getTable("ct_skin_castle").row(skin);
      // A worn skin without a row or without res_city leaves the building as it is; the
      // headquarters' look below is only for the default skin.
      if (row && !row->strValue("res_city").empty()) building->changeFile(row->strValue("res_city"));
      return;
    }
    const std::string outfit = GetBuildingOutfit(kHeadquarters, holder.nation, holder.baseLevel);
    ApplyAnimationSet(building, GetAnimationSet(GetEntityShowModel(kHeadquarters), outfit));
  }

  void OpenTip(const Ref<Node>& button) {
    // Undoes the numbering of InitUI: 57 is above 50, so it is the enemy's point 57 - 50 = 7. The
    // button must be a direct child of the tagged node. Without a parent the tag is 0, which lies
    // outside the board's points.
    const int tag = button->getParent() ? button->getParent()->getTag() : 0;
    const bool isOwn = tag <= kPoints;
    const auto& held = GetCorpsCardPlayers(GetSide(isOwn).simple.alliId);
    const auto point = held.find(isOwn ? tag : tag - kPoints);
    if (point != held.end()) OpenWindow(CorpsCardTipParam{button, point->second, GetSide(isOwn)});
  }

  Ref<Node> map_;
  // Keyed by the same 1 to 100 as the tags. An entry starts out empty on first access, and an
  // empty reference means that the overlay is still to be built.
  std::map<int, Overlays> overlays_;  // the enemy's points come behind the player's own
};

const RegisterWindow<WindowCorpCardMap> kMap(kCardMapWindow);

}  // namespace
