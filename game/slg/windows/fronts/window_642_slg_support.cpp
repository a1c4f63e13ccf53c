// The troops that help in a city or hold a building, and what they lend. The window's content was fetched when it was
// opened, and only changes when the player removes something.
#include "game/slg/windows/fronts/window_642_slg_support.h"

#include <algorithm>

#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/list.h"
#include "game/common/controls/tabs.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/level_bound.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/map_tips.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/benefits_tab.h"
#include "game/slg/windows/march_rows.h"
#include "game/slg/windows/troops/window_622_slg_team_list.h"
#include "host/platform.h"

namespace {

constexpr int kDetails = 1, kBenefits = 2;
// Used as the row count where the number of helpers has no fixed limit. Rows beyond the last troop
// have no march and are drawn as free places.
constexpr int kAsManyAsCome = 999;

// Opening fills marches_, fixes the number of rows and chooses the first tab. From then on ShowTab
// redraws from what is kept here, and a removal empties one place in marches_ before it redraws.
// The virtual methods hold what a derived window may change: how rows are counted, when the list
// gives way to the empty text, and how power, nation and benefits are shown.
class WindowSLGSupport : public WindowBase {
 public:
  void InitUI() override {
    InitModal("slg_popup_corps_muster_details.ani");
    SetBenefitsCaptions(root);
    root->At("title/title_label")->setString("");
    for (const int tab : {kDetails, kBenefits}) ShowButton(ButtonAt(root, "tag", tab), false);
    list_ = CreateList(
        root->At("slider_details"),
        {.count = [this] { return CountRows(); },
         .file = "slg_popup_corps_muster_details_res_btn.ani",
         .heights = {90},
         .show =
             [this](int index, const Ref<Node>& row) {
               // GetMarch gives null both past the end of marches_ and for a place emptied by a
               // removal, so both are drawn as free rows.
               const auto march = GetMarch(index);
               if (march) return ShowMarch(*march, row);
               ShowFreeRow(row, tr("loc_activity_slg_reinforcement"));
             },
         .click =
             [this](int index, const Ref<Node>& button) {
               if (button->buttonType() == "close") AskToRemove(index);
               if (button->buttonType() == "res") Join();
             }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      const int tab = GetButtonNumber(*button);
      if (button->buttonType() == "tag" && tab != tab_) ChooseTab(tab);
    });
    callbackOnUpdate = [this](double) { countdowns_.Update(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<SLGSupportParam>(param);
    // The code below reads both without a test, so the window closes if either is missing.
    if (!param_.supportData || !param_.unit) return GoBack();
    marches_.clear();
    for (const auto& march : param_.supportData->march) {
      if (!march) continue;
      // The player's own troops go to the front, the others to the end. With X, A, Y, B, where A
      // and B are his, the list becomes B, A, X, Y: his own stand in reverse order, the others
      // keep theirs.
      const bool isFirst = march->player && IsOwnMarch(*march);
      marches_.insert(isFirst ? marches_.begin() : marches_.end(), march);
    }
    // This counts marches_, so it has to follow the loop, and ChooseTab draws with the count, so
    // it has to come before that.
    FixRows();
    countdowns_.Clear();
    ChooseTab(kDetails);
    root->playAnimation("Animation");
  }

  bool OnDoEvent(const Event& event) override {
    // tab_ is 0 until the first tab is chosen, so an event that comes earlier draws nothing.
    if (event.GetEvent() == EVENT_TYPE::e_event_type_slg_update_military && tab_ != 0) ShowTab();
    return true;
  }

 protected:
  // ---- The differences between the lists of cities and of buildings ----

  // Free rows only show once a member of the alliance helps there.
  virtual void FixRows() {
    // Worked out once per opening. Three troops with no ally among them give 3 rows, and still 3
    // after one is removed, whose row then turns into a free one. With an ally there, a city gets
    // the number from the configuration and a building 999.
    rows_ = Count(marches_);
    if (!HasAlly()) return;
    const bool isCity = param_.unit->type == SLGObjectType::city;
    rows_ = isCity ? ReadLevel(GetSLGCfgById(441)) : kAsManyAsCome;
  }
  virtual int CountRows() { return rows_; }
  virtual void ShowEmptyText() {}
  // rows_ is not counted again after a removal, so the list stays in view with free rows even when
  // the last troop has gone.
  virtual bool HasMarches() { return rows_ > 0; }
  virtual std::string GetPower(double power) { return ToText(power); }
  virtual int GetNation(const PlayerSimpleRecord& sender) { return sender.nation; }
  virtual bool FillsBenefits() { return false; }

  bool HasAlly() const {
    return std::ranges::any_of(marches_, [this](const auto& march) {
      return march && GetTargetState(GetSender(*march)) == SLGRelation::ally;
    });
  }

  std::vector<Ref<SLGMarchData>> marches_;  // a removed troop leaves an empty place

 private:
  static std::string GetTabName(int tab) {
    return tr(tab == kDetails ? "loc_slg_map_reinforce_details" : "loc_slg_monster_assemble_info_6");
  }

  Ref<SLGMarchData> GetMarch(int row) const { return row >= 0 && row < std::ssize(marches_) ? marches_[row] : nullptr; }
  Ref<PlayerSimpleRecord> GetSender(const SLGMarchData& march) const {
    return FindRecord(param_.supportData->player, march.senderId);
  }

  // ---- What it shows ----

  void ChooseTab(int tab) {
    if (tab != kDetails && tab != kBenefits) return;
    tab_ = tab;
    ShowTabs(root, "tag", {GetTabName(kDetails), GetTabName(kBenefits)}, tab);
    root->At("title/title_label")->setString(GetTabName(tab));
    ShowTab();
  }

  void ShowTab() {
    if (tab_ == kBenefits) {
      return ShowBenefits(root, param_.supportData->benefit, *param_.supportData, FillsBenefits());
    }
    root->setSkin(HasMarches() ? "details" : "empty");
    if (!HasMarches()) ShowEmptyText();
    list_->refresh();
  }

  void ShowMarch(const SLGMarchData& march, const Ref<Node>& row) {
    const auto sender = GetSender(march);
    ShowMarchRow(row, march, sender, GetPower(march.power), sender ? GetNation(*sender) : 0);
    ShowArrival(row, march, countdowns_);
    // This overwrites the labels that ShowMarchRow and ShowArrival have just filled, so it must
    // come after them. It applies to the player's own troops that have arrived in his own city.
    if (!march.walking && param_.supportState == SLGSupportState::ownCity && IsOwnMarch(march)) {
      row->At("time_label")->setString("");
      row->At("name_label")->setString(tr("loc_activity_slg_king_war_my_army"));
    }
    ShowButton(ButtonAt(row, "close"), CanRemove(march));
  }

  // ---- What the player does ----

  bool CanRemove(const SLGMarchData& march) const {
    // The same rule decides whether the button shows and whether a click on it counts. From his
    // own city the player sends others home but not his own troops; from an ally's city he recalls
    // only his own. In a building the leader may remove anybody's. An enemy city falls to the
    // default, so nothing can be removed there.
    switch (param_.supportState) {
      case SLGSupportState::building: return IsOwnMarch(march) || gCorpsData.selfTitle == CORPS_JOB_TYPE::leader;
      case SLGSupportState::ownCity: return !IsOwnMarch(march);
      case SLGSupportState::allyCity: return IsOwnMarch(march);
      default: return false;
    }
  }

  void AskToRemove(int row) {
    const auto march = GetMarch(row);
    if (!march || !CanRemove(*march)) return;
    const auto remove = WhileOpen([this, march] {
      // Go by the place, not the row: others may have left in the meantime.
      const auto place = std::ranges::find(marches_, march);
      // The place is emptied, not erased, so the troops behind it keep their indices.
      if (place != marches_.end()) *place = nullptr;
      ShowTab();
    });
    // The player's own troop is called back by its march alone, while sending another's away also
    // names the map and the place it helps.
    if (IsOwnMarch(*march)) {
      AskToConfirm(tr("loc_activity_slg_king_war_tips_5"), [march, remove] {
        RequestSLGRetreat(march->id, 0, true, remove);
      });
    } else {
      AskToConfirm(tr("loc_activity_slg_king_war_tips_4"), [march, remove, unit = param_.unit->id] {
        RequestRemoveSupport({march->mapId, unit, march->id}, remove);
      });
    }
  }

  void Join() {
    const int state = param_.supportState;
    if (state != SLGSupportState::building && state != SLGSupportState::allyCity) return;
    const bool isHere = std::ranges::any_of(marches_, [](const auto& march) { return march && IsOwnMarch(*march); });
    // In an ally's city one troop of the player's is enough, so a further click just closes the
    // window. For a building there is no such check.
    if (state == SLGSupportState::allyCity && isHere) return GoBack();
    WindowManager.GetCurrentWindowManager().CloseWindow(kMapTipWindow);
    // This window stays open behind the tip and closes only when the tip calls back.
    OpenSLGBattleCoverTip({param_.unit, std::string(SLGAtkType::reinforce)}, WhileOpen([this] { GoBack(); }));
  }

  SLGSupportParam param_;
  int tab_ = 0, rows_ = 0;
  Ref<GUIScrollSlider> list_;
  CountdownLabels countdowns_;
};

// The same for buildings on several servers' maps and on the capital's: there the list closes up after a removal.
class WindowSLGKVKSupport : public WindowSLGSupport {
  // There is nothing to fix in advance: CountRows works the number out at each call, so free rows
  // vanish at the next refresh once no ally is left.
  void FixRows() override {}
  int CountRows() override {
    while (!marches_.empty() && !marches_.back()) marches_.pop_back();
    return HasAlly() ? kAsManyAsCome : Count(marches_);
  }
  // It goes by the current count, so the empty text appears as soon as the last troop has been
  // removed.
  bool HasMarches() override { return CountRows() > 0; }
  void ShowEmptyText() override { root->At("no_apply_label")->setString(tr("loc_kvk_building_status_6")); }
  std::string GetPower(double power) override { return GlobleFunc.FormatThousand(power); }
  int GetNation(const PlayerSimpleRecord&) override { return 0; }
  bool FillsBenefits() override { return true; }
};

const RegisterWindow<WindowSLGSupport> kSupport(kSLGSupportWindow);
const RegisterWindow<WindowSLGKVKSupport> kKVKSupport(kSLGKVKSupportWindow);

}  // namespace
