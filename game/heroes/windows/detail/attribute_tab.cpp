// What a hero is worth at his level, and how he rises.
#include <algorithm>

#include "game/common/controls/effect.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/texture_pool.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/guide/focus.h"
#include "game/guide/guide.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_red_points.h"
#include "game/heroes/hero_skins.h"
#include "game/heroes/hero_stats.h"
#include "game/heroes/hero_weapon.h"
#include "game/heroes/windows/detail/exp_items.h"
#include "game/heroes/windows/detail/hero_detail.h"
#include "game/heroes/windows/detail/window_411_hero_detail.h"
#include "game/heroes/windows/growth/window_422_hero_skill_upgrade.h"
#include "game/icons/hero_parts.h"
#include "game/player/config_models.h"
#include "game/tips/hero_attr_tips.h"
#include "game/tips/simple_tips.h"
#include "game/tips/skill_tips.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/place.h"
#include "host/platform.h"

namespace {

constexpr double kExpBarWidth = 183;

std::string Format(double value) { return GlobleFunc.FormatThousand(value); }

// Of the first skill, which rises with the hero.
int GetSkillLevel(int quality, int heroLevel) {
  // A level without a row counts as skill level 0, so going past the end of the table never looks
  // like a rise.
  const auto row = TD.getTable("ct_hero_level").row(quality, heroLevel);
  return row ? row->int32Value("skill1_level") : 0;
}

// The player may have gone on to another hero, or closed the window.
void TellSkillLevel(std::int64_t heroId, int oldLevel, int newLevel) {
  // Looked up again by id instead of read from the window, which may show somebody else by now. If
  // the hero or his model can't be found, nothing opens.
  const auto hero = GetHeroDataByHeroId(heroId);
  const auto model = hero ? GetHeroCfgById(hero->modelId) : Ref<ConfigRow>();
  if (!model) return;
  const int quality = model->int32Value("quality");
  const int before = GetSkillLevel(quality, oldLevel), now = GetSkillLevel(quality, newLevel);
  // One pop-up covers the whole jump: if several hero levels take the skill from 2 to 4, it shows
  // 2 and 4. If the skill level stays the same, none opens.
  if (now > before) OpenOnTop(HeroSkillUpgradeParam{{model->intValue("skill1_id"), 1, before, now}, model, hero, {}});
}

// Fills the right side of the hero's window with level, experience, values, skills, picture and
// the button that leads on. UpdateRight draws all of it from the window's current hero, who may be
// one the player doesn't own; heroData is then empty. While experience items are used, the pop-up
// calls back with levels that the server hasn't confirmed yet. These are drawn over the panel
// without changing the hero, so a later UpdateRight brings back the stored state, after an error
// too.
class AttributeTab : public HeroDetailTab {
 public:
  using HeroDetailTab::HeroDetailTab;

  // Forgets a pop-up from an earlier opening, so that events are no longer passed on to it.
  void OnOpenWindow() override { levelUpItemsAnim_.reset(); }

  void UpdateRight(bool) override {
    const auto& hero = window.heroData;
    const Ref<Node> skins = ButtonAt(window.root, "xingxiang");
    ShowButton(skins, IsHeroHaveSKin(window.heroConfig->intValue("hero_id")));
    // Only a hero whom the player owns can have the mark, though the button itself depends on the
    // model alone.
    GetButtonMark(skins)->setVisible(hero && IsShowHeroSkinRed(window.modelId));
    GetButtonMark(ButtonAt(window.root, "jingyan"))->setVisible(IsShowHeroUpgradeRedPoint(hero, true));
    ShowLevel(window.heroLevel, hero ? hero->exp : 0);
    ShowValues(window.GetGrowth(), true);
    At("skill_label")->setString(tr("loc_hero_skill"));
    // Kept for OnClick, which finds the clicked skill by the number of its icon. The icons must
    // therefore be drawn from this same list.
    heroSkills_ = GetHeroShowSkills(window.heroConfig, window.GetGrowth(), hero);
    UpdateSkillIcons(window.root, heroSkills_);
    At("model_label")->setString(tr("loc_hero_model"));
    CommanderTexPool.ShowFrame(At("model_icon"), GetPicture());
    ShowGoButton();
  }

  void OnClick(const Ref<Node>& button) override {
    const std::string& type = button->buttonType();
    const int number = GetButtonNumber(*button);
    if (type == "jingyan") ShowUrgradeItemsTips(button);
    if (type == "xingxiang") window.ShowTab(Hero_Detail_Btn_Type::HeroSkin);
    // Icons count from 1 and the list from 0: with three skills, icon 3 opens entry 2 and a number
    // of 4 is ignored.
    if (type == "skill" && number >= 1 && number <= Count(heroSkills_)) {
      window.ShowSkillTip(GetSkillIcon(window.root, number), GetHeroSkillTipParam(heroSkills_[number - 1]));
    }
  }

  void OnDoEvent(const Event& event) override {
    // Holds the pop-up while the event is handled. It is empty when none is open, so the cases
    // that use it test it first.
    const Ref<Node> items = levelUpItemsAnim_;
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_trigger_action_focus_ui_node: {
        const auto* command = event.As<event_trigger_action_focus_ui_node>();
        // The guide's command counts only if it names this window and the first item, and if the
        // pop-up is still running. Other tabs and windows can receive the same event.
        const bool isMeant = items && !items->IsStopped() && command &&
                             command->m_windowId == HeroDetailParam::kWindow && command->m_nodePathName == "prop1";
        if (const auto node = isMeant ? items->Find("prop1") : Ref<Node>()) FocusOneButton2(node);
        break;
      }
      case EVENT_TYPE::e_event_trigger_event_close_reward_ui: levelUpItemsAnim_.reset(); break;
      case EVENT_TYPE::e_event_type_close_tip_window:
        if (items) EndExpItemsPress(items);
        break;
      case EVENT_TYPE::e_event_type_items_updated:
        if (items) RefreshExpItems(items);
        break;
      case EVENT_TYPE::e_event_type_request_msg_error:
        // The server may have refused the levels that were shown in advance.
        window.UpdateRight();
        if (items) RefreshExpItems(items);
        break;
    }
  }

 private:
  // ---- The panel ----

  void ShowLevel(int level, std::int64_t exp) {
    // An owned hero shows the level he can reach now, one who isn't owned the highest level of his
    // quality.
    const int cap = window.heroData ? GetHeroLimitLevel(window.quality) : GetHeroMaxLevel(window.quality);
    At("lv_label")->setString(tr("loc_hero_level_ui", {level, cap}));
    const bool isFull = level >= cap;
    // The experience needed is listed under the level to be reached: from level 10 to 11 it is
    // that of 11. At the cap there is no next level, so the current level's need stands on both
    // sides of the label and the bar is full.
    const std::int64_t need = GetHeroLevelExp(window.quality, isFull ? level : level + 1);
    const std::int64_t have = isFull ? need : exp;
    const auto share = GetShare(static_cast<double>(have), static_cast<double>(need), 1);
    ShowBar(At("exp_progress"), kExpBarWidth, share);
    At("exp_label")->setString(Format(static_cast<double>(have)) + "/" + Format(static_cast<double>(need)));
  }

  // The bonuses from skins, VIP and skills follow the hero's own value.
  void ShowValues(const HeroGrowth& growth, bool withBonus) {
    const auto& [config, hero] = std::tie(window.heroConfig, window.heroData);
    const int weapon = window.heroWeaponLevel;
    const double hp = GetHeroHpValue(config, growth, hero, weapon).value;
    // Serves only the bonus below: the second row shows the second attack value, but its bonus is
    // worked out from the base attack.
    const double attack = GetHeroBaseAttack(config, growth, hero, weapon).value;
    const struct {
      const char *path, *name;
      double base, bonus;
    } rows[] = {{"attribute_anim1", "loc_hero_hp", hp, GetHeroExtraHpValue(hp, config, growth, weapon)},
                {"attribute_anim2", "loc_hero_dps", GetHeroSecondAtkValue(config, growth, hero, weapon).value,
                 GetHeroExtraSecondAtkValue(attack, config, growth, weapon).value}};
    for (const auto& [path, name, base, bonus] : rows) {
      const Ref<Node> row = At(path);
      row->At("name_label")->setString(tr(name));
      // The colour code applies to the bonus alone: a base of 500 and a bonus of 20 read 500+20,
      // with the last part green. A bonus of 0 is left out, and so is every bonus in the preview
      // of a level.
      row->At("number_label")->setString(Format(base) + (withBonus && bonus > 0 ? "{C=#83F735}+" + Format(bonus) : ""));
    }
  }

  // How the hero looks in a battle.
  std::string GetPicture() const {
    const auto skin = GetHeroSkinCfgById(GetHeroCurSkinId(window.heroData));
    // A model without skins, or a hero whose current skin has no row, keeps the picture of his own
    // config row.
    if (!skin || !IsHeroHaveSKin(window.modelId)) return window.heroConfig->strValue("battle_image");
    const std::string picture = skin->strValue("res_ui_small");
    // The first of the model's skins counts as the default one. The list must not be empty here,
    // which is why the test for skins comes first.
    const bool isDefault = skin->intValue("id") == GetHeroSkinCfgsById(window.modelId).front()->intValue("id");
    // The weapon changes only the default look, so a chosen skin keeps its own picture. The star
    // must allow the weapon, and the skin's picture remains the fallback.
    return isDefault && IsHeroWeapon(window.modelId, window.starNum)
               ? GetHeroWeaponRes(window.heroWeaponLevel, window.modelId, "res_ui_small", picture)
               : picture;
  }

  void ShowGoButton() {
    // Starts with the window's present operation, so the cases that show no button leave it
    // unchanged. The order of the cases matters: the hero must be owned before his stage is looked
    // at, and the base counts only once his stage has reached its limit.
    struct {
      Hero_Operate_Type operation;
      std::string text, hint;  // no text: no button
      bool isGrey = false, isRed = false;
    } go{window.operateType, "", ""};
    const auto& hero = window.heroData;
    const int baseLevel = DataBuilding.GetPlayerHQLevel();
    if (!hero) {
      go = {Hero_Operate_Type::GotoRecruit, "loc_how_to_get_hero", ""};
    } else if (window.heroConfig->intValue("up_stage") != 1) {
      // His stage can never rise.
    } else if (window.stage < GetHeroLimitStage(window.quality)) {
      // While the base is below the level required for stages, the button is grey but still shown,
      // and it can still carry the red mark.
      go = {Hero_Operate_Type::GotoStage, "loc_hero_stage_up", "",
            baseLevel < GetBattelCfgNumberById(BattleCfg::kStageHeadquarters), IsShowHeroStageRedPoint(hero, true)};
    } else if (baseLevel < GetMaxBaseLevel().value_or(0)) {
      // The hint names the next base level: with a base of 5 it speaks of 6. If no highest base
      // level is known, 0 stands in for it and the final hint appears instead.
      go = {Hero_Operate_Type::GotoBase, "loc_goto_base", tr("loc_base_limited_stage_tips", {baseLevel + 1})};
    } else {
      go.hint = tr("loc_server_hero_stage_max");
    }
    window.operateType = go.operation;
    const Ref<Node> button = ButtonAt(window.root, "qianwang"), hint = At("tips_label");
    ShowButton(button, !go.text.empty());
    SetButtonLook(button, go.isGrey ? "grey" : "ordinary");
    // The text is still a key and is translated here, whereas the hint was translated when it was
    // chosen. Without a text the lookup is skipped.
    SetButtonText(button, go.text.empty() ? "" : tr(go.text));
    GetButtonMark(button)->setVisible(go.isRed);
    hint->setVisible(!go.hint.empty());
    hint->setString(go.hint);
  }

  // ---- Rising by experience items ----

  void ShowUrgradeItemsTips(const Ref<Node>& button) {
    const auto& hero = window.heroData;
    if (!hero) return;
    // A hero in symbiosis can't be raised with items, so this is tested before the cap and only a
    // warning appears.
    if (hero->symbiosis) {
      return WarnKey("loc_error_hero_in_symbiosis_tips");
    }
    if (hero->level >= GetHeroLimitLevel(window.quality)) return ShowHeroLevelCapTips();
    // The arrows may have led on to another hero when an answer comes.
    const auto forHim = [this, heroId = window.heroId](auto function) {
      // Two guards in one: WhileOpen covers a closed window, and the comparison covers a change of
      // hero. The captured id is the one from when the pop-up opened, while window.heroId is read
      // when the call arrives.
      return window.WhileOpen([this, heroId, function](auto... args) {
        if (window.heroId == heroId) function(args...);
      });
    };
    levelUpItemsAnim_ =
        ShowExpItems(
            {.parent = button,
             .heroId = window.heroId,
             .preview = forHim([this](int level, std::int64_t exp) { RefreshHeroLevelUpEffect(level, exp); }),
             .levelPassed = forHim([this](int level, double delay) {
               // The window owns the timer and plays the effect for the level passed once the
               // delay is over.
               window.scheduleOnce([this, level] { AddHeroUpEffect(level); }, delay);
             }),
             .levelStored =
                 [heroId = window.heroId,
                  update = forHim([this] { window.UpdateRight(); })](int oldLevel, int newLevel) {
                   // The redraw does nothing once the player has gone on to another hero. The news
                   // about the skill needs only the id, so it is told in any case.
                   update();
                   TellSkillLevel(heroId, oldLevel, newLevel);
                 }})
            .weak();
    // Comes after the pop-up has been stored, since a request to focus its first item is answered
    // through levelUpItemsAnim_.
    PostEvent(EVENT_TYPE::e_event_trigger_event_open_hero_level_up_ui);
  }

  void ShowFirstSkill(const Ref<Node>& icon, int heroLevel) const {
    const ConfigRow& hero = *window.heroConfig;
    // Takes the level as a parameter instead of the hero's own, so it can also draw levels not yet
    // stored. The skill counts as unlocked from skill1_unlock_level on, that level included.
    UpdateSkillIcon(icon, hero.intValue("skill1_id"), heroLevel >= hero.intValue("skill1_unlock_level"),
                    GetSkillLevel(window.quality, heroLevel));
  }

  // The hero as he will be once the server has answered.
  void RefreshHeroLevelUpEffect(int level, std::int64_t exp) {
    // The preview may run past the cap: with a cap of 50, level 52 is drawn as 50. ShowLevel then
    // fills the bar whatever experience is passed along.
    level = std::min(level, GetHeroLimitLevel(window.quality));
    ShowLevel(level, exp);
    const HeroGrowth growth = window.GetGrowth().AtLevel(level);
    ShowValues(growth, false);
    ShowFirstSkill(GetSkillIcon(window.root, 1), level);
    // The fight value is computed from the growth at the previewed level, while the hero's record
    // still holds the stored one.
    const auto fight = GetHeroFightValue(window.heroConfig, growth, window.heroData);
    At("fight_label")->setString(tr("loc_player_ce", {Format(static_cast<double>(fight))}));
  }

  // Plays once and disappears.
  Ref<Node> AddEffect(const char* file, const char* animation) const {
    const Ref<Node> effect = Node::createNodeFromFile(file);
    PlayEffectOnce(window.root, effect, animation);
    // Returned so that the caller can fill in texts and icons after the effect has been started.
    return effect;
  }

  // From that level to the next.
  void AddHeroUpEffect(int level) {
    SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_HERO_LEVELUP);
    AddEffect("eff_role_upgrade_commander.ani", "eff");
    const Ref<Node> tip = AddEffect("tips_skill_upgrade_commander.ani", "upgrade");
    // Compares the skill at this level and the next. If it rises, the skin skill3 is chosen and
    // the two skill icons are filled with before and after; otherwise skill2 is used and the icons
    // are not touched.
    const bool isSkillUp = GetSkillLevel(window.quality, level + 1) > GetSkillLevel(window.quality, level);
    tip->setSkin(isSkillUp ? "skill3" : "skill2");
    tip->At("title_label")->setString(tr("loc_player_levelup"));
    if (isSkillUp) {
      ShowFirstSkill(tip->At("skill_anim1"), level);
      ShowFirstSkill(tip->At("skill_anim2"), level + 1);
    }
    // Fills one row of the tip. valueAt is called for both levels and must return something with a
    // value.
    const auto show = [&](const char* path, const char* icon, const char* name, auto valueAt) {
      const Ref<Node> row = tip->At(path);
      row->At("icon")->changeTextureName(icon);
      row->At("name_label")->setString(tr(name));
      // The old value comes first, then an arrow, then the new one in green: 500 at level 10 and
      // 520 at level 11 read +500, arrow, 520.
      row->At("number_label")
          ->setString("+" + Format(valueAt(level).value) + "{T=rich/arrow_left_yellow_13.png}{C=#6cf032}" +
                      Format(valueAt(level + 1).value));
    };
    // The level comes from the parameter, not from the window, so the effects of several levels
    // passed in a row each show their own pair of values.
    show("attribute_anim1", "ui/hp.png", "loc_hero_hp", [this](int at) {
      return GetHeroHpValue(window.heroConfig, window.GetGrowth().AtLevel(at), window.heroData, window.heroWeaponLevel);
    });
    show("attribute_anim2", "ui/damage.png", "loc_hero_dps", [this](int at) {
      return GetHeroSecondAtkValue(
          window.heroConfig, window.GetGrowth().AtLevel(at), window.heroData, window.heroWeaponLevel);
    });
  }

  // In the order of the skill icons, as last drawn by UpdateRight.
  std::vector<HeroSkillEntry> heroSkills_;
  // A weak reference, so the tab doesn't keep a closed pop-up alive.
  std::weak_ptr<Node> levelUpItemsAnim_;  // the pop-up of the experience items
};

}  // namespace

// The tab works on this window throughout, so the window must outlive it.
std::unique_ptr<HeroDetailTab> CreateAttributeTab(WindowHeroDetail& window) {
  return std::make_unique<AttributeTab>(window);
}
