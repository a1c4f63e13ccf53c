/*
 * Shows a single alliance and lets a player who has none join it or apply. The record handed over
 * at opening is kept in corps_, on which the buttons for members, joining and translation all
 * work. The members are requested only on a click and then passed to window 705 together with that
 * record.
 */
#include "game/corps/windows/window_707_corps_info.h"

#include "game/chat/data_chat.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/corps/windows/window_703_corps_join.h"
#include "game/corps/windows/window_705_corps_member.h"
#include "game/panels/corps_panel.h"
#include "game/player/data_player.h"
#include "host/net/network.h"

namespace {

class Window_Corps_Info : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_see_corps.ani", Size{460, 320});
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "chengyuan") LookCorpsMembers();
      if (type == "jiaru") Join();
      if (type == "fanyi") Translate();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    corps_ = ReadParam<AllianceInfoParam>(param)->otherCorpsInfo;
    IsShowTranslateBtn(PartAt(root, "translate_anim"));
    // Without a record the window still opens, but nothing is filled in.
    if (corps_) UpdateCorpsInfo();
  }

 private:
  void UpdateCorpsInfo() {
    // Joining is offered only to a player without an alliance whose zone is also that of this one.
    // Everyone else gets the skin for looking.
    const bool isOffered = !IsHasCorps() && gPlayerData.zoneId == corps_->zoneId;
    root->setSkin(isOffered ? "join_specifics" : "see_specifics");
    root->At("title/title_label")->setString(tr("loc_guild_check_guild_title"));
    ShowCorpsPanel(root, corps_);
    PartAt(root, "leader_name_label")->setString(tr("loc_guild_leader") + corps_->ownerName);
    PartAt(root, "notice_desc_label")->setString(corps_->notice);
    SetButtonText(ButtonAt(root, "chengyuan"), tr("loc_guild_member"));
    const Ref<Node> join = ButtonAt(root, "jiaru");
    SetButtonLook(join, corps_->examine ? "blue_kc1" : "green_kc1");
    SetButtonText(join, tr(corps_->examine ? "loc_guild_join_application_button" : "loc_guild_join_button"));
  }

  void Translate() {
    if (!corps_) return;
    OverSeasTranslateStr({.alliNotice = TranslateAlliNotice{corps_->id}}, PartAt(root, "translate_anim"),
                         PartAt(root, "notice_desc_label"));
  }

  void LookCorpsMembers() {
    if (!corps_) return;
    // The callback holds its own reference to the alliance. If corps_ changes before the answer
    // comes, the members are still shown with the alliance they belong to.
    const std::function<void(std::vector<Ref<AllianceMemberRecord>>)> show =
        WhileOpen([corps = corps_](std::vector<Ref<AllianceMemberRecord>> members) {
          OpenWindow(AllianceMemberListParam{.memberList = std::move(members), .alliance = corps});
        });
    SendRequest(CorpsMembersRequest{corps_->id}, [show](CorpsMembersReply& reply) { show(std::move(reply.members)); });
  }

  void Join() {
    JoinCorps(corps_, [close = WhileOpen([this] { GoBack(); })] {
      // A member isn't offered alliances to join.
      WindowManager.GetCurrentWindowManager().CloseWindow(kCorpsJoinWindow);
      // Closes this window only if it is still open; the window for joining above is closed in
      // either case.
      close();
    });
  }

  Ref<AllianceRecord> corps_;
};

const RegisterWindow<Window_Corps_Info> kInfo(AllianceInfoParam::kWindow);

}  // namespace
