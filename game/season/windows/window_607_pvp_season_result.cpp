// A new season (607), and the hero who is its grand prize (608).
#include <string>

#include "game/battle/data_battle.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/texture_pool.h"
#include "game/icons/hero_icons.h"
#include "game/icons/hero_parts.h"
#include "game/player/config_models.h"
#include "game/season/windows/rank_parts.h"
#include "host/config_table.h"

namespace {

// ---- The rank that the player takes along ----

class WindowPvpSeasonResult : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("ui_military_rank_settle_accounts_pvp.ani");
    root->At("tips_label")->setString("继承上赛季段位");
    SetButtonText(ButtonAt(root, "kaiqi"), "开启新赛季");
    root->OnClick(GoBackOn("kaiqi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // A player without a former tier is treated as coming from tier 0, so the "former" half of the
    // window is filled in any case.
    const int from = gBattleData.pvpFromTier.value_or(0), to = gBattleData.pvpToTier;
    const std::string former = Local::GetRankName(from);
    ShowRankIcon(root->At("former_icon"), from);
    root->At("former_label")->setString(former);
    root->At("former_desc_label")->setString(former + "赛季段位继承");
    ShowRankIcon(root->At("new_icon"), to);
    root->At("new_label")->setString(Local::GetRankName(to));
  }

  // Leaving this window leads on to the grand prize. Window 608 opens without a parameter and
  // finds its season in gBattleData.
  void GoBack() override {
    constexpr int kNewReward = 608;
    WindowBase::GoBack();
    OpenWindow(kNewReward);
  }
};

// ---- The grand prize ----

class WindowPvpNewReward : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("ui_reward_animation_commander_pvp.ani");
    root->At("tips_label")->setString(tr("loc_commander_recruit_show_close"));
    root->At("prize_label")->setString("七月赛季大奖");
    // Touches during the entrance are ignored, so the player can't close the window by accident
    // before the prize is seen.
    root->OnClick([this](const Ref<Node>&) {
      if (isShown_) GoBack();
    });
    root->OnAnimationEnd("show", [this] { isShown_ = true; });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Reset before the animation starts, because the flag may still be true from an earlier
    // opening and would let the first touch close the window.
    isShown_ = false;
    root->playAnimation("show");
    const auto season = TD.getTable("ct_seasons_config").row(gBattleData.pvpToSeasonId);
    // A season without a config row asks for hero 0. When no hero is found, the node is hidden and
    // its parts are left alone.
    const auto hero = GetHeroCfgById(season ? season->intValue("hero") : 0);
    root->At("hero_anim")->setVisible(bool(hero));
    if (hero) ShowHero(*hero, season->intValue("hero"));
  }

 private:
  // `model` is the hero's id from the season's row; it is used for the names, while the looks come
  // from the hero's own row.
  void ShowHero(const ConfigRow& hero, std::int64_t model) {
    const Ref<Node> node = root->At("hero_anim");
    const int quality = hero.int32Value("quality"), star = hero.int32Value("init_star");
    CommanderTexPool.ShowFrame(node->At("commander_portrait"), hero.strValue("portrait"));
    node->At("alias_label")->setString(Local::GetCommanderAlias(model));
    node->At("name_label")->setString(Local::GetCommanderName(model));
    node->At("type_anim")->setSkin("label" + hero.strValue("type"));
    node->At("emblem_anim")->setSkin(GetNationName(hero.int32Value("nation")));
    node->At("level_label_anim")->setSkin(GetHeroQualitySkinName(quality));
    node->At("quality_frame_anim")->setSkin(GetHeroQualityBgSkinName(quality));
    constexpr int kStars = 5;
    // Stars are shown in rounds of five: 7 gives 2, 5 and 10 give 5. Without the special case a
    // full round would give 0 and ask for a "star0" animation.
    const int shown = star % kStars == 0 ? kStars : star % kStars;
    const Ref<Node> stars = node->At("star_group");
    stars->playAnimation("star" + ToText(shown));
    // The star nodes are numbered from 1. Each gets the full star count as well as its place,
    // since `shown` alone no longer tells 2 from 7.
    for (int i = 1; i <= shown; ++i) UpdateHeroStarAnim(stars->At("star_anim" + ToText(i)), 1, star, i);
  }

  bool isShown_ = false;  // the entrance is over
};

const RegisterWindow<WindowPvpSeasonResult> kPvpSeasonResult(607);
const RegisterWindow<WindowPvpNewReward> kPvpNewReward(608);

}  // namespace
