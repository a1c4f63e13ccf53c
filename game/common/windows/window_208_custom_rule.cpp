/*
 * Shows a title and a scrollable text from the opener; the text is put into the layout anew at
 * each opening, and the close button leads back.
 */
#include "game/common/windows/window_208_custom_rule.h"

#include "game/common/controls/scroll_text.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"

namespace {

class WindowCustomRule : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_common_rule_explain_small.ani", Size{366, 248});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto rule = ReadParam<RuleTextParam>(param);
    // The title alone has a fallback; an empty content is passed on as it is.
    root->At("title/title_label")->setString(rule->title.empty() ? tr("loc_intro") : rule->title);
    ShowScrollText(root->At("slider"), "popup_common_rule_explain_small_word_anim.ani", "infoLabel", rule->content);
    root->playAnimation("idle");
  }
};

const RegisterWindow<WindowCustomRule> kCustomRule(RuleTextParam::kWindow);

}  // namespace
