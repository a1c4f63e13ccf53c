// The alliance's home for its members: information with the ways to its services, the members, and the settings with
// the list of those who want to join.
#include <array>
#include <memory>

#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/chat/data_chat.h"
#include "game/common/controls/list.h"
#include "game/common/controls/scroll_text.h"
#include "game/common/controls/tabs.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/warnings.h"
#include "game/corps/corps_messages.h"
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "game/corps/windows/window_701_corps_create.h"
#include "game/corps/windows/window_703_corps_join.h"
#include "game/corps/windows/window_710_corps_bubble.h"
#include "game/corps/windows/window_711_corps_confirm.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/icons/player_head.h"
#include "game/panels/corps_panel.h"
#include "game/player/config_models.h"
#include "game/rank/data_rank.h"
#include "game/shop/data_shop.h"
#include "game/slg/data_slg.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/platform.h"

namespace {

// The values are the numbers of the "tga" buttons. ChooseTab compares a button's number with them
// directly, so they must start at 1 and follow the order of the buttons.
enum Tab { kInformation = 1, kMembers, kSettings };

// A count of 0 hides the whole badge, so callers pass 0 to mean that there is nothing to show.
void ShowCount(const Ref<Node>& badge, int count) {
  badge->setVisible(count > 0);
  badge->At("num_label")->setString(ToText(count));
}

// For dissolving or leaving the alliance. Whatever the server answers, the player is then out of it.
template <class Request> void Leave() {
  SendRequest(Request{}, [corpsId = gCorpsData.corpsId] {
    // The player may have changed alliance before the answer came. It then concerns the old one
    // and must not clear the data of the new one.
    if (corpsId != gCorpsData.corpsId) return;
    ClearCorpsInfo();
    CloseCorpsWindows();
  });
}

// One layout serves three tabs: curPageIndex names the tab and UpdateUI picks its skin and
// contents. The data stays in gCorpsData, from which the tabs are drawn, and events redraw only
// what is on view. The settings tab has a second view, the applications, which has no number of
// its own and is known only by its skin.
class Window_Corps_Main : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_see_list_entrance_corps.ani", Size{460, 320});
    members_.Create({.window = root,
                     .members = [] { return gCorpsData.memberList; },
                     .click = [this](const auto& member, const Ref<Node>& button) { LookMember(*member, button); }});
    // The lambdas read gCorpsData.applyList at each call and keep no copy, so after the list is
    // replaced a refresh is enough to show the new one.
    applications_ = CreateList(
        root->At("slider_apply"),
        {.count = [] { return Count(gCorpsData.applyList); },
         .file = "popup_member_apply_corps_res_btn.ani",
         .heights = {52},
         .columns = 2,
         .cell = "res_anim",
         .show = [](int index, const Ref<Node>& slot) { ShowApplicant(*gCorpsData.applyList[index], slot); },
         .click = [this](int index, const Ref<Node>& button) { LookApplicant(*gCorpsData.applyList[index], button); }});
    // A click is passed on by the entry's type and not by its position, because the positions
    // shift when the entry for applications is left out.
    settings_ = CreateList(
        root->At("slider_set"),
        {.count = [this] { return Count(entries_); },
         .file = "popup_corps_set_res_btn.ani",
         .heights = {60},
         .columns = 2,
         .cell = "res_anim",
         .show = [this](int index, const Ref<Node>& slot) { ShowSetting(entries_[index], slot); },
         .click = [this](int index, const Ref<Node>&) { ChooseSetting(entries_[index].type); }});
    root->OnClick([this](const Ref<Node>& button) { Click(button); });
    callbackOnUpdate = [](double) {};
  }

  // Each opening starts on the information tab, whichever tab was last in use.
  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    curPageIndex = kInformation;
    members_.OpenGroups();
    UpdateUI();
  }

  // Most events matter to one tab only. If another is on view they are skipped, since UpdateUI
  // draws a tab from the current data once it is chosen.
  bool OnDoEvent(const Event& event) override {
    const bool isInformation = curPageIndex == kInformation, isMembers = curPageIndex == kMembers;
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_corps_modify_info_success:
      case EVENT_TYPE::e_event_type_corps_info_update:
        if (isInformation) UpdateCorpsInfo(gCorpsData.corpsInfo);
        break;
      case EVENT_TYPE::e_event_type_corps_update_member_list:
        if (isMembers) UpdateMemberInfo(true);
        break;
      case EVENT_TYPE::e_event_type_corps_replace_leader_success:
        // A new leader changes the titles and with them the recruit button, so the whole tab is
        // drawn again and not just the list.
        if (isInformation || isMembers) UpdateUI();
        break;
      case EVENT_TYPE::e_event_type_corps_agree_or_refuse_success:
        // The list of settings and the applications share kSettings, so the skin has to tell them
        // apart. While the list of settings is open, a decision on an applicant must not switch
        // the view.
        if (curPageIndex == kSettings && root->getSkin() == "apply_list") UpdateApplyInfo(true);
        break;
      case EVENT_TYPE::e_event_type_corps_title_down_push:
        // With a lower title the player may have lost rights that the settings were drawn with, so
        // he is taken back to the information tab and the window for acting on a person is closed.
        // On the other tabs a lower title needs the same redraw as a higher one, hence the fall
        // through.
        if (curPageIndex == kSettings) {
          curPageIndex = kInformation;
          UpdateUI();
          WindowManager.GetCurrentWindowManager().CloseWindow(MemberOperationParam::kWindow);
          break;
        }
        [[fallthrough]];
      case EVENT_TYPE::e_event_type_corps_title_up_push:
        if (isInformation) UpdateUI();
        if (isMembers) {
          // The list is redrawn in place, so that a change of title doesn't throw the player back
          // to its top.
          UpdateMemberInfo(true);
          UpdateTabButtons();
        }
        break;
      case EVENT_TYPE::e_event_type_corps_update_red_point:
      case EVENT_TYPE::e_event_type_gve_rally_update_not_read_rally_num:
      case EVENT_TYPE::e_event_type_corps_gift_send:
      case EVENT_TYPE::e_event_type_corps_gift_receive_success:
      case EVENT_TYPE::e_event_type_corps_battle_red_point_refresh:
      case EVENT_TYPE::e_event_type_slg_update_military: UpdateCorpsRedPoint(); break;
      default: break;
    }
    return true;
  }

 private:
  // ---- The frame ----

  void UpdateUI() {
    IsShowTranslateBtn(ButtonAt(root, "fanyi"));
    switch (curPageIndex) {
      case kInformation:
        root->setSkin("list_entrance");
        UpdateCorpsInfo(gCorpsData.corpsInfo);
        break;
      case kMembers:
        root->setSkin("member_information");
        UpdateMemberInfo(false);
        break;
      // No skin is set here, unlike for the other tabs, because UpdateSettingList sets it itself:
      // the back button of the applications calls it directly. Calling UpdateUI on this tab thus
      // also leaves the applications.
      case kSettings: UpdateSettingList(false); break;
    }
    UpdateTabButtons();
    ShowButton(ButtonAt(root, "recruit"), gCorpsData.selfTitle == CORPS_JOB_TYPE::leader);
  }

  void SetTitle(const char* title) { root->At("title/title_label")->setString(tr(title)); }

  void UpdateTabButtons() {
    ShowTabs(root, "tga", {tr("loc_guild_homepage"), tr("loc_guild_member_list"), tr("loc_guild_setting")},
             curPageIndex);
    // The number of applications stands on the settings tab only while another tab is open and the
    // player may decide on them. With 3 waiting, the members tab shows 3 there; on the settings
    // tab the count passed is 0 and the entry in the list carries the number instead.
    const bool isShown = curPageIndex != kSettings && GetAuthorityByType(CORPS_AUTHORITY_TYPE::verify);
    ShowCount(GetButtonMark(ButtonAt(root, "tga", kSettings)),
              isShown ? GetCorpsRedPointByType(CORPS_RED_POINT_TYPE::apply) : 0);
  }

  // Numbers outside 1 to 3 are ignored, and a click on the open tab only redraws the buttons. A
  // newly chosen tab is drawn at once from the data at hand, and only then is fresh data
  // requested, so the player doesn't wait on an empty page.
  void ChooseTab(int tab) {
    if (tab < kInformation || tab > kSettings) return;
    if (tab == curPageIndex) return UpdateTabButtons();
    curPageIndex = tab;
    UpdateUI();
    if (tab == kInformation) RequestCorpsInfo(gCorpsData.corpsId);
    if (tab == kMembers) RequestMemberList();
  }

  void Click(const Ref<Node>& button) {
    const std::string& type = button->buttonType();
    if (type == "guanbi") GoBack();
    if (type == "tga") ChooseTab(GetButtonNumber(*button));
    if (type == "shezhi") OpenCorpsSetting();
    if (type == "liebiao") OpenCorpsList();
    if (type == "juntuanzhan") OpenCorpsBattle();
    if (type == "tuichu") DismissOrQuit();
    if (type == "fanyi") Translate();
    if (type == "recruit") OpenRecruitment();
    if (type == "fanhui") UpdateSettingList(true);
    if (type == "chakan") LookLeaderInfo(button);
    // The services are found by their type in kEntrances, so a new one needs a row there and no
    // line above. Its type must differ from those above, or both actions would run on one click.
    for (const Entrance& entrance : kEntrances) {
      if (type == entrance.type) entrance.open(*this);
    }
  }

  // ---- Information ----

  void UpdateCorpsInfo(const Ref<AllianceRecord>& corpsInfo) {
    SetTitle("loc_guild_title");
    ShowCorpsPanel(root, corpsInfo);
    PartAt(root, "leader_label")->setString(tr("loc_guild_leader"));
    PartAt(root, "leader_name_label")->setString(corpsInfo->ownerName);
    const Ref<ScrollView> view =
        ShowScrollText(root->At("slider_notice"), "popup_see_list_entrance_corps_notice_word.ani", "notice_desc_label",
                       corpsInfo->notice, 4);
    // Translate needs the label itself, so it is looked up again each time the notice is shown.
    // OnOpenWindow draws the information tab first, which sets it before the player can click.
    notice_ = view->getChildren().front()->At("notice_desc_label");
    notice_->setAnchorPoint({0, 1});
    notice_->setPositionX(0);
    SetButtonText(ButtonAt(root, "recruit"), tr("loc_recruit_legion_cammander_banner"));
    for (const Entrance& entrance : kEntrances) {
      SetButtonText(ButtonAt(root, entrance.type), tr(entrance.label));
    }
    UpdateCorpsRedPoint();
  }

  void Translate() {
    OverSeasTranslateStr({.alliNotice = TranslateAlliNotice{gCorpsData.corpsId}}, ButtonAt(root, "fanyi"), notice_);
  }

  static void OpenRecruitment() {
    // Without a running activity of this kind the click has no effect.
    if (GetActivityByModuleId(ActivityType::corpsLeader)) OpenWelfareMainView(ActivityType::corpsLeader);
  }

  // A service of the alliance: its button, and the number on it.
  struct Entrance {
    // The type both finds the button in the layout and matches a click to its entry; the label is
    // a key for tr.
    const char *type, *label;
    int (*count)();  // null: never a number
    // The table is static and belongs to no window, so the window is passed in for entries that
    // need Then.
    void (*open)(Window_Corps_Main& window);
    bool isDot = false;  // a red point in place of the number
  };
  // Defined below the class, where the type is complete and the lambdas can call its private Then.
  static const std::array<Entrance, 8> kEntrances;

  // Opens the window once its data is there.
  std::function<void()> Then(int id) {
    return WhileOpen([id] { OpenWindow(id); });
  }

  void UpdateCorpsRedPoint() {
    for (const Entrance& entrance : kEntrances) {
      const Ref<Node> badge = GetButtonMark(ButtonAt(root, entrance.type));
      // An entry without a count passes 0, which hides its badge.
      ShowCount(badge, entrance.count ? entrance.count() : 0);
      // Must follow ShowCount, which decides on the badge as a whole. With a count of 2, "huodong"
      // keeps the badge but loses the 2, leaving just the dot.
      badge->At("num_label")->setVisible(!entrance.isDot);
    }
    UpdateTabButtons();
  }

  // ---- Further controls ----

  void OpenCorpsSetting() { OpenWindow(AllianceSettingsParam{.isCreate = false}); }

  // The list is requested first and travels in the parameter, so window 706 opens only when the
  // answer is there.
  void OpenCorpsList() {
    RequestCorpsList(
        WhileOpen([](const auto& list) { OpenWindow(kCorpsListWindow, AllianceListParam{.recommendList = list}); }));
  }

  static void OpenCorpsBattle() {
    if (!IsCorpsBattleOn()) {
      GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_coming_soon"));
    } else if (!IsHasCorps()) {
      WarnKey("loc_corps_war_open_tips");
    } else {
      OpenCorpsBattleMainWindow();
    }
  }

  // ---- The way out ----

  void DismissOrQuit() {
    // One button serves both ways out, and the right to dismiss decides which. A player with that
    // right can't simply quit from here.
    if (!GetAuthorityByType(CORPS_AUTHORITY_TYPE::dismiss)) return Quit();
    // With a curNum of 2 or more the player gets only the warning and no question. At 1 the
    // confirmation opens.
    if (gCorpsData.corpsInfo->curNum > 1) {
      return WarnKey("loc_guild_cant_dismiss_tips");
    }
    OpenWindow(AllianceConfirmParam{
        .confirmType = CORPS_CONFIRM_TYPE::dismissCorps,
        .titleText = tr("loc_guild_dismiss"),
        .confirmText = tr("loc_guild_dismiss_content"),
        .callback = Leave<CorpsDismissRequest>});
  }

  // A player who leaves while the alliances fight over the shared map is warned.
  void Quit() {
    // Without such an activity there is nothing to ask the server, and the ordinary question comes
    // at once.
    const Ref<ActivityRecord> war = GetActivityByModuleId(ActivityType::kvkSLG);
    if (!war) return AskToQuit(false);
    // Only the id goes into the callback. The record is looked up again later, because the request
    // may bring a newer one with another stage.
    const std::int64_t id = war->activityId;
    // A refused request must not keep him here.
    const auto ask = std::make_shared<host::Waiter>(WhileOpen([this, id] {
      const Ref<ActivityRecord> held = GetActivityByActId(id);
      const Ref<SLGKvkRecord> front = held ? held->slgKvk : Ref<SLGKvkRecord>();
      // The stronger warning needs all three: a record of the war, the stage of fighting, and an
      // alliance that was matched. If the activity is gone by now, front is null and the ordinary
      // question is asked.
      AskToQuit(front && front->stage == "FIGHTING" && front->matched);
    }));
    const host::WaiterScope scope(ask);
    // The lambda holds its own share of the waiter, which therefore outlives this method while the
    // request is under way.
    RequestActivityById(id, [ask] { ask->Complete(); });
  }

  // Only the text depends on the fighting; the player may leave in both cases.
  void AskToQuit(bool isFighting) {
    OpenWindow(AllianceConfirmParam{
        .confirmType = CORPS_CONFIRM_TYPE::quitCorps,
        .titleText = tr("loc_guild_leave_title"),
        .confirmText = tr(isFighting ? "loc_kvk_quit_corps_tips" : "loc_guild_leave_content"),
        .callback = Leave<CorpsQuitRequest>});
  }

  // ---- Members ----

  void UpdateMemberInfo(bool isKeepPosition) {
    SetTitle("loc_guild_member_list");
    members_.Show(isKeepPosition);
  }

  void RequestMemberList() {
    RequestCorpsMemberList(gCorpsData.corpsId, WhileOpen([this] {
                             // The answer may come after the player has moved to another tab,
                             // which must not be redrawn for it.
                             if (curPageIndex == kMembers) UpdateUI();
                           }));
  }

  void LookMember(const AllianceMemberRecord& member, const Ref<Node>& button) {
    if (member.memberId == DataPlayer.GetPlayerID()) return;
    const int own = gCorpsData.selfTitle;
    // A smaller number is a higher title, so this holds only for members who stand below the
    // player.
    const bool isChange = GetAuthorityByType(CORPS_AUTHORITY_TYPE::promote) && own < member.title;
    MemberOperationParam param = LookAtMember(member, gCorpsData.corpsInfo, button);
    // Otherwise the kind of operation chosen by LookAtMember stays.
    if (isChange) param.oprationType = CORPS_OPRATION_TYPE::changeTitle;
    param.oprationPlayerTitle = member.title;
    // With own title 2, a member of title 4 can rise to 3, since 2 < 3. One of title 3 can't,
    // since 2 < 2 is false and he would become the player's equal.
    param.isCanUpTitle = isChange && own < member.title - 1;  // never up to the player's own title
    // The member title is the lowest, so nobody goes down from it.
    param.isCanDownTitle = isChange && member.title < CORPS_JOB_TYPE::member;
    param.isTransferLeader = own == CORPS_JOB_TYPE::leader;
    OpenWindow(param);
  }

  // Every member may take over from a leader who has been away for long.
  void LookLeaderInfo(const Ref<Node>& button) {
    // Nothing opens if no leader is found or if the leader clicks on himself.
    const Ref<AllianceMemberRecord> leader = members_.GetLeader();
    if (!leader || leader->memberId == DataPlayer.GetPlayerID()) return;
    // The login time is in milliseconds and the server's clock in seconds, so it is converted
    // before the two are compared.
    const std::int64_t lastLogin = leader->lastLoginTime / 1000;
    const std::int64_t minutes = (ServerSeconds() - lastLogin) / 60;
    const double limit = GetCorpsConstValue(CORPS_CONST_KEY::leader_replace_time).value_or(0);
    // A login time of 0 means that none is known; without the check it would count as an endless
    // absence. Minutes are rounded down and must exceed the limit: with a limit of 60, 3659
    // seconds give 60 and don't suffice, while 3660 give 61 and do.
    const bool isAway = lastLogin > 0 && static_cast<double>(minutes) > limit;
    OpenWindow(MemberOperationParam{
        .oprationType = isAway ? CORPS_OPRATION_TYPE::replaceLeader : CORPS_OPRATION_TYPE::lookInfo,
        .oprationPlayerId = leader->memberId,
        .oprationPlayerName = leader->memberName,
        .position = button->getParent()->convertToWorldSpace({-120, 2})});
  }

  // ---- Applications ----

  void RequestApplyList() {
    // Opening the list is left to the answer, and by then the player may have closed the window or
    // changed the tab. Only this drawing depends on that; the reply below is stored regardless of
    // the tab.
    const std::function<void()> show = WhileOpen([this] {
      if (curPageIndex == kSettings) UpdateApplyInfo(false);
    });
    SendRequest(CorpsApplicationsRequest{}, WhileMember([show](CorpsApplicationsReply& reply) {
                  gCorpsData.applyList = std::move(reply.apply);
                  // Fetching the list counts as having seen it, so the number goes back to 0
                  // before the view is drawn.
                  UpdateCorpsOneRedPoint({CORPS_RED_POINT_TYPE::apply, 0});
                  show();
                }));
  }

  void UpdateApplyInfo(bool isKeepPosition) {
    const int count = Count(gCorpsData.applyList);
    // The skin must follow the count each time, as the last decision can empty the list. OnDoEvent
    // also relies on this name to know that the applications are open.
    root->setSkin(count == 0 ? "apply_list_no" : "apply_list");
    root->At("empty_label")->setString(tr("loc_guild_no_join_application"));
    root->At("apply_label")->setString(tr("loc_guild_wait_for_verify"));
    root->At("number_label")->setString(ToText(count));
    applications_->refresh(!isKeepPosition);
  }

  static void ShowApplicant(const AllianceApplicationRecord& applicant, const Ref<Node>& slot) {
    slot->playLoop("Push");
    UpdatePlayerHead(slot->At("player_anim"), applicant);
    slot->At("name_label")->setString(applicant.memberName);
    slot->At("cup_label")->setString(ToText(applicant.medal));
    slot->At("fight_label")
        ->setString(tr("loc_player_ce", {GlobleFunc.FormatThousand(static_cast<double>(applicant.power))}));
  }

  void LookApplicant(const AllianceApplicationRecord& applicant, const Ref<Node>& button) {
    OpenWindow(MemberOperationParam{
        .oprationType = CORPS_OPRATION_TYPE::confirmApply,
        .oprationPlayerId = applicant.applicantId,
        .oprationPlayerName = applicant.memberName,
        .position = button->getParent()->convertToWorldSpace({0, 2})});
  }

  // ---- Settings ----

  enum Setting_Type { applyList = 1, setting, ranking, exit };
  // Holds bare pointers, so name and icon must be string literals or live as long as the entry.
  struct Setting {
    Setting_Type type;
    const char *name, *icon;
  };

  void UpdateSettingList(bool isKeepPosition) {
    root->setSkin("set");
    SetTitle("loc_guild_setting");
    // Built anew each time, because the player's rights may have changed. A plain member gets
    // three entries; one who may verify applicants gets four, with the applications first.
    entries_.clear();
    if (GetAuthorityByType(CORPS_AUTHORITY_TYPE::verify)) {
      entries_.push_back({applyList, "loc_guild_join_application_list", "corps_ui/icon_corps_list.png"});
    }
    entries_.push_back({setting, "loc_guild_setting", "corps_ui/icon_corps_set.png"});
    entries_.push_back({ranking, "loc_hige_scores", "corps_ui/icon_corps_ranking.png"});
    // The same right that DismissOrQuit tests, so the label and the action agree.
    const bool isDismissal = GetAuthorityByType(CORPS_AUTHORITY_TYPE::dismiss);
    entries_.push_back({exit, isDismissal ? "loc_guild_dismiss" : "loc_guild_quit", "corps_ui/icon_corps_exit.png"});
    settings_->refresh(!isKeepPosition);
  }

  static void ShowSetting(const Setting& entry, const Ref<Node>& slot) {
    slot->At("name_label")->setString(tr(entry.name));
    slot->At("icon")->changeTextureName(entry.icon);
    // Only the entry for applications has a number; the others pass 0, which hides the red point.
    ShowCount(slot->At("reddot"), entry.type == applyList ? GetCorpsRedPointByType(CORPS_RED_POINT_TYPE::apply) : 0);
  }

  void ChooseSetting(Setting_Type type) {
    switch (type) {
      case applyList: return RequestApplyList();
      case setting: return OpenCorpsSetting();
      case ranking: return OpenRank(kRankOfAlliances);
      case exit: return DismissOrQuit();
    }
  }

  // A Tab value. While the applications are open it stays at kSettings.
  int curPageIndex = kInformation;
  CorpsMemberList members_;
  Ref<GUIScrollSlider> applications_, settings_;
  // Rows of settings_ refer to these by index, so each rebuild must be followed by a refresh.
  std::vector<Setting> entries_;
  Ref<Node> notice_;  // the label
};

// Services that need data request it first and open their window through Then, when the answer is
// there; the others open at once. Order doesn't matter, since each entry is found by its type. The
// lambdas capture nothing, which lets them be stored as plain function pointers.
const std::array<Window_Corps_Main::Entrance, 8> Window_Corps_Main::kEntrances = {{
    {"juanxian", "loc_guild_donate", [] { return GetCorpsRedPointByType(CORPS_RED_POINT_TYPE::donate); },
     [](Window_Corps_Main& window) { RequestCorpsDonate(window.Then(kCorpsDonateWindow)); }},
    {"bangzhu", "loc_guild_help", [] { return GetCorpsRedPointByType(CORPS_RED_POINT_TYPE::help); },
     [](Window_Corps_Main& window) { RequestCorpsHelp(window.Then(kCorpsHelpWindow)); }},
    {"keji", "loc_guild_tech", nullptr,
     [](Window_Corps_Main& window) { RequestCorpsTech(window.Then(kCorpsTechWindow)); }},
    {"jijie", "loc_guild_gather", GetMilitaryRedNum, [](Window_Corps_Main&) { OpenMilitaryView(true); }},
    {"liwu", "loc_guild_gift", GetCorpsGiftRedPointNum,
     [](Window_Corps_Main& window) { RequestCorpsGiftData(window.Then(kCorpsGiftWindow)); }},
    {"shangdian", "loc_shop_ui_title", nullptr, [](Window_Corps_Main&) { OpenShopList(3); }},
    {"bianxing", "loc_corps_main_ui_trans", nullptr, [](Window_Corps_Main&) { OpenWindow(kCorpsShapeWindow); }},
    {"huodong", "loc_activity", [] { return GetCorpsActivityRedPointNum(1); },
     [](Window_Corps_Main& window) { RequestCorpsActivity(1, window.Then(kCorpsActivityWindow)); }, true},
}};

const RegisterWindow<Window_Corps_Main> kMain(kAllianceWindow);

}  // namespace
