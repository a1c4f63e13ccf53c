// What a player has to read before he may ask for the deletion of the account. It informs, and sends nothing.
#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "host/platform.h"

namespace {

// The order of the values carries meaning. Confirm goes on by adding 1, the first two pages are
// the ones with a reading time, and the value less 1 picks the skin.
enum Page { kNotice = 1, kConfirmation = 2, kService = 3, kContact = 4 };

class WindowLogout : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("confirm_window_account.ani");
    root->At("title/title_label")->setString(tr("loc_important_warning"));
    root->At("cancel_btn/btn_label")->setString(tr("loc_cancel"));
    root->At("confirm_btn/btn_label")->setString(tr("loc_confirm"));
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi" || button->buttonType() == "quxiao") GoBack();
      if (button->buttonType() == "confirm") Confirm();
    });
    callbackOnUpdate = [this](double) {
      // Checked on each update, but a step is taken only once a full second of server time has
      // passed since the last one. A late update still takes off one second, not several.
      if (MillisecondsSince(lastStep_) >= 1000) CountDown();
    };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    root->setSkin("button2");
    ShowPage(ClientVersion.getPublisherName() == "pelm_overseas" ? kContact : kNotice);
    // Takes the first second off at once, so a notice opens with 9 on its button, and sets
    // lastStep_ for the steps that follow.
    CountDown();
  }

 private:
  void ShowPage(int page) {
    page_ = page;
    readingTime_ = page_ <= kConfirmation ? 10 : 0;
    ShowReadingTime();
    // Must come after page_ is set, because the callbacks of the list read it to choose the row's
    // kind and skin.
    if (!list_) CreateText();
    list_->refresh(true);
  }

  // The one row has another length for each kind of page.
  void CreateText() {
    const Ref<Node> area = root->At("slider");
    const auto show = [this](int, const Ref<Node>& text) {
      constexpr const char* kSkins[] = {"cancellation", "confirm", "service", "overseas"};
      text->setSkin(kSkins[page_ - 1]);
      if (page_ == kContact) text->At("overseas_label")->setString(tr("loc_service_contact"));
    };
    list_ = CreateList(
        area, {.count = [] { return 1; },
               .file = "confirm_window_account_word.ani",
               .heights = {1025, 385, area->getContentSize().height},
               .kind = [this](int) { return std::min<int>(page_, kService) - 1; },
               .show = show});
  }

  void CountDown() {
    lastStep_ = ServerMilliseconds();
    if (readingTime_ > 0) --readingTime_;
    ShowReadingTime();
  }

  void ShowReadingTime() {
    const bool reading = readingTime_ > 0;
    root->At("confirm_btn")->setSkin(reading ? "grey_xc1" : "blue_xc1");
    root->At("confirm_btn/btn_label")
        ->setString(tr("loc_confirm") + (reading ? "(" + ToText(readingTime_) + tr("loc_second") + ")" : ""));
  }

  void Confirm() {
    // The grey skin only changes the look. This check is what holds a press back until the time is
    // up.
    if (readingTime_ > 0) return;
    if (page_ >= kService) {
      GoBack();
    } else {
      ShowPage(page_ + 1);
    }
  }

  Ref<GUIScrollSlider> list_;
  int page_ = kNotice, readingTime_ = 0;  // seconds
  std::int64_t lastStep_ = 0;
};

const RegisterWindow<WindowLogout> kLogout(1001);

}  // namespace
