/*
 * Lets a title be given to a member of the alliance or taken from its holder. Opening the window
 * stores the title and those members who hold none; the current holder is always read afresh
 * through GetHolder. Appoint and Dismiss only send requests, and the view changes when the job
 * event arrives and UpdateUI runs.
 */
#include "game/capital/windows/window_1016_capital_job_appoint.h"

#include <algorithm>

#include "game/capital/data_capital.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/corps/data_corps.h"
#include "game/icons/capital_title.h"
#include "game/player/player_icons.h"
#include "host/platform.h"

namespace {

std::string GetPowerText(std::int64_t power) {
  return tr("loc_player_ce", {GlobleFunc.FormatThousand(static_cast<double>(power))});
}

bool HoldsTitle(std::int64_t playerId) {
  // A title can be in the map with an empty holder, or with one that has no player; neither counts
  // as held.
  return std::ranges::any_of(gCapitalData.positions, [playerId](const auto& position) {
    const Ref<TitleHolderRecord>& holder = position.second;
    return holder && holder->player && holder->player->playerId == playerId;
  });
}

class WindowActivityCapitalJobAppoint : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_capital_war_hero_job_arrange.ani");
    root->At("title/title_label")->setString(tr("loc_kvk_2_appoint_appoint_title"));
    SetButtonText(ButtonAt(root, "bamian"), tr("loc_kvk_2_appoint_recall"));
    root->At("member_head_label")->setString(tr("loc_guild_job_member"));
    root->At("power_head_label")->setString(tr("loc_slg_power"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(candidates_); },
         .file = "popup_capital_war_hero_job_arrange_res.ani",
         .heights = {52},
         .show = [this](int index, const Ref<Node>& row) { ShowMember(*candidates_[index], row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               if (button->buttonType() == "renming") Appoint(candidates_[index]->memberId);
             }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "bamian") Dismiss();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<CapitalJobAppointParam>(param);
    title_ = opened->jobIndex;
    candidates_ = opened->memberList;
    // Someone who holds any title, not just this one, is left out. The members are filtered only
    // here, so one who is given a title while the window is open stays in the list until it is
    // opened again.
    std::erase_if(candidates_, [](const auto& member) { return HoldsTitle(member->memberId); });
    UpdateUI();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_capital_update_job) UpdateUI();
    return true;
  }

 private:
  // A record without its player counts as a vacant title.
  Ref<TitleHolderRecord> GetHolder() const {
    // A holder returned from here has a player, and the callers rely on that when they dereference
    // it.
    const Ref<TitleHolderRecord> holder = GetCapitalJobData(title_);
    return holder && holder->player ? holder : Ref<TitleHolderRecord>();
  }

  void UpdateUI() {
    const Ref<TitleHolderRecord> holder = GetHolder();
    root->setSkin(holder ? "ordinary" : "empty");
    root->At("player_name_label")->setString(holder ? holder->player->name : "");
    root->At("fight_label")->setString(holder ? GetPowerText(holder->player->power) : "");
    UpdateCapitalJobVIew(root->At("hero_job_anim"), title_, holder, 1);
    root->At("job_label")->setString(GetCapitalTitleName(title_));
    // The king cannot be recalled. Dismiss checks the same condition itself and does not depend on
    // the button being hidden.
    ShowButton(ButtonAt(root, "bamian"), title_ != kKingTitle);
    // Draws the same candidates again, since this method does not change them.
    list_->refresh();
  }

  static void ShowMember(const AllianceMemberRecord& member, const Ref<Node>& row) {
    UpdatePlayerHeadAndFrame(row->At("player_head_anim"), member.headIcon.cfgId, member.headFrame.cfgId, "world_chat");
    row->At("player_name_label")->setString(member.memberName);
    row->At("fight_label")->setString(GetPowerText(member.power));
    row->At("login_label")->setString(timeutils::GetLastLoginStr(member.lastLoginTime).text);
    row->At("job_label")->setString(GetCorpsJobName(member.title));
    SetButtonText(ButtonAt(row, "renming"), tr("loc_kvk_2_appoint_appoint"));
  }

  void Dismiss() {
    const Ref<TitleHolderRecord> holder = GetHolder();
    // A vacant title keeps its recall button in UpdateUI, so a press without a holder has to be
    // caught here.
    if (title_ == kKingTitle || !holder) return;
    RequestCapitalJobManage(CapitalJobOperation::kDismiss, title_, holder->player->playerId);
  }

  void Appoint(std::int64_t playerId) {
    // A title must be vacated before it can be given again. The holder is looked up at the moment
    // of the press, so an appointment that arrived after the window opened counts too.
    if (GetHolder()) return WarnKey("loc_kvk2_have_someone");
    // The callback captures nothing of the window, so the message can appear even after the window
    // is closed.
    RequestCapitalJobManage(CapitalJobOperation::kAppoint, title_, playerId, [](const CapitalJobReply&) {
      GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_kvk2_appointment_success"));
    });
  }

  int title_ = 1;
  std::vector<Ref<AllianceMemberRecord>> candidates_;  // as they were when the window opened
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowActivityCapitalJobAppoint> kCapitalJobAppoint(CapitalJobAppointParam::kWindow);

}  // namespace
