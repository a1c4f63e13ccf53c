// Other alliances, for a player who already has one: he can only look at them.
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/corps/windows/alliance_list.h"
#include "game/corps/windows/window_703_corps_join.h"
#include "game/corps/windows/window_707_corps_info.h"
#include "game/panels/corps_panel.h"
#include "host/data/player.h"
#include "host/platform.h"

namespace {

// Unlike the window for joining, this one keeps no selection: a click acts at once on the row it
// hits, and the list keeps the order it came in.
class Window_Corps_List : public AllianceListWindow {
 public:
  Window_Corps_List() : AllianceListWindow("popup_list_corps_res_btn.ani") {}

  void InitUI() override {
    AllianceListWindow::InitUI();
    static constexpr std::pair<const char*, const char*> kLabels[] = {
        {"title/title_label", "loc_guild_list"},
        {"name_label", "loc_guild_recommended_name"},
        {"cup_label", "loc_guild_recommended_badge"},
        {"number_label", "loc_guild_recommended_population"},
        {"condition_label", "loc_guild_kind_2"}};
    for (const auto& [path, key] : kLabels) root->At(path)->setString(tr(key));
  }

 protected:
  void ShowCorpsList(bool isEmpty) override {
    root->setSkin(isEmpty ? "no_result" : "list_corps");
    // The message about finding no alliance is left blank while recommendations are shown.
    root->At("no_guild_label")->setString(IsShowRecommend() ? "" : tr("loc_guild_recommended_no_guild"));
    if (!isEmpty) list->refresh(true);
  }

  void ShowRow(int index, const Ref<Node>& row) override {
    // The index counts from 0 and at checks it, so a row beyond the list throws instead of reading
    // foreign memory.
    const Ref<AllianceRecord>& alliance = showCorpsList->at(index);
    const bool isAbroad = ClientVersion.getIsOverSeas();
    ShowAlliance(row, alliance);
    row->setSkin(isAbroad ? "normal_overseas" : "normal");
    if (isAbroad) {
      ShowLanguage(row, alliance);
      ShowCorpsCountry(PartOf(row, "icon_flag/icon"), alliance->countryId);
    }
    ShowCondition(PartOf(row, "condition_anim"), *alliance);
    PartOf(row, "fight_label")
        ->setString(tr("loc_player_ce", {GlobleFunc.FormatThousand(static_cast<double>(alliance->totalPower))}));
    PartOf(row, "join_anim")->setSkin("blue0");
    SetButtonText(PartOf(row, "join_anim"), tr("loc_guild_join_info_button"));
  }

  void ClickRow(int index, const Ref<Node>& button) override {
    // The row and the button on it do the same. Despite its type, "jiaru" only opens the
    // information here, as its label says.
    if (button->buttonType() != "confirm" && button->buttonType() != "jiaru") return;
    OpenWindow(AllianceInfoParam{.otherCorpsInfo = showCorpsList->at(index)});
  }

  void Click(const Ref<Node>&) override {}

 private:
  static void ShowCondition(const Ref<Node>& condition, const AllianceRecord& alliance) {
    const std::string cups = GetCupNeed(alliance);
    // The need comes as text for the label and is turned into a number for the comparison; text
    // that isn't a number counts as 0, which means no condition.
    const double need = ToNumber(cups).value_or(0);
    // With a need of 2000, a player with 1500 badges gets skin2 and one with exactly 2000 gets
    // skin3. A need of 0 gives skin1 whatever he has.
    condition->setSkin(need <= 0 ? "skin1" : DataPlayer.GetBadge() < need ? "skin2" : "skin3");
    // Entry 2 is for alliances that examine applicants, entry 1 for those that don't.
    condition->At("condition_label")->setString(tr(std::string(CORPS_JOIN_COND[alliance.examine ? 2 : 1])));
    condition->At("cup_label")->setString(cups);
  }
};

const RegisterWindow<Window_Corps_List> kList(kCorpsListWindow);

}  // namespace
