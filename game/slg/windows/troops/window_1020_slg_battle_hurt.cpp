// Explains how battles on the shared maps wound heroes and kill soldiers: a text, and a table below it.
#include <array>
#include <cmath>
#include <string>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/player/config_models.h"
#include "host/config_table.h"

namespace {

// The text has a layout of its own; the heading, the rows and the bottom edge of the table share
// the other and differ by the animation played.
constexpr char kTextFile[] = "popup_slg_mail_battle_info_explain_word.ani",
               kTableFile[] = "popup_slg_mail_battle_info_explain_number.ani";

// UpdateData builds the entries afresh on each opening, and the list reads them through its
// callbacks. It must therefore run before the list is refreshed, which needs the number of entries
// and the measured height of the text.
class WindowSLGBattleHurt : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("popup_slg_mail_battle_info_explain.ani");
    root->At("title/title_label")->setString(tr("loc_report_damge_rules_title"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(entries_); },
         .files = {kTextFile, kTableFile, kTableFile, kTableFile},
         .height = [this](int kind) { return GetHeight(kind); },
         .kind = [this](int i) { return static_cast<int>(entries_[i].kind); },
         .show = [this](int i, const Ref<Node>& row) { Show(entries_[i], row); }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    UpdateData();
    list_->refresh(true);
  }

 private:
  // The values pick from the files given to CreateList, so both must keep the same order: 0 is the
  // text, 1 to 3 are parts of the table.
  enum Kind { kText, kHeader, kRow, kEnd };
  struct Entry {
    Kind kind;
    std::array<std::string, 3> texts;  // one for each column; the text stands in the first
  };

  void UpdateData() {
    // The table shows what remains of 100: a configured 30 becomes 70%.
    const auto left = [](double percent) { return ToText(100 - percent) + "%"; };
    entries_ = {{kText, {tr("loc_report_damge_rules_content")}},
                {kHeader, {"", tr("loc_report_damge_rules_hero_hp"), tr("loc_report_damge_rules_soldier_death")}}};
    // The row's ID completes the key of its name, so a new row in the config also needs a text
    // under that key.
    for (const auto& row : SortRows(TD.getTable("ct_slg_hurt_config").m_rows, "order")) {
      entries_.push_back({kRow,
                          {tr("loc_report_damge_rules_type_" + row->strValue("ID")),
                           left(row->doubleValue("hero_value")), left(row->doubleValue("soldier_value"))}});
    }
    entries_.push_back({kEnd, {}});
    // The text's height depends on the language.
    const Ref<Node> measured = Node::createNodeFromFile(kTextFile);
    // A spare node, never added to the window, is filled with the text to learn its height. The
    // text has to be the first entry. With a label 96.5 high the row gets 116, the margin of 20
    // included.
    measured->At("word_label")->setString(entries_.front().texts[0]);
    textHeight_ = std::floor(measured->At("word_label")->getContentSize().height + 20);
  }

  double GetHeight(int kind) const {
    constexpr double kLine = 21, kLastLine = 14;
    return kind == kText ? textHeight_ : kind == kEnd ? kLastLine : kLine;
  }

  static void Show(const Entry& entry, const Ref<Node>& row) {
    if (entry.kind == kText) return row->At("word_label")->setString(entry.texts[0]);
    row->playAnimation(entry.kind == kHeader ? "title" : entry.kind == kRow ? "number" : "bottom");
    static constexpr const char* kColumns[] = {"name_label", "number_label1", "number_label2"};
    // The bottom edge has three empty texts, so its labels are blanked too.
    for (std::size_t i = 0; i < entry.texts.size(); ++i) row->At(kColumns[i])->setString(entry.texts[i]);
  }

  std::vector<Entry> entries_;
  double textHeight_ = 0;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowSLGBattleHurt> kBattleHurt(1020);

}  // namespace
