/*
 * Flattens an award into a list of entries and presents it in two stages. An animation reveals up
 * to ten of them in fixed slots; if there are more, a scrolling list of all of them then takes the
 * place of the slots. Opening runs CollectEntries and then UpdateUI, and the end of the animation
 * leads to OnRevealed, which lets the player close the window again. Painting and tips are chosen
 * by the type that an entry holds, so a new type needs an overload of both Paint and OpenTipFor.
 */
#include "game/items/windows/window_203_custom_reward.h"

#include <algorithm>
#include <variant>

#include "game/activity/config/config_activity_model.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/heroes/data_hero.h"
#include "game/icons/hero_icons.h"
#include "game/icons/item_icon.h"
#include "game/icons/quality.h"
#include "game/items/award.h"
#include "game/player/config_models.h"
#include "game/tips/hero_tips.h"
#include "game/tips/item_tips.h"
#include "game/tips/resource_tips.h"
#include "game/tips/simple_tips.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

constexpr int kSlots = 10;  // that the animation reveals; a list shows more
constexpr int kInRow = 5;
constexpr std::uint32_t kWhite = 0xFFFFFFFF;

// An entry of the pop-up: a hero, an item, a resource, or experience of one of three kinds.
enum class ExpKind { Player, BattlePass, BattlePassBox };
struct ExpEntry {
  ExpKind kind;
  std::int64_t count;
};
struct ResourceEntry {
  int code;
  std::int64_t count;
};
using Entry = std::variant<Ref<HeroRecord>, ItemRecord, ResourceEntry, ExpEntry>;

// Null means that the type has no title here; UpdateUI then leaves name_label as it is.
const char* GetTitleKey(int uiType) {
  switch (uiType) {
    case REWARD_UI_TYPES::reward_ui_custom: return "loc_rewards_title";
    case REWARD_UI_TYPES::reward_ui_chapter_task: return "loc_task_chapter_finished_title";
    case REWARD_UI_TYPES::reward_ui_nurturance_return: return "loc_hero_material_return";
    case REWARD_UI_TYPES::reward_ui_reset_return: return "loc_hero_reset_reward_title";
    default: return nullptr;
  }
}

class Window_Custom_Reward : public WindowBase {
 public:
  void InitUI() override {
    InitModal("reward_custom_ui.ani");
    root->At("tips_label")->setString(tr("loc_commander_recruit_show_close"));
    root->OnClick([this](const Ref<Node>& button) {
      // Buttons count from 1 and entries from 0, so button 3 stands for entries_[2]. The range
      // check drops buttons that have no entry behind them.
      const int index = GetButtonNumber(*button) - 1;
      if (index >= 0 && index < Count(entries_) && !IsToken(entries_[index])) {
        ShowTip(root->At("prop_icon"), 0, index, *button);
      }
    });
    const Ref<Node> slots = root->At("prop_icon");
    slots->callbackAnimEvent = [this](const Ref<Node>&, const std::string& mark) {
      // The marks of the animation are slot numbers. With 3 entries, a mark of 4 stays silent, as
      // does a mark that isn't a number.
      const auto number = ToNumber(mark);
      if (number && *number <= Count(entries_)) SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_STAR_SHOW);
    };
    slots->callbackAnimEnd = [this](const Ref<Node>& node, const std::string&) {
      // The end of another node's animation must not unlock the window early.
      if (node == root->At("prop_icon")) OnRevealed();
    };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_CARD_BUY);
    // An award may arrive while another one is shown; the caller waiting for that one to close is told all the same.
    const auto waiting = std::exchange(param_.callback, {});
    // This overwrites the callback of the award shown before, which is why it has been moved to
    // `waiting` first.
    param_ = *ReadParam<RewardPopupParam>(param);
    if (waiting) {
      // The new callback is copied into the lambda before the lambda replaces it; reading
      // param_.callback on closing would make it call itself. Further awards wrap the result
      // again, so the callers are told in the order in which they came.
      param_.callback = [waiting, callback = param_.callback] {
        waiting();
        if (callback) callback();
      };
    }
    boxIcon_.clear();
    CollectEntries();
    UpdateUI();
  }

  void GoBack() override {
    // Taking the callback out of param_ keeps it from running twice: if it opens this window
    // again, OnOpenWindow finds nobody waiting. The event is posted after it.
    CloseAfter([callback = std::exchange(param_.callback, {})] {
      if (callback) callback();
      PostEvent(EVENT_TYPE::e_event_trigger_event_close_reward_ui);
    });
  }

 private:
  // ---- What is shown ----

  void CollectEntries() {
    // The order of these blocks is the order on the screen, and it decides which ten entries get
    // the slots. Without rewardData the list stays empty and the window opens with no entries.
    entries_.clear();
    const Award award = param_.rewardData ? *param_.rewardData : Award();
    for (const auto& hero : award.heroes) entries_.emplace_back(hero);
    for (const ItemRecord& item : award.items) entries_.emplace_back(item);
    for (const AwardResource& resource : award.resources) {
      if (resource.count > 0) {
        // The award names resources by the server's numbers; entries hold the converted code,
        // which IsToken, the icons and the tips go by.
        entries_.emplace_back(ResourceEntry{ChangeServerResEnumToPropId(resource.type), resource.count});
      }
    }
    if (award.exp > 0) entries_.emplace_back(ExpEntry{ExpKind::Player, award.exp});
    if (award.actExp > 0) AddActivityExp(award.actExp);
  }

  void AddActivityExp(std::int64_t count) {
    const auto activity = param_.activityId ? GetActivityCfgById(*param_.activityId) : Ref<ConfigRow>();
    // There are three cases: a known activity decides by its module, an id without a config row
    // gives 0, and no id at all means the battle pass. Experience of another kind adds no entry.
    const auto kind =
        activity            ? activity->intValue("module_id")
        : param_.activityId ? 0
                            : std::int64_t{ActivityType::battlePass};
    if (kind == ActivityType::battlePass) entries_.emplace_back(ExpEntry{ExpKind::BattlePass, count});
    if (kind == ActivityType::battlePassBox) {
      boxIcon_ = activity->strValue("param4");
      entries_.emplace_back(ExpEntry{ExpKind::BattlePassBox, count});
    }
  }

  void UpdateUI() {
    constexpr double kSlotWidth = 90;
    // Up to five entries stand in one row; more are split over two, the extra one going to the
    // first half: 7 entries give (7 + 1) / 2 = 4 columns.
    const int count = Count(entries_), columns = count <= kInRow ? count : (count + 1) / 2;
    const Ref<Node> slots = root->At("prop_icon"), area = root->At("slider");
    root->playAnimation(count <= kInRow ? "less5" : "more5");
    if (const char* title = GetTitleKey(param_.rewardUiType)) root->At("name_label")->setString(tr(title));
    area->removeAllChildren();
    // OnRevealed takes a list_ that isn't null as the sign to switch over, so the list of an
    // earlier award must be dropped here.
    list_ = {};
    if (count > kSlots) {
      SetClickBoundBoxSizeCenter({area->getContentSize().width, 234});
    } else {
      // Three entries give 50 + 2 * 90 = 230 by 100, seven give 50 + 3 * 90 = 320 by 190. The max
      // keeps the width at 50 when there are none.
      SetClickBoundBoxSizeCenter({50 + std::max(columns - 1, 0) * kSlotWidth, count <= kInRow ? 100.0 : 190.0});
    }
    slots->setVisible(count > 0);
    for (int i = 0; i < std::min(count, kSlots); ++i) ShowEntry(GetSlot(i + 1), entries_[i], true);
    if (count > kSlots) UpdateRewardList();
    // No animation is played in this case, so its end can't unlock the window and OnRevealed has
    // to be called directly.
    if (count == 0) return OnRevealed();  // there is nothing to reveal
    SetCloseableMask(false);              // until this animation ends
    // The animation is named after the number of slots in use: 4 entries play "4", 12 play "10".
    slots->playAnimation(ToText(std::min(count, kSlots)));
  }

  void UpdateRewardList() {
    // Built while the slots are still being revealed and hidden until OnRevealed. It holds all
    // entries, the first ten included.
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(entries_); },
         .file = "reward_outcome_task_chapter_line.ani",
         .heights = {90},
         .columns = kInRow,
         .cell = "reward",
         .show =
             [this](int index, const Ref<Node>& slot) {
               // The loop belongs to the whole row, so the first of its five cells starts it for
               // the others.
               if (index % kInRow == 0) slot->getParent()->playLoop(ToText(kInRow));
               ShowEntry(slot, entries_[index], false);
             },
         .click =
             [this](int index, const Ref<Node>& button) {
               const int row = index / kInRow;
               // Slots are numbered within their row: entry 12 lies in row 2, whose first entry is
               // 10, so its icon is found in reward3.
               ShowTip(list_->GetItem(row), row * kInRow, index, *button);
             }});
    list_->refresh();
    list_->setVisible(false);
  }

  void OnRevealed() {
    SetCloseableMask(true);
    if (!list_) return;
    root->At("prop_icon")->setVisible(false);
    list_->setVisible(true);
  }

  // ---- One entry ----

  Ref<Node> GetSlot(int position) { return root->At("prop_icon/reward" + ToText(position)); }

  // Tokens have a form of their own among the revealed slots.
  static bool IsToken(const Entry& entry) {
    const auto* resource = std::get_if<ResourceEntry>(&entry);
    return resource && resource->code == ResourceType::Token;
  }

  // A slot is painted again for other entries, so visibility, file and colour are set anew each
  // time. In the list, where isRevealed is false, a token looks like any other resource.
  void ShowEntry(const Ref<Node>& slot, const Entry& entry, bool isRevealed) {
    const Ref<Node> icon = slot->At("prop_anim"), name = slot->At("name_label"), token = slot->At("replace_anim");
    const bool isToken = isRevealed && IsToken(entry);
    token->setVisible(isToken);
    icon->setVisible(!isToken);
    name->setVisible(!isToken);
    if (isToken) {
      token->At("icon")->changeTextureName("warticket_activity/icon_warticket_1.png");
      token->At("number_label")->setString(ToText(std::get<ResourceEntry>(entry).count));
    } else {
      const bool isHero = std::holds_alternative<Ref<HeroRecord>>(entry);
      // The file has to be changed before Paint, which fills the nodes inside it.
      icon->changeFile(isHero ? "popup_consume_material_hero_small_card_item.ani" : "ui_package_prop.ani");
      name->setTextColor(kWhite);
      std::visit([&](const auto& content) { Paint(icon, name, content); }, entry);
    }
    if (!std::holds_alternative<Ref<HeroRecord>>(entry)) {
      SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_ITEM_SHOW);
    }
  }

  void Paint(const Ref<Node>& icon, const Ref<Node>& name, const Ref<HeroRecord>& hero) {
    ShowHeroHeadIcon(icon, {.heroModelId = hero->modelId, .star = hero->star, .level = 1});
    icon->At("number_label")->setVisible(false);
    name->setString(Local::GetCommanderName(hero->modelId));
    // A hero without a config row is looked up with quality 0; if there is no colour for it, the
    // name stays white.
    const auto model = GetHeroCfgById(hero->modelId);
    const auto color = GetHeroQualityColor4B(model ? model->int32Value("quality") : 0);
    name->setTextColor(color.value_or(kWhite));
  }

  void Paint(const Ref<Node>& icon, const Ref<Node>& name, const ItemRecord& item) {
    const auto row = GetItemById(item.itemId);
    UpdateItemIcon(icon, {.row = row, .count = item.count}, false, "reward");
    name->setString(Local::GetItemName(item.itemId));
    // Without a config row the name keeps the white set in ShowEntry.
    if (row) name->setTextColor(GetItemQualityColorValue(row->int32Value("item_quality")));
  }

  void Paint(const Ref<Node>& icon, const Ref<Node>& name, const ResourceEntry& resource) {
    name->setString(UpdateResourcesIcon(icon, resource.code, static_cast<double>(resource.count)));
  }

  void Paint(const Ref<Node>& icon, const Ref<Node>& name, const ExpEntry& exp) {
    switch (exp.kind) {
      case ExpKind::Player: name->setString(UpdateExpIcon(icon, exp.count)); break;
      case ExpKind::BattlePass: name->setString(UpdateBattlePassExpIcon(icon, exp.count)); break;
      case ExpKind::BattlePassBox:
        // The returned name is ignored here, as the box has an icon and a name of its own.
        UpdateBattlePassExpIcon(icon, exp.count, boxIcon_);
        name->setString(tr("loc_new_bp_points_name"));
        break;
    }
  }

  // ---- Its tip ----

  // `first` is the entry in the first of the slots.
  void ShowTip(const Ref<Node>& slots, int first, int index, const Node& button) {
    if (button.buttonType() != "daoju") return;
    const Ref<Node> icon = slots->At("reward" + ToText(index - first + 1) + "/prop_anim");
    std::visit([&](const auto& content) { OpenTipFor(icon, content); }, entries_[index]);
  }

  static void OpenTipFor(const Ref<Node>& icon, const Ref<HeroRecord>& hero) {
    ShowHeroTips(icon, hero->modelId, hero);
  }
  static void OpenTipFor(const Ref<Node>& icon, const ItemRecord& item) { ShowItemTips(icon, item.itemId, item.count); }
  static void OpenTipFor(const Ref<Node>& icon, const ResourceEntry& resource) {
    ShowResourceTips(icon, resource.code, static_cast<double>(resource.count));
  }
  // Not static like the others, because the box's tip needs boxIcon_.
  void OpenTipFor(const Ref<Node>& icon, const ExpEntry& exp) const {
    switch (exp.kind) {
      case ExpKind::Player: return ShowExpTips(icon, exp.count);
      case ExpKind::BattlePass: return ShowBattlePassExpTips(icon, exp.count);
      case ExpKind::BattlePassBox:
        return ShowBattlePassExpTips(
            icon, exp.count, boxIcon_, tr("loc_new_bp_points_name"), tr("loc_new_bp_points_desc"));
    }
  }

  RewardPopupParam param_;
  std::vector<Entry> entries_;
  std::string boxIcon_;
  // Null while the entries fit into the slots.
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<Window_Custom_Reward> kCustomReward(RewardPopupParam::kWindow);

}  // namespace
