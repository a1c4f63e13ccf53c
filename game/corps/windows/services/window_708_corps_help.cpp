// What the members of the alliance need help with. The opener has already fetched the list.
#include <algorithm>
#include <tuple>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/while_shown.h"
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/icons/player_head.h"
#include "host/data/player.h"

namespace {

bool IsOwn(const AllianceHelpRecord& help) { return help.sender.senderId == DataPlayer.GetPlayerID(); }

// The text key is put together from the kind of help and whose request it is. Another member's
// building with target level 4 uses loc_guild_help_upgrade_by_someone, and the player's own with
// level 1 uses loc_guild_help_build_application. Other help types give an empty text.
std::string GetHelpDesc(const AllianceHelpRecord& help) {
  const std::string who = IsOwn(help) ? "_application" : "_by_someone", name = GetHelpTargetName(help);
  if (help.helpType == kHelpTechnology) return tr("loc_guild_help_study" + who, {help.tgtLvl, name});
  if (help.helpType != kHelpBuilding) return "";
  return help.tgtLvl <= 1 ? tr("loc_guild_help_build" + who, {name})
                          : tr("loc_guild_help_upgrade" + who, {help.tgtLvl, name});
}

// Shows gCorpsData.helpInfo directly and keeps no copy. UpdateUI sorts that list and redraws it
// from the top, while UpdateCorpsHelpList redraws it in its present order.
class Window_Corps_Help : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_help_corps.ani", Size{460, 326});
    root->At("title/title_label")->setString(tr("loc_guild_help_title"));
    root->At("empty_label")->setString(tr("loc_guild_help_noNeed"));
    SetButtonText(ButtonAt(root, "bangzhu"), tr("loc_guild_help_all_button"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [] { return Count(gCorpsData.helpInfo); },
         .file = "popup_help_corps_res_btn.ani",
         .heights = {52},
         .show = [this](int index, const Ref<Node>& row) { ShowHelp(*gCorpsData.helpInfo[index], row); }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "bangzhu") {
        // Helping changes the requests on display, so they are sorted and drawn again afterwards.
        RequestCorpsHelpAll(WhileShown(this, [](Window_Corps_Help& window) { window.UpdateUI(); }));
      }
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    UpdateUI();
  }

  bool OnDoEvent(const Event& event) override {
    // The push handler has already updated the data before it posts this event. The list isn't
    // sorted again and keeps its scroll position, so that it doesn't jump while the player is
    // reading.
    if (event.GetEvent() == EVENT_TYPE::e_event_type_corps_receive_help_push) UpdateCorpsHelpList(true);
    return true;
  }

 private:
  // The player's own requests first, then by age, the oldest first. The store keeps this order.
  void UpdateUI() {
    std::ranges::stable_sort(gCorpsData.helpInfo, {}, [](const auto& help) {
      // False sorts before true, so the negation puts the player's own requests in front. Requests
      // that are equal in both values keep their order.
      return std::tuple(!IsOwn(*help), help->createTime);
    });
    UpdateCorpsHelpList(false);
  }

  void UpdateCorpsHelpList(bool isKeepPosition) {
    // Read before the list is refreshed, because ShowHelp needs it for each row. A missing setting
    // gives 0.
    limit_ = GetCorpsConstValue(CORPS_CONST_KEY::help_number_of_people_max).value_or(0);
    root->At("empty_label")->setVisible(gCorpsData.helpInfo.empty());
    ShowButton(ButtonAt(root, "bangzhu"), GetCorpsHelpExceptSelfNum() > 0);
    list_->refresh(!isKeepPosition);
  }

  void ShowHelp(const AllianceHelpRecord& help, const Ref<Node>& row) const {
    row->setSkin(IsOwn(help) ? "oneself" : "other");
    UpdatePlayerHead(row->At("player_anim"), help.sender);
    row->At("name_label")->setString(help.sender.name);
    row->At("desc_label")->setString(GetHelpDesc(help));
    // The comparison comes first, so a limit of 0 gives a full bar and is never divided by. With a
    // limit of 10, 3 helps fill 0.3 of the bar, and 12 fill it just as 10 do.
    ShowBar(row->At("progress_bar"), 135, help.helpCount >= limit_ ? 1 : help.helpCount / limit_);
    row->At("number_label")->setString(ToText(help.helpCount) + "/" + ToText(limit_));
  }

  // A double, so that dividing a count by it keeps the fraction.
  double limit_ = 0;  // of helps for one request
  Ref<GUIScrollSlider> list_;
};

// Nothing here reads this constant; it exists for its constructor, which ties the class to
// kCorpsHelpWindow.
const RegisterWindow<Window_Corps_Help> kHelp(kCorpsHelpWindow);

}  // namespace
