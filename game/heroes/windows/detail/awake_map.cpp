/*
 * Draws the awakening map inside a screen-sized layer, lets a finger drag it, and reports which
 * node was tapped. The constructor loads the layout and hooks up clicks and touches; Show then
 * sets skins, icons and the count of finished lines from the levels that the caller supplies.
 * Drags and glides both pass their target through Hold, which keeps the background over the screen
 * where it is large enough. isDrag_ links the two input handlers: the touch side sets it, and the
 * click side ignores the button while it is set.
 */
#include "game/heroes/windows/detail/awake_map.h"

#include <algorithm>
#include <cmath>

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/texture_pool.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_attributes.h"
#include "game/icons/hero_icons.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/ui/node.h"

namespace {

// In the order of the line numbers: Show reads entry line - 1, so there must be at least
// kAwakeLines of them.
constexpr const char* kLineNames[] = {
    "loc_hero_waken_road_name_def", "loc_hero_waken_road_name_atk", "loc_hero_waken_road_name_ass"};

constexpr char kNodeIcons[] = "equip_prop_icon";

}  // namespace

Ref<ConfigRow> GetAwakeRow(const Ref<ConfigRow>& heroConfig, const AwakeNode& node) {
  const auto& types = GetHeroAwakeCfg(heroConfig);
  const auto nodes = types.find(node.type);
  if (nodes == types.end()) return {};
  return FindRecord(nodes->second, node.level);
}

void ShowAwakeIcon(const Ref<Node>& anim, const Ref<ConfigRow>& row) {
  // Comes before the row is looked at, so that a node redrawn without a row doesn't keep the icon
  // of an earlier one.
  anim->RestoreChildren({"icon"});
  if (row) anim->At("icon")->changeTextureName(row->strValue("icon"));
}

AwakeMap::AwakeMap(const Ref<Node>& area, const Size& screen, std::function<void(const AwakeNode& node)> select)
    : screen_(screen) {
  constexpr double kDragDistance = 10;
  YXAnimManager.useSpriteframesFromPath(kNodeIcons);
  const Ref<Node> touchLayer = Node::create();
  touchLayer->setContentSize(screen);
  touchLayer->setAnchorPoint({0, 0});
  area->addChild(touchLayer);
  // The layer's corner goes to the world's origin, so positions of the map inside it can be
  // reckoned in screen coordinates, as Hold and MoveAwakeMap do.
  touchLayer->setPosition(area->convertToNodeSpace({0, 0}));
  awakenAnim_ = Node::createNodeFromFile("awaken_talent_line_map.ani");
  touchLayer->addChild(awakenAnim_);
  Centre();

  // Both handlers keep `this`, so the object must stay at the address where it was built.
  awakenAnim_->OnClick([this, select = std::move(select)](const Ref<Node>& button) {
    if (isDrag_) return;
    if (button->buttonType() == "skill") return select({kAwakeSkill, 1});
    for (int line = 1; line <= kAwakeLines; ++line) {
      if (button->buttonType() == GetHeroAwakeTalentColor(line)) return select({line, GetButtonNumber(*button)});
    }
  });
  const Ref<Node> finger = Node::create();  // above the nodes, which still get the touches
  touchLayer->addChild(finger, 1);
  finger->SetTouchListener(
      {.began =
           [this](const Touch&) {
             start_ = awakenAnim_->getPosition();
             isDrag_ = false;
             return true;
           },
       .moved =
           [this](const Touch& touch) {
             const double x = touch.location.x - touch.startLocation.x;
             const double y = touch.location.y - touch.startLocation.y;
             // Up to 10 units on both axes still count as a tap. Once a drag has begun, coming
             // back into that range leaves isDrag_ set until the next touch begins.
             if (std::abs(x) <= kDragDistance && std::abs(y) <= kDragDistance) return;
             isDrag_ = true;
             awakenAnim_->stopAllActions();
             // Reckoned from start_ and the whole way of the finger, not step by step, so what
             // Hold cuts off at an edge doesn't add up.
             awakenAnim_->setPosition(Hold({start_.x + x, start_.y + y}));
           },
       .swallow = false});
}

// Pairs with the load in the constructor; a copied map would release the frames a second time.
AwakeMap::~AwakeMap() { YXAnimManager.unuseSpriteframesFromPath(kNodeIcons); }

void AwakeMap::Centre() {
  // A glide that is still running would otherwise carry the map away from the middle again.
  awakenAnim_->stopAllActions();
  awakenAnim_->setPosition(screen_.width / 2, screen_.height / 2);
}

Ref<Node> AwakeMap::Find(const AwakeNode& node) const {
  return node.type == kAwakeSkill ? FindButton(awakenAnim_, "skill")
                                  : FindButton(awakenAnim_, GetHeroAwakeTalentColor(node.type), ToText(node.level));
}

// The map's position is taken as the middle of its background. With a background 1000 wide on a
// screen of 800, reach is 100 and x may run from 300 to 500. A background smaller than the screen
// gives a reach of 0, which pins the map to the middle.
Point AwakeMap::Hold(const Point& position) const {
  const Ref<Node> background = awakenAnim_->At("bg");
  const auto hold = [](double value, double length, double visible) {
    const double reach = std::max(0.0, (length - visible) / 2);
    return std::clamp(value, visible / 2 - reach, visible / 2 + reach);
  };
  const Size& size = background->getContentSize();
  return {hold(position.x, size.width * background->getScaleX(), screen_.width),
          hold(position.y, size.height * background->getScaleY(), screen_.height)};
}

void AwakeMap::MoveAwakeMap(const AwakeNode& node) {
  constexpr double kSeconds = 0.2;
  const Ref<Node> target = Find(node);
  if (!target) return;
  awakenAnim_->stopAllActions();
  // Both points are read at the same moment, so their difference holds even if a glide was just
  // cut short. With a screen 800 wide, the map at 400 and the node at 650, the new x is 400 + 400
  // - 650 = 150; Hold then raises it to 300 if the background is 1000 wide.
  const Point now = awakenAnim_->getPosition(), at = target->getParent()->convertToWorldSpace(target->getPosition());
  awakenAnim_->moveTo(Hold({now.x + screen_.width / 2 - at.x, now.y + screen_.height / 2 - at.y}), kSeconds);
}

void AwakeMap::Show(const Ref<ConfigRow>& heroConfig, const std::function<int(int type)>& getLevel,
                    const AwakeNode& selected) {
  int full = 0;
  for (int line = 1; line <= kAwakeLines; ++line) {
    const std::string color = GetHeroAwakeTalentColor(line);
    const int level = getLevel(line);
    if (level >= kAwakeLineNodes) ++full;
    awakenAnim_->At(color + "_label")->setString(tr(kLineNames[line - 1]));
    for (int i = 1; i <= kAwakeLineNodes; ++i) {
      const AwakeNode node{line, i};
      awakenAnim_->At(color + "_line" + ToText(i))->setSkin(level >= i - 1 ? color : "white");
      const Ref<Node> anim = GetButtonFace(ButtonAt(awakenAnim_, color, ToText(i)));
      anim->setSkin(GetHeroAwakeTalentIconSkin(line, i, level >= i, node == selected));
      ShowAwakeIcon(anim, GetAwakeRow(heroConfig, node));
    }
  }
  const bool isAwake = getLevel(kAwakeSkill) >= 1;
  const Ref<Node> skill = GetButtonFace(ButtonAt(awakenAnim_, "skill")), mark = skill->At("awaken_anim");
  skill->setSkin(isAwake ? "eff" : "eff_grey");
  mark->setVisible(true);
  mark->setSkin(isAwake ? "ordinary" : "gray");
  const auto row = TD.getTable("ct_hero_skill").row(heroConfig->intValue("skill1_id"));
  if (row) CommanderTexPool.ShowFrame(skill->At("skill_icon"), row->strValue("icon"));
  skill->At("number_label")->setString(ToText(full) + "/" + ToText(kAwakeLines));
}
