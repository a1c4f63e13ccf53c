// Facts about layout files.
//
// The layout files themselves are assets. What behaviour depends on stands in small files,
// data/<feature>/layouts/*.json, each an object from layout file name to its facts:
//
//   {"mail_ui.ani": {
//      "size": [610, 324], "anchor": [0.5, 0.5],
//      "animations": {"enter": 0.3, "open": {"length": 1, "marks": {"1": 0.2, "2": 0.4}}},
//      "skins": ["button1", "button2"],
//      "nodes": {
//        "confirm_btn":  {"button": "confirm", "id": "7"},
//        "tag_btn1":     {"button": "tag", "tag": 1000, "face": "tag_anim1", "label": "tag_anim1/words"},
//        "star_di":      {},
//        "desc_label":   {"rich": true, "lineWidth": 300, "position": [10, 20], "text": "..."},
//        "fight_btn":    {"button": "zhandou", "in": {"state_anim": ["challenge"]}},
//        "lock_label":   {"notIn": {"": ["truce"]}},
//        "go_btn":       {"button": true}}}}
//
// A button whose type nobody knows has "button": true. It goes by its node's name, or by "cell" if it is the layout
// itself; the layer never asks for that, but has a handler on the node.
//
// What the player sees of a button is its face: the part that it lies in, if no other button lies there and the button
// has no skins of its own, otherwise the button itself. The face wears the skins, and holds the picture, the text
// "btn_label" (a tab's "tag_label") and the mark "reddot". Where a layout does it otherwise, "face" and "label" name
// the part and the text by their paths. Neither a layout nor a group at the edge of the screen, such as "left_top", is
// a face. The look of several buttons is worn by the part around their faces.
//
// "in" and "notIn" make a node show only in some looks of another node, or in all but those. The other node is named by
// its path ("": the layout itself). Its look is its skin or, if it has an animation of that name, the animation last
// chosen. Until it is given a look, everything shows, unless a fact names "" among its looks: the one that the file has
// by itself.
//
// Most buttons may have any name; all else goes by its path. A named node exists from the start; all other nodes are
// made when they are asked for by At. The first animation of a file starts when the file is loaded. Positions count
// from where the layout stands, which for most windows is the middle of the screen, and those of deeper parts from
// their parent's lower left corner. A part without an "anchor" has its middle there; one without a size is 100 by 30.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "host/ui/geometry.h"

class Node;

namespace host {

struct AnimationFacts {
  std::string name;
  double length = 0.5;                                // seconds
  std::vector<std::pair<std::string, double>> marks;  // name and time
};

struct LookFacts {
  std::string wearer;
  std::vector<std::string> looks;
  bool shows = true;  // in these looks; false: in all others
};

struct NodeFacts {
  std::optional<Size> size;  // a text with a size keeps it, however long it gets; one without is as large as its words
  std::optional<Point> anchor, position;
  std::string button, buttonId;  // the type and ID of a button; no button without a type
  std::string face, label;       // the paths of the button's face and text, where the layout has them elsewhere
  std::optional<int> tag;
  std::string text;
  double lineWidth = 0;        // where a label wraps
  bool rich = false;           // a rich-text label, with alignment accessors of its own
  bool controlParent = false;  // the button's control-parent flag
  bool hidden = false;
  std::vector<LookFacts> shownIn;
  std::vector<std::string> skins;
  std::vector<AnimationFacts> animations;
  // For a host that draws: gives the node its font, colours, scale and opacity, also when it begins anew.
  std::function<void(Node& node)> dress;
};

struct LayoutFacts {
  std::string file;
  NodeFacts root;
  std::vector<std::pair<std::string, NodeFacts>> nodes;  // by path below the root
  bool isSketch = false;                                 // `nodes` has only some of its parts
  mutable std::set<std::string> missed;                  // looked for in vain, and logged, unless it is a sketch
};

// The facts of a layout file; null when none are known.
std::shared_ptr<const LayoutFacts> FindLayout(const std::string& file);

// Adds facts from JSON text of the above form; tests bring their own, which come before those in data/. Throws when the
// text is wrong, or when it names a layout that was defined already.
void DefineLayouts(std::string_view json, const std::string& source);

// Forgets what was defined in this way.
void ResetLayouts();

}  // namespace host
