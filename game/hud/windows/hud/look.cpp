/*
 * Gives the HUD's window and its parts a common way to caption, number and mirror buttons. The
 * functions keep no state of their own; what they change lives in the nodes, so they can be called
 * again on the same layout.
 */
#include "game/hud/windows/hud/look.h"

#include <utility>

#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "host/platform.h"
#include "host/ui/node.h"

namespace {

// Mirrored back within the mirrored HUD, because their pictures and badges must not be mirrored.
constexpr const char* kUpright[] = {
    "slg_anim",        "arena_anim/icon",         "cards_anim/icon",   "herosAnim/icon",
    "mark_anim/icon",  "slg_move_back_anim/icon", "build_button/icon", "build_button/notify",
    "cangkuAnim/icon", "cangkuAnim/notify",       "corpsAnim/icon",    "corpsAnim/notify",
    "horse_anim",      "formation_hero_anim",
};
// The same for buttons that are known by their types alone.
constexpr std::pair<const char*, const char*> kUprightParts[] = {
    {"ditu", "icon"},      {"sousuo", "icon"}, {"junqing", "icon"}, {"gongren", "icon"},
    {"gongren", "reddot"}, {"leida", "icon"},  {"leida", "notify"},
};

constexpr const char* kFlippedButtons[] = {"jianzao", "gongren",    "leida", "cangku", "juntuan", "jingjichang",
                                           "kapai",   "zhihuiguan", "slg",   "ditu",   "junqing", "sousuo"};

}  // namespace

// Callers must write to the label returned, not to the one passed in, because the latter is
// emptied when a caption of its own takes over. That one is found again by name, "name_label"
// giving "name_label_font", so repeated calls don't pile up labels.
Ref<Node> GetHudCaption(const Ref<Node>& label, std::optional<double> fontSize) {
  constexpr int kFirstVersionWithFont = 2677;
  if (!Is_FlipX || ClientVersion.getMajorVersion().value_or(0) < kFirstVersionWithFont) return label;
  label->setString("");
  const std::string name = label->getName() + "_font";
  if (const Ref<Node> made = label->getParent()->getChildByName(name)) return made;
  const Ref<Node> caption = Node::create();
  caption->setName(name);
  caption->setFontName("font_bold03.ttf");
  caption->setOutline(0.5);
  caption->setFontSize(fontSize.value_or(label->getFontSize()));
  caption->setAnchorPoint(label->getAnchorPoint());
  caption->setPosition(label->getPosition());
  label->getParent()->addChild(caption);
  return caption;
}

// Takes the node that holds "notify", which for many buttons is the face and not the button
// itself. Counts below 0 hide the badge as well, and the old number then stays in the hidden
// label.
void ShowHudBadge(const Ref<Node>& button, std::int64_t count) {
  button->At("notify")->setVisible(count > 0);
  if (count > 0) button->At("notify/num")->setString(ToText(count));
}

// The root is mirrored as a whole, and the listed parts are mirrored a second time within it,
// which leaves them upright. A new picture or badge that must stay readable therefore needs an
// entry in one of the two lists above.
void FlipHud(const Ref<Node>& root) {
  NodeFlipXAdaptation(root);
  for (const char* path : kUpright) NodeFlipXAdaptation(FindPart(root, path));
  for (const auto& [type, part] : kUprightParts) {
    NodeFlipXAdaptation(GetButtonFace(ButtonAt(root, type))->Find(part));
  }
  // The mini map's button is looked up as optional, so a layout without it is passed over.
  if (const Ref<Node> map = FindButton(root, "xiaotu")) NodeFlipXAdaptation(GetButtonFace(map));
  for (const char* type : kFlippedButtons) ButtonFlipXAdaptation(FindButton(root, type));
}
