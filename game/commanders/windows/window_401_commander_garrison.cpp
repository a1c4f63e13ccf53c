/*
 * Shows the garrison slots of one type as a row of cards, each of them locked, free or taken by a
 * commander. The page number type_ decides which slots the list asks for and which skins they get,
 * so switching a page means changing it and refreshing. Who holds a slot is looked up in the
 * player's data at each drawing and each tap. From a card the player goes on to the commander's
 * details, to the choice of a commander, or to the place where the slot can be unlocked.
 */
#include "game/commanders/windows/window_401_commander_garrison.h"

#include "game/commanders/garrison.h"
#include "game/commanders/windows/window_400_heroes_growth.h"
#include "game/commanders/windows/window_403_commander_garrison_select.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/texture_pool.h"
#include "game/common/warnings.h"
#include "game/guide/focus.h"
#include "game/panels/commander_parts.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/ui/node.h"

namespace {

// What differs between the types; attack comes first.
constexpr struct {
  // Types count from 1, so type 2 reads entry 1, defense. The array is sized by kGarrisonTypes: a
  // larger number without new entries would compile and leave null pointers in the added ones.
  const char *tabText, *tabSkin, *freeSkin, *takenSkin;
} kTypes[kGarrisonTypes] = {
    {"loc_commander_garrison_tab_atk", "attack", "unlocking_skill", "unlocked_skill"},
    {"loc_commander_garrison_tab_def", "defense", "unlocking_defense", "unlocked_defense"},
    {"loc_commander_garrison_tab_dev", "develop", "unlocking_develop", "unlocked_develop"},
};

// The commander in a slot, whichever group names him; nobody: 0.
std::int64_t FindCommander(std::int64_t slotId) {
  // A slot that was emptied keeps its entry with a heroId of 0. Such an entry is passed over and
  // the search goes on.
  for (int type = 1; type <= kGarrisonTypes; ++type) {
    for (const GarrisonSlotEntry& entry : gPlayerData.garrisonInfo.GetGroup(type)) {
      if (entry.index == slotId && entry.heroId != 0) return entry.heroId;
    }
  }
  return 0;
}

// Nations without a background of their own, such as 3 and 4, share "other".
const char* GetBackground(std::int64_t nation) {
  switch (nation) {
    case 1: return "usa";
    case 2: return "deu";
    case 5: return "sov";
    case 6: return "chn";
    default: return "other";
  }
}

// No copy of the slots or their holders is kept here, so a refresh of the list is enough to show a
// changed garrison.
class Window_Commander_Garrison : public WindowBase {
 public:
  void InitUI() override {
    constexpr double kBandHeight = 294, kListHeight = 256, kCardWidth = 160;
    SetNeedMask(true);
    SetCloseableMask(true);
    LoadLayout("ui_garrison_commander.ani");
    const Rect& safe = host::screen.safe;
    const Ref<Node> background = root->At("background"), area = root->At("slider");
    // The background spans the whole screen, while the side parts and the list keep to the safe
    // area. With safe.x at 40 and a width of 1200, the side parts stand at 40 and 1240.
    background->setContentSize({GetScreenSize().width, background->getContentSize().height});
    root->At("left_anim")->setPositionX(safe.x);
    root->At("right_anim")->setPositionX(safe.x + safe.width);
    SetClickBoundBox({0, 0, GetScreenSize().width, kBandHeight});
    area->setAnchorPoint({0, 0});
    area->setPositionX(safe.x);
    area->setContentSize({safe.width, kListHeight});
    // The list scrolls sideways, so the size given per item is the card's width. The callbacks
    // call GetSlots anew each time and therefore follow type_ without the list being created
    // again.
    list_ = CreateList(
        area, {.count = [this] { return Count(GetSlots()); },
               .file = "ui_garrison_item_commander.ani",
               .heights = {kCardWidth},
               .show = [this](int index, const Ref<Node>& card) { ShowCard(*GetSlots()[index], card); },
               .click = [this](int index, const Ref<Node>& button) { OnCardButton(*GetSlots()[index], button); },
               .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
    root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) {
      if (button->buttonType() == "fanhui" && event == YXButtonEventClick) GoBack();
    };
    for (int type = 1; type <= kGarrisonTypes; ++type) {
      // Each tab keeps its own type by value, while type_ is read when the event arrives. The tab
      // of the open page thus ignores touches.
      GetTab(type)->callbackButton = [this, type](const Ref<Node>&, YXButtonEvent event) {
        if (type != type_) OnTab(type, event);
      };
    }
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<CommanderGarrisonParam>(param);
    type_ = opened ? opened->garrisonType.value_or(1) : 1;
    // kTypes is indexed with type_ - 1, so a page outside the range, such as 0 or 4 with three
    // types, falls back to the first.
    if (type_ < 1 || type_ > kGarrisonTypes) type_ = 1;
    root->playAnimation("kaishi");
    UpdateUI();
  }

  // Window 403 posts this event after it has stored the new garrison. The cards and the red dots
  // are refreshed directly, because UpdateUI would also restart the tab animations.
  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_commander_garrison_success) {
      list_->refresh();
      UpdateBtnRedPoint();
    }
    return true;
  }

 private:
  const std::vector<Ref<ConfigRow>>& GetSlots() const { return GetGarrisonSlots(type_); }

  // Draws the tabs and the list from type_, which must therefore be set before the call.
  void UpdateUI() {
    for (int type = 1; type <= kGarrisonTypes; ++type) {
      const Ref<Node> tab = GetTab(type);
      tab->setSkin(kTypes[type - 1].tabSkin);
      tab->At("title_label")->setString(tr(kTypes[type - 1].tabText));
      tab->playAnimation(type == type_ ? "chuxian1" : "chuxian");
    }
    UpdateBtnRedPoint();
    list_->refresh();
  }

  // ---- Tabs ----

  Ref<Node> GetTab(int type) const { return PartAt(root, "tag_anim" + ToText(type)); }

  // The counts are renewed for the tabs of the other pages too, not just for the open one.
  void UpdateBtnRedPoint() {
    for (int type = 1; type <= kGarrisonTypes; ++type) UpdateBtnRedPointByIdx(type);
  }
  void UpdateBtnRedPointByIdx(int type) {
    const int count = GetGarrisonTypeRedPointNum(type);
    const Ref<Node> tab = GetTab(type);
    tab->At("reddot")->setVisible(count > 0);
    tab->At("reddot/num_label")->setString(ToText(count));
  }

  // Pressing only plays an animation, and letting go outside takes it back. The page changes only
  // when the finger is lifted inside the tab.
  void OnTab(int type, YXButtonEvent event) {
    const Ref<Node> tab = GetTab(type);
    if (event == YXButtonEventTouchDown) tab->playAnimation("push");
    if (event == YXButtonEventTouchUpOutside) tab->playAnimation("chuxian");
    if (event != YXButtonEventTouchUpInside) return;
    // The order counts: UpdateUI reads the new type_, the list can jump to its start once it has
    // been refreshed with the new slots, and "release" comes last because UpdateUI has just
    // started another animation on this tab.
    type_ = type;
    UpdateUI();
    list_->jumpToRow(0);
    tab->playAnimation("release");
  }

  // ---- Cards ----

  void ShowCard(const ConfigRow& slot, const Ref<Node>& card) {
    const auto& type = kTypes[type_ - 1];
    const auto [isUnlocked, condition] = IsGarrisonUnlock(slot);
    // A locked slot isn't searched for a commander. The two lookups feed each other: no record
    // gives no config, and a slot without a config is drawn as free, so ShowCommander gets both or
    // isn't called.
    const auto commander = isUnlocked ? GetHeroData(FindCommander(slot.intValue("id"))) : Ref<CommanderRecord>();
    const auto config = commander ? TD.getTable("ct_new_commander").row(commander->heroId) : Ref<ConfigRow>();
    const Ref<Node> background = card->At("background");
    if (!isUnlocked) {
      card->setSkin("not_unlocked");
      background->setSkin("not_unlocked");
      card->At("desc_label")->setString(condition);
      SetButtonText(ButtonAt(card, "jiesuo"), tr("loc_commander_garrison_button_unlock_garrison"));
    } else if (!config) {
      card->setSkin(type.freeSkin);
      background->setSkin("not_garrison");
      card->At("desc_label")->setString(tr("loc_commander_garrison_available"));
    } else {
      card->setSkin(type.takenSkin);
      background->setSkin(GetBackground(config->intValue("nation")));
      ShowCommander(*commander, *config, card);
    }
  }

  // The skills come from the row of his stage and the attributes from the row of his level, so a
  // rise in one leaves the other as it was.
  static void ShowCommander(const CommanderRecord& commander, const ConfigRow& config, const Ref<Node>& node) {
    constexpr const char* kStrips[] = {"green", "blue", "pink", "yellow"};
    CommanderTexPool.ShowFrame(node->At("portrait"), config.strValue("portrait"));
    node->At("star_anim")->setSkin("stars" + config.strValue("star"));
    const std::int64_t quality = config.intValue("quality");
    // Quality 4 takes "yellow", the last entry. A value outside 1 to 4 leaves the strip's skin
    // unchanged.
    if (quality >= 1 && quality <= std::ssize(kStrips)) node->At("quality_anim")->setSkin(kStrips[quality - 1]);
    node->At("name_label")
        ->setString(tr("loc_commander_level", {commander.level}) + " " + Local::GetCommanderName(commander.heroId) +
                    "+" + ToText(commander.stage));
    const bool hasFriends = config.intValue("friendship_skill") != 0;
    // Only the friends are asked about, since this commander was found in a slot and so is
    // garrisoned himself. Without a friendship skill the question isn't asked.
    const bool isActive = hasFriends && IsFriendShipActive(commander.heroId);
    const Ref<Node> friends = node->At("friendship_anim");
    friends->setVisible(hasFriends);
    friends->setSkin(isActive ? "activation" : "notactive");
    friends->At("friendship_label")
        ->setString(
            tr(isActive ? "loc_commander_garrison_friendship_enable" : "loc_commander_garrison_friendship_disable"));
    SetButtonText(ButtonAt(node, "confirm"), tr("loc_commander_garrison_button_change_garrison"));
    SetButtonText(ButtonAt(node, "fetters"), tr("loc_commander_garrison_button_friendship_info"));
    ShowCommanderSkills(node, TD.getTable("ct_commander_stage").row(commander.heroId, commander.stage));
    const auto level = TD.getTable("ct_commander_level").row(commander.heroId, commander.level);
    for (const int index : {1, 2}) UpdateHeroAttribute(node->At("attribute" + ToText(index)), level, index, "garrison");
  }

  // The first three branches also work on a slot that nobody holds. Skill and friendship tips need
  // the commander's record and come last, behind the lookup that provides it.
  void OnCardButton(const ConfigRow& slot, const Ref<Node>& button) {
    const std::string& type = button->buttonType();
    const std::int64_t slotId = slot.intValue("id"), heroId = FindCommander(slotId);
    if (type == "zhihuiguan") {
      // A free slot names no commander, so the parameter stays empty and window 400 picks whom to
      // show.
      OpenWindow(heroId != 0 ? CommanderGrowthParam{heroId} : CommanderGrowthParam{});
    } else if (type == "confirm" || type == "zhushou") {
      // The last value tells window 403 whether the slot is held already, which decides there
      // whether a new entry may be added.
      OpenWindow(CommanderGarrisonSelectParam{type_, slotId, heroId != 0});
    } else if (type == "jiesuo") {
      UnlockGoToFunction(slot);
    } else if (const auto commander = GetHeroData(heroId)) {
      if (type == "skill") {
        const auto stage = TD.getTable("ct_commander_stage").row(heroId, commander->stage);
        ShowSkillTips(button, GetCommanderSkill(*stage, GetButtonNumber(*button)), false);
      } else if (type == "fetters") {
        const std::int64_t skill = TD.getTable("ct_new_commander").row(heroId)->intValue("friendship_skill");
        if (skill > 0) ShowSkillTips(button, {skill, IsFriendShipActive(heroId)}, true);
      }
    }
  }

  // Leads to where the slot's condition can be met.
  void UnlockGoToFunction(const ConfigRow& slot) {
    // Cases 1 to 4 start a guide or move the focus, and then this window closes. A value without a
    // case just closes it.
    switch (slot.intValue("unlock")) {
      case 1:
      case 4: PostEvent(EVENT_TYPE::e_event_type_garrison_guide_task); break;
      case 2: FocusOneBuilding(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base); break;
      case 3: PostEvent(EVENT_TYPE::e_event_type_task_focus_world_map_button); break;
      case 5: {
        // The condition has only a text, no place to go to. While it isn't met, the player gets
        // that text as a warning and the window stays open.
        const auto [isUnlocked, condition] = IsGarrisonUnlock(slot);
        if (!isUnlocked) return Warn(condition);
        break;
      }
    }
    // GoBack closes this window, and the event makes an open window 400 close as well, so that
    // neither covers the place to which the player is led.
    GoBack();
    PostEvent(EVENT_TYPE::e_event_type_garrison_unlock_jump);
  }

  // Stays within 1 to kGarrisonTypes: OnOpenWindow corrects the parameter, and the tabs pass only
  // types from their own loop.
  int type_ = 1;  // the page
  Ref<GUIScrollSlider> list_;
};

// Ties the class to window number 401, which is opened through CommanderGarrisonParam.
const RegisterWindow<Window_Commander_Garrison> kCommanderGarrison(CommanderGarrisonParam::kWindow);

}  // namespace
