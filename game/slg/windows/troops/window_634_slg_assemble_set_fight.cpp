/*
 * Lets the player set a least power for his rallies and switch that limit on or off. The target
 * passed in is only used to find its kind, under which both values are read and stored. The switch
 * is stored as soon as it is tapped, but the number only on confirming, which also sends both to
 * the server. Closing the window therefore drops a typed number but keeps a changed switch.
 */
#include "game/slg/windows/troops/window_634_slg_assemble_set_fight.h"

#include <charconv>

#include "game/common/controls/edit_box.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_requests.h"
#include "host/config_table.h"

namespace {

class WindowSLGAssembleSetFight : public WindowBase {
 public:
  void InitUI() override {
    InitModal("confirm_window_fighting_limitation.ani");
    root->At("title/title_label")->setString(tr("loc_slg_monster_assemble_power_1"));
    root->At("name_label1")->setString(tr("loc_slg_monster_assemble_power_2"));
    root->At("desc_label")->setString(tr("loc_slg_monster_assemble_power_3"));
    root->At("name_label2")->setString(tr("loc_slg_monster_assemble_power_4"));
    root->At("input_label")->setString(tr("loc_slg_monster_assemble_power_5"));
    SetButtonText(ButtonAt(root, "confirm"), tr("loc_login_error_ok_1"));
    box_ = CreateEditBox(
        *this, root->At("input_bg"), root->At("input_label"),
        {.maxLength = 9,
         .keyboard = {.isDecimal = true},
         .began = [this] { root->At("input_label")->setVisible(false); },
         .ended = [this] { ShowHint(); }});
    box_->setNumeric(true);
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "confirm") SendInvite();
      if (button->buttonType() == "tick") {
        SetAssemblePowerIsOpen(kind_, !GetAssemblePowerIsOpen(kind_));
        ShowTick();
      }
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto target = GetAssembleMonsterById(ReadParam<SLGRallyPowerParam>(param)->cfgId);
    // An id without a config row has no kind to read or store settings under.
    if (!target) return GoBack();
    kind_ = target->int32Value("type");
    const std::int64_t power = GetAssemblePower(kind_);
    // A power of 0 leaves the box empty, so that the hint shows instead.
    box_->setText(power > 0 ? ToText(power) : "");
    ShowHint();
    ShowTick();
  }

 private:
  void ShowHint() { root->At("input_label")->setVisible(box_->getText().empty()); }
  void ShowTick() {
    SetButtonLook(ButtonAt(root, "tick"), GetAssemblePowerIsOpen(kind_) ? "activation" : "not_activation");
  }

  // A changed switch is only sent to the server here, or with the next rally.
  void SendInvite() {
    const std::string& text = box_->getText();
    std::int64_t power = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), power);
    // The whole text has to be a number. An empty box fails to parse, and "12a" stops before its
    // end; in both cases nothing is stored or sent and the window stays open.
    if (error != std::errc() || end != text.data() + text.size()) return;
    SetAssemblePower(kind_, power);
    RequestSetAssemblePower({.type = kind_, .power = power, .open = GetAssemblePowerIsOpen(kind_)});
    GoBack();
  }

  int kind_ = 0;  // of the target: all of a kind share one setting
  Ref<EditBox> box_;
};

const RegisterWindow<WindowSLGAssembleSetFight> kSLGAssembleSetFight(SLGRallyPowerParam::kWindow);

}  // namespace
