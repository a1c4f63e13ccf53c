/*
 * Turns the node trees of the running game into lines of text. TakePicture names the scene, adds
 * the city's buildings and then the windows from the lowest to the topmost, and Print joins it
 * all. A Painter walks down each window: every node collects the lines of its children, adds what
 * it says itself, and may join them into one line. Place goes along with the walk, so that a
 * node's present look can be compared with its layout. Lists are moved to the rows that are read,
 * and moved back if the player's row has lost its item.
 */
#include "app/screen.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <string>
#include <string_view>

#include "app/city_life.h"
#include "app/find_button.h"
#include "app/map_picture.h"
#include "game/activity/activity_pages.h"
#include "game/activity/windows/window_931_first_pay_activity.h"
#include "game/battle/warlord.h"
#include "game/building/data_city_layout.h"
#include "game/building/windows/window_800_soldier_upgrade_list.h"
#include "game/building/windows/window_946_build_task.h"
#include "game/building/windows/window_949_build_queue.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/guide/windows/window_231_guide_dialog.h"
#include "game/guide/windows/window_232_guide_arrow.h"
#include "game/maze/data_ore.h"
#include "game/player/services.h"
#include "game/startup/notice.h"
#include "game/startup/window_factory.h"
#include "host/city_jobs.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/enums.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/ui/campaign_map.h"
#include "host/ui/layout.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/text.h"
#include "host/ui/widgets.h"

namespace {

using Lines = std::vector<std::string>;

std::string Join(const Lines& parts, const std::string& between) {
  std::string text;
  // The separator depends on the text so far, so empty parts at the start leave no separator
  // behind, while later ones do.
  for (const std::string& part : parts) text += (text.empty() ? "" : between) + part;
  return text;
}

std::string FileName(const std::string& path) {
  const std::size_t slash = path.rfind('/');
  const std::string name = slash == path.npos ? path : path.substr(slash + 1);
  // Without a dot, rfind gives npos and the name stays whole. "ui/icons/coin_12.png" becomes
  // "coin_12".
  return name.substr(0, name.rfind('.'));
}

// ---- Texts ----

// What a colour means; most are just design.
std::string MeaningOf(std::uint32_t rgb) {
  // The limits keep mixed colours out. 0xff3020 is red: 255 - 48 = 207 is above 96, and green and
  // blue are only 16 apart. 0xffa000 means nothing, as 255 - 160 = 95 isn't above 96. White and
  // black are equal in all parts, but lie outside the range for grey.
  const int red = rgb >> 16 & 0xff, green = rgb >> 8 & 0xff, blue = rgb & 0xff;
  if (red == green && green == blue && red >= 0x60 && red < 0xe0) return " (grey)";
  if (red - std::max(green, blue) > 0x60 && std::abs(green - blue) < 0x40) return " (red)";
  if (green - std::max(red, blue) > 0x30) return " (green)";
  return "";
}

Lines ReadText(const Node& node) {
  if (node.getString().empty()) return {};
  std::string text;
  for (const host::TextSpan& span : host::ParseRichText(node.getString())) {
    if (!span.picture.empty()) {
      text += "{" + GetPictureName(span.picture) + "}";
      continue;
    }
    // The colour of a span goes before that of the node. The node's has one more byte at its low
    // end, which the shift drops.
    const std::string meaning = span.colored ? MeaningOf(span.color) : MeaningOf(node.getTextColor() >> 8);
    const std::size_t end = span.text.find_last_not_of(" \n");
    // The meaning goes before blanks and line breaks at the end of the span, so "500\n" becomes
    // "500 (red)\n" and the note stays on the line of its text. A span of blanks alone gets no
    // note.
    text += end == span.text.npos ? span.text : span.text.substr(0, end + 1) + meaning + span.text.substr(end + 1);
  }
  Lines lines;
  for (std::size_t start = 0; start < text.size();) {
    // At the last line find gives npos, which min turns into the size, so start passes the end and
    // the loop stops. Empty lines are dropped: "a\n\nb" gives two lines.
    const std::size_t end = std::min(text.find('\n', start), text.size());
    if (end > start) lines.push_back(text.substr(start, end - start));
    start = end + 1;
  }
  return lines;
}

// Numbers are the names of the frames behind icons.
bool IsPicture(const std::string& name) { return name.find_first_not_of("0123456789") != name.npos; }

// ---- Nodes ----

// A node and its place in its layout file. Lives on the stack while the nodes below it are painted.
struct Place {
  const Ref<Node> node;

  explicit Place(const Ref<Node>& root) : node(root) {}
  Place(const Place& parent, const Ref<Node>& child) : node(child), parent_(&parent) {}

  // Climbs to the nearest node that names a layout file and gathers the path on the way: for
  // "icon" in "row" below that node, it is "row/icon". A node with a file of its own is the root
  // of that layout. Returns null if there is no file, no layout for it, or no node by that path.
  const host::NodeFacts* GetFacts() const {
    std::string path;
    const Place* top = this;
    for (; top->node->getFile().empty() && top->parent_; top = top->parent_) {
      path = top->node->getName() + (path.empty() ? "" : "/") + path;
    }
    layout_ = top->node->getFile().empty() ? nullptr : host::FindLayout(top->node->getFile());
    if (!layout_) return nullptr;
    if (path.empty()) return &layout_->root;
    for (const auto& [known, facts] : layout_->nodes) {
      if (known == path) return &facts;
    }
    return nullptr;
  }

 private:
  const Place* parent_ = nullptr;
  // Keeps the layout alive that the pointer from GetFacts leads into. So that pointer must not be
  // used after this Place is gone.
  mutable std::shared_ptr<const host::LayoutFacts> layout_;
};

// Windows set a bar's width to its share of the width in the layout.
std::string PrintBar(const Place& place) {
  const double width = place.node->getContentSize().width;
  const host::NodeFacts* facts = place.GetFacts();
  if (!facts || !facts->size || facts->size->width <= 0) return "bar " + std::to_string(std::lround(width)) + " wide";
  // The clamp keeps the number of signs between 0 and 10, as a negative count would break the
  // strings below. A width of 84 out of 200 gives 42%, which is four "#" and six dots; 99% still
  // shows nine.
  const long percent = std::lround(std::clamp(width / facts->size->width, 0.0, 1.0) * 100);
  const long filled = percent / 10;
  return std::string(filled, '#') + std::string(10 - filled, '.') + " " + std::to_string(percent) + "%";
}

bool IsBar(const Node& node) {
  const std::string& name = node.getName();
  const bool isCalledBar = name.find("progress") != name.npos || name.ends_with("bar");
  // The name alone isn't enough: texts, buttons and nodes with children are painted as usual, or
  // what they hold would be lost.
  return isCalledBar && !node.IsLabel() && !node.IsButton() && node.getChildren().empty();
}

// Looks that mean a state, whichever node has them.
bool TellsState(const std::string& skin) {
  // Parts of words, to be found anywhere in the skin's name. "lock" also finds "unlocked", which
  // Describe then turns into "not yet".
  constexpr const char* kSigns[] = {"select", "choose", "activ", "lock", "grey", "gray", "complete", "effects"};
  return std::ranges::any_of(kSigns, [&](const char* sign) { return skin.find(sign) != skin.npos; });
}

// A slot for a cost or a resource wears its kind, and holds the amount.
bool TellsResource(const Node& node) {
  constexpr std::string_view kKinds[] = {"gold", "wood", "oil", "iron"};
  return node.getName().starts_with("res") && std::ranges::find(kKinds, node.getSkin()) != std::end(kKinds);
}

// In the layouts, "unlocked" marks what still has to be unlocked, filled or reached, and "effects" what stands out:
// what can be claimed, or was chosen. A look that begins with "unlocked_" is that of something unlocked.
std::string Describe(const std::string& look) {
  const auto has = [&look](const char* part) { return look.find(part) != look.npos; };
  // "unlocked" is tested before "effects". So "box_unlocked" gives "(not yet)", "unlocked_box"
  // stays as it is, and "box_effects" gives "(shines)".
  return "(" + (has("unlocked") && !look.starts_with("unlocked_") ? "not yet" : has("effects") ? "shines" : look) + ")";
}

// The look of a node, if it means something: a skin, or an animation other than the layout's first. A node with nothing
// else to show is described by whatever look it has in the layout.
std::string GetState(const Place& place, bool speaks) {
  // With "speaks", looks count that don't mean a state by their name. Paint sets it for buttons,
  // for what is inside them, and for nodes that have nothing else to show.
  const Node& node = *place.node;
  const std::string& skin = node.getSkin();
  const bool isToBuild = skin == "build" && node.hasSkin("unlocked");  // a slot whose building doesn't stand yet
  if (isToBuild || TellsState(skin) || TellsResource(node) || (speaks && skin != "ordinary" && node.hasSkin(skin)))
    return Describe(skin);
  const std::string& animation = node.getCurrentAnimation();
  const bool isEffect = node.getName().empty() && !node.IsButton();      // a light that flies by
  const bool isPressed = animation == "Push" || animation == "Release";  // any button, and tabs that aren't open
  const bool tells = speaks && !animation.empty() && !isEffect && !isPressed;
  // The layout is only looked up if the animation could tell something, as GetFacts climbs the
  // tree and then searches the layout's nodes.
  const host::NodeFacts* facts = tells ? place.GetFacts() : nullptr;
  const bool isOther = facts && node.hasAnimation(animation) && facts->animations.front().name != animation;
  return isOther ? Describe(animation) : "";
}

bool IsRedPoint(const std::string& name) { return name.find("reddot") != name.npos; }

// Paints one window, or the labels and buttons of one map. The count of buttons runs on through
// all calls, so that a node can tell from the difference how many were painted below it.
class Painter {
 public:
  explicit Painter(const RowRange& rows) : rows_(rows) {}

  // Appends the lines of this node and of all below it. Lists, edit boxes and bars are finished at
  // once; for other nodes the text and picture come first, then the children, then the state,
  // because the later steps depend on whether anything was found before.
  void Paint(const Place& place, bool inButton, Lines& lines) {
    const Ref<Node>& node = place.node;
    if (!node->isVisible()) return;
    if (const auto list = RefCast<GUIScrollSlider>(node)) return PaintList(list, lines);
    if (const auto box = RefCast<EditBox>(node)) {
      lines.push_back("<" + (box->getText().empty() ? box->getPlaceHolder() : box->getText()) + ">");
      return;
    }
    if (IsBar(*node)) return lines.push_back(PrintBar(place));
    const bool isButton = node->IsButton();
    // Taken after this node was counted, so buttons_ - buttons is later the number of buttons
    // inside it. A group with two or more keeps its separate lines, so that each button stays easy
    // to find.
    const int buttons = buttons_ += isButton;
    Lines inner = ReadText(*node);
    if (!node->getTextureName().empty()) {
      if (const std::string picture = GetPictureName(node->getTextureName()); IsPicture(picture)) {
        inner.push_back("{" + picture + "}");
      }
    }
    PaintChildren(place, inButton || isButton, inner);
    if (inner.empty() && IsRedPoint(node->getName())) inner.push_back("(!)");
    // Only a node that has shown nothing so far is asked for its meaning, and only one without a
    // meaning for its state.
    if (const std::string meaning = inner.empty() ? GetMeaning(*node) : ""; !meaning.empty()) {
      inner.push_back(meaning);
    } else if (const std::string state = GetState(place, inner.empty() || inButton || isButton); !state.empty()) {
      // Outside a button a bare state would say nothing about what it belongs to, so the node's
      // name goes before it, as in "tab1 (select)".
      inner.push_back(inner.empty() && !inButton && !isButton ? node->getName() + " " + state : state);
    }
    if (isButton) {
      // A button always ends up as one line, however long, such as "[confirm] (off) Yes". What was
      // painted inside it follows its name.
      inner.insert(inner.begin(), "[" + GetButtonName(*node) + "]" + (node->isEnabled() ? "" : " (off)"));
      inner = {Join(inner, " ")};
    } else if (inner.size() > 1 && buttons_ - buttons <= 1 && !RefCast<WindowBase>(node->getParent())) {
      // Nodes that belong together are one thing: an icon with its count and name.
      if (std::string line = Join(inner, "  "); line.size() <= kWidth) inner = {line};
    }
    for (std::string& line : inner) {
      if (!line.empty()) lines.push_back(std::move(line));
    }
  }

  void PaintChildren(const Place& place, bool inButton, Lines& lines) {
    for (const auto& child : std::vector(place.node->getChildren())) {
      if (child->isVisible()) Paint(Place(place, child), inButton, lines);
    }
  }

 private:
  static constexpr std::size_t kWidth = 100;

  void PaintList(const Ref<GUIScrollSlider>& list, Lines& lines) {
    const int count = list->GetRowCount();
    if (count == 0) return lines.push_back("(an empty list)");
    // If no row has an item, this ends at the last row.
    int first = 0;  // the row that the player has scrolled to
    while (first + 1 < count && !list->GetItem(first)) ++first;
    if (rows_.from > 1)
      lines.push_back("(rows from " + std::to_string(rows_.from) + " of " + std::to_string(count) + ")");
    // Rows count from 1 here and from 0 in the list. With the range 3 to 5 of 8 rows, the lines
    // are "(rows from 3 of 8)", the rows 3, 4 and 5, and "(3 more rows)".
    for (int row = rows_.from; row <= std::min(rows_.to, count); ++row) {
      Lines inner;
      // The item starts a Place without a parent, so its layout is sought no higher than the item
      // itself.
      if (const auto item = list->ShowRow(row - 1)) Paint(Place(item), false, inner);
      lines.push_back(std::to_string(row) + ". " + Join(inner, "  "));
    }
    if (count > rows_.to) lines.push_back("(" + std::to_string(count - rows_.to) + " more rows)");
    // Reading the rows may have moved the list. If the row that stood first has no item any more,
    // the list jumps back to it, so that a picture doesn't change what the player sees.
    if (!list->GetItem(first)) list->jumpToRow(first);
  }

  RowRange rows_;
  int buttons_ = 0;  // painted so far
};

bool HasButton(const Node& node) {
  // A hidden node counts as having no button, whatever is below it.
  return node.isVisible() &&
         (node.IsButton() ||
          std::ranges::any_of(node.getChildren(), [](const auto& child) { return HasButton(*child); }));
}

// On a map, only nodes with buttons are painted, such as those beside a march.
void PaintMapButtons(const Ref<Node>& below, Painter& painter, Lines& lines) {
  const auto [width, height] = host::screen.size;
  for (const auto& child : std::vector(below->getChildren())) {
    const auto [x, y] = child->convertToWorldSpace({});
    // A node is on the screen if its origin is, edges included; its size plays no part.
    if (x < 0 || y < 0 || x > width || y > height || !HasButton(*child)) continue;
    painter.Paint(Place(child), false, lines);
  }
}

// ---- The guide ----

Ref<Node> FindButtonAt(const Ref<Node>& below, const Point& point) {
  if (!below->isVisible()) return {};
  const auto children = below->getChildren();
  // The last child is tried first, and children before the node itself. So where buttons overlap,
  // the innermost and latest one is found.
  for (auto child = children.rbegin(); child != children.rend(); ++child) {
    if (auto button = FindButtonAt(*child, point)) return button;
  }
  const bool isHere = below->IsButton() && below->IsPlaced();
  return isHere && RectUtils::containsPoint(below->GetWorldBoundingBox(), point) ? below : Ref<Node>();
}

// The button that the arrow points at; without one, the arrow's position on the screen.
std::string FindFocus(const WindowBase& arrow) {
  const Point place = arrow.root->convertToWorldSpace({});
  for (const auto& window : WindowManager.GetCurrentWindowManager().FromTop()) {
    // The arrow's own window is passed over, or a button in it could be taken for the target.
    if (window->GetWindowId() == GuideArrowParam::kWindow) continue;
    if (const auto button = FindButtonAt(window, place)) return "points at [" + GetButtonWords(button) + "]";
  }
  return "points at " + std::to_string(std::lround(place.x)) + " " + std::to_string(std::lround(place.y)) +
         " on the screen: touch it there";
}

WindowPicture TakePicture(const Ref<WindowBase>& window, const RowRange& rows) {
  WindowPicture picture{
      .id = window->GetWindowId(),
      .title = GetWindowTitle(window->GetWindowId()),
      .belongsToPlace = window->IsDefaultShow(),
      .openings = window->CountOpenings(),
      .window = window->weak_from_this()};
  // PaintMap makes the lines of a map and hands its labels back to be read. The same Painter then
  // adds the nodes with buttons.
  if (const auto map = RefCast<SLGUnionMapView>(window)) {
    Painter painter(rows);
    picture.lines = PaintMap(*map, [&painter](const Ref<Node>& label) {
      Lines lines;
      painter.Paint(Place(label), false, lines);
      return Join(lines, "  ");
    });
    for (const auto& child : std::vector(map->root->getChildren())) PaintMapButtons(child, painter, picture.lines);
    return picture;
  }
  if (window->GetWindowId() == GuideArrowParam::kWindow) picture.lines.push_back(FindFocus(*window));
  // A window whose root still has the placeholder layout isn't painted, and Print names it among
  // those without content. One that has no root at all counts as built.
  picture.isBuilt = !window->root || window->root->getFile() != "placeholder.ani";
  // Starts with the children, so the window node adds no line of its own and its own visibility
  // isn't tested.
  if (picture.isBuilt) Painter(rows).PaintChildren(Place(window), false, picture.lines);
  if (window->GetWindowId() == GuideDialogParam::kWindow) picture.lines.push_back(tr(kTapToGoOn));  // it has no button
  return picture;
}

// How long it is still at work. Research has a time of its own.
std::string DescribeWork(const TRBBuilding& building) {
  const TRBTechnology* research = host::FindResearch(GameScriptDataCenter.technologies);
  const std::int64_t own = building.completeTime.value_or(0);
  // The building's own time goes first. Only if that is missing or 0 does the time of the research
  // count.
  const std::int64_t end = own == 0 && research ? research->completeTime.value_or(0) : own;
  // Rounds up to whole seconds: 1 ms left gives (1 + 999) / 1000 = 1, and 2500 ms give 3. So 0
  // isn't shown while time is left.
  return ", at work: " + StringFunc.formateRestTime((MillisecondsUntil(end) + 999) / 1'000);
}

// The city's buildings; empty in a scene without any.
Lines PaintCity(const Scene& scene) {
  Lines lines;
  const auto game = scene.GetGame();
  // The host has the player's buildings on every map, and in battles.
  const int type = game->GetGameType();
  if (type != ENUM_GAME_DEF::GAME_CITY && type != ENUM_GAME_DEF::GAME_CITY_LAYOUT) return lines;
  for (const auto& building : game->GetObjectList(1)) {
    const auto record = MessageCodec::Decode<TRBBuilding>(building->GetObjectData());
    const std::string name = DataBuilding.GetBuildingName(building->GetModelID());
    // A building without a readable record is still listed, but without a level, and it counts as
    // placed.
    const bool isPlaced = !record || record->state != BUILDING_STATE::kBuildingState_Select_Place;
    lines.push_back(
        std::to_string(building->GetBuildingId()) + ". " +
        (name.empty() ? "building of the model " + std::to_string(building->GetModelID()) : name) +
        (record ? ", level " + std::to_string(record->level.value_or(0)) : "") + (isPlaced ? "" : ", to be placed") +
        (record && building->isBusy() ? DescribeWork(*record) : "") + DescribeCityLife(*building) +
        (building->GetObjID() == game->selected ? ", selected" : ""));
  }
  return lines;
}

std::string Print(const WindowPicture& window) {
  return "--- " + window.title + " ---\n" + (window.lines.empty() ? "" : Join(window.lines, "\n") + "\n");
}

}  // namespace

std::string GetPictureName(const std::string& path) {
  const std::string name = FileName(path);
  // Takes the digits at the end of the name: "btn_item_1203" gives 1203. For a name of digits
  // alone, npos + 1 wraps to 0, so the whole name is the number. 0 stands for no number.
  const std::int64_t id = ToWholeNumber(name.substr(name.find_last_not_of("0123456789") + 1)).value_or(0);
  if (id == 0) return name;
  if (TD.getTable("ct_item").row(id)) return Local::GetItemName(id);
  // The table of items goes first. A number counts as a hero's only if the path mentions heroes as
  // well, since the number alone doesn't tell.
  const bool isHero = path.find("hero") != path.npos && TD.getTable("ct_hero").row(id);
  return isHero ? Local::GetCommanderName(id) : name;
}

std::string GetMeaning(const Node& node) {
  // The first match wins, so a longer name has to stand before its own beginning: "speed_ad"
  // before "speed", and "hud_arrayinghui" before "hud_arraying". New entries must keep to this.
  constexpr std::pair<const char*, const char*> kMeanings[] = {
      {"jinbi", "Gather gold"},
      {"mucai", "Gather wood"},
      {"youtong", "Gather oil"},
      {"gangtie", "Gather steel"},
      {"queren", "Build here"},
      {"guanbi", "Give up"},
      {"speed_ad", "Speed up by a video"},
      {"speed", "Speed up"},
      {"hero_shangzhen", "Station"},
      {"equip_develop", "Make equipment"},
      {"equip_upgrade", "Develop equipment"},
      {"hud_arrayinghui", "Station a hero (later)"},
      {"hud_arraying", "Station a hero"},
      {"hlep", "Help allies"},
      {"gift", "Gift"},
      {"assemble", "Rally"},
      {"notice", "Notice"},
      {"reminder", "Reminder"}};
  const bool isFastKey = node.buttonType() == "kuaijierukou";
  if (!isFastKey && !node.getName().starts_with("button")) return "";
  // A fast key wears its picture on the parent, so it must have one. Other nodes are asked for
  // their own skin.
  const std::string& skin = isFastKey ? node.getParent()->getSkin() : node.getSkin();
  for (const auto& [picture, meaning] : kMeanings) {
    if (skin.starts_with(picture)) return meaning;
  }
  return "";
}

std::string GetWindowTitle(int id) {
  const char* name = id == kLoginWindow ? "login" : id == host::kCampaignMap ? "campaign_map" : GetWindowName(id);
  return std::to_string(id) + (name ? std::string(" ") + name : "");
}

std::vector<std::pair<int, std::string>> GetScenes() {
  using namespace SCENE_TYPE;
  return {{SCENE_MAIN_CITY, "main city"},      {SCENE_BATTLE, "battle"},
          {SCENE_WORLD_MAP, "world map"},      {SCENE_REPLAY, "replay"},
          {SCENE_VISIT_CITY, "visited city"},  {SCENE_CITY_LAYOUT, "city layout"},
          {SCENE_CORPS_BATTLE, "legion war"},  {SCENE_SELECT_NATION, "choice of a nation"},
          {SCENE_CORPS_CARD, "table war"},     {SCENE_SLG_UNION, "alliance map"},
          {SCENE_SLG_KVK, "cross-server map"}, {SCENE_SLG_CAPITAL, "capital map"},
          {SCENE_CORPS_BATTLE4, "scrum war"}};
}

Picture TakePicture() {
  Picture picture;
  const auto scene = SceneManager.GetCurScene();
  picture.place = scene ? "scene " + std::to_string(scene->GetSceneType()) : "login";
  for (const auto& [type, name] : GetScenes()) {
    if (scene && type == scene->GetSceneType()) picture.place += " " + name;
  }
  if (!SceneManager.GetLoadingLabel().empty()) picture.place += ", loading: " + SceneManager.GetLoadingLabel();
  if (host::IsBusy()) picture.place += ", busy";
  // The buildings go in before the windows, as an entry with the id 0 and no window behind it.
  if (Lines city = scene ? PaintCity(*scene) : Lines(); !city.empty()) {
    picture.windows.push_back({.title = "buildings", .belongsToPlace = true, .lines = std::move(city)});
  }
  const auto windows = WindowManager.GetCurrentWindowManager().FromTop();
  // FromTop begins with the topmost window, so this goes backwards to put it last.
  for (auto window = windows.rbegin(); window != windows.rend(); ++window) {
    picture.windows.push_back(TakePicture(*window, {}));
  }
  return picture;
}

std::string Print(const std::vector<const WindowPicture*>& windows) {
  // Decides only on the closing hint, which appears if at least one of these is open without
  // content.
  constexpr int kOfEvents[] = {
      kPayShopWindow, kWelfareWindow, kSecondHubWindow, kActivityHubWindow,
      // Single events.
      FirstPayWindowParam::kWindow, kSuperGiftWindow, kConditionGiftWindow, kAccLoginWindow, kPayRebateReceiveWindow,
      kAppointmentWindow, kOffLineWindow};
  // Commands that stand in for a window.
  static const std::map<int, std::string> kCommands = {
      {kPayShopWindow, "buy"},
      {OreMainParam::kWindow, "mines"},
      {SoldierUpgradeListParam::kWindow, "city research"},
      {InstanceListParam::kWindow, "warlord, raid"},
      {WarLordParam::kWindow, "warlord"},
      {BuildTaskParam::kWindow, "buildings"},
      {BuildQueueParam::kWindow, "buildings"},
      {kCityLayoutsWindow, "buildings"}};
  std::string text;
  Lines empty;
  bool hasEvents = false;
  for (const WindowPicture* window : windows) {
    if (window->isBuilt) {
      text += Print(*window);
    } else {
      const auto command = kCommands.find(window->id);
      // Windows without content share one line after all the others, each with the command that
      // serves instead, such as "(see: buildings)".
      empty.push_back(window->title + (command == kCommands.end() ? "" : " (see: " + command->second + ")"));
      hasEvents |= std::ranges::find(kOfEvents, window->id) != std::end(kOfEvents);
    }
  }
  if (!empty.empty()) text += "open, without content: " + Join(empty, ", ") + "\n";
  return text +
         (hasEvents ? "The events' pages aren't drawn: \"activities\" lists the events, \"page ID\" plays one.\n" : "");
}

std::string Print(const Picture& picture) {
  std::string text = "=== " + picture.place + " ===\n";
  std::vector<const WindowPicture*> windows;
  // The pointers lead into the picture, which outlives the call to Print.
  for (const WindowPicture& window : picture.windows) windows.push_back(&window);
  return text + Print(windows);
}

std::string PrintWindow(const Ref<WindowBase>& window, const RowRange& rows) {
  return Print(TakePicture(window, rows));
}
