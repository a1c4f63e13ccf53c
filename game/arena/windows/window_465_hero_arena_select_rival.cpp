// The three rivals that the server has matched with the player, who challenges one of them.
#include "game/arena/windows/window_465_hero_arena_select_rival.h"

#include <algorithm>
#include <string>

#include "game/arena/hero_arena_messages.h"
#include "game/arena/windows/arena_views.h"
#include "game/common/controls/list.h"
#include "game/common/controls/request_lock.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/player_text.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/warnings.h"
#include "game/common/while_shown.h"
#include "game/heroes/data_embattle.h"
#include "game/icons/player_head.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/platform.h"

namespace {

constexpr int kCards = 3;
// Card 1 uses row 3 and card 3 uses row 1. The score on the card and the id sent with the
// challenge are both taken from here, so what the player sees matches what is asked for.
constexpr int RivalConfigIds[kCards] = {3, 2, 1};  // the kind of rival on each card: rows of ct_wrestle

class WindowHeroArenaSelectRival : public HeroArenaRivalsView {
 public:
  void InitUI() override {
    InitScreen("select_rival_arena_ui.ani");
    root->At("title_label")->setString(tr("loc_commander_battle_choose_op"));
    SetButtonText(ButtonAt(root, "fanhui"), tr("loc_commander_battle_end"));
    root->At("own_anim/title_label")->setString(tr("loc_commander_battle_me"));
    SetButtonText(ButtonAt(root, "shuaxin"), tr("loc_findnew"));
    NumberButtons(root, "tiaozhan");
    // One handler serves the whole screen and tells buttons apart by type. For "tiaozhan" the tag
    // is the number of the card, from 1.
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "fanhui") GoBack();
      if (type == "tiaozhan") Challenge(button->getTag());
      if (type == "shuaxin") Refresh();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Row 9 holds the seconds to wait between two refreshes. Without the row there is no wait.
    const auto cooldown = TD.getTable("ct_wrestle_config").row(9);
    refreshCDTime_ = cooldown ? cooldown->doubleValue("value") : 0;
    // With 0 the whole server time counts as elapsed, so the first refresh after opening isn't
    // held up by an earlier one.
    lastRefreshTime_ = 0;
    UpdateUI();
    root->playAnimation("Push");
  }

  void UpdateUI() override {
    UpdateRivalInfo();
    UpdateMyInfo();
  }

  // Redraws just the half concerned: a changed formation alters the player's own power, while free
  // challenges and items matter to the text on the challenge buttons, which UpdateRivalInfo sets.
  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_hero_arena_formation_change: UpdateMyInfo(); break;
      case EVENT_TYPE::e_event_type_hero_arena_free_challenge_times_update:
      case EVENT_TYPE::e_event_type_items_updated: UpdateRivalInfo(); break;
      default: break;
    }
    return true;
  }

 private:
  // Reads the rivals from gHeroArenaData every time and keeps no copy, so it can be called
  // whenever they change. With two rivals the third card is hidden and skipped.
  void UpdateRivalInfo() {
    for (int card = 1; card <= kCards; ++card) {
      const Ref<Node> button = ButtonAt(root, "tiaozhan", card), node = GetButtonFace(button);
      ShowButton(button, card <= Count(gHeroArenaData.rivalInfo));
      if (card > Count(gHeroArenaData.rivalInfo)) continue;
      const HeroArenaEntry& rival = *gHeroArenaData.rivalInfo[card - 1];
      ShowArenaPlayer(node, rival);
      node->At("server_label")
          ->setString(tr("loc_commander_battle_server2", {rival.player ? rival.player->serverId : 0}));
      // The points for beating this kind of rival. A missing row shows "+0".
      const auto kind = TD.getTable("ct_wrestle").row(RivalConfigIds[card - 1]);
      node->At("win_label")->setString("+" + ToText(kind ? kind->intValue("attack_win_attacker_score") : 0));
      // Challenge gets this number back from the click and finds the rival by it.
      button->setTag(card);
      SetButtonText(button, GetChallengeText(tr("loc_button_challenge")));
    }
  }

  void UpdateMyInfo() {
    const Ref<Node> own = root->At("own_anim");
    UpdatePlayerHead(own->At("player_head_anim"), GetOwnPlayerHead());
    own->At("name_label")->setString(GetOwnName());
    const auto power = static_cast<double>(gEmbattleData.heroArenaAttackFight);
    own->At("fight_label")->setString(tr("loc_player_ce", {GlobleFunc.FormatThousand(power)}));
    own->At("integral_label")->setString(ToText(gHeroArenaData.selfInfo.score));
  }

  // Having no challenge left is checked first, so any card then leads to the window for buying
  // one, even during a refresh.
  void Challenge(int card) {
    if (!HasChallenge()) return OpenBuyChallengeWindow();
    // Tags count from 1 and the arrays from 0, hence the lower limit. With two rivals, card 3
    // exceeds min(2, 3) and nothing happens. During a refresh the rival on the card may be about
    // to be replaced.
    if (card < 1 || card > std::min(Count(gHeroArenaData.rivalInfo), kCards) || refreshing_.IsBusy()) return;
    // The challenge is spent now: the preparation opens even when the player has gone back in the meantime.
    RequestHeroArenaChallengeRival(
        RivalConfigIds[card - 1], gHeroArenaData.rivalInfo[card - 1], [close = WhileOpen([this] { GoBack(); })] {
          close();
          OpenWindow(kHeroArenaReadyWindow);
        });
  }

  void Refresh() {
    // The times are in milliseconds and the cooldown in seconds. With a cooldown of 5, a click
    // after 3200 ms is refused, since 3200 is less than 5000.
    if (static_cast<double>(MillisecondsSince(lastRefreshTime_)) < refreshCDTime_ * 1000) {
      return WarnKey("loc_commander_battle_change_too_more_tips");
    }
    // Refresh and challenge exclude each other: new rivals must not arrive while one of the old
    // ones is being challenged. Such a click is dropped without a warning.
    if (refreshing_.IsBusy() || IsUnderWay(HeroArenaChallengeRequest{})) return;
    RequestHeroArenaRefreshRival(refreshing_.Hold(WhileShown(this, [](auto& window) {
      // The cooldown runs from the answer, not from the click. The time before that is covered by
      // refreshing_.
      window.lastRefreshTime_ = ServerMilliseconds();
      window.UpdateRivalInfo();
      window.root->playAnimation("cut");
    })));
  }

  double refreshCDTime_ = 0;          // seconds
  std::int64_t lastRefreshTime_ = 0;  // ms; 0: not since the window was opened
  RequestLock refreshing_;            // nobody can be challenged while new rivals are on their way
};

const RegisterWindow<WindowHeroArenaSelectRival> kSelectRival(HeroArenaRivalsView::kWindow);

}  // namespace
