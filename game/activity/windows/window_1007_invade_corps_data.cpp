/*
 * Ranks the alliance's members by their invasion score and shows the sum above the list. InitUI
 * sets the captions and creates the list, whose functions read members_ whenever it draws. Each
 * opening therefore fills and sorts members_ first and refreshes the list last.
 */
#include <algorithm>
#include <vector>

#include "game/activity/activity_details.h"
#include "game/activity/windows/window_1005_invade_difficulty.h"
#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "host/ui/window.h"

namespace {

class WindowActivityInvadeCorpsData : public WindowBase {
 public:
  void InitUI() override {
    InitModal("event_air_assault_activity_list_popup.ani", Size{366, 248});
    root->At("title/title_label")->setString(tr("loc_activity_slg_invasion_details_button"));
    // The order matters: the first caption goes to caption_label1, the fourth to caption_label4.
    const char* captions[] = {"loc_rank_hero_ce_ranking", "loc_corps_war_member_list",
                              "loc_activity_slg_invasion_failed_times", "loc_activity_slg_invasion_person_score"};
    for (int i = 0; i < std::ssize(captions); ++i) {
      root->At("caption_label" + ToText(i + 1))->setString(tr(captions[i]));
    }
    root->At("total_label")->setString(tr("loc_activity_slg_invasion_corps_score"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(members_); },
         .file = "event_air_assault_activity_list_popup_res.ani",
         .heights = {21},
         .show = [this](int index, const Ref<Node>& row) { ShowMember(index, row); }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // The window sorts its own vector, so the order elsewhere isn't touched.
    members_ = GetDetails(ReadParam<InvasionParam>(param)->actId, &ActivityRecord::slgInvasion).member;
    // Members with equal scores keep the order they came in: 300, 500, 300 becomes 500 and then
    // the two 300s as they stood.
    std::ranges::stable_sort(members_, std::ranges::greater(), &InvasionMember::score);
    // Summed in 64 bits; those three scores give 1100, and an empty list gives 0.
    std::int64_t total = 0;
    for (const InvasionMember& member : members_) total += member.score;
    root->At("number_label")->setString(ToText(total));
    list_->refresh(true);
  }

 private:
  void ShowMember(int index, const Ref<Node>& row) {
    const InvasionMember& member = members_[index];
    // The rank is simply the position after sorting, so equal scores still get different ranks.
    row->At("rank_label")->setString(ToText(index + 1));
    // A member without player data keeps his row, with a blank name.
    row->At("name_label")->setString(member.player ? member.player->name : "");
    row->At("defeated_label")->setString(tr("loc_h3o_reward_times", {member.defeated}));
    row->At("integral_label")->setString(ToText(member.score));
  }

  std::vector<InvasionMember> members_;  // the best first
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowActivityInvadeCorpsData> kInvadeCorpsData(kInvasionMembersWindow);

}  // namespace
