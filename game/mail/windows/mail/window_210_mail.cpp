#include "game/mail/windows/window_210_mail.h"

#include <algorithm>
#include <tuple>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/mail/mail_texts.h"
#include "game/mail/windows/mail/mail_rewards.h"
#include "game/mail/windows/mail/mail_window.h"
#include "game/player/func_unlock.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_requests.h"
#include "host/ui/node.h"

namespace {

constexpr int kCapacity = 100;  // of each tab, as the player is told

}  // namespace

std::string FormatDate(const CalendarDate& date) {
  const auto twoDigits = [](int number) { return (number < 10 ? "0" : "") + ToText(number); };
  return twoDigits(date.year) + "-" + twoDigits(date.month) + "-" + twoDigits(date.day);
}

std::string CutMailTitle(const std::string& title) {
  constexpr int kTitleWidth = 14;
  const TextWidth width = GetRichStringCharCount(title, kTitleWidth);
  return width.width > kTitleWidth ? width.prefix + ".." : title;
}

void WindowMail::InitUI() {
  InitPopup("popup_mail.ani", Size{610, 320});
  static constexpr const char* kTabLabels[] = {"loc_system_mail", "loc_corps_mail", "loc_slg_report"};
  for (int tab = MailType::system; tab <= slgBattle; ++tab) {
    SetButtonText(ButtonAt(root, "tag", tab), tr(kTabLabels[tab - 1]));
  }
  root->At("empty_label")->setString(tr("loc_mail_box_empty"));
  SetButtonText(ButtonAt(root, "shouqu"), tr("loc_mail_button_claim_all"));
  SetButtonText(ButtonAt(root, "shanchu"), tr("loc_mail_button_delete_all"));

  mailSlider = CreateList(
      root->At("slider_mail"),
      {.count = [this] { return mailType == slgBattle ? Count(reportList) : Count(mailList); },
       .file = "tag_envelope_btn_mail_popup.ani",
       .heights = {52},
       .show =
           [this](int index, const Ref<Node>& cell) {
             cell->playAnimation("Push", 0, true);
             cell->setSkin(mailType == slgBattle ? "slg_ordinary" : "ordinary");
             if (mailType == slgBattle) {
               RefreshMailStateSLG(cell, index + 1, *reportList.at(index));
             } else {
               RefreshMailState(cell, index + 1, *mailList.at(index));
             }
           },
       .click =
           [this](int index, const Ref<Node>& button) {
             if (button->buttonType() == "youjian") SelectRow(index + 1);
             if (button->buttonType() == "jiangli" && mailType != slgBattle) {
               ClaimReward(mailType, *Ref(mailList.at(index)));
             }
           }});
  root->OnClick([this](const Ref<Node>& button) { OnButton(button); });
}

void WindowMail::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  const auto choice = ReadParam<MailParam>(param);
  mailType =
      choice->mailType >= MailType::system && choice->mailType <= slgBattle ? choice->mailType : MailType::system;
  curSelectMailIndex = std::max(choice->curSelectMailIndex, 1);
  awaitedMail.reset();
  UpdateUI();
  if (curSelectMailIndex <= mailSlider->GetRowCount()) mailSlider->jumpToRow(curSelectMailIndex - 1);
  // Pushes only bring new reports. The answer with the older ones brings this address, too, and repaints the window.
  if (gSLGData.pvpReportDetailUrlPrefix.empty() && IsFuncOpen(FUNC_UNLOCK_TYPE::SLGMap)) RequestSLGMonsterReport(false);
}

bool WindowMail::OnDoEvent(const Event& event) {
  // While reports are being deleted the selection is ignored; otherwise the next entry there would be marked as read.
  const bool isWaiting = mailType == slgBattle && deletion.IsBusy();
  if (event.GetEvent() == EVENT_TYPE::e_event_type_mail_update && !isWaiting) UpdateUI();
  if (event.GetEvent() == EVENT_TYPE::e_event_resouce_download_success) {
    if (const auto action = afterDownloads) action();  // which may put another in its place
  }
  return true;
}

void WindowMail::OnButton(const Ref<Node>& button) {
  const std::string& type = button->buttonType();
  const int id = GetButtonNumber(*button);
  if (type == "guanbi") GoBack();
  if (type == "tag") ChooseTab(id);
  if (type == "shouqu") ClaimAll();
  if (type == "shanchu") DeleteAll();
  if (type == "delete") DeleteSelected();
  if (type == "youjian") OpenWindow(RuleTextParam{.content = tr("loc_mail_intro")});
  if (type == "fanyi") Translate();
  // What comes with a mail.
  if (type == "confirm" && curSelectMailData) ClaimReward(mailType, *Ref(curSelectMailData));
  if (type == "wanjia") OpenPlayer();
  if (type == "keji") OpenTech();
  if (type == "info") OpenRecommended();
  if (type == "btn") AnswerRecommendation(id == 2);
}

void WindowMail::UpdateUI() {
  for (int tab = MailType::system; tab <= slgBattle; ++tab) UpdateTabButton(tab);
  UpdateMailList();
}

// ---- Tabs ----

void WindowMail::ChooseTab(int tab) {
  if (tab == mailType) return UpdateTabButton(tab);
  if (tab < MailType::system || tab > slgBattle) return;
  mailType = tab;
  curSelectMailIndex = 1;
  awaitedMail.reset();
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
  mailList.clear();
  reportList.clear();
  if (mailType == slgBattle) {
    reportList = GetSLGAllReport();
  } else if (const auto held = gMailData.mailDataCache.find(mailType); held != gMailData.mailDataCache.end()) {
    std::ranges::sort(held->second, std::greater(), [](const auto& mail) {
      return std::tuple(mail->createTime, mail->mailId);
    });
    mailList = held->second;
  }
  const auto awaited = std::ranges::find(mailList, awaitedMail, [](const auto& mail) { return mail->mailId; });
  if (awaited != mailList.end()) curSelectMailIndex = static_cast<int>(awaited - mailList.begin()) + 1;
  awaitedMail.reset();
  const int count = mailType == slgBattle ? Count(reportList) : Count(mailList);
  const bool isSelected = curSelectMailIndex <= count;
  curSelectMailData = isSelected && mailType != slgBattle ? mailList[curSelectMailIndex - 1] : Ref<MailRecord>();
  root->At("capacity_label")->setString(tr("loc_mail_capacity") + ToText(count) + "/" + ToText(kCapacity));
  root->setSkin(count == 0 ? "empty" : "word");
  ClearMailInfo();
  mailSlider->refresh(curSelectMailIndex == 1);
  if (isSelected) ShowSelected();
  FlipX();
}

void WindowMail::RefreshMailState(const Ref<Node>& cell, int position, const MailRecord& mail) {
  cell->At("title_label")->setString(CutMailTitle(GetMailListTitle(mail)));
  cell->At("state_label")->setString("");
  cell->At("time_label")->setString(FormatDate(timeutils::TimeStampToDate(mail.createTime / 1000)));
  const bool hasReward = mail.awardStatus == MailAwardStatus::waiting;
  cell->At("reddot")->setVisible(hasReward);
  const Ref<Node> box = ButtonAt(cell, "jiangli"), envelope = cell->At("envelope");
  ShowButton(box, hasReward);
  if (hasReward) GetButtonFace(box)->playLoop("Animation");
  envelope->playLoop("idle");
  const bool isSelected = position == curSelectMailIndex;
  envelope->setSkin(isSelected ? "select" : mail.status == MailStatus::read ? "read" : "unread");
  if (isSelected) cell->setSkin("select");
}

void WindowMail::SelectRow(int position) {
  if (position == curSelectMailIndex) return;
  curSelectMailIndex = position;
  if (mailType != slgBattle) awaitedMail = mailList.at(position - 1)->mailId;
  UpdateMailList();
}

void WindowMail::ShowSelected() {
  if (mailType == slgBattle) return ShowReport(reportList[curSelectMailIndex - 1]);
  const Ref<MailRecord> mail = curSelectMailData;
  // The answer repaints the window, and then the text shows.
  if (mail->status == MailStatus::unread) {
    awaitedMail = mail->mailId;
    return OptMail(mailType, MailOperation::read, mail->mailId);
  }
  constexpr std::int64_t kInvasionResult = 80;
  if (mail->templateId == kInvasionResult) {
    invadeResultReport(*mail);
  } else {
    RefreshMailInfo(mail);
  }
}

void WindowMail::FlipX() {
  NodeFlipXAdaptation(root);
  for (int tab = MailType::system; tab <= slgBattle; ++tab) NodeFlipXAdaptation(FaceAt(root, "tag", tab));
  NodeFlipXAdaptation(root->At("slider"));
  for (const char* button : {"shouqu", "shanchu"}) ButtonFlipXAdaptation(ButtonAt(root, button));
}

// ---- What is done with all mails, or with the selected one ----

void WindowMail::ClaimAll() {
  if (GetMailRewardNum(mailType) == 0) {
    return WarnKey("loc_mail_no_rewards");
  }
  CheckRewardResIsOver(GetClaimAllResources(mailType), [type = mailType] {
    OptMail(type, MailOperation::claimAll, {});
  });
}

void WindowMail::DeleteAll() {
  if (mailType != slgBattle) return OptMail(mailType, MailOperation::removeRead, {});
  if (reportList.empty()) return;
  RequestSLGMonsterReport(true, deletion.Hold(WhileOpen([this] {
    if (mailType == slgBattle) curSelectMailIndex = 1;
    UpdateUI();
  })));
}

void WindowMail::DeleteSelected() {
  if (!curSelectMailData) return;
  if (curSelectMailData->awardStatus == MailAwardStatus::waiting) {
    return WarnKey("loc_mail_delete_rewards_tips");
  }
  OptMail(mailType, MailOperation::remove, curSelectMailData->mailId);
}

namespace {

const RegisterWindow<WindowMail> kMail(210);

}  // namespace
