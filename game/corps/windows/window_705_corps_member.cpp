/*
 * Shows the members of an alliance from the list and record handed over at opening, and makes no
 * request of its own. OnOpenWindow stores the parameter and then draws. The lambdas given to
 * members_ in InitUI read param_ at each call, so one setup serves every later opening.
 */
#include "game/corps/windows/window_705_corps_member.h"

#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps/windows/window_710_corps_bubble.h"
#include "game/panels/corps_panel.h"

namespace {

class Window_Corps_Member : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_see_corps.ani", Size{460, 320});
    root->setSkin("member_information");
    root->At("title/title_label")->setString(tr("loc_guild_member"));
    for (const char* tab : {"tga1", "tga2", "tga3"}) root->At(tab)->setVisible(false);
    members_.Create(
        {.window = root,
         .members = [this] { return param_.memberList; },
         .maxNum = [this] { return param_.alliance ? param_.alliance->maxNum : 0; },
         .click = [this](const auto& member,
                         const Ref<Node>& button) { OpenWindow(LookAtMember(*member, param_.alliance, button)); }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Must come before Show, whose lambdas read the members from here.
    param_ = *ReadParam<AllianceMemberListParam>(param);
    members_.OpenGroups();
    members_.Show();
  }

 private:
  AllianceMemberListParam param_;
  CorpsMemberList members_;
};

const RegisterWindow<Window_Corps_Member> kMember(AllianceMemberListParam::kWindow);

}  // namespace
