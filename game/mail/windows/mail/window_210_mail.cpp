/*
 * Runs the mail window, whose three tabs share one list and one area for details. The window
 * handles opening, tab buttons and events itself and passes rows, clicks and the selection to the
 * object that GetTab returns. Repainting goes through UpdateUI, which refreshes the tab buttons
 * and then has UpdateMailList read, count and draw the current tab. The list control counts rows
 * from 0 while the tabs count from 1, so the window converts between them.
 */
#include "game/mail/windows/window_210_mail.h"

#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/mail/windows/mail/mail_window.h"
#include "game/player/func_unlock.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_requests.h"
#include "host/ui/node.h"

namespace {

constexpr int kCapacity = 100;  // of each tab, as the player is told

}  // namespace

// A title of width 14 stays whole; one of 15 becomes the measured prefix followed by "..", so the
// dots come on top of the limit.
std::string CutMailTitle(const std::string& title) {
  constexpr int kTitleWidth = 14;
  const TextWidth width = GetRichStringCharCount(title, kTitleWidth);
  return width.width > kTitleWidth ? width.prefix + ".." : title;
}

void WindowMail::InitUI() {
  InitPopup("popup_mail.ani", Size{610, 320});
  static constexpr const char* kTabLabels[] = {"loc_system_mail", "loc_corps_mail", "loc_slg_report"};
  for (int tab = MailType::system; tab <= slgBattle; ++tab) {
    // Tabs are numbered from 1 and labels from 0, so the labels must keep the order of the tabs:
    // slgBattle, 3, takes the third.
    SetButtonText(ButtonAt(root, "tag", tab), tr(kTabLabels[tab - 1]));
  }
  root->At("empty_label")->setString(tr("loc_mail_box_empty"));
  SetButtonText(ButtonAt(root, "shouqu"), tr("loc_mail_button_claim_all"));
  SetButtonText(ButtonAt(root, "shanchu"), tr("loc_mail_button_delete_all"));

  // The callbacks ask GetTab each time instead of keeping a tab, so one list serves all tabs and
  // follows a change of mailType.
  mailSlider = CreateList(
      root->At("slider_mail"),
      {.count = [this] { return GetTab().GetCount(); },
       .file = "tag_envelope_btn_mail_popup.ani",
       .heights = {52},
       .show =
           [this](int index, const Ref<Node>& row) {
             row->playAnimation("Push", 0, true);
             GetTab().ShowRow(index + 1, row);
           },
       .click = [this](int index, const Ref<Node>& button) { GetTab().OnRowClick(index + 1, button); }});
  root->OnClick([this](const Ref<Node>& button) { OnButton(button); });
}

void WindowMail::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  const auto choice = ReadParam<MailParam>(param);
  // A type outside the tabs opens the first one: the default 0 does so, while 3 opens the reports.
  mailType =
      choice->mailType >= MailType::system && choice->mailType <= slgBattle ? choice->mailType : MailType::system;
  // Only the lower end is corrected here, since the number of entries isn't known until UpdateUI
  // has read them.
  GetTab().Enter(mailType, std::max(choice->curSelectMailIndex, 1));
  UpdateUI();
  const int selected = GetTab().GetSelected();
  // Must follow UpdateUI, which fills the rows. Position 5 jumps to row 4; a position past the
  // end, such as 1 in an empty list, is left alone.
  if (selected <= mailSlider->GetRowCount()) mailSlider->jumpToRow(selected - 1);
  // Pushes only bring new reports. The answer with the older ones brings this address, too, and repaints the window.
  if (gSLGData.pvpReportDetailUrlPrefix.empty() && IsFuncOpen(FUNC_UNLOCK_TYPE::SLGMap)) RequestSLGMonsterReport(false);
}

bool WindowMail::OnDoEvent(const Event& event) {
  if (event.GetEvent() == EVENT_TYPE::e_event_type_mail_update && !GetTab().IsWaiting()) UpdateUI();
  if (event.GetEvent() == EVENT_TYPE::e_event_resouce_download_success) {
    // Calls a copy, because replacing afterDownloads from inside the action would destroy the
    // function while it runs.
    if (const auto action = afterDownloads) action();  // which may put another in its place
  }
  return true;
}

void WindowMail::OnButton(const Ref<Node>& button) {
  const std::string& type = button->buttonType();
  if (type == "guanbi") {
    GoBack();
  } else if (type == "tag") {
    ChooseTab(GetButtonNumber(*button));
  } else if (type == "youjian") {
    // Here "youjian" is the window's own button for the rules; in a report's row the same type
    // selects the entry.
    OpenWindow(RuleTextParam{.content = tr("loc_mail_intro")});
  } else {
    GetTab().OnClick(button);
  }
}

void WindowMail::UpdateUI() {
  for (int tab = MailType::system; tab <= slgBattle; ++tab) UpdateTabButton(tab);
  UpdateMailList();
}

// ---- Tabs ----

void WindowMail::ChooseTab(int tab) {
  // Nothing is read again for the tab that is already open; its button just gets its selected look
  // back.
  if (tab == mailType) return UpdateTabButton(tab);
  if (tab < MailType::system || tab > slgBattle) return;
  mailType = tab;
  // The new tab has to get its selection before UpdateUI, which draws the rows and the details
  // from it.
  GetTab().Enter(tab, 1);
  UpdateUI();
}

void WindowMail::UpdateTabButton(int tab) {
  const Ref<Node> face = FaceAt(root, "tag", tab);
  face->playAnimation("Push", tab == mailType ? -1 : 0, true);
  const int count = tab == slgBattle ? GetSLGMailRedDotNum() : GetMailRedDotNum(tab);
  GetButtonMark(face)->setVisible(count > 0);
  face->At("num_label")->setVisible(count > 0);
  face->At("num_label")->setString(ToText(count));
}

// ---- The list ----

void WindowMail::UpdateMailList() {
  MailTab& tab = GetTab();
  tab.ReadList();
  const int count = tab.GetCount();
  root->At("capacity_label")->setString(tr("loc_mail_capacity") + ToText(count) + "/" + ToText(kCapacity));
  root->setSkin(count == 0 ? "empty" : "word");
  ClearMailInfo();
  mailSlider->refresh(tab.GetSelected() == 1);
  if (tab.GetSelected() <= count) tab.ShowSelected();
  FlipX();
}

// Clears the previous entry completely, because the next one may have to be read first.
void WindowMail::ClearMailInfo() {
  for (const char* label : {"title_label", "sender_label", "time_label"}) root->At(label)->setString("");
  for (const char* area : {"slider_word", "slider_reward"}) {
    // The area may not have a text yet, in which case there is nothing to remove.
    if (const auto text = root->At(area)->getChildByName("scroll_text")) text->removeAllChildren();
  }
  root->At("slider")->setVisible(false);  // the rewards and their button, which not every letter has
  ShowButton(ButtonAt(root, "confirm"), false);
  ShowButton(ButtonAt(root, "fanyi"), false);
}

// Runs at the end of each UpdateMailList, so the same nodes pass through these helpers repeatedly.
// A helper that merely toggled would mirror them back every second time.
void WindowMail::FlipX() {
  NodeFlipXAdaptation(root);
  for (int tab = MailType::system; tab <= slgBattle; ++tab) NodeFlipXAdaptation(FaceAt(root, "tag", tab));
  NodeFlipXAdaptation(root->At("slider"));
  for (const char* button : {"shouqu", "shanchu"}) ButtonFlipXAdaptation(ButtonAt(root, button));
}

namespace {

const RegisterWindow<WindowMail> kMail(MailParam::kWindow);

}  // namespace
