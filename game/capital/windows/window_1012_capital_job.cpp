/*
 * Shows the capital's titles in one view and opens the window of a title when it is pressed. What
 * is drawn comes from GetCapitalJobData, and is drawn again on either event about titles. The
 * positions given on opening are not drawn: they are only kept to be handed to window 1014.
 */
#include "game/capital/windows/window_1012_capital_job.h"

#include "game/capital/data_capital.h"
#include "game/capital/windows/window_1014_capital_set_job.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/icons/capital_title.h"

namespace {

class WindowActivityCapitalJob : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_capital_war_hero_job_state.ani", Size{366, 248});
    root->At("title/title_label")->setString(tr("loc_activity_capital_war_position"));
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "xinxi") OpenWindow(RuleTextParam{tr("loc_intro"), tr("loc_slg_kvk2_position_intro")});
      // The button's number is the title, counted from 1 as in UpdateUI.
      if (type == "job") OpenWindow(CapitalTitleParam{GetButtonNumber(*button), positions_});
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    positions_ = ReadParam<CapitalTitlesParam>(param)->positions;
    UpdateUI();
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_capital_update_job:
      case EVENT_TYPE::e_event_type_capital_update_positions: UpdateUI(); break;
      default: break;
    }
    return true;
  }

 private:
  void UpdateUI() {
    for (int title = 1; title <= kCapitalTitles; ++title) {
      // The layout needs a node for each title, named hero_job_anim1, hero_job_anim2 and so on up
      // to kCapitalTitles.
      UpdateCapitalJobVIew(root->At("hero_job_anim" + ToText(title)), title, GetCapitalJobData(title), 3);
    }
  }

  std::map<int, Ref<TitleHolderRecord>> positions_;
};

const RegisterWindow<WindowActivityCapitalJob> kCapitalJob(CapitalTitlesParam::kWindow);

}  // namespace
