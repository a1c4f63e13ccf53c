/*
 * Sorts the player's commanders and the rest of the config table into sections, and shows them as
 * rows of a scrolling list. InitUI creates the list with callbacks that read sliderdata, so it has
 * to run before PrepareData, which rebuilds sliderdata and then refreshes the list. A click on a
 * head or a choice in the sort menu changes the state kept here and then calls updateUI_, so that
 * the rest of the window follows. Refresh redraws from the present sliderdata and reads no
 * commander anew, apart from how many there are.
 */
#include "game/commanders/windows/growth/commander_list.h"

#include <algorithm>
#include <array>

#include "game/commanders/commanders.h"
#include "game/commanders/windows/growth/commander_stages.h"
#include "game/common/controls/list.h"
#include "game/common/controls/pull_down.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/texture_pool.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/window.h"

namespace {

// ShowLine looks for marshal buttons numbered 1 to this count, so the layout of a line has to hold
// as many.
constexpr int kHeads = 2;  // in a line

std::string GetOrderName(int order) {
  return tr(order == 1 ? "loc_commander_order_level" : "loc_commander_order_quality");
}

}  // namespace

// Needs a row; PrepareData makes no entry without one.
std::int64_t CommanderListEntry::GetId() const { return row->intValue("commander_id"); }

void CommanderList::InitUI() {
  constexpr double kHeader = 13, kLine = 74;
  // The position of a file and of a height is the prototype of the row: 0 is the header, 1 the
  // line of heads. The callbacks capture this and index sliderdata when they are called, so they
  // see whatever PrepareData stored last.
  list_ = CreateList(
      window_.root->At("left_anim/slider"),
      {.count = [this] { return Count(sliderdata); },
       .files = {"ui_specifics_res_commander.ani", "head_portrait_line_commander.ani"},
       .heights = {kHeader, kLine},
       .kind = [this](int index) { return sliderdata[index].prototype; },
       .show = [this](int index, const Ref<Node>& line) { ShowLine(sliderdata[index], line); }});
}

void CommanderList::PrepareData() {
  std::array<std::vector<CommanderListEntry>, 3> sections;
  auto& [owned, recruitable, others] = sections;
  for (const auto& commander : gPlayerData.heroes) {
    // An owned commander whom the table doesn't know is left out, since sorting and drawing read
    // the row without a check.
    if (const auto row = TD.getTable("ct_new_commander").row(commander->heroId)) owned.push_back({commander, row});
  }
  for (const auto& row : TD.getTable("ct_new_commander").m_rows) {
    const std::int64_t id = row->intValue("commander_id");
    // The owned ones are already in the first section and would otherwise appear twice.
    if (GetHeroData(id)) continue;
    // Stage 0 is the recruiting. Without a row for it the shards are empty, IsEnough is false, and
    // the commander lands among the others.
    const CommanderShards shards = GetShards(id, 0);
    (shards.IsEnough() ? recruitable : others).push_back({{}, row, shards.required, shards.owned});
  }
  // Somebody not owned has no level yet, so he ranks by the level in the table. The second value
  // of the pair settles ties: by level, 30 with quality 3 comes before 30 with quality 2, and both
  // come before 20 with quality 5.
  const auto rank = [this](const CommanderListEntry& entry) {
    const std::int64_t level = entry.data ? entry.data->level : entry.row->intValue("level");
    const std::int64_t quality = entry.row->intValue("quality");
    return sortOrder == 1 ? std::pair(level, quality) : std::pair(quality, level);
  };
  sliderdata.clear();
  int selectedLine = -1;
  for (int section = 1; section <= std::ssize(sections); ++section) {
    auto& entries = sections[section - 1];
    // Stable, so commanders equal in level and quality keep the order in which they were read and
    // don't change places between two calls.
    std::ranges::stable_sort(entries, std::ranges::greater{}, rank);
    if (entries.empty()) continue;
    // With nobody selected, the first of the first section that isn't empty is taken. It must
    // happen before the lines are built, because they look for the selected one.
    if (!selectHeroId) selectHeroId = entries.front().GetId();
    // The owned section goes without a header.
    if (section > 1) sliderdata.push_back({.prototype = 0, .section = section});
    // Five entries give lines of two, two and one, with rowIndex 1, 2 and 3. The min keeps the end
    // of the last line inside the vector.
    for (int first = 0; first < Count(entries); first += kHeads) {
      const auto begin = entries.begin() + first, end = begin + std::min(kHeads, Count(entries) - first);
      if (std::any_of(begin, end, [this](const auto& entry) { return entry.GetId() == selectHeroId; })) {
        // The size before the push is the index that the line is about to get, with the headers
        // counted in.
        selectedLine = Count(sliderdata);
      }
      sliderdata.push_back({1, section, first / kHeads + 1, {begin, end}});
    }
  }
  list_->refresh();  // jumpToRow only knows the lines of the last refresh
  if (selectedLine >= 0) list_->jumpToRow(selectedLine);
}

void CommanderList::Refresh() {
  window_.root->At("left_anim/number_label")->setString(ToText(gPlayerData.heroes.size()));
  // The drawing of a head compares it with the selected id, which is how the highlight moves from
  // the old head to the new one.
  list_->refresh();
}

void CommanderList::ShowLine(const CommanderListRow& line, const Ref<Node>& node) {
  if (line.prototype == 0) {
    node->At("name_label")
        ->setString(tr(line.section == 2 ? "loc_commander_recruitable" : "loc_commander_not_recruited"));
    return;
  }
  for (int i = 0; i < kHeads; ++i) {
    const Ref<Node> button = ButtonAt(node, "marshal", i + 1);
    // The last line of a section may have one commander. Its second button is then not shown, and
    // children[1] isn't read.
    ShowButton(button, i < Count(line.children));
    if (button->isVisible()) ShowHead(line.children[i], line.section, button);
  }
}

void CommanderList::ShowHead(const CommanderListEntry& entry, int section, const Ref<Node>& button) {
  constexpr const char* kSkins[] = {"recruited", "recruitable", "not_recruited"};
  const Ref<Node> head = GetButtonFace(button);
  const ConfigRow& commander = *entry.row;
  const std::int64_t id = entry.GetId();
  // Sections count from 1 and the skins from 0, so a section outside 1 to 3 would read past the
  // array.
  head->setSkin(kSkins[section - 1]);
  CommanderTexPool.ShowFrame(head->At("head_card_icon"), commander.strValue("icon"));
  head->At("quality_frame_anim")->changeTextureName(static_cast<int>(100 + commander.intValue("quality")));
  head->At("type_anim")->setSkin("label" + commander.strValue("type"));
  head->At("reddot")->setVisible(section == 1);
  // Only entries of this section carry data; the other branch must not touch it and shows the
  // shards instead, such as 12/30.
  if (section == 1) {
    head->At("star_anim")->setSkin("stars" + commander.strValue("star"));
    head->At("stage_label")->setString("+" + ToText(entry.data->stage));
    head->At("lv_label")->setString(tr("loc_commander_level", {entry.data->level}));
  } else {
    if (section == 2) head->At("lv_label")->setString(tr("loc_commander_recruit"));
    head->At("number_label")->setString(ToText(entry.userNum) + "/" + ToText(entry.require));
  }
  UpdateSelectedButton(*head, id);
  // The id is copied because the entry belongs to sliderdata, which PrepareData replaces. Letting
  // go of the button just restores the look that fits the present selection; the selection itself
  // changes on the click.
  button->callbackButton = [this, id](const Ref<Node>& button, YXButtonEvent event) {
    if (event == YXButtonEventTouchUpInside || event == YXButtonEventTouchUpOutside) {
      UpdateSelectedButton(*GetButtonFace(button), id);
    } else if (event == YXButtonEventClick) {
      selectHeroId = id;
      updateUI_();
    }
  };
}

void CommanderList::UpdateSelectedButton(Node& head, std::int64_t heroId) const {
  // An empty selection equals no id, so every head is then released.
  if (heroId == selectHeroId) {
    head.playLoop("Push");
  } else {
    head.playAnimation("Release");
  }
}

// ---- The order ----

void CommanderList::OpenSortMenu() {
  ShowPullDown(window_.root->At("left_anim/align"),
               {.file = "sort_btn_pulldown_commander.ani",
                .names = {GetOrderName(1), GetOrderName(2)},
                .choose = window_.WhileOpen([this](int order) {
                  // The order has to be stored first, since both the menu's label and the sorting
                  // read it. The selected commander stays the same, and PrepareData scrolls to his
                  // new place.
                  sortOrder = order;
                  UpdateSortMenu();
                  PrepareData();
                  updateUI_();
                })});
}

void CommanderList::UpdateSortMenu() { ShowPullDownChoice(window_.root, GetOrderName(sortOrder)); }
