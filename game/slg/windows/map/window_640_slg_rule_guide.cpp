// Explains the shared map on four pages, each with a picture and a text.
#include "game/common/controls/scroll_text.h"
#include "game/common/controls/tabs.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "host/config_table.h"
#include "host/event.h"
#include "host/ui/window.h"

namespace {

// Pages count from 1 to this number. The same number selects the row in the table, the tab and
// curPageIndex.
constexpr int kPages = 4;

// A tab leads through ChoosePage to UpdateUI, which redraws tabs, picture and text from the row of
// curPageIndex. Nothing is kept of the rows; they are looked up again for each redraw.
class WindowSLGRuleGuide : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("slg_guide_explain_popup.ani", Size{460, 326});
    root->At("title/title_label")->setString(tr("loc_intro"));
    NumberButtons(root, "yeqian");
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "yeqian") ChoosePage(button->getTag());
      if (button->buttonType() == "guanbi") GoBack();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // A new opening starts on the first page, whichever was read last.
    curPageIndex = 1;
    root->playAnimation("Animation");
    UpdateUI();
  }

  // A touch outside closes the guide and goes on to what lies there.
  bool OnTouchBegan(const Touch& touch) override {
    if (RectUtils::containsPoint(ClickBoundBox, touch.startLocation)) return true;
    GoBack();
    return false;
  }

  // The close button and a touch outside both end here, so the event is posted for either, after
  // the window has closed.
  void GoBack() override {
    WindowBase::GoBack();
    PostEvent(EVENT_TYPE::e_event_trigger_event_close_slg_intro_ui);
  }

 private:
  static Ref<ConfigRow> GetPage(int page) { return TD.getTable("ct_slg_map_intro").row(page); }

  void ChoosePage(int page) {
    // A tap on the current tab redraws only the tabs; the text isn't built again.
    if (page == curPageIndex) return UpdateTabButtons();
    curPageIndex = page;
    UpdateUI();
  }

  void UpdateUI() {
    UpdateTabButtons();
    // Without a row for the page, picture and text are emptied, so that those of the previous page
    // don't stay.
    const auto row = GetPage(curPageIndex);
    root->At("pic")->changeTextureName(row ? row->strValue("pic") : "");
    ShowScrollText(
        root->At("slider"), "slg_guide_explain_popup_word.ani", "word_label", row ? tr(row->strValue("desc")) : "");
  }

  void UpdateTabButtons() {
    std::vector<std::string> names;
    for (int page = 1; page <= kPages; ++page) {
      const auto row = GetPage(page);
      // A missing row still takes its place with an empty name; otherwise the later tabs would
      // move up and no longer match their page numbers.
      names.push_back(row ? tr(row->strValue("label")) : "");
    }
    ShowTabs(root, "yeqian", names, curPageIndex);
  }

  int curPageIndex = 1;
};

const RegisterWindow<WindowSLGRuleGuide> kRuleGuide(640);

}  // namespace
