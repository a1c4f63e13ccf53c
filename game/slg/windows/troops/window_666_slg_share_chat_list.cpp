/*
 * Lists the chats in which a place on the map can be shared, and hands the chosen one on to the
 * window that asks for confirmation. Each opening takes the unit from the parameter, builds the
 * targets anew and refreshes the list, whose callbacks read them by index. Nothing is sent from
 * here.
 */
#include "game/slg/windows/troops/window_666_slg_share_chat_list.h"

#include "game/chat/data_chat.h"
#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps/data_corps.h"
#include "game/player/player_records.h"
#include "game/slg/slg_records.h"
#include "game/slg/windows/troops/window_667_share_confirm_dialog.h"
#include "host/ui/window.h"

namespace {

class WindowSLGShareChatList : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_common_chat_share.ani");
    root->At("title/title_label")->setString(tr("loc_toparena_report2"));
    // Created once, while chats_ is still empty; the callbacks read chats_ when they run, so a
    // refresh is enough to show new targets.
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(chats_); },
         .file = "popup_common_chat_share_res_btn.ani",
         .heights = {43},
         .show = [this](int index, const Ref<Node>& row) { ShowShareTarget(row, chats_[index]); },
         .click =
             [this](int index, const Ref<Node>& button) {
               if (button->buttonType() == "res") Choose(chats_[index]);
             }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    unit_ = ReadParam<SLGShareChatListParam>(param)->unit;
    // Without a unit there is no place to share, so the window closes before it builds the list.
    if (!unit_) return GoBack();
    PrepareChatList();
    list_->refresh();
  }

 private:
  void PrepareChatList() {
    // The assignment drops the targets of an earlier opening. A player in an alliance with two
    // private chats gets four rows: the server, the alliance and the two players.
    chats_ = {{.channel = ChatType::world, .skin = "zone", .name = tr("loc_chat_servers")}};
    if (IsHasCorps()) {
      chats_.push_back({.channel = ChatType::alliance, .skin = "corps", .name = tr("loc_chat_corps")});
    }
    for (const auto& chat : gChatData.privateChatList) {
      if (!chat->player || !chat->player->player) continue;  // a group's
      const Ref<PlayerSimpleRecord>& player = chat->player->player;
      // The values follow the order of the fields in SLGShareTarget: channel, targetId, skin,
      // name, player.
      chats_.push_back({ChatType::private_, player->playerId, "player", player->name, player});
    }
  }

  // The parameter holds its own copy of the target, so it doesn't depend on chats_ after this
  // window closes.
  void Choose(const SLGShareTarget& chat) {
    OpenWindow(SLGShareConfirmParam{chat, unit_});
    GoBack();
  }

  Ref<SLGUnitData> unit_;
  std::vector<SLGShareTarget> chats_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowSLGShareChatList> kShareChatList(SLGShareChatListParam::kWindow);

}  // namespace
