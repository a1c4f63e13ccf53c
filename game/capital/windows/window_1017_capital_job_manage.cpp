/*
 * Shows who holds the king's title, with his power, and the declaration, which the king himself
 * can edit in place. Opening the window keeps the titles for the window behind button 1 and fills
 * the declaration from the same reply. The king is read from the capital's data instead, so an
 * update event redraws him without touching a text being typed. Two flags, set by the box's
 * callbacks, tell whether typing goes on and whether a text still waits, and Declare sends it when
 * editing ends or the window closes.
 */
#include "game/capital/windows/window_1017_capital_job_manage.h"

#include "game/capital/windows/window_1012_capital_job.h"
#include "game/capital/windows/window_1018_capital_job_check_buff.h"
#include "game/common/controls/edit_box.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/icons/capital_title.h"
#include "host/platform.h"

namespace {

constexpr int kLongestDeclaration = 20;  // display width: some characters count double

class WindowActivityCapitalJobManage : public WindowBase {
 public:
  void InitUI() override {
    InitModal("slg_popup_capital_war_hero_job_manage.ani");
    root->At("title/title_label")->setString(tr("loc_kvk_2_appoint_current_president"));
    SetButtonText(ButtonAt(root, "btn", "1"), tr("loc_kvk_2_appoint_positon"));
    SetButtonText(ButtonAt(root, "btn", "2"), tr("loc_kvk_2_appoint_former_presidents"));
    root->At("declaration_head_label")->setString(tr("loc_kvk_2_appoint_declaration"));
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "chakan") OpenWindow(CapitalTitleBuffsParam{kKingTitle});
      if (type == "btn" && button->buttonID() == "1") OpenWindow(CapitalTitlesParam{positions_});
      if (type == "btn" && button->buttonID() == "2") OpenCapitalJobRecord(kKingTitle);
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<CapitalJobParam>(param);
    positions_ = opened->positions;
    ShowKing();
    ShowDeclaration(opened->notice);
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_capital_update_job) ShowKing();
    return true;
  }

  // The tap that closes the window also ends the typing.
  void OnClose() override {
    // Set when the box returns and cleared by Declare, so a text is still sent if the window
    // closes between those two steps.
    if (isToSend_) Declare();
  }

 private:
  void ShowKing() {
    const Ref<TitleHolderRecord> king = GetCapitalJobData(kKingTitle);
    root->setSkin(king ? "ordinary" : "empty");
    root->At("name_label")
        ->setString(king ? GetCapitalTitleName(kKingTitle) : tr("loc_activity_capital_war_no_president"));
    // Blanked first, because without a king the branch below is skipped and the former king's
    // power would stay.
    root->At("fight_label")->setString("");
    if (king) {
      // A holder without a player record is shown with power 0.
      const double power = king->player ? static_cast<double>(king->player->power) : 0;
      root->At("fight_label")->setString(tr("loc_player_ce", {GlobleFunc.FormatThousand(power)}));
    }
    UpdateCapitalJobVIew(root->At("hero_job_anim"), kKingTitle, king, king ? 2 : 1);
  }

  // ---- The king's declaration. He writes it into a box over the label, which then holds a hint ----

  void ShowDeclaration(const PlayerText& notice) {
    const Ref<Node> label = GetLabel();
    // Another opening would otherwise lay a second box over the first, and a player who isn't king
    // must have none.
    if (box_) box_->removeFromParent();
    box_ = {};
    // Typing in the former box may have left the label hidden.
    label->setVisible(true);
    if (!IsCapitalKing2()) return label->setString(notice);
    label->setString(notice.empty() ? tr("loc_corps_notice_type_in_tips") : "");
    box_ = CreateEditBox(
        *this, root->At("input_bg"), label,
        {.maxLength = kLongestDeclaration,
         .began =
             [this] {
               isTyping_ = true;
               GetLabel()->setVisible(false);
             },
         .changed = [this] { HoldLength(); },
         .returned =
             [this] {
               isTyping_ = false;
               isToSend_ = true;
             },
         .ended =
             [this] {
               Declare();
               GetLabel()->setVisible(GetStringCharCount(box_->getText()).width == 0);
             }});
    box_->setText(notice.ToWire());
  }

  Ref<Node> GetLabel() { return root->At("declaration_label"); }

  void HoldLength() {
    // The limit is width, not the number of characters: 20 narrow or 10 double ones reach it, and
    // the box is then set to the measured prefix.
    const TextWidth measured = GetStringCharCount(box_->getText(), kLongestDeclaration);
    if (measured.width >= kLongestDeclaration) box_->setText(measured.prefix);
  }

  void Declare() {
    isToSend_ = false;
    const std::string notice = box_->getText();
    RequestCapitalDeclaration(notice, WhileOpen([this, notice] {
                                // The reply may come late. If the king is typing again or a newer
                                // text waits, putting the sent one back would wipe out his words.
                                if (!isTyping_ && !isToSend_) box_->setText(notice);
                              }));
  }

  std::map<int, Ref<TitleHolderRecord>> positions_;  // as they were at the opening
  Ref<EditBox> box_;                                 // the king's alone
  bool isTyping_ = false, isToSend_ = false;
};

const RegisterWindow<WindowActivityCapitalJobManage> kCapitalJobManage(CapitalJobParam::kWindow);

}  // namespace
