// The awakening of a hero. The player chooses a node on the map, reads what it brings, and pays for it in shards.
#include <algorithm>
#include <optional>

#include "game/common/controls/list.h"
#include "game/common/controls/scroll_text.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/texture_pool.h"
#include "game/common/warnings.h"
#include "game/heroes/awake_nodes.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_growth.h"
#include "game/heroes/hero_weapon.h"
#include "game/heroes/windows/detail/awake_map.h"
#include "game/heroes/windows/detail/hero_detail.h"
#include "game/heroes/windows/detail/shard_price.h"
#include "game/heroes/windows/growth/window_429_hero_awake_talent_success.h"
#include "game/heroes/windows/growth/window_432_hero_awake_skill_success.h"
#include "game/icons/hero_icons.h"
#include "game/tips/skill_desc.h"
#include "game/tips/skill_tips.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

// selected_ decides what the panel shows, and type 0 hides it. A tap goes through Select to Show,
// which redraws map and panel together. Levels aren't kept here but asked for through GetLevel at
// each drawing, so a redraw is enough after the hero has changed.
class AwakeTab : public HeroDetailTab {
 public:
  using HeroDetailTab::HeroDetailTab;

  // Starts afresh: the choice is dropped and the map goes back to the middle. The map is built on
  // the first call and reused afterwards. ShowStep avoids this method while the tab is in front,
  // because the choice would be lost.
  void UpdateUI() override {
    selected_ = {};
    if (map_) {
      map_->Centre();
    } else {
      map_.emplace(At("awaken_node"), window.GetScreenSize(), [this](const AwakeNode& node) { Select(node); });
    }
    // State 1 is turned into 2 at the first visit with an owned hero, so this branch isn't taken
    // again while 2 stays stored. The tab buttons are redrawn after the write, so that they can
    // read the new state.
    if (window.heroData && GetHeroAwakeFirstUnlockState(window.modelId) == 1) {
      PreferencesStore.setIntegerForKey(GetHeroAwakeFirstUnlockKey(window.modelId), 2);
      window.UpdateTabButtons();
    }
    Show();
  }

  // Of its own panel, only the price changes with the items.
  void UpdateRight(bool) override {
    if (selected_.type != 0 && !IsActive(selected_)) ShowCost();
  }

  void OnClick(const Ref<Node>& button) override {
    // The button's number is the costFragmentType that is passed on to the payment.
    if (button->buttonType() == "consume") AwakeHeroTalent2(GetButtonNumber(*button));
    if (button->buttonType() == "awaken") ShowAwakeSkillTips();
  }

 private:
  // How many nodes of a type are active; for a hero who isn't owned, all of them.
  int GetLevel(int type) const {
    // The full values make IsActive true for all nodes of a hero who isn't owned, so
    // AwakeHeroTalent2 stops before it asks for payment.
    if (window.heroData) return GetHeroAwakeLevelByType(window.heroId, type);
    return type == kAwakeSkill ? 1 : kAwakeLineNodes;
  }
  // Nodes of a line become active in order, so one number describes them all: level 3 means that
  // nodes 1 to 3 are active and 4 isn't.
  bool IsActive(const AwakeNode& node) const { return GetLevel(node.type) >= node.level; }

  void Select(const AwakeNode& node) {
    selected_ = node;
    // Redraws before the map glides, so the chosen node is already marked while it moves.
    Show();
    map_->MoveAwakeMap(node);
  }

  void Show() {
    map_->Show(window.heroConfig, [this](int type) { return GetLevel(type); }, selected_);
    info_->setVisible(selected_.type != 0);
    const bool isSkill = selected_.type == kAwakeSkill;
    if (isSkill) {
      ShowHeroAwakeSkillInfo();
    } else if (selected_.type != 0) {
      ShowHeroAwakeTalentInfo();
    }
  }

  // ---- The panel ----

  // The state tells which parts of the panel show.
  void ShowState(const char* animation, const char* text) {
    info_->playAnimation(animation);
    info_->At("desc_label")->setString(*text ? tr(text) : "");
    info_->At("cost_label")->setString(tr("loc_hero_star_up_cost"));
    ShowCost();
  }

  void ShowCost() {
    const auto row = GetAwakeRow(window.heroConfig, selected_);
    // Without a row there is no price to read, so the whole group is hidden instead of keeping the
    // price of an earlier node.
    GroupAt(info_, "consume")->setVisible(static_cast<bool>(row));
    if (row) ShowShardPrice(info_, GetPrice(*row), tr("loc_collection_activate"));
  }

  ShardPrice GetPrice(const ConfigRow& row) const {
    return GetShardPrice(window.heroConfig, row.intValue("self_fragment_num"));
  }

  // The node as it looks when it is active.
  void ShowNode(const Ref<Node>& anim, const AwakeNode& node) const {
    anim->setSkin(GetHeroAwakeTalentIconSkin(node.type, node.level, true));
    ShowAwakeIcon(anim, GetAwakeRow(window.heroConfig, node));
  }

  void ShowHeroAwakeTalentInfo() {
    // With a line at level 2, node 2 is active, node 3 is next and node 4 still waits for the one
    // before it. IsNextStep makes the same comparison when the player pays, so the two must stay
    // in agreement.
    const bool isActive = IsActive(selected_), isNext = GetLevel(selected_.type) == selected_.level - 1;
    if (isActive) {
      ShowState("talent_max", "loc_hero_waken_activated");
    } else if (isNext) {
      ShowState("talent_activate", "");
    } else {
      ShowState("talent_unlocked", "loc_hero_waken_activate_first_tips");
    }
    ShowNode(info_->At("talent_anim"), selected_);
    info_->At("talent_anim/number_label")->setString(isActive ? "1/1" : "0/1");
    info_->At("attribute_label")->setString(tr("loc_hero_waken_addition"));
    UpdateHeroAwakeAttrList(info_->At("slider"));
  }

  void UpdateHeroAwakeAttrList(const Ref<Node>& sliderParent) const {
    constexpr int kMostInSight = 4;
    const auto row = GetAwakeRow(window.heroConfig, selected_);
    const auto attrs = row ? GetAwakeNodeAttrs(*row) : std::vector<AwakeNodeAttr>();
    // The callbacks hold their own copy of attrs, since the list may call them after this method
    // has returned.
    const auto list = ShowList(
        sliderParent,
        {.count = [attrs] { return Count(attrs); },
         .file = "attribute_add_awaken_hero_specifics.ani",
         .heights = {26},
         .show =
             [attrs](int index, const Ref<Node>& line) {
               constexpr int kReduces = 1103;
               const AwakeNodeAttr& attr = attrs[index];
               line->At("name_label")->setString(tr(attr.name));
               // The sign comes from showType, not from the value: a value of 5 in percent reads
               // "-5%" with kReduces and "+5%" with other types.
               line->At("number_label")
                   ->setString(
                       (attr.showType == kReduces ? "-" : "+") + ToText(attr.value) + (attr.IsPercent() ? "%" : ""));
             }});
    // Up to four lines fit, so scrolling is switched on from the fifth.
    list->setScrollEnabled(Count(attrs) > kMostInSight);
  }

  void ShowHeroAwakeSkillInfo() {
    // Being active is tested first, so a skill that is already awakened shows as such even if
    // awake_skill is 0 for the hero.
    const bool isActive = IsActive(selected_), isOpen = window.heroConfig->intValue("awake_skill") != 0;
    if (isActive) {
      ShowState("awaken_max", "");
    } else if (isOpen) {
      ShowState("awaken_activate", "");
    } else {
      ShowState("awaken_unopened", "loc_hero_waken_skill_locked");
    }
    info_->At("progress_title_label")->setString(tr("loc_hero_waken_activate_schedule"));
    for (int line = 1; line <= kAwakeLines; ++line) ShowLine(line);
    const Ref<Node> view = ButtonAt(info_, "awaken"), skill = view->getParent();
    const auto row = TD.getTable("ct_hero_skill").row(window.heroConfig->intValue("skill1_id"));
    CommanderTexPool.ShowFrame(skill->At("skill_icon"), row ? row->strValue("icon") : "");
    skill->At("awaken_anim")->setSkin("ordinary");
    skill->At("name_label")->setString(tr("loc_hero_waken_skill"));
    skill->At("awakened_label")->setString(isActive ? tr("loc_hero_awakened") : "");
    // The button opens the tips of the awakened skill. Once the skill is active the description
    // stands in the panel itself, and ShowAwakeSkillTips returns at once for the same reason.
    view->setVisible(!isActive);
    if (isActive) UpdateHeroAwakeSkillDesc(info_->At("slider_desc"));
  }

  void ShowLine(int line) const {
    constexpr double kBarWidth = 54;
    const int level = GetLevel(line);
    const auto part = [&](const char* name) { return info_->At(name + ToText(line)); };
    // The last node stands for its whole line and is drawn as active whatever the level is;
    // progress is told by the arrow, the bar and the label.
    ShowNode(part("talent_anim"), {line, kAwakeLineNodes});
    part("talent_anim")->At("number_label")->setString("");
    part("arrow_anim")->setSkin(level >= kAwakeLineNodes ? GetHeroAwakeTalentColor(line) : "white");
    // The cast keeps the division from dropping to 0: 3 of 7 nodes fill about 0.43 of the bar. The
    // upper limit stops a higher level from overrunning it.
    ShowBar(part("progress_bar"), kBarWidth, std::min(1.0, static_cast<double>(level) / kAwakeLineNodes));
    part("progress_label")->setString(ToText(level) + "/" + ToText(kAwakeLineNodes));
  }

  void UpdateHeroAwakeSkillDesc(const Ref<Node>& sliderParent) const {
    constexpr int kFirstSkill = 1;
    constexpr double kMargin = 12;
    const auto row = GetAwakeRow(window.heroConfig, selected_);
    const std::string text =
        row ? GetHeroSkillDescText(row->strValue("desc"), window.heroConfig, window.heroData, kFirstSkill) : "";
    ShowScrollText(sliderParent, "awaken_skill_word_describe.ani", "desc_label", text, kMargin);
  }

  void ShowAwakeSkillTips() const {
    if (GetLevel(kAwakeSkill) >= 1) return;
    // The skill's level depends on both the quality and the level of the hero; if the table has no
    // such row, the tips show level 1.
    const auto level = TD.getTable("ct_hero_level").row(window.quality, window.heroLevel);
    ShowHeroSkillTips(
        {.parent = ButtonAt(info_, "awaken")->getParent(),
         .skillId = window.heroConfig->intValue("skill1_id"),
         .skillIdx = 1,
         .skillLevel = level ? level->int32Value("skill1_level") : 1,
         .isAwakeSkill = true,
         .unlockLevel = window.heroConfig->int32Value("skill1_unlock_level"),
         .heroQuality = window.quality,
         .heroLevel = window.heroLevel,
         .heroConfig = window.heroConfig,
         .heroData = window.heroData,
         .offsetPos = {-30, -35}});
  }

  // ---- The step. costFragmentType: 1 own shards, 2 with universal ones ----

  bool IsNextStep() const {
    // A talent needs the node before it, so node 4 may be paid for at level 3 exactly. The skill
    // needs all lines finished. The first obstacle ends the check, so the player gets one warning
    // even if several lines are short.
    if (selected_.type != kAwakeSkill) {
      if (GetLevel(selected_.type) == selected_.level - 1) return true;
      WarnKey("loc_hero_waken_activate_first_tips");
      return false;
    }
    for (int line = 1; line <= kAwakeLines; ++line) {
      if (GetLevel(line) >= kAwakeLineNodes) continue;
      WarnKey("loc_hero_waken_not_activate_all_tips");
      return false;
    }
    return true;
  }

  // Checks, takes payment, then sends the request, in that order.
  void AwakeHeroTalent2(int costFragmentType) {
    const auto row = GetAwakeRow(window.heroConfig, selected_);
    // IsActive is asked before IsNextStep, since the latter warns: pressing the button for an
    // active node would otherwise tell the player to activate the one before it.
    if (!row || IsActive(selected_) || !IsNextStep()) return;
    const auto cost = PayShardPrice(GetPrice(*row), costFragmentType);
    if (!cost) return;
    // Must be read before the request goes out, because the success window compares these values
    // with the hero as he is after the step.
    const auto before = GetAwakeAddAttrBeforeActive(*row);
    // The answer may come after the window has closed or another node was chosen. The callback
    // therefore keeps copies of the IDs, the node and the rows, and reaches the tab solely through
    // the WhileOpen wrapper.
    RequestHeroAwakeNew(
        window.heroId, selected_.type, *cost,
        [=, node = selected_, heroId = window.heroId, heroConfig = window.heroConfig,
         show = window.WhileOpen([this] { ShowStep(); })](const Ref<Award>& award) {
          show();
          // Returned material has to be taken on every path: at once if the level didn't rise, by
          // the success window when it gets this function, or below if no window opened.
          const auto takeBack = [award] { TakeReturnedMaterial(award); };
          if (GetHeroAwakeLevelByType(heroId, node.type) < node.level) return takeBack();  // nothing to celebrate
          const auto celebration =
              node.type == kAwakeSkill
                  ? OpenWindow(HeroAwakeSkillSuccessParam{heroConfig, GetHeroDataByHeroId(heroId), row, takeBack})
                  : OpenWindow(HeroAwakeTalentSuccessParam{heroId, node.type, node.level, row, before, takeBack});
          if (!celebration) takeBack();  // the player has left
        });
  }

  // Keyed by attribute ID, so an attribute that the node lists twice has one entry. The values are
  // the hero's current ones for those attributes, not what the node adds.
  std::map<std::int64_t, double> GetAwakeAddAttrBeforeActive(const ConfigRow& row) const {
    std::map<std::int64_t, double> awakeAddAttrMap;
    for (const AwakeNodeAttr& attr : GetAwakeNodeAttrs(row)) {
      awakeAddAttrMap[attr.attrId] = GetHeroAwakeAttrValue(window.heroData, attr.attrId);
    }
    return awakeAddAttrMap;
  }

  // The choice stays.
  void ShowStep() {
    // With another tab in front the whole window is redrawn. Otherwise the hero is read again
    // first, since the tab buttons and Show both draw from his data.
    if (window.GetTabType() != Hero_Detail_Btn_Type::Awake) return window.UpdateUI();
    window.ReadHero();
    window.UpdateTabButtons();
    Show();
  }

  const Ref<Node> info_ = At("awaken_anim");  // about the chosen node
  // Optional because the map needs the screen's size and a callback, which UpdateUI supplies when
  // it builds the map in place.
  std::optional<AwakeMap> map_;
  AwakeNode selected_;
};

}  // namespace

std::unique_ptr<HeroDetailTab> CreateAwakeTab(WindowHeroDetail& window) { return std::make_unique<AwakeTab>(window); }
