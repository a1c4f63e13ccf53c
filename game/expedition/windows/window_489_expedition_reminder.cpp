#include "game/expedition/windows/window_489_expedition_reminder.h"

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/expedition/data_expedition.h"

namespace {

class WindowExpeditionReminder : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_expedition_restore_tips.ani", Size{366, 248});
    root->At("title/title_label")->setString(tr("loc_guide_expedition_title"));
    root->At("desc_label")->setString(tr("loc_guide_expedition_desc"));
    SetButtonText(ButtonAt(root, "queren"), tr("loc_task_button_goto"));
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "queren") OpenExpedition();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const int type = ReadParam<ExpeditionReminderParam>(param)->expeditionType;
    root->playLoop("idle");
    root->At("number_label")->setString(tr("loc_guide_expedition_times", {GetExpeditiontPassDataByType(type)->sweep}));
  }

 private:
  // If it is still locked, the player is told why, and the reminder stays.
  void OpenExpedition() {
    RequestOpenExpedition(WhileOpen([this] { GoBack(); }));
  }
};

const RegisterWindow<WindowExpeditionReminder> kExpeditionReminder(ExpeditionReminderParam::kWindow);

}  // namespace
