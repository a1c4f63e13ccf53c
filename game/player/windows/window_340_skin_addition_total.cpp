// The stars of the player's frames and skins, and the bonus that they give now and with one star more.
#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/player/cosmetics.h"
#include "host/config_table.h"

namespace {

// A kind of row in the list: what it plays and shows.
enum RowKind { kStars, kHeading, kBonus };

// Both texts are ready to show, already translated and formatted.
struct Line {
  std::string title, value;
};

// The number of lines depends on the kind: six for kStars, one for a heading or a bonus. ShowRow
// counts on this.
struct Row {
  RowKind kind;
  std::vector<Line> lines;
};

Row MakeHeading(int stars, const char* key) {
  return {kHeading, {{tr("loc_collection_addition_effect", {stars}), tr(key)}}};
}

// Appends eight rows, one for each entry of kLines, which pairs the text of a bonus with its
// column in ct_skin_buff.
void AddBonus(std::vector<Row>& rows, int stars) {
  static constexpr struct {
    const char *title, *column;
  } kLines[] = {
      {"loc_collection_all_hero_hp_addition", "hero_hp"},
      {"loc_collection_all_hero_dps_addition", "hero_atk"},
      {"loc_guild_tech_building_hp", "building_hp"},
      {"loc_guild_tech_building_atk", "building_atk"},
      {"loc_guild_tech_army_hp", "troop_hp"},
      {"loc_guild_tech_army_atk", "troop_atk"},
      {"loc_elite_equip_1031", "elite_hp"},
      {"loc_elite_equip_1030", "elite_atk"}};
  // The table's rows are one ahead of the stars: 0 stars read row 1, and 12 stars read row 13.
  // Past the end of the table there is no row, and the bonuses are shown as zero.
  const auto buff = TD.getTable("ct_skin_buff").row(stars + 1);
  for (const auto& [title, column] : kLines) {
    rows.push_back({kBonus, {{tr(title), ToText(buff ? buff->doubleValue(column) : 0.0) + "%"}}});
  }
}

// Gives 19 rows: the stars, then twice a heading with its eight bonuses. With 12 stars the second
// block is headed 13 and reads row 14.
std::vector<Row> MakeRows() {
  const int total = GetSkinTotalStar();
  std::vector<Row> rows{
      {kStars,
       {{tr("loc_player_skin_buff_tips_1"), tr("loc_player_skin_buff_tips_2")},
        {tr("loc_player_frame"), ToText(GetHeadFrameTotalStar())},
        {tr("loc_player_skin_castle"), ToText(GetCastleSkinTotalStar())},
        {tr("loc_player_skin_name_frame"), ToText(GetNameBoardSkinTotalStar())},
        {tr("loc_player_skin_march"), ToText(GetMarchSkinTotalStar())},
        {tr("loc_player_skin_buff_tips_3"), ToText(total)}}}};
  rows.push_back(MakeHeading(total, "loc_collection_addition_now"));
  AddBonus(rows, total);
  rows.push_back(MakeHeading(total + 1, "loc_collection_addition_next"));
  AddBonus(rows, total + 1);
  return rows;
}

void ShowRow(const Row& row, const Ref<Node>& node) {
  // RowKind counts from 0 but the animations from 1, so kStars plays "res1" and kBonus "res3".
  node->playAnimation("res" + ToText(row.kind + 1));
  if (row.kind == kStars) {
    for (std::size_t i = 0; i < row.lines.size(); ++i) {
      // The sixth line, the total, has nodes ending in "1_1"; the five before it end in 1 to 5.
      const std::string place = i == 5 ? "1_1" : ToText(i + 1);
      node->At("skin_name_label" + place)->setString(row.lines[i].title);
      node->At("star_number_label" + place)->setString(row.lines[i].value);
    }
  } else {
    // Here the kind is used without adding 1: a heading fills the labels ending in 1, a bonus
    // those ending in 2.
    node->At("add_name_label" + ToText(static_cast<int>(row.kind)))->setString(row.lines[0].title);
    node->At("attribute_name_label" + ToText(static_cast<int>(row.kind)))->setString(row.lines[0].value);
  }
}

class WindowSkinAdditionTotal : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_popup_player_skin_add_attribute.ani", Size{366, 248});
    root->At("title/title_label")->setString(tr("loc_collection_addition_overview"));
    // The heights stand in the order of RowKind, so a new kind needs its own height at the same
    // place.
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(rows_); },
         .file = "popup_popup_player_skin_add_attribute_res.ani",
         .heights = {130, 24, 18},
         .kind = [this](int index) { return rows_[index].kind; },
         .show = [this](int index, const Ref<Node>& node) { ShowRow(rows_[index], node); }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // The rows are built once per opening, and before refresh, because the list reads them from
    // rows_.
    rows_ = MakeRows();
    list_->refresh();
  }

 private:
  std::vector<Row> rows_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowSkinAdditionTotal> kSkinAdditionTotal(340);

}  // namespace
