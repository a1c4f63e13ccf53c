// The HUD of the scrum war: the four alliances by rank, the player's station, energy and skills, and the tasks.
#include <algorithm>
#include <array>
#include <cmath>

#include "game/activity/data_activity.h"
#include "game/activity/event_records.h"
#include "game/chat/data_chat.h"
#include "game/chat/windows/window_321_chat_preview.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/safe_area.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/corps_battle4/windows/word_tips.h"
#include "game/guide/windows/window_970_switch_scene_cloud.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/windows/window_899_embattle.h"
#include "game/hud/hud.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/panels/hud_tasks.h"
#include "game/player/config_models.h"
#include "game/player/player_icons.h"
#include "game/player/services.h"
#include "host/config_table.h"
#include "host/scene.h"
#include "host/ui/node.h"

namespace {

// Four ranking rows and four skill buttons are looked up by number in the layout, so both counts
// have to match the nodes there. kRows also sizes places_.
constexpr int kRows = 4, kSkills = 4;
constexpr double kBarHeight = 13;

// Events, the opening and Tick lead to the same few Update methods. Each of these rereads
// gCorpsBattle4Data and redraws its whole part, so they may run repeatedly and in any order. What
// they need beforehand is skills_ and places_, which InitUI fills.
class WindowCorpsBattle4Hud : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    LoadLayout("ui_hud_corps_scuffle.ani");
    CoverScreen(root->At("mask"));
    const Ref<Node> back = GetButtonLabel(ButtonAt(root, "back"));
    back->setString(tr("loc_commander_battle_end"));
    AdjustNodePos(back, ButtonAt(root, "xinxi"), 20);
    SetButtonText(ButtonAt(root, "zhanbao"), tr("loc_intelligence"));
    SetButtonText(ButtonAt(root, "jingjichang"), tr("loc_troops_setting"));
    PlaceInSafeArea(root->At("left_top"), {0, 1});
    PlaceInSafeArea(root->At("center_top"), {0.5, 1});
    PlaceInSafeArea(root->At("right_top"), {1, 1});
    PlaceInSafeArea(root->At("left_center"), {0, 0.5});
    PlaceInSafeArea(root->At("left_bottom"), {0, 0});
    PlaceInSafeArea(root->At("right_bottom"), {1, 0});
    skills_ = SortRows(TD.getTable("ct_activity_corps_scrum_skill").m_rows, "order");
    // Turns round the order that SortRows gives, so its last row becomes slot 1. With four rows
    // the first one ends up in slot 4.
    std::ranges::reverse(skills_);
    InitAllianceRankView();
    // The panel gets functions and not lists, so it can ask for the current tasks and claimable
    // rewards whenever it is refreshed.
    tasks_.Install(
        PanelAt(root, "zhankai"),
        {.tasks = [] { return gCorpsBattle4Data.GetTaskShow(); },
         .claimable = [] { return gCorpsBattle4Data.GetTaskRed(); },
         .claim = [](std::int64_t taskId) { RequestCorpsBat4ReciveTaskReward(taskId); },
         .open = "(",
         .close = ")"});
    tasks_.Fold();
    // Skill buttons pass on every touch event, because the hold timer needs both press and
    // release. The other buttons react to the click alone. A click on a skill goes through both
    // methods, but HoldSkill ignores that event.
    root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) {
      if (button->buttonType() == "skill") HoldSkill(GetButtonNumber(*button), event);
      if (event == YXButtonEventClick) OnButton(button);
    };
    callbackOnUpdate = [this](double) { Tick(); };
  }

  // Sets the leaving flags back, as a flag left over from an earlier opening would keep Tick from
  // working or send the player straight out. In view mode ranking, skills, head and tasks stay
  // unfilled, and the chat strip and resource bar aren't opened.
  void OnOpenWindow(const WindowParam&) override {
    isLeaving_ = isThrownOut_ = false;
    isRankOpen_ = true;
    root->setSkin(IsView() ? "view" : "ordinary");
    for (const char* type : {"zhanbao", "jingjichang"}) GetButtonMark(ButtonAt(root, type))->setVisible(false);
    // The views are filled just below, so the periodic refresh in Tick counts from now.
    lastRefresh_ = ServerSeconds();
    if (!IsView()) {
      OpenOtherWindow();
      UpdateAllianceRankView();
      UpdateSkillView();
      UpdateHeadView();
      tasks_.Refresh();
    }
    OpenAgeWarningView();
  }

  // Returns true for every event, including those it doesn't handle.
  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_corps_battle4_update_alliance:
        UpdateAllianceRankView();
        tasks_.Refresh();
        break;
      case EVENT_TYPE::e_event_type_corps_battle4_update_player:
        tasks_.Refresh();
        UpdateSkillView();
        break;
      case EVENT_TYPE::e_event_type_corps_battle4_update_head: UpdateHeadView(); break;
      case EVENT_TYPE::e_event_type_corps_battle4_update_skill: UpdateSkillView(); break;
      // Only notes the state. Tick does the leaving, so that a scene switch in progress can finish
      // first. Another change before that tick overwrites the flag, so a player who has an
      // alliance again stays.
      case EVENT_TYPE::e_event_type_is_has_corps_change: isThrownOut_ = !IsHasCorps(); break;
      case EVENT_TYPE::e_event_type_jump_scene_back:
        // The callback is optional, hence the test before the call.
        if (const auto then = TakeTableFromAddress<JumpSceneBackParam>(event.tableAddress)->callback) then();
        break;
      default: break;
    }
    return true;
  }

 private:
  // In this state Tick returns at once, so the HUD shows no countdown and doesn't leave by itself
  // when the war ends. The back button still works.
  static bool IsView() { return gCorpsBattle4Data.mapState == CorpsBattle4Data::kView; }

  void OnButton(const Ref<Node>& button) {
    constexpr int kRules = 1208, kReport = 1203, kTasks = 1207;
    const std::string& type = button->buttonType();
    if (type == "back") SceneBack();
    if (type == "xinxi") OpenWindow(kRules);
    if (type == "kai") {
      isRankOpen_ = !isRankOpen_;
      PartAt(root, "rank_anim")->playAnimation(isRankOpen_ ? "open" : "retraction");
    }
    if (type == "zhankai") tasks_.Toggle();
    if (type == "energy") ShowEnergyTips();
    if (type == "skill") UseSkill(GetButtonNumber(*button));
    if (type == "dingwei") EventManager.PushEvent(EVENT_TYPE::e_event_type_corps_battle4_update_camera);
    // The report window is opened from the request's callback and not right away.
    if (type == "zhanbao") RequestReportLog(ScrumWarReportKind::kOverview, WhileOpen([] { OpenWindow(kReport); }));
    if (type == "jingjichang") OpenEmbattleWindow(EmbattleWindowParam{.emBattleType = HERO_FORMATION::SCRUM_WAR});
    if (type == "task") OpenWindow(kTasks);
  }

  // The chat strip and the resource bar open a moment later, when the scene is there.
  void OpenOtherWindow() {
    // Old messages are cleared before the request, so the clearing can't wipe what the request
    // brings. Without a group nothing is requested, yet both windows below still open.
    if (gChatData.chatScrumGroup) {
      ClearChatMsgByType(CHAT_TYPE::scrumGroup);
      RequestChatData({.channel = ChatType::scrumGroup, .targetId = gChatData.chatScrumGroup->targetId});
    }
    root->scheduleOnce(
        [] {
          OpenWindow(ChatPreviewParam{.chatType = CHAT_TYPE::scrumGroup, .offsetX = 0});
          OpenWindow(ResourceBarParam{.skinName = "diamond"});
        },
        0.01, "corpsBattle4Hud");
  }

  // ---- The ranking: each alliance keeps its row, and the rows change places ----

  struct RankRow {
    Ref<Node> row;
    // Place at the last refresh, from 1 to kRows. The row slides only when the new rank differs
    // from it.
    int rank = 0;
  };

  // Highest score first. The sort is stable, so alliances with equal scores keep the order of
  // GetAllAlliances and don't swap rows at each refresh. Scores 50, 80, 50 give 80, then the first
  // 50, then the second.
  static std::vector<Ref<ScrumWarAllianceRecord>> calculateAllianceRank() {
    std::vector<Ref<ScrumWarAllianceRecord>> ranking;
    for (const auto& [id, alliance] : gCorpsBattle4Data.GetAllAlliances()) ranking.push_back(alliance);
    std::ranges::stable_sort(ranking, std::greater(), [](const auto& alliance) { return alliance->GetTotalScore(); });
    return ranking;
  }

  void InitAllianceRankView() {
    // The positions must be read before any row has moved, since they are later the targets for
    // all ranks: places_[0] belongs to rank 1. Rows stay hidden until GetRow hands them to an
    // alliance.
    for (std::size_t i = 0; i < kRows; ++i) {
      const Ref<Node> row = PartAt(root, "rank" + ToText(i + 1));
      places_[i] = row->getPosition();
      row->setVisible(false);
    }
    PartAt(root, "title_label")->setString(tr("loc_corps_scrum_ranking"));
  }

  // A free row goes to an alliance that is announced later.
  RankRow* GetRow(const ScrumWarAllianceRecord& alliance, int rank) {
    // The key is the alliance and not the rank, so an alliance keeps its node while its rank
    // changes. The rank passed in must lie between 1 and kRows, as it indexes places_.
    const auto found = rows_.find(alliance.alliance.alliId);
    if (found != rows_.end()) return &found->second;
    // Rows are never given back, so their number also tells which node is free next: with two in
    // use, "rank3" is taken. Once all are in use a further alliance gets null, and the caller
    // skips it.
    const std::size_t used = rows_.size();
    if (used == kRows) return nullptr;
    const Ref<Node> row = PartAt(root, "rank" + ToText(used + 1));
    row->setVisible(true);
    const Ref<Node> badge = row->At("badge_corps"), name = row->At("corps_name");
    UpdateAllianceIconAndName(badge, name, alliance.alliance);
    row->setPosition(places_[rank - 1]);
    // Stored with the rank it was just placed at, so the caller sees no change and doesn't slide a
    // new row. The pointer stays valid when others are added, because a std::map doesn't move its
    // elements.
    return &rows_.emplace(alliance.alliance.alliId, RankRow{row, rank}).first->second;
  }

  void UpdateAllianceRankView() {
    constexpr double kFullWidth = 84, kSeconds = 0.4;
    const auto ranking = calculateAllianceRank();
    // The sum covers every alliance, also those beyond the last row, so the bars show shares of
    // the whole.
    double sum = 0;
    for (const auto& alliance : ranking) sum += static_cast<double>(alliance->GetTotalScore());
    for (int rank = 1; rank <= std::min(Count(ranking), kRows); ++rank) {
      const ScrumWarAllianceRecord& alliance = *ranking[rank - 1];
      RankRow* shown = GetRow(alliance, rank);
      if (!shown) continue;
      const std::int64_t score = alliance.GetTotalScore();
      const double share = GetShare(static_cast<double>(score), sum);
      shown->row->At("number_label")->setString(ToText(rank));
      shown->row->At("integral_label")->setString(ToText(score));
      // A share of 0.3 gives 0.3 * 84 = 25.2, cut to a width of 25. The outer min keeps the bar
      // inside its frame.
      shown->row->At("score_bar")->setContentSize({std::min(std::floor(share * kFullWidth), kFullWidth), kBarHeight});
      shown->row->setSkin("skin" + ToText(rank));
      // exchange stores the new rank and returns the old one. An alliance that climbs from 3 to 1
      // slides to places_[0] in 0.4 seconds, while an unchanged rank starts no movement.
      if (std::exchange(shown->rank, rank) != rank) shown->row->moveTo(places_[rank - 1], kSeconds);
    }
  }

  // ---- Energy and skills ----

  static std::int64_t GetEnergyCap() {
    // Without the config row the cap is 0, and the energy label then shows 0 whatever the player
    // has.
    const auto row = TD.getTable("ct_activity_config").row(kScrumEnergyCap);
    return row ? row->intValue("para") : 0;
  }
  // Slots count from 1. A slot outside the table gives an empty reference, which callers must test
  // before reading the row.
  Ref<ConfigRow> GetSkill(int slot) const {
    return slot >= 1 && slot <= std::ssize(skills_) ? skills_[slot - 1] : Ref<ConfigRow>();
  }

  Ref<Node> GetEnergyPanel() const { return GetButtonFace(ButtonAt(root, "energy")); }

  void UpdateSkillView() {
    constexpr double kFullWidth = 106;
    // A negative energy counts as 0. The label is limited to the cap, but the price check below
    // uses the full amount: 130 energy with a cap of 100 shows 100 and still affords a skill for
    // 120.
    const std::int64_t energy = std::max<std::int64_t>(gCorpsBattle4Data.GetEnergy(), 0), cap = GetEnergyCap();
    const Ref<Node> panel = GetEnergyPanel();
    panel->At("number_label")->setString(ToText(std::min(energy, cap)));
    const double share = GetShare(static_cast<double>(energy), static_cast<double>(cap));
    panel->At("energy_bar")->setContentSize({std::min(std::floor(share * kFullWidth), kFullWidth), kBarHeight});
    for (int slot = 1; slot <= kSkills; ++slot) {
      const auto skill = GetSkill(slot);
      // A slot without a configured skill hides its button. With three rows in the table, button 4
      // disappears.
      ShowButton(ButtonAt(root, "skill", slot), static_cast<bool>(skill));
      if (!skill) continue;
      const Ref<Node> shown = FaceAt(root, "skill", slot);
      shown->At("icon")->changeTextureName(skill->strValue("icon"));
      shown->At("number_label")->setString(ToText(skill->intValue("energy")));
      const bool isSelected = gCorpsBattle4Data.useSkinId == skill->intValue("id");
      // The selection goes before the price, so a chosen skill keeps its "select" skin even when
      // the energy no longer covers it.
      shown->setSkin(isSelected ? "select" : energy >= skill->intValue("energy") ? "ordinary" : "not_have");
    }
  }

  // The player then taps the building on the map.
  void UseSkill(int slot) {
    const auto skill = GetSkill(slot);
    if (!skill) return;
    // Checked again here, because the "not_have" skin only changes the look and the button still
    // takes clicks.
    if (gCorpsBattle4Data.GetEnergy() < skill->intValue("energy")) {
      return WarnKey("loc_battle_require_more_energy");
    }
    // The id is set before the event is posted, so that listeners find the chosen skill.
    // UpdateSkillView reads the same field to mark the button. No energy is deducted here.
    gCorpsBattle4Data.useSkinId = skill->int32Value("id");
    PostEvent(EVENT_TYPE::e_event_type_corps_battle4_skill_using);
    UpdateSkillView();
  }

  // The tip appears after 0.2 seconds of holding. A release inside or outside the button cancels
  // the timer by its name, so a quick tap shows no tip. Other events leave it running.
  void HoldSkill(int slot, YXButtonEvent event) {
    constexpr const char* kTimer = "ShowSkillTips";
    if (event == YXButtonEventTouchDown) {
      root->scheduleOnce([this, slot] { ShowSkillTips(slot); }, 0.2, kTimer);
    } else if (event == YXButtonEventTouchUpInside || event == YXButtonEventTouchUpOutside) {
      root->unschedule(kTimer);
    }
  }

  static void ShowTip(const Ref<Node>& anchor, const std::string& text) {
    ShowWordTips({.parent = anchor, .str = text, .offsetPos = {0, 4}});
  }

  void ShowSkillTips(int slot) {
    const auto skill = GetSkill(slot);
    if (!skill) return;
    std::string targets;
    // A target_type of "1,2" yields the names of kinds 1 and 2, each with a space in front.
    for (const std::string& kind : split(skill->strValue("target_type"), ","))
      targets += " " + tr("loc_corps_scrum_name_" + kind);
    ShowTip(FaceAt(root, "skill", slot),
            tr(skill->strValue("name")) + "\n" + tr("loc_corps_scrum_skill_energy", {skill->intValue("energy")}) +
                "\n" + tr("loc_corps_scrum_skill_target", {targets}) + "\n" +
                tr("loc_corps_scrum_skill_desc", {tr(skill->strValue("desc"))}));
  }

  void ShowEnergyTips() {
    // The energy record can be empty, and the speed is then given as 0.
    const auto& energy = gCorpsBattle4Data.GetPlayerData().energy;
    ShowTip(GetEnergyPanel(), tr("loc_corps_scrum_energy_recover_speed", {energy ? energy->speed : 0}) + "\n" +
                                  tr("loc_corps_scrum_energy_recover_tips"));
  }

  // ---- The player ----

  void UpdateHeadView() {
    const PlayerSimpleRecord& player = gCorpsBattle4Data.GetPlayerData().player;
    if (player.playerId == 0 && player.name.empty()) return;  // his data haven't come yet
    const Ref<Node> head = PartAt(root, "player_head_anim");
    UpdatePlayerHeadAndFrame(head, player.headIcon.cfgId, player.headFrame.cfgId, "world_chat");
    head->At("lv_label")->setString(tr("loc_hero_level", {player.level}));
    head->At("name_label")->setString(player.name);
    // If no map point is configured for the player's current id, the label shows the waiting text
    // instead of a station name.
    const auto station = gCorpsBattle4Data.GetMapPointCfgById(gCorpsBattle4Data.selfPlayerPoint);
    head->At("station_label")
        ->setString(tr(station ? station->strValue("point_name") : "loc_corps_war_troops_waiting"));
    for (const char* unused : {"build_name", "coordinate_label"}) head->At(unused)->setString("");
  }

  // ---- Time, and the way out ----

  void Tick() {
    if (IsView() || isLeaving_ || SceneManager.IsSwitching()) return;  // a loading fight isn't interrupted
    // Comes after the checks above, so someone who lost the alliance leaves only when no other
    // switch is running.
    if (isThrownOut_) return SceneBack();
    const std::int64_t now = ServerSeconds();
    // The activity may end together with the war.
    const auto activity = GetActivityByModuleId(ActivityType::corpsBattle4);
    // Keeps the last record seen, so the end time is still known after the activity has vanished
    // and the player is still taken out. Until a first record is found there is neither a
    // countdown nor an exit by time.
    if (activity && activity->scrumWar) scrumWar_ = activity->scrumWar;
    if (scrumWar_) {
      const double left = scrumWar_->timing.EndTime() - static_cast<double>(now);
      if (left <= 0) return SceneBack();
      PartAt(root, "time_label")->setString(timeutils::FormatTimePeriod2(ToWholeSeconds(left)));
    }
    // The countdown above is written on each tick that gets this far. Ranking and skills are
    // redrawn only when more than one second has passed, so they follow the data even if no event
    // arrives.
    if (SecondsSince(lastRefresh_) <= 1) return;
    lastRefresh_ = now;
    UpdateAllianceRankView();
    UpdateSkillView();
  }

  void SceneBack() {
    // The flag lets one call through. Without it Tick would open another cloud window at each
    // update until the scene changes.
    if (std::exchange(isLeaving_, true)) return;
    OpenWindow(SwitchSceneCloudParam{.callBack = WhileOpen([this] {
                                       // Another scene switch may have begun in the meantime. The
                                       // flag then drops back to false and nothing is replaced, so
                                       // Tick or the back button can try again later. Otherwise it
                                       // stays true and the main city is loaded, with the cached
                                       // event handed along.
                                       isLeaving_ = !SceneManager.IsSwitching();
                                       if (!isLeaving_) return;
                                       event_cache_script cached;
                                       cached.m_Event = EVENT_TYPE::e_event_type_corps_battle4_window;
                                       SceneManager.ReplaceScene(SCENE_TYPE::SCENE_MAIN_CITY, cached);
                                     })});
  }

  // Layout positions of the rows, by rank - 1.
  std::array<Point, kRows> places_;
  std::map<std::int64_t, RankRow> rows_;  // by alliance
  std::vector<Ref<ConfigRow>> skills_;    // by slot
  HudTaskList tasks_;
  Ref<ScrumWarActivityRecord> scrumWar_;
  bool isRankOpen_ = true, isLeaving_ = false;
  bool isThrownOut_ = false;      // of the alliance: the war is over for the player
  std::int64_t lastRefresh_ = 0;  // server second
};

const RegisterWindow<WindowCorpsBattle4Hud> kHud(1201);

}  // namespace
