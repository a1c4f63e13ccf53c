/*
 * Draws a chat as a target for sharing, and asks the player to confirm before a place on the map
 * is sent there. The window copies the target and the unit from its parameter, shows the unit's
 * coordinates, and sends the request when the second button is pressed. It closes once the answer
 * arrives, or at once if the player cancels.
 */
#include "game/slg/windows/troops/window_667_share_confirm_dialog.h"

#include "game/chat/chat_messages.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/icons/player_head.h"
#include "game/slg/slg_records.h"
#include "host/ui/window.h"

void ShowShareTarget(const Ref<Node>& node, const SLGShareTarget& target) {
  const Ref<Node> icon = node->At("icon_anim");
  icon->setSkin(target.skin);
  node->At("name_label")->setString(target.name);
  // Only private chats carry a player; for the others the skin alone makes the icon.
  if (target.player) UpdatePlayerHead(icon->At("player_anim"), *target.player);
}

namespace {

class WindowShareConfirmDialog : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("confirm_window_chat_share.ani", Size{366, 248});
    SetZOrderLayer(11);
    SetNeedMask(true);
    root->At("title/title_label")->setString(tr("loc_toparena_report2"));
    SetButtonText(ButtonAt(root, "btn", "1"), tr("loc_pop_button_cancel"));
    SetButtonText(ButtonAt(root, "btn", "2"), tr("loc_kvk_2_sure"));
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      // Button 2 confirms; any other button of this type cancels.
      if (button->buttonType() == "btn") button->buttonID() == "2" ? Share() : GoBack();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<SLGShareConfirmParam>(param);
    // The coordinates here and the request in Share both read the unit, so the window doesn't stay
    // open without one.
    if (!param_.unit) return GoBack();
    const TilePoint& tile = param_.unit->point;
    root->At("coordinate_label")->setString(tr("loc_guild_share_position", {ToText(tile.x), ToText(tile.y)}));
    ShowShareTarget(root, param_.target);
  }

 private:
  void Share() {
    // Sends the ids of the map and the unit rather than the coordinates that the player sees. For
    // the server's and the alliance's chat targetId stays 0.
    RequestShareSLGPoint(
        {.channel = param_.target.channel,
         .targetId = param_.target.targetId,
         .mapId = param_.unit->mapId,
         .unitId = param_.unit->id},
        WhileOpen([this] { GoBack(); }));
  }

  SLGShareConfirmParam param_;
};

const RegisterWindow<WindowShareConfirmDialog> kShareConfirm(SLGShareConfirmParam::kWindow);

}  // namespace
