/*
 * Shows one title of the capital with its holder and the buffs it brings. The opener names the
 * title, which is kept so that an update event can look up the holder again and redraw the whole
 * window.
 */
#include "game/capital/windows/window_1018_capital_job_check_buff.h"

#include "game/capital/data_capital.h"
#include "game/capital/windows/title_buffs.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/icons/capital_title.h"

namespace {

class WindowActivityCapitalJobCheckBuff : public WindowBase {
 public:
  void InitUI() override {
    InitModal("slg_popup_capital_war_hero_job_add.ani");
    root->At("title/title_label")->setString(tr("loc_hero_add_attribute"));
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    title_ = ReadParam<CapitalTitleBuffsParam>(param)->jobIndex;
    UpdateUI();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_capital_update_job) UpdateUI();
    return true;
  }

 private:
  void UpdateUI() {
    // Null while nobody holds the title. That changes the skin and the figure, but the buffs
    // depend on the title alone and are listed either way.
    const Ref<TitleHolderRecord> holder = GetCapitalJobData(title_);
    root->setSkin(holder ? "ordinary" : "empty");
    UpdateCapitalJobVIew(root->At("hero_job_anim"), title_, holder, 3);
    ShowTitleBuffs(root->At("slider"), "slg_popup_capital_war_hero_job_add_res.ani", title_);
  }

  int title_ = 1;
};

const RegisterWindow<WindowActivityCapitalJobCheckBuff> kCapitalJobCheckBuff(CapitalTitleBuffsParam::kWindow);

}  // namespace
