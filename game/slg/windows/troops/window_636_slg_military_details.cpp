// One rally of the alliance: who takes part, and what they lend to each other. It closes when the rally is over.
#include "game/slg/windows/window_636_slg_military_details.h"

#include <algorithm>

#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/list.h"
#include "game/common/controls/tabs.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/player/player_records.h"
#include "game/slg/enums.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/benefits_tab.h"
#include "game/slg/windows/march_rows.h"
#include "game/slg/windows/troops/military.h"
#include "game/slg/windows/troops/window_622_slg_team_list.h"
#include "game/slg/windows/window_630_slg_march_retreat.h"

namespace {

// Numbers of the tab buttons; 0 is kept for no tab chosen yet.
constexpr int kMembers = 1, kBenefits = 2;

// A troop that has arrived returns for free. The march is looked up again, because it may have arrived since the player
// was asked.
void Recall(std::int64_t rallyId, std::int64_t marchId) {
  const auto rally = GetSLGMilitaryByMarchId(rallyId);
  // The rally or the member can be gone by the time the player confirms; then nothing is sent.
  if (!rally) return;
  const auto members = military::ListMembers(*rally);
  const auto march = std::ranges::find(members, marchId, &SLGMarchData::id);
  if (march == members.end()) return;
  // A march still on its way has to be paid for, which window 630 handles. One that stands is sent
  // back directly with a price of 0.
  if ((*march)->walking) {
    OpenWindow(kMarchRetreatWindow, SLGSelectMarchParam{*march});
  } else {
    RequestSLGRetreat(marchId, 0, true);
  }
}

class WindowSLGMilitaryDetails : public WindowBase {
 public:
  void InitUI() override {
    InitModal("slg_popup_corps_muster_details.ani");
    root->At("title/title_label")->setString(tr("loc_slg_monster_assemble_info_5"));
    SetBenefitsCaptions(root);
    for (const int tab : {kMembers, kBenefits}) ShowButton(ButtonAt(root, "tag", tab), false);
    list_ = CreateList(
        root->At("slider_details"),
        {.count = [] { return military::kSlots; },
         .file = "slg_popup_corps_muster_details_res_btn.ani",
         .heights = {90},
         .show = [this](int index, const Ref<Node>& row) { ShowRow(index, row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               // Both taps pass on whatever the row holds: CloseBtn needs a member, while JoinBtn
               // needs a free row.
               if (button->buttonType() == "close") CloseBtn(GetMember(index));
               if (button->buttonType() == "res") JoinBtn(GetMember(index));
             }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "tag") UpdateTabView(GetButtonNumber(*button));
    });
    callbackOnUpdate = [this](double) { countdowns_.Update(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // The data has to be there before a tab is chosen, because choosing one draws it and closes
    // the window if the rally isn't found.
    UpdateMilitaryData(ReadParam<SLGRallyDetailsParam>(param)->marchId);
    // Without this reset, opening the window again on the members' tab would return early and draw
    // nothing.
    tab_ = 0;
    UpdateTabView(kMembers);
    root->playAnimation("Animation");
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_slg_update_military && tab_ != 0) {
      UpdateMilitaryData();
      UpdateView();
    }
    return true;
  }

 private:
  // With an id it switches to that rally; without one it fetches the same rally again. If the
  // rally is over, both the record and the members end up empty, and UpdateView then closes the
  // window.
  void UpdateMilitaryData(std::optional<std::int64_t> marchId = {}) {
    marchId_ = marchId.value_or(marchId_);
    military_ = GetSLGMilitaryByMarchId(marchId_);
    members_.clear();
    if (military_) members_ = military::ListMembers(*military_);
  }

  void UpdateTabView(int tab) {
    if (tab == tab_ || (tab != kMembers && tab != kBenefits)) return;
    tab_ = tab;
    ShowTabs(root, "tag", {tr("loc_slg_monster_assemble_info_5"), tr("loc_slg_monster_assemble_info_6")}, tab);
    UpdateView();
  }

  void UpdateView() {
    if (!military_) return GoBack();
    if (tab_ == kBenefits) return ShowBenefits(root, military_->benefit, *military_);
    root->setSkin("details");
    // Cleared before the refresh, because each row drawn again hands its countdown over anew in
    // ShowArrival.
    countdowns_.Clear();
    list_->refresh();
  }

  // ---- The members ----

  Ref<SLGMarchData> GetMember(int index) const { return index < Count(members_) ? members_[index] : nullptr; }
  bool IsLeader() const { return military_ && IsOwnMarch(*military_->march); }

  void ShowRow(int index, const Ref<Node>& row) {
    const auto march = GetMember(index);
    // No member at this index means a free row, through which others can join.
    if (!march) return ShowFreeRow(row, tr("loc_slg_monster_assemble_info_3"));
    const auto sender = military::GetSender(*military_, *march);
    // A march whose sender isn't found is still shown, with nation 0.
    ShowMarchRow(row, *march, sender, ToText(march->power), sender ? sender->nation : 0);
    ShowArrival(row, *march, countdowns_);
    // The leader gets this button on every member's row, a member only on his own.
    ShowButton(ButtonAt(row, "close"), IsLeader() || IsOwnMarch(*march));
  }

  // The leader calls the rally off or sends others back; a member leaves.
  void CloseBtn(const Ref<SLGMarchData>& march) {
    // The same rule as for the button in ShowRow, checked again at the tap.
    if (!march || (!IsLeader() && !IsOwnMarch(*march))) return;
    // Copied into locals so that the answers to the questions below hold plain ids and don't touch
    // the window, which may have changed or closed by then.
    const std::int64_t rally = marchId_, member = march->id;
    if (!IsOwnMarch(*march)) {
      AskToConfirm(tr("loc_slg_monster_assemble_desc_4"), [=] { RequestSLGRefuseJoin(rally, member); });
    } else {
      AskToConfirm(tr(IsLeader() ? "loc_slg_monster_assemble_desc_3" : "loc_slg_monster_assemble_desc_5"), [=] {
        // For the leader's own march this calls off the rally, for a member it is his leaving;
        // Recall finds out whether that costs anything.
        Recall(rally, member);
      });
    }
  }

  // Through a free row, for players who haven't joined yet.
  void JoinBtn(const Ref<SLGMarchData>& march) {
    if (march || !military_) return;
    const auto isOwn = [](const auto& member) { return member && IsOwnMarch(*member); };
    // One troop per player: the leader and anyone already among the joiners can't join again.
    // Entries in joiner may be null, which isOwn allows for.
    if (IsLeader() || std::ranges::any_of(military_->joiner, isOwn)) return;
    // The new march is given the id of the leader's march and the start point of that march as its
    // goal, so the troops gather where the rally begins.
    const auto goal = MakeRef<SLGUnitData>();
    goal->id = marchId_;
    goal->point = military::GetStart(*military_->march);
    // Captures only the goal and not the window, which is closed right below.
    DoOnSLGMap([goal] {
      OpenWindow(SLGMarchOrder{.unit = goal, .attackType = std::string(SLGAtkType::join), .marchId = goal->id});
    });
    // The list of rallies is closed as well, so that neither window stays open over the march
    // order.
    WindowManager.GetCurrentWindowManager().CloseWindow(kMilitaryListWindow);
    GoBack();
  }

  std::int64_t marchId_ = 0;  // the leader's
  Ref<SLGMilitaryData> military_;
  std::vector<Ref<SLGMarchData>> members_;  // the leader first
  int tab_ = 0;
  Ref<GUIScrollSlider> list_;
  CountdownLabels countdowns_;
};

const RegisterWindow<WindowSLGMilitaryDetails> kMilitaryDetails(SLGRallyDetailsParam::kWindow);

}  // namespace
