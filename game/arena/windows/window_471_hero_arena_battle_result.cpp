/*
 * Shows how a hero battle ended, what it brought and who fought, and leads the player out of it.
 * It serves two sources: for a top arena battle the outcome and heroes come from the opening
 * parameter, otherwise from the shared arena and line-up data, with an award. The parameter must
 * therefore be stored before anything is drawn, as IsArena decides on it throughout. Drawing fills
 * the lists of items and heroes and tags the icons with their places, and a click uses the tag to
 * find its entry again. Both ways out go through one method, which sends the arena's requests
 * before leaving.
 */
#include "game/arena/windows/window_471_hero_arena_battle_result.h"

#include <vector>

#include "game/arena/data_hero_arena.h"
#include "game/arena/windows/window_465_hero_arena_select_rival.h"
#include "game/battle/way_back.h"
#include "game/battle/windows/window_916_battle_leave_message.h"
#include "game/building/data_attribute_buff.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/guide/jump_func.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/data_hero.h"
#include "game/icons/hero_icons.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "game/player/config_models.h"
#include "game/tips/hero_tips.h"
#include "game/tips/item_tips.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/ui/scroll_slider.h"

namespace {

class WindowHeroArenaBattleResult : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    SetNeedMask(true);
    // The back key is off, so the player leaves through the buttons and the requests in QuitBattle
    // aren't skipped.
    SetAcceptBackKey(false);
    LoadLayout("ui_battle_settle_accounts_arena.ani");
    root->At("reward_title_label")->setString(tr("loc_commander_battle_settlement_reward"));
    SetButtonText(ButtonAt(root, "fanhui"), tr("loc_commander_battle_end"));
    SetButtonText(ButtonAt(root, "jixu"), tr("loc_commander_battle_again"));
    SetButtonText(ButtonAt(root, "liuyan"), tr("loc_massage"));
    root->OnClick([this](const Ref<Node>& button) { OnClicked(button); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // The result is used without a test: the window has to be opened with a HeroArenaResultParam.
    param_ = *ReadParam<HeroArenaResultParam>(param);
    // A text written after an earlier battle must not turn up in the next one.
    message_.clear();
    ShowOutcome(IsArena() ? gHeroArenaData.battleResult : param_.isWon);
    ShowAward();
    ShowHeroes();
    isStrongerShown_ = false;
    UpdateStronger();
  }

 private:
  bool IsArena() const { return param_.pvpType != BattlePvpType::TopArena; }

  void ShowOutcome(bool isWon) {
    // The "message" skin is for winners who have the function open; losers get the ordinary one
    // whatever their rights.
    const bool canWrite = isWon && GetVipFuncIsopen(ENUM_BUFFER_TYPE::BUFFER_TYPE_LEAVE_MESSAGE).isOpen;
    root->playAnimation(isWon ? "win" : "fail");
    root->setSkin(canWrite ? "message" : "ordinary");
    root->At(isWon ? "win_label" : "fail_label")
        ->setString(tr(isWon ? "loc_commander_battle_atk_win" : "loc_commander_battle_atk_lose"));
    if (!isWon) SoundManager.StopSoundEffect(ENUM_SOUND_INDEX::MUSIC_ESCAPE_BATTLE);
    SoundManager.PlaySoundEffect(
        isWon ? ENUM_SOUND_INDEX::MUSIC_WIN_BATTLE : ENUM_SOUND_INDEX::MUSIC_LOSE_BATTLE, false);
  }

  void ShowAward() {
    constexpr int kMost = 6;
    const Ref<Node> row = GroupAt(root, "item");
    for (const auto& part : {root->At("reward_title_label"), root->At("integral_label"), row}) {
      part->setVisible(IsArena());
    }
    // Emptied before the early return, so that a click in a top arena result can't find items of
    // an earlier battle.
    items_.clear();
    if (!IsArena()) return;
    const Ref<Award> award = gHeroArenaData.battleAward;
    const std::int64_t score = award ? award->exp : 0;
    // Only a gain needs a sign added: 12 becomes "+12", 0 stays "0", and a loss brings its own
    // minus. A missing award counts as 0.
    root->At("integral_label")->setString((score > 0 ? "+" : "") + ToText(score));
    if (award) items_ = award->items;
    // The layout has six places. Of nine items the last three aren't shown, and the skin is
    // "prop6".
    if (std::ssize(items_) > kMost) items_.resize(kMost);
    row->setSkin("prop" + ToText(items_.size()));
    for (int i = 1; i <= kMost; ++i) {
      const Ref<Node> icon = FaceAt(root, "item", i);
      // Places without an item are tagged too; OnClicked compares the tag with the length of the
      // list and ignores them.
      icon->setTag(i);
      if (i > std::ssize(items_)) continue;
      const ItemRecord& item = items_[i - 1];
      UpdateItemIcon(icon, {.row = GetItemById(item.itemId), .count = item.count}, false, "reward");
    }
  }

  void ShowHeroes() {
    constexpr int kCards = 6;
    heroes_.clear();
    for (const auto& [slot, heroId] : IsArena() ? gEmbattleData.attackList : param_.heroes) {
      // Heroes whose data isn't found are left out and the rest move up, so the place in the row
      // is not the slot of the line-up. Clicks go by the place.
      if (const auto hero = GetHeroDataByHeroId(heroId)) heroes_.push_back(hero);
    }
    const Ref<Node> row = GroupAt(root, "xuanze");
    row->setSkin("card" + ToText(heroes_.size()));
    for (int i = 1; i <= kCards; ++i) {
      if (i > std::ssize(FindButtons(root, "xuanze"))) continue;  // the layout has fewer places
      const Ref<Node> card = FaceAt(root, "xuanze", i);
      card->setTag(i);
      if (i <= std::ssize(heroes_)) ShowHeroHeadIcon(card, DescribeHero(*heroes_[i - 1]));
    }
  }

  // Those who fought, or the ways to get stronger.
  void UpdateStronger() {
    root->At("section_label")->setString(tr(isStrongerShown_ ? "loc_stronger_title" : "loc_battle_jjc"));
    GroupAt(root, "xuanze")->setVisible(!isStrongerShown_);
    root->At("slider")->setVisible(isStrongerShown_);
    if (!isStrongerShown_) return;
    // The list is built when the player first asks for it and only refreshed afterwards. It
    // survives a reopening of the window.
    if (ways_) {
      ways_->refresh();
    } else {
      ways_ = StrongJump(root->At("slider"));
    }
  }

  void OnClicked(const Ref<Node>& button) {
    const std::string& type = button->buttonType();
    const Ref<Node> icon = GetButtonFace(button);
    // Read for any button, but used only for items and heroes, where the range is tested first.
    const int place = icon->getTag();  // from 1
    if (type == "fanhui") QuitBattle(false);
    if (type == "jixu") QuitBattle(true);
    if (type == "liuyan") LeaveMessage();
    if (type == "qiehuan") {
      isStrongerShown_ = !isStrongerShown_;
      UpdateStronger();
    }
    if (type == "item" && place >= 1 && place <= std::ssize(items_)) {
      const ItemRecord& item = items_[place - 1];
      ShowItemTips(icon, item.itemId, item.count);
    }
    if (type == "xuanze" && place >= 1 && place <= std::ssize(heroes_)) {
      const Ref<HeroRecord>& hero = heroes_[place - 1];
      ShowHeroTips(icon, hero->modelId, hero);
    }
  }

  void LeaveMessage() {
    OpenWindow(BattleLeaveMessageParam{
        .pvpType = param_.pvpType,
        .reportId = gHeroArenaData.battleId.value_or(0),
        .leaveMessage = message_,
        .callback = WhileOpen([this](const std::string& text) { message_ = text; })});
  }

  // The player's new score and his next rivals may come when their window is open already.
  static void ShowRivals() {
    const auto window = WindowManager.GetCurrentWindowManager().GetWindowByID(HeroArenaRivalsView::kWindow);
    // If the rivals' window isn't there, the cast gives null and nothing needs to be redrawn.
    if (const auto view = RefCast<HeroArenaRivalsView>(window)) view->UpdateUI();
  }

  void QuitBattle(bool again) {
    // A second tap while the scene is changing would send the requests and leave the battle again.
    if (SceneManager.IsSwitching()) return;
    // In the top arena both buttons just leave, and the hero arena's data isn't requested.
    if (!IsArena()) return LeaveBattle();
    // The replies may come after this window has closed. That's why ShowRivals is static and looks
    // its window up only when it is called.
    RequestHeroArenaData(ShowRivals);
    // Only a player who goes on fighting needs new rivals; the score is requested either way.
    if (again) RequestHeroArenaRefreshRival(ShowRivals);
    LeaveBattle({.isContinueChallenge = again});
  }

  HeroArenaResultParam param_;
  std::vector<ItemRecord> items_;
  std::vector<Ref<HeroRecord>> heroes_;
  std::string message_;
  Ref<GUIScrollSlider> ways_;
  bool isStrongerShown_ = false;
};

const RegisterWindow<WindowHeroArenaBattleResult> kArenaResult(HeroArenaResultParam::kWindow);

}  // namespace
