// The exclusive weapon of a hero: what its level gives, and what the next one costs.
#include <algorithm>
#include <map>
#include <string>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/texture_pool.h"
#include "game/guide/guide.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_weapon.h"
#include "game/heroes/windows/detail/hero_detail.h"
#include "game/heroes/windows/detail/shard_price.h"
#include "game/heroes/windows/detail/weapon_views.h"
#include "game/heroes/windows/detail/window_475_hero_weapon_preview.h"
#include "game/icons/hero_icons.h"
#include "game/icons/hero_parts.h"
#include "game/items/items.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

// The number of icon places that ShowSkills fills, whatever number of skills the weapon has.
constexpr int kSkills = 4;

// Draws the weapon from levels_, which UpdateRight reads anew for the window's model. UpdateUI and
// OnClick do nothing with the weapon while that map is empty, because GetCurrent and the skill
// lists need at least one row.
class WeaponTab : public HeroDetailTab {
 public:
  using HeroDetailTab::HeroDetailTab;

  // The background stays as it was.
  void UpdateUI() override {
    // This has to come first: the window reads the hero again and calls this tab's UpdateRight,
    // which fills levels_ for the drawing below.
    window.UpdateRight();
    window.UpdateMiddle();
    if (!levels_.empty()) UpdateHeroWeapon();
  }

  void UpdateRight(bool) override {
    levels_ = GetHeroWeaponCfg(window.modelId);
    if (!levels_.empty()) ShowCost();
  }

  void OnClick(const Ref<Node>& button) override {
    if (levels_.empty()) return;
    const std::string& type = button->buttonType();
    const int number = GetButtonNumber(*button);
    if (type == "plusinfo") OpenWindow(HeroWeaponPreviewParam{window.modelId});
    if (type == "heroweapon") RaiseWeapon(number);
    // The skills come from the highest level's row, so that those still locked can be tapped too.
    const auto& skills = GetHeroWeaponSkills(*levels_.rbegin()->second);
    if (type == "plusskill" && number >= 1 && number <= Count(skills)) {
      const std::int64_t skill = skills[number - 1];
      const bool isUnlock = window.heroWeaponLevel >= GetHeroWeaponUnlockSkill(skill, window.modelId);
      ShowWeaponSkillTip(FaceAt(window.root, "plusskill", number), skill, isUnlock, window.modelId, window.heroData);
    }
  }

 private:
  // Compares the level with the number of rows, so the levels have to run from 1 without gaps.
  // With 10 rows, level 9 has row 10 as its next and level 10 has none; a gap would make at()
  // throw.
  bool IsHighest() const { return window.heroWeaponLevel >= Count(levels_); }
  Ref<ConfigRow> GetNext() const { return IsHighest() ? Ref<ConfigRow>() : levels_.at(window.heroWeaponLevel + 1); }
  // A locked weapon is shown at level 1.
  const ConfigRow& GetCurrent() const { return *levels_.at(std::clamp(window.heroWeaponLevel, 1, Count(levels_))); }

  void UpdateHeroWeapon() {
    // Showing the tab of an owned hero moves the state from 1 to 2 before the tab bar and its red
    // dots are drawn again. The next draw finds 2 and skips this.
    if (window.heroData && GetHeroWeaponFirstUnlockState(window.modelId) == 1) {
      PreferencesStore.setIntegerForKey(GetHeroWeaponFirstUnlockKey(window.modelId), 2);
      window.UpdateTabButtons();
    }
    ShowSkills();
    ShowLevel();
    // At level 0 GetCurrent and GetNext are both row 1, so there is nothing to compare.
    ShowWeaponAttrs(At("slider_plus"), "attribute_commander_plus_battlefield.ani", GetCurrent(),
                    window.heroWeaponLevel > 0 ? GetNext() : Ref<ConfigRow>());
    ShowPicture();
    ShowNextLook();
    // Has to follow ShowPicture, which compares the new level with the one drawn before.
    drawnLevel_ = window.heroWeaponLevel;
    FinishUnlockGuide(TRIGGER_GUIDE::Hero_Weapon_Unlock, FUNC_UNLOCK_TYPE::heroWeapon);
  }

  // Each level lists the skills of the previous one in the same order, and perhaps one more.
  void ShowSkills() {
    const auto& skills = GetHeroWeaponSkills(*levels_.rbegin()->second);
    // Level 0 needs its own case because GetCurrent returns row 1 then, whose skills would appear
    // lit. If the present row lists 2 of 4 skills, icons 1 and 2 are lit and 3 and 4 are not.
    const int unlocked = window.heroWeaponLevel > 0 ? Count(GetHeroWeaponSkills(GetCurrent())) : 0;
    for (int i = 0; i < kSkills; ++i) {
      UpdateSkillIcon(FaceAt(window.root, "plusskill", i + 1), i < Count(skills) ? skills[i] : 0, i < unlocked);
    }
  }

  void ShowLevel() {
    const int level = window.heroWeaponLevel;
    At("plus_lv_label")->setString(tr("loc_hero_weapon_level"));
    At("plus_lv_number_label")->setString(IsHighest() ? "MAX" : tr("loc_hero_level", {level}));
    const Ref<Node> badge = GetButtonFace(ButtonAt(window.root, "pluslv"));
    UpdateWeaponIcon(std::max(level, 1), badge);
    // Overwrites the label after the icon was drawn as level 1, so the order of these two steps
    // matters.
    if (level == 0) badge->At("lv_label")->setString("0");
  }

  // ---- The price: own fragments, universal ones in place of those that are missing, or universal ones alone ----

  void ShowCost() {
    const Ref<Node> cost = GroupAt(window.root, "heroweapon"), max = At("plus_max_label");
    const auto next = GetNext();
    // The price needs an owned hero, while the label for the highest level depends on the level
    // alone.
    cost->setVisible(next && window.heroData);
    max->setVisible(!next);
    max->setString(tr("loc_hero_weapon_level_max"));
    if (!next) return;
    const std::int64_t ownItem = window.heroConfig->intValue("exclusive_shard1");
    const std::int64_t universalItem = window.heroConfig->intValue("exclusive_shard2");
    const std::int64_t own = GetItemNum(ownItem), need = next->intValue("upgrade_num");
    const bool isLocked = window.heroWeaponLevel == 0;
    // Universal fragments count only for an unlocked weapon that lacks its own. With 30 needed, 12
    // owned and some universal ones, the price is mixed; with none owned it is universal only. A
    // locked weapon shows its own fragments, however few there are.
    const bool isOwnOnly = isLocked || own >= need || GetItemNum(universalItem) == 0;
    const bool isMixed = !isOwnOnly && own > 0;
    cost->setSkin(isOwnOnly ? "skin1" : isMixed ? "skin3" : "skin2");
    // In a mixed price each part is measured by its share: with 12 of 30 owned, this one by 12 and
    // the universal one by 18.
    ShowShards(cost, 1, ownItem, GetNeedColor(ownItem, isMixed ? own : need));
    ShowShards(cost, 2, universalItem, GetNeedColor(universalItem, need - own));
    for (const char* way : {"1", "2"}) {
      SetButtonText(ButtonAt(window.root, "heroweapon", way),
                    tr(isLocked ? "loc_hero_weapon_unlock" : "loc_hero_weapon_upgrade"));
    }
  }

  void RaiseWeapon(int upType) {
    if (window.heroData) RequestHeroWeaponUp(window.heroData, upType);
  }

  // ---- The look ----

  void ShowPicture() {
    const Ref<Node> weapon = At("plus_icon_anim"), icon = weapon->At("icon");
    const std::string picture = GetCurrent().strValue("res_ui");
    // Drops the callback of an earlier raise that hasn't finished; otherwise it could still put
    // its old picture over the one shown now.
    weapon->callbackAnimEnd = {};
    // The window sets the flag on the weapon event and clears it after the draw, so an ordinary
    // redraw starts no animation.
    const bool isUp = window.isHeroWeaponUp && window.heroWeaponLevel > drawnLevel_;
    if (isUp) At("plus_upgrade_anim")->playAnimation("Animation");
    const auto old = levels_.find(drawnLevel_);
    // Level 0 has no row, so the first unlocking shows its picture at once, as does a raise that
    // keeps the same picture.
    if (!isUp || old == levels_.end() || old->second->strValue("res_ui") == picture) {
      return CommanderTexPool.ShowFrame(icon, picture);
    }
    // The picture changes between the two animations. The node keeps this callback itself, so it
    // captures a plain pointer; a Ref would make the node hold on to itself.
    weapon->OnAnimationEnd("idle", [weapon = weapon.get(), picture] {
      CommanderTexPool.ShowFrame(weapon->At("icon"), picture);
      weapon->playAnimation("activation");
    });
    weapon->playAnimation("idle");
  }

  void ShowNextLook() {
    const Ref<Node> hint = At("plus_next_anim");
    const int level = window.heroWeaponLevel;
    const std::string& now = GetCurrent().strValue("res_ui");
    // Starts at the first level above the present one and skips those with the same picture. At
    // level 3, with levels 4 and 5 looking alike and 6 different, the hint says 3 more levels.
    auto next = levels_.upper_bound(level);
    while (next != levels_.end() && next->second->strValue("res_ui") == now) ++next;
    // The iterator may be at the end here, so it is read only after the visibility check below.
    hint->setVisible(level > 0 && next != levels_.end());
    if (!hint->isVisible()) return;
    CommanderTexPool.ShowFrame(hint->At("icon"), next->second->strValue("res_ui"));
    hint->At("tips_label")->setString(tr("loc_hero_weapon_new_skin_tips", {next->first - level}));
  }

  std::map<int, Ref<ConfigRow>> levels_;  // of the hero's weapon
  // The weapon level at the last UpdateHeroWeapon, 0 before the first. ShowPicture finds the old
  // picture through it.
  int drawnLevel_ = 0;
};

}  // namespace

std::unique_ptr<HeroDetailTab> CreateWeaponTab(WindowHeroDetail& window) { return std::make_unique<WeaponTab>(window); }
