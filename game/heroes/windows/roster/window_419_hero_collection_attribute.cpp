// Window 419 shows what the collection adds, now and with its next step.
#include <string>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/heroes/hero_books.h"
#include "game/player/config_models.h"
#include "host/config_table.h"

namespace {

// Opened by number from the xiangqing button, without a parameter.
constexpr int kStarList = 431;

// One row of the list. isTitle picks both the layout and the height: a title uses the first file
// at 26, other lines the second at 18.
struct Line {
  bool isTitle = false;
  std::string name, value;  // a title's value says whether its lines count now or next
};

// An id without a case yields an empty name, and its line is still listed with the percentage
// alone.
std::string GetStatName(std::int64_t attributeId) {
  switch (attributeId) {
    case 1006: return tr("loc_guild_tech_building_atk");
    case 1007: return tr("loc_guild_tech_building_hp");
    case 1008: return tr("loc_guild_tech_army_atk");
    case 1009: return tr("loc_guild_tech_army_hp");
    case 1030: return tr("loc_elite_equip_1030");
    case 1031: return tr("loc_elite_equip_1031");
    default: return "";
  }
}

// A setting that can't be read as a number counts as 0, so the lines built from it show 0.
double GetSetting(int id) { return ToNumber(GetHeroCommonCfg(id)).value_or(0); }

class WindowHeroCollectionAttribute : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_add_attribute_illustrated_handbook.ani", Size{366, 248});
    root->At("title/title_label")->setString(tr("loc_collection_addition_overview"));
    SetButtonText(ButtonAt(root, "xiangqing"), tr("loc_hero_info"));
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "xiangqing") OpenWindow(kStarList);
    });
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(lines_); },
         .files = {"add_attribute_title_illustrated_handbook_res.ani", "add_attribute_illustrated_handbook_res.ani"},
         .heights = {26, 18},
         .kind = [this](int index) { return lines_[index].isTitle ? 0 : 1; },
         .show =
             [this](int index, const Ref<Node>& row) {
               row->At("name_label")->setString(lines_[index].name);
               row->At("number_label")->setString(lines_[index].value);
             }});
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // The lines are collected anew at each opening; without the clear, a second opening would
    // append to the first. The refresh comes last because the list takes its count and rows from
    // lines_.
    lines_.clear();
    AddStars();
    AddAwakening();
    list_->refresh(true);
  }

 private:
  void AddTitle(const char* key, std::int64_t count, bool isNow) {
    lines_.push_back(
        {true, tr(key, {count}), tr(isNow ? "loc_collection_addition_now" : "loc_collection_addition_next")});
  }
  // Takes a fraction despite the parameter's name: 0.05 is passed on as 5.
  void AddPercent(const std::string& name, double percent) {
    lines_.push_back({false, name, FormatProbability(percent * 100)});
  }

  void AddStars() {
    const int stars = GetCurHeroCollectionStarNum();
    auto& table = TD.getTable("ct_hero_handbook");
    const auto& rows = table.rowsInt("star_level", stars);
    // Without a row for this number of stars the whole section is left out, the title included.
    if (rows.empty()) return;
    const std::string hp = tr("loc_collection_all_hero_hp_addition"), atk = tr("loc_collection_all_hero_dps_addition");
    AddTitle("loc_collection_addition_effect", stars, true);
    AddPercent(hp, rows.front()->doubleValue("hp_addition"));
    AddPercent(atk, rows.front()->doubleValue("atk_addition"));
    // The next step is the row with the following id, not the next star: from id 4 it goes to id
    // 5, whatever star_level that has. After the last row there is no next step to show.
    const auto next = table.row(rows.front()->intValue("id") + 1);
    if (!next) return;
    AddTitle("loc_collection_addition_effect", next->intValue("star_level"), false);
    // The next step lists only bonuses above 0, whereas the current one lists both in any case.
    if (next->doubleValue("hp_addition") > 0) AddPercent(hp, next->doubleValue("hp_addition"));
    if (next->doubleValue("atk_addition") > 0) AddPercent(atk, next->doubleValue("atk_addition"));
  }

  void AddAwakening() {
    const int awakened = GetHeroCollectionAwakeCount();
    // With nothing awakened the section is left out, including what a first awakening would bring.
    if (awakened <= 0) return;
    AddAwakened(awakened, true);
    const auto& canAwaken = TD.getTable("ct_hero").rowsInt("is_awake", 1);
    // The next step is shown only while there are heroes left to awaken: with 3 of 20 awakened,
    // the lines for 3 and for 4 appear; with 20 of 20, only the current ones.
    if (awakened < Count(canAwaken)) AddAwakened(awakened + 1, false);
  }

  // Every value is a setting for one book times the number of books, so a level setting of 2 gives
  // 8 for four books. The same code therefore serves both the current and the next count.
  void AddAwakened(int books, bool isNow) {
    AddTitle("loc_collection_addition_awake", books, isNow);
    lines_.push_back(
        {false, tr("loc_collection_hero_level_limited"), ToText(GetSetting(HeroCfg::kBookLevels) * books)});
    lines_.push_back(
        {false, tr("loc_collection_hero_stage_limited"), ToText(GetSetting(HeroCfg::kBookStages) * books)});
    for (int id = HeroCfg::kFirstBookStat; id <= HeroCfg::kLastBookStat; ++id) {
      const auto stat = GetHeroCommonCfg2(id);  // attribute, percent
      // Both entries are read below, so a setting with fewer than two is skipped. A percent entry
      // of 0.01 with three books makes 0.03, shown from 3.
      if (stat.size() < 2) continue;
      AddPercent(GetStatName(ToWholeNumber(stat[0]).value_or(0)), ToNumber(stat[1]).value_or(0) * books);
    }
  }

  std::vector<Line> lines_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowHeroCollectionAttribute> kCollectionAttribute(419);

}  // namespace
