// Who has booked a place in the resource war.
#include <algorithm>

#include "game/activity/activity_records.h"
#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps/data_corps.h"
#include "game/slg/windows/fronts/window_650_slg_activity_reward.h"
#include "host/ui/window.h"

namespace {

// Joins the event's bookings, which hold only a member's id and whether he has signed up, with the
// alliance's member list, which knows the names. The rows are built once at opening, so a booking
// made later doesn't show until the window is opened again.
class WindowSLGActivityJoinMember : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_reservation_specifics_corps_imperialism.ani");
    root->At("title/title_label")->setString(tr("loc_activity_slg_res_war_booked_info"));
    root->At("name_label")->setString(tr("loc_guild_member_list"));
    root->At("state_label")->setString(tr("loc_activity_slg_res_war_reservation_status"));
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    struct Member {
      std::string name;
      bool isSignUp;
    };
    // Only the record is needed here, not the activity's id. Without it the window closes before
    // the bookings are read.
    const auto event = ReadParam<ResourceWarParam>(param)->actData;
    if (!event) return GoBack();
    // Both callbacks of the list hold a reference to this vector, because they are still called
    // after this method has returned.
    const auto members = MakeRef<std::vector<Member>>();
    for (const auto& [id, isSignUp] : event->appoints) {
      // Members who have left since then aren't listed.
      const auto member = std::ranges::find(gCorpsData.memberList, id, &AllianceMemberRecord::memberId);
      // The bookings keep their order. If they name 7, 9 and 12 and no member has the id 9, the
      // list has two rows, for 7 and 12.
      if (member != gCorpsData.memberList.end()) members->push_back({(*member)->memberName, isSignUp});
    }
    ShowList(root->At("slider"),
             {.count = [members] { return Count(*members); },
              .file = "popup_reservation_specifics_corps_imperialism_res.ani",
              .heights = {24},
              .show =
                  [members](int index, const Ref<Node>& row) {
                    // The skin and the caption come from the same flag, so they can't contradict
                    // each other.
                    const Member& member = (*members)[index];
                    row->setSkin(member.isSignUp ? "activation" : "unlocked");
                    row->At("name_label")->setString(member.name);
                    row->At("state_label")
                        ->setString(tr(member.isSignUp ? "loc_activity_slg_res_war_already_booked"
                                                       : "loc_activity_slg_res_war_not_booked"));
                  }});
  }
};

const RegisterWindow<WindowSLGActivityJoinMember> kMembers(kResourceWarMembersWindow);

}  // namespace
