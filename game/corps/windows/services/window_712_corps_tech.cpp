/*
 * Shows the alliance's techs as a scrolling row of columns, with connectors between them whose
 * lines lead from a needed tech to the one that needs it. PrepareData turns config rows and the
 * alliance's records into items_, and the list's callbacks then read items_ by index, so it must
 * be rebuilt before the list is refreshed. An upgrade's start or end leads to a request, whose
 * reply posts the event that rebuilds the tree.
 */
#include <algorithm>
#include <cmath>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "game/corps/windows/services/corps_tech.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// The values serve as indices into the files and heights given to CreateList, so the order must be
// the same there: kShapeColumn is 1 and gets the height 168.
enum ItemKind { kColumn, kShapeColumn, kConnector };

// A piece of a line at a given height, lit when the alliance has what the line stands for.
struct Segment {
  // Counted from the column's middle, upwards positive, in the same measure as GetSlots.
  double height = 0;
  bool isLit = false;
  const char* animation = "short_transverse";
};

struct TreeItem {
  ItemKind kind = kColumn;
  std::vector<CorpsTechInfo> techs;            // of a column
  std::vector<Segment> left, vertical, right;  // of a connector
};

using Columns = std::map<std::int64_t, std::vector<CorpsTechInfo>>;

// Where a column's layout places its icons, from the top.
std::vector<double> GetSlots(std::size_t count) {
  if (count == 1) return {0};
  if (count == 2) return {68, -68};
  // Three techs use this layout too and fill its first three places, 102, 34 and -34.
  return {102, 34, -34, -102};
}

Columns ReadColumns() {
  Columns columns;
  // The row of level 0 stands for the whole tech, so the higher levels add no icons of their own.
  for (const auto& row : TD.getTable("ct_corps_tech").rowsInt("level", 0)) {
    const std::int64_t id = row->intValue("id");
    // The id without its last four digits is the column: 30200 belongs to column 3. The map keeps
    // the columns in ascending order, which becomes their order on screen.
    auto& column = columns[id / 10000];
    // GetSlots has at most four heights and the layout four icons, so further techs of a column
    // are left out.
    if (column.size() < 4) column.push_back({row, Count(GetCorpsTechLevels(id))});
  }
  return columns;
}

// Keyed by tech id across the columns, so that MakeConnector finds a needed tech without knowing
// where it stands.
std::map<std::int64_t, double> GetHeights(const Columns& columns) {
  std::map<std::int64_t, double> heights;
  for (const auto& [number, techs] : columns) {
    const std::vector<double> slots = GetSlots(techs.size());
    for (std::size_t i = 0; i < techs.size(); ++i) heights[techs[i].techConfig->intValue("id")] = slots[i];
  }
  return heights;
}

// The techs are those of the column after the connector. A need adds three pieces: a stub at the
// needed tech's height on the left, one at the tech's own height on the right, and a vertical one
// between.
TreeItem MakeConnector(const std::vector<CorpsTechInfo>& techs, const std::map<std::int64_t, double>& heights) {
  TreeItem item{.kind = kConnector};
  for (const CorpsTechInfo& tech : techs) {
    const double end = heights.at(tech.techConfig->intValue("id"));
    for (const std::int64_t need : GetCorpsTechNeeds(*tech.techConfig)) {
      // A need names a certain level of a tech; clearing the last two digits gives the id under
      // which its height is stored, as 30205 gives 30200.
      const std::int64_t techId = need / 100 * 100;
      const Ref<ConfigRow> row = TD.getTable("ct_corps_tech").row(need);
      const auto begin = heights.find(techId);
      // A needed tech without a row or without a place in the tree gets no line.
      if (!row || begin == heights.end()) continue;
      const Ref<AllianceTechRecord> record = GetTechById(techId);
      const bool isLit = record && record->level >= row->intValue("level");
      const double distance = std::abs(begin->second - end);
      item.left.push_back({begin->second, isLit});
      item.right.push_back({end, isLit});
      // The piece is centred between the two ends and its length picked by their distance: 102 and
      // 34 give the height 68 and, with a distance of 68, "middle_vertical".
      item.vertical.push_back(
          {(begin->second + end) / 2, isLit,
           distance <= 34   ? "short_vertical"
           : distance <= 68 ? "middle_vertical"
                            : "long_vertical"});
    }
  }
  return item;
}

// ---- Lines ----

void DrawSegment(const Ref<Node>& item, const Segment& segment, double x) {
  const Ref<Node> line = Node::createNodeFromFile("popup_decorate_line_technology_corps.ani");
  line->setSkin(segment.isLit ? "light" : "dim");
  line->playAnimation(segment.animation);
  line->setPosition(x, 95 + segment.height);
  item->addChild(line);
}

// An unlit piece is only added where there is none yet.
void DrawStubs(const Ref<Node>& item, const std::vector<Segment>& stubs, double x) {
  std::set<double> drawn;
  for (const Segment& stub : stubs) {
    // The insertion runs for lit pieces too, so a dim one that follows at the same height is
    // dropped. If the dim one came first, the lit one is still added after it.
    if (drawn.insert(stub.height).second || stub.isLit) DrawSegment(item, stub, x);
  }
}

// Among the unlit ones, the outermost cover the others.
void DrawVertical(const Ref<Node>& item, const std::vector<Segment>& segments) {
  // Both start at the middle and take lit pieces into account. With pieces at 68 and 17, top is 68
  // and bottom stays 0, so an unlit piece at 17 is left out.
  double top = 0, bottom = 0;
  for (const Segment& segment : segments) {
    top = std::max(top, segment.height);
    bottom = std::min(bottom, segment.height);
  }
  for (const Segment& segment : segments) {
    const bool isOutermost = segment.height != 0 && (segment.height == top || segment.height == bottom);
    if (segment.isLit || isOutermost) DrawSegment(item, segment, 7);
  }
}

class Window_Corps_Tech : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_technology_corps.ani", Size{520, 320});
    root->At("title/title_label")->setString(tr("loc_cropstech"));
    const std::string column = "popup_technology_corps_res_btn.ani";
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(items_); },
         .files = {column, column, ""},
         .heights = {154, 168, 54},
         .kind = [this](int index) { return static_cast<int>(items_[index].kind); },
         .show = [this](int index, const Ref<Node>& item) { ShowItem(items_[index], item); },
         .click = [this](int index, const Ref<Node>& button) { OpenTech(items_[index], *button); },
         .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
    root->OnClick(GoBackOn("guanbi"));
    callbackOnUpdate = [this](double) {
      levelLabels_.Update([](std::int64_t seconds) { return timeutils::FormatTimePeriod(seconds).text; });
      AskAtEnd();
    };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    UpdateTechList(false);
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      // A refresh by event keeps the place the player has scrolled to; only opening the window
      // goes back to the start.
      case EVENT_TYPE::e_event_type_corps_update_tech_list: UpdateTechList(true); break;
      case EVENT_TYPE::e_event_type_corps_tech_upgrade_start: RequestCorpsTechData(); break;
    }
    return true;
  }

 private:
  void UpdateTechList(bool isKeepPosition) {
    PrepareData();
    // Cleared before the refresh, in which ShowTech enters the labels anew.
    levelLabels_.Clear();
    root->At("number_label")->setString(ToText(gCorpsData.corpsInfo->materialNum));
    list_->refresh(!isKeepPosition);
  }

  void PrepareData() {
    const Columns columns = ReadColumns();
    const auto heights = GetHeights(columns);
    items_.clear();
    // With no upgrade running it stays 0, and AskAtEnd then finds the end far in the past and does
    // nothing.
    upgradeEnd_ = 0;
    for (const auto& [number, techs] : columns) {
      for (const CorpsTechInfo& tech : techs) {
        const CorpsTechState state = GetCorpsTechState(tech);
        if (state.isUpgrading) upgradeEnd_ = std::max(upgradeEnd_, state.endTime);
      }
      // No connector stands before the first column, so three columns make five items.
      if (!items_.empty()) items_.push_back(MakeConnector(techs, heights));
      const bool isShape = techs.size() == 1 && techs[0].techConfig->intValue("ability_type") == -1;
      items_.push_back({.kind = isShape ? kShapeColumn : kColumn, .techs = techs});
    }
  }

  // When an upgrade has begun or ended. A new level can change how many members the alliance may have.
  void RequestCorpsTechData() {
    RequestCorpsTech([] {
      PostEvent(EVENT_TYPE::e_event_type_corps_update_tech_list);
      // The player may have left the alliance by the time the reply comes.
      if (IsHasCorps()) RequestCorpsInfo(gCorpsData.corpsId);
    });
  }

  // The list is requested in the second after the end, wherever the player has scrolled to, and again if that fails or
  // comes too early. When the window is opened later, the list is already new.
  void AskAtEnd() {
    constexpr std::int64_t kPause = 250;
    const std::int64_t now = ServerMilliseconds(), late = now - upgradeEnd_;
    // An end 300 ms ago passes, one 1001 ms ago doesn't, and kPause allows about four requests in
    // between. A new list moves upgradeEnd_ by way of PrepareData, which ends the asking early.
    if (late <= 0 || late > 1000 || now - askedAt_ < kPause) return;
    askedAt_ = now;
    RequestCorpsTechData();
  }

  void ShowItem(const TreeItem& data, const Ref<Node>& item) {
    if (data.kind == kConnector) {
      DrawStubs(item, data.left, -9);
      DrawVertical(item, data.vertical);
      DrawStubs(item, data.right, 23);
      return;
    }
    if (data.kind == kShapeColumn) item->At("node")->setPositionX(item->At("node")->getPosition().x + 7);
    item->playAnimation("res" + ToText(data.techs.size()));
    // Goes through the layout's four icons and not just the techs, as the spare ones must be
    // hidden.
    for (std::size_t i = 0; i < 4; ++i) {
      const Ref<Node> icon = PartAt(item, "icon_anim" + ToText(i + 1));
      icon->setVisible(i < data.techs.size());
      if (i < data.techs.size()) ShowTech(data.techs[i], icon);
    }
  }

  void ShowTech(const CorpsTechInfo& tech, const Ref<Node>& icon) {
    const CorpsTechState state = GetCorpsTechState(tech);
    icon->setSkin(state.isUnlocked ? "light" : "dim");
    icon->At("technology_icons")->setSkin(state.isUnlocked ? "light" : "dim");
    icon->At("decorate")->setVisible(state.row->intValue("ability_type") == -1);
    icon->At("technology_icon")->changeTextureName(state.row->strValue("icon") + ".png");
    icon->At("icon_name_label")->setString(tr(state.row->strValue("name")));
    ShowBar(icon->At("number_progress"), 82, GetShare(state.level, tech.maxLevel, 1));
    const Ref<Node> level = icon->At("tech_level_label");
    level->setString(GetCorpsTechLevelText(state, tech.maxLevel));
    // CountdownLabels gets the end in seconds and, as exactEnd, in milliseconds. The level text is
    // set before this and stays for a tech that isn't upgrading, whose endTime is 0.
    levelLabels_.Set(level, {.endTime = state.isUpgrading ? state.endTime / 1000 : 0, .exactEnd = state.endTime});
    ShowCorpsTechVotes(icon->At("praise_anim"), tech.techConfig->intValue("id"));
    // At the highest level there is no next row, so it is tested before its cost is read.
    const bool canPay = state.next && gCorpsData.corpsInfo->materialNum >= state.next->intValue("cost_goods");
    icon->At("upgrade_icon")->setVisible(state.isUnlocked && !state.isUpgrading && canPay);
  }

  void OpenTech(const TreeItem& item, const Node& button) {
    const int number = GetButtonNumber(button);
    // Button numbers count from 1. A connector has no techs, so no number gets past this check.
    if (button.buttonType() != "keji" || number < 1 || number > Count(item.techs)) return;
    OpenWindow(kCorpsTechDetailWindow, CorpsTechParam{item.techs[number - 1]});
  }

  std::vector<TreeItem> items_;
  CountdownLabels levelLabels_;
  std::int64_t upgradeEnd_ = 0, askedAt_ = 0;  // ms; the alliance has one upgrade at a time
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<Window_Corps_Tech> kCorpsTech(kCorpsTechWindow);

}  // namespace
