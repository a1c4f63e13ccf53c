// The links to the legal pages.
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "host/platform.h"

namespace {

constexpr int kPages = 5;
// The second page has a variant for one channel; number 6 is no entry of the list.
constexpr int kPrivacyPage = 2, kPrivacyPageOfChannel = 6;

class WindowPrivacy : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_privacy_agreement_player.ani");
    root->At("title/title_label")->setString(tr("loc_title_privacy"));
    for (int page = 1; page <= kPages; ++page) {
      const Ref<Node> entry = root->At("privacy_anim" + ToText(page));
      // The tag carries the page number to the click handler, which is given only the button.
      entry->At("res_btn")->setTag(page);
      entry->At("res_anim/name_label")->setString(tr("loc_content_privacy_" + ToText(page)));
    }
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "chakan") OpenPage(button->getTag());
    });
  }

 private:
  static void OpenPage(int page) {
    // Keeps out buttons whose tag isn't one of the pages set above.
    if (page < 1 || page > kPages) return;
    const bool ofChannel = PreferencesStore.getStringForKey("userChannelKey") == "quick_vantor";
    // For that channel, page 2 becomes 6 while page 3 stays 3.
    PlatformHelper.openURL(
        ClientVersion.getLegalPageURL(page == kPrivacyPage && ofChannel ? kPrivacyPageOfChannel : page));
  }
};

// Constructing this object registers the class under its ID.
const RegisterWindow<WindowPrivacy> kPrivacy(1000);

}  // namespace
