// Where a player without an alliance finds one: he looks at it, joins or applies, or writes to its leader.
#include "game/corps/windows/window_703_corps_join.h"

#include <algorithm>

#include "game/chat/data_chat.h"
#include "game/common/controls/scroll_text.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps/data_corps.h"
#include "game/corps/windows/alliance_list.h"
#include "game/corps/windows/window_701_corps_create.h"
#include "game/corps/windows/window_707_corps_info.h"
#include "game/icons/player_head.h"
#include "game/panels/corps_panel.h"
#include "game/rank/data_rank.h"
#include "host/platform.h"

namespace {

// The selection is kept as a position in showCorpsList, not as a record, so it holds only for the
// current order of that list. ShowCorpsList sets it to the first row, ClickRow moves it, and
// GetSelected turns it back into a record for the leader's panel and the buttons.
class Window_Corps_Join : public AllianceListWindow {
 public:
  Window_Corps_Join() : AllianceListWindow("popup_search_corps_res_btn.ani") {}

  void InitUI() override {
    AllianceListWindow::InitUI();
    static constexpr std::pair<const char*, const char*> kLabels[] = {
        {"title/title_label", "loc_guild_search_guild"},      {"name_label", "loc_guild_recommended_name"},
        {"region_label", "loc_corps_join_ui_region"},         {"number_label", "loc_guild_recommended_population"},
        {"no_guild_label", "loc_guild_recommended_no_guild"}, {"leader_label", "loc_guild_leader"},
        {"notice_label", "loc_guild_recommended_guild_desc"}};
    for (const auto& [path, key] : kLabels) root->At(path)->setString(tr(key));
    static constexpr std::pair<const char*, const char*> kButtons[] = {
        {"paihang", "loc_corps_join_ui_rank_button"},
        {"yijian", "loc_guild_join_quick"},
        {"chuangjian", "loc_guild_create"},
        {"chakan", "loc_guild_join_info_button"}};
    for (const auto& [type, key] : kButtons) SetButtonText(ButtonAt(root, type), tr(key));
  }

 protected:
  void ShowCorpsList(bool isEmpty) override {
    root->setSkin(isEmpty ? "found" : "search");
    // An empty list has no alliance to describe, and UpdateSelectCorpsInfo below must not run
    // without one.
    if (isEmpty) return;
    curIndex = 1;
    // Those of the player's own language first.
    std::stable_partition(
        showCorpsList->begin(), showCorpsList->end(),
        [language = GetLanguageCode()](const auto& alliance) { return alliance->languageCode == language; });
    // The sort and curIndex come before this, since ShowRow reads alliances by position and
    // compares that position with curIndex.
    list->refresh(true);
    UpdateSelectCorpsInfo();
  }

  void ShowRow(int index, const Ref<Node>& row) override {
    const Ref<AllianceRecord>& alliance = showCorpsList->at(index);
    // Rows count from 0 and curIndex from 1: with curIndex 1, row 0 is drawn as selected.
    const bool isSelected = index + 1 == curIndex, isAbroad = ClientVersion.getIsOverSeas();
    ShowAlliance(row, alliance);
    row->setSkin(std::string(isSelected ? "select" : "normal") + (isAbroad ? "_overseas" : ""));
    if (isAbroad) ShowLanguage(row, alliance);
    ShowCorpsCountry(PartOf(row, "icon_flag/icon"), alliance->countryId);
    PartOf(row, "fight_label")->setString(tr("loc_player_ce", {alliance->totalPower}));
  }

  void ClickRow(int index, const Ref<Node>& button) override {
    // A click on the alliance already selected changes nothing, so it is dropped before the
    // redraw.
    if (button->buttonType() != "confirm" || index + 1 == curIndex) return;
    curIndex = index + 1;
    list->refresh();
    UpdateSelectCorpsInfo();
  }

  void Click(const Ref<Node>& button) override {
    const std::string& type = button->buttonType();
    if (type == "chuangjian") {
      GoBack();
      OpenWindow(AllianceSettingsParam{.isCreate = true});
    }
    if (type == "paihang") OpenRank(kRankOfAlliances);
    // 0 stands in place of an alliance's id. The quick join doesn't depend on the selection, so it
    // comes before the check for one and can be asked for with an empty list.
    if (type == "yijian") RequestJoinCorps(0, Close());
    const Ref<AllianceRecord> selected = GetSelected();
    if (!selected) return;
    if (type == "chakan") OpenWindow(AllianceInfoParam{.otherCorpsInfo = selected});
    if (type == "jiaru") JoinCorps(selected, Close());
    if (type == "siliao") PrivateLeader(*selected);
  }

 private:
  // The result runs later, perhaps after the player has left the window, so the lambda that holds
  // this is wrapped in WhileOpen.
  std::function<void()> Close() {
    return WhileOpen([this] { GoBack(); });
  }

  // Gives null if curIndex fits no alliance. With three alliances, 3 gives the element at 2, while
  // 0 (before the first list) and 4 give null.
  Ref<AllianceRecord> GetSelected() const {
    const bool isThere = curIndex >= 1 && curIndex <= std::ssize(*showCorpsList);
    return isThere ? (*showCorpsList)[curIndex - 1] : Ref<AllianceRecord>();
  }

  // Needs a valid selection, as the record is used without a check. Both callers see to that:
  // ShowCorpsList returns early on an empty list, and ClickRow takes its index from an existing
  // row.
  void UpdateSelectCorpsInfo() {
    const Ref<AllianceRecord> corps = GetSelected();
    UpdatePlayerHead(
        root->At("player_anim"), {corps->headIcon, corps->headFrame, corps->ownerLevel, corps->ownerNation});
    root->At("leader_name_label")->setString(corps->ownerName);
    root->At("fight_label")->setString(tr("loc_player_ce", {corps->ownerPower}));
    ShowScrollText(
        root->At("slider_notice"), "popup_search_corps_notice_word.ani", "notice_specifics", corps->notice, 4);
    SetButtonText(
        ButtonAt(root, "jiaru"), tr(corps->examine ? "loc_guild_join_application_button" : "loc_guild_join_button"));
  }

  // The alliance's record already carries its leader's name, level, nation and head, so the chat
  // partner is built from it without asking for his profile.
  void PrivateLeader(const AllianceRecord& corps) {
    PrivateChatTarget(
        {.targetId = corps.ownerId,
         .targetName = corps.ownerName,
         .targetLevel = corps.ownerLevel,
         .targetNation = corps.ownerNation,
         .targetHeadIcon = corps.headIcon,
         .targetHeadFrame = corps.headFrame,
         .targetAlliance = GetSimpleAlliance(corps)});
    GoBack();
  }

  int curIndex = 0;  // of the selected alliance, from 1
};

const RegisterWindow<Window_Corps_Join> kJoin(kCorpsJoinWindow);

}  // namespace
