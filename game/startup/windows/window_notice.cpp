/*
 * Builds a layer as large as the screen that shows either the age warning or the server's notices
 * under tabs. Each of the two static creators makes a layer, fills it and returns it without
 * adding it to a parent, which is left to the caller. Both ways go through Cover first, because it
 * creates the root_ that later steps look their nodes up in. For notices, a tap on a tab changes
 * tab_, and ShowCurrent then draws the tabs and the text from it.
 */
#include <utility>

#include "game/common/controls/scroll_text.h"
#include "game/common/localization.h"
#include "game/common/timeutils.h"
#include "game/startup/notice.h"
#include "host/ui/window.h"

namespace {

// The layout's nodes are numbered 1 to 4 accordingly. A fifth notice would get no tab and so could
// not be reached.
constexpr int kTabs = 4;

const char* GetWarningText(const std::string& channel) {
  if (channel == "zaro" || channel == "kestra" || channel == "plume") return "loc_age_warning_content_12";
  if (channel == "quick_vantor") return "loc_age_warning_content_16";
  // Channels not named above get this text.
  return "loc_age_warning_content_8";
}

std::string GetDateText(std::int64_t time) {
  const CalendarDate date = timeutils::TimeStampToDate(time);
  return ToText(date.year) + tr("loc_year") + ToText(date.month) + tr("loc_month") + ToText(date.day) + tr("loc_day1");
}

}  // namespace

Ref<WindowNotice> WindowNotice::CreateWarning(const std::string& channel) {
  const auto layer = MakeRef<WindowNotice>();
  layer->ShowWaringView(channel);
  return layer;
}

Ref<WindowNotice> WindowNotice::CreateNotices(const std::vector<NoticeRecord>& noticeList) {
  const auto layer = MakeRef<WindowNotice>();
  // Must be filled before ShowNoticeView, which sets up the tabs from it and draws the current
  // notice right away.
  layer->notices_ = noticeList;
  layer->ShowNoticeView();
  return layer;
}

void WindowNotice::Cover(const std::string& file) {
  const Size& screen = host::screen.size;
  setContentSize(screen);
  root_ = createNodeFromFile(file);
  root_->setPosition(screen.width / 2, screen.height / 2);
  addChild(root_);
  SetTouchListener({.began = [](const Touch&) { return true; }});
}

void WindowNotice::ShowWaringView(const std::string& channel) {
  Cover("popup_common_rule_explain_small.ani");
  root_->playAnimation("idle");
  root_->At("title/title_label")->setString(tr("loc_age_warning_title"));
  ShowScrollText(root_->At("slider"), "popup_common_rule_explain_small_word_anim.ani", "infoLabel",
                 tr(GetWarningText(channel)), 20, 0)
      ->setBounceEnabled(true);
  root_->OnClick([this](const Ref<Node>& button) {
    if (button->buttonType() == "guanbi") removeFromParent();
  });
}

void WindowNotice::ShowNoticeView() {
  Cover("notice_ui.ani");
  for (int i = 1; i <= kTabs; ++i) {
    const Ref<Node> look = root_->At("tag_anim" + ToText(i));
    look->setVisible(i <= static_cast<int>(notices_.size()));
    // With two notices the tabs 3 and 4 are hidden and skipped here; going on would read notices_
    // past its end.
    if (!look->isVisible()) continue;
    // The tag counts from 1 like tab_, and the click handler below takes it over as it is.
    root_->At("tag_btn" + ToText(i))->setTag(i);
    look->At("name_label")->setString(notices_[i - 1].tab);
  }
  root_->OnClick([this](const Ref<Node>& button) {
    if (button->buttonType() == "guanbi") {
      removeFromParent();
    } else if (button->buttonType() == "tag") {
      const int tab = button->getTag();
      if (tab < 1 || tab > static_cast<int>(notices_.size())) return;  // a tab without a notice
      // exchange stores the new tab and returns the old one. If both are equal, only the looks of
      // the tabs are set again and the text is left as it is, with its scroll position.
      if (std::exchange(tab_, tab) == tab) {
        ShowTabs();
      } else {
        ShowCurrent();
      }
    }
  });
  ShowCurrent();
}

void WindowNotice::ShowTabs() {
  for (int i = 1; i <= kTabs; ++i) {
    const Ref<Node> look = root_->At("tag_anim" + ToText(i));
    look->playLoop(i == tab_ ? "Release" : "Push");
    look->setSkin(i == tab_ ? "select" : "ordinary");
  }
}

void WindowNotice::ShowCurrent() {
  ShowTabs();
  // Tabs count from 1 and notices from 0, so tab 2 shows notices_[1].
  const NoticeRecord& notice = notices_[tab_ - 1];
  root_->At("player_label")->setString(tr("loc_notice_content1_default"));
  root_->At("title_label")->setString(notice.title);
  root_->At("name_label")->setString(tr("loc_notice_from_default"));
  root_->At("time_label")->setString(GetDateText(notice.time));
  ShowScrollText(root_->At("slider"), "notice_ui_word.ani", "word", notice.content, 20, 0);
}
