/*
 * Measures the texts first and lists them afterwards, so that rows of one layout can differ in
 * height. Opening copies the texts, works out one height per text on a spare row, and then
 * refreshes the list, whose callbacks read both vectors by the same index.
 */
#include "game/activity/windows/window_1054_common_rule_slider.h"

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/text_height.h"
#include "host/platform.h"

namespace {

// Used for the list and for measuring alike, so the heights belong to the label that is later
// filled.
constexpr auto kRow = "popup_common_rule_explain_small_word_anim2.ani";

class WindowCommonRuleSlider : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_common_rule_explain_small.ani", Size{366, 248});
    root->At("title/title_label")->setString(tr("loc_activity_weight_show_title_ss"));
    // The kind of a row is its height, and the height callback passes it through: a row measured
    // at 40 has kind 40 and height 40.
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(words_); },
         .file = kRow,
         .height = [](int height) { return height; },
         .kind = [this](int index) { return heights_[index]; },
         .show = [this](int index, const Ref<Node>& row) { row->At("infoLabel")->setString(words_[index]); }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_CARD_BUY);
    words_ = ReadParam<RuleListParam>(param)->words;
    const Ref<Node> measure = Node::createNodeFromFile(kRow);
    // Heights left from an earlier opening would shift the indices against words_.
    heights_.clear();
    for (const std::string& word : words_) heights_.push_back(GetTextRowHeight(measure->At("infoLabel"), word));
    // Comes last, because the callbacks expect one height for each word.
    list_->refresh(true);
  }

 private:
  std::vector<std::string> words_;
  std::vector<int> heights_;  // of their rows
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowCommonRuleSlider> kCommonRuleSlider(RuleListParam::kWindow);

}  // namespace
