// The two players who are about to fight, on the loading screen of their battle.
#include "game/arena/data_hero_arena.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/player_text.h"
#include "game/common/register_window.h"
#include "game/heroes/data_embattle.h"
#include "game/icons/player_head.h"
#include "host/platform.h"

namespace {

// ShowSide fills both halves, the player's from his own data and the rival's from the record kept
// with the arena data. The window has no button handling of its own: it stays until the loading
// window reports that it closes.
class WindowHeroArenaVS : public WindowBase {
 public:
  void InitUI() override { InitPopup("vs_arena_ui.ani"); }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    ShowSide("own", GetOwnPlayerHead(), GetOwnName(), gHeroArenaData.selfInfo.score,
             gEmbattleData.heroArenaAttackFight);
    const Ref<HeroArenaEntry>& rival = gHeroArenaData.rivalData.player;
    // Without a rival's record the enemy half keeps what the layout shows, and the animation and
    // the sound still play.
    if (rival && rival->player) {
      ShowSide("enemy", *rival->player, rival->player->name, rival->score, rival->player->power);
    }
    root->playAnimation("enter");
    SoundManager.PlayEffect(ENUM_SOUND_INDEX::sound_hero_arena_vs);
  }

  bool OnDoEvent(const Event& event) override {
    // The versus screen lies over the loading of the battle, so it leaves together with the
    // loading window. Other events are ignored.
    if (event.GetEvent() == EVENT_TYPE::e_event_loading_window_close) GoBack();
    return true;
  }

 private:
  void ShowSide(const char* side, const PlayerHead& head, const std::string& name, std::int64_t score,
                std::int64_t power) {
    const Ref<Node> node = root->At(side);
    UpdatePlayerHead(node->At("player_head_anim"), head);
    node->At("integral_label")->setString(tr("loc_commander_battle_score_icon", {score}));
    node->At("name_label")->setString(name);
    node->At("fight_label")->setString(tr("loc_player_ce", {power}));
  }
};

const RegisterWindow<WindowHeroArenaVS> kArenaVS(469);

}  // namespace
