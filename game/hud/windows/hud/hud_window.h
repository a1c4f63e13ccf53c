// Window 200, the HUD of the city and of the shared maps. Each scene builds its own. It does many things, and is split
// into files: each group below names its state, and before its functions the file that has them. Only this folder
// includes this header; helpers of one file are free functions there.
//
//   window_200_hud.cpp  building, opening, mirroring        notices.cpp         numbers on buttons, the invasion
//   buttons.cpp         from button to function             activity_icons.cpp  the two rows of icons
//   frame.cpp           what each frame does                red_points.cpp      red points and bubbles
//   events.cpp          from event to function              banner.cpp          pages that advertise
//   slg_panel.cpp       mini-map, troops, the way home      fast_keys.cpp       one-tap actions, reminders
//
// Marks are worked out from the features' data at each call; nothing is stored. A button is known by its type; its
// picture is a node with these parts, as far as it has them, and the button lies in it or beside it:
//
//   icon        reddot
//   name_label  its caption, see GetHudCaption
//   notify      a badge with "num"
#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/common/controls/request_lock.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/player/banners.h"
#include "game/slg/slg_records.h"
#include "host/ui/focus_layer.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/window.h"

class ConfigRow;
struct ConditionGiftRecord;
enum class SLGWarning;

namespace HUD_FAST_KEY {
inline constexpr int Corps_Help = 1;         // help requests can be answered
inline constexpr int Corps_RedBag = 2;       // gifts can be received
inline constexpr int Corps_Rally = 3;        // a joined rally is running
inline constexpr int Corps_Notice = 4;       // unread notices
inline constexpr int Function_Reminder = 5;  // reminders are waiting
}  // namespace HUD_FAST_KEY

struct HudFastKey {
  int fastKeyType = 0;  // of HUD_FAST_KEY
  int redPointNum = 0;
  std::int64_t rallyId = 0;
};

struct HudFunctionReminder {
  int functionReminderType = 0;  // of FUNCTION_REMINDER_TYPE
  int expeditionType = 0;
  std::optional<CorpsBattleReminder> reminderData;  // of the legion war
};

// The label of an activity icon that counts down to the end of the gifts behind it.
struct HudGiftCountdown {
  int funcitonType = 0;  // of FUNC_UNLOCK_TYPE
  Ref<Node> time_lable;
  std::vector<Ref<ConditionGiftRecord>> gfit;  // as they were when the icon was drawn
};

struct HudMarchTiming {
  Ref<Node> bar, label;
  double endTime = 0, duration = 0;  // seconds
};

class WindowHUD final : public WindowBase {
 public:
  // ---- The layout ----

  Ref<Node> left_bottom, right_bottom, left_center, right_center, right_top;  // its regions, at the screen's edges
  Ref<Node> cangkuAnim, corpsAnim, herosAnim, cards_anim;                     // bag, alliance, commanders, recruitment
  Ref<Node> build_button, worker_anim, map_anim, arena_anim;   // building list, queues, campaign map, battle hub
  Ref<Node> slg_anim, search_anim, situation_anim, mark_anim;  // shared maps: the way there or home, search,
                                                               // intelligence, bookmarks
  Ref<Node> slg_move_back_anim;                                // to the city's shadow
  Ref<Node> radar_anim, kvk_task_anim, kvk_rank_anim;
  Ref<Node> nameLabel1, numberLabel2;  // of slg_anim on the maps: its caption, and the distance home
  Ref<Node> slg_situation_eff;         // the alert at the intelligence button
  Ref<Node> bubble_radar_anim, activity_countdown, activityTime;
  Ref<Node> slg_team_anim, mini_map_anim;
  Ref<Node> serverTimeLabel;

  // window_200_hud.cpp
  int OnGetWindowType() const override { return 200; }
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  void GoBack() override {}  // it stays as long as its scene
  void OnClose() override;   // what the mini-map has hidden shows again
  void UpdateUI();
  void FlipX();

  // ---- Buttons and the guide ----

  bool enableBuildButton = true, enableWorldButton = true, enableHeroRecruitButton = true;
  Ref<FocusLayer> focusLayer;  // while the guide points at a button here, the others don't respond
  bool isOpenHorseMsg = true;  // the player wants the marquee; window 215 shows it

  // buttons.cpp
  void OnButton(const Ref<Node>& button);
  // A picture together with the button of that type, which may stand beside it.
  void ShowWithButton(const Ref<Node>& picture, const char* type, bool isShown) const;

  // ---- Frames. Times are whole seconds of the server's clock ----

  std::int64_t shownTime = -1;              // that the clock shows
  std::optional<std::int64_t> nextDayZero;  // the UTC midnight that it waits for
  std::map<int, double> showSkipTimeMap;    // from the tutorial's step to the seconds until it can be skipped
  bool isStartSkipGuide = false;            // a step was reported
  std::int64_t startSkipGuideTime = 0;      // when
  double showSkipTime = -1;                 // for that step; -1: it can't be skipped
  bool hasSkipGuide = false;                // the player has skipped it
  bool hasRequestCorpsWar = false;          // since the legion war's stage has ended
  std::map<const Node*, HudMarchTiming> slgTroopMarch;  // by label

  // frame.cpp
  void OnUpdate();
  void ShowServerTime(std::int64_t now);

  // ---- Events ----

  // events.cpp
  bool OnDoEvent(const Event& event) override;

  // ---- Notices ----

  bool showInvadeTime = false;  // the next wave of an invasion is awaited
  std::optional<std::int64_t> invasionWaveEndTime;
  std::int64_t invadeAskedAt = 0;  // when the server was asked last
  RequestLock invadeRequest;

  // notices.cpp
  void UpdateWorldNotify();
  void UpdateBuildNotify();
  void UpdateArenaState();
  void UpdateUnitDetails();
  void UpdateInvadeData();
  void UpdateInvadeTime();  // each frame

  // ---- Activity icons ----

  std::array<std::vector<Ref<ConfigRow>>, 2> hudFunction;  // by line: rows of ct_function_unlock
  std::vector<HudGiftCountdown> countDownList;

  // activity_icons.cpp
  void UpdateActivityIcon();
  void ClickActivityIcon(int slot);  // from 1

  // ---- Red points and bubbles ----

  Ref<Node> workerReddot, workerReddotAmount;
  Ref<Node> funcUnlockEff;  // flies to what was unlocked

  // red_points.cpp
  void UpdateHeroRecruitPoint();
  void UpdateBag();
  void UpdateCorpsRedPoint();
  void UpdateRadarRedPoint();
  void UpdateSLGCapitalBubble();
  void UpdateQueueRedPoint();
  void UpdateCommanderRedPoint();
  void UpdateWarLord();
  void PlayUnlockStartEff();

  // ---- The banner: pages of 60 units ----

  std::vector<BannerEntry> bannerData;
  Ref<GUIScrollSlider> activityBanner, activityBannerPoint;
  int bannerSelectIndex = 0;  // the current page
  bool isTop = false;         // the pages turn back
  bool bannerIsCanScroll = true;
  double bannerAutoTime = 0;                      // seconds until the next page
  std::optional<std::int64_t> bannerAutoTimeEnd;  // when it moved last

  // banner.cpp
  void UpdateBanner();
  void UpdateBannerPoint();
  void BuildingAndArmyAnimTest();
  void BuildingAndArmyAnimTestClean();

  // ---- Fast keys ----

  std::vector<HudFastKey> fastKeys;
  std::vector<HudFunctionReminder> functionReminders;

  // fast_keys.cpp
  void UpdateFastKeys();
  void ClickFastKey(int position);  // from 1
  void ClickFuncReminder();

  // ---- The shared maps ----

  std::string kvkMinSkin;  // of the mini-map
  double kvkMiniDis = 0;   // its units a tile; 0: there is none
  bool miniMapShow = false;
  std::map<std::int64_t, Ref<Node>> miniMemberPos;  // by player
  std::vector<Ref<SLGTroopData>> slgMarchTeamList;  // an empty one offers another troop

  // slg_panel.cpp
  void UpdateGarrisonHeroBtnState();
  void UpdateSLGBtnState();
  void UpdateSLGKVKTaskRedPoint();
  void UpdateSLGMimiMap();
  void UpdateSLGMimiMapMember();
  void UpdateSLGMimiMapCamera();
  void UpdateSLGTeamState();
  void UpdateSLGRedPoint();
  void ShowSLGWarning(SLGWarning warning);
  void ClickMiniMap(const Ref<Node>& button);
};

// The label that shows a caption. In right-to-left layout newer clients draw captions with a font of their own, in a
// label beside the layout's one. Without a font size, it takes that of the layout's label.
Ref<Node> GetHudCaption(const Ref<Node>& label, std::optional<double> fontSize = {});

// The number on a button; 0 shows none.
void ShowHudBadge(const Ref<Node>& button, std::int64_t count);
